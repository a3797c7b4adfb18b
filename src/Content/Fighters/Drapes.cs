using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Cloth that hangs from a ring of the torso: coat tails, robes, capes.</summary>
public record Drape
{
    public required float Row; // on the torso guide
    public required float FromTurn; // 0 = front, .25 = right, .5 = back
    public required float ToTurn;
    public required int Color;
    public int Chains = 6;
    public int Segments = 4;
    public int Strips = 3; // between two chains: a round hem needs some
    public float Length = .5f;
    public Func<float, float> LengthAt = _ => 1; // share of Length, by angle
    public float Lean = .25f; // how far it stands away from the legs
    public float Thickness = .045f;
    public int Trim = -1;
    public int Lining = -1;
    public int Bone = Rig.Pelvis;
    public float Stiffness = .03f;
    public float Gravity = .7f;
    public float Wind = .8f;

    /// <summary>Metres by which it bulges over each chain and falls in between, at its lower edge: what hangs evenly is a barrel.</summary>
    public float Fold;

    /// <summary>All around: its two edges are sewn together, or every step would open it.</summary>
    public bool IsClosed => ToTurn - FromTurn >= 1;
}

public sealed partial class FighterBuilder
{
    private Chain AddChain(int parent, Vector3[] rest, float stiffness, float gravity, float wind, Vector3 outwards)
    {
        var chain = new Chain
        {
            Parent = parent,
            FirstBone = Rig.Count + chainBones,
            Rest = rest,
            Stiffness = stiffness,
            Gravity = gravity,
            Wind = wind,
            Outwards = outwards,
        };
        chainBones += chain.Segments;
        Chains.Add(chain);
        return chain;
    }

    /// <summary>One cloth over several chains: every vertex follows its two neighbours, so the cloth never tears into strips.</summary>
    public void Hang(Drape drape)
    {
        var chains = new Chain[drape.Chains];
        for (var i = 0; i < drape.Chains; i++)
            chains[i] = HangingChain(drape, Mix(drape.FromTurn, drape.ToTurn, i / (drape.Chains - 1f)));
        foreach (var chain in chains[..^1])
            chain.JoinsNext = true;

        var columns = (drape.Chains - 1) * drape.Strips;
        var rows = drape.Segments * 2;
        var stride = columns + 1;
        var points = new Vector3[stride * (rows + 1)];
        for (var row = 0; row <= rows; row++)
        {
            Vector3[] ring = chains.Select(chain => CatmullRom(chain.Rest, row / (float)rows)).ToArray();
            for (var column = 0; column <= columns; column++)
            {
                var outwards = Vector3.Lerp(
                    chains[column / drape.Strips].Outwards,
                    chains[Math.Min(column / drape.Strips + 1, drape.Chains - 1)].Outwards,
                    column % drape.Strips / (float)drape.Strips
                );
                var fold = drape.Fold * Height * row / rows * MathF.Cos(column * Turn / drape.Strips);
                points[row * stride + column] = CatmullRom(ring, column / (float)columns) + outwards * fold;
            }
        }

        // outside and lining meet at all edges, which gives a closed thin shape with a proper outline
        var lining = drape.Lining >= 0 ? drape.Lining : drape.Color;
        foreach (int face in new[] { 1, -1 })
        {
            var first = Mesh.Vertices.Count;
            AddDrapeVertices(drape, chains, points, columns, rows, face, face > 0 ? drape.Color : lining);
            var trimFirst = first;
            if (drape.Trim >= 0)
            {
                trimFirst = Mesh.Vertices.Count;
                AddDrapeVertices(drape, chains, points, columns, rows, face, drape.Trim);
            }
            for (var row = 0; row < rows; row++)
            {
                var start = row == rows - 1 ? trimFirst : first;
                for (var column = 0; column < columns; column++)
                {
                    var corner = start + row * stride + column;
                    if (face > 0)
                        Mesh.Quad(corner, corner + 1, corner + stride + 1, corner + stride);
                    else
                        Mesh.Quad(corner, corner + stride, corner + stride + 1, corner + 1);
                }
            }
        }
    }

