using Vortan.Battle.Btl;

namespace Vortan.Battle.Actors;

/// <summary>All shots of a battle: who fires them, what they hit, and which of them meet.</summary>
public sealed class ProjectileHitTestManager(BattleField field)
{
    private const float Touch = 1,
        SeparateTouch = 4;

    private readonly List<Projectile> generatedProjectiles = [];

    /// <param name="companionsHand">Where a companion's shot begins. It harms no one.</param>
    public void Fire(CharacterBase owner, Actions.Keys.Projectile key, bool isLast, float lifeTime, Vector3? companionsHand = null)
    {
        var projectile = new Projectile(owner, key, isLast, lifeTime, companionsHand);
        generatedProjectiles.Add(projectile);
        field.presentation.OnFired(projectile);
    }

    /// <param name="owner">Only the shots of this fighter.</param>
    public bool IsInProgress(CharacterBase? owner = null)
    {
        foreach (var p in generatedProjectiles)
            if (p.isLive && HitResult.HasHitBoxProcess(p.hitResult) && (owner == null || p.owner == owner))
                return true;
        return false;
    }

    internal void Step()
    {
        if (generatedProjectiles.Count == 0)
            return;
        var battle = field.battle;
        foreach (var p in generatedProjectiles)
            p.Step(battle.logicDeltaTime);
        // Sides in the order of the initiative; shots may only end meanwhile, not begin.
        foreach (var team in battle.Sides())
            for (var i = 0; i < generatedProjectiles.Count; i++)
            {
                var p = generatedProjectiles[i];
                if (!p.isLive || p.owner.teamManager != team)
                    continue;
                ProcessCharaHit(p);
                if (p is { isLive: true, hitResult: HitResult.Type.Clash } && (!p.isLastProjectileInAction || CheckLastHit(p)))
                    Clash(p);
            }
        generatedProjectiles.RemoveAll(static p => p.hasEnded);
    }

    /// <summary>It takes all with it that come as near in this moment.</summary>
    private void Clash(Projectile p)
    {
        foreach (var q in generatedProjectiles)
        {
            if (
                !q.isLive
                // Partners do not shoot at each other.
                || q.owner.teamManager.side == TeamSide.Enemy == (p.owner.teamManager.side == TeamSide.Enemy)
                // An opponent's shot meets only those of the team that it faces.
                || p.owner.teamManager.side == TeamSide.Enemy && q.owner.teamManager != p.owner.teamManager.OpponentTeam
                || q.hitResult == HitResult.Type.Miss
                || p.AheadOf(q.position) >= Touch
            )
                continue;
            if (q.isLastProjectileInAction && !CheckLastHit(q))
                continue;
            p.OnClash(q);
            if (q.hitResult == HitResult.Type.Clash)
                q.OnClash(p);
        }
    }

    /// <summary>The last shot of an action waits until the others of its phase are through.</summary>
    private bool CheckLastHit(Projectile projectile)
    {
        foreach (var p in generatedProjectiles)
            if (p != projectile && p.isLive && p.hitPhase == projectile.hitPhase && p.owner == projectile.owner)
                return false;
        return true;
    }

    private void ProcessCharaHit(Projectile p)
    {
        if (p.hitResult is HitResult.Type.None or HitResult.Type.Miss || p.owner.GetTargetChara() is not { active: true } target)
            return;
        if (p.isLastProjectileInAction && !CheckLastHit(p))
            return;
        if (!p.isOvertake && p.AheadOf(target.chest) >= (p.hitResult == HitResult.Type.Separate ? SeparateTouch : Touch))
            return;
        if (p.hitResult is HitResult.Type.Guard or HitResult.Type.Drain)
            p.StandAt(target.chest + Vector3.Transform(new Vector3(0, 0, 0.5f), target.rotation));
        if (p.hitResult == HitResult.Type.Hit && p.hitCount < 1 && target.teamStatus.currentConditionFlag.Has(Condition.ArmorReceive))
            (p.isLastProjectileInAction, p.hitCount) = (true, 1);
        if (p.hitResult == HitResult.Type.Clash)
            p.OnClash();
        else
            Process(p, target);
    }

    private void Process(Projectile p, CharacterBase target)
    {
        switch (p.hitResult)
        {
            case HitResult.Type.Hit when p.hitCount < 1:
                p.End();
                break;
            case HitResult.Type.Hit or HitResult.Type.Guard or HitResult.Type.Separate:
                field.hits.AddHitContext(p, target);
                break;
            case HitResult.Type.Drain:
                p.OnDrain(target);
                break;
            case HitResult.Type.Flip:
                p.OnFlip(target);
                break;
        }
    }

    /// <summary>The key that fired them has ended: they are no longer seen, and what they still have to bring comes now.</summary>
    /// <param name="owner">Others may play the same document.</param>
    internal void OnKeyEnd(CharacterBase owner, Actions.Keys.Projectile key)
    {
        foreach (var p in generatedProjectiles)
        {
            if (p.config != key || p.owner != owner)
                continue;
            p.OnKeyEnd();
            if (p.isLive && owner.GetTargetChara() is { } target)
                Process(p, target);
        }
    }

    internal void ForceProcessHit(CharacterBase owner)
    {
        foreach (var p in generatedProjectiles)
        {
            if (!p.isLive || p.owner != owner)
                continue;
            if (p.hitResult == HitResult.Type.None)
                p.SetHitResult(HitResult.Type.Miss, 0);
            else if (owner.GetTargetChara() is { } target)
                Process(p, target);
        }
    }

    internal void SettleHitResult()
    {
        foreach (var p in generatedProjectiles)
            if (p.hitResult == HitResult.Type.None && p.owner.hitResult is not (HitResult.Type.None or HitResult.Type.Miss))
                p.RequestChangeHitResult(p.owner.hitResult);
    }

    internal void ResetHitResult(CharacterBase owner)
    {
        foreach (var p in generatedProjectiles)
        {
            if (p.owner != owner)
                continue;
            p.RequestChangeHitResult(HitResult.Type.None);
            p.SetHitResult(HitResult.Type.None, 0);
        }
    }

    internal void OnBeginPhase(int phaseCount)
    {
        foreach (var p in generatedProjectiles)
            p.OnBeginPhase(phaseCount);
    }
}
