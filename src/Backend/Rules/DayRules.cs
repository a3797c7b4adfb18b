/*
 * Hands out the daily post and takes the player's wishes for the next one. CheckNewDay does its
 * work once a day, guarded by LastDay, and on later calls only reports the stored state. Within
 * that visit the order matters: the wishes in Chosen are given first, then Offers makes a new list
 * and Chosen gets its defaults. SetNextLoginBonusItem may replace these until the next day's
 * visit, but only with entries from the stored Offered list. The beginner and comeback bonuses
 * keep their own progress in Logins and move on by visits, not by calendar days.
 */
using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>The morning post: what a player finds on the first visit of a day, and wishes for the next.</summary>
internal static class DayRules
{
    private const short GivenNow = 1,
        GivenBefore = 2;
    private const int SmallJobs = 2,
        AllJobs = 5,
        DaysOfYear = 365;

    /// <summary>New players get to know the usual wishes first.</summary>
    private const int PlainDays = 7;
    private const short ForOwners = 1,
        SpecialWish = 1,
        EventWish = 2;

    /// <summary>As many pins as a morning brings coins' worth.</summary>
    private const int EventPins = 20;

    private static void Answer(CheckNewDayRequest request, CheckNewDayResponse answer, Turn turn)
    {
        var logins = turn.Player.Logins;
        var daily = turn.Daily();
        var most = turn.Wishes();
        // The clock was ahead once: that day counts as today, not as a month without post.
        logins.LastDay = Math.Min(logins.LastDay, turn.Day);
        if (logins.LastDay < turn.Day)
        {
            turn.SendForgotten();
            // Taken before LastDay is moved to today further down.
            var away = turn.Day - logins.LastDay;
            answer.NewDay = 1;
            // A visit on day 201 after day 200 continues the row; one on day 203 starts it again
            // at 1.
            logins.InARow = away == 1 ? logins.InARow + 1 : 1;
            // Raised before the steps below, which rely on it: Comeback is told of no absence at a
            // total of 1, and Offers counts the plain days by it.
            logins.Total++;
            answer.FirstLoginBonusItem = Beginner(turn);
            // On the very first visit there is no earlier day to measure from, so the absence is
            // passed as 0 and cannot start a comeback bonus.
            answer.ComebackLoginBonusItemList = Comeback(turn, logins.Total == 1 ? 0 : away);
            // Work for the routes comes with the wish of the day before.
            answer.LoginBonusItemList = turn.Give(
                logins.Chosen.Count > 0
                    ?
                    [
                        .. logins.Chosen,
                        .. turn.NewSlips(1, SmallJobs),
                        .. turn.NewSlips(1, AllJobs),
                        .. turn.UrgentSlip(),
                        .. turn.ParadeSlip(),
                    ]
                    : []
            );
            // Paid last, as clients take it last: the number of coins told last is the one that counts.
            answer.LimitedLoginBonusResult = turn.LightLantern();
            (logins.Offered, logins.LastDay) = (Offers(turn), turn.Day);
            // If the player chooses nothing, the first offers come.
            logins.Chosen =
            [
                .. logins
                    .Offered.Where(static offer => offer.SelectType == 0)
                    .Take(most)
                    .Select(static offer => new Item(offer.CategoryId, offer.ItemId, offer.ItemCount)),
            ];
            answer.ExpiredVipCount = (short)turn.EndedPasses();
            turn.Count(MissionCondition.DaysPlayed);
            // Days before a mission came count for it, too.
            turn.Reach(MissionCondition.DaysPlayed, logins.Total);
            // No list names this title before.
            if (
                logins.Total >= DaysOfYear
                && turn.Master.item_title_param.data.Find(static title => title.item_invisible_flag == 1) is { title_id: var surprise }
                && turn.Player.Holdings[Category.TITLE, surprise] == 0
                && !turn.Player.Gifts.Waiting.Exists(gift => (gift.ItemType, gift.ItemId) == ((short)Category.TITLE, surprise))
            )
                turn.SendGift(new Item((short)Category.TITLE, surprise, 1), GiftText.YearOfDays);
        }
        // The number of choices never falls below what is already chosen, which matters when a
        // pass has ended since the morning. Without a daily row the name and banner are 0, and
        // without offers there is nothing to choose.
        var (name, banner, count) = (
            daily?.name_id ?? 0,
            daily?.banner_id ?? 0,
            logins.Offered.Count == 0 ? (short)0 : (short)Math.Max(most, logins.Chosen.Count)
        );
        // The whole stored list goes out, and the field below repeats those of its entries that
        // are chosen. They are looked up in Offered because an Item lacks the bonus and select
        // marks.
        answer.NextLoginBonusItem = new NextLoginBonusItem(name, banner, count, logins.Offered);
        answer.SelectLoginBonusItem = new NextLoginBonusItem(
            name,
            banner,
            count,
            logins.Offered.FindAll(offer => logins.Chosen.Exists(item => IsSame(offer, item)))
        );
        (answer.TotalLoginCount, answer.ContinuousLoginCount) = (logins.Total, logins.InARow);
        (answer.StaminaInfo, answer.MissionPlanStatus) = (turn.StaminaInfo(), (byte)turn.PlanState());
    }

