/*
 * Runs the page on which two friends prepare for a fight, as host or as guest. RoomParts.Make
 * builds the widgets and ties their clicks to the page; Load takes over the current FriendRoom or
 * opens one. Show redraws everything from the room's state and runs at each OnChanged, so it must
 * bear being called at any time. Watch checks the room in every frame for what needs a sequence of
 * steps: a lost friend, a closed room, the start of the fight. Dispose leaves the room unless
 * isGoing says that the battle has taken it over.
 */
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;
using Vortan.Game.Equipment;
using Vortan.Game.Friends;
using Vortan.Game.Party;
using Vortan.Game.StartUp;
using Vortan.Matches;
using Vortan.Peer.Link;

namespace Vortan.Game.Versus;

/// <summary>What every room shows: who is there, how the fights went so far, the place, and the button that says ready.</summary>
public sealed record RoomParts(
    Text State,
    SceneObject Waiting,
    RowCell Friend,
    SceneObject FriendPlace,
    AnimationContller[] Entrance,
    AnimationContller ReadyMark,
    Text Series,
    Text StageWords,
    ButtonExpansion Stage,
    ButtonExpansion Invite,
    PartyPages Party,
    ButtonExpansion Ready
)
{
    /// <summary>
    /// The page comes as a function because it is made with these parts and doesn't exist yet. It
    /// is asked for only inside the handlers, never while building.
    /// </summary>
    public static RoomParts Make(UiKit ui, Func<RoomPage> page)
    {
        var state = ui.Label("", Style.Name, Tint.White, 1000, Align.Center);
        state.Overflow = Overflow.Fit;
        var stage = ui.Button("", out var stageWords, ButtonLook.Night, 820, 100);
        var ready = ui.Button(Texts.Onl.ReadyButton, width: 640, height: 124, icon: "duel");
        var invite = ui.Button(Texts.Onl.AskFriends, ButtonLook.Light, 500, 112, "friends");
        stage.onClick += () => page().Run(page().ChooseStage());
        invite.onClick += () => page().Run(page().Invite());
        ready.onClick += () => page().Run(page().SetReady());
        ready.SetStarting();
        // A single row outside any list. UpdateItem(0) in Show has it filled again through
        // FillFriend.
        var friend = ui.RowCell(1024, 170, (_, row) => page().FillFriend(row));
        friend.SetOnActionEvent(_ => page().Run(page().ChangeFriendship()));
        var against = UiKit.At(ui.BigWord(Texts.Onl.Against, UiKit.WordLook.Gold, 300, 84), .5f, 0, 0, 46).Owner;
        // The page moves the place, in which the card comes and goes.
        var place = ui.Node("place", 1024, 270, UiKit.At(friend, .5f, 1, 0, -85), against);
        // The order counts: MoveFriend waits for the first, the card, and lets the last, the word
        // between the players, run beside it. "none" puts a part back in its place at once after
        // "out" has moved or faded it.
        AnimationContller[] entrance =
        [
            ui.States(
                friend.Owner,
                ("in", Move.Slide(new(1080, 0), default, .35f, Eases.OutCubic).With(Move.Fade(0, 1, .1f))),
                ("out", Move.Slide(default, new(1080, 0), .25f, Eases.InCubic).With(Move.Fade(1, 0, .25f, Eases.InCubic))),
                ("none", Move.Slide(default, default, 0).With(Move.Fade(1, 1, 0)))
            ),
            ui.States(
                against,
                ("in", Move.Scale(3, 1, .3f, Eases.OutCubic).With(Move.Fade(0, 1, .1f))),
                ("out", Move.Fade(1, 0, .1f)),
                ("none", Move.Scale(1, 1, 0).With(Move.Fade(1, 1, 0)))
            ),
        ];
        return new RoomParts(
            state,
            ui.Node("room", 1024, 360, UiKit.At(ui.FlyingKite(), .5f, .5f)),
            friend,
            place,
            entrance,
            ui.States(friend.tag.Owner, ("set", Move.Scale(2.4f, 1, .2f, Eases.OutBack))),
            ui.Label("", Style.Cell, Tint.Gold, 1000, Align.Center),
            stageWords,
            stage,
            invite,
            ui.PartyPages(),
            ready
        );
    }
}

