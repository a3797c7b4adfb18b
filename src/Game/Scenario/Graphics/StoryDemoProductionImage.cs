/*
 * Shows full-size people through a mask whose height is set at once or animated. Play chooses
 * between the two, while OnLateUpdate takes over the texture of Source in each frame; the picture
 * stays off until Source has one. AdvGraphicObjectProduction builds mask, ground and picture,
 * hands them to the component and colours them for the scene.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>A separate picture that shows people in full size. It appears at once, or opens from the middle.</summary>
public sealed class StoryDemoProductionImage : Component
{
    public enum ProductionType
    {
        MOMENT,
        VERTICAL_OPEN,
    }

    /// <summary>
    /// Heights of the mask. The opening runs through Slit, Half and Open and ends at 1500; Whole is
    /// for the picture that appears at once.
    /// </summary>
    private const float Whole = 2048,
        Slit = 120,
        Half = 720,
        Open = 1500;

    public required SceneObject maskImage { get; init; }
    public required TargetImage textureImage { get; init; }
    public required Image ground { get; init; }

    /// <summary>Where the people are drawn.</summary>
    public TargetImage? Source { get; set; }

    public void ChangeColor(Color color) => (textureImage.Color, ground.Color) = (color, color);

    public void Play(ProductionType type)
    {
        // An opening that still runs would go on writing its heights over the new one.
        StopAll();
        if (type == ProductionType.VERTICAL_OPEN)
            Run(Steps());
        else
            OnUpdateMaskImageHeight(Whole);

        IEnumerator Steps()
        {
            // Grows from 120 to 720 in .3 seconds, slowing down, then to 1500 in .2, speeding up.
            // The second part starts at the height where the first ends, so nothing jumps.
            yield return Tween.Between(this, Slit, Half, .3f, OnUpdateMaskImageHeight, Eases.OutCubic);
            yield return Tween.Between(this, Half, Open, .2f, OnUpdateMaskImageHeight, Eases.InCubic);
        }
    }

    protected override void OnLateUpdate()
    {
        // Asked each frame, as Source or its texture may be replaced at any time.
        textureImage.Enabled = Source?.Source != null;
        if (textureImage.Source != Source?.Source)
            textureImage.Source = Source?.Source;
        textureImage.Spread = Source?.Spread ?? 1;
    }

    private void OnUpdateMaskImageHeight(float value) => maskImage.Rect.Height = value;
}

/// <summary>The place of such a picture among the others of a scene. "Color" is its ground.</summary>
public sealed class AdvGraphicObjectProduction : GraphicObject
{
    private const float Wider = 2400;

    public StoryDemoProductionImage ProductionImage { get; private set; } = null!;

    protected override void AddGraphicComponentOnInit()
    {
        var ui = new UiKit(World);
        Owner.Rect.Stretch();
        var ground = ui.Node("ground", Wider, StoryDemoModelViewer.Height).Add(new Image());
        var picture = ui.Node("picture", StoryDemoModelViewer.Width, StoryDemoModelViewer.Height).Add(new TargetImage());
        // Ground and picture lie inside the mask, so its height cuts both.
        var mask = ui.Node("mask", Wider, StoryDemoModelViewer.Height, UiKit.At(ground, .5f, .5f), UiKit.At(picture, .5f, .5f));
        mask.Add(new RectMask());
        UiKit.At(mask, .5f, .5f, 0, 120);
        mask.SetParent(Owner);
        ProductionImage = mask.Add(
            new StoryDemoProductionImage
            {
                maskImage = mask,
                textureImage = picture,
                ground = ground,
            }
        );
    }

    /// <summary>
    /// Colours the ground at once, whatever the fade time; a row without a colour gets the default.
    /// </summary>
    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime) =>
        ProductionImage.ground.Color = graphic.Color("Color", "#3A2A6E");

    /// <summary>
    /// Tints the people only, unlike ChangeColor, so the ground keeps the row's colour.
    /// </summary>
    protected override void OnEffectColorsChange(Color color) => ProductionImage.textureImage.Color = color;
}
