/*
 * Stages a finale in which a whirlwind full of letters surrounds the opponent and a huge stamp
 * comes down on top. Play derives its later frames from blow and sets sky, wind, letters, stamp,
 * blows and cameras on that line, while Body moves the fighter through call, thrown and conducts.
 * The four builders at the end make the models once around their own origin; the waypoints in Play
 * then carry, scale and spin them. Wind, letters, stamp and burst share the depth 3.8, so they
 * have to be moved together.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The ninth wind brings the whole post at once. It is delivered, and stamped.</summary>
public sealed class NinthWind : Finale
{
    private static readonly uint[] roofs = [0xF0605A, 0x4A7AD0, 0xF09A3A];

    /// <summary>
    /// Must stay above thrown, which copies it: static fields are set in the order they are
    /// written, and a copy taken earlier would find no pose.
    /// </summary>
    private static readonly Pose call = Stand with
    {
        Hips = Vec(0, -.08f, 0),
        Spine = Vec(-4, -26, 0),
        Expression = Expression.Grit,
        RightArm = new(Vec(.40f, .30f, -.60f), Vec(.5f, .2f, -1), inwards, .3f),
        LeftArm = new(Vec(.10f, .04f, .90f), Vec(.5f, -1, 0), down, .3f),
        LeftLeg = new(Vec(.20f, 0, .34f), Vec(.4f, 0, 1), 10),
        RightLeg = new(Vec(.22f, 0, -.38f), Vec(.7f, 0, 1), 42, 10),
    };

    /// <summary>
    /// Keeps the hips and legs of call, so the throw comes from the spine, which turns from -26 to
    /// 34, and from the arms.
    /// </summary>
    private static readonly Pose thrown = call with
    {
        Spine = Vec(10, 34, 0),
        Expression = Expression.Shout,
        RightArm = new(Vec(-.04f, .34f, .92f), Vec(.5f, -1, 0), down, .2f),
        // Not behind her, where her hair hangs.
        LeftArm = new(Vec(.16f, -.46f, .16f), Vec(1, -.3f, -.1f), inwards, .8f),
    };

    /// <summary>Conducts with one finger, looking at the camera.</summary>
    private static readonly Pose conducts = (
        LookBack with
        {
            Pelvis = Vec(0, 112, 4),
            Spine = Vec(-4, -4, -6),
            Head = Vec(0, 138, 6),
            Expression = Expression.Triumph,
            RightArm = new(Vec(.22f, .84f, .24f), Vec(.8f, -.3f, -.2f), forwards, .9f, Points: 1),
            LeftArm = OnHip,
        }
    ).Mirrored();

    /// <summary>
    /// PostCamera is used twice by Play, the second time from .6 seconds on. That falls within its
    /// first move, which lasts .9, so a change to these lengths also changes where the second shot
    /// begins.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "PostCamera",
            [
                new(0, Vec(-1.0f, .46f, -1.5f), Vec(-.02f, .84f, 2.0f), 52, 3),
                new(.9f, Vec(-.85f, .30f, -1.7f), Vec(0, 1.05f, 2.0f), 56, -2),
                new(.9f, Vec(-.80f, .34f, -1.6f), Vec(0, .95f, 2.0f), 55),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("PostSky", Sky), ("PostWind", Wind), ("PostLetters", Letters), ("PostStamp", Stamp)];

    internal override (string Thing, float Metres) Keepsake => ("PostStamp", .44f);

    /// <summary>
    /// call, thrown and conducts each come twice, once to reach the pose and once to hold it. The
    /// strike into thrown begins after .16 + .26 = .42.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.16f, call, Ease.Sine),
            (.26f, call, Ease.Linear),
            (.09f, thrown, Ease.Strike),
            (.26f, thrown, Ease.Linear),
            (.24f, conducts, Ease.Sine),
            (.85f, conducts, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The wind has 54 frames to itself before the stamp lands, and the final blow follows 10
        // frames later, so blow = 100 gives 154 and 164. The greatest form only enlarges the
        // stamp; times and power stay the same.
        var stamp = blow + 54;
        var (end, size) = (stamp + 10, isGreatest ? 1.35f : 1);
        // Angles here count on past 360, so that wind and letters spin whole turns between two
        // waypoints. From blow + 6 to stamp, 48 frames, the wind turns by 1200 degrees and the
        // letters by 800, so the letters lag behind the ribbons. Both end at stamp, when the stamp
        // lands in their place. It falls to .9, sinks to .75 until end, and is pulled up out of
        // sight. The small blows each take a fifth of Before: one at blow and a run of four from
        // blow + 10.
        action
            .Thing(
                "PostSky",
                end + Over,
                [new(at, 0, 0, 2), new(end + Over, 0, 0, 2, Ease: Ease.Linear) { Turn = Vec(0, 70, 0) }],
                isSky: true
            )
            .Thing(
                "PostWind",
                stamp,
                [
                    new(at, 0, 0, 3.8f, .05f),
                    new(blow + 6, 0, 0, 3.8f, 1, Ease.Strike) { Turn = Vec(0, 900, 0) },
                    new(stamp, 0, 0, 3.8f, 1.1f, Ease.Linear) { Turn = Vec(0, 2100, 0) },
                ]
            )
            .Thing(
                "PostLetters",
                stamp,
                [
                    new(at + 8, 0, 0, 3.8f, .1f),
                    new(blow + 6, 0, 0, 3.8f, 1, Ease.Strike) { Turn = Vec(0, 300, 0) },
                    new(stamp, 0, .2f, 3.8f, 1.1f, Ease.Linear) { Turn = Vec(0, 1100, 0) },
                ]
            )
            .Thing(
                "PostStamp",
                // Gone before the camera shows the opponent.
                end + 8,
                [
                    new(stamp - 8, 0, 7, 3.8f, size),
                    new(stamp, 0, .9f, 3.8f, size, Ease.Fall),
                    new(end, 0, .75f, 3.8f, size),
                    new(end + 8, 0, 9, 3.8f, size, Ease.Strike),
                ]
            )
            .Sound(at, FighterCues.GatherLong)
            .Thud(at + 6, ArtCues.Wind)
            // The stamp comes down on someone who stands.
            .Blow(blow, "DamageHL", power * Before / 5, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt)
            .Blow(blow + 10, "DamageHR", power * Before / 5, "Hit_Light", CommonCues.HitMedium, Calls.Hurt, count: 4, between: .13f)
            .Thud(stamp, ArtCues.Stamp)
            .Shake(stamp, 20, 1.8f)
            .Effect(stamp, stamp + 1, "Burst_FFFDF6")
            .Offset(0, .6f, 3.8f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Film(
                at,
                new("PostCamera", blow - 14),
                new(Shapes.Beat.Name, blow + 5, Alone: true),
                new("PostCamera", end + 2, FromSeconds: .6f)
            );
        // The final blow falls on this frame; the stamp leaves 8 frames later and the sky stays
        // until end + Over.
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "PostStamp", blow);

    /// <summary>All the islands along one horizon.</summary>
    private static void Sky(Prop prop)
    {
        prop.Sky(0xD8F8B0, 0x2A9AA8).Floor(0x8AD88A, 0xD8F8B0).Hills(0xD8F8B0, 0x7ACB8A, 0xA8E8B0).Grove(0x8ADC6A, 0x3FA060, 0x8A6450);
        // Nine places .7 radians apart run from .2 to 5.8, less than one full circle, so none
        // comes round to the first again. Every third one is a lone cloud.
        for (var i = 0; i < 9; i++)
        {
            // The remainders shuffle height and size without chance, so the sky is the same each
            // time. For i = 4 the height is 3.4 + 0 * .6 = 3.4 and the size .8 + .3 * 2 = 1.4,
            // which puts the cloud under that island at 3.4 - 2.24 = 1.16.
            var (sin, cos) = MathF.SinCos(i * .7f + .2f);
            // So low that their houses are seen, and not only what hangs below them.
            var (up, size) = (3.4f + i * 5 % 4 * .6f, .8f + .3f * (i * 2 % 3));
            if (i % 3 == 2)
                prop.Cloud(Vec(sin * 13, up, cos * 13), 1.7f, new(0xF8FFF0, Shines: true), line: 0);
            else
                prop.Island(Vec(sin * 12, up, cos * 12), size, 0x7ACF5A, 0x6A8A9A, new(0xFFF6DC, roofs[i % 3], 0xFFF6DC, 0xA8E86A))
                    .Cloud(Vec(sin * 13.5f, up - 1.6f * size, cos * 13.5f), .9f, new(0xF8FFF0, Shines: true), line: 0);
        }
    }

    /// <summary>A funnel of ribbons.</summary>
    internal static void Wind(Prop prop)
    {
        const int Ribbons = 7;
        // Each ribbon begins a seventh further along than the one before, which both lifts it and
        // turns it, so together they fill the funnel instead of lying on each other.
        for (var ribbon = 0; ribbon < Ribbons; ribbon++)
        {
            var begin = ribbon / (float)Ribbons;
            prop.Surface(
                new(ribbon % 2 == 0 ? 0x3FC87Au : 0xFFFFFFu, ribbon % 2 == 0 ? 0xC8F02Au : 0xB8F8D0u, Shines: true),
                36,
                2,
                (u, v) =>
                {
                    // u runs along the ribbon and v across it. The radius grows with the square of
                    // the height, from .55 at the foot to about 3.1 at the highest end, which
                    // makes a funnel and not a cone.
                    var up = begin * .8f + u * .62f;
                    var (sin, cos) = MathF.SinCos((u * 1.1f + begin * 3) * Turn);
                    // The width of the band is clamped, so it is full from about up = .77 and does
                    // not grow with the radius above that. The sine of u brings it to nothing at
                    // both ends, so no ribbon ends in a cut edge.
                    var wide = .55f + 1.5f * up * up;
                    // Only threads below, so that the opponent stays visible.
                    var tall = .34f * Math.Clamp(.12f + 1.5f * up * up, 0, 1);
                    return Vec(sin * wide, up * 3.6f + (v - .5f) * tall * MathF.Sin(u * Pi), cos * wide);
                },
                static (u, _) => u,
                line: .8f
            );
        }
    }

    internal static void Letters(Prop prop)
    {
        for (var i = 0; i < 34; i++)
        {
            // The float 17f matters, as whole numbers would divide to 0. Letters i and i + 17
            // share a height, and seventeen steps of 2.39996 radians bring the second almost
            // opposite the first, so 34 letters make 17 pairs that balance each other.
            var up = .15f + i % 17 / 17f * 3.6f;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var wide = .95f + .40f * up;
            var (place, turn) = (Vec(sin * wide, up, cos * wide), Euler(i * 47, i * 81, i * 23));
            // The seal has the letter's own turn and is thicker, .022 against .012, so it shows on
            // both faces however the letter tumbles.
            prop.Box(place, Vec(.20f, .135f, .012f), new(0xFFFDF6, Shines: true), turn)
                .Ball(place, Vec(.045f, .045f, .022f), i % 3 == 0 ? 0xF0435Cu : 0x3FC87Au, turn, columns: 8, line: 0);
        }
    }

    /// <summary>As every post office has one, only larger, and with a duck to hold it by.</summary>
    private static void Stamp(Prop prop)
    {
        // The radius of the straight part of the body, which On uses as well, so the letters stay
        // on the wall if it gets wider.
        const float Sides = 1.06f;
        prop.Turned(0x2E8A58, default, Quaternion.Identity, [(0, 0), (1.0f, .01f), (1.05f, .10f), (1.02f, .16f)])
            .Turned(
                new(0xA82A48, Gloss: .6f),
                Vec(0, .15f, 0),
                Quaternion.Identity,
                [
                    (1.04f, 0),
                    (Sides, .10f),
                    (Sides, .42f),
                    (.98f, .52f),
                    (.62f, .60f),
                    (.50f, .78f),
                    (.66f, .98f),
                    (.62f, 1.04f),
                    (0, 1.06f),
                ]
            )
            .Turned(new(0xFFC83D, Gloss: .9f), Vec(0, .60f, 0), Quaternion.Identity, [(1.0f, 0), (1.07f, .03f), (1.0f, .08f)])
            .Turned(new(0xFFC83D, Gloss: .9f), Vec(0, .88f, 0), Quaternion.Identity, [(.50f, 0), (.57f, .05f), (.50f, .10f)])
            .Duck(Vec(0, 1.16f, 0), 1.7f, Euler(0, 150, 0));
        // A letter on every side.
        for (var i = 0; i < 6; i++)
        {
            // On takes a place on the front wall and swings it round the axis by this letter's
            // turn. The straight wall runs from .25 to .57, and a letter centred at .41 with half
            // its height .15 fits between .26 and .56. Being .05 deep each way and set in by .02,
            // it sticks out by .03.
            var turn = Euler(0, i * 60, 0);
            Vector3 On(float x, float y, float out_) => Vector3.Transform(Vec(x, y, Sides + out_), turn);
            prop.Box(On(0, .41f, -.02f), Vec(.24f, .15f, .05f), 0xFFF8E8, turn)
                .Ball(On(0, .40f, .035f), Vec(.055f, .055f, .02f), 0xF0435C, turn, columns: 10, line: 0);
        }
    }
}
