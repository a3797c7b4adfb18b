using System.Collections;
using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Setting;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Net;
using Vortan.Peer.Link;
using Vortan.Peer.Messages;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Entry = Vortan.Peer.Link.DopMatchingManager.eMatchingState;

namespace Vortan.Matches;

/// <summary>
/// Two players on their way into a battle side by side, from the open room to the ring. Screens only look at it and press its buttons:
/// <code>
/// var match = TandemMatch.Host(dopId);           // or Join(token, type): the host names the stage
/// match.Find();  match.Invite(friends);          // state WaitMatch, then MatchBuddy and Match
/// match.SetReady();                              // both ready: state Go
/// </code>
/// The servers may name a resident: then there is no line, and the computer plays.
/// </summary>
public sealed class TandemMatch : SharedMatch<TandemMatch, TandemMatch.eConnectState>
{
    public enum eConnectState
    {
        None,
        Setup,
        WaitMatch,
        MatchBuddy,
        Match,
        Disconnect,
        Go,
    }

    /// <summary>How the two have found each other.</summary>
    public enum eMatchingMode
    {
        Free = 1,
        Friend,
        Cargo,
    }

    /// <summary>The server opens no more battles at this stage.</summary>
    public const short StageOver = (short)Status.StoryClosed,
        GiantCaught = (short)Status.GiantCaught;

    private const float MeetingTime = 30,
        EntryTime = 600,
        MostLateness = 15,
        PauseBeforeBattle = 1;
    private const int UsualReadyTime = 30,
        NoStage = -1;

    private DopMatchingManager? manager;
    private MatchedOpponent partner;
    private DopTeamInfoMessage own;
    private PeerBattleLink? link;
    private bool hasEntered,
        isStandInReady;

    private TandemMatch(DopType type, bool isHost, int dopId) => (Type, IsHost, DopId) = (type, isHost, dopId);

    public DopType Type { get; }
    public bool IsHost { get; }

    /// <summary>-1 for a guest who hasn't met the host yet.</summary>
    public int DopId { get; private set; }

    /// <summary>Why it failed: the server's status, or what <see cref="PeerNetworkManager"/> names.</summary>
    public short Failure { get; private set; }

    /// <summary>The error dialog has told the player already.</summary>
    public bool IsFailureTold { get; private set; }

    /// <summary>The room's code; empty while no one can join.</summary>
    public string Token { get; private set; } = "";
    public eMatchingMode Mode =>
        Token == "" ? eMatchingMode.Free
        : IsCrewMate(partner.Id) ? eMatchingMode.Cargo
        : eMatchingMode.Friend;
    public long PartnerId => partner.Id;
    public PeerTeam? Partner { get; private set; }
    public bool IsStandIn => partner.IsGhost;
    public bool IsReady { get; private set; }
    public bool IsPartnerReady => IsStandIn ? isStandInReady : manager?.isBaddyReady == true;

    /// <summary>Seconds until a player who isn't ready counts as ready.</summary>
    public float ReadyTime { get; private set; }

    /// <summary>From state Go on.</summary>
    public int Seed { get; private set; }
    public IBattleLink? Link => link;

    /// <summary>This machine plays the opponent of both.</summary>
    public bool Leads => link == null || Server.userId < partner.Id;
    public PeerTeam Own => Pupil ?? PeerTeam.Read(own)!.At(DopId);
    public TeamInfo OwnTeam => TeamOf(Own);
    public TeamInfo PartnerTeam => TeamOf(Partner!);

    /// <summary>The room waits for guests.</summary>
    public bool IsOpen => IsHost && Token != "" && State is eConnectState.Setup or eConnectState.WaitMatch;

    /// <summary>The servers gave no code for the room.</summary>
    public bool IsRoomRefused { get; private set; }

    /// <summary>A guest knows the host's stage.</summary>
    public bool HasArrived { get; private set; }

