using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>Somebody at the screen, sixty times a second: he presses cards, and answers what interrupts the fight.</summary>
public abstract class PressingHands(TeamManager team, int seed)
{
    protected TeamManager Team => team;
    protected LocalPlayerController Gestures { get; } = new(team);
    protected Random Random { get; } = new(seed);

    public void Step()
    {
        var battle = team.battle;
        if (battle.comboModeManager.isInput)
            battle.comboModeManager.SelectCard(Random.Next(4));
        else if (battle.dokabakiManager.isChallenge)
        {
            if (StopsGauge())
                battle.dokabakiManager.StopGauge();
        }
        else if (Gestures.IsEnableInput)
            Fight();
    }

    protected abstract void Fight();

    protected abstract bool StopsGauge();

    /// <summary>The first card that can be played from any place on, or a blow.</summary>
    protected void PressCard()
    {
        var first = Random.Next(4);
        for (var i = 0; i < 4; i++)
            if (team.arts.ReserveArtsSlot((first + i) % 4))
                return;
        Gestures.OnTap();
    }
}
