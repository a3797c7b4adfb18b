/*
 * Stages an apple tree that grows over the opponent, drops one apple, nods, and then lets a shower
 * and one huge apple fall. Play sets the frames for the tree, the blows and the cameras, and sends
 * each apple through Drop, which Answer uses as well for a single one. The models are registered
 * in Things and the cameras in Films, and both are asked for by name. Tree and crowns form a fixed
 * model, whose hanging apples are separate from the falling ones.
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

/// <summary>The fighter asks an apple tree. It drops one apple, and then all of them.</summary>
public sealed class Windfall : Finale
{
    private static readonly Paint bark = new(0x9A6A44, 0xB88A5A),
        crown = new(0x6FB84A, 0xA8DC5A),
        shade = new(0x4E9A4A),
        apple = new(0xE83A44, 0xFF7A5A, Gloss: .5f),
        leaf = new(0x7FC84A);

    /// <summary>
    /// The order matters: the index of a crown goes into the scatter of its apples, so moving an
    /// entry rearranges the fruit. Size is the sideways radius, and Tree flattens the height to .86
    /// of it.
    /// </summary>
    private static readonly (float X, float Y, float Z, float Size)[] crowns =
    [
        (0, 4.1f, 0, 1.45f),
        (1.35f, 3.3f, 0, 1.10f),
        (-1.35f, 3.3f, .1f, 1.15f),
        (.6f, 3.3f, -.8f, .95f),
        (-.6f, 3.4f, -.7f, .95f),
    ];

    /// <summary>
    /// Only the left arm is placed, with the hand up beside the tilted head. The right arm and the
    /// legs stay as they are in Stand.
    /// </summary>
    private static readonly Pose listens = Stand with
    {
        Pelvis = Vec(0, -12, 4),
        Spine = Vec(6, -8, 10),
        Head = Vec(4, -14, 14),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.02f, .40f, .34f), Vec(1, -.6f, 0), inwards, .2f),
    };

    /// <summary>
    /// Away and Beat are entries defined elsewhere. They have to stay in this list, because Ending
    /// and Play refer to them through their Name.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "TreeCamera",
            [
                Metres(0, Vec(1.5f, 1.4f, -2.6f), Vec(0, 1.2f, 3.6f), 52),
                Metres(.40f, Vec(1.3f, 1.0f, -2.9f), Vec(0, 2.4f, 3.8f), 60, 2),
                Metres(.90f, Vec(1.1f, 1.0f, -2.7f), Vec(0, 2.3f, 3.8f), 58),
            ]
        ),
        (
            "AppleCamera",
            [
                Metres(0, Vec(1.5f, .6f, .6f), Vec(0, 2.7f, 3.9f), 70, 4),
                Metres(.45f, Vec(1.7f, .7f, .3f), Vec(0, 2.0f, 3.9f), 66, -2, Ease.Fall),
            ]
        ),
        Away,
        Beat,
    ];

    /// <summary>
    /// Begins at end + 2, the frame on which AppleCamera stops and the tree disappears, so this
    /// view opens without the tree in it.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } = [("AppleTree", Tree), ("RedApple", Apple)];

    private static void Tree(Prop prop)
    {
        prop.Turned(bark, default, Quaternion.Identity, [(.62f, 0), (.36f, .35f), (.27f, 1.2f), (.30f, 2.4f), (.1f, 3)], 14)
            .Rod(Vec(0, 1.7f, 0), Vec(1.1f, 2.7f, -.2f), .13f, bark)
            .Rod(Vec(0, 1.9f, 0), Vec(-1.1f, 2.8f, -.1f), .13f, bark);
        foreach (var (x, y, z, size) in crowns)
            prop.Ball(
                Vec(x, y, z),
                Vec(size, size * .86f, size),
                y > 4 ? crown
                    : x > 0 ? shade
                    : crown,
                roundness: .85f,
                columns: 24
            );
        // Where we look from: below and before.
        foreach (var (i, (x, y, z, size)) in crowns.Index())
            for (var k = 0; k < (z < -.5f ? 3 : 4); k++)
            {
                // Spreads the apples .62 radians apart around the side that faces -Z: with four of
                // them at -.93, -.31, .31 and .93 before the scatter. Crowns further back than -.5
                // get three, which makes 18 in all.
                var (sin, cos) = MathF.SinCos((k - 1.5f) * .62f + .2f * Chance.At(i, k));
                // The added 9 keeps these arguments apart from those used for the angle, as i only
                // runs from 0 to 4.
                var up = .5f * Chance.At(i + 9, k) - .45f;
                // Completes a direction of length 1, so that each apple sits on the crown's
                // surface and not inside it. This needs up to stay between -1 and 1, or the root
                // gives NaN. The .86 in the next step repeats the flattening of the crowns.
                var flat = MathF.Sqrt(1 - up * up);
                prop.Ball(Vec(x + sin * flat * size, y + up * size * .86f, z - cos * flat * size), new Vector3(.21f), apple, columns: 12);
            }
    }

    /// <summary>Around its own middle.</summary>
    private static void Apple(Prop prop) =>
        prop.Turned(
                apple,
                Vec(0, -.5f, 0),
                Quaternion.Identity,
                [(.01f, .06f), (.24f, 0), (.46f, .30f), (.54f, .62f), (.36f, .96f), (.12f, .92f), (.01f, .84f)]
            )
            .Rod(Vec(0, .32f, 0), Vec(.08f, .66f, 0), .035f, bark)
            .Ball(Vec(.24f, .56f, 0), Vec(.20f, .04f, .10f), leaf, Euler(0, 0, 20));

    internal override (string Thing, float Metres) Keepsake => ("RedApple", .28f);

    /// <summary>
    /// Starts and ends in the guard, and a pose given twice is held. The changed Explain is written
    /// out both times, because a plain one in the second place would let the joy fade during the
    /// hold.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.20f, listens, Ease.Sine),
            (.26f, listens, Ease.Linear),
            (.10f, Explain with { Expression = Expression.Joy }, Ease.Strike),
            (.80f, Explain with { Expression = Expression.Joy }, Ease.Linear),
            (.20f, AtBrim, Ease.Sine),
            (.50f, AtBrim, Ease.Linear),
            (.26f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Returns the frame of the huge apple's blow. The shares add up whatever the number of apples:
    /// .1 for the first, Before - .1 split among the shower, then Last.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Frames from the blow to the first hit, and from there to the tree's nod. The nod is
        // deepest at blow + 30, and end follows 30 frames after it.
        const int First = 8,
            Thinks = 22;
        var apples = isGreatest ? 12 : 6;
        var end = blow + First + Thinks + 30;
        action
            .Thing(
                "AppleTree",
                // Gone before it hides the flying opponent.
                end + 2,
                [
                    new(at + 6, 0, 0, 2.0f, .02f) { Stretch = Vec(1, .4f, 1) },
                    new(at + 22, 0, 0, 2.0f, 1.15f, Ease.Strike) { Stretch = Vec(.9f, 1.15f, .9f) },
                    new(at + 30, 0, 0, 2.0f, 1.15f),
                    new(blow + First + Thinks - 8, 0, 0, 2.0f, 1.15f),
                    // It nods.
                    new(blow + First + Thinks, 0, 0, 2.0f, 1.15f) { Turn = Vec(-9, 0, 4), Stretch = Vec(1.06f, .94f, 1.06f) },
                    new(blow + First + Thinks + 7, 0, 0, 2.0f, 1.15f) { Turn = Vec(5, 0, -3) },
                    new(end + 2, 0, 0, 2.0f, 1.15f),
                ],
                ofOpponent: true
            )
            .Thud(at + 6, ArtCues.Grow);
        Drop(action, blow - 8, blow + First, 0, .34f);
        action.Blow(blow + First, "DamageHF", power * .1f, "Hit_Light", CommonCues.HitLight, Calls.Hurt).Thud(blow + First, ArtCues.Pop);
        for (var i = 0; i < apples; i++)
        {
            // Whole-number division spreads the hits over the frames before the end: six apples
            // land 0, 3, 6, 10, 13 and 16 frames after end - 24. The first one starts to fall at
            // end - 38 = blow + 22, just as the tree begins to nod.
            var hit = end - 24 + i * 20 / apples;
            // The sideways start runs through -.5, 0 and .5, so that the apples don't fall in one
            // line.
            Drop(action, hit - 14, hit, (i % 3 - 1) * .5f, .42f);
            action.Blow(hit, "DamageHF", power * (Before - .1f) / apples, "Hit_Light", CommonCues.HitLight, i % 3 == 0 ? Calls.Hurt : -1);
        }
        Drop(action, end - 20, end, 0, isGreatest ? 2.6f : 1.9f);
        action
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.WallBreak, Calls.Fall)
            .EffectOnOpponent(end, end + 1, "DustBig")
            .Shake(end, 28, 1.8f)
            .Film(at, new("TreeCamera", blow + First + 8), new(Beat.Name, blow + First + Thinks, Alone: true), new("AppleCamera", end + 2));
        return end;
    }

    /// <summary>Onto the opponent's head, and off it.</summary>
    private static void Drop(ActionBuilder action, int from, int hit, float left, float size) =>
        action.Thing(
            "RedApple",
            hit + 14,
            [
                new(from, left, 4.4f, .2f, size),
                new(hit, left * .2f, 1.75f + size * .5f, -.05f, size, Ease.Fall) { Turn = Vec(-60, 0, 20) },
                new(hit + 5, left + .5f, 2.2f + size * .5f, -.5f, size, Ease.Strike) { Turn = Vec(-160, 0, 60) },
                new(hit + 14, left * 2 + 1, size * .5f, -1.1f, size, Ease.Fall) { Turn = Vec(-300, 0, 120) },
            ],
            ofOpponent: true
        );

    /// <summary>
    /// The start is held at frame 0 when the blow comes early: with a blow at 5, the apple falls in
    /// 5 frames instead of 12 and still hits on time.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Drop(action, Math.Max(0, blow - 12), blow, 0, 1.2f);
}
