namespace Vortan.Engine.Animation;

/// <summary>A change over time that an <see cref="Animator"/> can play, bound to the object tree that it moves.</summary>
public abstract class Clip
{
    public abstract float Duration { get; }
    public bool Loops { get; init; }

    /// <summary>Seconds at which further rounds of a loop begin: what is before comes only once.</summary>
    public float LoopsFrom { get; init; }

    /// <summary>Seconds of each further round.</summary>
    public float Round => Duration - LoopsFrom;
    public IReadOnlyList<ClipEvent> Events { get; init; } = [];

    public abstract IBoundClip Bind(SceneObject root);
}

/// <summary>Raised by the animator when play passes its time.</summary>
public sealed record ClipEvent(float Time, string Name, object? Argument = null);

public interface IBoundClip
{
    /// <summary>Moves from the present values towards those of this time, by the weight 0..1.</summary>
    void Apply(float time, float weight);
}

/// <summary>A movement of a skeleton, sampled densely: frames of one rotation per bone and one place of the hips.</summary>
public sealed class MotionClip(string name, string[] bones, Quaternion[] rotations, Vector3[] hips, float rate = 30) : Clip
{
    /// <summary>Name of the clip event when a foot comes down.</summary>
    public const string FootEvent = "Foot";

    /// <summary>Names of the events when a fighter begins to see stars, and when they give up with a white flag.</summary>
    public const string StarsEvent = "Stars",
        FlagEvent = "Flag";

    public string Name { get; } = name;
    public IReadOnlyList<string> Bones { get; } = bones;
    public int Frames { get; } = hips.Length;
    public float Rate { get; } = rate;
    public override float Duration => Math.Max(1, Frames - (Loops ? 0 : 1)) / Rate;

    public override IBoundClip Bind(SceneObject root) => new Bound(this, [.. bones.Select(b => root.FindDeep(b)?.Transform)]);

    /// <summary>The same movement for a body of another size.</summary>
    public MotionClip For(string name, float size) =>
        new(name, bones, rotations, [.. hips.Select(place => place * size)], Rate)
        {
            Loops = Loops,
            LoopsFrom = LoopsFrom,
            Events = Events,
        };

    public int IndexOf(string bone) => Array.IndexOf(bones, bone);

    public Quaternion Rotation(int frame, int bone) => rotations[frame * bones.Length + bone];

    public Vector3 Hips(int frame) => hips[frame];

    /// <summary>The first bone of the list carries the hips' place.</summary>
    private sealed class Bound(MotionClip clip, Transform?[] targets) : IBoundClip
    {
        public void Apply(float time, float weight)
        {
            var at = Math.Clamp(time * clip.Rate, 0, clip.Loops ? clip.Frames : clip.Frames - 1);
            var (from, part) = ((int)at, at - (int)at);
            var again = clip.Loops ? (int)(clip.LoopsFrom * clip.Rate) : clip.Frames - 1;
            var to = from + 1 < clip.Frames ? from + 1 : again;
            from = from < clip.Frames ? from : again;
            for (var i = 0; i < targets.Length; i++)
            {
                if (targets[i] is not { } bone)
                    continue;
                var rotation = Quaternion.Slerp(clip.Rotation(from, i), clip.Rotation(to, i), part);
                bone.LocalRotation = weight >= 1 ? rotation : Quaternion.Slerp(bone.LocalRotation, rotation, weight);
            }
            if (targets[0] is { } pelvis)
                pelvis.LocalPosition = Vector3.Lerp(
                    pelvis.LocalPosition,
                    Vector3.Lerp(clip.Hips(from), clip.Hips(to), part),
                    Math.Min(1, weight)
                );
        }
    }
}
