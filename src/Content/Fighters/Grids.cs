using Vortan.Content.Geometry;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>A regular grid shot onto a solid: skin, shirt, sleeve, belt. u runs around (0..1), v along (0..1).</summary>
public class Grid
{
    public required Solid Solid;
    public required Guide Guide;
    public Limb Limb = Limb.Trunk;
    public FigurePart Part;
    public int Bone = -1; // >= 0: rigidly on one bone
    public int Columns = 16;
    public int Rows = 8;
    public float FromRow;
    public float ToRow;
    public Func<float, float, Vector2>? Map; // (u, v) -> (turns from the front, row)
    public Func<float, float, float> Thickness = (_, _) => 0;
    public Func<float, float, int> Color = (_, _) => Palette.Skin;
    public Func<float, float, float> TipShare = (_, _) => 0;
    public Func<Vector3, float, Vector2>? FacePoint; // (position, u) -> place in the face picture
    public int Strands; // of hair, all around
    public Func<Vector3, Vector3>? Normal;
    public bool SolidNormals; // normals of the solid: overlapping grids then show no seam
    public float GrowsOut; // up to this v the same: a sleeve begins within the jacket
    public float Sinks; // metres below its start that this moves with: a belt stays on hips that bend away from the waist
    public bool Closed = true;

    /// <summary>A jacket that passes into sleeves.</summary>
    public bool HasArmholes;

    /// <summary>The armhole to which it is sewn at its start, point by point.</summary>
    public (Vector3 Point, Vector3 Normal)[]? Armhole;
    public bool RimStart;
    public bool RimEnd;
    public bool RimSides;
    public float RimDepth = .02f;

    /// <summary>How far up (in v) the rim at the end closes on the limb, so that the sleeve doesn't look empty.</summary>
    public float RimReach;
    public int RimColor = -1;
    public float Line = 1;
    public Func<Vector3, float>? LineAt;

    /// <summary>Where along it the rows lie; evenly, if none.</summary>
    public float[]? Steps;

    public float Along(int row) => Steps?[row] ?? row / (float)Rows;

    public Vector2 Place(float u, float v) => Map?.Invoke(u, v) ?? new Vector2(u, Mix(FromRow, ToRow, v));
}

public sealed partial class FighterBuilder
{
    // ---- guides along the body; the comments name the rows ----

    /// <summary>0-2 below the pelvis up to the hips, 3 waist, 4 ribs, 5 chest, 6-8 over the shoulders to the neck.</summary>
    public Guide TorsoGuide()
    {
        var up = Vector3.UnitY;
        var front = Vector3.UnitZ;
        var pelvis = Joint(Rig.Pelvis);
        var chest = Joint(Rig.Chest);
        var limit = .34f * Height;
        return new Guide()
            .Add(pelvis, up, front, -80, limit)
            .Add(pelvis, up, front, -40, limit)
            .Add(pelvis, up, front, 0, limit)
            .Add(Joint(Rig.Spine1), up, front, 0, limit)
            .Add(Joint(Rig.Spine2), up, front, 0, limit)
            .Add(chest, up, front, 0, limit)
            .Add(chest + Vec(0, .01f, 0) * Height, up, front, 30, limit)
            .Add(chest + Vec(0, .02f, 0) * Height, up, front, 52, limit)
            .Add(chest + Vec(0, .05f, -.01f) * Height, up, front, 66, limit);
    }

    public Guide NeckGuide() =>
        new Guide()
            .Add(Joint(Rig.Neck) - Vec(0, .03f, .01f) * Height, Vector3.UnitY, Vector3.UnitZ, 0, .16f * Height)
            .Add(Joint(Rig.Head) + Vec(0, .04f, 0) * Height, Vector3.UnitY, Vector3.UnitZ, 0, .1f * Height);