    /// <summary>In a lesson the player has this party, and finds this partner.</summary>
    public PeerTeam? Pupil { get; set; }
    public PeerTeam? Teacher { get; set; }

    /// <summary>The guest typed the code, and returns to that page.</summary>
    public bool HasTypedCode { get; set; }

    /// <summary>Whether a player is in the same crew.</summary>
    public Func<long, bool> IsCrewMate { get; set; } = static _ => false;

    private static DopFunction Rounds => new(StoryFunction.Mine);
    private MatchingMode PeerMode => Type == DopType.Raid ? MatchingMode.DopRaid : MatchingMode.Dop;

    /// <summary>Opens a room for a stage.</summary>
    public static TandemMatch Host(int dopId)
    {
        var match = Begin(Rounds.GetDopTypeByDopId(dopId), isHost: true, dopId);
        match.Reopen();
        return match;
    }

    /// <summary>
    /// Joins a room. State MatchBuddy with a stage means that the guest has arrived; call <see cref="Enter"/> when the player has
    /// looked around.
    /// </summary>
    /// <param name="dopId">The stage, if the invitation names it.</param>
    public static TandemMatch Join(string token, DopType type, int dopId = NoStage)
    {
        var match = Begin(type, isHost: false, dopId);
        match.Go(match.Knock(token));
        return match;
    }

    /// <summary>A room without a partner, again.</summary>
    public void Reopen()
    {
        Forget();
        // Or the room would seem lost until the new code is there.
        Change(eConnectState.WaitMatch);
        Go(OpenRoom());
    }

    /// <summary>Closes the room and searches for a partner for the same stage.</summary>
    public void Find()
    {
        if (IsOpen)
            Go(Search());
    }

    /// <summary>Invites players. The room stays open for others with the code.</summary>
    public void Invite(IReadOnlyList<long> players)
    {
        if (players.Count == 0 || !IsOpen)
            return;
        Change(eConnectState.WaitMatch);
        Go(Steps());

        IEnumerator Steps()
        {
            List<long> people = [.. players.Where(static id => id > 0)];
            if (people.Count > 0)
                yield return network.DeliverFriendMatchToken(PeerMode, DopId, people);
            // A resident thinks for a moment, and leaves the place to a player who is faster.
            if (players.FirstOrDefault(static id => id < 0) is not (< 0 and var resident))
                yield break;
            yield return Pause(World.Random.Next(2, 6));
            if (State == eConnectState.WaitMatch)
                Found(new MatchedOpponent(resident, 0));
        }
    }

    /// <summary>The guest comes from the page of the stage into the room.</summary>
    public void Enter()
    {
        hasEntered = true;
        manager?.EntryGuest();
    }

    /// <summary>The player's party, as it is now.</summary>
    public void UpdateTeam()
    {
        var fresh = PeerTeam.OfPlayer(Player.Dop.GetDopPlayerInfo(Type) ?? DopPlayerInfo.First(), DopId);
        own = own.randomSeed == 0 ? fresh : fresh with { randomSeed = own.randomSeed };
        manager?.UpdateTeam(own);
    }

    public void SetReady()
    {
        if (State != eConnectState.Match || IsReady)
            return;
        IsReady = true;
        manager?.SetReady();
        Changed();
    }

    /// <summary>The computer's partner is ready. In a lesson, the guide says when.</summary>
    public void SetPartnerReady()
    {
        isStandInReady = true;
        Changed();
    }

    /// <summary>The host removes the partner. <see cref="Reopen"/> lets others in.</summary>
    public void SendAway()
    {
        manager?.SetEntryCancel();
        Forget();
        network.CancelMatching();
        Change(eConnectState.WaitMatch);
    }

    /// <summary>Leaves the room or the partner, and notifies the other player.</summary>
    public void Leave()
    {
        manager?.SetEntryCancel();
        Forget();
        network.CancelMatching();
        if (IsHost)
            network.Run(network.InvalidateFriendToken());
        Change(eConnectState.None);
        Owner.Destroy();
    }

