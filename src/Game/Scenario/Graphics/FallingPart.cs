using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>A part of a place that comes loose: it hops, tumbles and is gone.</summary>
internal sealed class FallingPart : Component
{
    private const float Hop = 1.9f,
        Weight = 7,
        Tumbling = 1.7f,
        Depth = 30;

    private Vector3 middle;
    private float time;

    /// <summary>Seconds until it comes loose.</summary>
    public required float Delay { get; init; }

    /// <summary>Around what it tumbles.</summary>
    public required Vector3 Axis { get; init; }

    protected override void OnStart()
    {
        var corners = Owner.Get<MeshRenderer>()!.Mesh!.Positions;
        middle = corners.Aggregate(static (sum, corner) => sum + corner) / corners.Length;
    }

    protected override void OnUpdate()
    {
        time += World.Clock.Delta;
        var falling = time - Delay;
        if (falling < 0)
            return;
        var height = Hop * falling - Weight / 2 * falling * falling;
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Axis, Tumbling * falling);
        // Its corners are told from the middle of the place, so it would swing around that.
        Transform.LocalPosition = middle + height * Vector3.UnitY - Vector3.Transform(middle, Transform.LocalRotation);
        if (height < -Depth)
            Owner.Destroy();
    }
}
