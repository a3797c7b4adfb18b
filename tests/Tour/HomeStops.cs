/*
 * Scripts named stops that drive the running game through home, the login bonus, presents,
 * missions, the voyage dialog and couriers. A stop pairs a name with an action on the Visitor,
 * which taps places, presses labelled buttons, changes player data directly or waits for a scene.
 * The stops in All form a chain: many begin in the scene, with the data and at the hour that an
 * earlier one left behind, so moving or dropping one can strand those after it. Companions are
 * separate and prepare their own scene. Clock is shared by them all, and HourStops turns it on as
 * well.
 */
using Vortan.Api;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Game.Couriers;
using Vortan.Game.Home;
using Vortan.Game.LoginBonus;
using Vortan.Game.Missions;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Net;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>Home and what belongs to a day in the harbour.</summary>
internal static class HomeStops
{
    /// <summary>The servers' clock, which can be turned on. It begins in a week of the forked road, which takes place every other one.</summary>
    public static SettableClock Clock { get; } = new() { Ahead = TimeSpan.FromDays(IsOtherWeek ? 7 : 0) };

    /// <summary>
    /// Counts whole weeks since a fixed day, in time nine hours ahead of UTC, and is true in the
    /// odd ones. Ten days after it, 10 / 7 is 1 and 1 % 2 is 1, so Clock starts 7 days ahead; 17 /
    /// 7 is then 2, an even week. Clock reads this once, when it is created, so a week that ends
    /// during a run does not move it.
    /// </summary>
    private static bool IsOtherWeek => (DateTime.UtcNow.AddHours(9) - new DateTime(2026, 1, 5)).Days / 7 % 2 == 1;

    /// <summary>
    /// Only GetUtcNow is overridden. Local time follows it, since TimeProvider derives that from
    /// GetUtcNow, but timestamps and timers keep the real pace: turning the clock on makes no timer
    /// fire earlier.
    /// </summary>
    public sealed class SettableClock : TimeProvider
    {
        /// <summary>
        /// Stops add to this and do not set it back, so the shifts pile up over a run: a day in
        /// day-changed, eight hours in couriers, five minutes for each battle in HourStops.Won.
        /// </summary>
        public TimeSpan Ahead { get; set; }

        /// <summary>
        /// Adds the shift at each read instead of storing a moment, so time keeps running between
        /// two changes of Ahead.
        /// </summary>
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
    }

    /// <summary>Whoever leads the party greets the player: <c>--home --like at-home-</c>.</summary>
    public static IEnumerable<Stop> Companions =>
        Cast
            .Playable.Where(static member => !member.IsAvatar)
            .Select(static member => new Stop(
                $"at-home-{member.Name}",
                v =>
                {
                    // The stop before this one ends on Home. Going elsewhere first means that Home
                    // is entered again after the leader has changed, and so greets with the new
                    // one.
                    v.Open("PresentBoxScene");
                    // The variable named _ is a real one: it keeps the world entered until the
                    // action ends, through the calls to Open and Wait as well.
                    using var _ = v.Host.World.Enter();
                    var parties = UserDataRoot.Instance.UserData.party;
                    // Slot 0 of the active party is the leader's, and the greeting goes by it. The
                    // other slots stay as they were.
                    parties.partyInfo[parties.activePartyIndex].characters[0] = new(member.Id, 0, []);
                    v.Open("Home");
                    v.Wait(2);
                }
            ));

