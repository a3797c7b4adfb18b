/*
 * Dresses one foot and lower leg from a BootStyle. AddBoot first has BootSolid build a solid of
 * leg and foot, then lays grids on it through Wear: the foot along a guide of its own, from heel
 * to tip, and the shaft along the leg guide. Toes, sole, straps, tips and greave follow, depending
 * on the style. Lengths in the foot are shares of scale, with the ground at y = 0. Rows on the leg
 * guide count downwards, so a smaller Top means a higher shaft.
 */
using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>What tells two people's shoes apart, whatever their colours.</summary>
public enum Shoe
{
    /// <summary>
    /// The plain case and the default: no switch here names it, so the form itself adds nothing to
    /// foot, shaft and sole.
    /// </summary>
    Boot,

    /// <summary>Free toes and straps over a thin sole.</summary>
    Sandal,

    /// <summary>A tip that turns up.</summary>
    Pointed,

    /// <summary>A wide top turned over.</summary>
    Turned,

    /// <summary>On wood or metal as thick as a thumb.</summary>
    Thick,

    /// <summary>Open above a strap, so that the stocking shows.</summary>
    Buckled,

    /// <summary>A tongue, and laces across it.</summary>
    Laced,

    /// <summary>Plates over shin and foot.</summary>
    Greave,

    /// <summary>Three toes of metal.</summary>
    Claw,
}

public record BootStyle
{
    public Shoe Form;
    public int Color = Palette.Boots;
    public int Cuff = Palette.Accent;
    /// <summary>
    /// If null, each use falls back on a colour of its own: Color for the toe cap and the pointed
    /// tip, Cuff for laces, metal for claws.
    /// </summary>
    public int? Toe;
    public int Sole = Palette.Sole;
    public float Top = 2.75f; // row on the leg guide where the shaft begins
    public float Plump = 1.08f;
    public float CuffThickness = .020f;

    /// <summary>
    /// Flattens the front of the foot and adds toes, but changes no colours: the foot is still
    /// painted with Color. Skin as the sole colour also leaves out the sole.
    /// </summary>
    public bool IsBare => Sole == Palette.Skin || Form == Shoe.Sandal;

    /// <summary>Height of the sole above the usual one.</summary>
    public float Height =>
        Form switch
        {
            Shoe.Sandal => .45f,
            Shoe.Thick => 1.6f,
            _ => 1,
        };
}

