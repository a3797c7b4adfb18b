using Vortan.Battle.Actors;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

/// <summary>Brings what happens in a battle to the abilities of its teams.</summary>
public sealed class AbilityMediator : IAbilityMediator
{
    private readonly record struct TriggerTuple(AbilityTrigger trigger, TeamManager senderTeam, IBattleCharacter? sender);

    private readonly List<TriggerTuple> triggerPool = [], lateTriggerPool = [];
    private readonly List<AbilityEffectHolder> invokers = [];
    private bool isTriggerable;

    public void EmitActivateTrigger(AbilityTrigger trigger, float param, TeamManager senderTeam, IBattleCharacter? sender)
    {
        triggerPool.Add(new(trigger, senderTeam, sender));
        if (isTriggerable) FlushPooledTrigger(senderTeam.battle);
    }

    public void AddLateAbilityTrigger(AbilityTrigger trigger, float param, TeamManager senderTeam, IBattleCharacter? sender) => lateTriggerPool.Add(new(trigger, senderTeam, sender));

    public void SetTriggerable(bool triggerable)
    {
        isTriggerable = triggerable;
        if (!triggerable) return;
        if (triggerPool.Count > 0) FlushPooledTrigger(triggerPool[0].senderTeam.battle);
        for (var i = 0; i < lateTriggerPool.Count; i++) EmitActivateTrigger(lateTriggerPool[i].trigger, -1, lateTriggerPool[i].senderTeam, lateTriggerPool[i].sender);
        lateTriggerPool.Clear();
    }

    public void ApplyMetaAbilities(TeamManager team) => team.abilityManager.ApplyMetaAbilities();

    /// <summary>
    /// First everybody is asked, then the effects act by priority. One of them may set off others, which act at once: they stand
    /// behind the present ones in the list and are gone when it goes on.
    /// </summary>
    private void FlushPooledTrigger(BattleManager battle)
    {
        var first = invokers.Count;
        foreach (var team in battle.Sides())
            foreach (var tuple in triggerPool)
                if (tuple.senderTeam == team) team.abilityManager.CheckAndInvokeAbility(tuple.trigger, tuple.sender, invokers);
        triggerPool.Clear();
        var end = invokers.Count;
        if (end == first) return;
        for (var priority = AbilityEffectBase.Priority.High; priority >= AbilityEffectBase.Priority.Low; priority--)
            for (var i = first; i < end; i++)
                if (invokers[i].effect.priority == priority) invokers[i].Invoke();
        invokers.RemoveRange(first, end - first);
    }
}
