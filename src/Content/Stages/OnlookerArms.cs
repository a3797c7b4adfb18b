/*
 * Shapes an onlooker's arms, hands and what they wave, each in two poses: calm and cheering.
 * PosesOf picks elbow and wrist for the right arm, Arm mirrors them by side and builds sleeves
 * from them, and Hand continues the forearm past the wrist. The stage gets both poses of a part as
 * two lists of cuts, which have to match in number and order. Waved differs: it builds a flag or
 * kite once and describes its movement as a function of the place. Arms runs inside the Alive
 * block of Stand or Sit.
 */
using static Vortan.Content.Geometry.Maths;
using Cut = Vortan.Content.Stages.StageBuilder.Cut;

namespace Vortan.Content.Stages;

internal sealed partial class OnlookerFigure
{
    /// <summary>Where the right arm is.</summary>
    private readonly record struct Pose(Vector3 Elbow, Vector3 Wrist);

    /// <summary>With both arms in the air. No part of an arm turns by more than a right angle on its way there, or it would shrink.</summary>
    private static readonly Pose rejoices = new(Vec(.252f, .955f, .03f), Vec(.240f, 1.115f, .05f));

    /// <summary>What an arm does while nothing happens, and when there is something to see.</summary>
    private (Pose Calm, Pose Cheer) PosesOf(float side) =>
        who.Hands switch
        {
            Hands.Clap => (
                new(Vec(.182f, .785f, .040f), Vec(.095f, .820f, .155f)),
                new(Vec(.185f, .805f, .060f), Vec(.030f, .890f, .165f))
            ),
            Hands.Fists => (new(Vec(.180f, .780f, .030f), Vec(.130f, .880f, .130f)), rejoices),
            Hands.Crossed => (
                new(Vec(.176f, .770f, .045f), Vec(.010f, side > 0 ? .815f : .785f, .150f)),
                new(Vec(.176f, .790f, .055f), Vec(.010f, side > 0 ? .850f : .820f, .155f))
            ),
            Hands.Hips when side > 0 => (new(Vec(.250f, .790f, -.045f), Vec(.146f, .690f, .045f)), rejoices),
            Hands.Hips => (
                new(Vec(.250f, .790f, -.045f), Vec(.146f, .690f, .045f)),
                new(Vec(.260f, .810f, -.030f), Vec(.150f, .710f, .045f))
            ),
            Hands.Chin when side > 0 => (
                new(Vec(.140f, .790f, .100f), Vec(.050f, .930f, .140f)),
                new(Vec(.180f, .830f, .100f), Vec(.090f, .985f, .130f))
            ),
            Hands.Chin => (
                new(Vec(.178f, .770f, .040f), Vec(.000f, .770f, .150f)),
                new(Vec(.180f, .800f, .060f), Vec(.060f, .920f, .150f))
            ),
            Hands.Behind => (
                new(Vec(.186f, .770f, -.050f), Vec(.070f, .680f, -.110f)),
                new(Vec(.200f, .790f, -.040f), Vec(.090f, .700f, -.110f))
            ),
            Hands.Flag or Hands.Kite when side > 0 => (new(Vec(.190f, .790f, .060f), Vec(.215f, .915f, .150f)), rejoices),
            Hands.Flag or Hands.Kite => (
                new(Vec(.176f, .765f, .000f), Vec(.150f, .620f, .070f)),
                new(Vec(.200f, .790f, .050f), Vec(.130f, .800f, .150f))
            ),
            Hands.Goose => (
                new(Vec(.180f, .765f, .030f), Vec(.090f, .725f, .160f)),
                new(Vec(.185f, .785f, .030f), Vec(.090f, .755f, .160f))
            ),
            Hands.Feet => (
                new(Vec(.190f, .785f, .060f), Vec(.105f, .835f, .150f)),
                new(Vec(.195f, .795f, .060f), Vec(.105f, .845f, .150f))
            ),
            _ => (new(Vec(.182f, .775f, .010f), Vec(.065f, .705f, .140f)), rejoices),
        };

