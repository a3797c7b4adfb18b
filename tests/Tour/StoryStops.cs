/*
 * Builds a list of named stops that lead a visitor through the story pages of the running game:
 * lists, an event map, stage pages, fights, results and dialogs. A stop pairs a name with an
 * action that opens or presses something and then waits until the wanted scene is there. Many
 * stops pick up the page that the one before them left open, so the order of the list is part of
 * its logic. The private helpers do the common ways: Follow and Begin open a starting point, GoIn
 * enters the ring, Beat plays a stage to its end, and Master reports a victory without a fight.
 * They share the live scene root, the player's data and the master data, so changes made by one
 * stop are still there for later ones.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Game.Battle;
using Vortan.Game.Home;
using Vortan.Game.Party;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Selection;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Game.Widgets;
using Vortan.Matches;
using Vortan.Net;
using Vortan.Rules;
using Vortan.Rules.Stories;
using Vortan.Tests;
using Cast = Vortan.Content.World.Cast;

namespace Vortan.Tour;

/// <summary>The lists of stories, and a battle that was cut off.</summary>
internal static class StoryStops
{
    /// <summary>
    /// Reading this builds a new list, but the actions run only when a stop is visited. Moving,
    /// leaving out or inserting a stop can take away the page that its successor starts from.
    /// </summary>
    public static IEnumerable<Stop> All =>
        [
            new("events", v => Follow(v, "StoryList_2")),
            new("events-tales", v => Follow(v, "StoryList_2_2")),
            new("event-regatta", v => Follow(v, "StoryList_20_50010101")),
            new(
                "events-closed",
                v =>
                {
                    Follow(v, "StoryList_2");
                    // As early players see them.
                    ((StoryList)SceneRoot.Instance.activeScene!).categories.SetLockTab(1, 3);
                    v.Frames(5);
                }
            ),
            new("event-map", v => Follow(v, "SelectionStory_105")),
            new(
                "event-map-scene",
                v =>
                {
                    // Goes to the map afresh instead of relying on the stop before, then touches
                    // the first episode. The page this brings up is where the next stop begins.
                    ShowMap(v);
                    Choose(v, 0);
                }
            ),
            new(
                "event-map-fork",
                v =>
                {
                    // Plays the stage opened by the touch on episode 0 and comes back to the map.
                    // Only then can the second episode be touched.
                    Beat(v);
                    Choose(v, 1);
                }
            ),
            new(
                "event-map-chosen",
                v =>
                {
                    // Answers the question that the touch on the second episode brought up. Beat
                    // then waits for the page of the stage, so it has to come second.
                    OpenStops.Press(v, "Yes");
                    Beat(v);
                }
            ),
            new("event-map-closed", v => Choose(v, 2)),
            // A stage beside a partner played by the computer, in this week's parade.
            new(
                "partner-map",
                v =>
                {
                    // The world stays entered for the whole action, and helpers such as Choose
                    // enter it again inside, so entering has to nest.
                    using var _ = v.Host.World.Enter();
                    var isDone = false;
                    var stages = DataBaseRoot.Original.story_master.data;
                    // Takes the first stage of this battle type that has a number and whose period
                    // contains the present time. Without such a stage First throws, and the stop
                    // ends here.
                    var stage = stages.First(static stage =>
                        StoryFunction.GetSpecialBattleType(stage) == StoryFunction.SpecialBattleType.DopAI
                        && StoryFunction.Mine.GetNumber(stage.story_master_id) is { } number
                        && StoryFunction.Mine.PeriodOf(number).Contains(TimeFunction.NowUnixTime)
                    );
                    // Run only starts the steps, which go on over the following frames. The
                    // captured flag tells when the last one is through; opening the map earlier
                    // would show it without the victory reported below.
                    SceneRoot.Instance.Run(Steps());
                    v.Until(() => isDone, "the way to the partner");
                    // The number cannot be null here, because the search above accepted only
                    // stages that have one.
                    var group = StoryFunction.Mine.GetNumber(stage.story_master_id)!.partId;
                    SceneRoot.Instance.Open<SelectionStory>(map => map.Setting(group, DifficultyType.NORMAL));
                    // The rewards pile up over the map. They have to be there before CloseAll can
                    // take them away, otherwise they would cover the map after it.
                    v.Until(static () => SceneRoot.Instance.piledScene is { isSceneEnable: true }, "the rewards");
                    v.CloseAll();
                    v.Reach("SelectionStory");
                    v.Frames(40);

                    System.Collections.IEnumerator Steps()
                    {
                        yield return SceneRoot.Instance.DownloadStoryInfoList(StoryType.Event);
                        // Reports a victory on the stage that this one names in its first unlock
                        // parameter, not on the stage itself, which is still to be fought.
                        yield return Master(stage.story_unlock_param1);
                        isDone = true;
                    }
                }
            ),
            new(
                "partner-fight",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Starts from the map that the stop before left open and touches its second
                    // episode.
                    Choose(v, 1);
                    ReachUntold(v, "StoryDetail");
                    v.Press(((StoryDetail)SceneRoot.Instance.activeScene!).battleButton);
                    GoIn(v);
                    StartStops.Fight(v);
                }
            ),
            new(
                "partner-result",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Ends the fight that the stop before left running; there is no battle to win
                    // without it.
                    StartStops.Win(v);
                    v.Reach("BattleResultStory");
                    v.Wait(4);
                }
            ),
            new("event-postcard", v => Follow(v, "QRCodeStoryList_107")),
            new(
                "event-postcard-won",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    var list = ((QRCodeStoryList)SceneRoot.Instance.activeScene!).episodes;
                    // Finds the cell of the episode that is next in the shown rows and presses the
                    // button inside it. The list has to be the active scene already, as the stop
                    // before leaves it.
                    v.Press(list.CellOf(EpisodeRows.Next(list.Model.Shown)!).Owner.GetInChildren<ButtonExpansion>()!);
                    // The name of the list matters twice in Beat: it makes it answer the extra
                    // question before such a battle, and it is the page to which it returns.
                    Beat(v, "QRCodeStoryList");
                }
            ),
            // Three a day; what is only told waits for the next one.
            new(
                "event-postcard-limit",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    var isDone = false;
                    SceneRoot.Instance.Run(Steps());
                    v.Until(() => isDone, "the other episodes");
                    // Opens the list again after the victories are reported, so that it is set up
                    // with the new state rather than with the old one.
                    ShowPostcard(v);

                    System.Collections.IEnumerator Steps()
                    {
                        // Takes the first three ids one after another, each waiting for the answer
                        // to the one before. The range needs at least three entries in the array
                        // and throws with fewer.
                        foreach (var stage in Postcard[..3])
                            yield return Master(stage);
                        isDone = true;
                    }
                }
            ),
            new(
                "event-postcard-told",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Nothing in this class turns the clock back, so the stops after this one also
                    // live a day ahead, and a second visit adds another day.
                    HomeStops.Clock.Ahead += TimeSpan.FromDays(1);
                    // The first answer of a new day tells of it.
                    SceneRoot.Instance.ChangeScene("PresentBoxScene");
                    v.Reach("PresentBoxScene");
                    SceneRoot.Instance.ChangeScene("Home");
                    // Waits for the login bonus and not for Home, because on the new day the bonus
                    // comes up on the way there.
                    v.Reach("LoginBonusFlow");
                    v.Wait(2);
                    ShowPostcard(v);
                    var list = ((QRCodeStoryList)SceneRoot.Instance.activeScene!).episodes;
                    // Picks the first shown episode that is only told, so no fight follows and a
                    // plain wait is enough. First throws if the list shows none.
                    v.Press(
                        list.CellOf(list.Model.Shown.First(static episode => episode.isDemoStory)).Owner.GetInChildren<ButtonExpansion>()!
                    );
                    v.Wait(4);
                }
            ),
            new(
                "stage",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // The id of the tenth row becomes the last part of the target. Follow looks
                    // only at the part before the first underscore when it waits, so it expects a
                    // StoryList here.
                    Follow(v, $"StoryList_10_{DataBaseRoot.Original.story_main.data[9].story_master_hard_id}");
                }
            ),
            // A boss comes in, and the fight says what it is about.
            new(
                "battle-aims",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    AskWhoFights(v, 0);
                    GoIn(v);
                    // The pattern also asks for the ring and its battle, so it simply does not
                    // match while the scene is still being built and has none.
                    v.Until(
                        () =>
                            SceneRoot.Instance.activeScene
                                is BattleScene { isSceneEnable: true, Ring.Battle.currentFlowRole: FlowRole.Ready },
                        "the aims",
                        60
                    );
                    v.Frames(50);
                }
            ),
            new(
                "battle-second-round",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    AskWhoFights(v, 0);
                    GoIn(v);
                    StartStops.Fight(v);
                    var battle = ((BattleScene)SceneRoot.Instance.activeScene!).Ring!.Battle;
                    // Hands the player's team to its own computer control. Nobody gives orders in
                    // this stop, and the first round has to pass by itself.
                    battle.playerTeam.inputSource = battle.playerTeam.aiController;
                    // Both conditions are needed: a round is running in the first round too, and
                    // the stored battle alone does not tell that the next round has begun.
                    v.Until(
                        () => UserDataRoot.Instance.localSaveData.storyBattleCash.isRestore && battle.currentFlowRole == FlowRole.Round,
                        "the second round",
                        120
                    );
                    v.Frames(60);
                }
            ),
            new(
                "battle-cut-off",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    var root = SceneRoot.Instance;
                    // Leaves the fight in the middle. The battle stored in the stop before is what
                    // makes Home come up with a dialog, so this stop cannot stand alone.
                    root.ChangeScene("Home", onLoad: () => ((Home)root.activeScene!).Setting());
                    v.Reach("CommonDialog");
                    v.Frames(30);
                }
            ),
            new(
                "battle-again",
                v =>
                {
                    // Answers the dialog left open by the stop before. It aims at a place on the
                    // screen and not at a button, so another layout of the dialog needs other
                    // numbers.
                    v.Tap(.72f, .59f);
                    v.Until(() => SceneRoot.Instance.activeScene is BeforeBattleLoad { isSceneEnable: true }, "the battle");
                    v.Frames(50);
                }
            ),
            new(
                "battle-taken-up",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Goes on from the loading scene of the stop before and waits until the battle
                    // stands ready in the ring again.
                    v.Until(
                        () =>
                            SceneRoot.Instance.activeScene
                                is BattleScene { isSceneEnable: true, Ring.Battle.currentFlowRole: FlowRole.Ready },
                        "the old battle",
                        60
                    );
                    v.Frames(30);
                }
            ),
            new(
                "battle-goals",
                v =>
                {
                    StartStops.Fight(v);
                    StartStops.Win(v);
                }
            ),
            new(
                "select",
                static v =>
                {
                    AskWhoFights(v, 1);
                    v.Wait(1);
                }
            ),
            new(
                "select-few",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    var page = (Select6_3)SceneRoot.Instance.currentScene!;
                    // Works on the choice of fighters that the stop before left open and presses
                    // the second member. With fewer than two members the index would throw.
                    v.Press(((IconSelectableBase)page.members.CellOf(page.members.Model.All[1])).button!);
                    v.Frames(30);
                }
            ),
            // Only some may come, and one has to.
            new(
                "select-wanted",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var stage = DataBaseRoot.Original.story_master.data.First(static stage =>
                        stage is { story_sorty1_id: 7, enemy_story_party_id: >= 0 }
                    );
                    // Goes straight to the choice of fighters without the page of the stage.
                    // CloseAll comes first, because the page from the stops before is still open.
                    new StoryBattle(SceneRoot.Instance, stage).Choose();
                    ReachUntold(v, "Select6_3");
                    v.Frames(30);
                }
            ),
            // The opponents are made a little stronger than the party.
            new(
                "stage-question",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var stage = DataBaseRoot.Original.story_master.GetData(DataBaseRoot.Original.story_main.data[4].story_master_hard_id)!;
                    var party = UserDataRoot.Instance.UserData.party;
                    var power = party.partyInfo[party.activePartyIndex].GetTotalPower(isTournament: false);
                    // Multiplies before dividing, since 5 / 4 alone is 1 in whole numbers: a power
                    // of 4000 becomes 5000. The page below is given only the id, so the figure has
                    // to be in the row that it looks up, before it opens.
                    Column.Set(stage, "display_difficulty_type", power * 5 / 4);
                    SceneRoot.Instance.Open<StoryDetail>(page => page.Setting(stage.story_master_id));
                    ReachUntold(v, "StoryDetail");
                    v.Frames(60);
                    // Asked a second time because a tutorial picture may come up during the 60
                    // frames and lie over the page; the button below has to be pressed on the page
                    // itself.
                    ReachUntold(v, "StoryDetail");
                    v.Press(((StoryDetail)SceneRoot.Instance.activeScene!).battleButton);
                    v.Reach("StoryInsufficiencyDialog");
                    v.Frames(30);
                }
            ),
            new(
                "stage-declined",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Needs the question from the stop before. Its first button leads back to the
                    // page of the stage, from which the next stop goes on to edit the party.
                    v.Press(((StoryInsufficiencyDialog)SceneRoot.Instance.currentScene!).buttons[0]);
                    v.Reach("StoryDetail");
                    v.Frames(30);
                }
            ),
            new(
                "stage-best-party",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    OpenStops.Press(v, "Edit");
                    v.Reach("CharacterSelect");
                    v.Press(((CharacterSelect)SceneRoot.Instance.activeScene!).autoButton);
                    v.Frames(60);
                }
            ),
            // The hardest way of a stage, by somebody who has done the others.
            new(
                "hardest-list",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    MasterEasierWays(v);
                    // The row with the hardest way of the first stage. Its id is read from the
                    // same row of story_main that MasterEasierWays uses, so both have to keep to
                    // the same index.
                    var hardest = DataBaseRoot.Original.story_master.GetData(
                        DataBaseRoot.Original.story_main.data[0].story_master_despair_id
                    )!;
                    SceneRoot.Instance.Open<StoryList>(list => list.Setting(hardest));
                    v.Reach("StoryList");
                    v.Wait(1);
                }
            ),
            new(
                "hardest-stage",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    OpenHardest(v);
                }
            ),
            new(
                "hardest-fight",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Alone it finds its own way there.
                    if (SceneRoot.Instance.activeScene is not StoryDetail)
                    {
                        // Runs only if no stage page is open. The check looks at the kind of page
                        // and not at the stage, so a page left by another stop would be taken as
                        // it is.
                        MasterEasierWays(v);
                        OpenHardest(v);
                    }
                    v.Press(((StoryDetail)SceneRoot.Instance.activeScene!).battleButton);
                    GoIn(v);
                    StartStops.Fight(v);
                }
            ),
            new(
                "hardest-given-up",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Gives up the running fight and thereby comes back to the page of the stage,
                    // where the next stop presses the battle button again.
                    StartStops.GiveUp(v);
                    v.Wait(2);
                }
            ),
            new(
                "hardest-result",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.Press(((StoryDetail)SceneRoot.Instance.activeScene!).battleButton);
                    GoIn(v);
                    StartStops.Fight(v);
                    StartStops.Win(v);
                    v.Reach("BattleResultStory");
                    v.Wait(4);
                }
            ),
            // A film from here on shows the way from the last blow to the next free touch.
            new(
                "result-blow",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    AskWhoFights(v, 0);
                    GoIn(v);
                    StartStops.Fight(v);
                    // Exhaust hands back the battle that it ended. Holding on to it lets the wait
                    // watch this very battle, without looking for it in the active scene in each
                    // turn.
                    var battle = StartStops.Exhaust(isWon: true);
                    v.Until(() => battle.currentFlowRole == FlowRole.RoundFinish, "the last blow", 60);
                }
            ),
            new(
                "result-word",
                v =>
                    v.Until(
                        static () => SceneRoot.Instance.activeScene is BattleScene { Ring.Battle.currentFlowRole: FlowRole.Result },
                        "the last word",
                        60
                    )
            ),
            new(
                "result-story",
                v =>
                {
                    // Touches nothing: the battle of the two stops before runs on to its result
                    // page by itself.
                    v.Reach("BattleResultStory");
                    v.Wait(3);
                }
            ),
            // The same pages without their battles.
            Spoils("spoils-one", 0, ["Wren"], things: 5, newTasks: 1),
            Spoils("spoils-team", 1, ["Tovi", "Maro", "Pim"], things: 12, newTasks: 0),
            Spoils("spoils-full-purse", 1, ["Tovi", "Maro"], things: 3, newTasks: 0, isPurseFull: true),
            // A level that opens a board.
            Spoils("spoils-level", 1, ["Wren", "Maro", "Pim"], things: 2, newTasks: 0, isHigh: true),
            Spoils("spoils-lost", 3, ["Wren", "Maro", "Bram"], things: 0, newTasks: 0, isWon: false),
            Spoils("spoils-little", 3, ["Wren", "Maro"], things: 1, newTasks: 4),
            Said<StoryInsufficiencyDialog>("story-too-strong", static dialog => dialog.Setting(4000, 10_000)),
            Said<StoryInsufficiencyDialog>("story-idle-pieces", static dialog => dialog.Setting()),
            Said<StorySorticInsufficientDialog>(
                "story-who-may-come",
                static dialog =>
                    dialog.Setting(
                        StoryFunction.Mine.GetSortieData(
                            DataBaseRoot.Original.story_master.data.First(static stage => stage.story_sorty1_id >= 0).story_master_id,
                            [new(1, 1, 0)]
                        )!,
                        isJudged: true,
                        enablePartyChange: true
                    )
            ),
            Said<StorySpecialConditionsNotAchieved>(
                "story-event-closed",
                static dialog => dialog.Setup(DataBaseRoot.Original.story_event_open_trigger.data.FirstOrDefault()?.story_event_id ?? 105)
            ),
            Said<SelectionStoryRewardList>(
                "story-map-rewards",
                static dialog => dialog.Setting(DataBaseRoot.Original.story_main.data[9].story_master_normal_id)
            ),
            Said<StoryBattlePauseDialog>("story-pause", static dialog => dialog.Setting(DataBaseRoot.Original.story_master.data[4])),
            Said<BattleResultChallengeComplete>(
                "result-set",
                static dialog => dialog.Setting(new ItemParamData(ItemCategory.Type.STONE, 0, 20), isFirstReward: false)
            ),
            Said<BattleResultFriendshipUp>(
                "result-friends",
                static dialog => dialog.Setting(2, [Friendship.Between(DataBaseRoot.Original, 2, new(1, 0), new(2, 5))[^1]])
            ),
            new(
                "stage-same-level",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var stage = DataBaseRoot.Original.story_master.data.First(static stage => stage.sync_level > 0).story_master_id;
                    SceneRoot.Instance.Open<StoryDetail>(page => page.Setting(stage));
                    v.Reach("StoryDetail");
                    v.Frames(30);
                }
            ),
            new(
                "shortcuts-ask",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    // The flag is declared together with the others because Steps, further down,
                    // captures and sets it.
                    var (root, stage, isDone) = (
                        SceneRoot.Instance,
                        DataBaseRoot.Original.story_main.data[1].story_master_normal_id,
                        false
                    );
                    root.Run(Steps());
                    // The victory has to be known before the page opens, as the page is set up
                    // with the state of that moment and its skip button is pressed below.
                    v.Until(() => isDone, "a mastered stage");
                    root.Open<StoryDetail>(page => page.Setting(stage));
                    v.Until(static () => OpenStops.IsOpen("StoryDetail"), "the stage");
                    v.Settle();
                    v.Press(((StoryDetail)root.activeScene!).skipButton);
                    v.Reach("StorySkipTicketDialog");
                    ((StorySkipTicketDialog)root.piledScene!).ticketSlider.Value = 3;
                    v.Frames(30);

                    System.Collections.IEnumerator Steps()
                    {
                        yield return Master(stage);
                        isDone = true;
                    }
                }
            ),
            // The first block fills the chest; once there is room again, the others follow.
            new(
                "shortcuts-full",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    // Has to come before the run starts. With room for one piece only, twelve runs
                    // soon fill the chest, and the dialog awaited below appears.
                    SetRoom(1);
                    SceneRoot.Instance.Run(Steps());
                    v.Reach("CommonDialog");
                    v.Frames(30);

                    // Sets no flag when it is done, unlike the other steps here: the dialog about
                    // the full chest is itself the sign to go on.
                    static System.Collections.IEnumerator Steps()
                    {
                        var stage = DataBaseRoot.Original.story_main.data[0].story_master_hard_id;
                        yield return Master(stage);
                        SceneRoot.Instance.Open<SkipTicketResult>(page =>
                            page.Setting(new SkipRun(DataBaseRoot.Original.story_master.GetData(stage)!, 12, goesOnWhenFull: true))
                        );
                    }
                }
            ),
            new(
                "shortcuts-room",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Agrees to make room, which leads to the page for equipment. Room is made
                    // there by raising the limit, not by using up pieces.
                    StartStops.Press(v, "Yes");
                    v.Reach("EquipPowerup");
                    SetRoom(300);
                    v.Frames(20);
                }
            ),
            new(
                "shortcuts-rest",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Going back to the results is what lets the remaining runs continue, now with
                    // room for 300 pieces.
                    SceneRoot.Instance.Back();
                    v.Reach("SkipTicketResult");
                    v.Wait(5);
                }
            ),
            new(
                "shortcuts",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.CloseAll();
                    var stage = DataBaseRoot.Original.story_main.data[0].story_master_hard_id;
                    SceneRoot.Instance.Run(Steps());
                    v.Reach("SkipTicketResult");
                    v.Wait(1);

                    System.Collections.IEnumerator Steps()
                    {
                        yield return Master(stage);
                        // Seven runs that stop when the chest is full. The room made two stops
                        // earlier is still there when the stops run in order.
                        SceneRoot.Instance.Open<SkipTicketResult>(page =>
                            page.Setting(new SkipRun(DataBaseRoot.Original.story_master.GetData(stage)!, 7, goesOnWhenFull: false))
                        );
                    }
                }
            ),
            new("shortcuts-done", static v => v.Wait(8)),
        ];

    /// <summary>
    /// Makes up experience that carries a fighter past the level at which the next board opens. If
    /// that level is 20, it starts with the figure of level 17 and gains the difference to level
    /// 21, so level 20 is crossed on the way. The fighter has to belong to the player and has to
    /// have a board left.
    /// </summary>
    private static ExperienceInfo RiseToNextBoard(string fighter)
    {
        var (unit, master) = (UserDataRoot.Instance.UserData.unit.GetUnit(Cast.Get(fighter).Id)!, DataBaseRoot.Original);
        var level = BoardPlan.Of(master, unit.id, unit.boost.Count, default, isAwakened: false)!.NeededLevel;
        // Looks up the experience figure of a level for the rarity of this fighter. Its parameter
        // hides the outer level, and a level without a row would fail here.
        long At(int level) => Levels.RowOf(master, master.character_property_master.GetData(unit.id)!.character_rarity, level)!.exp_num;
        return new((short)unit.id, At(level - 3), 0, 0, At(level + 1) - At(level - 3));
    }

    /// <summary>What a victory on this episode would look like, with this much loot.</summary>
    private static Stop Spoils(
        string name,
        int episode,
        string[] fighters,
        int things,
        int newTasks,
        bool isWon = true,
        bool isHigh = false,
        bool isPurseFull = false
    ) =>
        new(
            name,
            v =>
            {
                using var _ = v.Host.World.Enter();
                v.CloseAll();
                var root = SceneRoot.Instance;
                var stage = DataBaseRoot.Original.story_master.GetData(
                    DataBaseRoot.Original.story_main.data[episode].story_master_normal_id
                )!;
                // The answer is put together by hand, so the page shows chosen loot without a
                // battle and without asking the server.
                var answer = new GetResultStoryBattleResponse();
                answer.StoryModeStatus.StoryMasterId = stage.story_master_id;
                answer.StoryModeStatus.BeforeChallengeDetailIdList = new("0000000");
                // One digit for each of seven tasks, filled from the right: 4 new tasks give
                // 0001111, none give 0000000. The list before the battle is all zeros, so each 1
                // counts as newly done.
                answer.StoryModeStatus.CurrentChallengeDetailIdList = new(new string('1', newTasks).PadLeft(7, '0'));
                answer.StoryBattleBasicReward.ExperienceInfoList =
                [
                    .. fighters.Select(fighter =>
                        isHigh ? RiseToNextBoard(fighter) : new ExperienceInfo((short)Cast.Get(fighter).Id, 96, 96, 144, 20)
                    ),
                ];
                // The points rise by 20 from fighter to fighter: 55, 75, 95. Only the first one
                // gets a reward, and only after a victory.
                answer.FriendshipPoint =
                [
                    .. fighters.Select(
                        (fighter, i) =>
                            new FriendshipPointStatus(
                                (short)Cast.Get(fighter).Id,
                                1,
                                1,
                                55 + 20 * i,
                                20,
                                0,
                                i > 0 || !isWon ? [] : [new RewardResult(0, new((short)ItemCategory.Type.QUIB, 0, 2000), [])]
                            )
                    ),
                ];
                const short atLimit = 11007;
                answer.QuibGainInfo = isWon ? new QuibGainInfo(isPurseFull ? atLimit : (short)0, 0, 1000, 1166, 0) : new();
                // Take gives fewer pieces if the table is shorter, and none for 0.
                RewardResult[] rewards =
                [
                    .. DataBaseRoot
                        .Original.item_equipment.data.Take(things)
                        .Select(static thing => new RewardResult(0, new((short)ItemCategory.Type.EQUIPMENT, thing.item_id, 1), [])),
                ];
                // The first two pieces count as reward for the first victory and the rest as
                // ordinary loot: 12 things make 2 and 10, a single one makes 1 and 0.
                answer.StoryBattleFirstReward.Rewards = [.. rewards.Take(2)];
                answer.StoryBattleBasicReward.Rewards = [.. rewards.Skip(2)];
                // Stands in the place of the talk with the server. Send hands over the finished
                // answer at once and returns a wait that is already over; Ask throws, so a page
                // that asks after all is noticed.
                var report = new BattleReport<GetResultStoryBattleResponse>
                {
                    Ask = static _ => throw new InvalidOperationException("There is nothing to ask."),
                    Send = (_, taken, _) =>
                    {
                        taken(answer);
                        return Vortan.Engine.Wait.Until(static () => true);
                    },
                };
                root.Run(report.Run());
                root.Open<BattleResultStory>(page =>
                    page.Setting(
                        stage,
                        new BattleOutcome(isWon ? Result.Win : Result.Lose, false, 60, null!),
                        report,
                        _ => Leave(),
                        isFirstClear: isWon
                    )
                );
                // Looks again and again until the page offers its answers. With a risen level or a
                // full purse it may also end at the dialog that comes up before them, since that
                // dialog is then the picture wanted. The page about friendship is tapped away in
                // the meantime.
                v.Until(
                    () =>
                    {
                        // Counts a scene only once it is enabled, so that no tap falls on a page
                        // that is still coming in.
                        var here = SceneRoot.Instance.currentScene is { isSceneEnable: true } scene ? scene : null;
                        if (here is BattleResultFriendshipUp)
                            v.Tap(.5f, .6f);
                        return SceneRoot.Instance.activeScene is BattleResultStory { isSceneEnable: true, answers.Active: true }
                            || isHigh && here is CommonRewardDialog
                            || isPurseFull && here is CommonDialog;
                    },
                    name,
                    60
                );
                v.Frames(30);

                System.Collections.IEnumerator Leave()
                {
                    yield return root.Open<StoryList>();
                }
            }
        );

    /// <summary>So many pieces more fit into the chest.</summary>
    private static void SetRoom(int free)
    {
        var items = UserDataRoot.Instance.ItemParameter;
        var (held, most) = (items.GetItemNum(ItemCategory.Type.EQUIPMENT, -1), items.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1));
        var room = items.GetItemNum(ItemCategory.Type.GENERAL, ItemLimits.EquipmentRoom);
        // Changes the item that widens the chest so that the limit becomes the held number plus
        // the free one. With 40 held, a limit of 100 and 10 such items, one free place needs 10 +
        // 40 - 100 + 1 = -49 items; the limit falls by 59 to 41. The number may thus be negative.
        items.UpdateItem(ItemCategory.Type.GENERAL, ItemLimits.EquipmentRoom, room + held - most + free);
    }

    private static void ShowPostcard(Visitor v)
    {
        v.CloseAll();
        SceneRoot.Instance.Open<QRCodeStoryList>(static list => list.Setting(107));
        v.Reach("QRCodeStoryList");
        v.Frames(30);
    }

    private static readonly int[] Postcard = [50_010_701, 50_010_702, 50_010_703];

    /// <summary>
    /// Reports victories on the two easier ways of the first stage and returns only when both are
    /// answered. It closes the open pages first, so callers have to open their own afterwards.
    /// </summary>
    private static void MasterEasierWays(Visitor v)
    {
        v.CloseAll();
        var (first, isDone) = (DataBaseRoot.Original.story_main.data[0], false);
        SceneRoot.Instance.Run(Steps());
        v.Until(() => isDone, "the easier ways");

        System.Collections.IEnumerator Steps()
        {
            yield return Master(first.story_master_hard_id);
            yield return Master(first.story_master_vortan_id);
            isDone = true;
        }
    }

    private static void OpenHardest(Visitor v)
    {
        // The page about winds comes once, and would lie over the stage.
        UserDataRoot.Instance.localSaveData.tutorialImage.UpdateVersion(TutorialImagePopupOpener.Winds, 1);
        SceneRoot.Instance.Open<StoryDetail>(static page => page.Setting(DataBaseRoot.Original.story_main.data[0].story_master_despair_id));
        v.Reach("StoryDetail");
        v.Frames(30);
    }

    /// <summary>The server hears that the player has won there and done every task.</summary>
    private static System.Collections.IEnumerator Master(int stage)
    {
        const int AllTasks = 11111;
        var (none, party) = (-1, (byte)UserDataRoot.Instance.UserData.party.partyInfo[0].id);
        // Has to be answered before the next request goes out: the result names no stage, so it
        // can only belong to the battle that was begun here.
        yield return ClientRequest.Instance.PlayStoryBattle(
            new PlayStoryBattleRequest(0, stage, party, none, none, none, none, none, none, 0, 0, TimeFunction.NowUnixTime)
        );
        yield return ClientRequest.Instance.GetResultStoryBattle(
            new GetResultStoryBattleRequest(0, 1, AllTasks, UserDataRoot.Instance.sessionInfo, 0, TimeFunction.NowUnixTime)
        );
    }

    /// <summary>
    /// Makes a stop that shows a single dialog over a cleared screen. The wait uses the name of the
    /// class, so this works only for dialogs whose scene tag is the same as their class name.
    /// </summary>
    private static Stop Said<T>(string name, Action<T> setup)
        where T : DialogBase =>
        new(
            name,
            v =>
            {
                using var _ = v.Host.World.Enter();
                v.CloseAll();
                SceneRoot.Instance.Open(setup);
                v.Reach(typeof(T).Name);
                v.Frames(30);
            }
        );

    private static void ShowMap(Visitor v) => Follow(v, "SelectionStory_105");

    /// <summary>Touches an episode of the map.</summary>
    private static void Choose(Visitor v, int episode)
    {
        using var _ = v.Host.World.Enter();
        var map = ((SelectionStory)SceneRoot.Instance.activeScene!).map;
        // Keeps only the children called episode, as the map has other parts too, and counts from
        // 0 in their order. ElementAt throws if there are too few.
        var place = map.content.Children.Where(static part => part.Name == "episode").ElementAt(episode);
        v.Press(place.GetInChildren<FrameIcon>()!.button!);
        // Waits for a time and not for a page, because a touch may bring up a stage or a question.
        // Callers wait for what they expect.
        v.Frames(60);
    }

    /// <summary>From the page of a stage through its battle and back to where it began.</summary>
    private static void Beat(Visitor v, string list = "SelectionStory")
    {
        using var _ = v.Host.World.Enter();
        v.Reach("StoryDetail");
        v.Press(((StoryDetail)SceneRoot.Instance.activeScene!).battleButton);
        // Battles from this list ask once more before they begin. Without the answer GoIn would
        // wait in vain for the choice of fighters.
        if (list == "QRCodeStoryList")
        {
            v.Reach("CommonDialog");
            v.Frames(30);
            StartStops.Press(v, "Yes");
        }
        GoIn(v);
        StartStops.Fight(v);
        StartStops.Win(v);
        v.Reach("BattleResultStory");
        // Clicks through whatever follows the result until the wanted page is on top. The limit of
        // 30 turns keeps an unexpected page from holding the loop for ever; the Reach after it
        // then tells whether the page has come.
        for (var i = 0; i < 30 && (SceneRoot.Instance.currentScene is not { isSceneEnable: true } scene || scene.sceneTag != list); i++)
        {
            // Presses Continue only when the result page shows its answers. Before that, and on
            // other pages, a tap near the upper edge moves things on.
            if (
                SceneRoot.Instance.currentScene is { isSceneEnable: true, sceneTag: "BattleResultStory" }
                && ((BattleResultStory)SceneRoot.Instance.activeScene!).answers.Active
            )
                StartStops.Press(v, "Continue");
            else
                v.Tap(.8f, .11f);
            v.Wait(1);
        }
        v.Reach(list);
    }

    /// <summary>From the page of a stage, or from the choice of fighters, into the ring with the first three.</summary>
    public static void GoIn(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        var root = SceneRoot.Instance;
        // Deals with whatever lies between the stage and the choice of fighters: agrees to the
        // ticket question and taps through tales and the entry of opponents. If the choice is
        // already open, it ends at once.
        v.Until(
            () =>
            {
                if (root.currentScene is StorySkipTicketDialog { isSceneEnable: true } question)
                    v.Press(question.yesButton);
                else if (root.currentScene is StoryDemo or OpponentCutin)
                    v.Tap(.5f, .5f);
                return root.currentScene is Select6_3 { isSceneEnable: true };
            },
            "the choice of fighters",
            60
        );
        v.Wait(1);
        // Looks a second time after the pause, since the entry of the opponents may come up over
        // the choice only after it was first seen.
        v.Until(
            () =>
            {
                if (root.currentScene is OpponentCutin)
                    v.Tap(.5f, .5f);
                return root.currentScene is Select6_3 { isSceneEnable: true };
            },
            "the opponents"
        );
        var page = (Select6_3)root.currentScene!;
        // The three are copied into an array first, because each press changes the page whose
        // model is being read. With fewer than three members it takes those there are.
        foreach (var member in page.members.Model.All.Take(3).ToArray())
            v.Press(((IconSelectableBase)page.members.CellOf(member)).button!);
        v.Press(page.decideButtonObj);
    }

    /// <summary>Up to the question who fights. Whoever comes there for the first time is told something.</summary>
    public static void AskWhoFights(Visitor v, int episode)
    {
        Begin(v, episode);
        ReachUntold(v, "Select6_3");
    }

    /// <summary>Whoever comes there for the first time is told something.</summary>
    private static void ReachUntold(Visitor v, string tag) =>
        v.Until(
            () =>
            {
                // Looks at the scene on top, not at the active one beneath it, and sends Back in
                // each turn as long as the tutorial picture is there. More than one picture in a
                // row is therefore closed as well.
                if (SceneRoot.Instance is { currentScene: { isSceneEnable: true, sceneTag: "TutorialImagePopupDialog" } })
                    v.Press(Engine.Input.Key.Back);
                return SceneRoot.Instance.currentScene is { isSceneEnable: true } scene && scene.sceneTag == tag;
            },
            tag
        );

    private static void Begin(Visitor v, int episode)
    {
        using var _ = v.Host.World.Enter();
        // Not from another fight: it would be taken for the new one.
        v.Open("StoryList");
        var stage = DataBaseRoot.Original.story_main.data[episode].story_master_normal_id;
        // Starts the battle without passing the page of the stage. It returns before the choice of
        // fighters is there, so the caller has to wait for it.
        new StoryBattle(SceneRoot.Instance, DataBaseRoot.Original.story_master.GetData(stage)!).Choose();
    }

    private static void Follow(Visitor v, string target)
    {
        using var _ = v.Host.World.Enter();
        // Going by way of Home makes the wait below meaningful: two targets in a row may lead to
        // the same kind of page, and the old one would otherwise pass for the new.
        v.Open("Home");
        SceneRoot.Instance.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, target));
        // Only the part before the first underscore names the page: StoryList_20_50010101 waits
        // for StoryList. Whether the right tab or event is shown is not checked here.
        v.Reach(target.Split('_')[0]);
        v.Frames(40);
    }
}
