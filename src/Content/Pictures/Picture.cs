using Vortan.Engine.Drawing;
using Vortan.Look;

namespace Vortan.Content.Pictures;

/// <summary>A picture of a bundle, painted on request.</summary>
public sealed class Picture(string bundle, string name, int width, int height, Action<Painter> paint)
{
    /// <summary>Bundle names are lower case; the name within the bundle is as tables write it.</summary>
    public string Bundle { get; } = bundle.ToLowerInvariant();
    public string Name { get; } = name;
    public int Width { get; } = width;
    public int Height { get; } = height;

    /// <summary>Few ever ask for it.</summary>
    public bool IsRare { get; init; }

    /// <param name="scale">Below 1 for a smaller file with the same picture.</param>
    public Texture Draw(float scale = 1)
    {
        using var painter = new Painter(Width, Height, scale);
        paint(painter);
        return painter.ToTexture(Name);
    }

    public override string ToString() => $"{Bundle}/{Name}";
}
