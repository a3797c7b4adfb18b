using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>Presses whatever lights up, four times a second, and never looks at the opponent.</summary>
public sealed class MashingHands(TeamManager team, int seed) : PressingHands(team, seed)
{
    private int rest;

    protected override void Fight()
    {
        if (--rest > 0)
            return;
        rest = Random.Next(10, 20);
        Team.OnStartRisingRush();
        PressCard();
    }

    protected override bool StopsGauge() => Random.Next(40) == 0;
}
