using Vortan.Engine.UI;

namespace Vortan.Engine.Drawing.Effects;

/// <summary>Its camera paints one image for each colour into its target, side by side.</summary>
public sealed class RenderingColorMap : Component
{
    public const int Count = 27;

    private Image[] _images = [];

    public Color[] _colors { get; set; } = [.. Enumerable.Repeat(Color.White, Count)];

    /// <param name="cell">Width and height of each image.</param>
    public static RenderingColorMap Make(int cell)
    {
        var camera = new SceneObject("colour map").Add(
            new Camera { Depth = -100, Target = new RenderTarget("colour map", Count * cell, cell, hasDepth: false) }
        );
        // Disabled, it isn't drawn over the window as well.
        camera.Canvas = new SceneObject("canvas", camera.Owner, new RectTransform()).Add(
            new Canvas { Reference = new(Count * cell, cell), Enabled = false }
        );
        for (var i = 0; i < Count; i++)
        {
            var place = new RectTransform { SizeDelta = new(cell), AnchoredPosition = new((i - Count / 2) * cell, 0) };
            new SceneObject("image", camera.Canvas.Owner, place).Add(new Image());
        }
        return camera.Owner.Add(new RenderingColorMap());
    }

    protected internal override void OnCreate() => _images = [.. Owner.AllInChildren<Image>()];

    /// <summary>Unequal numbers change nothing.</summary>
    protected internal override void OnUpdate()
    {
        if (_colors.Length == _images.Length)
            foreach (var (i, image) in _images.Index())
                image.Color = _colors[i];
    }
}
