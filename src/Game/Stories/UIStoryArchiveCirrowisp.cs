/*
 * Paints three clouds, puts them on one sky node and moves them through the named states of a
 * single animator. FadeIn slides them in from the left, waits for that state to end and then
 * starts the endless drift. FadeOut sends them off to the right, or to the left on the way back.
 * Both begin with StopAll, so that no earlier sequence goes on beside the new one.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Stories;

/// <summary>Clouds that sail in with the parts of the archive, and away when one of them is opened or the page is left.</summary>
public sealed class UIStoryArchiveCirrowisp : Component
{
    private const string STATE_IN = "in",
        STATE_BACK_OUT = "back_out",
        STATE_OUT = "out",
        Drift = "drift";
    /// <summary>
    /// Far enough to clear the 1080 wide sky: the near cloud ends at 560 + 700 = 1260, and the low
    /// one, starting at -150, lands at 1150.
    /// </summary>
    private const float Away = 1300;

    private static readonly string[] clouds = ["high", "low", "near"];

    public required AnimationContller animator { get; init; }
    public required CanvasGroup canvasGroup { get; init; }

    public static UIStoryArchiveCirrowisp Build(UiKit ui)
    {
        SceneObject Cloud(int index, int width, int seed, float x, float y)
        {
            var picture = ui.Picture(
                Surfaces.Paint(
                    $"archive cloud {index}",
                    width,
                    width / 2,
                    default,
                    0,
                    (p, _) => p.Cloud(width / 2f, width * .46f, width * .8f, seed, (0xC8B9F4, 0x7E6AC6), 0x604CA6, fade: .5f)
                )
            );
            return UiKit.TopLeft(ui.Node(clouds[index], width, width / 2f, UiKit.At(picture, .5f, .5f)), x, y);
        }
        var sky = ui.Node("clouds", 1080, 1920, Cloud(0, 360, 7, 730, 120), Cloud(1, 460, 12, -150, 1546), Cloud(2, 700, 5, 560, 1470));
        var group = sky.Add(new CanvasGroup { BlocksTouches = false });
        // The near ones are the fastest.
        static Move All(Func<int, Move> of) => of(0).On(clouds[0]).With(of(1).On(clouds[1])).With(of(2).On(clouds[2]));
        // Durations shrink with the index: .55, .47 and .39 seconds.
        static Move Leave(float way) => All(i => Move.Slide(default, new(way, 0), .55f - .08f * i, Eases.InCubic));
        var animator = ui.States(
            sky,
            (STATE_IN, All(static i => Move.Slide(new(-Away, 0), default, 1.1f - .15f * i))),
            (STATE_OUT, Leave(Away)),
            (STATE_BACK_OUT, Leave(-Away)),
            (
                Drift,
                All(static i =>
                        Move.Slide(default, new(18 + 8 * i, 0), 5, Eases.InOutSine)
                            .Then(Move.Slide(new(18 + 8 * i, 0), default, 5, Eases.InOutSine))
                    )
                    .Repeat()
            )
        );
        return sky.Add(new UIStoryArchiveCirrowisp { animator = animator, canvasGroup = group });
    }

    public void SetVisible(bool isVisible) => canvasGroup.Alpha = isVisible ? 1 : 0;

    public void FadeIn()
    {
        StopAll();
        Run(Steps());

        IEnumerator Steps()
        {
            // Started before the clouds become visible, so that they aren't first seen resting in
            // their places.
            animator.Play(STATE_IN);
            SetVisible(true);
            while (animator.animatorIsPlaying)
                yield return null;
            animator.Play(Drift, isLoop: true);
        }
    }

    /// <param name="isBack">Against the wind.</param>
    public void FadeOut(bool isBack)
    {
        // Ends the wait in FadeIn, which would otherwise start the drift once the leaving state is
        // over.
        StopAll();
        animator.Play(isBack ? STATE_BACK_OUT : STATE_OUT, World.Clock.TargetFrameRate == 30 ? AnimationContller.PowerSavingSpeed : 1);
    }
}