public sealed partial class FighterBuilder
{
    public void AddBoot(Side side, BootStyle style)
    {
        // Plump enlarges the whole foot, its length as well as its width: a height of 1.80 with
        // Foot 1 and Plump 1.08 gives 1.944, so .10 in the foot is 19 cm.
        float scale = Height * Rig.Proportions.Foot * style.Plump;
        var ankle = Joint(side.Foot);
        var toe = Joint(side.Toe);
        // Flattened to the ground, since ankle and toe differ in height. The toe must not lie
        // straight below the ankle, or there is no direction to normalize.
        var forward = Vector3.Normalize(Vec(toe.X - ankle.X, 0, toe.Z - ankle.Z));
        var solid = BootSolid(side, style, scale, ankle, toe, forward);

        Vector3 InFoot(float along, float up) => Vec(ankle.X, up * scale, ankle.Z) + forward * along * scale;
        // Upwards it ends within the shaft: on low shoes it would look out above.
        var limit = .085f * scale;
        // Eight rows, 0 to 7. At the heel and at the tip the points hardly move while the tilt
        // goes to 89 degrees, so the rows fan out around both ends and close them. Straps give
        // their place in these rows.
        var guide = new Guide()
            .Add(InFoot(-.015f, .045f), forward, Vector3.UnitY, -89, limit)
            .Add(InFoot(-.015f, .045f), forward, Vector3.UnitY, -35, limit)
            .Add(InFoot(0, .045f), forward, Vector3.UnitY, 0, limit)
            .Add(InFoot(.05f, .040f), forward, Vector3.UnitY, 0, limit)
            .Add(InFoot(.10f, .034f), forward, Vector3.UnitY, 0, limit)
            .Add(InFoot(.145f, .029f), forward, Vector3.UnitY, 0, limit)
            .Add(InFoot(.155f, .027f), forward, Vector3.UnitY, 35, limit)
            .Add(InFoot(.155f, .027f), forward, Vector3.UnitY, 89, limit);
        // Folding u with 1 - u colours both sides of the foot alike: .9 counts as .1.
        Wear(
            new Grid
            {
                Solid = solid,
                Guide = guide,
                Limb = Limb.Loose,
                Columns = 12,
                Rows = style.Form == Shoe.Sandal ? 8 : 10,
                ToRow = 7,
                SolidNormals = true,
                Color = (u, v) => FootColor(style, MathF.Min(u, 1 - u), v),
            }
        );
        // The shaft runs down from Top to just short of row 4. Its first 13 % are the cuff at full
        // CuffThickness; up to 26 % there is 15 % of that, .003 for the default .020, which eases
        // the step down to 0. On a buckled shoe the whole shaft has the cuff colour and passes for
        // the stocking.
        Wear(
            new Grid
            {
                Solid = solid,
                Guide = LegGuide(side),
                Limb = LegOf(side),
                Columns = 14,
                Rows = style.Top > 3.4f ? 4 : 7,
                FromRow = style.Top,
                ToRow = 3.98f,
                RimStart = true,
                RimDepth = .03f,
                Color = (_, v) => v < .13f || style.Form == Shoe.Buckled ? style.Cuff : style.Color,
                Thickness = (_, v) =>
                    v < .13f ? style.CuffThickness
                    : v < .26f ? style.CuffThickness * .15f
                    : 0,
            }
        );
        // A sandal with a coloured sole passes both tests and gets toes on a sole; skin as the
        // sole colour gives toes only.
        if (style.IsBare)
            AddToes(side, scale, toe, forward, style);
        if (style.Sole != Palette.Skin)
            AddSole(solid, InFoot(.055f, .026f), forward, scale, style);

        // A band around the foot, centred on a row of its guide: row 4.2 with width .55 covers
        // 3.925 to 4.475. The rim is .004 deeper than the strap is thick, so that its edges sink
        // into the foot and show no gap.
        void Strap(float row, float width, float thickness, int color) =>
            Wear(
                new Grid
                {
                    Solid = solid,
                    Guide = guide,
                    Limb = Limb.Loose,
                    Columns = 14,
                    Rows = 1,
                    FromRow = row - width / 2,
                    ToRow = row + width / 2,
                    Thickness = (_, _) => thickness,
                    Color = (_, _) => color,
                    RimStart = true,
                    RimEnd = true,
                    RimDepth = thickness + .004f,
                }
            );
        // Thick and Laced have no case here. The sole's profile raises the one, and FootColor
        // stripes the other by tenths of its length: .52 gives 5, which is odd and takes the toe
        // colour, .61 gives 6 and takes the cuff's.
        switch (style.Form)
        {
            case Shoe.Sandal:
                Strap(4.2f, .55f, .006f, style.Cuff);
                break;
            case Shoe.Turned:
                AddBand(side, true, style.Top + .17f, .34f, .016f, style.Cuff, .014f, over: solid);
                break;
            case Shoe.Buckled:
                AddBand(side, true, 3.86f, .10f, .008f, style.Color, over: solid);
                break;
            case Shoe.Pointed:
                AddTip(side, scale, toe, forward, .046f, .072f, style.Toe ?? style.Color);
                break;
            case Shoe.Greave:
                // The plate's upper edge is a parabola on the leg guide: row 2.35 in the middle,
                // over the knee, and 2.35 + 1.1 = 3.45 at the sides, while the lower edge stays at
                // 3.72.
                AddGreave(side, solid, style);
                foreach (var row in (float[])[3.9f, 4.6f])
                    Strap(row, .62f, .012f, Palette.Metal);
                break;
            case Shoe.Claw:
                // Half a radian to either side, about 29 degrees, spreads the claws from one point
                // at the toe joint.
                foreach (var turn in (float[])[-.5f, 0, .5f])
                {
                    var way = Vector3.Transform(forward, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn));
                    AddTip(side, scale, toe, way, .026f, .008f, style.Toe ?? Palette.Metal);
                }
                break;
        }
    }

    /// <param name="aside">From the instep around the foot, up to a half under the sole.</param>
    /// <param name="along">From the heel to the tip.</param>
    private static int FootColor(BootStyle style, float aside, float along) =>
        style.Form switch
        {
            Shoe.Buckled when aside < .20f && along is > .20f and < .62f => style.Cuff,
            Shoe.Laced when aside < .17f && along is > .45f and < .78f => (int)(along * 10) % 2 == 0 ? style.Cuff : style.Toe ?? style.Cuff,
            _ => along > .78f ? style.Toe ?? style.Color : style.Color,
        };

    /// <summary>A plate before the shin, which rises over the knee.</summary>
    private void AddGreave(Side side, Solid solid, BootStyle style) =>
        Wear(
            new Grid
            {
                Solid = solid,
                Guide = LegGuide(side),
                Limb = LegOf(side),
                Bone = side.Leg2,
                Columns = 8,
                Rows = 6,
                Closed = false,
                RimStart = true,
                RimEnd = true,
                RimSides = true,
                RimDepth = .03f,
                Map = (u, v) => new Vector2((u - .5f) * .54f, Mix(2.35f + 1.1f * MathF.Pow(MathF.Abs(u * 2 - 1), 2), 3.72f, v)),
                Thickness = (u, _) => .026f + .010f * MathF.Sin(u * Pi),
                Color = (u, v) => v < .17f ? style.Cuff : Palette.Metal,
            }
        );

    /// <summary>What a shoe ends in: the tip of a slipper, or a claw.</summary>
    /// <param name="rise">Metres by which it ends above the ground.</param>
    private void AddTip(Side side, float scale, Vector3 toe, Vector3 way, float halfWidth, float rise, int color)
    {
        (float Along, float Up)[] path = [(.00f, .032f), (.08f, .036f), (.135f, .022f + rise * .3f), (.175f, rise)];
        // Path and section are multiplied by scale, and rise with them: .072 at scale 1.9 ends
        // about 14 cm up. The width falls with t * t, so it narrows late: a half width of .046 is
        // still .036 half way. The loft begins at the toe joint, inside the foot, so only its end
        // is capped.
        Add(
            new Loft
            {
                Path = [.. path.Select(at => Vec(toe.X, at.Up * scale, toe.Z) + way * at.Along * scale)],
                Up = Vector3.UnitY,
                Section = (t, turns) => Loft.Oval(turns, Mix(halfWidth, .006f, t * t) * scale, Mix(.028f, .006f, t) * scale),
                Color = color,
                Bone = side.Toe,
                CapEnd = true,
            }
        );
    }

    /// <summary>Five toes around the front of a bare foot, each half out of it.</summary>
    private void AddToes(Side side, float scale, Vector3 toe, Vector3 forward, BootStyle style)
    {
        (float Aside, float Along, float Size)[] toes =
        [
            (-.031f, .070f, .0225f),
            (-.005f, .073f, .0175f),
            (.014f, .069f, .0165f),
            (.031f, .060f, .0155f),
            (.045f, .046f, .0145f),
        ];
        // Sign mirrors the row of toes from one foot to the other, so one table serves both.
        var across = Vector3.Cross(Vector3.UnitY, forward) * side.Sign;
        var ground = style.Form == Shoe.Sandal ? .010f : 0;
        // The centre lies at .95 of the size and the Y radius is the full size, so each toe dips 5
        // % below its ground and does not stand on a mere point.
        foreach (var (aside, along, size) in toes)
            Add(
                new Blob
                {
                    Centre = Vec(toe.X, (ground + size * .95f) * scale, toe.Z) + (forward * along + across * aside) * scale,
                    Radii = Vec(size * .82f, size, size * 1.45f) * scale,
                    Turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(forward.X, forward.Z)),
                    Color = Palette.Skin,
                    Bone = side.Toe,
                    Columns = 7,
                    Rows = 3,
                }
            );
    }

    private Solid BootSolid(Side side, BootStyle style, float scale, Vector3 ankle, Vector3 toe, Vector3 forward)
    {
        var up = Vector3.UnitY;
        var knee = Joint(side.Leg2);
        float calf = Height * Rig.Proportions.Calf;
        var solid = new Solid { Blend = .035f * Height, Floor = style.IsBare ? 0 : .008f * scale };
        solid.Capsule(Vector3.Lerp(knee, ankle, .25f), ankle + up * .02f * scale, .062f * calf, .043f * scale);
        // The capsule above starts a quarter of the way down from the knee. A shaft that begins
        // higher than row 2.3 needs knee and thigh as well, or its upper rows would have no leg to
        // lie on.
        if (style.Top < 2.3f)
        {
            var hip = Joint(side.Leg1);
            solid.Capsule(Vector3.Lerp(hip, knee, .45f), knee, .084f * Height * Rig.Proportions.Thigh, .064f * calf);
            solid.Capsule(knee, Vector3.Lerp(knee, ankle, .3f), .064f * calf, .062f * calf);
        }
        solid.Ellipsoid(Vector3.Lerp(knee, ankle, .38f) - forward * .014f * Height, Vec(.052f, .10f, .050f) * calf);
        solid.Capsule(
            ankle - up * .022f * scale + forward * .01f * scale,
            toe + up * .012f * scale,
            .048f * scale,
            (style.IsBare ? .029f : .041f) * scale,
            .045f * Height
        );
        // Turns +Z to forward for the toe cap, whose width and length differ. The heel is nearly
        // round and does without.
        var heading = Quaternion.CreateFromAxisAngle(up, MathF.Atan2(forward.X, forward.Z));
        // A shoe has a round cap; the foot in it grows flat towards its toes.
        var (high, front) = style.IsBare ? (.026f, Vec(.054f, .029f, .050f)) : (.036f, Vec(.052f, .044f, .062f));
        solid.Ellipsoid(Vec(toe.X, high * scale, toe.Z) + forward * (style.IsBare ? .020f : .028f) * scale, front * scale, -1, heading);
        solid.Ellipsoid(Vec(ankle.X, .045f * scale, ankle.Z) - forward * .022f * scale, Vec(.042f, .050f, .044f) * scale);
        return solid;
    }

    /// <summary>The outline of the foot, a little wider and 3 cm thick. (Shot like the rest, soles turn into bowls.)</summary>
    private void AddSole(Solid solid, Vector3 centre, Vector3 forward, float scale, BootStyle style)
    {
        var color = style.Sole;
        const int columns = 14;
        // The factor 1.8 on forward draws the directions together at toe and heel: the first step
        // turns 15 degrees instead of 25.7, while the widest, at the sides, turns about 45.
        var side = Vector3.Cross(Vector3.UnitY, forward);
        // Feet are long: more corners at toes and heel.
        var ways = Enumerable
            .Range(0, columns)
            .Select(i => MathF.SinCos(i * Turn / columns))
            .Select(turn => Vector3.Normalize(forward * turn.Cos * 1.8f + side * turn.Sin))
            .ToArray();
        // The last ring lies within the boot, at the same depth all around, or its edge would look torn.
        var (high, wide) = (style.Height, style.Form == Shoe.Thick ? .019f : .013f);
        (float Height, float Width)[] profile = [(0, .005f), (.010f * high, wide), (.034f * high, wide), (.040f * high, -.009f)];
        // Each ring adds its width to the outline of the boot itself. The style's Height scales
        // the heights alone: the third ring lies at .034 as a rule, at .015 for a sandal and at
        // .054 for a thick sole.
        Vector3[][] rings =
        [
            .. profile.Select(ring =>
            {
                // Near the ground the foot curves inwards, so no ray starts below .024: the rings
                // at 0 and .010 both measure there, and At then puts them at their own heights.
                var middle = Vec(centre.X, MathF.Max(.024f, ring.Height) * scale, centre.Z);
                return ways.Select(way => way * (solid.Shoot(middle, way, 0, .2f * scale) + ring.Width * scale)).ToArray();
            }),
        ];
        // Ring 1 gives each corner one outward direction, which its vertices share at every
        // height, while their normals change from face to face.
        var outline = rings[1];
        // i may equal columns: the remainder leads 14 back to 0 and closes the ring.
        Vector3 At(int ring, int i) => Vec(centre.X, profile[ring].Height * scale, centre.Z) + rings[ring][i % columns];

        for (var i = 0; i < columns; i++)
        {
            // The underside is a fan at y = 0, and each triangle brings its own three vertices, 42
            // in all.
            var middle = AddVertex(Vec(centre.X, 0, centre.Z), -Vector3.UnitY, -Vector3.UnitY, color, 0, 1, Limb.Loose);
            var from = AddVertex(At(0, i), -Vector3.UnitY, Vector3.Normalize(outline[i]), color, 0, 1, Limb.Loose);
            var to = AddVertex(At(0, i + 1), -Vector3.UnitY, Vector3.Normalize(outline[(i + 1) % columns]), color, 0, 1, Limb.Loose);
            Mesh.Triangle(middle, to, from);
        }
        for (var ring = 0; ring < profile.Length - 1; ring++)
        {
            for (var i = 0; i < columns; i++)
            {
                // One normal and four vertices for each quad keep the edges of the sole sharp;
                // shared vertices would round them off. The normal points outwards because the
                // corners run from forward towards side and the rings run upwards.
                var normal = Vector3.Normalize(Vector3.Cross(At(ring, i + 1) - At(ring, i), At(ring + 1, i) - At(ring, i)));
                var a = AddSoleVertex(At(ring, i), normal, outline[i], color);
                var b = AddSoleVertex(At(ring, i + 1), normal, outline[(i + 1) % columns], color);
                var c = AddSoleVertex(At(ring + 1, i + 1), normal, outline[(i + 1) % columns], color);
                var d = AddSoleVertex(At(ring + 1, i), normal, outline[i], color);
                Mesh.Quad(a, b, c, d);
            }
        }
    }

    /// <summary>
    /// Takes the outline as an offset from the middle and reduces it to a direction, so it must not
    /// be zero.
    /// </summary>
    private int AddSoleVertex(Vector3 position, Vector3 normal, Vector3 outline, int color) =>
        AddVertex(position, normal, Vector3.Normalize(outline), color, 0, 1, Limb.Loose);
}
