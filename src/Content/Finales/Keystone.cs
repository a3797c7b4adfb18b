/*
 * Stages a finishing move in which two arch halves rise around the opponent and a gold wedge drops
 * between them. The static builders draw the props listed in Things, and Play puts them on a time
 * line by name, with sounds, shakes, damage and cameras. Its times hang on at for the opening and
 * blow for the drop; end, which is blow + 22, is the landing and is returned. Answer is a
 * separate, shorter drop without arch, wall or cameras.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>An arch grows over the opponent, and its keystone falls.</summary>
public sealed class Keystone : Finale
{
    /// <summary>
    /// Half bends its ring stones round a centre at height Feet, where its pier ends. Gap is the
    /// share of a half turn left open on either side of the top: .16 * 180 = 28.8 degrees.
    /// </summary>
    private const float Radius = 2.1f,
        Feet = 2.0f,
        Gap = .16f;
    private const int Stones = 5;

    private static readonly Paint stone = new(0xC9CCD2, 0xEDE6D2),
        other = new(0xA9B0B5, 0xC9CCD2),
        moss = new(0x8FB84A),
        gold = new(0xFFE08A, 0xFFF6D0),
        joint = new(0x7A6A90),
        wall = new(0xE6D6B4, Shines: true),
        wallShade = new(0xD2BC98, Shines: true);

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "ArchCamera",
            [
                Metres(0, Vec(1.2f, 1.1f, -2.6f), Vec(0, 1.5f, 3.8f), 54, -3),
                Metres(.60f, Vec(1.0f, .7f, -2.9f), Vec(0, 2.3f, 3.8f), 60, 1),
                Metres(.60f, Vec(.9f, .7f, -2.7f), Vec(0, 2.4f, 3.8f), 58),
            ]
        ),
        (
            "KeystoneCamera",
            [
                Metres(0, Vec(1.1f, .4f, .3f), Vec(0, 3.0f, 3.8f), 72, 5),
                Metres(.34f, Vec(1.2f, .5f, .1f), Vec(0, 2.1f, 3.8f), 70, -2, Ease.Fall),
                Metres(.40f, Vec(1.2f, .5f, .1f), Vec(0, 2.0f, 3.8f), 68),
            ]
        ),
        Away,
        Beat,
    ];

    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    /// <summary>
    /// The sign given to Half is the side of x it builds on. Build picks ArchLeft for side 1 and
    /// mirrors its moves by that sign, so both have to agree.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("ArchLeft", static prop => Half(prop, 1)), ("ArchRight", static prop => Half(prop, -1)), ("Keystone", Key), ("Rampart", Rampart)];

    private static void Half(Prop prop, int side)
    {
        for (var i = 0; i < 3; i++)
            prop.Box(
                Vec(side * Radius, .34f + .68f * i, 0),
                Vec(.46f - .02f * i, .33f, .50f),
                i % 2 == 0 ? other : stone,
                Euler(0, 4 * Chance.At(i, 2), 0)
            );
        prop.Ball(Vec(side * (Radius + .30f), .70f, -.36f), Vec(.26f, .16f, .16f), moss);
        for (var i = 0; i < Stones; i++)
        {
            // The half step centres a stone in its share of the 61.2 degrees: about 6.1 for i = 0
            // and 55.1 for i = 4. SinCos needs radians but Euler takes degrees, hence the division
            // by Degree below.
            var angle = Pi * (.5f - Gap) * (i + .5f) / Stones;
            var (sin, cos) = MathF.SinCos(angle);
            prop.Box(
                Vec(side * cos * Radius, Feet + sin * Radius, 0),
                Vec(.44f, .25f, .48f),
                i % 2 == 0 ? stone : other,
                Euler(0, 0, side * angle / Degree)
            );
        }
    }

    /// <summary>Wider above than below, marked with the fighter's sign.</summary>
    private static void Key(Prop prop) =>
        prop.Plate(default, Quaternion.Identity, [new(-.42f, -.5f), new(.42f, -.5f), new(.78f, .62f), new(-.78f, .62f)], .52f, gold)
            .Plate(
                Vec(0, .08f, -.54f),
                Quaternion.Identity,
                [new(0, -.26f), new(.26f, 0), new(0, .26f), new(-.26f, 0)],
                .03f,
                joint,
                line: 0
            );

    /// <summary>A round wall at noon.</summary>
    private static void Rampart(Prop prop)
    {
        const int Around = 34;
        // Hides the film of the same name within this method. At 13 the circle leaves 34 stones
        // about 2.40 each, the width of a stone reaching 1.20 to either side, so change Around,
        // Away and that width together.
        const float Away = 13;
        prop.Sky(0xFFE6A8, 0x4A90D8).Floor(0xE0B878, 0xF0D8A0).Paved(0xC09460);
        for (var i = 0; i < Around; i++)
        for (var row = 0; row < 5; row++)
        {
            // Every second stone of the last row is a gap for looking out.
            if (row == 4 && i % 2 == 0)
                continue;
            var turn = (i + row % 2 * .5f) * 360f / Around;
            prop.Ball(
                Vector3.Transform(Vec(0, .6f + row * 1.18f, Away + .3f * Chance.At(i, row)), Euler(0, turn, 0)),
                Vec(1.20f, .58f, .6f),
                (i + row * 2) % 3 == 0 ? wallShade : wall,
                Euler(0, turn, 0),
                roundness: .12f,
                columns: 12
            );
        }
        foreach (var (x, y, size) in ((float, float, float)[])[(-7, 9.5f, 3.2f), (6, 11, 2.6f), (1, 13, 2)])
            prop.Cloud(Vec(x, y, 11), size, new(0xFFFFFF, Shines: true), line: 0);
    }

    internal override float Drift => 2;

    internal override (string Thing, float Metres) Keepsake => ("Keystone", .36f);

    /// <summary>
    /// The steps add up, so the hammer pose is reached at 1.26. Play works from at and blow
    /// instead, and changing a step here doesn't move the falling stone.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.18f, Explain, Ease.Sine),
            (.40f, Explain, Ease.Linear),
            // The fighter measures twice before the stone falls.
            (.16f, Think, Ease.Sine),
            (.30f, Think, Ease.Linear),
            (.14f, HammerWindUp, Ease.Sine),
            (.08f, Hammer, Ease.Strike),
            (.60f, Hammer, Ease.Linear),
            (.20f, Planted, Ease.Sine),
            (.40f, Planted, Ease.Linear),
            (.26f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// With at = 0 and blow = 60, the first arch rises from 8 to 28, and the wedge appears at 44,
    /// tips until 62 and lands at 82. The cameras cut at 34 and 48, so blow has to be at least 46
    /// after at, or Beat would end before it starts.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var end = blow + 22;
        action.Thing("Rampart", end + Over, [new(at, 0, 0, 2, isGreatest ? 1.15f : 1.3f)], isSky: true);
        Build(action, at + 8, end, 0, 1);
        if (isGreatest)
            for (var i = 1; i <= 3; i++)
                Build(action, at + 8 + i * 7, end, i * 2.2f, 1 + .28f * i);
        // The light hits share Before, and Last comes with the landing. By end + 6 the wedge has
        // sunk to -1.5, which puts even its top, .62 * 1.6 higher, below the floor before the prop
        // ends. Slow stops at end - 2, so the impact runs at full speed.
        action
            .Shake(at + 8, 34, .8f)
            .Thud(at + 8, ArtCues.Stone)
            .Thud(end, ArtCues.Stamp)
            // The arch's stones land around the opponent.
            .Blow(at + 12, "DamageHF", power * Before / 3, "Hit_Light", CommonCues.HitMedium, Calls.Hurt, count: 3, between: .12f)
            .Sound(blow, FighterCues.StrikeHeavy)
            .Thing(
                "Keystone",
                end + 6,
                [
                    new(blow - 16, 0, 9, 0, 1.0f) { Turn = Vec(0, 0, 40) },
                    new(blow + 2, 0, 6.4f, 0, 1.1f) { Turn = Vec(0, 0, -8) },
                    new(end, 0, 1.9f, 0, isGreatest ? 1.6f : 1.35f, Ease.Fall),
                    new(end + 6, 0, -1.5f, 0, isGreatest ? 1.6f : 1.35f) { Turn = Vec(0, 30, 0) },
                ],
                ofOpponent: true
            )
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.WallBreak, Calls.Fall)
            .EffectOnOpponent(end, end + 1, "Crater")
            .Shake(end, 34, 2.1f)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("ArchCamera", at, at + 34)
                        .Camera(Beat.Name, at + 34, blow - 12, alone: true)
                        .Camera("KeystoneCamera", blow - 12, end + 2)
                        .Slow(end - 7, end - 2, .5f)
            );
        return end;
    }

    /// <summary>Both halves lean towards each other, stand, and fall apart when the last stone has come.</summary>
    private static void Build(ActionBuilder action, int from, int end, float behind, float size)
    {
        // Depths are multiplied by size, so a larger arch also starts and ends deeper. The factor
        // side mirrors shift and lean, and at the end the halves tip outwards. The key at from +
        // 20 has to come before end to keep the keys in order.
        foreach (var side in (int[])[1, -1])
            action
                .Thing(
                    side > 0 ? "ArchLeft" : "ArchRight",
                    end + 26,
                    [
                        new(from, side * 1.2f, -5.2f * size, behind, size) { Turn = Vec(0, 0, side * -16) },
                        new(from + 20, 0, 0, behind, size, Ease.Strike),
                        new(end, 0, 0, behind, size),
                        new(end + 26, side * 2.4f, -3.6f * size, behind, size, Ease.Fall) { Turn = Vec(0, 0, side * -62) },
                    ],
                    ofOpponent: true
                )
                .Thud(from + 14, CommonCues.WallBreak);
    }

    /// <summary>
    /// Math.Max keeps the first key from lying before time 0: with blow = 10 the stone falls for 10
    /// instead of 14.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) =>
        action
            .Thing("Keystone", blow + 3, [new(Math.Max(0, blow - 14), 0, 5, 0), new(blow, 0, 1.8f, 0, 1, Ease.Fall)], ofOpponent: true)
            .Thud(blow, CommonCues.WallBreak);
}