    private void Arms()
    {
        foreach (var side in (float[])[-1, 1])
        {
            // The wrists go to Waved without mirroring, which is right because it is called for
            // side 1, where mirroring changes nothing.
            var (rest, cheer) = PosesOf(side);
            Arm(side, rest, cheer);
            if (side > 0 && who.Hands is (Hands.Flag or Hands.Kite))
                Waved(rest.Wrist, cheer.Wrist);
        }
        // Held by both arms, so it is built once, after the loop, at the middle and just in front
        // of the wrists.
        if (who.Hands == Hands.Goose)
            Goose(Vec(0, .745f, .185f));
    }

    private void Arm(float side, Pose rest, Pose cheer)
    {
        // Poses are written for side 1; for side -1 an elbow at X = .182 moves to -.182, with
        // height and depth kept.
        Vector3 Mirrored(Vector3 place) => place with { X = place.X * side };
        var shoulder = Vec(side * (HasDress || IsChild ? .108f : .124f), .925f, 0);
        // In shirtsleeves, rolled up, or as long as the coat's.
        var (sleeve, isRolled) = (
            who.Wear is Wear.Vest or Wear.Dungarees ? linen : cloth,
            who.Wear == Wear.Vest || HasDress && look % 2 == 0
        );
        // The arm takes on .4 of the waist's difference: a Round of 1.3 gives 1.12, and a dress or
        // a child brings that down to about .99.
        var plump = Mix(1, who.Round, .4f) * (HasDress || IsChild ? .88f : 1);
        // Starts .032 behind the shoulder, inside the body, and ends .026 past the elbow. Lower
        // starts .026 before the elbow, so the two overlap and a bent joint shows no gap.
        Cut[] Upper(Pose pose)
        {
            var elbow = Mirrored(pose.Elbow);
            var way = Vector3.Normalize(elbow - shoulder);
            return
            [
                Knot(shoulder - way * .032f, .024f, sleeve),
                Knot(shoulder + way * .010f, .047f * plump, sleeve),
                Knot(elbow, .041f * plump, sleeve),
                Knot(elbow + way * .026f, .020f, sleeve),
            ];
        }
        // Two cuts at one place change the colour sharply instead of letting it run along the arm.
        // That is why cuff and sleeve meet at the same middle and radius, and why the skin starts
        // in a narrower cut where the cuff ends.
        Cut[] Lower(Pose pose)
        {
            var (elbow, wrist) = (Mirrored(pose.Elbow), Mirrored(pose.Wrist));
            var (way, bare) = (Vector3.Normalize(wrist - elbow), isRolled ? .20f : .80f);
            // A rolled sleeve ends a fifth of the way from elbow to wrist, a long one at four
            // fifths.
            var cuff = Vector3.Lerp(elbow, wrist, bare);
            return
            [
                Knot(elbow - way * .026f, .026f, sleeve),
                Knot(elbow + way * .010f, .041f * plump, sleeve),
                Knot(cuff, .043f * plump, sleeve),
                Knot(cuff, .043f * plump, isRolled ? sleeve : second),
                Knot(cuff + way * .024f, .043f * plump, isRolled ? sleeve : second),
                Knot(cuff + way * .024f, .030f, skin),
                Knot(wrist + way * .006f, .023f, skin),
            ];
        }
        stage.Rounded(right, Columns(6), [.. Upper(rest).Select(Placed)], [.. Upper(cheer).Select(Placed)]);
        stage.Rounded(right, Columns(6), [.. Lower(rest).Select(Placed)], [.. Lower(cheer).Select(Placed)]);
        // Hands behind the back are hidden by the body, so none are made.
        if (who.Hands != Hands.Behind)
            Hand(side, (Mirrored(rest.Elbow), Mirrored(rest.Wrist)), (Mirrored(cheer.Elbow), Mirrored(cheer.Wrist)));
    }