/// <summary>Two who know each other get ready here, before the first fight and between all others.</summary>
public abstract class RoomPage(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Stands for "no fixed stage" in the list of choices. The room itself keeps null for that.
    /// </summary>
    private const int AnyStage = 9999;
    /// <summary>
    /// Seconds before the invite button can be used again.
    /// </summary>
    private const float BetweenInvitations = 10;

    /// <summary>
    /// Counts down the rest after an invitation.
    /// </summary>
    private Routine? searchWaitProc;
    /// <summary>
    /// Passed from Load, where the unfinished duel is settled, to Watch, which tells it once the
    /// page is open.
    /// </summary>
    private Result? lateResult;
    /// <summary>
    /// isGoing means that the battle has the room, so leaving and disposing must not close it.
    /// isCalled only changes the words, isInviteResting locks the button. The two that begin with
    /// "was" hold the last drawn state, so that Show can tell a change from a repeat.
    /// </summary>
    private bool isGoing,
        isCalled,
        isInviteResting,
        wasFriendReady,
        wasMet,
        isEntering;
    /// <summary>
    /// Not null while the card slides out. Show keeps the friend's place visible that long.
    /// </summary>
    private Routine? parting;

    public required RoomParts parts { get; init; }

    /// <summary>
    /// Null until Load has got that far and again after Dispose, so code that has waited must check
    /// it anew.
    /// </summary>
    protected FriendRoom? Room { get; private set; }

    /// <summary>The other place is still empty.</summary>
    protected bool IsAlone => Room is { IsHost: true, State: FriendRoom.RoomState.Waiting };

    /// <summary>The name of a friend who waits for this player in another room. Of two who have invited each other, only one is asked to move.</summary>
    private string? OtherHost =>
        IsAlone
            ? PeerNetworkManager
                .Instance.Invitations.Where(invite =>
                    invite.mode == MatchingMode.PvP && (invite.uid < Server.userId || !Room!.HasInvited(invite.uid))
                )
                .Select(static invite => Player.friend.friendList.Find(friend => friend.UserId == invite.uid)?.PlayerName.ToString())
                .LastOrDefault(static name => name != null)
            : null;

    private BattleMode Mode => Room is { IsAtVenue: true } ? BattleMode.Convention : BattleMode.Friend;
    protected bool IsMet => Room is { State: FriendRoom.RoomState.Met or FriendRoom.RoomState.Going };

    /// <summary>The page after leaving the room.</summary>
    protected abstract override BackSceneInfo Behind { get; }

    protected override IEnumerator Load()
    {
        isGoing = isCalled = isInviteResting = wasFriendReady = false;
        // The next fight takes the place of an unreported one on the servers.
        yield return UnfinishedDuel.Settle(told => lateResult = told);
        // Only strangers can become friends.
        yield return Root.GetFrindList(isForce: true);
        // A guest has entered already, and after a fight the same room goes on. One that has closed meanwhile says why.
        Room = FriendRoom.Current ?? FriendRoom.Open();
        // Read before Return is called below, while the state still tells that the players come
        // from a fight.
        var isBack = Room.Battles > 0 || Room.State == FriendRoom.RoomState.Going;
        if (Room.State == FriendRoom.RoomState.Going)
            Room.Return(null, OnlineMatch.Current is { IsCancelled: true });
        // Paired with the removal in Dispose. The room can outlive the page, and would otherwise
        // go on calling it.
        Room.OnChanged += Show;
        // Back from a battle, the friend stands there already.
        (wasMet, isEntering, parting) = (IsMet, IsMet && !isBack, null);
        // A new host waits for the code that others need to enter. A room that closes instead ends
        // the wait, and Watch then tells why. A guest doesn't wait.
        while (Room is { IsHost: true, Code: "", State: not FriendRoom.RoomState.Closed })
            yield return null;
    }

    /// <summary>
    /// Sets each part from the room's state, whatever was shown before. Sound and movement are the
    /// exception: they start only when something has changed since the last call.
    /// </summary>
    protected override void Show()
    {
        if (Room == null)
            return;
        var friend = Room.Friend;
        if (!IsAlone)
        {
            // The next friend needs an invitation, too.
            isCalled = isInviteResting = false;
            searchWaitProc?.Stop();
        }
        parts.Invite.Enable(!isInviteResting);
        // True only in the call in which the friend becomes ready, so it has to be worked out
        // before the old value is overwritten.
        var isNowReady = Room.IsFriendReady && !wasFriendReady;
        wasFriendReady = Room.IsFriendReady;
        // Each read searches the invitations again. One read keeps the choice of text and the name
        // in it in agreement.
        var otherHost = OtherHost;
        // The arms go from the empty room to the full one. The last two are reached when nobody is
        // awaited or just arriving, and depend on who is ready.
        parts.State.Content = Words.Of(
            World,
            Room.State switch
            {
                FriendRoom.RoomState.Waiting when otherHost != null => Texts.Onl.FriendWaitsElsewhere,
                FriendRoom.RoomState.Waiting => isCalled ? Texts.Onl.InvitationSent : Texts.Onl.WaitingForFriend,
                FriendRoom.RoomState.Meeting => Texts.Onl.Meeting,
                _ when !Room.IsReady => Texts.Onl.WantsToFight,
                _ => Room.IsFriendReady ? Texts.Onl.GoingIn : Texts.Onl.WaitingForOther,
            },
            otherHost ?? friend.name ?? ""
        );
        // Has to come before the next lines, since it sets parting, which they read.
        MoveFriend();
        parts.FriendPlace.Active = IsMet || parting != null;
        parts.Waiting.Active = !parts.FriendPlace.Active;
        // Not refilled while the card slides out, so it keeps the name of the friend who left.
        if (IsMet)
            parts.Friend.UpdateItem(0);
        // Comes after the card was filled, so the mark moves when its tag already says "ready".
        if (isNowReady)
        {
            PartySounds.Ready(World);
            parts.ReadyMark.Play("set");
        }
        parts.Series.Owner.Active = Room.Battles > 0;
        parts.Series.Content = Words.Of(World, Texts.Onl.RoundN, Room.Battles, Room.Wins);
        // Only the host picks the stage, and only until they are ready.
        parts.Stage.Owner.Active = Room.IsHost && !Room.IsReady;
        parts.StageWords.Content = Words.Of(World, Texts.Onl.StageIs, StageName(Room.StageId ?? AnyStage));
        // After "ready" the party can't change.
        parts.Party.Owner.Active = !Room.IsReady;
        if (!Room.IsReady)
            parts.Party.Show(Mode, Room.IsTournamentSync);
        parts.Ready.Owner.Active = IsMet && !Room.IsReady;
        backButton.Owner.Active = Room.CanLeave;
        // Comes last, when it is settled which parts are visible.
        Arrange();
    }

    /// <summary>The friend's card comes in, and goes out when they are lost.</summary>
    private void MoveFriend()
    {
        // Show runs often; without this check the movement would start anew each time.
        if (wasMet == IsMet)
            return;
        wasMet = IsMet;
        // A friend may come while the card of the last one is still leaving. That movement is
        // dropped, or its end would put the new card in place without the entrance.
        parting?.Stop();
        parting = null;
        if (!IsMet)
        {
            // The place stays visible through parting until Part has ended and calls Show.
            parting = Run(Part());
            return;
        }
        parts.FriendPlace.Active = true;
        Enter();

        IEnumerator Part()
        {
            // The word fades in .1 seconds and the card needs .25, so waiting for the card is
            // enough for both.
            parts.Entrance[^1].Play("out");
            yield return parts.Entrance[0].PlayToEnd("out");
            // The next time it may stand there at once.
            foreach (var part in parts.Entrance)
                part.Play("none");
            // Cleared before Show, which would otherwise keep the empty place visible.
            parting = null;
            Show();
        }
    }

    private void Enter()
    {
        foreach (var part in parts.Entrance)
            part.Play("in");
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        // Here the friend was already there when the page loaded. As wasMet is then true as well,
        // MoveFriend sees no change and wouldn't play the entrance.
        if (isEntering)
            Enter();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Say players 5 and 9 have invited each other. Player 9 is told that 5 waits elsewhere, as
        // 5 is the smaller number. Player 5 isn't told, but sends the invitation to 9 once more
        // when the one from 9 arrives.
        PlayerEvents.Current.On(
            this,
            (InvitationsChanged now) =>
            {
                Show();
                // This player's invitation is lost if the friend's game wasn't running then, and theirs isn't shown here.
                if (
                    now.Arrived is { mode: MatchingMode.PvP } theirs
                    && IsAlone
                    && theirs.uid > Server.userId
                    && Room!.HasInvited(theirs.uid)
                )
                    Run(Room.Invite([theirs.uid], static _ => { }));
            }
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Watch());
    }

    /// <summary>Asks the host before the guest is sent away.</summary>
    protected override void GoBack() => Run(Leave(PlaceBehind));

    /// <summary>
    /// Does nothing once the fight has begun or while the room can't be left. Without a room it
    /// goes straight to the given place.
    /// </summary>
    protected IEnumerator Leave(BackSceneInfo place)
    {
        if (isGoing || Room is { CanLeave: false })
            yield break;
        if (Room is { IsHost: true } && IsMet)
        {
            var question = Root.Confirm(Texts.Onl.LeaveRoomQuestion);
            yield return question;
            // The fight may have begun while the question was open, so both conditions are checked
            // again.
            if (!question.IsYes || isGoing || Room is { CanLeave: false })
                yield break;
        }
        // The title has a way back of its own; other places go through Back.
        if (place == BackSceneInfo.To<Title>())
            Root.ForceTitleBack();
        else
            Root.Back(place);
    }

    /// <summary>Leaving alone closes the room.</summary>
    public override void Dispose()
    {
        if (Room != null)
        {
            // Removed before Leave, so that a change which leaving may cause doesn't draw a page
            // that is going away.
            Room.OnChanged -= Show;
            // After Watch has started the fight the room must live on: the battle uses it, and the
            // page comes back to it afterwards.
            if (!isGoing && Room.IsAlive)
                Room.Leave();
        }
        Room = null;
        base.Dispose();
    }

    /// <summary>Warns of equipment that has no effect here. Visitors of an event couldn't change it.</summary>
    internal IEnumerator SetReady()
    {
        // Also catches a second press, when the player is ready already.
        if (Room is not { IsReady: false } room)
            yield break;
        if (!Player.party.Fighters.Any())
        {
            // Going there to fill it would leave the room.
            yield return Root.Notice(Texts.Onl.PartyIsEmpty);
            yield break;
        }
        // Stays true at a venue, where the question isn't asked.
        var isYes = true;
        if (!room.IsAtVenue)
            yield return Root.AskAboutEquipment(Mode, answer => isYes = answer);
        if (!isYes)
            yield break;
        PartySounds.Ready(World);
        // The room isn't told here: SetReady is handed to the change of the list, together with
        // the parts that are visible and now have to go.
        yield return ListChange.Play(this, Chosen, room.SetReady, isBack: false);

        // The party can't change any more.
        IEnumerable<SceneObject> Chosen() =>
            new[] { parts.Stage.Owner, parts.Party.Owner, parts.Ready.Owner }.Where(static part => part.Active);
    }

    /// <summary>Calls friends into the room, and leaves them time to answer.</summary>
    internal IEnumerator Invite()
    {
        var isOk = false;
        List<long> friends = [];
        // Held on to, because Room may be null when the dialog closes, and IsInviting has to be
        // taken back on the same room.
        var room = Room!;
        room.IsInviting = true;
        yield return Root.Ask<FriendInviteListDialog>(dialog => dialog.Setting(friends), dialog => isOk = dialog.isOk);
        room.IsInviting = false;
        // Nothing is sent if the dialog was dismissed, nobody was picked or someone has come in
        // meanwhile. IsAlone also proves that there is still a room.
        if (!isOk || friends.Count == 0 || !IsAlone)
            yield break;
        // Stays 0 if no refusal is reported.
        short refusal = 0;
        yield return Room!.Invite(friends, status => refusal = status);
        if (refusal != 0)
        {
            yield return Root.Notice(Texts.Onl.RoomFailed);
            yield break;
        }
        isCalled = isInviteResting = true;
        Show();
        // An earlier rest would otherwise end in the middle of this one and free the button too
        // soon.
        searchWaitProc?.Stop();
        searchWaitProc = Run(Rest());

        IEnumerator Rest()
        {
            yield return Wait.Seconds(BetweenInvitations);
            isInviteResting = false;
            // Draws the button as usable again; the flag alone changes nothing on the page.
            Show();
        }
    }

    /// <summary>Adds the opponent as a friend, or removes them.</summary>
    internal IEnumerator ChangeFriendship()
    {
        // Fails only without a room. The id is kept, as the friend may leave while a dialog is
        // open.
        if (Room is not { FriendId: var id })
            yield break;
        if (Player.friend.IsFrined(id))
            yield return PartWays(id);
        else
            yield return Root.AskToBeFriends(id, _ => Room?.AskedFriend = id);
        // Drawn again after a refusal, too, so the card always shows what the friend list and
        // AskedFriend say now.
        Show();
    }

    private IEnumerator PartWays(long id)
    {
        var question = Root.ConfirmLoss(Words.Of(World, Texts.Frl.PartWays));
        yield return question;
        if (!question.IsYes)
            yield break;
        // Becomes true only with status 0. After any other the friendship is left as it was.
        var isOver = false;
        yield return Root.ChangeFriends(new DissolveFriendRequest(0, id), status => isOver = status == 0);
        if (!isOver)
            yield break;
        // Locks the button on the card for this friend, so the one who was just removed can't be
        // asked again from here.
        Room?.AskedFriend = id;
        // FillFriend reads this list, so it has to be loaded before the card is drawn again.
        yield return Root.GetFrindList(isForce: true);
    }

    internal void FillFriend(RowCell row)
    {
        if (Room is not { Friend: var friend })
            return;
        var points = Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(friend.ratingPoint));
        row.Show(friend.name ?? "", $"{Words.Of(World, Texts.Onl.RankN, friend.ratingRank)} · {points}")
            .Picture(icon => icon.ShowFighter(friend.characterId, friend.characterLevel, friend.characterRank).Awakened(friend.plentyRank))
            .Tag(Words.Of(World, Room.IsFriendReady ? Texts.Onl.FriendIsReady : Texts.Onl.NotReadyYet), Room.IsFriendReady);
        var isFriend = Player.friend.IsFrined(Room.FriendId);
        // The button names the opposite of what is now. It is locked after one request for this
        // friend, and once the player is ready.
        row.Action(
            Words.Of(World, isFriend ? Texts.Onl.EndFriendship : Texts.Onl.BeFriends),
            Room.AskedFriend != Room.FriendId && !Room.IsReady
        );
    }

    internal IEnumerator ChooseStage()
    {
        // "Any" comes first. Several rows can belong to one stage, which would then be offered
        // more than once without Distinct.
        int[] stages =
        [
            AnyStage,
            .. Master
                .stage_master.data.Where(static stage => stage.show_flag == 1)
                .Select(static stage => stage.battle_stage_id)
                .Distinct(),
        ];
        // Names and numbers stand in the same order, so the index that comes back can be used on
        // stages directly.
        var pick = Root.Choose(
            Words.Of(World, Texts.Onl.ChooseStage),
            [.. stages.Select(StageName)],
            Array.IndexOf(stages, Room?.StageId ?? AnyStage)
        );
        yield return pick;
        // No index means that nothing was chosen. A player who is ready can't change the stage any
        // more.
        if (pick.Index is not { } index || Room is not { IsReady: false } room)
            yield break;
        // Turns the entry for "any" back into null, the way the room keeps it.
        room.StageId = stages[index] == AnyStage ? null : stages[index];
        Show();
    }

    /// <summary>
    /// If no row has this stage, 9999 itself is used as the number of the name.
    /// </summary>
    private string StageName(int stage) =>
        Words.Of(World, Kind.STG, Master.stage_master.data.Find(row => row.battle_stage_id == stage)?.battle_stage_name_id ?? AnyStage);

    /// <summary>Tells the player who came and went, until both go into the ring or the room is closed.</summary>
    private IEnumerator Watch()
    {
        // Told before the room is watched, so its notices don't meet those about the friend.
        yield return Root.TellLateResult(lateResult);
        lateResult = null;
        // A dialog would hide the friend who comes.
        var isClear = false;
        while (Room is { } room)
        {
            // Null while nobody was lost. True means that this player's own line broke, false that
            // the friend has gone.
            if (room.LostBySelf is { } isOwnLine)
            {
                // Cleared first, so one loss is told only once.
                room.LostBySelf = null;
                isClear = false;
                yield return CloseDialog();
                // Runs beside this loop and isn't waited for directly, so that a new friend
                // needn't wait until it is read.
                var notice = Run(
                    Root.Notice(isOwnLine ? Texts.Onl.OwnLineLost : RoomEntry.VersionAdvice(room.Failure) ?? Texts.Onl.FriendLeft)
                );
                // Ends when the notice is read, or as soon as the room is neither waiting nor
                // closed. In the second case the notice is still open, and the code below closes
                // it.
                while (!notice.IsDone && room.State is FriendRoom.RoomState.Waiting or FriendRoom.RoomState.Closed)
                    yield return null;
            }
            if (room.State == FriendRoom.RoomState.Closed)
            {
                // The servers have given no code.
                if (room.Failure != 0)
                    yield return Root.Notice(Texts.Onl.RoomFailed);
                // Reached after every closing. With Failure at 0 the page goes back without a
                // further word.
                Root.Back();
                yield break;
            }
            if (room.State == FriendRoom.RoomState.Going)
            {
                // Set before the next page opens, since Dispose would otherwise leave the room
                // that the match needs.
                isGoing = true;
                var match = room.Begin();
                Root.Open<MatchingCutin>(page =>
                {
                    page.Setting(match);
                    page.ReturnToOpener();
                });
                yield break;
            }
            // Compared in each frame, so the button follows even if CanLeave changes without
            // OnChanged.
            if (backButton.Owner.Active != room.CanLeave)
                Show();
            if (IsAlone)
                isClear = false;
            else if (!isClear)
            {
                yield return CloseDialog();
                // A dialog that can't be closed yet is tried again in the next frame. Once the
                // view was clear, dialogs that the player opens later are left alone until the
                // friend is lost.
                isClear = Root.piledScene is not DialogBase;
            }
            yield return null;
        }
    }

    private IEnumerator CloseDialog()
    {
        // Leaves alone anything that is no dialog, and a dialog that isn't enabled.
        if (Root.piledScene is not DialogBase { isSceneEnable: true } dialog)
            yield break;
        Root.CloseScene(closeTargetScene: dialog);
        // Waits until it is really off the pile, so that the caller can open a notice in its
        // place.
        while (Root.piledScene == dialog)
            yield return null;
    }
}
