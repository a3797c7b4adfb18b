using Vortan.Engine.Drawing;

namespace Vortan.Game.StartUp;

public sealed partial class OpeningFilm
{
    /// <summary>A bar of the film's music; every cut falls on one.</summary>
    private const float Bar = 4 * 60 / 128f,
        LineSeconds = 4 * Bar;
    private const int Lines = 5;
    private const int Wren = CharacterID.Ondri_01_9000,
        Maro = CharacterID.TavrinZeth1_03_9003,
        Kesh = CharacterID.DessimZeth1_01_9005,
        Ione = 3,
        Tovi = 4,
        Pim = 12;

    private readonly record struct Look(float X, float Y, float Z, float AtX, float AtY, float AtZ, float Lens = 44)
    {
        public Vector3 Eye => new(X, Y, Z);
        public Vector3 At => new(AtX, AtY, AtZ);
    }

    /// <summary>Somebody in a shot, who may be on his way.</summary>
    private sealed record Actor(int Id, string Motion, Vector3 From, float Turn)
    {
        public Vector3? To { get; init; }
        public float Start { get; init; }
        public float Pace { get; init; } = 1;
        public float? StopAt { get; init; }
        public Expression? Face { get; init; }
        public bool SeesUs { get; init; }
    }

    private sealed record Shot(string Place, float Bars, Look From, Look To, params Actor[] People)
    {
        public float Seconds => Bars * Bar;
        public float Cheer { get; init; }
        public uint? Light { get; init; }
        public PaperWay Papers { get; init; }
        public float PaperStart { get; init; }
        public Vector3 PaperPlace { get; init; }

        /// <summary>When a blow lands between the rivals, in seconds.</summary>
        public float? Strike { get; init; }

        /// <summary>The camera goes at one speed, beside somebody who runs.</summary>
        public bool IsSteady { get; init; }
    }

