/*
 * Maps a category of items to the delegates that name, describe, limit, count, store and clear it,
 * so that ItemParameter needs no branch per category for these steps. The private constructor sets
 * defaults, the entries of the table then replace some of them, and a dictionary over the finished
 * entries serves Of and IsCounted. Of throws for a category without an entry, while IsCounted
 * answers false. The delegates look up texts, master rows and player data when they are called, so
 * the table can be built before any of these is loaded.
 */
using System.Globalization;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Engine;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Data.Items;

/// <summary>
/// All that the game knows about a category of items, each declared once in <see cref="all"/>. What a declaration leaves out
/// is as for most items: counted with the other items of its category, limited by its master row.
/// </summary>
internal sealed class ItemCategoryInfo
{
    /// <summary>
    /// Static initializers run from top to bottom, so this table must stay above byType, which is
    /// built from it. A delegate set to null says that the category lacks that ability; a delegate
    /// left out keeps the constructor's default.
    /// </summary>
    private static readonly ItemCategoryInfo[] all =
    [
        new()
        {
            // Stones and coins are single balances, so their delegates ignore the id. The empty
            // Clear replaces the default one, so that ItemParameter.ClearItem leaves the balance
            // alone until a new one is written.
            Type = Category.STONE,
            NameOf = _ => Text(Texts.Com.Prism),
            DetailOf = _ => Text(Texts.Com.PrismDetail),
            CountOf = (data, _) => data.Item.Stones,
            Write = (data, _, count) => data.Item.UpdateStones((int)count),
            Clear = static _ => { },
        },
        new()
        {
            Type = Category.QUIB,
            NameOf = _ => Text(Texts.Com.Coin),
            DetailOf = _ => Text(Texts.Com.CoinDetail),
            CountOf = (data, _) => data.Item.quib,
            Write = (data, _, count) => data.Item.UpdateQuib(count),
            Clear = static _ => { },
        },
        new()
        {
            Type = Category.SHARD,
            Name = Kind.ITEM_ZPOWER_NAME,
            Detail = Kind.ITEM_ZPOWER_DETAIL,
            TabName = "",
            CountOf = (data, id) => data.Item.GetShard(id)?.count ?? 0,
            Write = (data, id, count) => data.Item.UpdateCharacterShard(id, (int)count),
        },
        new()
        {
            Type = Category.PLENTY_SHARD,
            Name = Kind.ITEM_AWAKEN_ZPOWER_NAME,
            Detail = Kind.ITEM_AWAKEN_ZPOWER_DETAIL,
            TabName = "",
            CountOf = (data, id) => data.Item.GetPlentyShard(id)?.count ?? 0,
            Write = (data, id, count) => data.Item.UpdateCharacterPlentyShard(id, (int)count),
        },
        new()
        {
            Type = Category.EQUIPMENT,
            Name = Kind.ITEM_EQUIPMENT_NAME,
            Detail = Kind.ITEM_EQUIPMENT_DETAIL,
            TabText = 999,
            CountOf = CountEquipment,
        },
        new()
        {
            Type = Category.DISPATCH,
            NameOf = DispatchName,
            DetailOf = id => Text(Kind.ADV_DETAIL, Job(id).mission_name),
            TabName = "",
            CountOf = (data, id) => data.Dispatch.DispatchInfo?.DiList.Count(job => job.IsUsing == 0 && (id < 0 || job.DiId == id)) ?? 0,
        },
        new()
        {
            Type = Category.ENERGY_TANK,
            Name = Kind.ITEM_ENERGYTUNK_NAME,
            Detail = Kind.ITEM_ENERGYTUNK_DETAIL,
            CountOf = (data, _) => data.common.stamina.tankValue,
        },
        new()
        {
            Type = Category.CONTENTS_TRIGGER_KEY,
            Name = Kind.ITEM_KEY_NAME,
            Detail = Kind.ITEM_KEY_DETAIL,
            TabName = "",
            CountOf = CountKeys,
            Write = static (_, _, _) => { },
            Clear = static _ => { },
        },
        new()
        {
            Type = Category.SOUL,
            Name = Kind.ITEM_SOUL_NAME,
            Detail = Kind.ITEM_SOUL_DETAIL,
            TabText = 100,
        },
        new()
        {
            Type = Category.TRAINING,
            Name = Kind.ITEM_TRAIN_NAME,
            Detail = Kind.ITEM_TRAIN_DETAIL,
            TabText = 101,
        },
        new()
        {
            Type = Category.GASHA_TICKET,
            Name = Kind.ITEM_GASTICKET_NAME,
            Detail = Kind.ITEM_GASTICKET_DETAIL,
            TabText = 102,
        },
        new()
        {
            Type = Category.EXCHANGE,
            Name = Kind.ITEM_MEDAL_NAME,
            Detail = Kind.ITEM_MEDAL_DETAIL,
            TabText = 103,
        },
        new()
        {
            Type = Category.ENERGY_TICKET,
            Name = Kind.ITEM_ENERGY_NAME,
            Detail = Kind.ITEM_ENERGY_DETAIL,
            TabText = 105,
        },
        new()
        {
            Type = Category.PIECE,
            Name = Kind.ITEM_PIECE_NAME,
            Detail = Kind.ITEM_PIECE_DETAIL,
            TabText = 106,
        },
        new()
        {
            Type = Category.MULTI_SHARD,
            Name = Kind.ITEM_MULTI_ZPOWER_NAME,
            Detail = Kind.ITEM_MULTI_ZPOWER_DETAIL,
            TabText = 107,
        },
        new()
        {
            Type = Category.SKIP_TICKET,
            Name = Kind.ITEM_SKIPTICKET_NAME,
            Detail = Kind.ITEM_SKIPTICKET_DETAIL,
        },
        new()
        {
            Type = Category.WISHORB,
            Name = Kind.ITEM_WO_NAME,
            Detail = Kind.ITEM_WO_DETAIL,
        },
        new()
        {
            Type = Category.BLUEPRINT,
            Name = Kind.ITEM_BLUEPRINT_NAME,
            Detail = Kind.ITEM_BLUEPRINT_DETAIL,
        },
        new()
        {
            Type = Category.GENERAL,
            Name = Kind.ITEM_GENERAL_NAME,
            Detail = Kind.ITEM_GENERAL_DETAIL,
            TabName = "",
        },
        new()
        {
            Type = Category.TITLE,
            Name = Kind.ITEM_TITLE_NAME,
            DetailOf = static id =>
                TitlePlateUtility.IsSecret(id)
                    ? Text(Texts.Pls.KeptSecret)
                    : Text(Kind.ITEM_TITLE_DETAIL, Here.Master.item_title.GetData(id)!.detail_id),
            TabName = "",
        },
        new()
        {
            Type = Category.TOURNAMENT_TICKET,
            Name = Kind.ITEM_TOURNAMENT_TICKET_NAME,
            Detail = Kind.ITEM_TOURNAMENT_TICKET_DETAIL,
            TabName = "",
        },
        new()
        {
            Type = Category.PVP_MESSAGE,
            Name = Kind.ITEM_MESSAGE_NAME,
            Detail = Kind.ITEM_MESSAGE_DETAIL,
            TabName = "",
        },
        new()
        {
            Type = Category.AVATAR_COSTUME,
            Name = Kind.ITEM_COSTUME_NAME,
            Detail = Kind.ITEM_COSTUME_DETAIL,
            TabName = "",
        },
        new()
        {
            Type = Category.AVATAR_ACCESSORY,
            Name = Kind.ITEM_ACC_NAME,
            Detail = Kind.ITEM_ACC_DETAIL,
            TabName = "",
        },
        // Left out of the game; players may still have some.
        new() { Type = Category.AVATAR_HAIR, TabName = "" },
        new() { Type = Category.AVATAR_HAIRCOLOR, TabName = "" },
        new() { Type = Category.AVATAR_EYECOLOR, TabName = "" },
        new() { Type = Category.AVATAR_SKIN_COLOR, TabName = "" },
        // Points that are counted but never lie in a box.
        new()
        {
            Type = Category.FLARION_POINT,
            NameOf = _ => Text(Texts.Mis.SkyPoints),
            DetailOf = _ => Text(Texts.Mis.SkyPoints),
            LimitOf = null,
        },
        new()
        {
            Type = Category.MISSIONPLAN_POINT,
            NameOf = _ => Text(Texts.Com.Miles),
            DetailOf = _ => Text(Texts.Com.Miles),
            CountOf = (data, _) => data.MissionPlan.currentMissionPlanPoint,
            LimitOf = null,
        },
        // Grants that become something else at once: a form of the avatar, a character.
        new()
        {
            Type = Category.FORM_CHANGE,
            NameOf = _ => "",
            DetailOf = _ => "",
            LimitOf = null,
            CountOf = null,
            Write = null,
        },
        new()
        {
            Type = Category.CREATE_UNIT,
            LimitOf = null,
            CountOf = null,
            Write = null,
        },
    ];

