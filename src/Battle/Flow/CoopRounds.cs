using System.Collections;
using Vortan.Battle.Actors;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Flow;

/// <summary>Where two players fight side by side, one may be down for good while the battle goes on.</summary>
internal static class CoopRounds
{
    /// <summary>Knocked-out fighters fall and disappear.</summary>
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
        // The others get up, except for those who still decide something in this phase: it must come to the same on both machines.
        foreach (var team in battle.Sides())
            if (team is { IsActiveCharaOut: false, activeChara: { isBlockTransitionPhase: false } character } && !IsToHit(character))
                character.PlayAction(0, 0, isForce: true);
    }

    /// <summary>The last blow has been decided, but hasn't landed: a great art may have waited for the giant's.</summary>
    private static bool IsToHit(IBattleCharacter character) =>
        HitResult.HasHitBoxProcess(character.hitResult) && !character.isProcessedLastHit;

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