    private static readonly Shot[] shots =
    [
        // Some forty islands float over a sea of cloud.
        new("OldQuay", 2, new(50, 15, 11, 0, 3, 0, 50), new(24, 7.5f, 5.5f, 0, 1.5f, 0, 48)) { IsSteady = true },
        new(
            "OldQuay",
            2,
            new(-1.5f, 1.2f, 4.9f, 1.1f, 1.9f, -3),
            new(-.7f, 1.35f, 4.7f, .9f, 2.1f, -3),
            new Actor(Ione, "HomeIdle", new(.15f, 0, 1.3f), -15) { Face = Expression.Smile }
        )
        {
            Papers = PaperWay.Wind,
            PaperPlace = new(0, 3, -2),
        },
        // Nine winds hold them up. The ninth carries letters.
        new(
            "MillMeadow",
            2,
            new(-5.2f, 1.3f, 5.2f, -5.2f, 1.55f, -1, 50),
            new(2.2f, 1.25f, 5.2f, 2.4f, 1.7f, -1, 50),
            new Actor(Pim, "Run", new(-5.5f, 0, 1), 90) { To = new(2.2f, 0, 1), Face = Expression.Joy }
        )
        {
            Papers = PaperWay.Wind,
            PaperStart = 2,
            PaperPlace = new(0, 2.6f, -1),
            IsSteady = true,
        },
        new(
            "MillMeadow",
            2,
            new(1.5f, .9f, 3.6f, 0, 1.3f, 0, 40),
            new(.6f, .8f, 2.9f, 0, 1.35f, 0, 38),
            new Actor(Pim, "HomeCheer", default, 20) { Face = Expression.Joy, SeesUs = true }
        )
        {
            Papers = PaperWay.Wind,
            PaperStart = 5,
            PaperPlace = new(0, 1.9f, -1),
        },
        // At the summer festival, in the middle of the final, it stops.
        new(
            "FestivalRing",
            1,
            new(0, 6.5f, 7, 0, 1, -3, 54),
            new(0, 4.2f, 6.6f, 0, 1.2f, -3, 50),
            Rival(Maro, "Idle", -1.3f, -1.3f),
            Rival(Kesh, "Idle", 1.3f, 1.3f)
        )
        {
            Cheer = 1,
            Papers = PaperWay.Wind,
            PaperPlace = new(0, 3, -2),
        },
        new(
            "FestivalRing",
            .5f,
            new(-4.3f, .7f, 3.7f, -4.7f, 1.1f, 0, 44),
            new(-1.4f, .7f, 3.7f, -1.7f, 1.1f, 0, 44),
            Rival(Maro, "Run", -5, -1.9f)
        )
        {
            Cheer = 1,
            Papers = PaperWay.Wind,
            PaperStart = 3,
            PaperPlace = new(0, 3, -2),
            IsSteady = true,
        },
        new(
            "FestivalRing",
            .5f,
            new(4.3f, .7f, 3.7f, 4.7f, 1.1f, 0, 44),
            new(1.4f, .7f, 3.7f, 1.7f, 1.1f, 0, 44),
            Rival(Kesh, "Run", 5, 1.9f)
        )
        {
            Cheer = 1,
            Papers = PaperWay.Wind,
            PaperStart = 4,
            PaperPlace = new(0, 3, -2),
            IsSteady = true,
        },
        new(
            "FestivalRing",
            2,
            new(1.7f, .8f, 5.0f, 0, 1.1f, 0, 44),
            new(-1.2f, 1.0f, 4.5f, 0, 1.2f, 0, 44),
            Rival(Maro, "Attack1", -.50f, -.42f) with
            {
                Pace = .36f,
                StopAt = .62f,
            },
            Rival(Kesh, "AutoGuardSuccess", .50f, .55f) with
            {
                Pace = .3f,
                StopAt = .8f,
            }
        )
        {
            Cheer = 1,
            Strike = .62f,
            Papers = PaperWay.Wind,
            PaperStart = 5,
            PaperPlace = new(0, 2, -1),
        },
        // The confetti falls straight down. So does the post.
        new(
            "FestivalRing",
            2,
            new(.3f, .4f, 5.8f, 0, 1.75f, 0, 46),
            new(.1f, .5f, 5.2f, 0, 1.65f, 0, 46),
            Rival(Maro, "HomeIdle", -.62f, -.62f) with
            {
                Turn = 25,
                Face = Expression.Surprise,
            },
            Rival(Kesh, "HomeIdle", .62f, .62f) with
            {
                Turn = -25,
            }
        )
        {
            Light = 0xA8A0DC,
            Papers = PaperWay.Fall,
            PaperPlace = new(0, 3, 0),
        },
        new(
            "FestivalRing",
            2,
            new(0, 2.2f, 5.6f, 0, .7f, 0, 46),
            new(1.2f, 8.5f, 5.0f, 0, 0, 0, 48),
            Rival(Maro, "HomeIdle", -.62f, -.62f) with
            {
                Turn = 10,
                Face = Expression.Sad,
            },
            Rival(Kesh, "HomeIdle", .62f, .62f) with
            {
                Turn = -60,
            }
        )
        {
            Light = 0x8C84CC,
            Papers = PaperWay.Fall,
            PaperStart = 4,
            PaperPlace = new(0, 3, 0),
        },
        // Now couriers carry it on foot, by rope and by kite. Wren is one of them.
        new(
            "GaleGate",
            1,
            new(.9f, .9f, -3.4f, 0, 1.1f, -7, 46),
            new(.9f, .9f, 5.2f, 0, 1.1f, 1.6f, 46),
            new Actor(Wren, "Run", new(0, 0, -7.4f), 0) { To = new(0, 0, 1.2f), Face = Expression.Serious },
            new Actor(Tovi, "Run", new(-1.3f, 0, -9.0f), 0)
            {
                To = new(-1.2f, 0, -.8f),
                Start = .2f,
                Face = Expression.Joy,
            }
        )
        {
            IsSteady = true,
        },
        new(
            "GaleGate",
            1,
            new(1.6f, .5f, -3.2f, -3.4f, 1.2f, .8f, 46),
            new(1.6f, .5f, -3.2f, 4.2f, 1.2f, .8f, 46),
            new Actor(Wren, "Run", new(-4.5f, 0, .8f), 90) { To = new(4.6f, 0, .8f), Face = Expression.Grit }
        )
        {
            IsSteady = true,
        },
        new(
            "GaleGate",
            2,
            new(1.0f, .75f, 3.3f, 0, 1.35f, 0, 42),
            new(-.25f, .95f, 2.9f, 0, 1.45f, 0, 40),
            new Actor(Wren, "HomeGreet", default, 8) { Face = Expression.Smile, SeesUs = true }
        )
        {
            Papers = PaperWay.Wind,
            PaperStart = 3,
            PaperPlace = new(0, 2.4f, -2),
        },
    ];

    private static Actor Rival(int id, string motion, float from, float to) =>
        new(id, motion, new(from, 0, 0), from < 0 ? 90 : -90) { To = new(to, 0, 0), Face = Expression.Fierce };

    private static (Shot Shot, float Age) ShotAt(float time)
    {
        foreach (var shot in shots)
        {
            if (time < shot.Seconds)
                return (shot, Math.Max(0, time));
            time -= shot.Seconds;
        }
        return (shots[^1], shots[^1].Seconds);
    }
}
