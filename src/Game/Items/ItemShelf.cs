/*
 * Lays out a small number of things in centred rows and can bring them in one by one. Make builds
 * all the slots once, and Show fills and places as many as are needed and hides the rest. Come
 * animates the slots that the last Show filled, so it has to run after it.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Items;

/// <summary>Up to eight things with their names, in the middle of their place. They can come one after the other.</summary>
public sealed class ItemShelf : Component
{
    /// <summary>
    /// Two full rows of PerRow, which is also the height that Make gives the root. Things beyond it
    /// are not shown, so ItemListDialog turns to its list above this number.
    /// </summary>
    public const int MostItems = 8;
    private const int PerRow = 4,
        IconSize = 176,
        SlotWidth = 212,
        SlotHeight = 270;
    /// <summary>
    /// Shorter than the .3 seconds in which a thing grows, so the next starts while the last still
    /// moves.
    /// </summary>
    private const float Step = .12f;

    private sealed record Slot(SceneObject Root, FrameIcon Icon, Text Name, AnimationContller Animation);

    private Slot[] slots = [];
    /// <summary>
    /// Set by Show and read by Come. Before the first Show it is zero, and Come does nothing.
    /// </summary>
    private int count;

    /// <summary>How high so many things stand.</summary>
    public static float HeightOf(int count) => (Math.Max(1, count) + PerRow - 1) / PerRow * SlotHeight;

    /// <param name="color">Of the names: dark on paper, white on the night.</param>
    public static ItemShelf Make(UiKit ui, uint color = Look.Tint.Text)
    {
        var root = ui.Node("shelf", PerRow * SlotWidth, 2 * SlotHeight);
        var slots = Enumerable
            .Range(0, MostItems)
            .Select(_ =>
            {
                var (icon, name) = (
                    ui.FrameIcon(IconSize),
                    ui.Label(
                        "",
                        new TextStyle(28, 800) { Outline = color == Look.Tint.White ? 5 : 0 },
                        color,
                        SlotWidth - 8,
                        Align.Center,
                        74
                    )
                );
                name.Overflow = Overflow.Wrap;
                // The pictures take no touch here.
                icon.button!.raycastField!.IsTouchTarget = false;
                var slot = ui.Node("slot", SlotWidth, SlotHeight, UiKit.At(icon, .5f, 1, 0, -IconSize / 2f), UiKit.At(name, .5f, 0, 0, 44));
                slot.SetParent(root);
                return new Slot(
                    slot,
                    icon,
                    name,
                    ui.States(
                        slot,
                        ("come", Move.Fade(0, 1, .1f).With(Move.Scale(0, 1, .3f, Eases.OutBack))),
                        ("hidden", Move.Fade(0, 0, 0)),
                        ("none", Move.Fade(1, 1, 0).With(Move.Scale(1, 1, 0)))
                    )
                );
            })
            .ToArray();
        return root.Add(new ItemShelf { slots = slots });
    }

    public void Show(IReadOnlyList<ItemParamData> items)
    {
        count = Math.Min(items.Count, MostItems);
        // Rounded up: five things need (5 + 3) / 4 = 2 rows.
        var rows = (count + PerRow - 1) / PerRow;
        for (var i = 0; i < slots.Length; i++)
        {
            slots[i].Root.Active = i < count;
            if (i >= count)
                continue;
            // The last row may be shorter and is centred by its own number. Of six things the last
            // two stand at -106 and 106 across, with the rows at 135 and -135.
            var (row, inRow) = (i / PerRow, Math.Min(PerRow, count - i / PerRow * PerRow));
            slots[i].Root.Rect.AnchoredPosition = new((i % PerRow - (inRow - 1) / 2f) * SlotWidth, ((rows - 1) / 2f - row) * SlotHeight);
            // Brings back full size and opacity, which an earlier Come may have left hidden or
            // half grown.
            slots[i].Animation.Play("none");
            slots[i].Icon.ShowItem(items[i]);
            slots[i].Name.Content = Things.GetItemName(items[i].ItemType, items[i].ItemId);
        }
    }

    /// <summary>Lets them come one by one, each with its sound.</summary>
    public IEnumerator Come(SystemCue sound)
    {
        // All are hidden before the first comes, or those still waiting would be seen.
        foreach (var slot in slots.Take(count))
            slot.Animation.Play("hidden");
        foreach (var slot in slots.Take(count))
        {
            slot.Animation.Play("come");
            World.Play(sound);
            yield return Wait.Seconds(Step);
        }
    }
}
