using Vortan.Game.Stories;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;

namespace Vortan.Game.Missions;

/// <summary>A step of a track: what it needs and brings. Voyages have a better reward for those who travel first class.</summary>
public sealed record RewardStep(int Level, long Need, ItemParamData Reward, ItemParamData? Better = null)
{
    /// <summary>Something to look forward to from far away.</summary>
    public bool IsGoal { get; init; }
}

/// <summary>Points that lead from level to level, each with its reward.</summary>
/// <param name="IsFirstClass">The better rewards are the player's, too. Null where there are none.</param>
public sealed record RewardTrack(string Name, IReadOnlyList<RewardStep> Steps, long Points, string Note = "", bool? IsFirstClass = null)
{
    private static OriginalMasterData Master => DataBaseRoot.Original;

    public RewardStep? Next => Steps.FirstOrDefault(step => step.Need > Points);

    /// <summary>The next great reward; where none is greater than the others, the next of all.</summary>
    public RewardStep? Goal => Steps.FirstOrDefault(step => step.Need > Points && step.IsGoal) ?? Next;
    public int Reached => Steps.TakeWhile(step => step.Need <= Points).LastOrDefault()?.Level ?? 0;

    /// <summary>How far the next step is: so many points, or miles of a voyage.</summary>
    public TextId WayToGo { get; init; } = Texts.Mis.PointsToGo;

    /// <summary>How much of the way to the next step is done, 0 to 1.</summary>
    public float Share
    {
        get
        {
            if (Next is not { } next)
                return 1;
            var from = Steps.TakeWhile(step => step.Need <= Points).LastOrDefault()?.Need ?? 0;
            return Math.Clamp((float)(Points - from) / Math.Max(1, next.Need - from), 0, 1);
        }
    }

    /// <summary>The player's own level, which never ends.</summary>
    public static RewardTrack SkyLevel(World world) =>
        new(
            Words.Of(world, Texts.Mis.SkyLevelN, Math.Max(1, MissionManager.Instance.ZLevel)),
            [
                .. Master.flarion_point_master.data.Select(
                    static (step, i) =>
                        new RewardStep(
                            i + 2,
                            step.need_flarion_point,
                            new(
                                (ItemCategory.Type)step.flarion_point_reward_item_category,
                                step.flarion_point_reward_item_id,
                                step.flarion_point_reward_item_num
                            )
                        )
                        {
                            IsGoal = step.flarion_point_reward_item_display == 1,
                        }
                ),
            ],
            MissionManager.Instance.TotalSpPoint
        );

    /// <summary>The voyage that the player has chosen.</summary>
    public static RewardTrack Voyage(World world)
    {
        var own = UserDataRoot.Instance.UserData.MissionPlan;
        var steps = Master.missionplan_master.GetData(own.currentMissionPlanID) is { } plan ? StepsOf(plan) : [];
        var rest = TimeSpan.FromMilliseconds(Math.Max(0, own.currentMissionEndDate - TimeFunction.NowUnixTime));
        var note = rest.TotalDays >= 1 ? Words.Of(world, Texts.Prb.DaysLeft, (int)rest.TotalDays) : Words.Of(world, Texts.Mis.LastDay);
        var track = new RewardTrack("", steps, own.currentMissionPlanPoint, note, own.planStatus == Plan.PREMIUM)
        {
            WayToGo = Texts.Mis.MilesToGo,
        };
        var name = Master.missionplan_master.GetData(own.currentMissionPlanID) is { } chosen ? NameOf(world, chosen) : "";
        return track with { Name = StoryWords.Line(name, Words.Of(world, Texts.Mis.VoyageLevel, track.Reached)) };
    }

    /// <summary>A voyage that the player looks at, before its first mile.</summary>
    public static RewardTrack Of(World world, missionplan_master.Data plan) =>
        new(NameOf(world, plan), StepsOf(plan), 0) { WayToGo = Texts.Mis.MilesToGo };

    private static string NameOf(World world, missionplan_master.Data plan) =>
        Words.Of(world, Kind.MISSION_SET_NAME, plan.missionplan_name);

    private static IReadOnlyList<RewardStep> StepsOf(missionplan_master.Data plan)
    {
        var better = StepsOf(plan.missionplan_premiumreward_id);
        return
        [
            .. StepsOf(plan.missionplan_freereward_id)
                .Select(
                    (step, i) =>
                        new RewardStep(
                            step.missionplan_level,
                            step.need_missionpoint,
                            RewardOf(step),
                            i < better.Count ? RewardOf(better[i]) : null
                        )
                ),
        ];
    }

    private static List<missionplan_reward_master.Table> StepsOf(int id) => Master.missionplan_reward_master.GetData(id)?.table ?? [];

    private static ItemParamData RewardOf(missionplan_reward_master.Table step) =>
        ItemSlots
            .Of(step.reward_items_category_id, step.reward_items_id, step.reward_items_count)
            .Select(static item => new ItemParamData((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount))
            .First();
}
