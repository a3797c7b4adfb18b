/*
 * Builds hats, bands, goggles, hoods and helmets on a fighter's head by adding blobs, lofts, tubes
 * and turned surfaces to the builder's mesh. Sizes are in head metres, and multiplying them by
 * HeadScale fits them to the head. Bands shoot rays from within the head to find how far skin and
 * hair reach, so the hair solids must describe the hair before those calls. Hood and helmet define
 * a Solid and a Guide of their own, Wear lays a Grid over it, and their trim then asks the same
 * grid or solid where its surface is.
 */
using Vortan.Content.Geometry;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

public sealed partial class FighterBuilder
{
    /// <summary>A turned shape: hat, bell, cap. Profile = (radius, height) pairs from the inner edge to the outer one, in head metres.</summary>
    public void AddTurned(
        Vector3 centre,
        Quaternion turn,
        (float Radius, float Height)[] profile,
        int color,
        int bone,
        float scale,
        float wave = 0,
        int columns = 26
    )
    {
        // Rings beyond either end of the profile are clamped to the end ring, so the loop below
        // can ask for ring - 1 and ring + 1 everywhere. Columns need no clamp, as the angle simply
        // goes round.
        Vector3 At(int ring, int column)
        {
            var (radius, height) = profile[Math.Clamp(ring, 0, profile.Length - 1)];
            float angle = column * Turn / columns;
            // Two waves go around the shape and grow with the square of the radius, so the middle
            // stays still while the edge sways. With a wave of .28 the bend is at most .0028 at
            // radius .10 and .023 at .288. Surfaces that share centre, turn and wave bend alike at
            // equal radii, which keeps the parts of a brim together.
            var bend = wave * radius * radius * MathF.Sin(angle * 2 + .6f);
            return centre + Vector3.Transform(Vec(MathF.Sin(angle) * radius, height + bend, MathF.Cos(angle) * radius) * scale, turn);
        }
        var first = Mesh.Vertices.Count;
        for (var ring = 0; ring < profile.Length; ring++)
        {
            for (var column = 0; column <= columns; column++)
            {
                // The normal is crossed from the differences between neighbours. At angle 0 an
                // outward profile runs along z and the columns along x, and z cross x is y: a
                // profile that runs outwards faces up, one that runs inwards faces down.
                var around = At(ring, column + 1) - At(ring, column - 1);
                var along = At(ring + 1, column) - At(ring - 1, column);
                // At radius 0 all columns fall on one point and the cross product is zero, so the
                // turned up direction takes its place.
                var normal = NormalizeOr(Vector3.Cross(along, around), Vector3.Transform(Vector3.UnitY, turn));
                AddVertex(At(ring, column), normal, normal, color, 0, 1, Limb.Loose, bone);
            }
        }
        for (var ring = 0; ring + 1 < profile.Length; ring++)
        {
            for (var column = 0; column < columns; column++)
            {
                var corner = first + ring * (columns + 1) + column;
                Mesh.Quad(corner, corner + columns + 1, corner + columns + 2, corner + 1);
            }
        }
    }

    /// <summary>
    /// Lays a closed tube around the head in a tilted plane. Unless isLoose, each point stops half
    /// a thickness beyond hair or skin, but no further out than radius, so that tall hair covers
    /// the band instead of pushing it out. A loose band ignores the hair and keeps the full radius.
    /// </summary>
    public void AddHeadBand(
        int color,
        float height = .080f,
        float radius = .142f,
        float thickness = .011f,
        float tallness = 1.8f,
        float tilt = -7,
        bool isLoose = false
    )
    {
        const int columns = 24;
        var (centre, turn) = (OnHead(0, height, -.006f), Euler(tilt, 0, 0));
        var path = new Vector3[columns + 1];
        for (var i = 0; i <= columns; i++)
        {
            var angle = i * Turn / columns;
            var way = Vector3.Transform(Vec(MathF.Sin(angle), 0, MathF.Cos(angle) * 1.04f), turn);
            var furthest = radius * HeadScale;
            path[i] = centre + way * (isLoose ? furthest : MathF.Min(furthest, ToHair(centre, way) + thickness * .5f * HeadScale));
        }
        AddClosedTube(
            path,
            Vector3.Transform(Vector3.UnitY, turn),
            thickness * HeadScale,
            thickness * tallness * HeadScale,
            color,
            HeadBone,
            Limb.Loose,
            1
        );
    }

