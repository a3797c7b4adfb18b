/*
 * Keeps the state of the voyage in turn.Player.Missions: the chosen plan, its end, its points and
 * the level already paid on each of two reward tracks. SetMissionPlan starts a voyage,
 * GetMissionPlanReward pays the levels reached so far, and EndVoyage sends what is left as gifts
 * once the time is up. Nothing here runs by a timer, so EndVoyage has to be called before an old
 * plan is shown or replaced. LevelsOf and PlanLevel turn points into rewards and levels.
 */
using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>
/// The order matters: a running voyage is tested with &gt;= Chosen, so both Chosen and Premium have
/// to stay behind the others.
/// </summary>
public enum PlanState : byte
{
    Locked,
    Unchosen,
    Chosen,
    Premium,
}

/// <summary>The voyage: a track of rewards for the points of a chosen set of missions. And the sky level, which never ends.</summary>
internal static class PlanRules
{
    public const int ChosenByPlayers = 2;

    /// <summary>
    /// Level 1 needs no points. With steps at 100, 200 and 300, a player with 250 points has passed
    /// two and is at level 3.
    /// </summary>
    public static int SkyLevel(this Turn turn) =>
        1 + turn.Master.flarion_point_master.data.Count(step => step.need_flarion_point <= turn.Player.Profile.SkyPoints);

    /// <summary>
    /// A plan whose time is up no longer counts as chosen, even before EndVoyage has cleared it.
    /// Without a running plan, the player must have come far enough and there must be a plan to
    /// choose.
    /// </summary>
    public static PlanState PlanState(this Turn turn)
    {
        var book = turn.Player.Missions;
        if (book.PlanId != 0 && turn.Now < book.PlanEnd)
            return book.IsPremium ? Rules.PlanState.Premium : Rules.PlanState.Chosen;
        var isReady =
            turn.HowFar().IsOnOwnFeet
            && !turn.IsBeginner()
            && turn.Master.missionplan_master.data.Exists(plan => plan.missionplan_unlock_type == ChosenByPlayers);
        return isReady ? Rules.PlanState.Unchosen : Rules.PlanState.Locked;
    }

    public static int PlanSet(this Turn turn) => turn.Master.missionplan_master.GetData(turn.Player.Missions.PlanId)?.mission_set_id ?? 0;

    public static bool HasPlanRewards(this Turn turn)
    {
        var (book, level) = (turn.Player.Missions, turn.PlanLevel());
        // If level 5 is reached, with 5 taken on the free track and 3 on the premium one, only a
        // premium player has something to collect.
        return turn.PlanState() >= Rules.PlanState.Chosen
            && (level > book.FreeLevelTaken || book.IsPremium && level > book.PremiumLevelTaken);
    }

    /// <summary>A voyage has ended: uncollected rewards of its missions and miles go to the gifts.</summary>
    public static void EndVoyage(this Turn turn)
    {
        // Does nothing while the plan still runs or when there is none, so it can be called before
        // any look at the voyage.
        var book = turn.Player.Missions;
        if (turn.Master.missionplan_master.GetData(book.PlanId) is not { } plan || turn.Now < book.PlanEnd)
            return;
        foreach (var mission in turn.Master.mission_master.Rows(row => row.mission_set_id, plan.mission_set_id))
            if (book.All.TryGetValue(mission.mission_id, out var state))
                turn.SendReward(mission, state, GiftTitle.Voyage, plan.missionplan_name);
        // The premium track has to be sent before IsPremium is reset below, and the points have to
        // be untouched, since LevelsOf reads them.
        Send(plan.missionplan_freereward_id, book.FreeLevelTaken);
        if (book.IsPremium)
            Send(plan.missionplan_premiumreward_id, book.PremiumLevelTaken);
        // First class that is paid for later counts for the next voyage.
        (book.PlanId, book.IsPremium) = (0, false);

        void Send(int track, int taken)
        {
            foreach (var item in LevelsOf(turn, track, taken))
                turn.SendGift(item, GiftText.LeftBehind, GiftTitle.Voyage, plan.missionplan_name);
        }
    }

