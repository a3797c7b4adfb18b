/*
 * Builds and drives the prompt that tells the player what to do: a ring with a sign in it, and
 * words below. Make puts the nodes together under one CanvasGroup. Show chooses sign, words and
 * movement when the type changes, and OnUpdate fades the group in or out every frame by the type
 * that Show has stored. The two share only that field, so a prompt becomes visible over the frames
 * after Show, not within the call.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Input;
using Vortan.Rules.Draws.Production;

namespace Vortan.Game.Draws.Production;

/// <summary>Shows the player's hand what to do: hold, pull, let go.</summary>
public sealed class InputHud : Component
{
    private const int Size = 210,
        SignSize = 110;

    private HudType shown = HudType.None;

    public required CanvasGroup group { get; init; }
    public required Image ring { get; init; }
    public required Image sign { get; init; }
    public required Text words { get; init; }
    public required AnimationContller animation { get; init; }

    public static InputHud Make(UiKit ui)
    {
        var ring = ui.Picture(
            Surfaces.Paint(
                "hud ring",
                Size,
                Size,
                default,
                30,
                static (p, box) =>
                {
                    using var outer = Shapes.Pill(box);
                    p.Glow(outer, 16, Tint.LimeHigh, .8f);
                    p.Fill(outer, Tint.Night800, .55f);
                    p.Edge(outer, 8, Tint.Lime);
                }
            )
        );
        var (sign, words) = (
            ui.Icon("down", SignSize),
            ui.Label("", Style.Name with { Size = 58, Outline = 5 }, Tint.White, 800, Align.Center)
        );
        sign.Owner.Name = "sign";
        var body = ui.Node(
            "hud",
            800,
            330,
            UiKit.At(ring, .5f, 1, 0, -Size / 2f),
            UiKit.At(sign, .5f, 1, 0, -Size / 2f),
            UiKit.At(words, .5f, 0, 0, 44)
        );
        // Ends at the scale it starts from, so the repeat has no jump; one round takes .9 s.
        var beat = Move.Scale(1, 1.07f, .45f, Eases.InOutSine).Then(Move.Scale(1.07f, 1, .45f, Eases.InOutSine));
        // The three names are the ones Show passes to Play, so a change here needs the same change
        // there.
        var animation = ui.States(
            body,
            ("still", beat.Repeat()),
            ("down", Move.Slide(new(0, 18), new(0, -34), .7f, Eases.InOutSine).Repeat()),
            ("up", Move.Scale(1.18f, 1, .3f, Eases.OutBack).Then(Move.Scale(1, 1.18f, .3f)).Repeat())
        );
        return body.Add(
            new InputHud
            {
                group = body.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }),
                ring = ring,
                sign = sign,
                words = words,
                animation = animation,
            }
        );
    }

    /// <param name="special">Takes the place of the usual sign.</param>
    public void Show(HudType type, ProductionSign? special = null)
    {
        // The same type again changes nothing, so repeated calls don't restart the movement. A
        // different special is therefore taken up only together with a new type.
        if (type == shown)
            return;
        shown = type;
        // Sign and words stay as they are, so that they can still be seen while the group fades
        // out.
        if (type == HudType.None)
            return;
        sign.Sprite = Surfaces.Icon(
            special?.icon
                ?? type switch
                {
                    HudType.Hold => "fist",
                    HudType.Swipe => "down",
                    _ => "up",
                },
            SignSize,
            special?.color ?? Tint.White
        );
        // Only the rect grows with the scale: 1.5 makes it 165 wide, while the icon is still asked
        // for at 110.
        sign.Owner.Rect.SizeDelta = new(SignSize * (special?.scale ?? 1));
        words.Content = Words.Of(
            World,
            type switch
            {
                HudType.Hold => Texts.Gas.HoldLetter,
                HudType.Swipe => Texts.Gas.PullLine,
                _ => Texts.Gas.LetGo,
            }
        );
        animation.Play(
            type switch
            {
                HudType.Hold => "still",
                HudType.Swipe => "down",
                _ => "up",
            },
            isLoop: true
        );
    }

    protected override void OnUpdate()
    {
        // The step is multiplied by the frame's time, so the pace doesn't hang on the frame rate:
        // about .2 s to appear, a little less to vanish.
        group.Fade((shown == HudType.None ? -6 : 5) * World.Clock.Delta);
        // The arrow that pulls has also led to Skip, which the next Enter would press.
        var input = InputQueue.Of(World);
        if (shown != HudType.None && (input.WasPressed(Key.Down) || input.IsHeld(Key.Down)))
            World.FindService<PointerInput>()?.Focus = null;
    }
}
