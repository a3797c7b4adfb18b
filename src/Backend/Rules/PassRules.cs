/*
 * Runs the passes a player has bought, kept by id in turn.Player.Purchases.Passes. StartPass
 * creates an entry, GiveVipReward hands out its packs and moves Next forward, and the other
 * commands report on it. IsOver decides for nearly all of them whether a pass still brings
 * something. Times are in milliseconds.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;

namespace Vortan.Backend.Rules;

/// <summary>A pass brings something again and again, until it ends or everything was collected.</summary>
internal static class PassRules
{
    private const short Running = 1,
        Over = 2;
    private const long Day = 86_400_000;

    /// <summary>
    /// Starting a pass that is already there replaces it, with a new end. The first pack can be
    /// collected at once, since Next is now. A duration of 30 gives 30 * 86,400,000 = 2,592,000,000
    /// ms, and one below 1 counts as a day. An unknown id changes nothing.
    /// </summary>
    public static void StartPass(this Turn turn, int id)
    {
        if (turn.Master.vip_master.GetData(id) is { } kind)
            turn.Player.Purchases.Passes[id] = new Pass
            {
                End = turn.Now + Math.Max(1, (int)kind.vip_duration_time) * Day,
                Next = turn.Now,
            };
    }

    /// <summary>How many have ended since this was last asked.</summary>
    public static int EndedPasses(this Turn turn)
    {
        // The list has to be complete before the flags are set, because the filter reads the same
        // flag.
        var ended = turn.Player.Purchases.Passes.Where(pass => !pass.Value.IsToldOver && turn.IsOver(pass.Key, pass.Value)).ToList();
        foreach (var (_, pass) in ended)
            pass.IsToldOver = true;
        return ended.Count;
    }

    /// <summary>
    /// Looks only at the end date, so a fully collected pass stays listed until then, although
    /// IsOver is already true.
    /// </summary>
    public static IEnumerable<int> PassesNow(this Turn turn) =>
        turn.Player.Purchases.Passes.Where(pass => turn.Now < pass.Value.End).Select(static pass => pass.Key);

    private static void Answer(GetAvailableVipIdListRequest request, GetAvailableVipIdListResponse answer, Turn turn) =>
        answer.VipIdList = [.. turn.PassesNow()];

    private static void Answer(GetVipRewardInfoRequest request, GetVipRewardInfoResponse answer, Turn turn)
    {
        var pass = turn.Player.Purchases.Passes.GetValueOrDefault(request.VipId) ?? throw new Refusal(Status.NotFound);
        answer.VipStatus = turn.IsOver(request.VipId, pass) ? Over : Running;
        answer.VipEndDate = pass.End;
        answer.VipReceiveCount = pass.Collected;
        answer.VipMaxCount = turn.Master.vip_master.GetData(request.VipId)?.max_count ?? 0;
        // -1 means there is no date to wait for: a pack is ready now, or the pass is over.
        answer.NextVipRewardDate = turn.Now < pass.Next && !turn.IsOver(request.VipId, pass) ? pass.Next : -1;
    }

    private static void Answer(GiveVipRewardRequest request, GiveVipRewardResponse answer, Turn turn)
    {
        var pass = turn.Player.Purchases.Passes.GetValueOrDefault(request.VipId) ?? throw new Refusal(Status.NotFound);
        // A repeated request before the next pack gets the same answer: the first one may have been lost.
        if (turn.Now < pass.Next && pass.Given.Count > 0)
        {
            answer.VipRewardItemList = turn.Again(pass.Given);
            return;
        }
        // Comes after the repeated answer, so that the last pack can still be sent again once the
        // limit is reached.
        Refusal.Unless(!turn.IsOver(request.VipId, pass), Status.PassIsOver);
        Refusal.Unless(pass.Next <= turn.Now);
        // Can't be null here, since IsOver counts a pass without master data as over.
        var kind = turn.Master.vip_master.GetData(request.VipId)!;
        var rewards = turn.Master.vip_reward.GetData(kind.vip_reward_table_id)?.table ?? [];
        // The last pack goes on for ever.
        var pack = Math.Min(pass.Collected, rewards.Max(static reward => reward.reward_pack_id));
        answer.VipRewardItemList = pass.Given = turn.Give(
            rewards
                .Where(reward => reward.reward_pack_id == pack)
                .Select(static reward => new Item(reward.item_type, reward.item_id, reward.item_num))
        );
        // Raised only after the pack was chosen, so the first collection looks for pack 0. If the
        // highest pack is 6, the seventh collection and all later ones bring pack 6.
        pass.Collected++;
        // It comes with the morning, however late the player was today.
        pass.Next = GameDay.BeginOf(GameDay.Of(turn.Now) + Math.Max(1, (int)kind.next_reward_duration_time));
    }

    public static bool IsOver(this Turn turn, int id, Pass pass) =>
        pass.End <= turn.Now || pass.Collected >= (turn.Master.vip_master.GetData(id)?.max_count ?? 0);
}
