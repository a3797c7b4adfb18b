/*
 * Builds one onlooker into a stage from stacks of elliptical cuts. Stand is the way in: it lays
 * the shadow, then builds legs, clothes and arms inside an Alive block, which gives them their
 * movement, and adds the head and a companion. Parts are written in an adult's measures; Placed
 * and At lean, scale, turn and move them to the foot. Clothes hands its cuts to Trim, and Sewn and
 * On use them to lay collars and aprons onto that very surface. The constructor's look picks
 * colours and details, so the same values give the same figure.
 */
using static Vortan.Content.Geometry.Maths;
using Cut = Vortan.Content.Stages.StageBuilder.Cut;
using Point = Vortan.Content.Stages.StageBuilder.Point;

namespace Vortan.Content.Stages;

/// <summary>
/// An onlooker's shape. All measures are shares of an adult's: the figure looks along z, its chin is at a height of 1.02 and its
/// crown at 1.31.
/// </summary>
internal sealed partial class OnlookerFigure(
    Onlooker who,
    StageBuilder stage,
    Vector3 foot,
    Quaternion turn,
    float size,
    float phase,
    uint cloth,
    uint second,
    int look
)
{
    private const uint Ink = 0x2A1E3C,
        White = 0xFFFFFF;

    /// <summary>How high an excited onlooker jumps, and how much of that a calm one does.</summary>
    private const float Jump = .19f,
        CalmJump = .06f;

    /// <summary>
    /// Skin follows look % 5 and hair look / 5 % 6, so looks 0 to 29 give each pair once: 7 takes
    /// skin 2 and hair 1. A look must not be negative, as the index would be, too.
    /// </summary>
    private static readonly uint[] skins = [0xF8D5BA, 0xE4B08A, 0xBE825C, 0x8E5E44, 0xF4CAA6],
        hairs = [0x5A3A3C, 0xA8603A, 0xE8B45A, 0xC8553A, 0x3A3458, 0x7A4A6A];

    // Never as bright as the fighters.
    private readonly uint skin = MixHex(skins[look % skins.Length], 0x9A80B8, .08f),
        hair = who.IsOld ? (look % 2 == 0 ? 0xE6E0EEu : 0xBDB4CC) : hairs[look / 5 % hairs.Length],
        linen = MixHex(second, 0xFFF8EC, .78f),
        trousers = MixHex(second, 0x4A3E78, .62f),
        shoes = look % 3 == 0 ? 0x6A4438u : 0x4E3A50;

    /// <summary>Those behind the others are seen from further away: they are made of less.</summary>
    private readonly bool isNear = new Vector2(foot.X, foot.Z).Length() < 10.98f;

    /// <summary>
    /// The figure's sideways direction on the stage, along which Rounded measures the width of its
    /// cuts.
    /// </summary>
    private readonly Vector3 right = Vector3.Transform(Vector3.UnitX, turn);

    /// <summary>Each leans on one leg.</summary>
    private readonly float lean = look % 2 == 0 ? .018f : -.018f;

    /// <summary>
    /// Goes by height alone, so a short adult below .85 would get a child's build as well.
    /// </summary>
    private bool IsChild => who.Tall < .85f;
    private bool HasDress => who.Wear == Wear.Dress;
    /// <summary>
    /// For measures of the body. The jump uses size without Tall, so small onlookers jump as high
    /// as tall ones.
    /// </summary>
    private float Scale => size * who.Tall;

    /// <summary>
    /// The sine shifts the hips and leaves the ends: nothing at the foot, the full lean of .018 at
    /// a height of .6, and nearly nothing again at 1.2. The shape is also set lower by .06 * .19 =
    /// .011, the part of the jump that a calm onlooker does. Meant for places; a direction needs
    /// the turn alone.
    /// </summary>
    private Vector3 At(Vector3 place) =>
        foot + Vector3.Transform((place + Vec(lean * MathF.Sin(place.Y * 2.6f), -CalmJump * Jump, 0)) * Scale, turn);

    public void Stand()
    {
        // Stays outside the Alive block, so it lies still on the ground while the onlooker jumps.
        Shadow();
        Alive(() =>
        {
            Legs();
            Clothes();
            Arms();
            if (who.With == Companion.Child)
                Child();
        });
        Head();
        if (who.With == Companion.Dog)
            Dog(Vec(.34f, 0, .16f));
    }

    private void Alive(Action build, Func<Vector3, Vector3>? way = null)
    {
        // Worked out once and shared by all points; a way given by the caller is added to it per
        // point.
        var jump = Vec(0, Jump, 0) * size;
        stage.Alive(phase, way == null ? _ => jump : at => jump + way(at), build);
    }

    private void Shadow()
    {
        // Where the stage has no colour below the foot, there is nothing to darken and no shadow.
        if (stage.ColorBelow(foot) is not { } ground)
            return;
        const int Corners = 9;
        // An ellipse of nine corners, .012 above the foot so that it doesn't coincide with the
        // ground. The figure's turn is not applied, so shadows fall the same way however their
        // owners face.
        stage.Face(
            MixHex(ground, 0x3A2A78, .30f),
            [
                .. Enumerable
                    .Range(0, Corners)
                    .Select(static i => i * Turn / Corners)
                    .Select(angle => foot + Vec(.24f * MathF.Sin(angle) + .05f, .012f, .19f * MathF.Cos(angle) - .04f) * Scale),
            ]
        );
    }

    private static Cut Row(float height, float wide, float deep, uint color, float ahead = 0) =>
        new(Vec(0, height, ahead), wide, deep, color);

    private static Cut Knot(Vector3 middle, float radius, uint color) => new(middle, radius, radius, color);

    /// <summary>
    /// Turns just the middle; the width gets its direction from the axis that goes to Rounded.
    /// </summary>
    private Cut Placed(Cut cut) => new(At(cut.Middle), cut.Wide * Scale, cut.Deep * Scale, cut.Color);

    /// <summary>
    /// A distant figure gets two thirds, rounded down, but at least 4: 10 become 6, and both 6 and
    /// 5 become 4.
    /// </summary>
    private int Columns(int near) => isNear ? near : Math.Max(4, near * 2 / 3);

    private void Round(int columns, params Cut[] cuts) => stage.Rounded(right, Columns(columns), [.. cuts.Select(Placed)]);

    /// <summary>What other parts surround needs no line of its own.</summary>
    private void Inner(int columns, params Cut[] cuts) => stage.Rounded(right, Columns(columns), [.. cuts.Select(Placed)], hasLine: false);

    private void Ball(Vector3 middle, Vector3 radii, uint color, int columns = 8, bool hasLine = true) =>
        stage.Rounded(
            right,
            Columns(columns),
            [
                .. BallRows(columns)
                    .Select(height =>
                    {
                        // The radius of a unit ball at this height: .84 at .55 and 0 at -1 and 1,
                        // which closes both ends. Heights beyond these would give no number.
                        var share = MathF.Sqrt(1 - height * height);
                        return Placed(new(middle + Vec(0, radii.Y * height, 0), radii.X * share, radii.Z * share, color));
                    }),
            ],
            hasLine: hasLine
        );

    /// <summary>What is no larger than a bun needs no more.</summary>
    private static float[] BallRows(int columns) => columns < 8 ? [-1, -.45f, .55f, 1] : [-1, -.65f, .1f, .7f, 1];

    private void Legs()
    {
        foreach (var side in (float[])[-1, 1])
        {
            // True for exactly one of the two sides, as lean is never 0.
            var isFree = side * lean > 0;
            // One knee is bent a little, and its foot stands aside.
            var (x, bend) = (side * (isFree ? .076f : .060f), isFree ? .030f : .004f);
            // Under a dress the legs are thin and end at .24, hidden by the hem at .125. Trousers
            // go up to .52, into the body, and take on half of the waist's difference.
            if (HasDress)
                Inner(5, Knot(Vec(x, .05f, 0), .030f, linen), Knot(Vec(x, .24f, 0), .036f, linen));
            else
                Round(
                    7,
                    Knot(Vec(x, .060f, .004f), .046f, trousers),
                    Knot(Vec(x, .300f, bend), .053f, trousers),
                    Knot(Vec(side * .056f, .520f, 0), .070f * Mix(1, who.Round, .5f), trousers)
                );
            Round(
                8,
                new(Vec(x + side * .010f, 0, .040f), .044f, .084f, shoes),
                new(Vec(x + side * .008f, .042f, .032f), .043f, .072f, shoes),
                new(Vec(x, .076f, .006f), .036f, .040f, shoes)
            );
        }
    }

    /// <summary>
    /// Stacks the body from the hem up to the neck. The order matters beyond the shape: Trim reads
    /// the hem from the first cut, and On searches for the first cut at or above a height. Two cuts
    /// at one height make a sharp edge between colours, as at a dress's border at .185.
    /// </summary>
    private void Clothes()
    {
        var (round, slim, shirt) = (who.Round, HasDress || IsChild ? .88f : 1, who.Wear is Wear.Vest or Wear.Dungarees ? linen : cloth);
        var top = who.Wear == Wear.Dungarees ? linen : cloth;
        // The waist counts less the higher it gets: a Round of 1.3 widens the cuts by 1.3, 1.24
        // and 1.12, and those from .935 up not at all.
        Cut[] chest =
        [
            Row(.70f, .104f * round * slim, .084f * round, top),
            Row(.785f, .118f * Mix(1, round, .8f) * slim, .096f * round, top, .010f),
            Row(.870f, .132f * Mix(1, round, .4f) * slim, .100f, top, .004f),
            Row(.935f, .126f * slim, .086f, top),
            Row(.972f, .092f * slim, .068f, top),
            Row(.996f, .056f, .052f, top),
        ];
        // What differs is below the chest. Coat and jacket leave the legs to show under their hem;
        // the others bring skirt or trousers with them.
        Cut[] body = who.Wear switch
        {
            Wear.Dress =>
            [
                Row(.125f, .205f * round, .172f * round, second),
                Row(.185f, .196f * round, .165f * round, second),
                Row(.185f, .196f * round, .165f * round, cloth),
                Row(.400f, .160f * round, .134f * round, cloth),
                Row(.590f, .120f * round, .100f * round, cloth),
                Row(.665f, .098f * round, .084f * round, cloth),
                Row(.665f, .100f * round, .086f * round, second),
                Row(.700f, .095f * round, .084f * round, second),
                .. chest,
            ],
            Wear.Coat =>
            [
                Row(.270f, .170f * round, .140f * round, cloth),
                Row(.480f, .140f * round, .116f * round, cloth),
                Row(.620f, .112f * round, .094f * round, cloth),
                .. chest,
            ],
            Wear.Jacket =>
            [
                Row(.460f, .138f * round, .112f * round, cloth),
                Row(.500f, .140f * round, .114f * round, cloth),
                Row(.600f, .118f * round, .098f * round, cloth),
                .. chest,
            ],
            _ =>
            [
                Row(.440f, .108f * round, .090f, trousers),
                Row(.520f, .120f * round, .100f * round, trousers),
                Row(.640f, .112f * round, .094f * round, trousers),
                Row(.640f, .116f * round, .098f * round, who.Wear == Wear.Dungarees ? trousers : cloth),
                Row(.700f, .104f * round * slim, .084f * round, who.Wear == Wear.Dungarees ? trousers : cloth),
                .. chest,
            ],
        };
        Round(10, body);
        // The neck, in the shade of the chin.
        Inner(
            6,
            Knot(Vec(0, .975f, .002f), .046f, MixHex(skin, 0x8A4058, .28f)),
            Knot(Vec(0, 1.065f, .006f), .044f, MixHex(skin, 0x8A4058, .28f))
        );
        // Has to get the same cuts as were built, or the trimmings would float above the cloth or
        // sink into it.
        Trim(body);
    }

    /// <summary>What is sewn on: collars, buttons, bibs and folds.</summary>
    private void Trim(Cut[] body)
    {
        // Pieces that overlap differ in their distance from the body, so the one meant to be on
        // top wins: on a jacket the seam has .005, the collar .006 and the shirt .010.
        var (deep, hem) = (MixHex(cloth, 0x2A1A58, .30f), body[0].Middle.Y);
        switch (who.Wear)
        {
            case Wear.Jacket or Wear.Coat:
                Sewn(body, second, 0, .006f, (.78f, .02f), (.90f, .36f), (.990f, .95f));
                Sewn(body, linen, 0, .010f, (.81f, .02f), (.90f, .22f), (.990f, .62f));
                Sewn(body, deep, 0, .005f, (hem, .035f), (.80f, .03f));
                foreach (var height in (float[])[.60f, .70f])
                    Sewn(body, MixHex(second, White, .4f), .16f, .008f, (height, .06f), (height + .022f, .06f));
                break;
            case Wear.Vest:
                Sewn(body, linen, 0, .006f, (.74f, .02f), (.88f, .30f), (.990f, .90f));
                Sewn(body, deep, 0, .005f, (.64f, .04f), (.74f, .03f));
                Sewn(body, second, 0, .012f, (.955f, .12f), (.985f, .30f));
                break;
            case Wear.Dungarees:
                // The bib reaches up to .86 and the straps start at .85, so they join without a
                // gap.
                Sewn(body, trousers, 0, .006f, (.69f, .80f), (.86f, .52f));
                foreach (var side in (float[])[-1, 1])
                    Sewn(body, trousers, side * .50f, .007f, (.85f, .10f), (.985f, .20f));
                Sewn(body, second, 0, .010f, (.76f, .26f), (.81f, .26f));
                break;
            case Wear.Dress:
                foreach (var angle in (float[])[-1.15f, -.55f, .05f, .62f, 1.2f])
                    Sewn(body, deep, angle, .003f, (.19f, .085f), (.52f, .01f));
                Sewn(body, linen, 0, .006f, (.915f, .05f), (.950f, .62f), (.992f, 1.1f));
                break;
        }
        if (!who.HasApron)
            return;
        // The apron comes after the clothes of any kind and lies further out than collars and
        // seams. Its band, at .014, covers the joint of skirt and bib at .685 and reaches 1.2
        // radians to either side.
        Sewn(body, linen, 0, .012f, (HasDress ? .195f : .36f, .62f), (.50f, .66f), (.685f, .62f));
        Sewn(body, linen, 0, .012f, (.685f, .50f), (.87f, .42f));
        Sewn(body, MixHex(linen, second, .5f), 0, .014f, (.67f, 1.2f), (.70f, 1.2f));
    }

    /// <summary>Cloth on the body's front, between heights at which it is as wide as an angle.</summary>
    private void Sewn(Cut[] body, uint color, float middle, float above, params (float Height, float Half)[] edges)
    {
        // On distant figures narrow pieces such as buttons, seams and folds are left out. The
        // edges have to rise in height, and there must be at least two, since the code below looks
        // between neighbours.
        if (!isNear && edges.Max(static edge => edge.Half) < .2f)
            return;
        // Cuts of the body between the edges are followed, too.
        var heights = edges
            .Select(static edge => edge.Height)
            .Concat(
                body.Select(static cut => cut.Middle.Y).Where(height => height > edges[0].Height + .02f && height < edges[^1].Height - .02f)
            )
            .Distinct()
            .Order();
        // Wide pieces need more columns to follow the curve of the body; a narrow one can be flat.
        var columns = edges.Max(static edge => edge.Half) switch
        {
            > .7f => 4,
            > .25f => 2,
            _ => 1,
        };
        // One row of points per height. For a jacket's collar, with edges at .78, .90 and .99, the
        // body adds .87 and .935. Cuts closer than .02 to either end are skipped, which avoids
        // very thin rows.
        stage.Woven(
            [
                .. heights.Select(height =>
                {
                    // The clamp keeps a pair for the lowest edge, too, where the search gives 0.
                    var next = Math.Clamp(Array.FindIndex(edges, edge => edge.Height >= height), 1, edges.Length - 1);
                    var (low, high) = (edges[next - 1], edges[next]);
                    // At .87 the collar lies three quarters of the way from .78 to .90, so its
                    // half angle is .02 + .34 * .75 = .275.
                    var half = Mix(low.Half, high.Half, (height - low.Height) / (high.Height - low.Height));
                    return Enumerable
                        .Range(0, columns + 1)
                        .Select(column => On(body, height, middle + half * (column * 2f / columns - 1), above, color))
                        .ToArray();
                }),
            ],
            hasLine: false
        );
    }

    /// <summary>
    /// A point on the body's surface, pushed out by above. The angle is 0 in front and grows
    /// towards the figure's X. The height must not pass the top cut at .996: the search would find
    /// nothing, and the clamp would take the lowest pair.
    /// </summary>
    private Point On(Cut[] body, float height, float angle, float above, uint color)
    {
        var next = Math.Clamp(Array.FindIndex(body, cut => cut.Middle.Y >= height), 1, body.Length - 1);
        var (low, high) = (body[next - 1], body[next]);
        // Two cuts at one height give 0 instead of a division by zero.
        var share = high.Middle.Y > low.Middle.Y ? Math.Clamp((height - low.Middle.Y) / (high.Middle.Y - low.Middle.Y), 0, 1) : 0;
        var (wide, deep, ahead) = (
            Mix(low.Wide, high.Wide, share) + above,
            Mix(low.Deep, high.Deep, share) + above,
            Mix(low.Middle.Z, high.Middle.Z, share)
        );
        var (sin, cos) = MathF.SinCos(angle);
        // Dividing by the radii gives the normal of an ellipse rather than of a circle; the .6
        // tips it slightly upwards. It is turned but not moved or scaled, as it is a direction.
        return new(
            At(Vec(sin * wide, height, ahead + cos * deep)),
            Vector3.Transform(Vector3.Normalize(Vec(sin / wide, .6f, cos / deep)), turn),
            color
        );
    }
}