    private static void Answer(SetMissionPlanRequest request, SetMissionPlanResponse answer, Turn turn)
    {
        var (book, plan) = (turn.Player.Missions, turn.Master.missionplan_master.GetData(request.MissionPlanId));
        // Must run before the points and taken levels are set to 0, or uncollected rewards of the
        // last voyage would be lost.
        turn.EndVoyage();
        Refusal.Unless(
            turn.PlanState() == Rules.PlanState.Unchosen && plan?.missionplan_unlock_type == ChosenByPlayers,
            Status.PlanNotActive
        );
        (book.PlanId, book.PlanPoints, book.FreeLevelTaken, book.PremiumLevelTaken) = (plan!.missionplan_id, 0, 0, 0);
        // The limit is in hours: 336 of them are 1,209,600,000 ms. At least one hour is given.
        answer.MissionPlanEndDate = book.PlanEnd = turn.Now + Math.Max(1, plan.missionplan_limittime) * 3_600_000L;
        // Old progress is forgotten, so missions of a set that was sailed before start anew.
        foreach (var mission in turn.Master.mission_master.Rows(row => row.mission_set_id, plan.mission_set_id))
            book.All.Remove(mission.mission_id);
    }

    private static void Answer(GetMissionPlanStatusRequest request, GetMissionPlanStatusResponse answer, Turn turn)
    {
        // Without this an ended voyage would still be reported with its plan id.
        turn.EndVoyage();
        var book = turn.Player.Missions;
        (answer.MissionPlanId, answer.MissionPlanPoint, answer.MissionPlanEndDate) = (book.PlanId, book.PlanPoints, book.PlanEnd);
        (answer.MissionPlanStatus, answer.MissionPlanRewardFlg) = ((byte)turn.PlanState(), (byte)(turn.HasPlanRewards() ? 1 : 0));
    }

    private static void Answer(GetMissionPlanRewardRequest request, GetMissionPlanRewardResponse answer, Turn turn)
    {
        // Once the time is up this refuses, and the rewards come as gifts through EndVoyage
        // instead.
        Refusal.Unless(turn.PlanState() >= Rules.PlanState.Chosen, Status.PlanNotActive);
        var (book, plan) = (turn.Player.Missions, turn.Master.missionplan_master.GetData(turn.Player.Missions.PlanId)!);
        answer.FreeRewardList = turn.GiveLevels(plan.missionplan_freereward_id, book.FreeLevelTaken);
        // Set after the giving, because GiveLevels starts from the old value. A second request
        // then finds no level above it and brings nothing.
        book.FreeLevelTaken = turn.PlanLevel();
        if (!book.IsPremium)
            return;
        answer.PremiumRewardList = turn.GiveLevels(plan.missionplan_premiumreward_id, book.PremiumLevelTaken);
        book.PremiumLevelTaken = turn.PlanLevel();
    }

    private static List<RewardResult> GiveLevels(this Turn turn, int track, int taken) => turn.Give(LevelsOf(turn, track, taken));

    /// <summary>What the levels bring that were reached and not paid.</summary>
    private static List<Item> LevelsOf(Turn turn, int track, int taken) =>
        [
            .. Steps(turn, track)
                .Where(step => step.missionplan_level > taken && step.need_missionpoint <= turn.Player.Missions.PlanPoints)
                .SelectMany(static step => ItemSlots.Of(step.reward_items_category_id, step.reward_items_id, step.reward_items_count)),
        ];

    /// <summary>
    /// Counts along the free track and stops at the first step out of reach, so the rows must be
    /// sorted by points. The result is used for the premium track too. It is 0 without a plan or
    /// before the first step.
    /// </summary>
    private static int PlanLevel(this Turn turn) =>
        turn.Master.missionplan_master.GetData(turn.Player.Missions.PlanId) is not { } plan
            ? 0
            : Steps(turn, plan.missionplan_freereward_id)
                .TakeWhile(step => step.need_missionpoint <= turn.Player.Missions.PlanPoints)
                .LastOrDefault()
                ?.missionplan_level
                ?? 0;

    /// <summary>
    /// A track that isn't in the master data counts as empty and brings no rewards.
    /// </summary>
    private static List<missionplan_reward_master.Table> Steps(Turn turn, int track) =>
        turn.Master.missionplan_reward_master.GetData(track)?.table ?? [];
}
