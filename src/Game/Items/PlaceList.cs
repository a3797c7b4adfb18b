/*
 * Shows up to four places where an item can be got, under a heading. Make builds a fixed set of
 * rows once, and Show then fills, hides and sizes them for one item. Rows know only their index,
 * so filling and pressing both look the place up in the current list.
 */
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>Where a thing comes from, for any dialog or page. A press leads there.</summary>
public sealed class PlaceList : Component
{
    private const int Most = 4;
    private const float RowHeight = 112,
        Gap = 12,
        HeadHeight = 56;

    private List<ItemPlace> places = [];

    public required RowCell[] rows { get; init; }
    public required Text none { get; init; }

    public static PlaceList Make(UiKit ui, float width = BoxDialogs.Inner)
    {
        // The row callbacks capture this variable, which is assigned only in the return, so no row
        // may be filled or pressed before that.
        PlaceList list = null!;
        var rows = Enumerable
            .Range(0, Most)
            .Select(_ => ui.RowCell(width, RowHeight, (i, row) => list.Fill(list.places[i], row)))
            .ToArray();
        foreach (var (i, row) in rows.Index())
        {
            row.SetOnButtonPressEvent(pressed =>
            {
                if (row.onPress)
                    list.places[pressed].Go(SceneRoot.Instance);
            });
            // Row 2 starts at 56 + 2 * (112 + 12) = 304.
            UiKit.TopLeft(row, 0, HeadHeight + i * (RowHeight + Gap));
        }
        var none = ui.Label(Texts.Com.NoPlaceNow, Style.Body, Tint.Soft, width);
        var head = ui.Heading(Texts.Com.WhereItComesFrom, width, Tint.Text, Tint.LimeText);
        var root = ui.Node(
            "places",
            width,
            HeadHeight,
            [UiKit.TopLeft(head, 0, 0), UiKit.TopLeft(none, 0, HeadHeight), .. rows.Select(static row => (Element)row)]
        );
        return list = root.Add(new PlaceList { rows = rows, none = none });
    }

    private void Fill(ItemPlace place, RowCell row) => row.Show(place.Name, place.Detail).OnlyRead(!row.onPress);

    /// <summary>Call it while the dialog loads, after <see cref="ItemPlace.Load"/>. It takes the height that it needs.</summary>
    public void Show(Category type, int id)
    {
        places = [.. ItemPlace.Of(World, type, id).Take(Most)];
        foreach (var (i, row) in rows.Index())
        {
            row.Owner.Active = i < places.Count;
            // Set before UpdateItem, because Fill reads it to decide whether the row is read-only.
            row.onPress = SceneRoot.Instance.activeScene is not IGoesOn;
            if (i < places.Count)
                row.UpdateItem(i);
        }
        none.Owner.Active = places.Count == 0;
        // Three places give 56 + 3 * 124 - 12 = 416, without a gap after the last row; none gives
        // 116, with 60 for the label.
        Owner.Rect.Height = HeadHeight + (places.Count == 0 ? 60 : places.Count * (RowHeight + Gap) - Gap);
    }
}
