using Vortan.Game.Items;
using Vortan.Game.Tutorial;
using Vortan.Net;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Missions;

/// <summary>The player's missions by kind, and his sky level, which rises with them. A voyage has a level of its own.</summary>
public sealed class MissionList(PageFrame frame) : MenuPage(frame)
{
    /// <summary>In the order of the tabs.</summary>
    private static readonly MissionType[] tabs =
    [
        MissionType.Beginner,
        MissionType.Daily,
        MissionType.Weekly,
        MissionType.Event,
        MissionType.MissionPlan,
    ];

    private MissionType? wanted;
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
        var group = ui.TabGroup(
            1024,
            76,
            Texts.Mis.FirstFlight,
            Texts.MissionSetName.Daily,
            Texts.MissionSetName.Weekly,
            Texts.Mis.Event,
            Texts.Mis.Voyage
        );
        var badges = group
            .tabButtons.Select(tab =>
            {
                var badge = UiKit.At(ui.Badge("0", 40), 1, 1, -18, -4).Owner;
                badge.SetParent(tab.Owner, keepWorld: false);
                return badge.Add(new Badge { numberText = badge.GetInChildren<Text>()! });
            })
            .ToArray();
        var list = ui.Rows<object>(
            (thing, row) => screen.Fill(thing, row),
            thing => screen.Run(screen.Look(thing)),
            thing => screen.Run(screen.Act(thing)),
            height: 178
        );
        var all = ui.Button(Texts.Prb.CollectAll, width: 620, height: 112, icon: "gift");
        return ui.Page(
            Texts.Mis.Missions,
            frame =>
                screen = new MissionList(frame)
                {
                    TabGroup = group,
                    tabBadge = badges,
                    list = list,
                    continuousRewardGetButon = all,
                    strip = strip,
                },
            group,
            strip,
            list,
            all
        );
    }

    /// <summary>Opens one kind of missions, in place of those that wait for the player.</summary>
    public void Setting(MissionType kind) => wanted = kind;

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
        if (Root.IsReturning)
            yield break;
        if (wanted is { } kind)
        {
            TabGroup.Setup(Array.IndexOf(tabs, kind));
            wanted = null;
            yield break;
        }
        // Opens where something waits, else where there is something to do.
        var tab = Math.Max(0, Array.FindIndex(tabs, static tab => Complete(Of(tab)).Any()));
        TabGroup.Setup(tab == 0 && !Of(MissionType.Beginner).Any() ? 1 : tab);
    }

    protected override void Show() => Show(isNew: true);

    public override void DoneStart()
    {
        base.DoneStart();
        if (UserData.Tutorial.isEndFirstTutorial && !UserData.Tutorial.isStepClear(Step.FLARION_POINT))
            Run(Lesson());
    }

    /// <summary>What missions are good for, told with the first one that the player has done.</summary>
    private IEnumerator Lesson()
    {
        if (list.Model.Shown is not [MissionInfoData { is_complete: true } first, ..])
            yield break;
        yield return TutorialFunction.PlayNavi(7300, PositionType.Down);
        yield return TutorialFunction.PlayNaviAndMask(
            7301,
            () => ((RowCell)list.CellOf(first)).action.Owner.Rect,
            PositionType.Down,
            () => isCollecting
        );
        yield return Engine.Wait.Until(() => !isCollecting);
        yield return TutorialFunction.OpenTutorialDialogOnce(Step.FLARION_POINT, TutorialFunction.eTutorialCategory.MissionAndZLevel);
        yield return TutorialFunction.PlayNavi(7302, PositionType.Center);
    }

    private static IEnumerable<MissionInfoData> Of(MissionType type) =>
        Missions.MissionInfoList.Where(mission =>
            mission.mission_type == type || type == MissionType.Daily && mission.mission_type == MissionType.Normal
        );

    private static IEnumerable<MissionInfoData> Complete(IEnumerable<MissionInfoData> missions) =>
        missions.Where(static mission => mission.is_complete);

    private void Show(bool isNew)
    {
        for (var i = 0; i < tabs.Length; i++)
            tabBadge[i].SetNumber(Complete(Of(tabs[i])).Count());
        continuousRewardGetButon.Owner.Active = Complete(Of(Tab)).Any();
        IReadOnlyList<object> things =
            IsChoice ? [.. Voyage.Choices]
            : Tab == MissionType.Event
                ? [.. Of(Tab).GroupBy(static mission => mission.Mission.mission_set_id).SelectMany(static set => set)]
            : [.. Of(Tab)];
        Count = IsChoice ? Words.Of(World, Texts.Mis.ChooseVoyage) : "";
        strip.Show(IsUnderWay ? RewardTrack.Voyage(World) : RewardTrack.SkyLevel(World));
        Arrange();
        if (isNew)
            list.Show(things, Words.Of(World, Kind.MIS, Tab == MissionType.MissionPlan ? 5020 : 11));
        else
            list.Update(things);
    }

    private void Fill(object thing, RowCell row)
    {
        if (thing is missionplan_master.Data plan)
        {
            MissionPlanSelectDialog.ShowPlan(row, plan);
            row.Action(Words.Of(World, Texts.Hom.Choose));
            return;
        }
        var mission = (MissionInfoData)thing;
        var done = Math.Min(mission.Current, mission.Need);
        row.Show(
                Words.Of(World, Kind.MISSION_DETAIL, mission.Mission.mission_detail_id),
                About(mission),
                look: mission.IsLocked ? Surfaces.Cell.Locked : Surfaces.Cell.Normal
            )
            .Action(
                Words.Of(
                    World,
                    mission.IsLocked ? Texts.Mis.Open
                        : mission.is_complete ? Texts.Com.Collect
                        : Texts.Hom.Go
                )
            );
        if (!mission.IsLocked)
            row.Share((float)done / mission.Need).Note($"{done}/{mission.Need}");
        if (mission.Rewards.Count > 0)
            row.Picture(icon => icon.ShowItem(mission.Rewards[0]));
    }

    /// <summary>To which event it belongs, and how long it lasts.</summary>
    private string About(MissionInfoData mission)
    {
        string[] facts =
        [
            mission.mission_type == MissionType.Event ? Words.Of(World, Kind.MISSION_SET_NAME, mission.Mission.mission_set_id) : "",
            TimeLeft(mission),
        ];
        return string.Join("  ", facts.Where(static fact => fact != ""));
    }

    /// <summary>Only said while the player should hurry.</summary>
    private string TimeLeft(MissionInfoData mission)
    {
        const int LongTime = 7;
        var rest = TimeSpan.FromMilliseconds(mission.mission_end_time - TimeFunction.NowUnixTime);
        return mission.is_complete || rest <= TimeSpan.Zero || rest.TotalDays > LongTime ? ""
            : rest.TotalDays >= 1 ? Words.Of(World, Kind.HOM, 8521, (int)rest.TotalDays)
            : Words.Of(World, Kind.HOM, 8518, Math.Max(1, (int)rest.TotalHours));
    }

    /// <summary>The row's button does the one thing that can be done about it now.</summary>
    private IEnumerator Act(object thing) =>
        thing switch
        {
            missionplan_master.Data plan => Choose(plan),
            MissionInfoData { IsLocked: true } mission => Unlock(mission.Mission.mission_set_id),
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
        var isChosen = false;
        yield return Root.Ask<MissionDetailDialog>(dialog => dialog.Setting(mission), dialog => isChosen = dialog.IsChosen);
        if (isChosen)
            yield return Act(mission);
    }

    private void ShowTrack()
    {
        if (IsUnderWay)
            Root.Open<MissionPlanRewardConfirmationDialog>(dialog => dialog.Setting(RewardTrack.Voyage(World)));
        else
            Root.Open<MissionFlarionRewardListDialog>(dialog => dialog.Setting(RewardTrack.SkyLevel(World)));
    }

    /// <summary>Some missions open for a price.</summary>
    private IEnumerator Unlock(int set)
    {
        if (DataBaseRoot.Original.mission_set_unlock_master.data.Find(row => row.mission_set_id == set) is not { } opening)
            yield break;
        var rewards = Missions
            .MissionInfoList.Where(mission => mission.Mission.mission_set_id == set)
            .SelectMany(static mission => mission.Rewards)
            .Select(static item => new ItemParamData(item.ItemType, item.ItemId, item.Count))
            .ToList();
        ItemParamFunction.SummarizeSameItem(rewards);
        var (price, isWilling, isOpen) = (
            new ItemParamData((ItemCategory.Type)opening.unlock_item_type, opening.unlock_item_id, opening.unlock_item_num),
            false,
            false
        );
        var question = Words.Of(World, Texts.Mis.OpenFor, Words.Of(World, Kind.MISSION_SET_NAME, set));
        yield return Root.Ask<MissionItemConfirmationDialog>(
            dialog => dialog.Setup(question, rewards, price),
            dialog => isWilling = dialog.IsYes
        );
        if (!isWilling)
            yield break;
        // Who has too little is helped as everywhere.
        if (UserDataRoot.Instance.ItemParameter.GetItemNum(price.ItemType, price.ItemId) < price.Count)
        {
            var spend = Root.Spend(question, price);
            yield return spend;
            if (!spend.IsYes)
                yield break;
        }
        yield return Missions.UnlockMissionSet(opening.mission_set_unlock_id, () => isOpen = true);
        if (isOpen)
            yield return Root.Open<MissionLimitedUnlockDialog>();
        Show(isNew: false);
    }

    private IEnumerator Collect(IReadOnlyList<MissionInfoData> missions)
    {
        if (missions.Count == 0 || isCollecting)
            yield break;
        isCollecting = true;
        try
        {
            yield return CollectNow(missions);
        }
        finally
        {
            isCollecting = false;
        }
    }

    private IEnumerator CollectNow(IReadOnlyList<MissionInfoData> missions)
    {
        var (level, isGiven, isTankFull, tank) = (Missions.ZLevel, false, false, UserData.common.stamina.tankValue);
        var miles = IsUnderWay ? RewardTrack.Voyage(World).Reached : 0;
        yield return Missions.MissionRewardRequest(missions, answer => (isGiven, isTankFull) = (true, answer.EnergyPresentFlg != 0));
        if (!isGiven)
            yield break;
        Show(isNew: false);
        yield return Root.ItemGetProc(
            ItemParameter.TAG_MISSION_REWARD,
            missions is [var only]
                ? Words.Of(World, Texts.Mis.MissionDone, Words.Of(World, Kind.MISSION_DETAIL, only.Mission.mission_detail_id))
                : Words.Of(World, Texts.Mis.MissionsDone, missions.Count)
        );
        if (Missions.ZLevel > level)
            yield return TellLevel(level, UserData.common.stamina.tankValue - tank);
        if (isTankFull)
            yield return Root.Notice(Words.Of(World, Texts.Com.RestWaitsInGifts));
        if (UserData.MissionPlan.planStatus >= Plan.SELECT)
            yield return Voyage.TellGifts(Root, miles);
        yield return ClientRequest.Instance.GetNotificationStatus();
        yield return Missions.UpdateMissionData();
        Show(isNew: false);
    }

    private IEnumerator TellLevel(int before, int energy)
    {
        var gifts =
            UserDataRoot
                .Instance.ItemParameter.GetItemInsAdd(ItemParameter.TAG_MISSION_SP_REWARD)
                ?.addItemList.Select(static item => new ItemParamData(item.category, item.itemId, item.addItemNum))
                .ToList()
            ?? [];
        ItemParamFunction.SummarizeSameItem(gifts);
        yield return Root.Ask<MissionFlarionLevelUpDialog>(dialog => dialog.Setting(gifts, before, Missions.ZLevel, energy));
        yield return Root.ItemGetProc(ItemParameter.TAG_MISSION_SP_REWARD, isShown: true);
    }

    private IEnumerator Choose(missionplan_master.Data plan)
    {
        yield return Root.Ask<MissionPlanSelectDialog>(dialog => dialog.Setting(plan));
        Show();
    }
}
