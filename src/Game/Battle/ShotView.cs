using Vortan.Battle.Actors;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Battle;

/// <summary>A ball of energy with its tail, or the head of a beam that reaches back to the hand.</summary>
public sealed class ShotView : Effect
{
    private const float Fading = .18f;

    private readonly Beam? beam;
    private Vector3 place;
    private float fade = 1, size;

    public ShotView(Projectile shot, FighterView by)
    {
        (Shot, By, Loops) = (shot, by, true);
        size = shot.WithBeam ? .26f : shot.config.template.reference == "ShotBig" ? .24f : .13f;
        if (shot.WithBeam) beam = new Beam { Color = by.Color, HalfWidth = .17f };
        place = shot.position;
    }

    public Projectile Shot { get; }
    public FighterView By { get; }

    protected override void OnCreate()
    {
        if (beam != null) new SceneObject("beam", Owner).Add(beam);
    }

    protected override void Advance(float seconds)
    {
        base.Advance(seconds);
        // A beam that has reached its target pushes on until its last hit.
        if (!Shot.hasEnded) place = Shot.WithBeam && !Shot.isLive && By.Chara.GetTargetChara() is { } target ? target.chest : Shot.position;
        else if ((fade -= seconds / Fading) <= 0) { Owner.Destroy(); return; }
        Transform.Position = place;
        if (beam == null) return;
        beam.Transform.Position = By.Driver.GetNodePosition(Shot.config.launcherNode.nodeId) ?? Shot.Start;
        (beam.To, beam.HalfWidth) = (place, .17f * MathF.Max(0, fade) * (1 + .12f * MathF.Sin(Time * 40)));
    }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        var brush = new Brush(mesh, camera);
        var (radius, light) = (size * MathF.Max(0, fade) * (1 + .15f * MathF.Sin(Time * 50)), Color.Lerp(By.Color, Color.White, .55f));
        if (!Shot.WithBeam)
        {
            var way = Shot.moveDir * size;
            brush.Band([new(place - way * 9, 0, By.Color.WithAlpha(0)), new(place - way * 4, radius * .55f, By.Color.WithAlpha(.8f)), new(place, radius * .9f, light)], 1, Edge.Band);
        }
        brush.Glow(place, radius * 3.4f, By.Color.WithAlpha(.75f));
        brush.Star(place, radius * 1.5f, 7, light, (int)(Time * 24));
        brush.Glow(place, radius * 1.25f, Color.White, .2f);
    }
}
