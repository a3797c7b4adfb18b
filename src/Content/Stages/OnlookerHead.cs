/*
 * Builds the head of an onlooker out of skin, ears, face, beard, hair and hat, and draws it on the
 * stage. Head calls the parts in turn. They count their places from the head's middle, with y up
 * and the face toward positive z, and OnHead brings those places through size, nod and the
 * figure's own position. On finds the surface of the skin, so that Oval and Stroke can paint on
 * it. The number look picks tilt, eyes, mouth and parting by division and remainder, so the same
 * look repeats the same choices.
 */
using static Vortan.Content.Geometry.Maths;
using Cut = Vortan.Content.Stages.StageBuilder.Cut;
using Point = Vortan.Content.Stages.StageBuilder.Point;

namespace Vortan.Content.Stages;

/// <summary>An onlooker's head. Its measures are counted from its middle.</summary>
internal sealed partial class OnlookerFigure
{
    private const float Chin = 1.022f;

    /// <summary>Half of a head's width, height and depth.</summary>
    private static readonly Vector3 head = Vec(.122f, .144f, .124f);

    /// <summary>Round cheeks above a small chin, from below: shares of the height, width and depth, and how far it lies ahead.</summary>
    private static readonly (float Height, float Wide, float Deep, float Ahead)[] profile =
    [
        (-1, 0, 0, .050f),
        (-.95f, .32f, .40f, .046f),
        (-.76f, .62f, .68f, .024f),
        (-.46f, .88f, .92f, .006f),
        (-.10f, 1, 1, 0),
        (.28f, 1, 1, 0),
        (.64f, .82f, .82f, 0),
        (.88f, .50f, .50f, 0),
        (1, 0, 0, 0),
    ];

    /// <summary>Children are smaller, not their heads.</summary>
    private float HeadSize => IsChild ? 1.24f : 1;

    /// <summary>
    /// Counted up from the chin, so a larger head grows upward: 1.022 + .144 = 1.166 for an adult,
    /// 1.022 + .144 * 1.24 = 1.201 for a child. Before the nod, the lowest row of the profile meets
    /// Chin at both sizes.
    /// </summary>
    private Vector3 HeadMiddle => Vec(0, Chin + head.Y * HeadSize, .008f);

    /// <summary>How the head is held.</summary>
    private readonly Quaternion nod = Euler(look % 4 * 2 - 2, look / 11 % 5 * 7 - 14, look / 3 % 3 * 4 - 4);

    /// <summary>
    /// The order matters: size first, then the nod about the head's middle, then the way up to that
    /// middle, and At last. For a look of zero or more the nod stays within -2 to 4, -14 to 14 and
    /// -4 to 4 degrees.
    /// </summary>
    private Vector3 OnHead(Vector3 place) => At(HeadMiddle + Vector3.Transform(place * HeadSize, nod));

    /// <summary>
    /// The middle goes through the transforms, but the widths are bare numbers that no transform
    /// reaches. HeadSize and Scale are therefore multiplied in here; without them a child's head
    /// would be tall and too narrow.
    /// </summary>
    private Cut OnHead(Cut cut) => new(OnHead(cut.Middle), cut.Wide * HeadSize * Scale, cut.Deep * HeadSize * Scale, cut.Color);

    private void HeadRound(int columns, Cut[] cuts, bool hasLine = true) =>
        stage.Rounded(
            Vector3.Transform(Vector3.Transform(Vector3.UnitX, nod), turn),
            Columns(columns),
            [.. cuts.Select(OnHead)],
            hasLine: hasLine
        );

    private void HeadBall(Vector3 middle, Vector3 radii, uint color, int columns = 8, bool hasLine = true) =>
        HeadRound(
            columns,
            [
                .. BallRows(columns)
                    .Select(height =>
                    {
                        // Width of a ball at this height, from the equation of a circle: .6 gives
                        // the root of 1 - .36, which is .8 of the radius, and -1 or 1 gives a
                        // point. A height beyond those would give NaN.
                        var share = MathF.Sqrt(1 - height * height);
                        return new Cut(middle + Vec(0, radii.Y * height, 0), radii.X * share, radii.Z * share, color);
                    }),
            ],
            hasLine
        );