    /// <summary>From a place within the head to the outside of whatever covers it.</summary>
    private float ToHair(Vector3 from, Vector3 way)
    {
        var limit = .2f * HeadScale;
        return MathF.Max(HeadSolid.Shoot(from, way, 0, limit), hairSolid.Shoot(from, way, 0, limit));
    }

    /// <param name="deeper">Metres by which hair without locks over the forehead lets them lie nearer.</param>
    public void AddGoggles(int strap, int frame, int lens, float deeper = 0)
    {
        AddBandUnderLocks(strap, .094f, .017f, -11);
        foreach (var side in Side.Both)
        {
            var forwards = Euler(62, 20 * side.Sign, 0);
            var outwards = Vector3.Transform(Vector3.UnitY, forwards);
            // On the hair, not in it: their rims stay whole.
            var centre = SkullCentre + (side.Mirror(.047f, .122f, .143f) + outwards * (.009f - deeper)) * HeadScale;
            Add(
                new Blob
                {
                    Centre = centre,
                    Radii = Vec(.043f, .019f, .043f) * HeadScale,
                    Turn = forwards,
                    Color = frame,
                    Bone = HeadBone,
                    Columns = 18,
                }
            );
            // The lens is narrower than the frame but stands further out: its front is .010 + .013
            // = .023 from the frame's middle, the frame's own is at .019. Without the shift the
            // frame would swallow it.
            Add(
                new Blob
                {
                    Centre = centre + outwards * .010f * HeadScale,
                    Radii = Vec(.031f, .013f, .031f) * HeadScale,
                    Turn = forwards,
                    Color = lens,
                    Bone = HeadBone,
                    Columns = 16,
                    Line = .5f,
                }
            );
        }
        // The bridge isn't turned, so .5 and .9 repeat the upward and forward share of outwards,
        // about .47 and .88 at 62 degrees. With them it sinks along with the lenses when deeper
        // grows.
        Add(
            new Blob
            {
                Centre = OnHead(0, .130f - .5f * deeper, .163f - .9f * deeper),
                Radii = Vec(.014f, .008f, .010f) * HeadScale,
                Color = frame,
                Bone = HeadBone,
                Columns = 8,
                Rows = 4,
            }
        );
    }

    /// <summary>Flat on forehead and hair all around, and under the locks: whatever bridged them would stand off the head.</summary>
    public void AddBandUnderLocks(int color, float height, float halfHeight, float tilt)
    {
        const int Columns = 32;
        const float HalfThickness = .006f;
        // A mane covers the back of the head, where a band would come through its locks.
        var sunken = HasMane ? .030f * HeadScale : 0;
        var (centre, turn) = (OnHead(0, height, -.006f), Euler(tilt, 0, 0));
        var (path, facing) = (new Vector3[Columns + 1], new Vector3[Columns + 1]);
        for (var i = 0; i <= Columns; i++)
        {
            var angle = i * Turn / Columns;
            var way = Vector3.Transform(Vec(MathF.Sin(angle), 0, MathF.Cos(angle)), turn);
            var (skin, hair) = (HeadSolid.Shoot(centre, way, 0, .2f * HeadScale), capSolid.Shoot(centre, way, 0, .2f * HeadScale));
            // Below the hairline it lies on the skin.
            var elevation = MathF.Asin(Vector3.Normalize(centre + way * hair - SkullCentre).Y) / Degree;
            // IEEERemainder brings the angle to within half a turn of the front, and Abs makes
            // left and right the same: 270 degrees becomes -90, then 90. HairLine is thus asked
            // for 0 to 180 degrees.
            var aboveHairline = elevation - HairLine(MathF.Abs(MathF.IEEERemainder(angle, Turn)) / Degree);
            // Nine degrees or more below the hairline the band follows the skin, from the hairline
            // up it follows the cap, and between them it blends without a step. The cosine makes
            // sunken 0 from the front to the sides and full at the very back.
            path[i] = centre + way * (Mix(skin, hair, SmoothStep(-9, 0, aboveHairline)) - sunken * MathF.Max(0, -MathF.Cos(angle)));
            facing[i] = capSolid.Normal(path[i]);
        }
        AddClosedTube(path, Vector3.UnitY, HalfThickness * HeadScale, halfHeight * HeadScale, color, HeadBone, Limb.Loose, 1, facing);
    }

    public void AddWideHat(int color, int edge, int band) => AddHat(color, edge, band, 1, 0, 0);

