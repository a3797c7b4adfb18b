using Vortan.Content.Geometry;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>A long moving part of the hair: ponytail, braid, strand of a mane. Lengths in head metres.</summary>
public record HairTail
{
    public required Vector3[] Points;
    public required Func<float, float> Radius;
    public float Flatness = 1.4f;
    public float Stiffness = .015f;
    public float Gravity = .35f;
    public float Wind = .8f;
    public int Segments = 6;
    public int Rows = 14;
    public Func<float, int>? ColorAlong;

    /// <summary>Loose hair ends in several points; a plait and a comb of feathers don't.</summary>
    public bool HasWisps = true;

    /// <summary>Away from the body, which pushes it that way.</summary>
    public Vector3 Outwards = -Vector3.UnitZ;

    /// <summary>How far the normals lean away from the head, so that neighbouring strands share one light shape.</summary>
    public float Calm;
}

/// <summary>Hair is modelled like clay: a cap and thick locks, whose vertices are then moved onto one blended solid so that everything flows together.</summary>
public sealed partial class FighterBuilder
{
    private readonly List<Range> hairRanges = new();
    private readonly List<HatRoom> hats = [];
    private Solid hairSolid = new(),
        capSolid = new();

    /// <summary>Thick locks cover the back of the head.</summary>
    internal bool HasMane { get; set; }

    private readonly record struct HatRoom(Vector3 Centre, Quaternion Turn, Vector3 Radii);

    /// <summary>Elevation of the hairline in degrees, by angle from the front in degrees.</summary>
    private static float HairLine(float angle)
    {
        (float Angle, float Elevation)[] line = [(0, 56), (22, 46), (42, 30), (62, 14), (80, -8), (105, -18), (125, -42), (180, -48)];
        return Along(line, angle);
    }

    /// <summary>The elevation of a line around the head at an angle from the front.</summary>
    public static float Along((float Angle, float Elevation)[] line, float angle)
    {
        for (var i = 1; i < line.Length; i++)
        {
            if (angle <= line[i].Angle)
            {
                float share = (angle - line[i - 1].Angle) / (line[i].Angle - line[i - 1].Angle);
                return Mix(line[i - 1].Elevation, line[i].Elevation, share);
            }
        }
        return line[^1].Elevation;
    }

    /// <summary>The triangles of all hair in front of the face, in the unit of its picture.</summary>
    public Vector2[] LocksBeforeFace()
    {
        const float FrontOfFace = .045f;
        var places = Mesh.Vertices.ConvertAll(vertex => (vertex.Position - SkullCentre) / HeadScale);
        return
        [
            .. Mesh
                .Indices.Chunk(3)
                .Where(corners => corners.All(i => Mesh.Vertices[i].Part == FigurePart.Hair && places[i].Z > FrontOfFace))
                .SelectMany(static corners => corners)
                .Select(i => new Vector2(places[i].X, -places[i].Y - FaceDrop) * 100),
        ];
    }

    /// <summary>The next mesh lies on the hair of this figure.</summary>
    public void SitOnHairOf(FighterBuilder wearer) => hairSolid = wearer.hairSolid;

    public void HairCap(float radius = .132f, float raise = 0)
    {
        var centre = OnHead(0, .026f, -.014f);
        var radii = Vec(radius, radius, radius * 1.02f) * HeadScale;
        var cap = new Solid();
        cap.Ellipsoid(centre, radii);
        capSolid = cap;

        hairSolid = new Solid { Blend = .022f * HeadScale };
        hairSolid.Ellipsoid(centre, radii);
        hairSolid.Ellipsoid(OnHead(0, -.065f, .125f), Vec(.098f, .125f, .100f) * HeadScale, cut: true);

        float[] tilts = [-60, -30, 0, 30, 60, 89.9f];
        var guide = new Guide();
        foreach (float tilt in tilts)
            guide.Add(SkullCentre, Vector3.UnitY, Vector3.UnitZ, tilt, .3f * HeadScale);
        var first = Mesh.Vertices.Count;
        Wear(
            new Grid
            {
                Solid = cap,
                Guide = guide,
                Limb = Limb.Loose,
                Part = FigurePart.Hair,
                Bone = HeadBone,
                Columns = 24,
                Rows = 8,
                Map = (u, v) =>
                {
                    var start = (HairLine(MathF.Abs(u - .5f) * 360) + raise + 60) / 30;
                    return new Vector2(u - .5f, Mix(start, guide.LastRow, v));
                },
                Color = (_, _) => Palette.Hair,
                Strands = 34,
                RimStart = true,
                RimDepth = .022f,
            }
        );
        hairRanges.Add(first..Mesh.Vertices.Count);
    }

