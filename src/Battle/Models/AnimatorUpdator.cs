using Vortan.Battle.Formulas;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>Tells the animators of a worn part how its fighter moves and how the wind blows. They start again when the part is shown.</summary>
/// <param name="t">The fighter's own place.</param>
public sealed class AnimatorUpdator(Transform t, IReadOnlyList<Animator> animators) : Component
{
    private Vector3 prevPosition,
        prevMovement,
        currentPose;

    /// <summary>Where the wind pushes to, in the fighter's own directions.</summary>
    private Vector3 windEffect;

    public void ReceiveWindEffect(Vector3 wind) => windEffect = -Local(wind);

    protected override void OnEnable()
    {
        foreach (var animator in animators)
        {
            animator.Enabled = true;
            if (animator.StateName() is { } state)
                animator.Play(state);
        }
    }

    protected override void OnDisable()
    {
        foreach (var animator in animators)
            animator.Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        const float Push = 5;
        var before = currentPose.Length();
        var movement = t.Position - prevPosition;
        currentPose += movement - prevMovement;
        if (movement == default)
            currentPose /= 2;
        (prevPosition, prevMovement) = (t.Position, movement);
        var way = currentPose.Length() > 1e-5f ? Vector3.Normalize(Local(currentPose)) : default;
        var push = way * (before * Push) + windEffect;
        foreach (var animator in animators)
        {
            animator.SetFloat(WalkClip.Direction, DetMath.Atan2(push.Z, push.X) / MathF.Tau + .5f);
            animator.SetFloat(WalkClip.Speed, push.Length());
        }
    }

    private Vector3 Local(Vector3 way) => Vector3.Transform(way, Quaternion.Conjugate(t.Rotation));
}

/// <summary>Turns the one bone that a worn thing has for itself: faster in a run and in the wind, and not at all at rest.</summary>
public sealed class WheelClip(FigureModel thing) : Clip
{
    /// <summary>The bone's name. Its axis leads to the front.</summary>
    public const string Bone = "x_Wheel";

    /// <summary>Longer than any session.</summary>
    public override float Duration => 1e6f;

    /// <summary>Gives a worn thing the bone that its wearer lacks; without one in its skeleton nothing changes.</summary>
    public static void PutOn(FigureModel thing, SceneObject part, SceneObject body)
    {
        if (thing.Skeleton.IndexOf(Bone) < 0)
            return;
        _ = new SceneObject(Bone, part);
        part.Get<SkinnedMeshRenderer>()!.Bones = thing.FindBones(body);
        part.Add(new Animator()).AddState(Bone, new WheelClip(thing)).Play(Bone);
    }

    public override IBoundClip Bind(SceneObject root) => new Bound(thing.Skeleton, root);

    private sealed class Bound : IBoundClip
    {
        /// <summary>Radians a second in a storm, the push that brings half of that, and how soon the wheel follows it.</summary>
        private const float Fastest = 14,
            Half = .2f,
            Follows = 3;

        private readonly SkinnedMeshRenderer surface;
        private readonly Animator animator;
        private readonly Matrix4x4 place;
        private readonly int wheel,
            carrier;
        private float last,
            pace,
            turn;

        public Bound(Skeleton skeleton, SceneObject root)
        {
            (surface, animator, wheel) = (root.Get<SkinnedMeshRenderer>()!, root.Get<Animator>()!, skeleton.IndexOf(Bone));
            carrier = skeleton.Parents[wheel];
            Matrix4x4.Invert(skeleton.Bind[carrier], out var fromCarrier);
            place = skeleton.Bind[wheel] * fromCarrier;
        }

        public void Apply(float time, float weight)
        {
            var passed = Math.Max(0, time - last);
            last = time;
            var push = animator.GetFloat(WalkClip.Speed);
            pace += (Fastest * push / (push + Half) - pace) * Math.Min(1, Follows * passed);
            turn = (turn + pace * passed) % MathF.Tau;
            surface.Bones[wheel].SetWorldMatrix(Matrix4x4.CreateRotationZ(turn) * place * surface.Bones[carrier].WorldMatrix);
        }
    }
}
