using Vortan.Assets.Sounds;
using Vortan.Engine.Animation;

namespace Vortan.Game.Scenario;

/// <summary>Shows fighters in their full size, one or several, before the place or in a picture of their own.</summary>
public sealed class StoryDemoModelViewer : Component
{
    private const float MIN_SIZE = .65f,
        MAX_SIZE = 2.28f,
        minCameraSize = 18,
        maxCameraSize = 32;
    private const float ShadowWidth = 1.25f;
    public const int Width = 1080,
        Height = 1500;

    /// <summary>
    /// How the camera moves while people act: seconds, degrees around them, metres up, and its distance as a share of the usual one. All films
    /// end where the camera rests.
    /// </summary>
    private static readonly Dictionary<string, (float Seconds, float Around, float Up, float Distance)[]> films = new()
    {
        ["enter"] = [(0, -26, -.75f, .8f), (.55f, -10, -.45f, .84f), (1.15f, 0, 0, 1)],
        ["tease"] = [(0, 0, 0, 1), (.45f, 18, -.3f, .8f), (1, 22, -.3f, .78f), (1.5f, 0, 0, 1)],
        ["cheer"] = [(0, 12, -.7f, .9f), (.6f, -14, -.2f, .84f), (1.3f, 0, 0, 1)],
        ["lose"] = [(0, 0, .2f, .82f), (.8f, -16, .7f, .9f), (1.5f, 0, 0, 1)],
    };

    /// <summary>Keeps the feet on the ground of a place.</summary>
    private readonly Dictionary<int, (Image Shadow, Vector3 Place)> shadows = [];

    private float fieldOfView = maxCameraSize;

    /// <summary>Films the place behind them, and goes around it with their own camera.</summary>
    public StoryDemoStageCamera? Place { get; set; }

    public required FigureView figure { get; init; }
    public required StoryDemoCharacterModel uiCharacter { get; init; }

    /// <summary>The place behind them, which comes and goes with them; empty for none.</summary>
    public string StageName { get; set; } = "";

    public static StoryDemoModelViewer Make(UiKit ui)
    {
        var figure = ui.Figure(Width, Height);
        figure.ComesAtOnce = true;
        var root = ui.Node("model viewer", Width, Height, figure);
        root.Active = false;
        var people = root.Add(new StoryDemoCharacterModel { figure = figure });
        root.Add(new SceneGhost { figure = figure, people = people });
        var viewer = root.Add(new StoryDemoModelViewer { figure = figure, uiCharacter = people });
        people.Films = viewer.Film;
        return viewer;
    }

    /// <summary>Builds a fighter, hidden until the first action.</summary>
    /// <param name="turn">Degrees about the axes.</param>
    public IEnumerator Create(int productionId, Vector3 place, Vector3 turn, SoundPlayer? sounds)
    {
        Owner.Active = true;
        figure.Camera.Soften();
        yield return uiCharacter.CreateModel(productionId, place, turn, sounds);
        if (!shadows.ContainsKey(productionId))
        {
            var shadow = new UiKit(World).Picture(AdvGraphicObjectCharacter.Shadow);
            shadow.Owner.SetParent(Owner);
            shadow.Owner.SiblingIndex = 0;
            shadows.Add(productionId, (shadow, place));
        }
        SetView();
        Owner.Active = uiCharacter.IsAnybodySeen;
    }

    /// <param name="image">Shows them instead of the whole screen.</param>
    public void Play(int productionId, int motion, StoryDemoProductionImage? image)
    {
        Owner.Active = true;
        figure.Picture.Alpha = image == null ? 1 : 0;
        image?.Source = figure.Picture;
        uiCharacter.Play(productionId, motion);
    }

    public bool IsPlaying(int productionId) => uiCharacter.IsPlaying(productionId);

    public void Stop(int productionId)
    {
        uiCharacter.Stop(productionId);
        Owner.Active = uiCharacter.IsAnybodySeen;
    }

