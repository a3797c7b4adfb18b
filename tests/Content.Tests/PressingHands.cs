using Vortan.Battle.Btl;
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
    /// <param name="except">He knows better than to play one of these now.</param>
    protected void PressCard(ArtsType except = ArtsType._Invalid)
    {
        var first = Random.Next(4);
        for (var i = 0; i < 4; i++)
            if (
                (first + i) % 4 is var slot
                && (except == ArtsType._Invalid || team.status.GetArtsCardHand(slot).type != except)
                && team.arts.ReserveArtsSlot(slot)
            )
                return;
        if (except == ArtsType._Invalid)
            Gestures.OnTap();
    }
}