    /// <summary>0 inside the shoulder, 1 shoulder, 2 upper arm, 3 elbow, 4 forearm, 5 wrist.</summary>
    public Guide ArmGuide(Side side, float reach = 1)
    {
        var front = Vector3.UnitZ;
        var shoulder = Joint(side.Arm1);
        var elbow = Joint(side.Arm2);
        var hand = Joint(side.Hand);
        var axis = elbow - shoulder;
        var upperLimit = reach * .105f * Height * MathF.Max(1, Rig.Proportions.UpperArm);
        var lowerLimit = reach * .12f * Height * MathF.Max(1, Rig.Proportions.Forearm);
        return new Guide()
            .Add(shoulder - Vector3.Normalize(axis) * .04f * Height, axis, front, 0, upperLimit)
            .Add(shoulder, axis, front, 0, upperLimit)
            .Add(Vector3.Lerp(shoulder, elbow, .5f), axis, front, 0, upperLimit)
            .Add(elbow, hand - shoulder, front, 0, upperLimit)
            .Add(Vector3.Lerp(elbow, hand, .5f), hand - elbow, front, 0, lowerLimit)
            .Add(hand, hand - elbow, front, 0, lowerLimit);
    }

    /// <summary>The same rows as an arm's from 1 on. It begins deep within the shoulder, or the upper side would begin outside the jacket.</summary>
    private Guide SleeveGuide(Side side)
    {
        var arm = ArmGuide(side);
        var (shoulder, axis) = (arm.At(1), Joint(side.Arm2) - Joint(side.Arm1));
        var guide = new Guide().Add(shoulder.Origin - shoulder.Axis * .10f * Height, axis, Vector3.UnitZ, 0, shoulder.Limit);
        for (var row = 1; row <= arm.LastRow; row++)
        {
            var station = arm.At(row);
            guide.Add(station.Origin, station.Axis, station.Front, 0, station.Limit);
        }
        return guide;
    }

    /// <summary>How far the trunk reaches sideways; what lies beyond belongs to the arms.</summary>
    private float Armhole => MathF.Max(Joint(Side.Left.Arm1).X + .015f * Height, (.146f * Rig.Proportions.Chest + .030f) * Height);

    /// <summary>The row of an arm at which a jacket of this thickness passes into the sleeve: on the shoulder, and in the fold of the armpit.</summary>
    private float SeamRow(Guide sleeve, float turns, float thickness)
    {
        const float Last = 2.4f;
        var (chest, floor) = (Joint(Rig.Chest), Joint(Rig.Spine2).Y);
        float seam = 0,
            free = Last;
        for (var row = Last - .1f; row > 0 && seam == 0; row -= .1f)
        {
            if (IsOnTrunk(row))
                seam = row;
            else
                free = row;
        }
        for (var i = 0; i < 7; i++)
        {
            var middle = (seam + free) / 2;
            if (IsOnTrunk(middle))
                seam = middle;
            else
                free = middle;
        }
        return seam;

        bool IsOnTrunk(float row)
        {
            var station = sleeve.At(row);
            var direction = station.Direction(turns);
            var point = station.Origin + direction * Body.Shoot(station.Origin, direction, thickness * Height, station.Limit);
            if (MathF.Abs(point.X) > Armhole)
                return false;
            var from = chest with { Y = Math.Clamp(point.Y, floor, chest.Y) };
            for (var i = 1; i < 12; i++)
                if (Body.Distance(Vector3.Lerp(from, point, i / 12f)) > (thickness - .001f) * Height)
                    return false;
            return true;
        }
    }

    /// <summary>0 hip, 1 thigh, 2 knee, 3 shin, 4 ankle.</summary>
    public Guide LegGuide(Side side)
    {
        var front = Vector3.UnitZ;
        var hip = Joint(side.Leg1);
        var knee = Joint(side.Leg2);
        var ankle = Joint(side.Foot);
        var limit = .2f * Height;
        return new Guide()
            .Add(hip + Vec(0, .01f, 0) * Height, knee - hip, front, 0, limit)
            .Add(Vector3.Lerp(hip, knee, .5f), knee - hip, front, 0, limit)
            .Add(knee, ankle - hip, front, 0, limit)
            .Add(Vector3.Lerp(knee, ankle, .5f), ankle - knee, front, 0, limit)
            .Add(ankle, ankle - knee, front, 0, limit);
    }

