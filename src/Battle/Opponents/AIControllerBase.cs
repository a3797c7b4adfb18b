using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;

namespace Vortan.Battle.Opponents;

/// <summary>Ordinary attacks are evaded by a step aside, great arts are stopped by a blow.</summary>
public enum Notice
{
    None,
    Attack,
    GreatArts,
}

/// <summary>
/// Plays a team by a plan, by nothing but the inputs that a player has, too. As it is, it plays for the player in automatic mode;
/// <see cref="AIController"/> plays his opponents. Plans advance with the phases, so a battle is the same on any machine.
/// </summary>
public class AIControllerBase : IPhaseInputSource
{
    /// <summary>Phases. Nobody is met on his guard by the first card that he plays.</summary>
    private const int OpeningRest = 6 * Constants.PhaseCountPerSecond;

    /// <summary>In a row. Then he thinks that he has seen enough, and even somebody who never looks gets through.</summary>
    private const int MostAnswers = 6;

    /// <summary>Phases. Whoever has not stood there for so long lately plays quickly.</summary>
    private const int QuickPause = 2 * Constants.PhaseCountPerSecond;

    /// <summary>Phases for somebody new, when nobody has done anything for long.</summary>
    private const int NewcomersPause = 5 * Constants.PhaseCountPerSecond;

    /// <summary>Radians a second around the other one.</summary>
    private const float FastestCircle = .35f;

    private readonly AiData usual;
    private readonly List<SCustomFlag> customFlags = [];
    private IEnumerator<Progress>? decisionTree;
    private IEnumerator<Progress>? behaviorTree;
    private string? prevState;
    private PhaseInput currentInput = PhaseInput.CreateEmpty();
    private int timeOfFlags;
    private int notedThreat = -1;
    private int lotOfThreat;
    private int sparedPhases;
    private int facedFighter;
    private int idlePhases;

    /// <summary>Phases in which the other one could have done something.</summary>
    private int pause;

    /// <summary>The other one's longest lately. Nobody is taken for quick before he has shown it for a while.</summary>
    private int longestPause = QuickPause + 3;
    private int turns;
    private bool hasStoppedCard;
    private int stoppedCards;
    private int notedBroken;
    private int restsUntil;
    private int guardedPhases;
    private int answers;
    private bool wasOnGuard;
    private Notice gathering;

    /// <summary>Or does not want to today.</summary>
    private bool hasClashed;

    public AIControllerBase(TeamManager ownTeam, AiData data)
    {
        this.ownTeam = ownTeam;
        usual = data;
        Random = new Random(ownTeam.teamInfo.randomSeed);
        // At the beginning, too, the other one gets the time to do something.
        sparedPhases = 2 * data.sparingPhases;
        facedFighter = opponent.activeCharaIndex;
        hasClashed = Random.Next(100) >= data.clashPercent;
        restsUntil = OpeningRest;
        ownTeam.battle.comboModeManager.onDeactivateComboMode += (_, _) => ForgetMoment();
        ownTeam.battle.dokabakiManager.onEndDokabaki += (_, _) =>
        {
            hasClashed = true;
            ForgetMoment();
        };
    }

    private readonly record struct SCustomFlag(string name, int until);

    public TeamManager ownTeam { get; }
    public AiData data =>
        usual.pressing is { } hard && idlePhases > usual.patience ? hard
        : usual.unsparing is { } strict && opponent.inputSource is AIControllerBase ? strict
        : usual.brisk is { } quick && longestPause < QuickPause ? quick
        : usual;
    public TeamStatus status => ownTeam.status;
    public TeamManager opponent => ownTeam.OpponentTeam;

    public bool isGentle => data.isGentle;

    /// <summary>The other one has done nothing for so long that he will soon strike and strike again.</summary>
    public bool losesPatience => usual.pressing != null && idlePhases > usual.patience - NewcomersPause;

    /// <summary>The other one lies there, or has not yet had the time to do anything since.</summary>
    public bool isSparing => isOpening || opponent.status.currentConditionFlag.Has(Condition.Damage) || sparedPhases > 0;

    /// <summary>
    /// The word that opens the fight still stands there, or the other one has hardly read it, or he has just got up from a Finisher.
    /// No blow falls, whatever he does.
    /// </summary>
    public virtual bool isOpening => false;

    /// <summary>One can see whether it is wise to attack him now.</summary>
    public bool showsGuard => data.restPhases > 0;

    /// <summary>See <see cref="AiData.takesEnergy"/>. It is the same whoever plays the other side.</summary>
    public bool takesEnergy => usual.takesEnergy;

