using System.Collections;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Peer.Link;
using Vortan.Rules.Master;

namespace Vortan.Matches;

/// <summary>
/// One match against another player, from the search to the reward. Screens only look at it and press its buttons:
/// <code>
/// var match = OnlineMatch.Find(OnlineBattleType.Rating);      // State: Searching, Meeting, Choosing …
/// match.Choose([0, 2, 4]);                                    // three places of match.Own.Members
/// // State Ready: fight match.Setting over match.Link; pass the battle to match.Attach, its end to match.Report.
/// </code>
/// If no player is found, a ghost with its own team stands in; then there is no link, and the computer plays.
/// </summary>
public sealed class OnlineMatch : SharedMatch<OnlineMatch, OnlineMatch.MatchState>
{
    public enum MatchState
    {
        Searching,
        Meeting,
        Choosing,
        Waiting,
        Ready,
        Fighting,
        Reporting,
        Over,
        Failed,
    }

    private const float MeetingTime = 30,
        MostLateness = 5,
        Farewell = 1,
        LessonSearch = 1.5f,
        ShortestThought = 1.5f,
        LongestThought = 7.5f,
        LongestReport = 40;
    private const int UsualChoosingTime = 30,
        MostFailedMeetings = 3,
        MostSeed = 2_000_000_000;

    private readonly OnlineBattleType type;
    private readonly Duel duel;

    private bool isLesson;
    private Routine? report;
    private double choosingEnd;
    private BattleManager? fought;
    private List<int>? chosen;
    private MatchedOpponent opponent;
    private PeerBattleLink? link;

    /// <summary>Tells each side that the other one has chosen; null against a ghost.</summary>
    private Sync6_3Manager? ready;
    private bool hasGhostChosen;
    private long seed;
    private StageSetting place;

    /// <summary>The result of a battle that ended before it began.</summary>
    private Result? endedEarly;

    private OnlineMatch(OnlineBattleType type) => (this.type, duel) = (type, Duel.Of(type));

    public OnlineBattleType Type => type;

    /// <summary>Friends fight with the cup's levels and stars.</summary>
    public bool IsByCupRules { get; private set; }

    /// <summary>Why the match failed: the server's status, or what <see cref="PeerNetworkManager"/> names.</summary>
    public short Failure { get; private set; }

    public PeerTeam? Own { get; private set; }
    public PeerTeam? Opponent { get; private set; }
    public long OpponentId => opponent.Id;

    /// <summary>The opponent is a ghost, played by the computer.</summary>
    public bool IsGhost => opponent.IsGhost;

    /// <summary>Seconds left to choose; at 0 the first three go.</summary>
    public float ChoosingTime => (float)Math.Max(0, choosingEnd - World.Clock.OthersTime);
    public bool HasOpponentChosen => ready?.isFinish ?? hasGhostChosen;

    /// <summary>From <see cref="MatchState.Ready"/> on.</summary>
    public BattleSetting? Setting { get; private set; }
    public IBattleLink? Link => link;

    /// <summary>How the battle ended; null when there was none.</summary>
    public Result? Ending => fought?.battleResult ?? endedEarly;

    /// <summary>The player did not want it any more.</summary>
    public bool IsCancelled { get; private set; }

    /// <summary>The battle itself, once it has begun.</summary>
    public BattleManager? Fought => fought;

    /// <summary>The player needs no word about the lost line: it has been told, or this machine ended it because it can't load the battle.</summary>
    public bool IsLossTold => fought is null or { earlyEnd: EarlyEnd.OwnLine or EarlyEnd.OpponentLeft };

    /// <summary>The server has the result, or could not be told.</summary>
    public bool IsCounted => State is not (MatchState.Fighting or MatchState.Reporting) && report is not { IsDone: false };

    /// <summary>Ends when the server has answered, or takes too long.</summary>
    public object WaitForReward() => Wait.ForOthers(() => IsCounted, LongestReport);

    /// <summary>What the server made of the result; the one of the battle's kind.</summary>
    public GetResultRatingBattleResponse? RatingReward => (duel as RatedDuel)?.Reward;
    public GetTournamentBattleResultResponse? CupReward => (duel as CupDuel)?.Reward;

    /// <summary>Looks for an opponent in a rated or free battle or in the cup.</summary>
    /// <param name="isLesson">Everyone's first ranked battle: always against the same ghost.</param>
    public static OnlineMatch Find(OnlineBattleType type, bool isLesson = false) =>
        Begin(
            type,
            match =>
            {
                match.isLesson = isLesson;
                return match.Search();
            }
        );

