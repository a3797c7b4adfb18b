/*
 * Holds the script of the opening film as data: the shots seen while each sentence is told, with
 * their place, length, camera path, people and extras. When the class is initialised, the
 * sentences are flattened into one row of shots, from which the stop of the wind and the start of
 * each sentence are added up, so a changed length moves everything after it. ShotAt turns a film
 * time into a shot and the seconds since its cut, and Play draws from those two. The script
 * doesn't change while the film runs, so going back only means asking for an earlier time.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Game.StartUp;

public sealed partial class OpeningFilm
{
    /// <summary>A bar of the film's music; every cut falls on one, or in its middle.</summary>
    private const float Bar = 4 * 60 / 128f;
    /// <summary>
    /// Load compares each place's name with this one and turns the matching stage half round, so
    /// the shots here are set up against a turned stage.
    /// </summary>
    private const string Ring = "FestivalRing";

    /// <summary>
    /// Load adds one figure for each id and Play reuses it from shot to shot. An id can therefore
    /// appear only once in a shot: Play takes the first Actor that has it and ignores another.
    /// </summary>
    private const int Wren = CharacterID.Ondri_01_9000,
        Maro = CharacterID.TavrinZeth1_03_9003,
        Kesh = CharacterID.DessimZeth1_01_9005,
        Ione = 3,
        Tovi = 4,
        Sela = 7,
        Joss = 13;

    /// <summary>
    /// Where the camera is and the point it looks at. A shot runs from one Look to a second, and
    /// Lens is blended together with both points; left out, it is 44.
    /// </summary>
    private readonly record struct Look(float X, float Y, float Z, float AtX, float AtY, float AtZ, float Lens = 44)
    {
        public Vector3 Eye => new(X, Y, Z);
        public Vector3 At => new(AtX, AtY, AtZ);
    }

    /// <summary>A person in a shot, who may move.</summary>
    private sealed record Actor(int Id, string Motion, Vector3 From, float Turn)
    {
        /// <summary>
        /// Null keeps the person at From. Otherwise Pose moves them evenly over the whole shot,
        /// whatever Pace says, so the speed is the distance divided by the seconds of the shot.
        /// </summary>
        public Vector3? To { get; init; }
        /// <summary>
        /// Seconds into the motion at which the shot begins.
        /// </summary>
        public float Start { get; init; }
        /// <summary>
        /// Seconds of motion for each second of film: at .36, half a second of film shows .18
        /// seconds of the motion.
        /// </summary>
        public float Pace { get; init; } = 1;
        /// <summary>
        /// Counted in seconds of film since the cut, not in seconds of the motion. The pose is held
        /// from then on, but the way to To continues.
        /// </summary>
        public float? StopAt { get; init; }
        /// <summary>
        /// Null sets nothing, so the figure isn't given a new expression at the cut.
        /// </summary>
        public Expression? Face { get; init; }
        /// <summary>
        /// Pose enables the figure's FigureLife where this is true and disables it where it is
        /// false.
        /// </summary>
        public bool SeesUs { get; init; }

        /// <summary>The thing this person reads.</summary>
        public string Reads { get; init; } = "";

        /// <summary>Carried by a kite.</summary>
        public bool Flies { get; init; }
    }

    /// <summary>One letter on its way, which bends towards a point above it.</summary>
    private sealed record Post(Vector3 From, Vector3 Over, Vector3 To, float Start = 0, float End = 1)
    {
        /// <summary>
        /// A quadratic Bézier curve: Over pulls the path towards itself without lying on it.
        /// Halfway, the place is a quarter of From, half of Over and a quarter of To.
        /// </summary>
        public Vector3 At(float share)
        {
            // Start and End are shares of the shot; the letter waits at From before and rests at
            // To after. End must be greater than Start, as their difference divides. With .3 and
            // 1, a share of .65 gives t = .5.
            var t = Math.Clamp((share - Start) / (End - Start), 0, 1);
            return Vector3.Lerp(Vector3.Lerp(From, Over, t), Vector3.Lerp(Over, To, t), t);
        }
    }

    /// <summary>
    /// With no People given the array is empty and Play hides the whole cast. Bars must be above
    /// zero, because Play divides by the length.
    /// </summary>
    private sealed record Shot(string Place, float Bars, Look From, Look To, params Actor[] People)
    {
        /// <summary>
        /// 1.25 bars are 2.34375 seconds. Lengths in quarters of a bar stay exact as floats, so
        /// sums of them meet the cuts without rounding.
        /// </summary>
        public float Seconds => Bars * Bar;
        /// <summary>
        /// Goes to the spectators on each frame, also as 0, so that a cheer from an earlier shot in
        /// the same place doesn't last.
        /// </summary>
        public float Cheer { get; init; }
        /// <summary>
        /// Null means white. The tint isn't inherited from the shot before, so a row of shots in
        /// the same light has to repeat it.
        /// </summary>
        public uint? Light { get; init; }

        /// <summary>The light goes with the wind.</summary>
        public bool Darkens { get; init; }
        /// <summary>
        /// Null hides the letter for the whole shot.
        /// </summary>
        public Post? Letter { get; init; }
        public PaperWay Papers { get; init; }
        /// <summary>
        /// Seconds added to the shot's age for the papers alone, so that they are already under way
        /// at the cut.
        /// </summary>
        public float PaperStart { get; init; }
        public Vector3 PaperPlace { get; init; }

        /// <summary>A cue of the interface's sheet, heard when the shot begins.</summary>
        public SystemCue? Sound { get; init; }

        /// <summary>When a blow lands between the rivals, in seconds.</summary>
        public float? Strike { get; init; }

        /// <summary>The camera moves at a constant speed, next to a runner.</summary>
        public bool IsSteady { get; init; }
    }

    /// <summary>What is seen while each sentence is told.</summary>
    private static readonly Shot[][] sentences =
    [
        // Some forty islands float over a sea of cloud.
        [
            new(
                "FortyIslands",
                3.5f,
                new(8, 13, 38, 0, 5, -6, 54),
                new(.9f, 1.5f, .6f, .1f, 1.7f, -4.6f, 46),
                new Actor(Ione, "HomeIdle", new(0, 0, -4.6f), 12) { Face = Expression.Smile }
            )
            {
                // This one shot fills its sentence, 6.5625 seconds, in which the camera comes in
                // from z = 38 to .6 with a soft start and stop.
                Sound = SystemCue.sys_film_wind,
                Papers = PaperWay.Wind,
                PaperPlace = new(0, 4, 4),
            },
        ],
        // Nine winds hold them up. The ninth carries letters.
        [
            new(
                "FortyIslands",
                1.25f,
                new(.75f, 1.15f, -1.5f, .05f, 1.5f, -4.6f, 42),
                new(.45f, 1.15f, -2.0f, .1f, 1.65f, -4.6f, 42),
                new Actor(Ione, "TalkHappy", new(0, 0, -4.6f), 12) { Face = Expression.Smile, SeesUs = true }
            )
            {
                // The letter waits beside Ione for .3 of the shot, about .7 seconds, and then
                // leaves away from the camera, up to a height of 4.6.
                Sound = SystemCue.sys_film_letter,
                Letter = new(new(.46f, 1.42f, -4.2f), new(.9f, 1.9f, -4.4f), new(2.6f, 4.6f, -10), .3f),
            },
            new("FortyIslands", 1.25f, new(-9, 6.4f, -9, -7, 6, -16, 52), new(5, 8.4f, -13, 7, 7.6f, -20, 52))
            {
                Letter = new(new(-8.2f, 6.7f, -11.2f), new(-1.6f, 7.8f, -12.4f), new(5.6f, 8.5f, -16)),
                Papers = PaperWay.Wind,
                PaperPlace = new(-2, 7, -14),
                IsSteady = true,
            },
            new(
                "MillMeadow",
                1.25f,
                new(1.2f, 1.0f, 3.3f, 0, 1.45f, 0, 42),
                new(.5f, 1.0f, 2.8f, 0, 1.5f, 0, 40),
                new Actor(Sela, "TalkHappy", default, 14) { Face = Expression.Joy, SeesUs = true }
            )
            {
                // Arrives after .7 of the shot, about 1.64 seconds, and stays next to Sela until
                // the cut.
                Letter = new(new(-1.8f, 3.4f, -1.6f), new(.5f, 3.5f, -.3f), new(.52f, 1.46f, .40f), End: .7f),
                Papers = PaperWay.Wind,
                PaperStart = 5,
                // Behind her, or the wind would blow letters through her.
                PaperPlace = new(0, 2.6f, -5.2f),
            },
        ],
        // At the summer festival, in the middle of the final, the ninth wind stops.
        [
            new(
                Ring,
                1,
                new(0, 3.3f, 6.8f, 0, 3.1f, -3, 56),
                new(0, 1.8f, 6.2f, 0, 2.2f, -3, 52),
                Rival(Maro, "Idle", -1.3f, -1.3f),
                Rival(Kesh, "Idle", 1.3f, 1.3f)
            )
            {
                // Both rivals have the same start and end, so they stand still and only the camera
                // sinks towards them.
                Sound = SystemCue.sys_crowd_cheer,
                Cheer = 1,
                Papers = PaperWay.Wind,
                PaperPlace = new(0, 3, -2),
            },
            new(
                Ring,
                .5f,
                new(-2.6f, 1.15f, 1.7f, -4.6f, 1.35f, 0, 44),
                new(.5f, 1.15f, 1.7f, -1.5f, 1.35f, 0, 44),
                Rival(Maro, "Run", -5, -1.9f)
            )
            {
                Sound = SystemCue.sys_film_steps,
                Cheer = 1,
                Papers = PaperWay.Wind,
                PaperStart = 3,
                PaperPlace = new(0, 3, -2),
                IsSteady = true,
            },
            new(
                Ring,
                .5f,
                new(2.6f, 1.15f, 1.7f, 4.6f, 1.35f, 0, 44),
                new(-.5f, 1.15f, 1.7f, 1.5f, 1.35f, 0, 44),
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
                Ring,
                1,
                new(1.7f, .8f, 5.0f, 0, 1.1f, 0, 44),
                new(.1f, .9f, 4.5f, 0, 1.2f, 0, 44),
                Rival(Maro, "Attack1", -.50f, -.42f) with
                {
                    Turn = 62,
                    Pace = .36f,
                    StopAt = .62f,
                },
                Rival(Kesh, "AutoGuardSuccess", .50f, .55f) with
                {
                    Turn = -65,
                    Pace = .3f,
                    StopAt = .8f,
                }
            )
            {
                // Equal to Maro's StopAt, so that the burst appears just as the attack freezes,
                // .2232 seconds into its motion. Change the two together. Kesh freezes later, at
                // .8.
                Cheer = 1,
                Strike = .62f,
                Papers = PaperWay.Wind,
                PaperStart = 5,
                PaperPlace = new(0, 2, -1),
            },
            new(
                Ring,
                1,
                new(.2f, 1.35f, 1.9f, -.1f, 1.62f, 0, 40),
                new(.15f, 1.4f, 1.7f, -.1f, 1.66f, 0, 38),
                new Actor(Maro, "HomeIdle", new(-.1f, 0, 0), 12) { Face = Expression.Surprise }
            )
            {
                // The first shot that Darkens also sets windStops, here after 10.25 bars, or
                // 19.21875 seconds. Moving the flag moves the dying of the wind with it.
                Sound = SystemCue.sys_film_still,
                Light = 0xA8A0DC,
                Darkens = true,
                Papers = PaperWay.Stop,
                PaperPlace = new(0, 2.2f, -1),
            },
        ],
        // The confetti falls straight down. So does the post.
        [
            new(
                Ring,
                1.5f,
                new(.5f, .6f, 4.6f, 0, 1.75f, 0, 46),
                new(.1f, .8f, 4.1f, 0, 1.5f, 0, 44),
                new Actor(Maro, "TalkSurprised", new(-.55f, 0, 0), 20) { Face = Expression.Surprise },
                new Actor(Kesh, "HomeIdle", new(.55f, 0, -.1f), -20)
            )
            {
                // Without Darkens the tint is there in full from the first frame; the fade from
                // white belongs to the shot before.
                Light = 0xC4BCF0,
                Papers = PaperWay.Fall,
                // All of it in front of the camera.
                PaperPlace = new(0, 3, -1.6f),
            },
            // Kesh has to be home by eight.
            new(
                Ring,
                1,
                new(-.2f, 1.5f, 4.4f, .2f, 1.3f, -2, 46),
                new(-.1f, 1.6f, 4.0f, .2f, 1.4f, -2, 46),
                new Actor(Maro, "HomeIdle", new(-.6f, 0, .9f), 160),
                new Actor(Kesh, "Run", new(.7f, 0, .2f), 176) { To = new(.3f, 0, -6.6f) }
            )
            {
                // Kesh covers about 6.8 units in 1.875 seconds, turned almost straight away from
                // the camera, while Maro stays behind.
                Sound = SystemCue.sys_film_steps,
                Light = 0xC4BCF0,
                Papers = PaperWay.Fall,
                PaperStart = 3,
                PaperPlace = new(0, 3, -1.6f),
            },
            new(
                Ring,
                1.25f,
                new(.3f, 1.1f, 3.2f, .05f, 1.45f, 0, 44),
                new(.2f, 1.1f, 2.8f, .05f, 1.4f, 0, 44),
                new Actor(Maro, "TalkSad", new(-.3f, 0, -.4f), 8) { Face = Expression.Sad }
            )
            {
                // Over lies almost on the line between the ends, so this letter drops nearly
                // straight: from 2.3 through 1.5 at half time to .7, between the camera and Maro.
                Light = 0xC4BCF0,
                Letter = new(new(.3f, 2.3f, 1.1f), new(.34f, 1.5f, 1.1f), new(.3f, .7f, 1.1f)),
                Papers = PaperWay.Fall,
                PaperStart = 5,
                PaperPlace = new(0, 3, -2.6f),
            },
        ],
        // Now couriers carry it on foot, by rope and by kite.
        [
            new(
                "OldQuay",
                1,
                new(.7f, .85f, -1.2f, 0, 1.0f, -5, 44),
                new(.7f, .85f, 6.0f, 0, 1.0f, 2.2f, 44),
                new Actor(Tovi, "Run", new(0, 0, -4.6f), 0) { To = new(0, 0, 2.6f), Face = Expression.Smile }
            )
            {
                // Camera and runner both cover 7.2 units along z, and people move evenly. A soft
                // start of the camera would let Tovi drift in the picture, so IsSteady keeps the
                // distance at 3.4.
                Sound = SystemCue.sys_film_steps,
                IsSteady = true,
            },
            new(
                "FortyIslands",
                1,
                new(-4.6f, 5.0f, -9.5f, -6, 5.4f, -14, 50),
                new(4.4f, 3.8f, -9.5f, 3, 4.2f, -14, 50),
                // Both fists are at the rope only when facing away from its ends.
                new Actor(Joss, "HangOn", new(-6, 4.33f, -13), 8) { To = new(3, 3.13f, -13), Face = Expression.Grit }
            )
            {
                // The camera makes the same way as Joss, 9 units along x and 1.2 down, which holds
                // him in one spot of the picture. A change to one path needs the same change to
                // the other.
                Sound = SystemCue.sys_film_rope,
                IsSteady = true,
            },
            new(
                "FortyIslands",
                1.25f,
                new(1.4f, 8.0f, -8.9f, 0, 9.55f, -14, 54),
                new(.5f, 7.3f, 2.8f, 0, 8.35f, -2, 54),
                new Actor(Wren, "HangOn", new(0, 8, -14), 0)
                {
                    To = new(0, 6.6f, -2),
                    Face = Expression.Smile,
                    Flies = true,
                }
            )
            {
                // Flies makes ShowThings hang the kite above Wren along the same path. The camera
                // goes 11.7 units along z against Wren's 12, so the distance shrinks only from 5.1
                // to 4.8.
                Sound = SystemCue.sys_film_kite,
                IsSteady = true,
            },
        ],
        // One letter has no name on it.
        [
            new(
                "LanternPier",
                1.75f,
                new(1.3f, 1.1f, 3.4f, .1f, 1.5f, 0, 44),
                new(.6f, 1.25f, 2.2f, .12f, 1.55f, 0, 40),
                new Actor(Kesh, "TalkSad", default, 14) { Reads = "duckmail" }
            )
            {
                // Reads also puts the thing's name into Things, so that Prepare and Load fetch its
                // model without a second list.
                Sound = SystemCue.sys_film_letter,
            },
        ],
        // Wren wants to know whose it is.
        [
            new(
                "OldQuay",
                1,
                new(.6f, 1.1f, 3.2f, -.1f, 1.42f, 0, 40),
                new(.1f, 1.15f, 2.85f, -.14f, 1.42f, 0, 38),
                new Actor(Wren, "HomeGreet", default, 8)
                {
                    // She waves until the cut.
                    Pace = .7f,
                    Face = Expression.Smile,
                    SeesUs = true,
                }
            ),
            // With the others.
            new(
                "OldQuay",
                1.75f,
                new(-.8f, .7f, 5.8f, 0, 1.35f, 0, 42),
                new(.1f, .8f, 5.1f, 0, 1.4f, 0, 42),
                new Actor(Wren, "DemoWin", new(0, 0, .45f), 0) { Start = .5f, SeesUs = true },
                new Actor(Joss, "HomeGreet", new(-.95f, 0, -.35f), 14) { Face = Expression.Smile, SeesUs = true },
                new Actor(Tovi, "DemoWin", new(1.25f, 0, -.25f), -14) { Start = .2f, SeesUs = true }
            )
            {
                // Wren and Tovi share a motion but start .5 and .2 seconds into it, so they don't
                // move in step. The shot lasts 3.28125 seconds, longer than the logo's 2.8, which
                // therefore begins to appear after this cut.
                Sound = SystemCue.sys_crowd_cheer,
                Cheer = 1,
            },
        ],
    ];

    /// <summary>
    /// Static fields are set in the order of the text: this one needs sentences above it, and
    /// windStops needs this one. Moving them apart would read a null.
    /// </summary>
    private static readonly Shot[] shots = [.. sentences.SelectMany(static told => told)];

    /// <summary>
    /// Adds up the shots before the first one that Darkens. If none did, this would be the length
    /// of the film and the wind would blow to the end.
    /// </summary>
    private static readonly float windStops = shots.TakeWhile(static shot => !shot.Darkens).Sum(static shot => shot.Seconds);

    /// <summary>When each sentence begins, and last when the film is over.</summary>
    private static readonly float[] starts =
    [
        .. Enumerable
            .Range(0, sentences.Length + 1)
            .Select(static line => sentences.Take(line).Sum(static told => told.Sum(static shot => shot.Seconds))),
    ];

    /// <summary>
    /// The side decides the turn: a rival left of the middle gets 90 and looks along x, any other
    /// gets -90, so they face each other. A shot can replace the turn using with.
    /// </summary>
    private static Actor Rival(int id, string motion, float from, float to) =>
        new(id, motion, new(from, 0, 0), from < 0 ? 90 : -90) { To = new(to, 0, 0), Face = Expression.Fierce };

    /// <summary>
    /// Walks through the shots and takes off each length until the rest lies inside one. At 7
    /// seconds, 6.5625 go to the first shot and the second is .4375 seconds old.
    /// </summary>
    private static (Shot Shot, float Age) ShotAt(float time)
    {
        foreach (var shot in shots)
        {
            // A time exactly on a cut belongs to the next shot. A negative time gives the first
            // shot at age 0.
            if (time < shot.Seconds)
                return (shot, Math.Max(0, time));
            time -= shot.Seconds;
        }
        // At or after the end, the last shot stays in its final position, with a share of 1.
        return (shots[^1], shots[^1].Seconds);
    }
}
