/*
 * Stages a finale in which a giant shadow grows up behind the fighter, reaches over with one hand
 * and flicks the opponent away. Play lays sky, figure, hands, blows, sounds and cameras along one
 * line of frames tied to at and blow, while Body gives the fighter's own poses as a separate chain
 * of steps. Things binds names to the builders Night, Friend and Hand, and Play, Answer and
 * Keepsake reach the models through those names alone. Films does the same for the cameras, and
 * Ending goes on from the frame where the last film of Play stops.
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

/// <summary>The fighter sets down the candle, and the giant shadow flicks the opponent away.</summary>
public sealed class MyTallFriend : Finale
{
    /// <summary>Pose while the shadow attacks: the fighter hides behind both hands.</summary>
    private static readonly Pose shy = Stand with
    {
        Hips = Vec(0, -.10f, 0),
        Spine = Vec(12, 0, 4),
        Head = Vec(4, 0, 9),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.04f, -.42f, .50f), Vec(1, -.7f, 0), inwards, .3f),
        RightArm = new(Vec(.04f, -.48f, .46f), Vec(1, -.7f, 0), inwards, .3f),
        LeftLeg = new(Vec(.07f, 0, .03f), Vec(-.1f, 0, 1), 2),
        RightLeg = new(Vec(.07f, 0, -.03f), Vec(-.1f, 0, 1), 2),
    };

    /// <summary>Pose after the hit: the fighter points up at the shadow.</summary>
    private static readonly Pose tells = Explain with
    {
        Head = Vec(-8, 0, 6),
        Expression = Expression.Surprise,
        RightArm = new(Vec(.44f, .46f, .22f), Vec(.9f, -1, 0), Vec(-.6f, 0, .4f), 1, Points: 1),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "TallRiseCamera",
            [
                Metres(0, Vec(.7f, .9f, 3.2f), Vec(0, 1.1f, 0), 50, 2),
                Metres(.35f, Vec(.7f, .8f, 3.3f), Vec(0, 1.4f, 0), 54),
                Metres(.6f, Vec(.5f, .5f, 3.6f), Vec(0, 2.9f, -1), 72, -3),
            ]
        ),
        Away,
        (
            "TallFlickCamera",
            // From the front, so that shadow and fighter are visible.
            [Metres(0, Vec(2.6f, 1.9f, 8.2f), Vec(0, 2.3f, 1.6f), 60, 3), Metres(.8f, Vec(2.5f, 1.5f, 7.8f), Vec(0, 2.2f, 2.2f), 60, -2)]
        ),
    ];

    /// <summary>
    /// The last film in Play runs until end + 2 as well, so the two numbers must change together,
    /// or the cameras overlap or leave a gap.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    /// <summary>
    /// One builder makes both hands. They need separate names because Play takes the bent one away
    /// and shows the straight one in the same frame.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("TallNight", Night),
        ("TallFriend", Friend),
        ("TallHand", static prop => Hand(prop, isBent: true)),
        ("TallFlick", static prop => Hand(prop, isBent: false)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("TallFriend", .46f);

    /// <summary>
    /// A pose given twice in a row is a hold: the first step moves there, the second lets time
    /// pass. The steps before tells add up to .55 + .05 + .45 = 1.05, and the wink changes only the
    /// face, so the body stays hidden until the strike.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            shy,
            (.55f, shy, Ease.Linear),
            // Is it over?
            (.05f, shy with { Expression = Expression.Wink }, Ease.Linear),
            (.45f, shy with { Expression = Expression.Wink }, Ease.Linear),
            (.14f, tells, Ease.Strike),
            (1.60f, tells, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Both hands share this height and depth. The straight finger ends 1.15 + .185 = 1.335
        // before the hand's origin, so at Near + .25 its tip comes to about .17 short of Apart.
        const float Palm = 1.55f,
            Near = Apart - 1.75f;
        // The grip begins 12 frames after blow and the flick comes at 46, so for blow = 100 they
        // are 112 and 146.
        var (takes, end) = (blow + 12, blow + 46);
        // The waypoints of the figure stand in rising order only if blow comes later than at + 44,
        // when it has finished growing. Its jump behind the opponent takes a single frame, from
        // end + LooksRound - 1 to end + LooksRound, so that it reads as a cut and not as a glide
        // through the scene. TallHand stops at end exactly where TallFlick starts, at 0, Palm,
        // Near; if one of them moves, the exchange becomes visible. The light blow has count 2,
        // which is why its share of the power is halved.
        action
            .Thing("TallNight", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "TallFriend",
                end + Over,
                [
                    new(at + 6, 0, .05f, -1.75f, .60f) { Stretch = Vec(1, .05f, 1) },
                    new(at + 34, 0, .05f, -1.75f, .60f, Ease: Ease.Strike) { Stretch = Vec(1, .9f, 1) },
                    new(at + 44, 0, .05f, -1.75f, .60f),
                    new(blow, 0, .05f, -1.75f, .60f) { Turn = Vec(6, 0, 4) },
                    new(takes, 0, .05f, -1.85f, .60f) { Turn = Vec(14, 0, 0) },
                    new(end + LooksRound - 1, 0, .05f, -1.85f, .60f) { Turn = Vec(10, 0, 0) },
                    // Then it looks over both of them from behind.
                    new(end + LooksRound, -1.5f, .05f, 8.5f, .60f, Ease.Linear) { Turn = Vec(0, 180, 0) },
                    new(end + Over, -1.5f, .05f, 8.5f, .60f) { Turn = Vec(0, 180, 4) },
                ]
            )
            .Thing(
                "TallHand",
                end,
                [
                    new(takes - 10, .5f, 5.5f, -.5f, .8f),
                    new(takes + 8, 0, Palm, Near, Ease: Ease.Sine),
                    new(end - 8, 0, Palm, Near - .15f) { Stretch = Vec(1.04f, .96f, .96f) },
                    new(end, 0, Palm, Near),
                ]
            )
            .Thing(
                "TallFlick",
                end + Over,
                [
                    new(end, 0, Palm, Near),
                    new(end + 5, 0, Palm + .1f, Near + .25f, Ease: Ease.Strike),
                    new(end + 30, .4f, Palm + 3, Near - 1.6f, .7f),
                ]
            )
            .Thud(at + 8, ArtCues.Grow)
            .Thud(takes, ArtCues.Cloth)
            .Thud(end, ArtCues.Knock)
            .Blow(takes + 8, "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitLight, Calls.Hurt, count: 2, between: .16f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 30, 2.4f)
            .Film(at, new("TallRiseCamera", blow + 2, Alone: true), new("TallFlickCamera", end + 2));
        // The frame of the final blow, not of the last thing on stage: figure, sky and straight
        // hand stay until end + Over.
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "TallHand", blow);

    /// <summary>
    /// Friend and the arm in Hand both use shade, so that the arm passes for part of the figure.
    /// The hand itself has a lighter paint of its own.
    /// </summary>
    private static readonly Paint shade = new(0x4A3A86, 0x6A58A8, Shines: true) { Light = .75f },
        eye = new(0xFFE9A0, Shines: true),
        flame = new(0xFFC04A, Shines: true);

    private static void Night(Prop prop) =>
        prop.Sky(0xF4A88A, 0x5A4A98, .45f)
            .Stars(26)
            .Floor(0xF8E0D8, 0xC8A8D8)
            .Hills(0xC8A8D8, 0x8A78B8, 0xA890C8, 1.3f)
            .Grove(0xE8D8F0, 0xA898C8, 0x6A5A88);

    /// <summary>The fighter's own outline, five times as large, with a candle on its hat.</summary>
    private static void Friend(Prop prop)
    {
        // Each profile pair is a radius and a height, and a radius of 0 closes the top. The parts
        // overlap so that no gap shows: the body ends at 4.7 inside the head, which begins at 5.35
        // - 1.15 = 4.20, and the flame begins at 7.39, just under the tip of the hat at 7.45.
        prop.Turned(
                shade,
                Vec(0, 0, 0),
                Quaternion.Identity,
                [(1.9f, 0), (1.5f, 1.2f), (1.15f, 2.8f), (1.0f, 3.8f), (.5f, 4.5f), (0, 4.7f)],
                24
            )
            .Ball(Vec(0, 5.35f, 0), Vec(1.10f, 1.15f, .95f), shade, columns: 24)
            .Ball(Vec(0, 6.25f, 0), Vec(1.65f, .14f, 1.5f), shade, columns: 26)
            .Turned(shade, Vec(0, 6.3f, 0), Quaternion.Identity, [(.42f, 0), (.40f, 1.1f), (0, 1.15f)], 14)
            .Ball(Vec(0, 7.85f, 0), Vec(.22f, .46f, .22f), flame, columns: 14, line: 0);
        // The head's surface lies at a depth of about .87 here, so eyes centred at .90 stand out a
        // little. The smile below bends the same way: from its middle to i = 8 it rises by .0032 *
        // 64 = .20 and goes back by .12, round the curve of the face.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .42f, 5.45f, .90f), Vec(.18f, .24f, .08f), eye, columns: 14, line: 0)
                .Ball(Vec(side * 1.75f, 2.9f, .5f), Vec(.42f, 1.35f, .42f), shade, Euler(-14, 0, side * 16), columns: 16);
        // A kind smile.
        for (var i = -8; i <= 8; i++)
            prop.Ball(Vec(i * .048f, 4.90f + .0032f * i * i, .90f - .0018f * i * i), new Vector3(.042f), eye, columns: 6, line: 0);
    }

    /// <summary>Seen from the side: a finger behind a thumb, and the same finger when the thumb has let go. Its wrist lies behind.</summary>
    private static void Hand(Prop prop, bool isBent)
    {
        Paint glove = new(0x6A58B0, Shines: true) { Light = .7f };
        // Puts a ball on each joint and a rod from it to the next, all shifted sideways by x. It
        // needs at least one point, because the closing ball reads the last one.
        void Finger(float x, float half, params Vector3[] way)
        {
            for (var i = 0; i + 1 < way.Length; i++)
                prop.Ball(way[i] + Vec(x, 0, 0), new Vector3(half), glove, columns: 14)
                    .Rod(way[i] + Vec(x, 0, 0), way[i + 1] + Vec(x, 0, 0), half, glove);
            // The loop stops one joint early, since a rod needs two ends; this ball rounds off the
            // fingertip.
            prop.Ball(way[^1] + Vec(x, 0, 0), new Vector3(half), glove, columns: 14);
        }
        prop.Ball(Vec(0, .10f, -.75f), Vec(.62f, .60f, .66f), glove, columns: 20);
        // Over a small hat and back to the fighter's shoulder.
        Vector3[] arm = [Vec(0, .22f, -1.20f), Vec(0, .62f, -1.65f), Vec(0, 1.02f, -2.25f), Vec(0, 1.12f, -2.90f), Vec(0, .95f, -3.55f)];
        // Five points make four rods. The last point gets no ball, so the arm is left open at its
        // far end.
        for (var i = 0; i + 1 < arm.Length; i++)
            prop.Ball(arm[i], new Vector3(.33f), shade, columns: 14, line: 0).Rod(arm[i], arm[i + 1], .33f, shade);
        // The three fingers that do not flick are the same in both hands, so only the fourth
        // finger and the thumb seem to move at the exchange.
        foreach (var (x, lift) in ((float, float)[])[(-.42f, .02f), (-.14f, .05f), (.14f, .05f)])
            Finger(x, .175f, Vec(0, .45f + lift, -.45f), Vec(0, .95f + lift, -.10f), Vec(0, 1.25f + lift, .30f));
        // Bent, the finger curls down until its tip is at -.15, .08, where the thumb overlaps it.
        // Let go, it reaches forward to 1.15.
        if (isBent)
            Finger(.42f, .185f, Vec(0, .40f, -.40f), Vec(0, .60f, .15f), Vec(0, .10f, .34f), Vec(0, -.15f, .08f));
        else
            Finger(.42f, .185f, Vec(0, .35f, -.40f), Vec(0, .30f, .30f), Vec(0, .15f, 1.15f));
        // The thumb drops from -.10 to -.30 when it lets go, which clears the way for the finger.
        Finger(.36f, .20f, Vec(0, -.25f, -.60f), Vec(0, -.35f, -.10f), Vec(0, isBent ? -.10f : -.30f, isBent ? .30f : .25f));
    }
}
