using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

/// <summary>What the sequencer keeps of one side: its inputs, the actions still to come, and the state of the running sequence.</summary>
public sealed class ControlInfo(TeamManager team)
{
    /// <summary>Conditions that hold for one phase only.</summary>
    private const ulong KeptInNextPhase = 0xFFF813FEFF9FBFC7;

    private readonly List<PhaseInput> sequenceInput = [];

    [NotState("a peer's inputs may lag behind")]
    private int sequenceInputFrom;

    public TeamManager team { get; } = team;

    /// <summary>Of two players their opponent faces one at a time.</summary>
    public ControlInfo opponent => team.OpponentTeam.control;
    public InputHistory input { get; } = new();

    /// <summary>The last phase whose input has been converted.</summary>
    [NotState("a peer's inputs may lag behind")]
    public int inputPhase;
    public List<PhaseAction> phaseAction { get; } = [];

    public bool isSucceeded;
    public HitResult.Type hitResult;

    /// <summary>The slot that the side changes to; while set, that fighter's data counts.</summary>
    public int changeIndex = -1;
    public bool isCoverChanged,
        isInvokeAbility,
        isAttackSequence,
        isComboReset,
        canCountDodge;

    /// <summary>What the fighter does for his partner.</summary>
    public bool dopCover,
        dopProvocation;
    public ResultAction.DopExtraCoverType usedDopCover;
    public int frontMove,
        backMove,
        backPenaltyCount,
        basicActionPhase,
        paralyzeBranchPhase;
    public int consumeSpGauge;

    /// <summary>The phase in which the running sequence began.</summary>
    [NotState("a peer's inputs may lag behind")]
    private int begunAt;

    /// <summary>
    /// The other one was attacking already when the running sequence began, or has just been evaded: he has run into somebody who was ready
    /// for it. Only what both sides did counts here, so that a battle that is taken up again comes to the same.
    /// </summary>
    [NotState("a peer's inputs may lag behind")]
    public bool isAnswer { get; private set; }

    /// <summary>What the running sequence has cost.</summary>
    private int paidEnergy;

    /// <summary>Cards of his that a blow has stopped before they could strike.</summary>
    public int brokenCards { get; private set; }

    /// <summary>The player sees the last of them only when the blow falls.</summary>
    private bool isBreakUntold;

    public NearMissMode nearMiss;

    /// <summary>Whose attack put this side into damage, and which.</summary>
    public ControlInfo? damageSender;
    public PhaseAction? damageSenderAction;
    public ulong actionConditionFlag;
    public int cardAbilityUid = -1;
    public CandidateType candidateType;

    /// <summary>The inputs since the running sequence or branch began.</summary>
    public IReadOnlyList<PhaseInput> SequenceInput => sequenceInput;
    public bool isDamageStart => damageSender != null;

    /// <summary>What the side does in the phase that is being played; it has left the queue.</summary>
    public PhaseAction? action { get; internal set; }
    public PhaseAction? NextAction => phaseAction.Count > 0 ? phaseAction[0] : null;

    public bool Has(Condition condition) => (actionConditionFlag & ConditionFlag.Bit(condition)) != 0;

    public void Add(Condition condition) => actionConditionFlag |= ConditionFlag.Bit(condition);

    public void Remove(Condition condition) => actionConditionFlag &= ~ConditionFlag.Bit(condition);

    public void Pay(int energy)
    {
        consumeSpGauge += energy;
        // The computer's fighters play cards that they could not pay.
        paidEnergy = Math.Min(energy, (int)team.status.varTeamStatus.energy);
    }

    /// <summary>
    /// Whoever is struck before his own blow has fallen gets back what it was to cost: the card and its energy, or the pennants. Only a guard
    /// takes the energy, and as much again: that hinders those who press one card after another, and hardly those who think in between.
    /// </summary>
    /// <param name="ownResult">What has come of his action in this phase.</param>
    public void BreakOff(HitResult.Type ownResult)
    {
        var isStillToStrike =
            !isSucceeded
            && (
                phaseAction.Exists(static next => next.actionType == PhaseAction.ActionType.Attack)
                || action is { actionType: PhaseAction.ActionType.Attack } && ownResult != HitResult.Type.Hit
            );
        phaseAction.Clear();
        if (!isStillToStrike)
            return;
        var hasMetGuard = opponent.isAnswer && team.OpponentTeam.aiController is { takesEnergy: true };
        team.status.AddEnergy(hasMetGuard ? -paidEnergy : paidEnergy);
        var brokenOff = new ConditionFlag(actionConditionFlag);
        // The computer's fighters do not save up as long, and whoever stops them is to be rid of it. Two machines must agree, whoever plays.
        if (brokenOff.Has(Condition.RisingRushLaunchAttack) && (team.battle.isNetwork || team.side != TeamSide.Enemy))
            team.TakeBackRisingRush();
        isBreakUntold = brokenOff.Has(Condition.Arts);
        if (!isBreakUntold)
            return;
        brokenCards++;
        team.arts.TakeBack();
    }

    /// <summary>True at the first of all blows that fall after a card was broken off.</summary>
    public bool TellBreak()
    {
        var isNews = isBreakUntold;
        isBreakUntold = false;
        return isNews;
    }

    public void TakeAction()
    {
        isBreakUntold = false;
        action = NextAction;
        if (action != null)
            phaseAction.RemoveAt(0);
    }

    public void Queue(Sequence sequence)
    {
        phaseAction.Clear();
        phaseAction.AddRange(sequence.phaseAction);
    }

    /// <summary>A peer's input may arrive after the sequence that it belonged to; on the peer's machine it was dropped with it.</summary>
    public void AddSequenceInput(in PhaseInput converted, int phase)
    {
        if (phase > sequenceInputFrom)
            sequenceInput.Add(converted);
    }

    public void OnBeginPhase()
    {
        consumeSpGauge = 0;
        candidateType = CandidateType.Idle;
        usedDopCover = ResultAction.DopExtraCoverType.None;
        actionConditionFlag &= KeptInNextPhase;
    }

    public void OnAddSequence(int phase, bool isDamage = false, bool isCover = false, bool isSeparate = false)
    {
        hitResult = HitResult.Type.None;
        begunAt = phase;
        isAnswer =
            !team.battle.isNetwork
            && (Has(Condition.Dodge) || opponent.phaseAction.Count > 0 && opponent.begunAt < phase && !opponent.Has(Condition.Damage));
        isSucceeded = isAttackSequence = false;
        if (!isDamage && !isCover)
            isCoverChanged = false;
        nearMiss = NearMissMode.None;
        actionConditionFlag =
            isSeparate ? ConditionFlag.Bit(Condition.Separate)
            : isDamage ? ConditionFlag.Bit(Condition.Damage)
            : 0;
        isComboReset = !isDamage && !isCover;
        cardAbilityUid = -1;
        paidEnergy = 0;
        ForgetInputs(phase);
    }

    public void OnBranch(int phase)
    {
        hitResult = HitResult.Type.None;
        isSucceeded = false;
        ForgetInputs(phase);
    }

    public void OnPlayedSequence()
    {
        changeIndex = -1;
        isInvokeAbility = dopCover = dopProvocation = false;
    }

    private void ForgetInputs(int phase)
    {
        sequenceInput.Clear();
        sequenceInputFrom = phase;
    }

    internal void Digest(BattleDigest digest)
    {
        digest.Add(nameof(phaseAction), phaseAction.Count);
        digest.AddFields(this);
    }
}
