using System.Collections;
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Peer.Link;
using Vortan.Peer.Messages;
using Vortan.Rules;

namespace Vortan.Matches;

/// <summary>
/// A room in which two who know each other fight as often as they like. Screens only look at it and press its buttons:
/// <code>
/// var room = FriendRoom.Open();                  // or Enter(code): state Waiting, then Meeting and Met
/// room.SetReady();                               // both ready: state Going
/// var match = room.Begin();                      // after the battle: room.Return(match.Ending)
/// </code>
/// The host keeps the room when the guest leaves, and the next guest enters by the same code.
/// </summary>
public sealed class FriendRoom : SharedMatch<FriendRoom, FriendRoom.RoomState>
{
    public enum RoomState
    {
        Waiting,
        Meeting,
        Met,
        Going,
        Closed,
    }

    private const float MeetingTime = 30,
        LongestWait = 30,
        MATCHING_WAIT_TIME = 1;
    private const long Day = 86_400_000;

    /// <summary>Seconds that a resident thinks about an invitation, and takes to get ready.</summary>
    private static readonly (int From, int To) decision = (2, 6),
        preparation = (1, 4);

    private MatchedOpponent guest;
    private FriendMatchingManager? introduction;
    private Sync6_3Manager? agreement;
    private bool isResidentReady;
    private double readySince;

    /// <summary>Players with an invitation that they have not used.</summary>
    private readonly HashSet<long> invited = [];

    private FriendRoom(bool isHost) => IsHost = isHost;

    public bool IsHost { get; }
    public string Code { get; private set; } = "";

    /// <summary>At an event, where visitors take turns.</summary>
    public bool IsAtVenue { get; set; }

    /// <summary>The host's wish; without one any stage may come.</summary>
    public int? StageId { get; set; }

    /// <summary>Set by the host for both: fight by the cup's rules.</summary>
    public bool IsTournamentSync { get; set; }

    /// <summary>From state Met on.</summary>
    public FriendMatchingSyncMessage Friend { get; private set; }
    public long FriendId => guest.Id;

    /// <summary>Whose friendship the player has asked for or ended in this room. It can't be done again there.</summary>
    public long AskedFriend { get; set; }

    public bool IsReady { get; private set; }
    public bool IsFriendReady => isResidentReady || agreement?.isFinish == true;

    /// <summary>A player who is ready stays, unless the friend lets them wait for long.</summary>
    public bool CanLeave => !IsReady || !IsFriendReady && World.Clock.Time - readySince > LongestWait;

    /// <summary>Of the fights with this friend.</summary>
    public int Battles { get; private set; }
    public int Wins { get; private set; }

    /// <summary>
    /// Why the room is closed, or why the last guest didn't get in: the server's status, or what <see cref="PeerNetworkManager"/> names.
    /// 0 for a friend who left.
    /// </summary>
    public short Failure { get; private set; }

    /// <summary>Set when the friend was lost, until the player has been told: whether this machine's line broke.</summary>
    public bool? LostBySelf { get; set; }

    public static FriendRoom Open()
    {
        var room = Begin(isHost: true);
        room.Go(room.OpenDoor());
        return room;
    }

    public static FriendRoom Enter(string code)
    {
        var room = Begin(isHost: false);
        room.Code = code;
        room.Go(room.Knock());
        return room;
    }

    public void SetReady()
    {
        if (State != RoomState.Met || IsReady)
            return;
        (IsReady, readySince) = (true, World.Clock.Time);
        agreement?.SetReady();
        Changed();
    }

    /// <summary>The player is choosing friends. The room stays open meanwhile, also without the servers.</summary>
    public bool IsInviting { get; set; }

    public bool HasInvited(long friend) => invited.Contains(friend);

    /// <summary>Invites friends. Residents only come when no player is invited: they would take the place.</summary>
    /// <param name="onAnswer">The server's status.</param>
    public IEnumerator Invite(IReadOnlyList<long> friends, Action<short> onAnswer)
    {
        List<long> players = [.. friends.Where(static id => id > 0)];
        short refusal = 0;
        if (players.Count > 0)
            yield return network.DeliverFriendMatchToken(MatchingMode.PvP, 0, players, status => refusal = status);
        if (refusal == 0)
            invited.UnionWith(players);
        onAnswer(refusal);
        if (players.Count == 0 && friends.FirstOrDefault(static id => id < 0) is < 0 and var resident)
            Run(Come());

        IEnumerator Come()
        {
            yield return Pause(World.Random.Next(decision.From, decision.To));
            if (State != RoomState.Waiting)
                yield break;
            network.isPlaceTaken = true;
            Meet(new MatchedOpponent(resident, 0));
        }
    }

