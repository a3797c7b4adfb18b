/*
 * Builds the tutorial mask's scene tree and paints its sprites. Build makes the fixed tree once,
 * hidden, with the dimming layer, the touch catcher, the picture aids and the guide's bubble. Dark
 * bands, hole frames and hands are made later, when Cut needs one more than it has, and are then
 * kept for reuse. Each hand gets two animators whose states are named after the Gesture values;
 * Play starts both by that name, so a gesture needs a state in each.
 */
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;

namespace Vortan.Game.Tutorial;

public sealed partial class UIMenuMask
{
    /// <summary>
    /// Shared by the bands and the corners of the hole sprite, so that the corners blend into the
    /// bands next to them.
    /// </summary>
    private const float Darkness = .66f;
    private const int CardWidth = 220,
        CardHeight = 271,
        WindsSize = 640;

    /// <summary>
    /// The component sits on the holder, not on root, because OnUpdate switches root on and off and
    /// must not switch off its own owner with it.
    /// </summary>
    public static UIMenuMask Build(UiKit ui)
    {
        // Invisible, but takes touches over the whole picture. Mark turns IsTouchTarget off when
        // the player is to press an element.
        var ray = ui.Node("ray").Add(new Image { Color = Color.Clear, IsTouchTarget = true });
        var shade = ui.Node("shade");
        // Cut takes shade's box for the screen, so shade must fill its parent.
        foreach (var full in new[] { ray.Owner, shade })
            full.Rect.Stretch();
        var pointers = ui.Node("pointers", 0, 0);
        pointers.Rect.Stretch();
        var cards = ui.Row(
            16,
            [
                .. BattleLooks
                    .CardKinds.Take((int)ArtsType._Num)
                    .Select(kind => (Element)ui.Picture(BattleLooks.Card(kind, CardWidth, CardHeight))),
            ]
        );
        var winds = ui.Art(WindsSize, WindsSize);
        var root = ui.Node(
            "menu mask",
            0,
            0,
            shade,
            ray,
            UiKit.At(cards, .5f, .5f, 0, 120),
            UiKit.At(winds, .5f, .5f, 0, -40),
            pointers,
            Bubble(ui, out var navi)
        );
        root.Rect.Stretch();
        root.Active = false;
        var holder = ui.Node("tutorial", 0, 0, root);
        holder.Rect.Stretch();
        // Only shade carries the dusk group, so the fade leaves the bubble and the hands alone.
        // CreateHand captures the kit and the parent, which lets Cut add hands long after Build
        // has returned.
        return holder.Add(
            new UIMenuMask
            {
                rootObj = root,
                shade = shade,
                dusk = shade.Add(new CanvasGroup { Alpha = 0 }),
                ray = ray,
                navi = navi,
                cardKinds = cards,
                winds = winds,
                CreateHand = () => NewHand(ui, pointers),
            }
        );
    }

    private static Hand NewHand(UiKit ui, SceneObject parent)
    {
        var (touch, glove) = (ui.Picture(touched), Glove(ui).Owner);
        // The animator moves finger, while Play sets the offset, lean and mirroring on the glove
        // inside it, so neither overwrites the other. The ring is finger's sibling and stays where
        // the touch began.
        var finger = ui.Node("finger", 1, 1, glove);
        var hand = ui.Node("pointer", 1, 1, touch, finger);
        hand.SetParent(parent);
        var (moves, touches) = (finger.Add(new Animator()), touch.Owner.Add(new Animator()));
        foreach (var (gesture, way, ring) in Gestures())
        {
            // Way and ring repeat independently. They stay in step only because their lengths are
            // equal.
            moves.AddState(gesture.ToString(), way.Repeat());
            touches.AddState(gesture.ToString(), ring.Repeat());
        }
        return new(hand, glove, moves, touches);
    }

