/*
 * Runs the room in which two players meet before a Tandem battle. The match holds the real state;
 * the page polls it in SceneUpdate and calls Show when the state or the partner's readiness has
 * changed. Show in turn lets Bring move the partner's party and the buttons for two in or out.
 * When the match reaches Go, the page hands it to TandemResult for the fight. If the line is lost,
 * the host gets a new room where possible, and otherwise the page returns to the stage. CrewMates,
 * at the end, loads the crew list used for marking partners and for invitations.
 */
using Vortan.Api;
using Vortan.Engine.Animation;
using Vortan.Game.Battle;
using Vortan.Game.Friends;
using Vortan.Game.Party;
using Vortan.Matches;
using State = Vortan.Matches.TandemMatch.eConnectState;

namespace Vortan.Game.Tandem;

/// <summary>The room before the battle: the host invites or finds a partner, and both get ready.</summary>
public sealed partial class DopBattleLobby(PageFrame frame) : DopMatchingSceneBase(frame)
{
    /// <summary>
    /// While isLeaving is set, SceneUpdate does nothing more and Dispose leaves the match alone.
    /// The other three hold the values of the previous update, so that a change can be told from a
    /// lasting state.
    /// </summary>
    private bool isLeaving,
        wasReady,
        wasPartnerReady,
        wasMet;

    /// <summary>What the page shows of the match.</summary>
    private (State? State, bool? IsPartnerReady) shown;
    /// <summary>
    /// Given by the page before through Setting, and renewed by Reopen when the host gets another
    /// room.
    /// </summary>
    private long giantHealth;
    /// <summary>
    /// Null after the server has refused the list, empty for a player without a crew. The inviting
    /// dialog receives it as it is.
    /// </summary>
    private List<UserInfo>? crewMates = [];
    private DopMenuTutorial.eTutorialPart part;

    public required DopRaidEnemyView EnemyInfo { get; init; }
    public required AnimationContller VsAnimator { get; init; }
    public required TandemTeamView OwnPlayerInfoCom { get; init; }
    public required TandemTeamView PartnerPlayerInfoCom { get; init; }
    public required AnimationContller partnerPlace { get; init; }
    public required SceneObject Searching { get; init; }
    public required Text stateText { get; init; }

    /// <summary>Shown while the stage has partner rewards left today.</summary>
    public required Text rewardsText { get; init; }
    public required SceneObject emptyPlace { get; init; }
    public required Text emptyPlaceWords { get; init; }

    /// <summary>The seconds to get ready in, with their unit.</summary>
    public required SceneObject time { get; init; }
    public required CountDownTimer CountDown { get; init; }
    public required SceneObject InviteButtonGroup { get; init; }

    /// <summary>The buttons for two.</summary>
    public required AnimationContller matchGroup { get; init; }
    public required Text awayWords { get; init; }
    public required ButtonExpansion KickButton { get; init; }
    public required ButtonExpansion ReadyButton { get; init; }
    public required ButtonExpansion inviteButton { get; init; }
    public required ButtonExpansion BaddyFindButton { get; init; }

    /// <summary>
    /// The pattern holds for any match there is, and merely takes its stage number. Without a match
    /// the stage page is opened with no number set.
    /// </summary>
    protected override BackSceneInfo Behind =>
        Match is { DopId: var stage }
            ? BackSceneInfo.To<DopBattleDetail>(page => page.Setting(stage))
            : BackSceneInfo.To<DopBattleDetail>();