    private Chain HangingChain(Drape drape, float turn)
    {
        var station = TorsoGuide().At(drape.Row);
        var direction = station.Direction(turn);
        float distance = Body.Shoot(station.Origin, direction, drape.Thickness * Height, RayLimit(Limb.Trunk, station, direction));
        var root = station.Origin + direction * distance;
        var outwards = Vector3.Normalize(direction with { Y = 0 });
        var fall = Vector3.Normalize(-Vector3.UnitY + outwards * drape.Lean);
        float length = drape.Length * drape.LengthAt(turn) * Height;

        var rest = new Vector3[drape.Segments + 1];
        for (var i = 0; i <= drape.Segments; i++)
            rest[i] = root + fall * (length * i / drape.Segments);
        return AddChain(drape.Bone, rest, drape.Stiffness, drape.Gravity, drape.Wind, outwards);
    }

    private void AddDrapeVertices(Drape drape, Chain[] chains, Vector3[] points, int columns, int rows, int face, int color)
    {
        var stride = columns + 1;
        for (var row = 0; row <= rows; row++)
        {
            for (var column = 0; column <= columns; column++)
            {
                Vector3 At(int c, int r) =>
                    points[Math.Clamp(r, 0, rows) * stride + (drape.IsClosed ? (c + columns) % columns : Math.Clamp(c, 0, columns))];
                var along = At(column + 1, row) - At(column - 1, row);
                var down = At(column, row + 1) - At(column, row - 1);
                var normal = Vector3.Normalize(Vector3.Cross(along, down)) * face;
                var edge = (!drape.IsClosed && (column == 0 || column == columns)) || row == 0 || row == rows;
                var outline = normal;
                if (edge)
                {
                    var beyond = At(column, row) - At(Math.Clamp(column, 1, columns - 1), Math.Min(row, rows - 1));
                    outline = NormalizeOr(beyond, normal);
                }
                var position = At(column, row) + normal * (edge ? 0 : .006f * Height);
                var index = AddVertex(position, normal, outline, color, row / (float)rows, .8f, Limb.Trunk, 0);

                var vertex = Mesh.Vertices[index];
                var left = Math.Min(column / drape.Strips, chains.Length - 2);
                var share = column / (float)drape.Strips - left;
                var right = left + 1;
                if (drape.IsClosed && column % columns == 0)
                    (left, right, share) = (0, chains.Length - 1, .5f);
                chains[left].Blend(row / (float)rows, out int upperA, out int lowerA, out float lowerShare);
                chains[right].Blend(row / (float)rows, out int upperB, out int lowerB, out _);
                vertex.Bones = new Vector4(upperA, lowerA, upperB, lowerB);
                vertex.IsSewn = IsCloth(color);
                vertex.PicturePoint = ClothesPicture.PlaceOnDrape(column * 2f / columns - 1, row / (float)rows);
                vertex.Weights = new Vector4(
                    (1 - share) * (1 - lowerShare),
                    (1 - share) * lowerShare,
                    share * (1 - lowerShare),
                    share * lowerShare
                );
                Mesh.Vertices[index] = vertex;
            }
        }
    }

