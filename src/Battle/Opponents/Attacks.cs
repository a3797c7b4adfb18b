/*
 * Tree nodes that carry out a team's actions: attacks, arts cards, the rising rush, abilities,
 * changes of fighter and the two partner actions. OnStart resets the node's state, often with a
 * snapshot of a battle counter, and OnTick compares the present with it, so a counter that has
 * risen shows that the action took place. Requests go through GenerateCurrentInput, which only
 * stores them until the controller's TryGet takes the last one. That is why nodes repeat a request
 * on every tick and store an empty input to withdraw it.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

// Each of these asks for its action until it has begun, and follows it to its end.

public sealed record UseNormalAttack : Node
{
    /// <summary>
    /// Renewed with each request, so after the start it still tells the distance from which the
    /// attack was asked for.
    /// </summary>
    [NonSerialized]
    private Distance.State lastInputRequestedDistance;

    [NonSerialized]
    private int attackCountOnStart;

    protected override void OnStart() => attackCountOnStart = team.statsMgr.GetCount(Counter.NormalAttackStart);

    protected override Progress OnTick()
    {
        var starts = team.statsMgr.GetCount(Counter.NormalAttackStart);
        // The count has not risen since OnStart, so the attack has not begun and the request is
        // repeated.
        if (starts <= attackCountOnStart)
        {
            ai.GenerateCurrentInput(trigger: Trigger.Type.Attack);
            lastInputRequestedDistance = team.distanceState;
            return Progress.Running;
        }
        // Withdraws the request, or a leftover one could start another attack.
        ai.GenerateCurrentInput();
        // An attack asked for from further away is followed until its condition ends; one from
        // close up is judged at once.
        if (lastInputRequestedDistance != Distance.State.Close && status.currentConditionFlag.Has(Condition.NormalAttack))
            return Progress.Running;
        // Both numbers are totals: with 4 starts, 4 hits succeed and 3 fail, whichever attack
        // missed.
        return ai.CountHits(Counter.NormalAttack) == starts ? Progress.Success : Progress.Failure;
    }
}

/// <summary>Plays a card of a type. The computer's opponents need not hold it, but they own it.</summary>
public sealed record UseArtsAttack(ArtsType type) : Node
{
    /// <summary>When the task has succeeded: all arts of the type in this battle have hit, or this one has.</summary>
    public enum Version
    {
        Ver1,
        Ver2,
    }

    /// <summary>
    /// OnStart clears isAttack but leaves hasRun set, which is how a later run is told from the
    /// first.
    /// </summary>
    [NonSerialized]
    private bool isAttack,
        hasRun;

    [NonSerialized]
    private int attackCountOnStart,
        attackSucceedCountOnStart;

    [NonSerialized]
    private Version version;

    /// <summary>
    /// Start counters of the card types lie two apart, and the one after each is read for hits: a
    /// type of value 1 starts at StrikeArtsStart + 2 and hits at + 3. Types from _Ultimate on share
    /// one pair. Reordering Counter or ArtsType breaks this.
    /// </summary>
    private Counter StartCounter => type >= ArtsType._Ultimate ? Counter.UltimateArtsStart : Counter.StrikeArtsStart + 2 * (int)type;

    protected override void OnStart()
    {
        // The first run of each copy goes by the older rule.
        version = hasRun ? ai.data.useArtsAttackVersion : Version.Ver1;
        (hasRun, isAttack) = (true, false);
        (attackCountOnStart, attackSucceedCountOnStart) = (team.statsMgr.GetCount(StartCounter), ai.CountHits(StartCounter + 1));
    }

    protected override Progress OnTick()
    {
        var now = status.currentConditionFlag;
        if (now.Has(Condition.Damage))
            return Progress.Failure;
        // While logic time stands still, an extra art is neither asked for nor judged.
        if (type == ArtsType.Extra && battle.logicDeltaTime == 0)
        {
            ai.GenerateCurrentInput();
            return Progress.Running;
        }
        // Latched before Follow is called, because the warning may be over by the time the result
        // is judged.
        isAttack |= now.Has(Condition.AttackWarning);
        var starts = team.statsMgr.GetCount(StartCounter);
        // An extra art also counts as begun by its condition, even if the counter has not risen.
        if (starts > attackCountOnStart || type == ArtsType.Extra && now.Has(Condition.ArtsExtra))
            return Follow(now, starts);
        if (status.hand.IsSealedArtsCardType(type) || Choose() is not { } card)
            return Progress.Failure;
        ai.GenerateCurrentInput(card);
        return Progress.Running;
    }

    private Progress Follow(ConditionFlag now, int starts)
    {
        // No attack warning since OnStart means that there is no hit to wait for, so having begun
        // is enough.
        if (!isAttack)
        {
            ai.GenerateCurrentInput();
            return Progress.Success;
        }
        // Say 3 starts and 2 hits came before, and this one hits. Ver1 compares 3 hits with 4
        // starts and fails; Ver2 sees 3 hits against 2 at the start and succeeds.
        if (version == Version.Ver1)
            return now.Has(Condition.Arts) ? Progress.Running
                : ai.CountHits(StartCounter + 1) == starts ? Progress.Success
                : Progress.Failure;
        if (now.HasAny(Condition.AttackWarning, Condition.JustBeforeAttack))
            return Progress.Running;
        ai.GenerateCurrentInput();
        return ai.CountHits(StartCounter + 1) > attackSucceedCountOnStart ? Progress.Success : Progress.Failure;
    }

    /// <summary>
    /// Null means that no card can be played, and OnTick turns that into Failure. A slot of -1
    /// means not found.
    /// </summary>
    private ReservedInfo? Choose()
    {
        var cost = status.GetArtsCost(type);
        var slot = -1;
        // From the strictest wish to the loosest: ball and ability, ball alone, ability alone. The
        // plain search below runs only if all three fail.
        if (ai.data.enablePrioritizingBallAndAbility)
        {
            slot = status.hand.FindArtsCardInHand(type, onlyAvailable: true, withBallOnly: true, withAbilityOnly: true);
            if (slot < 0)
                slot = status.hand.FindArtsCardInHand(type, onlyAvailable: true, withBallOnly: true);
            if (slot < 0)
                slot = status.hand.FindArtsCardInHand(type, onlyAvailable: true, withAbilityOnly: true);
        }
        if (slot < 0)
            slot = status.hand.FindArtsCardInHand(type, onlyAvailable: true);
        var hand = status.varTeamStatus;
        if (slot >= 0)
            return new ReservedInfo(
                hand.artsCardHandIndexes[slot],
                slot,
                hand.artsCardDeck[hand.artsCardHandIndexes[slot]].cardAbilityUid,
                cost
            );
        // From here on the card comes from the deck and not the hand, which is closed to the local
        // team and to these two types.
        if (team.isLocalTeam || type is ArtsType._Ultimate or ArtsType._Arousal)
            return null;
        // Cards that count as the type at present go first; the second loop takes those that are
        // of the type without their override, and marks them AsItself.
        for (var i = 0; i < hand.artsCardDeck.Length; i++)
            if (hand.GetCardDeckArtsType(i, useOverride: true) == type)
                return new ReservedInfo(i, -1, -1, cost);
        for (var i = 0; i < hand.artsCardDeck.Length; i++)
            if (hand.GetCardDeckArtsType(i, useOverride: false) == type)
                return new ReservedInfo(i, ReservedInfo.AsItself, -1, cost);
        return null;
    }
}

public sealed record UseRisingRush : Node
{
    /// <summary>
    /// Moves only forward within a run: asked for, launch attack under way, launch attack landed.
    /// </summary>
    private enum Phase
    {
        Start,
        Invoked,
        LaunchAttackHit,
    }

    [NonSerialized]
    private Phase phase;

    protected override void OnStart() => phase = Phase.Start;

    protected override Progress OnTick()
    {
        var now = status.currentConditionFlag;
        if (now.Has(Condition.Damage))
            return Progress.Failure;
        var isLaunching = now.Has(Condition.RisingRushLaunchAttack);
        switch (phase)
        {
            case Phase.LaunchAttackHit:
                return now.Has(Condition.RisingRushMode) ? Progress.Running : Progress.Success;
            case Phase.Invoked:
                // The phase is moved on before the miss is tested; a launch attack that is in its
                // Attack condition without a hit ends the node as Failure.
                if (isLaunching && now.Has(Condition.AttackHit))
                    phase = Phase.LaunchAttackHit;
                return isLaunching && now.Has(Condition.Attack) && !now.Has(Condition.AttackHit) ? Progress.Failure : Progress.Running;
            default:
                if (!team.CanUseRisingRush())
                    return Progress.Failure;
                ai.GenerateCurrentInput(risingRush: true);
                if (isLaunching)
                    phase = Phase.Invoked;
                return Progress.Running;
        }
    }
}

public sealed record UseMainAbility : Node
{
    [NonSerialized]
    private bool reserved;

    protected override void OnStart() => reserved = false;

    protected override Progress OnTick()
    {
        // Once reserved, the gauges are no longer asked whether the ability can be used; only its
        // use is awaited.
        if (reserved)
            return status.FormOf(team.activeCharaIndex).mainAbilityButtonStatus.isUsed ? Progress.Success : Progress.Running;
        if (!status.gauges.CanUseMainAbility())
            return Progress.Failure;
        ai.GenerateCurrentInput(ability: true);
        // The request above is merely stored, so this shows the effect of an earlier one, and at
        // least one more tick follows.
        reserved = status.gauges.isActiveCharaMainAbilityReserved;
        return Progress.Running;
    }
}

/// <summary>Asks for a change until the other fighter is active.</summary>
public abstract record CharacterChange : Node
{
    protected Progress ChangeTo(int slot)
    {
        // The ban comes first, so it fails the node even if the slot is already active. A negative
        // slot stands for no target.
        if (status.condVariationMgr.HasAilment(TeamAilment.ForbiddenChange) || slot < 0)
            return Progress.Failure;
        if (slot == team.activeCharaIndex)
            return Progress.Success;
        ai.GenerateCurrentInput(changeIndex: slot);
        return Progress.Running;
    }
}

/// <param name="random">Any slot instead of the one that is named.</param>
public sealed record UseCharacterChange(int targetCharacterIndex, bool random = false) : CharacterChange
{
    [NonSerialized]
    private int target;

    /// <summary>
    /// A named slot is clamped into the team: 5 among three fighters becomes 2. The random draw may
    /// hit the active fighter, for whom ChangeTo needs no change.
    /// </summary>
    protected override void OnStart() =>
        target = random ? ai.Random.Next(team.charaCount) : Math.Clamp(targetCharacterIndex, 0, team.charaCount - 1);

    protected override Progress OnTick() =>
        status.gauges.HasCoolTime(target) || status.varCharaStatus[target].isDead ? Progress.Failure : ChangeTo(target);
}

/// <summary>Brings in one of those who are fit for it.</summary>
/// <param name="healthRateFilterValue">The least share of health.</param>
/// <param name="effectivenessFilterValue">The least damage that the colours allow against the present opponent. Percent.</param>
/// <param name="useActiveCharaHealthRateFilter">Only fighters with at least as much health as the active one.</param>
public sealed record UseFilteredCharacterChange(
    bool useHealthRateFilter = false,
    float healthRateFilterValue = 0,
    bool useEffectivenessFilter = false,
    float effectivenessFilterValue = 0,
    bool useActiveCharaHealthRateFilter = false
) : CharacterChange
{
    [NonSerialized]
    private int targetCharacterIndex;

    /// <summary>
    /// Counts the fit fighters, then walks to the drawn one, so each has the same chance. With
    /// slots 0 and 2 fit and 1 drawn, slot 0 lowers it to 0 and slot 2 is taken. The target then
    /// stays fixed for the run.
    /// </summary>
    protected override void OnStart()
    {
        targetCharacterIndex = -1;
        var candidates = 0;
        for (var slot = 0; slot < team.charaCount; slot++)
            candidates += IsFit(slot) ? 1 : 0;
        if (candidates == 0)
            return;
        var chosen = ai.Random.Next(candidates);
        for (var slot = 0; slot < team.charaCount && targetCharacterIndex < 0; slot++)
            if (IsFit(slot) && chosen-- == 0)
                targetCharacterIndex = slot;
    }

    protected override Progress OnTick() => ChangeTo(targetCharacterIndex);

    /// <summary>
    /// Filters that are switched off let everyone pass. A rise of -30 means 70 percent damage,
    /// which a limit of 70 still admits.
    /// </summary>
    private bool IsFit(int slot) =>
        slot != team.activeCharaIndex
        && !status.gauges.HasCoolTime(slot)
        && status.varCharaStatus[slot] is { isDead: false } fighter
        && (!useHealthRateFilter || HealthRateOf(slot) >= healthRateFilterValue)
        && (!useEffectivenessFilter || effectivenessFilterValue <= fighter.effectivenessRisePer + 100)
        && (!useActiveCharaHealthRateFilter || HealthRateOf(slot) >= HealthRateOf(team.activeCharaIndex));

    private float HealthRateOf(int slot) => status.varCharaStatus[slot].health / status.RevisedOf(slot).status.healthMax;
}

/// <summary>Covers the partner who is being hit.</summary>
public sealed record Dop_UseAssistAction : Node
{
    [NonSerialized]
    private int count;

    protected override void OnStart() => count = team.statsMgr.GetCount(Counter.DopCover);

    protected override Progress OnTick()
    {
        if (!battle.IsDopMode || team.SubTeam is not { } buddy)
            return Progress.Failure;
        var isDone = team.statsMgr.GetCount(Counter.DopCover) > count;
        var isNeeded = !isDone && buddy.status.currentConditionFlag.Has(Condition.Damage) && !status.HasDopCoolTime(Coop.DopAction.Cover);
        // Sent on every path past the mode check, so a request is withdrawn as soon as the cover
        // is done, the partner is out of damage or the cooldown runs.
        ai.GenerateCurrentInput(dopCover: isNeeded);
        return isDone ? Progress.Success
            : isNeeded ? Progress.Running
            : Progress.Failure;
    }
}

/// <summary>Draws the common opponent to the own team.</summary>
public sealed record Dop_UseProvocation : Node
{
    [NonSerialized]
    private int count;

    protected override void OnStart() => count = team.statsMgr.GetCount(Counter.DopProvocation);

    protected override Progress OnTick()
    {
        if (!battle.IsDopMode || team.SubTeam == null)
            return Progress.Failure;
        // Tested before the cooldown, so that a provocation that took place counts as Success even
        // while the cooldown runs.
        if (team.statsMgr.GetCount(Counter.DopProvocation) > count)
        {
            ai.GenerateCurrentInput();
            return Progress.Success;
        }
        var isCooling = status.HasDopCoolTime(Coop.DopAction.Provocation);
        ai.GenerateCurrentInput(dopProvo: !isCooling);
        return isCooling ? Progress.Failure : Progress.Running;
    }
}
