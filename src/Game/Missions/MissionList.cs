using Vortan.Game.Items;
using Vortan.Game.Tutorial;
using Vortan.Net;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;

namespace Vortan.Game.Missions;

/// <summary>The player's missions by kind, and his sky level, which rises with them. A voyage has a level of its own.</summary>
public sealed class MissionList(PageFrame frame) : MenuPage(frame)
{
    /// <summary>In the order of the tabs.</summary>
    private static readonly MissionType[] tabs = [MissionType.Beginner, MissionType.Daily, MissionType.Weekly, MissionType.Event, MissionType.MissionPlan];

    private const int PlanOfPlayers = 2;

    private bool isCollecting;

    public required TabButtonGroup TabGroup { get; init; }
    public required Badge[] tabBadge { get; init; }
    /// <summary>Missions, or the voyages of which one can be chosen.</summary>
    public required ThingList<object> list { get; init; }
    public required ButtonExpansion continuousRewardGetButon { get; init; }
    public required LevelStrip strip { get; init; }

    private static MissionManager Missions => MissionManager.Instance;
    private static UserData UserData => UserDataRoot.Instance.UserData;
    private MissionType Tab => tabs[Math.Max(0, TabGroup.currentIndex)];
    private bool IsChoice => Tab == MissionType.MissionPlan && UserData.MissionPlan.planStatus == Plan.UNSELECT;
    private bool IsUnderWay => Tab == MissionType.MissionPlan && UserData.MissionPlan.planStatus >= Plan.SELECT;

    [Screen("MissionList", Pool = true, Header = Header.Type.StaminaStone)]
    private static SceneObject View(UiKit ui)
    {
        MissionList screen = null!;
        var strip = LevelStrip.Make(ui, 1024);
        strip.button.onClick += () => screen.ShowTrack();
        var group = ui.TabGroup(1024, 76, Texts.Mis.FirstFlight, Texts.MissionSetName.Daily, Texts.MissionSetName.Weekly, Texts.Mis.Event, Texts.Mis.Voyage);
        var badges = group.tabButtons.Select(tab =>
        {
            var badge = UiKit.At(ui.Badge("0", 40), 1, 1, -18, -4).Owner;
            badge.SetParent(tab.Owner, keepWorld: false);
            return badge.Add(new Badge { numberText = badge.GetInChildren<Text>()! });
        }).ToArray();
        var list = ui.Rows<object>((thing, row) => screen.Fill(thing, row), thing => screen.Run(screen.Look(thing)), thing => screen.Run(screen.Act(thing)), height: 178);
        var all = ui.Button(Texts.Prb.CollectAll, width: 620, height: 112, icon: "gift");
        return ui.Page(Texts.Mis.Missions, frame => screen = new MissionList(frame) { TabGroup = group, tabBadge = badges, list = list, continuousRewardGetButon = all, strip = strip }, group, strip, list, all);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        TabGroup.SetOnTabChangeEvent(_ => Show());
        continuousRewardGetButon.onClick += () => Run(Collect([.. Complete(Of(Tab))]));
    }

    protected override IEnumerator Load()
    {
        yield return Missions.UpdateMissionData();
        yield return ClientRequest.Instance.GetMissionPlanStatus();
        if (Root.IsReturning) yield break;
        // Opens where something waits, else where there is something to do.
        var tab = Math.Max(0, Array.FindIndex(tabs, static tab => Complete(Of(tab)).Any()));
        TabGroup.Setup(tab == 0 && !Of(MissionType.Beginner).Any() ? 1 : tab);
    }

    protected override void Show() => Show(isNew: true);

    public override void DoneStart()
    {
        base.DoneStart();
        if (UserData.Tutorial.isEndFirstTutorial && !UserData.Tutorial.isStepClear(Step.FLARION_POINT)) Run(Lesson());
    }

    /// <summary>What missions are good for, told with the first one that the player has done.</summary>
    private IEnumerator Lesson()
    {
        if (list.Model.Shown is not [MissionInfoData { is_complete: true } first, ..]) yield break;
        yield return TutorialFunction.PlayNavi(7300, PositionType.Down);
        yield return TutorialFunction.PlayNaviAndMask(7301, () => ((RowCell)list.CellOf(first)).action.Owner.Rect, PositionType.Down, () => isCollecting);
        yield return Engine.Wait.Until(() => !isCollecting);
        yield return TutorialFunction.OpenTutorialDialogOnce(Step.FLARION_POINT, TutorialFunction.eTutorialCategory.MissionAndZLevel);
        yield return TutorialFunction.PlayNavi(7302, PositionType.Center);
    }

    private static IEnumerable<MissionInfoData> Of(MissionType type) => Missions.MissionInfoList.Where(mission => mission.mission_type == type || type == MissionType.Daily && mission.mission_type == MissionType.Normal);
    private static IEnumerable<MissionInfoData> Complete(IEnumerable<MissionInfoData> missions) => missions.Where(static mission => mission.is_complete);

