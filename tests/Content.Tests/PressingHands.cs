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

    /// <summary>Any card, or a blow. Whoever knows better than to play one kind now strikes no blow either.</summary>
    protected void PressCard(ArtsType except = ArtsType._Invalid)
    {
        if (!team.PlayAnyCard(Random, except) && except == ArtsType._Invalid)
            Gestures.OnTap();
    }
}

internal static class HeldCards
{
    /// <summary>The first one that can be played, from any place on.</summary>
    /// <param name="except">He knows better than to play one of these now.</param>
    public static bool PlayAnyCard(this TeamManager team, Random random, ArtsType except = ArtsType._Invalid)
    {
        var first = random.Next(4);
        return Enumerable
            .Range(first, 4)
            .Select(static place => place % 4)
            .Any(slot => team.status.GetArtsCardHand(slot).type != except && team.arts.ReserveArtsSlot(slot));
    }
}