    /// <summary>
    /// A Type declared twice makes ToDictionary throw, and the class then fails to initialize at
    /// its first use.
    /// </summary>
    private static readonly Dictionary<Category, ItemCategoryInfo> byType = all.ToDictionary(static info => info.Type);

    /// <summary>
    /// Runs before the object initializer of an entry, which is why an entry can replace a default
    /// or set it to null. The lambdas capture the instance and read Type, Name and Detail when they
    /// are called; copying those values here would catch them before they are set.
    /// </summary>
    private ItemCategoryInfo()
    {
        // Goes from the id to the master row, and from its name_id to the text of the kind in
        // Name. Throws through RowOf if the item has no row.
        NameOf = id => Text(Name, RowOf(id).name_id);
        // Needs Detail to be set in the entry, unless the entry brings its own DetailOf, as titles
        // and jobs do.
        DetailOf = id => Text(Detail, RowOf(id).detail_id);
        // Equipment is the one category whose limit grows with what the player owns, so the room
        // gained from general items is passed along; the others pass 0. Reading that room counts a
        // GENERAL item and asks for no limit, so the two lookups cannot call each other in a
        // circle.
        LimitOf = id =>
            ItemLimits.Of(Here.Master, Type, id, Type == Category.EQUIPMENT ? EquipmentRoom : 0)
            ?? throw new KeyNotFoundException($"想定外{Type}のitem_id:{id}");
        // Gives the count kept under this category and id among the player's other items, for
        // categories without a counter of their own.
        CountOf = (data, id) => data.Item.GetOtherItemNum(Type, id);
        // The store takes an int, so the count has to fit into one. Coins replace this delegate
        // and pass on the full long.
        Write = (data, id, count) => data.Item.UpdateOtherItem(Type, id, (int)count);
        // Drops the whole category, not one id. Categories whose counts are kept elsewhere replace
        // it with an empty action.
        Clear = data => data.Item.Clear(Type);
    }

