/*
 * Carries a blow from the attacker's body to the target's. OnSendHit goes through SendDamage,
 * where the team's blows return a DamageReactionType; guards and evasions go through
 * OnSendNothing, which costs the target no health. Both paths end in the target's
 * ApplyDamageReaction, which chooses an action with ReactionOf, plays it and makes the sound.
 * isProcessedLastHit links the two bodies: the last hit or an interruption sets it, and
 * StepArmorAction waits for the opponent's before it plays a stored counter. Step calls
 * FallWithoutBlow and StepArmorAction in each tick.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actors;

// Effects of a hit on both bodies. Whether it hits was decided before the phase was played.
public sealed partial class CharacterBase
{
    private const int GuardHit = 10358,
        CriticalHitAdditive = 10305,
        ArmorSound = 10520,
        ArmorBreakSound = 10521;

    /// <summary>Tells the attacker's action that an automatic guard has taken the blow.</summary>
    public const string AutoGuarded = "AutoGuard";

    /// <summary>Reactions of a fighter who breaks away, by the start of the requested reaction's name.</summary>
    private static readonly (string Reaction, string Instead)[] separateReactions =
    [
        ("DamageHF", "DogHF1"),
        ("DamageHL", "DogHL1"),
        ("DamageHR", "DogHR1"),
        ("DamageBF", "DogBF1"),
        ("DamageBB", "DogBF1"),
        ("DamageBlow", "DogBlow"),
    ];

    /// <summary>
    /// The counter that waits for the opponent's last hit, or null. A reaction that plays an action
    /// clears it.
    /// </summary>
    private (string Action, string Label)? armorAction;
    /// <summary>
    /// The knock-out state that FallWithoutBlow saw last, so that it acts on a change and not in
    /// each tick.
    /// </summary>
    private bool hasFallen;

    public event Action<HitResult.Type>? onReceivedDamage;

    private ConditionFlag Condition => teamStatus.currentConditionFlag;
    private VarCharaStatus Status => teamStatus.varCharaStatus[charaIndex];

    public bool IsDead() => Status.isDead;

    public bool IsOut => Status.isOut;

    public bool IsFakeDead() => Status.deadFormChangeType == DeadFormChangeType.BlowAwayAction;

    /// <summary>Also called for shots that miss, because the phase waits for it.</summary>
    public void OnProcessedHit(bool isLastHitInAction, float damageCoef)
    {
        if (isLastHitInAction)
            isProcessedLastHit = true;
    }

    internal void OnSendHit(in HitReaction reaction, CharacterBase other, int hitboxId, bool isLast, bool isFirst)
    {
        // Set before the IsOut check: the phase waits for this flag, even if the target is already
        // out.
        if (isLast)
            isProcessedLastHit = true;
        if (other.IsOut)
            return;
        if (Condition.Has(Btl.Condition.ArtsSuicideExplosionAttack))
        {
            // The attacker pays before the damage is sent, because on the last hit SendDamage
            // reads the attacker's isDead, too. The body disappears when its last lock is
            // released.
            teamStatus.health.TakeSuicideDamage(charaIndex, toDie: true);
            SetVisible_LockAfter(false);
        }
        SendDamage(other, reaction, isLast, isFirst);
        kelvoEngine.AddHitboxId(hitboxId);
    }

    /// <summary>
    /// With type None and an empty action, ApplyDamageReaction has nothing to play and the target's
    /// action runs on, unless IsFakeDead makes it Die. The target still stops walking.
    /// </summary>
    internal void OnSendGuard(CharacterBase target, bool isLast, bool isFirst) =>
        OnSendNothing(
            target,
            DamageReactionType.None,
            new HitReaction
            {
                isImmortal = true,
                action = "",
                effect = "",
            },
            isLast,
            isFirst
        );

    /// <summary>
    /// Keeps the requested action, since ReactionOf picks the evasion by the start of its name:
    /// DamageHL leads to DogHL1.
    /// </summary>
    internal void OnSendSeparate(in HitReaction reaction, CharacterBase target, bool isLast, bool isFirst) =>
        OnSendNothing(target, DamageReactionType.Separate, reaction with { isImmortal = true }, isLast, isFirst);

    internal void OnSendSuicideExplosionMiss(CharacterBase target, bool isLast)
    {
        if (field.battle.currentFlowRole != FlowRole.Round)
            return;
        // Unlike OnSendNothing, this gives the target neither a reaction nor a Guard event.
        Explode(target);
        OnProcessedHit(isLast, 1);
    }

    internal void OnFlip() => AddEvent("Flip");

    internal void OnDrain() => AddEvent("Drain");

    private void OnSendNothing(CharacterBase target, DamageReactionType type, in HitReaction reaction, bool isLast, bool isFirst)
    {
        if (field.battle.currentFlowRole != FlowRole.Round)
            return;
        // Goes to the target's engine, and for evasions as well as for guards.
        target.kelvoEngine.AddEvaluatorEvent("Guard");
        if (Condition.Has(Btl.Condition.ArtsSuicideExplosionMiss))
        {
            // The attacker is lost even though the blow has failed. After an evasion the distance
            // state is also set to Far.
            Explode(target);
            if (type == DamageReactionType.Separate)
                foreach (var team in field.battle.Players())
                    team.distanceState = Distance.State.Far;
        }
        target.ApplyDamageReaction(type, reaction, hitResult, isLast, isFirst, teamManager);
        if (type != DamageReactionType.Separate)
            field.presentation.OnGuarded(this, target);
        OnProcessedHit(isLast, 0);
    }

    private void Explode(CharacterBase target)
    {
        // Health comes first, so that whoever hears the broadcast finds the status already
        // updated.
        teamStatus.health.TakeSuicideDamage(charaIndex, toDie: true);
        field.battle.BroadcastCharacterDied(teamManager, target.teamManager);
        SetVisible_LockAfter(false);
    }

    private void AddEvent(string name)
    {
        if (field.battle.currentFlowRole == FlowRole.Round)
            kelvoEngine.AddEvaluatorEvent(name);
    }

    private void SendDamage(CharacterBase target, in HitReaction reaction, bool isLast, bool isFirst)
    {
        // Only the last hit of an action can knock out; in a rising rush only the finish.
        var isImmortal =
            !isLast
            || reaction.isImmortal
            || (Condition.Has(Btl.Condition.RisingRushMode) && !Condition.Has(Btl.Condition.RisingRushFinishBonusAttack));
        // The returned type decides all that follows, so a blow that has hit can still end as
        // Armor or AutoGuard.
        var type = teamStatus.blows.SendNormalDamage(
            reaction.damageCoef,
            target.teamStatus,
            target.charaIndex,
            isImmortal,
            isLast,
            reaction.ignoreComboCount ? 0 : 1
        );
        if (type == DamageReactionType.AutoGuard)
            AddEvent(AutoGuarded);
        target.ApplyDamageReaction(type, reaction, hitResult, isLast, isFirst, teamManager);
        if (type != DamageReactionType.None)
            field.presentation.OnHit(this, target, type, reaction, isLast);
        // Armour breaks on the first hit of an action, and only if that hit gets through.
        if (
            isFirst
            && type is not (DamageReactionType.None or DamageReactionType.Armor or DamageReactionType.AutoGuard)
            && target.Condition.Has(Btl.Condition.ArmorBreak)
        )
            target.BreakArmor();
        // Must follow ApplyDamageReaction, which sets isForceChanged on the target. The attacker's
        // own isDead counts as well, so that a self-destruct attack is reported.
        var (own, other) = (Status, target.Status);
        if (isLast && (own.isDead || other.isDead || other.isDeadFormChanged || other.isForceChanged))
            field.battle.BroadcastCharacterDied(teamManager, target.teamManager);
    }

    private void ApplyDamageReaction(
        DamageReactionType type,
        in HitReaction reaction,
        HitResult.Type opponentHitResult,
        bool isLast,
        bool isFirst,
        TeamManager attackerTeam
    )
    {
        // An empty name means that no special reaction applies and the requested action may play.
        var (name, label) = ReactionOf(type, reaction.action, isLast, attackerTeam);
        // A heated giant only flinches, without a voice.
        var isShielded =
            type != DamageReactionType.Separate
            && !teamStatus.revisedTeamStatus.reservedForceChange
            && teamStatus.IsShieldedByHeat
            && !field.battle.comboModeManager.isActive
            && !attackerTeam.status.currentConditionFlag.Has(Btl.Condition.IgnoreDopEnemyHeatShield);
        if (type == DamageReactionType.ForceChange)
            Status.isForceChanged = true;
        if (type == DamageReactionType.Armor)
            kelvoEngine.AddEvaluatorEvent("Armor");
        if (teamStatus.revisedTeamStatus.reservedForceChange)
        {
            // Used up by this one hit. isShielded has read the flag before; if it were cleared
            // earlier, a heated giant would only flinch here. The label counts only if the chosen
            // action has it.
            teamStatus.revisedTeamStatus.reservedForceChange = false;
            label = "Out";
        }
        // Armour asks for no action, so the fighter's own attack runs on and a stored counter
        // survives. Otherwise the special reaction wins: type Dead with DamageBlow gives Die, but
        // with ignoreDeadBranch it stays DamageBlow.
        var meant = type == DamageReactionType.Armor ? "" : reaction.action;
        var action = name != "" && !reaction.ignoreDeadBranch ? name : meant;
        // A faint is kept in spite of ignoreDeadBranch, but starts at Loop if the action has that
        // label.
        if (reaction.ignoreDeadBranch && name == "DmgStatusFaint")
            (action, label) = (name, "Loop");
        if (action != "")
        {
            // Replaces whatever was chosen above. Earlier hits keep their action and lose only the
            // voice.
            if (isLast && isShielded)
                action = "DamageHF";
            armorAction = null;
            // The hit has interrupted the fighter's own attack, so the phase must not wait for that attack's last hit.
            isProcessedLastHit = true;
            // Another reaction may lack the requested label.
            PlayAction(action, HasLabel(action, label) ? label : "", isForce: true);
        }
        Sound(type, isShielded ? reaction with { voiceCueId = -1 } : reaction, isFirst, attackerTeam);
        // Raised for guards, armour and evasions, too, with the attacker's hitResult and not this
        // body's.
        onReceivedDamage?.Invoke(opponentHitResult);
        currentSpeed = 0;
        currentMovement = default;
    }

    private bool HasLabel(string action, string label) =>
        label != "" && kelvoEngine.FindAction(action) is { } reaction && Actions.KelvoEngine.FindLabel(reaction, label) != null;

    private (string Name, string Label) ReactionOf(DamageReactionType type, string meant, bool isLast, TeamManager attackerTeam)
    {
        // Tested before the other types, so that a fighter in this state falls at any blow, even a
        // guarded one.
        if (type == DamageReactionType.Dead || IsFakeDead())
            return ("Die", "");
        switch (type)
        {
            case DamageReactionType.DeadFinish:
                // Asks the arts that the attacker plays, which may be borrowed, and only while
                // ArtsSpecial is set.
                var fliesAtOnce =
                    attackerTeam.status.currentConditionFlag.Has(Btl.Condition.ArtsSpecial)
                    && ((CharacterBase)attackerTeam.activeChara).battleCharaData.PlayedSpecialArts?.finishDieReactionStartOnBlowOff == true;
                return ("FinishDie", fliesAtOnce ? "BlowOff" : "");
            case DamageReactionType.AutoGuard:
                // Counts the reserved actions of the guarding team, not the attacker's.
                return (
                    isLast && field.battle.sequenceManager.GetResevedActionCount(teamManager) == 1
                        ? "AutoGuardLastSuccess"
                        : "AutoGuardSuccess",
                    ""
                );
            // Before the last hit this case doesn't match, so the requested action plays and the
            // faint comes at the end.
            case DamageReactionType.FaintStart or DamageReactionType.BlowFaintStart when isLast:
                return ("DmgStatusFaint", "");
            case DamageReactionType.ForceChange when isLast && meant != "":
                return ("ForceChangeOut", "");
            // Must stand before the general Separate case, which would take these hits as well.
            case DamageReactionType.Separate
                when isLast && attackerTeam.status.currentConditionFlag.HasAny(Btl.Condition.NormalAttackStrike3, Btl.Condition.ArtsShot):
                return ("DogBlowOnly", "");
            case DamageReactionType.Separate:
                // Compares only the start, so a longer name such as DamageBlow2 still gives
                // DogBlow. Without a match the requested action plays.
                foreach (var (reaction, instead) in separateReactions)
                    if (meant.StartsWith(reaction, StringComparison.Ordinal))
                        return (instead, "");
                break;
        }
        return ("", "");
    }

    private void Sound(DamageReactionType type, in HitReaction reaction, bool isFirst, TeamManager attackerTeam)
    {
        var sounds = field.presentation;
        // Guard and armour sounds replace the blow's own. For other types the sounds below add up:
        // a first hit that breaks armour in critical mode plays two before the reaction's own
        // cues.
        switch (type)
        {
            case DamageReactionType.None or DamageReactionType.Separate:
                return;
            case DamageReactionType.AutoGuard:
                sounds.PlayCommonSound(this, GuardHit);
                return;
            case DamageReactionType.Armor:
                sounds.PlayCommonSound(this, ArmorSound);
                return;
        }
        if (isFirst && Condition.Has(Btl.Condition.ArmorBreak))
            sounds.PlayCommonSound(this, ArmorBreakSound);
        if (attackerTeam.status.revisedTeamStatus.isCriticalMode)
            sounds.PlayCommonSound(this, CriticalHitAdditive);
        // Negative ids are silent, while 0 is played. ApplyDamageReaction passes -1 to mute the
        // voice of a shielded giant.
        if (reaction.seCueId >= 0)
            sounds.PlayCommonSound(this, reaction.seCueId);
        if (reaction.voiceCueId >= 0)
            sounds.PlayVoice(this, reaction.voiceCueId);
    }

    /// <summary>For a knock-out without a hit, such as a self-destruct attack.</summary>
    private void FallWithoutBlow()
    {
        // Goes on only if the state has changed. A revival sets hasFallen back without an action,
        // so that a second knock-out can play Die again.
        if (hasFallen == IsDead())
            return;
        hasFallen = !hasFallen;
        // If a hit has already started the fall, a forced Die would begin it anew.
        if (hasFallen && !kelvoEngine.IsAction("Die") && !kelvoEngine.IsAction("FinishDie"))
            PlayAction("Die", "", isForce: true);
    }

    // Armour

    /// <summary>Whether the glow is shown; updated in each phase.</summary>
    public bool HasArmorEffect { get; private set; }

    /// <summary>
    /// Reads the flags afresh, so a glow that BreakArmor has put out returns if Armor is still set.
    /// </summary>
    internal void OnBeginPhase() => HasArmorEffect = Condition.Has(Btl.Condition.Armor) && !Condition.Has(Btl.Condition.ArmorHiddenEffect);

    private void BreakArmor()
    {
        HasArmorEffect = false;
        field.presentation.OnArmorBroken(this);
    }

    /// <summary>
    /// Only stores the counter; a second call replaces the first.
    /// </summary>
    public void PlayArmorAction(string actionName, string labelName) => armorAction = (actionName, labelName);

    private void StepArmorAction()
    {
        // Without an opponent the counter keeps waiting.
        if (armorAction is not { } counter || GetTargetChara() is not { isProcessedLastHit: true })
            return;
        // Cleared before the IsOut check, so a fighter who is out loses the counter instead of
        // keeping it for later.
        armorAction = null;
        if (!IsOut)
            PlayAction(counter.Action, counter.Label, isForce: true);
    }
}
