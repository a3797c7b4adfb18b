/*
 * Shows the player's missions by tab, and lets them be collected, opened for a price or followed
 * to their place. Load fetches the data and picks the tab and event; Show then redraws the page
 * from MissionManager's list and two pieces of state, the current tab and mGroupIndex. Tapping an
 * event, collecting and paying change that state or the data first and call Show afterwards, so
 * nothing on the page is patched by hand. Work that waits for the server or a dialog runs as a
 * coroutine, and values needed for a comparison are taken before the request.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Data.Characters;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Tutorial;
using Plan = Vortan.Data.Player.UserData.MissionPlanData.ePlanStatus;
using UNLOCK_CONDITION = Vortan.Data.Player.UserData.TutorialData.UNLOCK_CONDITION;

namespace Vortan.Game.Missions;

/// <summary>
/// The player's missions by kind, and the level that rises with them. A plan has a level of its own. Beginners' missions are shown alone while
/// there are any.
/// </summary>
public sealed partial class MissionList(PageFrame frame) : MenuPage(frame), IBannerTarget
{
    /// <summary>In the order of the tabs.</summary>
    private static readonly MissionType[] tabs =
    [
        MissionType.Daily,
        MissionType.Event,
        MissionType.Normal,
        MissionType.Weekly,
        MissionType.MissionPlan,
    ];

    /// <summary>
    /// NoGroup stands for "no event" in both mGroupIndex and cameFor, so comparing the two also
    /// works when neither names one. LevelsAhead limits how many coming steps ShowTrack lists.
    /// </summary>
    private const int NoGroup = -1,
        LevelsAhead = 5,
        BeginnersDoneVoice = 200;

    /// <summary>
    /// A request left by one of the setting methods for the next Load, which uses it once and
    /// clears it. IsAlone makes Load fill cameFor, which hides the tabs.
    /// </summary>
    private (MissionType Kind, int Group, bool IsAlone)? wanted;

    /// <summary>The page was opened for this event alone: there are no tabs, and going back from it leaves the page.</summary>
    private int cameFor = NoGroup;

    /// <summary>Since the page was opened.</summary>
    private bool isCollecting,
        hasCollected,
        hasFinishedBeginners;
    /// <summary>
    /// Replaced as a whole by Refresh. MissionGroup.Of reads from it how much of each event's
    /// prizes has been collected and how much is still to come.
    /// </summary>
    private List<MissionGainInfo> gains = [];

    /// <summary>The event whose missions are open.</summary>
    private int mGroupIndex = NoGroup;

    public required TabButtonGroup TabGroup { get; init; }
    /// <summary>
    /// One for each tab button, in the same order as tabs, since Show uses one index for both.
    /// </summary>
    public required Badge[] tabBadge { get; init; }

    public required ThingList<MissionInfoData> list { get; init; }

    /// <summary>The events, each with missions of its own.</summary>
    public required ThingList<MissionGroup> TypeScrollList { get; init; }
    public required UIMissionDoneView doneView { get; init; }
    public required ButtonExpansion continuousRewardGetButon { get; init; }

    /// <summary>In place of the rewards, while the shown missions have to be paid for.</summary>
    public required MissionSetUnlockButton MissionSetUnlockButton { get; init; }
    public required SceneObject StoneConditionObject { get; init; }
    public required Text StoneConditionText { get; init; }

    /// <summary>The fighter or thing that the condition is about.</summary>
    public required FrameIcon StoneConditionIcon { get; init; }
    public required LevelStrip strip { get; init; }

    /// <summary>While an event's missions are open.</summary>
    public required ArtView EventImage { get; init; }

    private static MissionManager Missions => MissionManager.Instance;
    /// <summary>
    /// Worked out from the mission list at each call, so the page leaves the beginners' view by
    /// itself once a refresh brings no more of their missions.
    /// </summary>
    private static bool IsBeginner => Of(MissionType.Beginner).Any();
    /// <summary>
    /// Beginners' missions override whatever tab is selected. A negative index counts as the first
    /// tab, Daily.
    /// </summary>
    private MissionType Tab => IsBeginner ? MissionType.Beginner : tabs[Math.Max(0, TabGroup.currentIndex)];
    private bool IsGroupList => Tab == MissionType.Event && mGroupIndex == NoGroup;
    /// <summary>
    /// Relies on the order of the plan's states: SELECT and whatever ranks above it count as under
    /// way.
    /// </summary>
    private bool IsUnderWay => Tab == MissionType.MissionPlan && Player.MissionPlan.planStatus >= Plan.SELECT;

    [Screen("MissionList", Pool = true, Header = Header.Type.StaminaStone)]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks below capture this variable before the page exists. It is set when ui.Page
        // calls the factory, so none of them may run earlier.
        MissionList screen = null!;
        var strip = LevelStrip.Make(ui, 1024);
        strip.button.onClick += () => screen.ShowTrack();
        var picture = ui.Art(1024, 180, 40);
        // The captions must keep the order of tabs, because the index of the selected button is
        // looked up there: the third caption, for instance, belongs to MissionType.Normal.
        var group = ui.TabGroup(
            1024,
            76,
            Texts.MissionSetName.Daily,
            Texts.Mis.Event,
            Texts.Mis.Missions,
            Texts.MissionSetName.Weekly,
            Texts.Mis.Voyage
        );
        var badges = group
            .tabButtons.Select(tab =>
            {
                var badge = UiKit.At(ui.Badge("0", 40), 1, 1, -18, -4).Owner;
                badge.SetParent(tab.Owner);
                return badge.Add(new Badge { numberText = badge.GetInChildren<Text>()! });
            })
            .ToArray();
        var list = ui.Rows<MissionInfoData>(
            Fill,
            mission => screen.Run(screen.Look(mission)),
            mission => screen.Run(screen.Act(mission)),
            height: 178
        );
        var events = ui.Things<MissionGroup>(
            () => MissionListTypeItem.Build(ui, i => screen.TypeScrollList[i]),
            group => screen.Run(screen.Change(group.Id, isBack: false))
        );
        var done = UIMissionDoneView.Make(ui);
        var all = ui.Button(Texts.Prb.CollectAll, width: 620, height: 112, icon: "gift");
        var (condition, unlock) = (ui.Label("", Style.Body, Tint.Mist, 880, Align.Center), MissionSetUnlockButton.Make(ui));
        var conditionIcon = ui.FrameIcon(100);
        var conditionRow = ui.Row(20, conditionIcon, condition);
        condition.Overflow = Overflow.Fit;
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
                    MissionSetUnlockButton = unlock,
                    StoneConditionObject = conditionRow,
                    StoneConditionText = condition,
                    StoneConditionIcon = conditionIcon,
                    strip = strip,
                    EventImage = picture,
                },
            group,
            strip,
            picture,
            events,
            done,
            list,
            all,
            conditionRow,
            unlock
        );
    }

    /// <summary>Opens one kind of missions, in place of those that wait for the player.</summary>
    /// <param name="group">An event whose missions are to be open.</param>
    public void Setting(MissionType kind, int group = NoGroup)
    {
        // Naming an event also makes the page stand alone. Without one, IsAlone is false and the
        // tabs stay.
        wanted = (kind, group, IsAlone: group != NoGroup);
        ReturnToOpener();
    }

    /// <summary>Opens an event's missions among all others: back leads to the list of events.</summary>
    public void SettingInvitation(int group) => wanted = (MissionType.Event, group, IsAlone: false);

    /// <summary>A banner names the tab by its number.</summary>
    public void Setting(string[] place)
    {
        // TryParse takes names as well as numbers, and also numbers that the enum lacks. Such a
        // kind has no tab, so Load gets -1 from its search and falls back to the first one. Text
        // that cannot be parsed, or an empty array, leaves the page's request as it was.
        if (place is [var tab, ..] && Enum.TryParse<MissionType>(tab, out var kind))
            Setting(kind);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // A change of tab closes the open event; otherwise coming back to the event tab would show
        // that event's missions instead of the list.
        TabGroup.SetOnTabChangeEvent(_ =>
        {
            mGroupIndex = NoGroup;
            Show();
        });
        // Waiting is evaluated anew each time it is read. The copy fixes what is being collected
        // before the requests change the mission list.
        continuousRewardGetButon.onClick += () => Run(Collect([.. Waiting]));
        MissionSetUnlockButton.button.onClick += () => Run(UnlockMissionSetFlow());
    }

    /// <summary>
    /// Fetches before it chooses, since the choice depends on which missions and events exist. The
    /// two flags start afresh at each load, even when the player is only returning.
    /// </summary>
    protected override IEnumerator Load()
    {
        hasCollected = hasFinishedBeginners = false;
        yield return Refresh();
        // On the way back from another screen, the tab, the open event and cameFor stay as they
        // were.
        if (Root.IsReturning)
            yield break;
        mGroupIndex = NoGroup;
        cameFor = NoGroup;
        if (wanted is var (kind, group, isAlone))
        {
            // A kind without a tab, such as Beginner, gives -1 and becomes 0. The event is set
            // after the tab because the tab's change handler would clear it, and only if it still
            // has missions according to HasGroup.
            TabGroup.Setup(Math.Max(0, Array.IndexOf(tabs, kind)));
            (mGroupIndex, wanted) = (Missions.HasGroup(group) ? group : NoGroup, null);
            // Copied after the check above: if the event is gone, both are NoGroup, and the page
            // behaves like one opened with tabs.
            if (isAlone)
                cameFor = mGroupIndex;
            yield break;
        }
        // With no daily missions left, the page starts on events instead of an empty tab.
        TabGroup.Setup(Array.IndexOf(tabs, Of(MissionType.Daily).Any() ? MissionType.Daily : MissionType.Event));
    }

    /// <summary>
    /// Show draws from the missions, the gains and the plan's state together, so callers wait for
    /// all three requests before they redraw.
    /// </summary>
    private IEnumerator Refresh()
    {
        yield return Missions.UpdateMissionData();
        yield return Missions.GetMissionGainInfoRequest(found => gains = found);
        yield return Server.GetMissionPlanStatus();
    }

    /// <summary>
    /// Draws the list as a new one. Calls with isNew false update the rows in place, for when the
    /// same list stays open after collecting or paying.
    /// </summary>
    protected override void Show() => Show(isNew: true);

    /// <summary>The player has bought the premium course.</summary>
    internal void ShowPlan() => strip.Show(Track);

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // A plan is chosen at home.
            if (Voyage.IsChoiceDue)
            {
                // A due choice ends the visit: after the notice the player is sent home, and
                // waiting gifts are not told here.
                yield return Root.Notice(Texts.Mis.ChooseVoyageFirst);
                Root.GoHome();
                yield break;
            }
            yield return Voyage.TellWaitingGifts(Root);
        }
    }

    /// <summary>
    /// Evaluated lazily against the manager's current list. Copy the result before waiting for a
    /// request if it has to stay the same.
    /// </summary>
    private static IEnumerable<MissionInfoData> Of(MissionType type) =>
        Missions.MissionInfoList.Where(mission => mission.mission_type == type);

    private static IEnumerable<MissionInfoData> Complete(IEnumerable<MissionInfoData> missions) =>
        missions.Where(static mission => mission.is_complete);

    /// <summary>What "Collect all" takes: nothing among the events, nor while the shown missions are locked.</summary>
    private IEnumerable<MissionInfoData> Waiting => IsGroupList || Shown.Any(static mission => mission.IsLocked) ? [] : Complete(Shown);

    /// <summary>
    /// The voyage's track appears only on its own tab and with a plan chosen; otherwise the strip
    /// shows the player's level.
    /// </summary>
    private RewardTrack Track => IsUnderWay ? RewardTrack.Voyage(World) : RewardTrack.SkyLevel(World);

    /// <summary>
    /// Redraws the whole page from the current state. Visibility comes first, then exactly one of
    /// the done view, the events or the mission list is filled.
    /// </summary>
    private void Show(bool isNew)
    {
        strip.Show(Track);
        // Counts the whole kind, not just what is shown: the event tab's number covers complete
        // missions of its other events, too, while one event is open.
        for (var i = 0; i < tabs.Length; i++)
            tabBadge[i].SetNumber(Complete(Of(tabs[i])).Count());
        MissionInfoData[] things = [.. Shown];
        // An empty plan tab does not count as done. It keeps its list, which then explains through
        // NothingHere why there are no missions.
        var isDone = things.Length == 0 && Tab != MissionType.MissionPlan;
        // The title and picture are read from the first mission, so an open event without missions
        // must not count here.
        var isEvent = mGroupIndex != NoGroup && things.Length > 0;
        TabGroup.SetVisible(!IsBeginner && cameFor == NoGroup);
        // From an event's missions, its tab leads back to all events.
        if (Tab == MissionType.Event)
            TabGroup.tabButtons[TabGroup.currentIndex].IsOff = mGroupIndex == NoGroup;
        (doneView.Owner.Active, list.Owner.Active, TypeScrollList.Owner.Active) = (isDone, !isDone && !IsGroupList, !isDone && IsGroupList);
        continuousRewardGetButon.Owner.Active = Waiting.Any();
        UpdateLimitedMissionButton();
        Count =
            IsBeginner ? Words.Of(World, Texts.Mis.FirstFlight)
            : isEvent ? Words.Of(World, Kind.MISSION_CATEGORY_NAME, things[0].Mission.category_name)
            : "";
        EventImage.Owner.Active = isEvent;
        if (isEvent)
            EventImage.Show(MissionHolder.GetListData(things[0].Mission));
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
            TypeScrollList.Show(MissionGroup.Of(things, gains));
        else if (isNew)
            list.Show(things, NothingHere);
        else
            list.Update(things);
    }

    /// <summary>Why the page of the plan is empty.</summary>
    private string NothingHere =>
        Player.MissionPlan.planStatus switch
        {
            Plan.LOCK => Words.Of(World, Texts.Mis.VoyageLater),
            Plan.UNSELECT => Words.Of(World, Texts.Mis.NoVoyageChosen),
            _ => Words.Of(World, Texts.Mis.VoyageDone),
        };

    /// <summary>The missions of the tab, or of the event that is open.</summary>
    private IEnumerable<MissionInfoData> Shown =>
        Of(Tab).Where(mission => mGroupIndex == NoGroup || Tab != MissionType.Event || mission.Mission.banner_id == mGroupIndex);

    /// <summary>Opens an event's missions, or the list of events.</summary>
    private IEnumerator Change(int group, bool isBack) =>
        ListChange.Play(
            this,
            () => IsGroupList ? TypeScrollList.Owner : list.Owner,
            () =>
            {
                // The list is passed above as a function because its answer depends on this field:
                // before this line runs it names the list being left, afterwards the one being
                // entered.
                mGroupIndex = group;
                if (isBack)
                    TypeScrollList.Stay();
                Show();
            },
            isBack
        );

    /// <summary>From an event's missions to the events, and from there to the screen before. A page that was opened at one event is left at once.</summary>
    protected override Action? ViewBefore =>
        mGroupIndex == cameFor || mGroupIndex == NoGroup ? null : () => Run(Change(NoGroup, isBack: true));

    private static void Fill(MissionInfoData mission, RowCell row)
    {
        // Progress can run past the goal: 12 of 10 is shown as 10/10 with a full bar.
        var done = Math.Min(mission.Current, mission.Need);
        // The cast comes before the division; in whole numbers, 3 of 10 would give an empty bar
        // instead of .3.
        row.Show(mission).Share((float)done / mission.Need).Note($"{Numbers.Grouped(done)}/{Numbers.Grouped(mission.Need)}");
        // Only a mission that is both complete and locked has its button off, as its reward cannot
        // be collected yet. A locked mission that is not complete still leads to its place.
        row.Action(
            Words.Of(row.World, mission.is_complete ? Texts.Com.Collect : Texts.Hom.Go),
            isEnabled: !(mission.IsLocked && mission.is_complete)
        );
        // The next mission takes the place of the last reward.
        row.action.SetStarting(!mission.is_complete);
    }

    /// <summary>What has to happen before the set can be opened, or that it has happened.</summary>
    private const int Fighter = 0,
        Thing = 1;

    /// <summary>
    /// Picks a text by the kind of condition and adds 1 once it is met: a fighter's condition uses
    /// 17, then 18. Other kinds than Fighter and Thing read the first parameter as a story. An
    /// empty result, for a mission without a trigger, makes the caller hide the whole row.
    /// </summary>
    private string ConditionOf(MissionInfoData mission)
    {
        if (mission.Trigger is not { } trigger)
            return "";
        var (first, met) = (trigger.condition_param1, mission.unlockStatus == TypeInfoUnlockStatus.Unlocked ? 1 : 0);
        return trigger.condition_id switch
        {
            Fighter => Words.Of(
                World,
                Kind.MIS,
                17 + met,
                Words.Of(World, Kind.CHARACTER_NAME, first),
                OriginalMasterCharacter.Get_property_master(first)?.character_card_number ?? ""
            ),
            Thing => Words.Of(
                World,
                Kind.MIS,
                21 + met,
                Things.GetItemName((ItemCategory.Type)first, trigger.condition_param2),
                trigger.condition_param3
            ),
            _ => Words.Of(
                World,
                Kind.MIS,
                25 + met,
                StoryFunction.Mine.GetNumber(first) is { } number ? StoryFunction.Mine.GetStoryTitle(number) : ""
            ),
        };
    }

    private IEnumerator Act(MissionInfoData mission) => mission.is_complete ? Collect([mission]) : Root.MissionJump(mission.Mission);

    /// <summary>All that a mission brings, and the way to its place.</summary>
    private IEnumerator Look(MissionInfoData mission)
    {
        // Filled in by the second callback of Ask. The jump waits until the question is over, and
        // is left out unless the player chose it.
        var isChosen = false;
        yield return Root.Ask<MissionDetailDialog>(dialog => dialog.Setting(mission), dialog => isChosen = dialog.IsChosen);
        if (isChosen)
            yield return Root.MissionJump(mission.Mission);
    }

    /// <summary>
    /// Under way, the voyage's rewards open. Otherwise only steps above the current points are
    /// listed, at most five: with 100 points and steps at 50, 100 and 150, the list starts at 150.
    /// A track without a next step gives just a notice.
    /// </summary>
    private void ShowTrack()
    {
        if (IsUnderWay)
            Root.Open<MissionPlanRewardConfirmationDialog>(dialog => dialog.Setting(RewardTrack.Voyage(World)));
        else if (RewardTrack.SkyLevel(World) is { Next: not null } track)
            Root.Open<MissionFlarionRewardListDialog>(dialog =>
                dialog.Setting(track with { Listed = [.. track.Steps.Where(step => step.Need > track.Points).Take(LevelsAhead)] })
            );
        else
            Run(Root.Notice(Texts.Mis.TopLevel));
    }

    private static ItemParamData ToParam(mission_set_unlock_master.Data price) =>
        new((ItemCategory.Type)price.unlock_item_type, price.unlock_item_id, price.unlock_item_num);

    private void UpdateLimitedMissionButton()
    {
        // The first unpaid mission speaks for the whole set, supplying both price and condition.
        // The list of events has no single set to sell, so nothing is offered there.
        var limited = IsGroupList ? null : Shown.FirstOrDefault(static mission => mission.IsUnpaid);
        var price = limited?.Sale;
        // Price and condition are independent: a mission without a sale hides the button but may
        // still show its condition.
        MissionSetUnlockButton.Owner.Active = price != null;
        StoneConditionText.Content = limited == null ? "" : ConditionOf(limited);
        StoneConditionObject.Active = StoneConditionText.Content != "";
        ShowConditionIcon(limited);
        if (price != null)
            MissionSetUnlockButton.Setup(
                ToParam(price),
                limited!.unlockStatus is TypeInfoUnlockStatus.None or TypeInfoUnlockStatus.Unlocked
            );
    }

    /// <summary>
    /// Reads the trigger's parameters just as ConditionOf does: a fighter in the first, or an
    /// item's category and id in the first two. Other conditions, or none, hide the icon.
    /// </summary>
    private void ShowConditionIcon(MissionInfoData? limited)
    {
        var trigger = limited?.Trigger;
        StoneConditionIcon.Owner.Active = trigger is { condition_id: Fighter or Thing };
        if (trigger?.condition_id == Fighter)
            StoneConditionIcon.ShowFace(trigger.condition_param1);
        else if (trigger?.condition_id == Thing)
            StoneConditionIcon.ShowItem((ItemCategory.Type)trigger.condition_param1, trigger.condition_param2);
    }

    /// <summary>Pays for the shown missions.</summary>
    private IEnumerator UnlockMissionSetFlow()
    {
        // Copied before the question, so the rewards shown and the sale paid for come from the
        // same missions, whatever changes meanwhile.
        MissionInfoData[] limited = [.. Shown.Where(static mission => mission.IsUnpaid)];
        if (limited is not [var first, ..] || first.Sale is not { } opening)
            yield break;
        // New objects are made here, so that merging equal items works on this list's entries and
        // not on the missions' own rewards.
        var rewards = limited
            .SelectMany(static mission => mission.Rewards)
            .Select(static item => new ItemParamData(item.ItemType, item.ItemId, item.Count))
            .ToList();
        ItemParamFunction.SummarizeSameItem(rewards);
        ItemParamFunction.SortRewardListByCategory(rewards);
        var (price, isWilling, isOpen) = (ToParam(opening), false, false);
        var question = Words.Of(
            World,
            Texts.Mis.ConfirmOpen,
            Things.GetItemName(price.ItemType, price.ItemId),
            Numbers.Grouped(price.Count),
            Words.Of(World, Kind.MISSION_CATEGORY_NAME, first.Mission.category_name)
        );
        yield return Root.Ask<MissionItemConfirmationDialog>(
            dialog => dialog.Setup(question, MissionHolder.GetListData(first.Mission), rewards, price),
            dialog => isWilling = dialog.IsYes
        );
        if (!isWilling)
            yield break;
        // The callback alone sets isOpen. If it is not called, the celebration is skipped, but the
        // page is redrawn either way.
        yield return Missions.UnlockMissionSet(opening.mission_set_unlock_id, () => isOpen = true);
        if (isOpen)
            yield return Root.Open<MissionLimitedUnlockDialog>();
        Show(isNew: false);
    }

    /// <summary>
    /// Wraps CollectNow so that only one collection runs at a time. A second tap during the first,
    /// or an empty list, ends at once.
    /// </summary>
    private IEnumerator Collect(IReadOnlyList<MissionInfoData> missions)
    {
        if (missions.Count == 0 || isCollecting)
            yield break;
        isCollecting = true;
        // The program may end meanwhile, and the shell with it.
        var purchases = General.promotingPurchases;
        // Purchases stay off while rewards are being given. The finally block turns them on again
        // and frees isCollecting even if CollectNow throws; without it the page could collect
        // nothing more.
        purchases.SetPurchasesEnable(false);
        try
        {
            yield return CollectNow(missions);
        }
        finally
        {
            isCollecting = false;
            purchases.SetPurchasesEnable(true);
        }
    }

    private IEnumerator CollectNow(IReadOnlyList<MissionInfoData> missions)
    {
        // The level, the miles and the plan's state are taken before the request, because the
        // steps below compare them with the values after it.
        var (level, isGiven, isTankFull, boards) = (Missions.ZLevel, false, false, 0);
        // Missions of other tabs give miles, too.
        var miles = RewardTrack.Voyage(World).Reached;
        var wasPlanLocked = Player.MissionPlan.planStatus == Plan.LOCK;
        // isGiven turns true only when an answer arrives, which tells a failed request from one
        // that merely left the energy flag at 0.
        yield return Missions.MissionRewardRequest(missions, answer => (isGiven, isTankFull) = (true, answer.EnergyPresentFlg != 0));
        // Without an answer the page may no longer match the server, so it fetches everything
        // again, redraws and tells of no reward.
        if (!isGiven)
        {
            yield return Refresh();
            Show();
            yield break;
        }
        // A single mission is named in the message, several are only counted. The fighter handed
        // to onBoards is kept for the tutorial at the very end.
        yield return Root.ItemGetProc(
            ItemParameter.TAG_MISSION_REWARD,
            missions is [var only]
                ? Words.Of(World, Texts.Mis.MissionDone, MissionFunction.GetMissionDetail(World, only.Mission))
                : Words.Of(World, Texts.Mis.MissionsDone, missions.Count),
            sound: SystemCue.sys_Reward_MissionGet,
            onBoards: fighter => boards = fighter
        );
        // Track is read again here, so the strip rises to the points after the reward.
        yield return strip.Rise(Track);
        if (Missions.ZLevel > level)
            yield return TellLevel(level);
        if (Player.MissionPlan.planStatus >= Plan.SELECT)
            yield return Voyage.TellGifts(Root, miles);
        if (isTankFull)
            yield return Root.Notice(Texts.Com.RestWaitsInGifts);
        yield return Server.GetNotificationStatus();
        yield return Refresh();
        // The collected missions are the old objects, while IsBeginner reads the refreshed list.
        // Together they hold only when this collection took the last of the beginners' missions,
        // so Refresh has to come first.
        if (missions.Any(static mission => mission.mission_type == MissionType.Beginner) && !IsBeginner)
        {
            yield return Root.Ask<CommonRewardDialog>(dialog =>
                dialog.Setting(
                    Words.Of(World, Texts.Mis.BeginnerMissionsDone),
                    Words.Of(World, Texts.Mis.AllMissionsComplete),
                    SystemCue.sys_Complete_Mission_Beginner,
                    BeginnersDoneVoice
                )
            );
            // The tabs were hidden until now, so the page starts over at the first one, drawn as
            // new.
            TabGroup.Setup(0);
            hasFinishedBeginners = true;
            Show();
        }
        else
        {
            Show(isNew: false);
            // The next complete missions are at the top.
            if (list.Model.Shown.Count > 0)
                list.ScrollTo(list[0]);
        }
        hasCollected = true;
        yield return Lessons.Teach(this);
        // True only if this very collection unlocked the plan. The player goes home to choose one,
        // and the introductions for the level and the awakening tutorial below are skipped.
        if (wasPlanLocked && Player.MissionPlan.planStatus == Plan.UNSELECT)
        {
            // A plan is chosen at home.
            yield return Introduce(UNLOCK_CONDITION.MISSION);
            Root.GoHome();
            yield break;
        }
        if (Missions.ZLevel > level)
            yield return Introduce(UNLOCK_CONDITION.ZLEVEL);
        yield return Root.AwakeningTutorialProc(boards);
    }

    /// <summary>Tells which modes have opened by missions or by the player's level.</summary>
    private IEnumerator Introduce(UNLOCK_CONDITION condition)
    {
        // Picked and sorted once, highest priority first. The array keeps the loop steady while
        // each pass updates the state that the filter reads.
        foreach (
            var row in Master
                .game_mode_introduction.data.Where(row =>
                    row.unlock_condition == (short)condition && Player.Tutorial.isRequireTutorial(row.game_mode_id)
                )
                .OrderByDescending(static row => row.priority)
                .ToArray()
        )
        {
            yield return GameModeLockFlow.Introduce(Root, row);
            yield return Root.UpdateGameModeUnlockProc(row.game_mode_id);
        }
    }

    /// <summary>
    /// Runs after the level has risen. Without stored gifts the dialog gets an empty list, and
    /// CREATE_UNIT entries are left out of it.
    /// </summary>
    private IEnumerator TellLevel(int before)
    {
        var gifts =
            Things
                .GetItemInsAdd(ItemParameter.TAG_MISSION_SP_REWARD)
                ?.addItemList.Where(static item => item.category != ItemCategory.Type.CREATE_UNIT)
                .Select(static item => new ItemParamData(item.category, item.itemId, item.addItemNum))
                .ToList()
            ?? [];
        // That of the highest level comes first.
        gifts.Reverse();
        // Merged only after the reversal, so the order set above is what goes in. The dialog comes
        // before ItemGetProc, which is told by isShown that the gifts have been seen.
        ItemParamFunction.SummarizeSameItem(gifts);
        yield return Root.Ask<MissionFlarionLevelUpDialog>(dialog => dialog.Setting(before, Missions.ZLevel, gifts));
        yield return Root.ItemGetProc(ItemParameter.TAG_MISSION_SP_REWARD, isShown: true);
    }
}
