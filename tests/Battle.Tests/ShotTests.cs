/*
 * Fires projectiles by hand between two identical fighters and checks what becomes of them when a
 * key ends, shots clash, hits are forgotten or a target breaks away. Ring runs a session up to the
 * round and is also the field's presentation, so shots that are fired or stopped come back into
 * its lists. The tests fix the outcome before firing and afterwards step only the projectiles, not
 * the whole battle.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Tests.Plain;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Key = Vortan.Battle.Actions.Keys.Projectile;

namespace Vortan.Battle.Tests;

public class ShotTests
{
    private static readonly BattleCharacterData wren = Roster.Get("Wren").ToBattle();

    /// <summary>Two of the same fighter, who therefore share their document, and the shots that others have stopped.</summary>
    private sealed class Ring : IActorPresentation
    {
        public readonly BattleField Field;
        public readonly CharacterBase Own,
            Other;
        public readonly List<Projectile> Stopped = [],
            Fired = [];

        public Ring()
        {
            // The lookup gives wren whatever it is asked for, so both fighters share one
            // character's data.
            Field = new BattleField(_ => wren, this);
            var session = BattleSession.Create(
                PlainFighters.Versus(PlainFighters.Team(3), PlainFighters.Team(3)),
                PlainFighters.Content,
                Field
            );
            while (session.Manager.currentFlowRole != FlowRole.Round)
                session.Step(1 / 60f);
            (Own, Other) = ((CharacterBase)session.Manager.playerTeam.activeChara, (CharacterBase)session.Manager.enemyTeam.activeChara);
        }

        public Projectile Fire(CharacterBase owner, Key key, HitResult.Type result, bool isLast = false)
        {
            // The shot's outcome follows from its owner's hitResult, so that is set first.
            // Fired[^1] is the new shot only because OnFired is called within Fire.
            owner.hitResult = result;
            Field.shots.Fire(owner, key, isLast, 1);
            return Fired[^1];
        }

        void IActorPresentation.OnFired(Projectile projectile) => Fired.Add(projectile);

        void IActorPresentation.OnCounterbalanced(Projectile projectile) => Stopped.Add(projectile);
    }

    [Fact]
    public void EndOfAKeyHidesAndSettlesOnlyTheShotsOfItsOwnFighter()
    {
        // Both fighters fire with the same key object, so the key alone cannot tell whose shots
        // have to end.
        var (ring, key, harmless) = (new Ring(), new Key(), new Key { useHitbox = false });
        var (own, other, effect) = (
            ring.Fire(ring.Own, key, HitResult.Type.Hit),
            ring.Fire(ring.Other, key, HitResult.Type.Hit),
            ring.Fire(ring.Own, harmless, HitResult.Type.Hit)
        );
        Assert.Equal(HitResult.Type.Miss, effect.hitResult);
        ring.Field.shots.OnKeyEnd(ring.Own, key);
        ring.Field.shots.OnKeyEnd(ring.Own, harmless);
        // Own's shot disappears but has not ended, as its hit is still in progress; the shot
        // without a hitbox has no hit to wait for and is over.
        Assert.Equal((false, false, false), (own.isVisible, own.isLive, own.hasEnded));
        Assert.Equal((true, true), (other.isVisible, other.isLive));
        Assert.True(ring.Field.hits.IsHitInProgress() && effect.hasEnded);
    }

    [Fact]
    public void LargeShotTakesSeveralWithItAndWaitsForTheOthersOfItsAction()
    {
        var (ring, key) = (new Ring(), new Key());
        var small = new[] { ring.Fire(ring.Own, key, HitResult.Type.Clash), ring.Fire(ring.Own, key, HitResult.Type.Clash) };
        var large = ring.Fire(ring.Other, key, HitResult.Type.Clash, isLast: true);
        for (var i = 0; i < 60 && ring.Stopped.Count < 3; i++)
            ring.Field.StepProjectiles();
        // Sorted back into firing order, because the order in which they were stopped doesn't
        // matter here.
        Assert.Equal(
            [.. small, large],
            ring.Stopped.Order(Comparer<Projectile>.Create((a, b) => ring.Fired.IndexOf(a) - ring.Fired.IndexOf(b)))
        );
        Assert.True(ring.Other.isProcessedLastHit);
    }

    /// <summary>One has touched its target, the other still flies.</summary>
    [Fact]
    public void NothingComesOfForgottenShots()
    {
        var (ring, key) = (new Ring(), new Key());
        ring.Fire(ring.Own, key, HitResult.Type.Hit);
        for (var i = 0; i < 60 && !ring.Field.hits.IsHitInProgress(); i++)
            ring.Field.StepProjectiles();
        // Fired after the loop, so it is never stepped and is still in the air when the hits are
        // forgotten.
        var flying = ring.Fire(ring.Own, key, HitResult.Type.Hit);
        Assert.True(ring.Field.hits.IsHitInProgress());
        ring.Field.ForgetHits(ring.Own);
        Assert.Equal(
            (false, false, HitResult.Type.None),
            (ring.Field.IsHitInProgress, ring.Field.IsProjectileInProgress, flying.hitResult)
        );
    }

    /// <summary>When the target breaks away, the shot flies on, past the target and past the end of its key.</summary>
    [Fact]
    public void SeparatedShotFliesOn()
    {
        var (ring, key) = (new Ring(), new Key());
        var shot = ring.Fire(ring.Own, key, HitResult.Type.Separate, isLast: true);
        for (var i = 0; i < 60 && !ring.Field.hits.IsHitInProgress(); i++)
            ring.Field.StepProjectiles();
        ring.Field.shots.OnKeyEnd(ring.Own, key);
        // A shot with the result Hit vanishes at this point; this one becomes a Miss and stays
        // visible and live.
        Assert.Equal((HitResult.Type.Miss, true, true), (shot.hitResult, shot.isLive, shot.isVisible));
    }
}
