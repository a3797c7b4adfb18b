/*
 * Builds a finale from three models, a body motion and a timed script. Play lays the script on the
 * action builder in frames counted from at and blow: the quarry comes up out of the ground, rides
 * on the hands, falls on the opponent at blow + 10, and the bucket follows 42 frames later. Body
 * runs beside it in seconds, so its durations and the frame offsets in Play have to be changed
 * together. Things and Films register the names that Play, Ending and Keepsake ask for as strings,
 * and a renamed entry has to change in each place.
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

/// <summary>The fighter lifts a whole quarry and drops it. The opponent ends up in its shaft, where a bucket falls.</summary>
public sealed class WholeQuarry : Finale
{
    /// <summary>
    /// Left and right limbs take the same x, which therefore counts outwards from the body on each
    /// side. The later poses are copied from this one with changes, so the legs set here also carry
    /// through carries and puts.
    /// </summary>
    private static readonly Pose grips = GuardHeavy with
    {
        Hips = Vec(0, -.46f, -.10f),
        Pelvis = Vec(30, 0, 0),
        Spine = Vec(30, 0, 0),
        Head = Vec(4, 0, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.40f, -.80f, .34f), Vec(.9f, 0, -.5f), up, .3f),
        RightArm = new(Vec(.40f, -.80f, .34f), Vec(.9f, 0, -.5f), up, .3f),
        LeftLeg = new(Vec(.34f, 0, .06f), Vec(.6f, 0, 1), 34),
        RightLeg = new(Vec(.34f, 0, -.06f), Vec(.6f, 0, 1), 34),
    };

    private static readonly Pose carries = grips with
    {
        Hips = Vec(0, -.10f, 0),
        Pelvis = default,
        Spine = Vec(-6, 0, 0),
        Head = Vec(-4, 0, 0),
        Expression = Expression.Serious,
        LeftArm = new(Vec(.40f, .86f, .06f), Vec(1, -.2f, 0), up, .05f),
        RightArm = new(Vec(.40f, .86f, .06f), Vec(1, -.2f, 0), up, .05f),
    };

    /// <summary>
    /// Built on carries, so the head and the upright pelvis come from there. Only hips, spine, face
    /// and arms move, which turns the lift into a throw forwards.
    /// </summary>
    private static readonly Pose puts = carries with
    {
        Hips = Vec(0, -.20f, .10f),
        Spine = Vec(26, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.30f, .10f, .90f), Vec(1, -.4f, 0), forwards, .05f),
        RightArm = new(Vec(.30f, .10f, .90f), Vec(1, -.4f, 0), forwards, .05f),
    };

    private static readonly Pose done = ArmsFolded with { Expression = Expression.Serious };

    /// <summary>
    /// Each key's first number is the time since the key before it, not since the start: .22
    /// follows .42 in LiftCamera. Its pull back therefore ends at .42 + .22 = .64 seconds, together
    /// with the lift in Body. ShaftCamera ends at the position, angle and tilt where BucketCamera
    /// begins, so that the change between them hardly shows; move both keys together.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "LiftCamera",
            // From the grass, past the opponent, up the quarry.
            [
                Metres(0, Vec(2.4f, .5f, 4.6f), Vec(0, 1.2f, 0), 54, -3),
                Metres(.42f, Vec(2.5f, .4f, 4.9f), Vec(0, 1.5f, .2f), 58, -3),
                Metres(.22f, Vec(3.0f, .35f, 6.6f), Vec(0, 3.2f, .8f), 70, 3, Ease.Strike),
                Metres(.7f, Vec(2.8f, .35f, 6.9f), Vec(0, 3.3f, 1.0f), 70),
            ]
        ),
        (
            "ShaftCamera",
            // From beyond Bram's hands, down into the shaft at the opponent.
            [Metres(0, Vec(-1.1f, 3.0f, .2f), Vec(0, 1.45f, 3.8f), 60, 3), Metres(1, Vec(-1.0f, 2.9f, .3f), Vec(0, 1.6f, 3.8f), 54, -2)]
        ),
        (
            "BucketCamera",
            [Metres(0, Vec(-1.0f, 2.9f, .3f), Vec(0, 1.8f, 3.9f), 54, -2), Metres(.75f, Vec(-1.7f, 2.4f, -.5f), Vec(0, 1.9f, 4.9f), 58, 2)]
        ),
    ];

    /// <summary>
    /// Takes over on the frame where Play lets ShaftCamera end, also end + 2, so there is neither a
    /// gap nor an overlap between the films.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("BucketCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("WholeMeadow", Meadow), ("WholeQuarry", Quarry), ("WholeBucket", Bucket)];

    internal override (string Thing, float Metres) Keepsake => ("WholeBucket", .38f);

    /// <summary>
    /// Each entry gives the time taken to reach its pose, and a pose named twice in a row is held.
    /// The grip lasts .40 seconds and the lift .24, together .64, or about 38 frames at 60 a
    /// second, which is the 38 that Play adds to at. Change one of them alone and the quarry leaves
    /// the hands.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            grips,
            (.40f, grips, Ease.Linear),
            (.24f, carries, Ease.Strike),
            (.56f, carries, Ease.Linear),
            (.12f, puts, Ease.Strike),
            (.35f, puts, Ease.Linear),
            (.25f, done, Ease.Sine),
            (.90f, done, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Returns the frame of the last blow, the same one that Ending counts from. The two blows
    /// share out the power: Before is halved because the first one counts two hits, and Last goes
    /// to the bucket.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The hands are up 38 frames after the beginning, and let go at the blow.
        var (up, lands) = (at + 38, blow + 10);
        // The 42 frames hold the bucket's wait and its fall. It swings until lands + 28, is level
        // again at end - 7 = lands + 35, and drops in the remaining 7. A shorter gap would push
        // these keys out of order.
        var end = lands + 42;
        // Scales with the fighter's height, so that the load stays on the hands of tall and short
        // ones alike. At a height of 1 it is carried at 2.12 and appears at 1.22.
        var high = 2.12f * design.Proportions.Height;
        // The quarry waits at -7, out of sight, while the hands grip. Between at + 24 and at + 25
        // it jumps to just under the carrying height, then rises with the arms until up. An ease
        // belongs to the way into its own key, so Ease.Fall at lands shapes the drop. The keys
        // stay in frame order only while blow - 6 is later than up + 14, that is, while blow is
        // past at + 58. The first shake begins at at + 4 and lasts 34 frames, and so ends at up.
        action
            .Thing("WholeMeadow", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "WholeQuarry",
                end + Over,
                [
                    new(at, 0, -7, -.4f),
                    new(at + 24, 0, -7, -.4f),
                    new(at + 25, 0, high - .9f, .3f),
                    new(up, 0, high, .3f, Ease: Ease.Strike),
                    new(up + 14, 0, high - .06f, .3f) { Turn = Vec(0, 0, 2) },
                    new(blow - 6, 0, high, .2f) { Turn = Vec(-4, 0, -2) },
                    new(lands, 0, 0, Apart, Ease: Ease.Fall),
                    new(lands + 3, 0, 0, Apart) { Stretch = Vec(1.03f, .88f, 1.03f) },
                    new(lands + 8, 0, 0, Apart),
                ]
            )
            .Thud(at + 4, ArtCues.Stone)
            .Shake(at + 4, 34, .9f)
            .Thud(up - 2, ArtCues.Stone)
            .Thud(lands, CommonCues.WallBreak)
            .Shake(lands, 26, 2.2f)
            .Effect(lands, lands + 1, "Puff_F0F8D8")
            .Offset(0, .3f, Apart - 1.8f)
            .Blow(lands, "DamageHF", power * Before / 2, "", CommonCues.HitMedium, Calls.Hurt, count: 2, between: .08f)
            .Thud(lands + 18, ArtCues.Rope)
            .Thing(
                "WholeBucket",
                end + 20,
                [
                    new(lands + 10, 0, 4.4f, Apart),
                    new(lands + 18, 0, 4.3f, Apart) { Turn = Vec(0, 0, 12) },
                    new(lands + 28, 0, 4.3f, Apart) { Turn = Vec(0, 0, -12) },
                    new(end - 7, 0, 4.4f, Apart),
                    new(end, 0, 1.95f, Apart, Ease: Ease.Fall),
                    new(end + 6, -.5f, 2.6f, Apart - .4f) { Turn = Vec(-40, 0, 60) },
                    new(end + 20, -1.3f, 1.1f, Apart - 1.2f, Ease: Ease.Fall) { Turn = Vec(-100, 0, 100) },
                ]
            )
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Bell)
            .Film(at, new("LiftCamera", blow + 4), new("ShaftCamera", end + 2));
        return end;
    }

    /// <summary>Green and blue all around: this is what is left without it.</summary>
    private static void Meadow(Prop prop) =>
        prop.Sky(0xD8F4FF, 0x3A90E8, .6f)
            .Floor(0x8AD45A, 0xC8F08A)
            .Hills(0xC8F08A, 0x5ABA6A, 0x8AD0A0, 1.1f)
            .Grove(0x9AE05A, 0x3A9A5A, 0x8A6450)
            .Cloud(Vec(-5, 8, 12), 2.4f, new(0xFFFFFF, Shines: true), line: 0)
            .Cloud(Vec(6, 10, -11), 2.8f, new(0xFFFFFF, Shines: true), line: 0)
            .Cloud(Vec(-7, 9, -11), 2.2f, new(0xFFFFFF, Shines: true), line: 0)
            // The hole that it came from.
            .Ball(Vec(0, .04f, -5.2f), Vec(2.6f, .02f, 1.6f), new(0x7A4A3A, Shines: true), columns: 28, line: 0);

    /// <summary>Terraces around a shaft that just fits the opponent.</summary>
    private static void Quarry(Prop prop)
    {
        // The inner terrace has to agree with this radius: its blocks stand at 1.55 with a
        // half-depth of .50, which leaves 1.05 free.
        const float Shaft = 1.05f;
        // Angle 0 points along +Z and grows towards +X, in radians. Euler takes degrees, hence the
        // conversion where the blocks are turned.
        Vector3 Around(float angle, float away, float up) => Vec(MathF.Sin(angle) * away, up, MathF.Cos(angle) * away);
        uint[] stones = [0xE89A62, 0xF7C98C, 0xD07A52];
        // Half a block's width is away * 3.3 / count. An exact fit needs about pi instead of 3.3,
        // so neighbours overlap a little and no gaps show: .57 against .54 in the ring of 9.
        foreach (var (away, tall, count) in ((float, float, int)[])[(1.55f, .42f, 9), (2.35f, .66f, 13), (3.05f, .52f, 17)])
            for (var i = 0; i < count; i++)
            {
                // Adding away starts each ring at another angle, so that the joints of the
                // terraces don't line up. The colour index moves on by 2 modulo 3, which gives
                // consecutive blocks different stones: 0, 2, 1 in the inner ring.
                var angle = i * Turn / count + away;
                prop.Box(
                    Around(angle, away, tall * .5f),
                    Vec(away * 3.3f / count, tall * (.55f + .12f * Chance.At(i, (int)(away * 10))), .50f),
                    stones[(i * 2 + (int)(away * 2)) % 3],
                    Euler(0, angle * 180 / Pi, 0)
                );
            }
        // Roots and rock, seen from below.
        for (var i = 0; i < 11; i++)
            prop.Ball(
                Around(i * Turn / 11, 2.2f + .5f * (i % 2), -.05f),
                Vec(.75f, .34f + .12f * (i % 3), .6f),
                0xA8604A,
                Euler(0, i * 33, 0),
                roundness: .4f,
                columns: 12
            );
        // The crane reaches over the shaft.
        var (foot, top) = (Around(.5f, 2.5f, .6f), Around(.5f, 2.5f, 5.2f));
        // The arm runs from the mast's top across the middle to .3 on the far side, so the rope
        // can hang exactly on the shaft's axis. The bucket's track in Play uses the same axis, at
        // Apart.
        prop.Rod(foot, top, .10f, 0xFFC23A)
            .Rod(top, Vec(0, 5.0f, 0) + Around(.5f + Pi, .3f, 0), .09f, 0xFFC23A)
            .Rod(top - Vec(0, 1.6f, 0), Around(.5f, .9f, 5.05f), .06f, 0xFFC23A)
            .Rod(Vec(0, 4.5f, 0), Vec(0, 5.05f, 0), .03f, 0x5A3A2A)
            .Ball(top, new Vector3(.2f), 0xE0484E);
        // A hut with a washing line.
        var hut = Around(2.3f, 2.5f, .7f);
        // The same door is set on the front and on the back, just outside the walls' half-depth of
        // .45, so that it isn't buried in them.
        prop.Box(hut + Vec(0, .45f, 0), Vec(.55f, .5f, .45f), 0xFFF4E0)
            .Plate(hut + Vec(0, .92f, 0), Quaternion.Identity, [new(-.75f, 0), new(.75f, 0), new(0, .62f)], .55f, 0xE0484E)
            .Box(hut + Vec(0, .35f, .46f), Vec(.14f, .30f, .03f), 0x5A3A2A, line: 0)
            .Box(hut + Vec(0, .35f, -.46f), Vec(.14f, .30f, .03f), 0x5A3A2A, line: 0);
        // These angles keep clear of the crane at .5 and the hut at 2.3. The base at .7 lies just
        // above the middle terrace's .66.
        foreach (var angle in (float[])[1.4f, 4.9f, 5.5f])
        {
            var tree = Around(angle, 2.7f, .7f);
            prop.Rod(tree, tree + Vec(0, .7f, 0), .08f, 0x5A3A2A)
                .Ball(tree + Vec(0, 1.15f, 0), Vec(.50f, .62f, .50f), 0x5ABA4A, columns: 14)
                .Ball(tree + Vec(.1f, 1.5f, -.1f), Vec(.30f, .32f, .30f), 0x9AE05A, columns: 12, line: 0);
        }
        prop.Turned(0xD07A52, default, Quaternion.Identity, [(Shaft, .02f), (Shaft + .06f, .40f), (Shaft + .2f, .46f)]);
    }

    /// <summary>
    /// The outline is read as pairs of radius and height. It climbs to the rim at .62, then turns
    /// back inwards to the axis at .5, which closes the top with a shallow dish. The origin is at
    /// the base, so the heights in Play are those of the bottom.
    /// </summary>
    private static void Bucket(Prop prop) =>
        prop.Turned(
                new(0x8A94A8, Gloss: .8f),
                default,
                Quaternion.Identity,
                [(0, 0), (.30f, .01f), (.36f, .3f), (.42f, .62f), (.36f, .60f), (0, .5f)],
                20
            )
            .Turned(0x5A6478, Vec(0, .50f, 0), Quaternion.Identity, [(.40f, 0), (.44f, .05f), (.42f, .10f)], 20)
            .Rod(Vec(-.40f, .6f, 0), Vec(0, 1.0f, 0), .03f, 0x5A3A2A)
            .Rod(Vec(.40f, .6f, 0), Vec(0, 1.0f, 0), .03f, 0x5A3A2A);
}
