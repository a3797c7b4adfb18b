/*
 * Drops a curtain on the opponent while the fighter turns away and bows. Play does it by a swap:
 * TheatreCurtain falls until lands, and TheatreHeap, a figure under cloth, takes its place from
 * that frame until the last blow. Curtain, heap and effects repeat the depth 3.8, so they have to
 * be moved together. Curtain is also built at a larger size for the side wings, which Play adds
 * when isGreatest is set.
 */
using Vortan.Battle.Actions;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The fighter bows to the audience, and a heavy curtain falls on the opponent behind the fighter.</summary>
public sealed class CurtainCall : Finale
{
    /// <summary>
    /// Static fields are set in the order they are written, and bow is copied from this pose, so it
    /// must stay above bow. A change here shows in both.
    /// </summary>
    private static readonly Pose away = TurnAway with { Expression = Expression.Calm };

    private static readonly Pose bow = away with
    {
        Spine = Vec(34, -30, -6),
        Head = Vec(24, 60, 4),
        RightArm = Turned(Side.Right, new(Vec(.86f, .16f, -.10f), Vec(.3f, -1, -.2f), down, .15f), 100),
        LeftArm = Turned(Side.Left, new(Vec(-.12f, -.36f, .50f), Vec(.8f, -.6f, 0), Vec(0, 0, -1), .2f), 100),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "HouseCamera",
            // From the seats: the fighter's face, and the opponent behind the fighter.
            [new(0, Vec(.62f, .42f, -1.9f), Vec(-.12f, .80f, 1.2f), 52, -2), new(1.5f, Vec(.50f, .40f, -2.2f), Vec(-.06f, .84f, 1.2f), 54)]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("TheatreHouse", House),
        ("TheatreCurtain", prop => Curtain(prop, 3.1f, 4.4f)),
        ("TheatreHeap", Heap),
        ("TheatreWing", prop => Curtain(prop, 4.2f, 8.5f)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("TheatreHeap", .44f);

    /// <summary>
    /// The fighter has turned and stood still, .20 + .34, before the bow begins, and is down after
    /// .66 in all.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.20f, away, Ease.Sine),
            (.34f, away, Ease.Linear),
            (.12f, bow, Ease.Strike),
            (1.25f, bow, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // With blow at 100 the cloth lands at 114 and the last blow comes at 158. The 44 frames
        // between leave room for the heap's last movement at lands + 42.
        var (lands, end) = (blow + 14, blow + 58);
        // The curtain's origin is its lower edge, so at -2.6 more than half the cloth is under the
        // floor and the pole, 4.7 up, stops at 2.1. It stays until lands + 1, when the heap is
        // already there, so no frame is without cloth. The heap starts at half height; then every
        // 7 frames it changes, narrow and tall at x .05 on odd steps, wide and low at -.05 on even
        // ones. The small blows divide their share by 4 to match count, so the two fours must
        // change together.
        action
            .Script(at, end + 36, new HomingCut())
            .Thing("TheatreHouse", end + Over, [new(at, 0, 0, 1)], isSky: true)
            .Thing(
                "TheatreCurtain",
                lands + 1,
                [new(at, 0, 3.5f, 3.8f), new(blow, 0, 3.4f, 3.8f), new(lands, 0, -2.6f, 3.8f, Ease: Ease.Fall)]
            )
            .Thing(
                "TheatreHeap",
                end,
                [
                    new(lands, 0, 0, 3.8f) { Stretch = Vec(1.3f, .5f, 1.3f) },
                    .. Enumerable
                        .Range(1, 6)
                        .Select(i => new Waypoint(lands + i * 7, i % 2 * .1f - .05f, 0, 3.8f)
                        {
                            Stretch = i % 2 == 0 ? Vec(1.06f, .92f, 1) : Vec(.94f, 1.14f, 1),
                        }),
                ]
            )
            .Alone(lands, end - 1)
            .Thud(blow, ArtCues.Rope)
            .Thud(lands, ArtCues.Cloth)
            .Effect(lands, lands + 1, "Puff_E6DAF7")
            .Offset(0, .3f, 3.8f)
            .Shake(lands, 16, 1.1f)
            .Blow(lands + 6, "DamageHF", power * Before / 4, "", CommonCues.HitLight, Calls.Hurt, count: 4, between: .13f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_FF86C8")
            .Offset(0, .7f, 3.8f)
            .Shake(end, 24, 1.3f)
            .WhenHit(at, end + 2, show => show.Camera("HouseCamera", at, end + 2));
        // A wing is 4.2 wide, so as its middle moves from 7.5 to 4.1 and 3.6 its inner edge goes
        // from 5.4 to 2.0 and 1.5. The stage between the wings stays open.
        if (isGreatest)
            foreach (var side in (float[])[-1, 1])
                action.Thing(
                    "TheatreWing",
                    end + Over,
                    [new(at, side * 7.5f, 0, 5.6f), new(blow, side * 4.1f, 0, 5.6f), new(end + Over, side * 3.6f, 0, 5.6f)]
                );
        return end;
    }

    /// <summary>
    /// The curtain is found by its name, so a new name in Things is needed here and in Play as
    /// well.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "TheatreCurtain", blow, .55f);

    /// <summary>Boards, a row of lamps, and beyond them it is dark.</summary>
    private static void House(Prop prop)
    {
        prop.Sky(0x6A2A8E, 0x1E1040).Floor(0x7A4226, 0x7A4226, .01f);
        // The parity test compares with 0 because i starts at -12: an odd negative i gives -1,
        // which a test for 1 would miss.
        for (var i = -12; i <= 12; i++)
            prop.Box(
                Vec(i * .72f, -.01f, 0),
                Vec(.35f, .03f, 13),
                new(i % 2 == 0 ? 0xA8603Au : 0x94522Eu, Shines: true) { Light = Worlds.GroundLight },
                line: 0
            );
        for (var i = 0; i < 9; i++)
            prop.Ball(Vec((i - 4) * 1.05f, .12f, 5.9f), Vec(.20f, .15f, .12f), new(0xFFE9A0, Shines: true), columns: 10, line: 0);
        // Scenery of the play before: painted hills, a moon on two strings, and wings of cloth.
        prop.Ball(Vec(2.6f, 5.4f, 10), Vec(1.25f, 1.25f, .06f), new(0xFFF0B0, Shines: true), columns: 28, line: 0)
            .Ball(Vec(3.1f, 5.6f, 9.95f), Vec(1.0f, 1.0f, .06f), new(0x52247A, Shines: true), columns: 28, line: 0);
        // At these two places the moon's rim is at about 6.4 and 6.5, so strings that begin at 6.3
        // reach into it.
        foreach (var line in (float[])[1.9f, 3.2f])
            prop.Rod(Vec(line, 6.3f, 10), Vec(line, 12, 10), .02f, new(0xC89AE0, Shines: true), line: 0);
        // One row stands behind the moon at z 10 and one before it. The sines change the height by
        // at most .47 of tall, so the hills never sink to the floor: the far row stays between
        // about 1.4 and 3.8.
        foreach (var (away, tall, colour, seed) in ((float, float, uint, float)[])[(11, 2.6f, 0x8A3AA0, 0), (9.6f, 1.5f, 0xB04AA0, 2)])
            prop.Surface(
                new(colour, Shines: true),
                60,
                1,
                (u, v) => Vec((u - .5f) * 20, v * tall * (1 + .35f * MathF.Sin(u * 16 + seed) + .12f * MathF.Sin(u * 37)), away),
                line: 0
            );
        for (var i = 0; i < 8; i++)
        {
            // Two cloths share a row, one on each side. For i 5 side is 1 and row is 2, which
            // gives a cloth from x 5.7 to 8.9 around z 7.4; each row is both farther back and
            // farther out.
            var (side, row) = (i % 2 * 2 - 1, i / 2);
            prop.Surface(
                new(0x6A1E8E, 0xD04AA8, Shines: true),
                36,
                1,
                (u, v) => Vec(side * (4.3f + row * .7f + u * 3.2f), v * 11, 4.4f + row * 1.5f + .14f * MathF.Sin(u * 5 * Turn)),
                static (u, _) => .5f - .5f * MathF.Sin(u * 5 * Turn),
                line: 0
            );
        }
        // What the spotlight leaves on the floor.
        prop.Ball(Vec(0, .03f, 2.8f), Vec(1.7f, .02f, 1.5f), new(0xF0B070, Shines: true), columns: 28, line: 0);
    }

    /// <summary>In folds, with a golden hem, and the fighter's crest on the pole.</summary>
    private static void Curtain(Prop prop, float width, float height)
    {
        const int Folds = 8;
        static float Fold(float u) => MathF.Sin(u * Folds * Turn);
        // Width and height scale the cloth but not the depth of its folds, so one builder serves
        // both sizes. The colour uses the same wave with its sign turned: cloth at z -.16 gets 1
        // and at .16 gets 0. The hem overlaps the cloth from .25 to .30, and its folds are .01
        // deeper, so it stands out at the crests.
        prop.Surface(
                new(0x8E2AA8, 0xF05AB0, Shines: true),
                Folds * 8,
                4,
                (u, v) => Vec((u - .5f) * width, .25f + v * height, .16f * Fold(u)),
                static (u, _) => .5f - .5f * Fold(u)
            )
            .Surface(
                new(0xFFC83D, 0xFFF0B0, Shines: true),
                Folds * 8,
                2,
                (u, v) => Vec((u - .5f) * width, v * .3f, .17f * Fold(u)),
                static (u, _) => .5f - .5f * Fold(u)
            )
            .Rod(Vec(-width * .56f, height + .3f, 0), Vec(width * .56f, height + .3f, 0), .09f, 0xFFC83D);
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * width * .57f, height + .3f, 0), new Vector3(.19f), 0xFFC83D);
    }

    /// <summary>The opponent under the curtain.</summary>
    private static void Heap(Prop prop)
    {
        const int Folds = 9;
        // Shoulders, a head, and a lot of cloth on the floor.
        Vector3[] outline =
        [
            Vec(1.95f, .02f, 0),
            Vec(1.25f, .16f, 0),
            Vec(.80f, .55f, 0),
            Vec(.66f, 1.10f, 0),
            Vec(.50f, 1.38f, 0),
            Vec(.27f, 1.48f, 0),
            Vec(.28f, 1.72f, 0),
            Vec(.16f, 1.88f, 0),
            Vec(0, 1.91f, 0),
        ];
        // Here v climbs the outline, so its points must go from the floor upward, and the last
        // needs x 0 or the top stays open.
        prop.Surface(
            new(0x8E2AA8, 0xF05AB0, Shines: true),
            Folds * 8,
            24,
            (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * Turn);
                var point = CatmullRom(outline, v);
                // The factor 1 - v lets the folds fade toward the head. At the floor the radius
                // 1.95 swings between 1.64 and 2.26.
                var wide = point.X * (1 + .16f * (1 - v) * MathF.Sin(u * Folds * Turn));
                // The .85 makes the heap shallower from front to back than from side to side.
                return Vec(sin * wide, point.Y, cos * wide * .85f);
            },
            static (u, _) => .5f + .5f * MathF.Sin(u * Folds * Turn)
        );
        prop.Turned(0xFFC83D, default, Quaternion.Identity, [(1.98f, 0), (2.02f, .06f), (1.9f, .12f)]);
    }
}
