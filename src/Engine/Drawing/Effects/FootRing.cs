namespace Vortan.Engine.Drawing.Effects;

/// <summary>A painted ring on the ground around a fighter's feet, also while they're in the air.</summary>
public sealed class FootRing : Effect
{
    private const float Ground = .03f,
        Radius = .62f,
        HalfWidth = .055f,
        Rim = .02f,
        Appears = .2f;

    public FootRing() => Loops = true;

    public Color Color { get; set; }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var (place, radius) = (Transform.Position with { Y = Ground }, Radius * Math.Min(1, Age / Appears));
        brush.Ring(place, Vector3.UnitX, Vector3.UnitZ, radius, HalfWidth + Rim, Color.White);
        brush.Ring(place + new Vector3(0, .004f, 0), Vector3.UnitX, Vector3.UnitZ, radius, HalfWidth, Color);
    }
}
