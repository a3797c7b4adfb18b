using Vortan.Game.Tutorial;
using Vortan.Net;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;

namespace Vortan.Game.Missions;

/// <summary>The player's missions by kind, and his sky level, which rises with them.</summary>
public sealed class MissionList : SceneBase
{
    /// <summary>In the order of the tabs.</summary>
    private static readonly MissionType[] tabs = [MissionType.Beginner, MissionType.Daily, MissionType.Weekly, MissionType.Event, MissionType.MissionPlan];

    private const int PlanOfPlayers = 2;

    private object[] shown = [];
    private int mTabIndex;
    private bool isCollecting;

    public required TabButtonGroup TabGroup { get; init; }
    public required Badge[] tabBadge { get; init; }
    public required IconScrollList ScrollList { get; init; }
    public required Text doneView { get; init; }
    public required ButtonExpansion continuousRewardGetButon { get; init; }
    public required Text levelText { get; init; }
    public required Text restText { get; init; }
    public required CommonGage levelGage { get; init; }

    private static MissionManager Missions => MissionManager.Instance;
    private static UserData UserData => UserDataRoot.Instance.UserData;

    [Screen("MissionList", Pool = true, Header = Header.Type.StaminaStone)]
    private static SceneObject View(UiKit ui)
    {
        MissionList screen = null!;
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var title = ui.Label(Texts.Mis.Missions, Style.Screen, width: 420);
        var (level, gauge, rest) = (ui.Label("", new TextStyle(36, 900), width: 240), ui.GaugeBar(418, 24, (Tint.LimeHigh, Tint.Lime)), ui.Label("", new TextStyle(26, 700), Tint.Mist, 200, Align.Right));
        var sky = ui.Surface(Surfaces.Glass(), 470, 112, UiKit.TopLeft(level, 26, 10), UiKit.TopLeft(gauge, 26, 70), UiKit.TopLeft(rest, 244, 18));
        var group = ui.TabGroup(1024, 76, Texts.Mis.FirstFlight, Texts.MissionSetName.Daily, Texts.MissionSetName.Weekly, Texts.Mis.Event, Texts.Mis.Voyage);
        var badges = group.tabButtons.Select(tab =>
        {
            var badge = UiKit.At(ui.Badge("0", 40), 1, 1, -18, -4).Owner;
            badge.SetParent(tab.Owner, keepWorld: false);
            return badge.Add(new Badge { numberText = badge.GetInChildren<Text>()! });
        }).ToArray();
        var (view, list) = ui.List(1080, 1130, () => MissionListNode.Make(ui, i => screen.shown[i], mission => screen.Run(screen.Collect([mission])), mission => screen.Run(screen.Jump(mission)), plan => screen.Run(screen.Choose(plan))));
        var none = ui.Label("", Style.Body, Tint.Mist, 860, Align.Center, 120);
        none.Overflow = Overflow.Wrap;
        var all = ui.Button(Texts.Prb.CollectAll, width: 620, height: 112, icon: "gift");
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(title, 150, 186), UiKit.TopLeft(sky, 582, 164), UiKit.TopLeft(group, 28, 302), UiKit.TopLeft(view, 0, 400),
            UiKit.TopLeft(none, 110, 800), UiKit.TopLeft(all, 230, 1570));
        back.onClick += () => screen.Root.ChangeScene("Home");
        return ui.Screen(animation => screen = new MissionList
        {
            sceneType = SceneType.Menu, animationContller = animation, TabGroup = group, tabBadge = badges, ScrollList = list, doneView = none, continuousRewardGetButon = all,
            levelText = level, restText = rest, levelGage = gauge,
        }, ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        TabGroup.SetOnTabChangeEvent(tab => { mTabIndex = tab; Show(isPositionReset: true); });
        continuousRewardGetButon.onClick += () => Run(Collect([.. Complete(shown.OfType<MissionInfoData>())]));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Missions.UpdateMissionData();
            yield return ClientRequest.Instance.GetMissionPlanStatus();
            // Opens where something waits, else where there is something to do.
            mTabIndex = Math.Max(0, Array.FindIndex(tabs, static tab => Complete(Of(tab)).Any()));
            if (mTabIndex == 0 && !Of(MissionType.Beginner).Any()) mTabIndex = 1;
            TabGroup.Setup(mTabIndex);
            Show(isPositionReset: true);
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (UserData.Tutorial.isEndFirstTutorial && !UserData.Tutorial.isStepClear(Step.FLARION_POINT)) Run(Lesson());
    }

