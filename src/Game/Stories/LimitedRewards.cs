/*
 * Puts a small grid of reward icons on the portrait of a list row. Make builds it once with its
 * full number of icons, Find gets it back when the row is used again, and Show fills it anew.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Stories;

/// <summary>What an episode gives only now, side by side in the left end of its row.</summary>
internal sealed class LimitedRewards : Component
{
    private const int Most = 4,
        Columns = 2,
        Size = 74,
        Step = 78;

    public required FrameIcon[] icons { get; init; }

    /// <summary>Those of a row that needed them before.</summary>
    public static LimitedRewards? Find(RowCell row) =>
        row.portrait.Children.Select(static part => part.Get<LimitedRewards>()).FirstOrDefault(static found => found != null);

    public static LimitedRewards Make(RowCell row)
    {
        var ui = new UiKit(row.World);
        FrameIcon[] icons = [.. Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(Size))];
        // The icons take no touches, so they do not catch a press meant for the row.
        foreach (var icon in icons)
            icon.button!.raycastField!.IsTouchTarget = false;
        // Filled row by row: icon 1 stands at (78, 0), icon 2 at (0, 78).
        var grid = ui.Node(
            "limited rewards",
            Columns * Step,
            Most / Columns * Step,
            [.. icons.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, i % Columns * Step, i / Columns * Step))]
        );
        UiKit.At(grid, .5f, .5f, -6).SetParent(row.portrait);
        return grid.Add(new LimitedRewards { icons = icons });
    }

    public void Show(IReadOnlyList<RewardIconParam> rewards)
    {
        foreach (var (i, icon) in icons.Index())
        {
            // Icons without a reward are hidden; rewards after the fourth are left out.
            icon.Owner.Active = i < rewards.Count;
            if (i < rewards.Count)
                icon.ShowItem(rewards[i].itemParam);
        }
    }
}
