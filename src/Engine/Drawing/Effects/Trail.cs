using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing.Effects;

/// <summary>A ribbon along the way that its object took: swords, fists, fast steps.</summary>
public sealed class Trail : FreeRenderer
{
    private const int MostPoints = 48;

    private readonly (Vector3 Place, float Age)[] points = new (Vector3, float)[MostPoints];
    private int count;

    /// <summary>Seconds until a place of the way has faded; 0 shows nothing.</summary>
    public float Time { get; set; } = .25f;
    public float Width { get; set; } = .2f;
    public Gradient Colors { get; set; } = new(Color.White, Color.White.WithAlpha(0));
    public float Light { get; set; } = 1;
    public DeltaTime? Clock { get; set; }

    /// <summary>New places are added; the rest fades out.</summary>
    public bool IsEmitting { get; set; } = true;

    public override int Stage => Engine.Stage.Particles;

    public void Clear() => count = 0;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (count < 2)
            return;
        Span<BandPoint> way = stackalloc BandPoint[count];
        for (var i = 0; i < count; i++)
        {
            var age = Math.Clamp(points[i].Age / Math.Max(Time, 1e-4f), 0, 1);
            // Pointed at both ends, like a stroke of a brush: a fast limb leaves few places, which would make a stick.
            way[i] = new(points[i].Place, Width * .5f * (i == 0 ? .2f : 1 - age), Colors.Evaluate(age));
        }
        new Brush(mesh, camera).Band(way, Light, Edge.Band);
    }

    protected internal override void OnLateUpdate()
    {
        var seconds = Clock?.Invoke() ?? World.Clock.Delta;
        for (var i = 0; i < count; i++)
            points[i].Age += seconds;
        while (count > 0 && points[count - 1].Age >= Time)
            count--;
        if (!IsEmitting || Time <= 0)
            return;
        // The newest place follows the object; it stays behind as soon as the next one is worth drawing.
        var place = Transform.Position;
        if (count < 2 || Vector3.Distance(points[1].Place, place) > Width * .15f)
        {
            if (count == MostPoints)
                count--;
            Array.Copy(points, 0, points, 1, count++);
        }
        points[0] = (place, 0);
    }
}