    /// <summary>
    /// Builds the hand at the calm wrist, then carries the same cuts over to the cheering wrist as
    /// one rigid piece, so it keeps its shape in both poses.
    /// </summary>
    private void Hand(float side, (Vector3 Elbow, Vector3 Wrist) rest, (Vector3 Elbow, Vector3 Wrist) cheer)
    {
        // The forearm's direction in each pose. The hand goes on in that direction, so elbow and
        // wrist must not coincide.
        Vector3 way = Vector3.Normalize(rest.Wrist - rest.Elbow),
            then = Vector3.Normalize(cheer.Wrist - cheer.Elbow);
        // A palm is seen from its broad side: its width lies up and down where it reaches across the body.
        var isAcross = MathF.Abs(way.X) > .55f;
        // Clapping hands count as across: from elbow to wrist they go (-.087, .035, .115), which
        // makes X -.59 at length 1. Fists have -.33 and get their width towards the body's middle
        // instead, hence -side.
        var wide = Perpendicular(isAcross ? Vector3.UnitY : Vector3.UnitX * -side, way, Vector3.UnitZ);
        var isFist = who.Hands is Hands.Fists or Hands.Flag or Hands.Kite;
        var turned = StageBuilder.Between(way, then);
        // The cuts are still to be placed by Placed, but the axis goes to the stage directly, so
        // the figure's turn has to be applied here.
        var axis = Vector3.Transform(wide, turn);
        Cut[] Then(Cut[] cuts) =>
            [.. cuts.Select(cut => Placed(cut with { Middle = cheer.Wrist + Vector3.Transform(cut.Middle - rest.Wrist, turned) }))];
        // The test looks at the columns asked for, not at those left for a distant figure: a palm
        // asked for with 6 keeps its line even when Columns makes 4 of it. The thumb, with 4, has
        // none.
        void Part(int columns, params Cut[] cuts) =>
            stage.Rounded(axis, Columns(columns), [.. cuts.Select(Placed)], Then(cuts), hasLine: columns > 4);

        // Measured from the calm wrist: along the forearm, then aside towards the thumb.
        Cut Of(float along, float aside, float broad, float thick) => new(rest.Wrist + way * along + wide * aside, broad, thick, skin);
        if (isFist)
            Part(6, Of(-.006f, 0, .021f, .021f), Of(.018f, 0, .036f, .033f), Of(.052f, 0, .036f, .033f), Of(.072f, 0, .012f, .010f));
        else
            Part(
                6,
                Of(-.006f, 0, .021f, .019f),
                Of(.024f, 0, .036f, .022f),
                Of(.070f, -.002f, .033f, .018f),
                Of(.098f, -.006f, .012f, .008f)
            );
        // The thumb is left out for those further back.
        if (isNear)
            Part(4, Of(.010f, .024f, .013f, .013f), Of(.038f, .044f, .013f, .013f), Of(.058f, .048f, .007f, .007f));
    }

    /// <summary>A paper flag or a small kite on a stick.</summary>
    private void Waved(Vector3 rest, Vector3 cheer)
    {
        // The hand's place and its way to the cheering pose are in stage units, already turned and
        // scaled, as the movement below needs them.
        var (hand, way) = (At(rest + Vec(0, .045f, .012f)), At(cheer) - At(rest));
        // Offsets from the hand turn and grow with the figure but skip its lean, so the stick
        // stays straight.
        Vector3 Up(float x, float y) => hand + Vector3.Transform(Vec(x, y, .02f) * Scale, turn);
        var color = MixHex(cloth, 0xFF5068, .5f);
        // The higher above the hand, the wider it swings.
        Alive(
            () =>
            {
                // The movement adds the arm's way to the jump. What is below the hand just follows
                // it; a flag's top, .46 above it at a Scale of 1, also swings .46 * .55 = .25 to
                // the side.
                stage.Cloth(0xF0DCC0, Up(-.010f, -.08f), Up(.010f, -.08f), Up(.010f, .46f), Up(-.010f, .46f));
                if (who.Hands == Hands.Kite)
                {
                    stage.Cloth(color, Up(0, .40f), Up(.13f, .58f), Up(0, .74f));
                    stage.Cloth(0xFFC83D, Up(0, .40f), Up(0, .74f), Up(-.13f, .58f));
                    return;
                }
                stage.Cloth(color, Up(.010f, .26f), Up(.14f, .25f), Up(.27f, .28f), Up(.27f, .37f), Up(.14f, .34f), Up(.010f, .36f));
                stage.Cloth(White, Up(.010f, .36f), Up(.14f, .34f), Up(.27f, .37f), Up(.27f, .46f), Up(.14f, .43f), Up(.010f, .46f));
            },
            at => way - right * MathF.Max(0, at.Y - hand.Y) * .55f
        );
    }
}
