/*
 * Starts, adjusts and stops the effects of one body's actions, each found again by its key.
 * Generate places an effect and adds it to the list; Scale, SetMaterial and Stop then act on all
 * entries with an equal key. LateUpdate has to run after the body's pose is set, because some
 * effects copy the rotation of a joint that does not carry them.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Models;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Battle;

/// <summary>The effects that the actions of one body have put into the air.</summary>
internal sealed class ShownEffects(BattleEffects effects, TeamManager? owner)
{
    private readonly record struct Shown(Keys.Effect Key, SceneObject Instance, Transform? TurnsWith)
    {
        public void Turn()
        {
            if (TurnsWith != null && Instance.Exists())
                Instance.Transform.Rotation = TurnsWith.Rotation * TurnOf(Key);
        }
    }

    /// <summary>
    /// Entries leave only through Stop. An effect can be gone before that, which is why the other
    /// methods ask Exists first.
    /// </summary>
    private readonly List<Shown> all = [];
    private readonly Dictionary<SceneObject, SurfaceMaterial[]> surfaces = [];

    /// <param name="model">Whose joints the key names.</param>
    /// <param name="facing">The rotation of that body.</param>
    public void Generate(
        Keys.Effect key,
        float startingSeconds,
        Color color,
        CharacterModelManager model,
        Quaternion facing,
        Transform? camera = null
    )
    {
        var launcher = model.GetNodeTransform(key.launcherNode.nodeId);
        var parent = model.GetNodeTransform(key.positionParentNode.nodeId);
        var turnsWith = model.GetNodeTransform(key.rotationParentNode.nodeId);
        // The camera then both carries and turns the effect, so no separate joint is needed for
        // the rotation.
        if (key.attachToCamera && camera != null)
            (launcher, parent, turnsWith) = (camera, camera, null);
        if (
            effects.Play(
                key.template.reference!,
                color,
                launcher?.Position ?? default,
                launcher?.Rotation ?? Quaternion.Identity,
                parent?.Owner,
                owner
            )
            is not { } instance
        )
            return;
        // With a parent the offset is local and turns with it. Without one it has to be turned by
        // the body: facing 90 degrees about Y, an offset of (0, 0, 1) becomes (1, 0, 0).
        instance.Transform.LocalPosition += parent == null ? Vector3.Transform(key.offsetPosition, facing) : key.offsetPosition;
        instance.Transform.LocalRotation *= TurnOf(key);
        // If the same joint carries and turns the effect, the parent already does the turning, and
        // null keeps Turn from setting it again.
        var shown = new Shown(key, instance, turnsWith == parent ? null : turnsWith);
        // Turned now, before any time is skipped, and not only at the next LateUpdate.
        shown.Turn();
        if (startingSeconds > BattleEffects.Noticeable)
            BattleEffects.Skip(instance, startingSeconds);
        all.Add(shown);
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
            // The materials are wrapped at the first call and kept for the instance, so that Stop
            // can restore the light of the same wrappers.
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
        // Runs backwards, because RemoveAt moves later entries down and a forward loop would pass
        // over one.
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

    /// <summary>After the body has taken its pose for this frame.</summary>
    public void LateUpdate()
    {
        foreach (var effect in all)
            effect.Turn();
    }

    private static Quaternion TurnOf(Keys.Effect key) => Turn.Degrees(key.offsetRotation.X, key.offsetRotation.Y, key.offsetRotation.Z);
}
