/*
 * Gives both teams simple abilities that change health, gauges, hands and conditions, partly at
 * random. Triggers gather in a pool while triggering is off and are worked off by Flush once it is
 * on. Act then applies the effect to the sending team and its opponent, drawing from the sender's
 * own random numbers. Since effects touch both teams, the order in which triggers are handled
 * changes the outcome.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Tests.Plain;

/// <summary>A few rough abilities that both teams have, so that both work on the same values in the same phase.</summary>
public sealed class PlainAbilities : IAbilityMediator
{
    private readonly List<(AbilityTrigger Trigger, TeamManager Team)> pool = [];
    private bool isTriggerable;

    public void EmitActivateTrigger(AbilityTrigger trigger, float param, TeamManager senderTeam, IBattleCharacter? sender)
    {
        pool.Add((trigger, senderTeam));
        if (isTriggerable)
            Flush();
    }

    public void SetTriggerable(bool triggerable)
    {
        isTriggerable = triggerable;
        if (triggerable)
            Flush();
    }

    /// <summary>Between phases each machine hears its own team first, so what was collected is put in order.</summary>
    private void Flush()
    {
        // Acting may emit further triggers. The batch is copied and the pool cleared first, so new
        // ones neither disturb the loop nor run twice.
        while (pool.Count > 0)
        {
            var first = pool[0].Team.battle.Sides()[0];
            // False sorts before true, so the first side's triggers lead. The sort is stable:
            // within a team the order of arrival stays.
            var collected = pool.OrderBy(t => t.Team != first).ToArray();
            pool.Clear();
            foreach (var (trigger, team) in collected)
                Act(trigger, team);
        }
    }

    private static void Act(AbilityTrigger trigger, TeamManager team)
    {
        TeamStatus own = team.status,
            other = team.OpponentTeam.status;
        var random = team.battleRandomObj;
        switch (trigger)
        {
            case AbilityTrigger.AttackHit:
                // Two numbers are drawn, the ailment first; exchanging them would change the
                // results of all later draws.
                own.SendHitAilment(
                    team.activeCharaIndex,
                    other,
                    other.teamManager.activeCharaIndex,
                    (CharacterAilment)random.Next(0, (int)CharacterAilment._Num),
                    4000,
                    random.Next(0, 3)
                );
                break;
            case AbilityTrigger.UseArtsCard or AbilityTrigger.OpponentUseArtsCard:
                // Takes a tenth of the sender's energy from the opponent: with 50 of its own, the
                // other loses 5.
                other.gauges.AddEnergy(-own.varTeamStatus.energy / 10);
                own.variationMgr.AddElement(
                    new VariationElement
                    {
                        status = new() { strikeAtk = 500, shotDef = -300 },
                        timeCount = random.Next(1, 8),
                        abilityId = 1,
                    },
                    team.activeCharaIndex,
                    3
                );
                break;
            // The draw is made in the condition, so each of these triggers uses up a number even
            // when nothing follows.
            case AbilityTrigger.ElapsedTimeCount when random.Next(0, 10) == 0:
                other.condVariationMgr.AddAilment((TeamAilment)random.Next(0, 8), new ConditionElement(random.Next(0, 3), 4));
                own.hand.GainRisingRushBallAtRandom(1);
                break;
            case AbilityTrigger.MainAbilityButton:
                own.health.ReceiveRateRestoration(0.2f, int.MaxValue, team.activeCharaIndex);
                own.condVariationMgr.AddEnhancement(
                    (CharacterEnhancement)random.Next(0, 24),
                    new ConditionElement(1, 10),
                    team.activeCharaIndex
                );
                other.hand.DisposeArtsCardHandAtRandom(1);
                break;
        }
    }
}
