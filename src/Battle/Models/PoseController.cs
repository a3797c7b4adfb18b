using Vortan.Engine;
using Vortan.Engine.Animation;

namespace Vortan.Battle.Models;

/// <summary>Holds a figure in one moment of a movement, or lets it play the movement once and stay in its last pose.</summary>
public sealed class PoseController : Component
{
    private const string Pose = "Pose";

    private const float ComesIn = .2f;

    private Animator animator = null!;
    private Clip? shown;
    private float timer;

    public required SceneObject chara { get; init; }
    public Clip? clip { get; set; }

    /// <summary>Ends by itself with the clip.</summary>
    public bool isPlay { get; set; }

    /// <summary>The moment that is held or reached, 0 to 1.</summary>
    public float animTime { get; set; }

    protected override void OnStart() => animator = chara.GetOrAdd<Animator>();

    protected override void OnUpdate()
    {
        if (clip is not { Duration: > 0 } movement)
            return;
        if (shown != movement)
        {
            animator.AddState(Pose, shown = movement);
            animator.CrossFade(Pose, ComesIn, startSeconds: MathF.Max(0, animTime * movement.Duration - (isPlay ? 0 : ComesIn)));
            timer = 0;
        }
        timer += World.Clock.Delta;
        if (isPlay)
        {
            animTime = MathF.Min(1, animTime + World.Clock.Delta / movement.Duration);
            isPlay = animTime < 1;
        }
        else if (timer >= ComesIn && animTime < 1)
            animator.Play(Pose, normalizedTime: animTime);
    }

    protected override void OnDisable() => shown = null;
}
