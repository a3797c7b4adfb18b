/*
 * Books what players gain and spend, and reports each gain in the form clients take over. Give
 * calls Put, which picks the way to store an item by its category, and sends the whole item as a
 * gift when Put answers TooMany. Ribbons take a path of their own: Fill stores what fits and
 * Replace turns the rest into pins. Pay is the opposite direction and shares Held and Add with
 * Put. Add checks no balance or limit itself, so its callers have to do that first.
 */
using System.Buffers.Binary;
using Vortan.Api;
using Vortan.Rules;

namespace Vortan.Backend.Rules;

/// <summary>Gives and takes items. Whatever does not fit goes to the present box.</summary>
internal static class Rewards
{
    /// <summary>The medal for ribbons beyond the highest rank.</summary>
    public const int SpareMedal = 1;

    /// <summary>Stands for any slip where others have their number.</summary>
    public const int AllSlips = -1;
    /// <summary>
    /// Pins for one piece of clothing the player already has; two pieces bring 20.
    /// </summary>
    private const int PinsForClothes = 10;

    public static RewardResult Give(this Turn turn, Category category, int id, int count) =>
        turn.Give(new Item((short)category, id, count));

    /// <summary>What a battle brings. The code says whether the purse was too full for it.</summary>
    public static short GiveCoins(this Turn turn, int coins) =>
        turn.Give(Category.QUIB, 0, coins).ResultCode == ThingResult.SentAsGift ? ThingResult.CoinsAtLimit : ThingResult.Received;

    /// <summary>
    /// TooMany never reaches the caller: it becomes SentAsGift with an empty list of changes. An
    /// item is not split here, so with 95 held and a limit of 100, a gain of 10 goes to the present
    /// box as a whole.
    /// </summary>
    public static RewardResult Give(this Turn turn, Item item)
    {
        var (code, changes) = turn.Put(item);
        if (code == ThingResult.TooMany)
        {
            turn.SendGift(item, GiftText.Overflow);
            code = ThingResult.SentAsGift;
        }
        return new RewardResult(code, item, changes);
    }

    /// <summary>
    /// The list is built at once and in order, so each item meets the holdings as the items before
    /// it left them.
    /// </summary>
    public static List<RewardResult> Give(this Turn turn, IEnumerable<Item> items) => [.. items.Select(turn.Give)];

    /// <summary>Puts an item among the holdings, or leaves everything as it is when it does not fit.</summary>
    public static (short Code, List<ItemIns> Changes) Put(this Turn turn, Item item)
    {
        var (category, id, count) = ((Category)item.CategoryId, item.ItemId, item.ItemCount);
        // Nothing to give is a success without changes. This also keeps negative counts from
        // taking things away through Put.
        if (count <= 0)
            return (ThingResult.Received, []);
        switch (category)
        {
            case Category.CREATE_UNIT:
                // A fighter arrives as ribbons, at least as many as the first rank needs, since
                // that is the total at which PutRibbons adds a fighter. If the first rank needs
                // 30, a count of 1 becomes 30.
                return turn.PutRibbons(id, Math.Max(count, turn.RanksOf(id).FirstOrDefault()?.shard_num ?? 1));
            case Category.SHARD:
                return turn.PutRibbons(id, count);
            case Category.PLENTY_SHARD:
                return turn.PutGoldRibbons(id, count);
            case Category.MISSIONPLAN_POINT or Category.FLARION_POINT:
                // Only FLARION_POINT is booked here; for MISSIONPLAN_POINT the change is just
                // reported. Both return before the limit check below.
                turn.Player.Profile.SkyPoints += category == Category.FLARION_POINT ? count : 0;
                return (ThingResult.Received, [turn.Change(category, id, count)]);
            // A second coat has no use.
            case >= Category.AVATAR_COSTUME and <= Category.AVATAR_SKIN_COLOR when turn.Held(category, id) > 0:
                // Nothing fits and all of it is spare, so the result is ReplaceItem and the only
                // change is the pins.
                return turn.Replace(category, id, 0, PinsForClothes * count, []);
        }
        // Slips share one limit whatever their kind, so all of them are counted, also those in
        // use. Equipment is likewise counted over all pieces, because Held ignores the id there.
        // Reaching the limit exactly is allowed.
        if (turn.Held(category, category == Category.DISPATCH ? AllSlips : id) + count > turn.LimitOf(category, id))
            return (ThingResult.TooMany, []);
        // Every piece has its own number, so three pieces give three changes, where other items
        // give one change with the count 3.
        if (category == Category.EQUIPMENT)
            return (ThingResult.Received, [.. Enumerable.Range(0, count).Select(_ => turn.ChangeOf(turn.AddEquipment(id)))]);
        if (category == Category.CONTENTS_TRIGGER_KEY)
            turn.AddKey(id, count);
        else if (category == Category.DISPATCH)
            for (var i = 0; i < count; i++)
                turn.AddSlip(id);
        else
            turn.Add(category, id, count);
        // Change reads the total through Held, so it must come after the item has been added.
        return (ThingResult.Received, [turn.Change(category, id, count)]);
    }

