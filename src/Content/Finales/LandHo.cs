/*
 * Stages a finishing move in which waves of grass roll past the fighter and carry a boat full of
 * passengers into the opponent. Play moves three copies of the wave and one boat along z, from
 * behind her to the opponent at Apart, and adds sounds, damage and two films. The moves are timed
 * from blow and from end, which is blow + 66, the moment of the ramming and the value returned.
 * Day, Wave and Ferry build the shapes that Play asks for by name.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>There is no water up here, so the meadow has to do. It rises, and the ferry is full for once.</summary>
public sealed class LandHo : Finale
{
    private static readonly Pose looksOut = Stand with
    {
        Hips = Vec(0, -.02f, .04f),
        Spine = Vec(-4, 0, 0),
        Head = Vec(-4, 0, 4),
        Expression = Expression.Smile,
        LeftArm = OnHip,
        RightArm = new(Vec(.30f, .46f, .36f), Vec(1, -.3f, -.1f), Vec(-.3f, -.9f, .3f), .04f),
    };

    /// <summary>
    /// Both arms share the same x, and so do both legs, because a limb's x counts outwards from its
    /// own side. Equal values therefore spread the limbs instead of laying them on top of each
    /// other.
    /// </summary>
    private static readonly Pose calls = Stand with
    {
        Hips = Vec(0, -.06f, 0),
        Spine = Vec(-10, 0, 0),
        Head = Vec(-6, 0, 0),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.52f, .80f, .12f), Vec(.9f, -.4f, 0), forwards, .08f),
        RightArm = new(Vec(.52f, .80f, .12f), Vec(.9f, -.4f, 0), forwards, .08f),
        LeftLeg = new(Vec(.30f, 0, .05f), Vec(.6f, 0, 1), 26),
        RightLeg = new(Vec(.30f, 0, -.05f), Vec(.6f, 0, 1), 26),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "FerryCallCamera",
            // Over her head; the boat comes up behind her.
            [
                Metres(0, Vec(.5f, 1.5f, 2.3f), Vec(0, 1.6f, 0), 46, 2),
                Metres(.55f, Vec(.5f, 1.1f, 2.6f), Vec(0, 1.9f, -1), 56, -1),
                Metres(.5f, Vec(.4f, .7f, 3.0f), Vec(0, 3.0f, -3), 68, -3),
            ]
        ),
        (
            "FerryComesCamera",
            [
                // Past the opponent: from the side, boat and opponent wouldn't fit into one picture.
                Metres(0, Vec(5.4f, 2.2f, 8.8f), Vec(0, 2.0f, 1.2f), 56, -4),
                Metres(.8f, Vec(5.3f, 2.0f, 8.7f), Vec(0, 1.8f, 2.4f), 53, 2),
                Metres(.9f, Vec(5.2f, 1.9f, 8.6f), Vec(0, 1.6f, 3.0f), 52, 3),
            ]
        ),
    ];

    internal override (string Film, int From) Ending(int end) => ("FerryComesCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("FerryDay", Day), ("FerryWave", Wave), ("FerryBoat", Ferry)];

    internal override (string Thing, float Metres) Keepsake => ("FerryBoat", .8f);

    /// <summary>
    /// The shout is reached at .58 + .14 = .72 and held until 2.62. These lengths are fixed and
    /// don't follow at or blow.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            looksOut,
            (.58f, looksOut, Ease.Linear),
            (.14f, calls, Ease.Strike),
            (1.9f, calls, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // With blow = 40, end is 106, and the middle wave starts at 32, nears her at 64, passes
        // the opponent at 94 and is gone at 122. The other two run the same course 18 earlier and
        // 16 later. The first wave's key at blow - 26 is the earliest, so at should not be later
        // than that.
        var end = blow + 66;
        action.Thing("FerryDay", end + Over, [new(at, 0, 0, 2)], isSky: true);
        // The waves pass below her, low enough that both fighters stay in sight.
        foreach (var (late, high) in ((int, float)[])[(-18, -1.1f), (0, -.8f), (16, -1.1f)])
            action.Thing(
                "FerryWave",
                end + Over,
                [
                    new(blow + late - 8, 0, -1.6f, -8, .9f),
                    new(blow + late + 24, 0, high, -3.4f),
                    new(end + late - 12, 0, high, Apart + .4f, Ease: Ease.Linear),
                    new(end + late + 16, 0, -1.5f, Apart + 5, Ease: Ease.Linear),
                ]
            );
        // A negative x turn lifts the bow, so the boat climbs at -22 and -16, tops out at 2.7 by
        // blow + 44 and dives at 16 into the hit. The two light hits start just after that peak
        // and share Before. The cut at blow + 12 comes while the first wave is still rolling
        // towards the opponent.
        action
            .Thing(
                "FerryBoat",
                end + Over,
                [
                    new(blow - 10, -.2f, -.6f, -9) { Turn = Vec(-22, 0, 0) },
                    new(blow + 22, -.2f, 2.2f, -4.2f) { Turn = Vec(-16, 0, 5) },
                    new(blow + 44, -.1f, 2.7f, -.8f, Ease: Ease.Linear) { Turn = Vec(4, 0, -4) },
                    new(end, 0, 1.05f, Apart - 1.9f, Ease: Ease.Fall) { Turn = Vec(16, 0, 0) },
                    new(end + 6, 0, .75f, Apart - 1.5f) { Turn = Vec(7, 0, 0) },
                    new(end + 20, 0, .70f, Apart - 1.4f) { Turn = Vec(0, 0, 7) },
                    new(end + Over, 0, .70f, Apart - 1.4f) { Turn = Vec(0, 0, 5) },
                ]
            )
            .Thud(at + 14, ArtCues.Wind)
            .Thud(blow, ArtCues.Bell)
            .Thud(blow + 20, ArtCues.Splash)
            .Thud(end, ArtCues.Stone)
            .Shake(blow, 60, .9f)
            .Blow(blow + 46, "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitLight, Calls.Hurt, count: 2, between: .12f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_8AE86A")
            .Offset(0, .6f, Apart)
            .Shake(end, 34, 2.5f)
            // It capsizes before the first wave hides her.
            .Film(at, new("FerryCallCamera", blow + 12, Alone: true), new("FerryComesCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "FerryBoat", blow);

    private static void Day(Prop prop)
    {
        prop.Sky(0xFFF0B8, 0x3AA8D8, .55f).Floor(0x6AC85A, 0xA8E07A).Hills(0xA8E07A, 0x2E9A6A, 0x5AB890, 1.3f);
        foreach (
            var (x, y, z, size) in ((float, float, float, float)[])
                [(-8, 9, 9, 2.6f), (7, 11, -9, 3.0f), (10, 8, 6, 2.2f), (-9, 10, -8, 2.4f)]
        )
            prop.Cloud(Vec(x, y, z), size, new(0xFFFFFF, Shines: true), line: 0);
        for (var i = 0; i < 60; i++)
        {
            // 2.39996 radians is the golden angle, about 137.5 degrees, which keeps the daisies
            // from lining up in spokes. The distance grows from 3 to 12.44, so the middle stays
            // free.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 3 + .16f * i;
            prop.Ball(
                Vec(sin * away, .08f, cos * away),
                Vec(.12f, .06f, .12f),
                new(i % 4 == 0 ? 0xFFD84Au : 0xFFFFFF, Shines: true),
                columns: 6,
                line: 0
            );
        }
    }

    /// <summary>Grass that breaks, with daisies for foam.</summary>
    private static void Wave(Prop prop)
    {
        const float Half = 5.2f;
        Paint grass = new(0x3EA85A, 0x9AE86A, Shines: true) { Light = .7f };
        // Maps u across the wave and v from its back to below the crest. Both parts meet at v =
        // .72, with full height and z = .5; after that the crest reaches forward to .92, curls
        // back to about .80 and drops to a tenth of its height. The numbers .72, .28 and 2.52 (3.5
        // * .72) belong together: change one alone and the surface tears at the seam.
        Vector3 At(float u, float v)
        {
            // From its back over the crest and a little under it.
            var tall = 1.55f * MathF.Pow(MathF.Cos((u - .5f) * 2.6f), 2) + .08f * MathF.Sin(u * 26);
            var angle = v * 3.5f;
            return Vec(
                (u * 2 - 1) * Half,
                tall * (v < .72f ? MathF.Sin(v / .72f * Pi / 2) : 1 - .9f * MathF.Pow((v - .72f) / .28f, 1.6f)),
                v < .72f ? -2.6f + 3.1f * v / .72f : .5f + .42f * MathF.Sin((angle - 2.52f) * 2.4f)
            );
        }
        prop.Surface(grass, 30, 16, At, static (_, v) => MathF.Pow(v, 2.2f), line: .7f);
        for (var i = 0; i < 44; i++)
        {
            // Stepping by .618 and keeping the fraction scatters the foam evenly: i = 1 gives .604
            // and i = 2 about .268. The range .06 to .94 spares the thin ends, and v stays between
            // .56 and .76, around the crest.
            var u = .06f + .88f * (i * .618f % 1);
            prop.Ball(
                At(u, .66f + .10f * MathF.Sin(i * 2.1f)) + Vec(0, .05f, 0),
                Vec(.11f, .08f, .11f),
                new(i % 4 == 0 ? 0xFFD84Au : 0xFFFFFF, Shines: true),
                columns: 8,
                line: 0
            );
        }
    }

    /// <summary>A ferry with passengers, keel down, bow ahead.</summary>
    private static void Ferry(Prop prop)
    {
        MindYourHead.Boat(prop, -1);
        // A flat deck inside the hull. Its top is at -.18 and the passengers' feet at -.25, so
        // they sink in a little and don't float.
        prop.Ball(Vec(0, -.30f, 0), Vec(.84f, .12f, 1.45f), MindYourHead.wood, columns: 18);
        (float X, float Z, uint Coat, uint Hat)[] seats =
        [
            (-.36f, -1.0f, 0xF0705A, 0xFFF4DC),
            (.38f, -.80f, 0x4A8AD8, 0xFFC84A),
            (-.30f, -.10f, 0xFFC84A, 0x8A5AB8),
            (.36f, .15f, 0xA86AC8, 0xF0705A),
            (0, .95f, 0xFFF4DC, 0x3E9A68),
        ];
        foreach (var (i, (x, z, coat, hat)) in seats.Index())
        {
            var foot = Vec(x, -.25f, z);
            prop.Ball(foot + Vec(0, .38f, 0), Vec(.27f, .42f, .25f), coat, columns: 14)
                .Ball(foot + Vec(0, .98f, 0), new Vector3(.25f), 0xF0C8A0, columns: 14)
                .Ball(foot + Vec(0, 1.16f, 0), Vec(.27f, .13f, .27f), hat, columns: 12);
            foreach (var side in (float[])[-1, 1])
                prop.Ball(foot + Vec(side * .09f, 1.0f, .23f), Vec(.03f, .045f, .02f), 0x3A2A4A, columns: 6, line: 0);
            // Some passengers wave.
            if (i % 2 == 0)
                prop.Rod(foot + Vec(.22f, .55f, 0), foot + Vec(.46f, 1.25f, .05f), .06f, coat);
        }
        // An oar falls .9 over 1.5 outwards, a slope of about 31 degrees, and the blade is turned
        // by the same angle to lie in line with it. Move an end of the rod and the angle has to
        // follow.
        foreach (var side in (float[])[-1, 1])
            prop.Rod(Vec(side * .8f, .05f, .3f), Vec(side * 2.3f, -.85f, -.1f), .06f, MindYourHead.wood)
                .Ball(Vec(side * 2.45f, -.95f, -.12f), Vec(.34f, .06f, .20f), MindYourHead.rim, Euler(0, 0, side * -31), columns: 12);
    }
}