    /// <summary>Before the battle loads. False: the line has broken since both were ready, and the match has failed.</summary>
    public bool CheckLine()
    {
        if (manager == null || network.p2pConnection == ConnectionStatus.Connected)
            return true;
        Fail(PeerNetworkManager.NotSearching);
        return false;
    }

    /// <summary>The battle ends for both when their line breaks.</summary>
    public void Attach(BattleManager battle)
    {
        if (link != null)
            network.TakeOverLink(isLocalCause => battle.LoseOpponent(isLocalCause, goesOn: false));
    }

    /// <summary>After the battle, or when there is none.</summary>
    public void End()
    {
        network.onP2PDisconnected = null;
        link?.Dispose();
        network.EndMatching();
        if (IsHost)
            network.Run(network.InvalidateFriendToken());
        Owner.Destroy();
    }

    protected override void OnUpdate()
    {
        if (manager is { hasBaddyLeft: true } && State is eConnectState.MatchBuddy or eConnectState.Match)
            LosePartner();
        if (IsOpen)
        {
            // The server keeps the room, but can't tell this machine who comes.
            if (Server is { isServerConnected: false, IsAsking: false })
                Run(Reconnect());
            network.RenewFriendToken(token =>
            {
                // The player may have closed the room meanwhile.
                if (!IsOpen)
                    return;
                Token = token;
                Changed();
            });
        }
        base.OnUpdate();
    }

    protected override void Break() => LosePartner();

    protected override void OnDestroy()
    {
        link?.Dispose();
        base.OnDestroy();
    }

    private IEnumerator Reconnect()
    {
        yield return Server.Request(new CheckAliveRequest(0), isSilent: true);
        if (!Server.isServerConnected)
            LosePartner();
    }

    private static TandemMatch Begin(DopType type, bool isHost, int dopId)
    {
        Current?.Owner.Destroy();
        PeerNetworkManager.Instance.CancelMatching();
        var match = Begin("tandem match", new TandemMatch(type, isHost, dopId));
        match.UpdateTeam();
        return match;
    }

    private IEnumerator OpenRoom()
    {
        short refusal = 0;
        yield return network.CreateFriendToken(
            PeerMode,
            (status, token) => (refusal, Token) = (status, token),
            Found,
            fault =>
            {
                if (State == eConnectState.MatchBuddy)
                    Fail(fault);
            },
            () => Change(eConnectState.MatchBuddy)
        );
        IsRoomRefused = refusal != 0 || Token == "";
        if (IsRoomRefused)
            Fail(refusal);
        else
            Change(eConnectState.Setup);
    }

    private IEnumerator Search()
    {
        Change(eConnectState.WaitMatch);
        Token = "";
        yield return network.InvalidateFriendToken();
        network.CancelMatching();
        if (Teacher != null)
        {
            yield return Pause(PauseBeforeBattle);
            (partner, Partner) = (Residents.Anybody, Teacher);
            yield return Prepare();
            yield break;
        }
        MatchedOpponent? found = null;
        yield return network.RequestMatching(
            MatchingType.DopFree,
            other => found = other,
            roomId: Rounds.LevelOf(DopId)?.coop_room_id ?? NoStage
        );
        if (found is { } other)
            Found(other);
        else
            Fail(PeerNetworkManager.NobodyThere);
    }

    private IEnumerator Knock(string token)
    {
        Change(eConnectState.WaitMatch);
        MatchedOpponent? found = null;
        short refusal = 0;
        yield return network.RequestMatching(PeerMode, token, other => found = other, status => refusal = status);
        if (found is not { } host)
            Fail(refusal);
        else
        {
            Token = token;
            Found(host);
        }
    }

    private void Found(MatchedOpponent other)
    {
        partner = other;
        network.isPlaceTaken = other.IsGhost;
        Go(other.IsGhost ? MeetResident() : Meet());
    }

