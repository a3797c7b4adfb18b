using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Category = Vortan.Data.Master.ItemCategory.Type;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Data.Items;

/// <summary>Where the picture of an item comes from.</summary>
public enum ItemIcon
{
    /// <summary>Each item has its own.</summary>
    Item,
    /// <summary>All items of the category share the one of id 0.</summary>
    Category,
    /// <summary>Named by the row of the job.</summary>
    Dispatch,
    AvatarCostume, AvatarAccessory,
    /// <summary>The character is drawn instead.</summary>
    None,
}

/// <summary>
/// All that the game knows about a category of items, each declared once in <see cref="all"/>. What a declaration leaves out
/// is as for most items: counted with the other items of its category, limited by its master row.
/// </summary>
internal sealed class ItemCategoryInfo
{
    private static readonly ItemCategoryInfo[] all =
    [
        new()
        {
            Type = Category.STONE, NameOf = _ => Text(Texts.Com.Prism), DetailOf = _ => Text(Texts.Com.PrismDetail), LimitOf = _ => Setting("purchasable_stone_limit"),
            CountOf = (data, _) => data.Item.Stones, Write = (data, _, count) => data.Item.UpdateStones((int)count), Clear = static _ => { },
        },
        new()
        {
            Type = Category.QUIB, NameOf = _ => Text(Texts.Com.Coin), DetailOf = _ => Text(Texts.Com.CoinDetail), LimitOf = _ => Setting("quib_limit"),
            CountOf = (data, _) => data.Item.quib, Write = (data, _, count) => data.Item.UpdateQuib(count), Clear = static _ => { },
        },
        new()
        {
            Type = Category.SHARD, Row = (master, id) => master.item_shard.GetData(id), Name = Kind.ITEM_ZPOWER_NAME, Detail = Kind.ITEM_ZPOWER_DETAIL,
            Icon = ItemIcon.None, TabName = "", LimitOf = ShardLimit,
            CountOf = (data, id) => data.Item.GetShard(id)?.count ?? 0, Write = (data, id, count) => data.Item.UpdateCharacterShard(id, (int)count),
        },
        new()
        {
            Type = Category.PLENTY_SHARD, Row = (master, id) => master.item_awaken_shard.GetData(id), Name = Kind.ITEM_AWAKEN_ZPOWER_NAME, Detail = Kind.ITEM_AWAKEN_ZPOWER_DETAIL,
            Icon = ItemIcon.None, TabName = "",
            CountOf = (data, id) => data.Item.GetPlentyShard(id)?.count ?? 0, Write = (data, id, count) => data.Item.UpdateCharacterPlentyShard(id, (int)count),
        },
        new()
        {
            Type = Category.EQUIPMENT, Row = (master, id) => master.item_equipment.GetData(id), Name = Kind.ITEM_EQUIPMENT_NAME, Detail = Kind.ITEM_EQUIPMENT_DETAIL,
            Icon = ItemIcon.Category, TabText = 999, CountOf = CountEquipment,
            // Each such item is room for one more piece.
            LimitOf = _ => Setting("max_equipment_num") + UserDataRoot.Instance.ItemParameter.GetItemNum(Category.GENERAL, ItemParameter.EquipmentRoom),
        },
        new()
        {
            Type = Category.DISPATCH, NameOf = DispatchName, DetailOf = id => Text(Kind.ADV_DETAIL, Job(id).mission_name), Icon = ItemIcon.Dispatch, TabName = "",
            LimitOf = _ => Setting("dispatch_item_limit"),
            CountOf = (data, id) => data.Dispatch.DispatchInfo?.DiList.Count(job => job.IsUsing == 0 && (id < 0 || job.DiId == id)) ?? 0,
        },
        new()
        {
            Type = Category.ENERGY_TANK, Row = (master, id) => master.item_energytank.GetData(id), Name = Kind.ITEM_ENERGYTUNK_NAME, Detail = Kind.ITEM_ENERGYTUNK_DETAIL,
            LimitOf = _ => Setting("st_tank_limit"), CountOf = (data, _) => data.common.stamina.tankValue,
        },
        new()
        {
            Type = Category.CONTENTS_TRIGGER_KEY, Row = (master, id) => master.item_open_trigger.GetData(id), Name = Kind.ITEM_KEY_NAME, Detail = Kind.ITEM_KEY_DETAIL,
            TabName = "", CountOf = CountKeys, Write = static (_, _, _) => { }, Clear = static _ => { },
        },

        new() { Type = Category.SOUL, Row = (master, id) => master.item_soul.GetData(id), Name = Kind.ITEM_SOUL_NAME, Detail = Kind.ITEM_SOUL_DETAIL, TabText = 100 },
        new() { Type = Category.TRAINING, Row = (master, id) => master.item_training.GetData(id), Name = Kind.ITEM_TRAIN_NAME, Detail = Kind.ITEM_TRAIN_DETAIL, TabText = 101 },
        new() { Type = Category.GASHA_TICKET, Row = (master, id) => master.item_gasha_ticket.GetData(id), Name = Kind.ITEM_GASTICKET_NAME, Detail = Kind.ITEM_GASTICKET_DETAIL, TabText = 102 },
        new() { Type = Category.EXCHANGE, Row = (master, id) => master.item_medal.GetData(id), Name = Kind.ITEM_MEDAL_NAME, Detail = Kind.ITEM_MEDAL_DETAIL, TabText = 103 },
        new() { Type = Category.ENERGY_TICKET, Row = (master, id) => master.item_energy.GetData(id), Name = Kind.ITEM_ENERGY_NAME, Detail = Kind.ITEM_ENERGY_DETAIL, TabText = 105 },
        new() { Type = Category.PIECE, Row = (master, id) => master.item_piece.GetData(id), Name = Kind.ITEM_PIECE_NAME, Detail = Kind.ITEM_PIECE_DETAIL, TabText = 106 },
        new() { Type = Category.MULTI_SHARD, Row = (master, id) => master.item_multi_shard.GetData(id), Name = Kind.ITEM_MULTI_ZPOWER_NAME, Detail = Kind.ITEM_MULTI_ZPOWER_DETAIL, TabText = 107 },
        new() { Type = Category.SKIP_TICKET, Row = (master, id) => master.item_skipticket.GetData(id), Name = Kind.ITEM_SKIPTICKET_NAME, Detail = Kind.ITEM_SKIPTICKET_DETAIL },
        new() { Type = Category.WISHORB, Row = (master, id) => master.item_wishorb.GetData(id), Name = Kind.ITEM_WO_NAME, Detail = Kind.ITEM_WO_DETAIL, LimitOf = One },
        new() { Type = Category.BLUEPRINT, Row = (master, id) => master.super_equipment_blueprint.GetData(id), Name = Kind.ITEM_BLUEPRINT_NAME, Detail = Kind.ITEM_BLUEPRINT_DETAIL },
        new() { Type = Category.GENERAL, Row = (master, id) => master.item_general.GetData(id), Name = Kind.ITEM_GENERAL_NAME, Detail = Kind.ITEM_GENERAL_DETAIL, TabName = "" },
        new() { Type = Category.TITLE, Row = (master, id) => master.item_title.GetData(id), Name = Kind.ITEM_TITLE_NAME, Detail = Kind.ITEM_TITLE_DETAIL, Icon = ItemIcon.Category, TabName = "" },
        new() { Type = Category.TOURNAMENT_TICKET, Row = (master, id) => master.item_tournament_ticket.GetData(id), Name = Kind.ITEM_TOURNAMENT_TICKET_NAME, Detail = Kind.ITEM_TOURNAMENT_TICKET_DETAIL, TabName = "" },
        new() { Type = Category.PVP_MESSAGE, Row = (master, id) => master.item_message.GetData(id), Name = Kind.ITEM_MESSAGE_NAME, Detail = Kind.ITEM_MESSAGE_DETAIL, Icon = ItemIcon.Category, TabName = "" },
        new() { Type = Category.AVATAR_COSTUME, Row = (master, id) => master.item_avatar_costume.GetData((short)id), Name = Kind.ITEM_COSTUME_NAME, Detail = Kind.ITEM_COSTUME_DETAIL, Icon = ItemIcon.AvatarCostume, TabName = "", LimitOf = One },
        new() { Type = Category.AVATAR_ACCESSORY, Row = (master, id) => master.item_avatar_accessory.GetData((short)id), Name = Kind.ITEM_ACC_NAME, Detail = Kind.ITEM_ACC_DETAIL, Icon = ItemIcon.AvatarAccessory, TabName = "", LimitOf = One },

        // Left out of the game; players may still have some.
        new() { Type = Category.AVATAR_HAIR, TabName = "", LimitOf = One },
        new() { Type = Category.AVATAR_HAIRCOLOR, TabName = "", LimitOf = One },
        new() { Type = Category.AVATAR_EYECOLOR, TabName = "", LimitOf = One },
        new() { Type = Category.AVATAR_SKIN_COLOR, TabName = "", LimitOf = One },

        // Points that are counted but never lie in a box.
        new() { Type = Category.FLARION_POINT, NameOf = _ => Text(Texts.Mis.SkyPoints), DetailOf = _ => Text(Texts.Mis.SkyPoints), LimitOf = null },
        new() { Type = Category.MISSIONPLAN_POINT, NameOf = _ => "", LimitOf = null },
        // Grants that become something else at once: a form of the avatar, a character.
        new() { Type = Category.FORM_CHANGE, NameOf = _ => "", DetailOf = _ => "", LimitOf = null, CountOf = null, Write = null },
        new() { Type = Category.CREATE_UNIT, LimitOf = null, CountOf = null, Write = null },
    ];

