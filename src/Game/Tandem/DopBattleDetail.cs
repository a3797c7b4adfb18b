/*
 * Prepares one Tandem stage and leads from it into the room. Setting names the stage, Load asks
 * the server whether it can be played and which lesson the player is in, and Show fills the page
 * from those answers. GoOn runs the common start of a battle and the cautions, then EnterRoom
 * makes or enters the match and opens the lobby. The page serves hosts and guests alike: a guest
 * already has a match when it opens, a host gets one only in EnterRoom.
 */
using Vortan.Battle.Setting;
using Vortan.Game.Menus;
using Vortan.Game.Stories;
using Vortan.Game.Versus;
using Vortan.Matches;

namespace Vortan.Game.Tandem;

/// <summary>A Tandem stage before its room opens: opponent, rewards, tasks and the player's party. Guests see the stage of their host.</summary>
public sealed partial class DopBattleDetail(PageFrame frame) : DopMatchingSceneBase(frame)
{
    /// <summary>
    /// These follow the order in which View hands the tab names to the tab group, so both have to
    /// change together.
    /// </summary>
    private const int FactsTab = 0,
        RewardsTab = 1,
        TasksTab = 2;

    /// <summary>The help page about Tandem.</summary>
    private const int Help = 13;

    /// <param name="More">What leads on to more about it.</param>
    private sealed record Fact(string Title, string Words, string More = "", Action? Open = null);

    /// <summary>
    /// Setting replaces this before the page loads. The other four fields are worked out from it in
    /// Load.
    /// </summary>
    private int dopId = -1;
    private DopMenuTutorial.eTutorialPart part;
    private DopType type;
    /// <summary>
    /// Comes from the same answer as closed, and is passed on to the lobby by EnterRoom.
    /// </summary>
    private long giantHealth;
    /// <summary>
    /// The reason why the stage can't be played. Empty means that it is open.
    /// </summary>
    private string closed = "";

    public required DopRaidEnemyView opponent { get; init; }
    public required Text rewardsText { get; init; }
    public required TabButtonGroup tabs { get; init; }
    /// <summary>
    /// Typed as object because a public property can't expose the private Fact in its type. The row
    /// handlers in View cast back, so nothing but Fact may be put in.
    /// </summary>
    public required ThingList<object> facts { get; init; }
    public required ThingList<RewardIconParam> rewards { get; init; }
    public required ThingList<TaskLine> tasks { get; init; }
    public required TandemTeamView party { get; init; }
    public required Text roomWords { get; init; }
    public required ButtonExpansion DecideButton { get; init; }

    /// <summary>
    /// Looked up anew at each use and null when no stage has the number, so each user checks it
    /// first.
    /// </summary>
    private coop_level.Data? Level => DopUserData.Rounds.LevelOf(dopId);

    /// <summary>Lessons have a party of their own, and nothing else to check.</summary>
    private bool IsLesson => part < DopMenuTutorial.eTutorialPart.Part3After;

    /// <summary>
    /// A guest who typed the code of a normal stage returns to the code page. Hosts, other guests
    /// and raids go to the top page that belongs to the stage.
    /// </summary>
    protected override BackSceneInfo Behind =>
        IsGuest && Match is { HasTypedCode: true, Type: DopType.Normal }
            ? BackSceneInfo.To<DopCodeEntry>(static entry => entry.Setting(DopType.Normal))
            : TandemExtensions.TandemTop(dopId);

