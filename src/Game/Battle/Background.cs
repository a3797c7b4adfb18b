using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;

namespace Vortan.Game.Battle;

/// <summary>A place that follows the player's fighter, so that a fight never leaves it. It stays where the fighter falls.</summary>
public sealed class Background(BattleManager battle) : Component
{
    protected override void OnLateUpdate()
    {
        var role = battle.currentFlowRole;
        if (
            role < FlowRole.Finish
            && battle.worldOrgTeam.activeChara is CharacterBase chara
            && (role == FlowRole.RoundReset || !chara.IsDead() && !chara.IsFakeDead())
        )
            Transform.LocalPosition = chara.position with { Y = 0 };
    }
}
