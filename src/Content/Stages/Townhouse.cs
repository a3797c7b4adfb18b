/*
 * Builds one house from boxes, faces and thin boards, in coordinates of its own: x along the
 * front, y up from the foot, z towards the ring. Build is the way in: it raises the walls, picks a
 * roof and trim, then adds door and windows. The position decides these choices through kind, so
 * the same place gives the same house. Flat parts lie before the wall by small steps, and the
 * order of these steps decides what covers what. Distant or narrow houses skip the fine parts
 * through isNear.
 */
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Stages;

/// <summary>A house that looks at the ring. Neighbours differ in their roofs, walls and shutters.</summary>
internal sealed class Townhouse(StageBuilder stage, Vector3 foot, float width, float height, uint wall, uint roof, uint window)
{
    /// <summary>
    /// From one row of windows to the next. Build counts floors by 1.3, slightly more, so the top
    /// row stays below the wall's upper edge.
    /// </summary>
    private const float Floor = 1.25f,
        Eaves = .22f;

    private const uint Frame = 0xFFFDF4;

    /// <summary>
    /// Without the foot's height the house stays upright on any ground. The foot must not lie on
    /// the ring's axis: a zero vector normalizes to NaN.
    /// </summary>
    private readonly Quaternion turn = Engine.Turn.Towards(-Vector3.Normalize(foot with { Y = 0 }));
    /// <summary>
    /// Both are measured from the middle: the front wall lies at z = depth, the back at -depth.
    /// </summary>
    private readonly float half = width / 2,
        depth = width * .42f;
    /// <summary>
    /// A foot at (10, 0, -20) gives 30 - 140 = -110, so kind is 110: gable, timber, shutters in the
    /// roof's colour. Negative remainders would miss their cases, hence the absolute value.
    /// </summary>
    private readonly int kind = (int)MathF.Abs(foot.X * 3 + foot.Z * 7);

    /// <summary>Distant cottages only need walls, roofs and lights.</summary>
    private readonly bool isNear = foot.Length() < 32 && width > 2.5f;

    private readonly uint stone = MixHex(wall, 0x8A7C98, .5f),
        dark = MixHex(roof, 0x4A2A40, .5f);

    private Vector3 At(float x, float y, float z) => foot + Vector3.Transform(Vec(x, y, z), turn);

    private void Front(uint color, float before, params (float X, float Y)[] corners) =>
        stage.Face(color, [.. corners.Select(corner => At(corner.X, corner.Y, depth + before))]);

    /// <summary>
    /// The sizes are halves: the board reaches wide and high to each side of (x, y).
    /// </summary>
    private void Board(uint color, float before, float x, float y, float wide, float high) =>
        Front(color, before, (x - wide, y - high), (x + wide, y - high), (x + wide, y + high), (x - wide, y + high));

    public void Build()
    {
        stage.Box(At(0, height / 2, 0), Vec(width, height, depth * 2), wall, turn);
        if (kind % 3 == 0 && isNear)
            LongRoof();
        else
            Gable();
        if (isNear)
        {
            // The base stands .07 out from the wall. What reaches below .30 must lie farther out
            // to be seen, as the door does at .09.
            stage.Box(At(0, .15f, 0), Vec(width + .14f, .30f, depth * 2 + .14f), stone, turn);
            if (kind % 2 == 0)
                Timber();
            else
                Corners();
        }
        Door(-half * .45f);
        // A height of 4 gives 3 floors with windows at .90, 2.15 and 3.40; the highest frame ends
        // at 3.77. Below 1.3 there are no windows.
        var floors = (int)(height / 1.3f);
        for (var floor = 0; floor < floors; floor++)
        {
            if (floor == 0)
                Window(half * .42f, .90f, 0);
            else
                foreach (var x in width > 3.9f ? (float[])[-.62f, 0, .62f] : [-.45f, .45f])
                    Window(half * x, .90f + floor * Floor, floor);
        }
    }

