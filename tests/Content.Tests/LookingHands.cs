/*
 * Plays a battle with slow, seeded reactions, driven by repeated calls of Step with the seconds
 * gone by. Step keeps a clock, rolls a chance to evade once for each attack, and works through a
 * queue of keys. Once the queue is empty, Decide reads the battle and fills it, and a pause of
 * four to eight seconds follows, so the keys act on a situation that is that old. Evading has a
 * timer of its own and doesn't wait for the queue.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>
/// Somebody in his first evening who enjoys the pictures: he looks for several seconds, does then two or three things at once that were right when
/// he looked, and calls a friend for whoever is badly hurt.
/// </summary>
/// <param name="dodges">How many of a hundred attacks he evades, if he can: hardly any before he has lost a fight.</param>
public sealed class LookingHands(TeamManager team, int seed, int dodges = 15)
{
    private const double Least = 4,
        Most = 8,
        BetweenKeys = .25;

    /// <summary>How many of a hundred times he heeds the shield.</summary>
    private const int Heeds = 85;
    private const float Hurt = .35f;

    private readonly Random random = new(seed);
    private readonly Queue<Action> keys = [];
    private PlayerWishes wishes = null!;
    /// <summary>
    /// Infinity means that no side step is planned, because no clock value exceeds it.
    /// </summary>
    private double now,
        actsAt = Least,
        stepsAt = double.PositiveInfinity;
    private bool wasDue;

    public void Step(double seconds)
    {
        wishes ??= new(team, () => now);
        now += seconds;
        wishes.Update();
        // Only the change from not due to due rolls the dice; otherwise one attack would get a new
        // chance at every call.
        var isDue = Threat.CanBeEvaded(team) && Threat.SecondsToMoment(team) <= 0;
        if (isDue && !wasDue && random.Next(100) < dodges)
            stepsAt = now + .3 + random.NextDouble() * .6;
        wasDue = isDue;
        if (now > stepsAt)
        {
            stepsAt = double.PositiveInfinity;
            wishes.Step(Trigger.Type.LeftStep);
        }
        if (now < actsAt)
            return;
        // Three keys decided at 10 s with a pause of 5 s go out at about 15, 15.25 and 15.5 s, and
        // the next decision falls at about 15.75 s.
        if (keys.TryDequeue(out var key))
        {
            key();
            actsAt = now + BetweenKeys;
            return;
        }
        Decide();
        actsAt = now + Least + random.NextDouble() * (Most - Least);
    }

    private void Decide()
    {
        var (rush, clash) = (team.battle.comboModeManager, team.battle.dokabakiManager);
        if (rush.isInput)
        {
            keys.Enqueue(() => rush.SelectCard(random.Next(rush.comboMaxCount)));
            return;
        }
        if (clash.isChallenge)
        {
            keys.Enqueue(clash.StopGauge);
            return;
        }
        if (wishes.IsIdle)
            return;
        if (team.status.activeCharaVarStatusRef.healthRate < Hurt)
            for (var place = 1; place < team.charaCount; place++)
            {
                var fighter = team.GetCharaIndexByFormIndex(team.teamFormIndexQueue[place]);
                if (!team.CanCharaChange(fighter) || team.status.varCharaStatus[fighter].healthRate < .5f)
                    continue;
                var called = place;
                keys.Enqueue(() => wishes.Change(called));
                return;
            }
        if (team.CanUseRisingRush() && !wishes.WantsFinisher)
        {
            keys.Enqueue(wishes.Finish);
            return;
        }
        if (team.status.CanUseMainAbility())
            keys.Enqueue(wishes.UseAbility);
        // When he overlooks the shield, the guard is _Invalid, a type the loop below skips anyway,
        // so no further card is ruled out.
        var guard = random.Next(100) < Heeds ? Threat.GuardOf(team.OpponentTeam) : ArtsType._Invalid;
        var energy = team.status.varTeamStatus.energy;
        var slots = Enumerable
            .Range(0, 4)
            .OrderBy(slot => team.status.GetArtsCardHand(slot).type == ArtsType._Ultimate ? -1 : random.Next(4))
            .ToArray();
        var played = 0;
        foreach (var slot in slots)
        {
            var type = team.status.GetArtsCardHand(slot).type;
            if (type == ArtsType._Invalid || type == guard || team.status.GetArtsCost(type) > energy)
                continue;
            // The budget is a local copy, since nothing is spent until the queued keys are
            // pressed.
            energy -= team.status.GetArtsCost(type);
            keys.Enqueue(() => wishes.PlayCard(slot));
            if (++played == 3)
                break;
        }
        if (played == 0)
            keys.Enqueue(wishes.Tap);
    }
}