    /// <summary>One thick lock along points on the head. Flatness 1 = round, 2 = half as thick as wide.</summary>
    /// <param name="root">The part of its length on which it grows thick.</param>
    public void Lock(
        float halfWidth,
        Vector3[] points,
        float flatness = 1.6f,
        int color = Palette.Hair,
        float taper = .62f,
        int rows = 8,
        float root = .23f
    )
    {
        var outwards = Vector3.Normalize(points[0] + points[^1] * .5f);
        Vector3[] path = points.Select(OnHead).ToArray();
        float Width(float t)
        {
            // The last third runs out into a point: a blunt lock is a sausage.
            var thinning = MathF.Pow(1 - t, taper) * MathF.Sqrt(MathF.Min(1, (1 - t) / .35f)) * .97f + .03f;
            // Round where it grows: from behind one looks at the roots.
            var swell = MathF.Sin(MathF.Min(1, .04f + t / root) * Pi / 2);
            return halfWidth * HeadScale * thinning * swell;
        }

        const int pieces = 6;
        for (var i = 0; i < pieces; i++)
        {
            float t0 = i / (float)pieces;
            var t1 = (i + 1f) / pieces;
            hairSolid.Blade(CatmullRom(path, t0), CatmullRom(path, t1), Width(t0), Width(t1), outwards, flatness);
        }
        hairRanges.Add(
            Add(
                new Loft
                {
                    Path = path,
                    Up = outwards,
                    Bone = HeadBone,
                    Limb = Limb.Loose,
                    Part = FigurePart.Hair,
                    Sides = 8,
                    Rows = rows,
                    ToTip = 1.45f,
                    Color = color,
                    Strands = StrandsFor(halfWidth),
                    TipShare = t => t * t * .9f,
                    CapEnd = true,
                    Section = (t, turns) => Loft.Oval(turns, Width(t), Width(t) / flatness),
                }
            )
        );
    }

    /// <summary>One round curl, which flows into its neighbours like a lock.</summary>
    public void Curl(Vector3 place, float radius)
    {
        var (centre, radii) = (OnHead(place), new Vector3(radius) * HeadScale);
        hairSolid.Ellipsoid(centre, radii);
        var first = Mesh.Vertices.Count;
        Add(
            new Blob
            {
                Centre = centre,
                Radii = radii,
                // One looks into its coil: strands that lie level would be the rings of a tree.
                Turn = TurnTo(Vector3.Normalize(place), Vector3.UnitZ),
                Color = Palette.Hair,
                Bone = HeadBone,
                Part = FigurePart.Hair,
                Columns = 9,
                Rows = 6,
            }
        );
        hairRanges.Add(first..Mesh.Vertices.Count);
    }

    private static int StrandsFor(float halfWidth) => Math.Max(2, (int)(halfWidth / .0085f));

    public void LockBothSides(float halfWidth, Vector3[] points, float flatness = 1.6f, float taper = .62f, float root = .23f)
    {
        Lock(halfWidth, points, flatness, taper: taper, root: root);
        Lock(halfWidth, points.Select(Side.Right.Mirror).ToArray(), flatness, taper: taper, root: root);
    }

    public void Add(HairTail tail)
    {
        Vector3[] curve = tail.Points.Select(OnHead).ToArray();
        var rest = new Vector3[tail.Segments + 1];
        for (var i = 0; i <= tail.Segments; i++)
            rest[i] = CatmullRom(curve, i / (float)tail.Segments);
        var up = Vector3.Normalize(Vec(.1f, .5f, tail.Outwards.Z * .9f));
        var chain = AddChain(HeadBone, rest, tail.Stiffness, tail.Gravity, tail.Wind, tail.Outwards);
        // Hair runs out into a point: cut straight, it is a piece of wood.
        float Radius(float t) => tail.Radius(t) * HeadScale * (tail.HasWisps ? MathF.Sqrt(Math.Clamp((1 - t) / .24f, .012f, 1)) : 1);
        var range = Add(
            new Loft
            {
                Path = rest,
                Up = up,
                Chain = chain,
                Part = FigurePart.Hair,
                Sides = 8,
                Rows = tail.Rows,
                Color = Palette.Hair,
                ColorAlong = tail.ColorAlong,
                Strands = StrandsFor(Enumerable.Range(0, 9).Max(i => tail.Radius(i / 8f))),
                ToTip = tail.HasWisps ? 1.25f : 1,
                TipShare = t => t * t,
                CapEnd = true,
                Section = (t, turns) => Loft.Oval(turns, Radius(t), Radius(t) / tail.Flatness),
            }
        );
        CalmNormals(range, tail.Calm);
        if (tail.HasWisps)
            foreach (var side in Side.Both)
                CalmNormals(AddWisp(tail, chain, up, side.Sign), tail.Calm);
    }

