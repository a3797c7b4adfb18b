/*
 * Draws a windy place around the middle of the given stage: round mats, a great door frame at
 * negative z, three hanging bridges, stone rings at positive z, then stands, crowd, houses and far
 * islands. Build keeps no state, and its steps agree only through the numbers they use. Around
 * takes turns, where .5 is the direction of the door, so the loops for flags, people and houses
 * leave that part free. Euler takes degrees.
 */
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages.Places;

/// <summary>Rope mats, a giant open door frame and bridges into the clouds.</summary>
internal static class GaleGate
{
    public static void Build(StageBuilder stage)
    {
        // The mats grow from 1.7 to 7.9 and lie inside one another. Each is .004 lower than the
        // smaller one before it; at equal heights their tops would share one plane.
        for (var i = 0; i < 5; i++)
            stage.Prism(Vec(0, -.5f - i * .004f, 0), 1.7f + i * 1.55f, .5f, i % 2 == 0 ? 0xE8C89Au : 0xD8A878, 0xB07A68, 28);
        stage.Rock(8, 0x9A6A88, 0x704C86);
        // Each mat ends in a rope of two colours, laid flat: its strands lean.
        for (var ring = 0; ring < 4; ring++)
        {
            // The radii repeat those of the first four mats, so each rope lies on an edge. Adding
            // 40 strands per ring keeps a strand about .243 long in all four, and the even counts
            // let the two colours alternate across the seam.
            var (radius, strands) = (1.7f + ring * 1.55f, 44 + ring * 40);
            Vector3 At(float strand, float side) => Around(strand / strands, radius + side * .062f, .008f);
            for (var i = 0; i < strands; i++)
                stage.Face(i % 2 == 0 ? 0xFFF0D0u : 0xD08A60, At(i, -1), At(i + 1, 1), At(i + 2, 1), At(i + 1, -1));
        }
        foreach (var x in (float[])[-4.6f, 4.6f])
        {
            stage.Box(Vec(x, 5, -10.5f), Vec(1.7f, 12, 1.7f), 0x7E5AA0);
            for (var band = 0; band < 4; band++)
                stage.Box(Vec(x, 1 + band * 2.8f, -10.5f), Vec(1.9f, .34f, 1.9f), 0xFFC83D);
            stage.Box(Vec(x * 1.42f, 4.4f, -9), Vec(.4f, 9, 4.0f), 0xB86A7A, Euler(0, x > 0 ? 30 : -30, 0));
        }
        // The beam starts at 10.5, below the tops of the posts at 11, and is wider than both
        // together, so the frame closes.
        stage.Box(Vec(0, 11.4f, -10.5f), Vec(12.4f, 1.8f, 2.1f), 0x8E68B0);
        stage.Ball(Vec(0, 12.9f, -10.5f), new Vector3(.8f), 0xFFC83D);
        foreach (var turns in (float[])[.14f, .5f, .86f])
        {
            var turn = Euler(0, turns * 360, 0);
            // The bridge sags along half a sine wave: -.3 at planks 0 and 15, and close to -1.9 in
            // the middle. Side is turned with the bridge, so planks and ropes use the same
            // function and stay together.
            Vector3 On(float plank, float side) =>
                Around(turns, 8.8f + plank * .9f, -.3f - 1.6f * MathF.Sin(plank / 15f * Pi)) + Vector3.Transform(Vec(side, 0, 0), turn);
            for (var plank = 0; plank < 16; plank++)
            {
                stage.Box(On(plank, 0), Vec(2.2f, .14f, .7f), plank % 2 == 0 ? 0xC08A60u : 0xB07C56, turn);
                // On the ropes that carry them.
                foreach (var side in (float[])[-.95f, .95f])
                    stage.Cloth(
                        0xFFF0D0,
                        On(plank, side - .05f),
                        On(plank, side + .05f),
                        On(plank + 1, side + .05f),
                        On(plank + 1, side - .05f)
                    );
            }
        }
        for (var i = 0; i < 8; i++)
            if (i != 4)
                stage.Flagpole(Around(i / 8f, 8.2f, -.2f), i % 2 == 0 ? 0x8A6AE0u : 0xFF7A6A, 4.4f);
        // The way the wind came from: rings of stone, each smaller than the last.
        for (var ring = 0; ring < 3; ring++)
        for (var i = 0; i < 14; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 14f * Turn);
            var radius = 6.4f - ring * 1.1f;
            // Fourteen stones are about .449 of the radius apart and .49 wide, so they overlap:
            // 3.14 against 2.87 in the first ring. Every second one is .04 deeper, so overlapping
            // faces do not share a plane.
            stage.Box(
                Vec(sin * radius, 4.5f + cos * radius, 14 + ring * 7),
                Vec(radius * .49f, .8f, .8f + i % 2 * .04f),
                i % 2 == 0 ? 0xB88AB4u : 0xA87AA8,
                Euler(0, 0, -i * 360 / 14f)
            );
        }
        stage.Box(Vec(0, -.2f, 28), Vec(4, .9f, 1.6f), 0x9A6A98);
        stage.Stand(7.8f, 12.0f, -.2f, [0xC89470, 0xBC8866], 0x8A5A6A);
        for (var i = 0; i < 4; i++)
            stage.Goods(Around(i / 4f + .19f, 8.65f, -.2f), i + 2, 0xB87A5A);
        stage.Crowd(
            19,
            9.5f,
            -.2f,
            [0xFFE0B0, 0xE0606A, 0x6A5AB0, 0xF0A05A, 0x9A5A9A, 0x4A7AA8],
            42,
            turns => MathF.Abs(turns - .5f) > .045f
        );
        // The second row leaves more room than the first, about 5.4 to either side of the middle
        // and not 2.7, because the door posts stand there at x = 4.6.
        stage.Crowd(20, 11.2f, -.2f, [0x6A5AB0, 0xF0A05A, 0xE0606A, 0xFFE0B0], 22, turns => MathF.Abs(turns - .5f) > .08f);
        for (var i = 0; i < 14; i++)
        {
            // 6, 7 and 8 lie around half a turn, behind the door, and 0 lies behind the stone
            // rings. Their kites are left out too, as they belong to the same round.
            if (i is 0 or 6 or 7 or 8)
                continue;
            stage.House(
                Around(i / 14f, 18.5f + i % 2 * 2, -.6f),
                4.0f,
                3.8f + i * 5 % 4 * 1.3f,
                In(i, 0xC88A9A, 0xE0A888, 0xA880B4),
                In(i, 0x6A4A90, 0xA84A5A, 0x8A4A80),
                0xFFE0A0
            );
            stage.Kite(Around(i / 14f + .03f, 16, 9 + i % 3 * 1.4f), 1.1f, In(i, 0xFF7A6A, 0xFFC83D, 0x8A6AE0), 0xFFF0D0);
        }
        // The bridges are visible through the open door.
        foreach (var side in (float[])[0, .5f])
        {
            var island = Around(side, 42, -1);
            stage.Prism(island - Vec(0, 7, 0), 9, 7, 0xD8A070, 0x9A6A98, 12, .3f, .2f);
            // Heights rise to the middle and fall again: 4, 5.7, 7.4, 9.1 and back. The houses are
            // 2.8 wide but only 2.5 apart, so every second one is set 3 further along z.
            for (var i = 0; i < 7; i++)
                stage.House(
                    island + Vec((i - 3) * 2.5f, 0, i % 2 * 3 - 1),
                    2.8f,
                    4 + (3 - Math.Abs(i - 3)) * 1.7f,
                    In(i, 0xE8B090, 0xD890A0, 0xC8A0C8),
                    In(i, 0x8A4A80, 0xC05A5A, 0x5A4A9A),
                    0xFFE0A0
                );
        }
        // Carries the houses at -.6. No stand is drawn between 12 and 16, and the bridges cross
        // that gap.
        stage.Stand(16, 30, -.6f, [0xB07C76, 0xA8746E], 0x7A5080);
        stage.Hoist(4, 6.2f, 0xC08A60, 0xFFC83D, (from, to) => stage.Bunting(from, to, [0xFFF0D0, 0xFF7A6A, 0xFFC83D], .5f, 12));
        stage.Islands(15, 0xC8A86A, 0x9A6A98, [0xFF9A7A, 0xE06A7A]);
    }
}