    /// <summary>Refuses the command unless the player has that much.</summary>
    public static void Pay(this Turn turn, Category category, int id, long count)
    {
        // A negative count would turn the payment into a gain, so it is refused like a missing
        // balance. The refusal comes before anything is taken.
        Refusal.Unless(count >= 0 && turn.Held(category, id) >= count, Status.NotEnough);
        turn.Add(category, id, -count);
    }

    /// <summary>Takes coins, and prisms for those that are missing where the player has agreed to it.</summary>
    public static void PayCoins(this Turn turn, long price, bool withPrisms)
    {
        // Without consent the cover is no prisms and the full price in coins. Paying 0 prisms then
        // passes, and the coins alone decide.
        var cover = withPrisms ? CoinCover.Of(turn.Master, price, turn.Player.Holdings.Coins) : new(0, price);
        turn.Pay(Category.STONE, 0, cover.Prisms);
        Refusal.Unless(turn.Player.Holdings.Coins >= cover.Coins, Status.NotEnough);
        turn.Player.Holdings.Coins -= cover.Coins;
    }

    /// <summary>
    /// What counts depends on the category. For slips, an id counts the free ones of that kind,
    /// while AllSlips counts every one, also in use. A key past its end counts as 0, though its
    /// entry is still in the list.
    /// </summary>
    public static long Held(this Turn turn, Category category, int id)
    {
        var player = turn.Player;
        return category switch
        {
            Category.STONE => player.Holdings.Stones,
            Category.QUIB => player.Holdings.Coins,
            Category.EQUIPMENT => player.Equipment.All.Count,
            Category.DISPATCH => player.Deliveries.Slips.Count(slip => id == AllSlips || slip.DiId == id && slip.IsUsing == 0),
            Category.FLARION_POINT => player.Profile.SkyPoints,
            Category.CONTENTS_TRIGGER_KEY => player.Holdings.Keys.Find(key => key.ItemId == id && turn.Now < key.EndDate)?.ItemNum ?? 0,
            _ => player.Holdings[category, id],
        };
    }

    /// <summary>How many are left of items that a command used up.</summary>
    public static List<UserItem> Left(this Turn turn, Category category, IEnumerable<int> ids) =>
        [.. ids.Select(id => new UserItem(id, (int)turn.Held(category, id)))];

    /// <summary>What a change left behind, as clients take it over.</summary>
    public static ItemIns Change(this Turn turn, Category category, int id, int amount) =>
        new(0, (short)category, id, Bytes(turn.Held(category, id)), amount, amount);

    /// <summary>The same gains again, with the player's current totals, because the first answer may have been lost.</summary>
    public static List<ItemIns> Again(this Turn turn, List<ItemIns> changes) =>
        [
            .. changes.Select(change =>
                (Category)change.ItemType is Category.CREATE_UNIT or Category.EQUIPMENT
                    ? change
                    : turn.Change((Category)change.ItemType, change.ItemId, change.ItemVar)
            ),
        ];

    /// <summary>
    /// Result codes and items stay as they were first given; only the totals inside the changes are
    /// read anew.
    /// </summary>
    public static List<RewardResult> Again(this Turn turn, List<RewardResult> given) =>
        [.. given.Select(reward => new RewardResult(reward.ResultCode, reward.Item, turn.Again(reward.ItemInsList)))];

    /// <summary>
    /// Keeps one entry per kind of key. Three keys of 2 hours add 6 hours to the old end, or to now
    /// when the old key has run out. Kinds without hours end on the date in the table instead.
    /// </summary>
    private static void AddKey(this Turn turn, int id, int count)
    {
        var (keys, kind) = (turn.Player.Holdings.Keys, turn.Master.item_open_trigger.GetData(id));
        // The hours of several keys add up.
        var end = kind is { limit_time: > 0 }
            ? Math.Max(turn.Now, keys.Find(key => key.ItemId == id)?.EndDate ?? 0) + count * kind.limit_time * 3_600_000L
            : Dates.End(kind?.end_date ?? "");
        // The old count has to be read before the entry is removed, or it would be lost. Keys that
        // have run out add nothing.
        count += (int)turn.Held(Category.CONTENTS_TRIGGER_KEY, id);
        keys.RemoveAll(key => key.ItemId == id);
        keys.Add(new UserUnlockItem(id, count, turn.Now, end));
    }

