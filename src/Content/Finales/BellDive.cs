/*
 * Stages a finishing attack under water: sea and sea floor rise around the fighters, and a diving
 * bell falls on the opponent, bounces and is pulled up again. Things binds names to the model
 * builders, and Play places those models by key times, choosing the harbour or the deep set by
 * isGreatest. Three light hits come before blow and the heavy one when the bell lands, at the time
 * Play returns. Ending takes up the bell's camera from there, and Answer reuses the bell for a
 * short scene with no blow.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>The harbour floods the ring, and her brass diving bell comes down.</summary>
public sealed class BellDive : Finale
{
    private static readonly Paint brass = new(0xE8A83A, 0xFFE08A, Gloss: .6f),
        copper = new(0xB8683A, 0xE89A5A, Gloss: .5f),
        glass = new(0xFFF0A8, 0xFFFFFF, Shines: true),
        iron = new(0x4A5A84),
        weed = new(0x2E9A7A, 0x7CE0A0),
        shell = new(0xFF9AB0);

    /// <summary>
    /// Times count from the key before, which is why .35 can follow .70: the sea film lasts 1.05.
    /// Play changes from the first film to the second at blow - 2.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "SeaCamera",
            [
                Metres(0, Vec(1.7f, 1.0f, -2.2f), Vec(0, 1.2f, 3.0f), 54, -7),
                Metres(.70f, Vec(1.4f, .5f, -2.5f), Vec(0, 2.3f, 3.6f), 60, 5),
                Metres(.35f, Vec(1.5f, .6f, -3.0f), Vec(0, 1.9f, 3.6f), 62, 2),
            ]
        ),
        (
            "BellCamera",
            [
                Metres(0, Vec(2.9f, .5f, .6f), Vec(0, 2.3f, 3.8f), 62, 6),
                // With room for all of it.
                Metres(.40f, Vec(3.9f, .7f, -1.1f), Vec(0, 1.9f, 3.8f), 62, -3, Ease.Fall),
                Metres(.40f, Vec(4.0f, .8f, -1.2f), Vec(0, 1.8f, 3.8f), 60),
            ]
        ),
    ];

    /// <summary>From nearer, the bell would fill the picture.</summary>
    internal override (string Film, int From) Ending(int end) => ("BellCamera", end + 2);

    /// <summary>
    /// Both floors come from one builder, so a change to Floor shows in the harbour and in the deep
    /// alike; only the dye differs.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("HarbourWater", static prop => prop.Sky(0x0E5A8C, 0x6FF0E0, .95f)),
        ("HarbourFloor", Floor),
        ("DeepWater", static prop => prop.Sky(0x3A1E8C, 0xB07AF0, .95f)),
        ("DeepFloor", static prop => Floor(prop.Dyed(75))),
        ("DivingBell", Bell),
    ];

    /// <summary>Sand, weeds, and what people have dropped since there was a quay.</summary>
    private static void Floor(Prop prop)
    {
        Paint near = new(0x2E7AA8, 0x5AC0D0, Shines: true),
            wreck = new(0x1E5A88, Shines: true);
        // A boat, rocks, and sea animals between them.
        prop.Floor(0x9AE0D0, 0x3A9ABC, .07f)
            .Hills(0x3A9ABC, 0x1E6A9A, 0x2E84B0, 1.7f)
            .Ball(Vec(-5.4f, .9f, 9), Vec(3.2f, 1.3f, 1.1f), wreck, Euler(0, 20, 14), line: 0)
            .Rod(Vec(-5.6f, 1.5f, 9), Vec(-4.4f, 6.4f, 9.3f), .11f, wreck, line: 0)
            .Rod(Vec(-6.1f, 4.3f, 9.2f), Vec(-3.4f, 5.0f, 9.2f), .07f, wreck, line: 0);
        // Eleven rocks evenly round a circle. Width and height run through their three steps in
        // different orders: .9, 1.4, 1.9 against .5, 1.4, .95, so the widest rock is not the
        // tallest.
        for (var i = 0; i < 11; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Turn / 11 + .2f);
            prop.Ball(
                Vec(sin * 8.4f, .2f, cos * 8.4f),
                Vec(.9f + .5f * (i % 3), .5f + .45f * (i * 2 % 3), .8f),
                near,
                columns: 12,
                line: 0
            );
        }
        for (var i = 0; i < 22; i++)
        {
            // Whole-number division makes two shoals: i / 11 is 0 for the first eleven fish and 1
            // for the rest, which swim 2.6 radians further round and 1.5 higher. i % 11 strings
            // each shoal out in steps of .10.
            var (sin, cos) = MathF.SinCos(i / 11 * 2.6f + i % 11 * .10f);
            var at = Vec(sin * 7.5f, 3.1f + i / 11 * 1.5f + .38f * MathF.Sin(i * 4), cos * 7.5f);
            // Turns the fish so that its thin side faces the middle and its length lies across the
            // view. Atan2 gives radians and Euler takes degrees. The tail is set off by the same
            // turn, so it stays on the body.
            var way = Euler(0, MathF.Atan2(at.X, at.Z) * 180 / Pi, 0);
            prop.Ball(at, Vec(.24f, .11f, .05f), new(i < 11 ? 0xFFC85Au : 0xFF8AA0u, Shines: true), way, columns: 8, line: 0)
                .Plate(
                    at + Vector3.Transform(Vec(.28f, 0, 0), way),
                    way,
                    [new(-.10f, 0), new(.10f, -.11f), new(.10f, .11f)],
                    .01f,
                    new(i < 11 ? 0xFFC85Au : 0xFF8AA0u, Shines: true),
                    line: 0
                );
        }
        for (var i = 0; i < 16; i++)
        {
            // Steps of 2.4 radians, about 137 degrees, keep clumps from standing in rows, and i %
            // 4 varies the distance from 3.6 to 6.6. Clump 1 comes to about x 3.1, z -3.4 and is
            // left out by the test below, together with any shell it would have had. Whoever moves
            // the cameras must look at that test again.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var root = Vec(sin, 0, cos) * (3.6f + i % 4);
            // From there one looks.
            if (root is { X: > 1.5f, Z: < 1 } or { X: > -1.5f, Z: < -1 })
                continue;
            for (var blade = 0; blade < 3; blade++)
            {
                var (start, tall) = (root + Vec(.34f * blade, 0, .1f * blade), 1.3f + .6f * Chance.At(i, blade));
                // A flat tube that closes to a point: both widths reach 0 at v = 1. Adding i and
                // blade to the wave puts each blade at another phase, so they do not bend alike.
                prop.Surface(
                    weed,
                    6,
                    14,
                    (u, v) =>
                    {
                        var (across, along) = MathF.SinCos(u * Turn);
                        var bend = .16f * MathF.Sin(v * 7 + i + blade);
                        return start + Vec(bend + across * .15f * (1 - v * v), v * tall, along * .05f * (1 - v));
                    },
                    static (_, v) => v
                );
            }
            if (i % 3 == 0)
                prop.Ball(root + Vec(.6f, .12f, .4f), Vec(.26f, .12f, .22f), shell, columns: 10);
        }
    }

    /// <summary>Round windows, a rim of lead, and the chain on which it hangs.</summary>
    private static void Bell(Prop prop)
    {
        // The profile starts at height 0, so a key with y 0 stands the bell on the floor. The
        // radius of .01 at the top all but closes the shell.
        prop.Turned(
                brass,
                default,
                Quaternion.Identity,
                [(1.02f, 0), (1.0f, .5f), (.96f, 1.2f), (.80f, 1.75f), (.42f, 2.08f), (.01f, 2.16f)],
                36
            )
            .Turned(copper, default, Quaternion.Identity, [(1.06f, -.06f), (1.20f, .02f), (1.18f, .20f), (1.02f, .26f)], 36)
            .Turned(copper, Vec(0, 1.28f, 0), Quaternion.Identity, [(.95f, 0), (1.02f, .05f), (.93f, .12f)], 36)
            .Turned(iron, Vec(0, 2.10f, 0), Quaternion.Identity, [(.24f, 0), (.20f, .16f), (.01f, .2f)], 16);
        // A window every 60 degrees, and a rivet halfway between two, at 30 more. The glass is
        // pushed out by 1.06 in x and z but not in height: it reaches about 1.12 from the axis,
        // the copper frame 1.08, so the pane is not buried in it.
        for (var i = 0; i < 6; i++)
        {
            var way = Euler(0, i * 60, 0);
            var at = Vector3.Transform(Vec(0, .76f, .99f), way);
            prop.Ball(at, Vec(.32f, .32f, .09f), copper, way).Ball(at * Vec(1.06f, 1, 1.06f), Vec(.22f, .22f, .07f), glass, way, line: 0);
            prop.Ball(Vector3.Transform(Vec(0, 1.55f, .90f), Euler(0, i * 60 + 30, 0)), new Vector3(.06f), copper, columns: 8);
        }
        // Links are .40 tall and .30 apart, so each overlaps the next by .10. Swapping the x and z
        // radii gives every other link a quarter turn. The chain reaches up to 5.92.
        for (var link = 0; link < 12; link++)
            prop.Ball(Vec(0, 2.42f + .30f * link, 0), link % 2 == 0 ? Vec(.12f, .20f, .05f) : Vec(.05f, .20f, .12f), iron, columns: 10);
    }

    internal override (string Thing, float Metres) Keepsake => ("DivingBell", .4f);

    /// <summary>
    /// The poses last 2.14 in all, with no link to blow. Play's Go moves her meanwhile, so a longer
    /// leap here needs a look at its span too.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Landing,
            (.16f, Landing, Ease.Linear),
            (.12f, Leap, Ease.Strike),
            (.40f, Spread with { Expression = Expression.Joy }, Ease.Sine),
            (.22f, Vanish, Ease.Sine),
            (.08f, AttackPoses.DropKick, Ease.Strike),
            (.50f, AttackPoses.DropKick, Ease.Linear),
            (.20f, Landing, Ease.Sine),
            (.20f, Landing, Ease.Linear),
            (.26f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The bell's first key is at blow - 22, so at should come before that. Damage starts at blow -
    /// 16, while the bell is still high up, and end is the moment it touches the floor.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var end = blow + 24;
        var size = isGreatest ? 1.4f : 1.2f;
        // Sky and floor are both picked by isGreatest and must change as a pair. Go ends with
        // zeros, which brings her back to where she stood. The bell is placed from the opponent,
        // so x 0 and z 0 mean right on him, without Apart. It lands at end, is flattened by end +
        // 3, hops to .6 and is drawn up to 9 by end + 16. The three light hits share Before
        // equally. Slow ends at end - 1, so the landing itself runs at full speed.
        action
            .Thing(isGreatest ? "DeepWater" : "HarbourWater", end + Over, [new(at, 0, -4, 1.6f), new(at + 14, 0, 0, 1.6f)], isSky: true)
            .Thing(
                isGreatest ? "DeepFloor" : "HarbourFloor",
                end + Over,
                [new(at, 0, -2, 1.6f), new(at + 20, 0, 0, 1.6f), new(end + Over, 0, 0, 1.6f) { Turn = Vec(0, 10, 0) }]
            )
            .Effect(at, end + 30, "Bubbles", Node.b_C_Base)
            .EffectOnOpponent(at, end + 6, "Bubbles", Node.b_C_Base)
            .Go(at + 12, end + 26, [(0, 0, 0), (.25f, 0, 1.3f), (.6f, 0, 1.5f), (1, 0, 0)])
            .Thud(at, ArtCues.Splash)
            .Sound(at + 12, FighterCues.Jump)
            .Thing(
                "DivingBell",
                end + 22,
                [
                    new(blow - 22, .5f, 9, 0, size) { Turn = Vec(0, 0, 12) },
                    new(blow, -.2f, 5.2f, 0, size) { Turn = Vec(0, 30, -7) },
                    new(end, 0, .02f, 0, size, Ease.Fall) { Turn = Vec(0, 60, 0) },
                    new(end + 3, 0, 0, 0, size) { Turn = Vec(0, 60, 0), Stretch = Vec(1.10f, .86f, 1.10f) },
                    new(end + 7, 0, .6f, 0, size) { Turn = Vec(0, 64, 8) },
                    new(end + 16, 0, 9, 0, size, Ease.Fall) { Turn = Vec(0, 90, 0) },
                ],
                ofOpponent: true
            )
            .Blow(blow - 16, "DamageHF", power * Before / 3, "Hit_Light", CommonCues.HitLight, Calls.Hurt, count: 3, between: .12f)
            .Thud(end, ArtCues.Bell)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.WallBreak, Calls.Fall)
            .Shake(end, 34, 2)
            .WhenHit(
                at,
                end + 2,
                show => show.Camera("SeaCamera", at, blow - 2).Camera("BellCamera", blow - 2, end + 2).Slow(end - 6, end - 1, .5f)
            );
        return end;
    }

    /// <summary>
    /// A blow earlier than 14 would put the first key before the start, so it is held at 0: with
    /// blow 10 the bell falls the same way in 10 instead of 14. It stops .3 above the floor and is
    /// gone 3 later.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) =>
        action
            .Thing("DivingBell", blow + 3, [new(Math.Max(0, blow - 14), 0, 6, 0), new(blow, 0, .3f, 0, 1, Ease.Fall)], ofOpponent: true)
            .Sound(blow, FighterCues.Clash);
}
