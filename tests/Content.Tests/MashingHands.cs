using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>Presses whatever lights up, four times a second, and never looks at the opponent.</summary>
public sealed class MashingHands(TeamManager team, int seed)
{
    private readonly LocalPlayerController gestures = new(team);
    private readonly Random random = new(seed);
    private int rest;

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
        if (--rest > 0)
            return;
        rest = random.Next(10, 20);
        team.OnStartRisingRush();
        var first = random.Next(4);
        for (var i = 0; i < 4; i++)
            if (team.arts.ReserveArtsSlot((first + i) % 4))
                return;
        gestures.OnTap();
    }

    private void StopGauge()
    {
        if (random.Next(40) == 0)
            team.battle.dokabakiManager.StopGauge();
    }
}