    /// <summary>Each learns what the other brings, and the guest where the host wants to go.</summary>
    private IEnumerator Meet()
    {
        Change(eConnectState.MatchBuddy);
        network.onP2PDisconnected = _ => LosePartner();
        // Two strangers are hosts of their own rooms.
        var isHost = IsHost;
        manager = Owner.Add(new DopMatchingManager());
        manager.Initialize(own, isHost, DopId, Server.userId);
        if (!isHost)
        {
            yield return Until(() => manager.currentState == Entry.EntryWait, MeetingTime);
            DopId = manager.dopID;
            if (manager.currentState != Entry.EntryWait || !IsPlayable)
            {
                LosePartner();
                yield break;
            }
            UpdateTeam();
            Arrive();
            yield return Until(() => hasEntered, EntryTime);
        }
        yield return Until(() => manager.currentState == Entry.EntryProductionWait, isHost ? EntryTime : MeetingTime);
        if (!TakePartner())
            yield break;
        manager.EntryProductionEnded();
        yield return Until(() => manager.currentState == Entry.ReadyWait, MeetingTime);
        yield return Prepare();
    }

    private IEnumerator MeetResident()
    {
        Change(eConnectState.MatchBuddy);
        GetPlayerBattleStatusResponse? resident = null;
        if (partner.Id < 0)
            yield return Residents.Call(partner.Id, OnlineBattleType.Dop, answer => resident = answer);
        if (DopId < 0)
            DopId = SomeStage();
        if (resident is not { BattleCharacterList.Count: > 1 } || !IsPlayable)
        {
            Fail(PeerNetworkManager.NobodyThere);
            yield break;
        }
        UpdateTeam();
        Arrive();
        while (!IsHost && !hasEntered)
            yield return null;
        if (PeerTeam.Read(own) is not { } self)
        {
            Fail(PeerNetworkManager.NotSearching);
            yield break;
        }
        Partner = PeerTeam.OfResident(partner.Id, resident, self.At(DopId), DopId, Rounds.OpponentOf(DopId)?.coop_character_level ?? 0);
        yield return Prepare();
    }

    private void Arrive()
    {
        HasArrived = true;
        Changed();
    }

    /// <summary>A guest who only knows a code is assumed to go to the first open stage.</summary>
    private int SomeStage()
    {
        var rounds = Rounds;
        var levels =
            Type == DopType.Raid
                ? Master.coop_level.data.Where(row => rounds.RaidStageOf(row.id) != null && rounds.IsInSession(row.id))
                : rounds
                    .GetStoryEventList()
                    .SelectMany(row => rounds.GetLevels(row.story_event_group_id))
                    .OrderBy(static level => level.display_difficulty_type);
        return levels.FirstOrDefault()?.id ?? NoStage;
    }

    private bool IsPlayable => Rounds is var rounds && rounds.IsInSession(DopId) && rounds.GetDopTypeByDopId(DopId) == Type;

    private bool TakePartner()
    {
        Partner = manager?.baddyTeamInfo is { } message ? PeerTeam.Read(message) : null;
        if ((PeerTeam.Read(own)?.FindFault(OnlineBattleType.Dop) ?? Partner?.FindFault(OnlineBattleType.Dop)) is { } fault)
        {
            Log.Warning($"One of the parties cannot be true: {fault}");
            Partner = null;
        }
        if (Partner?.At(DopId) == null)
            LosePartner();
        return Partner != null;
    }

    /// <summary>Both say that they are ready, or are made so; then the server opens the battle.</summary>
    private IEnumerator Prepare()
    {
        Change(eConnectState.Match);
        // In a lesson only the player's own button counts, and there is no hurry.
        while (Teacher != null && !IsReady)
            yield return null;
        if (Teacher == null)
            yield return AwaitBoth();
        Changed();
        yield return Pause(PauseBeforeBattle);
        if (manager != null)
        {
            if (!TakePartner())
                yield break;
            manager.SetSyncFinish();
            link = new PeerBattleLink(network);
            network.SetDafaultP2PDisconnected();
        }
        var seed = manager?.GetRandomSeed(Server.userId, partner.Id) ?? World.Random.Next();
        Seed = (int)(seed & int.MaxValue);
        Player.Dop.DopId = DopId;
        // The server knows nothing of practice.
        if (Teacher == null)
            yield return OpenBattle(seed);
        if (State == eConnectState.Match)
            Change(eConnectState.Go);
    }

