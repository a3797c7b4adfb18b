using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

/// <summary>What the sequencer keeps of one side: its inputs, the actions still to come, and the state of the running sequence.</summary>
public sealed class ControlInfo(TeamManager team)
{
    /// <summary>Conditions that hold for one phase only.</summary>
    private const ulong KeptInNextPhase = 0xFFF813FEFF9FBFC7;

    [NotState("a peer's inputs may lag behind")]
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

    /// <summary>Co-op actions for the partner.</summary>
    public bool dopCover,
        dopProvocation;
    public ResultAction.DopExtraCoverType usedDopCover;
    public int frontMove,
        backMove,
        backPenaltyCount,
        basicActionPhase,
        paralyzeBranchPhase;
    public int consumeSpGauge;

    public NearMissMode nearMiss;

    /// <summary>Whose attack put this side into damage, and which.</summary>
    public ControlInfo? damageSender;

    /// <summary>The first of two players who struck in the same phase.</summary>
    public ControlInfo? firstDamageSender;
    public PhaseAction? damageSenderAction;
    public ulong actionConditionFlag;
    public int cardAbilityUid = -1;
    public CandidateType candidateType;

    /// <summary>The inputs since the running sequence or branch began.</summary>
    public IReadOnlyList<PhaseInput> SequenceInput => sequenceInput;
    public bool isDamageStart => damageSender != null;

    /// <summary>The side's ultimate art has hit and isn't over. By its phases, since on two machines its action may last a moment longer on one.</summary>
    public bool isInUltimate => isSucceeded && Has(Condition.ArtsUltimate);

    /// <summary>What the side does in the phase that is being played; it has left the queue.</summary>
    public PhaseAction? action { get; internal set; }
    public PhaseAction? NextAction => phaseAction.Count > 0 ? phaseAction[0] : null;

    public bool Has(Condition condition) => (actionConditionFlag & ConditionFlag.Bit(condition)) != 0;

    public void Add(Condition condition) => actionConditionFlag |= ConditionFlag.Bit(condition);

    public void Remove(Condition condition) => actionConditionFlag &= ~ConditionFlag.Bit(condition);

    public void TakeAction()
    {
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
}
