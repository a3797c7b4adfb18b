using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

public record BootStyle
{
    public int Color = Palette.Boots;
    public int Cuff = Palette.Accent;
    public int? Toe;
    public int Sole = Palette.Sole;
    public float Top = 2.75f; // row on the leg guide where the shaft begins
    public float Plump = 1.08f;
    public float CuffThickness = .020f;
}

public sealed partial class FighterBuilder
{
    public void AddBoot(Side side, BootStyle style)
    {
        float scale = Height * Rig.Proportions.Foot * style.Plump;
        var ankle = Joint(side.Foot);
        var toe = Joint(side.Toe);
        var forward = Vector3.Normalize(Vec(toe.X - ankle.X, 0, toe.Z - ankle.Z));
        var solid = BootSolid(side, style, scale, ankle, toe, forward);

        Vector3 InFoot(float along, float up) => Vec(ankle.X, up * scale, ankle.Z) + forward * along * scale;
        var limit = .13f * scale;
        var guide = new Guide()
            .Add(InFoot(-.015f, .045f), forward, Vector3.UnitY, -89, limit)
            .Add(InFoot(-.015f, .045f), forward, Vector3.UnitY, -35, limit)
            .Add(InFoot(0, .045f), forward, Vector3.UnitY, 0, limit)
            .Add(InFoot(.05f, .040f), forward, Vector3.UnitY, 0, limit)
            .Add(InFoot(.10f, .034f), forward, Vector3.UnitY, 0, limit)
            .Add(InFoot(.145f, .029f), forward, Vector3.UnitY, 0, limit)
            .Add(InFoot(.155f, .027f), forward, Vector3.UnitY, 35, limit)
            .Add(InFoot(.155f, .027f), forward, Vector3.UnitY, 89, limit);
        Wear(
            new Grid
            {
                Solid = solid,
                Guide = guide,
                Limb = Limb.Loose,
                Columns = 12,
                Rows = 10,
                ToRow = 7,
                SolidNormals = true,
                Color = (_, v) => v > .78f ? style.Toe ?? style.Color : style.Color,
            }
        );
        Wear(
            new Grid
            {
                Solid = solid,
                Guide = LegGuide(side),
                Limb = LegOf(side),
                Columns = 14,
                Rows = 7,
                FromRow = style.Top,
                ToRow = 3.98f,
                RimStart = true,
                RimDepth = .03f,
                Color = (_, v) => v < .12f ? style.Cuff : style.Color,
                Thickness = (_, v) =>
                    v < .13f ? style.CuffThickness
                    : v < .26f ? style.CuffThickness * .15f
                    : 0,
            }
        );
        if (style.Sole == Palette.Skin)
            AddToes(side, scale, toe, forward);
        else
            AddSole(solid, InFoot(.055f, .026f), forward, scale, style.Sole);
    }

    private void AddToes(Side side, float scale, Vector3 toe, Vector3 forward)
    {
        var across = Vector3.Cross(Vector3.UnitY, forward) * side.Sign;
        for (var i = 0; i < 4; i++)
        {
            var size = i == 0 ? .021f : .0155f - .001f * i;
            var place = forward * (.084f - .0055f * i * i) + across * (-.026f + .0225f * i + (i > 0 ? .003f : 0));
            Add(
                new Blob
                {
                    Centre = Vec(toe.X, size * scale, toe.Z) + place * scale,
                    Radii = Vec(size * .85f, size, size * 1.5f) * scale,
                    Turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(forward.X, forward.Z)),
                    Color = Palette.Skin,
                    Bone = side.Toe,
                    Columns = 8,
                    Rows = 4,
                }
            );
        }
    }

    private Solid BootSolid(Side side, BootStyle style, float scale, Vector3 ankle, Vector3 toe, Vector3 forward)
    {
        var up = Vector3.UnitY;
        var knee = Joint(side.Leg2);
        float calf = Height * Rig.Proportions.Calf;
        var solid = new Solid { Blend = .035f * Height, Floor = style.Sole == Palette.Skin ? 0 : .008f * scale };
        solid.Capsule(Vector3.Lerp(knee, ankle, .25f), ankle + up * .02f * scale, .062f * calf, .043f * scale);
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
            .041f * scale,
            .045f * Height
        );
        var heading = Quaternion.CreateFromAxisAngle(up, MathF.Atan2(forward.X, forward.Z));
        solid.Ellipsoid(Vec(toe.X, .036f * scale, toe.Z) + forward * .028f * scale, Vec(.052f, .044f, .062f) * scale, -1, heading);
        solid.Ellipsoid(Vec(ankle.X, .045f * scale, ankle.Z) - forward * .022f * scale, Vec(.042f, .050f, .044f) * scale);
        return solid;
    }

    /// <summary>The outline of the foot, a little wider and 3 cm thick. (Shot like the rest, soles turn into bowls.)</summary>
    private void AddSole(Solid solid, Vector3 centre, Vector3 forward, float scale, int color)
    {
        const int columns = 14;
        var side = Vector3.Cross(Vector3.UnitY, forward);
        // Feet are long: more corners at toes and heel.
        var ways = Enumerable
            .Range(0, columns)
            .Select(i => MathF.SinCos(i * Turn / columns))
            .Select(turn => Vector3.Normalize(forward * turn.Cos * 1.8f + side * turn.Sin))
            .ToArray();
        // The last ring lies within the boot, at the same depth all around, or its edge would look torn.
        (float Height, float Width)[] profile = [(0, .005f), (.010f, .013f), (.034f, .013f), (.040f, -.009f)];
        Vector3[][] rings =
        [
            .. profile.Select(ring =>
            {
                var middle = Vec(centre.X, MathF.Max(.024f, ring.Height) * scale, centre.Z);
                return ways.Select(way => way * (solid.Shoot(middle, way, 0, .2f * scale) + ring.Width * scale)).ToArray();
            }),
        ];
        var outline = rings[1];
        Vector3 At(int ring, int i) => Vec(centre.X, profile[ring].Height * scale, centre.Z) + rings[ring][i % columns];

        for (var i = 0; i < columns; i++)
        {
            var middle = AddVertex(Vec(centre.X, 0, centre.Z), -Vector3.UnitY, -Vector3.UnitY, color, 0, 1, Limb.Loose);
            var from = AddVertex(At(0, i), -Vector3.UnitY, Vector3.Normalize(outline[i]), color, 0, 1, Limb.Loose);
            var to = AddVertex(At(0, i + 1), -Vector3.UnitY, Vector3.Normalize(outline[(i + 1) % columns]), color, 0, 1, Limb.Loose);
            Mesh.Triangle(middle, to, from);
        }
        for (var ring = 0; ring < profile.Length - 1; ring++)
        {
            for (var i = 0; i < columns; i++)
            {
                var normal = Vector3.Normalize(Vector3.Cross(At(ring, i + 1) - At(ring, i), At(ring + 1, i) - At(ring, i)));
                var a = AddSoleVertex(At(ring, i), normal, outline[i], color);
                var b = AddSoleVertex(At(ring, i + 1), normal, outline[(i + 1) % columns], color);
                var c = AddSoleVertex(At(ring + 1, i + 1), normal, outline[(i + 1) % columns], color);
                var d = AddSoleVertex(At(ring + 1, i), normal, outline[i], color);
                Mesh.Quad(a, b, c, d);
            }
        }
    }

    private int AddSoleVertex(Vector3 position, Vector3 normal, Vector3 outline, int color) =>
        AddVertex(position, normal, Vector3.Normalize(outline), color, 0, 1, Limb.Loose);
}
