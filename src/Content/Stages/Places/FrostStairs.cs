/*
 * Draws an icy archive around the middle of the given stage: the floor, a stair on one side,
 * shelves of letters, spires, snow with a crowd, and two clock towers among houses. Build runs
 * once from top to bottom and keeps no state; later steps rely on the radii and heights of earlier
 * ones. Around takes turns, with 0 and .5 on the z axis, while Euler takes degrees, so i / 12 of a
 * turn goes with i * 30.
 */
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages.Places;

/// <summary>Blue slate in steps and frozen shelves full of letters.</summary>
internal static class FrostStairs
{
    public static void Build(StageBuilder stage)
    {
        stage.FloatingRing(7.6f, [0xA8BEE0, 0x9CB2D8, 0xB4CAE8], 0xF4F8FF, 0x7E90C0, 0x6A74B0);
        // Six steps outward, each 1.1 further and .45 higher. The blocks are 1.2 deep and .6 high,
        // so the steps overlap and no gap shows between them.
        for (var s = 0; s < 6; s++)
        for (var i = 0; i < 3; i++)
            stage.Box(
                Around(.5f, 11.5f + s * 1.1f, -.3f + s * .45f) + Vec((i - 1) * 3.4f, 0, 0),
                Vec(3.3f, .6f, 1.2f),
                s % 2 == 0 ? 0xB4CAE8u : 0xE6F0FC
            );
        for (var i = 0; i < 12; i++)
        {
            // Only 3 and 9 pass both tests, so there are two shelves, at a quarter and three
            // quarters of a turn. The stair and the towers keep their directions free.
            if (i % 6 is 5 or 0 or 1 || i % 2 == 0)
                continue;
            var (turns, turn) = (i / 12f, Euler(0, i * 30, 0));
            var foot = Around(turns, 12.4f, 0);
            stage.Box(foot + Vec(0, 2, 0), Vec(3.4f, 4.6f, .5f), 0x7E96CC, turn);
            for (var shelf = 0; shelf < 4; shelf++)
            for (var letter = 0; letter < 4; letter++)
            {
                // Counted in the shelf's own axes, so it is turned before foot is added. Negative
                // z points to the middle of the stage: the board ends at -.25 and a letter reaches
                // -.41, so it stands out by .16.
                var place = Vec((letter - 1.5f) * .74f, .5f + shelf * 1.02f, -.24f);
                stage.Box(
                    foot + Vector3.Transform(place, turn),
                    Vec(.50f, .62f + .1f * ((i + letter + shelf) % 3), .34f),
                    (i + letter * 3 + shelf) % 5 == 0 ? 0xFFB8C8u : 0xFBFDFF,
                    turn
                );
            }
            stage.Box(foot + Vec(0, 4.4f, 0), Vec(3.8f, .34f, .9f), 0xFFFFFF, turn);
        }
        for (var i = 0; i < 16; i++)
        {
            // Spires of ice between the shelves and beyond them.
            var foot = Around(i / 16f + .03f, i % 2 == 0 ? 12.8f : 16, -1);
            stage.Prism(
                foot,
                .04f,
                5 + i * 7 % 5 * 1.4f,
                0xFFFFFF,
                i % 3 == 0 ? 0xC4E4F6u : 0xDCE8FA,
                5,
                24 + i % 3 * 6,
                turn: i,
                bevel: .01f
            );
        }
        stage.Hoist(4, 6.0f, 0x7E96CC, 0xF4F8FF, (from, to) => stage.LampRope(from, to, [0xFFE9F0, 0xFFC8D8, 0xD8F0FF]));
        stage.Stand(8.6f, 10.3f, -.2f, [0xD8E4F6, 0xCCDAF0], 0x8A9CD0);
        stage.Stand(10.3f, 26, -.05f, [0xF4F8FF, 0xEAF0FC], 0xB4C4E8);
        // No filter is needed here: the stand ends at 10.3, and the stair begins only beyond it.
        stage.Crowd(17, 9.4f, -.2f, [0x5A6AB0, 0xC8587A, 0x4A9AA8, 0x8A6AC0, 0xF0D8C0, 0x3F5A8A], 40);
        // The clock of the archive, with its hands frozen, and the roofs around it.
        foreach (var side in (float[])[0, .5f])
        {
            var foot = Around(side, 21, 0);
            // Foot has height 0, so this points level toward the middle. Both towers lie on the z
            // axis, which is why windows and dial can use x as their width without being turned.
            var inwards = -Vector3.Normalize(foot);
            stage.Box(foot + Vec(0, 7, 0), Vec(5.2f, 15, 4), 0x6F86C4);
            // The reading rooms are open at night.
            stage.Opening(foot + inwards * 2.26f + Vec(0, .8f, 0), 1.3f, 1.6f, 0xE6F0FC, 0xFFC88A);
            foreach (var x in (float[])[-1.7f, 0, 1.7f])
                stage.Opening(foot + inwards * 2.03f + Vec(x, 2.9f, 0), .8f, 1.7f, 0xE6F0FC, x == 0 ? 0xFFE2A8u : 0xFFD08Au);
            foreach (var level in (float[])[1.2f, 4.6f, 12.4f])
                stage.Box(foot + Vec(0, level, 0), Vec(5.7f, .5f, 4.5f), 0xE6F0FC);
            stage.Prism(foot + Vec(0, 14.5f, 0), .1f, 5, 0xFFFFFF, 0x4F66AC, 4, 38, turn: Pi / 4, bevel: .01f);
            // A place on the dial: angle 0 points up from the centre at 8.6. Each layer passes a
            // greater before, from .02 for the rim to .1 for the hands, so that none hides in
            // another.
            Vector3 At(float angle, float radius, float before) =>
                foot + Vec(MathF.Sin(angle) * radius, 8.6f + MathF.Cos(angle) * radius, 0) + inwards * (2.02f + before);
            void Dial(float radius, float before, uint color) =>
                stage.Cloth(color, [.. Enumerable.Range(0, 20).Select(i => At(i * Turn / 20, radius, before))]);
            Dial(2.1f, .02f, 0x3F5296);
            stage.Shining(() => Dial(1.8f, .05f, 0xFFF0D8));
            for (var hour = 0; hour < 12; hour++)
                stage.Cloth(
                    0x3F5296,
                    At(hour * Turn / 12 - .04f, 1.65f, .08f),
                    At(hour * Turn / 12 + .04f, 1.65f, .08f),
                    At(hour * Turn / 12, 1.35f, .08f)
                );
            // A hand is a triangle: two corners a quarter turn to either side at .10 give a foot
            // .20 wide, and the third is the tip. The angles are fixed radians.
            foreach (var (angle, length) in ((float, float)[])[(.9f, 1.0f), (5.5f, 1.45f)])
                stage.Cloth(0xC8587A, At(angle + Pi / 2, .10f, .1f), At(angle - Pi / 2, .10f, .1f), At(angle, length, .1f));
        }
        // Skips 0 and 7, the two directions in which the towers stand.
        for (var i = 0; i < 14; i++)
            if (i % 7 != 0)
                stage.House(
                    Around(i / 14f, 19.5f, -.05f),
                    4.2f,
                    3.4f + i * 5 % 4 * 1.1f,
                    In(i, 0x9AAEDC, 0xB8A8D8, 0x8AB4D0),
                    In(i, 0xF4F8FF, 0xE6EEFC),
                    0xFFE2A8
                );
        for (var i = 0; i < 10; i++)
            stage.Ball(Around(i / 10f + .05f, 7.9f, -.15f), Vec(1.3f, .34f + .12f * (i % 3), .9f), 0xFBFDFF, 9);
        stage.Litter(7, 34, 7, .15f, 0xFFFFFF, 0xFFE2EA);
        stage.Islands(13, 0xF4F8FF, 0x8A9CD0, [0xCFE4F8, 0xA8D4E8]);
    }
}