    /// <summary>Both are ready: now each chooses fighters.</summary>
    public OnlineMatch Begin()
    {
        // Its late messages would be taken for those of the match, which exchanges parties the same way.
        introduction?.Destroy();
        introduction = null;
        return OnlineMatch.WithFriend(guest, IsHost, StageId ?? MatchingParameters.GetRandomStageId(), IsTournamentSync);
    }

    /// <summary>Back from a battle, or from one that never began.</summary>
    /// <param name="isOwnWish">The player has left, and need not be told about it.</param>
    public void Return(Result? ending, bool isOwnWish = false)
    {
        if (State == RoomState.Closed)
            return;
        if (ending != null)
            Battles++;
        if (ending == Result.Win)
            Wins++;
        if (guest.IsGhost || network.p2pConnection == ConnectionStatus.Connected)
            Go(Agree());
        else
            Lose(network.DefaultLocalCause);
        if (isOwnWish)
            LostBySelf = null;
    }

    /// <summary>Closes the door; a friend inside hears of it.</summary>
    public void Leave()
    {
        Forget();
        network.CancelMatching();
        if (IsHost)
            network.Run(network.InvalidateFriendToken());
        Change(RoomState.Closed);
        Owner.Destroy();
    }

    protected override void OnUpdate()
    {
        // Once the fighters are chosen, both know that both were ready. Repeated, it would count for the next battle.
        if (
            State == RoomState.Going
            && OnlineMatch.Current is { State: >= OnlineMatch.MatchState.Choosing and <= OnlineMatch.MatchState.Reporting }
        )
            EndAgreement();
        if (State == RoomState.Waiting && Code != "")
            network.RenewFriendToken(code =>
            {
                Code = code;
                invited.Clear();
                Changed();
            });
        // The servers can't tell this machine who comes. A request under way connects again by itself.
        if (State == RoomState.Waiting && !IsInviting && Code != "" && Server is { isServerConnected: false, IsAsking: false })
        {
            Forget();
            (Failure, LostBySelf) = (0, true);
            Change(RoomState.Closed);
        }
        base.OnUpdate();
    }

    protected override void Break() => Lose(isLocalCause: false);

    private static FriendRoom Begin(bool isHost)
    {
        Current?.Leave();
        return Begin("friend room", new FriendRoom(isHost));
    }

    private IEnumerator OpenDoor()
    {
        yield return LearnTerms();
        yield return network.CreateFriendToken(
            MatchingMode.PvP,
            (status, token) => (Failure, Code) = (status, token),
            Meet,
            fault =>
            {
                Lose(isLocalCause: false);
                Failure = fault;
            },
            () =>
            {
                // The friend has used the invitation, and has left the room to which this player was invited.
                var friend = network.opponentId;
                invited.Remove(friend);
                network.RemoveInvitations(invite => invite.uid == friend);
                Change(RoomState.Meeting);
            }
        );
        Change(Code == "" ? RoomState.Closed : RoomState.Waiting);
    }

    private IEnumerator Knock()
    {
        Change(RoomState.Meeting);
        yield return LearnTerms();
        MatchedOpponent? host = null;
        yield return network.RequestMatching(MatchingMode.PvP, Code, found => host = found, status => Failure = status);
        if (host is { } found)
        {
            // This uses the friend's invitation, also when the player typed the code.
            network.RemoveInvitations(invite => invite.uid == found.Id);
            Meet(found);
        }
        else
            Change(RoomState.Closed);
    }

    /// <summary>
    /// Friends show each other their ranks, which a player who has never fought does not know yet. And both have to know the
    /// same cup to fight by its rules.
    /// </summary>
    private static IEnumerator LearnTerms()
    {
        yield return Server.GetTournamentTopInfo();
        if (Player.common.ratingRank == 0)
            yield return Server.GetFriendBattleInfo();
    }