    [Screen("DopBattleLobby")]
    private static SceneObject View(UiKit ui)
    {
        // Set only when the frame builds the page below. The click handlers capture the variable
        // and read it later.
        DopBattleLobby page = null!;
        var (enemy, against) = (DopRaidEnemyView.Make(ui), ui.BigWord(Texts.Onl.Against, UiKit.WordLook.Gold, 400, 110));
        var (own, partner) = (
            TandemTeamView.Make(ui, "tandem own", (0x6C3FD8, 0x24124A)),
            TandemTeamView.Make(ui, "tandem partner", (0x2C9C6A, 0x0E3A34))
        );
        var rewards = ui.Label(Texts.Dop.RewardWaits, Style.Cell, Tint.Gold, 1000, Align.Center);
        var state = ui.Label("", Style.Name, Tint.White, 1000, Align.Center);
        state.Overflow = Overflow.Fit;
        var (digits, unit) = (
            ui.Label("", new TextStyle(120, 900) { Lean = .2f, Outline = 5 }, Tint.Lime, 300, Align.Right),
            ui.Label(Texts.Dop.Seconds, new TextStyle(64, 900) { Lean = .2f, Outline = 4 }, Tint.Lime, 120)
        );
        var time = ui.Node("time", 440, 150, UiKit.At(digits, 0, .5f, 150), UiKit.At(unit, 1, .5f, -60, -18));
        var words = ui.Label("", Style.Name, Tint.Mist, 920, Align.Center);
        words.Overflow = Overflow.Fit;
        var place = ui.Surface(Surfaces.Side("tandem place", (0x33246A, 0x1C1242)), 1024, 216, words);
        var kite = ui.Node("waiting", 600, 420, UiKit.At(ui.FlyingKite(), .5f, .5f));
        ui.AnswerFlicks(kite);
        var sky = ui.Node(
                "sky",
                1024,
                420,
                UiKit.At(kite, .5f, .5f, 0, 40),
                UiKit.At(time, .5f, .5f, 0, 40),
                UiKit.At(state, .5f, 0, 0, 60)
            )
            .Add(new OpenSky());
        // Invisible until its animation begins, which is after the page has faded in.
        against.Owner.Add(new CanvasGroup { Alpha = 0 });
        var (invite, find) = (
            ui.Button(Texts.Dop.Invite, ButtonLook.Light, 500, 124, "friends"),
            ui.Button(Texts.Dop.FindAnybody, ButtonLook.Primary, 500, 124, "search")
        );
        var (away, ready) = (
            ui.Button(Texts.Dop.SendAway, out var awayWords, ButtonLook.Night, 340, 124),
            ui.Button(Texts.Dop.Ready, ButtonLook.Primary, 660, 124, "check")
        );
        // Inviting and sending away ask questions and wait for answers, so they run as sequences
        // of the page. Finding and getting ready are single calls to the static Match, and do
        // nothing without one.
        invite.onClick += () => page.Run(page.Invite());
        find.onClick += () => Match?.Find();
        away.onClick += () => page.Run(page.SendAway());
        ready.onClick += static () => Match?.SetReady();
        foreach (var button in new[] { find, ready })
            button.SetStarting();
        // Both rows hold two buttons. Show makes sure that the first stays hidden until the second
        // has left.
        var (room, together) = (ui.Row(24, invite, find), ui.Row(24, away, ready));
        // The page arranges its parts, so what moves by itself lies inside them.
        var (partnerPart, togetherPart) = (
            ui.Node("partner place", partner.Owner.Rect.Width, partner.Owner.Rect.Height, partner),
            ui.Node("together place", together.Rect.Width, together.Rect.Height, together)
        );
        // TouchesAfter fetches this group from the node that it animates, so the node must have
        // one before the states play.
        together.Add(new CanvasGroup());
        // Offsets from the resting place: the partner's party comes from 1080 to the side, the
        // buttons from 320 below.
        Vector2 aside = new(1080, 0),
            below = new(0, -320);
        return ui.Page(
            PageKind.Over,
            Texts.GameModeName.Tandem,
            frame =>
                page = new DopBattleLobby(frame)
                {
                    EnemyInfo = enemy,
                    VsAnimator = ui.States(
                        against.Owner,
                        ("in", Move.Fade(0, 1, .15f).With(Move.Scale(2.4f, 1, .35f, Eases.OutBack))),
                        ("out", Move.Fade(1, 0, .2f).With(Move.Scale(1, 1.6f, .2f)))
                    ),
                    OwnPlayerInfoCom = own,
                    PartnerPlayerInfoCom = partner,
                    partnerPlace = ui.States(
                        partner.Owner,
                        ("in", Move.Slide(aside, default, .3f).With(Move.Fade(0, 1, .15f))),
                        ("out", Move.Slide(default, aside, .25f, Eases.InCubic).With(Move.Fade(1, 0, .25f)))
                    ),
                    Searching = kite,
                    stateText = state,
                    emptyPlace = place.Owner,
                    emptyPlaceWords = words,
                    time = time,
                    CountDown = digits.Owner.Add(new CountDownTimer()),
                    InviteButtonGroup = room,
                    matchGroup = ui.States(
                        together,
                        // After the partner.
                        ("in", Move.Slide(below, below, .1f).Then(Move.Slide(below, default, .25f)).With(TouchesAfter(.35f))),
                        ("out", Move.Slide(default, below, .2f, Eases.InCubic).With(TouchesAfter(null)))
                    ),
                    awayWords = awayWords,
                    KickButton = away,
                    ReadyButton = ready,
                    inviteButton = invite,
                    BaddyFindButton = find,
                    rewardsText = rewards,
                    bgmState = (int)MenuSounds.BgmState.Matching,
                },
            enemy,
            against,
            rewards,
            own,
            partnerPart,
            place,
            sky,
            room,
            togetherPart
        );
    }