    [Screen("DopBattleDetail")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned when the frame builds the page, at the end of this method. The handlers before
        // that only capture the variable and read it when touched, by which time it is set.
        DopBattleDetail page = null!;
        var opponent = DopRaidEnemyView.Make(ui);
        var rewardsLeft = ui.Label("", Style.Cell, Tint.Gold, 1000, Align.Center);
        rewardsLeft.Overflow = Overflow.Fit;
        var tabs = ui.TabGroup(1024, 84, Texts.Str.StageTab, Texts.Str.RewardTab, Texts.Str.TaskTab);
        var facts = ui.Rows<object>(
            static (thing, row) => Show((Fact)thing, row),
            action: static thing => ((Fact)thing).Open?.Invoke(),
            height: 130
        );
        var rewards = ui.Icons<RewardIconParam>(static (reward, icon) => icon.ShowReward(reward), areNamed: true);
        var tasks = ui.Rows<TaskLine>(TaskLine.Show, height: 120);
        // A touch on a place of the party opens the editor at that place, while the edit button
        // opens it without one.
        var party = TandemTeamView.Make(
            ui,
            "tandem own",
            (0x6C3FD8, 0x24124A),
            place => page.Root.Open<DopCharacterSelect>(editor => editor.Setting(page.dopId, place))
        );
        var (summary, edit) = (
            ui.Button(Texts.Cha.Summary, ButtonLook.Light, 270, 116),
            ui.Button(Texts.Dop.Edit, ButtonLook.Light, 270, 116, "party")
        );
        var room = ui.Button(Texts.Dop.OpenRoom, out var roomWords, ButtonLook.Primary, 436, 116, "friends");
        summary.onClick += () => page.Root.ShowTandemParty(DopUserData.GetDopPlayerInfo(page.type).Members, page.dopId);
        edit.onClick += () => page.Root.Open<DopCharacterSelect>(editor => editor.Setting(page.dopId));
        room.onClick += () => page.Run(page.GoOn());
        return ui.Page(
            PageKind.Actions,
            Texts.GameModeName.Tandem,
            frame =>
                page = new DopBattleDetail(frame)
                {
                    bgmState = (int)MenuSounds.BgmState.Skip,
                    opponent = opponent,
                    rewardsText = rewardsLeft,
                    tabs = tabs,
                    facts = facts,
                    rewards = rewards,
                    tasks = tasks,
                    party = party,
                    roomWords = roomWords,
                    DecideButton = room,
                },
            opponent,
            rewardsLeft,
            tabs,
            facts,
            rewards,
            tasks,
            party,
            ui.Row(24, summary, edit, room)
        );
    }

