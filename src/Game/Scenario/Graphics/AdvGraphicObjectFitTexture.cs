using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>A picture that fills the height of the screen.</summary>
public class AdvGraphicObjectFitTexture : GraphicObject
{
    public Image RawImage { get; private set; } = null!;

    protected override void AddGraphicComponentOnInit() => RawImage = Owner.Add(new Image());

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime)
    {
        (RawImage.Sprite, RawImage.Enabled) = Find(graphic) is { } sprite ? (sprite, true) : (null, false);
        RawImage.SetNativeSize();
        Place(Owner.Rect, graphic);
    }

    protected virtual void Place(Engine.RectTransform place, ScenarioRow graphic) =>
        place.Size *= Layer.Owner.Rect.Height / Math.Max(1, place.Height);

    protected override void OnEffectColorsChange(Color color) => RawImage.Color = color;

    /// <summary>"Type" says where to look: a background of the scene, or a picture of all scenes or of this one.</summary>
    private static Sprite? Find(ScenarioRow graphic)
    {
        var (holder, id) = (AssetHolderRoot.Instance.StoryDemoHolder, graphic.Text("Id", graphic["Label"]));
        return graphic["Type"] == "Bg"
            ? holder.GetAssetBg(id)?.texture
            : holder.GetAssetMaster()?.GetPartsSprite(id) ?? holder.GetAssetSprite(id)?.sprite ?? holder.GetAssetEventMapSprite(id);
    }
}

/// <summary>A picture in its own size, at "X" and "Y" from the middle: something that people show each other.</summary>
public sealed class PropGraphic : AdvGraphicObjectFitTexture
{
    protected override void Place(Engine.RectTransform place, ScenarioRow graphic) =>
        place.AnchoredPosition = new(graphic.Float("X", 0), graphic.Float("Y", 0));
}

/// <summary>A colour over everything behind its layer, from the row's "Color".</summary>
public sealed class AdvGraphicObjectMask : GraphicObject
{
    private Image maskImage = null!;
    private Color setColor;

    protected override void AddGraphicComponentOnInit()
    {
        Owner.Rect.Stretch();
        maskImage = Owner.Add(new Image());
    }

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime)
    {
        setColor = graphic.Color("Color", "#00000080");
        OnEffectColorsChange(CustomColor);
    }

    protected override void OnEffectColorsChange(Color color) => maskImage.Color = setColor * color;
}