    /// <summary>A rain hat: its brim is short and hangs down behind, so that it doesn't block the view over her shoulder.</summary>
    public void AddRainHat(int color, int edge, int band) => AddHat(color, edge, band, .42f, .030f, -13);

    /// <param name="reach">How far the brim stands out: 1 = wide.</param>
    /// <param name="back">How much further it stands out behind than in front.</param>
    /// <param name="droop">Degrees by which it hangs down behind.</param>
    private void AddHat(int color, int edge, int band, float reach, float back, float droop)
    {
        // The brim is the largest curve near any face.
        const int Columns = 36;
        const float Inner = .10f;
        var tilt = Euler(-7, 0, 5);
        var centre = OnHead(0, .094f, -.006f);
        // A negative tilt lifts the front and lowers the back, so -7 - 13 = -20 degrees hangs the
        // rain hat's brim down behind.
        var brimTilt = Euler(-7 + droop, 0, 5);
        // Moving the brim by half of back is enough: .030 takes .015 away in front and adds .015
        // behind.
        var brimCentre = OnHead(0, .094f, -.006f - back * .5f);
        // Mix pulls the radii towards Inner: at a reach of .42 the outermost .295 becomes .10 +
        // .42 * .195 = .182. Heights are left alone, so a short brim slopes more steeply.
        void Brim(int paint, params (float Radius, float Height)[] profile) =>
            AddTurned(
                brimCentre,
                brimTilt,
                [.. profile.Select(ring => (Mix(Inner, ring.Radius, reach), ring.Height))],
                paint,
                HeadBone,
                HeadScale,
                .28f,
                Columns
            );
        // The first surface runs outwards and faces up, the second runs back in and faces down,
        // and the third rolls around the edge to cover their seam at .288.
        Brim(color, (Inner, .020f), (.16f, .014f), (.22f, .006f), (.272f, -.008f), (.288f, -.016f));
        Brim(edge, (.288f, -.018f), (.272f, -.016f), (.22f, -.004f), (Inner, .004f));
        Brim(edge, (.282f, -.006f), (.292f, -.008f), (.295f, -.017f), (.288f, -.024f), (.280f, -.022f));
        PressHair(centre, tilt, Vec(.128f, .110f, .130f));
        var up = Vector3.Transform(Vector3.UnitY, tilt);
        Add(
            new Blob
            {
                Centre = centre + up * .008f * HeadScale,
                Radii = Vec(.136f, .112f, .138f) * HeadScale,
                Turn = tilt,
                From = 9, // or its edge would show below the bent brim
                Color = color,
                Bone = HeadBone,
                Columns = 18,
            }
        );
        AddRing(centre + up * .030f * HeadScale, tilt, .135f * HeadScale, .137f * HeadScale, .011f * HeadScale, 1.9f, band, HeadBone, 26);
    }

    /// <summary>A kite of two colours, sewn on the back of a hood: from behind it would be an egg.</summary>
    private void AddKitePatch(Solid hood)
    {
        const float Widest = .60f,
            HalfWidth = .115f;
        var guide = new Guide();
        foreach (float tilt in new[] { -60, -30, 0, 30, 60 })
            guide.Add(OnHead(0, 0, -.02f), Vector3.UnitY, Vector3.UnitZ, tilt, .4f * HeadScale);
        Wear(
            new Grid
            {
                Solid = hood,
                Guide = guide,
                Limb = Limb.Loose,
                Bone = HeadBone,
                Columns = 6,
                Rows = 8,
                Closed = false,
                Map = (u, v) =>
                {
                    // half is a share of a full turn: it grows to .115 at v = .60 and shrinks
                    // again, so v = .3 and v = .8 both give .0575. The colour below depends on
                    // whether u < .5 and v < Widest agree, which makes four alternating fields.
                    var half = HalfWidth * (v < Widest ? v / Widest : (1 - v) / (1 - Widest));
                    // The kite's middle, u = .5, is at half a turn, the back of the hood. The
                    // lower limit of .002 keeps its tips from shrinking to no width.
                    return new Vector2(.5f + (u * 2 - 1) * MathF.Max(half, .002f), Mix(.85f, 2.95f, v));
                },
                Thickness = (_, _) => .007f,
                SolidNormals = true,
                Color = (u, v) => u < .5f == v < Widest ? Palette.Accent : Palette.Cloth2,
            }
        );
    }

