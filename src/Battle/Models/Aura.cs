using Vortan.Battle.Formulas;
using Vortan.Engine;

namespace Vortan.Battle.Models;

/// <summary>Flames rise, whatever the body does: an aura leans back half of the way that its joint has tilted. Actions have it to themselves.</summary>
public sealed class Aura : Component
{
    private Transform? parentTransform;
    private CharacterModelManager? chara;

    /// <summary>Degrees.</summary>
    public float subAngleMax { get; init; } = 22.5f;

    protected override void OnLateUpdate()
    {
        // Effects are used again on other bodies.
        if (Owner.Parent?.Transform != parentTransform)
            (parentTransform, chara) = (Owner.Parent?.Transform, Owner.GetInParents<CharacterModelManager>());
        if (parentTransform == null || chara?.onIsCharaActionInProgress is not { } isActing || isActing())
            return;
        var tilt = parentTransform.LocalRotation;
        if (tilt.W < 0)
            tilt = -tilt;
        var axis = new Vector3(tilt.X, tilt.Y, tilt.Z);
        var angle = 2 * DetMath.Atan2(axis.Length(), tilt.W);
        Transform.LocalRotation =
            angle < 1e-4f
                ? Quaternion.Identity
                : Quaternion.CreateFromAxisAngle(
                    Vector3.Normalize(axis),
                    Math.Clamp(angle * -.5f, -float.DegreesToRadians(subAngleMax), 0)
                );
    }
}