    /// <summary>He is ready for one kind of attack, and answers it: see <see cref="guard"/>.</summary>
    public bool isOnGuard => showsGuard && phase >= restsUntil && gathering != Notice.GreatArts && !isRising && !IsBusy;

    /// <summary>What he waits for while he is on his guard. Everything else gets through.</summary>
    public ArtsType guard { get; private set; } = ArtsType._Invalid;

    /// <summary>He has not yet stood there for as long as he does before an attack, or the other one still thinks.</summary>
    public bool isWatching => guardedPhases < (turns >= data.turnsBetween ? data.guardPhases : data.longestWait);

    private bool IsBusy => ownTeam.control.phaseAction.Count > 0;

    /// <summary>He has begun his latest row of blows himself, and not answered somebody.</summary>
    public bool hasOpened => answers == 0;

    /// <summary>A row of blows begins.</summary>
    public void Begin(bool isAnswer) => (answers, turns) = (isAnswer ? answers + 1 : 0, 0);

    /// <summary>He has done what he wanted, and is off his guard for a while.</summary>
    public void Rest() => restsUntil = phase + (answers % MostAnswers == 0 ? data.restPhases : data.restAfterAnswer);

    /// <summary>Somebody else has just come in for the one whom he was watching.</summary>
    public bool meetsNewcomer { get; private set; }

    /// <summary>A blow has thrown him down, and he does not stand yet. Between two attackers he cannot wait for that.</summary>
    public bool isRising { get; private set; }

    /// <summary>
    /// Beginners have saved seven pennants for their Finisher, and see what it does. Their cards are stopped now and then, but not again and again,
    /// and one clash is enough for a fight, and too much for many.
    /// </summary>
    public bool givesWay =>
        opponent.status.currentConditionFlag is var now
        && (
            data.letsAgain && hasStoppedCard && now.Has(Condition.Arts)
            || stoppedCards >= data.mostStopped && (now.Has(Condition.Arts) || PlaysCard(opponent))
            || data.letsFinish && now.Has(Condition.RisingRushLaunchAttack)
            || isGentle && hasClashed && opponent.control.candidateType is CandidateType.StrikeArts or CandidateType.ShotArts
        );

    /// <summary>He has chosen one for the next phase.</summary>
    private static bool PlaysCard(TeamManager team) =>
        team.control.candidateType
            is CandidateType.StrikeArts
                or CandidateType.ShotArts
                or CandidateType.SpecialArts
                or CandidateType.ExtraArts
                or CandidateType.Ultimate;

    /// <summary>Its own luck: what it draws never reaches another machine, only what it does.</summary>
    public Random Random { get; }
    public int phase => ownTeam.battle.sequenceManager.phaseCounter;

    /// <summary>Named by the decision tree.</summary>
    public string? currentState { get; set; }

    /// <summary>What he is about to open, and shows.</summary>
    public Notice notice { get; set; }

    /// <summary>Phases until he opens it.</summary>
    public int noticeLeft { get; set; }

    public virtual bool TryGet(TeamManager team, int phase, out PhaseInput input)
    {
        (gathering, notice) = (notice, Notice.None);
        // Whoever is down can still cheer his partner on.
        if (team.battle.IsDopMode && team.CanReserveDop(Coop.DopAction.Cheering))
        {
            input = PhaseInput.CreateEmpty();
            input.dopCheering = true;
            return true;
        }
        Think();
        input = GetCurrentInput();
        team.MoveChara(WayOf(input.triggers) * new Vector2(PaceAround(team), 1));
        return true;
    }

    /// <summary>The player has acted himself.</summary>
    public event Action? PlayedByHand;

    public void OnPlayedByHand() => PlayedByHand?.Invoke();

    /// <summary>Anybody sees which card is marked as risky. What else the page tells he does not read: whoever does escapes more often.</summary>
    public int ChooseCard(TeamManager team)
    {
        var rush = team.battle.comboModeManager;
        var expected = rush is { isPlayerOffenseGroup: true, hasChoice: true } ? rush.expectedFinish : null;
        int[] safe = [.. Enumerable.Range(0, rush.comboMaxCount).Where(card => rush.CardAt(card) != expected)];
        return safe[Random.Next(safe.Length)];
    }

    /// <summary>Who follows somebody who has fallen: whoever has the most health left, and the winds with him.</summary>
    public int ChooseNext()
    {
        float PromiseOf(int slot) =>
            status.varCharaStatus[slot] is { isDead: false } fighter ? fighter.healthRate * (100 + 2 * fighter.effectivenessRisePer) : 0;
        return Enumerable.Range(0, ownTeam.charaCount).MaxBy(PromiseOf);
    }

