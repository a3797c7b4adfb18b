/*
 * Lists the things of one category as a grid of icons with their counts, including things the
 * player has none of. Setting chooses the category before the page opens, Load refreshes the
 * counts of pins where needed, and Show fills the grid from Lines. Lines takes the entries from
 * Things and pads them where sizes need lines of their own. A press on an icon runs Look, which
 * opens the details and afterwards reads the counts again.
 */
using Vortan.Api;
using Vortan.Data;
using Vortan.Game.Growth;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>All things of one kind, with how many the player has. A press says more about a thing and leads to where it comes from.</summary>
public sealed class ItemBox(PageFrame frame) : OverPage(frame)
{
    /// <summary>Fills a line of the grid.</summary>
    internal const int Nothing = -1;
    private const int AnyTime = 0;

    private Category selectItemType = Category.SOUL;

    public required ThingList<ItemParamData> list { get; init; }

    /// <summary>Leads to where blank ribbons are used.</summary>
    public required ButtonExpansion decideButton { get; init; }

    public void Setting(Category type) => selectItemType = type;

    [Screen("ItemBox")]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks need the page before it exists; the variable is set when the frame is
        // made, and they read it only when pressed.
        ItemBox page = null!;
        var list = ui.Icons<ItemParamData>(static (item, icon) => Fill(item, icon), Look, Look, areNamed: true);
        var decide = ui.Button(ui.Of(Texts.Imz.UseRibbons), width: 640, height: 112);
        decide.onClick += () => page.Root.Open<MultiZPowerUseSelect>();
        return ui.Page(PageKind.Over, "", frame => page = new ItemBox(frame) { list = list, decideButton = decide }, list, decide);

        void Look(ItemParamData item) => page.Run(page.Look(item));
    }

    /// <summary>Counts pins again if their period has begun since the last visit.</summary>
    protected override IEnumerator Load()
    {
        var request = new GetUserItemAndPointRequest(0);
        // The server is asked only if this request has been made before and some pin's period
        // began strictly between that time and now. Last asked at 10:00, with a period from 12:00,
        // a visit at 13:00 asks; once the recorded time lies after 12:00, that period no longer
        // causes a request.
        if (
            selectItemType == Category.EXCHANGE
            && Player.ApiRequestList.TryGetValue(request.CmdId, out var last)
            && Master.item_medal.data.Exists(pin =>
                pin.span_type != AnyTime
                && TimeFunction.GetUnixDateDateTime(pin.begin_date, true) is var begin
                && TimeFunction.FromUnixTime(last) < begin
                && begin < TimeFunction.NowDateTime
            )
        )
            yield return Server.GetUserItemAndPoint();
    }

    protected override void Show()
    {
        Title = Here.Things.GetItemName(selectItemType);
        // Only the page of MULTI_SHARD offers the button to use ribbons.
        decideButton.Owner.Active = selectItemType == Category.MULTI_SHARD;
        Arrange();
        list.Show(Lines());
    }

    /// <summary>Each size of jars and pieces begins a line of its own.</summary>
    private IEnumerable<ItemParamData> Lines()
    {
        var things = Things(selectItemType);
        // Categories without sizes run on without gaps.
        if (SizeOf(selectItemType) is not { } sizeOf)
            return things;
        // The number of columns is read on each call and must not be 0, as the padding divides by
        // it.
        var columns = list.List.row;
        return things
            .GroupBy(thing => sizeOf(thing.ItemId))
            .SelectMany(size =>
                size.Concat(
                    Enumerable
                        .Range(0, (columns - size.Count() % columns) % columns)
                        .Select(_ => new ItemParamData(selectItemType, Nothing, 0))
                )
            );
    }

    private static Func<int, int?>? SizeOf(Category type) =>
        type switch
        {
            Category.SOUL => static id => Master.item_soul.GetData(id)?.size_id,
            Category.PIECE => static id => Master.item_piece.GetData(id)?.size_id,
            _ => null,
        };

    /// <summary>What exists of a kind, also what the player does not have.</summary>
    internal static List<ItemParamData> Things(Category type)
    {
        // Each arm decides which ids are listed and in what order. SOUL and PIECE are sorted by
        // size first, so the groups in Lines come out from small to large. Tickets, and pins with
        // a period, are listed only while their dates hold.
        IEnumerable<int> kinds = type switch
        {
            Category.SOUL => Master
                .item_soul.data.Where(static row => row.show_flag != 0)
                .OrderBy(static row => row.size_id)
                .ThenBy(static row => row.item_id)
                .Select(static row => row.item_id),
            Category.PIECE => Master
                .item_piece.data.Where(static row => row.show_flag != 0)
                .OrderBy(static row => row.size_id)
                .ThenBy(static row => row.item_id)
                .Select(static row => row.item_id),
            Category.MULTI_SHARD => Master
                .item_multi_shard.data.Where(static row => row.release_flag == 1)
                .Select(static row => row.item_id),
            Category.TRAINING => Master.item_training.data.Where(static row => row.show_flag != 0).Select(static row => row.item_id),
            Category.ENERGY_TICKET => Master.item_energy.data.Where(static row => row.show_flag != 0).Select(static row => row.item_id),
            Category.GASHA_TICKET => Master
                .item_gasha_ticket.data.Where(static row => row.show_flag != 0 && TimeFunction.IsNow(row.begin_date, row.end_date))
                .Select(static row => row.item_id),
            Category.EXCHANGE => Master
                .item_medal.data.Where(static row =>
                    row.show_flag != 0 && (row.span_type == AnyTime || TimeFunction.IsNow(row.begin_date, row.end_date))
                )
                .Select(static row => row.item_id),
            _ => ItemTables.Of(Master, type).Select(static row => row.item_id),
        };
        // The method Things hides the property of that name in this class, hence the way through
        // Here.
        var items = Here.Things;
        // The number held can exceed an int; it is capped at int.MaxValue, because a plain cast
        // could turn it into a wrong or negative count.
        return [.. kinds.Select(id => new ItemParamData(type, id, (int)Math.Min(int.MaxValue, items.GetItemNum(type, id))))];
    }

    private static void Fill(ItemParamData item, FrameIcon icon)
    {
        // The icon is switched on as well as off, so one that showed a filler before can show a
        // thing again.
        icon.Owner.Active = item.ItemId != Nothing;
        if (item.ItemId == Nothing)
            return;
        icon.ShowItem(item.ItemType, item.ItemId, $"×{Numbers.Grouped(item.Count)}");
        // Things the player has none of stay in the grid but look pale.
        icon.Pale(item.Count == 0);
    }

    private IEnumerator Look(ItemParamData item)
    {
        yield return Root.OpenItem(
            item.ItemType,
            item.ItemId,
            hasPlaces: item.ItemType is Category.MULTI_SHARD or Category.SOUL or Category.PIECE
        );
        // Some may have been used since.
        list.Update(Lines());
    }
}