    private void Show(bool isNew)
    {
        for (var i = 0; i < tabs.Length; i++) tabBadge[i].SetNumber(Complete(Of(tabs[i])).Count());
        continuousRewardGetButon.Owner.Active = Complete(Of(Tab)).Any();
        IReadOnlyList<object> things = IsChoice ? [.. DataBaseRoot.Original.missionplan_master.data.Where(static plan => plan.missionplan_unlock_type == PlanOfPlayers)] : [.. Of(Tab)];
        Count = IsChoice ? Words.Of(World, Texts.Mis.ChooseVoyage) : "";
        strip.Show(IsUnderWay ? RewardTrack.Voyage(World) : RewardTrack.SkyLevel(World));
        Arrange();
        if (isNew) list.Show(things, Words.Of(World, Kind.MIS, Tab == MissionType.MissionPlan ? 5020 : 11)); else list.Update(things);
    }

    private void Fill(object thing, RowCell row)
    {
        if (thing is missionplan_master.Data plan)
        {
            row.Show(Words.Of(World, Kind.MISSION_SET_NAME, plan.missionplan_name), Words.Of(World, Texts.Hom.LastsDays, plan.missionplan_limittime / 24)).Action(Words.Of(World, Texts.Hom.Choose));
            return;
        }
        var mission = (MissionInfoData)thing;
        var done = Math.Min(mission.Current, mission.Need);
        row.Show(Words.Of(World, Kind.MISSION_DETAIL, mission.Mission.mission_detail_id)).Share((float)done / mission.Need).Note($"{done}/{mission.Need}")
            .Action(Words.Of(World, mission.is_complete ? Texts.Com.Collect : Texts.Hom.Go));
        if (mission.Rewards.Count > 0) row.Picture(icon => icon.ShowItem(mission.Rewards[0]));
    }

    /// <summary>The row's button does the one thing that can be done about it now.</summary>
    private IEnumerator Act(object thing) => thing switch
    {
        missionplan_master.Data plan => Choose(plan),
        MissionInfoData { is_complete: true } mission => Collect([mission]),
        _ => Root.MissionJump((MissionJumpScene)((MissionInfoData)thing).Mission.jump_type),
    };

    /// <summary>All that a mission or a voyage brings.</summary>
    private IEnumerator Look(object thing)
    {
        if (thing is not MissionInfoData mission)
        {
            yield return Choose((missionplan_master.Data)thing);
            yield break;
        }
        var points = Words.Of(World, Texts.Mis.PointsToo, mission.Mission.reward_flarion_point);
        var words = $"{Words.Of(World, Kind.MISSION_DETAIL, mission.Mission.mission_detail_id)}\n{points}";
        yield return Root.Ask<DialogItemAcquisitionDialog>(dialog => dialog.SetUniquItem(mission.Rewards, words, Words.Of(World, Texts.Mis.Rewards)));
    }

    private void ShowTrack() => Root.Open<RewardTrackDialog>(dialog => dialog.Setting(IsUnderWay ? RewardTrack.Voyage(World) : RewardTrack.SkyLevel(World)));

    private IEnumerator Collect(IReadOnlyList<MissionInfoData> missions)
    {
        if (missions.Count == 0 || isCollecting) yield break;
        isCollecting = true;
        try { yield return CollectNow(missions); }
        finally { isCollecting = false; }
    }

    private IEnumerator CollectNow(IReadOnlyList<MissionInfoData> missions)
    {
        var (level, isGiven, isTankFull) = (Missions.ZLevel, false, false);
        yield return Missions.MissionRewardRequest(missions, answer => (isGiven, isTankFull) = (true, answer.EnergyPresentFlg != 0));
        if (!isGiven) yield break;
        Show(isNew: false);
        yield return Root.ItemGetProc(ItemParameter.TAG_MISSION_REWARD,
            missions is [var only] ? Words.Of(World, Texts.Mis.MissionDone, Words.Of(World, Kind.MISSION_DETAIL, only.Mission.mission_detail_id)) : Words.Of(World, Texts.Mis.MissionsDone, missions.Count));
        if (Missions.ZLevel > level) yield return Root.ItemGetProc(ItemParameter.TAG_MISSION_SP_REWARD, Words.Of(World, Texts.Hom.SkyLevelReached, Missions.ZLevel));
        if (isTankFull) yield return Root.Notice(Words.Of(World, Texts.Com.RestWaitsInGifts));
        yield return VoyageGifts();
        yield return ClientRequest.Instance.GetNotificationStatus();
        yield return Missions.UpdateMissionData();
        Show(isNew: false);
    }

    /// <summary>Miles bring gifts by themselves.</summary>
    private IEnumerator VoyageGifts()
    {
        yield return ClientRequest.Instance.GetMissionPlanStatus();
        if (!UserData.MissionPlan.missionPlanRewardFlg) yield break;
        yield return ClientRequest.Instance.GetMissionPlanReward(new Api.GetMissionPlanRewardRequest(0, Core.TimeFunction.NowUnixTime));
        foreach (var tag in new[] { ItemParameter.TAG_MISSION_PLAN_FREE_REWARD, ItemParameter.TAG_MISSION_PLAN_PREMIUM_REWARD }) yield return Root.ItemGetProc(tag, Words.Of(World, Texts.Mis.FromVoyage));
    }

    private IEnumerator Choose(missionplan_master.Data plan)
    {
        var question = Root.Confirm(Words.Of(World, Texts.Hom.TakeVoyageQuestion), Words.Of(World, Kind.MISSION_SET_NAME, plan.missionplan_name));
        yield return question;
        if (!question.IsYes) yield break;
        yield return Missions.SetMissionPlan(plan.missionplan_id);
        Show();
    }
}
