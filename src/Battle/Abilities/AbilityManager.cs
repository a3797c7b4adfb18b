using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

/// <summary>The abilities of one team.</summary>
public sealed class AbilityManager(TeamManager teamManager)
{
    public AbilityHolder[] abilities { get; private set; } = [];

    /// <summary>Everybody's abilities in the order of the team; missing ones are left out.</summary>
    internal void SetAbilities(IEnumerable<AbilityHolder?> list)
    {
        abilities = [.. list.OfType<AbilityHolder>()];
        for (var i = 0; i < abilities.Length; i++)
            for (var effect = 0; effect < abilities[i].effectHolders.Length; effect++)
                abilities[i].effectHolders[effect].postFixUnionId = new SAbilityUnionId(teamManager.side, i, effect);
    }

    public AbilityEffectHolder? FindAbilityEffect(SAbilityUnionId id) => abilities.ElementAtOrDefault(id.abilityIndex)?.effectHolders.ElementAtOrDefault(id.abilityEffectIndex);

    /// <summary>Adds every effect that reacts. None acts yet, so that all see the same battle.</summary>
    internal void CheckAndInvokeAbility(AbilityTrigger trigger, IBattleCharacter? sender, List<AbilityEffectHolder> invokers)
    {
        // In a rising rush abilities rest, except for those that mourn or rejoice.
        if (teamManager.status.currentConditionFlag.Has(Condition.RisingRushMode) && trigger is not (AbilityTrigger.DownOwnerTeamMember or AbilityTrigger.DownOpponentTeamMember)) return;
        foreach (var ability in abilities)
            foreach (var aeh in ability.effectHolders)
                if (!aeh.isUsedUp && Evaluate(aeh, trigger, sender)) invokers.Add(aeh);
    }

    /// <summary>What abilities change for good, before the battle begins.</summary>
    internal void ApplyMetaAbilities()
    {
        foreach (var ability in abilities)
            foreach (var aeh in ability.effectHolders)
                if (Evaluate(aeh, AbilityTrigger.Init, null)) aeh.effect.Apply(aeh.param, teamManager, aeh.owner);
    }

    /// <summary>Tells what an ability did to a fighter of this team, and marks him.</summary>
    internal void ShowResult(in SEffectResultContext c, TeamManager ownerTeam, SAbilityUnionId abilityId, int charaIndex)
    {
        var presentation = teamManager.battle.presentation;
        switch (c.result)
        {
            case EffectResult.Blocked: presentation.PlayAbilityPopUp(teamManager, charaIndex, Localization.Id.AbilityEffectPopup_Block); break;
            case EffectResult.Miss: presentation.PlayAbilityPopUp(teamManager, charaIndex, Localization.Id.AbilityEffectPopup_Miss); break;
            case EffectResult.NoEffect: presentation.PlayAbilityPopUp(teamManager, charaIndex, Localization.Id.AbilityEffectPopup_NoEffect); break;
            case EffectResult.Success_Popup:
                var holder = ownerTeam.abilityManager.FindAbilityEffect(abilityId);
                presentation.PlayEffectPopUp(teamManager, charaIndex, holder?.name_id ?? -1, holder?.effect.groupFlag.HasFlag(AbilityEffectGroup.BadEffect) != true);
                if (c.statusIcon is { } icon) teamManager.status.AddStatusIcon(charaIndex, icon);
                break;
        }
    }

    private bool Evaluate(AbilityEffectHolder aeh, AbilityTrigger trigger, IBattleCharacter? sender) =>
        aeh.trigger.Evaluate(trigger, sender, aeh.owner, teamManager) && (aeh.cardAbilityUid < 0 || aeh.cardAbilityUid == teamManager.cardAbilityUid);
}
