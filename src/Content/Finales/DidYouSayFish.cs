/*
 * Tells a misunderstanding in three shots: a flag in a bubble over the opponent, a fish in a
 * bubble by the fighter, then a real fish that slaps the opponent three times. Play counts the
 * bubbles from at and blow and the slaps from heard, and the last slap is the end it returns. Fish
 * builds both the flat picture and the solid animal, so a change to it shows in both. The bubbles
 * and the valley come from Echo.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The opponent gives up with a white flag, but the fighter mishears it and throws fish.</summary>
public sealed class DidYouSayFish : Finale
{
    private static readonly Pose understands = Explain with { Expression = Expression.Joy };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "FishAskCamera",
            [Metres(0, Vec(1.6f, 1.5f, .6f), Vec(0, 2.35f, 3.8f), 68, 3), Metres(.7f, Vec(1.4f, 1.4f, .8f), Vec(0, 2.35f, 3.8f), 66, 1)]
        ),
        (
            "FishHearCamera",
            [Metres(0, Vec(.8f, 1.5f, 2.7f), Vec(0, 2.0f, 0), 60, 3), Metres(.9f, Vec(.6f, 1.5f, 2.5f), Vec(0, 2.05f, 0), 60, -1)]
        ),
        (
            "FishFallCamera",
            [
                Metres(0, Vec(3.6f, 1.4f, .6f), Vec(0, 2.2f, 3.2f), 66, -4),
                Metres(.7f, Vec(3.5f, 1.2f, .8f), Vec(0, 1.8f, 3.4f), 64, 3),
                Metres(.9f, Vec(3.4f, 1.2f, 1.2f), Vec(0, 1.8f, 4.4f), 64),
            ]
        ),
    ];

    /// <summary>
    /// Play's last shot uses this camera up to the same frame, so the view stays on the fish.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("FishFallCamera", end + 2);

    /// <summary>
    /// The solid fish is built 1.5 below the origin, which brings its tail fin from 1.45 to -.05. A
    /// waypoint's place is therefore the tail, and its Turn swings the body from there.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("FishValley", Echo.Valley),
        ("FishFlag", static prop => Flag(Echo.Bubble(prop))),
        ("FishWord", static prop => Fish(Echo.Bubble(prop), Vec(0, .9f, -.14f), .42f, isFlat: true)),
        ("FishItself", static prop => Fish(prop, Vec(0, -1.5f, 0), 1, isFlat: false)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("FishItself", .5f);

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Greetings.HandAtEar,
            (1.20f, Greetings.HandAtEar, Ease.Linear),
            (.16f, understands, Ease.Strike),
            (2.1f, understands, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // With blow at 100 this is 126, and the slaps come at 146, 160 and 182. The last gap is 22
        // frames instead of 14, which gives the biggest swing more time.
        var heard = blow + 26;
        int[] slaps = [heard + 20, heard + 34, heard + 56];
        var end = slaps[^1];
        // The flag's frames stay in order only while blow is more than 44 after at, because at +
        // 18 must come before blow - 26. Both bubbles open from size .1, go a little too far (.66,
        // then .58; .52, then .46) and hold. Their pictures are on the -z side, so the word is
        // turned by 180 degrees for the camera that looks back at the fighter.
        action
            .Thing("FishValley", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "FishFlag",
                blow - 26,
                [
                    new(at + 6, .1f, 2.2f, Apart, .1f),
                    new(at + 14, .2f, 2.25f, Apart, .66f, Ease.Strike),
                    new(at + 18, .2f, 2.25f, Apart, .58f),
                    new(blow - 26, .2f, 2.25f, Apart, .58f),
                ]
            )
            // Seen from the other side.
            .Thing(
                "FishWord",
                heard,
                [
                    new(blow - 4, -.2f, 2.1f, .1f, .1f) { Turn = Vec(0, 180, 0) },
                    new(blow + 4, -.3f, 2.12f, .1f, .52f, Ease.Strike) { Turn = Vec(0, 180, 0) },
                    new(blow + 8, -.3f, 2.12f, .1f, .46f) { Turn = Vec(0, 180, 0) },
                    new(heard, -.3f, 2.12f, .1f, .46f) { Turn = Vec(0, 180, 0) },
                ]
            )
            .Thud(at + 8, ArtCues.Pop)
            .Thud(blow, ArtCues.Ding)
            .Film(at, new("FishAskCamera", blow - 26), new("FishHearCamera", heard, Alone: true), new("FishFallCamera", end + 2));
        // The path is gathered in one list because the fish is a single thing through all three
        // slaps. A positive pitch swings the hanging body back toward the fighter, a negative one
        // toward the opponent.
        var way = new List<Waypoint>
        {
            new(heard - 6, 0, 9, Apart - 1.5f, .9f) { Turn = Vec(40, 0, 0) },
            new(heard + 10, 0, 4.5f, Apart - 1.5f) { Turn = Vec(58, 0, 0) },
        };
        foreach (var (i, slap) in slaps.Index())
        {
            // By its tail, like a wet towel.
            way.Add(new(slap, 0, 3.8f, Apart - 1.0f, i == 2 ? 1.25f : 1, Ease.Fall) { Turn = Vec(-8, 0, 0) });
            // The swing goes on after the hit. The mouth is 2.74 from the tail, so at size 1 and
            // -38 degrees it is about 1.7 beyond the tail's depth, past the opponent at Apart.
            way.Add(new(slap + 6, 0, 3.9f, Apart - 1.0f, i == 2 ? 1.25f : 1, Ease.Strike) { Turn = Vec(-38, 0, 0) });
            // Winds up for the next slap, so the last one has none. Before the third the fish
            // grows to 1.2 and is pulled back to 84 degrees, against 52 before the second. Eleven
            // frames still fit into the shorter gap of 14.
            if (i < 2)
                way.Add(new(slap + 11, 0, 4.2f, Apart - 1.4f, i == 1 ? 1.2f : 1) { Turn = Vec(i == 1 ? 84 : 52, 0, 0) });
            action.Thud(slap, i == 2 ? ArtCues.Splash : ArtCues.Cloth).Shake(slap, 12 + 10 * i, 1 + .6f * i);
            // The first two slaps halve the Before share. The third is left out because it is the
            // final blow, added after the loop with the Last share.
            if (i < 2)
                action.Blow(slap, "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt);
        }
        // The closing waypoint keeps the third slap's size, 1.25, so the fish does not shrink as
        // it is lifted away. It has to come after slap + 6, so Over must be more than 6.
        action
            .Thing("FishItself", end + Over, [.. way, new(end + Over, 0, 4.6f, Apart - 2.0f, 1.25f) { Turn = Vec(26, 0, 0) }])
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_8AD8F0")
            .Offset(0, 1.2f, Apart);
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "FishItself", blow, .6f, rests: 2.6f);

    /// <summary>A white flag.</summary>
    private static void Flag(Prop prop) =>
        prop.Rod(Vec(.34f, .40f, -.14f), Vec(.34f, 1.42f, -.14f), .035f, new(0x8A5A3A, Shines: true), line: 0)
            .Plate(
                Vec(-.10f, 1.12f, -.15f),
                Quaternion.Identity,
                [new(.42f, .26f), new(.10f, .20f), new(-.34f, .28f), new(-.30f, -.20f), new(.08f, -.28f), new(.42f, -.20f)],
                .02f,
                new(0xD8E4F8, Shines: true)
            );

    /// <summary>Head down when it hangs; lying when it is only a word.</summary>
    private static void Fish(Prop prop, Vector3 middle, float size, bool isFlat)
    {
        Paint back = new(0x4A9AC8, Gloss: .6f, Shines: isFlat),
            belly = new(0xF0F4F8, Gloss: .6f, Shines: isFlat),
            fin = new(0xF08A5A, Shines: isFlat);
        // The quarter turn brings the head from -y to +x.
        var turn = isFlat ? Euler(0, 0, 90) : Quaternion.Identity;
        // At and Part both multiply z by this, so places and thicknesses flatten together.
        var deep = isFlat ? .05f : 1;
        Vector3 At(float x, float y, float z) => middle + Vector3.Transform(Vec(x, y, z * deep), turn) * size;
        // In the product the part's own turn acts first and the fish's second, so own is given in
        // the directions of the upright fish. Null stands for no turn of its own.
        void Part(Vector3 at, Vector3 half, Paint paint, Quaternion? own = null, float line = 1) =>
            prop.Ball(at, (half with { Z = half.Z * deep }) * size, paint, turn * (own ?? Quaternion.Identity), columns: 20, line: line);
        // Flat as fish are, from its left to its right, so that both sides have a face.
        Part(At(0, 0, 0), Vec(.62f, 1.25f, .42f), back);
        Part(At(-.14f, -.10f, 0), Vec(.46f, 1.05f, .44f), belly, line: 0);
        Part(At(0, 1.45f, 0), Vec(.50f, .24f, .10f), fin);
        Part(At(0, 1.30f, 0), Vec(.16f, .30f, .12f), back);
        Part(At(.62f, .15f, 0), Vec(.16f, .50f, .08f), fin, Euler(0, 0, -12));
        // The flat picture is seen from its -z face, so it gets an eye and a fin on that side
        // alone.
        foreach (var side in isFlat ? (float[])[-1] : [-1, 1])
        {
            // The flat fish needs a larger value because deep shrinks it too: .40 would give .02,
            // inside the belly's .022, while 1.2 gives .06 and keeps the eye in front.
            var away = isFlat ? 1.2f : .40f;
            Part(At(.16f, -.72f, side * away), Vec(.15f, .15f, .06f), new(0xFFFFFF, Shines: true), line: 0);
            Part(At(.16f, -.76f, side * (away + .05f)), Vec(.07f, .08f, .05f), 0x2A2A4A, line: 0);
            Part(At(.05f, -.10f, side * away), Vec(.20f, .12f, .07f), fin, Euler(0, 0, 30));
        }
        Part(At(-.04f, -1.24f, 0), Vec(.20f, .11f, .17f), fin);
    }
}