    private static void Answer(SetNextLoginBonusItemRequest request, SetNextLoginBonusItemResponse answer, Turn turn)
    {
        var (logins, wishes) = (turn.Player.Logins, request.NextLoginBonusItemList);
        // A pass may have ended since the morning, which allowed as many as it chose itself.
        Refusal.Unless(
            wishes.Count <= Math.Max(turn.Wishes(), logins.Chosen.Count)
                && wishes.Select(item => (item.CategoryId, item.ItemId)).Distinct().Count() == wishes.Count,
            Status.InvalidParameter
        );
        // Category, id and count must all match an offer made this morning, so a wish cannot raise
        // the amount. Ribbons for a fighter the player lacks are refused.
        Refusal.Unless(
            wishes.TrueForAll(item => logins.Offered.Exists(offer => IsSame(offer, item) && !turn.IsLocked(offer))),
            Status.NotFound
        );
        // Nothing is given yet; the first visit of the next day hands these over.
        logins.Chosen = wishes;
    }

    /// <summary>
    /// Null if no row covers the present moment; Wishes then falls back to one.
    /// </summary>
    private static login_bonus_daily_master.Data? Daily(this Turn turn) =>
        turn.Master.login_bonus_daily_master.data.Find(row => turn.IsNow(row.begin_date, row.end_date));

    /// <summary>Number of rewards the player chooses for tomorrow's post. With a pass it is higher.</summary>
    private static short Wishes(this Turn turn) =>
        Math.Max((short)1, (turn.PassesNow().Any() ? turn.Daily()?.select_vip : turn.Daily()?.select_normal) ?? 1);

    private static bool IsSame(LoginBonusItem offer, Item item) =>
        (offer.CategoryId, offer.ItemId, offer.ItemCount) == (item.CategoryId, item.ItemId, item.ItemCount);

    /// <summary>What players may wish for. Later one of two wishes changes each day, so that five are always the usual ones.</summary>
    public static List<LoginBonusItem> Offers(Turn turn)
    {
        // ConvertAll makes a new list, so the replacements below do not change the shared
        // DailyOffers.
        var wishes = turn.Game.Content.DailyOffers.ConvertAll(item =>
            Wish(item, bonus: item.CategoryId == (short)Category.STONE ? SpecialWish : (short)0)
        );
        var (ribbons, pins) = (turn.Game.Content.DailyRibbons, turn.PinsOfEvents());
        // The total already includes today, so the first seven visits show the plain list.
        if (turn.Player.Logins.Total <= PlainDays)
            return wishes;
        // Even days bring ribbons, odd days pins. Half the day number is the position, so each
        // turn moves on by one: with five ribbons, day 200 gives position 0 and day 202 position
        // 1. If the day's list is empty, the usual wishes stay.
        if (turn.Day % 2 == 0 && ribbons.Count > 0)
            Replace(Category.TRAINING, Wish(ribbons[turn.Day / 2 % ribbons.Count], select: ForOwners));
        else if (turn.Day % 2 == 1 && pins.Length > 0)
            Replace(Category.QUIB, Wish(new Item((short)Category.EXCHANGE, pins[turn.Day / 2 % pins.Length], EventPins), bonus: EventWish));
        return wishes;

        void Replace(Category usual, LoginBonusItem other)
        {
            // Takes the place of the first wish of that category, so the order and length stay the
            // same. If there is none, the other wish is dropped.
            if (wishes.FindIndex(wish => wish.CategoryId == (short)usual) is >= 0 and var place)
                wishes[place] = other;
        }

        static LoginBonusItem Wish(Item item, short bonus = 0, short select = 0) =>
            new(bonus, 0, select, item.CategoryId, item.ItemId, item.ItemCount);
    }

