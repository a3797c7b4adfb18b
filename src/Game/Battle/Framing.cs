using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>A part of somebody that has to be seen, and the room that it takes to every side.</summary>
public readonly record struct Limb(Vector3 Place, float Size = Limb.Shoulder, Within Within = Within.Free)
{
    public const float Reach = .52f,
        Shoulder = .30f,
        Arm = .22f,
        Fist = .14f,
        Knee = .12f,
        Hair = .06f;
}

/// <summary>Where in the picture somebody's limb may be.</summary>
public enum Within
{
    /// <summary>Where nothing covers it.</summary>
    Free,

    /// <summary>The player's own legs may stand behind the cards, but not behind the buttons at both sides.</summary>
    Buttons,

    /// <summary>The player's own arms are not cut off.</summary>
    Edges,

    /// <summary>Both sides of the picture leave it whole, also in somebody's film.</summary>
    Sides,
}

/// <summary>
/// Keeps people in the part of the picture that nothing covers: turns a view, and widens its lens where that isn't enough.
/// It never moves the camera, which might stand among the things around the ring afterwards.
/// </summary>
public sealed class Framing
{
    // Between the bars above and the cards below, in halves of the picture from its middle.
    private const float Side = .86f,
        Top = .6f,
        Hinted = .46f,
        BelowGoals = .38f,
        Bottom = -.46f,
        Covered = -.14f,
        AboveButtons = -.24f,
        BesideButtons = .62f,
        BesideEdges = .96f;

    /// <summary>The same while nothing of the display is there.</summary>
    private const float Edge = .9f,
        Page = .16f,
        Asked = -.26f,
        BelowWord = .38f;
    private const float Nearest = .6f,
        LeastZoom = .6f,
        MostZoom = 1.9f,
        Softness = 8,
        Haste = 18,
        HasteOfFilm = 45;

    /// <summary>So much of the free height goes above those who fill the picture; 0 is the middle, 1 all.</summary>
    private const float Lowered = .6f;

    /// <summary>Where nobody may be any more, whatever the display covers.</summary>
    private const float Last = .97f;

    private bool isLast;
    private Vector2 turn;
    private float zoom = 1;

    /// <summary>How far a choice covers the lower half besides the cards of the hand, 0 to 1.</summary>
    public float Cover { get; set; }

    /// <summary>How far the player's fighter lies on the ground, 0 to 1: nothing of him may be behind the buttons then.</summary>
    public float Lying { get; set; }

    /// <summary>Words lie below the bars.</summary>
    public bool HasHint { get; set; }

    /// <summary>Below a word in the sky.</summary>
    public bool HasWord { get; set; }

    /// <summary>Somebody's film has the whole picture.</summary>
    public bool IsFree { get; set; }

    /// <summary>Of the display, both gauges are left.</summary>
    public bool HasGauges { get; set; }

    /// <summary>They have come to be looked at: as large as the picture's width allows, with the sky above them rather than stones below.</summary>
    public bool Fills { get; set; }

    /// <summary>Nobody is looked for at the moment, but soon again: the view stays turned as it is.</summary>
    public bool IsHeld { get; set; }

    private readonly record struct Area(Vector2 Low, Vector2 High);

    private Area RoomOf(Within within) =>
        isLast ? (within == Within.Free ? new(new(-Last, -Last), new(Last, Last)) : Across(float.PositiveInfinity))
        : within == Within.Sides ? Across(BesideEdges)
        : IsFree
            ? new(
                new(-Side, float.Lerp(-Edge, Asked, Cover)),
                new(
                    Side,
                    HasGauges ? Top
                        : HasWord && within == Within.Free ? BelowWord
                        : Edge
                )
            )
        : within switch
        {
            Within.Buttons => Across(BesideButtons),
            Within.Edges => Across(BesideEdges),
            _ => new(new(-Side, float.Lerp(float.Lerp(Bottom, AboveButtons, Lying), Covered, Cover)), new(Side, HasHint ? Hinted : Top)),
        };

    private static Area Across(float side) => new(new(-side, float.NegativeInfinity), new(side, float.PositiveInfinity));