    /// <summary>
    /// Goes on with a friend who is connected already, see <see cref="PeerNetworkManager.CreateFriendToken"/>. The host's stage
    /// counts.
    /// </summary>
    public static OnlineMatch WithFriend(MatchedOpponent friend, bool isHost, int stageId, bool isTournamentSync = false) =>
        Begin(
            OnlineBattleType.Friend,
            match =>
            {
                match.IsByCupRules = isTournamentSync;
                return match.MeetFriend(friend, isHost, stageId);
            }
        );

    private static OnlineMatch Begin(OnlineBattleType type, Func<OnlineMatch, IEnumerator> steps)
    {
        Current?.Owner.Destroy();
        var match = Begin("online match", new OnlineMatch(type));
        match.Go(steps(match));
        return match;
    }

    protected override void OnUpdate()
    {
        // At once, because closing the program on the result page doesn't count as leaving the battle.
        if (fought is { currentFlowRole: >= FlowRole.Result } or { flowMgr.HasEnded: true })
            Report(fought);
        base.OnUpdate();
        if (report?.Error != null)
            Break();
    }

    protected override void Break()
    {
        report = null;
        network.CancelMatching();
        Fail(PeerNetworkManager.NotSearching);
    }

    /// <summary>
    /// Stops searching, or leaves the opponent before the battle. That counts as a battle left, which <see cref="UnfinishedDuel.Settle"/>
    /// reports.
    /// </summary>
    public void Cancel()
    {
        IsCancelled = true;
        StopAll();
        network.onP2PDisconnected = null;
        network.CancelMatching();
        Fail(PeerNetworkManager.NotSearching);
    }

    /// <summary>The fighters ticked so far. They fight when time is up.</summary>
    public IReadOnlyList<int> Picked { get; set; } = [];

    /// <param name="places">Up to three places in the own party.</param>
    public void Choose(IEnumerable<int> places)
    {
        if (State == MatchState.Choosing && Own != null)
            chosen = Checked(places, Own);
    }

    /// <summary>The battle hears of a lost line and of an opponent who gives up.</summary>
    public void Attach(BattleManager battle)
    {
        Change(MatchState.Fighting);
        if (link != null)
            network.TakeOverLink(isLocalCause => battle.LoseOpponent(isLocalCause, duel.GoesOn));
        battle.onOpponentSurrendered += () => battle.Terminate(Result.Win);
        // In each phase, because a lost link has no times any more.
        battle.sequenceManager.onClosedPhase += _ =>
        {
            if (network.GetRoundTripTime(out var average, out var best, out var worst))
                battle.networkLog.SetRoundTripTime(average, best, worst);
        };
        battle.networkLog.opponentUid = OpponentId;
        fought = battle;
    }

    /// <summary>Sends the mission progress of the battle before its result, see <see cref="BattleReport{TAnswer}.Upload"/>.</summary>
    public Func<BattleManager, Action<bool, int>, IEnumerator>? Upload { get; set; }

    /// <summary>Asks whether to send again what did not arrive.</summary>
    public Func<Action<bool>, IEnumerator>? AskToSendAgain { get; set; }

    /// <summary>The line broke before the battle. The opponent has lost, unless the cause is here or they only stopped loading.</summary>
    public void Lose(bool isLocalCause, bool hasStopped)
    {
        if (type != OnlineBattleType.Friend && (isLocalCause || !hasStopped))
            EndEarly(isLocalCause ? Result.Unjust : Result.Win);
        else
        {
            network.Run(UnfinishedDuel.Forget(type));
            LeaveOpponent();
        }
    }

    /// <summary>This machine can't load the battle. The opponent may be the reason, so it doesn't count as left.</summary>
    public void CallOff()
    {
        if (type == OnlineBattleType.Friend)
            LeaveOpponent();
        else
            EndEarly(Result.Draw);
    }

    private void EndEarly(Result result)
    {
        endedEarly = result;
        report ??= Run(
            Reporting(
                new DuelReport(
                    UserDataRoot.Instance.sessionInfo,
                    Duel.Number(result),
                    IsAborted: result == Result.Unjust,
                    [],
                    [],
                    IsShifted: result == Result.Win
                )
            )
        );
    }

    /// <summary>Tells the server how it ended, once. When this is done the reward is there, or <see cref="Failure"/> tells why not.</summary>
    public Routine Report(BattleManager battle) =>
        report ??= Run(
            Reporting(
                new DuelReport(
                    UserDataRoot.Instance.sessionInfo,
                    Duel.Number(battle.battleResult),
                    battle.isAborted,
                    Beaten(battle.enemyTeam),
                    Beaten(battle.playerTeam),
                    battle,
                    IsShifted: battle.isOpponentReplaced
                )
            )
        );