    /// <summary>Rays of the chest must not run into the arms, rays of a leg not into the other leg. Hips are as wide as they are.</summary>
    private float RayLimit(Limb part, in Station station, Vector3 direction)
    {
        var sideways = MathF.Abs(direction.X);
        if (part == Limb.Trunk && sideways > 1e-4f && station.Origin.Y > Joint(Rig.Spine1).Y)
            return MathF.Min(station.Limit, Armhole / sideways);
        var towardsOtherLeg = direction.X * station.Origin.X < -1e-5f;
        if (part is Limb.LeftLeg or Limb.RightLeg && towardsOtherLeg)
            return MathF.Min(station.Limit, MathF.Abs(station.Origin.X) / sideways);
        return station.Limit;
    }

    private Vector3 PointOn(Grid grid, float u, float v, float thickness)
    {
        var place = grid.Place(u, v);
        var station = grid.Guide.At(place.Y);
        var direction = station.Direction(place.X);
        float distance = grid.Solid.Shoot(station.Origin, direction, thickness * Height, RayLimit(grid.Limb, station, direction));
        return station.Origin + direction * distance;
    }

    /// <summary>Shoots the grid, colours it and folds its free edges inwards so that cloth looks thick.</summary>
    public void Wear(Grid grid)
    {
        RoundJoint(grid);
        var stride = grid.Columns + 1;
        var points = new Vector3[stride * (grid.Rows + 1)];
        for (var row = 0; row <= grid.Rows; row++)
        {
            for (var column = 0; column <= grid.Columns; column++)
            {
                float u = column / (float)grid.Columns;
                float v = grid.Along(row);
                points[row * stride + column] = PointOn(grid, u, v, grid.Thickness(u, v));
            }
        }
        Vector3[] normals = GridNormals(grid, points);
        var carriers = Carriers(grid, points);

        // Where an arm begins within the chest nothing shows, and nothing shall come out when the arm moves.
        bool[]? isDeep = grid.Limb is Limb.LeftArm or Limb.RightArm ? [.. points.Select(p => Body.Distance(p) < -.012f * Height)] : null;

        // a vertex is shared by all squares of its colour
        var known = new Dictionary<(int Point, int Color), int>();
        int VertexAt(int point, int color)
        {
            if (!known.TryGetValue((point, color), out int index))
            {
                float u = point % stride / (float)grid.Columns;
                float v = grid.Along(point / stride);
                index = AddVertex(
                    points[point],
                    normals[point],
                    normals[point],
                    color,
                    grid.TipShare(u, v),
                    grid.LineAt?.Invoke(points[point]) ?? grid.Line,
                    grid.Limb,
                    grid.Bone,
                    grid.Part,
                    carriers[point]
                );
                if (grid.FacePoint != null || grid.Strands > 0)
                {
                    var vertex = Mesh.Vertices[index];
                    vertex.Strand = u * grid.Strands;
                    if (grid.FacePoint != null)
                        vertex.PicturePoint = grid.FacePoint(points[point], u);
                    Mesh.Vertices[index] = vertex;
                }
                known[(point, color)] = index;
            }
            return index;
        }

        var armholes = grid.HasArmholes ? new Armholes(this, grid, VertexAt) : null;
        for (var row = 0; row < grid.Rows; row++)
        {
            for (var column = 0; column < grid.Columns; column++)
            {
                var color = grid.Color((column + .5f) / grid.Columns, (grid.Along(row) + grid.Along(row + 1)) / 2);
                if (color < 0)
                    continue; // a hole
                var corner = row * stride + column;
                if (armholes?.Cut(row, column, color) == true)
                    continue;
                if (isDeep != null && isDeep[corner] && isDeep[corner + 1] && isDeep[corner + stride] && isDeep[corner + stride + 1])
                    continue;
                Mesh.Quad(
                    VertexAt(corner + stride, color),
                    VertexAt(corner + stride + 1, color),
                    VertexAt(corner + 1, color),
                    VertexAt(corner, color)
                );
            }
        }
        if (armholes != null)
            foreach (var side in Side.Both)
                armholesOf[ArmOf(side)] = armholes.Outline(side);
        if (grid.Armhole is { Length: > 2 } armhole)
            Sew(grid, armhole, points, VertexAt);
        AddRims(grid, points, normals, carriers, stride);
    }

