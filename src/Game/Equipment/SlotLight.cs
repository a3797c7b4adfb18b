using Vortan.Engine.Drawing;

namespace Vortan.Game.Equipment;

/// <summary>A slow light around a slot with which the player can do something.</summary>
public sealed class SlotLight : Component
{
    private const float Seconds = 1.8f;

    public required Image edge { get; init; }

    /// <summary>As large as what it lies on.</summary>
    /// <param name="air">How far it reaches beyond that.</param>
    public static Image Make(UiKit ui, float air = 0)
    {
        const int Corner = 24,
            Border = Corner + 8;
        var edge = ui.Surface(
            Surfaces.Paint(
                "slot light",
                Border * 2 + 16,
                Border * 2 + 16,
                new(Border, Border, Border, Border),
                14,
                static (p, box) =>
                {
                    using var shape = Shapes.Kite(box, Corner, 8);
                    p.Fill(shape, Tint.Lime, .22f);
                    p.Edge(shape, 5, Tint.Lime);
                }
            ),
            100,
            100
        );
        edge.Owner.Rect.Stretch(-air, -air, -air, -air);
        edge.Owner.Add(new SlotLight { edge = edge });
        return edge;
    }

    protected override void OnUpdate() => edge.Alpha = .6f - .4f * (float)Math.Cos(World.Clock.Time / Seconds * Math.Tau);
}