    /// <summary>What the finger does, and the ring around the place that it touches meanwhile. Both last equally long.</summary>
    private static IEnumerable<(Gesture Gesture, Move Way, Move Ring)> Gestures()
    {
        // Seconds for each phase. Tap lasts .38 + .42 = .8, Hold .38 + 1 + .42 = 1.8, Drag .38 +
        // .7 + 1 + .42 = 2.5, and the swipes .38 + .3 + .42 = 1.1.
        const float Down = .38f,
            Up = .42f,
            Swept = .3f,
            Dragged = .7f,
            Held = 1;
        Vector2 high = new(0, 26);
        var lowered = Move.Between(high, default, Down, Eases.InCubic);
        var press = lowered.Then(Move.Between(default, high, Up, Eases.OutCubic));
        // Pointing shows no ring, but the zero scale still has to last as long as the press.
        yield return (Gesture.Point, press, Move.Scale(0, 0, Down + Up));
        yield return (Gesture.Tap, press, Move.Scale(0, 0, Down).Then(Move.Scale(.8f, 0, Up)));
        yield return (
            Gesture.Hold,
            lowered.Then(Move.Hold(Held)).Then(Move.Between(default, high, Up, Eases.OutCubic)),
            Move.Scale(0, 0, Down).Then(Move.Scale(.6f, 1.1f, Held)).Then(Move.Scale(0, 0, Up))
        );
        // A dragging finger stays down at the end of its way.
        for (var gesture = Gesture.Drag; gesture <= Gesture.Right; gesture++)
        {
            // The loop relies on Drag to Right standing together in the enum. For Up, WayOf gives
            // (0, 230): the finger slides there, waits 0 seconds and lifts to (0, 256) before it
            // starts over.
            var (way, moved, stays) = (WayOf(gesture), gesture == Gesture.Drag ? Dragged : Swept, gesture == Gesture.Drag ? Held : 0);
            yield return (
                gesture,
                lowered
                    .Then(Move.Between(default, way, moved, Eases.InOutSine))
                    .Then(Move.Between(way, way, stays))
                    .Then(Move.Between(way, way + high, Up, Eases.OutCubic)),
                Move.Scale(0, 0, Down).Then(Move.Scale(.8f, .8f, moved + stays)).Then(Move.Scale(0, 0, Up))
            );
        }
    }

    private static SceneObject Bubble(UiKit ui, out Navi navi)
    {
        // No size is needed here: portrait and frame stretch with speaker, which Navi.Take sizes
        // along with the paper.
        var portrait = ui.Art(0, 0);
        var frame = ui.Node("frame").Add(new Image());
        var speaker = ui.Node("speaker", 0, 0, portrait, frame);
        portrait.Owner.Rect.Stretch(4);
        frame.Owner.Rect.Stretch();
        // Width and height hold only until Navi.Take fits the label to the paper. Wrapping lets
        // longer words ask for more height, by which the paper grows.
        var message = ui.Label("", new TextStyle(40, 700), Tint.Text, 650, height: 170);
        message.Overflow = Overflow.Wrap;
        var tap = ui.Tag(Texts.Com.TapToGoOn, (Tint.LimeHigh, Tint.Lime), height: 48).Owner;
        var pulse = tap.Add(new Animator());
        pulse.AddState("wait", Move.Scale(1, 1.07f, .45f, Eases.InOutSine).Then(Move.Scale(1.07f, 1, .45f, Eases.InOutSine)).Repeat());
        pulse.Play("wait");
        var paper = ui.Surface(
            Surfaces.Paper(56),
            Navi.Size.X,
            Navi.Size.Y,
            UiKit.At(speaker, 0, .5f),
            UiKit.At(message, .5f, .5f, 120),
            UiKit.At(tap, 1, 0, -150, 4)
        );
        // Doesn't repeat and isn't started here: UpdateTextMessage plays it when the words change.
        var beat = paper.Owner.Add(new Animator());
        beat.AddState("new words", Move.Scale(1, 1.03f, .15f, Eases.InOutSine).Then(Move.Scale(1.03f, 1, .15f, Eases.InOutSine)));
        // Breathing changes speaker's scale, whereas Take changes its SizeDelta, so the bubble can
        // be resized in the middle of a breath.
        var breath = speaker.Add(new Animator());
        breath.AddState("in", Move.Scale(1, 1.04f, 1.5f, Eases.InOutSine).Then(Move.Scale(1.04f, 1, 1.5f, Eases.InOutSine)).Repeat());
        breath.Play("in");
        navi = new Navi(paper.Owner.Add(new CanvasGroup { Alpha = 0 }), speaker, portrait, frame, message, tap, beat);
        return paper.Owner;
    }

