/*
 * Runs deliveries from the arrival of a slip to the return of the fighters. The state lies in the
 * player's Deliveries: a list of slips and a table of routes by line id, tied together by
 * Route.Slip, which holds the DiInsId of the slip under way or 0. A start marks three places at
 * once, the slip, the route and the DispatchFlag of each fighter, and ending a delivery must clear
 * them together. Abort and complete both go through Running to find the pair and through ComeBack
 * to free route and fighters; an abort keeps the slip, a completion uses it up.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Deliveries: a slip names the job, a route carries it, and fighters who fit bring more back.</summary>
internal static class DeliveryRules
{
    /// <summary>
    /// None of these is stored. The status is worked out for each listing from the route and its
    /// slip.
    /// </summary>
    private const byte Locked = 0,
        Free = 1,
        Away = 2;
    /// <summary>
    /// Both are milliseconds, like turn.Now: three days (259,200,000) until an urgent slip runs
    /// out, and five seconds for the first delivery.
    /// </summary>
    private const long Urgent = 3 * 24 * 60 * 60_000L,
        FirstDelivery = 5_000;
    /// <summary>
    /// Values of dispatch_category. Everyday jobs have 0, and a category above 0 makes a slip
    /// urgent in AddSlip.
    /// </summary>
    private const int Special = 1,
        OfEvent = 3;
    private const int NoItem = 0,
        Endless = -1;

    /// <summary>
    /// Puts one slip into the list without looking at the limit, which is checked in SlipsFor. A
    /// job without a row counts as everyday post.
    /// </summary>
    public static void AddSlip(this Turn turn, int job)
    {
        // LastId is counted up and never taken back here, so the id of a used slip does not return
        // and no route can point to the wrong one.
        var deliveries = turn.Player.Deliveries;
        // Everyday post can wait for ever.
        var isUrgent = turn.Master.dispatch_master.GetData(job) is { dispatch_category: > 0 };
        // An expiry of 0 means that the slip stays; the clean-up in the listing skips it for that
        // reason.
        deliveries.Slips.Add(new DispatchItem(++deliveries.LastId, (short)job, turn.Now, isUrgent ? turn.Now + Urgent : 0, 0));
    }

    /// <summary>New slips for everyday post, which leaves room for urgent ones.</summary>
    /// <param name="largest">The size that no job exceeds.</param>
    public static List<Item> NewSlips(this Turn turn, int count, int largest) =>
        turn.SlipsFor(count, job => job.dispatch_category == 0 && job.dispatch_rank <= largest, spare: 5);

    /// <summary>A slip for something that cannot wait.</summary>
    public static List<Item> UrgentSlip(this Turn turn) => turn.SlipsFor(1, static job => job.dispatch_category == Special);

    /// <summary>While the Tandem parade runs, Saturday's post brings work for it.</summary>
    public static List<Item> ParadeSlip(this Turn turn) =>
        GameDay.WeekdayOf(turn.Day) == DayOfWeek.Saturday
        && turn.Master.story_event.data.Exists(tale =>
            tale.story_event_mode_id == (int)EventStoryModeType.Dop
            && turn.IsNow(tale.event_display_begin_date, tale.event_display_end_date)
        )
            ? turn.SlipsFor(1, static job => job.dispatch_category == OfEvent)
            : [];

    /// <summary>
    /// Draws slips as items but does not add them; the caller gives them. With a limit of 30 and 5
    /// to spare, everyday post stops once 25 are held, while urgent slips still come at 29. Each
    /// draw is made from the whole list, so the same job can come twice.
    /// </summary>
    private static List<Item> SlipsFor(this Turn turn, int count, Predicate<dispatch_master.Data> isMeant, int spare = 0)
    {
        // More would lie among the gifts, where they can't be taken.
        if (turn.Held(Category.DISPATCH, Rewards.AllSlips) + spare >= turn.LimitOf(Category.DISPATCH, 0))
            return [];
        // Only released jobs take part. The list may be empty, and then there is no index to draw,
        // hence the test before the draw.
        var jobs = turn.Master.dispatch_master.data.FindAll(job => job.release_flag != 0 && isMeant(job));
        return jobs.Count == 0
            ? []
            :
            [
                .. Enumerable
                    .Range(0, count)
                    .Select(_ => new Item((short)Category.DISPATCH, jobs[turn.Random.Next(jobs.Count)].dispatch_id, 1)),
            ];
    }

    /// <summary>
    /// Lists slips and routes, after throwing out slips whose time is over. Every line of the
    /// master table is answered, including those the player has not opened.
    /// </summary>
    private static void Answer(GetDispatchInfoRequest request, GetDispatchInfoResponse answer, Turn turn)
    {
        // A slip in use stays even past its time, because Running needs it to end the delivery. If
        // that delivery is aborted late, the slip goes at the next listing.
        turn.Player.Deliveries.Slips.RemoveAll(slip => slip.IsUsing == 0 && slip.ExpirationTime > 0 && slip.ExpirationTime <= turn.Now);
        answer.DiList = [.. turn.Player.Deliveries.Slips];
        foreach (var line in turn.Master.dispatch_line.data)
        {
            var route = turn.RouteOf(line);
            // For a locked route the right side is null, which equals no id, so no slip is found.
            var slip = turn.Player.Deliveries.Slips.Find(slip => slip.DiInsId == route?.Slip);
            // Of 5 paid uses with 2 spent, 3 remain. Once all 5 are spent RouteOf gives null, the
            // uses count as 0 and the answer shows 5 again, which is what the next purchase
            // brings. A line without a limit answers -1.
            answer.DlList.Add(
                new DispatchLine
                {
                    DlId = (short)line.dl_id,
                    DlStatus =
                        route == null ? Locked
                        : slip == null ? Free
                        : Away,
                    DlUnlockItemCategory = line.dl_unlock_item_category,
                    DlUnlockItemId = line.dl_unlock_item_id,
                    DlUnlockItemNum = line.dl_unlock_item_num,
                    UsageCount = line.dl_usage_count,
                    RemainingUsageCount = (short)(
                        line.dl_usage_count < 1 ? Endless : Math.Max(0, line.dl_usage_count - (route?.Uses ?? 0))
                    ),
                    DiInsId = slip?.DiInsId ?? 0,
                    DiId = slip?.DiId ?? 0,
                    ArrivalTime = route?.Arrival ?? 0,
                    CharacterList = route?.Fighters ?? [],
                }
            );
        }
    }

    private static void Answer(UnlockDispatchLineRequest request, UnlockDispatchLineResponse answer, Turn turn)
    {
        var line = turn.Line(request.DlId);
        // Asked again after a lost answer, it is paid for already.
        if (turn.RouteOf(line) == null)
        {
            turn.Pay((Category)line.dl_unlock_item_category, line.dl_unlock_item_id, line.dl_unlock_item_num);
            // A fresh route replaces a used-up one, so its uses start again at 0. It is stored
            // after the payment, so a payment that throws leaves no open route behind.
            turn.Player.Deliveries.Routes[request.DlId] = new Route();
        }
        answer.Item = turn.Change((Category)line.dl_unlock_item_category, line.dl_unlock_item_id, -line.dl_unlock_item_num);
    }

    private static void Answer(StartDispatchRequest request, StartDispatchResponse answer, Turn turn)
    {
        var deliveries = turn.Player.Deliveries;
        // The first delivery ends at once.
        var isFirst = deliveries.Routes.Values.All(static route => route.Uses == 0);
        // The question of the first delivery is settled before the loop, as each start raises
        // Uses. Several routes started in one request are therefore all quick, and a player
        // without any stored route counts as new.
        foreach (var start in request.StartDispathInfoList)
        {
            var line = turn.Line(start.DlId);
            var route = turn.RouteOf(line) ?? throw new Refusal(Status.NotFound);
            // Only an idle slip will do. As each start sets IsUsing, a slip named twice in one
            // request is refused the second time.
            var slip =
                deliveries.Slips.Find(slip => slip.DiInsId == start.DiInsId && slip.IsUsing == 0) ?? throw new Refusal(Status.NotFound);
            var rank = turn.Master.dispatch_rank.GetData(turn.Job(slip).dispatch_rank) ?? throw new Refusal(Status.NotFound);
            // Ids of 0 and below stand for empty places and are dropped before the fighters are
            // looked up.
            var group = turn.FindFree(start.CharacterList.Where(id => id > 0));
            // The route must be idle, and the group needs at least one fighter and no more than
            // the rank of the job allows. This is tested before any coins are paid for this start.
            Refusal.Unless(route.Slip == 0 && group.Count is > 0 && group.Count <= rank.dispatch_capacity);
            turn.PayCoins(rank.cost_quib, start.StoneFlg != 0);

            foreach (var fighter in group)
                fighter.DispatchFlag = 1;
            // The slip stays in the list while it is away. The speed-up is read now and goes into
            // the arrival time, so an event that ends later does not slow this delivery.
            slip.IsUsing = 1;
            (route.Slip, route.Arrival, route.Fighters, route.Uses) = (
                slip.DiInsId,
                turn.Now + (isFirst ? FirstDelivery : DeliveryTerms.Duration(turn.Master, slip.DiId, turn.IsSpedUp())),
                [.. group.Select(fighter => fighter.CharacterId)],
                route.Uses + 1
            );
            // A route without a price may be a new object from RouteOf that is not in the table
            // yet. Without this line its delivery would be lost.
            deliveries.Routes[start.DlId] = route;
            turn.Count(MissionCondition.DeliverySent);
        }
        (answer.Quib, answer.Stone) = (turn.Player.Holdings.Coins, turn.Player.Holdings.Stones);
    }

    /// <summary>
    /// Calls a delivery back early. The slip is free again, but the use of the route stays counted
    /// and no coins are given back here.
    /// </summary>
    private static void Answer(AbortDispatchRequest request, AbortDispatchResponse answer, Turn turn)
    {
        var (route, slip) = turn.Running(request.DlId);
        slip.IsUsing = 0;
        answer.CharacterList = turn.ComeBack(route);
    }

    private static void Answer(CompleteDispatchRequest request, CompleteDispatchResponse answer, Turn turn)
    {
        // A line named twice would find its route already cleared and refuse the request, so
        // doubles are dropped first.
        foreach (var id in request.DlIdList.Distinct())
        {
            var (route, slip) = turn.Running(id);
            Refusal.Unless(route.Arrival <= turn.Now);
            // The grade must be drawn before ComeBack, which empties the route's list of fighters.
            var (job, grade) = (turn.Job(slip), turn.GradeOf(turn.Job(slip), route.Fighters));
            // A missing drop table gives no choices; the delivery then still ends, only without
            // goods.
            var choices = turn.Master.dispatch_drop_table.GetData(job.dispatch_drop_table_id) is { } table
                ? ItemSlots.Of(table.drops_item_category, table.drops_item_id)
                : [];
            turn.Player.Deliveries.Slips.Remove(slip);
            // Grade 0 brings one item, and each further grade one more, as long as the table has
            // enough choices.
            answer.CompleteDispathInfoList.Add(
                new CompleteDispatchInfo(id, (short)grade, turn.ComeBack(route), turn.Give(Drops.Pick(turn, choices, grade + 1)))
            );
            turn.Count(MissionCondition.DeliveryCollected);
        }
    }

    /// <summary>
    /// Counts the fighters with any fitness for the job and adds a chance of one in four for luck.
    /// The chance is drawn on every call, so asking twice may give two answers.
    /// </summary>
    private static int GradeOf(this Turn turn, dispatch_master.Data job, List<short> fighters) =>
        DeliveryTerms.Grade(
            fighters.Count(id => DeliveryTerms.Fitness(turn.Master, job.dispatch_id, id) > 0),
            turn.Master.dispatch_rank.GetData(job.dispatch_rank)?.dispatch_capacity ?? 1,
            isLucky: turn.Random.Next(4) == 0
        );

    private static bool IsSpedUp(this Turn turn) =>
        turn.Master.event_buff_master.data.Exists(row =>
            row.event_buff_gamemode_id == EventBuffs.Deliveries && turn.IsNow(row.begin_date, row.end_date)
        );

    /// <summary>
    /// Frees the fighters and the route, and returns who was away. Uses is left alone, since it
    /// counts against the paid limit.
    /// </summary>
    private static List<short> ComeBack(this Turn turn, Route route)
    {
        // Kept for the caller: the route gets a new empty list below, so this one keeps its ids.
        // Fighters that are no longer found are passed over when the flags are cleared, but still
        // returned.
        var fighters = route.Fighters;
        foreach (var fighter in fighters.Select(id => turn.Player.Fighters.Find(id)).OfType<CharacterInfo>())
            fighter.DispatchFlag = 0;
        (route.Slip, route.Arrival, route.Fighters) = (0, 0, []);
        return fighters;
    }

    /// <summary>
    /// Route and slip of a delivery under way, or a refusal. A missing route yields a null id and
    /// thus no slip, so the refusal comes before a null route could be returned.
    /// </summary>
    private static (Route, DispatchItem) Running(this Turn turn, short line)
    {
        var route = turn.Player.Deliveries.Routes.GetValueOrDefault(line);
        return (route!, turn.Player.Deliveries.Slips.Find(slip => slip.DiInsId == route?.Slip) ?? throw new Refusal(Status.NotFound));
    }

    /// <summary>
    /// Null while the route is locked, also after the last delivery that was paid for. Routes without a price are open to all.
    /// </summary>
    private static Route? RouteOf(this Turn turn, dispatch_line.Data line) =>
        turn.Player.Deliveries.Routes.GetValueOrDefault((short)line.dl_id) is { } route
        && (route.Slip != 0 || line.dl_usage_count < 1 || route.Uses < line.dl_usage_count)
            ? route
        : line.dl_unlock_item_category <= NoItem || line.dl_unlock_item_num <= 0 ? new Route()
        : null;

    private static dispatch_line.Data Line(this Turn turn, short id) =>
        turn.Master.dispatch_line.GetData(id) ?? throw new Refusal(Status.NotFound);

    private static dispatch_master.Data Job(this Turn turn, DispatchItem slip) =>
        turn.Master.dispatch_master.GetData(slip.DiId) ?? throw new Refusal(Status.NotFound);
}
