/*
 * Builds a sunken mill in two layers. Build first calls MillBelowTheClouds, which makes the floor,
 * leaning posts, tower with sails, broken wall with gears and the village; then it adds lamps,
 * crowd and ropes on masts. The second method is public and needs only a StageBuilder and a window
 * colour, so the scenery can also stand without those additions. The tower is at half a turn and
 * the wall at 0, and the village keeps both directions free.
 */
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages.Places;

/// <summary>The mill with its houses and lights.</summary>
internal static class SunkenMill
{
    public static void Build(StageBuilder stage)
    {
        const uint Lit = 0xFFE9A8;
        MillBelowTheClouds(stage, Lit);
        for (var i = 0; i < 5; i++)
            stage.Lamp(Around(i / 5f + .1f, 8.3f, 0), 1.3f, Lit);
        // The crowd stands on the ring of boards that MillBelowTheClouds lays from 9.2 to 11.6 at
        // -.2; radius and height must follow it.
        stage.Crowd(23, 10.9f, -.2f, [0xE6D8A0, 0x4A8A7A, 0xC8785A, 0x5A6A9A, 0x8AB07A, 0xD8E6D0], 36);
        stage.Hoist(4, 5.8f, 0x5A7A66, 0xC8A45A, (from, to) => stage.LampRope(from, to, [Lit, 0xC8FFD8]));
    }