    private IEnumerator Reporting(DuelReport end)
    {
        // A lost line no longer counts as leaving the battle: the next visit sends the result.
        yield return UnfinishedDuel.Note(type, cash => cash.SetResult(end.Result, end.IsAborted, end.IsShifted, end.Beaten, end.Lost));
        // The opponent may still need the last inputs.
        for (var waited = 0f; link != null && waited < Farewell; waited += World.Clock.Delta)
            yield return null;
        Change(MatchState.Reporting);
        network.onP2PDisconnected = null;
        link?.Dispose();
        // Friends stay together for the next one.
        if (type != OnlineBattleType.Friend)
            network.EndMatching();
        var sent = new BattleReport<Response>
        {
            Upload = Upload != null && end.Battle is { } battle ? done => Upload(battle, done) : null,
            Send = (pages, taken, refused) =>
                duel.Report(
                    end with
                    {
                        Pages = pages,
                    },
                    taken,
                    answer =>
                    {
                        Failure = answer.ResultStatus;
                        return refused(answer) && Failure is not (BattleClosed or LeftCupBattle);
                    }
                ),
            Ask = AskToSendAgain ?? (static answer => Answer(answer)),
        };
        yield return sent.Run();
        yield return duel.Remember(Ending == Result.Unjust);
        // Without any answer the next visit sends the result.
        if (sent.Answer != null || Failure != 0)
            yield return UnfinishedDuel.Forget(type);
        Saved.onlineBattleResults.AddResult((int)Ending!, type);
        Change(RatingReward == null && CupReward == null && Failure != 0 ? MatchState.Failed : MatchState.Over);
    }

    protected override void OnDestroy()
    {
        link?.Dispose();
        base.OnDestroy();
    }

    private IEnumerator Search()
    {
        yield return duel.Enter(Refused);
        if (State == MatchState.Failed)
            yield break;
        var own = PeerTeam.OfPlayer(type, IsByCupRules);
        Own = PeerTeam.Read(own);
        for (var meetings = 0; ; meetings++)
        {
            Change(MatchState.Searching);
            var isFound = false;
            void Take(MatchedOpponent found) => (isFound, opponent) = (true, found);
            var ghost =
                isLesson ? MatchingParameters.LessonGhost
                // The server would name the same player again and again if nobody else searches.
                : meetings >= MostFailedMeetings ? MatchingParameters.StandIn(duel.Search)
                : default;
            if (ghost.IsGhost)
            {
                Change(MatchState.Meeting);
                yield return Wait.Seconds(LessonSearch);
                Take(ghost);
            }
            else
                yield return network.RequestMatching(
                    duel.Search,
                    Take,
                    Fail,
                    () => Change(MatchState.Meeting),
                    () => Change(MatchState.Searching)
                );
            if (!isFound)
                yield break;
            // The room has no ghosts.
            if (opponent.Id == 0)
            {
                Fail(PeerNetworkManager.NobodyThere);
                yield break;
            }
            Change(MatchState.Meeting);
            var stage = MatchingParameters.GetPvpStageId(duel.Search);
            if (opponent.IsGhost)
                yield return MeetGhost(stage);
            else
                yield return Meet(own, stage, isHost: null);
            if (State == MatchState.Failed)
                yield break;
            if (Opponent != null)
            {
                yield return Prepare();
                yield break;
            }
            // If no link comes about, the search goes on.
            network.CancelMatching();
        }
    }

    private IEnumerator MeetFriend(MatchedOpponent friend, bool isHost, int stageId)
    {
        opponent = friend;
        var own = PeerTeam.OfPlayer(type, IsByCupRules);
        Own = PeerTeam.Read(own);
        Change(MatchState.Meeting);
        if (friend.IsGhost)
            yield return MeetGhost(stageId);
        else
            yield return Meet(own, stageId, isHost);
        if (Opponent != null)
            yield return Prepare();
        else
            Fail(PeerNetworkManager.NobodyThere);
    }

    private IEnumerator MeetGhost(int stageId)
    {
        GetPlayerBattleStatusResponse? ghost = null;
        yield return Residents.Call(opponent.Id, type, answer => ghost = answer, Refused);
        if (ghost == null || Own == null)
            yield break;
        seed = Server.userId + World.Random.Next(-MostSeed, MostSeed);
        // Invited residents come as themselves.
        var isInvited = type == OnlineBattleType.Friend;
        Opponent = PeerTeam.OfGhost(
            isInvited ? opponent.Id : seed,
            ghost,
            isLesson ? null : (int)Own.Members.Average(static member => member.level),
            type,
            IsByCupRules,
            rankOf: isInvited ? null : Own
        );
        place = new StageSetting(stageId, false);
    }

