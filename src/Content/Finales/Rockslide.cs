/*
 * Stages a finishing attack in which a hammer blow raises a stone wall behind the opponent and
 * boulders roll down it. Play sets the timeline in frames from blow: the wall rises, five small
 * boulders land in turn, and a large one lands at the frame it returns. Tumble makes the path of
 * each boulder, both there and in Answer. Cliff and Evening build the wall and the backdrop, and
 * Body moves the fighter in seconds beside it all.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>A quarry wall rises behind the opponent, and collapses.</summary>
public sealed class Rockslide : Finale
{
    /// <summary>
    /// The wall and the boulder share stone, so that the boulders look broken from it.
    /// </summary>
    private static readonly Paint stone = new(0xE89A62, 0xF7C98C),
        shade = new(0xC9704E, 0xE89A62),
        edge = new(0xFFD9A0),
        pale = new(0xF2E2C8, 0xFFF6E4),
        vein = new(0xB98A9A),
        far = new(0xD87A62, Shines: true),
        farther = new(0xB05A72, Shines: true);

    /// <summary>
    /// Key times count from the key before, not from the start. The hammer shot waits .32 and moves
    /// for .09, the same as the wind-up (.22 + .10) and strike in Body, so retime them together.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "HammerCamera",
            [
                new(0, Vec(.55f, .60f, 1.55f), Vec(0, .66f, 0), 50, 4),
                new(.32f, Vec(.50f, .72f, 1.40f), Vec(0, .76f, 0), 50, 6),
                new(.09f, Vec(.40f, .20f, 1.9f), Vec(0, .42f, .2f), 54, -4, Ease.Strike),
                new(.20f, Vec(.40f, .24f, 2.0f), Vec(0, .44f, .2f), 52, -3),
            ]
        ),
        (
            "CliffCamera",
            // Past the opponent's shoulder, and up with the stone.
            [
                Metres(0, Vec(1.5f, 1.2f, -2.4f), Vec(-.1f, 1.2f, 3.8f), 52),
                Metres(.26f, Vec(1.4f, .5f, -2.6f), Vec(-.1f, 2.7f, 3.8f), 62, 4, Ease.Strike),
                Metres(.60f, Vec(1.3f, .5f, -2.5f), Vec(-.1f, 2.5f, 3.8f), 60, 2),
            ]
        ),
        (
            "BoulderCamera",
            [
                Metres(0, Vec(2.3f, .5f, -.3f), Vec(.1f, 2.5f, 3.9f), 66, -5),
                Metres(.50f, Vec(2.2f, .5f, -.4f), Vec(.1f, 2.0f, 3.9f), 64, -2, Ease.Fall),
            ]
        ),
        Away,
    ];

    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("Cliff", Cliff),
        ("QuarryEvening", Evening),
        (
            "Boulder",
            static prop =>
                prop.Rock(default, .95f, pale, 3).Rock(Vec(.25f, .3f, .3f), .72f, stone, 12).Rock(Vec(-.35f, -.25f, -.3f), .62f, vein, 21)
        ),
    ];

    /// <summary>Cut in steps, as quarries are, with a rope's ring in each.</summary>
    private static void Cliff(Prop prop)
    {
        // Each step is 1.25 higher and .42 further back than the last, and shifted sideways by a
        // quarter unit one way or the other, so the joints don't line up. The outer columns come
        // forward, which bends the wall around the opponent.
        for (var step = 0; step < 6; step++)
        for (var column = -2; column <= 2; column++)
        {
            // The step factor 11 exceeds the five columns, so no two boxes ask with the same
            // number. Each use has its own k, to keep height, depth and tilt from sharing a draw.
            float Any(int k) => Chance.At(step * 11 + column, k);
            var tall = .72f + .1f * Any(1);
            // The test for shade comes first and wins. The edge test matches one column in each
            // step, but in steps 0, 2 and 4 that box is already shade, so edge shows only in steps
            // 1, 3 and 5.
            prop.Box(
                Vec(column * 1.45f + (step % 2 - .5f) * .5f, step * 1.25f + .5f, step * .42f + MathF.Abs(column) * -.35f + .3f * Any(2)),
                Vec(.80f, tall, .9f),
                (step + column) % 3 == 0 ? shade
                    : (step * 2 + column) % 5 == 0 ? edge
                    : stone,
                Euler(3 * Any(3), 8 * (Any(4) - .5f), 3 * (Any(5) - .5f))
            );
        }
    }

    /// <summary>Dust before a low sun, and more of the same stone in every direction.</summary>
    private static void Evening(Prop prop)
    {
        prop.Sky(0xFFC46A, 0x5A3AA0, .7f).Floor(0xA8566A, 0xE8905A).Paved(0x8E4460);
        for (var i = 0; i < 22; i++)
        {
            // The draw moves each rock by part of its twenty-second of the circle, which breaks
            // the even spacing without letting them change order.
            var (sin, cos) = MathF.SinCos((i + .3f * Chance.At(4, i)) * Turn / 22);
            var tall = 2.2f + 3.4f * Chance.At(8, i);
            // The centre is raised by half of tall, so higher rocks rise further while their feet
            // stay in the ground.
            prop.Ball(
                Vec(sin, 0, cos) * (13 + 2 * Chance.At(2, i)) + Vec(0, tall * .5f, 0),
                Vec(2.4f, tall, 1.6f),
                i % 3 == 0 ? far : farther,
                Euler(0, i * 360f / 22, 0),
                roundness: .1f,
                columns: 12,
                line: 0
            );
        }
    }

    internal override (string Thing, float Metres) Keepsake => ("Cliff", .4f);

    /// <summary>
    /// After the strike the fighter has .42 + .30 + .60 s, about 79 frames, before returning to
    /// guard. That outlasts the 66 frames from blow to end.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.22f, HammerWindUp, Ease.Sine),
            (.10f, HammerWindUp, Ease.Linear),
            (.09f, Hammer, Ease.Strike),
            (.42f, Hammer, Ease.Linear),
            // The fighter stands still while it falls.
            (.30f, Planted with { Expression = Expression.Serious }, Ease.Sine),
            (.60f, Planted with { Expression = Expression.Serious }, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const int Stones = 5,
            Between = 6;
        // The small boulders must all land before this. The last lands at blow + 16 + 4 * 6 + 15 =
        // blow + 55; a seventh would land at blow + 67, after the final blow.
        var end = blow + 66;
        // The wall's top row is centred at 6.75, so a start at -8 hides it below the ground. It is
        // up at blow + 17, one frame after the first boulder sets off. The evening begins at blow
        // + 3, where the camera changes.
        action
            .Thing("QuarryEvening", end + Over, [new(blow + 3, 0, 0, 2)], isSky: true)
            .Effect(blow, blow + 1, "Crater")
            .Offset(0, .1f, .7f)
            .Sound(blow, FighterCues.Finisher)
            .Thud(blow + 3, ArtCues.Stone)
            .Shake(blow, 34, 1.4f)
            .Thing("Cliff", end + 30, [new(blow + 2, 0, -8, 3.4f), new(blow + 17, 0, 0, 3.4f, Ease: Ease.Strike)], ofOpponent: true);
        // The side walls follow six frames behind the main one and are turned inwards to close the
        // scene.
        if (isGreatest)
            foreach (var side in (int[])[-1, 1])
                action.Thing(
                    "Cliff",
                    end + 30,
                    [
                        new(blow + 8, side * 4.6f, -8, .4f) { Turn = Vec(0, side * 68, 0) },
                        new(blow + 23, side * 4.6f, 0, .4f, Ease: Ease.Strike) { Turn = Vec(0, side * 68, 0) },
                    ],
                    ofOpponent: true
                );
        for (var i = 0; i < Stones; i++)
        {
            // Sides alternate while the start spreads and the stones grow: left is .5, -.8, 1.1,
            // -1.4, 1.7 and size goes from .34 to .54.
            var (from, side) = (blow + 16 + i * Between, i % 2 == 0 ? 1 : -1);
            Tumble(action, from, from + 15, side * (.5f + .3f * i), side * .35f, .34f + .05f * i);
            action
                .Blow(from + 15, "DamageHF", power * Before / Stones, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
                .Thud(from + 15, CommonCues.KnockDown);
        }
        Tumble(action, end - 24, end, .4f, 0, isGreatest ? 1.45f : 1.2f);
        // The three cameras must meet: each starts on the frame where the one before stops, and
        // the last ends where Ending takes over. The slow motion stops two frames before the blow,
        // so the impact runs at normal speed.
        action
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, CommonCues.WallBreak)
            .Shake(end, 34, 2)
            .EffectOnOpponent(end, end + 1, "Crater")
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("HammerCamera", at, blow + 3, alone: true)
                        .Camera("CliffCamera", blow + 3, end - 32)
                        .Camera("BoulderCamera", end - 32, end + 2)
                        .Slow(end - 8, end - 2, .5f)
            );
        return end;
    }

    /// <summary>Down the steps, onto the opponent.</summary>
    private static void Tumble(ActionBuilder action, int from, int end, float left, float goal, float size)
    {
        // Whole frames, rounded down: a fall from 16 to 31 has its middle at 23.
        var half = (from + end) / 2;
        // The boulder comes off the wall's top, 3.4 behind the opponent, and reaches them at end.
        // The landing height includes size * .9, so a larger rock rests higher instead of sinking
        // in. It is gone one frame after landing.
        action.Thing(
            "Boulder",
            end + 1,
            [
                new(from, left, 7.5f, 3.4f, size),
                new(half, (left + goal) / 2, 4.6f + size, 1.9f, size, Ease.Fall) { Turn = Vec(-130, 20, 0) },
                new(end, goal, 1.55f + size * .9f, .1f, size, Ease.Fall) { Turn = Vec(-300, 40, 0) },
            ],
            ofOpponent: true
        );
    }

    internal override void Answer(ActionBuilder action, int blow)
    {
        // An early blow shortens the fall instead of starting it before frame 0: with blow at 12
        // it runs from 0 to 12.
        Tumble(action, Math.Max(0, blow - 20), blow, .3f, 0, 1);
        action.EffectOnOpponent(blow, blow + 1, "Crater").Thud(blow, CommonCues.WallBreak);
    }
}
