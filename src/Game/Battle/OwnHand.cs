using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>The best that the player has done in a fight himself, and what it brought. Whatever AUTO does for him is not counted.</summary>
public sealed class OwnHand
{
    /// <summary>The best one last. A blow is told with its damage, everything else by how often it was done.</summary>
    private static readonly (Counter What, TextId Words, bool IsBlow)[] deeds =
    [
        (Counter.DodgeSucceeded, Texts.Btl.HandDodges, false),
        (Counter.DokabakiWin, Texts.Btl.HandClashes, true),
        (Counter.UltimateArtsAttack, Texts.Btl.HandGoldCards, true),
        (Counter.RisingRushFinish, Texts.Btl.HandFinishers, true),
        (Counter.RisingRushFinishDefense, Texts.Btl.HandParries, false),
    ];

    private readonly TeamManager team;
    private readonly int[] own = new int[deeds.Length],
        all = new int[deeds.Length];
    private int damage;

    public OwnHand(TeamManager team)
    {
        this.team = team;
        team.battle.sequenceManager.onBeginPhase += _ => Count();
    }

    /// <summary>Nothing where there is nothing to tell.</summary>
    public string Tell(World world)
    {
        Count();
        var best = Array.FindLastIndex(own, static worth => worth > 0);
        return best < 0 ? "" : Words.Of(world, deeds[best].Words, deeds[best].IsBlow ? $"{own[best]:N0}" : own[best]);
    }

    private void Count()
    {
        // What the fight has shown, also where the last blow was far more than its target had left.
        var done = team.OpponentTeam.statsMgr.GetCount(Counter.ReceivedHitDamage);
        for (var i = 0; i < deeds.Length; i++)
        {
            var now = team.statsMgr.GetCount(deeds[i].What);
            if (team.inputSource == null && now > all[i])
                own[i] += deeds[i].IsBlow ? done - damage : now - all[i];
            all[i] = now;
        }
        damage = done;
    }
}