    private static readonly Dictionary<Category, ItemCategoryInfo> byType = all.ToDictionary(static info => info.Type);

    private ItemCategoryInfo()
    {
        NameOf = id => Text(Name, RowOf(id).name_id);
        DetailOf = id => Text(Detail, RowOf(id).detail_id);
        LimitOf = id => RowOf(id).num_limit;
        CountOf = (data, id) => data.Item.GetOtherItemNum(Type, id);
        Write = (data, id, count) => data.Item.UpdateOtherItem(Type, id, (int)count);
        Clear = data => data.Item.Clear(Type);
    }

    public required Category Type { get; init; }

    /// <summary>The category's name where it is not that of its items: a text of the item list, or fixed.</summary>
    public int? TabText { get; init; }
    public string? TabName { get; init; }
    public ItemIcon Icon { get; init; }

    public Func<int, string> NameOf { get; private init; }
    public Func<int, string> DetailOf { get; private init; }
    public Func<int, long>? LimitOf { get; private init; }
    public Func<UserData, int, long>? CountOf { get; private init; }
    public Action<UserData, int, long>? Write { get; private init; }
    public Action<UserData> Clear { get; private init; }

    private Func<OriginalMasterData, int, IItemRow?>? Row { get; init; }
    private Kind Name { get; init; }
    private Kind Detail { get; init; }