    /// <summary>Both tell their teams, and each looks whether the other's can be true.</summary>
    private IEnumerator Meet(Peer.Messages.TeamInfoMessage own, int stageId, bool? isHost)
    {
        Opponent = null;
        network.SetDafaultP2PDisconnected();
        var exchange = Owner.Add(new MatchingManager());
        exchange.Initialize(own, stageId);
        yield return Until(() => exchange.isMatching, MeetingTime);
        if (exchange.isMatching && PeerTeam.Read(exchange.enemyTeam)?.At(type, IsByCupRules) is { } team)
        {
            var (fault, refusal) = (team.FindFault(type, IsByCupRules), 0);
            if (fault == null && type == OnlineBattleType.Rating)
                yield return CheckWithServer(team, () => fault = "The server knows other fighters", status => refusal = status);
            if (fault != null)
            {
                Log.Warning($"The opponent's team cannot be true: {fault}");
                CrashReportHelper.Report("CheckChito || ServerCheckChito true");
            }
            if (fault != null || refusal != 0)
            {
                // Without this machine's word the opponent has no battle, and can't win it by a lost line.
                exchange.Destroy();
                yield break;
            }
            var initiative = Server.userId < opponent.Id;
            place = new StageSetting(isHost is { } host ? exchange.GetFriendBattleStageId(host) : exchange.GetResultStageId(), initiative);
            seed = exchange.GetRandomSeed(Server.userId, opponent.Id);
            yield return Agree(Sync6_3Manager.SyncMode.Matching, MeetingTime, isAgreed => Opponent = isAgreed ? team : null);
        }
        exchange.Destroy();
    }

    private static IEnumerator CheckWithServer(PeerTeam team, Action onFault, Action<short> onRefused)
    {
        List<CharacterInfoCheck> members =
        [
            .. team.Members.Select(static member => new CharacterInfoCheck(
                (short)member.character_id,
                member.level,
                (byte)member.rank,
                (byte)member.plentyRank
            )),
        ];
        yield return Server.CheckCharacterInfo(
            new CheckCharacterInfoRequest(0, PeerNetworkManager.Instance.opponentId, 0, members, TimeFunction.NowUnixTime),
            answer =>
            {
                if (answer.CheckResult != 0)
                    onFault();
            },
            answer =>
            {
                onRefused(answer.ResultStatus);
                return false;
            }
        );
    }

    /// <summary>Both choose, then both hear what the other chose, and the server opens the battle.</summary>
    private IEnumerator Prepare()
    {
        chosen = null;
        // Closing the program from now on counts as leaving the battle.
        yield return UnfinishedDuel.Note(
            type,
            cash => cash.SetUnopened(type, UserDataRoot.Instance.sessionInfo, Terms(Checked([], Own!), Checked([], Opponent!)))
        );
        Change(MatchState.Choosing);
        ready = opponent.IsGhost ? null : Owner.Add(new Sync6_3Manager());
        ready?.Initialize(Sync6_3Manager.SyncMode.CharaSelect);
        choosingEnd = World.Clock.OthersTime + Master.matching_setting.Number("63_chara_select_time", UsualChoosingTime);
        // A ghost needs a while to choose, as people do.
        var ghostsEnd = World.Clock.Time + ShortestThought + World.Random.NextSingle() * (LongestThought - ShortestThought);
        while (ChoosingTime > 0 && (chosen == null || opponent.IsGhost && !hasGhostChosen))
        {
            hasGhostChosen = World.Clock.Time >= ghostsEnd;
            if (ready != null && network.p2pConnection != ConnectionStatus.Connected)
                break;
            yield return null;
        }
        chosen ??= Checked(Picked, Own!);
        Change(MatchState.Waiting);
        var others = opponent.IsGhost ? Opponent!.Strongest() : Checked([], Opponent!);
        if (ready != null)
        {
            ready.SetReady();
            yield return Until(() => ready.isFinish && ready.isSyncEnd, ChoosingTime + MostLateness);
            CharacterSyncManager? choice = null;
            if (ready is { isFinish: true, isSyncEnd: true })
            {
                choice = Owner.Add(new CharacterSyncManager());
                choice.Initialize(chosen);
                yield return Until(() => choice.isFinish, MeetingTime);
            }
            // Late messages still have to be answered, so both stay until the battle.
            if (choice is { isFinish: true })
                others = Checked(choice.enemyBattleCharacters, Opponent!);
            else if (type == OnlineBattleType.Friend)
            {
                yield return network.CauseCheck;
                LeaveOpponent();
                yield break;
            }
            else
            {
                // An opponent who does not choose has left: the server hears of the battle and of its end at once.
                yield return network.CauseCheck;
                var isOwnLine = network.p2pConnection != ConnectionStatus.Connected && network.DefaultLocalCause;
                network.EndMatching();
                yield return OpenBattle(others);
                if (State != MatchState.Failed)
                    Lose(isOwnLine, hasStopped: false);
                yield break;
            }
            link = new PeerBattleLink(network);
        }
        yield return OpenBattle(others);
        if (State == MatchState.Failed)
            yield break;
        Setting = new BattleSetting
        {
            playerTeam = TeamOf(Own!, chosen),
            enemyTeam = TeamOf(Opponent!, others),
            stage = place,
            mode = Mode.Online,
            isNetwork = link != null,
            hasIntroAction = true,
            playerInitiative = link != null && Server.userId < opponent.Id,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
        };
        // Plays a ghost, and takes over when a player's line breaks.
        if (Master.rating_matching_table.GetData(opponent.RoomId) is { } room)
            Setting.enemyTeam.aiDataAssetName = room.ai_asset_name;
        Change(MatchState.Ready);
    }

