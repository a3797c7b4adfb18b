using Vortan.Engine.Animation;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Motions;

/// <summary>Where the camera is and what it looks at, in heights of the fighter: +z is the enemy, +x the fighter's left.</summary>
public readonly record struct CameraKey(
    float Seconds,
    Vector3 Eye,
    Vector3 Target,
    float FieldOfView = 42,
    float Roll = 0,
    Ease Ease = Ease.Sine
)
{
    /// <summary>Measured in metres instead, for things of the same size for all fighters.</summary>
    public bool IsMetric { get; init; }

    /// <summary>Metres from which on the lens sees: nearer sleeves and grass would cover it.</summary>
    public float Near { get; init; } = .1f;

    internal float Unit(float height) => IsMetric ? 1 : height;
}

/// <summary>
/// Camera movements for everything that is worth a closer look. Blows are filmed from the fighter's left, to which a right
/// straight opens the chest, and from far enough aside that face, flash and opponent lie next to each other.
/// </summary>
public static class CameraMotions
{
    private const int Rate = 60;

    /// <summary>The opponent already stands there: the camera has to stay in front.</summary>
    private static readonly CameraKey[] entrance =
    [
        // Comes down together with the falling fighter: in front of them it would only see the legs. Always from straight ahead: from the
        // side, the fighter would hide a teammate.
        new(0, Vec(-.06f, 1.5f, 1.5f), Vec(0, 1.35f, 0), 62),
        new(.24f, Vec(-.06f, .25f, 1.5f), Vec(0, .42f, 0), 58, 3, Ease.Fall),
        new(.70f, Vec(-.03f, .6f, 1.5f), Vec(0, .58f, 0), 52),
        new(.90f, Vec(.08f, .82f, 1.4f), Vec(0, .76f, 0), 38),
    ];

