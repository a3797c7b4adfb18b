using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>
/// The usual view of a fight: from behind the player's fighter towards the opponent. It moves to one side, against the fighter's steps, and
/// back to the limit while the fighter stands.
/// </summary>
public sealed class PlayerCamera(BattleManager battle)
{
    /// <summary>The largest offset to either side, in metres.</summary>
    public const float cameraLimitX = 2.9f;

    private const float RollMax = 1.5f;

    // Offsets beside, above and behind the fighter, for a near and a far opponent. From so near, a giant would be seen up to the waist only.
    private Vector3 positionOffsetMin = battle.IsDopMode ? new(cameraLimitX, 1, -5.6f) : new(cameraLimitX, 2.4f, -2.7f),
        positionOffsetMax = new(cameraLimitX, 1.5f, -4.8f);

    /// <summary>
    /// The point that the camera looks at, for each metre between the fighters. It lies higher in Tandem, where the giant's head has to
    /// stay below its bars.
    /// </summary>
    private readonly Vector3 lookAtOffsetRateFromPlayer = new(0, battle.IsDopMode ? .27f : .15f, .38f);

    private Vector3 charaPosCache,
        targetPosCache;
    private float prevDistanceCache = battle.param.GetDistance(battle.param.resetDistanceState);

    /// <summary>The side on which the camera stands, -1 to 1.</summary>
    public float cameraOffsetXRate { get; private set; }

    /// <summary>Sideways metres that an action asks for; 0 for nothing.</summary>
    public float externalGoalX { get; set; }

    /// <param name="seconds">The fight's own time in this frame.</param>
    /// <param name="aspect">Width of the picture for its height.</param>
    public CameraFrame CalcCameraParam(float seconds, float aspect)
    {
        var side = battle.worldOrgTeam;
        CharacterBase chara = (CharacterBase)side.activeChara,
            target = (CharacterBase)battle.enemyTeam.activeChara;
        var (c, g) = Places(chara, target);
        float distance = Vector3.Distance(c, g);
        var way = g - c;
        if (way.LengthSquared() < 1)
            way = Vector3.Transform(Vector3.UnitZ, chara.rotation);
        var look = Turn.Towards(way with { Y = 0 });
        var offset = Vector3.Lerp(
            positionOffsetMin,
            positionOffsetMax,
            Math.Clamp(distance / battle.param.GetDistance(Distance.State.Far), 0, 1)
        );
        Swing(chara, side.requestMove, offset.X, seconds);
        // The picture's right hand side is -x.
        var eye = c + Vector3.Transform(offset with { X = -offset.X }, look);
        var lookAt = c + Vector3.Transform(lookAtOffsetRateFromPlayer * distance, look);
        cameraOffsetXRate = offset.X / cameraLimitX;
        prevDistanceCache = battle.param.GetDistance(side.distanceState);
        return new(eye, Turn.Towards(lookAt - eye) * Turn.Degrees(0, 0, RollMax * cameraOffsetXRate), LensOf(aspect));
    }

    /// <summary>Taller screens see more above and below. Degrees.</summary>
    private static float LensOf(float aspect) =>
        float.Lerp(60, 78.75f, (Math.Clamp(1 / aspect, 16 / 9f, 7 / 3f) - 16 / 9f) / (7 / 3f - 16 / 9f));

    /// <summary>The fighter's place on the ground. While fallen, the last place standing.</summary>
    private (Vector3 Own, Vector3 Other) Places(CharacterBase chara, CharacterBase target)
    {
        var (c, g) = (charaPosCache, targetPosCache);
        if (!chara.IsDead() || !target.IsDead())
        {
            c = !chara.IsDead() && !chara.IsFakeDead() ? charaPosCache = chara.position : Before(target);
            g = !target.IsDead() && !target.IsFakeDead() ? targetPosCache = target.position : Before(chara);
        }
        return (c with { Y = 0 }, g with { Y = 0 });

        Vector3 Before(CharacterBase other) => other.position + Vector3.Transform(Vector3.UnitZ * prevDistanceCache, other.rotation);
    }

    private void Swing(CharacterBase chara, Vector2 requestMove, float now, float seconds)
    {
        var action = chara.kelvoEngine.currentAction?.name ?? "";
        var step =
            action.Contains("LeftStep") ? -1
            : action.Contains("RightStep") ? 1
            : 0;
        var movement = step != 0 ? step : -chara.currentMovement.X * seconds / BattleManager.TickTime;
        if (step == 0 && requestMove != Vector2.Zero)
        {
            SetOffset(
                Math.Clamp(positionOffsetMin.X - movement, -cameraLimitX, cameraLimitX),
                Math.Clamp(positionOffsetMax.X - movement, -cameraLimitX, cameraLimitX)
            );
            return;
        }
        var goal =
            movement > 0 ? -cameraLimitX
            : movement < 0 ? cameraLimitX
            : now < 0 ? -cameraLimitX
            : cameraLimitX;
        var share = Math.Clamp(seconds * 60 * (step != 0 ? battle.param.cameraInterpRateForStep : battle.param.cameraInterpRate), 0, 1);
        SetOffset(float.Lerp(positionOffsetMin.X, goal, share), float.Lerp(positionOffsetMax.X, goal, share));
        if (externalGoalX == 0)
            return;
        SetOffset(externalGoalX, externalGoalX);
        externalGoalX = 0;
    }

    private void SetOffset(float near, float far) => (positionOffsetMin.X, positionOffsetMax.X) = (near, far);
}
