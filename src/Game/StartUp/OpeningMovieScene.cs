using System.Collections;
using Vortan.Assets.Holders;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.StartUp;

/// <summary>How it all began, in a few pictures with a line each. A touch turns to the next one.</summary>
public sealed class OpeningMovieScene : SceneBase
{
    private const float PictureSeconds = 5.5f, FadeSeconds = .7f, Growth = .1f;
    private const int FirstLine = 3100, SkipQuestion = 7502, MostPeople = 2;

    /// <summary>A place, and who stands in it.</summary>
    private sealed record Picture(Action<Painter> Paint, params int[] People);

    private static readonly Picture[] pictures =
    [
        new(p => { p.Day(21); p.Island(300, 760, 460, 3); p.Island(820, 1080, 340, 5); p.Island(210, 1290, 220, 8, .4f); }),
        new(p => { p.Day(4); p.Wind(80, 640, 900, 26, .5f); p.Wind(-40, 860, 1000, 18, .4f); p.Wind(200, 1080, 800, 22, .45f); p.Kite(700, 560, 130, Tint.Lime, Tint.Coral, 14); p.Kite(320, 880, 90, Tint.Gold, Tint.Aqua, -18); }),
        new(p => { p.Dawn(); p.Kite(260, 520, 110, Tint.Gold, Tint.Coral, 10); p.Kite(800, 660, 80, Tint.Lime, Tint.Aqua, -12); Confetti(p, 90, 11, drift: 30); }, CharacterID.TavrinZeth1_03_9003, CharacterID.DessimZeth1_01_9005),
        new(p => { p.Night(); Confetti(p, 130, 5, drift: 0); }),
        new(p => { p.Day(9); p.Island(240, 620, 300, 12, .3f); p.Island(900, 480, 220, 4, .4f); }, CharacterID.Ondri_01_9000),
    ];

    private bool isSkip, isAsking;

    public required Image picture { get; init; }
    public required Image next { get; init; }
    public required ArtView[] people { get; init; }
    /// <summary>Fades what belongs to one picture.</summary>
    public required CanvasGroup content { get; init; }
    public required Text line { get; init; }
    public required ButtonExpansion skipButton { get; init; }

    [Screen("OpeningMovieScene", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        Image Ground(string name) { var image = ui.Node(name).Add(new Image { CoversArea = true }); image.Owner.Rect.Stretch(); return image; }
        var (picture, next) = (Ground("picture"), Ground("next"));
        var line = ui.Label("", new TextStyle(46, 800) { Outline = 6 }, width: 920, align: Align.Center, height: 260);
        line.Overflow = Overflow.Wrap;
        var people = Enumerable.Range(0, MostPeople).Select(_ => ui.Art(936, 1300)).ToArray();
        var content = ui.Node("content", 0, 0, [.. people.Select(person => (Element)UiKit.At(person, .5f, 0, 0, 900)), UiKit.At(ui.Surface(Tiles.ShadeFromBelow, 2400, 840), .5f, 0, 0, 420), UiKit.At(line, .5f, 0, 0, 300)]);
        content.Rect.Stretch();
        var skip = ui.Button(ui.Of(Kind.TIT, 3110), ButtonLook.Night, 260, 88, "fast");
        return ui.Screen(animation => new OpeningMovieScene { sceneType = SceneType.Loading, animationContller = animation, picture = picture, next = next, people = people, content = content.Add(new CanvasGroup()), line = line, skipButton = skip },
            picture, next, content, UiKit.At(skip, 1, 1, -170, -92));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            // Large pictures are painted beside the game.
            var first = Paint(0);
            yield return first;
            (picture.Sprite, next.Enabled) = (first.Result, false);
            Tell(0);
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Playback());
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        skipButton.onClick += () => Run(TapSkipButton());
    }

    private IEnumerator Playback()
    {
        for (var number = 0; number < pictures.Length && !isSkip; number++)
        {
            var coming = number + 1 < pictures.Length ? Paint(number + 1) : null;
            for (var time = 0f; !isSkip && (time < PictureSeconds && !(time > FadeSeconds && IsTouched) || isAsking); time += isAsking ? 0 : World.Clock.Delta)
            {
                picture.Owner.Transform.LocalScale = new(1 + Growth * time / PictureSeconds);
                yield return null;
            }
            if (coming == null || isSkip) break;
            yield return coming;
            (next.Sprite, next.Enabled, next.Owner.Transform.LocalScale) = (coming.Result, true, Vector3.One);
            var isTold = false;
            for (var time = 0f; time < FadeSeconds; time += World.Clock.Delta)
            {
                next.Color = Color.White.WithAlpha(time / FadeSeconds);
                content.Alpha = Math.Abs(1 - 2 * time / FadeSeconds);
                if (!isTold && time > FadeSeconds / 2) { Tell(number + 1); isTold = true; }
                yield return null;
            }
            (picture.Sprite, picture.Owner.Transform.LocalScale, next.Enabled, content.Alpha) = (coming.Result, Vector3.One, false, 1);
        }
        ViewActive(false, isRayOnly: true);
        // Who looks at it again from a menu goes back there.
        if (piledSceneIndex >= 0) Root.CloseScene(closeTargetScene: this);
        else Root.Run(new FirstTutorial(Root).Finish(UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.OPENING_MOVIE));
    }

    private IEnumerator TapSkipButton()
    {
        isAsking = true;
        yield return Root.Ask<CommonDialog>("CommonDialog", dialog => dialog.SetupYesNo(Kind.COM, SkipQuestion, () => isSkip = true));
        isAsking = false;
    }

    private bool IsTouched => InputQueue.Of(World).Touches.Any(static touch => touch.Phase == TouchPhase.Ended) && !isAsking;

    private void Tell(int number)
    {
        line.Content = Words.Of(World, Kind.TIT, FirstLine + number);
        var ids = pictures[number].People;
        foreach (var (i, person) in people.Index())
        {
            person.Owner.Active = i < ids.Length;
            if (i >= ids.Length) continue;
            person.Owner.Rect.AnchoredPosition = person.Owner.Rect.AnchoredPosition with { X = ids.Length == 1 ? 0 : i * 520 - 260 };
            person.Show(CharacterDetailedHolder.GetFigure(ids[i]));
        }
    }

    private static Task<Sprite> Paint(int number) => Task.Run(() => Surfaces.Paint($"opening {number}", 1080, 1920, default, 0, (p, _) => pictures[number].Paint(p)));

    /// <summary>Little papers in the air: on their way, or straight down.</summary>
    private static void Confetti(Painter p, int count, int seed, float drift)
    {
        var random = new Random(seed);
        uint[] colors = [Tint.Lime, Tint.Coral, Tint.Gold, Tint.Aqua, Tint.White];
        for (var i = 0; i < count; i++)
        {
            var (x, y, size) = (random.NextSingle() * 1080, 200 + random.NextSingle() * 1300, 8 + random.NextSingle() * 12);
            using var paper = Shapes.Polygon(1, new(x, y), new(x + size + drift * .3f, y + drift * .2f), new(x + size, y + size * 1.6f), new(x - drift * .2f, y + size * 1.5f));
            p.Fill(paper, colors[i % colors.Length], .9f);
        }
    }
}
