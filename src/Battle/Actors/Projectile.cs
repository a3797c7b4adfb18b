using Vortan.Battle.Btl;
using Vortan.Engine;

namespace Vortan.Battle.Actors;

public static class ProjectileConfig
{
    public enum MovementSource { PositionCurve, VerocityCurve, VerocitySine }
    public enum DirectionType { Forward, Backward, Left, Right, Up, Down, ToTarget, Custom }
}

/// <summary>
/// A shot on its way. Its outcome is known before it flies, or as soon as the phase is decided: the flight only acts it out.
/// </summary>
public sealed class Projectile
{
    private const float Speed = 0.53333336f, BeamSpeed = 2, HomingPower = 0.3f;

    private HitResult.Type requestHitResult;
    private readonly Vector3 launchOffset;
    private Vector3 totalMovement;
    private bool isBowed;

    internal Projectile(CharacterBase owner, Actions.Keys.Projectile config, bool isLast, float lifeTime)
    {
        (this.owner, this.config, isLastProjectileInAction, LifeTime, hitCount) = (owner, config, isLast, lifeTime, config.hitCount);
        position = Start = owner.GetNodePosition(config.launcherNode.nodeId) + Vector3.Transform(config.offsetPosition, owner.rotation);
        launchOffset = position - owner.position;
        isBowed = config.movementSourceType == ProjectileConfig.MovementSource.VerocitySine;
        var ahead = Vector3.Transform(Vector3.UnitZ, owner.rotation);
        moveDir = Vector3.Normalize(!isBowed && Aim - position is var way && way.LengthSquared() > 1e-6f ? way : ahead);
        isHoming = config.useHitbox && owner.field.battle.currentFlowRole == FlowRole.Round;
        SetHitResult(!config.useHitbox ? HitResult.Type.Miss : owner.hitResult == HitResult.Type.Miss ? HitResult.Type.None : owner.hitResult, 0);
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
    /// <summary>Nothing is left of it.</summary>
    public bool hasEnded { get; private set; }
    public Vector3 Start { get; }

    private Vector3 Aim => owner.targetComp.position + Vector3.Transform(config.targetPositionOffset, owner.rotation);

    internal void Step(float deltaTime)
    {
        if (hasEnded) return;
        currentTime += deltaTime;
        if (!isLive) return;
        Move(deltaTime / BattleManager.TickTime);
        isOvertake |= DistanceFromOwner(position) >= DistanceFromOwner(owner.targetComp.position);
        if (isOvertake) isHoming = false;
        if (hitResult is not (HitResult.Type.Miss or HitResult.Type.Clash) || currentTime < LifeTime) return;
        if (hitResult == HitResult.Type.Clash && isLastProjectileInAction) owner.isProcessedLastHit = true;
        End();
    }

    private void Move(float frames)
    {
        var limit = config.movementLimitType == Actions.Keys.Projectile.MovementLimitType.None ? 0 : owner.field.battle.param.charaDistance[(int)config.movementLimitType - 1] + 2;
        if (limit > 0 && totalMovement.X * totalMovement.X + totalMovement.Z * totalMovement.Z >= limit * limit) return;
        var step = frames * (WithBeam ? BeamSpeed : Speed);
        if (isBowed) { MoveInBow(step, frames); return; }
        if (isHoming && !WithBeam) Steer(position, Aim, frames);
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
        var power = config.positionZ.Keys.Count == 0 ? 0 : config.positionZ.Evaluate(Math.Clamp(way / owner.field.battle.param.GetDistance(Distance.State.Far), 0, 1));
        position = along + side * power;
        Steer(along, target, frames);
    }

    private void Steer(Vector3 from, Vector3 towards, float frames)
    {
        var wanted = towards - from;
        if (wanted.LengthSquared() > 1e-6f) moveDir = Vector3.Normalize(Vector3.Lerp(moveDir, Vector3.Normalize(wanted), Math.Clamp(frames * HomingPower, 0, 1)));
    }

    private float DistanceFromOwner(Vector3 place) => (place - owner.position) is var way ? MathF.Sqrt(way.X * way.X + way.Z * way.Z) : 0;

    /// <summary>How far ahead of the shot a place lies; behind it the number is negative.</summary>
    internal float AheadOf(Vector3 place) => Vector3.Dot(place - position, moveDir);

    internal void SetHitResult(HitResult.Type newResult, int phase)
    {
        hitResult = newResult;
        if (newResult is HitResult.Type.Miss or HitResult.Type.Separate) isHoming = false;
        hitPhase = newResult is HitResult.Type.None or HitResult.Type.Miss ? 0 : phase != 0 ? phase : owner.field.battle.sequenceManager.phaseCounter;
    }

    /// <summary>Takes the outcome with the next phase.</summary>
    internal void RequestChangeHitResult(HitResult.Type result) => requestHitResult = result;

    internal void OnBeginPhase(int phaseCount)
    {
        if (requestHitResult == HitResult.Type.None) return;
        SetHitResult(requestHitResult, phaseCount);
        requestHitResult = HitResult.Type.None;
    }

    internal void Stand() => isLive = false;
    internal void StandAt(Vector3 place) => position = place;

    internal void End() => (isLive, hasEnded) = (false, true);

    /// <summary>Two shots meet. The last one of an action waits until those before it have met theirs.</summary>
    internal void OnClash(Projectile? other = null)
    {
        if (isLastProjectileInAction && other is { hitResult: HitResult.Type.Clash, isLastProjectileInAction: false }) return;
        if (isLastProjectileInAction) owner.isProcessedLastHit = true;
        owner.field.presentation.PlayCommonSound(owner, 10356);
        End();
    }

    /// <summary>Beaten aside; only the eye follows it from here.</summary>
    internal void OnFlip(CharacterBase other)
    {
        other.OnFlip();
        var seed = owner.field.battle.sequenceManager.phaseCounter;
        moveDir = Vector3.Normalize(Vector3.Transform(new Vector3((seed & 1) == 0 ? 0.8f : -0.8f, 0.5f, -0.7f), Quaternion.Inverse(other.rotation)));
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

/// <summary>All shots of a battle: who fires them, whom they touch, and which of them meet.</summary>
public sealed class ProjectileHitTestManager(BattleField field)
{
    private const float Touch = 1, SeparateTouch = 4;

    private readonly List<Projectile> generatedProjectiles = [];

    /// <summary>Everything that can be seen of them.</summary>
    public IReadOnlyList<Projectile> All => generatedProjectiles;

    public void Fire(CharacterBase owner, Actions.Keys.Projectile key, bool isLast, float lifeTime)
    {
        var projectile = new Projectile(owner, key, isLast, lifeTime);
        generatedProjectiles.Add(projectile);
        field.presentation.OnFired(projectile);
    }

    public bool IsInProgress()
    {
        foreach (var p in generatedProjectiles)
            if (p.isLive && HitResult.HasHitBoxProcess(p.hitResult)) return true;
        return false;
    }

    internal void Step()
    {
        if (generatedProjectiles.Count == 0) return;
        var battle = field.battle;
        foreach (var p in generatedProjectiles) p.Step(battle.logicDeltaTime);
        // Sides in the order of the initiative; shots may only end meanwhile, not begin.
        foreach (var team in battle.Sides())
            for (var i = 0; i < generatedProjectiles.Count; i++)
            {
                var p = generatedProjectiles[i];
                if (!p.isLive || p.owner.teamManager != team) continue;
                ProcessCharaHit(p);
                if (!p.isLive || p.hitResult != HitResult.Type.Clash) continue;
                foreach (var q in generatedProjectiles)
                {
                    if (!q.isLive || q.owner.teamManager == team || q.hitResult is HitResult.Type.Miss or HitResult.Type.None || p.AheadOf(q.position) >= Touch) continue;
                    p.OnClash(q);
                    if (q.hitResult == HitResult.Type.Clash) q.OnClash(p);
                    break;
                }
            }
        generatedProjectiles.RemoveAll(static p => p.hasEnded);
    }

    /// <summary>The last shot of an action waits until the others of its phase are through.</summary>
    private bool CheckLastHit(Projectile projectile)
    {
        foreach (var p in generatedProjectiles)
            if (p != projectile && p.isLive && p.hitPhase == projectile.hitPhase && p.owner == projectile.owner) return false;
        return true;
    }

    private void ProcessCharaHit(Projectile p)
    {
        if (p.hitResult is HitResult.Type.None or HitResult.Type.Miss || p.owner.GetTargetChara() is not { active: true } target) return;
        if (p.isLastProjectileInAction && !CheckLastHit(p)) return;
        if (!p.isOvertake && p.AheadOf(target.chest) >= (p.hitResult == HitResult.Type.Separate ? SeparateTouch : Touch)) return;
        if (p.hitResult is HitResult.Type.Guard or HitResult.Type.Drain) p.StandAt(target.chest + Vector3.Transform(new Vector3(0, 0, 0.5f), target.rotation));
        if (p.hitResult == HitResult.Type.Hit && p.hitCount < 1 && target.teamStatus.currentConditionFlag.Has(Condition.ArmorReceive)) (p.isLastProjectileInAction, p.hitCount) = (true, 1);
        if (p.hitResult == HitResult.Type.Clash) p.OnClash();
        else Process(p, target);
    }

    private void Process(Projectile p, CharacterBase target)
    {
        switch (p.hitResult)
        {
            case HitResult.Type.Hit when p.hitCount < 1: p.End(); break;
            case HitResult.Type.Hit or HitResult.Type.Guard or HitResult.Type.Separate: field.hits.AddHitContext(p, target); break;
            case HitResult.Type.Drain: p.OnDrain(target); break;
            case HitResult.Type.Flip: p.OnFlip(target); break;
        }
    }

    /// <summary>The key that fired them has ended: what they still have to bring comes now.</summary>
    internal void ForceProcessHit(Actions.Keys.Projectile key)
    {
        foreach (var p in generatedProjectiles)
            if (p.isLive && p.config == key && p.owner.GetTargetChara() is { } target) Process(p, target);
    }

    internal void ForceProcessHit(CharacterBase owner)
    {
        foreach (var p in generatedProjectiles)
        {
            if (!p.isLive || p.owner != owner) continue;
            if (p.hitResult == HitResult.Type.None) p.SetHitResult(HitResult.Type.Miss, 0);
            else if (owner.GetTargetChara() is { } target) Process(p, target);
        }
    }

    internal void SettleHitResult()
    {
        foreach (var p in generatedProjectiles)
            if (p.hitResult == HitResult.Type.None && p.owner.hitResult is not (HitResult.Type.None or HitResult.Type.Miss)) p.RequestChangeHitResult(p.owner.hitResult);
    }

    internal void OnBeginPhase(int phaseCount)
    {
        foreach (var p in generatedProjectiles) p.OnBeginPhase(phaseCount);
    }
}
