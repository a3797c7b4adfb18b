using Vortan.Game.Items;
using Vortan.Game.Stories;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;

namespace Vortan.Game.Missions;

internal static class MissionRows
{
    /// <summary>A mission, the same in all lists: what it asks, how long it lasts, and what it brings.</summary>
    public static RowCell Show(this RowCell row, MissionInfoData mission)
    {
        var world = row.World;
        string[] lines =
        [
            StoryWords.Line(mission.PointWords(world), TimeLeft(world, mission)),
            // The picture shows the first reward, but not which title it is.
            string.Join(
                "  ",
                mission
                    .Rewards.Where(static (item, i) => i > 0 || item.ItemType == ItemCategory.Type.TITLE)
                    .Select(static item => RewardWords.Of(item.ItemType, item.ItemId, item.Count))
            ),
        ];
        row.Show(
            MissionFunction.GetMissionDetail(world, mission.Mission),
            string.Join("\n", lines.Where(static line => line != "")),
            mission.IsLocked ? Surfaces.Cell.Locked : Surfaces.Cell.Normal
        );
        if (mission.IsSpecial)
            row.Tag(Words.Of(world, Texts.Mis.SpecialSet), isGood: !mission.IsLocked);
        if (mission.Rewards.Count > 0)
            row.Picture(icon => icon.ShowItem(mission.Rewards[0]));
        return row;
    }

    /// <summary>Until the mission ends; after that, until its reward is gone.</summary>
    private static string TimeLeft(World world, MissionInfoData mission) =>
        mission switch
        {
            { IsUnpaid: true } => "",
            { mission_type: MissionType.MissionPlan } when Player.MissionPlan.planStatus >= Plan.SELECT => StoryWords.RestOf(
                world,
                Player.MissionPlan.currentMissionEndDate
            ),
            { mission_type: MissionType.Event or MissionType.Daily } => StoryWords.RestOf(
                world,
                mission.mission_end_time > TimeFunction.NowUnixTime ? mission.mission_end_time : mission.reward_end_date
            ),
            _ => "",
        };
}
