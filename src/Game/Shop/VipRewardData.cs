using Vortan.Api;

namespace Vortan.Game.Shop;

/// <summary>A kind of pass, and the state of the player's own.</summary>
/// <param name="UserData">Null without a pass.</param>
public sealed record VipRewardData(vip_master.Data MasterData, GetVipRewardInfoResponse? UserData)
{
    public enum State
    {
        Unlocked,
        OnCooldown,
        Locked,
    }

    private const int VIP_ITEM_RELEASED_STATE = 1,
        VIP_ITEM_RECEIVE_PERIOD_ENDED_STATE = 2;
    private const long Nothing = -1;

    public int VipId => MasterData.vip_id;

    /// <summary>The player has the pass, and it still brings something.</summary>
    public bool IsRunning => UserData is { } own && own.VipReceiveCount < own.VipMaxCount && TimeFunction.NowUnixTime <= own.VipEndDate;

    /// <summary>Until the next gift.</summary>
    public TimeSpan Cooldown =>
        UserData is not { NextVipRewardDate: not Nothing and var next }
            ? default
            : TimeSpan.FromMilliseconds(Math.Max(0, next - TimeFunction.NowUnixTime));

    /// <summary>The next gift is neither the last one nor too late to be collected.</summary>
    public bool IsWorthWaiting =>
        VipRewardState == State.OnCooldown
        && UserData!.NextVipRewardDate < UserData.VipEndDate
        && UserData.VipReceiveCount + 1 < UserData.VipMaxCount;

    public State VipRewardState =>
        !IsRunning ? State.Locked
        : Cooldown > default(TimeSpan) ? State.OnCooldown
        : State.Unlocked;

    /// <summary>A running pass stays visible after its sale has ended.</summary>
    private bool IsOnDisplay =>
        MasterData.release_flag == VIP_ITEM_RELEASED_STATE
        && (
            MasterData.visible_start_date == ""
            || TimeFunction.GetUnixDateDateTime(MasterData.visible_start_date, true) <= TimeFunction.NowDateTime
        )
        && (
            MasterData.end_date == ""
            || TimeFunction.NowDateTime < TimeFunction.GetUnixDateDateTime(MasterData.end_date, true)
            || IsRunning && UserData!.VipStatus != VIP_ITEM_RECEIVE_PERIOD_ENDED_STATE
        );

    /// <summary>All visible passes, as of the last server answers.</summary>
    public static IReadOnlyList<VipRewardData> All
    {
        get
        {
            var known = Player.Vip;
            return
            [
                .. Master
                    .vip_master.data.Select(row => new VipRewardData(row, known.Own(row.vip_id)))
                    .Where(static pass => pass.IsOnDisplay)
                    .OrderBy(static pass => pass.VipId),
            ];
        }
    }

    /// <summary>How many gifts can be collected now.</summary>
    public static int CountReceivable() => All.Count(static pass => pass.VipRewardState == State.Unlocked);

    public static IEnumerator Fetch()
    {
        yield return new ServerRefresh(Server, Player).Passes();
        Menus.DayNotices.Renew();
    }
}
