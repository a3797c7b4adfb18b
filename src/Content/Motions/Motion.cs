using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Motions;

/// <summary>How a movement reaches its key: softly, thrown so that it arrives within three or four frames and then holds, or ever faster like a fall.</summary>
public enum Ease
{
    Sine,
    Strike,
    Linear,
    Fall,
}

public readonly record struct Key(float Time, Pose Pose, Ease Ease);

/// <summary>Key poses in time. The ease of a key rules the way into it.</summary>
public sealed record Motion(string Name, Key[] Keys, bool Loops = false)
{
    /// <summary>Seconds. Blows that are held for longer are those of great arts.</summary>
    private const float LongBlow = .65f;

    /// <summary>Added at every moment: breathing, trembling.</summary>
    public Func<Pose, float, Pose>? Alive { get; init; }

    /// <summary>Seconds at which further rounds of a loop begin.</summary>
    public float LoopsFrom { get; init; }

    /// <summary>The event with which a loop begins: an effect that appears around the fighter and stays.</summary>
    public string? Sign { get; init; }

    public float Length => Keys[^1].Time;

    /// <summary>Moments at which a blow arrives: where hits, sounds and sparks belong.</summary>
    public IEnumerable<float> Blows => Keys.Where(k => k.Ease == Ease.Strike).Select(k => k.Time);

    /// <summary>Each step names the seconds that the way to its pose takes.</summary>
    public static Motion Of(string name, Pose start, params (float Seconds, Pose Pose, Ease Ease)[] steps)
    {
        var keys = new List<Key> { new(0, start, Ease.Sine) };
        foreach (var (seconds, pose, ease) in steps)
            keys.Add(new(keys[^1].Time + seconds, pose, ease));
        return new Motion(name, [.. keys]);
    }

    public static float Eased(float t, Ease ease) =>
        ease switch
        {
            Ease.Strike => 1 - MathF.Pow(1 - t, 3),
            Ease.Linear => t,
            Ease.Fall => t * t,
            _ => .5f - .5f * MathF.Cos(t * Pi),
        };

    public Pose At(float time)
    {
        var now = Loops && time >= Length && Length > 0 ? LoopsFrom + (time - LoopsFrom) % (Length - LoopsFrom) : time;
        var next = 1;
        while (next < Keys.Length - 1 && now > Keys[next].Time)
            next++;
        var (start, end) = (Keys[next - 1], Keys[next]);
        var t = Math.Clamp((now - start.Time) / (end.Time - start.Time), 0, 1);
        var pose =
            ReferenceEquals(start.Pose, end.Pose) && next > 1
                ? Held(Keys[next - 2].Pose, start, t, end.Time - start.Time)
                : Pose.Blend(start.Pose, end.Pose, Eased(t, end.Ease), steps: end.Ease != Ease.Linear);
        return Alive?.Invoke(pose, time) ?? pose;
    }

    /// <summary>Held poses still move: the weight continues a little in the direction in which it came, and back. The feet stand.</summary>
    private static Pose Held(Pose before, in Key key, float t, float seconds)
    {
        var beyond = key.Ease == Ease.Strike ? .09f : .03f;
        return Pose.Blend(before, key.Pose, 1 + beyond * MathF.Sin(MathF.Pow(t, .55f) * Pi), steps: false) with
        {
            LeftLeg = key.Pose.LeftLeg,
            RightLeg = key.Pose.RightLeg,
            Expression = key.Ease == Ease.Strike && seconds > LongBlow ? AfterBlow(key.Pose.Expression, t) : key.Pose.Expression,
        };
    }

    /// <summary>A shout lasts less than a second: effort follows, and then relief.</summary>
    private static Expression AfterBlow(Expression face, float t) =>
        face is not (Expression.Shout or Expression.Fierce) || t < .42f ? face
        : t < .78f ? Expression.Grit
        : Expression.Triumph;
}