    /// <summary>Buttons on their way don't answer touches.</summary>
    /// <param name="seconds">Null when they leave.</param>
    private static Move TouchesAfter(float? seconds) =>
        Move.Of(
            seconds ?? 0,
            Eases.Linear,
            target =>
            {
                // For the buttons coming in, .35 seconds equals the .1 of waiting and .25 of
                // sliding, so share reaches 1 just as they arrive. With null the condition is
                // false from the start, and touches are off as soon as they begin to leave.
                var group = target.Get<CanvasGroup>()!;
                return share => group.BlocksTouches = seconds != null && share >= 1;
            }
        );

    /// <param name="giantHealth">What a giant has left; nothing for others.</param>
    public void Setting(long giantHealth) => this.giantHealth = giantHealth;

    protected override IEnumerator Load()
    {
        isLeaving = false;
        crewMates = [];
        // The outer nodes are switched off, not the animated ones. IsShown reads them, so both
        // parts count as absent and the first Show can bring them in afresh.
        foreach (var part in new[] { partnerPlace, matchGroup })
            part.Owner.Parent!.Active = false;
        yield return CrewMates.Load(found => crewMates = found);
        if (Match is not { } match)
            yield break;
        // Reads the field at each call, not a copy of the list. A refused list makes everybody a
        // stranger.
        match.IsCrewMate = id => crewMates?.Exists(mate => mate.UserId == id) == true;
        // A guest counts as having finished the lessons; only a host can still be in one.
        part = match.IsHost ? DopMenuTutorial.GetTutorialPart(match.Type) : DopMenuTutorial.eTutorialPart.Done;
        // Beyond this point the match is a lesson and gets a ready-made pupil and teacher. A
        // Teacher that isn't null is how Show recognises a lesson.
        if (part >= DopMenuTutorial.eTutorialPart.Part3After)
            yield break;
        (match.Pupil, match.Teacher) = (DopMenuTutorial.GetTutorialOwnPlayerInfo(), DopMenuTutorial.GetTutorialBaddyPlayerInfo());
    }

    public override void DoneStart()
    {
        base.DoneStart();
        VsAnimator.Play("in");
        // This sound is stopped by name in FadeoutStart, so the two cues have to stay the same.
        World.Play(SystemCue.sys_corp_preparation_bg_boss);
    }

    public override void FadeoutStart()
    {
        VsAnimator.Play("out");
        World.FindService<ISystemSound>()?.Stop(SystemCue.sys_corp_preparation_bg_boss);
        base.FadeoutStart();
    }

