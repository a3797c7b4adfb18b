/*
 * Walks a running game through play with a partner as a chain of stops, which Guide.Run visits in
 * order with one Visitor. Many stops press or tap on the screen an earlier one left open, so
 * moving or removing one can strand those behind it. Fresh starts go through Show, which clears
 * the screen, opens a scene with its settings and waits until it can be used. The helpers share
 * TandemMatch.Current, which OpenRoom and Meet wait on, and the clock of HomeStops, which
 * BeFriends and BeAsked push ahead.
 */
using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Vortan.Game.Tutorial;
using Vortan.Game.Versus;
using Vortan.Game.Widgets;
using Vortan.Matches;
using Vortan.Net;
using Vortan.Peer.Link;
using Vortan.Rules.Stories;

namespace Vortan.Tour;

/// <summary>Two players against one: with a friend, as a guest, and against a giant that keeps its wounds.</summary>
internal static class TandemStops
{
    /// <summary>
    /// The player id that BeFriends sends its request to, and looks for in the friend list to see
    /// whether that is still needed.
    /// </summary>
    private const int Resident = -10;

    /// <summary>
    /// Each access builds a new list, but the lambdas run only when a stop is visited. Lookups such
    /// as FirstStage and Giant therefore read the database of the started game, not at the time the
    /// list is made.
    /// </summary>
    public static IEnumerable<Stop> All =>
        [
            new(
                "pair-events",
                v => Show(v, static () => SceneRoot.Instance.Open<StoryList>(static list => list.Setting(StoryType.Event)), "StoryList")
            ),
            new("pair-hub", v => v.Open("DopHub")),
            new(
                "pair-stage",
                v => Show(v, () => SceneRoot.Instance.Open<DopBattleDetail>(page => page.Setting(FirstStage)), "DopBattleDetail")
            ),
            new(
                "pair-party",
                v =>
                {
                    // Starts on the stage page that pair-stage left open; the built party is only
                    // saved by the next stop.
                    OpenStops.Press(v, "Party");
                    v.Reach("DopCharacterSelect");
                    OpenStops.Press(v, "Best party");
                    v.Wait(1);
                    OpenStops.Press(v, "Build");
                    v.Wait(1);
                }
            ),
            new(
                "pair-room",
                v =>
                {
                    OpenStops.Press(v, "Save");
                    v.Reach("DopBattleDetail");
                    // Comes before the room is opened, because pair-friends later picks from the
                    // friends to invite.
                    BeFriends(v);
                    OpenRoom(v);
                }
            ),
            new(
                "pair-code-told",
                v =>
                {
                    OpenStops.Press(v, "Invite");
                    v.Reach("DopInviteMenuDialog");
                    // Thirty frames of 1/60 second give the dialog half a second of game time
                    // after it became usable.
                    v.Frames(30);
                }
            ),
            new(
                "pair-friends",
                v =>
                {
                    OpenStops.Press(v, "Invite friends");
                    v.Reach("DopInvitingDialog");
                    v.Frames(30);
                    // Picks by place, not by label: the middle of the width and 43.6 % down from
                    // the top. A changed layout of the dialog would make this tap miss without an
                    // error here.
                    v.Tap(.5f, .436f);
                    v.Frames(20);
                }
            ),
            new(
                "pair-partner",
                v =>
                {
                    OpenStops.Press(v, "Send");
                    Meet(v);
                }
            ),
            new("pair-battle", Fight),
            new(
                "pair-reward",
                v =>
                {
                    // Win checks the active scene and Reach the current one, so the result may
                    // already lie beneath the reward dialog.
                    Win(v, "DopBattleResult");
                    v.Reach("DopRewardDialog");
                    v.Wait(1);
                }
            ),
            new(
                "pair-result",
                v =>
                {
                    v.CloseAll();
                    v.Wait(2);
                }
            ),
            new(
                "pair-cleared",
                v =>
                {
                    // First the rewards, then the tasks.
                    for (var view = 0; view < 2; view++)
                    {
                        // Each round closes what lies over the result, waits three seconds of real
                        // time and presses on. Only after the second press is the episode list
                        // expected.
                        v.CloseAll();
                        v.Wait(3);
                        OpenStops.Press(v, "Continue");
                    }
                    v.Reach("DopEpisodeList");
                    v.Wait(1);
                }
            ),
            new(
                "pair-equal",
                v =>
                {
                    // Takes the first row in table order with a sync_level above zero: levels 0,
                    // 0, 50 would give the third row. Without such a row First throws and the stop
                    // fails.
                    var level = DataBaseRoot.Original.coop_level.data.First(static row => row.sync_level > 0).id;
                    Show(v, () => SceneRoot.Instance.Open<DopBattleDetail>(page => page.Setting(level)), "DopBattleDetail");
                }
            ),
            new(
                "pair-equal-rules",
                v =>
                {
                    OpenStops.Press(v, "Rules");
                    v.Reach("OnlineTournamentRuleDialog");
                    v.Frames(30);
                }
            ),
            new(
                "pair-equal-warning",
                v =>
                {
                    v.CloseAll();
                    v.Wait(1);
                    // This press brings up the warning; the button of the same name pressed by the
                    // next stop then leads on to the lobby.
                    OpenStops.Press(v, "Open a room");
                    v.Reach("OnlineBattleAbilityRestrictionDialog");
                    v.Frames(30);
                }
            ),
            new(
                "pair-equal-room",
                v =>
                {
                    OpenStops.Press(v, "Open a room");
                    v.Reach("DopBattleLobby");
                    v.Wait(2);
                }
            ),
            new(
                "pair-lesson-list",
                v =>
                {
                    // The progress must be changed before the list opens, since the following
                    // stops tap through the guide's words from there.
                    Unlearn(v);
                    var group = DataBaseRoot.Original.coop_level.GetData(FirstStage)!.coop_level_id;
                    Show(v, () => SceneRoot.Instance.Open<DopEpisodeList>(list => list.Setting(group)), "DopEpisodeList");
                }
            ),
            new(
                "pair-lesson-stage",
                v =>
                {
                    Listen(v, 1);
                    OpenStops.Press(v, "Side by Side");
                    v.Reach("DopBattleDetail");
                    v.Frames(40);
                }
            ),
            new("pair-lesson-room", v => Listen(v, 2)),
            new(
                "pair-lesson-friends",
                v =>
                {
                    // Taps three quarters across and close to the lower edge, where the guide has
                    // led. Tap turns y around, so .95 from the top is .05 of the height from the
                    // bottom.
                    v.Tap(.75f, .95f);
                    v.Reach("DopBattleLobby");
                    v.Wait(2);
                    Listen(v, 2);
                }
            ),
            new(
                "pair-lesson-partner",
                v =>
                {
                    v.Tap(.75f, .95f);
                    Meet(v);
                    v.Wait(1);
                    Listen(v, 1);
                }
            ),
            new(
                "pair-lesson-battle",
                v =>
                {
                    // Takes the place of the press on "Ready" in the helper Fight, and then joins
                    // the same course of battle.
                    v.Tap(.66f, .95f);
                    StartStops.Fight(v);
                }
            ),
            new(
                "pair-lesson-result",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // As the last step of the guide's script does it.
                    var battle = ((BattleScene)SceneRoot.Instance.activeScene!).Ring!.Battle;
                    // Reflection also reaches a setter that is not public, and nameof makes a
                    // renamed property break the build instead of the run. The result is in place
                    // before Terminate is called with the same value.
                    typeof(BattleManager).GetProperty(nameof(BattleManager.battleResult))!.SetValue(battle, Result.Win);
                    battle.Terminate(Result.Win);
                    v.Reach("DopBattleResult");
                    v.Wait(4);
                }
            ),
            new(
                "pair-lesson-after",
                v =>
                {
                    OpenStops.Press(v, "Continue");
                    v.Reach("DopEpisodeList");
                    v.Wait(1);
                }
            ),
            new(
                "guest-invited",
                v =>
                {
                    // Returns at once when pair-room has already made the friend, but lets the
                    // guest stops be run without it.
                    BeFriends(v);
                    BeAsked(v);
                    Show(v, () => SceneRoot.Instance.Open<FriendBattleInvitation>(), "FriendBattleInvitation");
                }
            ),
            new(
                "guest-coming",
                v =>
                {
                    OpenStops.Press(v, "Come");
                    v.Reach("DopBattleDetail");
                    v.Frames(40);
                }
            ),
            new(
                "guest-code",
                v =>
                {
                    v.Open("DopCodeEntry");
                    // Only fills the field; the next stop sends the code by pressing the button.
                    Type(v, "TANDEM22");
                    v.Frames(20);
                }
            ),
            new(
                "guest-stage",
                v =>
                {
                    OpenStops.Press(v, "To the room");
                    v.Reach("DopBattleDetail");
                    v.Frames(40);
                }
            ),
            new(
                "guest-room",
                v =>
                {
                    // The same label as in the stop before, but now on the stage page, from where
                    // it leads into the room.
                    OpenStops.Press(v, "To the room");
                    Meet(v);
                }
            ),
            new(
                "giant-map",
                v =>
                {
                    ShowGiant(v);
                    v.Wait(1);
                }
            ),
            new(
                "giant-warning",
                v =>
                {
                    // Opens the page directly by id, without a tap on the map, and stays at the
                    // warning for the picture.
                    Show(v, () => SceneRoot.Instance.Open<DopBattleDetail>(page => page.Setting(Giant.id)), "DopBattleDetail");
                    OpenStops.Press(v, "Open a room");
                    v.Reach("RaidWarningDialog");
                    v.Frames(30);
                }
            ),
            new(
                "giant-help",
                v =>
                {
                    OpenStops.Press(v, "Help");
                    v.Reach("HelpListSecond");
                    v.Wait(1);
                }
            ),
            new(
                "giant-room",
                v =>
                {
                    // Closes the help and whatever else is piled up, so the warning has to be
                    // called up again before it can be answered with "Yes".
                    v.CloseAll();
                    v.Wait(1);
                    OpenStops.Press(v, "Open a room");
                    v.Reach("RaidWarningDialog");
                    v.Frames(30);
                    OpenStops.Press(v, "Yes");
                    v.Reach("DopBattleLobby");
                    // No friend is invited here: the partner comes from the open search, and
                    // giant-befriend presses "Add friend" after the battle.
                    OpenStops.Press(v, "Find anyone");
                    Meet(v);
                }
            ),
            new("giant-battle", Fight),
            new(
                "giant-result",
                v =>
                {
                    Win(v, "BattleResultRaid");
                    v.Wait(3);
                    v.CloseAll();
                    v.Wait(1);
                }
            ),
            new(
                "giant-befriend",
                v =>
                {
                    OpenStops.Press(v, "Add friend");
                    v.Wait(1);
                }
            ),
            new(
                "giant-map-after",
                v =>
                {
                    ShowGiant(v);
                    // Together with the 40 frames at the end of Show this makes 90, or one and a
                    // half seconds of game time, before the picture.
                    v.Frames(50);
                }
            ),
            new(
                "giant-caught",
                v =>
                {
                    Show(v, () => SceneRoot.Instance.Open<RaidCompleteDialog>(), "RaidCompleteDialog");
                    v.Frames(40);
                }
            ),
        ];

    /// <summary>
    /// The first row in table order, which need not be the lowest id. It serves both as the stage
    /// to open and as the key to find that stage's group.
    /// </summary>
    private static int FirstStage => DataBaseRoot.Original.coop_level.data[0].id;

    /// <summary>The one that is loose this week.</summary>
    private static coop_level.Data Giant =>
        DataBaseRoot.Original.coop_level.data.First(static row =>
            DopUserData.Rounds.RaidStageOf(row.id) != null && DopUserData.Rounds.IsInSession(row.id)
        );

    /// <summary>Goes on after words of the guide.</summary>
    private static void Listen(Visitor v, int pages)
    {
        // One tap in the middle of the screen for each page, then a second of real time. The count
        // has to match the guide's words, as nothing here checks whether it has finished.
        for (var page = 0; page < pages; page++)
        {
            v.Tap(.5f, .5f);
            v.Wait(1);
        }
    }

    private static void Unlearn(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        // The value has 39 + 4 + 57 = 100 characters, all 1 but for the four zeros at the
        // zero-based places 39 to 42. A changed count on the left would shift the zeros.
        UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
            new(new(UserData.TutorialData.TUTORIAL_END_KEY), new(new string('1', 39) + "0000" + new string('1', 57))),
        ]);
    }

    private static void ShowGiant(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        // A match from earlier stops, such as guest-room, is left first; with none there is
        // nothing to do.
        TandemMatch.Current?.Leave();
        v.Open("Home");
        Show(
            v,
            () => SceneRoot.Instance.Open<SelectionStory>(map => map.Setting(Giant.coop_level_id, DifficultyType.NORMAL)),
            "SelectionStory"
        );
    }

    /// <summary>
    /// Takes an action because the scenes need settings, which Visitor.Open with its bare tag
    /// cannot pass. The tag must be that of the scene the action opens, or Reach waits until it
    /// times out.
    /// </summary>
    private static void Show(Visitor v, Action open, string sceneTag)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        open();
        v.Reach(sceneTag);
        v.Frames(40);
    }

    private static void OpenRoom(Visitor v)
    {
        OpenStops.Press(v, "Open a room");
        // The check below looks only once, so the warning needs this time to appear first.
        v.Wait(2);
        // The first stage makes equals.
        if (SceneRoot.Instance.piledScene is OnlineBattleAbilityRestrictionDialog)
            OpenStops.Press(v, "Open a room");
        v.Reach("DopBattleLobby");
        // The lobby can be usable before the room is: the match must exist and be open before
        // anybody is invited.
        v.Until(() => TandemMatch.Current is { IsOpen: true }, "the room");
        v.Frames(30);
    }

    private static void Meet(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        // A missing match does not fit the pattern and just means more waiting. The limit is 30
        // seconds instead of the usual 60, and must be passed in both real and game time.
        v.Until(() => TandemMatch.Current is { State: TandemMatch.eConnectState.Match }, "a partner", 30);
        v.Frames(40);
    }

    /// <summary>
    /// Needs the lobby with a partner in it, so a stop that calls Meet has to come before.
    /// </summary>
    private static void Fight(Visitor v)
    {
        OpenStops.Press(v, "Ready");
        StartStops.Fight(v);
    }

    /// <summary>
    /// The result is the scene tag to wait for, as battles end on different screens:
    /// DopBattleResult for a pair, BattleResultRaid for the giant.
    /// </summary>
    private static void Win(Visitor v, string result)
    {
        StartStops.Win(v);
        v.Until(() => SceneRoot.Instance.activeScene?.sceneTag == result, result);
    }

    internal static void BeFriends(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        if (UserDataRoot.Instance.UserData.friend.friendList.Exists(static friend => friend.UserId == Resident))
            return;
        var request = ClientRequest.Instance.Request(new SendFriendRequestRequest(0, Resident));
        // A finished request is not enough: the loading display must be gone too before the tour
        // goes on.
        v.Until(() => request.IsDone && !GeneralRoot.Instance.UILoading.display, "a friend");
        v.Settle();
        // The minute for his answer is skipped, not waited for. The clock stays ahead for the
        // stops that follow, and the list is requested again afterwards.
        HomeStops.Clock.Ahead += TimeSpan.FromMinutes(1);
        var friends = ClientRequest.Instance.Request(new GetFriendListRequest(0));
        v.Until(() => friends.IsDone && !GeneralRoot.Instance.UILoading.display, "his answer");
        v.Settle();
    }

    /// <summary>A friend makes up his mind at one visit at home, and asks at the next.</summary>
    private static void BeAsked(Visitor v)
    {
        // The condition is tested before each visit, so an invitation already there costs none. At
        // most nine visits follow, which moves the clock by no more than 9 × 15 = 135 minutes.
        using var _ = v.Host.World.Enter();
        // Now and then a friend asks to a fight instead.
        for (
            var visit = 0;
            visit < 9 && !PeerNetworkManager.Instance.Invitations.Any(static call => call.mode == MatchingMode.Dop);
            visit++
        )
        {
            // Leaving for another screen makes the next opening of Home a new visit.
            v.Open("DopHub");
            HomeStops.Clock.Ahead += TimeSpan.FromMinutes(15);
            v.Open("Home");
            v.Wait(2);
        }
    }

    private static void Type(Visitor v, string code)
    {
        // Sets the text directly, without key events. The code entry must be the active scene, or
        // the cast throws.
        using var _ = v.Host.World.Enter();
        ((DopCodeEntry)SceneRoot.Instance.activeScene!).codeField.Text = code;
    }
}
