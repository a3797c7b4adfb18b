using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>A part of a place that comes loose: it hops, tumbles and is gone, or hangs on by one end.</summary>
internal sealed class FallingPart : Component
{
    private const float Hop = 1.9f,
        Weight = 7,
        Tumbling = 1.7f,
        Depth = 30,
        HangingTurn = 1.35f,
        Swinging = 4.5f,
        Calming = 1.1f;

    private Vector3 middle,
        end;
    private float time;

    /// <summary>Seconds until it comes loose.</summary>
    public required float Delay { get; init; }

    /// <summary>Around what it turns.</summary>
    public required Vector3 Axis { get; init; }

    /// <summary>On which side it is still tied; null when nothing holds it.</summary>
    public Vector3? TiedAt { get; init; }

    protected override void OnStart()
    {
        var corners = Owner.Get<MeshRenderer>()!.Mesh!.Positions;
        middle = corners.Aggregate(static (sum, corner) => sum + corner) / corners.Length;
        if (TiedAt is { } side)
            end = middle + side * corners.Max(corner => Vector3.Dot(corner - middle, side));
    }

    protected override void OnUpdate()
    {
        time += World.Clock.Delta;
        var loose = time - Delay;
        if (loose < 0)
            return;
        if (TiedAt != null)
        {
            TurnAround(end, HangingTurn * (1 - MathF.Exp(-Calming * loose) * MathF.Cos(Swinging * loose)), 0);
            return;
        }
        var height = Hop * loose - Weight / 2 * loose * loose;
        TurnAround(middle, Tumbling * loose, height);
        if (height < -Depth)
            Owner.Destroy();
    }

    /// <summary>Its corners are told from the middle of the place, so by itself it would swing around that.</summary>
    private void TurnAround(Vector3 point, float angle, float height)
    {
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Axis, angle);
        Transform.LocalPosition = point + height * Vector3.UnitY - Vector3.Transform(point, Transform.LocalRotation);
    }
}
