using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>The words that cross the screen when a fighter rises beyond the limit. They leave by themselves.</summary>
public sealed class RankupCutin : SceneBase, IPiled, IGreat
{
    /// <summary>Keeps touches from the screen below.</summary>
    public required CanvasGroup shade { get; init; }
    public required CanvasGroup group { get; init; }
    public required AnimationContller textAnimation { get; init; }
    public float loopTime { get; init; } = .75f;

    /// <summary>It closes by itself.</summary>
    protected override bool CanClose => false;

    [Screen("RankupCutin")]
    private static SceneObject View(UiKit ui)
    {
        const int Height = 300;
        var words = ui.Label(Texts.Com.RankUp, Style.Result, Tint.Ink, 1000, Align.Center);
        var band = ui.Surface(Surfaces.Slat("cut-in", Height, (Tint.LimeHigh, Tint.Lime), shadow: .5f), 1400, Height, words);
        var line = ui.Surface(Surfaces.Slat("cut-in line", 26, Tint.Night700), 1400, 26);
        var (left, right) = (new Vector2(-1400, 0), new Vector2(1400, 0));
        // The wind blows to the right: everything comes and goes with it. It fades, too, since in a wide window the band reaches farther than
        // it moves.
        Move Cross(Vector2 from, Vector2 to, Ease ease) =>
            Move.Slide(from, to, .28f, ease).On("band").With(Move.Slide(from, to, .28f, ease).On("line").After(.05f));
        (band.Owner.Name, line.Owner.Name) = ("band", "line");
        UiKit.At(band, .5f, .5f, 0, 60);
        UiKit.At(line, .5f, .5f, 0, 60 - Height / 2 - 40);
        var all = ui.Node("words", 1080, 1920, band, line);
        var cover = all.Add(new CanvasGroup { Alpha = 0 });
        var animation = ui.States(
            all,
            ("in", Cross(left, default, Eases.OutCubic).With(Move.Fade(0, 1, .1f))),
            ("loop", Move.Scale(1, 1.03f, .4f).Then(Move.Scale(1.03f, 1, .4f)).Repeat()),
            ("out", Cross(default, right, Eases.InCubic).With(Move.Fade(1, 0, .28f, Eases.InCubic)))
        );
        var shade = ui.Node("shade").Add(new Image { Color = Style.Color(Tint.Night900, .6f), IsTouchTarget = true });
        shade.Owner.Rect.Stretch();
        return ui.Screen(
            screen => new RankupCutin
            {
                sceneType = SceneType.Dialog,
                animationContller = screen,
                shade = shade.Owner.Add(new CanvasGroup { Alpha = 0 }),
                group = cover,
                textAnimation = animation,
            },
            shade,
            all
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Sequence());
    }

    private IEnumerator Sequence()
    {
        group.Alpha = 1;
        Tween.Between(this, 0, 1, .2f, share => shade.Alpha = share);
        textAnimation.Play("in");
        while (textAnimation.animatorIsPlaying)
            yield return null;
        textAnimation.Play("loop", isLoop: true);
        yield return Wait.Seconds(loopTime);
        textAnimation.Play("out");
        while (textAnimation.animatorIsPlaying)
            yield return null;
        // Opened by itself, it shows its movement again and again.
        if (piledSceneIndex < 0)
        {
            Run(Sequence());
            yield break;
        }
        while (!isSceneEnable)
            yield return null;
        Root.CloseScene(closeTargetScene: this);
    }
}
