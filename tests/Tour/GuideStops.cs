/*
 * Brings up views of the shell that depend on the player's state, by changing that state in memory
 * and then opening the page that reacts to it. Lessons are opened directly, one stop for each
 * entry of the list, while Visit goes to a page as a player would and lets the game decide what to
 * explain. Most stops find their own way to their page; only a next visit relies on the first
 * visit just before it.
 */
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
    /// <summary>
    /// Each entry becomes a stop named after it, so Lesson.Dop gives "lesson-Dop". A new entry
    /// needs nothing else.
    /// </summary>
    private static readonly Lesson[] lessons =
    [
        Lesson.BattleMember,
        Lesson.EventStoryBonus,
        Lesson.EventStoryChallenge,
        Lesson.EventStoryOriginal,
        Lesson.EventStorySpecial,
        Lesson.PvPReward,
        Lesson.TotalBattle,
        Lesson.PvpBattle,
        Lesson.RatingBattle,
        Lesson.RatingSeason,
        Lesson.EventStoryHowToPlay,
        Lesson.CharaExp,
        Lesson.ZPower,
        Lesson.CharaStatus,
        Lesson.Dop,
        Lesson.DopParty,
        Lesson.GasyaCharactorRarity,
    ];

    public static IEnumerable<Stop> All =>
        [
            .. lessons.Select(static lesson => new Stop(
                $"lesson-{lesson}",
                v =>
                {
                    v.CloseAll();
                    // Asks for the dialog itself, so it comes up whether or not the player has
                    // seen this lesson.
                    SceneRoot.Instance.Run(TutorialFunction.OpenTutorialDialog(lesson));
                    v.Reach("TutorialPopupDialog");
                }
            )),
            new(
                "lesson-pages",
                v =>
                {
                    v.CloseAll();
                    // Two lessons in one dialog give it more than one page to turn.
                    SceneRoot.Instance.Run(TutorialFunction.OpenTutorialDialog(Lesson.RatingBattle, Lesson.RatingSeason));
                    v.Reach("TutorialPopupDialog");
                    var pages = ((TutorialPopupDialog)SceneRoot.Instance.currentScene!).scrollView;
                    v.Tap(.5f, .4f);
                    // The number alone isn't enough: the next drag must not begin while the page
                    // still slides.
                    v.Until(() => pages is { nowPage: 1, isMoving: false }, "the second page");
                    v.Frames(20);
                    // A finger going from .3 to .8 pulls the page before into view; the way from
                    // .8 to .3 brings the next one.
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
                "invited",
                v =>
                {
                    v.Open("Home");
                    using var _ = v.Host.World.Enter();
                    // Raised before the footer opens, so that it comes up with the invitation
                    // already known.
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
                        // Shows what was granted under a tag, so it must be the same tag as in
                        // Grant above.
                        SceneRoot.Instance.Run(SceneRoot.Instance.ItemGetProc(ItemParameter.TAG_VIP_REWARD));
                        v.Reach("DialogItemAcquisitionDialog");
                        v.Press(Finger.Find("OK"));
                        v.Reach("TitlePlateRewardDialog");
                        // The second title's plate stays open as the end of the stop. The first is
                        // closed, and the list must be back before the next grant.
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
                    // Gives one each of stamps 0, 3 and 6, so the card shows both filled and empty
                    // places.
                    foreach (var stamp in new[] { 0, 3, 6 })
                        player.Item.UpdateOtherItem(ItemCategory.Type.WISHORB, stamp, 1);
                    player.Align.UpdateInSessionCooperateEventFlg(true);
                    player.Align.UpdateGetCooperateEvent(new() { EndDate = TimeFunction.NowUnixTime + 40_000_000 });
                    letter.UpdateData(TimeFunction.NowUnixTime, 0, "The summer cup begins on Friday.", "");
                    // Home is left first, so that it opens anew and takes in the data changed
                    // above.
                    v.Open("MissionList");
                    v.Open("Home");
                    v.Wait(2);
                }
            ),
        ];

    /// <summary>
    /// A next visit resets nothing, so it shows the page with the lessons that the first visit has
    /// used up.
    /// </summary>
    private static void Visit(Visitor v, string place, bool isFirst = false)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        v.Open("MissionList");
        // Clears each mark of a finished lesson: a length of 4 would give "0000". It must happen
        // before the change of scene, when the game looks at the marks.
        if (isFirst)
            UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
                new(UserData.TutorialData.TUTORIAL_END_KEY, new string('0', UserData.TutorialData.KVS_ALLOW_LENGTH)),
            ]);
        SceneRoot.Instance.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, place));
        // The part after the underscore belongs to the request and not to the scene's tag:
        // "StoryList_2" waits for "StoryList", and "OnlineBattleTop" stays whole.
        v.Until(() => SceneRoot.Instance.activeScene?.sceneTag == place.Split('_')[0], place);
        v.Wait(2);
    }
}
