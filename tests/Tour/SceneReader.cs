using Vortan.Assets.Sounds;
using Vortan.Content;
using Vortan.Content.Pack;
using Vortan.Engine;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Tour;

/// <summary>Reads all scenes of the stories to their ends. Nothing may be missing, and on each page nothing hides a face.</summary>
internal static class SceneReader
{
    private const int LongestPage = 90;
    private const float HalfWidth = 540,
        // In metres.
        Face = .11f,
        Hair = .19f,
        Limb = .07f;

    private static readonly string[] trunk = ["b_C_Chest", "b_L_Arm1", "b_R_Arm1"];

    private static readonly string[] limbs =
    [
        "b_C_Chest",
        .. new[] { "L", "R" }.SelectMany(static side =>
            new[] { $"b_{side}_Arm1", $"b_{side}_Arm2", $"b_{side}_Hand", $"h_{side}_Middle1" }
        ),
    ];

    /// <param name="scenes">Numbers; each page of these scenes becomes a picture. Or "all".</param>
    public static Stop Of(string scenes)
    {
        int[] numbers = scenes == "all" ? [] : [.. scenes.Split(',').Select(int.Parse)];
        return new("scenes", v => Check(v, numbers));
    }

    private static void Check(Visitor v, int[] pictures)
    {
        var faults = new List<string>();
        foreach (var id in pictures.Length > 0 ? pictures : Scenes())
        {
            // What is missing is logged, also by other threads.
            void Listen(LogLevel level, string text)
            {
                if (level >= LogLevel.Warning)
                    lock (faults)
                        faults.Add($"{id}: {text}");
            }
            Log.Written += Listen;
            try
            {
                Read(v, id, pictures.Contains(id), faults);
            }
            catch (TimeoutException error)
            {
                faults.Add($"{id}: {error.Message}");
            }
            finally
            {
                Log.Written -= Listen;
            }
        }
        if (faults.Count > 0)
            throw new InvalidOperationException(string.Join('\n', faults));
    }

    private static int[] Scenes()
    {
        const string Scenario = "storydemo/scenario/storydemoscenariodata_";
        return
        [
            .. BundleRecipe
                .All(new ContentPack())
                .Where(static recipe => recipe.Name.StartsWith(Scenario, StringComparison.Ordinal))
                .Select(static recipe => int.Parse(recipe.Name[Scenario.Length..])),
        ];
    }

    private static void Read(Visitor v, int id, bool isPictured, List<string> faults)
    {
        v.ReadsScenes = false;
        v.Open("StoryList");
        v.ReadsScenes = true;
        using var _ = v.Host.World.Enter();
        var isOver = false;
        MainDemoPlay.Play(SceneRoot.Instance, id, () => isOver = true);
        v.Until(static () => SceneRoot.Instance.currentScene is StoryDemo { isSceneEnable: true }, $"scene {id}");
        // What was never drawn has no size.
        v.Frames(1);
        var scene = (StoryDemo)SceneRoot.Instance.currentScene!;
        var page = scene.ScenarioEngineStarter.Engine.Page;
        for (var number = 1; ; number++)
        {
            v.Until(() => isOver || page.Status == PageStatus.Waiting, $"page {number} of {id}", LongestPage);
            if (isOver)
                return;
            for (var i = 0; i < 50; i++)
                v.Pass();
            var engine = scene.ScenarioEngineStarter.Engine;
            var found = Faults(engine.Graphics)
                .Concat(HasVoice(engine.Settings, page.Voice) ? [] : [$"there is no voice {page.Voice}"])
                .Select(fault => $"{id}-{number}: {fault}")
                .ToArray();
            faults.AddRange(found);
            if (isPictured || found.Length > 0)
                v.Save($"page-{id}-{number:00}");
            v.Until(
                () =>
                {
                    page.Touch();
                    return isOver || page.Status != PageStatus.Waiting;
                },
                "the next page"
            );
        }
    }