    protected override void Show()
    {
        // Noted before the early return, so that SceneUpdate doesn't call Show again until one of
        // the two values differs.
        shown = (Match?.State, Match?.IsPartnerReady);
        if (Match is not { } match || DopUserData.Rounds.LevelOf(match.DopId) is not { } level)
            return;
        Title = DopUserData.FullTitleOf(World, level);
        Count = match.Token == "" ? "" : Words.Of(World, Texts.Dop.Room, match.Token);
        EnemyInfo.Show(level, giantHealth);
        rewardsText.Owner.Active = DopUserData.Rounds.HasAnyLimitedReward(level) && DopUserData.GetTodayLimitedRewardRestCount(level) > 0;
        // In a lesson the party comes from the match. Otherwise the player's saved party for this
        // type of stage is shown.
        if (match.Teacher != null)
            OwnPlayerInfoCom.Show(match.Own, match.DopId);
        else
            OwnPlayerInfoCom.Show(DopUserData.GetDopPlayerInfo(match.Type), match.DopId);
        // Null stands for no sign at all: readiness means nothing while there is nobody to wait
        // for.
        OwnPlayerInfoCom.Sign(match.Partner == null ? null : match.IsReady);
        // The order of the arms matters. In Match, a player who isn't ready gets no words, one who
        // is ready reads that the partner is awaited, and with both ready the last arm applies, as
        // it does for Go.
        var words = match switch
        {
            { State: State.None or State.Disconnect } or { State: State.Match, IsReady: false } => "",
            { State: State.Setup } => Words.Of(World, Texts.Dop.CallSomebody),
            { State: State.WaitMatch } => Words.Of(World, Texts.Dop.Searching),
            { State: State.MatchBuddy } => Words.Of(World, Texts.Dop.Meeting),
            { State: State.Match, IsPartnerReady: false } => Words.Of(World, Texts.Dop.WaitingForPartner),
            _ => Words.Of(World, Texts.Dop.GoingUp),
        };
        (emptyPlaceWords.Content, stateText.Content) = match.Partner == null ? (words, "") : ("", words);
        // Both calls come before the lines that use IsShown, since Bring may switch a part on at
        // once.
        Bring(partnerPlace, match.Partner != null);
        Bring(matchGroup, match.State == State.Match);
        // Until the partner's party has left, the place is taken.
        Searching.Active = emptyPlace.Active = !IsShown(partnerPlace);
        if (match.Partner is { } partner)
        {
            PartnerPlayerInfoCom.Show(partner, match.DopId, match.IsCrewMate(match.PartnerId));
            PartnerPlayerInfoCom.Sign(match.IsPartnerReady);
        }
        // The invitation buttons wait for the buttons for two to finish leaving, so the two rows
        // aren't on the page together.
        InviteButtonGroup.Active = match.IsHost && match.State == State.Setup && !IsShown(matchGroup);
        awayWords.Content = Words.Of(World, match.IsHost ? Texts.Dop.SendAway : Texts.Dop.Leave);
        // Being ready can't be taken back here: both buttons are disabled from then on. In a
        // lesson the partner can't be sent away either.
        ReadyButton.Enable(!match.IsReady);
        KickButton.Enable(!match.IsReady && match.Teacher == null);
        // GoBack asks the same question again, so a way back that doesn't use this button is held
        // to the same rule.
        backButton.Owner.Active = CanGoBack(match);
        Arrange();
    }

    /// <summary>
    /// Tells whether the part takes up room on the page, which is still true while it slides out.
    /// </summary>
    private static bool IsShown(AnimationContller part) => part.Owner.Parent!.Active;

    /// <summary>Lets a part come or leave. It keeps its place on the page until it is gone.</summary>
    private void Bring(AnimationContller part, bool isThere)
    {
        // A part counts as there when it is shown and not on its way out. One already in the
        // wanted condition is left alone, so repeated calls of Show neither restart a movement nor
        // start a second Leave.
        if (isThere == (IsShown(part) && part.NowState != "out"))
            return;
        // The outer node must be active before the animation starts inside it.
        part.Owner.Parent!.Active = true;
        part.Play(isThere ? "in" : "out");
        if (!isThere)
            part.Run(Leave());

        IEnumerator Leave()
        {
            while (part.animatorIsPlaying)
                yield return null;
            // Only now does IsShown turn false. Show is called once more because the empty place
            // and the invitation buttons were waiting for that, and the match itself may not
            // change again.
            part.Owner.Parent!.Active = false;
            Show();
        }
    }

