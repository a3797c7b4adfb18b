/*
 * Holds the outcome of one battle phase in objects built once and blanked by Reset for the next
 * use. PhaseResult keeps a ResultAction for each player team and one for the enemy, with arrays of
 * the same length for the distance and angle afterwards, so one index means the same team in all
 * of them. Later steps read these entries, for example when a branch asks how a blow ended, so
 * they must be filled before such a reader runs.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

/// <summary>
/// What happens in one phase: decided on both machines from the same actions, then played by the bodies.
/// Player-side entries stand in the order of the phase's initiative (two in co-op battles, else one).
/// </summary>
public sealed class PhaseResult(int playerGroupTeamCount)
{
    public int phaseCount;
    /// <summary>
    /// Each slot gets its own ResultAction, made once here. Their number is fixed by
    /// playerGroupTeamCount for the life of the object.
    /// </summary>
    public readonly ResultAction[] playerActions = [.. Enumerable.Range(0, playerGroupTeamCount).Select(_ => new ResultAction())];
    public readonly ResultAction enemyAction = new();
    public readonly Distance.State[] postDistancePlayer = new Distance.State[playerGroupTeamCount];
    public readonly int[] postPlayerAngle = new int[playerGroupTeamCount];

    /// <summary>The entry of the player side that starts a clash, -1 for none.</summary>
    public int dokabakiPlayerInitiativeIndex = -1;
    public DokabakiType dokabakiType;
    public TeamManager? comboModeLaunchTeam;
    public bool isDoubleComboMode;

    /// <summary>Normal attacks ran into each other.</summary>
    public bool isNormalCrash;

    public void Reset()
    {
        phaseCount = 0;
        // The entries are blanked in place, not replaced. A reference taken earlier stays
        // attached, but shows the blank values from here on.
        foreach (var action in playerActions)
            action.Reset();
        enemyAction.Reset();
        // Clearing writes the enum value 0 to each slot, so a cleared distance cannot be told from
        // a real one with that value.
        Array.Clear(postDistancePlayer);
        Array.Clear(postPlayerAngle);
        dokabakiPlayerInitiativeIndex = -1;
        dokabakiType = DokabakiType.Strike;
        comboModeLaunchTeam = null;
        isDoubleComboMode = isNormalCrash = false;
    }
}

/// <summary>One side's part of a phase.</summary>
public sealed class ResultAction
{
    public enum DopExtraCoverType
    {
        None,
        NormalExtraCover,
        RescueCover,
    }

    public TeamManager? team;
    public string actionName = "",
        labelName = "";
    public bool isSucceed;
    /// <summary>
    /// Hit-result branches compare this as a number with the low bits of their parameter, so
    /// renumbering the enum changes which branches match.
    /// </summary>
    public HitResult.Type hitResult;
    public bool armor,
        receiveArmor,
        counterArmor,
        breakArmor,
        armorHiddenEffect;
    /// <summary>
    /// -1 means no change, because 0 is a valid fighter index.
    /// </summary>
    public int changeIndex = -1;
    public ChangeType changeType;
    public string? customChangeIn,
        customChangeOut;
    public bool dopCover;
    public int dopCoverSequenceId = -1;
    public DopExtraCoverType dopCoverType;
    public NearMissMode nearMiss;
    public bool isDodgeSucceeded,
        isInvokeAbility,
        isCharging,
        isContinuedProjectile;
    public int cardAbilityUid = -1;
    public bool unableAutoGuard,
        consecutiveAutoGuard,
        consecutiveCritical;
    public bool cancelReservationArts,
        isComboReset,
        isConsumeVanishGauge;
    public int consumeSpGauge;
    public AttackInfo.SuisideType suicideType;
    public int movePenalty;
    public string? actionTerminateLabel;

    /// <summary>
    /// Sets both names together, so a call without a label also wipes the label of an earlier call.
    /// </summary>
    public void Play(string action, string label = "") => (actionName, labelName) = (action, label);

    /// <summary>
    /// Restores each field of this class. A field added above must be added here too, or its value
    /// leaks into the next phase.
    /// </summary>
    public void Reset()
    {
        team = null;
        actionName = labelName = "";
        isSucceed = false;
        hitResult = HitResult.Type.None;
        armor = receiveArmor = counterArmor = breakArmor = armorHiddenEffect = false;
        changeIndex = dopCoverSequenceId = cardAbilityUid = -1;
        changeType = ChangeType.Normal;
        customChangeIn = customChangeOut = actionTerminateLabel = null;
        dopCover = false;
        dopCoverType = DopExtraCoverType.None;
        nearMiss = NearMissMode.None;
        isDodgeSucceeded = isInvokeAbility = isCharging = isContinuedProjectile = false;
        unableAutoGuard = consecutiveAutoGuard = consecutiveCritical = false;
        cancelReservationArts = isComboReset = isConsumeVanishGauge = false;
        consumeSpGauge = movePenalty = 0;
        suicideType = AttackInfo.SuisideType.None;
    }
}