    private IEnumerator AwaitBoth()
    {
        var comes = (float)World.Random.Next(2, 6);
        ReadyTime = Master.matching_setting.Number("63_chara_select_time", UsualReadyTime);
        for (var late = 0f; !IsReady || !IsPartnerReady || manager is { currentState: not Entry.Done }; ReadyTime -= World.Clock.Delta)
        {
            if (ReadyTime <= 0)
                SetReady();
            if (ReadyTime <= 0 && (late += World.Clock.Delta) > MostLateness)
                LosePartner();
            if (IsStandIn && !isStandInReady && (comes -= World.Clock.Delta) <= 0)
                SetPartnerReady();
            yield return null;
        }
    }

    private ICommand OpenBattle(long seed)
    {
        var (rounds, now) = (Rounds, TimeFunction.NowUnixTime);
        if (rounds.RaidStageOf(DopId) is { } giant)
            return Server.PlayCoopRaidBattle(
                new PlayCoopRaidBattleRequest(0, giant.story_master_id, new CooperateInfo(partner.Id, seed, (int)Mode), now),
                null,
                answer => Refused(answer.ResultStatus)
            );
        var level = rounds.LevelOf(DopId)!;
        return Server.PlayCooperateBattle(
            new PlayCooperateBattleRequest(0, level.coop_level_id, level.coop_stage_id, partner.Id, seed, (int)Mode, now),
            null,
            answer => Refused(answer.ResultStatus)
        );
    }

    /// <summary>The room says that the stage is over; the usual error dialog tells everything else.</summary>
    private bool Refused(short status)
    {
        Fail(status, isTold: status is not (StageOver or GiantCaught));
        return IsFailureTold;
    }

    /// <summary>Ends in time, or with the partner's loss.</summary>
    private IEnumerator Until(Func<bool> condition, float limit)
    {
        while (!condition())
        {
            yield return Wait.ForOthers(condition, limit);
            if (!condition())
                LosePartner();
        }
    }

    private void LosePartner()
    {
        // Once the battle loads, it looks after a dead line itself.
        if (State is eConnectState.Disconnect or eConnectState.None or eConnectState.Go)
            return;
        Fail(PeerNetworkManager.NotSearching);
    }

    private void Fail(short status, bool isTold = false)
    {
        Forget();
        network.CancelMatching();
        (Failure, IsFailureTold) = (status, isTold);
        Change(eConnectState.Disconnect);
    }

    /// <summary>Nothing of the partner stays.</summary>
    private void Forget()
    {
        EndSteps();
        network.onP2PDisconnected = null;
        manager?.Destroy();
        link?.Dispose();
        (manager, link, Partner, partner) = (null, null, null, default);
        (IsReady, isStandInReady, hasEntered, HasArrived, Token) = (false, false, false, false, "");
    }

    private TeamInfo TeamOf(PeerTeam team)
    {
        var rates = team.Link;
        return TeamBuilder.Of(
            team.At(DopId).Members,
            new TeamTerms(team.RandomSeed, Favours: StageFavour.OfTandem(DopId)),
            [0],
            team.Name,
            team.Avatar,
            sleeve: team.ArtsCardSleeveID,
            link: new SLinkBonusRisePermyriad(
                rates.health,
                rates.strike_atk,
                rates.shot_atk,
                rates.strike_def,
                rates.shot_def,
                rates.cri,
                rates.energy_gauge_recovery,
                rates.vanish_gauge_recovery
            )
        );
    }
}
