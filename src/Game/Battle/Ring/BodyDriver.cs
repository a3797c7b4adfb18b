/*
 * Passes the changes that a battle action makes to a body on to its character model: material
 * looks, wind, after-images and nodes held in place. A derived driver supplies the model and the
 * facing. Most calls take effect on the model at once, but held nodes are state kept here:
 * HoldNode records a pose, and KeepHeldNodes writes it back. The derived driver has to call the
 * latter each frame once the body is posed, or the hold has no effect.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Battle;

/// <summary>What actions change on a body itself: on fighters and their companions alike.</summary>
public abstract class BodyDriver : IKelvoDriver
{
    /// <summary>
    /// The pose is the one the node had when the hold began, so it stays put while the rest of the
    /// body moves on.
    /// </summary>
    private readonly Dictionary<CharacterNode.Id, (Transform Node, Vector3 Position, Quaternion Rotation)> heldNodes = [];

    public abstract CharacterModelManager Model { get; }

    protected abstract Quaternion Facing { get; }

    /// <summary>
    /// Null if the model has no such node, which keeps it apart from a node at the origin.
    /// </summary>
    public Vector3? GetNodePosition(CharacterNode.Id node) => Model.GetNodeTransform(node)?.Position;

    public Vector3? GetNodeOffset(CharacterNode.Id node) => Model.GetNodeOffset(node);

    public bool HasNode(CharacterNode.Id node) => Model.GetNodeTransform(node) != null;

    public Quaternion? GetNodeRotation(CharacterNode.Id node) => Model.GetNodeTransform(node)?.Rotation;

    public void HoldNode(CharacterNode.Id node, bool isHeld)
    {
        // A second hold on the same node replaces the recorded pose with the present one. A node
        // that the model lacks is ignored.
        if (!isHeld)
            heldNodes.Remove(node);
        else if (Model.GetNodeTransform(node) is { } found)
            heldNodes[node] = (found, found.Position, found.Rotation);
    }

    public virtual void SetMaterial(Keys.Material key, bool isEnable, float progress)
    {
        // Curves are sampled at the given progress even when the look is switched off, as the
        // model gets the full set of values either way.
        float At(Curve curve) => Value(curve, progress);
        switch (key.type)
        {
            case Keys.Material.MaterialType.Normal:
                Model.SetMaterialShaderParams(
                    isEnable,
                    key.lightToonColor,
                    At(key.addBlendRateOffset),
                    At(key.mulBlendRateOffset),
                    new(At(key.lightRotOffsetX), At(key.lightRotOffsetY), At(key.lightRotOffsetZ)),
                    new(At(key.lightToonRotOffsetX), At(key.lightToonRotOffsetY), At(key.lightToonRotOffsetZ))
                );
                break;
            case Keys.Material.MaterialType.Color:
                Model.SetColorMaterialShaderParam(
                    isEnable,
                    key.statusColor,
                    key.outlineColor,
                    At(key.outlineWidth),
                    At(key.outlineBias),
                    (int)key.isEnableInline,
                    key.inlineModeOverride
                );
                break;
            case Keys.Material.MaterialType.Aura:
                Model.SetAuraMaterialShaderParam(
                    isEnable,
                    key.isEnableAura == Keys.Material.EnableAura.ENABLE,
                    key.auraColor,
                    key.auraRimColor,
                    At(key.auraOutLineWidth),
                    At(key.auraOutLineZ),
                    At(key.auraNoiseScale),
                    At(key.auraNoiseOpacity),
                    At(key.auraSpeedX),
                    At(key.auraSpeedY),
                    At(key.auraBrightness),
                    At(key.auraRimEdge),
                    At(key.auraRimPower),
                    At(key.auraThreshold)
                );
                break;
        }
    }

    /// <summary>From behind the body at 0 degrees.</summary>
    public void SetWind(float degree, float power)
    {
        // In the body's own axes 0 degrees gives (0, 0, -1) and 90 degrees gives (-1, 0, 0).
        // Facing is applied once, here, so a body that turns later needs a new call.
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degree));
        Model.wind.Set(new(SWindSetting.WindType.Linear, power, Vector3.Transform(new(-sin, 0, -cos), Facing)));
    }

    public void StartGeneratingAfterImage(int limitCount, int frequencyFrame) =>
        Model.StartGeneratingAfterImage(limitCount, frequencyFrame);

    public void EndGeneratingAfterImage(bool destroyImmediately) => Model.EndGeneratingAfterImage(destroyImmediately);

    /// <summary>After the body has taken its pose for this frame.</summary>
    protected void KeepHeldNodes()
    {
        foreach (var (_, held) in heldNodes)
            (held.Node.Position, held.Node.Rotation) = (held.Position, held.Rotation);
    }

    /// <summary>
    /// A curve without keys counts as 0, so an offset left empty in a material key adds nothing.
    /// </summary>
    protected static float Value(Curve curve, float progress) => curve.Keys.Count == 0 ? 0 : curve.Evaluate(progress);
}
