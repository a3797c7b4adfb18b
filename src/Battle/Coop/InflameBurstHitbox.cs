/*
 * Sends one hit from the common opponent's active fighter to the active fighter of each player
 * when the script starts, and does nothing outside battles of two against one.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;

namespace Vortan.Battle.Coop;

/// <summary>The common opponent's heat burst hits both players. It can't knock them out.</summary>
public sealed class InflameBurstHitbox : KelvoScriptBase
{
    private static readonly HitReaction reaction = new(1, "", "", -1, -1) { isImmortal = true };

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.team?.battle is not { IsDopMode: true } battle || battle.enemyTeam.activeChara is not CharacterBase burning)
            return;
        burning.hitResult = HitResult.Type.Hit;
        // First and last at once, since the burst is a single hit.
        foreach (var team in battle.Players())
            if (team.activeChara is CharacterBase struck)
                burning.OnSendHit(reaction, struck, hitboxId: -1, isLast: true, isFirst: true);
    }
}
