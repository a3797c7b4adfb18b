using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <summary>Hair and ribbons: where they would hang and fly if nothing was in their way.</summary>
internal sealed class Strands(HangingChain[] chains, Skeleton skeleton)
{
    /// <summary>From this wind on hair and ribbons fly as they were cut. In less of it they hang, and how far they then stand off.</summary>
    private const float Airy = 2,
        StandOff = .25f;

    /// <summary>Winds between these turn ribbons from their own way to that of the wind.</summary>
    private const float Breeze = 4,
        Storm = 24;

    /// <summary>Metres behind its bone at which a ribbon is tied.</summary>
    private const float Behind = .02f;

    /// <summary>Metres from the spine to the edge of the back.</summary>
    private const float HalfBack = .13f;

    private readonly bool[] areBehind = [.. chains.Select(c => c.IsRibbon && c.Rest[0].Z < skeleton.Bind[c.Parent].Translation.Z - Behind)],
        areFlags = [.. chains.Select(c => c.IsRibbon && MathF.Abs(c.Rest[0].X - skeleton.Bind[c.Parent].Translation.X) > HalfBack)];

    /// <summary>Tied at its wearer's back.</summary>
    public bool IsBehind(int index) => areBehind[index];

    /// <param name="at">As it was cut.</param>
    /// <param name="lee">Where it flies, whatever its own way is. Shorter than 1, it turns it only so far.</param>
    public void Hang(int index, Vector3[] at, in Matrix4x4 parent, Vector3 wind, Vector3 lee)
    {
        var chain = chains[index];
        if (!chain.IsHair && !chain.IsRibbon)
            return;
        var calm = 1 - Math.Clamp(wind.Length() / Airy, 0, 1);
        if (chain.IsHair)
            Grow(at, parent, 1 - chain.Stiffness);
        else
            Fly(at, parent, wind);
        // Ribbons lie flat on their wearer's back.
        if (calm > 0 && chain.IsRibbon && !areFlags[index])
            TurnTo(at, Vector3.TransformNormal(-Vector3.UnitZ, parent), calm);
        if (calm > 0)
            Droop(at, calm * (1 - chain.Stiffness));
        if (lee != default && !areFlags[index])
            TurnTo(at, lee, Slant(at) * MathF.Min(1, lee.Length()));
        if (areBehind[index])
            LieOnBack(at, parent);
    }

    /// <summary>
    /// Hair grows with the head and hangs down from there, however that is turned: the softer it is, and the nearer to its end.
    /// </summary>
    private static void Grow(Vector3[] at, in Matrix4x4 parent, float softness)
    {
        var (upright, last) = (Stance.Upright(parent), at[0]);
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            last = at[i];
            var share = softness * i / (at.Length - 1);
            at[i] = at[i - 1] + Vector3.Transform(link, Quaternion.Slerp(Quaternion.Identity, upright, share));
        }
    }

    /// <summary>Ribbons turn with the body, but don't tip over when it bends. A strong wind takes them to its own side.</summary>
    private static void Fly(Vector3[] at, in Matrix4x4 parent, Vector3 wind)
    {
        Turn(at, Stance.Upright(parent));
        var share = Math.Clamp((wind.Length() - Breeze) / (Storm - Breeze), 0, 1);
        if (share > 0)
            TurnTo(at, wind, share);
    }

    /// <summary>What flew in the wind falls down from where it is tied.</summary>
    private static void Droop(Vector3[] at, float share)
    {
        var aside = (at[^1] - at[0]) with { Y = 0 };
        var down = Vector3.Normalize(aside * (StandOff / MathF.Max(aside.Length(), 1e-5f)) - Vector3.UnitY);
        var last = at[0];
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            var length = link.Length();
            last = at[i];
            // The first link leaves its knot as it did.
            at[i] = at[i - 1] + Vector3.Normalize(Vector3.Lerp(link / length, down, i == 1 ? share / 2 : share)) * length;
        }
    }

    /// <summary>What is tied at the back stays behind the body. Straight down from a bent neck, it would fall through the chest.</summary>
    private static void LieOnBack(Vector3[] at, in Matrix4x4 parent)
    {
        var (back, most, last) = (BackOf(parent), MostForwards(parent), at[0]);
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            var length = link.Length();
            last = at[i];
            var way = link / length;
            at[i] = at[i - 1] + (IsOverBack(at[i - 1], parent) ? Backwards(way, back, most) : way) * length;
        }
    }

    /// <summary>Outside the flanks, it falls past the body.</summary>
    public static bool IsOverBack(Vector3 at, in Matrix4x4 parent) =>
        MathF.Abs(Vector3.Dot(at - parent.Translation, Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitX, parent)))) < HalfBack;

    public static Vector3 BackOf(in Matrix4x4 parent) => Vector3.Normalize(Vector3.TransformNormal(-Vector3.UnitZ, parent));

    /// <summary>Next to a lying body, it falls to the ground.</summary>
    public static float MostForwards(in Matrix4x4 parent) => Math.Clamp(2 * Stance.Lying(parent) - 1, 0, 1);

    /// <summary>The same way, no further to the front of the body than so.</summary>
    public static Vector3 Backwards(Vector3 way, Vector3 back, float most)
    {
        var forwards = -Vector3.Dot(way, back);
        if (forwards <= most)
            return way;
        // Also what points straight forwards has a way out.
        var aside = way + back * (forwards + .01f);
        return Vector3.Normalize(aside * (MathF.Sqrt(1 - most * most) / aside.Length()) - back * most);
    }

    private static void TurnTo(Vector3[] at, Vector3 wind, float share)
    {
        var way = at[^1] - at[0];
        var aside = MathF.Atan2(way.Z * wind.X - way.X * wind.Z, way.X * wind.X + way.Z * wind.Z);
        Turn(at, Quaternion.CreateFromAxisAngle(Vector3.UnitY, aside * share));
    }

    /// <summary>From 0 for what hangs straight down to 1 for what flies.</summary>
    private static float Slant(Vector3[] at)
    {
        var way = at[^1] - at[0];
        return new Vector2(way.X, way.Z).Length() / MathF.Max(way.Length(), 1e-5f);
    }

    public static void Turn(Vector3[] at, Quaternion turn)
    {
        for (var i = 1; i < at.Length; i++)
            at[i] = at[0] + Vector3.Transform(at[i] - at[0], turn);
    }
}