    /// <summary>What the stalls of current events take.</summary>
    private static int[] PinsOfEvents(this Turn turn) =>
        [
            .. turn
                .Master.medal_group_master.data.Where(stall => stall.event_flag != 0 && turn.IsNow(stall.start_date, stall.end_date))
                .SelectMany(stall => turn.Master.medal_shop_master.data.Where(offer => offer.medal_group_id == stall.medal_group_id))
                .Where(static offer => offer.need_item_type == (int)Category.EXCHANGE)
                .Select(static offer => offer.need_item_id)
                .Distinct(),
        ];

    /// <summary>
    /// For such offers the item id is also the fighter's id. Offers with another SelectType are
    /// open to everybody.
    /// </summary>
    private static bool IsLocked(this Turn turn, LoginBonusItem offer) =>
        offer.SelectType == ForOwners && turn.Player.Fighters.Find(offer.ItemId) == null;

    private static FirstLoginBonusItem Beginner(Turn turn)
    {
        var (profile, done) = (turn.Player.Profile, turn.Player.Logins.Beginner);
        // The date the account was made decides the bonus, not today's, so a player keeps it after
        // the period for new accounts is over.
        var bonus = turn.Master.login_bonus_first_master.data.Find(row =>
            Dates.Begin(row.start_date) <= profile.CreatedAt && profile.CreatedAt < Dates.End(row.end_date)
        );
        // Holds the number of days already given for this bonus, plus one: after three days the
        // fourth is next.
        var next = bonus == null ? 0 : done.GetValueOrDefault(bonus.login_bonus_first_id) + 1;
        var day =
            bonus == null
                ? null
                : turn.Master.login_bonus_first_item_master.Rows(bonus.login_bonus_first_id).FirstOrDefault(row => row.item_day_id == next);
        // Either no bonus fits or its last day has been given; the count stays as it is.
        if (day == null)
            return new FirstLoginBonusItem();
        // A day was found, so the bonus cannot be null here.
        done[bonus!.login_bonus_first_id] = next;
        return new FirstLoginBonusItem(
            bonus.login_bonus_first_id,
            (byte)next,
            turn.Give(ItemSlots.Of(day.items_category, day.items_id, day.items_num)),
            (byte)day.day_type
        );
    }

    /// <summary>Starts after days without a visit, and then goes on visit by visit.</summary>
    private static List<ComebackLoginBonusItem> Comeback(Turn turn, int daysAway)
    {
        var logins = turn.Player.Logins;
        // The absence must be greater than the number in the table: with 7 there, 7 days start
        // nothing and 8 do.
        var started = turn.Master.login_bonus_comeback_master.data.Find(row =>
            turn.IsNow(row.begin_date, row.end_date) && daysAway > row.blank_date_count
        );
        // A new absence starts the count over, even if an earlier comeback bonus was still
        // running.
        if (started != null)
            (logins.ComebackId, logins.ComebackDays) = (started.login_bonus_comeback_id, 0);
        // An id of 0 means that no comeback bonus is running.
        if (logins.ComebackId == 0)
            return [];

        // Sorted, because progress is kept as a position in this list, and read before the id may
        // be cleared below.
        var days = turn.Master.login_bonus_comeback_item.Rows(logins.ComebackId).OrderBy(row => row.login_bonus_comeback_days).ToList();
        // The value before the increase is today's position. On the fifth visit of a bonus with
        // five rows it is 4, the count becomes 5 and the bonus ends, though today's items are
        // still given.
        var today = logins.ComebackDays++;
        if (logins.ComebackDays >= days.Count)
            logins.ComebackId = 0;
        return
        [
            .. days.Index()
                .Select(day =>
                {
                    var items = ItemSlots.Of(day.Item.items_item_category, day.Item.items_id, day.Item.items_item_num);
                    // Only today's items are really given; the other days are merely wrapped in
                    // the same form for display.
                    var given = day.Index == today ? turn.Give(items) : [.. items.Select(item => new RewardResult(0, item, []))];
                    // On the second of three days the states are 2, 1 and 0.
                    var state =
                        day.Index == today ? GivenNow
                        : day.Index < today ? GivenBefore
                        : (short)0;
                    return new ComebackLoginBonusItem(state, given, day.Item.login_bonus_comeback_id, day.Item.login_bonus_comeback_days);
                }),
        ];
    }
}
