/*
 * Holds the curves that shape movements, as fields for code and by name for scripts. Most of the
 * named ones come from a single "in" curve each, from which Names derives the "out" and "in-out"
 * forms. Out does the mirroring, for the fields as well.
 */
namespace Vortan.Engine.Animation;

/// <summary>Maps played time to progress, both from 0 to 1.</summary>
public delegate float Ease(float t);

public static class Eases
{
    public static readonly Ease Linear = t => t;
    public static readonly Ease InCubic = t => t * t * t;
    public static readonly Ease OutCubic = Out(InCubic);
    public static readonly Ease InOutSine = t => .5f - MathF.Cos(t * MathF.PI) / 2;

    /// <summary>Runs a little over its aim and comes back.</summary>
    public static readonly Ease OutBack = Out(t => t * t * (2.2f * t - 1.2f));

    /// <summary>
    /// Static fields are set in the order they are written. Names reads Linear and InCubic, so this
    /// must stay below them, or it would store nulls.
    /// </summary>
    private static readonly Dictionary<string, Ease> named = Names();

    /// <summary>By the names that scripts use, such as "easeInOutQuad" or "linear". Null for others.</summary>
    public static Ease? Named(string name) => named.GetValueOrDefault(name);

    private static Dictionary<string, Ease> Names()
    {
        var all = new Dictionary<string, Ease>(StringComparer.OrdinalIgnoreCase)
        {
            ["linear"] = Linear,
            ["spring"] = t =>
                1 + (MathF.Sin(t * MathF.PI * (.2f + 2.5f * t * t * t)) * MathF.Pow(1 - t, 2.2f) + t - 1) * (1 + 1.2f * (1 - t)),
            // Shakes around its start and ends there.
            ["punch"] = t => t is <= 0 or >= 1 ? 0 : MathF.Pow(2, -10 * t) * MathF.Sin(t * MathF.Tau / .3f),
        };
        // Each entry must be an "in" curve. Bounce is written as an "out" curve, so it is mirrored
        // here, and mirroring it again below gives back its own shape.
        foreach (
            var (name, ease) in new (string, Ease)[]
            {
                ("Quad", t => t * t),
                ("Cubic", InCubic),
                ("Quart", t => t * t * t * t),
                ("Quint", t => t * t * t * t * t),
                ("Sine", t => 1 - MathF.Cos(t * MathF.PI / 2)),
                ("Expo", t => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1))),
                ("Circ", t => 1 - MathF.Sqrt(Math.Max(0, 1 - t * t))),
                ("Back", t => t * t * (2.70158f * t - 1.70158f)),
                ("Elastic", t => t is <= 0 or >= 1 ? t : -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / .3f)),
                ("Bounce", Out(Bounce)),
            }
        )
        {
            all["easeIn" + name] = ease;
            all["easeOut" + name] = Out(ease);
            // The curve at half size, then its mirror image: Quad gives .125 at .25 and .875 at
            // .75.
            all["easeInOut" + name] = t => t < .5f ? ease(2 * t) / 2 : 1 - ease(2 - 2 * t) / 2;
        }
        return all;
    }

    private static Ease Out(Ease ease) => t => 1 - ease(1 - t);

    /// <summary>Falls on its aim and jumps ever lower.</summary>
    private static float Bounce(float t)
    {
        // Strength is 2.75 squared, so the first fall reaches exactly 1 at Part. The later arcs
        // also meet 1 at their borders: half a Part from the middle adds .25 to .75.
        const float Strength = 7.5625f,
            Part = 1 / 2.75f;
        // The assignment on the left is evaluated first, so the second factor is the shifted t as
        // well and the product is a square.
        return t switch
        {
            < Part => Strength * t * t,
            < 2 * Part => Strength * (t -= 1.5f * Part) * t + .75f,
            < 2.5f * Part => Strength * (t -= 2.25f * Part) * t + .9375f,
            _ => Strength * (t -= 2.625f * Part) * t + .984375f,
        };
    }
}
