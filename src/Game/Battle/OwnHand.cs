using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>What the player has done well in a fight himself. Whatever AUTO does for him is not counted.</summary>
public sealed class OwnHand
{
    private static readonly (Counter What, TextId Words)[] deeds =
    [
        (Counter.DodgeSucceeded, Texts.Btl.HandDodges),
        (Counter.RisingRushFinishDefense, Texts.Btl.HandParries),
        (Counter.DokabakiWin, Texts.Btl.HandClashes),
        (Counter.UltimateArtsAttack, Texts.Btl.HandGoldCards),
        (Counter.RisingRushFinish, Texts.Btl.HandFinishers),
    ];

    private readonly TeamManager team;
    private readonly int[] own = new int[deeds.Length],
        all = new int[deeds.Length];

    public OwnHand(TeamManager team)
    {
        this.team = team;
        team.battle.sequenceManager.onBeginPhase += _ => Count();
    }

    /// <summary>Nothing where there is nothing to tell.</summary>
    public string Tell(World world)
    {
        Count();
        var told = deeds.Zip(own).Where(static deed => deed.Second > 0).Select(deed => Words.Of(world, deed.First.Words, deed.Second));
        return string.Join(" · ", told) is { Length: > 0 } words ? Words.Of(world, Texts.Btl.ByOwnHand, words) : "";
    }

    private void Count()
    {
        for (var i = 0; i < deeds.Length; i++)
        {
            var now = team.statsMgr.GetCount(deeds[i].What);
            if (team.inputSource == null)
                own[i] += now - all[i];
            all[i] = now;
        }
    }
}
