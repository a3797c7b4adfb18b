/*
 * Draws two mirrored vines that climb around the object, with leaves along each. Build works out
 * the stem's points from Age, draws them as one band, then sets leaves on points of that same
 * band.
 */
namespace Vortan.Engine.Drawing.Effects;

/// <summary>Vines that have grown around a body and hold its arms.</summary>
public sealed class Vines : Effect
{
    /// <summary>
    /// LeafEvery is odd so that k alternates between odd and even, which puts leaves on alternate
    /// sides.
    /// </summary>
    private const int Steps = 56,
        LeafEvery = 5;
    private const float Appears = .4f,
        Turns = 2.4f,
        Radius = .3f,
        Depth = .25f,
        Height = .62f,
        Width = .02f;

    private static readonly Color stem = Color.Hex(0x2F8F3A),
        leaf = Color.Hex(0x86E04E);

    public Vines() => Loops = true;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        // Only position and size come from the object; the windings stay upright in the world when
        // it turns.
        var scale = Transform.TransformVector(Vector3.UnitY).Length();
        var grown = Math.Min(1, Age / Appears);
        Span<BandPoint> vine = stackalloc BandPoint[Steps];
        // One winds to the left, one to the right.
        foreach (var way in (ReadOnlySpan<int>)[1, -1])
        {
            for (var k = 0; k < Steps; k++)
            {
                // All points are spread over the grown part, so the vine lengthens from below: at
                // Age .2 it reaches half its height.
                var t = k / (Steps - 1f) * grown;
                var (sin, cos) = MathF.SinCos(way * (1 + t * Turns * MathF.Tau));
                vine[k] = new(
                    Transform.Position + scale * new Vector3(cos * Radius, Height * (t - .5f), sin * Depth),
                    scale * Width * (1.2f - t),
                    stem
                );
            }
            brush.Band(vine);
            // Stops before the last point, because the direction needs the one after it.
            for (var k = LeafEvery; k < Steps - 1; k += LeafEvery)
            {
                var along = Vector3.Normalize(vine[k + 1].Position - vine[k].Position);
                var reach = scale * .09f * Vector3.Normalize(along + brush.Up * (k % 2 == 0 ? 1 : -1));
                Span<BandPoint> blade =
                [
                    new(vine[k].Position, 0, leaf),
                    new(vine[k].Position + reach * .5f, scale * .03f, leaf),
                    new(vine[k].Position + reach, 0, leaf),
                ];
                brush.Band(blade);
            }
        }
    }
}
