/*
 * Lists each cost of an action under a heading with what the player has left, followed by places
 * to get it. Load prepares the places through ItemPlace, Show turns each cost into lines with
 * LinesOf, and Fill and Open treat a line by its sort. Costs already planned for something else
 * are taken off what is held before anything counts as missing.
 */
namespace Vortan.Game.Items;

/// <summary>Everything that an action costs, and below each thing the places that it comes from.</summary>
public sealed class ItemCostDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int MostPlaces = 3;

    /// <param name="Place">None for the thing itself.</param>
    private sealed record Line(ItemParamData Cost, ItemPlace? Place = null, bool IsNowhere = false);

    private IReadOnlyList<ItemParamData> costs = [],
        spent = [];
    private TextId title = Texts.Com.WhatItCosts;

    /// <summary>
    /// The element type is object because Line is private and cannot appear in a public property;
    /// Fill and Open therefore get their lines through a cast.
    /// </summary>
    public required ThingList<object> lines { get; init; }

    [Screen("ItemCostDialog")]
    private static SceneObject View(UiKit ui)
    {
        ItemCostDialog dialog = null!;
        var lines = ui.Rows<object>(
            (line, row) => dialog.Fill((Line)line, row),
            line => dialog.Open((Line)line),
            height: 124,
            width: BoxDialogs.Inner
        );
        lines.Least = 0;
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box("", frame => dialog = new(frame) { lines = lines, buttons = [close] }, lines, close);
    }

    /// <param name="spent">What the player has already decided to pay for something else.</param>
    public void Setting(IReadOnlyList<ItemParamData> costs, TextId title, IReadOnlyList<ItemParamData> spent) =>
        (this.costs, this.title, this.spent) = (costs, title, spent);

    protected override IEnumerator Load() => ItemPlace.Load(Root);

    protected override void Show()
    {
        Title = Words.Of(World, title);
        lines.Show(costs.SelectMany(LinesOf), Texts.Com.CostsNothing);
    }

    private IEnumerable<Line> LinesOf(ItemParamData cost)
    {
        var places = ItemPlace.Of(World, cost.ItemType, cost.ItemId);
        // Five places give the heading and the first three, in the order of ItemPlace.Of. No place
        // gives the heading and one remark, or for STONE the heading alone.
        return
        [
            new(cost),
            .. places.Take(MostPlaces).Select(place => new Line(cost, place)),
            // Prisms come from everywhere, so no list names their places.
            .. places.Count == 0 && cost.ItemType is not ItemCategory.Type.STONE ? new[] { new Line(cost, IsNowhere: true) } : [],
        ];
    }

    private void Fill(Line line, RowCell row)
    {
        if (line.IsNowhere)
            row.Show(Words.Of(World, Texts.Com.NoPlaceNow)).OnlyRead(true);
        else if (line.Place is { } place)
            row.Show(place.Name, place.Detail);
        else
        {
            // What is left counts, not what is held: with 100 held, 80 spent and a cost of 50, 20
            // are left and 30 are missing.
            var (cost, left) = (line.Cost, Purse.Left(line.Cost, spent));
            var isShort = left < cost.Count;
            var have = Words.Of(World, Texts.Com.YouHaveCount, Numbers.Grouped(left));
            var missing = isShort ? Words.Of(World, Texts.Com.SoManyMissing, Numbers.Grouped(cost.Count - left)) : "";
            row.ShowHeading(Things.GetItemName(cost.ItemType, cost.ItemId), isShort ? $"{have} · {missing}" : have)
                .Picture(icon => icon.ShowItem(cost.ItemType, cost.ItemId))
                .Count($"×{Numbers.Grouped(cost.Count)}");
            row.count.Color = Style.Color(isShort ? Tint.Coral : Tint.Lime);
        }
    }

    private void Open(Line line)
    {
        // A place leads there and a heading opens the details of the thing; the remark that there
        // is no place does nothing.
        if (line.Place is { } place)
            place.Go(Root);
        else if (!line.IsNowhere)
            Root.OpenItem(line.Cost.ItemType, line.Cost.ItemId);
    }
}