    /// <summary>The last call before the end of the phase counts.</summary>
    public void GenerateCurrentInput(
        ReservedInfo? card = null,
        int changeIndex = -1,
        Trigger.Type trigger = Trigger.Type.None,
        SwipeDir.Type move = SwipeDir.Type.None,
        bool ability = false,
        bool risingRush = false,
        bool dopCover = false,
        bool dopProvo = false
    )
    {
        currentInput = new PhaseInput
        {
            changeIndex = changeIndex,
            triggers = SwipeDir.TypeToFlag(move) | (trigger == Trigger.Type.None ? 0 : Trigger.TypeToFlag(trigger)),
            ability = ability,
            risingRush = risingRush,
            dopCover = dopCover,
            dopProvocation = dopProvo,
        };
        if (card is not { } played)
            return;
        currentInput.reserves.reserve0 = played;
        currentInput.reserves.count = 1;
    }

    /// <summary>He answers somebody who has just been answered, and has not learnt from it.</summary>
    public const string Repeated = nameof(Repeated);

    /// <summary>The share of the other one's full health that an answer takes, at least and at most.</summary>
    public (float Least, float Most) answerRange
    {
        get
        {
            var times = IsExistCustomFlag(Repeated) ? data.repeatedAnswer : 1;
            return (data.leastAnswer * times, Math.Min(1, data.greatestAnswer * times));
        }
    }

    /// <param name="durationTimeCount">Seconds of battle time; 0 for ever.</param>
    public void AddCustomFlag(string name, int durationTimeCount)
    {
        RemoveCustomFlag(name);
        customFlags.Add(new(name, durationTimeCount > 0 ? ownTeam.battle.elapsedBattleTime + durationTimeCount : int.MaxValue));
    }

    public void RemoveCustomFlag(string name) => customFlags.RemoveAll(flag => flag.name == name);

    public bool IsExistCustomFlag(string name) => customFlags.Exists(flag => flag.name == name);

    /// <summary>Whether he notices an attack is drawn once for each: who looks twice sees no more.</summary>
    public bool Notices(int percent)
    {
        if (notedThreat < phase - 1)
            lotOfThreat =
                !showsGuard ? Random.Next(100)
                // What has begun while he was off his guard hits him, and whatever he does not wait for.
                : wasOnGuard && Threat.KindOf(opponent) == guard ? 0
                : 100;
        notedThreat = phase;
        return lotOfThreat < percent;
    }

    private void Think()
    {
        if (ownTeam.battle.currentFlowRole != Btl.FlowRole.Round || ownTeam.IsActiveCharaOut)
            return;
        DropOldFlags();
        CountSparedPhases();
        CountIdlePhases();
        isRising =
            !ownTeam.battle.IsDopMode
            && (status.currentConditionFlag.Has(Condition.Damage) || isRising && ownTeam.activeChara.isActionInProgress);
        CountStoppedCards();
        KeepGuard();
        decisionTree ??= data.decisionTree.Run(this);
        if (!decisionTree.MoveNext() || decisionTree.Current != Progress.Running)
            decisionTree = null;
        if (currentState != prevState && currentState != null)
        {
            GenerateCurrentInput();
            behaviorTree = data.behaviorTreeMap[currentState].Run(this);
            prevState = currentState;
        }
        if (behaviorTree == null || behaviorTree.MoveNext() && behaviorTree.Current == Progress.Running)
            return;
        RestartDecisionTree();
    }

    /// <summary>Whoever has been struck is awake again.</summary>
    private void KeepGuard()
    {
        if (status.currentConditionFlag.Has(Condition.Damage))
            (restsUntil, answers, guard) = (phase, 0, ArtsType._Invalid);
        wasOnGuard = guardedPhases > 0;
        // Whoever has looked and thinks is to find what he has seen, until he has struck.
        if (isOnGuard && guard == ArtsType._Invalid)
            guard = ChooseGuard();
        guardedPhases = isOnGuard ? guardedPhases + 1 : 0;
    }

    /// <summary>Strikes or shots: what the other one holds most of, as long as he has a choice. Whoever plays the first card at hand runs into it.</summary>
    private ArtsType ChooseGuard()
    {
        ArtsType[] kinds = [ArtsType.Strike, ArtsType.Shot];
        var held = Enumerable
            .Range(0, opponent.status.varTeamStatus.artsCardHandIndexes.Length)
            .Select(slot => opponent.status.GetArtsCardHand(slot).type)
            .Where(static type => type is not (ArtsType._Invalid or ArtsType.Extra))
            .ToArray();
        int CountOf(ArtsType kind) => held.Count(type => type == kind);
        Random.Shuffle(kinds);
        return kinds.Where(kind => CountOf(kind) < held.Length).DefaultIfEmpty(kinds[0]).MaxBy(CountOf);
    }