    /// <summary>
    /// Key of the entry in byType, and the value that the default delegates hand to the item store,
    /// the limits and the master tables.
    /// </summary>
    public required Category Type { get; init; }

    /// <summary>The category's name where it is not that of its items: a text of the item list, or fixed.</summary>
    public int? TabText { get; init; }
    /// <summary>
    /// Read only if TabText is null. If both are null, ItemParameter.GetItemName falls back to
    /// NameOf(0), which with the default delegate needs a master row for id 0.
    /// </summary>
    public string? TabName { get; init; }

    /// <summary>
    /// Takes an item id. Entries with one fixed name ignore it, and the default throws
    /// KeyNotFoundException for an unknown id.
    /// </summary>
    public Func<int, string> NameOf { get; private init; }
    /// <summary>
    /// Takes the same id as NameOf and fails in the same way where the text comes from a master
    /// row.
    /// </summary>
    public Func<int, string> DetailOf { get; private init; }
    /// <summary>
    /// Null for points and for grants that are converted at once; ItemParameter.GetItemCountLimit
    /// then throws ArgumentException.
    /// </summary>
    public Func<int, long>? LimitOf { get; private init; }
    /// <summary>
    /// For equipment and jobs a negative id means all ids together. If null,
    /// ItemParameter.GetItemNum throws.
    /// </summary>
    public Func<UserData, int, long>? CountOf { get; private init; }
    /// <summary>
    /// Takes the new total, not the difference: to go from 5 to 8, pass 8. If null,
    /// ItemParameter.UpdateItem throws before anything is changed.
    /// </summary>
    public Action<UserData, int, long>? Write { get; private init; }
    /// <summary>
    /// Not nullable, unlike the others: ItemParameter.ClearItem calls it without a check, so a
    /// category with nothing to clear needs an empty action.
    /// </summary>
    public Action<UserData> Clear { get; private init; }

