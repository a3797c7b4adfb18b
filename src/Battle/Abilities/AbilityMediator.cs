using Vortan.Battle.Actors;
using Vortan.Battle.Teams;
using Vortan.Engine;

namespace Vortan.Battle.Abilities;

/// <summary>Brings what happens in a battle to the abilities of its teams.</summary>
public sealed class AbilityMediator : IAbilityMediator
{
    private readonly record struct TriggerTuple(AbilityTrigger trigger, float param, TeamManager senderTeam, IBattleCharacter? sender);

    /// <summary>One effect sets off another, and that one a third. Content that goes in a circle must not stop the game.</summary>
    private const int MostNested = 8;

    private readonly List<TriggerTuple> triggerPool = [],
        lateTriggerPool = [];
    private readonly List<AbilityEffectHolder> invokers = [];
    private bool isTriggerable;
    private int depth;

    public event Action<AbilityTrigger, IBattleCharacter?>? onReceiveTrigger;

    public void EmitActivateTrigger(AbilityTrigger trigger, float param, TeamManager senderTeam, IBattleCharacter? sender)
    {
        triggerPool.Add(new(trigger, param, senderTeam, sender));
        onReceiveTrigger?.Invoke(trigger, sender);
        if (isTriggerable)
            FlushPooledTrigger(senderTeam.battle);
    }

    public void AddLateAbilityTrigger(AbilityTrigger trigger, float param, TeamManager senderTeam, IBattleCharacter? sender) =>
        lateTriggerPool.Add(new(trigger, param, senderTeam, sender));

    public void SetTriggerable(bool triggerable)
    {
        isTriggerable = triggerable;
        if (!triggerable)
            return;
        if (triggerPool.Count > 0)
            FlushPooledTrigger(triggerPool[0].senderTeam.battle);
        if (lateTriggerPool.Count == 0)
            return;
        // Each machine hears of its own player's card first.
        foreach (var team in lateTriggerPool[0].senderTeam.battle.Sides())
            for (var i = 0; i < lateTriggerPool.Count; i++)
                if (lateTriggerPool[i] is var (trigger, param, sender, chara) && sender == team)
                    EmitActivateTrigger(trigger, param, sender, chara);
        lateTriggerPool.Clear();
    }

    public void ApplyMetaAbilities(TeamManager team) => team.abilityManager.ApplyMetaAbilities();

    public void ClearIgnoreAbilityIdListInPhase(TeamManager team) => team.abilityManager.ClearIgnoreAbilityIdListInPhase();

    /// <summary>
    /// First all abilities are asked, then the effects act by priority. One of them may set off others, which act at once: they stand
    /// behind the present ones in the list and are gone when it goes on.
    /// </summary>
    private void FlushPooledTrigger(BattleManager battle)
    {
        if (depth >= MostNested)
        {
            Log.Error($"Abilities set each other off without end; {triggerPool[0].trigger} is the last that is heard.");
            triggerPool.Clear();
            return;
        }
        depth++;
        Flush(battle);
        depth--;
    }

    private void Flush(BattleManager battle)
    {
        var first = invokers.Count;
        foreach (var team in battle.Sides())
        foreach (var tuple in triggerPool)
            if (tuple.senderTeam == team)
                team.abilityManager.CheckAndInvokeAbility(tuple.trigger, tuple.param, tuple.sender, invokers);
        triggerPool.Clear();
        var end = invokers.Count;
        if (end == first)
            return;
        for (var priority = AbilityEffectBase.Priority.High; priority >= AbilityEffectBase.Priority.Low; priority--)
        for (var i = first; i < end; i++)
            if (invokers[i].effect.priority == priority)
                invokers[i].Invoke();
        invokers.RemoveRange(first, end - first);
    }
}
