/*
 * Stages a finishing move in which a baton gives the sign and a note, small at first, hops towards
 * the opponent, grows with each landing and comes down on her. Play builds the note's path from
 * three landing frames, and the same frames set the thuds, shakes and both blows. Body times the
 * poses separately in seconds, so the strike into the playing pose has to be kept in step with
 * blow by hand. Page, Baton and Note draw the props that Play moves by name.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>After counting rests, she gets the sign and plays one very low note.</summary>
public sealed class OneNote : Finale
{
    /// <summary>Two hundred and ninety-eight, two hundred and ninety-nine.</summary>
    private static readonly Pose counts = Stand with
    {
        Spine = Vec(2, -4, 3),
        Head = Vec(6, -6, 6),
        Expression = Expression.Calm,
        LeftArm = new(Vec(-.02f, -.22f, .50f), Vec(.9f, -1, 0), inwards, .2f),
        RightArm = new(Vec(.16f, -.16f, .54f), Vec(.9f, -1, 0), down, .9f, Points: 1),
    };

    private static readonly Pose plays = Stand with
    {
        Hips = Vec(0, -.05f, -.04f),
        Spine = Vec(-10, 0, 0),
        Head = Vec(-4, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.40f, -.36f, .40f), Vec(1, -.6f, -.2f), inwards, .8f),
        RightArm = new(Vec(.40f, -.36f, .40f), Vec(1, -.6f, -.2f), inwards, .8f),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "NoteRollCamera",
            [
                Metres(0, Vec(4.3f, 2.0f, -1.3f), Vec(0, 1.6f, 2.4f), 60, -4),
                Metres(.7f, Vec(4.3f, 1.5f, -.6f), Vec(0, 1.5f, 2.9f), 60, 2),
                Metres(.8f, Vec(4.0f, 1.3f, -.3f), Vec(0, 1.7f, 4.3f), 60),
            ]
        ),
    ];

    /// <summary>
    /// The same frame as the end of the last shot in Play, if end is what Play returned; keep the
    /// two offsets equal.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("NoteRollCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("NotePage", Page), ("NoteBaton", Baton), ("NoteBlack", Note)];

    internal override (string Thing, float Metres) Keepsake => ("NoteBlack", .42f);

    /// <summary>
    /// The lengths add up: the playing pose is reached at .92 + .14 = 1.06 seconds, then held for
    /// 1.4.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            counts,
            (.92f, counts, Ease.Linear),
            (.14f, plays, Ease.Strike),
            (1.4f, plays, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Returns the last landing, blow + 42. The baton needs blow - 12 to come after at + 20, and
    /// Over has to exceed 16, because the note still rolls aside until end + 16.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var size = isGreatest ? 1.8f : 1.55f;
        // The gaps of 12 and 16 frames must stay above 7: after a landing the note is squashed at
        // hop + 3 and at the top of its leap at hop + 7, and both points have to precede the next
        // hop.
        int[] hops = [blow + 14, blow + 26, blow + 42];
        var end = hops[^1];
        action
            .Thing("NotePage", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "NoteBaton",
                blow + 20,
                [
                    new(at + 20, 1.6f, 6.5f, 3.2f) { Turn = Vec(0, 0, 40) },
                    new(blow - 12, 1.2f, 4.6f, 2.0f) { Turn = Vec(0, 0, 30) },
                    new(blow, .9f, 3.4f, 1.2f, Ease: Ease.Fall) { Turn = Vec(0, 0, -24) },
                    new(blow + 20, 1.8f, 7, 2.4f) { Turn = Vec(0, 0, 10) },
                ]
            );
        var way = new List<Waypoint> { new(blow, .2f, 2.0f, .4f, .1f) };
        // Dividing by 2f keeps the fraction, so i = 1 lies half way; whole-number division would
        // leave it at the start. With size 1.55 the note lands at about .85, 1.20 and 1.55.
        foreach (var (i, hop) in hops.Index())
        {
            // From line to line, and each time it has grown.
            var (front, grown) = (Mix(1.5f, Apart - .1f, i / 2f), size * Mix(.55f, 1, i / 2f));
            way.Add(new(hop, 0, i == 2 ? 1.0f : .1f, front, grown, Ease.Fall) { Turn = Vec(i == 2 ? 12 : 0, 0, 0) });
            // Wider and flatter for a moment, so that the landing shows weight.
            way.Add(new(hop + 3, 0, i == 2 ? .8f : .1f, front, grown) { Stretch = Vec(1.2f, .75f, 1.2f) });
            // The last landing has no leap after it: the note stays on the opponent, at height 1.0
            // and then .8, until it rolls off to the side.
            if (i < 2)
                way.Add(new(hop + 7, 0, 1.6f + 1.5f * i, front + .6f, grown, Ease.Strike) { Turn = Vec(-14, 0, 0) });
            action.Thud(hop, i == 2 ? ArtCues.Bell : ArtCues.Knock).Shake(hop, 14 + 8 * i, .8f + .8f * i);
        }
        // The first landing does no damage. The second deals the light share and the third the
        // heavy one, on the frame that is returned.
        action
            .Thing(
                "NoteBlack",
                end + Over,
                [
                    .. way,
                    new(end + 16, -2.6f, .1f, Apart, size, Ease.Fall) { Turn = Vec(0, 0, 14) },
                    new(end + Over, -2.6f, .1f, Apart, size),
                ]
            )
            .Thud(at + 10, ArtCues.Switch)
            .Thud(at + 30, ArtCues.Switch)
            .Thud(blow, ArtCues.Whistle)
            .Blow(hops[1], "DamageHF", power * Before, "Hit_Light", CommonCues.HitLight, Calls.Hurt)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Film(at, new(Beat.Name, blow - 6, Alone: true), new("NoteRollCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "NoteBlack", blow, .7f, rests: 1.6f);

    /// <summary>A sheet of music that has no end.</summary>
    private static void Page(Prop prop)
    {
        const float Space = .95f;
        Paint ink = new(0x5A3E88, Shines: true) { Light = Worlds.GroundLight };
        prop.Sky(0xFFF0D8, 0xC88AE0, .7f).Floor(0xF0D8B0, 0xF4CCB8).Hills(0xF4CCB8, 0xB07AD0, 0xD0A0E0, 1.1f);
        // Leaves out -4 and 3, so the lines stand in groups with a wider gap between them. Both
        // tests are needed because % keeps the sign in C#: -4 % 7 is -4, not 3.
        foreach (var x in Enumerable.Range(-7, 15).Where(static line => line % 7 != 3 && line % 7 != -4))
            prop.Box(Vec(x * Space, .04f, 0), Vec(.035f, .004f, 13), ink, line: 0);
        // Half a width of 6.8 reaches just past the outermost lines, at 7 * .95 = 6.65.
        for (var bar = -3; bar <= 3; bar++)
            prop.Box(Vec(0, .04f, 1.2f + bar * 4.2f), Vec(6.8f, .004f, .045f), ink, line: 0);
        for (var i = 0; i < 13; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .3f) * Turn / 13);
            var foot = Vec(sin * 11.5f, 1.2f + 1.3f * (i % 3), cos * 11.5f);
            prop.Ball(foot, Vec(.62f, .46f, .46f), ink with { Light = 1 }, Euler(0, 0, 20), columns: 14, line: 0)
                .Rod(foot + Vec(.5f, 0, 0), foot + Vec(.5f, 2.2f, 0), .07f, ink with { Light = 1 }, line: 0);
        }
    }

    /// <summary>A baton as long as a mast.</summary>
    private static void Baton(Prop prop) =>
        prop.Rod(Vec(0, 0, 0), Vec(0, 3.0f, 0), .07f, new(0xFFFFFF, Shines: true) { Light = .8f })
            .Ball(Vec(0, 3.2f, 0), Vec(.24f, .38f, .24f), new(0xC86A4A), columns: 14);

    private static void Note(Prop prop)
    {
        Paint ink = new(0x5A3E9A, Gloss: .7f);
        prop.Ball(Vec(0, .52f, 0), Vec(.82f, .58f, .62f), ink, Euler(0, 0, 16), columns: 26)
            .Rod(Vec(.70f, .65f, 0), Vec(.70f, 3.0f, 0), .085f, ink);
        // Eight short rods make the curved flag, each starting where the last one ended. It runs
        // from the stem at height 2.95 down to 1.51, while the radius tapers from .10 to .044.
        for (var i = 0; i < 8; i++)
        {
            Vector3 Flag(int step) => Vec(.70f + .62f * MathF.Sin(step / 8f * 2.3f), 2.95f - .18f * step, 0);
            prop.Rod(Flag(i), Flag(i + 1), .10f - .008f * i, ink);
        }
        // The face is on the -z side, towards NoteRollCamera, which looks at the note from there.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .22f, .66f, -.56f), Vec(.10f, .14f, .05f), new(0xFFFFFF, Shines: true), columns: 12, line: 0);
        prop.Ball(Vec(0, .40f, -.62f), Vec(.13f, .10f, .04f), new(0xF4A0B8), columns: 12, line: 0);
    }
}