    /// <summary>Its pointed side looks at the ring, with boards along the roof's edge.</summary>
    private void Gable()
    {
        const float Edge = .30f;
        // The slope starts lower than the wall's top but farther out, so it clears the wall's
        // corner: with width and height 4 it passes there at about 4.09.
        var (eaves, ridge, outer) = (height - .17f, height + width * .62f, half + Eaves);
        foreach (var side in (float[])[-1, 1])
        {
            stage.Cloth(
                side > 0 ? roof : MixHex(roof, 0x3A2470, .14f),
                At(side * outer, eaves, depth + .20f),
                At(side * outer, eaves, -depth - .20f),
                At(0, ridge, -depth - .20f),
                At(0, ridge, depth + .20f)
            );
            // Shortened in the same proportion as the height, so the board's lower edge runs
            // parallel to the roof: for a rise of 2.65, an outer of 2.22 gives 1.97.
            var inner = outer * (1 - Edge / (ridge - eaves));
            stage.Cloth(
                MixHex(roof, 0xFFFFFF, .10f),
                At(side * outer, eaves, depth + .21f),
                At(side * inner, eaves, depth + .21f),
                At(0, ridge - Edge, depth + .21f),
                At(0, ridge, depth + .21f)
            );
        }
        stage.Cloth(MixHex(wall, 0xFFFFFF, .1f), At(-half, height, depth), At(half, height, depth), At(0, ridge - .12f, depth));
        stage.Cloth(wall, At(-half, height, -depth), At(half, height, -depth), At(0, ridge - .12f, -depth));
        // Halfway down the slope, raised by .35: the shaft's lower end stays hidden in the roof.
        Chimney(half * .5f, ridge - width * .31f + .35f);
        if (!isNear)
            return;
        var attic = height + width * .15f;
        (float, float)[] Ring(float radius) =>
            [.. Enumerable.Range(0, 9).Select(i => (MathF.Cos(i * Turn / 9) * radius, attic + MathF.Sin(i * Turn / 9) * radius))];
        Front(Frame, .03f, Ring(.27f));
        stage.Shining(() => Front(window, .05f, Ring(.19f)));
        Board(Frame, .06f, 0, attic, .018f, .2f);
        Board(dark, .03f, 0, height, half, .06f);
    }

    /// <summary>Its roof leans towards the ring: rows of tiles, and a window in it.</summary>
    private void LongRoof()
    {
        const int Rows = 5;
        var (low, ridge, before) = (height - .16f, height + width * .42f, depth + .30f);
        // A point on the front slope: share 0 is the eaves, 1 the ridge above the house's middle.
        Vector3 On(float x, float share) => At(x, Mix(low, ridge, share), before * (1 - share));
        var end = half + Eaves;
        for (var row = 0; row < Rows; row++)
        {
            var (from, to) = (row / (float)Rows, (row + 1f) / Rows);
            stage.Face(MixHex(roof, 0xFFFFFF, row % 2 * .10f), On(-end, from), On(end, from), On(end, to), On(-end, to));
        }
        // Left and right are swapped against the front rows, so the corners run the same way round
        // when seen from outside.
        stage.Face(roof, At(end, low, -before), At(-end, low, -before), On(-end, 1), On(end, 1));
        stage.Box(At(0, low - .03f, before), Vec(end * 2, .12f, .10f), dark, turn);
        foreach (var side in (float[])[-1, 1])
            stage.Cloth(wall, At(side * half, height, depth), At(side * half, height, -depth), At(side * half, ridge - .1f, 0));
        Chimney(half * .6f, ridge);
        foreach (var x in width > 3.9f ? (float[])[-.45f, .40f] : [0])
        {
            // At 46% of the slope's height the roof lies at .54 of before; .66 brings the window's
            // front out of the tiles.
            var (middle, y, z) = (x * half, Mix(low, ridge, .46f), before * .66f);
            stage.Box(At(middle, y, z - .4f), Vec(.78f, .74f, .8f), MixHex(wall, 0xFFFFFF, .12f), turn);
            foreach (var side in (float[])[-1, 1])
                stage.Cloth(
                    MixHex(roof, 0xFFFFFF, side > 0 ? .06f : 0),
                    At(middle + side * .52f, y + .30f, z + .12f),
                    At(middle, y + .76f, z + .12f),
                    At(middle, y + .76f, z - 1),
                    At(middle + side * .52f, y + .30f, z - 1)
                );
            stage.Face(wall, At(middle - .42f, y + .36f, z + .01f), At(middle + .42f, y + .36f, z + .01f), At(middle, y + .70f, z + .01f));
            // Pane counts from the front wall, so depth is taken off again.
            Pane(middle, y, z - depth, .20f, .24f);
        }
    }

    /// <summary>
    /// The shaft's middle is at top, and it ends .65 above.
    /// </summary>
    private void Chimney(float x, float top)
    {
        var brick = MixHex(wall, 0x9A6A70, .5f);
        stage.Box(At(x, top, -depth * .3f), Vec(.34f, 1.3f, .34f), brick, turn);
        if (isNear)
            stage.Box(At(x, top + .66f, -depth * .3f), Vec(.46f, .12f, .46f), stone, turn);
    }

