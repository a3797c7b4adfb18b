/*
 * Starts, alters and stops the effects that action keys call for, and lists each one so that later
 * calls find it by its key. Generate must come first: Scale, SetMaterial and Stop do nothing for a
 * key that is not listed. An instance may be gone before Stop removes its entry, so Scale,
 * SetMaterial, HideFor and LateUpdate pass over those that no longer exist.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine.Drawing;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Battle;

/// <summary>The effects that the actions of one body have put into the air.</summary>
internal sealed class ShownEffects(BattleEffects effects, object owner)
{
    /// <summary>
    /// TurnsWith is null when the parent or the rotation at the start settles how the effect turns;
    /// LateUpdate then leaves it alone.
    /// </summary>
    private readonly record struct Shown(Keys.Effect Key, SceneObject Instance, Transform? TurnsWith);

    private readonly List<Shown> all = [];
    private readonly Dictionary<SceneObject, SurfaceMaterial[]> surfaces = [];
    private readonly Dictionary<KelvoScriptBase, Renderer[]> hidden = [];

    /// <param name="model">Whose joints the key names.</param>
    /// <param name="rotation">Of that body.</param>
    public void Generate(
        Keys.Effect key,
        float startingSeconds,
        Color color,
        CharacterModelManager model,
        Quaternion rotation,
        Transform? camera = null
    )
    {
        var launcher = model.GetNodeTransform(key.launcherNode.nodeId);
        var parent = model.GetNodeTransform(key.positionParentNode.nodeId);
        var turnsWith = model.GetNodeTransform(key.rotationParentNode.nodeId);
        // The camera takes the place of the joints; as the parent it already turns the effect, so
        // turnsWith is dropped.
        if (key.attachToCamera && camera != null)
            (launcher, parent, turnsWith, rotation) = (camera, camera, null, camera.Rotation);
        if (effects.Play(key.template.reference!, color, launcher?.Position ?? default, rotation, parent?.Owner, owner) is not { } shown)
            return;
        // Under a parent the offset counts in the parent's axes; without one it must first be
        // turned by the given rotation.
        shown.Transform.LocalPosition += parent == null ? Vector3.Transform(key.offsetPosition, rotation) : key.offsetPosition;
        shown.Transform.LocalRotation *= TurnOf(key);
        if (startingSeconds > BattleEffects.Noticeable)
            BattleEffects.Skip(shown, startingSeconds);
        all.Add(new(key, shown, turnsWith == parent || key.rotationParentNode.nodeId == CharacterNode.Id.Null ? null : turnsWith));
    }

    public void Scale(Keys.Effect key, Vector3 scale)
    {
        foreach (var effect in all)
            if (effect.Key == key && effect.Instance.Exists())
                effect.Instance.Transform.LocalScale = scale;
    }

    public void SetMaterial(Keys.Effect key, MaterialControlData control, float progress)
    {
        foreach (var effect in all)
        {
            if (effect.Key != key || !effect.Instance.Exists())
                continue;
            // Made at the first call for an instance and then reused, so that Stop restores the
            // light of the very same materials.
            if (!surfaces.TryGetValue(effect.Instance, out var materials))
                surfaces[effect.Instance] = materials = [
                    .. effect
                        .Instance.AllInChildren<Renderer>()
                        .SelectMany(static r => r.Materials)
                        .Select(static m => new SurfaceMaterial(m)),
                ];
            foreach (var material in materials)
                control.Apply(effect.Instance.World, material, progress);
        }
    }

    public void Stop(Keys.Effect key)
    {
        // Backwards, since RemoveAt moves later entries down and one key may have several.
        for (var i = all.Count - 1; i >= 0; i--)
        {
            if (all[i].Key != key)
                continue;
            if (surfaces.TryGetValue(all[i].Instance, out var materials))
                foreach (var material in materials)
                    material.RestoreLight();
            effects.Stop(all[i].Instance, key.stopImmediately);
            all.RemoveAt(i);
        }
    }

    public void HideFor(KelvoScriptBase command, bool isHidden)
    {
        // Undoes this command's earlier hiding first, so a repeated call with true gathers anew
        // and includes effects started since.
        if (hidden.Remove(command, out var before))
            foreach (var renderer in before)
                renderer.Enabled = true;
        if (!isHidden)
            return;
        // Only renderers still enabled are noted: one that was off already, perhaps through
        // another command, is not switched on when this command lets go.
        hidden[command] =
        [
            .. all.Where(static effect => effect.Instance.Exists())
                .SelectMany(static effect => effect.Instance.AllInChildren<Renderer>())
                .Where(static renderer => renderer.Enabled),
        ];
        foreach (var renderer in hidden[command])
            renderer.Enabled = false;
    }

    /// <summary>After the body has taken its pose for this frame.</summary>
    public void LateUpdate()
    {
        foreach (var effect in all)
            if (effect.TurnsWith is { } turn && effect.Instance.Exists())
                effect.Instance.Transform.Rotation = turn.Rotation * TurnOf(effect.Key);
    }

    private static Quaternion TurnOf(Keys.Effect key) => Turn.Degrees(key.offsetRotation.X, key.offsetRotation.Y, key.offsetRotation.Z);
}
