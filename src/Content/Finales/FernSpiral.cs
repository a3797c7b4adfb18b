/*
 * Spins a rolled fern wheel at the opponent while the fighter twirls, and schedules the hits,
 * sounds and cameras around it. Play fixes the last hit at blow + 46, hangs the wheel and the hits
 * on that frame or on blow, and returns it as the frame from which Ending counts. Play and Answer
 * both leave the wheel's movement to Roll, which places the model that Wheel builds. Films and
 * Things are referred to by name, so a renamed entry must be renamed in Play, Roll and Keepsake
 * too.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>She spins, and giant ferns spin the opponent with her.</summary>
public sealed class FernSpiral : Finale
{
    private static readonly Paint stem = new(0x52BC4E, 0xA8EC62),
        leaf = new(0x86DC5A, 0xC6F07A),
        young = new(0xD8F58A);

    private static readonly Pose turned = Twirl with { Pelvis = Vec(0, 220, 0), Head = Vec(-6, 180, -10) };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "FernCamera",
            [
                Metres(0, Vec(1.9f, 1.2f, -2.2f), Vec(.1f, 1.2f, 2.4f), 54, -4),
                Metres(.50f, Vec(1.4f, .7f, -2.4f), Vec(0, 1.6f, 3.4f), 58, 3),
                Metres(.60f, Vec(1.1f, .7f, -2.3f), Vec(0, 1.6f, 3.6f), 56, -2),
            ]
        ),
        (
            "WhirlCamera",
            [
                Metres(0, Vec(1.1f, .9f, .6f), Vec(0, 1.5f, 3.8f), 66, 12),
                Metres(.70f, Vec(.3f, .7f, .7f), Vec(0, 1.5f, 3.8f), 68, -10, Ease.Linear),
            ]
        ),
        Away,
    ];

    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } = [("FernWheel", Wheel)];

    /// <summary>Rolled in as young ferns are, around its own middle, with its leaves outside.</summary>
    private static void Wheel(Prop prop)
    {
        const float Rounds = 2.4f,
            Outside = 1.75f;
        const int Leaves = 46;
        static Vector3 At(float t)
        {
            // The middle line winds 2.4 times while its radius grows from .42 to 1.75, so windings
            // lie 1.33 / 2.4 = .55 apart. It stays in the XY plane around the origin, so Roll can
            // spin the wheel in place by turning it about Z.
            var (sin, cos) = MathF.SinCos(t * Rounds * Turn);
            return Vec(cos, sin, 0) * (.42f + (Outside - .42f) * t);
        }
        prop.Surface(
            stem,
            8,
            90,
            (u, v) =>
            {
                // A ring spanned by the outward direction and Z, which thickens from .07 to .16.
                // The smallest radius of .42 keeps Normalize away from a zero vector.
                var outwards = Vector3.Normalize(At(v));
                var (sin, cos) = MathF.SinCos(u * Turn);
                return At(v) + (outwards * cos + Vector3.UnitZ * sin) * (.07f + .09f * v);
            },
            (_, v) => 1 - v
        );
        prop.Ball(At(0), new Vector3(.13f), young, columns: 12);
        for (var i = 0; i < Leaves; i++)
        {
            // The first leaf sits at .29, so the innermost part of the roll stays bare. A leaf
            // with another winding outside it (t below .58) is at most 2 * .26 = .52 long, a
            // little less than the .55 to that winding.
            var t = .28f + .72f * (i + .5f) / Leaves;
            var length = .12f + .24f * t;
            var outwards = Vector3.Normalize(At(t));
            prop.Ball(
                At(t) + outwards * length,
                Vec(length, .085f, .04f),
                i % 2 == 0 ? leaf : young,
                Euler(0, 0, MathF.Atan2(outwards.Y, outwards.X) / Degree - 24),
                columns: 10
            );
        }
    }

    internal override (string Thing, float Metres) Keepsake => ("FernWheel", .44f);

    /// <summary>
    /// The pelvis goes from 220 to 400 and not to 40, so that the numbers keep rising and the spin
    /// doesn't turn back.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Twirl,
            (.20f, turned, Ease.Linear),
            (.20f, Twirl with { Pelvis = Vec(0, 400, 0), Head = Vec(-6, 360, -10) }, Ease.Linear),
            (.10f, Signal, Ease.Strike),
            (.56f, Signal, Ease.Linear),
            (.20f, SmallBow, Ease.Sine),
            (.50f, SmallBow, Ease.Linear),
            (.26f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Four light hits share .6 of the power and the last one brings .4. The greatest form enlarges
    /// the wheel and adds two that turn the other way, but no further hits.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var end = blow + 46;
        Roll(action, blow - 12, end, 0, 1.35f, isGreatest ? 1.5f : 1.15f, 1);
        // A whole meadow turns with it.
        if (isGreatest)
            foreach (var side in (int[])[-1, 1])
                Roll(action, blow - 4, end, side * 2.5f, 1.0f, .85f, -1);
        action
            .EffectOnOpponent(blow, end, "Element_GRN", Node.b_C_Pelvis)
            .Sound(at + 4, FighterCues.Dash)
            .Thud(blow - 12, ArtCues.Grow)
            .Blow(blow + 8, "DamageHL", power * Before / 4, "Hit_Light", CommonCues.HitLight, Calls.Hurt, count: 4, between: .13f)
            .Thud(blow + 14, ArtCues.Wind)
            .Blow(end, "DamageBlowFar", power * Last, "Blast", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 26, 1.5f)
            .Film(at, new("FernCamera", blow + 16), new("WhirlCamera", end + 2));
        return end;
    }

    /// <summary>Out of the ground, faster and faster, and wide open at the throw.</summary>
    private static void Roll(ActionBuilder action, int from, int end, float left, float up, float size, int way) =>
        action.Thing(
            "FernWheel",
            end + 34,
            [
                new(from, left, -1.5f, .5f, size * .2f),
                new(from + 18, left, up, .5f, size, Ease.Strike) { Turn = Vec(0, 0, way * 120) },
                new(end, left, up, .5f, size, Ease.Fall) { Turn = Vec(0, 0, way * 1100) },
                new(end + 8, left, up + .4f, .5f, size * 1.35f, Ease.Strike) { Turn = Vec(0, 0, way * 1300) },
                new(end + 34, left, -3, .5f, size, Ease.Fall) { Turn = Vec(0, 0, way * 1500) },
            ],
            ofOpponent: true
        );

    internal override void Answer(ActionBuilder action, int blow) => Roll(action, Math.Max(0, blow - 18), blow, 0, 1.2f, 1, 1);
}