    private IEnumerator OpenBattle(List<int> others)
    {
        var isOpen = false;
        yield return duel.Open(Terms(chosen!, others), () => isOpen = true, Refused);
        // Without an answer the next visit opens the battle again and reports it as left.
        if (isOpen)
            yield return UnfinishedDuel.Note(type, cash => cash.SetCash(type, UserDataRoot.Instance.sessionInfo));
        if (State != MatchState.Failed || type == OnlineBattleType.Friend)
            yield break;
        // Or the next search would fail. A friend's line belongs to the room.
        network.CancelMatching();
        // A refused battle isn't opened later: in the cup that would cost an entry.
        yield return UnfinishedDuel.Forget(type);
    }

    private static IEnumerator Answer(Action<bool> answer)
    {
        answer(false);
        yield break;
    }

    /// <summary>The servers have noted already that the player left a battle of the cup.</summary>
    public const short LeftCupBattle = 26016;

    /// <summary>The battle was taken, but gives no points any more. The result page says so.</summary>
    public const short BattleClosed = 18413;

    private static List<int> Beaten(TeamManager team) =>
        [
            .. Enumerable
                .Range(0, team.charaCount)
                .Where(slot => team.status.varCharaStatus[slot].isDead)
                .Select(slot => team.teamInfo.battleCharacters[slot].character_id),
        ];

    private IEnumerator Agree(Sync6_3Manager.SyncMode mode, float limit, Action<bool> onDone)
    {
        var ready = Owner.Add(new Sync6_3Manager());
        ready.Initialize(mode);
        ready.SetReady();
        yield return Until(() => ready.isFinish && ready.isSyncEnd, limit);
        onDone(ready.isFinish && ready.isSyncEnd);
    }

    private object Until(Func<bool> condition, float limit) =>
        Wait.ForOthers(() => condition() || network.p2pConnection != ConnectionStatus.Connected, limit);

    private void LeaveOpponent()
    {
        network.CancelMatching();
        Fail(PeerNetworkManager.NobodyThere);
    }

    private static TeamInfo TeamOf(PeerTeam team, List<int> places) =>
        TeamBuilder.Of(team.Members, new TeamTerms(team.RandomSeed), places, team.Name, team.Avatar, sleeve: team.ArtsCardSleeveID);

    private DuelTerms Terms(List<int> own, List<int> others) =>
        new()
        {
            enemy = opponent.Id,
            name = Opponent!.Name,
            rank = (short)Opponent.RatingRank,
            seed = seed,
            own = DuelTerms.Members(Own!, own),
            others = DuelTerms.Members(Opponent, others),
        };

    /// <summary>Up to three places that exist. The first ones of the party when none is named, or one twice.</summary>
    private static List<int> Checked(IEnumerable<int> places, PeerTeam team)
    {
        int[] valid = [.. places.Where(place => place >= 0 && place < team.Members.Count)];
        var isChoice = valid.Length > 0 && valid.Distinct().Count() == valid.Length;
        return [.. (isChoice ? valid : Enumerable.Range(0, team.Members.Count)).Take(PeerTeam.BattleMembers)];
    }

    private bool Refused(short status)
    {
        Fail(status);
        return false;
    }

    private void Fail(short status)
    {
        Failure = status;
        Change(MatchState.Failed);
    }
}