    /// <summary>
    /// Each read builds a new list, but not a new state: the scene, the player's data and Clock
    /// stay as the last run stop left them. Keep the order when adding a stop, and leave the game
    /// where the next one expects it.
    /// </summary>
    public static IEnumerable<Stop> All =>
        [
            // What only the way home has shown leaves memory after some seconds.
            new("home-calm", v => v.Frames(660)),
            // In her festival coat and with another wind, as every stop after this one shows her.
            new(
                "home-dressed",
                v =>
                {
                    // The coat and the wind are changed away from Home, so that the visit below is
                    // the first to show them.
                    v.Open("CharacterTop");
                    // A block here, not a declaration: the world is left again before Home is
                    // opened.
                    using (v.Host.World.Enter())
                    {
                        var avatar = UserDataRoot.Instance.UserData.unit.avatarInfo;
                        avatar.UpdateStyle(costumeId: 3, accessory2Id: 0);
                        avatar.UpdateFormId(1);
                    }
                    v.Open("Home");
                    v.Wait(2);
                }
            ),
            new(
                "home-letter",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Takes the first letter, so HarbourLetters.All must hold at least one; an
                    // empty list would throw here. Its date below comes from Clock, so that it
                    // agrees with the servers' day and not with the machine's.
                    var letter = HarbourLetters.All[0];
                    SceneRoot.Instance.Open<NoticeMessageDialog>(dialog =>
                        dialog.Setting(
                            new()
                            {
                                MessageText = new(letter.English),
                                ReceiveDate = Clock.GetUtcNow().ToUnixTimeMilliseconds(),
                                MustCheckFlag = 1,
                                DoNotShowAgainFlag = 1,
                            }
                        )
                    );
                    v.Reach("NoticeMessageDialog");
                }
            ),
            new(
                "home-later",
                v =>
                {
                    // Home was already shown by the stops before. Leaving it makes the next change
                    // a second visit, which is the one being measured.
                    v.Open("PresentBoxScene");
                    // Both counts start together, just before the change of scene: real
                    // milliseconds from the stopwatch and pictures from the world's own clock.
                    // Anything put between this line and the change would be counted too.
                    var (clock, frames) = (System.Diagnostics.Stopwatch.StartNew(), v.Host.World.Clock.Frame);
                    using (v.Host.World.Enter())
                        SceneRoot.Instance.ChangeScene("Home");
                    // The tag alone is not enough, as the scene must also be enabled. While there
                    // is no current scene the pattern is simply false, so the wait goes on instead
                    // of throwing.
                    v.Until(() => SceneRoot.Instance is { CurrentSceneTag: "Home", currentScene.isSceneEnable: true }, "home");
                    // The figures are only printed. No limit is compared with them, so a slow
                    // visit shows up in the output and not as a failure here.
                    Console.WriteLine($"second visit: {clock.ElapsedMilliseconds} ms, {v.Host.World.Clock.Frame - frames} frames");
                    v.Wait(14);
                }
            ),
            new(
                "home-touch",
                v =>
                {
                    v.Tap(.5f, .35f);
                    v.Frames(45);
                }
            ),
            new(
                "home-hold",
                v =>
                {
                    // Raw touches count the height from the opposite edge to Tap. This .65 is 1 -
                    // .35, the very place that home-touch taps.
                    var place = new System.Numerics.Vector2(.5f, .65f) * v.Host.Input.ScreenSize;
                    // A tap would be too short, so the finger goes down and stays for 40 frames
                    // before it is lifted at the same place. The Ended touch has to follow, or
                    // finger 0 would still be down for later stops.
                    v.Host.Input.Touch(0, TouchPhase.Began, place);
                    v.Frames(40);
                    v.Host.Input.Touch(0, TouchPhase.Ended, place);
                    v.Reach("CharacterDetailed");
                    v.Frames(30);
                }
            ),
            new(
                "home-closed",
                v =>
                {
                    // Leaves the page that home-hold opened. Home has to be back before the tap,
                    // because the place tapped means something only there.
                    v.Press(Key.Back);
                    v.Reach("Home");
                    v.Tap(.92f, .136f);
                    v.Reach("CommonDialog");
                }
            ),
            new(
                "home-advice",
                v =>
                {
                    v.Until(() => GeneralRoot.Instance.promotingPurchases.isPurchasesEnable, "the end of the greetings", 60);
                    // No battle is fought for this: the event of a failed story is raised by hand,
                    // with the first main story's id, once the greetings on Home are over and the
                    // mission list is open.
                    v.Open("MissionList");
                    using (v.Host.World.Enter())
                        PlayerEvents.Current.Raise(
                            new StoryFailed(Data.Master.DataBaseRoot.Original.story_main.data[0].story_master_normal_id)
                        );
                    v.Wait(1);
                }
            ),
            // Out of breath, and too poor for more: the shop is one touch away, and the day hears no second word about it.
            new(
                "home-tired",
                v =>
                {
                    v.Open("MissionList");
                    using (v.Host.World.Enter())
                    {
                        // The moment is two days ahead on the servers' clock, not the machine's,
                        // since Ahead may already have moved the two apart.
                        var (data, far) = (UserDataRoot.Instance.UserData, Clock.GetUtcNow().AddDays(2).ToUnixTimeMilliseconds());
                        // Stones, energy tickets and the tank all go to zero, because any of them
                        // left over could still buy breath and the advice would no longer have to
                        // lead to the shop.
                        data.Item.UpdateStones(0);
                        // ToArray takes a copy first, since the loop changes the same store of
                        // items that it was read from.
                        foreach (
                            var bun in UserDataRoot.Instance.ItemParameter.ItemsOf(Data.Master.ItemCategory.Type.ENERGY_TICKET).ToArray()
                        )
                            data.Item.UpdateOtherItem(bun.ItemType, bun.ItemId, 0);
                        data.common.stamina.UpdateTank(0);
                        // Stamina is given as a point in time and not as an amount. One that lies
                        // two days ahead leaves her out of breath.
                        data.common.stamina.UpdateStamina(far);
                    }
                    v.Wait(2);
                }
            ),
            new(
                "home-tired-shop",
                v =>
                {
                    // Found by its English label, as other buttons in these stops are: a changed
                    // text or another language breaks the stop.
                    v.Press(Finger.Find("Have a look"));
                    v.Reach("Shop");
                    v.Wait(1);
                }
            ),
            new(
                "home-tired-again",
                v =>
                {
                    // Only the stamina is set again, because home-tired has already emptied the
                    // stones, the tickets and the tank. The list is opened first, as it was there,
                    // so that both pictures can be compared.
                    v.Open("MissionList");
                    using (v.Host.World.Enter())
                        UserDataRoot.Instance.UserData.common.stamina.UpdateStamina(Clock.GetUtcNow().AddDays(2).ToUnixTimeMilliseconds());
                    v.Wait(2);
                }
            ),
            new(
                "day-changed",
                v =>
                {
                    v.Tap(.5f, .5f);
                    v.Frames(60);
                    v.Wait(1);
                    // A whole day changes the date at whatever hour the tour runs, where a few
                    // hours might not. The change of scene comes after it, so that it already
                    // happens on the new day.
                    Clock.Ahead += TimeSpan.FromDays(1);
                    SceneRoot.Instance.ChangeScene("PresentBoxScene");
                    v.Reach("PresentBoxScene");
                }
            ),
            // A battle that was found again at home is lost: whoever gets better then wants to try again.
            new(
                "lost-from-home",
                static v =>
                {
                    v.CloseAll();
                    v.Open("Home");
                    using var _ = v.Host.World.Enter();
                    var (root, tables) = (SceneRoot.Instance, DataBaseRoot.Original);
                    // Index 3 is the fourth main story, in its normal stage. The battle runs
                    // beside this action, which goes on at once and then plays and ends it through
                    // StartStops.
                    root.Run(new StoryBattle(root, tables.story_master.GetData(tables.story_main.data[3].story_master_normal_id)!).Start());
                    StartStops.Fight(v);
                    StartStops.End(v, isWon: false);
                    v.Until(
                        () =>
                        {
                            // The condition does work of its own: each check first taps the middle
                            // to get past the pages of the result, then looks whether the answers
                            // are active. Any other scene, or none, counts as not yet.
                            v.Tap(.5f, .5f);
                            return root.activeScene is Game.Results.BattleResultStory { answers.Active: true };
                        },
                        "what helps"
                    );
                    // Fingers that still fight open nothing.
                    v.Frames(60);
                }
            ),
            new(
                "lost-from-home-dressed",
                static v =>
                {
                    StartStops.Press(v, "Better equipment");
                    v.Reach("EquipChangeSelect");
                    v.Frames(60);
                    StartStops.Press(v, "Save");
                    // The winds may be explained over it.
                    v.Until(static () => SceneRoot.Instance.activeScene is StoryDetail { isSceneEnable: true }, "the stage");
                }
            ),
            new(
                "post",
                v =>
                {
                    // Home is asked for, but the login bonus is awaited, as it stands in the way
                    // on a day that still has one to give. Without the day that day-changed added,
                    // there may be none.
                    SceneRoot.Instance.ChangeScene("Home");
                    v.Reach("LoginBonusFlow");
                    v.Wait(3);
                }
            ),
            new(
                "post-stamp",
                v =>
                {
                    v.Tap(.3f, .49f);
                    v.Reach("SpecialLoginBonus");
                    v.Wait(1);
                }
            ),
            new(
                "post-arrives",
                v =>
                {
                    // Nothing is touched here: the gift comes by itself after the stamp, so this
                    // stop must directly follow post-stamp.
                    v.Reach("DialogItemAcquisitionDialog");
                    v.Frames(50);
                }
            ),
            new(
                "post-tomorrow",
                v =>
                {
                    v.Tap(.5f, .66f);
                    v.Reach("SpecialLoginBonus");
                    v.Frames(20);
                }
            ),
            new(
                "post-day",
                v =>
                {
                    // Presses the last day on the card. The cast throws if another scene is
                    // current, so post-tomorrow must have closed the gift and come back to the
                    // card.
                    v.Press(((StampCard)SceneRoot.Instance.currentScene!).loginBonusItem[^1].Button);
                    v.Reach("ItemListDialog");
                }
            ),
            new(
                "post-lantern",
                v =>
                {
                    // Goes back one level at a time, from the list to the card to the overview,
                    // and waits at each. A tap sent too early would land on the scene that is
                    // still leaving.
                    v.Press(Key.Back);
                    v.Reach("SpecialLoginBonus");
                    v.Tap(.5f, .97f);
                    v.Reach("LoginBonusFlow");
                    v.Tap(.3f, .59f);
                    v.Reach("SerialLoginBonus");
                    v.Wait(1);
                }
            ),
            new(
                "post-lantern-gift",
                v =>
                {
                    v.Reach("SerialLoginBonusRewardDialog");
                    v.Frames(40);
                }
            ),
            new(
                "post-lantern-lit",
                v =>
                {
                    v.Tap(.5f, .5f);
                    v.Reach("SerialLoginBonus");
                    v.Frames(40);
                }
            ),
            new(
                "post-wish",
                v =>
                {
                    v.Tap(.5f, .97f);
                    v.Reach("LoginBonusFlow");
                    v.Tap(.42f, .835f);
                    v.Frames(20);
                }
            ),
            new(
                "day-home",
                v =>
                {
                    v.Press(Finger.Find("Go home"));
                    v.Reach("Home");
                    v.Wait(3);
                    // What came with the post may want to be explained.
                    for (var page = 0; GeneralRoot.Instance.uiTutorial.isShow && page < 6; page++)
                    {
                        // One tap turns one page. If no guide shows there is no tap at all, and
                        // after six the stop goes on either way, so the loop cannot run forever.
                        v.Tap(.5f, .5f);
                        v.Wait(1);
                    }
                }
            ),
            new(
                "day-fighter",
                v =>
                {
                    // Gifts that wait stand before her on home's strip.
                    using (v.Host.World.Enter())
                        SceneRoot.Instance.ChangeInstantScene(
                            "HomeDirectionNotice",
                            static () => ((HomeDirectionNotice)SceneRoot.Instance.activeScene!).Setting([1])
                        );
                    // The notice was asked for, but the wait is for HomeDirectionFlow, the scene
                    // it leads on to. The limit is given as 60 here and for the steps up to her
                    // card.
                    v.Until(
                        () => SceneRoot.Instance is { CurrentSceneTag: "HomeDirectionFlow", currentScene.isSceneEnable: true },
                        "the new fighter",
                        60
                    );
                    v.Frames(40);
                }
            ),
            new(
                "day-fighter-loading",
                v =>
                {
                    // Looks at the tag alone, without asking whether the scene is enabled, because
                    // the picture wanted is the one during loading.
                    v.Until(() => SceneRoot.Instance.CurrentSceneTag == "BeforePreviewLoad", "the way to the fight", 60);
                    v.Frames(60);
                }
            ),
            new(
                "day-fighter-fight",
                v =>
                {
                    v.Until(() => SceneRoot.Instance is { CurrentSceneTag: "Battle", currentScene.isSceneEnable: true }, "the fight", 60);
                    v.Wait(5);
                }
            ),
            new("day-fighter-great", v => v.Wait(4)),
            new(
                "day-fighter-card",
                v =>
                {
                    // This is the tag that day-fighter waited for. It cannot be met by that
                    // earlier visit, since day-fighter-fight has seen Battle become the current
                    // scene in between.
                    v.Until(
                        () => SceneRoot.Instance is { CurrentSceneTag: "HomeDirectionFlow", currentScene.isSceneEnable: true },
                        "her card",
                        60
                    );
                    v.Frames(50);
                }
            ),
            new("day-fighter-draw", v => v.Wait(3)),
            new(
                "home-again",
                v =>
                {
                    v.Tap(.5f, .66f);
                    v.Reach("Home");
                    v.Wait(1);
                }
            ),
            new(
                "day-voyage",
                v =>
                {
                    using (v.Host.World.Enter())
                        SceneRoot.Instance.Open<MissionPlanSelectDialog>(static dialog => dialog.Setting(null));
                    v.Reach("MissionPlanSelectDialog");
                    v.Frames(30);
                }
            ),
            new(
                "day-news",
                v =>
                {
                    v.Press(Finger.Find("Later"));
                    v.Reach("Home");
                    v.Press(Finger.Find("News"));
                    v.Reach("InformationList");
                    v.Wait(1);
                }
            ),
            new(
                "day-notice",
                v =>
                {
                    v.Tap(.5f, .22f);
                    v.Reach("InformationDetail");
                    v.Wait(1);
                }
            ),
            new(
                "day-over",
                v =>
                {
                    // Each Back is followed by its own wait. Two in a row might both reach the
                    // notice and leave the list open.
                    v.Press(Key.Back);
                    v.Reach("InformationList");
                    v.Press(Key.Back);
                    v.Reach("Home");
                }
            ),
            new(
                "voyage-guide",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // A '0' marks a step as not yet explained, as missions-first shows, so after
                    // this every one of the hundred steps is new again. It comes before the dialog
                    // opens, since the guide is expected to start over it.
                    UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
                        new(UserData.TutorialData.TUTORIAL_END_KEY, new string('0', 100)),
                    ]);
                    v.Open("MissionList");
                    SceneRoot.Instance.Open<MissionPlanSelectDialog>(static dialog => dialog.Setting(null));
                    v.Until(() => GeneralRoot.Instance.uiTutorial.isShow, "the guide");
                    v.Frames(40);
                }
            ),
            new(
                "voyage-guide-2",
                v =>
                {
                    v.Tap(.5f, .5f);
                    v.Frames(50);
                }
            ),
            new(
                "voyage-guide-3",
                v =>
                {
                    v.Tap(.5f, .45f);
                    v.Frames(70);
                }
            ),
            new(
                "voyage-guide-4",
                v =>
                {
                    v.Tap(.5f, .5f);
                    v.Frames(50);
                }
            ),
            new(
                "voyage-guide-5",
                v =>
                {
                    // The pages before and after are passed by tapping a fixed place; here the
                    // button itself is found and pressed.
                    v.Press(Finger.Find("Rewards"));
                    v.Frames(70);
                }
            ),
            new(
                "voyage-guide-over",
                v =>
                {
                    v.Tap(.5f, .5f);
                    v.Frames(70);
                }
            ),
            new(
                "presents",
                v =>
                {
                    v.Open("PresentBoxScene");
                    v.Wait(1);
                }
            ),
            new(
                "present-one",
                v =>
                {
                    v.Tap(.87f, .27f);
                    v.Reach("DialogItemAcquisitionDialog");
                    v.Frames(50);
                }
            ),
            new(
                "presents-all",
                v =>
                {
                    // The first tap closes the gift of present-one. Only when the list is back
                    // does the second ask for all the others, which ends in the same kind of
                    // dialog.
                    v.Tap(.5f, .66f);
                    v.Reach("PresentBoxScene");
                    v.Tap(.5f, .845f);
                    v.Reach("DialogItemAcquisitionDialog");
                    v.Frames(60);
                }
            ),
            new(
                "presents-taken",
                v =>
                {
                    v.Press(Key.Back);
                    v.Reach("PresentBoxScene");
                    v.Tap(.75f, .175f);
                    v.Frames(60);
                }
            ),
            // The guide explains the first reward.
            new(
                "missions-first",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    // The wins are reported, and answered, before the list opens, so that it has
                    // something to collect. ReportWins enters the world once more inside this
                    // entry.
                    ReportWins(v);
                    // One character for each step, at the index of its enum value: '1' for known,
                    // '0' for new. With all at '1' and one put back to '0', the guide has just
                    // that single step left to explain.
                    var known = new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH).ToCharArray();
                    known[(int)UserData.TutorialData.TUTORIAL_STEP_TYPE.FLARION_POINT] = '0';
                    UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
                        new(UserData.TutorialData.TUTORIAL_END_KEY, new string(known)),
                    ]);
                    v.Open("MissionList");
                    v.Wait(1);
                }
            ),
            new(
                "missions-first-level",
                static v =>
                {
                    v.Press(Finger.Find("Collect all"));
                    v.Reach("DialogItemAcquisitionDialog");
                    v.Frames(50);
                    v.Press(Key.Back);
                    v.Wait(2);
                }
            ),
            new(
                "missions-first-way",
                static v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.Tap(.5f, .8f);
                    // Once the guide has gone, the next touch counts.
                    var place = Finger.PlaceOf(Finger.Find("Go")) / v.Host.Input.ScreenSize;
                    // PlaceOf counts the height from the opposite edge to Tap, so it is turned
                    // round: a button at .2 of the height is tapped at .8.
                    v.Tap(place.X, 1 - place.Y);
                    // Any scene but the mission list will do, as the first button may lead to
                    // different places. No active scene at all counts as having left, too.
                    v.Until(static () => SceneRoot.Instance.activeScene is not Game.Missions.MissionList, "where it leads", 15);
                    v.Wait(1);
                }
            ),
            new(
                "missions",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    ReportWins(v);
                    // The guide has stops of its own.
                    UserDataRoot.Instance.UserData.Tutorial.UpdateStepId((int)UserData.TutorialData.TUTORIAL_STEP_TYPE.FLARION_POINT);
                    v.Open("MissionList");
                    v.Wait(1);
                }
            ),
            new(
                "missions-collect",
                v =>
                {
                    v.Tap(.5f, .845f);
                    v.Reach("DialogItemAcquisitionDialog");
                    v.Frames(50);
                }
            ),
            new(
                "missions-after",
                v =>
                {
                    v.Press(Key.Back);
                    v.Frames(60);
                    v.Wait(1);
                }
            ),
            new(
                "missions-voyage",
                v =>
                {
                    v.Tap(.9f, .177f);
                    v.Frames(30);
                }
            ),
            // A week's work at once is enough for a level.
            new(
                "level-up",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Each of these seven is reported 15 times, all in one request: pairs such as
                    // (134, 15), (135, 15) and so on.
                    int[] feats = [134, 135, 140, 141, 142, 144, 145];
                    Ask(v, SceneRoot.Instance.Run(Feats.Report([.. feats.Select(static feat => (feat, 15))])));
                    // The stops before left the mission list open. Going away and back enters it
                    // again after the report, with the new rewards to collect.
                    v.Open("PresentBoxScene");
                    v.Open("MissionList");
                    v.Press(Finger.Find("Collect all"));
                    v.Reach("DialogItemAcquisitionDialog");
                    v.Wait(1);
                    v.Press(Finger.Find("OK"));
                    // The next dialog has the same tag as the one just closed. Without waiting
                    // until nothing is piled up, Reach could be satisfied by the old one.
                    v.Until(static () => SceneRoot.Instance.piledScene == null, "the next news");
                    v.Reach("DialogItemAcquisitionDialog");
                    v.Wait(1);
                }
            ),
            new(
                "level-up-after",
                v =>
                {
                    v.Press(Finger.Find("OK"));
                    v.Wait(2);
                }
            ),
            // Several couriers are back at once. The answers wait until all parcels are open.
            new(
                "couriers",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    Ask(v, ClientRequest.Instance.GetDispatchInfo(isForce: true)!);
                    // Not read yet: the query runs when the starts are gathered below, so it sees
                    // the units as they are after the servers' answer.
                    var fighters = UserDataRoot.Instance.UserData.unit.unitInfo.Where(static unit =>
                        unit is { isDispatch: false, isTraining: false }
                    );
                    var slips = DispatchFunction.FreeSlips.DistinctBy(static slip => slip.DiId);
                    var routes = DispatchFunction.Lines.Where(static line => line.DlStatus == 1);
                    // Zip stops at the shortest of the three. With 3 routes, 5 slips and 2 free
                    // fighters, two couriers leave, each with one fighter, and no route, slip or
                    // fighter is used twice.
                    List<StartDispatchInfo> starts =
                    [
                        .. routes
                            .Zip(slips, fighters)
                            .Select(static way => new StartDispatchInfo(way.First.DlId, way.Second.DiInsId, [(short)way.Third.id], 0)),
                    ];
                    Ask(v, ClientRequest.Instance.StartDispatch(new StartDispatchRequest(0, starts, TimeFunction.NowUnixTime)));
                    // Must come after the answer to the start. Turned on earlier, the clock would
                    // move the departures along with it, and nobody would be back when the
                    // couriers' page opens.
                    Clock.Ahead += TimeSpan.FromHours(8);
                    SceneRoot.Instance.Open<DispatchTop>();
                    v.Reach("DispatchResultBulk");
                    v.Frames(30);
                }
            ),
            new("couriers-back", static v => v.Wait(3)),
        ];

    /// <summary>
    /// Waits by asking IsDone again and again, and looks at nothing else: callers learn that the
    /// command has ended, not what came of it.
    /// </summary>
    private static void Ask(Visitor v, IWait command) => v.Until(() => command.IsDone, "the servers");

    /// <summary>Three battles won, as a battle reports them.</summary>
    private static void ReportWins(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        // Each pair is a feat's number and how often it happened, and all three go out in one
        // report. The method returns only when that is done, so callers can open the mission list
        // straight after.
        Ask(v, SceneRoot.Instance.Run(Feats.Report((145, 3), (133, 6), (143, 5))));
    }
}