    /// <summary>What missions are good for, told with the first one that the player has done.</summary>
    private IEnumerator Lesson()
    {
        if (shown is not [MissionInfoData { is_complete: true }, ..]) yield break;
        yield return TutorialFunction.PlayNavi(7300, PositionType.Down);
        yield return TutorialFunction.PlayNaviAndMask(7301, () => ((MissionListNode)ScrollList.CellOf(0)).receiveButton.Owner.Rect, PositionType.Down, () => isCollecting);
        yield return Engine.Wait.Until(() => !isCollecting);
        yield return TutorialFunction.OpenTutorialDialogOnce(Step.FLARION_POINT, TutorialFunction.eTutorialCategory.MissionAndZLevel);
        yield return TutorialFunction.PlayNavi(7302, PositionType.Center);
    }

    private static IEnumerable<MissionInfoData> Of(MissionType type) => Missions.MissionInfoList.Where(mission => mission.mission_type == type || type == MissionType.Daily && mission.mission_type == MissionType.Normal);
    private static IEnumerable<MissionInfoData> Complete(IEnumerable<MissionInfoData> missions) => missions.Where(static mission => mission.is_complete);

    private void Show(bool isPositionReset)
    {
        var type = tabs[mTabIndex];
        var isChoice = type == MissionType.MissionPlan && UserData.MissionPlan.planStatus == Plan.UNSELECT;
        shown = isChoice
            ? [.. DataBaseRoot.Original.missionplan_master.data.Where(static plan => plan.missionplan_unlock_type == PlanOfPlayers)]
            : [.. Of(type)];
        for (var i = 0; i < tabs.Length; i++) tabBadge[i].SetNumber(Complete(Of(tabs[i])).Count());
        doneView.Content = isChoice ? Words.Of(World, Texts.Mis.ChooseVoyage) : shown.Length > 0 ? "" : Words.Of(World, Kind.MIS, type == MissionType.MissionPlan ? 5020 : 11);
        continuousRewardGetButon.Owner.Active = Complete(shown.OfType<MissionInfoData>()).Any();
        ScrollList.IconSetting(shown.Length);
        ScrollList.ItemSetup(isPositionReset);
        ShowLevel();
    }

    private void ShowLevel()
    {
        levelText.Content = Words.Of(World, Texts.Mis.Level, Missions.ZLevel);
        var range = Missions.LevelRange;
        levelGage.Setup(Missions.LevelShare);
        restText.Content = range is { } next ? Words.Of(World, Texts.Hom.StepsToGo, Numbers.Grouped(next.To - Missions.TotalSpPoint)) : "";
    }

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
        Show(isPositionReset: false);
        yield return Root.ItemGetProc(ItemParameter.TAG_MISSION_REWARD,
            missions is [var only] ? Words.Of(World, Texts.Mis.MissionDone, Words.Of(World, Kind.MISSION_DETAIL, only.Mission.mission_detail_id)) : Words.Of(World, Texts.Mis.MissionsDone, missions.Count));
        if (Missions.ZLevel > level) yield return Root.ItemGetProc(ItemParameter.TAG_MISSION_SP_REWARD, Words.Of(World, Texts.Hom.SkyLevelReached, Missions.ZLevel));
        if (isTankFull) yield return Root.Notice(Words.Of(World, Texts.Com.RestWaitsInGifts));
        yield return VoyageGifts();
        yield return ClientRequest.Instance.GetNotificationStatus();
        yield return Missions.UpdateMissionData();
        Show(isPositionReset: false);
    }

    /// <summary>Miles bring gifts by themselves.</summary>
    private IEnumerator VoyageGifts()
    {
        yield return ClientRequest.Instance.GetMissionPlanStatus();
        if (!UserData.MissionPlan.missionPlanRewardFlg) yield break;
        yield return ClientRequest.Instance.GetMissionPlanReward(new Api.GetMissionPlanRewardRequest(0, Core.TimeFunction.NowUnixTime));
        foreach (var tag in new[] { ItemParameter.TAG_MISSION_PLAN_FREE_REWARD, ItemParameter.TAG_MISSION_PLAN_PREMIUM_REWARD }) yield return Root.ItemGetProc(tag, Words.Of(World, Texts.Mis.FromVoyage));
    }

    private IEnumerator Jump(MissionInfoData mission) => Root.MissionJump((MissionJumpScene)mission.Mission.jump_type);

    private IEnumerator Choose(missionplan_master.Data plan)
    {
        var isChosen = false;
        yield return Root.Ask<CommonDialog>("CommonDialog", dialog => dialog.SetupYesNo(Words.Of(World, Kind.MISSION_SET_NAME, plan.missionplan_name), Words.Of(World, Texts.Hom.TakeVoyageQuestion), () => isChosen = true, null));
        if (!isChosen) yield break;
        yield return Missions.SetMissionPlan(plan.missionplan_id);
        Show(isPositionReset: true);
    }
}