    /// <summary>
    /// More rows where a knee or an elbow bends. With one of them there, all that is around the joint would end in a spike.
    /// </summary>
    private void RoundJoint(Grid grid)
    {
        const float Elbow = 3,
            Knee = 2,
            TooNear = .013f;
        if (grid.Bone >= 0 || grid.Limb is Limb.Trunk or Limb.Loose || grid.Rows < 2)
            return;
        var joint = grid.Limb is Limb.LeftArm or Limb.RightArm ? Elbow : Knee;
        float RowAt(float v) => grid.Place(.25f, v).Y;
        var (start, end) = (RowAt(0), RowAt(1));
        // Metres from one row of the guide to the next.
        var unit = joint == Elbow ? Rig.ArmLength / 4 : Rig.LegLength / 4;
        var steps = Enumerable.Range(0, grid.Rows + 1).Select(row => row / (float)grid.Rows).ToList();
        foreach (var away in (float[])(joint == Elbow ? [-.012f, .012f, -.036f, .036f] : [-.012f, .012f, -.029f, .029f, -.048f, .048f]))
        {
            var v = (joint + away * Height / unit - start) / (end - start);
            if (v is <= 0 or >= 1)
                continue;
            steps.RemoveAll(step => step is > 0 and < 1 && MathF.Abs((step - v) * (end - start)) * unit < TooNear * Height);
            steps.Add(v);
        }
        steps.Sort();
        (grid.Steps, grid.Rows) = ([.. steps], steps.Count - 1);
    }

    private readonly Dictionary<Limb, (Vector3 Point, Vector3 Normal)[]> armholesOf = [];

    /// <summary>Closes the way between an armhole and the start of a sleeve: however an arm moves, both hold together.</summary>
    private void Sew(Grid grid, (Vector3 Point, Vector3 Normal)[] armhole, Vector3[] points, Func<int, int, int> vertexAt)
    {
        var color = grid.Color(.5f, 0);
        int[] hole = [.. armhole.Select(at => AddVertex(at.Point, at.Normal, at.Normal, color, 0, grid.Line, Limb.Trunk))];
        var first = Enumerable.Range(0, hole.Length).MinBy(i => Vector3.Distance(armhole[i].Point, points[0]));
        int Hole(int i) => (first + i) % hole.Length;
        var (along, around) = (0, 0);
        while (along < hole.Length || around < grid.Columns)
        {
            var sleeveIsNearer =
                Vector3.Distance(points[around + 1], armhole[Hole(along)].Point)
                < Vector3.Distance(points[around], armhole[Hole(along + 1)].Point);
            if (along == hole.Length || (around < grid.Columns && sleeveIsNearer))
            {
                Mesh.Triangle(vertexAt(around, color), vertexAt(around + 1, color), hole[Hole(along)]);
                around++;
            }
            else
            {
                Mesh.Triangle(hole[Hole(along + 1)], hole[Hole(along)], vertexAt(around, color));
                along++;
            }
        }
    }

    /// <summary>
    /// The skin under each point of an arm: a sleeve that took its weights from where it is itself would sink into a bent shoulder. At its
    /// root it moves like the jacket around it.
    /// </summary>
    private Vector3[] Carriers(Grid grid, Vector3[] points)
    {
        var stride = grid.Columns + 1;
        if (grid.Sinks > 0)
            return [.. points.Select((point, i) => point - Vector3.UnitY * grid.Sinks * Height * (1 - grid.Along(i / stride)))];
        if (grid.Bone >= 0 || grid.Limb is not (Limb.LeftArm or Limb.RightArm))
            return points;
        return
        [
            .. points.Select(
                (point, i) =>
                {
                    var (u, v) = (i % stride / (float)grid.Columns, grid.Along(i / stride));
                    var row = grid.Place(u, v).Y;
                    var share =
                        grid.GrowsOut > 0 ? SmoothStep(0, .5f, row - grid.Place(u, 0).Y)
                        : grid.Thickness(u, v) > 0 ? SmoothStep(.8f, 1.3f, row)
                        : 0;
                    return share > 0 ? Vector3.Lerp(point, PointOn(grid, u, v, 0), share) : point;
                }
            ),
        ];
    }

