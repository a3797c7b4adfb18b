/*
 * Builds a bird out of coloured meshes and moves it every frame. Make shapes the body, the neck
 * and two wings as separate objects under one root, since each moving part needs its own pivot,
 * and gives their transforms to the Heron component. The nested Surface collects points and
 * triangles: Ball and Tube describe a shape as a function that Grid samples, Card adds flat faces
 * itself, and Build turns the result into a mesh. OnUpdate then works from two values alone, the
 * running time and the joy that Rejoice sets.
 */
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Wishes;

/// <summary>The Long Heron: a bird of cloud as tall as a mill. It stands on the letter's place, breathes, looks round and folds its wings.</summary>
public sealed class Heron : Component
{
    /// <summary>
    /// The fineness of each ball and tube: 13 rows of 21 points, so 273 points and 480 triangles
    /// apiece. Tube's round ends need at least one row between the end row and a tenth of the
    /// length, so fewer than eleven rings would flatten them.
    /// </summary>
    private const int Rings = 12,
        Segments = 20;
    private static readonly Color cloud = Color.Hex(0xFFFFFF),
        shade = Color.Hex(0xDCD2F4),
        gold = Color.Hex(0xFFB52E),
        coral = Color.Hex(Tint.Coral),
        ink = Color.Hex(Tint.Night900);

    /// <summary>
    /// Joy falls from 1 to 0 at .35 a second, so one Rejoice lasts about 2.9 seconds; a new call
    /// during that time starts again from 1.
    /// </summary>
    private float time,
        joy;

    public required Transform Neck { get; init; }
    public required Transform LeftWing { get; init; }
    public required Transform RightWing { get; init; }

