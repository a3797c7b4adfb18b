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

    /// <summary>Another one as soon as the window shows more or less to both sides.</summary>
    public RenderTarget SourceTexture { get; private set; } = null!;
    public TargetImage RawImage { get; private set; } = null!;

    protected override void AddGraphicComponentOnInit()
    {
        Owner.Rect.Stretch();
        RawImage = Owner.Add(new TargetImage());
        Fit();
    }

    protected override void OnUpdate()
    {
        if (Spread != RawImage.Spread)
            Fit();
    }

    private float Spread => Owner.GetInParents<Canvas>()?.Spread ?? 1;

    private void Fit()
    {
        var spread = Spread;
        var scale = SceneView.Of(World).ScaleFor(Height);
        SourceTexture = new RenderTarget("stageScreen", (int)(Width * spread * scale), (int)(Height * scale)) { Samples = 4 };
        (RawImage.Source, RawImage.Spread) = (SourceTexture, spread);
    }

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime) { }

    protected override void OnEffectColorsChange(Color color) => RawImage.Color = color;
}
