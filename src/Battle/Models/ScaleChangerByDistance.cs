/*
 * Blends the object's local scale each frame between the scale it had at start and maxScale, by
 * how far the main camera is. OnStart has to find the camera first, and turns the component off
 * when it can't.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>Grows with its distance from the viewer, so that it can be made out from afar as well.</summary>
public sealed class ScaleChangerByDistance : Component
{
    private Transform cameraTransform = null!;
    private Vector3 defaultScale = Vector3.One;

    public Vector3 maxScale { get; init; } = Vector3.One;
    public required float distanceMin { get; init; }
    public required float distanceMax { get; init; }

    protected override void OnStart()
    {
        // Equal distances would make the division in OnLateUpdate a division by zero.
        if (SceneView.Of(World).Main is not { } camera || distanceMax == distanceMin)
        {
            Enabled = false;
            return;
        }
        (cameraTransform, defaultScale) = (camera.Transform, Transform.LocalScale);
    }

    protected override void OnLateUpdate()
    {
        var distance = Vector3.Distance(cameraTransform.Position, Transform.Position);
        // With distances 10 and 30, a camera 15 away gives 0.25, a quarter of the way to maxScale;
        // nearer than 10 the starting scale stays.
        Transform.LocalScale = Vector3.Lerp(
            defaultScale,
            maxScale,
            Math.Clamp((distance - distanceMin) / (distanceMax - distanceMin), 0, 1)
        );
    }
}