    private static readonly IReadOnlyList<(string Name, CameraKey[] Keys)> everybodys =
    [
        (
            "Attack1Camera",
            [
                new(0, Vec(2.99f, .89f, 1.04f), Vec(0, .50f, .42f), 44),
                new(.17f, Vec(2.73f, .62f, .91f), Vec(0, .52f, .42f), 42, 4, Ease.Strike),
                new(.40f, Vec(2.86f, .63f, .91f), Vec(0, .50f, .42f), 44),
            ]
        ),
        (
            "Attack2Camera",
            [
                new(0, Vec(2.86f, .37f, 1.04f), Vec(0, .50f, .42f), 44),
                new(.17f, Vec(2.6f, .14f, .91f), Vec(0, .62f, .42f), 46, -5, Ease.Strike),
                new(.40f, Vec(2.73f, .36f, .91f), Vec(0, .54f, .42f), 46),
            ]
        ),
        (
            "Attack3Camera",
            [
                new(0, Vec(2.99f, .89f, .91f), Vec(0, .50f, .42f), 44),
                new(.17f, Vec(2.99f, .74f, .78f), Vec(0, .56f, .42f), 46, 6, Ease.Strike),
                new(.40f, Vec(3.12f, .75f, .78f), Vec(0, .52f, .42f), 46),
            ]
        ),
        // A clash is won: the picture goes with the one who flies.
        (
            "KnockCamera",
            [
                new(0, Vec(2.99f, .89f, .91f), Vec(0, .50f, .42f), 44),
                new(.17f, Vec(2.99f, .74f, .78f), Vec(0, .56f, .42f), 46, 6, Ease.Strike),
                new(.16f, Vec(3.77f, .56f, 1.1f), Vec(0, .74f, 1.1f), 56, 2),
            ]
        ),
        (
            "StrikeArtsCamera",
            [
                new(0, Vec(3.38f, .57f, 1.42f), Vec(0, .50f, .46f), 48),
                new(.26f, Vec(3.58f, .57f, .82f), Vec(0, .48f, .52f), 46, 3),
                new(.25f, Vec(3.64f, .5f, .62f), Vec(0, .50f, .52f), 46),
                new(.22f, Vec(3.51f, .33f, .87f), Vec(0, .56f, .56f), 48, -3),
                // Follows the fighter who is thrown by the last blow, with the face visible.
                new(.40f, Vec(3.9f, .62f, 1.18f), Vec(0, .54f, .84f), 52, 2),
                new(.45f, Vec(4.29f, .77f, 1.31f), Vec(0, .56f, 1.06f), 55),
            ]
        ),
        (
            "StrikeArtsLowCamera",
            // From behind the fighter's shoulder to the opponent's face, close above the ground.
            [
                new(0, Vec(3.1f, .16f, -.35f), Vec(0, .60f, .50f), 50, 4),
                new(.26f, Vec(3.4f, .16f, .1f), Vec(0, .58f, .52f), 48, 2),
                new(.47f, Vec(3.5f, .2f, .45f), Vec(0, .58f, .54f), 48, -2),
                new(.40f, Vec(3.8f, .3f, .9f), Vec(0, .58f, .84f), 53, -3),
                new(.45f, Vec(4.2f, .5f, 1.2f), Vec(0, .56f, 1.06f), 56),
            ]
        ),
        (
            "StrikeArtsHighCamera",
            [
                new(0, Vec(2.9f, 1.35f, 1.9f), Vec(0, .50f, .50f), 48, -4),
                new(.26f, Vec(3.0f, 1.2f, 1.7f), Vec(0, .48f, .52f), 46),
                new(.47f, Vec(3.2f, 1.05f, 1.5f), Vec(0, .50f, .54f), 47, 3),
                new(.40f, Vec(3.7f, 1.1f, 1.6f), Vec(0, .50f, .84f), 52, 2),
                new(.45f, Vec(4.1f, 1.15f, 1.6f), Vec(0, .52f, 1.06f), 55),
            ]
        ),
        // The same for an attacker who lifts the opponent before the last blow.
        (
            "LiftCamera",
            [
                new(0, Vec(3.38f, .57f, 1.42f), Vec(0, .50f, .46f), 48),
                new(.26f, Vec(3.58f, .57f, .82f), Vec(0, .48f, .52f), 46, 3),
                new(.20f, Vec(3.64f, .5f, .65f), Vec(0, .50f, .44f), 46),
                new(.18f, Vec(3.77f, .39f, .18f), Vec(0, .64f, -.18f), 52),
                new(.28f, Vec(3.77f, .33f, .59f), Vec(0, .62f, .20f), 52, -3),
                new(.40f, Vec(3.9f, .62f, 1.18f), Vec(0, .54f, .84f), 52, 2),
                new(.45f, Vec(4.29f, .77f, 1.31f), Vec(0, .56f, 1.06f), 55),
            ]
        ),
        (
            "LiftLowCamera",
            [
                new(0, Vec(3.2f, .16f, .9f), Vec(0, .50f, .46f), 50, -3),
                new(.26f, Vec(3.4f, .16f, .6f), Vec(0, .50f, .50f), 48),
                new(.20f, Vec(3.5f, .17f, .5f), Vec(0, .52f, .44f), 48),
                new(.18f, Vec(3.7f, .16f, .05f), Vec(0, .68f, -.15f), 54, 3),
                new(.28f, Vec(3.7f, .18f, .45f), Vec(0, .62f, .20f), 54, 3),
                new(.40f, Vec(3.9f, .4f, 1.0f), Vec(0, .54f, .84f), 54, -2),
                new(.45f, Vec(4.25f, .6f, 1.2f), Vec(0, .56f, 1.06f), 56),
            ]
        ),
        (
            "LiftHighCamera",
            [
                new(0, Vec(2.9f, 1.35f, 1.9f), Vec(0, .50f, .46f), 48, 4),
                new(.26f, Vec(3.1f, 1.25f, 1.5f), Vec(0, .50f, .50f), 46),
                new(.20f, Vec(3.2f, 1.2f, 1.3f), Vec(0, .50f, .44f), 47),
                new(.18f, Vec(3.5f, 1.15f, .9f), Vec(0, .64f, -.10f), 53),
                new(.28f, Vec(3.5f, 1.1f, 1.1f), Vec(0, .60f, .20f), 53, -3),
                new(.40f, Vec(3.8f, 1.1f, 1.5f), Vec(0, .52f, .84f), 53, -2),
                new(.45f, Vec(4.1f, 1.15f, 1.6f), Vec(0, .54f, 1.06f), 55),
            ]
        ),
        // Shots that hit. From as far away as blows: nearer, their light would fill the picture.
        (
            "ShotArtsSideCamera",
            [
                new(0, Vec(3.8f, .75f, .45f), Vec(0, .52f, .68f), 54, -3),
                new(.50f, Vec(3.8f, .75f, .45f), Vec(0, .52f, .68f), 54, -3),
                new(.80f, Vec(4.0f, .8f, .7f), Vec(0, .52f, .95f), 56),
            ]
        ),
        (
            "ShotArtsLowCamera",
            [
                new(0, Vec(3.5f, .16f, -.3f), Vec(0, .62f, .70f), 54, 4),
                new(.50f, Vec(3.5f, .16f, -.3f), Vec(0, .62f, .70f), 54, 4),
                new(.80f, Vec(3.9f, .2f, -.1f), Vec(0, .62f, .9f), 56, 2),
            ]
        ),
        (
            "ShotArtsCamera",
            [
                new(0, Vec(.9f, .7f, 1.5f), Vec(0, .66f, 0), 40),
                new(.42f, Vec(.7f, .72f, 1.2f), Vec(0, .70f, 0), 34),
                new(.09f, Vec(1.6f, .8f, 2.2f), Vec(0, .62f, .8f), 54, -4, Ease.Strike),
                new(.64f, Vec(1.8f, .9f, 2.6f), Vec(0, .62f, 1.0f), 52),
            ]
        ),
        // Clashes: both push until one of them gives way.
        (
            "ClashCamera",
            InMetres([
                new(0, Vec(3.12f, .55f, 1.04f), Vec(0, .56f, .43f), 46),
                new(.16f, Vec(2.6f, .35f, .91f), Vec(0, .58f, .43f), 46, 5, Ease.Strike),
                new(.60f, Vec(2.6f, .32f, .91f), Vec(0, .58f, .43f), 47, 4),
                // Then both faces in turn, each past the other's shoulder.
                .. Enumerable
                    .Range(0, 6)
                    .SelectMany(static i =>
                    {
                        Vector3 From(float aside, float ahead) => i % 2 == 0 ? Vec(aside, .84f, ahead) : Vec(-aside, .84f, .94f - ahead);
                        // So far to the side that it stays clear whose fist it is.
                        var face = Vec(0, .66f, i % 2 == 0 ? .55f : .39f);
                        return new CameraKey[]
                        {
                            new(0, From(2.4f, 1.56f), face, 48, i % 2 == 0 ? 4 : -4),
                            // Long enough that there is hardly a cut just before the deciding blow.
                            new(3.3f, From(2.3f, 1.48f), face, 45, i % 2 == 0 ? 2 : -2),
                        };
                    }),
            ])
        ),
        (
            "BeamClashCamera",
            // From the side and slightly in front: the face shows the effort.
            InMetres([
                new(0, Vec(2.88f, .84f, 2.15f), Vec(0, .55f, 1.0f), 62),
                new(.16f, Vec(2.99f, .67f, 1.92f), Vec(0, .55f, 1.0f), 66, 5, Ease.Strike),
                new(5, Vec(3.22f, .37f, 1.57f), Vec(0, .58f, 1.0f), 66, -4),
                new(5, Vec(2.99f, .78f, 2.04f), Vec(0, .55f, 1.0f), 66),
            ])
        ),
        (
            "StrainCamera",
            // The stream begins beyond the line to the face: it lights it and covers nothing.
            [
                new(0, Vec(1.35f, .74f, .50f), Vec(0, .76f, .18f), 44, -6),
                new(2.5f, Vec(1.15f, .78f, .44f), Vec(0, .78f, .14f), 42, -3),
                new(5, Vec(1.20f, .72f, .40f), Vec(0, .78f, .14f), 42, -7),
            ]
        ),
        // The rising rush. While the cards are chosen, the launch takes several times as long.
        (
            "RushLaunchCamera",
            [
                new(0, Vec(2.08f, .37f, 2.77f), Vec(0, .5f, .3f), 50),
                new(.40f, Vec(3.12f, .5f, 1.15f), Vec(0, .50f, .5f), 46, 4, Ease.Strike),
                new(.20f, Vec(2.86f, .22f, 1.15f), Vec(0, .55f, .5f), 48),
                new(.10f, Vec(2.99f, .37f, 1.45f), Vec(0, .50f, .38f), 51, -6, Ease.Strike),
                new(1.40f, Vec(3.64f, .49f, 2.06f), Vec(0, .52f, .50f), 52, -2),
            ]
        ),
        (
            "ComboBeamCamera",
            [
                new(0, Vec(.55f, .85f, -1.9f), Vec(0, .55f, 1.5f), 52, 5),
                new(.30f, Vec(.55f, .80f, -2.0f), Vec(0, .55f, 1.5f), 54),
                new(.10f, Vec(.60f, .80f, -2.1f), Vec(0, .55f, 1.5f), 60, -4, Ease.Strike),
                new(.70f, Vec(.62f, .85f, -2.2f), Vec(0, .55f, 1.6f), 58),
            ]
        ),
        (
            "ChaseCamera",
            [
                // From the side: from behind or in front, one fighter would hide the other's face.
                new(0, Vec(3.64f, .53f, .21f), Vec(0, .40f, .60f), 54, 6),
                new(.25f, Vec(3.9f, .46f, .54f), Vec(0, .38f, .60f), 54, 3, Ease.Strike),
                new(1.10f, Vec(3.77f, .43f, .8f), Vec(0, .38f, .60f), 52, -2),
            ]
        ),
        (
            "EscapeCamera",
            [
                // From low: the place behind them fills the picture, not the ground before them.
                new(0, Vec(3.25f, .14f, 1.05f), Vec(0, .66f, .4f), 48),
                new(.45f, Vec(2.86f, .14f, .62f), Vec(0, .68f, .1f), 46, -3),
                new(.10f, Vec(2.99f, .14f, .13f), Vec(0, .68f, 0), 48, 5, Ease.Strike),
                new(.60f, Vec(3.25f, .14f, .2f), Vec(0, .64f, .2f), 48),
            ]
        ),
        (
            "CounterCamera",
            // After the counter: follows the flying fighter until they get up.
            [
                new(0, Vec(3.12f, .14f, .53f), Vec(0, .62f, .4f), 48, 5),
                new(.25f, Vec(3.77f, .14f, .93f), Vec(0, .60f, .8f), 50),
                new(1.0f, Vec(3.51f, .22f, .8f), Vec(0, .56f, .8f), 50, -1),
            ]
        ),
        (
            "ChargeCamera",
            [
                new(0, Vec(.55f, .62f, 1.5f), Vec(0, .74f, 0), 42, 4),
                new(.12f, Vec(.30f, .80f, 1.15f), Vec(0, .80f, 0), 36, -3, Ease.Strike),
                new(.60f, Vec(.16f, .82f, 1.02f), Vec(0, .82f, 0), 34, -1),
            ]
        ),
        (
            "TeamCamera",
            [new(0, Vec(.50f, .16f, 2.0f), Vec(0, .48f, -.1f), 50, 4), new(.50f, Vec(.22f, .22f, 2.2f), Vec(0, .46f, -.1f), 51, -2)]
        ),
        (
            "TeamFireCamera",
            // From above, so that the target stays visible over their heads.
            [
                new(0, Vec(.35f, 1.85f, -2.1f), Vec(0, .45f, 1.3f), 56, -4),
                new(.12f, Vec(.30f, 1.95f, -2.4f), Vec(0, .45f, 1.3f), 62, 2, Ease.Strike),
                new(1.30f, Vec(.20f, 1.90f, -2.5f), Vec(0, .45f, 1.4f), 60),
            ]
        ),
        // Finales end with these. The opponent stands 2.2 heights before the fighter.
        (
            "HitCamera",
            // Past the target at the fighter. Faces have pictures of their own before and after it.
            [
                new(0, Vec(1.03f, 1.58f, 4.02f), Vec(.04f, .56f, 1.6f), 50, -4),
                new(.60f, Vec(.96f, 1.5f, 3.84f), Vec(.04f, .56f, 1.6f), 50, -2),
            ]
        ),
        // The target, from the side: over the fighter's shoulder it would be small, and from the front hidden by the blow.
        (
            "StruckCamera",
            InMetres([
                new(0, Vec(1.55f, .51f, 1.53f), Vec(0, .56f, 2.1f), 50, 4),
                new(.10f, Vec(1.44f, .42f, 1.58f), Vec(0, .56f, 2.1f), 48, -3, Ease.Strike),
                new(.60f, Vec(1.38f, .4f, 1.62f), Vec(0, .57f, 2.1f), 47, -2),
            ])
        ),
        (
            "ImpactCamera",
            // The same picture continues, and lets the target fly.
            InMetres([
                new(0, Vec(1.38f, .4f, 1.62f), Vec(0, .57f, 2.1f), 47, -2),
                new(.10f, Vec(2.6f, .34f, 1.2f), Vec(0, 1.0f, 2.6f), 58, 2),
                new(.50f, Vec(2.36f, .39f, 1.16f), Vec(0, .76f, 2.6f), 44),
            ])
        ),
        (
            "LookCamera",
            // The fighter has turned round; the target comes down behind them.
            [
                new(0, Vec(.50f, .80f, -1.50f), Vec(.05f, .71f, .10f), 46, -3),
                new(.75f, Vec(.45f, .80f, -1.36f), Vec(.05f, .73f, .10f), 45, -2),
            ]
        ),
        (
            "ChangeInCamera",
            [
                new(0, Vec(.7f, .2f, 2.4f), Vec(0, .9f, 0), 48),
                new(.20f, Vec(.8f, .25f, 2.1f), Vec(0, .45f, 0), 46, 3, Ease.Strike),
                new(.34f, Vec(1.0f, .6f, 2.2f), Vec(0, .6f, 0)),
                new(.24f, Vec(.9f, .66f, 1.9f), Vec(0, .66f, 0)),
            ]
        ),
        (
            "FormChangeCamera",
            [
                new(0, Vec(-.7f, .30f, 1.8f), Vec(0, .52f, 0), 48),
                new(.84f, Vec(-.35f, .86f, 1.35f), Vec(0, .86f, 0), 38, 3),
                new(.12f, Vec(.1f, .30f, 2.15f), Vec(0, .60f, 0), 54, -4, Ease.Strike),
                new(.90f, Vec(.2f, .36f, 2.3f), Vec(0, .60f, 0), 52, -2),
            ]
        ),
        ("DemoStartCamera", entrance),
        ("DemoStartAgainCamera", entrance),
        (
            "DemoWinCamera",
            [
                new(0, Vec(1.4f, .5f, 2.4f), Vec(0, .6f, 0), 44),
                new(.60f, Vec(.8f, .5f, 2.1f), Vec(0, .64f, 0), 40),
                new(.30f, Vec(.35f, .55f, 1.7f), Vec(0, .74f, 0), 42, 4, Ease.Strike),
                new(1.60f, Vec(-.1f, .7f, 1.8f), Vec(0, .76f, 0), 40, 2),
            ]
        ),
        (
            "DemoWinAgainCamera",
            // From the ground, around to the other side.
            [
                new(0, Vec(-1.4f, .25f, 2.3f), Vec(0, .56f, 0), 46),
                new(.60f, Vec(-.9f, .28f, 2.1f), Vec(0, .62f, 0), 43),
                new(.30f, Vec(-.4f, .34f, 1.75f), Vec(0, .72f, 0), 44, -4, Ease.Strike),
                new(1.60f, Vec(.15f, .44f, 1.85f), Vec(0, .74f, 0), 42, -2),
            ]
        ),
        ("DemoLoseCamera", [new(0, Vec(.8f, .9f, 2.4f), Vec(0, .4f, 0), 42), new(2.30f, Vec(.5f, 1.5f, 2.8f), Vec(0, .3f, 0), 40)]),
        (
            "BossIntroCamera",
            [
                new(0, Vec(-1.1f, .08f, 1.3f), Vec(0, .12f, 0), 40),
                new(1.20f, Vec(-.9f, .3f, 1.5f), Vec(0, .62f, 0), 42),
                new(.80f, Vec(-.2f, .5f, 1.5f), Vec(0, .80f, 0), 38),
                new(.12f, Vec(0, .35f, 2.3f), Vec(0, .58f, 0), 50, -4, Ease.Strike),
                new(.90f, Vec(0, .4f, 2.5f), Vec(0, .56f, 0), 48, -2),
            ]
        ),
    ];