    /// <summary>
    /// Used only by the default NameOf, so entries with their own NameOf leave it unset.
    /// </summary>
    private Kind Name { get; init; }
    /// <summary>
    /// Used only by the default DetailOf.
    /// </summary>
    private Kind Detail { get; init; }

    /// <exception cref="ArgumentException">No item is of this category.</exception>
    public static ItemCategoryInfo Of(Category type) =>
        byType.TryGetValue(type, out var info) ? info : throw new ArgumentException("想定外のタイプおよびIDが指定されました！");

    /// <summary>
    /// Both delegates are required because a grant first reads the old count and then writes the
    /// new one. A category without an entry gives false instead of an exception, which lets
    /// ItemParameter skip an unknown grant and go on with the rest.
    /// </summary>
    public static bool IsCounted(Category type) => byType.GetValueOrDefault(type) is { CountOf: not null, Write: not null };

    /// <summary>
    /// Unpacks a text constant that carries its kind and id together.
    /// </summary>
    public static string Text(TextId text) => Text(text.Kind, text.Id);

    /// <summary>
    /// Asks the current World for the language service at each call, so no text or service is held
    /// in the static table.
    /// </summary>
    public static string Text(Kind kind, int id) => World.Current.Service<LanguageMasterData>().Text(kind, id);

    /// <summary>Each such item is room for one more piece.</summary>
    private static long EquipmentRoom => Here.Things.GetItemNum(Category.GENERAL, ItemLimits.EquipmentRoom);

    /// <summary>
    /// Turns a missing row into an exception that names category and id, so callers can use the
    /// result without a null check.
    /// </summary>
    private IItemRow RowOf(int id) =>
        ItemTables.Find(Here.Master, Type, id) ?? throw new KeyNotFoundException($"想定外{Type}のitem_id:{id}");

    /// <summary>
    /// With a negative id, pieces known only by their instance id count too, since they already
    /// take up room: 3 known and 2 unknown pieces give 5. With a real id those are left out,
    /// because their equipId is not known yet.
    /// </summary>
    private static long CountEquipment(UserData data, int id) =>
        id < 0 ? data.Item.equipItems.Count + data.Item.unknownEquipItemIds.Count : data.Item.equipItems.Count(item => item.equipId == id);

    /// <summary>
    /// A key counts from BeginDate up to but not including EndDate. Outside that span, or if the
    /// player has no such key, the result is 0, so a key runs out without any write to the player's
    /// data.
    /// </summary>
    private static long CountKeys(UserData data, int id) =>
        data.Item.UnlockItems.Find(item => item.ItemId == id) is { } key
        && TimeFunction.FromUnixTime(key.BeginDate) <= TimeFunction.NowDateTime
        && TimeFunction.NowDateTime < TimeFunction.FromUnixTime(key.EndDate)
            ? key.ItemNum
            : 0;

    /// <summary>
    /// Jobs have their own master table, so they do not go through RowOf; a missing id throws in
    /// the same manner.
    /// </summary>
    private static dispatch_master.Data Job(int id) =>
        Here.Master.dispatch_master.GetData(id) ?? throw new KeyNotFoundException($"想定外{Category.DISPATCH}のdispatch_id:{id}");

    /// <summary>
    /// Fills the pattern JobName with the rank as {0} and the place as {1}. Rank texts are found at
    /// 4000 plus the rank, so rank 2 reads text 4002 of Kind.ADV.
    /// </summary>
    private static string DispatchName(int id) =>
        string.Format(
            CultureInfo.InvariantCulture,
            Text(Texts.Adv.JobName),
            Text(Kind.ADV, 4000 + Job(id).dispatch_rank),
            Text(Kind.ADV_PLACE_NAME, Job(id).dispatch_place_id)
        );
}
