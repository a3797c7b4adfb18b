using System.Collections;
using System.Text.Json.Serialization;
using Vortan.Battle.Actors;
using Vortan.Engine;
using Vortan.Engine.Animation;

namespace Vortan.Battle.Models;

/// <summary>How an accessory behaves in a fight.</summary>
public sealed record AccesoryFunction
{
    public enum InitialProcess
    {
        None = -1,
        Activate,
        Inactivate,
    }

    public enum Trigger
    {
        ReceiveDamage,
        Kelvo = 100,
    }

    public enum PreProcess
    {
        None = -1,
        DetachFromParent,
    }

    public InitialProcess initialProcess { get; init; }
    public Trigger trigger { get; init; }
    public float delayTimeSeconds { get; init; }
    public PreProcess preProcess { get; init; } = PreProcess.DetachFromParent;
    public bool onceOnly { get; init; } = true;

    /// <summary>What plays in place of the hat itself, which then stays on. Empty for a hat.</summary>
    public string thing { get; init; } = "";

    /// <summary>How it flies when it comes off.</summary>
    public TumbleMotion play { get; init; } = new();
}

/// <summary>An accessory with a movement of its own: shown while it plays and gone afterwards. A hat that is knocked off is one.</summary>
public sealed class FunctionableAccesory(AccesoryFunction function) : Component
{
    private const string PlayState = "Play";

    private Animator anim = null!;
    private Routine? playbackCoroutine;
    private int playCounter;

    public bool isPlayed => playCounter > 0;
    public bool isPlaying => playbackCoroutine != null;

    /// <summary>The battle's time: a hat goes on flying while an action holds its fighter, and stops with the battle. The world's when null.</summary>
    public Func<float>? DeltaTime { get; init; }

    /// <summary>The accessory of the fighter's other forms goes the same way.</summary>
    public event Action<FunctionableAccesory>? onPlay;

    public void OnReceiveDamage(HitResult.Type hitResult)
    {
        if (!isPlaying && hitResult == HitResult.Type.Hit && function.trigger == AccesoryFunction.Trigger.ReceiveDamage)
            Play();
    }

    public void Play()
    {
        if (isPlaying || (function.onceOnly && isPlayed))
            return;
        // Another form is seen instead: it only has to be gone when this one comes.
        if (Owner.GetInParents<CharacterModelManager>() is not { Owner.ActiveInHierarchy: true })
        {
            FinishAnimation();
            return;
        }
        Owner.Active = true;
        playbackCoroutine = Run(Playback());
        onPlay?.Invoke(this);
    }

    protected override void OnCreate()
    {
        anim = Owner.Add(new Animator { Speed = 0 });
        anim.AddState(PlayState, function.play.ToClip());
        if (function.initialProcess == AccesoryFunction.InitialProcess.Inactivate)
            anim.Play(PlayState);
        if (function.initialProcess != AccesoryFunction.InitialProcess.None)
            Owner.Active = function.initialProcess == AccesoryFunction.InitialProcess.Activate;
    }

    private float Delta => DeltaTime?.Invoke() ?? World.Clock.Delta;

    private IEnumerator Playback()
    {
        for (var waited = 0f; waited < function.delayTimeSeconds; waited += Delta)
            yield return null;
        // It stays in the ring, which is cleared with all that is in it.
        if (function.preProcess == AccesoryFunction.PreProcess.DetachFromParent)
            Owner.SetParent(Owner.GetInParents<CharacterModelManager>()!.Owner.Parent, keepWorld: true);
        for (var time = 0f; time < function.play.seconds; time += Delta)
        {
            // Held by the fight's clock, and not by its own.
            anim.Play(PlayState, normalizedTime: time / function.play.seconds);
            yield return null;
        }
        FinishAnimation();
    }

    private void FinishAnimation()
    {
        Owner.Active = false;
        anim.StopState();
        playbackCoroutine = null;
        playCounter++;
    }
}

/// <summary>Something light is thrown into the air, turns over a few times and stays on the ground.</summary>
[JsonDerivedType(typeof(SwarmMotion), "swarm")]
public record TumbleMotion
{
    private const float Gravity = 7;

    /// <summary>Metres per second, relative to how the hat was worn. It flies to the side, because the fighter falls backwards.</summary>
    public Vector3 speed { get; init; } = new(1.5f, 2.6f, -.5f);
    public int turns { get; init; } = 2;

    /// <summary>How high its own middle lies above the place where it is fastened.</summary>
    public float height { get; init; } = .2f;
    public float seconds { get; init; } = 2.6f;

    internal virtual Clip ToClip() => new TumbleClip(this);

    private sealed class TumbleClip(TumbleMotion motion) : Clip
    {
        public override float Duration => motion.seconds;

        public override IBoundClip Bind(SceneObject root) => new Bound(motion, root.Transform);
    }

    private sealed class Bound(TumbleMotion motion, Transform thing) : IBoundClip
    {
        private Vector3 start,
            speed;
        private Quaternion turn;
        private float fall;

        public void Apply(float time, float weight)
        {
            if (time == 0)
                Begin();
            var flown = Math.Min(time, fall);
            var share = flown / fall;
            var middle = start + speed * flown - Vector3.UnitY * (Gravity / 2 * flown * flown);
            // Flat on the ground at the end, whichever way it was worn.
            var rest = Quaternion.Slerp(turn, Turn.Towards(Vector3.Transform(Vector3.UnitZ, turn) with { Y = 0 }), share);
            thing.Rotation = rest * Turn.Degrees(-360 * motion.turns * (1 - (1 - share) * (1 - share)), 0, 0);
            thing.Position = middle - Vector3.Transform(new Vector3(0, motion.height, 0), thing.Rotation);
        }

        private void Begin()
        {
            (turn, start) = (thing.Rotation, thing.TransformPoint(new Vector3(0, motion.height, 0)));
            speed = Vector3.Transform(motion.speed, turn);
            fall = (speed.Y + MathF.Sqrt(Math.Max(0, speed.Y * speed.Y + 2 * Gravity * start.Y))) / Gravity;
        }
    }
}

/// <summary>Something alive startles out of what it hangs on, circles once or more, and is gone: it never leads before the face.</summary>
public sealed record SwarmMotion : TumbleMotion
{
    /// <summary>Factor on its model while all of it is seen.</summary>
    public float size { get; init; } = 1;

    internal override Clip ToClip() => new SwarmClip(this);

    private sealed class SwarmClip(SwarmMotion motion) : Clip
    {
        public override float Duration => motion.seconds;

        public override IBoundClip Bind(SceneObject root) => new Bound(motion, root.Transform);
    }

    private sealed class Bound(SwarmMotion motion, Transform thing) : IBoundClip
    {
        private const float Appears = .2f,
            Leaves = .6f;

        private Vector3 start,
            speed;

        public void Apply(float time, float weight)
        {
            var carrier = thing.Owner.Parent!.Transform;
            if (time == 0)
            {
                start = carrier.TransformPoint(new Vector3(0, motion.height, 0));
                speed = Vector3.Transform(motion.speed, Turn.Towards(carrier.Forward with { Y = 0 }));
            }
            var share = time / motion.seconds;
            var whole = Math.Min(1, share / Appears) * Math.Min(1, (1 - share) / (1 - Leaves));
            thing.Position = start + speed * time;
            thing.Rotation = Turn.Degrees(0, 360 * motion.turns * share, 0);
            thing.LocalScale = new(Math.Max(.001f, motion.size * whole));
        }
    }
}