    private void Head()
    {
        // Looks up and to a neighbour when they talk.
        var (neck, moved) = (At(Vec(0, Chin, 0)), turn * Euler(-9, look % 2 == 0 ? 16 : -16, look % 3 * 5 - 5) * Quaternion.Inverse(turn));
        // The second function tells how far a point moves, not where it ends, hence the last
        // subtraction. At the neck the shift is zero, so the head stays on the body. The rotation
        // stands between turn and its inverse, so it follows the figure's own axes whichever way
        // the figure faces.
        Alive(
            () =>
            {
                stage.Lit(() =>
                {
                    // Under hair there is nothing.
                    var rows = who.Hair == Hair.Bald ? profile : profile[..^2];
                    // Without its last two rows the skin ends at .64 * .144 = .092 above the
                    // middle, so Mane or a hat has to cover the top. A bald head keeps all nine
                    // rows.
                    HeadRound(11, [.. rows.Select(row => Row(row.Height * head.Y, row.Wide * head.X, row.Deep * head.Z, skin, row.Ahead))]);
                    // The && applies to the whole pattern, not only to Bun: ears need one of these
                    // three styles and no scarf.
                    if (who.Hair is Hair.Short or Hair.Bald or Hair.Bun && who.Hat != Hat.Scarf)
                        foreach (var side in (float[])[-1, 1])
                            HeadBall(
                                Vec(side * .122f, -.018f, -.008f),
                                Vec(.017f, .028f, .020f),
                                MixHex(skin, 0xC0604E, .12f),
                                5,
                                hasLine: false
                            );
                    Face();
                });
                Beard();
                HairDo();
                HatOn();
            },
            at => neck + Vector3.Transform(at - neck, moved) - at
        );
    }

    /// <summary>A place on the face, slightly in front, so that lines stay visible.</summary>
    private Vector3 On(float x, float y, float above = .004f)
    {
        // Keeps the height strictly between the first row at -1 and the last at 1. FindIndex then
        // finds a row with an index of at least 1, next - 1 is valid, and wide stays above zero
        // for the division below.
        var height = Math.Clamp(y / head.Y, -.999f, .999f);
        var next = Array.FindIndex(profile, row => row.Height >= height);
        var (low, high) = (profile[next - 1], profile[next]);
        var share = (height - low.Height) / (high.Height - low.Height);
        var (wide, deep) = (Mix(low.Wide, high.Wide, share) * head.X, Mix(low.Deep, high.Deep, share) * head.Z);
        // Past the edge of the face this stops at -1 or 1, so the root becomes zero and not NaN.
        // At x = .050 and wide = .122 it is .41, and the skin lies at .91 of the full depth.
        var across = Math.Clamp(x / wide, -1, 1);
        return OnHead(Vec(x, y, Mix(low.Ahead, high.Ahead, share) + deep * MathF.Sqrt(1 - across * across) + above));
    }

    private void Oval(uint color, float x, float y, float wide, float high, float above = .004f, int corners = 9) =>
        stage.Face(
            color,
            [
                .. Enumerable
                    .Range(0, corners)
                    .Select(i => (i + .5f) * Turn / corners)
                    .Select(angle => On(x + wide * MathF.Cos(angle), y + high * MathF.Sin(angle), above)),
            ]
        );

    /// <summary>A stroke of the brush from left to right: thick in its middle and thin at its ends.</summary>
    private void Stroke(uint color, float thick, float above, params (float X, float Y)[] way)
    {
        for (var i = 0; i + 1 < way.Length; i++)
        {
            // For thick = .011 this is .0055 along the way and .00176 at both ends. Two
            // neighbouring pieces ask for the same index where they meet, so their edges fit.
            float Half(int at) => thick * (at == 0 || at == way.Length - 1 ? .16f : .5f);
            var ((x, y), (nextX, nextY)) = (way[i], way[i + 1]);
            // Counterclockwise from the front, like the corners of an Oval, as long as the way
            // leads to greater x. A way to the left would turn the piece over.
            stage.Face(
                color,
                On(x, y - Half(i), above),
                On(nextX, nextY - Half(i + 1), above),
                On(nextX, nextY + Half(i + 1), above),
                On(x, y + Half(i), above)
            );
        }
    }

