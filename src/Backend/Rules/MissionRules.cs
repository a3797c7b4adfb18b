/*
 * Counts what players do against the missions of open sets and pays for those that are complete.
 * Progress is one MissionState per mission in turn.Player.Missions.All, marked with a period:
 * daily and weekly missions restart because an old period no longer matches, not because anything
 * resets them. Count, Reach and CountUploaded all go through Advance, which stores progress and
 * puts completed ids into News until a client fetches them. GetMissionReward pays on request,
 * while rewards left over from an earlier period go out as gifts, which has to happen before their
 * state is replaced.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Counts what players do, and pays for it.</summary>
internal static class MissionRules
{
    public const int BeginnerType = 0;

    /// <summary>
    /// Any lies below zero, so as a parameter of a deed it never equals a value that a mission asks
    /// for. As a mission type it stands for all types.
    /// </summary>
    private const int DailyType = 3,
        WeeklyType = 4,
        PlanType = 5,
        Any = -1;
    /// <summary>
    /// The states of a set's lock: None where the set needs no unlocking, Unused while the player
    /// has yet to unlock it, Used afterwards.
    /// </summary>
    private const byte None = 0,
        Unused = 1,
        Used = 2;
    /// <summary>
    /// A count of 500 from a battle passes and 501 is dropped, except for the conditions in
    /// damages, whose numbers measure strength.
    /// </summary>
    private const int MostInBattle = 500,
        MostPages = 40,
        MostInPage = 30,
        NewsRead = 174;

    /// <summary>These tell how hard a blow was, not how many there were.</summary>
    private static readonly int[] damages = [172, 223];

    /// <summary>
    /// Only the first parameter can be given here, so missions that also ask for a second or third
    /// one don't advance. With param 12, those advance that want 12 or nothing.
    /// </summary>
    public static void Count(this Turn turn, MissionCondition condition, int times = 1, long param = Any)
    {
        // The returned ids can be dropped, since Advance has already put them into News for the
        // client's next question.
        turn.Advance((int)condition, count => count + times, [param, Any, Any]);
        turn.EarnForCrew(condition, times, param);
    }

    /// <summary>For conditions that ask how far something got, not how often it happened.</summary>
    public static void Reach(this Turn turn, MissionCondition condition, int value) =>
        turn.Advance((int)condition, count => Math.Max(count, value), [Any, Any, Any]);

    /// <summary>
    /// Beginners get the number of their first missions only, which matches what their list shows.
    /// </summary>
    public static int CollectableMissions(this Turn turn) =>
        turn.OpenMissions(turn.IsBeginner() ? BeginnerType : Any).Count(turn.IsCollectable);

    /// <summary>
    /// Both checks look at the current period, so a reward left from yesterday doesn't count here;
    /// it travels as a gift.
    /// </summary>
    private static bool IsCollectable(this Turn turn, mission_master.Data mission) =>
        turn.IsComplete(mission) && !turn.StateOf(mission).IsTaken;

    /// <summary>As long as the first missions are not all done and paid. Until then players see no others.</summary>
    public static bool IsBeginner(this Turn turn) => turn.OpenMissions(BeginnerType).Any(mission => !turn.StateOf(mission).IsTaken);

    /// <summary>
    /// Applies one deed to each open mission with this condition and returns the ids it completed,
    /// without those that a beginner can't see yet.
    /// </summary>
    private static List<int> Advance(this Turn turn, int condition, Func<int, int> advance, ReadOnlySpan<long> done)
    {
        var completed = new List<int>();
        foreach (var mission in turn.Master.mission_master.Rows(row => row.mission_condition_id, condition))
        {
            // Skipping complete missions means that each one is reported once per period, however
            // often the deed is repeated.
            if (!turn.IsOpen(mission) || turn.IsComplete(mission) || !Fits(mission, done))
                continue;
            // Must come before the state is stored below: that overwrites the state of an earlier
            // period, and an uncollected reward would go with it.
            turn.SendForgotten(mission);
            // May be a new object that is not yet in the player's book, so it is stored before it
            // counts.
            var state = turn.StateOf(mission);
            turn.Player.Missions.All[mission.mission_id] = state;
            // Never passes the goal, which is at least 1: with a goal of 10, a count of 8 and 5
            // more deeds, 10 is stored.
            state.Count = Math.Min(Math.Max(1, mission.param1_value), advance(state.Count));
            if (turn.IsComplete(mission))
                completed.Add(mission.mission_id);
        }
        // Hidden missions go in too. They stay there until the first missions are paid and the
        // player may see them.
        turn.Player.Missions.News.AddRange(completed);
        return [.. turn.Seen(completed)];
    }

    /// <summary>Those that the player's list shows by now.</summary>
    private static IEnumerable<int> Seen(this Turn turn, IReadOnlyCollection<int> missions) =>
        missions.Count > 0 && turn.IsBeginner() ? missions.Where(id => turn.TypeOf(id) == BeginnerType) : missions;

    /// <summary>A mission may ask for a certain stage, fighter or style.</summary>
    private static bool Fits(mission_master.Data mission, ReadOnlySpan<long> done)
    {
        // Zero or less asks for nothing. A mission that wants 5, 0, 0 fits a deed of 5, -1, -1,
        // but one that wants 5, 2, 0 does not.
        ReadOnlySpan<long> wanted = [mission.param2_value, mission.param3_value, mission.param4_value];
        for (var i = 0; i < wanted.Length; i++)
            if (wanted[i] > 0 && wanted[i] != done[i])
                return false;
        return true;
    }

    private static void Answer(GetMissionTypeRequest request, GetMissionTypeResponse answer, Turn turn)
    {
        // Sets that still have to be unlocked are listed as well; their opening and door tell the
        // client how to show them.
        foreach (var set in turn.OpenSets())
        {
            var missions = turn.Master.mission_master.Rows(row => row.mission_set_id, set.mission_set_id);
            // Daily and weekly missions restart long before their set ends.
            var end = Math.Min(
                Dates.End(set.mission_end_date),
                set.mission_type switch
                {
                    DailyType => Vortan.Rules.GameDay.BeginOf(turn.Day + 1),
                    WeeklyType => Vortan.Rules.GameDay.BeginOf((turn.Day / 7 + 1) * 7),
                    _ => long.MaxValue,
                }
            );
            // The earlier end wins. On day 16 a weekly set restarts with day 21, as (16 / 7 + 1) *
            // 7 gives 21, unless its own end comes sooner.
            answer.MissionTypeInfoList.Add(
                new MissionTypeInfo(
                    set.mission_set_id,
                    set.mission_type,
                    0,
                    missions.Count,
                    missions.Count(turn.IsComplete),
                    missions.Count,
                    end,
                    end,
                    turn.OpeningOf(set),
                    (byte)turn.DoorOf(set)
                )
            );
        }
    }

    private static void Answer(GetMissionInfoRequest request, GetMissionInfoResponse answer, Turn turn)
    {
        // Only filters the open sets, so repeated ids have no effect and closed or unknown sets
        // are passed over without a refusal.
        var wanted = request.MissionSetIdList.ToHashSet();
        // The content of a set is visible before it is paid for.
        var listed = turn.OpenSets()
            .Where(set => wanted.Contains(set.mission_set_id))
            .SelectMany(set => turn.Master.mission_master.Rows(row => row.mission_set_id, set.mission_set_id));
        // Counts come from the current period: a daily mission that was paid yesterday is listed
        // again, with a count of 0.
        foreach (var mission in listed.Where(mission => !turn.StateOf(mission).IsTaken))
            answer.MissionInfoList.Add(
                new MissionInfo(
                    (short)(turn.IsComplete(mission) ? 1 : 0),
                    mission.mission_set_id,
                    mission.mission_id,
                    [.. mission.reward_items_category_id.Select(category => (short)category)],
                    turn.StateOf(mission).Count
                )
            );
    }

    private static void Answer(GetMissionGainInfoRequest request, GetMissionGainInfoResponse answer, Turn turn)
    {
        foreach (var set in request.MissionSetIdList.Distinct())
        {
            // A lookup yields an empty sequence for a missing key, so sets where all or none is
            // paid need no case of their own.
            var taken = turn
                .Master.mission_master.Rows(row => row.mission_set_id, set)
                .ToLookup(mission => turn.StateOf(mission).IsTaken, mission => mission.mission_id);
            answer.MissionGainInfoList.Add(new MissionGainInfo(set, [.. taken[true]], [.. taken[false]]));
        }
    }

    private static void Answer(GetCompletedMissionRequest request, GetCompletedMissionResponse answer, Turn turn)
    {
        var news = turn.Player.Missions.News;
        // Copied into a set because Seen may hand back the news list itself or a view of it, and
        // that list is changed below.
        var seen = turn.Seen(news).ToHashSet();
        // A mission that has restarted since, or whose reward has been collected, isn't reported as done.
        answer.CompletedMissionIdList =
        [
            .. seen.Where(id => turn.Master.mission_master.GetData(id) is { } mission && turn.IsCollectable(mission)),
        ];
        // Also drops what was seen but has gone stale. Ids still hidden from a beginner stay for a
        // later request.
        news.RemoveAll(seen.Contains);
    }

    /// <summary>
    /// A request counts as one reading of the news, whatever number it names and however many
    /// entries it holds.
    /// </summary>
    private static void Answer(UpdateMissionProgressRequest request, UpdateMissionProgressResponse answer, Turn turn)
    {
        // All else that clients send here, the server counts itself. Feats of battles come with the result of a battle.
        if (request.MissionProgressList.Exists(done => done is { MissionConditionId: NewsRead, ActionCount: > 0 }))
            answer.CompletedMissionIdList.AddRange(turn.Advance(NewsRead, count => count + 1, [Any, Any, Any]));
    }

    private static void Answer(UploadMissionProgressBulkRequest request, UploadMissionProgressBulkResponse answer, Turn turn)
    {
        var pages = turn.Player.Missions.Uploaded;
        // More than any battle brings. They are stored with the player, whose missions are read with most commands.
        Refusal.Unless(request.Page <= MostPages && request.MissionProgressList.Count <= MostInPage, Status.PageRefused);
        // The first page begins a new upload, so leftovers of one that no battle result has
        // claimed can't mix with it.
        if (request.Page == 1)
            pages.Clear();
        // Stored by page number: a page that is sent again replaces the earlier copy instead of
        // counting twice.
        pages[request.Page] = request.MissionProgressList;
    }

    /// <summary>Battles only report what the server can't know, and no more of it than a battle can contain.</summary>
    private static bool IsCredible(int condition, int count) =>
        !Enum.IsDefined((MissionCondition)condition) && count > 0 && (count <= MostInBattle || damages.Contains(condition));

    /// <summary>Counts what was sent ahead of a battle's result. An upload that is not complete counts for nothing.</summary>
    public static List<int> CountUploaded(this Turn turn, int pages)
    {
        // The battle's result says how many pages belong to it. If it says 3 and only pages 1 and
        // 3 have arrived, nothing is counted.
        var (uploaded, completed) = (turn.Player.Missions.Uploaded, new List<int>());
        if (pages > 0 && uploaded.Count == pages)
            foreach (
                var done in uploaded.Values.SelectMany(page => page).Where(done => IsCredible(done.MissionConditionId, done.ActionCount))
            )
                completed.AddRange(
                    turn.Advance(
                        done.MissionConditionId,
                        // Many light blows are no hard one.
                        count => damages.Contains(done.MissionConditionId) ? Math.Max(count, done.ActionCount) : count + done.ActionCount,
                        [done.Param1, done.Param2, done.Param3]
                    )
                );
        // Cleared whether it counted or not, so that one upload can't serve a second battle.
        uploaded.Clear();
        return completed;
    }

    private static void Answer(GetMissionRewardRequest request, GetMissionRewardResponse answer, Turn turn)
    {
        var (profile, book) = (turn.Player.Profile, turn.Player.Missions);
        // An unknown id refuses the whole request before anything is paid, and a repeated id is
        // paid once.
        var missions = request
            .MissionIdList.Distinct()
            .Select(id => turn.Master.mission_master.GetData(id) ?? throw new Refusal(Status.NotFound))
            .ToList();
        // A plan mission that is no longer open refuses everything, whereas other closed missions
        // are just left out below.
        Refusal.Unless(missions.TrueForAll(mission => !turn.IsOfPlan(mission) || turn.IsOpen(mission)), Status.PlanNotActive);
        // The player's list may be older than the day: yesterday's rewards are among the gifts, and the others are paid.
        missions.RemoveAll(mission => !turn.IsOpen(mission) || !turn.IsComplete(mission) || turn.StateOf(mission).IsTaken);
        Refusal.Unless(missions.Count > 0, Status.NotFound);
        foreach (var mission in missions)
        {
            // Reaches the stored state: a complete mission has a count of at least 1, and the
            // temporary state that StateOf makes starts at 0.
            turn.StateOf(mission).IsTaken = true;
            answer.GainedMissionRewardItemList.AddRange(
                turn.Give(ItemSlots.Of(mission.reward_items_category_id, mission.reward_items_id, mission.reward_items_count))
            );
            // Only summed here and paid once after the loop, so that the levels are worked out
            // from the whole sum.
            answer.GainedSp += mission.reward_flarion_point;
            if (turn.PlanState() >= PlanState.Chosen)
                book.PlanPoints += mission.reward_mission_point;
        }
        // Has to run before the values below are read, since it raises the sky points and level
        // and fills the tank.
        answer.GainedSpRewardItemList = turn.Give(turn.RiseInSky(answer.GainedSp));

        (answer.CurrentSp, answer.CurrentZlv, answer.StaminaInfo) = (profile.SkyPoints, turn.SkyLevel(), turn.StaminaInfo());
        (answer.MissionPlanPoint, answer.MissionPlanRewardFlg) = (book.PlanPoints, (byte)(turn.HasPlanRewards() ? 1 : 0));
        // Set when at least one energy tank, from a mission or from a sky level, went to the
        // gifts.
        answer.EnergyPresentFlg = (byte)(
            answer
                .GainedMissionRewardItemList.Concat(answer.GainedSpRewardItemList)
                .Any(reward => reward.ResultCode == ThingResult.SentAsGift && reward.Item.CategoryId == (short)Category.ENERGY_TANK)
                ? 1
                : 0
        );
    }

    private static void Answer(UnlockMissionSetRequest request, UnlockMissionSetResponse answer, Turn turn)
    {
        var opening = turn.Master.mission_set_unlock_master.GetData(request.UnlockMissionSetId) ?? throw new Refusal(Status.NotFound);
        var opened = turn.Player.Missions.OpenedSets;
        Refusal.Unless(turn.IsNow(opening.begin_date, opening.end_date) && !opened.Contains(opening.mission_set_id));
        // Passes where the set has no condition or the player meets it. Like the checks above, it
        // comes before the payment, so a refusal costs nothing.
        Refusal.Unless(
            turn.Master.mission_set_master.GetData(opening.mission_set_id) is { } set
                && turn.DoorOf(set) is TypeInfoUnlockStatus.None or TypeInfoUnlockStatus.Unlocked
        );
        // Paid before the set is marked as opened: if the payment is refused with an exception,
        // the set stays closed.
        turn.Pay((Category)opening.unlock_item_type, opening.unlock_item_id, opening.unlock_item_num);
        opened.Add(opening.mission_set_id);
        // Read after the payment, so the client gets the amount that is left.
        answer.AfterItem = new UserItemWT(
            (byte)opening.unlock_item_type,
            opening.unlock_item_id,
            (int)turn.Held((Category)opening.unlock_item_type, opening.unlock_item_id)
        );
    }

    /// <summary>
    /// Looks at release, dates and plan, not at whether the player has unlocked the set;
    /// OpenMissions checks that too.
    /// </summary>
    private static IEnumerable<mission_set_master.Data> OpenSets(this Turn turn) => turn.Master.mission_set_master.data.Where(turn.IsOpen);

    /// <param name="type">Other types are not even looked at: whether a voyage's missions are open depends on the first missions.</param>
    private static IEnumerable<mission_master.Data> OpenMissions(this Turn turn, int type = Any) =>
        turn
            .Master.mission_set_master.data.Where(set =>
                (type == Any || set.mission_type == type) && turn.IsOpen(set) && turn.OpeningOf(set) != Unused
            )
            .SelectMany(set => turn.Master.mission_master.Rows(row => row.mission_set_id, set.mission_set_id));

    /// <summary>
    /// Only plan sets reach the last test: a plan must be chosen and this must be its set. For
    /// other types, release and dates decide.
    /// </summary>
    private static bool IsOpen(this Turn turn, mission_set_master.Data set) =>
        set.release_flag != 0
        && turn.IsNow(set.mission_start_date, set.mission_end_date)
        && (set.mission_type != PlanType || turn.PlanState() >= PlanState.Chosen && turn.PlanSet() == set.mission_set_id);

    /// <summary>
    /// Null for an unknown mission or set, which equals no type, so such a mission is neither a
    /// beginner's nor one of a plan.
    /// </summary>
    private static int? TypeOf(this Turn turn, int mission) =>
        turn.Master.mission_master.GetData(mission) is { } row
            ? turn.Master.mission_set_master.GetData(row.mission_set_id)?.mission_type
            : null;

    private static bool IsOfPlan(this Turn turn, mission_master.Data mission) => turn.TypeOf(mission.mission_id) == PlanType;

    /// <summary>
    /// Stricter than the overload for sets: a set that the player has yet to unlock counts as
    /// closed, so its missions neither advance nor pay.
    /// </summary>
    private static bool IsOpen(this Turn turn, mission_master.Data mission) =>
        turn.Master.mission_set_master.GetData(mission.mission_set_id) is { } set && turn.IsOpen(set) && turn.OpeningOf(set) != Unused;

    /// <summary>
    /// A row in the unlock table is enough to lock a set. Its dates aren't looked at here; they
    /// only limit when the set can be unlocked.
    /// </summary>
    private static byte OpeningOf(this Turn turn, mission_set_master.Data set) =>
        !turn.Master.mission_set_unlock_master.data.Exists(row => row.mission_set_id == set.mission_set_id) ? None
        : turn.Player.Missions.OpenedSets.Contains(set.mission_set_id) ? Used
        : Unused;

    /// <summary>Some sets can only be opened by players who have come far enough.</summary>
    private static TypeInfoUnlockStatus DoorOf(this Turn turn, mission_set_master.Data set)
    {
        const int ManyShards = 0,
            ManyThings = 1;
        // Conditions are tied to banners, not sets, so the banner of the set's first mission
        // stands for the whole set.
        var banner = turn.Master.mission_master.Rows(row => row.mission_set_id, set.mission_set_id).FirstOrDefault()?.banner_id;
        if (turn.Master.mission_open_trigger.data.Find(row => row.banner_id == banner) is not { } trigger)
            return TypeInfoUnlockStatus.None;
        // One shard of the named kind is enough. Things need a category, an id and a least amount,
        // in that order; any other condition names a story that must be cleared.
        var isMet = trigger.condition_id switch
        {
            ManyShards => turn.Held(Category.SHARD, trigger.condition_param1) > 0,
            ManyThings => turn.Held((Category)trigger.condition_param1, trigger.condition_param2) >= trigger.condition_param3,
            _ => turn.Stories().IsCleared(trigger.condition_param1),
        };
        return isMet ? TypeInfoUnlockStatus.Unlocked
            : trigger.lock_show_flag == 1 ? TypeInfoUnlockStatus.Locked
            : TypeInfoUnlockStatus.Hidden;
    }

    /// <summary>
    /// The goal is at least 1, so a mission whose table value is 0 isn't complete before anything
    /// was done.
    /// </summary>
    private static bool IsComplete(this Turn turn, mission_master.Data mission) =>
        turn.StateOf(mission).Count >= Math.Max(1, mission.param1_value);

    /// <summary>What was done on another day and never collected lies among the gifts.</summary>
    public static void SendForgotten(this Turn turn)
    {
        // All must not gain entries while this loop runs, or the enumeration throws. Paid states
        // are therefore marked, not replaced.
        foreach (var id in turn.Player.Missions.All.Keys)
            if (turn.Master.mission_master.GetData(id) is { } mission)
                turn.SendForgotten(mission);
        // Comes last, so that plan points from forgotten missions have been added by then.
        turn.EndVoyage();
    }

    private static void SendForgotten(this Turn turn, mission_master.Data mission)
    {
        // Missions that never restart have period 0 then and now, so they end here. Only a state
        // from another period goes on.
        if (!turn.Player.Missions.All.TryGetValue(mission.mission_id, out var state) || state.Period == turn.PeriodOf(mission))
            return;
        var days = turn.DaysOf(mission);
        // The number is the day on which the old period began: a weekly state of period 3 gives
        // 21, a daily one of period 16 gives 16, and other missions give 0.
        turn.SendReward(mission, state, days > 0 ? GiftTitle.Missions : GiftTitle.Plain, state.Period * days);
    }

    /// <summary>Nothing that was earned is lost with its list, miles and the points for the sky level included.</summary>
    public static void SendReward(this Turn turn, mission_master.Data mission, MissionState state, GiftTitle title, int number)
    {
        // Compares the given state itself. IsComplete would look at the current period, where a
        // forgotten mission has a count of 0.
        if (state.IsTaken || state.Count < Math.Max(1, mission.param1_value))
            return;
        // Marked before anything is sent, so a later call with the same state stops above and
        // sends nothing twice.
        state.IsTaken = true;
        if (turn.Player.Missions.PlanId != 0)
            turn.Player.Missions.PlanPoints += mission.reward_mission_point;
        foreach (var item in ItemSlots.Of(mission.reward_items_category_id, mission.reward_items_id, mission.reward_items_count))
            turn.SendGift(item, GiftText.LeftBehind, title, number);
        foreach (var item in turn.RiseInSky(mission.reward_flarion_point))
            turn.SendGift(item, GiftText.LeftBehind, title, number);
    }

    /// <summary>Each new sky level fills the tank a little.</summary>
    /// <returns>What the levels bring besides.</returns>
    private static List<Item> RiseInSky(this Turn turn, long points)
    {
        // Taken before the points are added, since the difference afterwards tells how many levels
        // were gained; that may be 0 or several.
        var level = turn.SkyLevel();
        turn.Player.Profile.SkyPoints += points;
        var risen = turn.SkyLevel() - level;
        turn.FillTank(risen * turn.Master.common_setting.Number("st_lvup_recovery_num"));
        // Relies on rows in order of level, the first one for leaving level 1. Rising from 3 to 5
        // skips two rows and takes the third and fourth.
        return
        [
            .. turn
                .Master.flarion_point_master.data.Skip(level - 1)
                .Take(risen)
                .Select(static step => new Item(
                    step.flarion_point_reward_item_category,
                    step.flarion_point_reward_item_id,
                    step.flarion_point_reward_item_num
                )),
        ];
    }

    /// <summary>Daily missions forget yesterday, weekly ones last week.</summary>
    private static int PeriodOf(this Turn turn, mission_master.Data mission) =>
        turn.DaysOf(mission) is > 0 and var days ? turn.Day / days : 0;

    /// <summary>After how many days a mission starts again; 0 for never.</summary>
    private static int DaysOf(this Turn turn, mission_master.Data mission) =>
        turn.Master.mission_set_master.GetData(mission.mission_set_id)?.mission_type switch
        {
            DailyType => 1,
            WeeklyType => 7,
            _ => 0,
        };

    /// <summary>
    /// Gives the progress of the current period. Where none is stored, the result is a new state
    /// outside the player's book, and changes to it are lost unless the caller stores it, as
    /// Advance does.
    /// </summary>
    private static MissionState StateOf(this Turn turn, mission_master.Data mission)
    {
        // The day itself for daily missions and day / 7 for weekly ones: days 14 to 20 share
        // period 2, and day 21 begins period 3.
        var period = turn.PeriodOf(mission);
        return turn.Player.Missions.All.TryGetValue(mission.mission_id, out var state) && state.Period == period
            ? state
            : new MissionState { Period = period };
    }
}