    public override void SceneUpdate()
    {
        base.SceneUpdate();
        if (Match is not { } match || isLeaving)
            return;
        // The match doesn't tell when a real partner is ready.
        if (shown != (match.State, match.IsPartnerReady))
            Show();
        // These dialogs would hide the partner and the countdown.
        if (
            match.State is State.MatchBuddy or State.Match
            && Root.piledScene is DopInviteMenuDialog or DopInvitingDialog or Friends.QRCodeShareDialogBase
        )
            Root.CloseScene(closeTargetScene: Root.piledScene);
        // The match decides when the time is up.
        var isCounting = match is { State: State.Match, ReadyTime: > 0 } and not { IsReady: true, IsPartnerReady: true };
        // Acts only when counting begins or ends. Starting the countdown in each update would set
        // it back time and again.
        if (time.Active != isCounting)
        {
            time.Active = isCounting;
            CountDown.value = (long)match.ReadyTime;
            if (isCounting)
                CountDown.StartCountDown(match.ReadyTime);
            else
                CountDown.StopCountDown();
        }
        General.Sounds.PlayBgm(match.State is State.Match or State.Go ? MenuSounds.BgmState.CharacterSelect : MenuSounds.BgmState.Matching);
        // Sounds once for each player, in the update where readiness turns from false to true.
        if (match.IsPartnerReady && !wasPartnerReady || match.IsReady && !wasReady)
            PartySounds.Ready(World);
        // The partner may come, or the countdown end, during a question.
        var isMet = match.State == State.Match;
        // Closes whatever dialog lies on top in the one update where the player becomes ready or
        // the partner has arrived. Dialogs opened later stay.
        if ((match.IsReady && !wasReady || isMet && !wasMet) && Root.piledScene is { } dialog)
            Root.CloseScene(closeTargetScene: dialog);
        (wasReady, wasPartnerReady, wasMet) = (match.IsReady, match.IsPartnerReady, isMet);
        if (match.State != State.Go)
            return;
        // Set before the sequence runs, so that the next update doesn't start it a second time and
        // closing the page doesn't end the match that the battle needs.
        isLeaving = true;
        Run(Steps());

        IEnumerator Steps()
        {
            yield return BattleStart.Pause();
            // The line is checked after the pause, as it may have broken meanwhile. In that case
            // polling resumes, and Dispose would leave the match again.
            if (match.CheckLine())
                new TandemResult(Root, match).Fight();
            else
                isLeaving = false;
        }
    }

    protected override IEnumerator Lost(TandemMatch match)
    {
        // A guest, a refused room or a failure that means the stage is over leads back to the
        // stage page. Any other loss gives the host a new room.
        if (match is { IsHost: true, IsRoomRefused: false } && !RoomWays.IsOver(match.Failure))
            yield return Reopen(match);
        else
            Leave(match);
    }

    /// <summary>The host gets a new room, unless others have caught the giant.</summary>
    private IEnumerator Reopen(TandemMatch match)
    {
        var closed = "";
        // Asked each time, because the giant's health may have changed since the last room. The
        // new value replaces the one that Show displays.
        yield return DopUserData.AskForGiant(World, match.DopId, (health, reason) => (giantHealth, closed) = (health, reason));
        if (closed == "")
            match.Reopen();
        else
            yield return Root.LeaveClosedStage(match.DopId, closed);
    }

    private void Leave(TandemMatch match)
    {
        // The match is passed in and not read from Match again, so its stage number is still at
        // hand after leaving.
        match.Leave();
        Root.Open<DopBattleDetail>(page => page.Setting(match.DopId));
    }

    /// <summary>
    /// Hosts can go back until the partner has entered, but not during a search or while the line to a guest opens. Guests leave by
    /// the button below.
    /// </summary>
    private static bool CanGoBack(TandemMatch match) =>
        match.IsHost
        && match.State switch
        {
            State.Match or State.Go => false,
            State.WaitMatch => match.Token != "",
            State.MatchBuddy => match.Token != "" && match.PartnerId != 0,
            _ => true,
        };

