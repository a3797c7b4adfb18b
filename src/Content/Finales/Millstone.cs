/*
 * Runs a millstone into the opponent after the fighter pulls a lever, and lets it grind there
 * through five hits before a last one sends the opponent off. Play derives its frames from blow in
 * a chain: the stone starts, meets the opponent and leaves, and the props, hits and cameras hang
 * on those three moments. The Sky, Sails, Stone and Lever builders model the props, which Play
 * places by the names in Things. Radius ties the stone's model to its path.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>She throws the mill's lever, and a millstone rolls over the opponent.</summary>
public sealed class Millstone : Finale
{
    /// <summary>
    /// Both the model and the path use this, so the rim still touches the ground when it changes:
    /// the centre travels at Radius * size, 1.75 or 2.45 in the greatest form.
    /// </summary>
    private const float Radius = 1.75f;

    private static readonly Pose grips = GuardHeavy with
    {
        Hips = Vec(0, -.06f, -.04f),
        Spine = Vec(-6, -10, 0),
        Expression = Expression.Serious,
        LeftArm = new(Vec(-.20f, .30f, .66f), Vec(.8f, -1, 0), inwards),
        RightArm = new(Vec(-.06f, .14f, .66f), Vec(.8f, -1, 0), inwards),
    };

    private static readonly Pose pulls = grips with
    {
        Hips = Vec(0, -.28f, -.16f),
        Pelvis = Vec(-4, -8, 0),
        Spine = Vec(14, -10, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(-.20f, -.50f, .52f), Vec(.8f, -1, 0), inwards),
        RightArm = new(Vec(-.06f, -.62f, .46f), Vec(.8f, -1, 0), inwards),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "LeverCamera",
            // Her face, and the mill above it.
            [
                new(0, Vec(1.25f, .38f, 1.15f), Vec(.05f, .78f, -.1f), 52, 3),
                new(.7f, Vec(1.15f, .30f, 1.25f), Vec(.05f, .92f, -.3f), 56, -2),
            ]
        ),
        (
            "StoneCamera",
            [
                new(0, Vec(3.0f, .55f, 2.8f), Vec(0, .80f, 1.9f), 62, -4),
                new(.5f, Vec(3.1f, .45f, 3.0f), Vec(0, .78f, 2.6f), 62, 2),
                new(.6f, Vec(3.2f, .45f, 3.0f), Vec(0, .80f, 2.9f), 62),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("MillSky", Sky), ("MillSails", Sails), ("MillStone", Stone), ("MillLever", Lever)];

    internal override float Drift => 2;

    internal override (string Thing, float Metres) Keepsake => ("MillStone", .4f);

    /// <summary>
    /// The .12 s pull is about seven frames, the same time the lever takes in Play from blow - 7 to
    /// blow. Change the two together, or her hands and the lever part. The 1.50 s hold is 90 frames
    /// and outlasts the 70 from blow to end.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            grips,
            (.32f, grips, Ease.Linear),
            (.12f, pulls, Ease.Strike),
            (1.50f, pulls, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var size = isGreatest ? 1.4f : 1;
        var (rolls, meets) = (blow + 10, blow + 34);
        var end = meets + 36;
        // The centre stops three quarters of a radius short of 3.8, so a larger stone halts
        // earlier: at about 2.49 with size 1 and 1.96 with size 1.4.
        var reach = 3.8f - Radius * size * .75f;
        // The first sails creep to 20 degrees until blow and then make 400 more, as if the lever
        // had freed them, while the pair at the side turns evenly from the start. Between meets
        // and end the stone moves only .25 but spins 1240 degrees, which makes it grind on the
        // spot. The five hits are .1 s apart, at meets + 0, 6, 12, 18 and 24, and leave a pause
        // before the last at meets + 36.
        action
            .Thing("MillSky", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "MillSails",
                end + Over,
                [
                    new(at, -2, 5.2f, -13),
                    new(blow, -2, 5.2f, -13, Ease: Ease.Fall) { Turn = Vec(0, 0, 20) },
                    new(end + Over, -2, 5.2f, -13, Ease: Ease.Linear) { Turn = Vec(0, 0, 420) },
                ]
            )
            .Thing(
                "MillSails",
                end + Over,
                [
                    new(at, -12, 4.4f, 4) { Turn = Vec(0, 90, 0) },
                    new(end + Over, -12, 4.4f, 4, Ease: Ease.Linear) { Turn = Vec(0, 90, 400) },
                ]
            )
            .Thing(
                "MillLever",
                end + 20,
                [
                    new(at, 0, 0, .46f) { Turn = Vec(-8, 0, 0) },
                    new(blow - 7, 0, 0, .46f) { Turn = Vec(-8, 0, 0) },
                    // Away from her.
                    new(blow, 0, 0, .46f, Ease: Ease.Strike) { Turn = Vec(62, 0, 0) },
                ]
            )
            .Thing(
                "MillStone",
                end + 30,
                [
                    new(rolls, -2.3f, Radius * size, -4, size),
                    new(meets, 0, Radius * size, reach, size, Ease.Fall) { Turn = Vec(260, 0, 0) },
                    new(end, 0, Radius * size, reach + .25f, size, Ease.Linear) { Turn = Vec(1500, 0, 0) },
                    new(end + 30, -4.5f, Radius * size, 9, size) { Turn = Vec(1900, 0, 0) },
                ]
            )
            .Thud(blow, ArtCues.Lever)
            .Thud(rolls, ArtCues.Stone)
            .Shake(rolls, end - rolls, .9f)
            .Effect(meets, meets + 1, "Puff_FFF6E0")
            .Offset(0, .4f, 3.4f)
            .Effect(meets + 14, meets + 15, "Burst_FFF6E0")
            .Offset(0, .4f, 3.4f)
            .Blow(meets, "DamageHF", power * Before / 5, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt, count: 5, between: .1f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Film(at, new("LeverCamera", rolls + 4, Alone: true), new("StoneCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "MillStone", blow);

    private static void Sky(Prop prop)
    {
        prop.Sky(0xFFF0B8, 0x4AA8E8).Floor(0xE8C85A, 0xF8E8A8).Hills(0xF8E8A8, 0xA8CC6A, 0xB8DCC0).Grove(0x9AC85A, 0x6AA048, 0x8A6450);
        for (var i = 0; i < 7; i++)
        {
            // Seven steps of .9 radians make 6.3, just over a full circle, so the clouds stand
            // evenly all round. Their heights repeat as 6, 7.5 and 9.
            var (sin, cos) = MathF.SinCos(i * .9f);
            prop.Cloud(Vec(sin * 14, 6 + i % 3 * 1.5f, cos * 14), 2, new(0xFFFFFF, Shines: true), line: 0);
        }
    }

    /// <summary>Four of them, around their own middle.</summary>
    private static void Sails(Prop prop)
    {
        for (var sail = 0; sail < 4; sail++)
        {
            var turn = Euler(0, 0, sail * 90);
            // Lets each part be laid out as if its sail pointed straight up. Position and box need
            // the same turn, or the parts would stand askew on their arm.
            Vector3 On(float x, float y) => Vector3.Transform(Vec(x, y, 0), turn);
            prop.Box(On(0, 2.6f), Vec(.12f, 2.6f, .12f), new(0x8A5A40, Shines: true), turn)
                .Box(On(.72f, 3.1f), Vec(.62f, 1.9f, .04f), new(sail % 2 == 0 ? 0xFFFDF6u : 0xF0A04Bu, Shines: true), turn);
            // The bars sit at 1.6 to 4.6, within the cloth's 1.2 to 5.0, and are thicker than it,
            // so they show on both faces.
            for (var bar = 0; bar < 4; bar++)
                prop.Box(On(.72f, 1.6f + bar), Vec(.66f, .05f, .07f), new(0x8A5A40, Shines: true), turn, line: 0);
        }
        prop.Ball(default, Vec(.45f, .45f, .3f), new(0xD9483E, Shines: true));
    }

    private static void Stone(Prop prop)
    {
        // The outline is turned around an upright axle, and this lays the axle along x, the axis
        // about which Play rolls the stone. The outline starts and ends at radius .34, which
        // leaves a hole that the wooden hubs of radius .42 cover.
        var lying = Euler(0, 0, 90);
        // A ring of stone around its axle, furrowed on both sides.
        prop.Turned(
            new(0xB8B4C8, Shines: true, Gloss: .05f) { Light = .5f },
            default,
            lying,
            [(.34f, -.36f), (Radius * .96f, -.40f), (Radius, -.32f), (Radius, .32f), (Radius * .96f, .40f), (.34f, .36f)],
            36
        );
        foreach (var side in (float[])[-1, 1])
        {
            for (var i = 0; i < 12; i++)
            {
                // The product applies the 14 degree slant first and the spoke's turn second, so
                // the furrows lean alike all round. They run from .34 to .90 of Radius, inside the
                // face, which ends at .96.
                var turn = Euler(i * 30, 0, 0);
                prop.Box(
                    Vector3.Transform(Vec(side * .40f, Radius * .62f, 0), turn),
                    Vec(.025f, Radius * .28f, .05f),
                    0x8A86A0,
                    turn * Euler(14, 0, 0),
                    line: 0
                );
            }
            prop.Ball(Vec(side * .38f, 0, 0), Vec(.10f, .42f, .42f), 0x8A5A40)
                .Ball(Vec(side * .46f, 0, 0), Vec(.08f, .17f, .17f), 0xFFC23A);
        }
    }

    /// <summary>
    /// Its foot is at the origin, so the Turn in Play tips it over the ground. At 62 degrees the
    /// top of the rod has come down from 1.75 to about .82.
    /// </summary>
    private static void Lever(Prop prop) =>
        prop.Rod(default, Vec(0, 1.75f, 0), .05f, 0x8A5A40)
            .Ball(Vec(0, 1.78f, 0), new Vector3(.13f), 0xD9483E)
            .Box(Vec(0, .08f, 0), Vec(.22f, .10f, .30f), 0x5E4A5C);
}