    private void Face()
    {
        var brow = MixHex(hair, Ink, who.IsOld ? .25f : .45f);
        var iris = (look / 7 % 4) switch
        {
            0 => 0x3E78B0u,
            1 => 0x3E8A52u,
            _ => 0x7A4A30u,
        };
        // Some laugh so much that their eyes are closed.
        var laughs = look / 13 % 4 == 0;
        foreach (var side in (float[])[-1, 1])
        {
            // Strokes lead to the right on both sides.
            (float, float)[] Mirrored(params (float X, float Y)[] way) =>
                side > 0 ? way : [.. way.Reverse().Select(static at => (-at.X, at.Y))];
            var x = side * .050f;
            if (isNear)
                Oval(MixHex(skin, 0xF0604E, .26f), side * .076f, -.054f, .020f, .011f, corners: 7);
            // For side -1 the points are negated and reversed, so .024 to .080 becomes -.080 to
            // -.024 and x still rises.
            if (laughs)
                Stroke(Ink, .011f, .007f, Mirrored((.024f, -.016f), (.036f, .003f), (.052f, .008f), (.068f, .002f), (.080f, -.016f)));
            else
            {
                // Each layer of the eye needs its own distance from the skin: .005, .007 and .009
                // here, .011 for the gleam and .010 for the lid. Equal distances would put them
                // into one surface.
                Oval(0xF4EEF8, x, -.010f, .025f, .027f, .005f);
                Oval(MixHex(iris, Ink, .25f), x - side * .002f, -.010f, .0175f, .025f, .007f);
                Oval(Ink, x - side * .002f, -.008f, .009f, .014f, .009f, 6);
                // The shift is not multiplied by side, so the gleam sits on the same side in both
                // eyes, while the iris moves toward the nose.
                Oval(White, x - .006f, .002f, .0065f, .0075f, .011f, 5);
                // The upper lid is the strongest line of a face.
                Stroke(Ink, .013f, .010f, Mirrored((.022f, .002f), (.034f, .017f), (.052f, .021f), (.070f, .012f), (.082f, .001f)));
            }
            // Raised in the middle: they like what they see.
            Stroke(brow, .013f, .006f, Mirrored((.024f, .044f), (.044f, .056f), (.064f, .054f), (.082f, .040f)));
        }
        Oval(MixHex(skin, 0xA0483C, .40f), 0, -.040f, .009f, .0055f, .008f, 5);
        Mouth();
    }

    /// <summary>A smile, a laugh, or a small o.</summary>
    private void Mouth()
    {
        var inside = MixHex(skin, 0x6A1830, .78f);
        // The nod takes its last angle from the same remainder, so each mouth comes with its own
        // tilt: -4 degrees for the smile, 0 for the o and 4 for the laugh.
        switch (look / 3 % 3)
        {
            case 0:
                Stroke(inside, .009f, .006f, (-.032f, -.064f), (-.016f, -.074f), (0, -.077f), (.016f, -.074f), (.032f, -.064f));
                break;
            case 1:
                Oval(inside, 0, -.078f, .013f, .014f, .006f, 8);
                break;
            default:
                stage.Face(
                    inside,
                    On(-.034f, -.062f, .006f),
                    On(-.024f, -.082f, .006f),
                    On(-.009f, -.094f, .006f),
                    On(.009f, -.094f, .006f),
                    On(.024f, -.082f, .006f),
                    On(.034f, -.062f, .006f),
                    On(0, -.066f, .006f)
                );
                stage.Face(
                    White,
                    On(-.026f, -.072f, .008f),
                    On(.026f, -.072f, .008f),
                    On(.029f, -.065f, .008f),
                    On(0, -.068f, .008f),
                    On(-.029f, -.065f, .008f)
                );
                break;
        }
    }

    private void Beard()
    {
        if (!who.HasBeard)
            return;
        const int Steps = 8;
        Point At(int step, float share)
        {
            // From ear to ear: below the mouth in front, and up along the cheeks.
            var angle = (step * 2f / Steps - 1) * 1.75f;
            // 0 in front and 1 at the ears, where the angle reaches 1.75 radians. It blends the
            // beard from -.196 up to -.094 at the chin into -.070 up to .030 beside the ears.
            var aside = SmoothStep(.35f, 1.6f, MathF.Abs(angle));
            var (low, high) = (Mix(-.196f, -.070f, aside), Mix(-.094f, .030f, aside));
            // The lowest row is drawn in to .45 to close the beard under the chin, the middle rows
            // stand out to 1.10, and the top row returns almost to the skin.
            var (y, grow) = (
                Mix(low, high, share),
                share < .1f ? .45f
                : share > .9f ? 1.01f
                : 1.10f
            );
            var (sin, cos) = MathF.SinCos(angle);
            var wide = Mix(.70f, 1, aside) * grow;
            var place = Vec(sin * head.X * wide, y, cos * head.Z * wide + .020f * (1 - aside));
            return new(
                OnHead(place),
                Vector3.Transform(Vector3.Normalize(place + Vec(0, .10f, 0)), turn),
                share < .1f ? MixHex(hair, Ink, .2f) : hair
            );
        }
        stage.Woven([
            .. ((float[])[0, .30f, .72f, 1]).Select(share => Enumerable.Range(0, Steps + 1).Select(step => At(step, share)).ToArray()),
        ]);
        Stroke(hair, .022f, .014f, (-.052f, -.066f), (-.028f, -.056f), (0, -.050f), (.028f, -.056f), (.052f, -.066f));
    }