    /// <summary>Touches next to the hole end here.</summary>
    private Image Band()
    {
        var band = new SceneObject("band", shade, new RectTransform()).Add(
            new Image
            {
                IsTouchTarget = true,
                Color = Style.Color(Tint.Night900, Darkness),
                // Widened around its middle, it would cover the hole.
                KeepsWidth = true,
            }
        );
        // Cut may need another band when frames already exist. At index 0 it comes before them
        // among shade's children.
        band.Owner.SiblingIndex = 0;
        return band;
    }

    /// <summary>Gives the hole the house's corners and a bright edge, which lets no finger through to what lies beside the element.</summary>
    private Image Frame()
    {
        var frame = new SceneObject("frame", shade, new RectTransform()).Add(
            new Image
            {
                Type = ImageType.Sliced,
                FillCenter = false,
                KeepsWidth = true,
                Sprite = hole,
            }
        );
        // Takes touches only in the outer strip, as wide as the Margin that AreaOf added. In a
        // hole of 220 by 120 the inner 200 by 100 lets them pass. The box is read at each test
        // because Cut moves the frame.
        frame.HitFilter = place =>
        {
            var box = frame.Owner.Rect.Box;
            return !Box.Between(box.Min + new Vector2(Margin), box.Max - new Vector2(Margin)).Contains(place);
        };
        return frame;
    }

    private static readonly Sprite hole = Surfaces.Paint(
        "tutorial hole",
        96,
        96,
        new(40),
        0,
        (p, box) =>
        {
            // The order matters: the whole box is darkened, DstOut then erases the inside by the
            // fill's opacity, whatever its colour, and the edge comes last so that the erasing
            // can't take part of it.
            using var inside = Shapes.Kite(box, 34, 10);
            p.Box(box.Left, box.Top, box.Width, box.Height, Tint.Night900, Darkness);
            p.Fill(inside, Tint.White, mode: SkiaSharp.SKBlendMode.DstOut);
            p.Edge(inside, 7, Tint.Lime);
        }
    );

    /// <summary>Where nothing around is dark.</summary>
    private static readonly Sprite rim = Surfaces.Paint(
        "tutorial rim",
        96,
        96,
        new(40),
        0,
        (p, box) =>
        {
            // The same shape and edge as in hole, since Cut swaps the two sprites on one frame.
            using var inside = Shapes.Kite(box, 34, 10);
            p.Edge(inside, 7, Tint.Lime);
        }
    );

    private static readonly Sprite touched = Surfaces.Paint(
        "touched place",
        150,
        150,
        default,
        0,
        (p, box) =>
        {
            using var ring = Shapes.Build(path => path.AddOval(new(box.Left + 14, box.Top + 14, box.Right - 14, box.Bottom - 14)));
            p.Fill(ring, Tint.Lime, .3f);
            p.Edge(ring, 9, Tint.Lime);
        }
    );

    private static Image Glove(UiKit ui)
    {
        var hand = ui.Picture(
            Surfaces.Paint(
                "pointing hand",
                120,
                140,
                default,
                14,
                (p, box) =>
                {
                    // A glove whose finger points down.
                    using var shape = Shapes.Build(path =>
                    {
                        path.MoveTo(box.Left + 22, box.Top + 18);
                        path.QuadTo(box.Left + 60, box.Top - 4, box.Left + 98, box.Top + 18);
                        path.LineTo(box.Left + 104, box.Top + 66);
                        path.QuadTo(box.Left + 104, box.Top + 84, box.Left + 88, box.Top + 84);
                        path.LineTo(box.Left + 62, box.Top + 82);
                        // The fingertip ends near (47, 133), about 12 left of the box's middle and
                        // 63 below it. The offset toGlove, (16, 62), brings it close to the hand's
                        // origin, so a change to this outline needs a matching change there.
                        path.LineTo(box.Left + 60, box.Top + 124);
                        path.QuadTo(box.Left + 48, box.Top + 142, box.Left + 34, box.Top + 124);
                        path.LineTo(box.Left + 30, box.Top + 74);
                        path.QuadTo(box.Left + 10, box.Top + 60, box.Left + 22, box.Top + 18);
                        path.Close();
                    });
                    // Painted from back to front: the fill covers the inner part of the dark line,
                    // and the cuff lies on top of the fill.
                    p.Shadow(shape, 6, 8, .5f);
                    p.Line(shape, 12, Tint.Night900);
                    p.Fill(shape, (Tint.White, 0xE6DDF4));
                    p.Box(box.Left + 24, box.Top + 14, 74, 12, Tint.Lime);
                }
            )
        );
        return hand;
    }
}
