/*
 * Draws the festival ground around the middle of the given stage: floor and spiral first, then
 * poles, lights, gates, tents, benches with their crowd, and the town. Build keeps no state, and
 * what links its steps are shared radii and heights, so a bench and the people on it must be moved
 * together. Places come mostly from Around, which takes turns, a radius and a height. Turns 0 and
 * .5 lie on the z axis, where the two gates stand, and several loops leave those directions free.
 */
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages.Places;

/// <summary>Lilac tiles with the painted spiral; flagpoles, paper kites, full benches. In the evening whatever can shine does.</summary>
internal static class FestivalRing
{
    public static void Build(StageBuilder stage)
    {
        stage.FloatingRing(7.6f, [0xB0A4FA, 0xC0B6FF, 0xC0B6FF, 0xB8ACFF, 0xC0B6FF], 0xFFF4FF, 0x8B78C8, 0x6F5BB0);
        stage.Spiral(0xB9E02C);
        for (var i = 0; i < 6; i++)
            stage.Flagpole(Around((i + .5f) / 6 + .03f, 8.2f, -.05f), i % 2 == 0 ? 0xFF7F9Cu : 0x6FF0F0, 4.3f);
        stage.Hoist(
            6,
            6.8f,
            0xFFFFFF,
            0xE0486E,
            (from, to) =>
            {
                stage.Bunting(from, to, [0xFF7F9C, 0xFFE08A, 0x6FF0F0, 0xFFA878, 0xFFFFFF], .9f, 10);
                // The lamps hang .8 below the bunting along the same line, so both ropes follow
                // wherever Hoist puts the ends.
                stage.LampRope(from - Vec(0, .8f, 0), to - Vec(0, .8f, 0), [0xFFDC94, 0xFFB070, 0xFF9C90], .9f, 6, 1.35f);
            }
        );
        for (var i = 0; i < 10; i++)
            stage.Lamp(Around((i + .5f) / 10, 8.75f, -.05f), 1.7f, i % 2 == 0 ? 0xFFDC94u : 0xFFB880);
        // Paper lanterns that the wind carries.
        for (var i = 0; i < 32; i++)
        {
            // The remainders scatter the lanterns without chance: i = 3 gives 21 % 11 = 10 and 15
            // % 13 = 2, so radius 43 and height 8.3. Place and size belong to one round of the
            // loop; the drawing function uses them and not i, which all rounds share.
            var (place, size) = (Around(i * .382f, 17 + i * 7 % 11 * 2.6f, 6 + i * 5 % 13 * 1.15f), .24f + i % 3 * .07f);
            stage.Flying(
                i * 1.7f,
                _ => Vec(0, -place.Y, 0),
                () => stage.Shining(() => stage.Prism(place, size, size * 2.1f, 0xFFE6B0, 0xFFB468, 5, .72f))
            );
        }
        // Two gates of honour, and tents behind the benches.
        foreach (var side in (float[])[-1, 1])
        {
            foreach (var x in (float[])[-2.6f, 2.6f])
                stage.Prism(Vec(x, -.3f, side * 13), .42f, 6.5f, 0xFFFFFF, x * side < 0 ? 0xFF6F8Cu : 0x8A6AE0, 10);
            for (var i = 0; i < 10; i++)
            {
                // Ten stones of 18 degrees each form half an ellipse over the pillars, from 9 to
                // 171 degrees. Every second stone is .05 thicker, so the faces of overlapping
                // neighbours do not lie in one plane.
                var (sin, cos) = MathF.SinCos((i + .5f) / 10 * Pi);
                void Stone(uint color) =>
                    stage.Box(
                        Vec(cos * 2.6f, 6.1f + sin * 1.7f, side * 13),
                        Vec(.95f, .70f + i % 2 * .05f, .70f + i % 2 * .05f),
                        color,
                        Euler(0, 0, (i + .5f) * 18 - 90)
                    );
                if (i % 2 == 0)
                    stage.Shining(() => Stone(0xFFC46A));
                else
                    Stone(0xFFE8F4);
            }
            stage.Shining(() => stage.Ball(Vec(0, 8.5f, side * 13), new Vector3(.5f), 0xFFDC94));
        }
        for (var i = 0; i < 10; i++)
        {
            // Leaves out 0 and 5, which are turns 0 and .5, where the gates stand. Eight tents
            // remain.
            if (i % 5 == 0)
                continue;
            var tent = Around(i / 10f, 15.5f, -.3f);
            var color = In(i, 0xFF6F8C, 0x35C4CC, 0xFFB84A, 0x8A6AE0);
            for (var fold = 0; fold < 10; fold++)
            {
                // Two neighbouring corners of the eaves at height 2.2. The last fold ends at a
                // full turn, where the first began. The roof joins them to the tip at 4.1; for the
                // walls, with binds before +, so the corner drops to 0 before tent is added.
                var (a, b) = (Around(fold / 10f, 1.9f, 2.2f), Around((fold + 1) / 10f, 1.9f, 2.2f));
                var cloth = fold % 2 == 0 ? color : 0xFFF8FFu;
                stage.Face(cloth, tent + a, tent + b, tent + Vec(0, 4.1f, 0));
                // A lamp inside shines through the walls.
                stage.Shining(() =>
                    stage.Face(MixHex(cloth, 0xF09A50, .62f), tent + a with { Y = 0 }, tent + b with { Y = 0 }, tent + b, tent + a)
                );
            }
            stage.Ball(tent + Vec(0, 4.2f, 0), new Vector3(.18f), 0xFFC83D, 6);
        }
        stage.Litter(5, 90, 7.2f, .060f, 0xFF6F8C, 0xFFC83D, 0x35DCD2, 0xFFFFFF);
        for (var i = 0; i < 10; i++)
        {
            stage.Kite(
                Around(i / 10f + .03f, 12 + i % 3 * 3, 5.5f + i % 4 * 1.4f),
                .9f + i % 3 * .3f,
                In(i, 0xFF6F8C, 0xFFC83D, 0x35DCD2, 0x8A6AE0),
                In(i, 0xFFF0FF, 0xE0486E, 0xCBF52F)
            );
        }
        // Full benches, the second row above the first.
        stage.Stand(8.7f, 10.6f, -.05f, [0x8A78C8, 0x8270C0], 0x5A489A);
        // Begins at the radius where the first row ends, .60 higher. The second Crowd uses the
        // same height of .55.
        stage.Stand(10.6f, 12.4f, .55f, [0x9A88D4, 0x9280CC], 0xE0486E);
        stage.Rail(9.1f, -.05f, 0xFFFFFF, 0xFFC83D);
        uint[] clothes = [0xFF6F8C, 0xF0A82E, 0x2FB0B8, 0x8A5AD0, 0xF6ECFF, 0x5A7AE0];
        stage.Crowd(7, 9.7f, -.05f, clothes, 44, IsOutsideGates);
        stage.Crowd(8, 11.1f, .55f, clothes, 36, IsOutsideGates);
        // Distance to the nearest half turn, doubled: .51 gives .02 and stays empty, .53 gives .06
        // and may be filled. This keeps both gates open.
        static bool IsOutsideGates(float turns) => MathF.Abs(turns * 2 - MathF.Round(turns * 2)) > .04f;
        // The festival town behind its tents.
        for (var i = 0; i < 16; i++)
            stage.House(
                Around((i + .5f) / 16, 22.5f + i % 2 * 1.5f, -.3f),
                4.6f + i % 3 * .5f,
                4.2f + i * 5 % 4 * 1.2f,
                In(i, 0xC8B4EC, 0xE8A8C0, 0xA8BCEC, 0xF0CFA8),
                In(i, 0x6A4AAE, 0xC0486E, 0x3F6FB8),
                0xFFE08A
            );
        // The ground outside the benches, at -.3 like the feet of the tents and houses.
        stage.Stand(12.4f, 27, -.3f, [0x9A88CC, 0x8E7CC2], 0x6F5BB0);
        stage.Islands(5, 0x6FD08A, 0x9A86D6, [0xFF9A66, 0x38B27E, 0x38B27E]);
    }
}