    /// <summary>A soft band on one chain: scarf tails, sash ends, ribbons. It flies in waves even without wind. Half width by t, in metres.</summary>
    public void Ribbon(
        Vector3 root,
        Vector3 direction,
        float length,
        float wave,
        Func<float, float> halfWidth,
        int color,
        int tip,
        int parent,
        int segments = 7,
        float stiffness = .05f,
        float wind = 1,
        Vector3? facing = null
    )
    {
        var way = Vector3.Normalize(direction);
        var rest = new Vector3[segments + 1];
        for (var i = 0; i <= segments; i++)
        {
            float t = i / (float)segments;
            rest[i] = root + (way * length * t + Vec(0, wave * MathF.Sin(t * 5.4f + .4f) * t, 0)) * Height;
        }
        var flatAxis = Vector3.Normalize(facing ?? Vec(.1f, .8f, .6f));
        var chain = AddChain(parent, rest, stiffness, .2f, wind, Vector3.Zero);
        Add(
            new Loft
            {
                Path = rest,
                Up = flatAxis,
                Chain = chain,
                Sides = 6,
                Rows = segments * 2,
                Color = color,
                ColorAlong = t => t is > .815f and < .88f ? tip : color,
                CapEnd = true,
                Section = (t, turns) => Loft.Oval(turns, halfWidth(t) * Height, .005f * Height),
            }
        );
    }

    /// <summary>A thin band that hangs from the belt, swings with every step and ends in a broad edge of the other colour. It never stands up.</summary>
    public void HangBand(Vector3 root, Vector3 fall, float length, float halfWidth, int color, int tip, Vector3 outwards)
    {
        const int Segments = 6;
        var way = Vector3.Normalize(fall) * length * Height;
        Vector3[] rest = [.. Enumerable.Range(0, Segments + 1).Select(i => root + way * i / Segments)];
        Add(
            new Loft
            {
                Path = rest,
                Up = outwards,
                // Heavy, so that it doesn't cover the face of a fighter who is blown away.
                Chain = AddChain(Rig.Pelvis, rest, .10f, .9f, .2f, outwards),
                Sides = 6,
                Rows = Segments * 4,
                Color = color,
                ColorAlong = t => t > .74f ? tip : color,
                CapEnd = true,
                Section = (t, turns) => Loft.Oval(turns, halfWidth * Mix(.5f, 1, SmoothStep(0, .5f, t)) * Height, .004f * Height),
            }
        );
    }

    /// <summary>
    /// The end of a scarf: soft cloth, gathered where it is tied, in folds down to a straight hem. It hangs slanting, and trails
    /// behind a runner.
    /// </summary>
    /// <param name="twist">How far it turns about itself; seen from its edge, it would otherwise be a line.</param>
    public void HangCloth(Vector3 root, Vector3 fall, float length, float halfWidth, float twist, int color, int tip, int parent)
    {
        const int Segments = 7;
        const float Fold = .017f,
            Wave = .020f,
            Sag = .16f;
        var way = Vector3.Normalize(fall);
        var face = Perpendicular(-Vector3.UnitZ, way, Vector3.UnitY);
        Vector3[] rest =
        [
            .. Enumerable
                .Range(0, Segments + 1)
                .Select(i => i / (float)Segments)
                .Select(t =>
                    root + (way * length * t + face * (Wave * MathF.Sin(t * 6.5f) * t) - Vector3.UnitY * (Sag * length * t * t)) * Height
                ),
        ];
        Add(
            new Loft
            {
                Path = rest,
                Up = face,
                Chain = AddChain(parent, rest, .05f, .3f, .8f, Vector3.Zero),
                Sides = 12,
                Rows = Segments * 2,
                Color = color,
                ColorAlong = t => t is > .72f and < .78f or > .86f and < .92f ? tip : color,
                CapEnd = true,
                Section = (t, turns) =>
                {
                    var place = Loft.Oval(turns, halfWidth * Mix(.45f, 1, SmoothStep(0, .45f, t)), .004f);
                    // Deep at the knot, and nearly gone at the hem.
                    var fold = Fold * Mix(1, .45f, t) * MathF.Cos(place.X / halfWidth * 1.4f * Pi + t * 2.5f);
                    var (sin, cos) = MathF.SinCos(twist * (t - .3f));
                    var y = place.Y + fold;
                    return new Vector2(place.X * cos - y * sin, place.X * sin + y * cos) * Height;
                },
            }
        );
    }
}
