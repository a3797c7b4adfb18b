/*
 * Holds a cubic Bézier curve as an immutable value: sampling reads it, while stretching, blending
 * and reversing return a new one.
 */
namespace Vortan.Content.Fighters;

/// <summary>A cubic curve in a drawing.</summary>
internal readonly record struct Arc(Vector2 From, Vector2 First, Vector2 Second, Vector2 To)
{
    public Vector2 At(float t)
    {
        var rest = 1 - t;
        // The four weights add up to 1: at t = .5 they are 1/8, 3/8, 3/8 and 1/8.
        return rest * rest * rest * From + 3 * rest * rest * t * First + 3 * rest * t * t * Second + t * t * t * To;
    }

    public Arc Wider(float factor)
    {
        // Scales x about 0 and leaves y alone, so a curve beside the middle line also moves
        // sideways.
        var scale = new Vector2(factor, 1);
        return new(From * scale, First * scale, Second * scale, To * scale);
    }

    public static Arc Lerp(Arc one, Arc other, float share) =>
        new(
            Vector2.Lerp(one.From, other.From, share),
            Vector2.Lerp(one.First, other.First, share),
            Vector2.Lerp(one.Second, other.Second, share),
            Vector2.Lerp(one.To, other.To, share)
        );

    /// <summary>From the other end.</summary>
    public Arc Back => new(To, Second, First, From);

    /// <summary>For a path, after an M or an L.</summary>
    public override string ToString() =>
        FormattableString.Invariant($"{From.X} {From.Y} C {First.X} {First.Y}, {Second.X} {Second.Y}, {To.X} {To.Y}");
}