    /// <summary>For fighters who stand equally far apart, however tall they are: everyone gets the film of a tall fighter.</summary>
    private static CameraKey[] InMetres(CameraKey[] keys)
    {
        const float tall = 1.85f;
        return [.. keys.Select(static key => key with { Eye = key.Eye * tall, Target = key.Target * tall, IsMetric = true })];
    }

    public static IEnumerable<(string Name, CameraKey[] Keys)> For(Temper temper) =>
        [
            .. everybodys,
            .. temper.Finales.SelectMany(static end => end.Films).DistinctBy(static film => film.Name),
            .. KnockOuts.Films,
            ("SpecialArtsCamera", temper.Special.Film),
            ("UltimateArtsCamera", temper.Ultimate.Film),
        ];

    /// <summary>For a fighter of this height factor.</summary>
    public static IReadOnlyList<CameraClip> Bake(Temper temper, float height) =>
        [.. For(temper).Select(m => Bake(m.Name, m.Keys, height * 1.76f))];

    private static CameraClip Bake(string name, CameraKey[] keys, float metres)
    {
        var frames = new List<CameraFrame> { Frame(keys[0], keys[0], 0, metres) };
        for (var i = 1; i < keys.Length; i++)
        {
            var count = Math.Max(1, (int)MathF.Round(keys[i].Seconds * Rate));
            for (var f = 1; f <= count; f++)
                frames.Add(Frame(keys[i - 1], keys[i], Motion.Eased(f / (float)count, keys[i].Ease), metres));
        }
        return new CameraClip(name, [.. frames], Rate);
    }

    private static CameraFrame Frame(in CameraKey a, in CameraKey b, float t, float metres)
    {
        var (from, to) = (a.Unit(metres), b.Unit(metres));
        var eye = Vector3.Lerp(a.Eye * from, b.Eye * to, t);
        var towards = Engine.Turn.Towards(Vector3.Lerp(a.Target * from, b.Target * to, t) - eye);
        var roll = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Mix(a.Roll, b.Roll, t) * Degree);
        return new CameraFrame(eye, towards * roll, Mix(a.FieldOfView, b.FieldOfView, t), Mix(a.Near, b.Near, t));
    }
}
