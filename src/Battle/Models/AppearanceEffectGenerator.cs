using Vortan.Engine;

namespace Vortan.Battle.Models;

/// <summary>Whatever is shown and hidden by its size comes and goes with an effect.</summary>
public sealed class AppearanceEffectGenerator : Component
{
    private Vector3 scaleCache;

    /// <summary>Carries the effects; the node itself when null.</summary>
    public Transform? emitterNode { get; init; }
    public required string effectOnAppear { get; init; }
    public required string effectOnDisappear { get; init; }

    protected override void OnLateUpdate()
    {
        var scale = Transform.LocalScale;
        if (scale == scaleCache)
            return;
        scaleCache = scale;
        // The same node of another body, which isn't seen now, changes without an effect.
        if (Owner.GetInParents<CharacterModelManager>() is { } model && model.IsWorn(Owner))
            model.PlayEffect?.Invoke(scale == Vector3.Zero ? effectOnDisappear : effectOnAppear, Transform, emitterNode ?? Transform);
    }
}
