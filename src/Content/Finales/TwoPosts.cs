/*
 * Builds a finale with two deliveries: a small parcel is thrown to the opponent and a glove
 * springs out of it, then a larger one comes down by parachute and strikes from above. Play cuts
 * the time at dusk and evening; the first parcel is gone at dusk, the world turns while the camera
 * shows the face, and the second parcel appears at evening. Jump adds glove and spring for both
 * hits. The props are built around fixed origins and unit sizes, and Play counts on these when it
 * stacks, flips and stretches them. It returns end, the frame of the second hit.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The first post is a parcel with a boxing glove. A day later, the second one is larger.</summary>
public sealed class TwoPosts : Finale
{
    private static readonly Pose brings = WithLetter with { Expression = Expression.Smile };

    /// <summary>
    /// Both arms have the same numbers, so the parcel leaves from two level hands.
    /// </summary>
    private static readonly Pose sends = Stand with
    {
        Hips = Vec(0, -.06f, .06f),
        Spine = Vec(14, 0, 0),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.04f, -.16f, .90f), Vec(1, -.6f, 0), up, .1f),
        RightArm = new(Vec(.04f, -.16f, .90f), Vec(1, -.6f, 0), up, .1f),
    };

    /// <summary>Any moment now.</summary>
    private static readonly Pose waits = Clasped with { Head = Vec(-8, 0, 8), Expression = Expression.Calm };

    private static readonly Pose points = Stand with
    {
        Spine = Vec(-8, 8, 0),
        Head = Vec(-12, 0, 6),
        Expression = Expression.Joy,
        LeftArm = OnHip,
        RightArm = new(Vec(.26f, .92f, .30f), Vec(.8f, -.3f, 0), forwards, 1, Points: 1),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "FirstPostCamera",
            [
                Metres(0, Vec(1.5f, 1.5f, -2.5f), Vec(0, 1.2f, 3.2f), 56, 2),
                Metres(.45f, Vec(1.6f, 1.3f, -.6f), Vec(0, 1.1f, 3.6f), 54),
                Metres(.35f, Vec(1.6f, 1.1f, .2f), Vec(0, 1.2f, 3.7f), 52, -3),
            ]
        ),
        Beat,
        (
            "SecondPostCamera",
            // Up to the slow parcel.
            [
                Metres(0, Vec(1.3f, .7f, -2.5f), Vec(.5f, 3.0f, 3.8f), 66, 4),
                Metres(.45f, Vec(1.2f, .6f, -2.3f), Vec(.5f, 2.6f, 3.8f), 66, -2),
                Metres(.8f, Vec(1.2f, .7f, -2.0f), Vec(.4f, 2.1f, 4.2f), 62),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("PostDay", Day), ("PostParcel", Parcel), ("PostLid", Lid), ("PostSpring", Spring), ("PostGlove", Glove), ("PostChute", Chute)];

    /// <summary>
    /// The second camera stays on after the hit: its film part in Play ends at end + 2, and the
    /// ending picks it up from that frame.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("SecondPostCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("PostParcel", .36f);

    /// <summary>
    /// The quick step into sends belongs to the frame sent in Play, and the one into points to the
    /// second parcel's arrival. Nothing links them, so retiming Play means retiming these steps.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            brings,
            (.14f, brings, Ease.Linear),
            (.09f, sends, Ease.Strike),
            (.60f, sends, Ease.Linear),
            (.16f, waits, Ease.Sine),
            (.50f, waits, Ease.Linear),
            (.09f, points, Ease.Strike),
            (1.2f, points, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const float Near = Apart - .62f,
            Small = .62f,
            Large = 1.5f,
            Hangs = 5;
        // The first delivery has a fixed length: it leaves at at + 14, lands at at + 28, and the
        // lid flies at at + 40.
        var (sent, lands, opens) = (at + 14, at + 28, at + 40);
        // The sky needs keys at dusk + 5 and evening - 1 in that order. With dusk at at + 62 and
        // evening at blow - 4, this holds if blow is later than at + 72.
        var (dusk, evening) = (opens + 22, blow - 4);
        var end = blow + 36;
        // One flight serves both box and lid, so they cannot drift apart: lid is 0 for the box and
        // 1 for the lid, which rides one box height above. The box is one metre high, so that
        // height is its size times its squash. On landing it is .62, and at lands + 3 it is .62 *
        // .8 = .496.
        Waypoint[] Sent(float lid) =>
            [
                new(at, 0, 1.0f + lid * .4f, .55f, .4f),
                new(sent, 0, 1.0f + lid * .4f, .62f, .4f),
                new((sent + lands) / 2, 0, 1.7f + lid * .5f, Near * .6f, .5f, Ease.Linear),
                new(lands, 0, lid * Small, Near, Small, Ease.Fall),
                new(lands + 3, 0, lid * Small * .8f, Near, Small) { Stretch = Vec(1.12f, .8f, 1.12f) },
                new(lands + 7, 0, lid * Small, Near, Small),
                new(opens - 2, 0, lid * Small * .9f, Near, Small) { Stretch = Vec(1.08f, .88f, 1.08f) },
                new(opens, 0, lid * Small, Near, Small),
            ];
        // The jumps by 180 degrees take one frame and fall on the cuts at dusk and evening, so
        // they are not seen as movement. At 180 the morning is behind the fighter, the slow turn
        // to 360 brings the evening there while the face is shown, and 540 puts the evening in
        // front for the last camera.
        action
            // Morning in front of the fighter, evening behind: the day passes while the picture shows the face.
            .Thing(
                "PostDay",
                end + Over,
                [
                    new(at, 0, 0, 2),
                    new(dusk - 1, 0, 0, 2),
                    new(dusk, 0, 0, 2) { Turn = Vec(0, 180, 0) },
                    new(dusk + 5, 0, 0, 2) { Turn = Vec(0, 180, 0) },
                    new(evening - 1, 0, 0, 2) { Turn = Vec(0, 360, 0) },
                    new(evening, 0, 0, 2) { Turn = Vec(0, 540, 0) },
                ],
                isSky: true
            )
            .Thing("PostParcel", dusk, Sent(0))
            .Thing(
                "PostLid",
                dusk,
                [
                    .. Sent(1),
                    new(opens + 10, .8f, 2.6f, Near - .3f, Small, Ease.Strike) { Turn = Vec(-140, 0, 60) },
                    new(dusk, 1.4f, .3f, Near - .9f, Small, Ease.Fall) { Turn = Vec(-300, 0, 160) },
                ]
            )
            .Thud(sent, ArtCues.Cloth)
            .Thud(lands, ArtCues.Knock)
            .Thud(opens, ArtCues.Pop);
        // The glove is fully out 4 frames after the start, which is why the blow below is set at
        // opens + 4. Its last key is at opens + 21, just before it is removed at dusk.
        Jump(action, opens, dusk, Near, .08f, 1.42f, Small, isUpright: true);
        // This hit takes the whole of power * Before, since there is just one before the final
        // blow.
        action
            .Blow(opens + 4, "DamageHF", power * Before, "Hit_Heavy", CommonCues.HitMedium, Calls.Hurt)
            .Shake(opens + 4, 12, 1.4f)
            .Thud(dusk + 8, ArtCues.Wind);
        // The second one is larger, and comes by air.
        foreach (var (thing, size, turn) in ((string, float, float)[])[("PostParcel", Large, 180), ("PostChute", 1.2f, 0)])
            action.Thing(
                thing,
                end + Over,
                [
                    new(evening, .3f, Hangs + 3.6f, Apart, size) { Turn = Vec(turn, 0, 8) },
                    new(blow + 12, -.15f, Hangs + 1.0f, Apart, size) { Turn = Vec(turn, 0, -7) },
                    new(end - 6, 0, Hangs, Apart, size) { Turn = Vec(turn, 0, 0) },
                    new(end, 0, Hangs + .3f, Apart, size, Ease.Strike) { Turn = Vec(turn, 0, 0) },
                    new(end + Over, .3f, Hangs + .1f, Apart, size) { Turn = Vec(turn, 0, 6) },
                ]
            );
        // Started 4 frames early so that the glove is fully out at end. The parcel hangs upside
        // down with its floor at Hangs, so the glove starts just under the floor at 4.9 and shoots
        // down to 2.25.
        Jump(action, end - 4, end + Over, Apart, Hangs - .1f, 2.25f, Large, isUpright: false);
        action
            .Thud(blow, ArtCues.Ding)
            .Thud(end - 4, ArtCues.Pop)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Stamp)
            .Shake(end, 28, 2)
            .Film(at, new("FirstPostCamera", dusk), new(Beat.Name, evening, Alone: true), new("SecondPostCamera", end + 2));
        return end;
    }

    /// <summary>A glove on its spring leaves a parcel, and stays there, nodding.</summary>
    private static void Jump(ActionBuilder action, int at, int until, float front, float from, float to, float size, bool isUpright)
    {
        // Turning by 180 degrees about x points glove and spring downwards.
        var (turn, hit) = (Vec(isUpright ? 0 : 180, 0, 0), at + 4);
        // A length, so it must be positive when the glove goes down as well: from 4.9 to 2.25
        // gives 2.65. The direction comes from turn.
        var reach = MathF.Abs(to - from);
        (int Frame, float Share, Ease Ease)[] way =
        [
            (at, .2f, Ease.Sine),
            (hit, 1, Ease.Strike),
            (hit + 6, .56f, Ease.Sine),
            (hit + 11, .78f, Ease.Sine),
            (hit + 17, .66f, Ease.Sine),
        ];
        // Glove and spring use the same frames and shares, so the spring's end stays at the glove.
        // At a share of .56 in the first jump the glove is at .08 + 1.34 * .56 = .83, and the
        // spring, one metre long as built, is stretched to .75 from its foot at .08. The later
        // shares swing around .66, which gives the nodding.
        action
            .Thing(
                "PostGlove",
                until,
                [.. way.Select(key => new Waypoint(key.Frame, 0, from + (to - from) * key.Share, front, size, key.Ease) { Turn = turn })]
            )
            .Thing(
                "PostSpring",
                until,
                [
                    .. way.Select(key => new Waypoint(key.Frame, 0, from, front, Ease: key.Ease)
                    {
                        Turn = turn,
                        Stretch = Vec(size, reach * key.Share, size),
                    }),
                ]
            );
    }

    /// <summary>The whole day is a letter: its edge runs along the horizon, and the stamps tell the hour.</summary>
    private static void Day(Prop prop)
    {
        Paint white = new(0xFFFDF6, Shines: true),
            red = new(0xF0504E, Shines: true),
            blue = new(0x3A78E0, Shines: true),
            yellow = new(0xFFD23A, Shines: true),
            fold = new(0xD8C8E8, Shines: true),
            night = new(0x2A2A78, Shines: true),
            noon = new(0x7ADCF4, Shines: true);
        // Turns a share of the circle into a place: 0 lies ahead on +z, .25 on +x and .5 behind.
        // The sky, the ground, the border and the letters use it, so they agree on where morning
        // and evening are.
        static Vector3 Around(float turns, float away, float high)
        {
            var (sin, cos) = MathF.SinCos(turns * Turn);
            return Vec(sin * away, high, cos * away);
        }
        // Morning, afternoon, sunset, evening, and round the other way.
        (float From, float To, Paint Paint)[] hours =
        [
            (-.21f, .21f, new(0xFFF0B0, 0x5AC4F4, Shines: true)),
            (.21f, .25f, new(0xFFDCA0, 0x78B0E8, Shines: true)),
            (.25f, .29f, new(0xFFB088, 0x8078D0, Shines: true)),
            (.29f, .71f, new(0xFF8A6E, 0x3A2A86, Shines: true)),
            (.71f, .75f, new(0xFFB088, 0x8078D0, Shines: true)),
            (.75f, .79f, new(0xFFDCA0, 0x78B0E8, Shines: true)),
        ];
        // The six spans join without gaps from -.21 to .79, one full turn. Morning and evening
        // take .42 each, and the narrow ones between soften the change. A moved boundary has to be
        // changed in both neighbours.
        foreach (var (from, to, paint) in hours)
            prop.Surface(
                paint,
                10,
                12,
                (u, v) =>
                {
                    // At v = 0 the angle is -.12 of a quarter turn, almost 11 degrees below the
                    // horizon, so no gap opens above the ground. At v = 1 it is straight up.
                    var (up, flat) = MathF.SinCos((v * 1.12f - .12f) * Pi / 2);
                    return Around(from + (to - from) * u, flat * Worlds.Far, up * Worlds.Far);
                },
                static (_, v) => Math.Clamp((v - .1f) / .6f, 0, 1),
                line: 0
            );
        // The blend is 0 towards the morning, at u = 0, and rises to v at u = .5, so the ground
        // takes its second colour with distance and on the evening side.
        prop.Surface(
            new(0xF6D6A0, 0xA87AC0, Shines: true) { Light = Worlds.GroundLight },
            40,
            6,
            static (u, v) => Around(u, v * Worlds.Far, .03f),
            static (u, v) => v * SmoothStep(.2f, .8f, .5f - .5f * MathF.Cos(u * Turn)),
            line: 0
        );
        // A multiple of 4, so the sequence red, white, blue, white closes without a seam.
        const int Stripes = 96;
        // Adding v * .7 moves the upper edge by .7 of a stripe, which slants the border like that
        // of an airmail letter. The lambda reads the loop variable i, so the code relies on
        // Surface calling it before i moves on.
        for (var i = 0; i < Stripes; i++)
            prop.Surface(
                i % 4 == 0 ? red
                    : i % 4 == 2 ? blue
                    : white,
                1,
                1,
                (u, v) => Around((i + u + v * .7f) / Stripes, 13.4f, v * 1.5f),
                line: 0
            );
        // Rows of letter boxes.
        for (var i = 0; i < 11; i++)
        {
            // The remainders vary distance, height and tilt without random numbers, so the scene
            // looks the same each time. The tilt stays between -12 and 11 degrees: i = 1 gives 37
            // % 24 - 12 = 1.
            var (at, turn) = (
                Around((i + .5f) / 11, 11.2f + i % 3 * .6f, 1.1f + i % 2 * .3f),
                Euler(0, (i + .5f) * 360 / 11, i * 37 % 24 - 12)
            );
            // Places a point on the face turned to the middle. The letter is .06 thick to either
            // side, so .09 puts folds and seal in front of the paper.
            Vector3 On(float x, float y) => at + Vector3.Transform(Vec(x, y, -.09f), turn);
            prop.Box(at, Vec(1.45f, 1.0f, .06f), white, turn, line: 0)
                .Rod(On(-1.4f, .95f), On(0, -.1f), .035f, fold, line: 0)
                .Rod(On(1.4f, .95f), On(0, -.1f), .035f, fold, line: 0)
                .Ball(On(0, -.1f), Vec(.24f, .24f, .06f), red, turn, columns: 14, line: 0);
        }
        foreach (var isMorning in (bool[])[true, false])
        {
            var side = isMorning ? 1 : -1;
            // The angles -16 and 164 follow from the places: 3.4 sideways at 11.4 away is about 16
            // degrees, so both stamps face the middle of the scene. Moving a stamp means working
            // out its angle again.
            var (at, turn) = (Vec(side * -3.4f, isMorning ? 5.6f : 7.4f, side * 11.4f), Euler(-16, isMorning ? -16 : 164, -8));
            // A larger nearer brings a part towards the middle. The layers of a stamp need rising
            // values, or the picture would cover the sun.
            Vector3 On(float x, float y, float nearer) => at + Vector3.Transform(Vec(x, y, -nearer), turn);
            prop.Plate(at, turn, Perforated(2.6f, 3.1f), .05f, white, line: 0)
                .Box(On(0, 0, .10f), Vec(2.1f, 2.6f, .04f), isMorning ? noon : night, turn, line: 0)
                .Ball(On(0, .3f, .2f), Vec(1.15f, 1.15f, .06f), yellow, turn, columns: 28, line: 0);
            // Twelve rays make a sun. For the evening, a disc in the colour of the night lies in
            // front of the yellow one and off its centre, which leaves a crescent.
            if (isMorning)
                for (var ray = 0; ray < 12; ray++)
                {
                    // A ray stands at this angle from the top, and turning it by -ray * 30 degrees
                    // makes it point away from the centre.
                    var (sin, cos) = MathF.SinCos(ray * Turn / 12);
                    prop.Box(
                        On(sin * 1.55f, .3f + cos * 1.55f, .2f),
                        Vec(.07f, .20f, .03f),
                        yellow,
                        turn * Euler(0, 0, -ray * 30),
                        line: 0
                    );
                }
            else
                prop.Ball(On(.5f, .65f, .3f), Vec(.95f, .95f, .06f), night, turn, columns: 28, line: 0);
        }
    }

    private static Vector2[] Perforated(float half, float tall)
    {
        // Notches along one side. A side gets twice as many points, 18, of which the odd ones are
        // pulled in to .94 of their distance from the centre.
        const int Holes = 9;
        var corners = new Vector2[] { new(-half, -tall), new(half, -tall), new(half, tall), new(-half, tall) };
        // A side starts on its own corner and stops one step before the next, so the 72 points
        // hold no corner twice. Dividing by Holes * 2f keeps the fraction; whole numbers would
        // give 0 for the full side.
        return
        [
            .. from side in Enumerable.Range(0, 4)
            from i in Enumerable.Range(0, Holes * 2)
            select Vector2.Lerp(corners[side], corners[(side + 1) % 4], i / (Holes * 2f)) * (i % 2 == 0 ? 1 : .94f),
        ];
    }

    /// <summary>One metre each way, open above.</summary>
    private static void Parcel(Prop prop)
    {
        Paint paper = new(0xD89A5A),
            inner = new(0x7A4A34),
            ribbon = new(0xF0504E);
        // The origin is in the middle of the floor, which is why Play can use the size as the
        // height of the lid and can hang the flipped parcel from the parachute's lines at the same
        // point.
        prop.Box(Vec(0, .04f, 0), Vec(.5f, .04f, .5f), paper);
        foreach (var side in (float[])[-1, 1])
            prop.Box(Vec(side * .47f, .5f, 0), Vec(.035f, .5f, .5f), paper)
                .Box(Vec(0, .5f, side * .47f), Vec(.5f, .5f, .035f), paper)
                .Box(Vec(side * .42f, .5f, 0), Vec(.01f, .46f, .42f), inner, line: 0)
                .Box(Vec(0, .5f, side * .42f), Vec(.42f, .46f, .01f), inner, line: 0)
                .Box(Vec(side * .51f, .5f, 0), Vec(.012f, .5f, .07f), ribbon, line: 0)
                .Box(Vec(0, .5f, side * .51f), Vec(.07f, .5f, .012f), ribbon, line: 0)
                .Box(Vec(-.26f, .74f, side * .515f), Vec(.13f, .10f, .008f), 0xFFFDF6, line: 0);
    }

    private static void Lid(Prop prop)
    {
        // A little wider than the box (.54 against .5), and its lower edge at -.03 reaches down
        // over the walls.
        prop.Box(Vec(0, .03f, 0), Vec(.54f, .06f, .54f), 0xE4AC6C)
            .Box(Vec(0, .07f, 0), Vec(.07f, .04f, .55f), 0xF0504E, line: 0)
            .Box(Vec(0, .07f, 0), Vec(.55f, .04f, .07f), 0xF0504E, line: 0);
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .17f, .18f, 0), Vec(.17f, .09f, .07f), 0xF0504E, Euler(0, 0, side * 24), columns: 12);
    }

    /// <summary>One metre long.</summary>
    private static void Spring(Prop prop) =>
        prop.Surface(
            new(0xC8D4E8, Gloss: .8f),
            8,
            130,
            static (u, v) =>
            {
                // u goes round the wire, v climbs one metre in eight coils of radius .15. The 130
                // steps leave about 16 for a coil; with far fewer it would look angular. Jump
                // depends on the length of one, as it stretches y by the metres it needs.
                var ((across, along), (sin, cos)) = (MathF.SinCos(u * Turn), MathF.SinCos(v * 8 * Turn));
                return Vec(sin, 0, cos) * (.15f + .028f * along) + Vec(0, v + .022f * across, 0);
            }
        );

    /// <summary>
    /// The cuff reaches down to -.34, below the origin where the spring ends, so it covers the
    /// joint.
    /// </summary>
    private static void Glove(Prop prop) =>
        prop.Ball(Vec(0, .08f, 0), Vec(.32f, .30f, .29f), new(0xF03A4A, 0xFF7A6A, Gloss: .6f), roundness: .8f)
            .Ball(Vec(.25f, -.04f, -.12f), Vec(.12f, .20f, .13f), new(0xF03A4A, 0xFF7A6A, Gloss: .6f), Euler(0, 0, -16))
            .Turned(0xFFFDF6, Vec(0, -.34f, 0), Quaternion.Identity, [(.20f, 0), (.24f, .08f), (.21f, .18f)], 18);

    /// <summary>Its lines meet at the origin.</summary>
    private static void Chute(Prop prop)
    {
        const int Gores = 12;
        Paint[] cloth = [new(0xF0504E), new(0xFFFDF6), new(0x3A78E0), new(0xFFFDF6)];
        for (var i = 0; i < Gores; i++)
        {
            prop.Surface(
                cloth[i % 4],
                4,
                8,
                (u, v) =>
                {
                    // v = 0 is the rim, at radius 1.45 and height .9, and v = 1 the top at 1.85.
                    // As in the border of the letter, the lambda reads i while the loop is still
                    // at this gore.
                    var ((sin, cos), (up, flat)) = (MathF.SinCos((i + u) * Turn / Gores), MathF.SinCos(v * Pi / 2));
                    // The cloth bulges by 7 percent in the middle of a gore and by nothing at its
                    // edges, so neighbours meet without a gap.
                    var full = 1 + .07f * MathF.Sin(u * Pi);
                    return Vec(sin * flat * full, 0, cos * flat * full) * 1.45f + Vec(0, .9f + up * .95f, 0);
                }
            );
            // Six lines run from the origin to every second seam, at the same radius and height as
            // the rim. A changed rim needs the same numbers here.
            var (x, z) = MathF.SinCos(i * Turn / Gores);
            if (i % 2 == 0)
                prop.Rod(default, Vec(x * 1.45f, .9f, z * 1.45f), .014f, 0xFFFDF6, line: 0);
        }
    }
}