    /// <summary>
    /// Cuts a jacket along the seams at which the sleeves begin. What went on within them would come out in rags as soon as an arm rises.
    /// </summary>
    private sealed class Armholes(FighterBuilder builder, Grid grid, Func<int, int, int> vertexAt)
    {
        private readonly Dictionary<(int, int, int), int> seam = [];

        /// <summary>From each point of a seam to the next.</summary>
        private readonly Dictionary<Vector3, (Vector3 Point, Vector3 Normal)> following = [];

        /// <summary>All around one arm.</summary>
        public (Vector3 Point, Vector3 Normal)[] Outline(Side side)
        {
            var rest = following.Keys.Where(point => point.X * side.Sign > 0).ToHashSet();
            List<(Vector3, Vector3)> longest = [];
            while (rest.Count > 0)
            {
                var outline = new List<(Vector3, Vector3)>();
                for (var at = rest.First(); rest.Remove(at); at = outline[^1].Item1)
                    outline.Add(following[at]);
                if (outline.Count > longest.Count)
                    longest = outline;
            }
            return [.. longest];
        }

        /// <returns>False when the whole square shows.</returns>
        public bool Cut(int row, int column, int color)
        {
            var stride = grid.Columns + 1;
            (int Column, int Row)[] corners = [(column, row + 1), (column + 1, row + 1), (column + 1, row), (column, row)];
            bool[] isBeyond = [.. corners.Select(at => IsBeyond(Place(at)))];
            if (!isBeyond.Contains(true))
                return false;
            var outline = new List<(int Vertex, bool IsOnSeam)>();
            for (var i = 0; i < 4; i++)
            {
                var next = (i + 1) % 4;
                if (!isBeyond[i])
                    outline.Add((vertexAt(corners[i].Row * stride + corners[i].Column, color), false));
                if (isBeyond[i] != isBeyond[next])
                    outline.Add((isBeyond[i] ? OnSeam(corners[next], corners[i], color) : OnSeam(corners[i], corners[next], color), true));
            }
            for (var i = 1; i + 1 < outline.Count; i++)
                builder.Mesh.Triangle(outline[0].Vertex, outline[i].Vertex, outline[i + 1].Vertex);
            for (var i = 0; i < outline.Count; i++)
                if (outline[i].IsOnSeam && outline[(i + 1) % outline.Count] is { IsOnSeam: true } to)
                {
                    var (start, end) = (builder.Mesh.Vertices[outline[i].Vertex].Position, builder.Mesh.Vertices[to.Vertex]);
                    if (start != end.Position)
                        following[start] = (end.Position, end.Normal);
                }
            return true;
        }

        private Vector2 Place((int Column, int Row) at) => new(at.Column / (float)grid.Columns, at.Row / (float)grid.Rows);

        private bool IsBeyond(Vector2 at)
        {
            var place = grid.Place(at.X, at.Y);
            var station = grid.Guide.At(place.Y);
            var direction = station.Direction(place.X);
            var limit = builder.RayLimit(grid.Limb, station, direction);
            // Further down a broad body may be a little wider than its shoulders. Arms reach far beyond.
            var depth = (builder.Joint(Side.Left.Arm1).Y - station.Origin.Y - direction.Y * limit) / builder.Height;
            var reach = limit + .03f * builder.Height * SmoothStep(.10f, .14f, depth);
            return reach < station.Limit
                && grid.Solid.Shoot(station.Origin, direction, grid.Thickness(at.X, at.Y) * builder.Height, station.Limit) > reach;
        }

        private int OnSeam((int Column, int Row) within, (int Column, int Row) beyond, int color)
        {
            var stride = grid.Columns + 1;
            var key = (within.Row * stride + within.Column, beyond.Row * stride + beyond.Column, color);
            if (seam.TryGetValue(key, out var index))
                return index;
            var (from, to) = (Place(within), Place(beyond));
            for (var i = 0; i < 9; i++)
            {
                var middle = (from + to) / 2;
                if (IsBeyond(middle))
                    to = middle;
                else
                    from = middle;
            }
            var point = builder.PointOn(grid, from.X, from.Y, grid.Thickness(from.X, from.Y));
            var normal = grid.Solid.Normal(point);
            return seam[key] = builder.AddVertex(point, normal, normal, color, 0, grid.Line, grid.Limb);
        }
    }

