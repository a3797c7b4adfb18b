using System.Collections;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.StartUp;

/// <summary>How it all began, in a few pictures with a line each. A touch turns to the next one.</summary>
public sealed class OpeningMovieScene : SceneBase
{
    private const float PictureSeconds = 5.5f, FadeSeconds = .7f, Growth = .1f;
    private const int FirstLine = 3100, SkipQuestion = 7502;

    private static readonly Action<Painter>[] pictures =
    [
        p => { p.Day(21); p.Island(300, 760, 460, 3); p.Island(820, 1080, 340, 5); p.Island(210, 1290, 220, 8, .4f); },
        p => { p.Day(4); p.Wind(80, 640, 900, 26, .5f); p.Wind(-40, 860, 1000, 18, .4f); p.Wind(200, 1080, 800, 22, .45f); p.Kite(700, 560, 130, Tint.Lime, Tint.Coral, 14); p.Kite(320, 880, 90, Tint.Gold, Tint.Aqua, -18); },
        p => { p.Dawn(); p.Kite(260, 520, 110, Tint.Gold, Tint.Coral, 10); p.Kite(800, 660, 80, Tint.Lime, Tint.Aqua, -12); Confetti(p, 90, 11, drift: 30); },
        p => { p.Night(); Confetti(p, 130, 5, drift: 0); },
        p => { p.Indoors(); p.Island(540, 1240, 620, 12); },
    ];

    private Action? finishEvent;
    private bool isSkip, isAsking;

    public required Image picture { get; init; }
    public required Image next { get; init; }
    public required Text line { get; init; }
    public required ButtonExpansion skipButton { get; init; }

    [Screen("OpeningMovieScene", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        Image Picture(string name) { var image = ui.Node(name).Add(new Image { CoversArea = true }); image.Owner.Rect.Stretch(); return image; }
        var (picture, next) = (Picture("picture"), Picture("next"));
        var line = ui.Label("", new TextStyle(46, 800) { Outline = 6 }, width: 920, align: Align.Center, height: 260);
        line.Overflow = Overflow.Wrap;
        var skip = ui.Button(ui.Of(Kind.TIT, 3110), ButtonLook.Night, 260, 88, "fast");
        return ui.Screen(animation => new OpeningMovieScene { sceneType = SceneType.Loading, animationContller = animation, picture = picture, next = next, line = line, skipButton = skip },
            picture, next, UiKit.At(ui.Surface(Tiles.ShadeFromBelow, 2400, 840), .5f, 0, 0, 420), UiKit.At(line, .5f, 0, 0, 300), UiKit.At(skip, 1, 1, -170, -92));
    }

    /// <summary>Runs when the last picture is gone or the player has had enough.</summary>
    public void Setting(Action finishEvent) => this.finishEvent = finishEvent;

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            // Large pictures are painted beside the game.
            var first = Paint(0);
            yield return first;
            (picture.Sprite, next.Enabled, line.Content) = (first.Result, false, LineOf(0));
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
            for (var time = 0f; time < FadeSeconds; time += World.Clock.Delta)
            {
                next.Color = Color.White.WithAlpha(time / FadeSeconds);
                line.Color = Color.White.WithAlpha(Math.Abs(1 - 2 * time / FadeSeconds));
                if (time > FadeSeconds / 2) line.Content = LineOf(number + 1);
                yield return null;
            }
            (picture.Sprite, picture.Owner.Transform.LocalScale, next.Enabled, line.Color) = (coming.Result, Vector3.One, false, Color.White);
        }
        ViewActive(false, isRayOnly: true);
        finishEvent?.Invoke();
    }

    private IEnumerator TapSkipButton()
    {
        isAsking = true;
        yield return Root.Ask<CommonDialog>("CommonDialog", dialog => dialog.SetupYesNo(Kind.COM, SkipQuestion, () => isSkip = true));
        isAsking = false;
    }

    private bool IsTouched => InputQueue.Of(World).Touches.Any(static touch => touch.Phase == TouchPhase.Ended) && !isAsking;
    private string LineOf(int number) => Words.Of(World, Kind.TIT, FirstLine + number);

    private static Task<Sprite> Paint(int number) => Task.Run(() => Surfaces.Paint($"opening {number}", 1080, 1920, default, 0, (p, _) => pictures[number](p)));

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
