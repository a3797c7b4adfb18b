using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Stats;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Game.Battle;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Tests;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;

namespace Vortan.Tour;

/// <summary>What the shell shows only at certain times: lessons, marks, the stamp event, letters about a cup.</summary>
internal static class GuideStops
{
    private static readonly Lesson[] lessons =
    [
        Lesson.BattleMember,
        Lesson.EventStoryBonus,
        Lesson.EventStoryChallenge,
        Lesson.EventStoryOriginal,
        Lesson.EventStorySpecial,
        Lesson.PvpReward,
        Lesson.TotalBattle,
        Lesson.PvpBattle,
        Lesson.RatingBattle,
        Lesson.RatingSeason,
        Lesson.EventStoryHowToPlay,
    ];

    public static IEnumerable<Stop> All =>
        [
            .. lessons.Select(static lesson => new Stop(
                $"lesson-{lesson}",
                v =>
                {
                    v.CloseAll();
                    SceneRoot.Instance.Run(TutorialFunction.OpenTutorialDialog(lesson));
                    v.Reach("TutorialPopupDialog");
                }
            )),
            new(
                "lesson-pages",
                v =>
                {
                    v.CloseAll();
                    SceneRoot.Instance.Run(TutorialFunction.OpenTutorialDialog(Lesson.RatingBattle, Lesson.RatingSeason));
                    v.Reach("TutorialPopupDialog");
                    var pages = ((TutorialPopupDialog)SceneRoot.Instance.currentScene!).scrollView;
                    v.Tap(.5f, .4f);
                    v.Until(() => pages is { nowPage: 1, isMoving: false }, "the second page");
                    v.Frames(20);
                    v.Drag(.3f, .4f, .8f, .4f, 8);
                    v.Until(() => pages is { nowPage: 0, isMoving: false }, "the first page again");
                    v.Drag(.8f, .4f, .3f, .4f, 8);
                    v.Until(() => pages is { nowPage: 1, isMoving: false }, "the second page again");
                }
            ),
            // What somebody sees who comes there for the first time, and then again.
            .. new[] { "StoryList_2", "TotalBattleListDetail", "OnlineBattleTop" }.SelectMany(static place =>
                new Stop[]
                {
                    new($"first-visit-{place}", v => Visit(v, place, isFirst: true)),
                    new($"next-visit-{place}", v => Visit(v, place)),
                }
            ),
            new(
                "hint-home",
                static v =>
                {
                    v.CloseAll();
                    v.Open("Home");
                    var home = (Game.Home.Home)SceneRoot.Instance.activeScene!;
                    SceneRoot.Instance.Run(TutorialFunction.PlayHint(8900, () => home.missions.Button.Owner.Rect));
                    v.Frames(30);
                }
            ),
            .. BattleCoach.Hands.Select(static lesson => new Stop($"taught-hint-{lesson.Words}", v => Learn(v, lesson))),
            new(
                "taught-auto",
                static v =>
                {
                    Learn(v, BattleCoach.Hands[0]);
                    v.Press(Finger.Find("AUTO"));
                    v.Frames(20);
                }
            ),
            .. BattleCoach.Pair.Select(static lesson => new Stop($"taught-pair-{lesson.Words}", v => LearnTogether(v, lesson.Words))),
            // Whoever only plays cards is through with it soon, too.
            new("taught-pair-won", static v => LearnTogether(v, words: null)),
            // A new player knocks at a door to which the guide does not point.
            new(
                "shut",
                static v =>
                {
                    v.Open("StoryList");
                    using var _ = v.Host.World.Enter();
                    UserDataRoot.Instance.UserData.Tutorial.UpdateGroupId((int)UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.STORY1);
                    var stage = SceneRoot.Instance.activeScene!.Owner.AllInChildren<Game.Widgets.RowCell>().First().Owner.Rect;
                    SceneRoot.Instance.Run(
                        TutorialFunction.PlayNaviAndMask(5703, () => stage, UIMenuMask.Navi.PositionType.Down, static () => false)
                    );
                    v.Frames(60);
                    v.Tap(.5f, .95f);
                    v.Frames(30);
                }
            ),
            new(
                "invited",
                v =>
                {
                    v.Open("Home");
                    using var _ = v.Host.World.Enter();
                    PlayerEvents.Current.Raise(new BattleInvitations(1, 0, 0));
                    SceneRoot.Instance.Open<FooterSubView>();
                    v.Reach("FooterSubView");
                }
            ),
            new(
                "new-title",
                v =>
                {
                    v.Open("MissionList");
                    using var _ = v.Host.World.Enter();
                    const int gale = 12,
                        openSky = 13;
                    foreach (var title in new[] { gale, openSky })
                    {
                        var item = new Item((short)ItemCategory.Type.TITLE, title, 1);
                        UserDataRoot.Instance.ItemParameter.Grant(
                            ItemParameter.TAG_VIP_REWARD,
                            [new RewardResult(0, item, [new ItemIns(0, item.CategoryId, title, [0, 0, 0, 1], 1, 1)])]
                        );
                        SceneRoot.Instance.Run(SceneRoot.Instance.ItemGetProc(ItemParameter.TAG_VIP_REWARD));
                        v.Reach("DialogItemAcquisitionDialog");
                        v.Press(Finger.Find("OK"));
                        v.Reach("TitlePlateRewardDialog");
                        if (title == openSky)
                            break;
                        v.Press(Finger.Find("OK"));
                        v.Reach("MissionList");
                    }
                }
            ),
            new(
                "stamp-event",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    var (player, letter) = (UserDataRoot.Instance.UserData, UserDataRoot.Instance.localSaveData.tournamentMessageCash);
                    foreach (var stamp in new[] { 0, 3, 6 })
                        player.Item.UpdateOtherItem(ItemCategory.Type.WISHORB, stamp, 1);
                    player.Align.UpdateInSessionCooperateEventFlg(true);
                    player.Align.UpdateGetCooperateEvent(new() { EndDate = TimeFunction.NowUnixTime + 40_000_000 });
                    letter.UpdateData(TimeFunction.NowUnixTime, 0, "The summer cup begins on Friday.", "");
                    v.Open("MissionList");
                    v.Open("Home");
                    v.Wait(2);
                }
            ),
        ];

    private static void Visit(Visitor v, string place, bool isFirst = false)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        v.Open("MissionList");
        if (isFirst)
            UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
                new(UserData.TutorialData.TUTORIAL_END_KEY, new string('0', UserData.TutorialData.KVS_ALLOW_LENGTH)),
            ]);
        SceneRoot.Instance.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, place));
        v.Until(() => SceneRoot.Instance.activeScene?.sceneTag == place.Split('_')[0], place);
        v.Wait(2);
    }

    /// <summary>Somebody who turns pages and plays cards, and nothing else.</summary>
    /// <param name="words">The hint that he shall see, in place of the end.</param>
    private static void LearnTogether(Visitor v, int? words)
    {
        using var _ = v.Host.World.Enter();
        var (root, frame, input) = (SceneRoot.Instance, 0, InputQueue.Of(v.Host.World));
        var teams = BattleStart.Between([9000], [13], seed: 4).Setting;
        BattleStart.Run(
            TandemBattle.Order(DataBaseRoot.Original.coop_level.data[0].id, teams.playerTeam, teams.enemyTeam, seed: 4) with
            {
                ReturnTag = "Home",
                OnBegin = BattleCoach.JoinPair,
            }
        );
        v.Until(
            () => root.activeScene is BattleScene { isSceneEnable: true, Ring.Battle.currentFlowRole: FlowRole.Round },
            "the giant",
            90
        );
        var scene = (BattleScene)root.activeScene!;
        var battle = scene.Ring!.Battle;
        var hint = words is { } id ? Words.Of(v.Host.World, LanguageMasterData.Kind.TRL, id) : null;
        v.Until(
            () =>
            {
                if (frame % 20 == 0 && battle.IsPaused(PauseFlag.All))
                    input.Touch(0, TouchPhase.Began, input.ScreenSize / 2);
                if (frame % 20 == 10 && input.Touches.Count > 0)
                    input.Touch(0, TouchPhase.Ended, input.ScreenSize / 2);
                if (frame++ % 20 == 10 && !battle.playerTeam.arts.HasReservedArts())
                    battle.playerTeam.arts.ReserveArtsSlot(frame / 20 % 4);
                input.NextFrame();
                return hint == null
                    ? battle.currentFlowRole == FlowRole.Result
                    : scene.Hud.HasHint
                        && GeneralRoot.Instance.uiTutorial.navi.group.Owner.AllInChildren<Text>().Any(text => text.Content == hint);
            },
            "the lesson",
            150
        );
        v.Frames(8);
    }

    /// <summary>Nobody touches anything until the guide speaks.</summary>
    private static void Learn(Visitor v, BattleCoach.Lesson lesson)
    {
        using var _ = v.Host.World.Enter();
        var before = SceneRoot.Instance.activeScene;
        BattleStart.Run(
            BattleStart.Practice(v.Host.World) with
            {
                ReturnTag = "Home",
                OnBegin = scene => BattleCoach.Join(scene, [lesson]),
            }
        );
        v.Until(
            () => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null, Hud.HasHint: true } now && now != before,
            "the hint",
            90
        );
        v.Frames(30);
    }
}
