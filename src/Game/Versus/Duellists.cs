using Vortan.Assets;

namespace Vortan.Game.Versus;

/// <summary>The first of each side, face to face, while the player chooses and the ring is made ready.</summary>
public sealed class Duellists : Component
{
    private const int Width = 1500,
        Height = 640;

    /// <summary>What the plate below them hides.</summary>
    private const float Hidden = 20;

    /// <summary>Metres between the two, and the height that is seen of them.</summary>
    private const float Apart = 1.5f,
        Seen = 1.5f,
        AboveNeck = .44f,
        Distance = 6,
        Turned = 42;

    private (int Own, int Other) standing;
    private Routine? coming;

    public required FigureView figures { get; init; }

    /// <summary>They end behind what lies below them.</summary>
    public static Duellists Make(UiKit ui)
    {
        var figures = ui.Figure(Width, Height, fadesBelow: 60);
        return figures.Owner.Add(new Duellists { figures = figures });
    }

    /// <param name="look">How the opponent has dressed the hero.</param>
    public void Show(int own, int other, AvatarChoice look)
    {
        if (standing == (own, other))
            return;
        standing = (own, other);
        Stop(coming);
        coming = Run(Steps());

        IEnumerator Steps()
        {
            figures.Dress(look);
            yield return figures.Add(other, new(Apart / 2, 0, 0), -Turned, "HomeIdle", isAlone: true);
            var neck = figures.Neck;
            figures.Dress(null);
            yield return figures.Add(own, new(-Apart / 2, 0, 0), Turned, "HomeIdle");
            var middle = Math.Max(neck, figures.Neck) + AboveNeck - Seen / 2;
            figures.Frame(
                new(0, middle, Distance),
                new(0, middle, 0),
                2 * MathF.Atan(Seen / 2 / Distance) * 180 / MathF.PI,
                isWhole: false,
                "HomeIdle"
            );
        }
    }

    /// <summary>Keeps hair off the opponent's team, however small the page.</summary>
    protected override void OnUpdate()
    {
        var size = Math.Min(1, (Owner.Parent!.Rect.Height + Hidden) / Height);
        Owner.Transform.LocalScale = new(size);
        Owner.Rect.AnchoredPosition = new(0, Height / 2 * size - Hidden);
    }

    /// <summary>Loads all fighters who may be chosen.</summary>
    public void Expect(IEnumerable<int> fighters)
    {
        var reserve = AssetReserve.Begin(World);
        foreach (var fighter in fighters.Distinct())
            reserve.BringFighter(fighter);
    }

    protected override void OnDestroy() => AssetReserve.Release(World);
}
