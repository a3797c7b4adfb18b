/*
 * Stages a finale in which a great kite climbs over the scene, rolls over and dives nose first
 * into the opponent, with four small kites ahead of it in the greatest form. Play and Answer both
 * fly it through Dive, which turns three frames, a sideways shift and a size into waypoints. Kite
 * builds the one model that every flight shares, so a change to its proportions also moves the
 * point where the nose strikes. Body runs beside this and shows only the fighter's poses.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The fighter's largest kite climbs, comes apart, and dives at the opponent.</summary>
public sealed class Nosedive : Finale
{
    private static readonly Paint sail = new(0xFFC93A, 0xFFE27A),
        other = new(0x38C8B8, 0x7CEAD8),
        stick = new(0x9A6238),
        white = new(0xFFFDF6),
        ink = new(0x3A2A5C),
        bow = new(0xF0506A);

    /// <summary>
    /// The first number of a key is the time since the key before, so .50 and then .40 make a move
    /// of .90 in all.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "KiteCamera",
            // Follows the kite.
            [
                Metres(0, Vec(1.5f, .8f, -2.5f), Vec(0, 1.2f, 1.5f), 52),
                Metres(.50f, Vec(1.3f, .3f, -2.9f), Vec(0, 3.6f, 2.6f), 62, 6, Ease.Sine),
                Metres(.40f, Vec(1.3f, .3f, -2.9f), Vec(0, 3.3f, 3.0f), 62, 3),
            ]
        ),
        (
            "NosediveCamera",
            [
                Metres(0, Vec(1.7f, .35f, 7.0f), Vec(-.05f, 2.4f, 3.3f), 66, -6),
                Metres(.45f, Vec(1.8f, .35f, 7.1f), Vec(-.05f, 1.7f, 3.3f), 62, -2, Ease.Fall),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } = [("GreatKite", Kite)];

    /// <summary>A kite with a painted face, nose up, turned to the camera.</summary>
    private static void Kite(Prop prop)
    {
        // left has the positive x. The sticks cross in middle, and the four sails share that
        // point.
        Vector2 nose = new(0, 1.25f),
            left = new(1, .35f),
            right = new(-1, .35f),
            tail = new(0, -1.35f),
            middle = new(0, .35f);
        // The corners of each sail go round counter-clockwise as seen from positive z; keep to
        // that in a new one. Sails 0 and 3 lie diagonally opposite and share a paint, which gives
        // the chequered look.
        Vector2[][] sails =
        [
            [nose, middle, left],
            [middle, tail, left],
            [right, middle, nose],
            [right, tail, middle],
        ];
        foreach (var (i, corners) in sails.Index())
        {
            // Each plate is placed at the middle of its corners and the corners are given from
            // there, so they add up to the points above. For the first sail the middle is .33, .65
            // and the nose becomes -.33, .60.
            var center = (corners[0] + corners[1] + corners[2]) / 3;
            prop.Plate(
                new(center, 0),
                Quaternion.Identity,
                [.. corners.Select(corner => corner - center)],
                .025f,
                i is 0 or 3 ? sail : other
            );
        }
        prop.Rod(Vec(0, 1.3f, .04f), Vec(0, -1.4f, .04f), .035f, stick).Rod(Vec(1.04f, .35f, .04f), Vec(-1.04f, .35f, .04f), .035f, stick);
        // The face is painted on both sides of the sail, at positive and negative depth. The
        // pupils sit further out than the whites, .09 against .06, or they would sink into them.
        foreach (var side in (int[])[-1, 1])
        foreach (var face in (int[])[-1, 1])
            prop.Ball(Vec(side * .30f, .10f, face * .06f), Vec(.17f, .21f, .03f), white)
                .Ball(Vec(side * .25f, .12f, face * .09f), Vec(.08f, .11f, .03f), ink, line: 0)
                .Box(Vec(side * .30f, .38f, face * .07f), Vec(.20f, .035f, .02f), ink, Euler(0, 0, side * -20), line: 0);
        for (var i = 0; i < 5; i++)
        {
            var at = Vec(.12f * MathF.Sin(i * 1.9f), -1.65f - .34f * i, 0);
            foreach (var side in (int[])[-1, 1])
                prop.Ball(at + Vec(side * .12f, 0, 0), Vec(.13f, .07f, .04f), i % 2 == 0 ? bow : white, Euler(0, 0, side * 18));
        }
    }

    internal override (string Thing, float Metres) Keepsake => ("GreatKite", .46f);

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            AtLine,
            (.16f, PullingLine, Ease.Sine),
            (.36f, PullingLine, Ease.Linear),
            (.10f, LookingAfter with { Expression = Expression.Surprise }, Ease.Strike),
            (.40f, LookingAfter with { Expression = Expression.Surprise }, Ease.Linear),
            (.20f, Sorry, Ease.Sine),
            (.50f, Sorry, Ease.Linear),
            (.26f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Only the greatest form has a flock, and Before is divided by flock only inside the loop,
        // which does not run when flock is 0.
        var end = blow + 34;
        var flock = isGreatest ? 4 : 0;
        Dive(action, at + 4, blow, end, 0, isGreatest ? 2.1f : 1.75f);
        for (var i = 0; i < flock; i++)
        {
            // The small kites strike 4 frames apart, at blow + 14, 18, 22 and 26, all ahead of the
            // large one at blow + 34. They alternate sides, and each takes a quarter of Before.
            var hit = end - 20 + i * 4;
            Dive(action, at + 8 + i * 3, blow - 6, hit, i % 2 == 0 ? 1.1f : -1.1f, .8f);
            action.Blow(hit, "DamageHF", power * Before / flock, "Hit_Light", CommonCues.HitMedium, Calls.Hurt);
        }
        // Without a flock, a single blow carries the whole of Before, so the shares come to the
        // same in both forms.
        if (flock == 0)
            action.Blow(end - 14, "DamageBF", power * Before, "Hit_Light", CommonCues.HitLight, Calls.Hurt);
        // KiteCamera ends at blow + 12, one frame after the large kite has rolled to 160 degrees,
        // so the cut falls as the dive begins.
        action
            .Thud(at + 4, ArtCues.Wind)
            .Sound(blow, FighterCues.DashBack)
            .Thud(end - 20, ArtCues.Rocket)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, CommonCues.KnockDown)
            .Shake(end, 26, 1.7f)
            .Film(at, new("KiteCamera", end - 22), new("NosediveCamera", end + 2));
        return end;
    }

    /// <summary>
    /// Needs from, turn and end in rising order, since the waypoints between are taken from them.
    /// The last height grows by 1.2 times the size because the kite is upside down there and its
    /// nose reaches about as far below its middle: size 1.75 ends near .8 above the ground, and
    /// size .8 hardly higher. left shrinks to a tenth, so kites from both sides meet at the target.
    /// </summary>
    private static void Dive(ActionBuilder action, int from, int turn, int end, float left, float size) =>
        action.Thing(
            "GreatKite",
            end + 2,
            [
                new(from, 0, 1.6f, .6f, .2f) { Turn = Vec(20, 0, 0) },
                new((from + turn) / 2, left * 1.5f - .5f, 3.6f, 2.6f, size * .8f) { Turn = Vec(10, 0, -30) },
                new(turn, left * 2 + .3f, 5.4f, 3.4f, size) { Turn = Vec(0, 0, 25) },
                // Round about its own middle: its face looks at us all the way down.
                new(turn + (end - turn) / 3, left * 1.4f, 5.6f, 3.4f, size) { Turn = Vec(0, 0, 160) },
                new(end, left * .1f, .9f + size * 1.2f, 3.4f, size, Ease.Fall) { Turn = Vec(14, 0, 180) },
            ]
        );

    /// <summary>
    /// Max keeps the turn later than the start at frame 2 when blow is early: for blow = 10 it is 3
    /// and not -2, and for blow = 40 it is 28.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Dive(action, 2, Math.Max(3, blow - 12), blow, 0, 1);
}
