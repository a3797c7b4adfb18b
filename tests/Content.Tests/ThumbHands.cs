using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>
/// Plays as most people do in their first hour: he looks for a card, plays it, and looks for the next one. Some blows he evades.
/// </summary>
/// <param name="dodges">How many of a hundred attacks he evades, if he can.</param>
public sealed class ThumbHands(TeamManager team, int seed, int dodges = 25)
{
    private const int Second = 60;

    private readonly LocalPlayerController gestures = new(team);
    private readonly Random random = new(seed);
    private int rest,
        swipeIn = -1;
    private bool wasWarned;

    public void Step()
    {
        var battle = team.battle;
        if (battle.comboModeManager.isInput)
            battle.comboModeManager.SelectCard(random.Next(4));
        else if (battle.dokabakiManager.isChallenge)
            StopGauge();
        else if (gestures.IsEnableInput)
            Fight();
    }

    private void Fight()
    {
        var isWarned = Threat.CanBeEvaded(team);
        if (isWarned && !wasWarned && random.Next(100) < dodges)
            swipeIn = random.Next(Second / 3, Second * 2 / 3);
        wasWarned = isWarned;
        if (swipeIn >= 0 && swipeIn-- == 0)
            gestures.OnFlick(random.Next(2) == 0 ? new(-200, 0) : new(200, 0));
        if (--rest > 0)
            return;
        rest = random.Next(Second * 6 / 5, Second * 2);
        team.OnStartRisingRush();
        team.OnClickMainAbilityButton();
        var first = random.Next(4);
        for (var i = 0; i < 4; i++)
            if (team.arts.ReserveArtsSlot((first + i) % 4))
                return;
        gestures.OnTap();
    }

    private void StopGauge()
    {
        if (team.battle.dokabakiManager.currentGauge > .5f && random.Next(15) == 0)
            team.battle.dokabakiManager.StopGauge();
    }
}
