using Vortan.Engine.Drawing;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>A picture into which a camera films a place. It fills the screen.</summary>
public sealed class AdvGraphicObjectRenderImage : GraphicObject
{
    /// <summary>Fewer pixels than the window: what is a little soft stays behind the people.</summary>
    private const int Width = 720,
        Height = 1280;

    public RenderTarget SourceTexture { get; private set; } = null!;
    public TargetImage RawImage { get; private set; } = null!;

    protected override void AddGraphicComponentOnInit()
    {
        var scale = SceneView.Of(World).ScaleFor(Height);
        SourceTexture = new RenderTarget("stageScreen", (int)(Width * scale), (int)(Height * scale)) { Samples = 4 };
        Owner.Rect.Stretch();
        RawImage = Owner.Add(new TargetImage { Source = SourceTexture });
    }

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime) { }

    protected override void OnEffectColorsChange(Color color) => RawImage.Color = color;
}