    /// <summary>Tilted boards, drifts of flour and the huge sails that stand still.</summary>
    public static void MillBelowTheClouds(StageBuilder stage, uint window)
    {
        for (var i = -9; i <= 9; i++)
        {
            // Half the chord of a circle of radius 9 at this board's x; .81 is the .9 spacing
            // squared. The outermost boards are about 7.8 long.
            var half = MathF.Sqrt(MathF.Max(0, 9 * 9 - i * i * .81f));
            stage.Box(
                Vec(i * .9f, -.1f, 0),
                Vec(.86f, .2f, half * 2),
                i % 3 == 0 ? 0x7A9A84u
                    : i % 2 == 0 ? 0x6E8E7Au
                    : 0x668672u
            );
        }
        stage.Rock(8.6f, 0x4F7A70, 0x2F5A5A);
        for (var i = 0; i < 9; i++)
            stage.Ball(Around(i / 9f + .05f, 9.7f, -.1f), Vec(1.5f, .5f + .2f * (i % 3), 1.2f), 0xF2F6E8, 8);
        // The tilts come from remainders: -8, 0 or 8 degrees about one axis and -7 or 7 about
        // another, so no post is quite upright.
        for (var i = 0; i < 10; i++)
            stage.Box(
                Around(i / 10f, 10, 1.6f),
                Vec(.6f, 6 + i % 3 * 2, .6f),
                0x5A7A66,
                Euler(8 * (i % 3 - 1), i * 36, 7 * (i % 2 * 2 - 1))
            );
        var hub = Vec(0, 6.5f, -15);
        // The tower that they belong to.
        var tower = Vec(0, -1.2f, -19.4f);
        stage.Prism(tower, 3.3f, 9.4f, 0x84A08A, 0x7A9A8A, 10, 1.3f);
        // The cap starts .2 below the tower's top, which leaves no gap, and its foot is 13 times
        // as wide as its tip: 3.9 against .3.
        stage.Prism(tower + Vec(0, 9.2f, 0), .3f, 3.4f, 0x3A5A54, 0x3A5A54, 10, 13);
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f])
            stage.Box(Vec(x, 3, -15.75f), Vec(.8f, 1.1f, .3f), window);
        stage.Ball(hub, new Vector3(1.3f), 0xC8A45A);
        for (var i = 0; i < 4; i++)
        {
            // Beam and slats use this one turn for both their offset from the hub and their own
            // attitude; with different turns a sail would come apart.
            var turn = Euler(0, 0, i * 90 + 22);
            // The beam's middle is 6 from the hub and its length 12, so it begins at the hub.
            stage.Box(hub + Vector3.Transform(Vec(0, 6, 0), turn), Vec(.5f, 12, .4f), 0x6A5A4A, turn);
            // Slats are 1.15 tall at steps of 1.4, which leaves slits of .25. Their inner edge,
            // 1.6 - 1.35 = .25, touches the side of the beam.
            for (var slat = 0; slat < 7; slat++)
                stage.Box(
                    hub + Vector3.Transform(Vec(1.6f, 2.4f + slat * 1.4f, -.1f), turn),
                    Vec(2.7f, 1.15f, .12f),
                    slat == 4 && i == 1 ? 0x8AAE9Au : 0xD6E6D0,
                    turn
                );
        }
        // The great gears on the other side, forgotten sacks, and plants of damp places. They hang on what is left of the mill's wall.
        for (var i = -8; i <= 6; i++)
        {
            // Height falls by .35 a step from i = -1, and the remainder of the square (0, 1 or 4)
            // makes the edge ragged: i = -8 gives 9.4 - 2.45 + 1.8 = 8.75.
            var height = 9.4f - Math.Abs(i + 1) * .35f + i * i % 5 * .45f;
            // The middle is at half the height less 1.2, so boards of any height have their feet
            // at -1.2.
            stage.Box(Vec(i * 1.2f, height / 2 - 1.2f, 14.2f), Vec(1.14f, height, .4f), i % 2 == 0 ? 0x9CC4AEu : 0x92B8A4u);
        }
        foreach (var (x, y, radius) in ((float, float, float)[])[(-4.5f, 4.6f, 4.2f), (3.4f, 6.8f, 2.9f)])
        {
            // The count grows with the radius to keep the teeth about equally spaced; for 2.9 the
            // cast cuts 14.5 down to 14.
            var teeth = (int)(radius * 5);
            for (var i = 0; i < teeth; i++)
            {
                // Sine goes to x and cosine to y, so teeth run clockwise from the top. That is why
                // the turn of each box, in degrees, is negative.
                var (sin, cos) = MathF.SinCos(i * Turn / teeth);
                stage.Box(
                    Vec(x + sin * radius, y + cos * radius, 13),
                    Vec(.62f, 1.1f, .9f),
                    i % 2 == 0 ? 0x8A7A5Au : 0x9A8A66,
                    Euler(0, 0, -i * 360f / teeth)
                );
                // The rim that holds them.
                stage.Box(
                    Vec(x + sin * (radius - .4f), y + cos * (radius - .4f), 13),
                    Vec(1.36f, .42f, .5f + i % 2 * .04f),
                    0x7A6A50,
                    Euler(0, 0, -i * 360f / teeth)
                );
            }
            // Each box spans the whole diameter, so three of them at 60 degrees make six arms.
            for (var spoke = 0; spoke < 3; spoke++)
                stage.Box(Vec(x, y, 13), Vec(.42f, radius * 2, .4f), 0x7A6A50, Euler(0, 0, spoke * 60));
            stage.Ball(Vec(x, y, 12.7f), new Vector3(.7f), 0xC8A45A);
            // Its axle, in the wall.
            stage.Box(Vec(x, y, 13.6f), Vec(.6f, .6f, 1.2f), 0x5A4A3A);
        }
        for (var i = 0; i < 12; i++)
            stage.Ball(Around(i / 12f + .02f, 8.4f + i % 2 * .4f, .26f), Vec(.36f, .44f, .32f), i % 3 == 0 ? 0xD8C8A0u : 0xE6DAB8, 8);
        stage.Growth(3, 70, 8.1f, 9, .36f, [0x4F9A6A, 0x6AB47E, 0x3F8464], [0xD8FFD0, 0x8AF0C8]);
        stage.Stand(9.2f, 11.6f, -.2f, [0x5A7A6A, 0x527262], 0x35584E);
        // What is left of the millers' village leans a little.
        for (var i = 0; i < 14; i++)
            if (i % 7 is not (0 or 6))
                stage.House(
                    Around(i / 14f, 18 + i % 3 * 1.5f, -1.2f),
                    4.2f,
                    3.2f + i * 5 % 4 * 1.1f,
                    In(i, 0x6A9484, 0x84A08A, 0x5A8488),
                    In(i, 0x3A5A54, 0x7A5A48, 0x2F5A66),
                    window
                );
        // Carries the houses above, whose feet are at -1.2 too. Their loop skips i = 0, 6, 7 and
        // 13, towards the gear wall and the tower.
        stage.Stand(13.8f, 25, -1.2f, [0x4F8468, 0x467A60], 0x2F5A5A);
        stage.Litter(6, 70, 7.4f, .09f, 0xF2F6E8, 0xDCE8D0);
    }
}
