/*
 * Selects which effects of one team's abilities react to a battle event, and shows or holds back
 * what came of them. AbilityMediator has CheckAndInvokeAbility collect the reacting effects and
 * invokes them later by priority, while EmitActivateTrigger invokes those of a single ability
 * itself. SetAbilities has to run first, because the ids it hands out are positions in the
 * abilities array, and lookups and phase claims go by them. Outcomes arrive at PlayEffectPopup of
 * the target's manager, which displays them or parks them with the ability's owner until
 * FlushPooledPopup.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

/// <summary>The abilities of one team.</summary>
public sealed class AbilityManager(TeamManager teamManager)
{
    /// <summary>
    /// Maps an ability's index to the trigger that claimed it in this phase. CanInvoke fills it,
    /// and only for triggers that ask for the exclusion.
    /// </summary>
    private readonly Dictionary<int, AbilityTriggerBase> invokedTriggerOfEachAbilityInPhase = [];
    /// <summary>
    /// Kept by the team that owns the ability, whichever team was hit, so flushing one manager
    /// releases what its own abilities did.
    /// </summary>
    private readonly List<(SEffectResultContext Result, TeamManager TargetTeam, SAbilityUnionId AbilityId, int CharaIndex)> pooledPopups =
    [];

    public AbilityHolder[] abilities { get; private set; } = [];

    /// <summary>All abilities in the order of the team; missing ones are left out.</summary>
    internal void SetAbilities(IEnumerable<AbilityHolder?> list)
    {
        abilities = [.. list.OfType<AbilityHolder>()];
        // Numbered after the gaps are closed: if the second of three is missing, the third gets
        // index 1, which is where FindAbilityEffect looks for it.
        for (var i = 0; i < abilities.Length; i++)
        for (var effect = 0; effect < abilities[i].effectHolders.Length; effect++)
            abilities[i].effectHolders[effect].postFixUnionId = new SAbilityUnionId(teamManager.side, i, effect);
    }

    /// <summary>
    /// The side within the id is not compared, so ask the manager of the team that owns the
    /// ability. An index out of range gives null.
    /// </summary>
    public AbilityEffectHolder? FindAbilityEffect(SAbilityUnionId id) =>
        abilities.ElementAtOrDefault(id.abilityIndex)?.effectHolders.ElementAtOrDefault(id.abilityEffectIndex);

    /// <summary>Adds every effect that reacts. None acts yet, so that all see the same battle.</summary>
    internal void CheckAndInvokeAbility(AbilityTrigger trigger, float param, IBattleCharacter? sender, List<AbilityEffectHolder> invokers)
    {
        if (IsResting(trigger))
            return;
        foreach (var ability in abilities)
        foreach (var aeh in ability.effectHolders)
            if (CanInvoke(aeh, trigger, param, sender))
                invokers.Add(aeh);
    }

    /// <summary>What abilities change for good, before the battle begins.</summary>
    internal void ApplyMetaAbilities()
    {
        // Evaluate is asked directly and Apply called instead of Invoke, so this neither uses up
        // an invocation nor claims the phase.
        foreach (var ability in abilities)
        foreach (var aeh in ability.effectHolders)
            if (Evaluate(aeh, AbilityTrigger.Init, 0, null))
                aeh.effect.Apply(new AbilityCall(aeh.param, teamManager, aeh.owner, aeh.postFixUnionId));
    }

    /// <summary>Something that concerns one ability alone: its effects act at once.</summary>
    internal void EmitActivateTrigger(SAbilityUnionId ability, AbilityTrigger trigger, float param, IBattleCharacter? sender)
    {
        if (abilities.ElementAtOrDefault(ability.abilityIndex) is not { } holder || IsResting(trigger))
            return;
        // Each effect acts before the next is checked, in list order and without regard to
        // priority, so a later one sees what an earlier one changed.
        foreach (var aeh in holder.effectHolders)
            if (CanInvoke(aeh, trigger, param, sender))
                aeh.Invoke();
    }

    internal void ClearIgnoreAbilityIdListInPhase() => invokedTriggerOfEachAbilityInPhase.Clear();

    /// <summary>What has waited for the right moment of an action.</summary>
    internal void FlushPooledPopup()
    {
        foreach (var (result, targetTeam, id, charaIndex) in pooledPopups)
            targetTeam.abilityManager.ShowResult(result, FindAbilityEffect(id), charaIndex);
        pooledPopups.Clear();
    }

    /// <summary>Tells what an ability did to a fighter of this team, unless its trigger is a quiet one.</summary>
    internal void PlayEffectPopup(in SEffectResultContext result, TeamManager ownerTeam, SAbilityUnionId abilityId, int charaIndex)
    {
        // The id counts in the owner's array, so the search goes there; teamManager is the side of
        // the target.
        var holder = ownerTeam.abilityManager.FindAbilityEffect(abilityId);
        if (holder != null)
            holder.results[(int)result.result]++;
        // An effect that isn't found is still shown, as both comparisons fail on null. The tally
        // above has already counted what is kept quiet here.
        if (holder?.trigger.useInvokeAnnounce == false || result.result == EffectResult.NoEffect && holder?.trigger.hidesNoEffect == true)
            return;
        if (holder?.trigger.poolInvokeAnnounce == true && !teamManager.battle.isRestoring)
            ownerTeam.abilityManager.pooledPopups.Add((result, teamManager, abilityId, charaIndex));
        else
            ShowResult(result, holder, charaIndex);
    }

    private void ShowResult(in SEffectResultContext c, AbilityEffectHolder? holder, int charaIndex)
    {
        if (teamManager.battle.IsDopMode && teamManager.status.varCharaStatus[charaIndex].isDead)
            return;
        var isGood = c.statusIcon?.isGood ?? c.isGood;
        var presentation = teamManager.battle.presentation;
        switch (c.result)
        {
            case EffectResult.Blocked:
                presentation.PlayAbilityPopUp(teamManager, charaIndex, Localization.Id.AbilityEffectPopup_Block, isGood);
                break;
            case EffectResult.Miss:
                presentation.PlayAbilityPopUp(teamManager, charaIndex, Localization.Id.AbilityEffectPopup_Miss, isGood);
                break;
            case EffectResult.NoEffect:
                presentation.PlayAbilityPopUp(teamManager, charaIndex, Localization.Id.AbilityEffectPopup_NoEffect, isGood);
                break;
            case EffectResult.Success_Popup:
                // Without a name, that is with a negative name_id or no holder, the icon below is
                // still added.
                if (holder is { name_id: >= 0 and var name })
                    presentation.PlayEffectPopUp(teamManager, charaIndex, name, c.statusIcon, isGood);
                if (c.statusIcon is { } icon)
                    teamManager.status.AddStatusIcon(charaIndex, icon);
                break;
        }
    }

    /// <summary>In a rising rush abilities rest, except for those that mourn or rejoice.</summary>
    private bool IsResting(AbilityTrigger trigger) =>
        teamManager.status.currentConditionFlag.Has(Condition.RisingRushMode)
        && trigger is not (AbilityTrigger.DownOwnerTeamMember or AbilityTrigger.DownOpponentTeamMember);

    private bool CanInvoke(AbilityEffectHolder aeh, AbilityTrigger trigger, float param, IBattleCharacter? sender)
    {
        // Must come before the claim below: an effect that does not react would otherwise shut out
        // the others of its ability.
        if (aeh.isUsedUp || !Evaluate(aeh, trigger, param, sender))
            return false;
        if (!aeh.trigger.ignoreOtherTriggerOfSameAbilityInSamePhase)
            return true;
        // Whichever trigger comes first in a phase shuts out the others of its ability.
        if (invokedTriggerOfEachAbilityInPhase.TryGetValue(aeh.postFixUnionId.abilityIndex, out var first))
            return first == aeh.trigger;
        invokedTriggerOfEachAbilityInPhase.Add(aeh.postFixUnionId.abilityIndex, aeh.trigger);
        return true;
    }

    private bool Evaluate(AbilityEffectHolder aeh, AbilityTrigger trigger, float param, IBattleCharacter? sender) =>
        aeh.trigger.trigger == trigger
        && aeh.trigger.IsMeant(sender, aeh.owner)
        && aeh.trigger.Evaluate(trigger, param, teamManager, aeh.owner?.charaIndex ?? -1)
        && (aeh.cardAbilityUid < 0 || aeh.cardAbilityUid == teamManager.cardAbilityUid);
}
