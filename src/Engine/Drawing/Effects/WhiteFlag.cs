/*
 * Draws a waving cloth on a swaying pole for as long as the effect plays. Build derives size, tilt
 * and both ends of the pole from Age, then calls Stick and Flag twice: widened and in one dark
 * colour first, then in their own colours a little nearer to the eye, which leaves the first pass
 * visible as an outline.
 */
namespace Vortan.Engine.Drawing.Effects;

/// <summary>A small flag in the hand of a fighter who gives up. It flutters towards the right of the picture.</summary>
public sealed class WhiteFlag : Effect
{
    private const int Steps = 6;
    private const float Below = .07f,
        Pole = .36f,
        Length = .27f,
        Height = .19f,
        Rim = .014f,
        Appears = .15f;

    private static readonly Color cloth = Color.Hex(0xFFFDF9),
        shade = Color.Hex(0xD5CBEA),
        wood = Color.Hex(0xC98A4B),
        rim = Color.Hex(0x2E1F54);

    public WhiteFlag() => Loops = true;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        // Grows to full size while Age runs from 0 to .15; at .075 it is half as large.
        var scale = Transform.TransformVector(Vector3.UnitY).Length() * Math.Min(1, Age / Appears);
        var up = Vector3.Normalize(Vector3.UnitY + brush.Right * (.34f * MathF.Sin(Age * 9)));
        var (foot, top) = (Transform.Position - up * (Below * scale), Transform.Position + up * (Pole * scale));
        var nearer = Vector3.Normalize(brush.Eye - top) * .006f;
        Stick(brush, foot, top, (.011f + Rim) * scale, rim);
        Flag(brush, top, up, scale, Rim, rim, rim);
        Stick(brush, foot + nearer, top + nearer, .011f * scale, wood);
        Flag(brush, top + nearer, up, scale, 0, cloth, shade);
    }

    private static void Stick(in Brush brush, Vector3 foot, Vector3 top, float halfWidth, Color color) =>
        brush.Band([new(foot, halfWidth, color), new(top, halfWidth, color)]);

    /// <summary>Waves run through it, and what turns away is darker.</summary>
    private void Flag(in Brush brush, Vector3 top, Vector3 up, float scale, float wider, Color light, Color dark)
    {
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var share = i / (float)Steps;
            var wave = share * 5 - Age * 11;
            // Lengthens the rim equally at both ends, from -.014 to .284 instead of 0 to .27.
            // Unlike Stick's halfWidth, wider comes in unscaled.
            var along = share * Length + (share * 2 - 1) * wider;
            // The sine is weighted with share, so the cloth keeps still at the pole and swings
            // furthest at its free end.
            way[i] = new(
                top + (brush.Right * along - up * (Height / 2 - .035f * share * MathF.Sin(wave))) * scale,
                (Height / 2 * (1 - .12f * share) + wider) * scale,
                Color.Lerp(light, dark, .5f + .5f * MathF.Cos(wave))
            );
        }
        brush.Band(way);
    }
}
