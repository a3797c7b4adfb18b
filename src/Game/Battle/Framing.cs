using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>A part of somebody that has to be seen, and the room that it takes to every side.</summary>
public readonly record struct Limb(Vector3 Place, float Size = Limb.Shoulder)
{
    public const float Shoulder = .30f,
        Fist = .14f,
        Hair = .06f;
}

/// <summary>
/// Keeps people in the part of the picture that nothing covers: turns a view, and widens its lens where that isn't enough.
/// It never moves the camera, which might stand among the things around the ring afterwards.
/// </summary>
public sealed class Framing
{
    // Between the bars above and the cards below, in halves of the picture from its middle.
    private const float Side = .86f,
        Top = .66f,
        Hinted = .46f,
        Bottom = -.46f,
        Covered = -.14f;

    /// <summary>The same while nothing of the display is there.</summary>
    private const float Edge = .9f,
        Page = .16f;
    private const float Nearest = .6f,
        LeastZoom = .6f,
        MostZoom = 1.9f,
        Softness = 8,
        Haste = 18;

    /// <summary>So much of the free height goes above those who fill the picture; 0 is the middle, 1 all.</summary>
    private const float Lowered = .6f;

    private Vector2 turn;
    private float zoom = 1;

    /// <summary>How far a choice covers the lower half besides the cards of the hand, 0 to 1.</summary>
    public float Cover { get; set; }

    /// <summary>Words lie below the bars.</summary>
    public bool HasHint { get; set; }

    /// <summary>All stand above a page.</summary>
    public bool HasPage { get; set; }

    /// <summary>Somebody's film has the whole picture.</summary>
    public bool IsFree { get; set; }

    /// <summary>They have come to be looked at: as large as the picture's width allows, with the sky above them rather than stones below.</summary>
    public bool Fills { get; set; }

    private (float Bottom, float Top) Room =>
        IsFree ? (HasPage ? Page : -Edge, Edge) : (float.Lerp(Bottom, Covered, Cover), HasHint ? Hinted : Top);

    /// <param name="people">Their heads and hips. Nobody leaves the view as it is.</param>
    /// <param name="isCut">Another view begins: nothing leads over to it.</param>
    public CameraFrame Include(in CameraFrame view, float aspect, ReadOnlySpan<Limb> people, float seconds, bool isCut)
    {
        var (wantedTurn, wantedZoom, _) = people.Length == 0 ? (default, 1, 1) : Wanted(view, aspect, people);
        // Whoever flies out of the picture is followed at once; back it goes at leisure.
        float Ease(bool isUrgent) => isCut ? 1 : 1 - MathF.Exp(-(isUrgent ? Haste : Softness) * seconds);
        (turn, zoom) = (
            Vector2.Lerp(turn, wantedTurn, Ease(wantedTurn.LengthSquared() > turn.LengthSquared())),
            float.Lerp(zoom, wantedZoom, Ease(wantedZoom > zoom))
        );
        return view with { Rotation = view.Rotation * Turn.Degrees(turn.Y, turn.X, 0), FieldOfView = Lens(view.FieldOfView, zoom) };
    }

    /// <summary>The opening that shows so many times as much.</summary>
    public static float Lens(float degrees, float zoom) =>
        float.RadiansToDegrees(2 * MathF.Atan(MathF.Tan(float.DegreesToRadians(degrees) / 2) * zoom));

    /// <summary>How many times as much this view would have to show so that nobody is cut off.</summary>
    public float Lack(in CameraFrame view, float aspect, ReadOnlySpan<Limb> people) =>
        people.Length == 0 ? 1 : Wanted(view, aspect, people).Share;

    private (Vector2 Turn, float Zoom, float Share) Wanted(in CameraFrame view, float aspect, ReadOnlySpan<Limb> people)
    {
        var (bottom, top) = Room;
        Vector2 low = new(float.MaxValue),
            high = new(float.MinValue);
        var back = Quaternion.Conjugate(view.Rotation);
        foreach (var limb in people)
        {
            var at = Vector3.Transform(limb.Place - view.Position, back);
            var depth = Math.Max(at.Z, Nearest);
            // Seen along +z, the picture's right hand side is -x.
            Vector2 place = new(-at.X / depth, at.Y / depth),
                size = new(limb.Size / depth);
            (low, high) = (Vector2.Min(low, place - size), Vector2.Max(high, place + size));
        }
        var half = MathF.Tan(float.DegreesToRadians(view.FieldOfView) / 2);
        Vector2 least = new(-Side * half * aspect, bottom * half),
            most = new(Side * half * aspect, top * half);
        var share = (high - low) / (most - least);
        var wanted = Math.Max(share.X, share.Y);
        var zoom = Math.Clamp(wanted, Fills ? LeastZoom : 1, MostZoom);
        var beyond = Fills
            ? (low + high) / 2 - new Vector2(0, least.Y * (zoom - share.Y) * Lowered)
            : Vector2.Max(high - most * zoom, default) - Vector2.Max(least * zoom - low, default);
        return (new(float.RadiansToDegrees(-MathF.Atan(beyond.X)), float.RadiansToDegrees(-MathF.Atan(beyond.Y))), zoom, wanted);
    }
}
