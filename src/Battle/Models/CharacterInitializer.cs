/*
 * One-time changes to a newly built model, chosen by a type tag in JSON.
 * CharacterModelManager.Initialize runs a form's initializers after building all its parts, first
 * on the fighter's own object and then on the root of each further body. Nodes are looked up
 * through Find, and a path that leads nowhere changes nothing. Some records write to the node at
 * once; others add a component that does its work later.
 */
using System.Text.Json.Serialization;
using Vortan.Battle.Actors;
using Vortan.Engine;

namespace Vortan.Battle.Models;

/// <summary>Something that is special about one fighter's model, done once when it has been built.</summary>
[
    JsonDerivedType(typeof(SetNodeAppearanceEffectByNodePath), "appearance"),
    JsonDerivedType(typeof(SetNodeInitialActivityByNodePath), "activity")
]
[JsonDerivedType(typeof(SetAnimatorLayerWeight), "weight"), JsonDerivedType(typeof(KeepNodeUpright), "upright")]
[JsonDerivedType(typeof(SetNodeInitialPose), "pose"), JsonDerivedType(typeof(SetNodeInitialPoseByNodePath), "poseAt")]
public abstract record CharacterInitializer
{
    /// <summary>
    /// May run several times for one form with different targets, so an implementation has to
    /// accept a target that lacks its node.
    /// </summary>
    public abstract void OnInvoke(SceneObject target);

    /// <summary>Below the object or below its first child: models stand one level down.</summary>
    internal static SceneObject? Find(SceneObject target, string path) =>
        path == "" ? target : target.Find(path) ?? (target.Children.Count > 0 ? target.Children[0].Find(path) : null);
}

/// <summary>The node is seen to come and to go, by an effect on another one.</summary>
public sealed record SetNodeAppearanceEffectByNodePath(
    string checkNodePath,
    string emmiterNodePath,
    string effectOnAppear,
    string effectOnDisappear
) : CharacterInitializer
{
    private SetNodeAppearanceEffectByNodePath()
        : this("", "", "", "") { }

    /// <summary>
    /// The generator goes on the watched node. If that is missing, the emitter is not looked up
    /// either; a missing emitter alone gives a null emitterNode.
    /// </summary>
    public override void OnInvoke(SceneObject target) =>
        Find(target, checkNodePath)
            ?.Add(
                new AppearanceEffectGenerator
                {
                    emitterNode = Find(target, emmiterNodePath)?.Transform,
                    effectOnAppear = effectOnAppear,
                    effectOnDisappear = effectOnDisappear,
                }
            );
}

public sealed record SetNodeInitialActivityByNodePath(string nodePath, bool activity) : CharacterInitializer
{
    private SetNodeInitialActivityByNodePath()
        : this("", false) { }

    public override void OnInvoke(SceneObject target)
    {
        // An empty path gives the target itself, so activity false would then make the whole
        // fighter inactive.
        if (Find(target, nodePath) is { } node)
            node.Active = activity;
    }
}

public sealed record SetNodeInitialPose(CharacterNode.Id targetNode, NodePose pose) : CharacterInitializer
{
    private SetNodeInitialPose()
        : this(CharacterNode.Id.None, default) { }

    /// <summary>
    /// None becomes a null transform, which ApplyTo passes over.
    /// </summary>
    public override void OnInvoke(SceneObject target) =>
        pose.ApplyTo(targetNode == CharacterNode.Id.None ? null : Find(target, CharacterNode.GetNodePath(targetNode))?.Transform);
}

public sealed record SetNodeInitialPoseByNodePath(string nodePath, NodePose pose) : CharacterInitializer
{
    private SetNodeInitialPoseByNodePath()
        : this("", default) { }

    public override void OnInvoke(SceneObject target) => pose.ApplyTo(Find(target, nodePath)?.Transform);
}

/// <summary>Below 1, the body follows its movements softly, like something stuffed.</summary>
public sealed record SetAnimatorLayerWeight(float weight) : CharacterInitializer
{
    private SetAnimatorLayerWeight()
        : this(1) { }

    /// <summary>
    /// The weight is set only when the added component starts. It needs an Animator on the same
    /// object and otherwise removes itself.
    /// </summary>
    public override void OnInvoke(SceneObject target) => target.Add(new AnimatorLayerWeightChanger { weight = weight });
}

/// <summary>Keeps a hanging thing upright while the fighter bends.</summary>
public sealed record KeepNodeUpright(string nodePath) : CharacterInitializer
{
    private KeepNodeUpright()
        : this("") { }

    public override void OnInvoke(SceneObject target) => Find(target, nodePath)?.Add(new ApplyCharaRootRotation());
}

/// <summary>A node's place against its parent.</summary>
public readonly record struct NodePose(Vector3 localPosition, Quaternion localRotation, Vector3 localScale)
{
    public static NodePose Of(Transform node) => new(node.LocalPosition, node.LocalRotation, node.LocalScale);

    /// <summary>
    /// Overwrites all three values, so a default pose would set the scale to 0 and not leave it
    /// alone.
    /// </summary>
    public void ApplyTo(Transform? node)
    {
        if (node != null)
            (node.LocalPosition, node.LocalRotation, node.LocalScale) = (localPosition, localRotation, localScale);
    }
}
