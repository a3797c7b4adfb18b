/*
 * Shows a list of rises in a fixed set of rows that Make creates up front. Show fills as many rows
 * as there are rises, hides the rest and fits the height; Play does the same and then starts the
 * counting. One pair of wind signs is shared by the rows and moved into whichever needs it.
 */
namespace Vortan.Game.Growth;

/// <summary>Values before and after, below each other. It is as high as what it shows.</summary>
public sealed class StatRise : Component
{
    private sealed record Row(SceneObject Root, Text Name, Text Before, TextCountUp After);

    private const int WindSize = 40;

    private Row[] rows = [];
    /// <summary>
    /// Set by Show; false before the first call and after an empty list.
    /// </summary>
    public bool HasAny { get; private set; }
    private int rowHeight;

    /// <summary>A fighter has only one wind.</summary>
    private (Image Before, Image After) winds;

    /// <param name="most">Further ones are left out.</param>
    public static StatRise Make(UiKit ui, float width, int most, int rowHeight = 50)
    {
        var root = ui.Node("rises", width, rowHeight);
        var style = new TextStyle(32, 800);
        var rows = Enumerable
            .Range(0, most)
            .Select(_ =>
            {
                var (name, before) = (
                    ui.Label("", new TextStyle(28, 700), Tint.Text, width * .44f),
                    ui.Label("", style, Tint.Soft, width * .22f, Align.Right)
                );
                name.Overflow = before.Overflow = Overflow.Fit;
                var after = ui.CountUp(0, style, Tint.LimeText, width * .24f, Align.Right);
                after.Get<Text>()!.Overflow = Overflow.Fit;
                // Offsets go to the middle of each part. The name, .44 wide, sits at .22 and so
                // starts at the left edge; the new value, .24 wide, sits .12 from the right and
                // ends there.
                UiKit.At(name, 0, .5f, width * .22f);
                UiKit.At(before, 0, .5f, width * .55f);
                UiKit.At(after, 1, .5f, -width * .12f);
                var row = ui.Node(
                    "rise",
                    width,
                    rowHeight,
                    name,
                    before,
                    UiKit.At(ui.Icon("next", 24, Tint.Soft, Tint.Soft), 0, .5f, width * .71f),
                    after
                );
                row.SetParent(root);
                return new Row(row, name, before, after);
            })
            .ToArray();
        // It grows downwards.
        root.Rect.Pivot = new(.5f, 1);
        return root.Add(
            new StatRise
            {
                rows = rows,
                rowHeight = rowHeight,
                winds = (Sign(), Sign()),
            }
        );

        Image Sign() => ui.Node("wind", WindSize, WindSize).Add(new Image());
    }

    public void Show(IReadOnlyList<Rise> rises)
    {
        var shown = Math.Min(rises.Count, rows.Length);
        HasAny = shown > 0;
        // An empty list still keeps the height of one row.
        Owner.Rect.Height = Math.Max(1, shown) * rowHeight;
        // Cleared first, or signs from an earlier list would stay when this one has no wind.
        winds.Before.Enabled = winds.After.Enabled = false;
        foreach (var (i, row) in rows.Index())
        {
            row.Root.Active = i < shown;
            if (i >= shown)
                continue;
            UiKit.TopLeft(row.Root, 0, i * rowHeight);
            row.Name.Content = Words.Of(World, rises[i].Name);
            row.Before.Content = rises[i].Names?.Before ?? Numbers.Grouped(rises[i].Before);
            // The number goes in before the name, so that the name is what remains on the label.
            row.After.Setting(rises[i].After);
            if (rises[i].Names is { } names)
                row.After.Get<Text>()!.Content = names.After;
            if (rises[i].IsWind)
            {
                // The signs take the place of both texts.
                row.Before.Content = row.After.Get<Text>()!.Content = "";
                Show(winds.Before, rises[i].Before, row.Before.Owner);
                Show(winds.After, rises[i].After, row.After.Owner);
            }
            // Lower is coral, equal is soft, higher is lime: 100 to 90 turns coral.
            row.After.Get<Text>()!.Color = Style.Color(
                rises[i].After < rises[i].Before ? Tint.Coral
                : rises[i].After == rises[i].Before ? Tint.Soft
                : Tint.LimeText
            );
        }
    }

    /// <summary>At the right end, where numbers end, too.</summary>
    private static void Show(Image sign, int wind, SceneObject place)
    {
        // Without a name for the wind the sign stays hidden.
        var (name, isPlus) = Emblem.Attribute(wind);
        sign.Enabled = name != null;
        if (name != null)
            sign.Sprite = Surfaces.AttributeSign(name, WindSize, isPlus);
        UiKit.At(sign, 1, .5f, -WindSize / 2f).Owner.SetParent(place);
    }

    /// <summary>Shows them, and lets the values run up from what they were.</summary>
    public void Play(IReadOnlyList<Rise> rises)
    {
        // Comes first, so names and winds are already in place. They are left out of the counting
        // below, which would write numbers over them.
        Show(rises);
        foreach (var (row, rise) in rows.Zip(rises).Where(static line => line.Second is { Names: null, IsWind: false }))
            row.After.Play(rise.Before, rise.After, null, CombatUpWindow.COUNT_UP_TIME);
    }
}
