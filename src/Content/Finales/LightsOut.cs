/*
 * Stages a finishing move in which the sky turns dark, eyes open in it, arcs of light strike the
 * opponent, and a lantern comes down with the last hit. Things pairs names with shape builders,
 * and Play puts those names on a timeline at frames counted from at and blow, so a name must match
 * in both places. Play returns the frame of the final hit, and Ending starts its camera two frames
 * after the end it is given. Body describes the fighter's motion on its own, so a change of timing
 * in Play does not move the poses.
 */
using Vortan.Battle.Actions;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The light goes out. Two eyes appear, and several lanterns hit the opponent.</summary>
public sealed class LightsOut : Finale
{
    /// <summary>
    /// Copies Hush with only the expression changed, so the shared pose stays as it is elsewhere.
    /// </summary>
    private static readonly Pose snuffs = Hush with { Expression = Expression.Smile };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "DarkCamera",
            [new(0, Vec(.70f, .72f, .35f), Vec(0, .74f, 2.1f), 50, 2), new(1.4f, Vec(.45f, .70f, .55f), Vec(0, .76f, 2.1f), 48, -2)]
        ),
        (
            "DarkEndCamera",
            [new(0, Vec(1.15f, .46f, .5f), Vec(0, .60f, 1.9f), 52, -4), new(.8f, Vec(1.5f, .44f, .2f), Vec(0, .74f, 2.2f), 54, 2)]
        ),
    ];

    /// <summary>
    /// Play lets its own cameras run to end + 2, so this film takes over on that same frame. Move
    /// both together, or the view has a gap or an overlap.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("DarkEndCamera", end + 2);

    /// <summary>
    /// Eye and pupil are two things so that Play can slide the pupil while the white stays still.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        (
            "DarkNothing",
            static prop => prop.Sky(0x241A4E, 0x0A0818, .30f).Floor(0x0E0A22, 0x140E30, light: 1).Town(new(0x0E0A22, 0x0A0818, 0x16102E))
        ),
        ("DarkCats", Cats),
        (
            "DarkStreet",
            static prop =>
                Lights(
                    prop.Sky(0xE07A9A, 0x2A1E6E, .45f)
                        .Stars(24)
                        .Floor(0x6A4A8E, 0xB0608E)
                        .Paved(0x523878)
                        .Town(new(0x4A2E6E, 0x34205A, 0xFFE08A))
                )
        ),
        ("DarkEye", static prop => prop.Ball(default, Vec(.17f, .22f, .06f), new(0xFFFFFF, Shines: true), line: 0)),
        ("DarkPupil", static prop => prop.Ball(default, Vec(.07f, .10f, .04f), new(0x16102E, Shines: true), columns: 12, line: 0)),
        ("DarkLantern", Lantern),
        (
            "DarkCut",
            static prop =>
                prop.Surface(
                    new(0xFFF2B0, 0xFF9AD2, Shines: true),
                    30,
                    1,
                    static (u, v) =>
                    {
                        // The arc covers 2.6 radians, from -1.3 to 1.3, with u = .5 at its top.
                        var (sin, cos) = MathF.SinCos((u - .5f) * 2.6f);
                        // Subtracting 1.1 brings the arc near its origin, so a Turn spins it
                        // almost in place: its top is at .6 and its tips are at about -.65. The
                        // sine makes the band .16 wide in the middle and 0 at both tips, which
                        // gives it sharp points.
                        return Vec(sin * 1.7f, cos * 1.7f - 1.1f + (v - .5f) * .16f * MathF.Sin(u * Pi), 0);
                    },
                    static (u, _) => u,
                    line: 0
                )
        ),
    ];

    internal override (string Thing, float Metres) Keepsake => ("DarkLantern", .36f);

    /// <summary>
    /// A step that repeats the pose before it is a hold. The strike into CutThrough begins after
    /// .20 + .07 + .80 = 1.07, and the motion ends in the temper's own guard so that the next one
    /// can start from there.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            snuffs,
            (.20f, snuffs, Ease.Linear),
            (.07f, Dash, Ease.Strike),
            (.80f, Dash, Ease.Linear),
            (.06f, CutThrough, Ease.Strike),
            (1.05f, CutThrough, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Adds the whole scene to action and returns the frame of the last hit. The blow frame has to
    /// come late enough after at for the dark part: the last pair of cats' eyes is fully open only
    /// at dark + 38, which is at + 46.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var (dark, cuts) = (at + 8, isGreatest ? 7 : 4);
        // Counts back from blow so that the cuts finish just before the light returns. With 7 cuts
        // the first is at blow - 39, with 4 at blow - 24; in both cases the last is at blow - 9
        // and its arc is gone at blow - 1.
        var (first, end) = (blow - cuts * 5 - 4, blow + 16);
        // Eye level follows the fighter's proportions, so that tall and small designs both fit
        // their eyes.
        var height = 1.5f * design.Proportions.Height;
        // The dark sky ends on blow - 1, the frame on which the street begins, so there is a sky
        // throughout the change.
        action
            .Thing("DarkNothing", blow - 1, [new(dark, 0, 0, 2)], isSky: true)
            .Thing("DarkStreet", end + Over, [new(blow - 1, 0, 0, 2)], isSky: true)
            .Script(dark, blow - 2, new HideCharacter())
            .Alone(dark, blow - 2)
            .Thud(dark, ArtCues.Switch);
        // The pupil sits at 3.54, on the near surface of a white that is centred at 3.6 and .06
        // deep to each side. Moved further back, it would vanish inside the white. It comes in at
        // dark + 9, when the lids have finished opening.
        foreach (var side in (float[])[-.20f, .20f])
        {
            // Open, to one side, to the other, and shut again for a moment.
            action
                .Thing(
                    "DarkEye",
                    blow - 2,
                    [
                        new(dark + 6, side, height, 3.6f) { Stretch = Vec(1, .04f, 1) },
                        new(dark + 9, side, height, 3.6f),
                        new(dark + 28, side, height, 3.6f),
                        new(dark + 30, side, height, 3.6f) { Stretch = Vec(1, .05f, 1) },
                        new(dark + 33, side, height, 3.6f) { Stretch = Vec(1.1f, 1.25f, 1) },
                    ]
                )
                .Thing(
                    "DarkPupil",
                    blow - 2,
                    [
                        new(dark + 9, side, height, 3.54f),
                        new(dark + 14, side + .08f, height, 3.54f),
                        new(dark + 19, side + .08f, height, 3.54f),
                        new(dark + 23, side - .08f, height, 3.54f),
                        new(dark + 28, side - .08f, height, 3.54f),
                        new(dark + 33, side, height, 3.54f, .6f),
                    ]
                );
        }
        // The whole street has noticed.
        for (var i = 0; i < 5; i++)
            action.Thing(
                "DarkCats",
                blow - 2,
                [
                    new(dark + 14 + i * 5, 0, 0, 2) { Turn = Vec(0, i * 31 - 70, 0), Stretch = Vec(1, .02f, 1) },
                    new(dark + 18 + i * 5, 0, 0, 2) { Turn = Vec(0, i * 31 - 70, 0) },
                ]
            );
        for (var i = 0; i < cuts; i++)
        {
            // Cuts are five frames apart. Steps of 137 degrees keep neighbours far from parallel:
            // 0, 137, 274, then 411, which is 51. Dividing the power by cuts below keeps the sum
            // at power * Before for 4 cuts as well as for 7.
            var (frame, lean) = (first + i * 5, i * 137f);
            action
                .Thing(
                    "DarkCut",
                    frame + 8,
                    [
                        new(frame, 0, 1.1f, 3.3f, .7f) { Turn = Vec(0, 0, lean) },
                        new(frame + 8, 0, 1.1f, 3.3f, 1.25f, Ease.Strike) { Turn = Vec(0, 0, lean + 30), Stretch = Vec(1, .6f, 1) },
                    ]
                )
                .Sound(frame, FighterCues.StrikeHeavy)
                .Blow(frame, i % 2 == 0 ? "DamageHL" : "DamageHR", power * Before / cuts, "", CommonCues.HitLight, Calls.Hurt);
        }
        // The greatest version adds nine lanterns that only fall and carry no hit of their own.
        if (isGreatest)
            for (var i = 0; i < 9; i++)
            {
                // Steps of 2.4 radians, about 137 degrees, scatter the lanterns round an oval
                // without a visible order. Each starts one frame after the one before and falls
                // for 14, so the ninth lands at blow + 21, five frames after the final hit.
                var (sin, cos) = MathF.SinCos(i * 2.4f);
                action.Thing(
                    "DarkLantern",
                    end + Over,
                    [
                        new(blow - 1 + i, sin * 2.6f, 7, 4.6f + cos * 1.7f, .8f),
                        new(blow + 13 + i, sin * 2.6f, 0, 4.6f + cos * 1.7f, .8f, Ease.Fall) { Turn = Vec(0, i * 40, 0) },
                    ]
                );
            }
        // What is left when the light is back.
        action
            .Thing(
                "DarkLantern",
                end + 30,
                [
                    new(blow - 1, 0, isGreatest ? 6 : 3.6f, 3.8f, isGreatest ? 1.9f : 1.2f),
                    new(end, 0, .9f, 3.8f, isGreatest ? 1.9f : 1.2f, Ease.Fall),
                    new(end + 30, -1.7f, .3f, 4.4f, isGreatest ? 1.9f : 1.2f) { Turn = Vec(0, 0, 100) },
                ]
            )
            .Sound(blow, FighterCues.StrikeLight)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, CommonCues.WallBreak)
            .Shake(end, 24, 1.6f)
            .WhenHit(at, end + 2, show => show.Camera("DarkCamera", at, blow - 2).Camera("DarkEndCamera", blow - 2, end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "DarkLantern", blow);

    /// <summary>Two neighbours on their roofs.</summary>
    private static void Cats(Prop prop)
    {
        // Each pair of eyes is built far out at 10.5, so that the Turn in Play swings it to
        // another part of the street. The slit pupils lie .06 nearer, just at the surface of the
        // yellow.
        foreach (var (left, up) in ((float, float)[])[(-1.5f, 3.1f), (2.1f, 4.3f)])
        foreach (var side in (float[])[-.19f, .19f])
            prop.Ball(Vec(left + side, up, 10.5f), Vec(.13f, .16f, .05f), new(0xFFE27A, Shines: true), columns: 12, line: 0)
                .Ball(Vec(left + side, up, 10.44f), Vec(.035f, .13f, .03f), new(0x16102E, Shines: true), columns: 8, line: 0);
    }

    /// <summary>Lanterns on lines over the street. All of them are back.</summary>
    private static void Lights(Prop prop)
    {
        uint[] glows = [0xFFE08A, 0xFFB06A, 0xFF9AB0];
        for (var line = 0; line < 7; line++)
        {
            // Seven lines at 51 degrees make 357, nearly a full circle. Odd lines hang .9 higher,
            // so that crossing lines don't meet.
            var (way, high) = (Euler(0, line * 51 + 10, 0), 3.9f + line % 2 * .9f);
            // A parabola stands in for the sagging cord: share runs from -1 to 1, the middle hangs
            // at high, and both ends are 1.2 above it.
            Vector3 At(float share) => Vector3.Transform(Vec(share * 5.2f, high + 1.2f * share * share, 9.4f), way);
            for (var i = 0; i < 9; i++)
            {
                // With nine lanterns, i / 4 - 1 gives -1 for the first, 0 for the fifth and 1 for
                // the last.
                var (at, next) = (At(i / 4f - 1), At((i + 1) / 4f - 1));
                prop.Ball(at, Vec(.20f, .26f, .20f), new(glows[(i + line) % 3], Shines: true), columns: 10, line: 0);
                // The last lantern has no neighbour, so eight cords join nine lanterns. The .26 is
                // the lantern's half height, which ties the cord to its top.
                if (i < 8)
                    prop.Rod(at + Vec(0, .26f, 0), next + Vec(0, .26f, 0), .018f, new(0x34205A, Shines: true), line: 0);
            }
        }
    }

    private static void Lantern(Prop prop)
    {
        // Profiles are pairs of radius and height. The parts overlap a little, as the glass ends
        // at .76 and the lid starts at .74, so no slit shows. The ring's profile returns to its
        // first point to close the tube, and the quarter turn stands it upright.
        prop.Turned(0x4A3A78, default, Quaternion.Identity, [(0, 0), (.44f, .01f), (.44f, .12f), (.34f, .18f)], 8)
            .Turned(new(0xFFE9A0, Shines: true), Vec(0, .16f, 0), Quaternion.Identity, [(.30f, 0), (.36f, .3f), (.30f, .6f)], 8)
            .Turned(0x4A3A78, Vec(0, .74f, 0), Quaternion.Identity, [(.44f, 0), (.40f, .06f), (.16f, .26f), (.07f, .32f), (0, .33f)], 8)
            .Turned(0xFFC23A, Vec(0, 1.2f, 0), Euler(90, 0, 0), [(.16f, -.03f), (.19f, 0), (.16f, .03f), (.13f, 0), (.16f, -.03f)], 16);
        for (var i = 0; i < 4; i++)
        {
            // The bars stand at .36, the widest radius of the glass, and reach from the base into
            // the lid.
            var (sin, cos) = MathF.SinCos(i * Pi / 2 + .4f);
            prop.Rod(Vec(sin * .36f, .14f, cos * .36f), Vec(sin * .36f, .78f, cos * .36f), .03f, 0xFFC23A);
        }
    }
}
