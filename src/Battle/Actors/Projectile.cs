using Vortan.Battle.Btl;

namespace Vortan.Battle.Actors;

public static class ProjectileConfig
{
    public enum MovementSource
    {
        PositionCurve,
        VerocityCurve,
        VerocitySine,
    }

    public enum DirectionType
    {
        Forward,
        Backward,
        Left,
        Right,
        Up,
        Down,
        ToTarget,
        Custom,
    }
}

/// <summary>
/// A shot on its way. Its outcome is known before it flies, or as soon as the phase is decided: the flight only acts it out.
/// </summary>
public sealed class Projectile
{
    private const float Speed = 0.53333336f,
        BeamSpeed = 2,
        HomingPower = 0.3f;
    private const int CounterbalancedSound = 10356;

    /// <summary>Shots of this action move along with the fighter who fires them.</summary>
    private const int LocalShotsAction = 70010;

    private HitResult.Type requestHitResult;
    private readonly Vector3 launchOffset;
    private Vector3 totalMovement;
    private bool isBowed;
    private readonly bool isLocal;
    private Vector3 ownerPlace;

    internal Projectile(CharacterBase owner, Actions.Keys.Projectile config, bool isLast, float lifeTime, Vector3? companionsHand)
    {
        (this.owner, this.config, isLastProjectileInAction, LifeTime, hitCount) = (owner, config, isLast, lifeTime, config.hitCount);
        position = Start =
            (companionsHand ?? owner.GetNodePosition(config.launcherNode.nodeId))
            + Vector3.Transform(config.offsetPosition, owner.rotation);
        launchOffset = position - owner.position;
        isBowed = config.movementSourceType == ProjectileConfig.MovementSource.VerocitySine;
        var ahead = Vector3.Transform(Vector3.UnitZ, owner.rotation);
        moveDir = Vector3.Normalize(!isBowed && Aim - position is var way && way.LengthSquared() > 1e-6f ? way : ahead);
        isHoming = config.useHitbox;
        if (owner.kelvoEngine.currentAction?.id == LocalShotsAction)
        {
            (isLocal, isHoming, ownerPlace) = (true, false, owner.position);
            moveDir = moveDir with { Y = MathF.Min(moveDir.Y, 0) };
        }
        SetHitResult(
            companionsHand != null || !config.useHitbox ? HitResult.Type.Miss
                : owner.hitResult == HitResult.Type.Miss ? HitResult.Type.None
                : owner.hitResult,
            0
        );
    }

    public CharacterBase owner { get; }

    /// <summary>The key that fired it.</summary>
    public Actions.Keys.Projectile config { get; }
    public bool isLastProjectileInAction { get; internal set; }
    public int hitCount { get; internal set; }
    public float LifeTime { get; }
    public float currentTime { get; private set; }
    public Vector3 position { get; private set; }
    public Vector3 moveDir { get; private set; }
    public HitResult.Type hitResult { get; private set; }
    public int hitPhase { get; private set; }
    public bool isHoming { get; private set; }
    public bool isOvertake { get; private set; }
    public bool WithBeam => config.beamTemplate.reference != null;

    /// <summary>Flies and can touch. Afterwards it may stand until its last hit.</summary>
    public bool isLive { get; private set; } = true;

    /// <summary>Nothing is left of it but its explosion, if it is still seen.</summary>
    public bool hasEnded { get; private set; }

    /// <summary>It is seen until the key that fired it ends.</summary>
    public bool isVisible { get; private set; } = true;

    /// <summary>The shot has passed a target who broke away, and ignores its key from now on.</summary>
    private bool isReleased;
    public Vector3 Start { get; }

    private Vector3 Aim => owner.targetComp.position + Vector3.Transform(config.targetPositionOffset, owner.rotation);

    internal void Step(float deltaTime)
    {
        if (hasEnded)
            return;
        currentTime += deltaTime;
        if (!isLive)
            return;
        isHoming &= owner.field.battle.currentFlowRole == FlowRole.Round;
        Move(deltaTime / BattleManager.TickTime);
        isOvertake |= DistanceFromOwner(position) >= DistanceFromOwner(owner.targetComp.position);
        if (isOvertake)
            isHoming = false;
        if (hitResult is not (HitResult.Type.Miss or HitResult.Type.Clash) || currentTime < LifeTime)
            return;
        if (hitResult == HitResult.Type.Clash && isLastProjectileInAction)
            owner.isProcessedLastHit = true;
        End();
    }

    private void Move(float frames)
    {
        if (isLocal)
            (position, ownerPlace) = (position + owner.position - ownerPlace, owner.position);
        var limit =
            config.movementLimitType == Actions.Keys.Projectile.MovementLimitType.None
                ? 0
                : owner.field.battle.param.charaDistance[(int)config.movementLimitType - 1] + 2;
        if (limit > 0 && totalMovement.X * totalMovement.X + totalMovement.Z * totalMovement.Z >= limit * limit)
            return;
        var step = frames * (WithBeam ? BeamSpeed : Speed);
        if (isBowed)
        {
            MoveInBow(step, frames);
            return;
        }
        if (isHoming && !WithBeam)
            Steer(position, Aim, frames);
        position += moveDir * step;
        totalMovement += moveDir * step;
    }

