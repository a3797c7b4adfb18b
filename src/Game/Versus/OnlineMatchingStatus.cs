/*
 * Builds and drives a small plate that shows three running dots until the opponent is ready. Make
 * builds both looks and their two moves, and Show switches between them, remembering in isReady
 * what plays already.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Versus;

/// <summary>Three running dots while a player chooses fighters. "Ready" drops in their place.</summary>
public sealed class OnlineMatchingStatus : Component
{
    public const int Width = 150;
    private const int Dots = 3;

    /// <summary>
    /// Null means that nothing has been played since the plate was last hidden, so the next Show
    /// plays in either case.
    /// </summary>
    private bool? isReady;

    public required AnimationContller animator { get; init; }

    public static OnlineMatchingStatus Make(UiKit ui)
    {
        const float Step = .16f;
        var dots = Enumerable
            .Range(0, Dots)
            .Select(i =>
            {
                var dot = ui.Surface(Surfaces.White(16), 22, 16).Owner;
                // The moves below find their targets by the names "dots", "dot0" to "dot2" and
                // "ready", so a name has to change in both places.
                dot.Name = $"dot{i}";
                return dot;
            });
        // The offsets are -34, 0 and 34, which is centred for three dots only.
        var row = ui.Node(
            "dots",
            Width,
            RowCell.TagHeight,
            [.. dots.Select(static (dot, i) => (Element)UiKit.At(dot, .5f, .5f, (i - 1) * 34))]
        );
        var words = ui.Label(Texts.Onl.OpponentReady, new TextStyle(26, 900), Tint.Ink, Width - 24, Align.Center);
        words.Overflow = Overflow.Fit;
        var ready = ui.Surface(RowCell.TagGround(isGood: true), Width, RowCell.TagHeight, words).Owner;
        ready.Name = "ready";
        // Dot i starts after i steps and takes three, so the last one ends after five steps, .8
        // seconds. The hold of seven steps, 1.12 seconds, leaves a pause before the next round.
        var running = Enumerable
            .Range(0, Dots)
            .Select(static i => Move.Fade(.3f, 1, Step).Then(Move.Fade(1, .3f, Step * 2)).On($"dots/dot{i}").After(i * Step))
            .Aggregate(static (all, next) => all.With(next))
            .With(Move.Hold(Step * 7));
        var root = ui.Node("status", Width, RowCell.TagHeight, row, ready);
        return root.Add(
            new OnlineMatchingStatus
            {
                animator = ui.States(
                    root,
                    ("enemy", running.With(Move.Fade(0, 0, 0).On("ready")).With(Move.Fade(1, 1, 0).On("dots")).Repeat()),
                    (
                        "ready",
                        Move.Slide(new(0, 70), default, .25f, Eases.OutBack)
                            .With(Move.Fade(0, 1, .1f))
                            .On("ready")
                            .With(Move.Fade(1, 0, .1f).On("dots"))
                    )
                ),
            }
        );
    }

    public void Show(bool isReady)
    {
        // Repeated calls with the same value must not start the move again.
        if (this.isReady == isReady)
            return;
        this.isReady = isReady;
        animator.Play(isReady ? "ready" : "enemy", isLoop: !isReady);
    }

    /// <summary>An animator forgets its state while the plate is hidden.</summary>
    protected override void OnDisable() => isReady = null;
}
