using System.Collections;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Flow;

/// <summary>Where two players fight side by side, one may be down for good while the battle goes on.</summary>
internal static class CoopRounds
{
    /// <summary>Knocked-out fighters fall and disappear. The others get up.</summary>
    public static IEnumerator Fall(BattleManager battle)
    {
        foreach (var team in battle.Sides().ToArray())
        {
            var character = team.activeChara;
            if (!team.IsActiveCharaOut || !character.visible)
                continue;
            for (var left = 20f; left > 0 && character.isActionInProgress; left -= BattleManager.TickTime)
                yield return null;
            character.visible = false;
        }
        // An action that holds the phase still decides something in it.
        foreach (var team in battle.Sides())
            if (team is { IsActiveCharaOut: false, activeChara.isBlockTransitionPhase: false })
                team.activeChara.PlayAction(0, 0, isForce: true);
    }

    /// <summary>The opponent turns to the remaining player.</summary>
    public static void LeaveToPartner(BattleManager battle)
    {
        foreach (var team in battle.Players())
        {
            if (team.hasLeft || team.status.health.GetAliveCharacterNum() > 0 || team.SubTeam is not { } partner)
                continue;
            battle.enemyTeam.OpponentTeam = battle.worldOrgTeam = partner;
            team.status.hand.DisposeArtsCardHandAll();
            team.status.varTeamStatus.nextArtsCardFakeType = ArtsType._Invalid;
            team.hasLeft = true;
        }
    }
}
