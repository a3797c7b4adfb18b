/*
 * Makes a small animated sign of a feeling and puts it beside a character's head. Make picks the
 * drawing by name and adds the animator states; Init hangs the sign on an anchor node; Play lets
 * it pop up and leaves it looping. The anchor carries the position while the animator moves the
 * sign inside it, so the two do not overwrite each other. Make can return null, which callers must
 * check before Init.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>A small sign of a feeling beside a character's head.</summary>
public sealed class StoryDemoEmotion : Component
{
    /// <summary>
    /// Side of the node and of the painted pictures, and also the size of the lettering.
    /// </summary>
    private const int Size = 150;

    /// <summary>By the names that scripts use: words or a sign, their colour, and whether it trembles for as long as it stays.</summary>
    private static readonly Dictionary<string, (string Sign, uint Color, bool Trembles)> marks = new()
    {
        ["surprise"] = ("!", Tint.Coral, false),
        ["question"] = ("?", Tint.Aqua, false),
        ["dots"] = ("dots", Tint.Night500, false),
        ["music"] = ("♪", Tint.Gold, true),
        ["sweat"] = ("BLU", 0x5CC4FF, false),
        ["heart"] = ("heart", Tint.Coral, true),
        ["anger"] = ("burst", Tint.CoralDeep, true),
        ["idea"] = ("bolt", Tint.Gold, false),
    };

    /// <summary>
    /// Set only when the mark is to follow its character; otherwise OnLateUpdate leaves the anchor
    /// alone.
    /// </summary>
    private AdvGraphicObjectCharacter? leader;

    public required Animator animator { get; init; }

    /// <summary>Null for a name that no mark has.</summary>
    public static StoryDemoEmotion? Make(UiKit ui, string name)
    {
        if (!marks.TryGetValue(name, out var mark))
            return null;
        // The dots are recognised by name and painted as discs. Of the others, a sign longer than
        // one character is the name of an icon, such as "bolt", and a single character, such as
        // "!", is written as text. An icon with a name of one letter would therefore come out as
        // lettering.
        Component sign =
            name == "dots"
                ? ui.Picture(
                    Surfaces.Paint(
                        "emotion dots",
                        Size,
                        Size,
                        default,
                        16,
                        (p, box) =>
                        {
                            // The first three rounds paint white discs of radius 25, the last
                            // three coloured ones of radius 17 on top, which leaves a rim of 8.
                            // The term i % 3 - 1 gives -1, 0 and 1, so both sets stand at -46, 0
                            // and 46 from the middle.
                            for (var i = 0; i < 6; i++)
                                p.Disc(box.MidX + (i % 3 - 1) * 46, box.MidY, i < 3 ? 25 : 17, i < 3 ? Tint.White : mark.Color);
                        }
                    )
                )
            : mark.Sign.Length > 1
                ? ui.Picture(
                    Surfaces.Paint(
                        $"emotion {name}",
                        Size,
                        Size,
                        default,
                        16,
                        (p, box) =>
                        {
                            // The same sign in white, a little larger, is its rim.
                            foreach (var (x, y) in new[] { (-7, 0), (7, 0), (0, -7), (0, 7), (-5, -5), (5, 5), (-5, 5), (5, -5) })
                                p.Icon(mark.Sign, box.MidX + x, box.MidY + y, Size * .8f, Tint.White, Tint.White);
                            // Painted last, or the white copies would cover the colour.
                            p.Icon(mark.Sign, box.MidX, box.MidY, Size * .8f, mark.Color, mark.Color);
                        }
                    )
                )
            : ui.Label(
                mark.Sign,
                new TextStyle(Size, 900)
                {
                    Lean = .14f,
                    Outline = 11,
                    OutlineColor = Color.White,
                    Shadow = new(0, 6),
                },
                mark.Color,
                Size,
                Align.Center
            );
        var node = ui.Node("emotion", Size, Size, sign);
        var animator = node.Add(new Animator());
        // Ends after .26 + .3 = .56 seconds, as Play needs a state that comes to an end before it
        // can start the loop.
        animator.AddState("play", Move.Scale(0, 1, .26f, Eases.OutBack).With(Move.Turn(-16, 0, .26f, Eases.OutBack)).Then(Move.Hold(.3f)));
        // Both kinds return to their starting pose before they repeat: a tremble takes .32
        // seconds, a gentle drift 1.4.
        animator.AddState(
            "loop",
            mark.Trembles
                ? Move.Turn(-5, 5, .16f, Eases.InOutSine).Then(Move.Turn(5, -5, .16f, Eases.InOutSine)).Repeat()
                : Move.Slide(default, new(0, 7), .7f, Eases.InOutSine).Then(Move.Slide(new(0, 7), default, .7f, Eases.InOutSine)).Repeat()
        );
        return node.Add(new StoryDemoEmotion { animator = animator });
    }

    /// <param name="isCharaSync">The mark goes where its owner goes.</param>
    public void Init(AdvGraphicObjectCharacter character, bool isCharaSync)
    {
        // Begins as a child of the character, because BesideHead is applied as a position within
        // it.
        var anchor = new SceneObject("parent", character.Owner, new RectTransform());
        anchor.Rect.AnchoredPosition = character.BesideHead;
        // A mark that follows stays the character's child and moves with it. Any other moves up to
        // the character's parent with its world position kept, so it stays behind when the
        // character walks on.
        if (isCharaSync)
            leader = character;
        else
            anchor.SetParent(character.Owner.Parent, keepWorld: true);
        Owner.SetParent(anchor);
    }

    /// <summary>The character may still be moving, so the sign follows.</summary>
    protected override void OnLateUpdate()
    {
        // Only Init sets leader, and it gives the sign its anchor as parent in the same call.
        if (leader != null)
            Owner.Parent!.Rect.AnchoredPosition = leader.BesideHead;
    }

    /// <summary>Ends when the mark has been seen; then it stays until its owner loses it.</summary>
    public IEnumerator Play()
    {
        animator.Play("play");
        // The mark may be removed while this waits, so its existence is tested before each
        // question to the animator.
        while (animator.Exists() && !animator.IsOver())
            yield return null;
        // The wait also ends when the mark is gone, hence the second test.
        if (animator.Exists())
            animator.Play("loop");
    }
}
