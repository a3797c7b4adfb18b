using Vortan.Assets.Holders;
using Vortan.Game.Stories;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;

namespace Vortan.Game.Missions;

/// <summary>A level with the points it needs and its rewards. Plans have a second list of rewards for the premium course.</summary>
public sealed record RewardStep(int Level, long Need, IReadOnlyList<ItemParamData> Rewards, IReadOnlyList<ItemParamData> Premium)
{
    public ItemParamData? Reward => Rewards.FirstOrDefault();
    public ItemParamData? Better => Premium.FirstOrDefault();

    /// <summary>A great reward, which is shown in advance.</summary>
    public bool IsGoal { get; init; }
}

/// <summary>Points that lead from level to level, each with rewards.</summary>
/// <param name="NameAt">The name with a level.</param>
/// <param name="IsFirstClass">The player owns the premium course. Null for the player's own level, which has none.</param>
public sealed record RewardTrack(
    Func<int, string> NameAt,
    IReadOnlyList<RewardStep> Steps,
    long Points,
    string Note = "",
    bool? IsFirstClass = null
)
{
    public string Name => NameAt(Reached);
    public RewardStep? Next => Steps.FirstOrDefault(step => step.Need > Points);
    public int Reached => Steps.TakeWhile(step => step.Need <= Points).LastOrDefault()?.Level ?? 0;

    /// <summary>The step whose reward is shown: the next great one, else the next. A finished plan still shows its last.</summary>
    public RewardStep? Shown =>
        Steps.FirstOrDefault(step => step.Need > Points && step.IsGoal) ?? Next ?? (IsFirstClass == null ? null : Steps.LastOrDefault());

    /// <summary>The picture of a plan.</summary>
    public PictureKey? Icon { get; init; }

    /// <summary>The steps that the list of rewards shows.</summary>
    public IReadOnlyList<RewardStep> Listed { get; init; } = Steps;

    /// <summary>The text for the points that a level needs.</summary>
    public TextId Needed { get; init; } = Texts.Mis.PointsNeeded;

    /// <summary>The text for the points that are missing to the next level.</summary>
    public TextId WayToGo { private get; init; } = Texts.Mis.PointsToGo;

    /// <summary>How far the next level is; nothing after the last one.</summary>
    public string RestIn(World world) => Next is { } next ? Words.Of(world, WayToGo, Numbers.Grouped(next.Need - Points)) : "";

    /// <summary>The part of the way to the next step that is done, 0 to 1. At the highest level the player's own gauge is empty, that of a plan full.</summary>
    public float Share
    {
        get
        {
            if (Next is not { } next)
                return IsFirstClass == null ? 0 : 1;
            var from = Steps.TakeWhile(step => step.Need <= Points).LastOrDefault()?.Need ?? 0;
            return Math.Clamp((float)(Points - from) / Math.Max(1, next.Need - from), 0, 1);
        }
    }

    /// <summary>The player's own level.</summary>
    public static RewardTrack SkyLevel(World world) =>
        new(
            level => Words.Of(world, Texts.Mis.SkyLevelN, Math.Max(1, level)),
            [
                .. Master.flarion_point_master.data.Select(
                    static (step, i) =>
                        new RewardStep(
                            i + 2,
                            step.need_flarion_point,
                            [
                                new(
                                    (ItemCategory.Type)step.flarion_point_reward_item_category,
                                    step.flarion_point_reward_item_id,
                                    step.flarion_point_reward_item_num
                                ),
                            ],
                            []
                        )
                        {
                            IsGoal = step.flarion_point_reward_item_display == 1,
                        }
                ),
            ],
            MissionManager.Instance.TotalSpPoint
        );

    /// <summary>The plan that the player has chosen.</summary>
    public static RewardTrack Voyage(World world)
    {
        var own = Player.MissionPlan;
        var plan = Master.missionplan_master.GetData(own.currentMissionPlanID);
        return new(
            level => StoryWords.Line(plan == null ? "" : NameOf(world, plan), Words.Of(world, Texts.Mis.VoyageLevel, level)),
            plan == null ? [] : StepsOf(plan),
            own.currentMissionPlanPoint,
            StoryWords.RestOf(world, own.currentMissionEndDate),
            own.planStatus == Plan.PREMIUM
        )
        {
            Needed = Texts.Mis.MilesNeeded,
            WayToGo = Texts.Mis.MilesToGo,
            Icon = plan == null ? null : MissionPlanHolder.GetIconData(plan.icon_name),
        };
    }

    /// <summary>A plan that the player may choose, without progress.</summary>
    public static RewardTrack Of(World world, missionplan_master.Data plan) =>
        new(_ => NameOf(world, plan), StepsOf(plan), 0) { Needed = Texts.Mis.MilesNeeded, WayToGo = Texts.Mis.MilesToGo };

    private static string NameOf(World world, missionplan_master.Data plan) =>
        Words.Of(world, Kind.MISSION_SET_NAME, plan.missionplan_name);

    private static IReadOnlyList<RewardStep> StepsOf(missionplan_master.Data plan)
    {
        var (free, premium) = (StepsOf(plan.missionplan_freereward_id), StepsOf(plan.missionplan_premiumreward_id));
        return
        [
            .. (free.Count >= premium.Count ? free : premium).Select(
                (step, i) => new RewardStep(step.missionplan_level, step.need_missionpoint, RewardsAt(free, i), RewardsAt(premium, i))
            ),
        ];
    }

    private static List<missionplan_reward_master.Table> StepsOf(int id) => Master.missionplan_reward_master.GetData(id)?.table ?? [];

    private static IReadOnlyList<ItemParamData> RewardsAt(List<missionplan_reward_master.Table> steps, int i) =>
        i >= steps.Count
            ? []
            :
            [
                .. ItemSlots
                    .Of(steps[i].reward_items_category_id, steps[i].reward_items_id, steps[i].reward_items_count)
                    .Select(static item => new ItemParamData((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount)),
            ];
}
