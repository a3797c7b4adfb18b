/*
 * Builds a rainbow band by band over a pencil-drawn landscape, then drops a pot on the opponent as
 * the coloured landscape appears. The list of colours drives much of it: Things makes a band for
 * each entry, Body an arm stroke, and Play a launch and a hit. Play counts back from blow, so that
 * the last band starts on that frame, and forward from it to the pot. World is built twice from
 * the same shapes, which lets the colours arrive without anything moving.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>A colourless world gets all colours at once; the opponent stands at the end of the rainbow.</summary>
public sealed class RainbowsEnd : Finale
{
    /// <summary>
    /// Frames from one band to the next. Body divides it by 60 for its seconds, so strokes and
    /// bands share one beat of about .117 s.
    /// </summary>
    private const int Between = 7;

    /// <summary>Metres of one colour.</summary>
    private const float Wide = .21f;

    /// <summary>
    /// The order goes from the outermost band to the innermost, and is also the order in which they
    /// fly.
    /// </summary>
    private static readonly uint[] colours = [0xFF3E50, 0xFF8A2A, 0xFFD92E, 0x3ED86A, 0x2AC4F4, 0x3A62F0, 0xA04AE8];

    private static readonly Pose right = Stand with
    {
        Hips = Vec(0, -.08f, .02f),
        Spine = Vec(-6, 14, 4),
        Head = Vec(-8, 0, 4),
        Expression = Expression.Joy,
        RightArm = new(Vec(.34f, .80f, .46f), Vec(.8f, -.4f, 0), forwards),
        LeftArm = new(Vec(.40f, -.50f, -.34f), Vec(.6f, -.2f, -1), inwards),
        LeftLeg = new(Vec(.26f, 0, .10f), Vec(.4f, 0, 1), 20),
        RightLeg = new(Vec(.26f, 0, -.12f), Vec(.4f, 0, 1), 24),
    };

    /// <summary>
    /// Mirroring would swap the legs too. Taking them from right keeps the feet still while the
    /// arms change sides. The field has to stay below right, which must be set first.
    /// </summary>
    private static readonly Pose left = right.Mirrored() with { LeftLeg = right.LeftLeg, RightLeg = right.RightLeg };

    /// <summary>Counts the colours.</summary>
    private static readonly Pose counts = Think with { Head = Vec(-4, -6, -6), Expression = Expression.Doubt };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "RainbowCamera",
            [
                Metres(0, Vec(1.5f, 1.5f, -2.7f), Vec(.3f, 1.7f, 3.8f), 62, -3),
                Metres(.9f, Vec(1.4f, 1.2f, -2.5f), Vec(.4f, 2.0f, 3.8f), 62, 2),
            ]
        ),
        Beat,
        (
            "RainbowPotCamera",
            [
                Metres(0, Vec(-.9f, .6f, .2f), Vec(.4f, 2.5f, 3.9f), 66, -4),
                Metres(.35f, Vec(-1.0f, .6f, 0), Vec(.3f, 2.0f, 3.9f), 64, 2),
                Metres(.7f, Vec(-1.1f, .8f, .4f), Vec(.1f, 1.9f, 4.8f), 60),
            ]
        ),
    ];

    /// <summary>
    /// Play finds the bands by the same numbered names. Their middles go from 3.9 m down to 2.64 m
    /// in steps of Wide. The cast is needed because a lambda in a tuple has no type of its own for
    /// Select to infer.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("RainbowPaper", static prop => World(prop, isColoured: false)),
        ("RainbowWorld", static prop => World(prop, isColoured: true)),
        ("RainbowPot", Pot),
        ("RainbowCoins", Coins),
        .. colours.Select(static (colour, i) => ($"RainbowBand{i}", (Action<Prop>)(prop => Band(prop, colour, 3.9f - i * Wide)))),
    ];

    internal override (string Film, int From) Ending(int end) => ("RainbowPotCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("RainbowPot", .38f);

    /// <summary>
    /// Even strokes go to the right, so seven colours end on right and the hold after them stands
    /// still. With an even number, the fighter would change sides once more during that hold.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Stand,
            [
                (.14f, Stand, Ease.Linear),
                .. Enumerable.Range(0, colours.Length).Select(static i => (Between / 60f, i % 2 == 0 ? right : left, Ease.Strike)),
                (.30f, right, Ease.Linear),
                (.14f, counts, Ease.Sine),
                (.62f, counts, Ease.Linear),
                (.14f, Cheer, Ease.Sine),
                (.60f, Happy, Ease.Sine),
                (.34f, temper.Guard, Ease.Sine),
            ]
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const int Flies = 16;
        // The bands hit from blow - 26 to blow + 16. The close look begins at blow + 22 and the
        // pot falls from blow + 46 to blow + 68, which is end.
        var (wonders, falls) = (blow + Flies + 6, blow + Flies + 30);
        var end = falls + 22;
        // The coloured world comes while the pencil one is still there. At .96 of the size and .02
        // higher it lies just inside the other, so it covers it and their surfaces do not
        // coincide.
        action
            .Thing("RainbowPaper", end + Over, [new(at, 0, 0, 2)], isSky: true)
            // All at once.
            .Thing("RainbowWorld", end + Over, [new(end, 0, .02f, 2, .96f)], isSky: true);
        for (var i = 0; i < colours.Length; i++)
        {
            // Counted back from blow: the first band starts at blow - 42, the last at blow itself.
            // One more colour would start the row 7 frames earlier, and at has to leave time for
            // that.
            var fired = blow - (colours.Length - 1 - i) * Between;
            // Turned by -176 degrees, nearly the whole half ring is under the ground; it swings up
            // in 16 frames, tips back by 3 degrees and settles. With its middle at x = 3.2 and
            // radii from 3.9 to 2.64, the near ends come down between -.7 and .56, where the
            // opponent stands. The .01 m steps in depth keep overlapping bands out of one plane.
            // Calls.Hurt goes with every other hit.
            action
                .Thing(
                    $"RainbowBand{i}",
                    end + Over,
                    [
                        new(fired, 3.2f, .03f, Apart + .62f + i * .01f) { Turn = Vec(0, 0, -176) },
                        new(fired + Flies, 3.2f, .03f, Apart + .62f + i * .01f, Ease: Ease.Linear),
                        new(fired + Flies + 4, 3.2f, .03f, Apart + .62f + i * .01f) { Turn = Vec(0, 0, -3) },
                        new(fired + Flies + 9, 3.2f, .03f, Apart + .62f + i * .01f),
                        new(end - 2, 3.2f, .03f, Apart + .62f + i * .01f),
                        // There it belongs.
                        new(end + 6, 2.6f, -.4f, Apart + 7 + i * .01f, 1.9f, Ease.Strike),
                    ]
                )
                .Thud(fired, ArtCues.Rocket)
                .Blow(
                    fired + Flies,
                    "DamageHF",
                    power * Before / colours.Length,
                    "Hit_Light",
                    CommonCues.HitLight,
                    i % 2 == 0 ? Calls.Hurt : -1
                )
                .Thud(fired + Flies, ArtCues.Ding);
        }
        // The pot reaches the opponent on the frame of the blow, is squashed for a moment and tips
        // over as it bounces off. The coins start inside it at a fifth of their size, burst out
        // and sink below the ground before they are taken away.
        action
            .Thing(
                "RainbowPot",
                end + 30,
                [
                    new(falls, .1f, 8, Apart) { Turn = Vec(0, 0, 20) },
                    new(end, 0, 1.85f, Apart, Ease: Ease.Fall),
                    new(end + 3, 0, 1.80f, Apart) { Stretch = Vec(1.12f, .82f, 1.12f) },
                    new(end + 12, .8f, 2.7f, Apart - .4f) { Turn = Vec(-30, 0, -90) },
                    new(end + 30, 1.7f, .3f, Apart - .8f, Ease: Ease.Fall) { Turn = Vec(-50, 0, -200) },
                ]
            )
            .Thing(
                "RainbowCoins",
                end + 34,
                [
                    new(end, 0, 2.2f, Apart, .2f),
                    new(end + 10, .1f, 2.9f, Apart, 1.1f, Ease.Strike) { Turn = Vec(0, 40, 0) },
                    new(end + 34, .1f, -1.8f, Apart, 1.7f, Ease.Fall) { Turn = Vec(0, 90, 0) },
                ]
            )
            .Thud(falls + 2, ArtCues.Whistle)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Bell)
            .Shake(end, 28, 2)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Face(at, end - 1, Apart)
                        .Camera("RainbowCamera", at, wonders)
                        .Camera(Beat.Name, wonders, falls, alone: true)
                        .Camera("RainbowPotCamera", falls, end + 2)
            );
        return end;
    }

    /// <summary>A drawn landscape, in pencil or coloured.</summary>
    private static void World(Prop prop, bool isColoured)
    {
        // Picks one of two colours for the same shape. A colour that does not go through here
        // would already show in the pencil drawing.
        uint Of(uint colour, uint pencil) => isColoured ? colour : pencil;
        prop.Sky(Of(0xE8FBFF, 0xFAFBFD), Of(0x2A9CF4, 0xD2D8E4), .6f)
            .Floor(Of(0x7EDC5A, 0xE8EAF0), Of(0xC8F48A, 0xF2F4F8))
            .Paved(Of(0x6CCB4E, 0xBCC4D2))
            .Hills(Of(0xC8F48A, 0xF2F4F8), Of(0x4AC07A, 0xB4BCCA), Of(0x8AB0F4, 0xCED4E0), 1.2f)
            .Grove(Of(0xFF9AB8, 0xDCE0E8), Of(0xE85A8A, 0x98A2B4), Of(0x8A5A4A, 0x7C8698))
            .Cloud(Vec(-4, 8.5f, 12), 2.2f, new(Of(0xFFFFFF, 0xF4F6FA), Shines: true), line: 0)
            .Cloud(Vec(5, 10, 11), 2.6f, new(Of(0xFFFFFF, 0xF4F6FA), Shines: true), line: 0);
    }

    /// <summary>Half a ring around the origin.</summary>
    private static void Band(Prop prop, uint colour, float away)
    {
        // Two skins .04 m apart: side reverses the direction across the band, which turns the
        // surface to face the other way. The width is .01 more than the distance between bands, so
        // no gap shows between neighbours.
        foreach (var side in (float[])[-1, 1])
            prop.Surface(
                new(colour, Shines: true),
                40,
                1,
                (u, v) =>
                {
                    var (sin, cos) = MathF.SinCos(u * Pi);
                    return Vec(cos, sin, 0) * (away + (v - .5f) * side * (Wide + .01f)) + Vec(0, 0, side * .02f);
                },
                line: 0
            );
    }

    private static void Pot(Prop prop)
    {
        // The outline ends at a radius of .34, which leaves the mouth open. The golden ball fills
        // it and rises to .88.
        prop.Turned(
                new(0x3A3A5E, Gloss: .7f),
                default,
                Quaternion.Identity,
                [(0, 0), (.34f, .03f), (.50f, .26f), (.46f, .52f), (.36f, .62f), (.42f, .72f), (.34f, .74f)],
                24
            )
            .Ball(Vec(0, .70f, 0), Vec(.35f, .18f, .35f), new(0xFFC81E, 0xFFF08A, Gloss: .9f));
        // The first coin lies on top of the gold at .88. The others lie .22 m out and lower, at
        // about .81, as the heap falls away to the sides.
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var away = i == 0 ? 0 : .22f;
            prop.Ball(
                Vec(sin * away, .88f - away * .3f, cos * away),
                Vec(.12f, .03f, .12f),
                new(0xFFD83A, Gloss: .9f),
                Euler(sin * 50, i * 40, cos * 50),
                columns: 12
            );
        }
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .50f, .48f, 0), Vec(.10f, .05f, .08f), 0x3A3A5E, columns: 12)
                .Ball(Vec(side * .22f, .02f, .1f), Vec(.08f, .08f, .08f), 0x3A3A5E, columns: 10);
    }

    private static void Coins(Prop prop)
    {
        for (var i = 0; i < 26; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // The heights start below 0, so the cloud of coins surrounds its origin and grows both
            // ways when Play enlarges it.
            var up = Chance.At(5, i) * 1.3f - .3f;
            prop.Ball(
                Vec(sin * (.5f + .5f * Chance.At(7, i)), up, cos * (.5f + .5f * Chance.At(8, i))),
                Vec(.11f, .11f, .025f),
                new(0xFFD83A, Gloss: .9f),
                Euler(i * 50, i * 70, 0),
                columns: 12
            );
        }
    }
}