    private static Vector3[] GridNormals(Grid grid, Vector3[] points)
    {
        var stride = grid.Columns + 1;
        Vector3 At(int column, int row)
        {
            var wrapped = grid.Closed ? (column + grid.Columns) % grid.Columns : Math.Clamp(column, 0, grid.Columns);
            return points[Math.Clamp(row, 0, grid.Rows) * stride + wrapped];
        }

        var normals = new Vector3[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var column = i % stride;
            var row = i / stride;
            var cross = Vector3.Cross(At(column, row + 1) - At(column, row - 1), At(column + 1, row) - At(column - 1, row));
            if (grid.Normal != null)
                normals[i] = grid.Normal(points[i]);
            else if (grid.SolidNormals || cross.LengthSquared() < 1e-14f)
                normals[i] = grid.Solid.Normal(points[i]);
            else
            {
                normals[i] = Vector3.Normalize(cross);
                var within = 1 - SmoothStep(grid.GrowsOut * .5f, grid.GrowsOut, grid.Along(row));
                if (grid.GrowsOut > 0 && within > 0)
                    normals[i] = Vector3.Normalize(Vector3.Lerp(normals[i], grid.Solid.Normal(points[i]), within));
            }
        }
        return normals;
    }

    private void AddRims(Grid grid, Vector3[] points, Vector3[] normals, Vector3[] carriers, int stride)
    {
        if (grid.RimStart)
            AddRim(grid, points, normals, carriers, grid.Columns, i => i, i => new Vector2(i / (float)grid.Columns, 0), false);
        if (grid.RimEnd)
            AddRim(
                grid,
                points,
                normals,
                carriers,
                grid.Columns,
                i => grid.Rows * stride + i,
                i => new Vector2(i / (float)grid.Columns, 1),
                true
            );
        if (grid.RimSides)
        {
            AddRim(grid, points, normals, carriers, grid.Rows, i => i * stride, i => new Vector2(0, grid.Along(i)), true);
            AddRim(grid, points, normals, carriers, grid.Rows, i => i * stride + grid.Columns, i => new Vector2(1, grid.Along(i)), false);
        }
    }

    private void AddRim(
        Grid grid,
        Vector3[] points,
        Vector3[] normals,
        Vector3[] carriers,
        int count,
        Func<int, int> pointAt,
        Func<int, Vector2> placeAt,
        bool flip
    )
    {
        var previousOuter = -1;
        var previousInner = -1;
        for (var i = 0; i <= count; i++)
        {
            var point = pointAt(i);
            var place = placeAt(i);
            var outer = points[point];
            var inner =
                grid.RimReach > 0
                    ? PointOn(grid, place.X, place.Y - grid.RimReach, .002f)
                    : PointOn(grid, place.X, place.Y, grid.Thickness(place.X, place.Y) - grid.RimDepth);
            var color =
                grid.RimColor >= 0
                    ? grid.RimColor
                    : Math.Max(0, grid.Color(Math.Clamp(place.X, .001f, .999f), Math.Clamp(place.Y, .001f, .999f)));

            // the rim faces along the cloth, away from it, unless it shall not be seen as one
            var along = points[pointAt(Math.Min(i + 1, count))] - points[pointAt(Math.Max(i - 1, 0))];
            var facing =
                grid.Normal != null ? normals[point] : NormalizeOr(Vector3.Cross(along, outer - inner) * (flip ? -1 : 1), normals[point]);
            var outerIndex = AddVertex(
                outer,
                facing,
                normals[point],
                color,
                0,
                grid.Line,
                grid.Limb,
                grid.Bone,
                grid.Part,
                carriers[point]
            );
            Vector3? innerCarrier = grid.RimReach > 0 ? null : carriers[point];
            var innerIndex = AddVertex(inner, facing, Vector3.Zero, color, 0, 0, grid.Limb, grid.Bone, grid.Part, innerCarrier);
            if (i > 0 && flip)
                Mesh.Quad(previousOuter, previousInner, innerIndex, outerIndex);
            else if (i > 0)
                Mesh.Quad(outerIndex, innerIndex, previousInner, previousOuter);
            previousOuter = outerIndex;
            previousInner = innerIndex;
        }
    }
}