    /// <summary>A way that swings out to a side and closes again at the target.</summary>
    private void MoveInBow(float step, float frames)
    {
        var target = owner.targetComp.position;
        var from = owner.position + launchOffset;
        totalMovement += moveDir * step;
        var (along, way) = (from + totalMovement, Vector3.Distance(target, from));
        var ratio = totalMovement.Length() / MathF.Max(way, 0.01f);
        if (!isHoming || ratio > 1)
        {
            isBowed = isHoming = false;
            moveDir = Vector3.Normalize(along + 2 * Vector3.Normalize(totalMovement) - position);
            return;
        }
        var side = Vector3.Transform(config.targetPositionOffset * MathF.Sin(ratio * MathF.PI), owner.rotation);
        var power =
            config.positionZ.Keys.Count == 0
                ? 0
                : config.positionZ.Evaluate(Math.Clamp(way / owner.field.battle.param.GetDistance(Distance.State.Far), 0, 1));
        position = along + side * power;
        Steer(along, target, frames);
    }

    private void Steer(Vector3 from, Vector3 towards, float frames)
    {
        var wanted = towards - from;
        if (wanted.LengthSquared() > 1e-6f)
            moveDir = Vector3.Normalize(Vector3.Lerp(moveDir, Vector3.Normalize(wanted), Math.Clamp(frames * HomingPower, 0, 1)));
    }

    private float DistanceFromOwner(Vector3 place) => (place - owner.position) is var way ? MathF.Sqrt(way.X * way.X + way.Z * way.Z) : 0;

    /// <summary>How far ahead of the shot a place lies; behind it the number is negative.</summary>
    internal float AheadOf(Vector3 place) => Vector3.Dot(place - position, moveDir);

    internal void SetHitResult(HitResult.Type newResult, int phase)
    {
        hitResult = newResult;
        if (newResult == HitResult.Type.Miss || newResult == HitResult.Type.Separate && !owner.field.battle.IsDopMode)
            isHoming = false;
        hitPhase =
            newResult is HitResult.Type.None or HitResult.Type.Miss ? 0
            : phase != 0 ? phase
            : owner.field.battle.sequenceManager.phaseCounter;
    }

    /// <summary>Takes the outcome with the next phase.</summary>
    internal void RequestChangeHitResult(HitResult.Type result) => requestHitResult = result;

    internal void OnBeginPhase(int phaseCount)
    {
        if (requestHitResult == HitResult.Type.None)
            return;
        SetHitResult(requestHitResult, phaseCount);
        requestHitResult = HitResult.Type.None;
    }

    internal void Stand() => isLive = false;

    internal void StandAt(Vector3 place) => position = place;

    internal void End() => (isLive, hasEnded) = (false, true);

    /// <summary>The key that fired it is over. What has touched and still has hits to bring is no longer seen.</summary>
    internal void OnKeyEnd()
    {
        if (isReleased)
            return;
        isVisible = false;
        if (!config.useHitbox)
            End();
    }

    internal void OnSeparate()
    {
        isReleased = true;
        SetHitResult(HitResult.Type.Miss, 0);
    }

    /// <summary>Two shots meet. The last one of an action waits until those before it have met theirs.</summary>
    internal void OnClash(Projectile? other = null)
    {
        if (hasEnded || (isLastProjectileInAction && other is { hitResult: HitResult.Type.Clash, isLastProjectileInAction: false }))
            return;
        if (isLastProjectileInAction)
            owner.isProcessedLastHit = true;
        owner.field.presentation.OnCounterbalanced(this);
        owner.field.presentation.PlayCommonSound(owner, CounterbalancedSound);
        End();
    }

    /// <summary>Beaten aside; only the eye follows it from here.</summary>
    internal void OnFlip(CharacterBase other)
    {
        other.OnFlip();
        // Nothing counts this flight, so it takes no numbers from the battle's seeded random.
        var random = new Random();
        var side = (0.5f + random.NextSingle() / 2) * (random.Next(2) == 0 ? -1 : 1);
        var way = new Vector3(side, random.NextSingle() * 2 - 1, -1 + random.NextSingle() / 2);
        moveDir = Vector3.Normalize(Vector3.Transform(way, other.rotation));
        isBowed = false;
        SetHitResult(HitResult.Type.Miss, 0);
        owner.OnProcessedHit(isLastProjectileInAction, 0);
    }

    internal void OnDrain(CharacterBase other)
    {
        other.OnDrain();
        owner.OnProcessedHit(isLastProjectileInAction, 0);
        End();
    }
}
