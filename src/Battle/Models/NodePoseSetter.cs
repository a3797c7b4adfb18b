using Vortan.Engine;

namespace Vortan.Battle.Models;

/// <summary>Holds its node in a pose, whatever the animation says, and gives it back as it was.</summary>
public sealed class NodePoseSetter : Component
{
    private NodePose initial,
        held;
    private bool position,
        rotation,
        scale;

    /// <param name="position">Which parts of the pose are held; the others stay free.</param>
    public void Initialize(in NodePose pose, bool position, bool rotation, bool scale) =>
        (initial, held, this.position, this.rotation, this.scale) = (NodePose.Of(Transform), pose, position, rotation, scale);

    public void Finalize_() => Write(initial);

    protected override void OnLateUpdate() => Write(held);

    private void Write(in NodePose pose)
    {
        if (position)
            Transform.LocalPosition = pose.localPosition;
        if (rotation)
            Transform.LocalRotation = pose.localRotation;
        if (scale)
            Transform.LocalScale = pose.localScale;
    }
}
