/*
 * Stages a finishing move in which a shouted speech bubble flies off into a mountain valley and
 * three larger ones come back to hit the opponent. Play sends the call out, then runs one loop
 * over three hit frames that places, sounds and shakes each answer, and lands the heavy blow on
 * the last. The models come from Bubble and Marks, which draw the same bubble with one, two or
 * three marks, and from Valley, which is the scenery. Play and Ending share the frame end + 2,
 * where the move's own film hands over.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>The fighter calls once, and the mountains answer, louder each time.</summary>
public sealed class Echo : Finale
{
    /// <summary>Pose for calling: the hands form a funnel at the mouth, and don't cover the face.</summary>
    private static readonly Pose calls = Stand with
    {
        Hips = Vec(0, -.04f, .04f),
        Spine = Vec(-6, 0, 0),
        Head = Vec(-8, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.14f, .12f, .42f), Vec(1, -.6f, 0), Vec(-.8f, 0, .5f), .15f),
        RightArm = new(Vec(.14f, .12f, .42f), Vec(1, -.6f, 0), Vec(-.8f, 0, .5f), .15f),
        LeftLeg = new(Vec(.24f, 0, .08f), Vec(.5f, 0, 1), 24),
        RightLeg = new(Vec(.24f, 0, -.08f), Vec(.5f, 0, 1), 24),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "EchoValleyCamera",
            [
                Metres(0, Vec(1.8f, 1.9f, -3.0f), Vec(0, 2.5f, 3.8f), 62, -4),
                Metres(.8f, Vec(1.7f, 1.7f, -2.7f), Vec(0, 2.4f, 3.8f), 62, 3),
                Metres(.9f, Vec(1.7f, 1.7f, -2.5f), Vec(0, 2.3f, 4.4f), 62),
            ]
        ),
    ];

    /// <summary>
    /// Goes on with the camera that Play's film shows last, from the frame where that film stops,
    /// so the two values of end + 2 must stay equal.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("EchoValleyCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("EchoValley", Valley),
        ("EchoCall", static prop => Marks(Bubble(prop), 1)),
        ("EchoLouder", static prop => Marks(Bubble(prop), 2)),
        ("EchoLoudest", static prop => Marks(Bubble(prop), 3)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("EchoCall", .4f);

    /// <summary>
    /// The fighter shouts for .62 seconds, then holds a hand to the ear for 1.7 seconds while the
    /// answers arrive.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            calls,
            (.62f, calls, Ease.Linear),
            (.20f, Greetings.HandAtEar, Ease.Strike),
            (1.7f, Greetings.HandAtEar, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Returns the frame of the third answer, 66 frames after blow, and not blow itself. Neither
    /// design nor isGreatest changes anything here.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Frames at which the answers hit. Each answer appears 20 frames before its hit, so the
        // first is on its way at blow - 2, and its wind sounds at blow + 4, just as the outgoing
        // call vanishes.
        int[] comes = [blow + 18, blow + 38, blow + 66];
        var end = comes[^1];
        action
            .Thing("EchoValley", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "EchoCall",
                blow + 4,
                [
                    new(at + 4, .2f, 1.9f, .7f, .12f),
                    new(at + 16, .5f, 2.5f, 1.6f, .5f, Ease.Strike),
                    new(blow + 4, 0, 6.5f, 13, .3f, Ease.Linear),
                ]
            )
            .Thud(at + 4, ArtCues.Whistle);
        // From the left, from the right, and from above, where the largest mountain leans over the opponent.
        (string Call, float Left, float Up, float Size)[] answers =
        [
            ("EchoCall", -5.5f, 4.2f, .75f),
            ("EchoLouder", 5.0f, 5.0f, 1.05f),
            ("EchoLoudest", 0, 7.2f, 1.7f),
        ];
        // The hit frames and the answers are paired by position, so both lists need the same
        // length. A fourth hit frame without a fourth answer would fail on the index, and isLast
        // would also have to move from 2 to 3.
        foreach (var (i, come) in comes.Index())
        {
            var ((call, left, up, size), isLast) = (answers[i], i == 2);
            // An answer keeps a little of the side it came from: -5.5 gives -.33 and 5.0 gives .3,
            // while the last hits in the middle and higher up. After the hit the sign is reversed,
            // so it bounces off to the other side.
            var (aside, above) = (left * .06f, isLast ? 1.55f : 1.3f);
            action
                .Thing(
                    call,
                    come + 20,
                    [
                        new(come - 20, left, up, Apart + 3.5f, size * .2f),
                        // It takes a breath before it comes.
                        new(come - 9, left * .7f, up * .86f, Apart + 1.5f, size, Ease.Strike) { Turn = Vec(0, 0, left * 2) },
                        new(come, aside, above, Apart - .3f, size, Ease.Fall) { Turn = Vec(0, 0, left * -2) },
                        new(come + 4, aside, above - .25f, Apart - .3f, size) { Stretch = Vec(1.2f, .74f, 1) },
                        new(come + 11, -aside, above + .9f, Apart - .3f, size, Ease.Strike),
                        new(come + 20, -left * .2f, above + 2.6f, Apart, .05f),
                    ]
                )
                .Thud(come - 14, ArtCues.Wind)
                .Thud(come, isLast ? ArtCues.Bell : ArtCues.Pop)
                .Shake(come, 14 + 8 * i, 1 + .6f * i);
            // The first two answers split the Before share evenly, hence the 2. The last one is
            // left out because its heavy blow is added after the loop.
            if (!isLast)
                action.Blow(come, "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt);
        }
        action
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Film(at, new(Beat.Name, blow - 4, Alone: true), new("EchoValleyCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "EchoCall", blow, .7f, rests: 1.8f);

    /// <summary>Mountains that lean in to hear better.</summary>
    internal static void Valley(Prop prop)
    {
        // The sky, floor and hills come first, and the nine mountains below are added to the same
        // prop.
        prop.Sky(0xF8C8A0, 0x5A6AC0, .6f).Floor(0xA8C890, 0xC8B8D8).Hills(0xC8B8D8, 0x8A7AB8, 0xA898D0, 1.2f).Stars(12);
        for (var i = 0; i < 9; i++)
        {
            // The half step puts the mountains at 20, 60, 100 degrees and so on, so that none
            // stands straight ahead at 0 and the view down the valley stays open between the first
            // and the last.
            var (sin, cos) = MathF.SinCos((i + .5f) * Turn / 9);
            // Heights repeat in threes, 5.5, 7.3 and 9.1, while the colours alternate in twos, so
            // neighbours differ in both. The snow's profile is also given in parts of the height:
            // it runs slightly outside the rock and ends at 1.01 times the height, so the rock's
            // tip doesn't poke through.
            var (tall, foot) = (5.5f + 1.8f * (i % 3), Vec(sin * 12.6f, 0, cos * 12.6f));
            prop.Turned(
                    new(i % 2 == 0 ? 0x7A6AB0u : 0x9080C0u, Shines: true),
                    foot,
                    Euler(0, 0, 0),
                    [(3.0f, 0), (2.3f, tall * .35f), (1.3f, tall * .72f), (.35f, tall * .97f), (0, tall)],
                    9,
                    line: 0
                )
                .Turned(
                    new(0xFFF6F0, Shines: true),
                    foot + Vec(0, tall * .74f, 0),
                    Quaternion.Identity,
                    [(1.36f, -.25f), (1.0f, tall * .10f), (.38f, tall * .235f), (0, tall * .27f)],
                    9,
                    line: 0
                );
        }
    }

    /// <summary>
    /// Set after Things in the text, which does no harm, as the builders there read it only when
    /// they are called.
    /// </summary>
    private static readonly Paint white = new(0xFFFFFF, Shines: true) { Light = .9f };

    /// <summary>A speech bubble: its front to the camera, and a tail to the speaker.</summary>
    internal static Prop Bubble(Prop prop) =>
        prop.Ball(Vec(0, .9f, 0), Vec(1.0f, .78f, .10f), white, roundness: .7f, columns: 30)
            .Plate(Vec(0, .12f, 0), Quaternion.Identity, [new(-.34f, .22f), new(.12f, .22f), new(-.42f, -.32f)], .05f, white);

    /// <summary>
    /// Expects a bubble already drawn in the same prop. The marks sit at z -.13, nearer to the
    /// camera than the bubble's thin body, or they would sink into it.
    /// </summary>
    private static void Marks(Prop prop, int count)
    {
        Paint red = new(0xE8485A, Shines: true);
        for (var i = 0; i < count; i++)
        {
            // Centres the row whatever the count: one mark stands at 0, two at -.23 and .23, three
            // at -.46, 0 and .46.
            var aside = (i - (count - 1) / 2f) * .46f;
            prop.Plate(
                    Vec(aside, 1.08f, -.13f),
                    Quaternion.Identity,
                    [new(-.17f, .40f), new(.17f, .40f), new(.08f, -.22f), new(-.08f, -.22f)],
                    .03f,
                    red,
                    line: 0
                )
                .Ball(Vec(aside, .60f, -.13f), Vec(.12f, .12f, .03f), red, columns: 14, line: 0);
        }
    }
}
