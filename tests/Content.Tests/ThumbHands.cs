using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>
/// Plays as most people do in their first hour: he looks for a card, plays it, and looks for the next one. Some blows he evades, and often
/// he sees which cards the opponent's shield stops.
/// </summary>
/// <param name="dodges">How many of a hundred attacks he evades, if he can.</param>
/// <param name="heeds">How many of a hundred times he heeds the shield above the opponent.</param>
public sealed class ThumbHands(TeamManager team, int seed, int dodges = 25, int heeds = 60) : PressingHands(team, seed)
{
    private const int Second = 60;

    private int rest,
        swipeIn = -1;
    private bool wasWarned;

    protected override void Fight()
    {
        var isWarned = Threat.CanBeEvaded(Team);
        if (isWarned && !wasWarned && Random.Next(100) < dodges)
            swipeIn = Random.Next(Second / 3, Second * 2 / 3);
        wasWarned = isWarned;
        if (swipeIn >= 0 && swipeIn-- == 0)
            Gestures.OnFlick(Random.Next(2) == 0 ? new(-200, 0) : new(200, 0));
        if (--rest > 0)
            return;
        rest = Random.Next(Second * 6 / 5, Second * 2);
        if (Threat.MeetsGuard(Team) && Random.Next(100) < heeds)
        {
            PressCard(except: Threat.GuardOf(Team.OpponentTeam));
            return;
        }
        Team.OnStartRisingRush();
        Team.OnClickMainAbilityButton();
        PressCard();
    }

    protected override bool StopsGauge() => Team.battle.dokabakiManager.currentGauge > .5f && Random.Next(15) == 0;
}
