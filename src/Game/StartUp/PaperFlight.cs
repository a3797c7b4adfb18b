using Vortan.Engine.Drawing;

namespace Vortan.Game.StartUp;

/// <summary>What letters and confetti do.</summary>
public enum PaperWay
{
    None,
    Wind,
    Fall,
}

/// <summary>Letters and confetti in the air: with the wind, or straight down once it has stopped. Where they are follows from the time.</summary>
public sealed class PaperFlight : Component
{
    private const int Letters = 46,
        Confetti = 170;
    private const float WindSpeed = 2.6f,
        FallSpeed = .85f;
    private static readonly Vector3 room = new(14, 7, 9);

    private SceneObject first = null!,
        second = null!;

    protected override void OnCreate()
    {
        var mesh = Sheet();
        SceneObject Copy() => new("sheet", Owner) { Active = false };
        (first, second) = (Copy(), Copy());
        foreach (var copy in new[] { first, second })
            copy.Add(
                new MeshRenderer
                {
                    Mesh = mesh,
                    Materials = [new Material("Surroundings") { Blend = Blend.Opaque, WritesDepth = true }],
                    CastsShadow = false,
                }
            );
    }

    /// <summary>Two equal rooms full of paper follow each other, so that it never ends.</summary>
    public void Show(PaperWay way, float time, Vector3 place)
    {
        first.Active = second.Active = way != PaperWay.None;
        var (step, speed) =
            way == PaperWay.Fall ? (new Vector3(0, -room.Y, 0), FallSpeed / room.Y) : (new Vector3(room.X, .8f, 0), WindSpeed / room.X);
        var share = time * speed % 1;
        first.Transform.LocalPosition = place + step * share;
        second.Transform.LocalPosition = place + step * (share - 1);
    }

    private static Mesh Sheet()
    {
        var random = new Random(9);
        var (positions, normals, ways, manners, colors, indices) = (
            new List<Vector3>(),
            new List<Vector3>(),
            new List<Vector3>(),
            new List<Vector2>(),
            new List<uint>(),
            new List<int>()
        );
        uint[] bright = [Tint.Lime, Tint.Coral, Tint.Gold, Tint.Aqua, Tint.White];
        for (var i = 0; i < Letters + Confetti; i++)
        {
            var isLetter = i < Letters;
            var place = (new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) - new Vector3(.5f)) * room;
            var turn = Turn.Degrees(random.Next(-50, 50), random.Next(360), random.Next(-35, 35));
            var (size, phase) = (isLetter ? new Vector2(.15f, .10f) : new Vector2(.035f, .022f), random.NextSingle() * 6);
            if (!isLetter)
            {
                Quad(default, size, 0, bright[i % bright.Length]);
                continue;
            }
            Quad(default, size, 0, 0xFFFBF2);
            // The flap, and a seal in lime, on both sides.
            foreach (var side in (float[])[-1, 1])
            {
                Quad(new(0, size.Y * .42f), new(size.X * .96f, size.Y * .10f), side * .003f, 0xD8CCE8);
                Quad(default, new(.028f, .028f), side * .005f, 0x9AD008);
            }

            void Quad(Vector2 at, Vector2 half, float before, uint color)
            {
                foreach (var facing in (float[])[1, -1])
                {
                    var corner = positions.Count;
                    foreach (var (x, y) in ((float, float)[])[(-1, -1), (1, -1), (1, 1), (-1, 1)])
                    {
                        positions.Add(place + Vector3.Transform(new(at.X + half.X * x, at.Y + half.Y * y, before), turn));
                        normals.Add(Vector3.Transform(new(0, .3f, facing), turn));
                        ways.Add(new(0, .09f, .05f));
                        manners.Add(new(phase, 0));
                        colors.Add(Color.Hex(color).Packed);
                    }
                    indices.AddRange(
                        facing > 0
                            ? [corner, corner + 1, corner + 2, corner, corner + 2, corner + 3]
                            : [corner, corner + 2, corner + 1, corner, corner + 3, corner + 2]
                    );
                }
            }
        }
        return new()
        {
            Name = "papers",
            Positions = [.. positions],
            Normals = [.. normals],
            Outlines = [.. ways],
            Uvs = [.. manners],
            Colors = [.. colors],
            Indices = [.. indices],
        };
    }
}
