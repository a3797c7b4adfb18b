/*
 * Fetches the player's past draws page by page and shows them as one flat list, in which an opened
 * draw is followed by its results. Load fills histories, and Show hands the list what Lines makes
 * of it. A press on a draw changes only the open set, after which Lines is run again over the same
 * histories, without asking the server. Fill draws both kinds of line and tells them apart by
 * Thing, which is null for the draw itself.
 */
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Draws;

/// <summary>The player's latest draws. A press on one lists its results.</summary>
public sealed class GashaHistoryDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>Stops the loading if the server never names a last page.</summary>
    private const int MostPages = 20;

    /// <summary>A draw, or one thing of the draw above it.</summary>
    private sealed record Line(GashaItemHistory Draw, GashaItem? Thing = null, int Number = 0);

    /// <summary>
    /// Kept in the order in which the pages arrive, which is also the order on the screen.
    /// </summary>
    private readonly List<GashaItemHistory> histories = [];
    /// <summary>
    /// The draws whose results are listed now. Load empties it, so after loading all draws are
    /// closed.
    /// </summary>
    private readonly HashSet<GashaItemHistory> open = [];

    private ThingList<Line> list { get; init; } = null!;

    [Screen("GashaHistoryDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The row callbacks capture this variable, not its value. It is set when ui.Box calls the
        // factory below, so no row may be filled or pressed before that.
        GashaHistoryDialog dialog = null!;
        // High enough for descriptions of three lines.
        var list = ui.Rows<Line>(
            (line, row) => dialog.Fill(line, row),
            line => dialog.OnNodeButtonPressed(line),
            height: 184,
            width: BoxDialogs.Inner
        );
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(
            Texts.Gas.DrawHistory,
            frame => dialog = new GashaHistoryDialog(frame) { list = list, buttons = [close] },
            list,
            close
        );
    }

    protected override IEnumerator Load()
    {
        histories.Clear();
        open.Clear();
        // Starting with last at 1 lets the first page be asked for before the server has named a
        // last one. If the answer then says 3, pages 1, 2 and 3 are loaded and page 4 fails the
        // test.
        for (var (page, last) = (1, 1); page <= last && page <= MostPages; page++)
        {
            // Zero ends the loop if a request finishes without calling back, because the next page
            // number is then greater than last. What came before stays in histories.
            last = 0;
            yield return Server.GetGashaItemHistory(
                new GetGashaItemHistoryRequest(0, page),
                answer =>
                {
                    last = answer.LastPage;
                    histories.AddRange(answer.GashaItemHistoryList);
                }
            );
        }
    }

    protected override void Show() => list.Show(Lines(), Texts.Gas.NothingDrawnYet);

    /// <summary>
    /// A closed draw gives one line, and an open one with ten things gives eleven: the draw first,
    /// then things numbered 0 to 9. Number also keeps two lines of a draw unequal when their things
    /// are equal, since records compare by value.
    /// </summary>
    private IEnumerable<Line> Lines() =>
        histories.SelectMany(draw =>
            open.Contains(draw)
                ? draw.GashaItemList.Select((thing, i) => new Line(draw, thing, i)).Prepend(new Line(draw))
                : [new Line(draw)]
        );

    private void OnNodeButtonPressed(Line line)
    {
        if (line.Thing != null)
            return;
        // Remove returns false if the draw wasn't open, so this one test both closes an open draw
        // and opens a closed one.
        if (!open.Remove(line.Draw))
            open.Add(line.Draw);
        list.Update(Lines());
        // The number of lines has just changed, so the dialog is fitted after the list is updated.
        Fit();
    }

    private void Fill(Line line, RowCell row)
    {
        if (line.Thing is { } thing)
        {
            // The row shows the first item. The second matters only if its category is EXCHANGE,
            // and then its count goes into the note.
            var (item, other, names) = (thing.GashaItem1, thing.GashaItem2, Things);
            var type = (ItemCategory.Type)item.CategoryId;
            // For both kinds of shard the item id is also the fighter's key, which leads to the
            // rarity. Other items leave this part of the line empty.
            var fighter = type is ItemCategory.Type.SHARD or ItemCategory.Type.PLENTY_SHARD
                ? Master.character_property_master.GetData(item.ItemId)
                : null;
            row.Show(
                    names.GetItemName(type, item.ItemId),
                    Stories.StoryWords.Line(
                        fighter == null ? "" : Fighters.FighterWords.Rarity(World, fighter.character_rarity),
                        names.GetItemInfo(type, item.ItemId)
                    )
                )
                .Note(
                    (ItemCategory.Type)other.CategoryId == ItemCategory.Type.EXCHANGE
                        ? Words.Of(World, Texts.Com.PinsInstead, Numbers.Grouped(other.ItemCount))
                        : ""
                )
                .Picture(icon => icon.ShowItem(type, item.ItemId))
                .Count($"×{Numbers.Grouped(item.ItemCount)}")
                .OnlyRead(true);
            return;
        }
        var (draw, paid) = (line.Draw, line.Draw.ConsumeItem);
        // If the pack or its series isn't in the tables, the title stays empty and the rest of the
        // row is still shown.
        var series = Master.gasha_pack.GetData(draw.GashaId) is { } pack ? Master.gasha_series.GetData(pack.gasha_series_id) : null;
        row.Show(
                series == null ? "" : Words.Of(World, Kind.GASHA_SERIES_NAME, series.gasha_series_name_id),
                $"{TimeFunction.GetShortString(draw.GashaDatetime)}  ·  {Words.Of(World, Texts.Gas.DrawnThings, draw.GashaItemList.Count)}",
                open.Contains(draw) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Picture(icon => icon.ShowItem((ItemCategory.Type)paid.CategoryId, paid.ItemId))
            .Count(paid.ItemCount > 0 ? Numbers.Grouped(paid.ItemCount) : Words.Of(World, Texts.Com.Free));
    }
}