    /// <summary>The hood leaves an oval open for the face; its edge carries a thick coloured cord.</summary>
    /// <param name="ears">Two points instead of one, like the ears of a cat.</param>
    public void AddHood(int color, int edge, bool ears = false)
    {
        var solid = new Solid { Blend = .04f * HeadScale };
        solid.Ellipsoid(OnHead(0, .022f, -.022f), Vec(.158f, .168f, .162f) * HeadScale);
        if (!ears)
            solid.Capsule(OnHead(0, .13f, -.07f), OnHead(.010f, .185f, -.205f), .080f * HeadScale, .016f * HeadScale); // pointed end
        solid.Capsule(OnHead(0, -.02f, -.02f), OnHead(0, -.14f, -.02f), .13f * HeadScale, .10f * HeadScale);
        var centre = OnHead(0, 0, -.01f);
        var limit = .4f * HeadScale;
        // The rays turn around the z axis and go from the back of the hood to the front, so that
        // the rows end in a ring around the face. A tilt of exactly -90 would make all rays of
        // that row the same.
        var guide = new Guide();
        foreach (float tilt in new[] { -89.9f, -45, 0, 30, 60 })
            guide.Add(centre, Vector3.UnitZ, Vector3.UnitY, tilt, limit);
        // the opening reaches further back at the sides than above the forehead
        float Opening(float turns) =>
            3.42f - .22f * MathF.Pow(MathF.Abs(MathF.Sin(turns * Turn)), 2) - .25f * SmoothStep(0, -1, MathF.Cos(turns * Turn));
        // v runs from the back to the rim, and Opening gives the rim's place in guide rows: 3.42
        // above the forehead, 3.20 at the sides, 3.17 under the chin.
        var grid = new Grid
        {
            Solid = solid,
            Guide = guide,
            Limb = Limb.Loose,
            Bone = HeadBone,
            Columns = 24,
            Rows = 11,
            Map = (u, v) => new Vector2(u, Opening(u) * v),
            SolidNormals = true,
            Color = (_, _) => color,
            RimEnd = true,
            RimDepth = .03f,
        };
        Wear(grid);
        if (!ears)
            AddKitePatch(solid);
        else
            foreach (var side in Side.Both)
            {
                Vector3[] path =
                [
                    .. (
                        (Vector3[])
                            [
                                side.Mirror(.062f, .100f, -.020f),
                                side.Mirror(.092f, .165f, -.026f),
                                side.Mirror(.118f, .225f, -.036f),
                                side.Mirror(.138f, .275f, -.050f),
                            ]
                    ).Select(OnHead),
                ];
                Add(
                    new Loft
                    {
                        Path = path,
                        Up = Vector3.UnitZ,
                        Bone = HeadBone,
                        Limb = Limb.Loose,
                        Color = color,
                        Rows = 6,
                        Sides = 8,
                        CapEnd = true,
                        Section = (t, turns) => Loft.Oval(turns, Mix(.074f, .004f, t), Mix(.040f, .004f, t)) * HeadScale,
                    }
                );
            }
        var cord = new Vector3[29];
        // The cord follows the grid at v = 1, its rim, and so moves along when Opening changes. i
        // = 28 gives u = 1, the same place as u = 0, and closes the path.
        for (var i = 0; i <= 28; i++)
            cord[i] = PointOn(grid, i / 28f, 1, 0);
        AddClosedTube(cord, Vector3.UnitZ, .0125f * HeadScale, .0125f * HeadScale, edge, HeadBone, Limb.Loose, 1);
    }

