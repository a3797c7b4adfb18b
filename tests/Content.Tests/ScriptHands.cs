/*
 * Steps blindly through seven keys, one for each beat: Step moves the clock that wishes reads,
 * updates it, and lets Press turn the key into whatever the battle takes at that moment.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>Presses every key of a fight in turn, one round in two seconds, and never looks at anything.</summary>
public sealed class ScriptHands
{
    private const double Beat = 2 / 7.0;
    private const int Ability = 0,
        Blow = 5,
        Finisher = 6,
        Keys = 7;

    private readonly TeamManager team;
    private readonly PlayerWishes wishes;
    private double now,
        next;
    private int key;

    public ScriptHands(TeamManager team, int seed)
    {
        this.team = team;
        key = seed % Keys;
        wishes = new(team, () => now);
    }

    public void Step(double seconds)
    {
        now += seconds;
        wishes.Update();
        if (now < next)
            return;
        next = now + Beat;
        key = (key + 1) % Keys;
        Press();
    }

    private void Press()
    {
        var battle = team.battle;
        // Keys 1 to 4 give cards 3 to 0. Keys 0, 5 and 6 give 4, -1 and -2, which the combo input
        // must filter out; in the last branch below they are already taken.
        var card = Blow - 1 - key;
        if (battle.comboModeManager.isInput)
        {
            if (card is >= 0 and < 4)
                battle.comboModeManager.SelectCard(card);
        }
        else if (battle.dokabakiManager.isChallenge)
        {
            if (key == Blow)
                battle.dokabakiManager.StopGauge();
        }
        else if (key == Ability)
            wishes.UseAbility();
        else if (key == Blow)
            wishes.Tap();
        else if (key == Finisher)
            wishes.Finish();
        else
            wishes.PlayCard(card);
    }
}
