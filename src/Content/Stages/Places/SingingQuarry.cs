/*
 * Builds a quarry around a floating ring: cut steps, three cranes, carts of blocks, huts on a high
 * ledge and two organs of stone pipes. Build places each part with Around and turns it to the
 * centre, either by an angle or by a vector called inwards. The organs stand at 0 and half a turn,
 * and the loop for the huts leaves those directions free. Banners and lamps on the pipes are
 * handed over as lambdas that draw them.
 */
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages.Places;

/// <summary>Steps cut into golden rock, cranes with anchor ropes, pipes of stone that hum.</summary>
internal static class SingingQuarry
{
    public static void Build(StageBuilder stage)
    {
        stage.FloatingRing(7.6f, [0xE6C490, 0xDDB884, 0xEBCD9E], 0xF6E2BC, 0xB98A66, 0x8A6078);
        for (var i = 0; i < 14; i++)
        {
            var turns = i / 14f;
            // Gives 1, 2, 3, 4 and then 1 again, so the rock's edge goes up and down. Each further
            // step lies 1.5 out and .8 up.
            var steps = 1 + (i * 5 % 4);
            for (var s = 0; s < steps; s++)
                stage.Box(
                    Around(turns, 10.4f + s * 1.5f, -.6f + s * .8f),
                    Vec(4.6f, .9f + s * .2f, 1.8f),
                    s % 2 == 0 ? 0xE0BC88u : 0xD0A674,
                    Euler(0, turns * 360, 0)
                );
        }
        for (var i = 0; i < 3; i++)
        {
            var foot = Around(i / 3f + .1f, 12.5f, .2f);
            stage.Prism(foot, .28f, 7, 0x8A5A3C, 0x7A4E3A, 6);
            // Height is dropped before normalizing, so the arm stays level. The foot must not lie
            // on the centre line, where there would be no direction.
            var inwards = -Vector3.Normalize(foot with { Y = 0 });
            stage.Box(foot + Vec(0, 6.8f, 0) + inwards * 1.6f, Vec(.35f, .35f, 5.4f), 0x9A6644, Engine.Turn.Towards(inwards));
            // The block hangs in a sling that can be seen against the sky.
            var block = foot + Vec(0, 3, 0) + inwards * 3.6f;
            // The rope runs from the block's top, 3.4 above the foot, to 6.7, just inside the arm
            // whose underside is at about 6.6.
            stage.Prism(block + Vec(0, .4f, 0), .07f, 3.3f, 0x7A4E3A, 0x7A4E3A, 5);
            stage.Box(block, Vec(1.1f, .8f, 1.1f), 0xE0BC88);
            // The two straps are .06 larger than the block, so they stand .03 out of its faces
            // instead of sharing them.
            stage.Box(block, Vec(1.16f, .86f, .16f), 0x7A4E3A);
            stage.Box(block, Vec(.16f, .86f, 1.16f), 0x7A4E3A);
        }
        for (var i = 0; i < 6; i++)
        {
            // A cart of blocks next to each second crane; ferns near the saws.
            var foot = Around(i / 6f + .04f, 8.9f, -.45f);
            var turn = Euler(0, i * 60 + 30, 0);
            stage.Box(foot + Vec(0, .55f, 0), Vec(1.7f, .35f, 1.1f), 0x9A6644, turn);
            foreach (var x in (float[])[-.55f, .55f])
                stage.Ball(foot + Vector3.Transform(Vec(x, .30f, .58f), turn), Vec(.32f, .32f, .12f), 0x6A4A3A, 8);
            // The middle block is raised by its own height of .50 and so rests on the other two.
            // Offsets are turned with the cart, or the load would slide off its bed.
            for (var block = 0; block < 3; block++)
                stage.Box(
                    foot + Vector3.Transform(Vec((block - 1) * .30f, .98f + (block == 1 ? .50f : 0), 0), turn),
                    Vec(.48f, .50f, .7f),
                    block % 2 == 0 ? 0xF6E2BCu : 0xE6C898,
                    turn
                );
        }
        stage.Stand(8.8f, 10.6f, -.15f, [0xD0A674, 0xC89C6C], 0x9A7458);
        stage.Rail(9.2f, -.15f, 0x8A5A3C, 0xF0E0C0);
        stage.Crowd(11, 9.8f, -.15f, [0xC8553A, 0x5A7A9A, 0xF0C86A, 0x6A8A5A, 0xF2E2C2, 0x8A5A6A], 42);
        // The masons' huts, cut into the upper edge; behind the ring's ends the great organ of stone.
        for (var i = 0; i < 14; i++)
        {
            var turns = (i + .5f) / 14;
            // Leaves out i = 0, 6, 7 and 13, the places beside the two organs.
            if (i % 7 is 0 or 6)
                continue;
            stage.House(
                Around(turns, 19.5f, 1.6f),
                3.8f,
                2.9f + i % 3 * .8f + i % 2 * .8f,
                In(i, 0xE8C898, 0xD8AE80, 0xC89A78),
                In(i, 0x9A5040, 0x5A6A8A, 0x8A5A3C),
                0xFFE2A0
            );
        }
        stage.Stand(17, 26, 1.6f, [0xC89C6C, 0xBE9264], 0xB08058, deep: 4);
        foreach (var side in (float[])[0, .5f])
            for (var i = -6; i <= 6; i++)
            {
                // Thirteen pipes, 12.5 tall in the middle and 5 at the ends. The step of .0135
                // turns is about 1.48 here, just more than the 1.4 across a collar.
                var (pipe, height) = (Around(side + i * .0135f, 17.5f, 0), 12.5f - MathF.Abs(i) * 1.25f);
                // In needs an index that is not negative, hence i + 6.
                stage.Prism(pipe, .60f, height, 0x5A4260, In(i + 6, 0xE8C090, 0xD09A74, 0xF0D0A0), 9);
                stage.Prism(pipe + Vec(0, height - .5f, 0), .70f, .5f, 0x5A4260, 0xB87A5A, 9);
                // Lamps burn in the mouths, and every second pipe wears the colours of a guild.
                var mouth = pipe * .97f + Vec(0, 2.7f, 0);
                stage.Ball(mouth, Vec(.30f, .42f, .25f), 0x5A3A4A, 8);
                // Scaling by .99 draws the lamp towards the centre, so it shows in front of the
                // dark mouth.
                stage.Shining(() => stage.Ball(mouth * .99f, Vec(.17f, .26f, .2f), 0xFFD98A, 8));
                if (i % 2 == 0)
                    continue;
                // Only odd pipes come here, and (i + 7) / 2 runs from 1 to 6. The shortest of them
                // is 6.25 tall, enough for a banner that starts at 5.8.
                var (inwards, color) = (-Vector3.Normalize(pipe), In((i + 7) / 2, 0xD84A3A, 0x2F8A9A, 0xF0B03A, 0x6A4A9A));
                var across = Vector3.Cross(inwards, Vector3.UnitY) * .42f;
                var (above, below) = (pipe + inwards * .68f + Vec(0, 5.8f, 0), pipe + inwards * .74f + Vec(0, 3.6f, 0));
                // In still air the points below 4, which are the lower edge and its tip at 3.1,
                // move .12 back towards the pipe; the upper edge is fixed.
                stage.Flying(
                    i,
                    at => at.Y < 4 ? inwards * -.12f : default,
                    () => stage.Cloth(color, above - across, above + across, below + across, below - Vec(0, .5f, 0), below - across)
                );
            }
        stage.Hoist(4, 6.0f, 0x8A5A3C, 0xF0E0C0, (from, to) => stage.LampRope(from, to, [0xFFD98A, 0xFFB86A]));
        stage.Growth(6, 60, 7.9f, 9.8f, .42f, [0x9AA84A, 0xB4B85A, 0x7A8E3E], [0xFF9A4A], -.45f);
        stage.Litter(8, 60, 7.2f, .055f, 0xF6E6C4, 0xC89A6A);
        stage.Islands(9, 0xC8B45A, 0xB98A66, [0xE08A3A, 0xC8643A]);
    }
}
