/*
 * Builds a harbour: a floating ring of stones, wooden stands around it, boats, and a town across
 * the water. Build calls the StageBuilder and the Scenery helpers from the centre outwards, then
 * adds ropes, goods, crowds and litter. The directions .25 and .75 of a turn tie the far parts
 * together: boats gather there, the town leaves its gaps there and the lighthouses stand in them.
 */
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages.Places;

/// <summary>Six-sided stones above teal water; coral and amber trees, boats on their ropes.</summary>
internal static class OldQuay
{
    public static void Build(StageBuilder stage)
    {
        stage.FloatingRing(7.6f, [0xDDBB9C, 0xD0AB8E, 0xE6C8AA], 0xF2DEC2, 0xA89888, 0x7E7088);
        stage.Prism(Vec(0, -3.0f, 0), 60, .4f, 0x4FC4C0, 0x3FA8AC, 24);
        for (var i = 0; i < 8; i++)
        {
            stage.Tree(Around(i / 8f + .06f, 13.6f, -.35f), 2.1f + i % 2 * .5f, i % 2 == 0 ? 0xFF7F6Au : 0xFFB84A);
            // An islet from -3 to -.3, through the water's surface at -2.6; the tree's foot at
            // -.35 is sunk a little into it.
            stage.Prism(Around(i / 8f + .06f, 13.6f, -3), 1.4f, 2.7f, 0x8FD06A, 0xA89888, 9, 1.2f, .1f);
        }
        stage.Stand(8.0f, 10.7f, -.12f, [0xC89A6C, 0xBE9064, 0xD2A678], 0x8A6450);
        stage.Stand(10.7f, 13.1f, .1f, [0xD2A678, 0xC89A6C, 0xBE9064], 0x9A7254);
        stage.Rail(9.3f, -.12f, 0xF6EAD4, 0xE8584A);
        for (var i = 0; i < 6; i++)
            stage.Stall(
                Around(i / 6f + .055f, 12.0f, .1f),
                In(i, 0xE8584A, 0x2F9CB0, 0xF0A83C),
                In(i, 0xF08A3C, 0xE8584A, 0x7FC84A),
                i * 11 + 2
            );
        for (var i = 0; i < 6; i++)
        {
            // Three boats to a side, .05 of a turn apart: i = 5 lies at .80 of a turn and 19.5
            // away.
            var boat = Around((i < 3 ? .25f : .75f) + (i % 3 - 1) * .05f, 16.5f + i % 2 * 3, -2.75f);
            stage.Prism(boat, 1.1f, .7f, 0xB87A50, i % 2 == 0 ? 0xE8584Au : 0x3F7FC8, 6, .6f, turn: i);
            stage.Prism(boat, .07f, 3.6f, 0x8A6450, 0x8A6450, 5);
            // The second argument gives the shift of a sail's point when there is no wind. Only
            // the corner 1.5 out from the mast passes the test and falls back; the two on the mast
            // stay.
            stage.Flying(
                i,
                at => at.X > boat.X + 1 ? Vec(-1.1f, 0, -.2f) : default,
                () => stage.Cloth(0xFFF8EA, boat + Vec(0, 3.5f, 0), boat + Vec(0, 1, 0), boat + Vec(1.5f, 1, .3f))
            );
        }
        for (var i = 0; i < 6; i++)
            stage.Prism(Around((i + .5f) / 6, 8.3f, -.12f), .22f, .72f, 0x8A6450, 0x6E4E44, 8);
        // The town stands on its own quay across the water. Two gaps lead out to sea, each with its light.
        for (var i = 0; i < 18; i++)
        {
            // Leaves out i = 4, 5, 13 and 14, which lie evenly about .25 and .75 of a turn.
            if (i % 9 is 4 or 5)
                continue;
            var (turns, row) = (i / 18f, 20 + i * 5 % 3 * .9f);
            // The quay rises from -2.8 by 2.2 to -.6, which is the foot of the house; change them
            // together.
            stage.Prism(Around(turns, row, -2.8f), 4.1f, 2.2f, 0xE6D4BE, 0xA8988E, 8, 1.05f);
            stage.House(
                Around(turns, row, -.6f),
                3.4f + i * 7 % 3 * .6f,
                3.4f + i * 5 % 4 * 1.1f,
                In(i * 3, 0xF4DEC0, 0xF2BE92, 0xE8A898, 0xF2D58A, 0xA8CCD0),
                In(i, 0xC8503E, 0x35689C, 0xD4763C)
            );
        }
        foreach (var side in (float[])[.25f, .75f])
            stage.Lighthouse(Around(side, 23, -2.6f), 13);
        stage.Hoist(4, 5.4f, 0xFFF8EA, 0x8A6450, (from, to) => stage.Bunting(from, to, [0xFF6F5C, 0xFFC83D, 0x35BFC8, 0xFFFFFF]));
        for (var i = 0; i < 4; i++)
            stage.Goods(Around(i / 4f + .205f, 8.65f, -.12f), i + 3);
        // Each crowd takes the height of the stand it is on: 9.9 falls on the lower one, 11.0 on
        // the upper.
        stage.Crowd(3, 9.9f, -.12f, [0xE8584A, 0x3F7FC8, 0xF0A83C, 0x3FA08A, 0xF2E6D0, 0x8A5AA8], 36);
        stage.Crowd(4, 11.0f, .1f, [0xF0A83C, 0x3FA08A, 0xF2E6D0, 0xE8584A, 0x5A6AB8], 20);
        stage.Litter(3, 46, 7, .075f, 0xFF8F7A, 0xFFC46A);
        stage.Islands(5, 0x86D67A, 0xA898B0, [0xFF7F6A, 0xFFB84A, 0x4FB88A]);
    }
}
