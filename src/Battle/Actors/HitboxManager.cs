using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actors;

/// <summary>Delivers hits one at a time, each when it is due, in the order of the phase's initiative.</summary>
public sealed class HitboxManager(BattleManager battle)
{
    private sealed class HitContext
    {
        public int hitCount = 1,
            hitboxId = -1;
        public float hitTimer,
            hitDeltaTime;
        public HitReaction reaction,
            lastReaction;
        public bool isLastInAction;
        public CharacterBase owner = null!,
            target = null!;
        public Projectile? projectile;
        public HitResult.Type hitResult;
    }

    private sealed class Side
    {
        public readonly List<HitContext> contexts = [];
        public bool isFirstHit;
    }

    /// <summary>Used again, so that blows leave no garbage.</summary>
    private readonly Stack<HitContext> unused = new();
    private readonly Side[] sides = [.. Enumerable.Range(0, (int)TeamSide._Num).Select(_ => new Side())];
    private bool canProcess;

    public bool IsHitInProgress()
    {
        foreach (var side in sides)
            if (side.contexts.Count > 0)
                return true;
        return false;
    }

    public void AddHitContext(Actions.Keys.Hitbox key, CharacterBase owner, CharacterBase? target, bool isLastInAction)
    {
        if (target == null)
            return;
        var reaction = HitReaction.Of(key);
        var context = Add(owner, target, owner.hitResult);
        (context.hitCount, context.hitDeltaTime, context.hitboxId) = (key.hitCount, key.hitDeltaTime, key.hitboxId);
        (context.reaction, context.lastReaction, context.isLastInAction) = (reaction, reaction, isLastInAction);
    }

    /// <summary>A shot stops where it has hit, or flies on past a target who breaks away.</summary>
    public void AddHitContext(Projectile projectile, CharacterBase? target)
    {
        if (!projectile.isLive || target == null)
            return;
        var context = Add(projectile.owner, target, projectile.hitResult);
        (context.hitCount, context.hitDeltaTime, context.projectile) = (projectile.hitCount, projectile.config.hitDeltaTime, projectile);
        (context.reaction, context.lastReaction) = (HitReaction.Of(projectile.config), HitReaction.OfLast(projectile.config));
        context.isLastInAction = projectile.isLastProjectileInAction;
        if (projectile.hitResult == HitResult.Type.Separate)
            projectile.OnSeparate();
        else
            projectile.Stand();
    }

    private HitContext Add(CharacterBase owner, CharacterBase target, HitResult.Type hitResult)
    {
        var context = unused.TryPop(out var old) ? old : new HitContext();
        (context.owner, context.target, context.hitResult) = (owner, target, hitResult);
        (context.hitTimer, context.hitboxId, context.projectile) = (0, -1, null);
        Of(owner.teamManager).contexts.Add(context);
        return context;
    }

    internal void RemoveHitContext(TeamManager owner) => Of(owner).contexts.Clear();

    internal void OnSync()
    {
        canProcess = false;
        foreach (var side in sides)
            side.isFirstHit = true;
    }

    internal void Step()
    {
        if (!CanProcess())
            return;
        foreach (var team in battle.Sides())
            ProcessHitSources(team);
    }

    /// <summary>
    /// When both hit each other, neither is first: all wait until both have come to their last blow. Also a partner's blow must not cut
    /// the opponent's short, since on another machine it may arrive a moment later.
    /// </summary>
    private bool CanProcess()
    {
        if (canProcess)
            return true;
        var enemy = battle.enemyTeam;
        if (Hits(enemy) && !battle.sequenceManager.IsHandOverPending)
            foreach (var team in battle.Players())
                if (
                    Hits(team)
                    && team.status.currentConditionFlag.Has(Condition.ArmorReceive)
                        == enemy.status.currentConditionFlag.Has(Condition.ArmorReceive)
                    && (Owes(team) || Owes(enemy))
                )
                    return false;
        return canProcess = true;
    }

    /// <summary>The attacker's last blow is still to come. With three fighters it may have been interrupted.</summary>
    private bool Owes(TeamManager team) =>
        !HasLastHitSource(Of(team)) && !(battle.IsDopMode && (team.activeChara.isProcessedLastHit || !team.activeChara.isActionInProgress));

    /// <summary>
    /// What a last blow does depends on those before it, so on two machines both players' come in the same order. Where they may beat the
    /// opponent, so do all others. A hand-over has its own order.
    /// </summary>
    private bool IsBehindPartner(TeamManager owner) =>
        battle is { isNetwork: true, IsDopMode: true, sequenceManager.IsHandOverPending: false }
        && owner == battle.Players()[^1]
        && owner.SubTeam is { } partner
        && Hits(partner)
        && !partner.activeChara.isProcessedLastHit
        // A shot may still fly when the action that has fired it is over.
        && (
            partner.activeChara.isActionInProgress
            || Of(partner).contexts.Count > 0
            || ((BattleField)battle.field).shots.IsInProgress((CharacterBase)partner.activeChara)
        );

    private static bool CanBeatTogether(TeamManager owner) =>
        owner.OpponentTeam.status.activeCharaVarStatusRef.health
        <= owner.status.blows.ReservedDamage + owner.SubTeam!.status.blows.ReservedDamage;

    private static bool Hits(TeamManager team) => team.activeChara.hitResult == HitResult.Type.Hit;

    private static bool HasLastHitSource(Side side)
    {
        foreach (var context in side.contexts)
            if (context.isLastInAction)
                return true;
        return false;
    }

    private void ProcessHitSources(TeamManager owner)
    {
        var side = Of(owner);
        var contexts = side.contexts;
        if (contexts.Count == 0)
            return;
        var isBehindPartner = IsBehindPartner(owner);
        if (isBehindPartner && CanBeatTogether(owner))
            return;
        for (var i = contexts.Count - 1; i >= 0; i--)
        {
            if (i >= contexts.Count)
                continue;
            var context = contexts[i];
            if (context is { isLastInAction: true, hitCount: <= 1 } && (contexts.Count > 1 || isBehindPartner))
                continue;
            context.hitTimer += owner.deltaTime;
            if (context.hitTimer <= context.hitDeltaTime)
                continue;
            ProcessHitContext(context, side.isFirstHit);
            if (context.hitCount < 1 && contexts.Remove(context))
                unused.Push(context);
            side.isFirstHit = false;
        }
    }

    private static void ProcessHitContext(HitContext context, bool isFirst)
    {
        context.hitCount--;
        context.hitTimer = 0;
        var isLastHit = context.hitCount < 1;
        var reaction = isLastHit ? context.lastReaction : context.reaction;
        var isLastInAction = isLastHit && context.isLastInAction;
        var (owner, target) = (context.owner, context.target);
        switch (context.hitResult)
        {
            case HitResult.Type.Separate:
                owner.OnSendSeparate(reaction, target, isLastInAction, isFirst);
                break;
            case HitResult.Type.Guard:
                if (isLastHit)
                    context.projectile?.End();
                owner.OnSendGuard(target, isLastInAction, isFirst);
                break;
            case HitResult.Type.Hit:
                if (isLastHit)
                    context.projectile?.End();
                owner.OnSendHit(reaction, target, context.hitboxId, isLastInAction, isFirst);
                break;
            default:
                if (owner.teamStatus.currentConditionFlag.Has(Condition.ArtsSuicideExplosionMiss))
                    owner.OnSendSuicideExplosionMiss(target, isLastInAction);
                break;
        }
    }

    private Side Of(TeamManager team) => sides[(int)team.side];
}
