/*
 * Drops one mail bag beside the opponent, then a heap of 21 on top, and ends with a letter and the
 * last hit. Play derives its frames in a chain: all is blow + 18, lies is all + 34 and end is lies
 * + 18, so the last hit falls on blow + 70, and shifting one link moves what hangs on it. Night,
 * Letter and Bag build models that Play places by their names in Things. Ending isn't overridden,
 * so ImpactCamera takes over at end + 2, where the last film here stops.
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

/// <summary>One mail bag misses the opponent, thirty-nine don't, and a letter lands on top.</summary>
public sealed class FortyBags : Finale
{
    private static readonly Pose counts = Explain with { Expression = Expression.Serious };

    /// <summary>That was the last one for today.</summary>
    private static readonly Pose calls = Stand with
    {
        Spine = Vec(-8, 10, 0),
        Head = Vec(-14, 0, 6),
        Expression = Expression.Joy,
        RightArm = new(Vec(.20f, .96f, .16f), Vec(.8f, 0, -.4f), forwards, .2f),
        LeftArm = OnHip,
    };

    /// <summary>Looks back at the camera.</summary>
    private static readonly Pose done = LookBack with
    {
        Pelvis = Vec(0, 112, 4),
        Spine = Vec(-4, -6, -6),
        Head = Vec(0, 134, 6),
        Expression = Expression.Triumph,
    };

    /// <summary>
    /// The first number of a key is the seconds since the key before it, not since the start: here
    /// .55 is followed by .25.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        // The opponent watches the first bag pass, then sees the others.
        (
            "FirstBagCamera",
            [
                Metres(0, Vec(1.3f, .8f, .4f), Vec(-.55f, 1.15f, 3.9f), 54, 2),
                Metres(.55f, Vec(1.1f, .7f, .5f), Vec(-.55f, 1.1f, 3.9f), 54),
                Metres(.25f, Vec(1.0f, .5f, .5f), Vec(-.45f, 1.9f, 3.9f), 60, -3),
            ]
        ),
        (
            "AllBagsCamera",
            // She stays in the picture.
            [
                Metres(0, Vec(1.7f, 1.5f, -2.7f), Vec(-.1f, 1.5f, 3.4f), 56, -2),
                Metres(1.2f, Vec(1.15f, 1.4f, -3.4f), Vec(-.1f, 1.6f, 3.5f), 56),
            ]
        ),
    ];

    /// <summary>
    /// BagLetters borrows its builder from NinthWind but has its own name, because finales must not
    /// share names. A change to that builder shows here too.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("BagNight", Night), ("BagBag", Bag), ("BagLetter", Letter), ("BagLetters", NinthWind.Letters)];

    /// <summary>
    /// Must name an entry of Things: SizeOf looks it up with First, which throws when nothing
    /// matches. The bag is about 1.14 wide and 1 high, so the width sets the scale: .18 / .57 =
    /// .32, against .36 for the height.
    /// </summary>
    internal override (string Thing, float Metres) Keepsake => ("BagBag", .36f);

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.20f, counts, Ease.Sine),
            (.26f, counts, Ease.Linear),
            (.09f, calls, Ease.Strike),
            (.70f, calls, Ease.Linear),
            (.24f, done, Ease.Sine),
            (.60f, done, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Needs blow at least 28 frames after at, or the first bag's waiting key at first - 16 would
    /// come before its opening one. Five light hits share .6 of the power and the last one brings
    /// .4.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var (first, all, lies) = (blow - 12, blow + 18, blow + 52);
        var end = lies + 18;
        action
            .Thing(
                "BagNight",
                end + Over,
                [new(at, 0, 0, 2), new(end + Over, 0, 0, 2, Ease: Ease.Linear) { Turn = Vec(0, -60, 0) }],
                isSky: true
            )
            .Thing(
                "BagBag",
                end + 2,
                [
                    new(at, -1.05f, 9, Apart, 1.1f),
                    new(first - 16, -1.05f, 9, Apart, 1.1f),
                    new(first, -1.05f, 0, Apart, 1.1f, Ease.Fall),
                    new(first + 4, -1.05f, 0, Apart, 1.1f) { Stretch = Vec(1.2f, .75f, 1.2f) },
                    new(first + 9, -1.05f, 0, Apart, 1.1f),
                ]
            )
            .Thud(first, ArtCues.Cloth)
            .Shake(first, 10, 1)
            .Effect(first, first + 1, "Puff_F0F8D8")
            .Offset(-1.05f, .1f, Apart)
            .Sound(all - 6, FighterCues.GatherLong)
            .Blow(all + 8, "DamageHF", power * Before / 5, "Hit_Light", CommonCues.KnockDown, Calls.Hurt, count: 5, between: .09f)
            .Shake(all + 8, 34, 1.6f)
            // It takes its time.
            .Thing(
                "BagLetter",
                end,
                [
                    new(lies - 26, -.9f, 5.4f, Apart - .5f) { Turn = Vec(-60, 20, 20) },
                    new(lies - 14, .5f, 4.4f, Apart - .5f) { Turn = Vec(-70, -10, -24) },
                    new(lies, 0, 3.05f, Apart - .2f) { Turn = Vec(-78, 0, 0) },
                    new(end, 0, 3.0f, Apart - .2f) { Turn = Vec(-80, 0, 0) },
                ]
            )
            .Thud(lies, ArtCues.Pop)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Cloth)
            .Effect(end, end + 1, "Burst_FFFDF6")
            .Offset(0, 1.2f, Apart)
            .WhenHit(
                at,
                end + 2,
                show => show.Camera("FirstBagCamera", at, all + 2).Camera("AllBagsCamera", all + 2, end + 2).Alone(all + 26, end - 1)
            );
        // A heap of four layers. The first ones lie around the opponent, who stays visible until the last moment.
        (int Count, float Wide, float High)[] layers = [(9, 1.25f, 0), (7, .80f, .62f), (4, .48f, 1.24f), (1, 0, 1.86f)];
        // Isn't reset between layers, so it gives the order of landing over the whole heap, 0 to
        // 20.
        var number = 0;
        // A bag is 1.15 high but the layers are .62 apart, so they sink into each other and close
        // the heap. The top bag reaches 1.86 + 1.15 = 3.01, close to the letter's resting keys of
        // 3.05 and 3.0: if the layers change, those must follow. In the bottom ring, 1.25 less a
        // bag's radius of .64 leaves about .6 free around the opponent.
        foreach (var (count, wide, high) in layers)
            for (var i = 0; i < count; i++, number++)
            {
                // Odd numbers move on by half a step, which breaks up the even ring. With nine
                // bags a step is 40 degrees, so the first four stand at 0, 60, 80 and 140.
                var (sin, cos) = MathF.SinCos((i + .5f * (number % 2)) * Turn / count);
                // Integer division makes gaps of one and two frames in turn: numbers 0 to 3 land
                // at all + 6, 7, 9 and 10, and number 20 at all + 36. With 7 more frames to
                // settle, that must stay before end, which is all + 52.
                var (left, front, lands) = (sin * wide, Apart + cos * wide, all + 6 + number * 3 / 2);
                action.Thing(
                    "BagBag",
                    end + 1,
                    [
                        new(lands - 14, left, 10 + high, front, 1.15f) { Turn = Vec(0, number * 70, 0) },
                        new(lands, left, high, front, 1.15f, Ease.Fall) { Turn = Vec(0, number * 70 + 40, 0) },
                        new(lands + 3, left, high, front, 1.15f) { Turn = Vec(0, number * 70 + 40, 0), Stretch = Vec(1.1f, .88f, 1.1f) },
                        new(lands + 7, left, high, front, 1.15f) { Turn = Vec(0, number * 70 + 40, 0) },
                    ]
                );
            }
        // A thrown opponent flies through the letters.
        for (var i = 0; i < 3; i++)
            action.Thing(
                "BagLetters",
                end + Over,
                [
                    new(end, 1.2f - i * 1.2f, -1.2f, 5.0f, .5f) { Turn = Vec(0, i * 120, 0) },
                    new(end + 16, 1.2f - i * 1.2f, .3f, 6.2f, 1.5f, Ease.Strike) { Turn = Vec(0, i * 120 + 90, 0) },
                    new(end + Over, 1.2f - i * 1.2f, -.6f, 6.4f, 1.7f) { Turn = Vec(0, i * 120 + 140, 0) },
                ]
            );
        return end;
    }

    /// <summary>The sorting yard in the evening, with lit windows.</summary>
    private static void Night(Prop prop)
    {
        // Play turns this whole model by 60 degrees during the finale, so moon and windows drift
        // slowly past behind the fighters.
        prop.Sky(0x5A6AE0, 0x10164A, .5f)
            .Stars(44)
            .Floor(0x3444A0, 0x5A6AE0)
            .Paved(0x26327E)
            .Hills(0x5A6AE0, 0x222C78, 0x3846A0, 1.6f)
            .Town(new(0x1E2664, 0x161C50, 0xFFD878), away: 12.6f)
            .Ball(Vec(4.5f, 8.4f, 13), Vec(1.7f, 1.7f, 1.7f), new(0xFFF4D0, Shines: true), columns: 32, line: 0);
    }

    /// <summary>As large as a tray, so that it is seen.</summary>
    private static void Letter(Prop prop) =>
        prop.Box(default, Vec(.42f, .28f, .02f), new(0xFFFDF6, Shines: true))
            .Ball(Vec(0, 0, .02f), Vec(.08f, .08f, .03f), 0xF0435C, columns: 12)
            .Ball(Vec(0, 0, -.02f), Vec(.08f, .08f, .03f), 0xF0435C, columns: 12);

    /// <summary>A full bag as it stands, a metre high: it sags, and opens again above the cord.</summary>
    internal static readonly (float Radius, float Height)[] Sack =
        [(0, 0), (.48f, .03f), (.56f, .34f), (.36f, .72f), (.14f, .82f), (.24f, 1)],
        Cord = [(.17f, .79f), (.20f, .83f), (.17f, .87f)];

    /// <summary>
    /// The sack's outline starts at radius 0, which closes the bottom, and ends at .24, which
    /// leaves the mouth open. The cord's .17 to .20 lies just outside the neck's .14, so it isn't
    /// swallowed by the cloth.
    /// </summary>
    private static void Bag(Prop prop) =>
        prop.Turned(0xF0B45A, default, Quaternion.Identity, Sack)
            .Turned(0xB4E81E, default, Quaternion.Identity, Cord)
            .Box(Vec(0, .38f, .52f), Vec(.22f, .15f, .03f), 0xFFFDF6, Euler(-8, 0, 4));
}
