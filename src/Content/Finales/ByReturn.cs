/*
 * Stages a finishing move in which letters whirl around the opponent until a giant stamp presses
 * down and leaves its mark on the ground. Play sets the timetable in frames from at and blow and
 * calls Press for the stamp, once or, for the greatest version, twice. Storm, Stamp and Postmark
 * build the props that Play and Press ask for by name through Things. Body moves the fighter
 * separately, so its durations have to suit the frames in Play. Answer reuses Press with a smaller
 * stamp.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>A storm of letters; then a postmark comes down on the opponent, who is sent back.</summary>
public sealed class ByReturn : Finale
{
    /// <summary>
    /// The paints are shared between props: rubber colours both the stamp's face and the seals on
    /// the letters.
    /// </summary>
    private static readonly Paint paper = new(0xFFFDF6),
        fold = new(0xD8CCEA),
        wood = new(0xC0804A, 0xE0A870),
        rubber = new(0xE8465A),
        brass = new(0xFFC93A),
        ink = new(0x2F9A74, Shines: true);

    /// <summary>
    /// Away is defined elsewhere but has to be listed here, because Ending names it as the closing
    /// film.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "LettersCamera",
            [Metres(0, Vec(1.2f, 1.6f, -2.0f), Vec(0, 1.2f, 3.4f), 54, -3), Metres(.50f, Vec(1.1f, 1.3f, -2.3f), Vec(0, 1.5f, 3.6f), 54, 2)]
        ),
        (
            "StampCamera",
            [
                Metres(0, Vec(2.2f, .5f, .6f), Vec(0, 2.8f, 3.8f), 72, 5),
                Metres(.30f, Vec(2.4f, 1.0f, .3f), Vec(0, 1.9f, 3.8f), 70, -3, Ease.Fall),
                Metres(.40f, Vec(2.5f, 1.2f, .2f), Vec(0, 1.7f, 3.8f), 68),
            ]
        ),
        Away,
    ];

    /// <summary>
    /// StampCamera stops at end + 2 in Play, so the closing film starts on that same frame.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("PostStorm", Storm), ("Stamp", Stamp), ("Postmark", Postmark)];

    /// <summary>
    /// Profiles are pairs of radius and height, turned around the upright axis. The wood starts at
    /// .2, a little below the rubber's top at .24, so no gap shows between them. The prop's origin
    /// is its underside, which is why Press can set it on the ground with a height of .02.
    /// </summary>
    private static void Stamp(Prop prop) =>
        prop.Turned(rubber, default, Quaternion.Identity, [(0, 0), (1.05f, .01f), (1.08f, .18f), (1.0f, .24f)])
            .Turned(
                wood,
                Vec(0, .2f, 0),
                Quaternion.Identity,
                [(1.12f, 0), (1.14f, .30f), (1.0f, .42f), (.60f, .50f), (.50f, .66f), (.74f, .80f), (.80f, .92f), (.70f, 1.02f), (0, 1.06f)]
            )
            .Turned(brass, Vec(0, .76f, 0), Quaternion.Identity, [(.50f, 0), (.58f, .05f), (.50f, .10f)]);

    /// <summary>Letters that whirl around the opponent.</summary>
    private static void Storm(Prop prop)
    {
        // Letter i sits .115 higher than the one before, so the 22 letters climb from .25 to about
        // 2.67 around the opponent.
        for (var i = 0; i < 22; i++)
        {
            // A step of 2.4 radians, about 137.5 degrees, spreads the letters around the circle
            // without lining them up in columns.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The middle angle is the letter's own place on the circle, turned into degrees, so
            // its front faces outwards. The two sines add an uneven tilt.
            var turn = Euler(20 * MathF.Sin(i * 3), i * 2.4f / Degree, 40 * MathF.Sin(i * 1.7f));
            var at = Vec(sin, 0, cos) * (1.1f + .5f * Chance.At(3, i)) + Vec(0, .25f + i * .115f, 0);
            // Takes a point on the letter's face into the prop's space. The depth of .025 lies
            // outside the paper's half thickness of .015; otherwise the folds and the seal would
            // vanish inside the box.
            Vector3 On(float x, float y) => at + Vector3.Transform(Vec(x, y, .025f), turn);
            prop.Box(at, Vec(.27f, .18f, .015f), paper, turn)
                .Rod(On(-.25f, .16f), On(0, -.01f), .010f, fold, line: 0)
                .Rod(On(.25f, .16f), On(0, -.01f), .010f, fold, line: 0)
                .Ball(On(0, -.01f), Vec(.05f, .05f, .02f), rubber, turn, columns: 8, line: 0);
        }
    }

    /// <summary>What stays on the ground: two rings and three waves.</summary>
    private static void Postmark(Prop prop)
    {
        // Each pair is the middle radius of a ring and half its width, so the outer ring covers
        // 1.08 to 1.22 and the inner one .74 to .82.
        foreach (var (radius, half) in ((float, float)[])[(1.15f, .07f), (.78f, .04f)])
            prop.Surface(
                ink,
                40,
                1,
                (u, v) =>
                {
                    var (sin, cos) = MathF.SinCos(u * Turn);
                    // v crosses the band from its inner to its outer edge. The height of .03 keeps
                    // the ink clear of the ground.
                    return Vec(sin, 0, cos) * (radius + (v - .5f) * 2 * half) + Vec(0, .03f, 0);
                },
                line: 0
            );
        // The waves begin at -1.1, within the outer ring's band, so they look joined to it, and
        // run out to -2.7.
        for (var wave = -1; wave <= 1; wave++)
            prop.Surface(
                ink,
                24,
                1,
                (u, v) => Vec(-1.1f - u * 1.6f, .03f, wave * .32f + .09f * MathF.Sin(u * 14) + (v - .5f) * .1f),
                line: 0
            );
        prop.Box(Vec(0, .03f, 0), Vec(.42f, .01f, .08f), ink, line: 0);
    }

    internal override (string Thing, float Metres) Keepsake => ("Stamp", .4f);

    /// <summary>
    /// Palm is reached after .22, to go with the letters leaving at at + 13 in Play, and Hammer
    /// after .78, for the stamp.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.14f, AttackPoses.PalmWindUp, Ease.Sine),
            (.08f, AttackPoses.Palm, Ease.Strike),
            (.34f, AttackPoses.Palm, Ease.Linear),
            (.14f, AttackPoses.HammerWindUp, Ease.Sine),
            (.08f, AttackPoses.Hammer, Ease.Strike),
            (.34f, AttackPoses.Hammer, Ease.Linear),
            (.20f, Wave, Ease.Sine),
            (.50f, Wave, Ease.Linear),
            (.26f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The storm needs room: its waypoints stay in order only if end - 3 comes after sent + 15, so
    /// blow must be later than at + 27 in the shorter version.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var sent = at + 13;
        // The greatest version leaves 30 frames for a second press. The first stamp is gone at
        // blow + 12 and the second appears at end - 16, which is blow + 14, so the two don't
        // overlap.
        var end = blow + (isGreatest ? 30 : 4);
        // The storm's turning grows with its length: 60 frames between sent and end give 260 + 840
        // = 1100 degrees. In its last four frames it is flattened to a tenth of its height, as if
        // under the stamp. The four light hits each get a quarter of Before, so count and divisor
        // must change together.
        action
            .Effect(sent, sent + 16, "Letters", Node.h_R_Middle1)
            .Thing(
                "PostStorm",
                end + 1,
                [
                    new(sent + 5, 0, .2f, -2.6f, .1f),
                    new(sent + 15, 0, 0, 0, 1, Ease.Strike) { Turn = Vec(0, 260, 0) },
                    new(end - 3, 0, .1f, 0, 1.05f, Ease.Linear) { Turn = Vec(0, 260 + (end - sent) * 14, 0) },
                    new(end + 1, 0, 0, 0, 1.6f) { Turn = Vec(0, 280 + (end - sent) * 14, 0), Stretch = Vec(1, .1f, 1) },
                ],
                ofOpponent: true
            )
            .Sound(sent, FighterCues.Shot)
            .Thud(sent + 8, ArtCues.Wind)
            .Blow(sent + 12, "DamageHF", power * Before / 4, "Hit_Light", CommonCues.HitLight, Calls.Hurt, count: 4, between: .09f);
        // The stamp appears 16 frames before its hit, at blow - 14, just after the cut to
        // StampCamera at blow - 16.
        Press(action, blow + 2);
        if (isGreatest)
        {
            // This press passes a power of 0: it adds an impact without adding to the shares dealt
            // by the letters and the final blow.
            action
                .Blow(blow + 2, "DamageBF", 0, "Hit_Heavy", CommonCues.WallBreak, Calls.Hurt)
                .Thud(blow + 2, ArtCues.Stamp)
                .Shake(blow + 2, 12, 1.6f);
            Press(action, end);
        }
        action
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.WallBreak, Calls.Fall)
            .EffectOnOpponent(end, end + 1, "DustBig")
            .Thing("Postmark", end + 40, [new(end, 0, 0, 0, 1.3f), new(end + 40, 0, 0, 0, 1.3f)], ofOpponent: true)
            .Thud(end, ArtCues.Stamp)
            .Shake(end, 30, 2.1f)
            .Film(at, new("LettersCamera", blow - 16), new("StampCamera", end + 2));
        // The frame of the last blow, which depends on isGreatest.
        return end;
    }

    /// <summary>Comes down from above, and goes up again before the camera shows the opponent.</summary>
    private static void Press(ActionBuilder action, int hit, float size = 1.25f) =>
        action.Thing(
            "Stamp",
            hit + 10,
            [
                new(hit - 16, .3f, 6.5f, 0, size) { Turn = Vec(0, 0, 14) },
                new(hit - 8, .1f, 5.6f, 0, size) { Turn = Vec(0, 0, 6) },
                new(hit, 0, .02f, 0, size, Ease.Fall),
                new(hit + 3, 0, .02f, 0, size) { Stretch = Vec(1.08f, .86f, 1.08f) },
                new(hit + 5, 0, .3f, 0, size),
                new(hit + 10, 0, 8, 0, size, Ease.Strike),
            ],
            ofOpponent: true
        );

    /// <summary>At arm's length a large one would come down on both of them.</summary>
    internal override void Answer(ActionBuilder action, int blow) => Press(action, Math.Max(16, blow), size: .5f);
}