    /// <summary>
    /// Lengths are in the root's own space: y is up, the beak points to positive z, the tail to
    /// negative z, and the feet stand near y = 0. SummonPage relies on that when it places the
    /// heron by its feet and turns it towards the camera.
    /// </summary>
    public static Heron Make(SceneObject parent)
    {
        var root = new SceneObject("long heron", parent);
        var body = new Surface();
        // A heap of clouds, paler above.
        body.Ball(new(0, 1.62f, 0), new(.36f, .32f, .56f), cloud);
        body.Ball(new(0, 1.50f, -.26f), new(.30f, .24f, .42f), shade);
        body.Ball(new(0, 1.72f, .30f), new(.27f, .27f, .30f), cloud);
        foreach (
            var (x, y, z, size) in new[]
            {
                (.17f, 1.78f, -.05f, .22f),
                (-.17f, 1.76f, -.10f, .23f),
                (0, 1.84f, .08f, .21f),
                (0, 1.70f, -.48f, .18f),
                (.12f, 1.42f, .16f, .18f),
                (-.12f, 1.42f, .14f, .18f),
            }
        )
            body.Ball(new(x, y, z), new(size), y < 1.5f ? shade : cloud);
        // Three tail feathers fan out from -1 to 1; the middle one is white and the outer two are
        // shaded.
        for (var feather = -1; feather <= 1; feather++)
            body.Tube([new(feather * .08f, 1.58f, -.55f), new(feather * .17f, 1.44f, -.98f)], [.10f, .02f], feather == 0 ? cloud : shade);
        // Each leg bends at a knee slightly outside the hip (side * 1.05), and a ball of the same
        // centre covers the bend.
        foreach (var side in new[] { -.12f, .12f })
        {
            body.Tube([new(side, 1.35f, 0), new(side * 1.05f, .74f, -.06f), new(side, .03f, .03f)], [.055f, .032f, .030f], gold);
            body.Ball(new(side * 1.05f, .74f, -.06f), new(.045f), gold);
            foreach (var toe in new[] { -.5f, 0, .5f })
                body.Tube([new(side, .03f, .03f), new(side + toe * .2f, .015f, .24f)], [.026f, .012f], gold);
        }
        body.Build("body", root);

        // The neck's points are relative to its base, which is set on the body only after Build.
        // Rotating the object therefore swings head, beak and letter about that base; points given
        // in the root's space would swing them about the ground.
        var neck = new Surface();
        neck.Tube(
            [new(0, -.08f, -.04f), new(0, .16f, .16f), new(0, .42f, .14f), new(0, .66f, .02f), new(0, .88f, .06f), new(0, .98f, .16f)],
            [.19f, .135f, .10f, .088f, .092f, .10f],
            cloud
        );
        neck.Ball(new(0, 1.00f, .19f), new(.125f, .115f, .165f), cloud);
        neck.Tube([new(0, .985f, .30f), new(0, .955f, .80f)], [.050f, .006f], gold);
        foreach (var side in new[] { -1f, 1f })
        {
            neck.Ball(new(side * .104f, 1.025f, .245f), new(.022f, .028f, .028f), ink);
            neck.Tube(
                [new(side * .05f, 1.08f, .12f), new(side * .07f, 1.15f, -.12f), new(side * .08f, 1.08f, -.38f)],
                [.030f, .024f, .004f],
                coral
            );
        }
        // The letter with its seal hangs from the beak by a ribbon, below the face of a heron that looks at the player.
        neck.Tube([new(0, .96f, .62f), new(0, .78f, .62f)], [.010f, .010f], coral);
        neck.Card(new(0, .65f, .62f), .19f, .13f, Color.Hex(0xFFF6DE), coral);
        var neckObject = neck.Build("neck", root);
        neckObject.Transform.LocalPosition = new(0, 1.80f, .42f);

        // Twelve feathers in three rows of 5, 4 and 3. Later feathers lie further back, are longer
        // and thinner, and lower rows are more shaded: white, half, full. The side, -1 or 1,
        // mirrors the shape, and the points are relative to the shoulder, so that the wing turns
        // there.
        Transform Wing(float side)
        {
            var wing = new Surface();
            for (var row = 0; row < 3; row++)
            for (var feather = 0; feather < 5 - row; feather++)
            {
                var back = -feather * .19f - row * .06f;
                wing.Tube(
                    [
                        new(side * .03f * row, -.04f - row * .09f, back + .26f),
                        new(side * (.07f + .02f * row), -.20f - row * .08f, back - .22f - .05f * feather),
                    ],
                    [.12f - .014f * feather, .030f],
                    row == 0 ? cloud : Color.Lerp(cloud, shade, row * .5f)
                );
            }
            var made = wing.Build("wing", root);
            made.Transform.LocalPosition = new(side * .34f, 1.76f, .08f);
            return made.Transform;
        }
        // Faint lights rise around it.
        var lights = new SceneObject("lights", root);
        lights.Transform.LocalPosition = new(0, 1, 0);
        lights.Add(
            new ParticleSystem
            {
                Rate = 12,
                MostParticles = 50,
                Loops = true,
                Radius = 1.3f,
                StartSpeed = new(.04f, .2f),
                StartSize = new(.05f, .12f),
                StartColor = Color.Hex(0xFFD23C),
                Life = new(2, 4),
                Gravity = new(0, .14f, 0),
            }
        );
        return root.Add(
            new Heron
            {
                Neck = neckObject.Transform,
                LeftWing = Wing(-1),
                RightWing = Wing(1),
            }
        );
    }

    /// <summary>Spreads its wings for a moment.</summary>
    public void Rejoice() => joy = 1;