    /// <summary>Posts, a beam for each floor, and braces between them.</summary>
    private void Timber()
    {
        foreach (var side in (float[])[-1, 1])
        {
            Board(dark, .02f, side * (half - .08f), height / 2 + .12f, .08f, height / 2 - .12f);
            // Braces only fill the uppermost floor, and lie behind posts and beams: .015 against
            // .02 and .025.
            var (low, high) = (height - Floor + .15f, height - .06f);
            var (outer, inner) = (side * (half - .14f), side * (half - .46f));
            if (half > 1.6f && height > Floor * 2)
                stage.Cloth(
                    dark,
                    At(outer - .06f, low, depth + .015f),
                    At(outer + .06f, low, depth + .015f),
                    At(inner + .06f, high, depth + .015f),
                    At(inner - .06f, high, depth + .015f)
                );
        }
        // 1.52 is midway between the window rows at .90 and 2.15, so no beam crosses a window.
        for (var y = 1.52f; y < height - .3f; y += Floor)
            Board(dark, .025f, 0, y, half, .055f);
    }

    /// <summary>Hewn stones at the edges, a long one on a short one.</summary>
    private void Corners()
    {
        // Stones are .38 high in steps of .44, which leaves joints; the first begins just above
        // the base.
        for (var i = 0; .52f + i * .44f < height - .1f; i++)
        {
            var wide = i % 2 == 0 ? .21f : .13f;
            foreach (var side in (float[])[-1, 1])
                Board(MixHex(stone, 0xFFFFFF, .30f), .02f, side * (half - wide), .52f + i * .44f, wide, .19f);
        }
    }

    private void Door(float x)
    {
        var wide = MathF.Min(width * .12f, .50f);
        (float, float)[] Arch(float aside, float top) =>
            [
                (x - wide - aside, 0),
                (x + wide + aside, 0),
                (x + wide + aside, top - .26f),
                (x + wide * .55f, top - .05f),
                (x, top),
                (x - wide * .55f, top - .05f),
                (x - wide - aside, top - .26f),
            ];
        // The frame is the same arch made larger, seen as a rim behind the door. Far houses keep
        // only this shape, in dark.
        Front(isNear ? Frame : dark, .09f, Arch(.09f, 1.34f));
        if (!isNear)
            return;
        Front(
            (kind % 4) switch
            {
                0 => 0x3F7A80u,
                1 => dark,
                2 => 0x4A5A98,
                _ => 0xA8503E,
            },
            .10f,
            Arch(0, 1.24f)
        );
        Board(0xFFD890, .12f, x + wide * .62f, .55f, .035f, .035f);
        stage.Box(At(x, .06f, depth + .26f), Vec(wide * 2 + .45f, .12f, .40f), stone, turn);
        stage.Shining(() => Board(0xFFE9B0, .13f, x + wide + .26f, 1.18f, .06f, .09f));
    }

    /// <summary>
    /// Frame, glass and bars each lie a little farther out, at .03, .045 and .06; equal steps would
    /// make them fight for the same pixels.
    /// </summary>
    private void Pane(float x, float y, float before, float wide, float high)
    {
        Board(Frame, before + .03f, x, y, wide + .06f, high + .06f);
        stage.Shining(() => Board(window, before + .045f, x, y, wide, high));
        if (!isNear)
            return;
        Board(Frame, before + .06f, x, y, .018f, high);
        Board(Frame, before + .06f, x, y + high * .25f, wide, .018f);
    }

    private void Window(float x, float y, int floor)
    {
        const float Wide = .22f,
            High = .31f;
        Pane(x, y, 0, Wide, High);
        if (!isNear)
            return;
        var shutter =
            kind % 5 < 2 ? MixHex(roof, 0xFFFFFF, .08f)
            : kind % 5 == 2 ? 0x5A9A8Au
            : dark;
        foreach (var side in (float[])[-1, 1])
            Board(shutter, .05f, x + side * (Wide + .18f), y, .10f, High + .04f);
        Board(Frame, .08f, x, y - High - .08f, Wide + .10f, .035f);
        // Flowers alternate between floors and sides: with kind 110, on floor 1 the left sum is
        // 111 and gets none, the right is 112 and gets them.
        if ((floor + kind + (x > 0 ? 1 : 0)) % 2 != 0)
            return;
        // Watered flowers.
        Board(0x5FA858, .13f, x, y - High - .03f, Wide + .06f, .065f);
        // Lies before the leaves and covers their lower edge, so they seem to grow out of the box.
        Board(MixHex(dark, 0xC89A6A, .5f), .14f, x, y - High - .15f, Wide + .08f, .07f);
        for (var i = -1; i <= 1; i++)
        {
            var (at, up) = (x + i * .17f, y - High + .03f + i * i * .02f);
            Front(i == 0 ? 0xFFD23Eu : 0xFF7F8C, .15f, (at - .06f, up), (at, up - .06f), (at + .06f, up), (at, up + .06f));
        }
    }
}