    private void Meet(MatchedOpponent friend)
    {
        guest = friend;
        Go(friend.IsGhost ? MeetResident() : Steps());

        IEnumerator Steps()
        {
            Change(RoomState.Meeting);
            network.onP2PDisconnected = Lose;
            introduction = Owner.Add(new FriendMatchingManager());
            introduction.Initialize(Self() with { isTournamentSync = IsHost && IsTournamentSync });
            yield return Wait.ForOthers(() => introduction.isMatching, MeetingTime);
            if (!introduction.isMatching)
            {
                Lose(isLocalCause: false);
                yield break;
            }
            Friend = introduction.ReceivedMessage with { name = Names.OfOther(introduction.ReceivedMessage.name) };
            if (!IsHost)
                IsTournamentSync = introduction.isTournamentSync;
            yield return Pause(MATCHING_WAIT_TIME);
            yield return Agree();
        }
    }

    /// <summary>A resident has no machine that could send a first message.</summary>
    private IEnumerator MeetResident()
    {
        guest = guest with { RoomId = Residents.Anybody.RoomId };
        Change(RoomState.Meeting);
        GetPlayerBattleStatusResponse? resident = null;
        yield return Residents.Call(guest.Id, OnlineBattleType.Friend, answer => resident = answer);
        if (resident is not { BattleCharacterList: [var first, ..] })
        {
            Lose(isLocalCause: false);
            yield break;
        }
        Friend = new FriendMatchingSyncMessage
        {
            name = resident.PlayerName.ToString(),
            ratingRank = resident.PlayerRank,
            ratingPoint = resident.RatingPoint,
            characterId = first.CharacterId,
            characterLevel = first.CharaLevel,
            characterRank = first.CharaRank,
            plentyRank = first.CharaAwakenRank,
        };
        // One host in three likes the cup's rules that day, also for the next fights in the room.
        if (!IsHost)
            IsTournamentSync = (TimeFunction.NowUnixTime / Day - guest.Id) % 3 == 0;
        yield return Agree();
    }

    private IEnumerator AgreeWithResident()
    {
        Change(RoomState.Met);
        yield return Pause(World.Random.Next(preparation.From, preparation.To));
        isResidentReady = true;
        Changed();
        while (!IsReady)
            yield return null;
        yield return Pause(MATCHING_WAIT_TIME);
        Change(RoomState.Going);
    }

    private IEnumerator Agree()
    {
        EndAgreement();
        IsReady = false;
        if (guest.IsGhost)
        {
            yield return AgreeWithResident();
            yield break;
        }
        network.onP2PDisconnected = Lose;
        var ready = agreement = Owner.Add(new Sync6_3Manager());
        ready.Initialize(Sync6_3Manager.SyncMode.Ready);
        Change(RoomState.Met);
        while (!ready.isFinish)
            yield return null;
        Changed();
        while (!IsReady || !ready.isSyncEnd)
            yield return null;
        yield return Pause(MATCHING_WAIT_TIME);
        Change(RoomState.Going);
    }

    private void Lose(bool isLocalCause)
    {
        if (State == RoomState.Closed)
            return;
        Forget();
        network.CancelMatching();
        (Failure, LostBySelf, Battles, Wins) = (0, isLocalCause, 0, 0);
        Change(IsHost ? RoomState.Waiting : RoomState.Closed);
    }

    private void Forget()
    {
        EndSteps();
        network.onP2PDisconnected = null;
        network.isPlaceTaken = false;
        introduction?.Destroy();
        EndAgreement();
        (introduction, guest, IsReady) = (null, default, false);
    }

    private void EndAgreement()
    {
        agreement?.Destroy();
        agreement = null;
        isResidentReady = false;
    }

    private static FriendMatchingSyncMessage Self()
    {
        var first =
            Player
                .party.partyInfo[Player.party.activePartyIndex]
                .characters.FirstOrDefault(member => Player.unit.GetUnit(member.characterId) != null)
                ?.characterId
            ?? -1;
        var fighters = UserDataRoot.Instance.characterParameter;
        return new FriendMatchingSyncMessage
        {
            name = Player.common.name,
            ratingRank = Player.common.ratingRank,
            ratingPoint = Player.common.ratingPoint,
            characterId = first,
            characterLevel = fighters.GetLevel(first),
            characterRank = fighters.GetRank(first),
            plentyRank = fighters.GetPlentyRank(first),
        };
    }
}