    protected override void OnUpdate()
    {
        time += World.Clock.Delta;
        joy = Math.Max(0, joy - World.Clock.Delta * .35f);
        // Lift stays at 1 until joy has sunk to .625 (.625 * 1.6 = 1), about 1.1 seconds after
        // Rejoice, and then eases to 0 while the wings fold.
        var (breath, lift) = (MathF.Sin(time * 1.4f), MathF.Sin(Math.Min(1, joy * 1.6f) * MathF.PI / 2));
        Neck.LocalRotation = Turn.Degrees(3 * breath - 10 * lift, 13 * MathF.Sin(time * .5f), 2 * MathF.Sin(time * .8f));
        // At rest the wings swing between 3 and 7 degrees; at full lift they beat between 49 and
        // 85. The two wings get opposite signs because they mirror each other.
        var flap = 5 + 2 * breath + lift * (62 + 16 * MathF.Sin(time * 9));
        LeftWing.LocalRotation = Turn.Degrees(0, 0, -flap);
        RightWing.LocalRotation = Turn.Degrees(0, 0, flap);
    }

    /// <summary>Round things put together; each point has its own colour.</summary>
    private sealed class Surface
    {
        /// <summary>
        /// Points, normals and colours run in parallel: one entry in each for every corner, which
        /// Add keeps so. The indices refer to positions in these lists.
        /// </summary>
        private readonly List<Vector3> points = [],
            normals = [];
        private readonly List<uint> colors = [];
        private readonly List<int> indices = [];

        /// <summary>
        /// Ring runs from the top pole (0) to the bottom pole (1), and around goes once about the y
        /// axis. On a stretched ball the direction from the centre is not the normal, so the
        /// direction is divided by the radii and normalised; multiplying instead would tilt the
        /// light on flat shapes. No radius may be 0.
        /// </summary>
        public void Ball(Vector3 centre, Vector3 radii, Color color) =>
            Grid(
                color,
                (ring, around) =>
                {
                    var (sin, cos) = MathF.SinCos(ring * MathF.PI);
                    var (x, z) = MathF.SinCos(around * MathF.Tau);
                    var way = new Vector3(sin * x, cos, sin * z);
                    return (centre + way * radii, Vector3.Normalize(way / radii));
                }
            );

        /// <summary>Along a way, each of its points with a thickness.</summary>
        public void Tube(ReadOnlySpan<Vector3> way, ReadOnlySpan<float> radii, Color color)
        {
            // A lambda can't capture a span, hence the copies. The way needs at least two points,
            // and a radius for each of them.
            var (path, sizes) = (way.ToArray(), radii.ToArray());
            (Vector3 Place, float Size) At(float share)
            {
                var at = Math.Clamp(share, 0, 1) * (path.Length - 1);
                // The cap at Length - 2 keeps a following point in reach: for three points, share
                // 1 gives at = 2, from = 1 and rest = 1, which is exactly the last point.
                var from = Math.Min((int)at, path.Length - 2);
                var rest = at - from;
                Vector3 Point(int i) => path[Math.Clamp(i, 0, path.Length - 1)];
                // A curve through the points, so that necks have no knees.
                var (a, b, c, d) = (Point(from - 1), Point(from), Point(from + 1), Point(from + 2));
                // A Catmull-Rom curve: rest 0 gives b, rest 1 gives c, and the neighbours a and d
                // shape the bend. At the ends Point repeats the outermost point in place of the
                // missing neighbour.
                var place =
                    .5f
                    * (2 * b + (c - a) * rest + (2 * a - 5 * b + 4 * c - d) * rest * rest + (3 * b - a - 3 * c + d) * rest * rest * rest);
                return (place, sizes[from] + (sizes[from + 1] - sizes[from]) * rest);
            }
            Grid(
                color,
                (ring, around) =>
                {
                    // The ends are round.
                    var (place, size) = At((ring - .1f) / .8f);
                    // The direction comes from two places a little apart. At either end At clamps
                    // only one of them, so they still differ and the difference can be normalised.
                    var along = Vector3.Normalize(At(ring + .04f).Place - At(ring - .04f).Place);
                    // Cap is 1 at the very tip and 0 along the tube. The first and last tenth of
                    // the rings all share the end's place, and only cap spreads them into a half
                    // ball.
                    var cap =
                        ring < .1f ? 1 - ring / .1f
                        : ring > .9f ? (ring - .9f) / .1f
                        : 0;
                    // The cross product with an axis almost parallel to the tube would be close to
                    // zero, so a tube that runs mainly along x uses y instead.
                    var side = Vector3.Normalize(Vector3.Cross(along, MathF.Abs(along.X) < .8f ? Vector3.UnitX : Vector3.UnitY));
                    var (sin, cos) = MathF.SinCos(around * MathF.Tau);
                    var outwards = side * sin + Vector3.Cross(along, side) * cos;
                    // At the tip (cap 1) the width is 0 and the bulge a full radius; along the
                    // tube it is the reverse. As the squares add up to 1, the same sum serves as
                    // offset and as normal.
                    var (bulge, width) = MathF.SinCos(cap * MathF.PI / 2);
                    var end = along * (ring < .5f ? -bulge : bulge);
                    return (place + (outwards * width + end) * size, Vector3.Normalize(outwards * width + end));
                }
            );
        }

