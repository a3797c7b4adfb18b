using Vortan.Engine;
using Vortan.Engine.Animation;

namespace Vortan.Battle.Models;

// Small helpers that sit on models and effects.

/// <summary>All layers of the animator beside it get one weight.</summary>
public sealed class AnimatorLayerWeightChanger : Component
{
    public float weight { get; init; } = .5f;

    protected override void OnStart()
    {
        if (Get<Animator>() is not { } animator)
        {
            Destroy();
            return;
        }
        for (var i = 0; i < animator.LayerCount; i++)
            animator.SetLayerWeight(i, weight);
    }
}

/// <summary>A clip's event lets an animator run once more and stops it the next time.</summary>
public sealed class AnimatorSetEnabled : Component
{
    private bool initFlag;

    public Animator? iconAnimators { get; init; }

    public void AnimatorIsEnabled()
    {
        if (initFlag)
            iconAnimators?.Enabled = false;
        initFlag = true;
    }
}

/// <summary>Stays upright while the joint that carries it leans: it turns only with the whole fighter.</summary>
public sealed class ApplyCharaRootRotation : Component
{
    private Transform? charaRootTransform;

    protected override void OnStart()
    {
        charaRootTransform = Owner.GetInParents<CharacterModelManager>()?.Transform;
        if (charaRootTransform == null)
            Destroy();
    }

    protected override void OnLateUpdate()
    {
        if (charaRootTransform != null)
            Transform.Rotation = charaRootTransform.Rotation;
    }
}
