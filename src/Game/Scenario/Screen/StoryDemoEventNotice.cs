/*
 * Announces a new event with a framed picture, the event's name and a tag. StoryDemoEventNotice
 * shows them together in a fixed run: in, a pause, out. StoryDemoEventNoticeParts holds either the
 * banner or the tag and plays whichever states its caller lists. Both build on the same Banner and
 * Tag, so a change there shows in both. Their nodes start inactive; the contents are set first,
 * and the Play coroutine then switches the node on.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>A new event's picture sails in on a line of flags, stays for a moment, and sails on.</summary>
public sealed class StoryDemoEventNotice : Component
{
    /// <summary>
    /// loopTime is the pause in seconds between coming in and going out. Way, the distance of each
    /// slide, is longer than the banner is wide.
    /// </summary>
    private const float Width = 1016,
        Height = 326,
        loopTime = 3,
        Way = 1300;

    public required Animator animator { get; init; }
    public required Image storyImage { get; init; }
    public required Text nameText { get; init; }

    public static StoryDemoEventNotice Make(UiKit ui)
    {
        var banner = Banner(ui, out var picture, out var name);
        // The banner fills the lower 326 of the node, and the tag sits in the 120 added above it.
        var root = ui.Node("event notice", Width, Height + 120, UiKit.At(banner, .5f, 0, 0, Height / 2), UiKit.At(Tag(ui), .5f, 1, 0, -70));
        var animator = root.Add(new Animator());
        animator.AddState("StoryD_NewEvent_In", Move.Slide(new(-Way, 0), default, .4f, Eases.OutCubic));
        // Repeats without end, so Play leaves this state after a set time and does not wait for it
        // to finish.
        animator.AddState(
            "StoryD_NewEvent_Loop",
            Move.Slide(default, new(0, 10), 1.2f, Eases.InOutSine).Then(Move.Slide(new(0, 10), default, 1.2f, Eases.InOutSine)).Repeat()
        );
        animator.AddState("StoryD_NewEvent_Out", Move.Slide(default, new(Way, 0), .35f, Eases.InCubic));
        root.Active = false;
        return root.Add(
            new StoryDemoEventNotice
            {
                animator = animator,
                storyImage = picture,
                nameText = name,
            }
        );
    }

    /// <summary>An event's picture in its frame, with room for the event's name.</summary>
    internal static SceneObject Banner(UiKit ui, out Image picture, out Text name)
    {
        picture = ui.Node("story", Width, Height).Add(new Image { CoversArea = true });
        // Cuts the picture to the kite that the edge below is drawn along. Both use a corner of 44
        // and must change together, or the picture would stick out or leave a gap.
        picture.Owner.Add(
            new ImageMask
            {
                MaskTexture = Surfaces
                    .Paint(
                        "notice mask",
                        (int)Width,
                        (int)Height,
                        default,
                        0,
                        static (p, box) =>
                        {
                            using var kite = Shapes.Kite(box, 44);
                            p.Fill(kite, Tint.White);
                        }
                    )
                    .Texture,
            }
        );
        var edge = ui.Picture(
            Surfaces.Paint(
                "notice edge",
                (int)Width,
                (int)Height,
                default,
                30,
                static (p, box) =>
                {
                    using var kite = Shapes.Kite(box, 44);
                    p.Edge(kite, 8, Tint.Lime);
                }
            )
        );
        // The fighter of the notice stands on the right.
        name = ui.Label("", Style.Name with { Size = 64, Outline = 6 }, width: 480);
        // A long name breaks within its 480. Centred 220 left of the middle, it reaches from -460
        // to 20 and leaves the right side to the picture.
        name.Overflow = Overflow.Wrap;
        return ui.Node("event banner", Width, Height, picture, edge, UiKit.At(name, .5f, .5f, -220, 0));
    }

    /// <summary>The words that an event is new.</summary>
    internal static Image Tag(UiKit ui)
    {
        var words = ui.Label(Texts.Com.NewEvent, new TextStyle(58, 900) { Lean = .2f }, Tint.Ink, align: Align.Center);
        // The slat grows with the words: text 300 wide gives a tag of 430.
        return ui.Surface(
            Surfaces.Slat("notice tag", 104, (Tint.LimeHigh, Tint.Lime), shadow: .4f),
            words.Owner.Rect.Width + 130,
            104,
            words
        );
    }

    /// <summary>
    /// Without a sprite only the picture is switched off; edge and name are nodes of their own and
    /// remain.
    /// </summary>
    public void SetStoryImage(Sprite? sprite) => (storyImage.Sprite, storyImage.Enabled) = (sprite, sprite != null);

    /// <param name="speak">Starts an announcement, and returns whether it still runs.</param>
    public IEnumerator Play(Func<Func<bool>>? speak = null)
    {
        Owner.Active = true;
        yield return State("StoryD_NewEvent_In");
        animator.Play("StoryD_NewEvent_Loop");
        // The announcement starts once the banner has arrived. Without speak this stays null, and
        // the wait at the end is skipped.
        var isSpeaking = speak?.Invoke();
        yield return Wait.Seconds(loopTime);
        yield return State("StoryD_NewEvent_Out");
        // Keeps the node active until the announcement ends. The banner is gone about 3.35 seconds
        // after the speech began, so a speech of 5 seconds holds the coroutine some 1.65 longer.
        while (isSpeaking?.Invoke() == true)
            yield return null;
        Owner.Active = false;
    }

    /// <summary>
    /// Only for states that end; with the repeating loop this would wait forever.
    /// </summary>
    private IEnumerator State(string name)
    {
        animator.Play(name);
        while (!animator.IsOver())
            yield return null;
    }
}

/// <summary>The picture of an event with its name, or the words that it is new, alone: scripts say how each moves.</summary>
public sealed class StoryDemoEventNoticeParts : Component
{
    private const float Way = 1300;

    public required Animator animator { get; init; }

    /// <summary>Null where there are only the words that it is new.</summary>
    public Image? picture { get; init; }
    /// <summary>
    /// Null together with the picture, as Logo passes neither.
    /// </summary>
    public Text? nameText { get; init; }

    public static StoryDemoEventNoticeParts Banner(UiKit ui)
    {
        var banner = StoryDemoEventNotice.Banner(ui, out var picture, out var name);
        return Make(ui, banner, picture, name);
    }

    public static StoryDemoEventNoticeParts Logo(UiKit ui) => Make(ui, StoryDemoEventNotice.Tag(ui).Owner);

    private static StoryDemoEventNoticeParts Make(UiKit ui, SceneObject inside, Image? picture = null, Text? name = null)
    {
        var root = ui.Node("notice part", 1080, 340, inside);
        var animator = root.Add(new Animator());
        animator.AddState("In", Move.Slide(new(-Way, 0), default, .4f, Eases.OutCubic));
        // Runs once, in contrast to the loop of the whole notice, because Play waits for each
        // state to finish. Scripts lengthen the stay by naming it again: twice gives 2.4 seconds.
        animator.AddState(
            "Loop",
            Move.Slide(default, new(0, 10), .6f, Eases.InOutSine).Then(Move.Slide(new(0, 10), default, .6f, Eases.InOutSine))
        );
        animator.AddState("Out", Move.Slide(default, new(Way, 0), .35f, Eases.InCubic));
        root.Active = false;
        return root.Add(
            new StoryDemoEventNoticeParts
            {
                animator = animator,
                picture = picture,
                nameText = name,
            }
        );
    }

    /// <summary>
    /// Does nothing for the tag alone, which has neither picture nor name.
    /// </summary>
    public void Init(Sprite? sprite, string name)
    {
        if (picture != null)
            (picture.Sprite, picture.Enabled) = (sprite, sprite != null);
        nameText?.Content = name;
    }

    /// <summary>One movement after the other. After the last one out the part is gone.</summary>
    public IEnumerator Play(string[] names)
    {
        Owner.Active = true;
        // The names must be states added in Make. In, Loop and Out take .4 + 1.2 + .35 = 1.95
        // seconds together.
        foreach (var name in names)
        {
            animator.Play(name);
            while (!animator.IsOver())
                yield return null;
        }
        // Looks at the last name only. After In alone the part stays visible, so a later call can
        // go on from there; an empty list also leaves it active.
        if (names is [.., "Out"])
            Owner.Active = false;
    }
}