    public void Setting(int dopId) => this.dopId = dopId;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The new index is ignored because ShowTab reads it from the tab group itself, which lets
        // Show call it too.
        tabs.SetOnTabChangeEvent(_ => ShowTab());
    }

    protected override IEnumerator Load()
    {
        // Cleared first, so that a reason from an earlier load doesn't close the page again.
        closed = "";
        if (Level is not { } level)
            yield break;
        type = DopUserData.Rounds.GetDopTypeByDopId(dopId);
        tabs.Setup(FactsTab);
        yield return Root.DownloadStoryInfoList(StoryType.Event);
        // Has to come before the lesson part is chosen, since a closed stage counts as one with
        // its lessons done.
        yield return DopUserData.AskForGiant(World, dopId, (health, reason) => (giantHealth, closed) = (health, reason));
        // Guests have finished the lessons, and a closed stage is left at once.
        part = closed != "" || IsGuest ? DopMenuTutorial.eTutorialPart.Done : DopMenuTutorial.GetTutorialPart(type);
        // Lessons bring a party of their own, so the player's isn't fetched for them.
        if (!IsLesson)
            yield return DopUserData.UpdateOwnPlayerInfo(type);
        if (!IsLesson && type == DopType.Normal)
            yield return DopUserData.UpdatePlayStatus([level.coop_level_id]);
        // Comes after the player's own party has been updated, so that the match doesn't take an
        // outdated one. A guest is expected to have a match here.
        if (IsGuest)
            Match!.UpdateTeam();
    }

    protected override void Show()
    {
        // Of a giant that is gone, only the notice is seen.
        ShowContents(closed == "");
        if (closed != "" || Level is not { } level)
            return;
        Title = DopUserData.FullTitleOf(World, level);
        // The line below the title is the room number for a guest who has one, otherwise the name
        // of the event that the stage belongs to, otherwise empty.
        Count =
            IsGuest && Match!.Token != "" ? Words.Of(World, Texts.Dop.Room, Match.Token)
            : StoryFunction.Mine.GetEventStoryData(level.coop_level_id) is { } tale
                ? Words.Of(World, Kind.STORY_GROUP_NAME, tale.story_event_group_name_id)
            : "";
        opponent.Show(level, giantHealth);
        rewardsText.Content = IsLesson ? "" : DopUserData.RewardsLeft(World, level);
        if (IsLesson)
            party.Show(DopMenuTutorial.GetTutorialOwnPlayerInfo(), dopId);
        else
            party.Show(DopUserData.GetDopPlayerInfo(type), dopId);
        roomWords.Content = Words.Of(World, IsGuest ? Texts.Dop.EnterRoom : Texts.Dop.OpenRoom);
        ShowTab();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // Only a raid stage has a giant whose story gives the music. Other stages pass null.
        General.Sounds.PlayStoryMusic(
            DopUserData.Rounds.RaidStageOf(dopId) is { } giant ? StoryFunction.Mine.GetNumber(giant.story_master_id) : null
        );
        // Load merely notes the reason. The notice and the way out wait until the page has
        // started.
        if (closed != "")
            Run(Root.LeaveClosedStage(dopId, closed));
    }

    protected override void GoBack()
    {
        // Without the partner, the page would lie before another one.
        var place = PlaceBehind;
        // Going back takes a guest out of the match first, and the page changes in the callback. A
        // host has no partner to leave here, so the usual way back is enough.
        if (IsGuest)
            Run(LeavePartner(() => Root.Back(place)));
        else
            base.GoBack();
    }

    private void ShowTab()
    {
        if (Level is not { } level)
            return;
        facts.Owner.Active = tabs.currentIndex == FactsTab;
        rewards.Owner.Active = tabs.currentIndex == RewardsTab;
        tasks.Owner.Active = tabs.currentIndex == TasksTab;
        // Runs after the three lists have been switched, because the arrangement depends on which
        // of them is active.
        Arrange();
        if (facts.Owner.Active)
            facts.Show(Facts(level));
        // Hosts and guests are given different reward lists for the same stage.
        if (rewards.Owner.Active)
            rewards.Show(DopUserData.Rounds.GetRewards(dopId, isHost: !IsGuest), Words.Of(World, Texts.Str.NothingToWin));
        if (tasks.Owner.Active)
            tasks.Show(TaskLine.Of(DopUserData.GetChallengeProgress(level)), Words.Of(World, Texts.Str.NoTasks));
    }

    private IEnumerable<Fact> Facts(coop_level.Data level)
    {
        // A lesson points at the first one, which is always seen.
        yield return new(
            Words.Of(World, Texts.Dop.About),
            Words.Of(World, Texts.Dop.InShort),
            Words.Of(World, Texts.Dop.Read),
            () => Root.ExplainTandem(level.coop_info_id)
        );
        yield return new(Words.Of(World, Texts.Str.ToWin), Words.Of(World, Texts.Dop.WinInTime, level.battle_limit_time));
        // Only a stage that sets both fighters to equal strength gets this line. Its rules dialog
        // shows the same Terms as the caution in GoOn.
        if (DopFunction.IsSynchronization(level))
            yield return new(
                Words.Of(World, Texts.Dop.AsStrong),
                Words.Of(World, Texts.Str.EqualTerms),
                Words.Of(World, Texts.Str.Rules),
                () => Root.Open<OnlineTournamentRuleDialog>(dialog => dialog.SettingCustom(Words.Of(World, Texts.Str.Rules), Terms(level)))
            );
        // Guests have come by a room already, so just the others are offered the entry of a
        // giant's code.
        if (type == DopType.Raid && !IsGuest)
            yield return new(
                Words.Of(World, Texts.Dop.Code),
                Words.Of(World, Texts.Dop.GiantCode),
                Words.Of(World, Texts.Dop.Come),
                () =>
                    Root.Open<DopCodeEntry>(static page =>
                    {
                        // The code page is told to return to its opener, so that going back from
                        // it leads here.
                        page.Setting(DopType.Raid);
                        page.ReturnToOpener();
                    })
            );
        // As on the banner, bonuses are kept from players who are still in the lessons, and an
        // empty list gives no line.
        if (
            part == DopMenuTutorial.eTutorialPart.Done
            && BuffFunction.GetBuffNameList(World, BuffFunction.GameMode.EventStory) is { Count: > 0 } bonuses
        )
            yield return new(Words.Of(World, Texts.Str.ForNow), Words.Listed(World, bonuses));
        // The else belongs to this test and not to the loop: without conditions there is one line
        // saying that anyone may come, otherwise one line for each condition.
        if (DopUserData.ConditionsOf(dopId, type) is { IsEmpty: false } terms)
            foreach (var (title, words) in StoryWords.LinesOf(terms))
                yield return new(title, words);
        else
            yield return new(Words.Of(World, Texts.Str.WhoMayCome), Words.Of(World, Texts.Str.AnyoneMayCome));
        // An element missing from the master data is looked up under the name id -1 instead of
        // stopping the list.
        if (StageFavour.OfTandem(dopId) is { Count: > 0 } favours)
            yield return new(
                Words.Of(World, Texts.Str.StrongerHere),
                Words.Listed(
                    World,
                    favours.Select(favour =>
                        Words.Of(World, Kind.ELEMENT_NAME, Master.character_element_master.GetData(favour.Tag)?.element_name_id ?? -1)
                    )
                ),
                Words.Of(World, Texts.Dop.Who),
                () => Root.Open<DopSpecialFeautureTagDialog>(dialog => dialog.Setting(dopId))
            );
    }

    /// <summary>The level, class and rank to which this stage sets both fighters.</summary>
    private CustomSettingData Terms(coop_level.Data level) =>
        CustomSettingData.CreateSync(World, level.sync_level, level.sync_class, level.sync_rank, Words.Of(World, Texts.Str.EqualTerms));

    private static void Show(Fact fact, RowCell row)
    {
        row.Show(fact.Title, fact.Words);
        // Facts without anything more to read get no action words, and their Open is null, so a
        // touch on them does nothing.
        if (fact.More != "")
            row.Action(fact.More);
    }

    /// <summary>Asks what the common start of a battle asks and shows the cautions. Then a host opens a room, and a guest enters the host's.</summary>
    private IEnumerator GoOn()
    {
        if (Level is not { } level)
            yield break;
        // A lesson skips the start flow, both cautions and the check of the session.
        if (IsLesson)
        {
            EnterRoom(level);
            yield break;
        }
        // Begins as a cancellation, so a flow that ends without reporting anything doesn't start a
        // battle.
        var result = BattleStartFlow.Result.CANCEL;
        yield return BattleStartFlow.SettingFlow(
            BattleStartFlow.Data.CreateDop(dopId, type, DopUserData.GetDopPlayerInfo(type)),
            flow => result = flow.result
        );
        // Changing the party is handled here because Tandem has its own editor. The shared Follow
        // deals with the other results, and after that only BATTLE goes on.
        if (result == BattleStartFlow.Result.PARTY_CHANGE)
            Root.Open<DopCharacterSelect>(editor => editor.Setting(dopId));
        else
            BattleStartFlow.Follow(Root, result, storyId: -1);
        if (result != BattleStartFlow.Result.BATTLE)
            yield break;
        var memory = Saved.storyCash;
        if (DopFunction.IsSynchronization(level) && memory.NeedsDopRaidRuleCautionVisible(dopId))
        {
            var goes = false;
            yield return Root.Ask<OnlineBattleAbilityRestrictionDialog>(
                dialog => dialog.Setting(Terms(level), IsGuest ? Texts.Dop.EnterRoom : Texts.Dop.OpenRoom),
                dialog =>
                {
                    // The answer and the tick are both taken when the dialog closes. A tick stores
                    // false, so the caution isn't shown for this stage again, even if the player
                    // declined this time.
                    goes = dialog.isYes;
                    memory.UpdateDopRaidRuleCautionVisible(dopId, !dialog.isCheck);
                }
            );
            if (!goes)
                yield break;
        }
        if (type == DopType.Raid && memory.NeedsDopRaidBattleCautionVisible(dopId))
        {
            // Two separate answers: asking for help opens the help page, but doesn't count as
            // going on, so the start ends there unless the other callback ran too.
            var (goes, asks) = (false, false);
            yield return Root.Open<RaidWarningDialog>(dialog => dialog.Setting(dopId, () => goes = true, () => asks = true));
            if (asks)
                Root.Open<HelpListSecond>(static page => page.Setting(Help));
            if (!goes)
                yield break;
        }
        // Checked last, since the stage may have ended while the player was reading the dialogs.
        if (DopUserData.Rounds.IsInSession(dopId))
            EnterRoom(level);
        else
            yield return Root.LeaveClosedStage(dopId, RoomWays.ReasonOf(World, TandemMatch.StageOver, type, Texts.Dop.Over));
    }

    private void EnterRoom(coop_level.Data level)
    {
        // The match has to exist before the lobby opens, because the lobby takes its stage, role
        // and state from it.
        if (IsGuest)
            Match!.Enter();
        else
            TandemMatch.Host(level.id);
        Root.Open<DopBattleLobby>(lobby => lobby.Setting(giantHealth));
    }
}
