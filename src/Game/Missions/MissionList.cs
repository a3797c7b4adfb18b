using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Data.Characters;
using Vortan.Data.Save;
using Vortan.Game.Items;
using Vortan.Game.Moments;
using Vortan.Game.Tutorial;
using Vortan.Net;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Missions;

/// <summary>The player's missions by kind, and his sky level, which rises with them. A voyage has a level of its own.</summary>
public sealed class MissionList(PageFrame frame) : MenuPage(frame), IBannerTarget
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

    private const int NoGroup = -1,
        FirstReward = 7300,
        SkyLevel = 7301,
        Tank = 7302,
        VoyagePage = 8726;

    private (MissionType Kind, int Group)? wanted;

    /// <summary>The event for whose missions alone the player has come.</summary>
    private int cameFor = NoGroup;
    private bool isCollecting;
    private List<MissionGainInfo> gains = [];

    /// <summary>The event whose missions are open.</summary>
    private int mGroupIndex = NoGroup;

    public required TabButtonGroup TabGroup { get; init; }
    public required Badge[] tabBadge { get; init; }

    /// <summary>Missions, or the voyages of which one can be chosen.</summary>
    public required ThingList<object> list { get; init; }

    /// <summary>The events, each with missions of its own.</summary>
    public required ThingList<MissionGroup> TypeScrollList { get; init; }
    public required UIMissionDoneView doneView { get; init; }
    public required ButtonExpansion continuousRewardGetButon { get; init; }
    public required LevelStrip strip { get; init; }

    /// <summary>In place of the level, while an event's missions are open.</summary>
    public required ArtView EventImage { get; init; }

    private static MissionManager Missions => MissionManager.Instance;
    private static UserData UserData => UserDataRoot.Instance.UserData;
    private MissionType Tab => tabs[Math.Max(0, TabGroup.currentIndex)];
    private bool IsChoice => Tab == MissionType.MissionPlan && Voyage.IsChoiceDue;
    private bool IsGroupList => Tab == MissionType.Event && mGroupIndex == NoGroup;
    private bool IsUnderWay => Tab == MissionType.MissionPlan && UserData.MissionPlan.planStatus >= Plan.SELECT;

    [Screen("MissionList", Pool = true, Header = Header.Type.StaminaStone)]
    private static SceneObject View(UiKit ui)
    {
        MissionList screen = null!;
        var strip = LevelStrip.Make(ui, 1024);
        strip.button.onClick += () => screen.ShowTrack();
        var picture = ui.Art(1024, 180, 40);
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
        var events = ui.Things<MissionGroup>(
            () => MissionListTypeItem.Build(ui, i => screen.TypeScrollList[i]),
            group => screen.OnTypeButtonPressed(group)
        );
        var done = UIMissionDoneView.Make(ui);
        var all = ui.Button(Texts.Prb.CollectAll, width: 620, height: 112, icon: "gift");
        return ui.Page(
            Texts.Mis.Missions,
            frame =>
                screen = new MissionList(frame)
                {
                    TabGroup = group,
                    tabBadge = badges,
                    list = list,
                    TypeScrollList = events,
                    doneView = done,
                    continuousRewardGetButon = all,
                    strip = strip,
                    EventImage = picture,
                },
            group,
            strip,
            picture,
            events,
            done,
            list,
            all
        );
    }

    /// <summary>Opens one kind of missions, in place of those that wait for the player.</summary>
    /// <param name="group">An event whose missions are to be open.</param>
    public void Setting(MissionType kind, int group = NoGroup) => wanted = (kind, group);

    /// <summary>A banner names the tab by its number.</summary>
    public void Setting(string[] place)
    {
        if (place is [var tab, ..] && Enum.TryParse<MissionType>(tab, out var kind))
            Setting(kind);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        TabGroup.SetOnTabChangeEvent(_ =>
        {
            mGroupIndex = NoGroup;
            Show();
        });
        continuousRewardGetButon.onClick += () => Run(Collect([.. Waiting]));
    }

    protected override IEnumerator Load()
    {
        yield return Refresh();
        if (Root.IsReturning)
            yield break;
        mGroupIndex = NoGroup;
        if (wanted is var (kind, group))
        {
            TabGroup.Setup(Array.IndexOf(tabs, kind));
            (mGroupIndex, wanted) = (cameFor = Missions.HasGroup(group) ? group : NoGroup, null);
            yield break;
        }
        cameFor = NoGroup;
        // Opens where something waits, else where there is something to do.
        TabGroup.Setup(Of(MissionType.Beginner).Any() ? 0 : 1);
        TurnToRewards();
    }

    /// <summary>Whoever has taken everything here finds the rest under his finger.</summary>
    private void TurnToRewards()
    {
        if (Complete(Shown).Any() || Array.FindIndex(tabs, static tab => Complete(Of(tab)).Any()) is not (>= 0 and var waiting))
            return;
        mGroupIndex = NoGroup;
        TabGroup.Setup(waiting);
    }

    private IEnumerator Refresh()
    {
        yield return Missions.UpdateMissionData();
        yield return Missions.GetMissionGainInfoRequest(found => gains = found);
        yield return ClientRequest.Instance.GetMissionPlanStatus();
    }

    protected override void Show() => Show(isNew: true);

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // Gifts of the voyage that never arrived, because the game ended on the way.
            if (UserData.MissionPlan is { missionPlanRewardFlg: true, planStatus: >= Plan.SELECT })
                yield return Voyage.TellGifts(Root, RewardTrack.Voyage(World).Reached);
            if (UserData.MissionPlan is { planStatus: Plan.UNSELECT, currentMissionEndDate: > 0 })
                yield return TellEnd();
            else if (IsUnderWay && UserDataRoot.Instance.localSaveData.toldTips.Count(VoyagePage, most: 1))
                yield return TutorialFunction.PlayNaviAndMask(VoyagePage, PositionType.Center, () => strip.Owner.Rect);
            else if (!UserData.Tutorial.isStepClear(Step.FLARION_POINT) && !Tips.IsTold(SkyLevel) && Waiting.Any())
                yield return TutorialFunction.PlayNaviAndMask(FirstReward, PositionType.Center, () => continuousRewardGetButon.Owner.Rect);
        }
    }

    /// <summary>After his first voyage the player hears where its rewards are, and that there are others.</summary>
    private static IEnumerator TellEnd() => TutorialFunction.TellOnce(Step.MISSION_PLAN_AFTER, 8725, PositionType.Center);

    private static LocalSaveData.ToldTips Tips => UserDataRoot.Instance.localSaveData.toldTips;

    /// <summary>What rewards set going: the level above the missions, and the tank, once there is something in it.</summary>
    private IEnumerator TellOfLevel()
    {
        if (UserData.Tutorial.isStepClear(Step.FLARION_POINT) || IsUnderWay || !strip.Owner.Active)
            yield break;
        // One thing at a time: the next rewards tell of the tank. It comes when he may be touching already, so nothing is covered.
        if (Tips.Count(SkyLevel, most: 1))
        {
            yield return TutorialFunction.PlayNaviAndMask(SkyLevel, PositionType.Center, () => strip.reward.Owner.Rect);
            yield break;
        }
        // Whoever has touched a reward reads about that first, and what is pointed at has to be seen.
        while (Root.currentScene != this && Root.activeScene == this)
            yield return null;
        var tank = General.UIHeader.lifeView.tankBarText.Owner.Rect;
        if (Root.activeScene != this || Root.isChange || !UIMenuMask.IsSeen(tank))
            yield break;
        yield return TutorialFunction.PlayNaviAndMask(Tank, PositionType.Center, () => tank);
        yield return Root.UpdateTutorialStepProc(Step.FLARION_POINT);
    }

    private static IEnumerable<MissionInfoData> Of(MissionType type) =>
        Missions.MissionInfoList.Where(mission =>
            mission.mission_type == type || type == MissionType.Daily && mission.mission_type == MissionType.Normal
        );

    private static IEnumerable<MissionInfoData> Complete(IEnumerable<MissionInfoData> missions) =>
        missions.Where(static mission => mission.is_complete);

    /// <summary>All that can be collected now, on whatever tab: one press takes it, and all levels that it brings are one piece of news.</summary>
    private static IEnumerable<MissionInfoData> Waiting =>
        tabs.SelectMany(Of).Where(static mission => mission is { is_complete: true, IsLocked: false });

    private RewardTrack Track => IsUnderWay ? RewardTrack.Voyage(World) : RewardTrack.SkyLevel(World);

    private void Show(bool isNew)
    {
        strip.Show(Track);
        ShowList(isNew);
    }

    private void ShowList(bool isNew)
    {
        for (var i = 0; i < tabs.Length; i++)
            tabBadge[i].SetNumber(Complete(Of(tabs[i])).Count());
        // The last mission of an event takes the event off the list.
        if (mGroupIndex != NoGroup && !Shown.Any())
            mGroupIndex = NoGroup;
        IReadOnlyList<object> things = IsChoice ? [.. Voyage.Choices] : [.. Possible];
        var isDone = things.Count == 0 && Tab != MissionType.MissionPlan;
        (doneView.Owner.Active, list.Owner.Active, TypeScrollList.Owner.Active) = (isDone, !isDone && !IsGroupList, !isDone && IsGroupList);
        continuousRewardGetButon.Owner.Active = Waiting.Any();
        Count =
            IsChoice ? Words.Of(World, Texts.Mis.ChooseVoyage)
            : mGroupIndex != NoGroup ? Words.Of(World, Kind.MISSION_CATEGORY_NAME, Shown.First().Mission.category_name)
            : "";
        (EventImage.Owner.Active, strip.Owner.Active) = (mGroupIndex != NoGroup, mGroupIndex == NoGroup);
        if (mGroupIndex != NoGroup)
            EventImage.Show(MissionHolder.GetBannerData(mGroupIndex));
        Arrange();
        if (isDone)
            doneView.Setting(
                Tab == MissionType.Daily ? UIMissionDoneView.eViewType.Daily : UIMissionDoneView.eViewType.Other,
                Tab switch
                {
                    MissionType.Daily => Texts.Mis.MoreTomorrow,
                    MissionType.Weekly => Texts.Mis.MoreNextWeek,
                    _ => Texts.Mis.AllDoneHere,
                }
            );
        else if (IsGroupList)
            TypeScrollList.Show(MissionGroup.Of(Possible, gains));
        else if (isNew)
            list.Show(things, NothingHere);
        else
            list.Update(things);
    }

    /// <summary>Why the page of the voyage is empty. Other tabs have somebody who says so.</summary>
    private string NothingHere =>
        UserData.MissionPlan.planStatus switch
        {
            Plan.LOCK => FirstTutorial.OpensWhen(Root, Words.Of(World, Texts.Mis.Voyage)),
            Plan.UNSELECT => Words.Of(World, Voyage.IsChoiceDue ? Texts.Mis.NoVoyageNow : Texts.Mis.VoyageLater),
            _ => Words.Of(World, Texts.Mis.VoyageDone),
        };

    /// <summary>The missions of the tab, or of the event that is open.</summary>
    private IEnumerable<MissionInfoData> Shown =>
        Of(Tab).Where(mission => mGroupIndex == NoGroup || mission.Mission.banner_id == mGroupIndex);

    /// <summary>What leads to a place that is still shut comes with the place. Where nothing else is left, it says what opens it.</summary>
    private IEnumerable<MissionInfoData> Possible =>
        Shown.Where(mission => !IsShut(mission)).ToArray() is { Length: > 0 } possible ? possible : Shown;

    private void OnTypeButtonPressed(MissionGroup group)
    {
        mGroupIndex = group.Id;
        Show();
    }

    /// <summary>From an event's missions to the events, and from there to where the player came from. Whoever came for them alone goes back at once.</summary>
    protected override void GoBack()
    {
        if (mGroupIndex == cameFor || mGroupIndex == NoGroup)
        {
            base.GoBack();
            return;
        }
        mGroupIndex = NoGroup;
        Show();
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
                MissionFunction.GetMissionDetail(World, mission.Mission),
                IsWaiting(mission) ? ConditionOf(mission)
                    : TimeLeft(mission) is { Length: > 0 } rest ? rest
                    : TitleFor(mission),
                look: mission.IsLocked || IsShut(mission) ? Surfaces.Cell.Locked : Surfaces.Cell.Normal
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

    /// <summary>The picture of a title does not say which one it is.</summary>
    private static string TitleFor(MissionInfoData mission) =>
        mission.Rewards is [{ ItemType: ItemCategory.Type.TITLE, ItemId: var title }, ..]
            ? UserDataRoot.Instance.ItemParameter.GetItemName(ItemCategory.Type.TITLE, title)
            : "";

    private bool IsShut(MissionInfoData mission) => !mission.is_complete && Root.IsShut(mission.Mission);

    /// <summary>Only said while the player should hurry.</summary>
    private string TimeLeft(MissionInfoData mission)
    {
        const int LongTime = 7;
        var rest = TimeSpan.FromMilliseconds(mission.mission_end_time - TimeFunction.NowUnixTime);
        return mission.is_complete || rest <= TimeSpan.Zero || rest.TotalDays > LongTime ? ""
            : rest.TotalDays >= 1 ? Words.Of(World, Kind.HOM, 8521, (int)rest.TotalDays)
            : Words.Of(World, Kind.HOM, 8518, Math.Max(1, (int)rest.TotalHours));
    }

    private static bool IsWaiting(MissionInfoData mission) => mission is { IsLocked: true, unlockStatus: TypeInfoUnlockStatus.Locked };

    /// <summary>What has to happen before the set can be opened.</summary>
    private string ConditionOf(MissionInfoData mission)
    {
        const int Fighter = 0,
            Thing = 1;
        if (DataBaseRoot.Original.mission_open_trigger.data.Find(row => row.banner_id == mission.Mission.banner_id) is not { } trigger)
            return "";
        var first = trigger.condition_param1;
        return trigger.condition_id switch
        {
            Fighter => Words.Of(
                World,
                Kind.MIS,
                17,
                Words.Of(World, Kind.CHARACTER_NAME, first),
                OriginalMasterCharacter.Get_property_master(first)?.character_card_number ?? ""
            ),
            Thing => Words.Of(
                World,
                Kind.MIS,
                21,
                UserDataRoot.Instance.ItemParameter.GetItemName((ItemCategory.Type)first, trigger.condition_param2),
                trigger.condition_param3
            ),
            _ => Words.Of(
                World,
                Kind.MIS,
                25,
                StoryFunction.Mine.GetNumber(first) is { } number ? StoryFunction.Mine.GetStoryTitle(number) : ""
            ),
        };
    }

    /// <summary>The row's button does the one thing that can be done about it now.</summary>
    private IEnumerator Act(object thing) =>
        thing switch
        {
            missionplan_master.Data plan => Choose(plan),
            MissionInfoData mission when IsWaiting(mission) => Root.Notice(ConditionOf(mission)),
            MissionInfoData { IsLocked: true } mission => Unlock(mission.Mission.mission_set_id),
            MissionInfoData { is_complete: true } mission => Collect([mission]),
            _ => Root.MissionJump(((MissionInfoData)thing).Mission),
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
        {
            yield return Refresh();
            Show();
            yield break;
        }
        ShowList(isNew: false);
        // The first new level is celebrated, and each tenth. All others come often.
        var isGreat = Missions.ZLevel > level && (level == 1 || Missions.ZLevel / 10 > level / 10);
        if (isGreat)
            GreatMoment.Prepare(World, MomentPlace.Islands);
        yield return Root.ItemGetProc(
            ItemParameter.TAG_MISSION_REWARD,
            missions is [var only]
                ? Words.Of(World, Texts.Mis.MissionDone, MissionFunction.GetMissionDetail(World, only.Mission))
                : Words.Of(World, Texts.Mis.MissionsDone, missions.Count)
        );
        if (isGreat)
        {
            // Whoever has celebrated it finds it on the page.
            strip.Show(Track);
            yield return TellLevel(UserData.common.stamina.tankValue - tank);
        }
        else if (Missions.ZLevel > level)
            yield return Root.ItemGetProc(
                ItemParameter.TAG_MISSION_SP_REWARD,
                Words.Of(World, Texts.Mis.SkyLevelN, Math.Max(1, Missions.ZLevel))
            );
        var rise = Run(strip.Rise(Track));
        if (isTankFull)
            yield return Root.Notice(Words.Of(World, Texts.Com.RestWaitsInGifts));
        if (UserData.MissionPlan.planStatus >= Plan.SELECT)
            yield return Voyage.TellGifts(Root, miles);
        yield return ClientRequest.Instance.GetNotificationStatus();
        yield return Refresh();
        yield return rise;
        if (missions.Any(static mission => mission.mission_type == MissionType.Beginner) && !Of(MissionType.Beginner).Any())
            yield return Congratulate();
        else
            TurnToRewards();
        Show(isNew: false);
        yield return TellOfLevel();
    }

    /// <summary>The first flight is over. From now on there is something to do every day.</summary>
    private IEnumerator Congratulate()
    {
        yield return Root.Open<GreatMoment>(moment => moment.Setting(Words.Of(World, Kind.MIS, 401), Words.Of(World, Kind.MIS, 402)));
        TabGroup.Setup(Array.IndexOf(tabs, MissionType.Daily));
    }

    private IEnumerator TellLevel(int energy)
    {
        var gifts =
            UserDataRoot
                .Instance.ItemParameter.GetItemInsAdd(ItemParameter.TAG_MISSION_SP_REWARD)
                ?.addItemList.Select(static item => new ItemParamData(item.category, item.itemId, item.addItemNum))
                .ToList()
            ?? [];
        ItemParamFunction.SummarizeSameItem(gifts);
        yield return Root.Open<MissionFlarionLevelUpDialog>(moment => moment.Setting(gifts, Missions.ZLevel, energy));
        yield return Root.ItemGetProc(ItemParameter.TAG_MISSION_SP_REWARD, isShown: true);
    }

    private IEnumerator Choose(missionplan_master.Data plan)
    {
        yield return Root.Ask<MissionPlanSelectDialog>(dialog => dialog.Setting(plan));
        Show();
    }
}