    /// <exception cref="ArgumentException">No item is of this category.</exception>
    public static ItemCategoryInfo Of(Category type) => byType.TryGetValue(type, out var info) ? info : throw new ArgumentException("想定外のタイプおよびIDが指定されました！");

    public static bool IsCounted(Category type) => byType.GetValueOrDefault(type) is { CountOf: not null, Write: not null };

    public static string Text(TextId text) => Text(text.Kind, text.Id);
    public static string Text(Kind kind, int id) => World.Current.Service<LanguageMasterData>().Text(kind, id);

    private IItemRow RowOf(int id) =>
        Row == null ? throw new ArgumentException("想定外のタイプおよびIDが指定されました！") : Row(DataBaseRoot.Original, id) ?? throw new KeyNotFoundException($"想定外{Type}のitem_id:{id}");

    private static long One(int id) => 1;

    private static long Setting(string keyname) =>
        long.TryParse(DataBaseRoot.Original.common_setting.Text(keyname), out var value) ? value : throw new InvalidDataException($"The setting {keyname} is no number.");

    /// <summary>Where the row sets no limit, shards end with the last rank.</summary>
    private static long ShardLimit(int characterId)
    {
        var limit = DataBaseRoot.Original.item_shard.GetData(characterId)?.num_limit ?? -1;
        var rarity = OriginalMasterCharacter.Get_property_master(characterId)?.character_rarity ?? 0;
        return limit >= 0 ? limit : OriginalMasterCharacter.Get_shard_master(rarity) is { Count: > 0 } ranks ? ranks[^1].shard_num : 0;
    }

    private static long CountEquipment(UserData data, int id) =>
        id < 0 ? data.Item.equipItems.Count + data.Item.unknownEquipItemIds.Count : data.Item.equipItems.Count(item => item.equipId == id);

    private static long CountKeys(UserData data, int id) =>
        data.Item.UnlockItems.Find(item => item.ItemId == id) is { } key && TimeFunction.FromUnixTime(key.BeginDate) <= TimeFunction.NowDateTime
            && TimeFunction.NowDateTime < TimeFunction.FromUnixTime(key.EndDate) ? key.ItemNum : 0;

    private static dispatch_master.Data Job(int id) => DataBaseRoot.Original.dispatch_master.GetData(id) ?? throw new KeyNotFoundException($"想定外{Category.DISPATCH}のdispatch_id:{id}");

    private static string DispatchName(int id) => $"{Text(Kind.ADV, 4000 + Job(id).dispatch_rank)} {Text(Kind.ADV_PLACE_NAME, Job(id).dispatch_place_id)}";
}
