/*
 * Drops a boat over the opponent, strikes it three times with an oar and flings it away on the
 * third. The landing and the first two knocks share one part of the damage, and the last knock,
 * whose frame Play returns, deals the rest. The knocks array in Play drives the oar, the dents in
 * the boat, the sounds and the hits, while Body repeats the same rhythm in seconds and has to be
 * kept in step by hand. Boat, Oar and Bank build the props, and Ending carries the film on after
 * the move.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>She turns a boat over the opponent, and knocks on it.</summary>
public sealed class MindYourHead : Finale
{
    private static readonly Pose listens = Stand with
    {
        Hips = Vec(0, -.10f, .05f),
        Pelvis = Vec(10, 0, 0),
        Spine = Vec(12, -16, 10),
        Head = Vec(4, -34, 14),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.30f, .20f, .44f), Vec(1, -.6f, -.1f), Vec(-.4f, 0, 1), .12f),
        RightArm = OnHip,
    };

    private static readonly (string Name, CameraKey[] Keys) away = AwayOver("RoofAwayCamera", Vec(2.4f, 1.9f, .6f), Vec(0, 1.5f, 4.2f));

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "RoofFallCamera",
            [
                // From behind her: from the side, half of the boat would be outside the picture.
                Metres(0, Vec(2.3f, 1.6f, -4.0f), Vec(0, 2.6f, 3.0f), 60, -4),
                Metres(.5f, Vec(2.3f, 1.7f, -4.0f), Vec(0, 1.4f, 3.0f), 56, 2, Ease.Fall),
                Metres(.9f, Vec(2.2f, 1.8f, -3.8f), Vec(0, 1.3f, 3.0f), 55),
            ]
        ),
        (
            "RoofKnockCamera",
            [
                // Over the boat at her.
                Metres(0, Vec(3.2f, 3.5f, 11.2f), Vec(0, 1.3f, 2.9f), 46, 4),
                Metres(.7f, Vec(3.0f, 3.3f, 11.0f), Vec(0, 1.3f, 2.9f), 45, -3),
            ]
        ),
        away,
        Beat,
    ];

    /// <summary>
    /// RoofKnockCamera stops at end + 5 in Play, so this film takes over on that very frame. The
    /// two numbers belong together.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => (away.Name, end + 5);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("RoofBank", Bank), ("RoofBoat", static prop => Boat(prop, 1)), ("RoofOar", Oar)];

    internal override (string Thing, float Metres) Keepsake => ("RoofBoat", .5f);

    /// <summary>
    /// The rhythm matches the knocks in Play at 60 frames a second. From the first strike to the
    /// second takes .11 + .07 = .18 s, about 11 frames, and to the third .24 + .11 = .35 s, about
    /// 21, which gives blow + 11 and blow + 32. The lifts agree too, at about 7 and 15 frames after
    /// a knock.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            HammerWindUp,
            (.20f, HammerWindUp, Ease.Linear),
            (.12f, Hammer, Ease.Sine),
            (.40f, Hammer, Ease.Linear),
            (.24f, listens, Ease.Sine),
            (.46f, listens, Ease.Linear),
            (.14f, HammerWindUp, Ease.Sine),
            (.09f, Hammer, Ease.Strike),
            (.11f, HammerWindUp, Ease.Sine),
            (.07f, Hammer, Ease.Fall),
            // She waits for an answer.
            (.24f, HammerWindUp, Ease.Sine),
            (.11f, Hammer, Ease.Fall),
            (.66f, Hammer, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var (lands, size) = (at + 22, isGreatest ? 1.25f : 1.12f);
        int[] knocks = [blow, blow + 11, blow + 32];
        var end = knocks[^1];
        var rest = .04f;
        // Each dent is deepest 3 frames after its knock and gone after 9, in time for the next one
        // 11 frames on. The boat starts to fly off only at end, so the last knock still finds it
        // in place. The films follow one another, each up to its own end frame, and stay in order
        // only if blow is more than 58 frames after at, because at + 50 must come before blow - 8.
        action
            .Thing("RoofBank", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "RoofBoat",
                end + Over,
                [
                    new(at, -.6f, 8, Apart, size) { Turn = Vec(0, 30, 40) },
                    new(lands, 0, rest, Apart, size, Ease.Fall) { Turn = Vec(0, 0, 0) },
                    new(lands + 5, 0, rest, Apart, size) { Stretch = Vec(1.08f, .86f, 1.08f) },
                    new(lands + 12, 0, rest, Apart, size),
                    new(knocks[0], 0, rest, Apart, size),
                    new(knocks[0] + 3, 0, rest, Apart, size) { Stretch = Vec(1.07f, .88f, 1.07f) },
                    new(knocks[0] + 9, 0, rest, Apart, size),
                    new(knocks[1], 0, rest, Apart, size),
                    new(knocks[1] + 3, 0, rest, Apart, size) { Stretch = Vec(1.07f, .88f, 1.07f) },
                    new(knocks[1] + 9, 0, rest, Apart, size),
                    new(end, 0, rest, Apart, size),
                    // The boat releases the opponent.
                    new(end + 10, -2.0f, 3.0f, Apart - .4f, size, Ease.Strike) { Turn = Vec(-70, 100, 0) },
                    new(end + Over, -5.5f, 5.6f, Apart, size) { Turn = Vec(-190, 320, 0) },
                ]
            )
            .Thud(lands, ArtCues.Knock)
            .Shake(lands, 20, 1.6f)
            .Blow(lands, "DamageHF", power * Before / 3, "Hit_Heavy", CommonCues.HitHeavy, Calls.Hurt)
            // There is no way out.
            .WhenHit(lands, end - 1, show => show.Face(lands, end - 1, Apart))
            .Film(at, new("RoofFallCamera", at + 50), new(Beat.Name, blow - 8, Alone: true), new("RoofKnockCamera", end + 5));
        // In her fists, above her head or in front of her.
        Waypoint Lifted(int frame) => new(frame, 0, 1.95f, -.25f, Ease: Ease.Sine) { Turn = Vec(-66, 0, 0) };
        // A negative turn about x raises the blade. At -19 degrees a point 3.05 ahead of her fists
        // is about .99 higher, at 1.96, close to the top of the boat, which is about 2.02 at size
        // 1.12.
        Waypoint Down(int frame) => new(frame, 0, .97f, 1.0f, Ease: Ease.Fall) { Turn = Vec(-19, 0, 0) };
        // The oar appears on the frame at which the knocking film begins. The finished path is up
        // at blow - 8 and - 5, down at blow, up at + 7, down at + 11, up at + 26 and down at + 32,
        // where it stays.
        var way = new List<Waypoint> { Lifted(blow - 8), Lifted(blow - 5) };
        foreach (var (i, knock) in knocks.Index())
        {
            way.Add(Down(knock));
            if (i < 2)
                way.Add(Lifted(knock + (i == 0 ? 7 : 15)));
            action.Thud(knock, i == 2 ? ArtCues.Bell : ArtCues.Knock).Shake(knock, 14, i == 2 ? 2.4f : 1.1f);
            // The third knock is left out here because it has its own damage, booked after the
            // loop. Landing plus two knocks make up the three thirds of Before.
            if (i < 2)
                action.Blow(knock, "DamageHF", power * Before / 3, "Hit_Light", CommonCues.HitMedium, Calls.Hurt);
        }
        action.Thing("RoofOar", end + Over, [.. way, Down(end + Over)]);
        action.Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall);
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "RoofBoat", blow);

    private static void Bank(Prop prop) =>
        prop.Sky(0xD8F4E0, 0x4AB8C8, .6f)
            .Floor(0x8AD06A, 0xC8E88A)
            .Hills(0xC8E88A, 0x4AA878, 0x7AC8A0, 1.2f)
            .Grove(0xB8E86A, 0x3E9A68, 0x6A5040);

    internal static readonly Paint hull = new(0x3FB878, 0x8AE8B0, Shines: true) { Light = .45f },
        rim = new(0xFFF4DC),
        wood = new(0xC88A52, 0xE0B07A);

    /// <summary>Bottom up over the opponent, with its keel along the way.</summary>
    internal static void Boat(Prop prop, int up)
    {
        // An up of 1 puts the keel on top, and -1 turns the boat over. It multiplies height and
        // length alike, which is a half turn about x; flipping the height alone would mirror the
        // boat and turn its surface inside out.
        const float Long = 1.75f;
        // Half an egg that is pointed at one end.
        static float Wide(float v) => 1.02f * MathF.Pow(MathF.Max(0, MathF.Sin(Mix(.16f, 1, v) * Pi)), .62f);
        // Wide gives half the breadth at v: about .65 at the blunt end, 1.02 at its widest near v
        // = .4, and 0 at the point. There the sine can come out a hair below zero, and Max keeps
        // it from becoming NaN under the broken exponent.
        prop.Surface(
            hull,
            20,
            18,
            (u, v) =>
            {
                var (sin, cos) = MathF.SinCos((u - .5f) * Pi);
                // Across the boat u sweeps from -90 to 90 degrees, so both edges lie at height .12
                // and the crown at u = .5. Amidships that is 1.65 + .12 = 1.77, falling to 1.42 at
                // the ends.
                return Vec(sin * Wide(v), up * (cos * (1.65f - .35f * MathF.Abs(2 * v - 1)) + .12f), (.5f - v) * 2 * Long * up);
            },
            static (u, _) => MathF.Pow(MathF.Cos((u - .5f) * Pi), 2)
        );
        foreach (var side in (float[])[-1, 1])
            for (var i = 0; i < 14; i++)
            {
                // This follows the surface's edge with v = step / 14, a touch wider so that the
                // rim stands out. A change to Wide carries over, but the height .12 and the length
                // formula are repeated by hand.
                Vector3 At(int step) => Vec(side * Wide(step / 14f) * 1.03f, up * .12f, (.5f - step / 14f) * 2 * Long * up);
                prop.Rod(At(i), At(i + 1), .075f, rim);
            }
        for (var i = 2; i < 13; i++)
        {
            // The same line as the hull's crown, .01 higher, since step / 7 - 1 equals 2 * v - 1.
            // It leaves out two steps at the blunt end and one at the point.
            Vector3 Keel(int step) => Vec(0, up * (1.78f - .35f * MathF.Abs(step / 7f - 1)), (.5f - step / 14f) * 2 * Long * up);
            prop.Rod(Keel(i), Keel(i + 1), .07f, rim);
        }
    }

    /// <summary>Around where two fists hold it, blade ahead.</summary>
    private static void Oar(Prop prop) =>
        prop.Rod(Vec(0, 0, -.4f), Vec(0, 0, 2.1f), .075f, wood)
            .Ball(Vec(0, 0, 2.7f), Vec(.34f, .07f, .80f), rim, roundness: .6f, columns: 18)
            .Ball(Vec(0, 0, 3.05f), Vec(.30f, .075f, .30f), new(0xF0705A), roundness: .6f, columns: 16, line: 0);
}
