using System.Collections;
using System.Globalization;
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Net;
using Vortan.Peer.Link;

namespace Vortan.Battle;

/// <summary>
/// One match against another player, from the search to the reward. Screens only look at it and press its buttons:
/// <code>
/// var match = OnlineMatch.Find(OnlineBattleType.Rating);      // State: Searching, Meeting, Choosing …
/// match.Choose([0, 2, 4]);                                    // three places of match.Own.Members
/// // State Ready: fight match.Setting over match.Link; pass the battle to match.Attach, its end to match.Report.
/// </code>
/// Where nobody waits, a ghost with a team of his own stands in; then there is no link, and the computer plays him.
/// </summary>
public sealed class OnlineMatch : Component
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
        ShortestThought = 1.5f,
        LongestThought = 7.5f,
        LongestReport = 40;
    private const int UsualChoosingTime = 30;

    /// <summary>Under which the servers keep how many battles a beginner has behind him.</summary>
    private const string CountKey = "pvp_match_count";

    private readonly OnlineBattleType type;

    /// <summary>By which both parties are made. Friends may fight by the cup's.</summary>
    private OnlineBattleType rules;
    private readonly PeerNetworkManager network;
    private Routine? steps,
        report;
    private BattleManager? fought;
    private List<int>? chosen;
    private MatchedOpponent opponent;
    private PeerBattleLink? link;
    private long seed;
    private StageSetting place;

    /// <summary>The server has heard how the battle ended, whatever it made of it.</summary>
    private bool isAnswered;

    private OnlineMatch(OnlineBattleType type, PeerNetworkManager network) => (this.type, rules, this.network) = (type, type, network);

    public OnlineBattleType Type => type;
    public MatchState State { get; private set; }

    /// <summary>Why the match failed: the server's status, or what <see cref="PeerNetworkManager"/> names.</summary>
    public short Failure { get; private set; }
    public event Action? OnChanged;

    public PeerTeam? Own { get; private set; }
    public PeerTeam? Opponent { get; private set; }
    public long OpponentId => opponent.Id;

    /// <summary>Nobody is there: the computer plays.</summary>
    public bool IsGhost => opponent.IsGhost;

    /// <summary>Seconds left to choose; at 0 the first three go.</summary>
    public float ChoosingTime { get; private set; }
    public bool HasOpponentChosen { get; private set; }

    /// <summary>From <see cref="MatchState.Ready"/> on.</summary>
    public BattleSetting? Setting { get; private set; }
    public IBattleLink? Link => link;

    /// <summary>How the battle ended; null when there was none.</summary>
    public Result? Ending => fought?.battleResult;

    /// <summary>The player did not want it any more.</summary>
    public bool IsCancelled { get; private set; }

    /// <summary>The battle itself, once it has begun.</summary>
    public BattleManager? Fought => fought;

    /// <summary>The battle itself has told the player that somebody is gone.</summary>
    public bool IsLossTold => fought is { earlyEnd: EarlyEnd.OwnLine or EarlyEnd.OpponentLeft };

    /// <summary>The server has the result, or could not be told.</summary>
    public bool IsCounted => State is not (MatchState.Fighting or MatchState.Reporting);

    /// <summary>Ends when the server has answered, or takes too long.</summary>
    public object WaitForReward() => Wait.ForOthers(() => IsCounted, LongestReport);

    /// <summary>What the server made of the result; the one of the battle's kind.</summary>
    public GetResultRatingBattleResponse? RatingReward { get; private set; }
    public GetTournamentBattleResultResponse? CupReward { get; private set; }

    /// <summary>The last match that was begun, for the screens that follow each other through it.</summary>
    public static OnlineMatch? Current => World.Current.FindService<OnlineMatch>() is { IsAlive: true } match ? match : null;

    /// <summary>Looks for somebody to fight, in a rated or free battle or at the cup.</summary>
    public static OnlineMatch Find(OnlineBattleType type) => Begin(type, static match => match.Search());

    /// <summary>
    /// Goes on with a friend who is connected already, see <see cref="PeerNetworkManager.CreateFriendToken"/>. The host's stage
    /// counts.
    /// </summary>
    public static OnlineMatch WithFriend(MatchedOpponent friend, bool isHost, int stageId, bool isTournamentSync = false) =>
        Begin(
            OnlineBattleType.Friend,
            match =>
            {
                if (isTournamentSync)
                    match.rules = OnlineBattleType.Tournament;
                return match.MeetFriend(friend, isHost, stageId);
            }
        );

    private static OnlineMatch Begin(OnlineBattleType type, Func<OnlineMatch, IEnumerator> steps)
    {
        Current?.Owner.Destroy();
        var network = PeerNetworkManager.Instance;
        // It outlives the screens that it leads through, and goes with its player.
        var match = new SceneObject("online match", UserDataRoot.Instance.Owner).Add(new OnlineMatch(type, network));
        World.Current.AddService(match);
        match.steps = match.Run(steps(match));
        return match;
    }

    /// <summary>Whatever goes wrong, the screen hears of an end.</summary>
    protected override void OnUpdate()
    {
        // At once: whoever closes the program on the page of results has not left the battle.
        if (fought is { currentFlowRole: >= FlowRole.Result } or { flowMgr.HasEnded: true })
            Report(fought);
        if ((steps?.Error ?? report?.Error) == null)
            return;
        steps = report = null;
        network.CancelMatching();
        Fail(PeerNetworkManager.NotSearching);
    }

    /// <summary>Stops searching, or leaves the opponent before the battle.</summary>
    public void Cancel()
    {
        IsCancelled = true;
        StopAll();
        network.onP2PDisconnected = null;
        network.CancelMatching();
        Fail(PeerNetworkManager.NotSearching);
    }

    /// <summary>Whom the player has ticked so far. They go when his time is up.</summary>
    public IReadOnlyList<int> Picked { get; set; } = [];

    /// <param name="places">Three places in the own party.</param>
    public void Choose(IEnumerable<int> places)
    {
        if (State == MatchState.Choosing && Own != null)
            chosen = Checked(places, Own);
    }

    /// <summary>The battle hears of a lost line and of an opponent who gives up.</summary>
    public void Attach(BattleManager battle)
    {
        Change(MatchState.Fighting);
        // The computer goes on for an opponent who leaves during a rated or free battle.
        var goesOn = type is OnlineBattleType.Casual or OnlineBattleType.Rating;
        if (link != null)
        {
            network.onP2PDisconnected = isLocalCause => battle.LoseOpponent(isLocalCause, goesOn);
            if (!link.IsConnected)
                battle.LoseOpponent(network.DefaultLocalCause, goesOn: false);
        }
        battle.onOpponentSurrendered += () => battle.Terminate(Result.Win);
        fought = battle;
    }

    /// <summary>What is to be sent before the result; it names the number of pages of mission progress.</summary>
    public Func<BattleManager, Action<int>, IEnumerator>? BeforeReport { get; set; }

    /// <summary>Tells the server how it ended, once. When this is done the reward is there, or <see cref="Failure"/> tells why not.</summary>
    public Routine Report(BattleManager battle) => report ??= Run(Reporting(battle));

    private IEnumerator Reporting(BattleManager battle)
    {
        // Whoever is cut off from now on has not left the battle: the next visit sends how it ended.
        Unreported.SetResult(Number(battle.battleResult), battle.isAborted, Beaten(battle.enemyTeam), Beaten(battle.playerTeam));
        yield return Unreported.SaveProc();
        // The opponent may still need the last inputs.
        for (var waited = 0f; link != null && waited < Farewell; waited += World.Clock.UnscaledDelta)
            yield return null;
        Change(MatchState.Reporting);
        if (network.GetRoundTripTime(out var average, out var best, out var worst))
            battle.networkLog.SetRoundTripTime(average, best, worst);
        network.onP2PDisconnected = null;
        link?.Dispose();
        // Friends stay together for the next one.
        if (type != OnlineBattleType.Friend)
            network.EndMatching();
        var pages = 0;
        if (BeforeReport != null)
            yield return BeforeReport(battle, count => pages = count);
        yield return Send(battle, pages);
        if (type is OnlineBattleType.Casual or OnlineBattleType.Rating)
            yield return CountBeginner();
        if (type == OnlineBattleType.Tournament)
            yield return CountAtCup(battle.battleResult == Result.Unjust);
        if (isAnswered)
            Unreported.ClearCash();
        yield return Unreported.SaveProc();
        UserDataRoot.Instance.localSaveData.onlineBattleResults.AddResult((int)battle.battleResult, type);
        Change(RatingReward == null && CupReward == null && Failure != 0 ? MatchState.Failed : MatchState.Over);
    }

    /// <summary>
    /// Reports a battle of which the servers have not heard. One that was left by closing the program is lost: ask before the next
    /// one; the player should hear of it.
    /// </summary>
    /// <param name="onDone">What the player should hear of: a win, or a battle that he left (unjust).</param>
    public static IEnumerator Recover(Action<Result?> onDone)
    {
        if (!Unreported.isCash)
        {
            onDone(null);
            yield break;
        }
        var (session, type, result, now) = (
            Unreported.sessionInfo!,
            Unreported.onlineBattleType,
            Unreported.result,
            TimeFunction.NowUnixTime
        );
        var (beaten, lost, cheat) = (Unreported.beaten, Unreported.lost, (byte)(Unreported.isAborted ? 1 : 0));
        var (isAccepted, isRefused) = (false, false);
        yield return type switch
        {
            OnlineBattleType.Friend => ClientRequest.Instance.GetResultFriendBattle(
                new GetResultFriendBattleRequest(0, result, beaten, session, 0, now),
                _ => isAccepted = true,
                _ => Refuse()
            ),
            OnlineBattleType.Tournament => ClientRequest.Instance.GetTournamentBattleResult(
                new GetTournamentBattleResultRequest(0, result, beaten, (byte)lost.Count, session, 0, cheat, 0, 0, 0, 0, 0, 0, 0, now),
                _ => isAccepted = true,
                _ => Refuse()
            ),
            _ => ClientRequest.Instance.GetResultRatingBattle(
                new GetResultRatingBattleRequest(0, result, beaten, lost, session, 0, cheat, 0, 0, 0, 0, 0, 0, 0, 0, 0, now),
                _ => isAccepted = true,
                _ => Refuse()
            ),
        };
        var isLeft = isAccepted && result == Number(Result.Unjust);
        if (isAccepted && type == OnlineBattleType.Tournament)
            yield return CountAtCup(isLeft);
        if (isAccepted || isRefused)
            Unreported.ClearCash();
        yield return Unreported.SaveProc();
        onDone(
            isLeft ? Result.Unjust
            : isAccepted && type != OnlineBattleType.Friend && result == Number(Result.Win) ? Result.Win
            : null
        );

        // The server may have closed it already: then there is nothing to tell.
        bool Refuse() => !(isRefused = true);
    }

    private static LocalSaveData.OnlineBattleCash Unreported => UserDataRoot.Instance.localSaveData.onlineBattleCash;

    /// <summary>Two who both leave battles do not meet at the cup.</summary>
    private static IEnumerator CountAtCup(bool isLeft)
    {
        var record = UserDataRoot.Instance.localSaveData.eliminationCash;
        if (isLeft)
            record.IncrementUnjustCount();
        else
            record.DecrementUnjustCount();
        return record.SaveProc();
    }

    protected override void OnDestroy()
    {
        link?.Dispose();
        base.OnDestroy();
    }

    private IEnumerator Search()
    {
        yield return OpenSession();
        if (State == MatchState.Failed)
            yield break;
        var own = PeerTeam.OfPlayer(rules);
        Own = PeerTeam.Read(own);
        while (true)
        {
            Change(MatchState.Searching);
            var isFound = false;
            yield return network.RequestMatching(
                MatchingTypeOf(type),
                found =>
                {
                    isFound = true;
                    opponent = found;
                },
                Fail
            );
            if (!isFound)
                yield break;
            Change(MatchState.Meeting);
            var stage = MatchingParameters.GetPvpStageId(MatchingTypeOf(type));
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
            // Whoever cannot be met is left alone, and the search goes on.
            network.CancelMatching();
        }
    }

    private IEnumerator MeetFriend(MatchedOpponent friend, bool isHost, int stageId)
    {
        opponent = friend;
        var own = PeerTeam.OfPlayer(rules);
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

    /// <summary>The first opponents are ghosts, who are patient.</summary>
    private static IEnumerator LearnCount()
    {
        if (UserDataRoot.Instance.UserData.Rating is { PvpMatchCount: 0 } rating)
            yield return ClientRequest.Instance.GetValue(
                new GetValueRequest(0, [CountKey]),
                answer =>
                {
                    if (
                        answer.EntryList is [var entry, ..]
                        && int.TryParse(entry.Value.ToString(), CultureInfo.InvariantCulture, out var count)
                    )
                        rating.UpdatePvpMatchCount(count);
                },
                static _ => false
            );
    }

    private static IEnumerator CountBeginner()
    {
        var rating = UserDataRoot.Instance.UserData.Rating;
        if (!rating.isGhostMatching)
            yield break;
        var count = rating.PvpMatchCount + 1;
        yield return ClientRequest.Instance.SetValue(
            new SetValueRequest(0, CountKey, count.ToString(CultureInfo.InvariantCulture)),
            null,
            static _ => false
        );
        rating.UpdatePvpMatchCount(count);
    }

    private IEnumerator OpenSession()
    {
        if (type is OnlineBattleType.Casual or OnlineBattleType.Rating)
            yield return LearnCount();
        var data = UserDataRoot.Instance.UserData;
        var party = (byte)data.party.activePartyIndex;
        if (type == OnlineBattleType.Tournament)
            yield return ClientRequest.Instance.GetTournamentBattleInfo(
                new GetTournamentBattleInfoRequest(0, party, data.Rating.TournametSetId),
                null,
                answer => Refused(answer.ResultStatus)
            );
        else
            yield return ClientRequest.Instance.GetRatingBattleInfo(
                new GetRatingBattleInfoRequest(0, party, (short)type, data.Rating.RatingInfo?.SeasonId ?? 0),
                answer => UserDataRoot.Instance.sessionInfo = answer.SessionInfo,
                answer => Refused(answer.ResultStatus)
            );
    }

    private IEnumerator MeetGhost(int stageId)
    {
        GetPlayerBattleStatusResponse? ghost = null;
        yield return ClientRequest.Instance.GetPlayerBattleStatus(
            new GetPlayerBattleStatusRequest(0, opponent.Id, UserDataRoot.Instance.UserData.Rating.RatingInfo?.SeasonId ?? 0, (short)type),
            answer => ghost = answer,
            answer => Refused(answer.ResultStatus)
        );
        if (ghost == null || Own == null)
            yield break;
        Opponent = PeerTeam.OfGhost(ghost, (int)Own.Members.Average(static member => member.level), rules);
        place = new StageSetting(stageId, false);
        seed = ClientRequest.Instance.userId + Opponent.RandomSeed;
    }

    /// <summary>Both tell their teams, and each looks whether the other's can be true.</summary>
    private IEnumerator Meet(Peer.Messages.TeamInfoMessage own, int stageId, bool? isHost)
    {
        Opponent = null;
        network.SetDafaultP2PDisconnected();
        var exchange = Owner.Add(new MatchingManager());
        exchange.Initialize(own, stageId);
        yield return Until(() => exchange.isMatching, MeetingTime);
        if (exchange.isMatching && PeerTeam.Read(exchange.enemyTeam)?.At(rules) is { } team)
        {
            var fault = team.FindFault(rules);
            if (fault == null && type == OnlineBattleType.Rating)
                yield return CheckWithServer(team, found => fault = found);
            if (fault != null)
                Log.Warning($"The opponent's team cannot be true: {fault}");
            var initiative = ClientRequest.Instance.userId < opponent.Id;
            place = new StageSetting(isHost is { } host ? exchange.GetFriendBattleStageId(host) : exchange.GetResultStageId(), initiative);
            seed = exchange.GetRandomSeed(ClientRequest.Instance.userId, opponent.Id);
            yield return Agree(
                Sync6_3Manager.SyncMode.Matching,
                MeetingTime,
                isAgreed => Opponent = isAgreed && fault == null ? team : null
            );
        }
        exchange.Destroy();
    }

    private static IEnumerator CheckWithServer(PeerTeam team, Action<string> onFault)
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
        yield return ClientRequest.Instance.CheckCharacterInfo(
            new CheckCharacterInfoRequest(0, PeerNetworkManager.Instance.opponentId, 0, members, TimeFunction.NowUnixTime),
            answer =>
            {
                if (answer.CheckResult != 0)
                    onFault("The server knows other fighters");
            },
            answer =>
            {
                onFault($"The server could not check the team: {answer.ResultStatus}");
                return false;
            }
        );
    }

    /// <summary>Both choose, then both hear what the other chose, and the server opens the battle.</summary>
    private IEnumerator Prepare()
    {
        chosen = null;
        Change(MatchState.Choosing);
        var ready = opponent.IsGhost ? null : Owner.Add(new Sync6_3Manager());
        ready?.Initialize(Sync6_3Manager.SyncMode.CharaSelect);
        // A ghost needs a while to choose, as people do.
        var (time, thinking) = (
            DataBaseRoot.Original.matching_setting.Number("63_chara_select_time", UsualChoosingTime),
            ShortestThought + World.Random.NextSingle() * (LongestThought - ShortestThought)
        );
        for (ChoosingTime = time; ChoosingTime > 0 && chosen == null; ChoosingTime -= World.Clock.UnscaledDelta)
        {
            if (!HasOpponentChosen && (ready?.isFinish ?? time - ChoosingTime >= thinking))
            {
                HasOpponentChosen = true;
                OnChanged?.Invoke();
            }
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
            yield return Until(() => ready.isFinish && ready.isSyncEnd, Math.Max(0, ChoosingTime) + MostLateness);
            var choice = Owner.Add(new CharacterSyncManager());
            choice.Initialize(chosen);
            yield return Until(() => choice.isFinish, MeetingTime);
            // Late messages still have to be answered, so both stay until the battle.
            if (choice.isFinish)
                others = Checked(choice.enemyBattleCharacters, Opponent!);
            else if (type == OnlineBattleType.Friend)
            {
                LeaveOpponent();
                yield break;
            }
            else
                // It counts as left when it begins.
                network.EndMatching();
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
            playerInitiative = link != null && ClientRequest.Instance.userId < opponent.Id,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
        };
        // Plays a ghost, and goes on for somebody whose line breaks.
        if (DataBaseRoot.Original.rating_matching_table.GetData(opponent.RoomId) is { } room)
            Setting.enemyTeam.aiDataAssetName = room.ai_asset_name;
        Change(MatchState.Ready);
    }

    private IEnumerator OpenBattle(List<int> others)
    {
        var server = ClientRequest.Instance;
        var party = UserDataRoot.Instance.UserData.party.activePartyIndex;
        var (mine, theirs) = (Minimum(Own!, chosen!), Minimum(Opponent!, others));
        var now = TimeFunction.NowUnixTime;
        yield return type switch
        {
            OnlineBattleType.Friend => server.PlayFriendBattle(
                new PlayFriendBattleRequest(
                    0,
                    opponent.Id,
                    seed,
                    (byte)party,
                    [.. mine.Select(static member => member.CharacterId)],
                    theirs,
                    now
                ),
                null,
                answer => Refused(answer.ResultStatus)
            ),
            OnlineBattleType.Tournament => server.PlayTournamentBattle(
                new PlayTournamentBattleRequest(
                    0,
                    UserDataRoot.Instance.UserData.Rating.TournametSetId,
                    opponent.Id,
                    Opponent!.Name,
                    seed,
                    party,
                    mine,
                    theirs,
                    now
                ),
                null,
                answer => Refused(answer.ResultStatus)
            ),
            _ => server.PlayRatingBattle(
                new PlayRatingBattleRequest(
                    0,
                    UserDataRoot.Instance.sessionInfo,
                    opponent.Id,
                    Opponent!.Name,
                    (short)Opponent.RatingRank,
                    seed,
                    (byte)party,
                    mine,
                    theirs,
                    now
                ),
                null,
                answer => Refused(answer.ResultStatus)
            ),
        };
        if (State == MatchState.Failed)
            yield break;
        Unreported.SetCash(type, UserDataRoot.Instance.sessionInfo);
        yield return Unreported.SaveProc();
    }

    private ICommand Send(BattleManager battle, int pages)
    {
        var (server, session, log, now) = (
            ClientRequest.Instance,
            UserDataRoot.Instance.sessionInfo,
            battle.networkLog,
            TimeFunction.NowUnixTime
        );
        var (result, cheat, shift) = (Number(battle.battleResult), (byte)(battle.isAborted ? 1 : 0), battle.isOpponentDisconnected ? 1 : 0);
        var (beaten, lost) = (Beaten(battle.enemyTeam), Beaten(battle.playerTeam));
        var (average, longest) = ((int)(log.GetAverageLatency() * 1000), (int)(log.GetMaxLatency() * 1000));
        var slow = log.GetLatencyCount(
            float.TryParse(
                DataBaseRoot.Original.matching_setting.Text("hight_latency_border_time"),
                System.Globalization.CultureInfo.InvariantCulture,
                out var border
            )
                ? border
                : 0
        );
        var way = log.roundTripTime;
        return type switch
        {
            OnlineBattleType.Friend => server.GetResultFriendBattle(
                new GetResultFriendBattleRequest(0, result, beaten, session, pages, now),
                _ => isAnswered = true,
                answer => NotReported(answer.ResultStatus)
            ),
            OnlineBattleType.Tournament => server.GetTournamentBattleResult(
                new GetTournamentBattleResultRequest(
                    0,
                    result,
                    beaten,
                    (byte)lost.Count,
                    session,
                    pages,
                    cheat,
                    average,
                    longest,
                    slow,
                    way.worst,
                    way.average,
                    way.best,
                    shift,
                    now
                ),
                answer => (CupReward, isAnswered) = (answer, true),
                answer => NotReported(answer.ResultStatus)
            ),
            _ => server.GetResultRatingBattle(
                new GetResultRatingBattleRequest(
                    0,
                    result,
                    beaten,
                    lost,
                    session,
                    pages,
                    cheat,
                    average,
                    longest,
                    slow,
                    way.worst,
                    way.average,
                    way.best,
                    shift,
                    battle.playerTeam.statsMgr.GetCount(Counter.SentDamage),
                    battle.enemyTeam.statsMgr.GetCount(Counter.SentDamage),
                    now
                ),
                answer => (RatingReward, isAnswered) = (answer, true),
                answer => NotReported(answer.ResultStatus)
            ),
        };
    }

    private bool NotReported(short status)
    {
        (Failure, isAnswered) = (status, true);
        return false;
    }

    private static byte Number(Result result) =>
        result switch
        {
            Result.Lose => 0,
            Result.Win => 1,
            Result.Unjust => 3,
            // Whoever leaves without a result has not held his own.
            Result.Surrendered or Result.Undecided => 4,
            _ => 2,
        };

    private static List<int> Beaten(Teams.TeamManager team) =>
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
        TeamBuilder.Of(team.Members, new TeamTerms(team.RandomSeed), places, team.Name, team.Avatar);

    private static List<CharacterInfoMinimum> Minimum(PeerTeam team, List<int> places) =>
        [
            .. places
                .Select(place => team.Members[place])
                .Select(static member => new CharacterInfoMinimum(
                    (short)member.character_id,
                    0,
                    member.level,
                    (byte)member.rank,
                    (byte)member.plentyRank
                )),
        ];

    /// <summary>Three different places that exist; the first ones where too few are named.</summary>
    private static List<int> Checked(IEnumerable<int> places, PeerTeam team) =>
        [
            .. places
                .Where(place => place >= 0 && place < team.Members.Count)
                .Concat(Enumerable.Range(0, team.Members.Count))
                .Distinct()
                .Take(PeerTeam.BattleMembers),
        ];

    private static MatchingType MatchingTypeOf(OnlineBattleType type) =>
        type switch
        {
            OnlineBattleType.Rating => MatchingType.Rating,
            OnlineBattleType.Tournament => MatchingType.Elimination,
            _ => MatchingType.Casual,
        };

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

    private void Change(MatchState state)
    {
        State = state;
        OnChanged?.Invoke();
    }
}
