/*
 * Builds the looping clips of beaten fighters and the camera moves that go with them. For each
 * ending of a temper, Of takes the way down from Stumble or Flight, the end of the fall and the
 * loop from After, and has Compose join them into one Motion that returns to the end of its fall.
 * A loop closes without a jerk only if its last pose is the one in which the fall ended, so these
 * two have to change together. Films covers all endings, whatever the temper, and finds the clips'
 * names through NameOf.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>What a beaten fighter does. All rub their heads; the rest depends on the fighter.</summary>
public enum Ending
{
    /// <summary>
    /// Goes to every temper, keeps the bare clip name and is served by the default branches below.
    /// A temper that lists it as well would get two motions of one name, since Of doesn't filter. A
    /// new member without branches of its own would fall, loop and be filmed like this one.
    /// </summary>
    RubsHead,
    SeesStars,
    OnKnees,
    WavesFlag,
    Laughs,
    Pouts,
    SpinsRound,
}

/// <summary>
/// A beaten fighter is clearly unharmed, and a bit funny: they fall, lift the head, and then repeat their ending until the next
/// fighter comes. Each ending can follow a plain blow ("Die") or the flight that ends a battle ("FinishDie").
/// </summary>
public static class KnockOuts
{
    public const string Plain = "Die",
        Flying = "FinishDie";

    /// <summary>How far a limb goes to where the other one was: all the way would look like a dance.</summary>
    private const float Swing = .65f;

    /// <summary>
    /// Base of bump, rubbing, surrendering, laughing and pouting; dizzy takes its legs. Static
    /// fields are filled in textual order, so this one has to stay above them. Right limbs are
    /// written as mirror images, with a positive X outwards on both sides, which is why two legs
    /// side by side have nearly the same numbers.
    /// </summary>
    private static readonly Pose sitting = SeeingStars with
    {
        Pelvis = Vec(-16, 0, 0),
        Spine = Vec(20, 0, 0),
        Head = Vec(2, 0, 0),
        // Nearly straight: over a raised knee neither skirt nor face would have room. Both legs side by side, as seen from the front.
        LeftLeg = new(Vec(.12f, .04f, .985f), Vec(.05f, 1, .2f), 10, -24),
        RightLeg = new(Vec(.11f, .04f, .97f), Vec(.05f, 1, .2f), 8, -24),
    };

    /// <summary>Arms row, and nothing helps.</summary>
    private static readonly Pose offBalance = Stand with
    {
        Hips = Vec(0, -.20f, -.12f),
        Pelvis = Vec(-18, 0, 6),
        Spine = Vec(-8, 0, 10),
        Head = Vec(6, 8, 10),
        Expression = Expression.Surprise,
        LeftArm = new(Vec(.70f, .44f, .30f), Vec(.4f, -.6f, -.3f), forwards, .1f),
        RightArm = new(Vec(.74f, .10f, .20f), Vec(.4f, -.6f, -.3f), forwards, .1f),
        LeftLeg = new(Vec(.20f, 0, .16f), Vec(.3f, 0, 1), 14, -10),
        RightLeg = new(Vec(.16f, .16f, .36f), Vec(.3f, .3f, 1), 10, -20),
    };

    /// <summary>
    /// The bounce after sitting down hard: hips .07 higher, ankles thrown up from .04 to .26 and
    /// .22. It builds on the hips and legs of sitting, so a change there moves the bounce along
    /// with it.
    /// </summary>
    private static readonly Pose bump = sitting with
    {
        Hips = sitting.Hips + Vec(0, .07f, 0),
        Head = Vec(-10, 0, 0),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.70f, .10f, .30f), Vec(.4f, -.6f, -.3f), down, .1f),
        RightArm = new(Vec(.70f, .14f, .30f), Vec(.4f, -.6f, -.3f), down, .1f),
        LeftLeg = sitting.LeftLeg with { Ankle = Vec(.13f, .26f, .84f) },
        RightLeg = sitting.RightLeg with { Ankle = Vec(.12f, .22f, .70f) },
    };

    /// <summary>
    /// In the loop only the right fist leaves this pose, to (-.04, .64, -.04) and back, .16 seconds
    /// each way. Everything else has to look right while standing still.
    /// </summary>
    private static readonly Pose rubbing = sitting with
    {
        Head = Vec(2, -26, -12),
        Spine = Vec(24, -4, -6),
        Expression = Expression.Wink,
        LeftArm = new(Vec(.40f, -.92f, -.20f), Vec(.6f, 0, -1), down, .1f),
        RightArm = new(Vec(.10f, .60f, -.10f), Vec(1, .3f, .1f), Vec(-.6f, -.4f, .2f), .2f),
    };

    /// <summary>
    /// Starts from SeeingStars and not from sitting, so pelvis and spine are those of that pose.
    /// The legs come from sitting, so that after bump they return to where they first lay and don't
    /// slide.
    /// </summary>
    private static readonly Pose dizzy = SeeingStars with
    {
        Head = Vec(0, 34, 16),
        Expression = Expression.Doubt,
        LeftLeg = sitting.LeftLeg,
        RightLeg = sitting.RightLeg,
    };

    /// <summary>
    /// Only head and spine differ from dizzy, so the body rocks over resting arms and legs. The
    /// head's tilt goes from 16 to -16, and there and back takes .84 seconds.
    /// </summary>
    private static readonly Pose swaying = dizzy with { Head = Vec(2, 10, -16), Spine = Vec(24, -4, -7) };

    /// <summary>
    /// Hips at -.57 are under the height of -.5 at which MotionBaker stops giving foot sounds, so
    /// nothing is heard of the feet here. Equal numbers for both legs make them symmetrical.
    /// </summary>
    private static readonly Pose onKnees = Kneel with
    {
        Hips = Vec(0, -.57f, -.10f),
        Pelvis = Vec(56, 0, 0),
        Spine = Vec(14, 0, 0),
        Head = Vec(8, 0, 0),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.14f, -.99f, .10f), Vec(.6f, 0, -1), down, .1f),
        RightArm = new(Vec(.14f, -.99f, .16f), Vec(.6f, 0, -1), down, .1f),
        LeftLeg = new(Vec(.20f, .02f, -.52f), Vec(.1f, -.6f, 1), 6, 62),
        RightLeg = new(Vec(.20f, .02f, -.52f), Vec(.1f, -.6f, 1), 6, 62),
    };

    /// <summary>Leaning back on one hand; the other arm says the rest.</summary>
    private static readonly Pose surrendering = sitting with
    {
        Pelvis = Vec(-26, 0, 4),
        Spine = Vec(12, 10, 8),
        Head = Vec(-2, 26, 10),
        Expression = Expression.Doubt,
        LeftArm = new(Vec(.36f, -.92f, -.36f), Vec(.6f, 0, -1), down, .1f),
        RightArm = new(Vec(.16f, .94f, .20f), Vec(.8f, -.4f, 0), forwards, .9f),
    };

    /// <summary>
    /// Pelvis and left arm are those of surrendering: the same hand carries the weight. The loop
    /// adds 6 degrees of nodding to spine and head, .13 seconds each way, which makes almost four
    /// shakes a second.
    /// </summary>
    private static readonly Pose laughing = sitting with
    {
        Pelvis = Vec(-26, 0, 4),
        Spine = Vec(10, 6, 8),
        Head = Vec(-14, 26, 8),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.36f, -.92f, -.36f), Vec(.6f, 0, -1), down, .1f),
        RightArm = new(Vec(-.24f, -.56f, .40f), Vec(1, -.5f, .1f), Vec(-.3f, 0, -1), .3f),
    };

    /// <summary>
    /// Sets its own hips instead of taking those of sitting, because the legs are drawn in: ankles
    /// at .46 and .34 in front instead of .985 and .97, with the knees pointing outwards.
    /// </summary>
    private static readonly Pose pouting = sitting with
    {
        Hips = Vec(0, -1.01f, 0),
        Pelvis = Vec(-8, 0, 0),
        Spine = Vec(10, -8, 0),
        Head = Vec(8, -34, 6),
        Expression = Expression.Doubt,
        // Folded, they would be in the coat that has slid up there.
        LeftArm = OnHip,
        RightArm = OnHip,
        LeftLeg = new(Vec(-.06f, .03f, .46f), Vec(1, .7f, .4f), 30, 10),
        RightLeg = new(Vec(-.02f, .03f, .34f), Vec(1, .7f, .4f), 30, 10),
    };

    /// <summary>
    /// For the spin in Stumble, which alternates this pose with its mirror image at each quarter
    /// turn, so that the feet seem to step.
    /// </summary>
    private static readonly Pose reeling = Dazed with
    {
        Spine = Vec(8, 0, -4),
        Head = Vec(2, 0, 6),
        Expression = Expression.Surprise,
        LeftArm = new(Vec(.78f, -.20f, .16f), Vec(.4f, -.6f, -.3f), down, .1f),
        RightArm = new(Vec(.78f, .10f, .16f), Vec(.4f, -.6f, -.3f), down, .1f),
    };

    /// <summary>
    /// Two motions for each ending: a temper with two endings of its own gets six, the first pair
    /// being for RubsHead.
    /// </summary>
    public static IEnumerable<Motion> Of(Temper temper)
    {
        foreach (var ending in temper.Endings.Prepend(Ending.RubsHead))
        {
            var (fall, goesOn) = After(ending);
            // Has to be composed before fall and goesOn are replaced below: a flight contains no
            // turn, so its steps must keep their angles.
            yield return Compose(NameOf(Flying, ending), ending, [.. Flight(ending), .. fall], goesOn);
            // After one full turn, the pose would otherwise turn back.
            if (ending == Ending.SpinsRound)
                (fall, goesOn) = (Round(fall), Round(goesOn));
            // No step of a plain fall is a Strike, so MotionBaker gives it 30 frames a second and
            // no blow event. The flights have one Strike, at .07 seconds, and get 60.
            yield return Compose(NameOf(Plain, ending), ending, [(0, Hit, Ease.Sine), .. Stumble(ending), .. fall], goesOn);
        }
    }

    /// <summary>
    /// For Pouts this gives "DiePouts" and "FinishDiePouts", for RubsHead just "Die" and
    /// "FinishDie". The enum member's own name becomes part of the clip's name, so renaming a
    /// member renames clips and films.
    /// </summary>
    public static string NameOf(string fall, Ending ending) => ending == Ending.RubsHead ? fall : fall + ending;

    /// <summary>From where the flight is filmed, and then the one who has landed.</summary>
    public static IEnumerable<(string Name, CameraKey[] Keys)> Films =>
        from ending in Enum.GetValues<Ending>()
        from film in (IEnumerable<(string, CameraKey[])>)
            [(NameOf(Plain, ending) + "Camera", FilmOf(ending)), (NameOf(Flying, ending) + "Camera", FilmOfFlight(ending))]
        select (film.Item1, film.Item2.Select(static key => key with { Near = .5f }).ToArray());

    /// <summary>
    /// The sign belongs to the loop, and MotionBaker raises it .16 seconds before the loop begins.
    /// SeesStars after a plain blow falls for .20 + .20 + .09 + .16 = .65 seconds, so the stars
    /// come at .49, when the bounce is over.
    /// </summary>
    private static Motion Compose(
        string name,
        Ending ending,
        (float Seconds, Pose Pose, Ease Ease)[] falls,
        (float Seconds, Pose Pose, Ease Ease)[] goesOn
    )
    {
        // Motion.Of puts the first pose at time 0 and never sees its seconds, but the sum below
        // counts them. The first step must therefore last 0 seconds, or the loop would begin too
        // late. Plain RubsHead: 0 + .20 + .20 + .09 + .24 = .73; the loop of .32 ends at 1.05 and
        // goes back to .73.
        var fall = Motion.Of(name, falls[0].Pose, [.. falls[1..], .. goesOn]);
        return fall with
        {
            Loops = true,
            LoopsFrom = falls.Sum(static step => step.Seconds),
            Sign = ending switch
            {
                Ending.SeesStars or Ending.SpinsRound => MotionClip.StarsEvent,
                Ending.WavesFlag => MotionClip.FlagEvent,
                _ => null,
            },
        };
    }

    /// <summary>What a plain blow does before the fall.</summary>
    private static (float Seconds, Pose Pose, Ease Ease)[] Stumble(Ending ending) =>
        ending switch
        {
            Ending.OnKnees => [(.26f, Kneel, Ease.Sine)],
            Ending.SpinsRound =>
            [
                (.15f, Turned(reeling, 90), Ease.Linear),
                (.15f, Turned(reeling.Mirrored(), 180), Ease.Linear),
                (.17f, Turned(reeling, 270), Ease.Linear),
                (.24f, Turned(reeling.Mirrored(), 360), Ease.Linear),
                // Until the hair has followed.
                (.12f, Turned(Dazed, 360), Ease.Sine),
            ],
            _ => [(.20f, offBalance, Ease.Sine)],
        };

    /// <summary>
    /// Ends in a pose from which the first step of After can go on. The usual flight takes .07 +
    /// .98 + .18 + .10 = 1.33 seconds and touches the ground at 1.23; the camera in WithFlight
    /// needs 1.25, so times here and there have to change together.
    /// </summary>
    private static (float Seconds, Pose Pose, Ease Ease)[] Flight(Ending ending) =>
        ending switch
        {
            // On the belly; the chin arrives last.
            Ending.OnKnees =>
            [
                (0, HitBody, Ease.Sine),
                (.07f, Spread, Ease.Strike),
                (.30f, Spread.Mirrored(), Ease.Sine),
                (.30f, Spread, Ease.Sine),
                (.22f, Spread.Mirrored() with { Pelvis = Vec(54, -12, 0) }, Ease.Sine),
                (.28f, Prone, Ease.Sine),
                (.10f, Prone with { Hips = Prone.Hips + Vec(0, .05f, 0) }, Ease.Sine),
            ],
            // Lands on the feet, and almost stays on them.
            Ending.SpinsRound =>
            [
                (0, Hit, Ease.Sine),
                (.07f, Tossed, Ease.Strike),
                .. Flies(Tossed, Vec(-30, -34, 0), .88f),
                (.18f, Landing with { Expression = Expression.Pain }, Ease.Fall),
                (.10f, Landing with { Expression = Expression.Pain }, Ease.Linear),
                (.22f, Dazed, Ease.Sine),
                (.24f, Dazed.Mirrored(), Ease.Sine),
            ],
            Ending.Pouts =>
            [
                (0, Hit, Ease.Sine),
                (.07f, Tossed, Ease.Strike),
                .. Flies(Tossed, Vec(-30, -34, 0), .88f),
                (.18f, Landing with { Expression = Expression.Pain }, Ease.Fall),
                (.10f, Landing with { Expression = Expression.Pain }, Ease.Linear),
            ],
            _ =>
            [
                (0, Hit, Ease.Sine),
                (.07f, BlownAway, Ease.Strike),
                .. Flies(BlownAway, BlownAway.Pelvis + Vec(-22, 24, 0), .98f),
                (.18f, KnockedDown, Ease.Fall),
                (.10f, Rebound, Ease.Sine),
            ],
        };

    /// <summary>Time runs slowly then: without moving arms and legs, the body would seem to hang on a nail.</summary>
    private static IEnumerable<(float, Pose, Ease)> Flies(Pose pose, Vector3 pelvis, float seconds)
    {
        // Being odd, it makes the flight end in the rowing pose and not in the one it began with.
        const int Strokes = 3;
        // Thanks to the mirrored numbers of right limbs, one side can simply aim at the values of
        // the other. Fists with an X of .70 and .30 go to .44 and .56. Elbows, palms and knees
        // keep their directions.
        var rowing = pose with
        {
            LeftArm = pose.LeftArm with { Fist = Vector3.Lerp(pose.LeftArm.Fist, pose.RightArm.Fist, Swing) },
            RightArm = pose.RightArm with { Fist = Vector3.Lerp(pose.RightArm.Fist, pose.LeftArm.Fist, Swing) },
            LeftLeg = pose.LeftLeg with { Ankle = Vector3.Lerp(pose.LeftLeg.Ankle, pose.RightLeg.Ankle, Swing) },
            RightLeg = pose.RightLeg with { Ankle = Vector3.Lerp(pose.RightLeg.Ankle, pose.LeftLeg.Ankle, Swing) },
        };
        // Counts from 1 because the caller has already reached the pose itself. Limbs go to
        // rowing, back and to rowing again, while the pelvis turns on evenly: for BlownAway by a
        // third of (-22, 24, 0) in each .33 seconds.
        for (var i = 1; i <= Strokes; i++)
            yield return (
                seconds / Strokes,
                (i % 2 == 0 ? pose : rowing) with
                {
                    Pelvis = Vector3.Lerp(pose.Pelvis, pelvis, i / (float)Strokes),
                },
                Ease.Sine
            );
    }

    /// <summary>The fall, and the loop after it.</summary>
    private static ((float Seconds, Pose Pose, Ease Ease)[] Falls, (float Seconds, Pose Pose, Ease Ease)[] GoesOn) After(Ending ending)
    {
        (float, Pose, Ease)[] sits = [(.20f, sitting with { Expression = Expression.Pain }, Ease.Fall), (.09f, bump, Ease.Sine)];
        // Each second list ends with the pose that ends the first one, mirrored where that is
        // mirrored. OnKnees names the same pose object twice in its fall: Motion.At takes that as
        // a hold and lets the weight settle for .14 seconds.
        return ending switch
        {
            Ending.SeesStars => ([.. sits, (.16f, dizzy, Ease.Sine)], [(.42f, swaying, Ease.Sine), (.42f, dizzy, Ease.Sine)]),
            // Seen from the other side.
            Ending.SpinsRound => (
                [.. sits, (.16f, dizzy.Mirrored(), Ease.Sine)],
                [(.42f, swaying.Mirrored(), Ease.Sine), (.42f, dizzy.Mirrored(), Ease.Sine)]
            ),
            Ending.OnKnees => (
                [(.28f, onKnees, Ease.Sine), (.14f, onKnees, Ease.Linear)],
                [
                    (.12f, onKnees with { Head = Vec(6, 26, 12) }, Ease.Sine),
                    (.14f, onKnees with { Head = Vec(6, -26, -12) }, Ease.Sine),
                    (.14f, onKnees with { Head = Vec(6, 24, 10) }, Ease.Sine),
                    (.14f, onKnees with { Head = Vec(6, -16, -8) }, Ease.Sine),
                    (.16f, onKnees with { Head = Vec(-4, 0, 0), Expression = Expression.Doubt }, Ease.Sine),
                    (.70f, onKnees with { Head = Vec(-6, 4, 6), Expression = Expression.Doubt }, Ease.Sine),
                    (.20f, onKnees, Ease.Sine),
                ]
            ),
            Ending.WavesFlag => (
                [(.22f, KnockedDown, Ease.Fall), (.09f, Rebound, Ease.Sine), (.26f, surrendering, Ease.Sine)],
                [
                    (.24f, surrendering with { RightArm = surrendering.RightArm with { Fist = Vec(.44f, .86f, .20f) } }, Ease.Sine),
                    (.24f, surrendering, Ease.Sine),
                ]
            ),
            Ending.Laughs => (
                [.. sits, (.22f, laughing, Ease.Sine)],
                [(.13f, laughing with { Spine = Vec(16, 6, 8), Head = Vec(-8, 26, 10) }, Ease.Sine), (.13f, laughing, Ease.Sine)]
            ),
            Ending.Pouts => (
                [.. sits, (.24f, pouting, Ease.Sine)],
                [
                    (.70f, pouting with { Head = Vec(4, -36, 8) }, Ease.Sine),
                    (.14f, pouting with { Head = Vec(8, 10, 4), Expression = Expression.Serious }, Ease.Sine),
                    (.36f, pouting with { Head = Vec(8, 12, 4), Expression = Expression.Serious }, Ease.Sine),
                    (.18f, pouting, Ease.Sine),
                ]
            ),
            _ => (
                [.. sits, (.24f, rubbing, Ease.Sine)],
                [
                    (.16f, rubbing with { RightArm = rubbing.RightArm with { Fist = Vec(-.04f, .64f, -.04f) } }, Ease.Sine),
                    (.16f, rubbing, Ease.Sine),
                ]
            ),
        };
    }

    /// <summary>
    /// With 360 degrees the limbs stay in place, and only the angles of pelvis, head and feet grow.
    /// The steps then continue from the number at which Stumble stopped.
    /// </summary>
    private static (float Seconds, Pose Pose, Ease Ease)[] Round((float Seconds, Pose Pose, Ease Ease)[] steps) =>
        [.. steps.Select(static step => step with { Pose = Turned(step.Pose, 360) })];

    /// <summary>The whole body about its own axis, feet and gestures too.</summary>
    private static Pose Turned(Pose pose, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Degree);
        // At 90 degrees, (0, 0, 1) becomes (1, 0, 0): what was in front is now on the left.
        Vector3 Around(Vector3 way) => Vec(way.X * cos + way.Z * sin, way.Y, way.Z * cos - way.X * sin);
        Vector3 Mirror(Vector3 way) => Vec(-way.X, way.Y, way.Z);
        // Right limbs are mirrored, so they go into the body's space, turn there and go back. At
        // 90 degrees a left ankle at (.2, 0, 0) comes to (0, 0, -.2), a right one to (0, 0, .2):
        // one behind, one in front, as in a real turn. For the same reason the right foot's yaw
        // loses the degrees that the left one gains.
        Vector3 Right(Vector3 way) => Mirror(Around(Mirror(way)));
        return pose with
        {
            Hips = Around(pose.Hips),
            Pelvis = pose.Pelvis + Vec(0, degrees, 0),
            Head = pose.Head + Vec(0, degrees, 0),
            LeftArm = pose.LeftArm with
            {
                Fist = Around(pose.LeftArm.Fist),
                Elbow = Around(pose.LeftArm.Elbow),
                Palm = Around(pose.LeftArm.Palm),
            },
            RightArm = pose.RightArm with
            {
                Fist = Right(pose.RightArm.Fist),
                Elbow = Right(pose.RightArm.Elbow),
                Palm = Right(pose.RightArm.Palm),
            },
            LeftLeg = pose.LeftLeg with
            {
                Ankle = Around(pose.LeftLeg.Ankle),
                Knee = Around(pose.LeftLeg.Knee),
                Yaw = pose.LeftLeg.Yaw + degrees,
            },
            RightLeg = pose.RightLeg with
            {
                Ankle = Right(pose.RightLeg.Ankle),
                Knee = Right(pose.RightLeg.Knee),
                Yaw = pose.RightLeg.Yaw - degrees,
            },
        };
    }

    // ---- films ----

    private static CameraKey[] FilmOf(Ending ending)
    {
        // Begins a little further out and higher on the same side, then moves in for .55 seconds.
        // For RubsHead the eye starts at about (-.96, 1.09, 1.41) and comes to (-.86, .74, 1.26).
        var rest = Resting(ending, comes: .55f);
        return [new(0, rest[0].Eye * 1.12f + Vec(0, .26f, 0), Vec(0, .56f, 0), 46, 4), .. rest];
    }

    /// <summary>A cut to a place so near would be a jerk: the camera goes there.</summary>
    private static CameraKey[] FilmOfFlight(Ending ending)
    {
        // Distance between the last eye of the flight and the first one at rest. WavesFlag has .86
        // and glides for half a second; Laughs has 1.42 and cuts, because its first key then comes
        // after 0 seconds.
        const float Near = 1;
        var (flight, rest) = (WithFlight(ending), Resting(ending, comes: 0));
        return [.. flight, .. Vector3.Distance(flight[^1].Eye, rest[0].Eye) < Near ? Resting(ending, comes: .5f) : rest];
    }

    /// <summary>From the side and above eye level: a sitting fighter stretches the legs out, which would hide the rest from the front.</summary>
    /// <param name="comes">Seconds until the camera is there.</param>
    private static CameraKey[] Resting(Ending ending, float comes)
    {
        // The side depends on where the pose is open to view: SpinsRound mirrors the poses of
        // SeesStars, so its eye has the opposite X.
        var (eye, target) = ending switch
        {
            Ending.OnKnees => (Vec(.72f, .34f, 1.50f), Vec(0, .36f, .12f)),
            Ending.WavesFlag => (Vec(1.26f, .64f, .84f), Vec(0, .36f, .08f)),
            Ending.Laughs => (Vec(.86f, .74f, 1.26f), Vec(0, .34f, .10f)),
            Ending.Pouts => (Vec(-1.10f, .64f, 1.04f), Vec(0, .34f, .12f)),
            Ending.SeesStars => (Vec(.86f, .74f, 1.28f), Vec(0, .36f, .12f)),
            Ending.SpinsRound => (Vec(-.86f, .74f, 1.30f), Vec(0, .36f, .12f)),
            _ => (Vec(-.86f, .74f, 1.26f), Vec(0, .34f, .10f)),
        };
        // After arriving, the camera creeps closer for 2.2 seconds. Scaling the eye also lowers
        // it, from .74 to .67 for RubsHead, while the target stays.
        return [new(comes, eye, target, 46, 2), new(2.2f, eye * .90f, target, 44, -1)];
    }

    /// <summary>
    /// Seconds count from key to key. The last eye of each branch decides in FilmOfFlight between
    /// gliding and cutting, so moving it can change one into the other.
    /// </summary>
    private static CameraKey[] WithFlight(Ending ending) =>
        ending switch
        {
            // The fighter flies after the camera, and comes to rest in front of it.
            Ending.OnKnees =>
            [
                new(0, Vec(.60f, .85f, 2.0f), Vec(0, .62f, .1f), 40, 5),
                new(1.0f, Vec(.40f, .60f, 1.9f), Vec(0, .60f, .1f), 40, -3),
                new(.40f, Vec(.52f, .26f, 1.70f), Vec(0, .34f, .30f), 46),
            ],
            // From the side, and from the front once the fighter stands.
            Ending.SpinsRound or Ending.Pouts =>
            [
                new(0, Vec(-2.1f, .70f, .70f), Vec(0, .64f, 0), 42, -6),
                new(.90f, Vec(-2.0f, .72f, .90f), Vec(0, .62f, 0), 42, -2),
                new(.35f, Vec(-1.30f, .56f, 1.50f), Vec(0, .50f, 0), 46),
            ],
            // From the side and above while the fighter lies on the back.
            _ =>
            [
                new(0, Vec(1.9f, .75f, 1.1f), Vec(0, .66f, .2f), 46, 8),
                new(.20f, Vec(2.0f, .95f, .7f), Vec(0, .70f, .2f), 44, 5),
                new(.70f, Vec(2.0f, 1.05f, .1f), Vec(0, .66f, .15f), 44),
                new(.35f, Vec(1.8f, .85f, .2f), Vec(0, .26f, 0), 48, -2),
            ],
        };
}
