/*
 * Plays one team through PlayerWishes, with pauses as long as a person needs. Step must be called
 * again and again with the seconds that have passed; it moves the clock and then does one of four
 * things: choose a card in a rush, stop the gauge, fight, or wait. The times of the last choice,
 * of a threat seen and of a thought begun live on between steps, and NaN in them means that
 * nothing has begun.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Opponents;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>
/// Somebody in his first hour who looks and thinks: he needs two and a half seconds for each card, and a good second to heed what the
/// screen shows.
/// </summary>
public sealed class ThinkingHands(TeamManager team, int seed)
{
    private const double Thought = 2.5,
        Glance = .9;

    /// <summary>How many of a hundred signs he sees: he looks at his cards, too.</summary>
    private const int Attention = 60;

    private readonly Random random = new(seed);
    private PlayerWishes wishes = null!;
    /// <summary>
    /// For seenAt, NaN means no threat yet, a number the moment he saw it, and positive infinity
    /// that he missed it or has already answered it.
    /// </summary>
    private double now,
        chosenAt,
        seenAt = double.NaN,
        thinksSince = double.NaN;

    public void Step(double seconds)
    {
        // Made on the first step. The function reads the field, so the wishes follow the clock as
        // it moves.
        wishes ??= new(team, () => now);
        // The clock moves before Update, so the wishes see the new time.
        now += seconds;
        wishes.Update();
        var battle = team.battle;
        if (battle.comboModeManager is { isInput: true } rush)
        {
            if (Takes(Thought))
                rush.SelectCard(Guess(rush));
        }
        else if (battle.dokabakiManager.isChallenge)
        {
            // One chance in ten at each step, so shorter steps make him stop sooner.
            if (battle.dokabakiManager.currentGauge > .6f && random.Next(10) == 0)
                battle.dokabakiManager.StopGauge();
        }
        else if (!wishes.IsIdle)
            Fight();
        else
            chosenAt = now;
    }

    /// <summary>
    /// Called at each step until it says yes. First asked at 10.0, it starts the thought and says
    /// no; from 12.5 on it says yes once and forgets the start, so the next card takes a new
    /// thought.
    /// </summary>
    private bool Takes(double seconds)
    {
        if (double.IsNaN(thinksSince))
            thinksSince = now;
        if (now < thinksSince + seconds)
            return false;
        thinksSince = double.NaN;
        return true;
    }

    /// <summary>
    /// In offence he avoids the expected finish; in defence he takes cards the watched opponent
    /// plays often. If no card fits, or nobody is watched, he picks among all.
    /// </summary>
    private int Guess(ComboModeManager rush)
    {
        int[] all = [.. Enumerable.Range(0, rush.comboMaxCount)];
        var wise = Array.FindAll(
            all,
            card =>
                rush.isPlayerOffenseGroup
                    ? rush.CardAt(card) != rush.expectedFinish
                    : rush.watched?.HabitOf(rush.CardAt(card)) == Habit.Often
        );
        return random.GetItems(wise is [] ? all : wise, 1)[0];
    }

    private void Fight()
    {
        // Drops a thought begun in a rush, so that the next rush starts with a full one.
        thinksSince = double.NaN;
        var mustStrike = Threat.CanBeStopped(team);
        if (mustStrike || Threat.CanBeEvaded(team) && !team.arts.HasReservedArts())
        {
            // Drawn once for each threat, not at each step; otherwise he would see nearly every
            // threat sooner or later.
            if (double.IsNaN(seenAt))
                seenAt = random.Next(100) < Attention ? now : double.PositiveInfinity;
            if (now > seenAt + Glance && seenAt < double.PositiveInfinity)
            {
                if (mustStrike)
                    Strike();
                else
                    wishes.Step(random.Next(2) == 0 ? Trigger.Type.LeftStep : Trigger.Type.RightStep);
                // One answer for each threat, until a step without a threat sets NaN again.
                seenAt = double.PositiveInfinity;
            }
            // No new cards while the threat lasts, even if he has missed it.
            return;
        }
        seenAt = double.NaN;
        if (now < chosenAt + Thought)
            return;
        chosenAt = now;
        if (team.CanUseRisingRush() && Threat.CanBeFinished(team.OpponentTeam))
            wishes.Finish();
        else
            PlayTwo();
    }

    private void Strike()
    {
        if (team.status.FindArtsCardInHand(ArtsType.Strike, onlyAvailable: true) is >= 0 and var slot)
            wishes.PlayCard(slot);
        else
            wishes.Tap();
    }

    private void PlayTwo()
    {
        // Starts at a random slot and goes round: from 3 the order is 3, 0, 1, 2.
        var (first, played, guard) = (random.Next(4), 0, Threat.GuardOf(team.OpponentTeam));
        for (var i = 0; i < 4 && played < 2; i++)
        {
            var slot = (first + i) % 4;
            // The shield says which cards it stops.
            if (!team.arts.CanReserveSlot(slot) || team.status.GetArtsCardHand(slot).type == guard)
                continue;
            wishes.PlayCard(slot);
            played++;
        }
        // Taps only if no card went out and the guard is not in the way.
        if (played == 0 && !Threat.MeetsGuard(team))
            wishes.Tap();
    }
}
