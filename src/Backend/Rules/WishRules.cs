/*
 * Runs an anniversary event in which players swap codes with friends, draw prizes from a limited
 * chest and trade a full set of stamps for one wish. Each Answer fills the reply to one request or
 * throws a Refusal, and makes its checks before it changes the player's state. That state is the
 * player's Wishes, which belong to one event: WishesOf empties them when another event runs, so
 * the handlers read them through it. Swaps remembers the day of the last swap with each friend,
 * and Found how often each chest item was drawn.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Friends swap codes for stamps, and seven stamps call a wish. A code only says who showed it and when; all else is decided here.</summary>
internal static class WishRules
{
    /// <summary>
    /// Stamps are items of category WISHORB with the ids 0 to 6.
    /// </summary>
    private const int Stamps = 7;
    /// <summary>
    /// Both are in milliseconds, like turn.Now: ten minutes and one minute.
    /// </summary>
    private const long CodeLifetime = 10 * 60_000,
        ClockDifference = 60_000;

    /// <summary>
    /// Null when no row's dates include the present moment; if several do, the first in the table
    /// wins.
    /// </summary>
    public static anniversary_event_master.Data? WishEvent(this Turn turn) =>
        turn.Master.anniversary_event_master.data.Find(row => turn.IsNow(row.begin_date, row.end_date));

    private static void Answer(GetCooperateEventRequest request, GetCooperateEventResponse answer, Turn turn)
    {
        var running = turn.WishEvent() ?? throw new Refusal(Status.WishOver);
        var wishes = turn.WishesOf(running);
        (answer.EventId, answer.DailyItemMax, answer.BoxTableId) = (running.event_id, running.daily_item_max, running.box_table_id);
        (answer.WishGroupId, answer.InfoId) = (running.wish_group_id, running.info_id);
        (answer.BeginDate, answer.EndDate) = (Dates.Begin(running.begin_date), Dates.End(running.end_date));
        (answer.IsGranted, answer.TodayCount) = ((byte)(wishes.IsGranted ? 1 : 0), (short)turn.SwapsToday(wishes));
        answer.AcquiredItemList = [.. wishes.Found.Select(found => new AnniversaryBoxGashaInfo(found.Key, found.Value))];
    }

    private static void Answer(CooperateRequest request, CooperateResponse answer, Turn turn)
    {
        var running = turn.RunningWish(request.EventId);
        var wishes = turn.WishesOf(running);
        Refusal.Unless(turn.SwapsToday(wishes) < running.daily_item_max, Status.SwapsUsedUp);
        var friend = turn.ByFriendCode(request.FriendCode.ToString()) ?? throw new Refusal(Status.SwapNoFriend);
        Refusal.Unless(turn.Player.Friends.All.Contains(friend), Status.SwapNoFriend);
        // Both bounds are exclusive: a code exactly ten minutes old is refused, while one stamped
        // 59 seconds ahead of turn.Now still passes.
        Refusal.Unless(
            request.CreatedCodeAt > turn.Now - CodeLifetime && request.CreatedCodeAt < turn.Now + ClockDifference,
            Status.SwapCodeOld
        );
        // The default of -1 stands for a friend with no swap in this event yet.
        Refusal.Unless(wishes.Swaps.GetValueOrDefault(friend, -1) != turn.Day, Status.SwappedToday);

        // Left is what remains of each row: with limit_count 5 and 3 found, 2. Rows with nothing
        // left drop out.
        var chest = turn
            .Master.anniversary_box_master.data.Where(row => row.box_table_id == running.box_table_id)
            .Select(row => (Row: row, Left: row.limit_count - wishes.Found.GetValueOrDefault(row.box_item_id)))
            .Where(thing => thing.Left > 0)
            .ToList();
        // A granted wish has used up the stamps, so without the IsGranted check they would count
        // as missing again and be handed out anew.
        var missing = wishes.IsGranted ? [] : Enumerable.Range(0, Stamps).Where(stamp => turn.Held(Category.WISHORB, stamp) == 0).ToArray();
        // Refused before the swap is noted, so a swap that could bring nothing costs neither the
        // friend nor one of the day's swaps.
        Refusal.Unless(chest.Count > 0 || missing.Length > 0, Status.SwapChestEmpty);

        // This one entry serves both limits: the swap with this friend and, through SwapsToday,
        // the number for the day.
        wishes.Swaps[friend] = turn.Day;
        if (missing.Length > 0)
            answer.GaveItemList.Add(turn.Give(Category.WISHORB, missing[turn.Random.Next(missing.Length)], 1));
        if (chest.Count == 0)
            return;
        // Each remaining copy has the same chance. With 3, 1 and 2 left, pick is 0 to 5; a 3
        // becomes 0 at the first row and -1 at the second, which is taken. The lambda changes
        // pick, so it must run once per row and in order.
        var pick = turn.Random.Next(chest.Sum(thing => thing.Left));
        var found = chest.First(thing => (pick -= thing.Left) < 0).Row;
        wishes.Found[found.box_item_id] = wishes.Found.GetValueOrDefault(found.box_item_id) + 1;
        answer.GaveItemList.Add(turn.Give((Category)found.item_type, found.item_id, found.item_num));
    }

    private static void Answer(GrantWishRequest request, GrantWishResponse answer, Turn turn)
    {
        var running = turn.RunningWish(request.EventId);
        var wishes = turn.WishesOf(running);
        Refusal.Unless(!wishes.IsGranted, Status.WishGranted);
        var wish = turn.Master.anniversary_wish_master.data.Find(row =>
            (row.wish_group_id, row.wish_reward_id) == (running.wish_group_id, request.WishRewardId)
        );
        // The pattern refuses an unknown reward as well as a dummy row, so wish is not null
        // further down.
        Refusal.Unless(wish is { dummy_flag: 0 }, Status.NotFound);
        // The whole set is checked before the loop below takes the first stamp.
        Refusal.Unless(Enumerable.Range(0, Stamps).All(stamp => turn.Held(Category.WISHORB, stamp) > 0), Status.WishTooFewStamps);

        for (var stamp = 0; stamp < Stamps; stamp++)
        {
            turn.Pay(Category.WISHORB, stamp, 1);
            answer.ConsumedItemList.Add(new ConsumeResult(ThingResult.Received, turn.Change(Category.WISHORB, stamp, -1)));
        }
        // Closes the event's only wish and ends the handing out of stamps; later swaps draw from
        // the chest alone.
        wishes.IsGranted = true;
        turn.Count(MissionCondition.WishMade);
        answer.GaveItemList = turn.Give(
            ItemSlots.Of(wish!.wish_item_categories, wish.item_ids, wish.item_nums).Where(item => item.ItemCount > 0)
        );
    }

    /// <summary>
    /// The id must match as well, so a request that names an earlier event is refused even while a
    /// new one runs.
    /// </summary>
    private static anniversary_event_master.Data RunningWish(this Turn turn, int id) =>
        turn.WishEvent() is { } running && running.event_id == id ? running : throw new Refusal(Status.WishOver);

    private static Wishes WishesOf(this Turn turn, anniversary_event_master.Data running)
    {
        var wishes = turn.Player.Wishes;
        if (wishes.Event != running.event_id)
            (wishes.Event, wishes.IsGranted, wishes.Swaps, wishes.Found) = (running.event_id, false, [], []);
        return wishes;
    }

    /// <summary>
    /// Entries from earlier days stay but don't count. One entry per friend is enough, as a friend
    /// can be swapped with only once a day.
    /// </summary>
    private static int SwapsToday(this Turn turn, Wishes wishes) => wishes.Swaps.Values.Count(day => day == turn.Day);
}