    /// <summary>Removes all characters before the next scene.</summary>
    public void Clear()
    {
        uiCharacter.Clear();
        foreach (var (shadow, _) in shadows.Values)
            shadow.Owner.Destroy();
        shadows.Clear();
        StageName = "";
        Owner.Active = false;
    }

    protected override void OnUpdate()
    {
        foreach (var (id, (shadow, _)) in shadows)
            shadow.Enabled = uiCharacter.IsSeen(id);
    }

    /// <summary>The taller the people, the wider the view.</summary>
    private void SetView()
    {
        var rate = Math.Clamp(1 - (MAX_SIZE - figure.Top) / (MAX_SIZE - MIN_SIZE), 0, 1);
        fieldOfView = float.Lerp(minCameraSize, maxCameraSize, rate);
        Look(0, 0, 1);
    }

    private void Film(string? name, float seconds)
    {
        if (name == null || !films.TryGetValue(name, out var keys))
        {
            Look(0, 0, 1);
            return;
        }
        var next = Array.FindIndex(keys, key => key.Seconds > seconds);
        var (from, to) = next < 0 ? (keys[^1], keys[^1]) : (keys[Math.Max(0, next - 1)], keys[next]);
        var share = to.Seconds > from.Seconds ? Eases.InOutSine((seconds - from.Seconds) / (to.Seconds - from.Seconds)) : 1;
        // Two need the whole picture.
        var nearest = shadows.Count > 1 ? 1 : 0;
        Look(
            float.Lerp(from.Around, to.Around, share),
            float.Lerp(from.Up, to.Up, share),
            MathF.Max(nearest, float.Lerp(from.Distance, to.Distance, share))
        );
    }

    private void Look(float around, float up, float distance)
    {
        const float Usual = 5.6f,
            Eye = 1.2f,
            Middle = 1;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(around));
        var (eye, far) = (Eye + up, Usual * distance);
        // The feet stay where they are in the picture, or people would float over the place.
        var feet = MathF.Atan(Eye / Usual) - MathF.Atan((Eye - Middle) / Usual);
        figure.Look(new(sin * far, eye, cos * far), new(0, eye - far * MathF.Tan(MathF.Atan(eye / far) - feet), 0), fieldOfView);
        Place?.Around = around;
        foreach (var (shadow, place) in shadows.Values)
        {
            var (middle, edge) = (figure.Seen(place), figure.Seen(place + new Vector3(ShadowWidth / 2, 0, 0)));
            UiKit.At(shadow, .5f, .5f, middle.X, middle.Y);
            shadow.Transform.LocalScale = new(2 * (edge.X - middle.X) / shadow.Owner.Rect.Width);
        }
    }
}

/// <summary>A character's card.</summary>
public sealed class StoryDemoCharacterDetail : Component
{
    private const float Width = 700,
        Height = 1000;

    public required SimpleDetailedCreate card { get; init; }
    public required Animator animator { get; init; }

    public static StoryDemoCharacterDetail Make(UiKit ui)
    {
        var card = ui.DetailedCard(Width, Height, edge: 22);
        var root = ui.Node("character detail", Width, Height, card);
        var animator = root.Add(new Animator());
        animator.AddState(
            "Story",
            Move.Fade(0, 1, .15f).With(Move.Scale(1.4f, 1, .35f, Eases.OutBack)).Then(Move.Hold(1.6f)).Then(Move.Fade(1, 0, .25f))
        );
        root.Active = false;
        return root.Add(new StoryDemoCharacterDetail { card = card, animator = animator });
    }

    /// <param name="isPlenty">The picture of the awakened fighter.</param>
    public IEnumerator PlayAnimation(string animation, int cardId, bool isPlenty)
    {
        Owner.Active = true;
        card.Setup(cardId, isPlenty);
        new UiKit(World).Enliven(card.character, cardId, isPlenty, Width * UiKit.CardCorner);
        animator.Play(animation);
        while (!animator.IsOver())
            yield return null;
        Owner.Active = false;
    }
}