    /// <summary>Hair, or a scarf, from the crown down to where it ends: before the forehead, the temples, the ears and the neck.</summary>
    /// <param name="flare">By how much it grows wider on its way down.</param>
    /// <param name="locks">By how much every second lock is longer.</param>
    /// <param name="curl">How far curls stand out.</param>
    private void Mane(
        uint color,
        float grow,
        float front,
        float temple,
        float ear,
        float neck,
        float flare = 0,
        float locks = .018f,
        float curl = 0
    )
    {
        const int Rows = 4;
        // Both counts are even, and must be. The last column lies on column 0, and locks and curls
        // alternate between odd and even columns, so an odd count would tear the seam.
        var columns = isNear ? 18 : 12;
        var (wide, high, deep) = (head.X + grow, head.Y + grow, head.Z + grow);
        var (light, dark) = (MixHex(color, White, .17f), MixHex(color, 0x2A1A58, .12f));
        var parting = (look / 17 % 3 - 1) * .35f;

        Point At(int row, int column)
        {
            var angle = column * Turn / columns;
            var away = MathF.Min(angle, Turn - angle);
            // The hem by distance from the front in radians. Short hair ends at .082 up to .62, at
            // -.008 by 1.15, at .020 from 1.6 to 1.75, and at -.09 from 2.3 on. Each range starts
            // with the value the one before it ended on, so the hem has no jumps.
            var end =
                away < 1.15f ? Mix(front, temple, SmoothStep(.62f, 1.15f, away))
                : away < 1.75f ? Mix(temple, ear, SmoothStep(1.15f, 1.6f, away))
                : Mix(ear, neck, SmoothStep(1.75f, 2.3f, away));
            // Only the fringe has locks. It also drops by .016 for each radian from the parting:
            // with 18 columns, a middle parting and locks of .018, column 1 ends .018 + .0056
            // lower. Angles past half a turn are made negative to compare with the parting.
            if (away < 1)
                end -= column % 2 * locks - MathF.Abs((angle > Pi ? angle - Turn : angle) - parting) * -.016f;
            var down = row / (float)Rows;
            var y = high - (high - end) * (1 - MathF.Cos(down * Pi / 2));
            // Above the middle the hair follows an ellipsoid, and Max keeps rounding at the crown
            // from giving NaN. Below it y is negative, so flare widens: .14 at y = -.13 and high =
            // .164 gives 1.11.
            var share = y > 0 ? MathF.Sqrt(MathF.Max(0, 1 - y * y / (high * high))) : 1 - flare * y / high;
            // Neighbours go in and out like a chessboard, from nothing at the crown to the full
            // curl at the hem.
            share *= 1 + curl * ((row + column) % 2 * 2 - 1) * down;
            var (sin, cos) = MathF.SinCos(angle);
            var place = Vec(sin * wide * share, y, cos * deep * share - .010f);
            var normal = Vector3.Normalize(place with { Y = MathF.Max(place.Y, 0) + .01f });
            return new(
                OnHead(place),
                Vector3.Transform(Vector3.Transform(normal, nod), turn),
                row == 2 ? light
                    : row == Rows ? dark
                    : color
            );
        }
        // Under a hat there is nothing.
        var top = who.Hat is Hat.Straw or Hat.Cap or Hat.Bobble ? 2 : 0;
        // Rows are counted from the crown but handed over from the hem up, the same order as in
        // Beard. With top = 2 only rows 4, 3 and 2 remain.
        stage.Woven([
            .. Enumerable
                .Range(top, Rows + 1 - top)
                .Reverse()
                .Select(row => Enumerable.Range(0, columns + 1).Select(column => At(row, column)).ToArray()),
        ]);
    }