    /// <summary>
    /// A negative count takes away.
    /// </summary>
    private static void Add(this Turn turn, Category category, int id, long count)
    {
        var holdings = turn.Player.Holdings;
        switch (category)
        {
            case Category.QUIB:
                holdings.Coins += count;
                break;
            case Category.STONE:
                // Free prisms are spent first: bought ones should last.
                var paid = count < 0 ? Math.Max(0, -(int)count - holdings.FreeStones) : 0;
                // With 30 free and 100 bought prisms, spending 50 takes 20 bought ones, and the
                // line below changes the free ones by -50 + 20, down to 0. A gain leaves this at 0
                // and goes wholly to the free ones.
                holdings.PaidStones -= paid;
                holdings.FreeStones += (int)count + paid;
                break;
            default:
                holdings[category, id] += (int)count;
                break;
        }
    }

    private static (short, List<ItemIns>) PutRibbons(this Turn turn, int fighter, int count)
    {
        var (player, changes) = (turn.Player, new List<ItemIns>());
        // The ribbons are stored first, because the check for a new fighter below compares the new
        // total with what the first rank needs.
        var fitting = turn.Fill(Category.SHARD, fighter, count);
        if (player.Fighters.Find(fighter) is { } known)
            turn.SetRank(known);
        else if (player.Holdings[Category.SHARD, fighter] >= (turn.RanksOf(fighter).FirstOrDefault()?.shard_num ?? 1))
        {
            turn.AddFighter(fighter);
            changes.Add(new ItemIns(0, (short)Category.CREATE_UNIT, fighter, Bytes(1), 1, 1));
        }
        return turn.Replace(Category.SHARD, fighter, fitting, count - fitting, changes);
    }

    /// <summary>
    /// Unlike PutRibbons, this never adds a fighter: gold ribbons for an unknown one are only
    /// stored.
    /// </summary>
    private static (short, List<ItemIns>) PutGoldRibbons(this Turn turn, int fighter, int count)
    {
        var fitting = turn.Fill(Category.PLENTY_SHARD, fighter, count);
        if (turn.Player.Fighters.Find(fighter) is { } known)
            turn.SetRank(known);
        return turn.Replace(Category.PLENTY_SHARD, fighter, fitting, count - fitting, []);
    }

    /// <summary>As many ribbons as still have a use.</summary>
    private static int Fill(this Turn turn, Category ribbons, int fighter, int count)
    {
        var before = turn.Player.Holdings[ribbons, fighter];
        // With 95 held, a limit of 100 and a count of 10, 5 fit. Holdings already above the limit
        // stay as they are, and 0 fit.
        var fitting = (int)Math.Min(count, Math.Max(0, turn.LimitOf(ribbons, fighter) - before));
        turn.Player.Holdings[ribbons, fighter] = before + fitting;
        return fitting;
    }

    /// <summary>What has no use any more becomes pins.</summary>
    private static (short, List<ItemIns>) Replace(this Turn turn, Category category, int id, int fitting, int spare, List<ItemIns> changes)
    {
        // If 5 of 10 ribbons fit, the changes name 5 ribbons and 5 pins and the code is
        // ReplaceItem. When none fit, the ribbons are not mentioned.
        if (fitting > 0)
            changes.Add(turn.Change(category, id, fitting));
        if (spare == 0)
            return (ThingResult.Received, changes);
        // The pins are added directly and not through Put, so this path cannot end in TooMany.
        turn.Add(Category.EXCHANGE, SpareMedal, spare);
        changes.Add(turn.Change(Category.EXCHANGE, SpareMedal, spare));
        return (ThingResult.ReplaceItem, changes);
    }

    /// <summary>
    /// Carries the number of the single piece, by which clients can tell two of the same kind
    /// apart.
    /// </summary>
    private static ItemIns ChangeOf(this Turn turn, EquipmentInfo piece) =>
        new(piece.EquipmentInsId, (short)Category.EQUIPMENT, piece.EquipmentId, Bytes(1), 1, 1);

    private static List<byte> Bytes(long count)
    {
        // The length follows the value: 300 becomes the four bytes 0, 0, 1, 44, while
        // 3,000,000,000 exceeds an int and takes eight. The highest byte comes first.
        var bytes = new byte[count is >= int.MinValue and <= int.MaxValue ? sizeof(int) : sizeof(long)];
        if (bytes.Length == sizeof(int))
            BinaryPrimitives.WriteInt32BigEndian(bytes, (int)count);
        else
            BinaryPrimitives.WriteInt64BigEndian(bytes, count);
        return [.. bytes];
    }
}
