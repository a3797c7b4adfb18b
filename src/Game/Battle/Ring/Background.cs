using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// A place that follows the player's fighter, so that a fight never leaves it. It stays where the fighter falls. What moves in it rests with
/// the fight, and from its end on.
/// </summary>
public sealed class Background(BattleRing ring) : Component
{
    private double elapsedTime;

    protected override void OnDestroy() => Lighting.Of(World).PlaceTime = null;

    protected override void OnLateUpdate()
    {
        var (battle, role) = (ring.Battle, ring.Battle.currentFlowRole);
        if (role < FlowRole.Finish && !battle.IsPaused(PauseFlag.Logic))
            elapsedTime += World.Clock.Delta * battle.logicDeltaTimeMultiplier;
        Lighting.Of(World).PlaceTime = elapsedTime;
        if (
            role < FlowRole.Finish
            && ring.Camera.Fallen == null
            && battle.worldOrgTeam.activeChara is CharacterBase chara
            && (role == FlowRole.RoundReset || !chara.IsDead() && !chara.IsFakeDead())
        )
            Transform.LocalPosition = chara.position with { Y = 0 };
    }
}