    /// <summary>A strand that leaves a tail and ends next to it.</summary>
    private Range AddWisp(HairTail tail, Chain chain, Vector3 up, float sign)
    {
        const int Points = 7;
        var (from, to) = sign > 0 ? (.30f, .93f) : (.22f, .80f);
        var (path, facing) = (new Vector3[Points], up);
        for (var i = 0; i < Points; i++)
        {
            var t = Mix(from, to, i / (Points - 1f));
            var tangent = NormalizeOr(CatmullRom(chain.Rest, t + .02f) - CatmullRom(chain.Rest, t - .02f), Vector3.UnitY);
            facing = Perpendicular(facing, tangent, Vector3.UnitZ);
            var aside = tail.Radius(t) * Mix(.35f, .80f, i / (Points - 1f)) + .012f * SmoothStep(.5f, 1, i / (Points - 1f));
            path[i] = CatmullRom(chain.Rest, t) + Vector3.Cross(facing, tangent) * (sign * aside * HeadScale);
        }
        var width = tail.Radius(Mix(from, to, .35f)) * .62f * HeadScale;
        return Add(
            new Loft
            {
                Path = path,
                Up = up,
                Chain = chain,
                OnChain = (from, to),
                Part = FigurePart.Hair,
                Sides = 4,
                Rows = 5,
                ToTip = 1.3f,
                Color = Palette.Hair,
                Strands = StrandsFor(width / HeadScale),
                TipShare = t => Mix(from, to, t) * Mix(from, to, t),
                CapEnd = true,
                Section = (t, turns) =>
                {
                    var half = width * (MathF.Sin(MathF.Min(1, t * 2.4f) * Pi / 2) * MathF.Pow(1 - t, .8f) + .02f);
                    return Loft.Oval(turns, half, half / tail.Flatness);
                },
            }
        );
    }

    /// <summary>Neighbouring strands share one large light shape when their normals lean away from the head.</summary>
    public void CalmNormals(Range range, float share)
    {
        for (var i = range.Start.Value; i < range.End.Value; i++)
        {
            var vertex = Mesh.Vertices[i];
            var away = Vector3.Normalize(vertex.Position - OnHead(0, -.08f, 0));
            vertex.Normal = Vector3.Normalize(Vector3.Lerp(vertex.Normal, away, share));
            Mesh.Vertices[i] = vertex;
        }
    }

    /// <summary>Call after the last lock: moves the surface of all hair onto the blended solid and takes its normals.</summary>
    public void FuseHair()
    {
        var depth = .008f * HeadScale;
        foreach (var range in hairRanges)
        {
            for (var i = range.Start.Value; i < range.End.Value; i++)
            {
                var vertex = Mesh.Vertices[i];
                float distance = hairSolid.Distance(vertex.Position);
                if (distance < -depth || distance > depth)
                    continue; // deep inside, or the edge over the forehead
                var normal = hairSolid.Normal(vertex.Position, .005f * HeadScale);
                vertex.Position -= normal * MathF.Min(distance, 0);
                vertex.Normal = Vector3.Normalize(Vector3.Lerp(vertex.Normal, normal, .85f));
                Mesh.Vertices[i] = vertex;
            }
        }
        hairRanges.Clear();
        if (HasBeard)
            LayBeard();
        foreach (var hat in hats)
            Press(hat);
    }

    internal bool HasBeard { get; set; }

    /// <summary>A beard lies on the chest, not in it, and its end stays there when the head bends down or back.</summary>
    private void LayBeard()
    {
        const float Room = .040f,
            MostCarried = .65f;
        for (var i = 0; i < Mesh.Vertices.Count; i++)
        {
            var vertex = Mesh.Vertices[i];
            if (vertex.Part != FigurePart.Hair || (int)vertex.Bones.X != HeadBone)
                continue;
            var place = (vertex.Position - OnHead(0, 0, 0)) / HeadScale;
            var hangs = SmoothStep(-.12f, -.27f, place.Y) * SmoothStep(0, .05f, place.Z);
            if (hangs <= 0)
                continue;
            var inside = Room * Height - Body.Distance(vertex.Position);
            if (inside > 0)
                vertex.Position.Z += inside;
            vertex.Bones = new Vector4(HeadBone, Rig.Chest, 0, 0);
            vertex.Weights = new Vector4(1 - MostCarried * hangs, MostCarried * hangs, 0, 0);
            Mesh.Vertices[i] = vertex;
        }
    }

    /// <summary>Hair under a hat lies flat, however wild it is. Call it for everything that covers the crown; measures in head metres.</summary>
    public void PressHair(Vector3 centre, Quaternion turn, Vector3 radii) => hats.Add(new(centre, turn, radii * HeadScale));

    private void Press(HatRoom hat)
    {
        const float Free = .8f;
        for (var i = 0; i < Mesh.Vertices.Count; i++)
        {
            var vertex = Mesh.Vertices[i];
            if (vertex.Part != FigurePart.Hair || (int)vertex.Bones.X != HeadBone)
                continue;
            var place = Vector3.Transform(vertex.Position - hat.Centre, Quaternion.Conjugate(hat.Turn));
            var reach = (place / hat.Radii).Length();
            if (place.Y < 0 || reach <= Free)
                continue;
            // What stood highest still lies on top, so that locks stay visible without the hat. Below the brim they come out again.
            var pressed = (Free + (1 - Free) * (1 - MathF.Exp((Free - reach) / (1 - Free)))) / reach;
            vertex.Position = hat.Centre + Vector3.Transform(place * Mix(1, pressed, SmoothStep(0, .02f * HeadScale, place.Y)), hat.Turn);
            Mesh.Vertices[i] = vertex;
        }
    }
}
