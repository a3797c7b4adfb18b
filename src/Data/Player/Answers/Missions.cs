/*
 * Stores mission rewards and the state of the mission plan. Rewards go to Items under separate
 * tags, while the plan's points, status, end date and reward flag go to Data.MissionPlan. Claiming
 * a reward or unlocking a set raises the mission check again, as it may complete a further
 * mission.
 */
using Vortan.Api;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

public static partial class Answers
{
    private static void AddMissions()
    {
        On<GetMissionRewardResponse>(answer =>
        {
            // Must run before SetMissionPlanPoint. The answer has the new total, so the gain is
            // the difference to the stored one: 150 with 120 stored shows 30, but 0 once the total
            // is stored.
            Items.Grant(
                ItemParameter.TAG_MISSION_REWARD,
                answer.GainedMissionRewardItemList,
                (Category.FLARION_POINT, (int)answer.GainedSp),
                (Category.MISSIONPLAN_POINT, answer.MissionPlanPoint - Data.MissionPlan.currentMissionPlanPoint)
            );
            Items.Grant(ItemParameter.TAG_MISSION_SP_REWARD, answer.GainedSpRewardItemList);
            Data.MissionPlan.SetMissionPlanPoint(answer.MissionPlanPoint);
            Data.MissionPlan.SetMissionPlanRewardFlg(answer.MissionPlanRewardFlg);
            Data.common.stamina.UpdateStamina(answer.StaminaInfo);
            CheckMissions();
        });
        On<UnlockMissionSetResponse>(answer =>
        {
            // The count is what is left of the item that the unlocking took.
            Set(answer.AfterItem.ItemType, answer.AfterItem.ItemId, answer.AfterItem.ItemNum);
            CheckMissions();
        });

        On<SetMissionPlanResponse>(answer =>
        {
            Data.MissionPlan.SetMissionEndDate(answer.MissionPlanEndDate);
            // The answer brings just the end date, so the status is set here without waiting for
            // the next status answer.
            Data.MissionPlan.SetPlanStatus(UserData.MissionPlanData.ePlanStatus.SELECT);
        });
        On<GetMissionPlanStatusResponse>(answer =>
        {
            Data.MissionPlan.SetMissionPlanID(answer.MissionPlanId);
            Data.MissionPlan.SetMissionPlanPoint(answer.MissionPlanPoint);
            Data.MissionPlan.SetMissionEndDate(answer.MissionPlanEndDate);
            Data.MissionPlan.SetPlanStatus((UserData.MissionPlanData.ePlanStatus)answer.MissionPlanStatus);
            Data.MissionPlan.SetMissionPlanRewardFlg(answer.MissionPlanRewardFlg);
        });
        On<GetMissionPlanRewardResponse>(answer =>
        {
            Items.Grant(ItemParameter.TAG_MISSION_PLAN_FREE_REWARD, answer.FreeRewardList);
            Items.Grant(ItemParameter.TAG_MISSION_PLAN_PREMIUM_REWARD, answer.PremiumRewardList);
            // Cleared first, so that the result holds this answer's rewards alone, premium ones
            // before free ones.
            Data.MissionPlan.ClearRewardResult();
            Data.MissionPlan.AddReardResult(answer.PremiumRewardList.Concat(answer.FreeRewardList));
        });
    }
}