    private static bool HasVoice(ScenarioSettings settings, string label) =>
        label == ""
        || ScenarioSound.Find(label, settings) is { } sound && CueSheetWrapper.Get(sound.cueSheet)?.CueIds.Contains(sound.cueId) == true;

    private readonly record struct Disc(Vector2 Middle, float Radius)
    {
        public bool Meets(Disc other) => (Middle - other.Middle).Length() < Radius + other.Radius;
    }

    private static IEnumerable<string> Faults(GraphicManager graphics)
    {
        var people = graphics
            .In(GraphicGroup.Character)
            .OfType<AdvGraphicObjectCharacter>()
            .OrderBy(static person => person.Layer.Owner.SiblingIndex)
            .ToArray();
        foreach (var fault in Crowded(people))
            yield return fault;
        foreach (var (i, person) in people.Index())
        {
            if (Part(person, "b_C_Head", Face) is not { } face)
                continue;
            if (MathF.Abs(face.Middle.X) + face.Radius > HalfWidth)
                yield return $"{person.Owner.Name} is cut off at {face.Middle.X:0}";
            foreach (var other in people[(i + 1)..])
                if (Part(other, "b_C_Head", Hair) is { } hair && hair.Meets(face))
                    yield return $"{other.Owner.Name}'s head is before {person.Owner.Name}'s";
                else if (limbs.FirstOrDefault(limb => Part(other, limb, Limb) is { } part && part.Meets(face)) is { } limb)
                    yield return $"{other.Owner.Name}'s {limb} is before {person.Owner.Name}'s face";
            foreach (var thing in graphics.In(GraphicGroup.Sprite).OfType<PropGraphic>().Select(static prop => prop.Owner))
                if (Covers(thing.Rect, face))
                    yield return $"{thing.Name} is before {person.Owner.Name}'s face";
            foreach (var mark in people.SelectMany(static other => other.Owner.AllInChildren<StoryDemoEmotion>()))
                if (Covers(mark.Owner.Rect, face))
                    yield return $"{mark.Owner.Parent!.Parent!.Name}'s mark is before {person.Owner.Name}'s face";
        }
    }

    /// <summary>Hands may reach over, but bodies don't stand in one another.</summary>
    private static IEnumerable<string> Crowded(AdvGraphicObjectCharacter[] people)
    {
        // Limbs are thinner than their discs.
        const float Touch = 40;
        var seen = people
            .Select(person => (person.Owner.Name, Parts: trunk.Select(limb => Part(person, limb, Limb)).OfType<Disc>().ToArray()))
            .Where(static person => person.Parts.Length > 0)
            .OrderBy(static person => person.Parts[0].Middle.X)
            .ToArray();
        foreach (var ((left, ours), (right, theirs)) in seen.Zip(seen.Skip(1)))
        {
            var overlap = ours.Max(static part => part.Middle.X + part.Radius) - theirs.Min(static part => part.Middle.X - part.Radius);
            if (overlap > Touch)
                yield return $"{left} and {right} stand {overlap:0} in one another";
        }
    }

    private static Disc? Part(AdvGraphicObjectCharacter person, string bone, float radius)
    {
        var up = bone == "b_C_Head" ? new Vector3(0, .13f, 0) : default;
        return person.PlaceOf(bone, up) is { } middle && person.PlaceOf(bone, up + new Vector3(0, radius, 0)) is { } edge
            ? new(middle, (edge - middle).Length())
            : null;
    }

    private static bool Covers(RectTransform thing, Disc face)
    {
        var (low, high) = (thing.TransformPoint(new(thing.Box.Min, 0)), thing.TransformPoint(new(thing.Box.Max, 0)));
        var nearest = Vector2.Clamp(face.Middle, new(low.X, low.Y), new(high.X, high.Y));
        return (nearest - face.Middle).Length() < face.Radius;
    }
}