    protected override void GoBack()
    {
        // Without a room, the page would not know its stage.
        var place = PlaceBehind;
        // Without a match there is nobody to tell, and the page simply goes back. With one, a
        // request that CanGoBack refuses is dropped without a word.
        if (Match is not { } match)
            Root.Back();
        else if (CanGoBack(match))
            Run(LeavePartner(() => Root.Back(place)));
    }

    /// <summary>The partner hears that the player has gone elsewhere.</summary>
    public override void Dispose()
    {
        // A match that goes on into battle has to outlive this page. In other cases closing the
        // page ends it, also when the player went elsewhere by some other way.
        if (!isLeaving)
            Match?.Leave();
        base.Dispose();
    }

    private IEnumerator Invite()
    {
        // An invitation needs a room that is open, and the button may be touched just as it
        // closes.
        if (Match is not { IsOpen: true } match)
            yield break;
        var wantsFriends = false;
        yield return Root.Open<DopInviteMenuDialog>(dialog => dialog.Setting(match, () => wantsFriends = true));
        // Asked again, since a partner may have come or the room have closed while the menu was
        // open.
        if (!wantsFriends || !match.IsOpen)
            yield break;
        // One list shared with the dialog: it is handed over empty and read once the dialog has
        // closed.
        List<long> chosen = [];
        yield return Root.GetFrindList(isForce: true);
        yield return Root.Open<DopInvitingDialog>(dialog => dialog.Setting(chosen, crewMates, match.Type));
        match.Invite(chosen);
    }

    private IEnumerator SendAway()
    {
        // A guest is asked about leaving the partner, a host about sending the guest away.
        var question = Root.Confirm(Match is { IsHost: false } ? Texts.Dop.LeavePartner : Texts.Dop.Kick);
        yield return question;
        // The state is read anew after the answer. If the partner has gone or the player has
        // become ready in the meantime, a yes no longer counts.
        if (!question.IsYes || Match is not { State: State.Match, IsReady: false } match)
            yield break;
        if (match.IsHost)
        {
            // The host stays on this page and gets a new room, while a guest returns to the page
            // of the stage.
            match.SendAway();
            yield return Reopen(match);
        }
        else
            Leave(match);
    }
}

/// <summary>The other members of the player's crew.</summary>
internal static class CrewMates
{
    private const int NoCrew = (short)Status.NoCrew;

    /// <summary>Empty without a crew. Null when the server refuses the list.</summary>
    public static IEnumerator Load(Action<List<UserInfo>?> onDone)
    {
        List<UserInfo>? mates = [];
        // Without access to the crew the result is an empty list, and no request is sent.
        if (!Player.Cargo.Home.isCargoUnlocked)
        {
            onDone(mates);
            yield break;
        }
        // The number of pages is known only from an answer, so last starts at 1 to let the first
        // request through. It is set to 0 before each request: an answer with LastPage 3 leads on
        // to pages 2 and 3, while a refusal leaves 0 and ends the loop.
        for (int page = 1, last = 1; page <= last; page++)
        {
            last = 0;
            yield return Server.Request(
                new GetGuildMemberListRequest(0, -1, (byte)page),
                answer =>
                {
                    last = answer.LastPage;
                    // The player is a member too, and is left out here.
                    mates?.AddRange(answer.GuildMemberList.Where(static member => member.UserId != Server.userId).Select(InfoOf));
                },
                refusal =>
                {
                    // Having no crew is an ordinary result and gives an empty list. Any other
                    // refusal gives null, and members from earlier pages are dropped with it.
                    mates = refusal.ResultStatus == NoCrew ? [] : null;
                    return false;
                }
            );
        }
        // Reports once, after the last page or a refusal, so the caller doesn't see a half-filled
        // list.
        onDone(mates);
    }

    private static UserInfo InfoOf(GuildMember member) =>
        new(
            member.UserId,
            member.UserName,
            0,
            member.TitleItemId,
            0,
            member.CharacterId,
            member.CharacterLevel,
            member.CharacterRank,
            member.CharacterAwakenRank,
            member.LastLoginDate,
            // Unknown, like the rank.
            null!
        );
}