    private void CountStoppedCards()
    {
        var broken = opponent.control.brokenCards;
        var isStopped = broken > notedBroken;
        notedBroken = broken;
        if (isStopped && !hasStoppedCard)
            stoppedCards++;
        hasStoppedCard = isStopped || hasStoppedCard && !opponent.status.currentConditionFlag.Has(Condition.AttackHit);
    }

    private void RestartDecisionTree()
    {
        decisionTree = null;
        behaviorTree = null;
        currentState = null;
        prevState = null;
    }

    private PhaseInput GetCurrentInput()
    {
        var taken = currentInput;
        currentInput = PhaseInput.CreateEmpty();
        if (taken.changeIndex == ownTeam.activeCharaIndex)
            taken.changeIndex = -1;
        // A mere blow misses whoever walks aside. The first one of a fight is to be felt.
        if (phase < OpeningRest && opponent.status.currentConditionFlag.Has(Condition.NormalAttack))
            taken.triggers &= ~(SwipeDir.Left | SwipeDir.Right);
        return taken;
    }

    /// <summary>
    /// Whoever circles at arm's length takes small steps: at full pace he would run around the other one, and whoever looks past that one's
    /// shoulder would see the whole ring whirl.
    /// </summary>
    private static float PaceAround(TeamManager team) =>
        team.activeChara is CharacterBase { targetDistance: var distance } ? MathF.Min(1, FastestCircle * distance / WalkClip.Pace) : 1;

    /// <summary>The body walks beside what the phase decides.</summary>
    private static Vector2 WayOf(uint triggers) =>
        (triggers & SwipeDir.FlagMask) switch
        {
            SwipeDir.Up => Vector2.UnitY,
            SwipeDir.Down => -Vector2.UnitY,
            SwipeDir.Left => -Vector2.UnitX,
            SwipeDir.Right => Vector2.UnitX,
            _ => Vector2.Zero,
        };

    /// <summary>A beginner who has just stepped aside cannot do so again yet, and would not know what has hit him.</summary>
    private void CountSparedPhases()
    {
        var now = opponent.status.currentConditionFlag;
        meetsNewcomer = facedFighter != opponent.activeCharaIndex;
        facedFighter = opponent.activeCharaIndex;
        sparedPhases =
            now.Has(Condition.Damage) || meetsNewcomer ? data.sparingPhases
            : isGentle && !opponent.status.CanSpendVanish() ? Math.Max(1, sparedPhases)
            : Math.Max(0, sparedPhases - 1);
    }

    /// <summary>Whoever lies there cannot act, and whoever only walks about does not fight. Somebody new looks around first.</summary>
    private void CountIdlePhases()
    {
        var action = opponent.control.candidateType;
        if (action is >= CandidateType.Attack and <= CandidateType.Arousal and not CandidateType.Change)
            turns++;
        var hasActed =
            action is >= CandidateType.FrontStep and <= CandidateType.Arousal and not CandidateType.Charge or CandidateType.MainAbility;
        if (hasActed)
            idlePhases = 0;
        else if (meetsNewcomer)
            idlePhases = Math.Clamp(usual.patience - NewcomersPause, 0, idlePhases);
        else if (!opponent.status.currentConditionFlag.Has(Condition.Damage))
            idlePhases++;
        if (hasActed)
            pause = 0;
        else if (opponent.control.phaseAction.Count <= 1 && !opponent.status.currentConditionFlag.Has(Condition.Damage))
            pause++;
        // It takes six times as long to forget one.
        longestPause = Math.Max(pause, longestPause - (phase % 6 == 0 ? 1 : 0));
    }

    private void DropOldFlags()
    {
        var now = ownTeam.battle.elapsedBattleTime;
        if (now == timeOfFlags)
            return;
        timeOfFlags = now;
        customFlags.RemoveAll(flag => flag.until <= now);
    }

    /// <summary>After a clash or a rising rush everything stands differently, and whoever has just lost one gets up first.</summary>
    private void ForgetMoment()
    {
        sparedPhases = data.sparingPhases;
        turns = 0;
        customFlags.RemoveAll(static flag => flag.until != int.MaxValue);
        RestartDecisionTree();
    }
}
