using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>He has seen a crease, and somebody stands on it.</summary>
public sealed class HotIron : Finale
{
    /// <summary>A wet finger tells whether it is hot enough.</summary>
    private static readonly Pose tests = Stand with
    {
        Spine = Vec(-2, 0, 0),
        Head = Vec(2, 0, 0),
        Expression = Expression.Serious,
        LeftArm = new(Vec(.14f, -.06f, .58f), Vec(.8f, -1, 0), Vec(-.5f, 0, .8f), .9f, Points: 1),
        RightArm = new(Vec(.22f, -.90f, -.10f), Vec(.6f, 0, -1), inwards, .3f),
        LeftLeg = new(Vec(.06f, 0, 0), Vec(0, 0, 1), 4),
        RightLeg = new(Vec(.06f, 0, 0), Vec(0, 0, 1), 4),
    };

    private static readonly Pose presses = Stand with
    {
        Hips = Vec(0, -.08f, .06f),
        Pelvis = Vec(14, 0, 0),
        Spine = Vec(14, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(-.10f, -.34f, .86f), Vec(.9f, -.6f, 0), down, .9f),
        RightArm = new(Vec(-.10f, -.34f, .80f), Vec(.9f, -.6f, 0), down, .9f),
        LeftLeg = new(Vec(.14f, 0, .26f), Vec(.3f, 0, 1), 6),
        RightLeg = new(Vec(.14f, 0, -.30f), Vec(.5f, 0, 1), 20, 16),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "IronSlideCamera",
            [
                Metres(0, Vec(4.4f, 2.1f, 1.0f), Vec(0, 1.4f, .8f), 62, -5),
                Metres(.45f, Vec(4.2f, 1.6f, 1.8f), Vec(0, 1.4f, 2.4f), 60, 3),
                Metres(.9f, Vec(4.1f, 1.4f, 2.3f), Vec(0, 1.6f, 4.2f), 62),
            ]
        ),
    ];

    internal override (string Film, int From) Ending(int end) => ("IronSlideCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("IronYard", Yard),
        ("IronGiant", Iron),
        ("IronSteam", static prop => prop.Cloud(default, .8f, new(0xFFFFFF, Shines: true) { Light = .9f }, line: 0)),
    ];

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            tests,
            (.85f, tests, Ease.Linear),
            (.12f, presses, Ease.Strike),
            (1.3f, presses, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var (end, size) = (blow + 36, isGreatest ? 1.25f : 1f);
        action
            .Thing("IronYard", end + 38, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "IronGiant",
                end + 38,
                [
                    new(blow - 12, -2.3f, 2.6f, -4.5f, size) { Turn = Vec(-24, 0, 0) },
                    new(blow + 6, -1.7f, .05f, -2.0f, size, Ease.Fall),
                    new(blow + 12, -1.6f, .05f, -1.8f, size) { Stretch = Vec(1.05f, .92f, 1.05f) },
                    new(end, 0, .05f, Apart - 1.75f * size, size, Ease.Linear),
                    new(end + 10, 0, .05f, Apart - 1.1f * size, size, Ease.Strike),
                    new(end + 30, .2f, 1.1f, Apart - 2.2f * size, size) { Turn = Vec(-62, 0, 0) },
                    new(end + 38, .2f, 1.1f, Apart - 2.2f * size, size) { Turn = Vec(-62, 0, 0) },
                ]
            );
        for (var i = 0; i < 9; i++)
        {
            var (from, side) = (blow + 8 + i * 5, i % 2 == 0 ? 1 : -1);
            var front = Mix(-1.8f, Apart - .6f, i / 8f);
            action.Thing(
                "IronSteam",
                from + 22,
                [
                    new(from, side * .9f, .3f, front, .2f),
                    new(from + 10, side * 1.5f, .9f, front, .9f, Ease.Strike),
                    new(from + 22, side * 1.8f, 1.9f, front - .2f, .1f),
                ]
            );
        }
        action
            .Thud(at + 26, ArtCues.Drop)
            .Thud(blow + 6, ArtCues.Stone)
            .Thud(blow + 14, ArtCues.Wind)
            .Thud(end, ArtCues.Cloth)
            .Shake(blow + 6, 30, 1)
            .Blow(end - 8, "DamageHF", power * Before, "Hit_Light", 10, Calls.Hurt)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", 12, Calls.Fall)
            .Effect(end, end + 1, "Burst_FFFFFF")
            .Offset(0, .8f, Apart)
            .Shake(end, 30, 2.2f)
            .Film(at, new(Beat.Name, blow - 2, Alone: true), new("IronSlideCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "IronGiant", blow, .5f, rests: 1.8f);

    /// <summary>Washing day: sheets as far as one sees, and the ground is one of them.</summary>
    internal static void Yard(Prop prop)
    {
        prop.Sky(0xFFF4DC, 0x5AB0E8, .6f).Floor(0xFFFDF6, 0xE8F0F8).Hills(0xE8F0F8, 0x7AC88A, 0xA0D8B0, 1);
        uint[] cloths = [0xF0806A, 0xFFFFFF, 0x6AB0E0, 0xFFD070, 0xFFFFFF, 0xB08AD0];
        for (var i = 0; i < 26; i++)
        {
            var (turn, away) = (Euler(0, i * 360f / 26, 0), i % 2 == 0 ? 9.5f : 12);
            Vector3 At(float x, float y) => Vector3.Transform(Vec(x, y, away), turn);
            prop.Plate(
                    At(0, 2.2f),
                    turn,
                    [new(-.95f, -1.2f), new(.95f, -1.05f), new(1.0f, 1), new(0, .88f), new(-1.0f, 1)],
                    .02f,
                    new(cloths[i % 6], Shines: true),
                    line: 0
                )
                .Rod(At(-1.4f, 3.25f), At(1.4f, 3.25f), .02f, new(0x8A7A98, Shines: true), line: 0)
                .Rod(At(1.35f, 0), At(1.35f, 3.5f), .05f, new(0xB88A60, Shines: true), line: 0);
        }
        // A thin blue check, so that one sees how it slides.
        for (var i = -9; i <= 9; i++)
            prop.Box(Vec(i * 1.1f, .04f, 0), Vec(.03f, .004f, 11), new(0x9AC0E8, Shines: true) { Light = Worlds.GroundLight }, line: 0)
                .Box(Vec(0, .04f, i * 1.1f), Vec(11, .004f, .03f), new(0x9AC0E8, Shines: true) { Light = Worlds.GroundLight }, line: 0);
    }

    /// <summary>Its point ahead.</summary>
    private static void Iron(Prop prop)
    {
        Paint steel = new(0xB8C4DC, 0xF0F6FF, Gloss: .8f),
            red = new(0xE8503A),
            wood = new(0xC88A52);
        static float Wide(float v) => .92f * MathF.Pow(MathF.Max(0, MathF.Cos(v * Pi / 2)), .62f);
        Vector2[] sole =
        [
            .. Enumerable.Range(0, 13).Select(static i => new Vector2(Wide(i / 12f), i / 12f * 2.6f - .9f)),
            .. Enumerable.Range(0, 13).Select(static i => new Vector2(-Wide((12 - i) / 12f), (12 - i) / 12f * 2.6f - .9f)),
        ];
        Vector2[] Smaller(float share) => [.. sole.Select(corner => corner * share)];
        // Lying, with what was up pointing ahead.
        var flat = Euler(90, 0, 0);
        prop.Plate(Vec(0, .12f, 0), flat, sole, .12f, steel)
            .Plate(Vec(0, .46f, 0), flat, Smaller(.90f), .22f, red)
            .Plate(Vec(0, .76f, 0), flat, Smaller(.68f), .10f, steel);
        foreach (var z in (float[])[-.42f, .62f])
            prop.Rod(Vec(0, .8f, z), Vec(0, 1.45f, z * .9f), .09f, steel);
        prop.Rod(Vec(0, 1.50f, -.62f), Vec(0, 1.50f, .85f), .17f, wood);
    }
}
