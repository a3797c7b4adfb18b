using Vortan.Battle.Actors;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

public enum AbilityTrigger
{
    Init = -1,
    BattleStart,
    ElapsedTimeCount,
    OwnerBecameActive,
    OwnerBecameInactive,
    DrawArtsCard,
    UseArtsCard,
    UseRisingRush,
    AttackHit,
    ReceiveDamage,
    DodgeSucceeded,
    GuardSucceeded,
    DrainSucceeded,
    ParrySucceeded,
    DownOwnerTeamMember,
    DownOpponentTeamMember,
    CoverChangeIn,
    NormalCoverChangeIn,
    ExtraCoverChangeIn,
    FormChangeIn,
    FormChangeOut,
    FormChangeComplete,
    FormElapsedTimeCount,
    FormReturnTimeCount,
    ArtsEnd_Strike,
    ArtsEnd_Shot,
    ArtsEnd_Special,
    ArtsEnd_Extra,
    ArtsEnd_Ultimate,
    ComboAttackEnd,
    ComboReset,
    ReceivingComboAttackEnd,
    OpponentUseArtsCard,
    OpponentUseRisingRush,
    OpponentCharacterChanged,
    OpponentCoverChanged,
    OpponentDodgeSucceeded,
    WinImpactGaugeBattle,
    AilmentActivate,
    AbilityEffectExpired,
    AilmentExpired,
    EnhancementExpired,
    MainAbilityButton,
    KelvoAction,
    DopCover,
    Separate_ActionSucceeded,
    Late_UseArtsCard,
    Late_MainAbilityButton,
    Invalid = 9999,
}

/// <summary>Where the rules report what abilities may react to. Reactions run inside the call, or when triggers open again.</summary>
public interface IAbilityMediator
{
    /// <summary>Raised at once for each trigger, also while they are collected.</summary>
    event Action<AbilityTrigger, IBattleCharacter?>? onReceiveTrigger
    {
        add { }
        remove { }
    }

    /// <param name="senderTeam">The team whose abilities are asked.</param>
    /// <param name="sender">The fighter concerned, if it is about one.</param>
    void EmitActivateTrigger(AbilityTrigger trigger, float param, TeamManager senderTeam, IBattleCharacter? sender) { }
    void AddLateAbilityTrigger(AbilityTrigger trigger, float param, TeamManager senderTeam, IBattleCharacter? sender) { }

    /// <summary>
    /// Between two phases triggers are collected; they act when the next phase's statuses are made up. Each machine collects
    /// its own team's first: put them in the order of <see cref="BattleManager.Sides"/>, or two abilities that touch the same
    /// value end differently.
    /// </summary>
    void SetTriggerable(bool triggerable) { }

    /// <summary>Effects that only change what a character is worth, before the battle begins.</summary>
    void ApplyMetaAbilities(TeamManager team) { }
    void ClearIgnoreAbilityIdListInPhase(TeamManager team) { }
}
