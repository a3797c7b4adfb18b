using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Shop;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;

namespace Vortan.Game.Missions;

/// <summary>The rules of mission plans: sets of missions whose points bring rewards, of which the player chooses one.</summary>
public static class Voyage
{
    /// <summary>As banners name its page.</summary>
    public const string Place = "MissionList_5";

    /// <summary>The type of the shop's product that opens first class.</summary>
    public const int PremiumProduct = 1;

    private const int ChosenByPlayers = 2,
        LastHours = 8;

    public static IReadOnlyList<missionplan_master.Data> Choices =>
        [
            .. Master
                .missionplan_master.data.Where(static plan => plan.missionplan_unlock_type == ChosenByPlayers)
                .OrderByDescending(static plan => plan.order_num),
        ];

    /// <summary>Plans are open for the player, who has none.</summary>
    public static bool IsChoiceDue => Player.MissionPlan.planStatus == Plan.UNSELECT;

    /// <summary>The premium course is not sold in the last hours of a plan.</summary>
    public static bool IsFirstClassOnSale =>
        Player.MissionPlan.currentMissionEndDate - TimeFunction.NowUnixTime > TimeSpan.FromHours(LastHours).TotalMilliseconds;

    /// <summary>Sells the premium course.</summary>
    public static IEnumerator BuyFirstClass(SceneRoot root)
    {
        if (!IsFirstClassOnSale)
        {
            yield return root.Notice(Texts.Mis.TooLateForFirstClass);
            yield break;
        }
        var (thanks, wasPremium) = ("", Player.MissionPlan.planStatus == Plan.PREMIUM);
        yield return root.PurchaseOne(
            static product => product.MissionplanPremiumType == PremiumProduct,
            (store, product) => thanks = store.ThanksFor(product)
        );
        if (thanks != "")
            yield return TellFirstClass(root, thanks);
        else
        {
            // The purchase may have arrived although its answer didn't.
            yield return Server.GetMissionPlanStatus();
            if (!wasPremium && Player.MissionPlan.planStatus == Plan.PREMIUM)
                yield return TellFirstClass(root, "");
        }
        (root.activeScene as MissionList)?.ShowPlan();
    }

    /// <summary>Collects rewards of the plan that never arrived, because the game ended on the way.</summary>
    public static IEnumerator TellWaitingGifts(SceneRoot root)
    {
        if (Player.MissionPlan is { missionPlanRewardFlg: true, planStatus: >= Plan.SELECT })
            yield return TellGifts(root, RewardTrack.Voyage(root.World).Reached);
    }

    /// <summary>Collects the rewards of the plan, and shows its new level.</summary>
    /// <param name="levelBefore">The level before the points arrived.</param>
    public static IEnumerator TellGifts(SceneRoot root, int levelBefore)
    {
        yield return Server.GetMissionPlanStatus();
        if (!Player.MissionPlan.missionPlanRewardFlg)
            yield break;
        Player.MissionPlan.ClearRewardResult();
        yield return Server.GetMissionPlanReward(new GetMissionPlanRewardRequest(0, TimeFunction.NowUnixTime));
        var (track, given, isBuying) = (RewardTrack.Voyage(root.World), Player.MissionPlan.currentRewrdResult.ToArray(), false);
        if (given.Length == 0)
            yield break;
        if (track.Reached == levelBefore)
            yield return root.Ask<DialogItemAcquisitionDialog>(dialog =>
                dialog.SetUniquItem(given, Words.Of(root.World, Texts.Mis.FromVoyage), isGift: true)
            );
        else
            yield return root.Ask<MissionPlanRewardGetDialog>(
                dialog =>
                    dialog.Setting(
                        levelBefore,
                        track.Reached,
                        given,
                        track.IsFirstClass == true ? null : track.Steps.FirstOrDefault(step => step.Level == track.Reached)?.Better
                    ),
                dialog => isBuying = dialog.isSelectBuy
            );
        Player.MissionPlan.ClearRewardResult();
        foreach (var tag in new[] { ItemParameter.TAG_MISSION_PLAN_FREE_REWARD, ItemParameter.TAG_MISSION_PLAN_PREMIUM_REWARD })
            yield return root.ItemGetProc(tag, isShown: true);
        if (isBuying)
            yield return BuyFirstClass(root);
    }

    /// <summary>Shows that the player owns the premium course, and collects its rewards for the levels reached so far.</summary>
    public static IEnumerator TellFirstClass(SceneRoot root, string message)
    {
        var level = RewardTrack.Voyage(root.World).Reached;
        yield return Server.GetMissionPlanStatus();
        yield return root.Ask<MissionPlanPremiumUnlockDialog>(dialog => dialog.SetMesasge(message));
        yield return TellGifts(root, level);
    }
}