    /// <param name="people">Their heads and hips. Nobody leaves the view as it is.</param>
    /// <param name="isCut">Another view begins: nothing leads over to it.</param>
    public CameraFrame Include(in CameraFrame view, float aspect, ReadOnlySpan<Limb> people, float seconds, bool isCut)
    {
        if (IsHeld && !isCut)
            return Changed(view);
        var (wantedTurn, wantedZoom, _) = people.Length == 0 ? (default, 1, 1) : Wanted(view, aspect, people);
        // Whoever flies out of the picture is followed at once; back it goes at leisure.
        float Ease(float from, float to) =>
            isCut
                ? 1
                : 1
                    - MathF.Exp(
                        -(MathF.Abs(to) > MathF.Abs(from) || to * from < 0 ? (HasGauges ? HasteOfFilm : Haste) : Softness) * seconds
                    );
        (turn, zoom) = (
            new(float.Lerp(turn.X, wantedTurn.X, Ease(turn.X, wantedTurn.X)), float.Lerp(turn.Y, wantedTurn.Y, Ease(turn.Y, wantedTurn.Y))),
            float.Lerp(zoom, wantedZoom, Ease(zoom, wantedZoom))
        );
        var eased = Changed(view);
        if (people.Length == 0)
            return eased;
        // However quickly a blow throws somebody, he takes the picture along before he leaves it.
        isLast = true;
        var (push, open, _) = Wanted(eased, aspect, people);
        isLast = false;
        (turn, zoom) = (turn + push, zoom * open);
        return push == default && open == 1 ? eased : Changed(view);
    }

    private CameraFrame Changed(in CameraFrame view) =>
        view with
        {
            Rotation = view.Rotation * Turn.Degrees(turn.Y, turn.X, 0),
            FieldOfView = Lens(view.FieldOfView, zoom),
        };

    /// <summary>The opening that shows so many times as much.</summary>
    public static float Lens(float degrees, float zoom) =>
        float.RadiansToDegrees(2 * MathF.Atan(MathF.Tan(float.DegreesToRadians(degrees) / 2) * zoom));

    /// <summary>How many times as much this view would have to show so that nobody is cut off.</summary>
    public float Lack(in CameraFrame view, float aspect, ReadOnlySpan<Limb> people) =>
        people.Length == 0 ? 1 : Wanted(view, aspect, people).Share;

    private (Vector2 Turn, float Zoom, float Share) Wanted(in CameraFrame view, float aspect, ReadOnlySpan<Limb> people)
    {
        Span<Area> places = stackalloc Area[people.Length],
            rooms = stackalloc Area[people.Length];
        var back = Quaternion.Conjugate(view.Rotation);
        var half = MathF.Tan(float.DegreesToRadians(view.FieldOfView) / 2) * new Vector2(aspect, 1);
        for (var i = 0; i < people.Length; i++)
        {
            var at = Vector3.Transform(people[i].Place - view.Position, back);
            var depth = Math.Max(at.Z, Nearest);
            // Seen along +z, the picture's right hand side is -x.
            Vector2 place = new(-at.X / depth, at.Y / depth),
                size = new(people[i].Size / depth);
            var room = RoomOf(people[i].Within);
            (places[i], rooms[i]) = (new(place - size, place + size), new(room.Low * half, room.High * half));
        }
        // Any two who are too far apart for their rooms need a wider lens.
        var share = default(Vector2);
        for (var i = 0; i < people.Length; i++)
        for (var j = 0; j < people.Length; j++)
            share = Vector2.Max(share, (places[i].High - places[j].Low) / (rooms[i].High - rooms[j].Low));
        var wanted = Math.Max(share.X, share.Y);
        var zoom = Math.Clamp(wanted, Fills && !isLast ? LeastZoom : 1, MostZoom);
        // Between these two turns all are where they belong.
        Vector2 least = new(float.MinValue),
            most = new(float.MaxValue);
        for (var i = 0; i < people.Length; i++)
            (least, most) = (
                Vector2.Max(least, places[i].High - rooms[i].High * zoom),
                Vector2.Min(most, places[i].Low - rooms[i].Low * zoom)
            );
        var beyond =
            Fills && !isLast
                ? (least + most) / 2 + new Vector2(0, (most.Y - least.Y) / 2 * Lowered)
                : Vector2.Max(least, default) + Vector2.Min(most, default);
        return (new(float.RadiansToDegrees(-MathF.Atan(beyond.X)), float.RadiansToDegrees(-MathF.Atan(beyond.Y))), zoom, wanted);
    }
}
