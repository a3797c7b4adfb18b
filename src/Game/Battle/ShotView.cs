/*
 * Draws one projectile until it has faded out, with a beam back to the hand if the shot has one.
 * Advance follows the Projectile while it runs and keeps the point to show in place; once the shot
 * has ended or vanished, End picks the seconds for fading, and later calls lower fade until Owner
 * is destroyed. Build draws the head from place and fade, and a tail where there is no beam.
 */
using Vortan.Battle.Actors;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Battle;

/// <summary>A ball of energy with its tail, or the head of a beam that reaches back to the hand.</summary>
public sealed class ShotView : Effect
{
    /// <summary>
    /// Seconds in which a beam without an explosion becomes thin when it has ended, and in which everything else goes.
    /// </summary>
    private const float BeamEnding = .5f,
        Hiding = .08f;
    private const float BeamWidth = .17f;

    private readonly BattleEffects effects;
    private readonly Beam? beam;
    private readonly float size;
    private Vector3 place;
    /// <summary>
    /// Fade falls from 1 to 0 and scales radius and beam width; ending stays 0 while the shot runs,
    /// then holds the seconds this takes.
    /// </summary>
    private float fade = 1,
        ending;

    public ShotView(Projectile shot, FighterView by, BattleEffects effects)
    {
        (Shot, By, this.effects, Loops) = (shot, by, effects, true);
        size = shot.config.template.reference switch
        {
            "Shot" => .13f,
            "BeamHead" => .26f,
            _ => .24f,
        };
        if (shot.WithBeam)
            beam = new Beam { Color = by.Color, HalfWidth = BeamWidth };
        place = shot.position;
    }

    public Projectile Shot { get; }
    public FighterView By { get; }

    protected override void OnCreate()
    {
        // The beam needs a Transform of its own: it stays at the hand while this one moves with
        // the shot.
        if (beam != null)
            new SceneObject("beam", Owner).Add(beam);
    }

    protected override void Advance(float seconds)
    {
        base.Advance(seconds);
        if (ending > 0)
        {
            // With ending at .08, a frame of .02 s takes .25 off. Place no longer changes, so the
            // shot shrinks where it stopped.
            if ((fade -= seconds / ending) <= 0)
            {
                Owner.Destroy();
                return;
            }
        }
        // A shot that has reached its target pushes on until its last hit.
        else if (Shot is { hasEnded: false, isVisible: true })
            place =
                Shot.isLive || By.Chara.GetTargetChara() is not { } target
                    ? Shot.position
                    : Vector3.Lerp(place, target.chest - Vector3.UnitY * BattleRing.BelowFace, Shot.WithBeam ? 1 : .3f);
        else
            ending = End();
        Transform.Position = place;
        if (beam == null)
            return;
        beam.Enabled = By.Driver.AreEffectsVisible;
        beam.Transform.Position = By.Driver.GetNodePosition(Shot.config.launcherNode.nodeId) ?? Shot.Start;
        // The curve is read at the share of life that has passed: .5 s of 2 s gives .25. A
        // LifeTime of 0 reads it at 1 instead of dividing by zero.
        var width = Shot.config.beamScale.reference is { } scale
            ? scale.curve.Evaluate(Shot.LifeTime > 0 ? Shot.currentTime / Shot.LifeTime : 1)
            : 1;
        (beam.To, beam.HalfWidth) = (place, BeamWidth * width * fade * (1 + .12f * MathF.Sin(Time * 40)));
    }

    /// <summary>It explodes where it ends, unless it has vanished before.</summary>
    /// <returns>Seconds until nothing is left.</returns>
    private float End()
    {
        if (!Shot.isVisible)
            return Hiding;
        var explosion = Shot.config.explosionTemplate.reference is { Length: > 0 } name
            ? effects.Play(name, By.Color, place, By.Chara.rotation)
            : null;
        if (beam == null)
            return Hiding;
        // A beam lasts as long as the longest effect of its explosion; BeamEnding serves when
        // nothing was played or it holds no effects.
        return explosion?.AllInChildren<Effect>().Select(static effect => effect.Duration).DefaultIfEmpty(BeamEnding).Max() ?? BeamEnding;
    }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!By.Driver.AreEffectsVisible)
            return;
        var brush = new Brush(mesh, camera);
        var radius = size * fade * (1 + .15f * MathF.Sin(Time * 50));
        var light = Color.Lerp(By.Color, Color.White, .55f);
        if (!Shot.WithBeam)
        {
            // With a moveDir of length 1 and a size of .13, the tail reaches 9 * .13 = 1.17 behind
            // the head.
            var way = Shot.moveDir * MathF.Min(size, .24f);
            brush.Band(
                [
                    new(place - way * 9, 0, By.Color.WithAlpha(0)),
                    new(place - way * 4, radius * .55f, By.Color.WithAlpha(.8f)),
                    new(place, radius * .9f, light),
                ],
                1,
                Edge.Band
            );
        }
        brush.Glow(place, radius * 3.4f, By.Color.WithAlpha(.75f));
        brush.Star(place, radius * 1.5f, 7, light, (int)(Time * 24));
        brush.Glow(place, radius * 1.25f, Color.White, .2f);
    }
}
