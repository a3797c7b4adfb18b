using Vortan.Battle.Actors;
using Vortan.Engine;

namespace Vortan.Battle.Actions;

// Commands that set fighters to other places in the ring.

/// <summary>
/// Teleports the fighter to a place around the opponent, who still aims at the old place. The hand of cards is lost.
/// </summary>
public sealed class InvokeVanish : KelvoScriptBase
{
    public Distance.State postDistance;

    /// <summary>Degrees from the opponent's front to the fighter's new place.</summary>
    public float angle;

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine is not { chara: { } chara, team: { } team })
            return;
        chara.teamStatus.hand.ResetArtsCardHand();
        var opponent = chara.GetTargetChara();
        opponent?.nearMissMode = NearMissMode.Back;
        team.distanceState = postDistance;
        if (opponent != null)
            chara.position =
                opponent.position
                + Vector3.Transform(
                    Vector3.UnitZ * chara.field.battle.param.GetDistance(postDistance),
                    Turn.Degrees(0, angle, 0) * opponent.rotation
                );
    }
}

/// <summary>Moves the fighter towards the opponent or away, on the line between both.</summary>
public sealed class Teleportation : KelvoScriptBase
{
    public Distance.State distance;

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.chara is not { } chara || chara.GetTargetChara() is not { } opponent)
            return;
        var way = (chara.position - opponent.position) with { Y = 0 };
        if (way.LengthSquared() > 1e-10f)
            way = Vector3.Normalize(way);
        chara.position = opponent.position + way * chara.field.battle.param.GetDistance(distance);
    }
}

/// <summary>
/// Each blow pushes the opponent back. With this command an art of several blows keeps the opponent in place.
/// </summary>
public sealed class KeepOpponentNear : KelvoScriptBase
{
    public float metres;

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.chara is not { } chara || chara.GetTargetChara() is not { } target || target.IsLock())
            return;
        var way = (target.position - chara.position) with { Y = 0 };
        if (way.Length() > metres)
            target.position -= way * (1 - metres / way.Length());
    }
}

/// <summary>A fighter who is blown away flies in one of the stage's directions.</summary>
public sealed class StartRisingKo : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.chara is { } chara && chara.driver.ChooseSight() is { } degrees)
            chara.rotation = Turn.Degrees(0, degrees, 0);
    }
}