        /// <summary>
        /// Width and height are measured from the centre, so .19 and .13 make a card of .38 by .26.
        /// Each side has its own faces, and the seal lies .003 in front of the paper so that the
        /// two don't share a depth and flicker.
        /// </summary>
        public void Card(Vector3 centre, float width, float height, Color paper, Color seal)
        {
            void Face(float size, float depth, Color color)
            {
                var first = points.Count;
                foreach (var (x, y) in new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) })
                    Add(
                        centre + new Vector3(x * width * size, y * height * size, depth),
                        depth < 0 ? -Vector3.UnitZ : Vector3.UnitZ,
                        color
                    );
                // The back face lists its corners the other way round, so that its triangles turn
                // outwards like those of the front.
                indices.AddRange(
                    depth < 0
                        ? [first, first + 2, first + 1, first, first + 3, first + 2]
                        : [first, first + 1, first + 2, first, first + 2, first + 3]
                );
            }
            foreach (var side in new[] { -1, 1 })
            {
                Face(1, .004f * side, paper);
                Face(.26f, .007f * side, seal);
            }
        }

        /// <summary>
        /// The lists are copied into the mesh, so shapes added after this call don't appear in it.
        /// The texture coordinates are all zero; the colour comes from the points.
        /// </summary>
        public SceneObject Build(string name, SceneObject parent)
        {
            var built = new SceneObject(name, parent);
            built.Add(
                new MeshRenderer
                {
                    Mesh = new Mesh
                    {
                        Name = name,
                        Positions = [.. points],
                        Normals = [.. normals],
                        Colors = [.. colors],
                        Uvs = new Vector2[points.Count],
                        Indices = [.. indices],
                    },
                    Materials = [new Material("Stage") { Blend = Blend.Opaque, WritesDepth = true }],
                }
            );
            return built;
        }

        private void Add(Vector3 point, Vector3 normal, Color color)
        {
            points.Add(point);
            normals.Add(normal);
            colors.Add(color.Packed);
        }

        private void Grid(Color color, Func<float, float, (Vector3 Point, Vector3 Normal)> at)
        {
            // Taken before any point is added, because the indices below must start after the
            // shapes already in the lists.
            var first = points.Count;
            for (var ring = 0; ring <= Rings; ring++)
            for (var around = 0; around <= Segments; around++)
            {
                var (point, normal) = at((float)ring / Rings, (float)around / Segments);
                Add(point, normal, color);
            }
            for (var ring = 0; ring < Rings; ring++)
            for (var around = 0; around < Segments; around++)
            {
                // A row holds Segments + 1 = 21 points, so the corner straight below is 21 further
                // on. Each cell becomes two triangles; at the poles of a ball one of them has no
                // area.
                var corner = first + ring * (Segments + 1) + around;
                indices.AddRange([corner, corner + Segments + 1, corner + 1, corner + 1, corner + Segments + 1, corner + Segments + 2]);
            }
        }
    }
}