    private void HairDo()
    {
        // The scarf itself comes from HatOn, again through Mane. Here only a strip of hair is laid
        // over the forehead, and the style is ignored.
        if (who.Hat == Hat.Scarf)
        {
            Stroke(hair, .034f, .010f, (-.094f, .050f), (-.050f, .078f), (0, .086f), (.050f, .078f), (.094f, .050f));
            return;
        }
        switch (who.Hair)
        {
            case Hair.Short:
                Mane(hair, .016f, .082f, -.008f, .020f, -.09f);
                break;
            case Hair.Bob:
                Mane(hair, .020f, .078f, -.100f, -.125f, -.13f, flare: .14f);
                break;
            case Hair.Long:
                Mane(hair, .018f, .084f, -.110f, -.20f, -.24f, flare: .05f);
                // Two tresses fall before the shoulders.
                foreach (var side in (float[])[-1, 1])
                    HeadRound(
                        7,
                        [
                            Knot(Vec(side * .100f, -.330f, .085f), 0, hair),
                            Knot(Vec(side * .108f, -.270f, .080f), .026f, hair),
                            Knot(Vec(side * .122f, -.160f, .040f), .036f, hair),
                            Knot(Vec(side * .122f, -.040f, .000f), .030f, hair),
                        ]
                    );
                break;
            case Hair.Bun:
                Mane(hair, .015f, .090f, .000f, .020f, -.08f, locks: 0);
                HeadBall(Vec(0, .180f, -.030f), Vec(.062f, .052f, .062f), hair, 9);
                break;
            case Hair.Braids:
                Mane(hair, .016f, .084f, -.010f, -.03f, -.10f, locks: .012f);
                // The balls are .052 apart and shrink to .88 and .76. Their half heights of .034,
                // .030 and .026 still overlap, so the braid has no gaps.
                foreach (var side in (float[])[-1, 1])
                    for (var i = 0; i < 3; i++)
                        HeadBall(
                            Vec(side * (.128f + .006f * i), -.066f - i * .052f, .012f + i * .012f),
                            Vec(.030f, .034f, .030f) * (1 - i * .12f),
                            hair,
                            7
                        );
                break;
            case Hair.Curls:
                Mane(hair, .030f, .080f, -.020f, -.05f, -.10f, locks: .02f, curl: .055f);
                break;
            case Hair.Bald:
                foreach (var side in (float[])[-1, 1])
                    HeadBall(Vec(side * .106f, .010f, -.045f), Vec(.034f, .052f, .070f), hair, 8);
                break;
        }
    }

    private void HatOn()
    {
        // Hats are round although the head is not, and sit .008 behind its middle. A ring repeated
        // at the same height and radius in another colour makes a sharp border, and a radius of 0
        // closes the top.
        Cut Ring(float height, float radius, uint color) => Row(height, radius, radius, color, -.008f);
        var band = MixHex(cloth, Ink, .15f);
        switch (who.Hat)
        {
            case Hat.Straw:
                const uint Straw = 0xF0CC86,
                    Shaded = 0xB08A68;
                HeadRound(
                    13,
                    [
                        Ring(.084f, .120f, Shaded),
                        Ring(.066f, .236f, Shaded),
                        Ring(.066f, .236f, Straw),
                        Ring(.074f, .240f, Straw),
                        Ring(.100f, .146f, Straw),
                        Ring(.100f, .146f, band),
                        Ring(.134f, .142f, band),
                        Ring(.134f, .142f, Straw),
                        Ring(.186f, .122f, Straw),
                        Ring(.206f, .070f, Straw),
                        Ring(.208f, 0, Straw),
                    ]
                );
                break;
            case Hat.Scarf:
                Mane(second, .026f, .088f, -.075f, -.115f, -.20f, flare: .03f, locks: 0);
                foreach (var side in (float[])[-1, 1])
                    HeadBall(Vec(side * .026f, -.158f, .082f), Vec(.028f, .018f, .016f), second, 6);
                break;
            case Hat.Cap:
                HeadRound(
                    12,
                    [
                        Ring(.066f, .136f, second),
                        Ring(.084f, .152f, second),
                        Ring(.118f, .160f, second),
                        Ring(.150f, .126f, second),
                        Ring(.168f, .050f, MixHex(second, White, .1f)),
                        Ring(.169f, 0, second),
                    ]
                );
                HeadBall(Vec(0, .070f, .118f), Vec(.088f, .013f, .058f), MixHex(second, Ink, .25f), 10);
                break;
            case Hat.Bobble:
                HeadRound(
                    12,
                    [
                        Ring(.058f, .136f, White),
                        Ring(.066f, .148f, White),
                        Ring(.098f, .146f, White),
                        Ring(.098f, .140f, second),
                        Ring(.150f, .112f, second),
                        Ring(.186f, .054f, second),
                        Ring(.196f, 0, second),
                    ]
                );
                // The ball reaches down to .212 - .040 = .172, below the tip of the hat at .196,
                // so it does not float.
                HeadBall(Vec(0, .212f, -.008f), new(.040f), White, 8);
                break;
            case Hat.Paper:
                HeadRound(
                    12,
                    [
                        Ring(.100f, .112f, second),
                        Ring(.140f, .092f, second),
                        Ring(.140f, .092f, White),
                        Ring(.180f, .072f, White),
                        Ring(.180f, .072f, second),
                        Ring(.310f, 0, second),
                    ]
                );
                break;
        }
    }
}
