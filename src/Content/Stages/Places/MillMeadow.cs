/*
 * Builds a round meadow with a fence, and a belt of farms beyond it. Build works outwards on the
 * StageBuilder: grass discs and rock, mills with trees between them, the fence, then stalls,
 * houses and kites, and last crowd, plants and islands. Radii keep the belts apart, with the fence
 * at 9.2, so moving one belt means checking its neighbours.
 */
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages.Places;

/// <summary>Mown grass in rings, three mills, apple trees and hay.</summary>
internal static class MillMeadow
{
    public static void Build(StageBuilder stage)
    {
        // Each wider disc lies .004 lower, so the smaller ones show on top as rings; at one height
        // their faces would coincide. The radii run from 1.5 to 13.5.
        for (var i = 0; i < 6; i++)
            stage.Prism(Vec(0, -.5f - i * .004f, 0), 1.5f + i * 2.4f, .5f, i % 2 == 0 ? 0xA8DC62u : 0x93CC52, 0x7AB04A, 32);
        stage.Rock(13, 0xA88A78, 0x7E668A);
        for (var i = 0; i < 3; i++)
            stage.Mill(Around(i / 3f + .04f, 11.5f, -.05f), 1.6f, i * .07f);
        for (var i = 0; i < 9; i++)
        {
            // The places 0, 3 and 6 are left free because the three mills stand there, .02 of a
            // turn further on.
            if (i % 3 == 0)
                continue;
            var (turns, size) = (i / 9f + .02f, 1.5f + .2f * (i % 2));
            stage.Tree(Around(turns, 10.2f, -.05f), size, 0x4FB45A, fruit: 0xE8483E);
        }
        for (var i = 0; i < 5; i++)
            stage.Prism(Around(i / 5f + .15f, 8.65f, -.05f), .62f, .9f, 0xF6DC7A, 0xE0B84A, 9);
        for (var i = 0; i < 26; i++)
        {
            var post = Around(i / 26f, 9.2f, -.05f);
            stage.Box(post + Vec(0, .45f, 0), Vec(.14f, .95f, .14f), 0xFFF6E4);
            // True for i = 8 and 21, half a turn apart. The post is already set, so only the rails
            // to the next one are left out.
            if (i % 13 == 8)
                continue; // the way out
            // Rails are centred midway between two posts and turned by the half step. The posts
            // are about 2.22 apart, so a length of 2.3 reaches into both.
            foreach (var level in (float[])[.36f, .68f])
                stage.Box(
                    (post + Around((i + 1) / 26f, 9.2f, -.05f)) / 2 + Vec(0, level, 0),
                    Vec(2.3f, .10f, .07f),
                    0xF6EAD4,
                    Euler(0, (i + .5f) * 360 / 26, 0)
                );
        }
        // Farms beyond the fence, with what they brought to sell.
        stage.Stand(13, 24, -.35f, [0x86C24E, 0x7AB848, 0x92CC58], 0x7AB04A);
        for (var i = 0; i < 12; i++)
        {
            var turns = (i + .5f) / 12;
            // Picks i = 1, 5 and 9, for which i / 4 is 0, 1 and 2, so each stall gets its own pair
            // of colours.
            if (i % 4 == 1)
            {
                stage.Stall(
                    Around(turns, 12.0f, -.05f),
                    In(i / 4, 0xE8685A, 0x5A9AD0, 0xF0B84A),
                    In(i / 4, 0xD8342E, 0xF0A83C, 0xE86A8A),
                    i * 7 + 1
                );
                continue;
            }
            stage.House(
                Around(turns, 18.5f + i % 3 * 1.6f, -.35f),
                4.2f,
                2.6f + i % 2 * 1.2f,
                In(i, 0xF2E2C2, 0xD8694E, 0xE8CE9E),
                In(i, 0x9A4A3C, 0x6A5A4A, 0xC87A3C)
            );
            stage.Tree(Around(turns + .035f, 16.5f, -.35f), 3.0f, i % 2 == 0 ? 0x3F9A50u : 0x5FB04A);
        }
        for (var i = 0; i < 5; i++)
            stage.Kite(Around(i / 5f + .08f, 17, 9 + i % 3 * 1.6f), 1.1f, In(i, 0xFF7F6A, 0xFFC83D, 0x5A9AD0), 0xFFF6E4);
        stage.Crowd(5, 9.7f, -.02f, [0xFFF0C8, 0xE8685A, 0x5A9AD0, 0xF0B84A, 0x7A5AA0, 0x3F8A5A], 38);
        stage.Growth(4, 150, 3.4f, 9, .13f, [0x6FB83E, 0x86CC4A, 0x5FA83A], [0xFFFFFF, 0xFFD23E, 0xFF7F8C]);
        stage.Growth(9, 60, 9.4f, 12.6f, .42f, [0x6FB83E, 0x86CC4A, 0xB4DC6A], [0xFF7F8C, 0xB48AF0]);
        stage.Islands(7, 0x8FD66A, 0xA890A0, [0x4FB45A, 0xFF9A66]);
    }
}
