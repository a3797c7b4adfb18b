/*
 * Draws one projectile for as long as it lives and lets its beam, if it has one, shrink
 * afterwards. Advance follows the projectile in each frame, notices its end, starts the explosion
 * and destroys the owner when nothing is left to see. Build draws the head and the tail from the
 * same position. The two share the field ending, which is 0 in flight and then holds the seconds
 * of the shrinking.
 */
using Vortan.Battle.Actors;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Chance = Vortan.Engine.Drawing.Effects.Chance;

namespace Vortan.Game.Battle;

/// <summary>A ball of energy with its tail, or the head of a beam that reaches back to the hand.</summary>
public sealed class ShotView : Effect
{
    /// <summary>Seconds in which a beam without an explosion becomes thin when it has ended.</summary>
    private const float BeamEnding = .5f;
    private const float BeamWidth = .17f;

    private readonly BattleEffects effects;
    private readonly Beam? beam;
    private readonly float size;
    /// <summary>
    /// While ending is above 0, fade falls from 1 to 0 and narrows the beam.
    /// </summary>
    private float ending,
        fade = 1;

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
    }

    public Projectile Shot { get; }
    public FighterView By { get; }

    /// <summary>An action hides it. It flies on.</summary>
    public bool IsHidden { get; set; }

    private Vector3 Place => Shot.position;

    protected override void OnCreate()
    {
        if (beam != null)
            new SceneObject("beam", Owner).Add(beam);
    }

    protected override void Advance(float seconds)
    {
        base.Advance(seconds);
        // A positive result keeps this branch from running again. With .5 seconds and frames of
        // .1, fade then loses .2 in each frame.
        if (Shot.hasEnded && ending == 0)
            ending = Explode();
        else if (ending > 0)
            fade -= seconds / ending;
        // Without a beam there is nothing to shrink, so the shot goes in the same frame in which
        // it explodes.
        if (!Shot.isVisible || fade <= 0 || (ending > 0 && beam == null))
        {
            Owner.Destroy();
            return;
        }
        Transform.Position = Place;
        if (beam == null)
            return;
        beam.Enabled = !IsHidden;
        // The beam starts at the launching joint as it is now, or at the shot's starting point if
        // that joint is not found.
        beam.Transform.Position = By.Driver.GetNodePosition(Shot.config.launcherNode.nodeId) is { } hand
            ? hand + Vector3.Transform(Shot.config.offsetPosition, By.Chara.rotation)
            : Shot.Start;
        // Without a curve the width stays whole. A LifeTime of 0 reads the curve at its end
        // instead of dividing by zero.
        var width = Shot.config.beamScale.reference is { } scale
            ? scale.curve.Evaluate(Shot.LifeTime > 0 ? Shot.currentTime / Shot.LifeTime : 1)
            : 1;
        (beam.To, beam.HalfWidth) = (Place, BeamWidth * width * fade * (1 + .12f * MathF.Sin(Time * 40)));
    }

    /// <summary>It explodes where it ends, if it can be seen.</summary>
    /// <returns>Seconds in which its beam shrinks.</returns>
    private float Explode() =>
        !IsHidden
        && Shot is { isVisible: true, config.explosionTemplate.reference: { Length: > 0 } name }
        && effects.Play(name, By.Color, Place, By.Chara.rotation, owner: By.Chara.teamManager) is { } explosion
            ? explosion.AllInChildren<Effect>().Select(static effect => effect.Duration).DefaultIfEmpty(BeamEnding).Max()
            : BeamEnding;

    /// <summary>A handful of straw, which turns as it flies.</summary>
    private void Throw(in Brush brush)
    {
        const int Straws = 7;
        for (var i = 0; i < Straws; i++)
        {
            var (sin, cos) = MathF.SinCos(Time * 9 + i * 2.4f);
            // Half a straw is .13 long, so each measures .26 from tip to tip. The steps of 2.4
            // radians give neighbours different angles.
            var half = (brush.Right * cos + brush.Up * sin) * .13f;
            var middle = Place + (brush.Right * (Chance.At(5, i) - .5f) + brush.Up * (Chance.At(6, i) - .5f)) * .3f;
            var tint = i % 2 == 0 ? Color.Hex(0xF0D070) : Color.Hex(0xC9A040);
            brush.Band([new(middle - half, .012f, tint), new(middle + half, .012f, tint)]);
        }
    }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        // Once the shot has ended, only the beam remains, and it is drawn by its own object.
        if (IsHidden || ending > 0)
            return;
        var brush = new Brush(mesh, camera);
        // Pulses by 15 percent: a size of .24 swings between .204 and .276.
        var radius = size * (1 + .15f * MathF.Sin(Time * 50));
        if (Shot.config.template.reference == "Straw")
        {
            Throw(brush);
            return;
        }
        var light = Color.Lerp(By.Color, Color.White, .55f);
        // A beam takes the place of the tail.
        if (!Shot.WithBeam)
        {
            // The tail reaches back nine of these steps: 1.17 for a size of .13 if moveDir has
            // length 1. The cap of .24 keeps it at 2.16 or less.
            var way = Shot.moveDir * MathF.Min(size, .24f);
            brush.Band(
                [
                    new(Place - way * 9, 0, By.Color.WithAlpha(0)),
                    new(Place - way * 4, radius * .55f, By.Color.WithAlpha(.8f)),
                    new(Place, radius * .9f, light),
                ],
                1,
                Edge.Band
            );
        }
        brush.Glow(Place, radius * 3.4f, By.Color.WithAlpha(.75f));
        // The whole number changes 24 times a second, so the star changes at that rate and not in
        // every frame.
        brush.Star(Place, radius * 1.5f, 7, light, (int)(Time * 24));
        brush.Glow(Place, radius * 1.25f, Color.White, .2f);
    }
}
