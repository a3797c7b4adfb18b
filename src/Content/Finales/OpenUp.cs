/*
 * Drops a barred gate between the fighter and the opponent, has the fighter knock three times, and
 * then lets a kick fling both leaves open for a first hit and a last heavy blow. Play sets the
 * frames of props, sounds, damage and cameras, and takes the path of each leaf from Swing. Leaf
 * draws from its hinge at the origin, and Swing places and turns it about that edge; both mirror
 * by the same way of -1 or 1. Body times the poses separately, so knocks and kick have to agree
 * with Play's frames.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The fighter knocks three times at a gate, and opens it into the opponent.</summary>
public sealed class OpenUp : Finale
{
    /// <summary>
    /// Near is larger than GateAt so that the gate stands in front of the opponent. Half is half
    /// the opening: it places the hinges, the pillars and the width of the lintel.
    /// </summary>
    private const float GateAt = 1.5f,
        Near = 2.5f,
        Half = 1.3f;

    private static readonly Paint wood = new(0x8A5CC8, 0xA87CE0),
        plank = new(0x6E46AC),
        stone = new(0xCFC4E8, 0xE8E0F8),
        iron = new(0x3A2E5C),
        brass = new(0xFFC23A, Gloss: .5f);

    /// <summary>
    /// The order matters: static fields are set from top to bottom, and knock is a copy of before
    /// with only the right arm pushed forward, from .52 to .80.
    /// </summary>
    private static readonly Pose before =
            Stand with
            {
                RightArm = new(Vec(.16f, .10f, .52f), Vec(.8f, -1, 0), inwards),
                Expression = Expression.Serious,
            },
        knock = before with { RightArm = new(Vec(.10f, .12f, .80f), Vec(.8f, -1, 0), inwards) };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "GateCamera",
            // From aside: both can be seen, and what stands between them.
            [
                Metres(0, Vec(2.6f, 2.0f, -3.0f), Vec(-.1f, 2.1f, 1.5f), 54, 4),
                Metres(.50f, Vec(2.4f, 1.5f, -2.7f), Vec(-.1f, 1.7f, 1.5f), 52, -1),
                Metres(.70f, Vec(2.2f, 1.4f, -2.5f), Vec(-.1f, 1.65f, 1.5f), 51),
            ]
        ),
        (
            "OpenedCamera",
            [
                Metres(0, Vec(2.0f, .8f, -2.6f), Vec(.25f, 1.6f, 2.0f), 58, -5),
                Metres(.50f, Vec(1.8f, .7f, -2.4f), Vec(.25f, 1.6f, 2.6f), 58),
            ]
        ),
        (
            "NobodyCamera",
            // Between the fighter and the gate.
            [
                Metres(0, Vec(.95f, 1.75f, 1.05f), Vec(0, 1.58f, .05f), 46, 3),
                Metres(.60f, Vec(.85f, 1.75f, .98f), Vec(0, 1.60f, .05f), 44, 1),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("GateFrame", Frame), ("GateLeft", static prop => Leaf(prop, -1)), ("GateRight", static prop => Leaf(prop, 1))];

    private static void Frame(Prop prop)
    {
        foreach (var side in (int[])[-1, 1])
        {
            // Blocks are .84 high and set .86 apart, which leaves a joint of .02 between them.
            for (var i = 0; i < 4; i++)
                prop.Box(Vec(side * (Half + .30f), .45f + .86f * i, 0), Vec(.32f + .03f * (i % 2), .42f, .34f), stone);
            prop.Ball(Vec(side * (Half + .30f), 3.85f, 0), new Vector3(.30f), brass);
        }
        const int Stones = 5;
        // Half the width of one stone. Five of them, centred at -1.24, -.62, 0, .62 and 1.24,
        // reach 1.54 to each side and so end inside the pillars, which begin at 1.28.
        const float Wide = (Half + .25f) / Stones;
        for (var i = 0; i < Stones; i++)
            prop.Box(Vec((2 * i + 1 - Stones) * Wide, 3.30f, 0), Vec(Wide - .01f, i == Stones / 2 ? .30f : .22f, .26f), stone);
    }

    /// <summary>It hangs at its outer edge.</summary>
    private static void Leaf(Prop prop, int way)
    {
        // Bars above, so that the opponent stays visible.
        for (var i = 0; i < 4; i++)
            prop.Box(Vec(way * (.17f + .32f * i), .52f, 0), Vec(.155f, .48f, .08f), i % 2 == 0 ? wood : plank)
                .Rod(Vec(way * (.17f + .32f * i), 1, 0), Vec(way * (.17f + .32f * i), 2.85f, 0), .035f, iron);
        // The rails cover the ends of the bars, at the top and where the bars meet the boards.
        // They run from the hinge to 1.28, as far as the boards do, just short of Half, so the
        // closed leaves do not touch.
        foreach (var height in (float[])[1.05f, 2.85f])
            prop.Box(Vec(way * .64f, height, 0), Vec(.64f, .09f, .10f), wood);
        // A ring to pull at.
        foreach (var side in (int[])[-1, 1])
            prop.Ball(Vec(way * .17f, .86f, side * .09f), Vec(.05f, .05f, .04f), brass)
                .Turned(
                    brass,
                    Vec(way * .17f, .74f, side * .12f),
                    Euler(90, 0, 0),
                    [(.09f, 0), (.115f, -.022f), (.14f, 0), (.115f, .022f), (.09f, 0)]
                );
    }

    internal override (string Thing, float Metres) Keepsake => ("GateFrame", .6f);

    /// <summary>
    /// The hand strikes at .32, .47 and .62 seconds. At sixty frames a second those are frames 19,
    /// 28 and 37, the offsets of knocks in Play. The kick is out at 1.22 seconds.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.26f, before, Ease.Sine),
            (.06f, knock, Ease.Strike),
            (.09f, before, Ease.Sine),
            (.06f, knock, Ease.Strike),
            (.09f, before, Ease.Sine),
            (.06f, knock, Ease.Strike),
            (.10f, before, Ease.Sine),
            // No one opens.
            (.26f, Planted with { Head = Vec(0, 0, 10), Expression = Expression.Serious }, Ease.Sine),
            (.16f, KickWindUp, Ease.Sine),
            (.08f, Kick, Ease.Strike),
            (.45f, Kick, Ease.Linear),
            (.25f, Planted, Ease.Sine),
            (.40f, Planted, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Returns the frame of the heavy blow: 8 after blow, or 16 at full power, which leaves the
    /// slowed stretch more time. There must be more than 54 frames between at and blow, or the
    /// NobodyCamera shot, from at + 42 to blow - 12, has no length.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var end = blow + (isGreatest ? 16 : 8);
        int[] knocks = [at + 19, at + 28, at + 37];
        // The frame lands at at + 12, together with stamp, shake and dust. At the end it sinks by
        // 4.5, enough to hide it, as the brass balls on top reach 4.15.
        action
            .Thing(
                "GateFrame",
                end + 34,
                [
                    new(at, 0, 7, GateAt),
                    new(at + 12, 0, 0, GateAt, Ease: Ease.Fall),
                    new(end + 24, 0, 0, GateAt),
                    new(end + 34, 0, -4.5f, GateAt),
                ]
            )
            .Thud(at + 12, ArtCues.Stamp)
            .Shake(at + 12, 12, 1.2f)
            .Effect(at + 12, at + 13, "DustBig")
            .Offset(0, 0, GateAt);
        // The name has to go with the same way as in Things, or a leaf would be drawn to the wrong
        // side of its hinge.
        foreach (var way in (int[])[-1, 1])
            action.Thing(way < 0 ? "GateLeft" : "GateRight", end + 34, [.. Swing(way, at, blow, end, isGreatest)]);
        foreach (var frame in knocks)
            action.Thud(frame, ArtCues.Knock).Effect(frame, frame + 1, "Dust").Offset(-.2f, 1.5f, GateAt - .2f);
        // The first hit comes at blow + 3, while the leaves are still swinging; they are open at
        // blow + 6. Facing, cameras and slowing are set inside WhenHit, the blows and sounds
        // outside it.
        action
            .Sound(blow, FighterCues.StrikeHeavy)
            .Thud(blow, ArtCues.Lever)
            .Blow(blow + 3, "DamageHF", power * Before, "Hit_Heavy", CommonCues.WallBreak, Calls.Hurt)
            .Blow(end, "DamageBlowFar", power * Last, "Blast", CommonCues.HitHeavy, Calls.Fall)
            .Shake(blow, 34, 1.9f)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Face(at, blow + 2, Near)
                        .Camera("GateCamera", at, at + 42)
                        .Camera("NobodyCamera", at + 42, blow - 12, alone: true)
                        .Camera("OpenedCamera", blow - 12, end + 2)
                        .Slow(blow + 1, end, .5f)
            );
        return end;
    }

    /// <summary>Both leaves open at once and hit the opponent; at full power they fly after them.</summary>
    private static IEnumerable<Waypoint> Swing(int way, int at, int blow, int end, bool isGreatest)
    {
        // The opposite sign is needed because Leaf builds away from its hinge: for way = 1 the
        // hinge is at -1.3 and the leaf reaches towards the middle.
        var hinge = -way * Half;
        yield return new(at, hinge, 7, GateAt);
        // Same height and frames as the frame's fall in Play, so that the gate comes down as one
        // piece.
        yield return new(at + 12, hinge, 0, GateAt, Ease: Ease.Fall);
        yield return new(blow, hinge, 0, GateAt);
        yield return new(blow + 6, hinge, 0, GateAt, Ease: Ease.Strike) { Turn = Vec(0, -way * 95, 0) };
        // At full power the leaf leaves its hinge and tumbles off behind the opponent. Otherwise
        // it only drifts from 95 to 118 degrees and stays in place until the frame sinks.
        if (isGreatest)
            yield return new(end + 20, hinge * 2, 5, 9, Ease: Ease.Linear) { Turn = Vec(420, -way * 300, 0) };
        else
            yield return new(end + 24, hinge, 0, GateAt) { Turn = Vec(0, -way * 118, 0) };
        // Ends on the same frame as the gate's frame. An ordinary leaf goes down by the same 4.5
        // over the same ten frames, so the two stay together.
        yield return new(end + 34, hinge, isGreatest ? 8 : -4.5f, isGreatest ? 12 : GateAt)
        {
            Turn = Vec(isGreatest ? 560 : 0, -way * 118, 0),
        };
    }
}
