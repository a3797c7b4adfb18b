/*
 * Builds a round pier over dark water and its surroundings. Build is a single pass of calls on the
 * given StageBuilder: planks and water first, then lamps, kites and crowd, then houses on legs,
 * two lantern towers and far islands. Its loops vary size, place and colour by remainders of the
 * counter, so the layout is the same on each build. Heights must agree by hand: the planks end at
 * 0, the water at -3.0.
 */
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages.Places;

/// <summary>Wet planks above black water, hanging lamps, moored kites.</summary>
internal static class LanternPier
{
    public static void Build(StageBuilder stage)
    {
        for (var i = -9; i <= 9; i++)
        {
            // Half the chord of a circle of radius 9.2 at this plank's z; .81 is the .9 spacing
            // squared. The middle plank is 18.4 long, the outermost about 8.7.
            var half = MathF.Sqrt(MathF.Max(0, 9.2f * 9.2f - i * i * .81f));
            stage.Box(
                Vec(0, -.1f, i * .9f),
                Vec(half * 2, .2f, .86f),
                    // Lanterns all around light it, warm as they are: dark and violet clothes would be lost on planks like the night.
                    i % 3
                    == 0
                        ? 0xC09A90u
                    : i % 2 == 0 ? 0xB48E86u
                    : 0xA8827Cu
            );
        }
        // Piles start at -5 and are 5.4 tall, so their heads are at .4, where the lamps set below
        // have their feet.
        for (var i = 0; i < 14; i++)
            stage.Prism(Around(i / 14f, 8.6f, -5), .24f, 5.4f, 0x54407E, 0x463670, 7);
        stage.Prism(Vec(0, -3.4f, 0), 70, .4f, 0x2A2266, 0x2A2266, 24);
        uint[] lights = [0xFFD98A, 0xFF9A6A, 0xFFE9B0, 0xFF86B0];
        for (var i = 0; i < 14; i++)
            stage.Lamp(Around(i / 14f, 8.6f, .4f), 1.8f + i % 2 * .7f, lights[i % 4]);
        // Lights on poles in the water: between them boats find their way.
        for (var i = 0; i < 24; i++)
        {
            // Remainders are taken on whole numbers before the float factor: i = 3 stands 20 + 5 =
            // 25 away and is 4.2 + 6 * .7 = 8.4 tall.
            var (foot, height) = (Around(i / 24f, 20 + i * 7 % 16, -3.2f), 4.2f + i * 5 % 9 * .7f);
            stage.Prism(foot, .08f, height, 0x54407E, 0x463670, 5);
            // The lambda reads i, which the whole loop shares, so the colour belongs to this pole
            // only if it runs before the next pass; foot and height are new in each pass.
            stage.Shining(() => stage.Ball(foot + Vec(0, height, 0), Vec(.34f, .42f, .34f), lights[i * 3 % 4], 6));
        }
        for (var i = 0; i < 8; i++)
            stage.Kite(Around(i / 8f + .08f, 15, 6 + i % 3), 1.2f, In(i, 0x8A6AE0, 0x3F9AB0, 0xC05A9A), 0xF0D8A8);
        stage.Crowd(13, 10.6f, -.1f, [0x8A6AD0, 0xC0588A, 0x4A8AB0, 0xE0A860, 0x5A5AA8, 0xD8C8F0], 42);
        stage.Stand(9.3f, 12.2f, -.1f, [0x6E589C, 0x665092], 0x463670);
        stage.Hoist(7, 5.6f, 0x54407E, 0x7A64A8, (from, to) => stage.LampRope(from, to, lights, 1.0f, 7));
        for (var i = 0; i < 18; i++)
        {
            var (turns, far) = (i / 18f + .02f, 18.5f + i * 5 % 3 * 1.2f);
            foreach (var leg in (float[])[-1, 1])
                stage.Prism(Around(turns + leg * .010f, far, -3), .22f, 3.2f, 0x54407E, 0x463670, 6);
            stage.House(
                Around(turns, far, 0),
                3.2f + i % 2 * .8f,
                3.0f + i * 5 % 4 * 1.2f,
                In(i, 0x6A5AA8, 0x9A5E80, 0x3F7C98),
                In(i, 0x3F2F7A, 0x8A3F7A, 0x2F5A8A),
                0xFFD98A
            );
        }
        // The tower of lanterns.
        foreach (var side in (float[])[.045f, .545f])
        {
            stage.Prism(Around(side, 25, -3.2f), 2.6f, 3.2f, 0x6E589C, 0x463670, 8, 1.2f);
            for (var floor = 0; floor < 6; floor++)
            {
                // A storey is 1.7 of light and .6 of roof, which makes the 2.3 step. The width
                // shrinks from 2.3 to .95 on the sixth, so more floors need a smaller shrink.
                var (foot, wide) = (Around(side, 25, floor * 2.3f), 2.3f - floor * .27f);
                stage.Shining(() => stage.Prism(foot, wide, 1.7f, 0xFFD98A, In(floor, 0xFFB86A, 0xFF9A7A, 0xFFD98A), 8));
                for (var bar = 0; bar < 8; bar++)
                    stage.Prism(foot + Around(bar / 8f, wide, 0), .10f, 1.75f, 0x4A3A7A, 0x4A3A7A, 5, bevel: .01f);
                stage.Prism(foot + Vec(0, 1.7f, 0), wide * .62f, .6f, 0x8A3F7A, 0x6A3A80, 8, 2.1f);
            }
        }
        for (var i = 0; i < 5; i++)
            stage.Goods(Around((i * 3 + .5f) / 14, 8.65f, 0), i + 1, 0x8A6AA0);
        stage.Islands(11, 0x3F6A86, 0x4A3C86, [0x5A7AA0, 0x6A5AA8]);
    }
}