    /// <summary>A closed helmet. The visor with its two lit eyes is the face picture.</summary>
    /// <param name="frame">Around the visor; like the middle of the discs at the ears when nothing is said.</param>
    public void AddHelmet(int color, int discs, int discCentres, int? frame = null)
    {
        var solid = new Solid { Blend = .05f * HeadScale };
        solid.Ellipsoid(OnHead(0, .020f, -.008f), Vec(.140f, .148f, .146f) * HeadScale);
        solid.Capsule(OnHead(0, -.05f, .035f), OnHead(0, -.112f, .060f), .100f * HeadScale, .062f * HeadScale);
        var guide = new Guide();
        foreach (float tilt in new[] { -70f, -40, 0, 40, 88 })
            guide.Add(OnHead(0, 0, 0), Vector3.UnitY, Vector3.UnitZ, tilt, .3f * HeadScale);
        // Map reads guide.LastRow, so the tilts must be added before this. The rows then cover the
        // whole guide, from -70 degrees below to 88, near the top.
        Wear(
            new Grid
            {
                Solid = solid,
                Guide = guide,
                Limb = Limb.Loose,
                Bone = HeadBone,
                Columns = 26,
                Rows = 16,
                Map = (u, v) => new Vector2(DenserInFront(u), v * guide.LastRow),
                SolidNormals = true,
                Color = (_, _) => color,
                FacePoint = FacePoint,
                Part = FigurePart.Face,
                RimStart = true,
            }
        );
        AddVisorFrame(solid, frame ?? discCentres);
        foreach (var side in Side.Both)
        {
            var sideways = TurnTo(side.Mirror(1, .05f, 0), Vector3.UnitZ);
            var ear = SkullCentre + side.Mirror(.139f, -.008f, -.004f) * HeadScale;
            Add(
                new Blob
                {
                    Centre = ear,
                    Radii = Vec(.040f, .016f, .040f) * HeadScale,
                    Turn = sideways,
                    Color = discs,
                    Bone = HeadBone,
                }
            );
            Add(
                new Blob
                {
                    Centre = ear + side.Mirror(.010f, 0, 0) * HeadScale,
                    Radii = Vec(.022f, .011f, .022f) * HeadScale,
                    Turn = sideways,
                    Color = discCentres,
                    Bone = HeadBone,
                    Line = 0,
                }
            );
        }
    }

    /// <summary>A raised edge around the drawn visor, and a ridge above it: without them a helmet is an egg.</summary>
    private void AddVisorFrame(Solid helmet, int color)
    {
        const int Steps = 9;
        // The same corners and curves as in the picture, a little further out; centimetres, downwards.
        Vector2[] curves =
        [
            new(-10.9f, -3.5f),
            new(-6, -5.4f),
            new(6, -5.4f),
            new(10.9f, -3.5f),
            new(11.1f, .8f),
            new(6.6f, 3.3f),
            new(0, 2.7f),
            new(-6.6f, 3.3f),
            new(-11.1f, .8f),
            new(-10.9f, -3.5f),
        ];
        // Ten points make three cubic Bézier curves, since neighbours share an end point: 3 * 9
        // steps and one closing point, 28 in all.
        var edge = new Vector3[3 * Steps + 1];
        for (var i = 0; i < edge.Length; i++)
        {
            // i = 13 is step 4 of the second curve, which begins at point 3, so t = 4/9. The last
            // i would ask for a fourth curve; it is held on the third with t = 1 and ends where
            // the first began.
            var (curve, t) = (Math.Min(i / Steps, 2) * 3, i == 3 * Steps ? 1 : i % Steps / (float)Steps);
            var rest = 1 - t;
            edge[i] = On(
                rest * rest * rest * curves[curve]
                    + 3 * rest * rest * t * curves[curve + 1]
                    + 3 * rest * t * t * curves[curve + 2]
                    + t * t * t * curves[curve + 3]
            );
        }
        AddClosedTube(
            edge,
            Vector3.UnitZ,
            .0075f * HeadScale,
            .0065f * HeadScale,
            color,
            HeadBone,
            Limb.Loose,
            1,
            [.. edge.Select(point => helmet.Normal(point))]
        );
        // Halfway along its top curve the frame is at .25 * -3.5 + .75 * -5.4 = -4.9, so the
        // ridge, which ends at -4.6, runs in under it without a gap.
        Add(
            new Loft
            {
                Path = [On(new(0, -13.2f)), On(new(0, -10)), On(new(0, -7)), On(new(0, -4.6f))],
                Up = Vector3.UnitZ,
                Facing = point => helmet.Normal(point),
                Bone = HeadBone,
                Limb = Limb.Loose,
                Color = color,
                CapStart = true,
                CapEnd = true,
                Section = (t, turns) => Loft.Oval(turns, Mix(.007f, .017f, t), .010f) * HeadScale,
            }
        );

        Vector3 On(Vector2 place)
        {
            // Centimetres downwards become head metres upwards, lowered by FaceDrop. The ray goes
            // straight forwards from the plane through the middle of the head, so the drawn shape
            // isn't distorted when seen from the front.
            var from = OnHead(place.X / 100, -place.Y / 100 - FaceDrop, 0);
            return from + Vector3.UnitZ * helmet.Shoot(from, Vector3.UnitZ, 0, .3f * HeadScale);
        }
    }
}
