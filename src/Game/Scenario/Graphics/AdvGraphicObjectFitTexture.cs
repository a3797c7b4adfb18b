using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>A picture that fills the height of the screen.</summary>
public class AdvGraphicObjectFitTexture : GraphicObject
{
    public Image RawImage { get; private set; } = null!;

    protected override void AddGraphicComponentOnInit() => RawImage = Owner.Add(new Image());

    /// <summary>A picture of the same size dissolves into the new one; any other makes way for it.</summary>
    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime)
    {
        var (before, size) = (RawImage.Sprite, Owner.Rect.Size);
        (RawImage.Sprite, RawImage.Enabled) = Find(graphic) is { } sprite ? (sprite, true) : (null, false);
        RawImage.SetNativeSize();
        Place(Owner.Rect, graphic);
        if (Graphic == null || before == RawImage.Sprite)
            return;
        if (before == null || RawImage.Sprite == null || size != Owner.Rect.Size)
        {
            FadeIn(fadeTime);
            return;
        }
        var old = new SceneObject("before", Owner, new Engine.RectTransform()).Add(new Image { Sprite = before, Color = CustomColor });
        old.Owner.Rect.Stretch();
        Tween.Between(old, 1, 0, fadeTime, alpha => old.Alpha = alpha, done: old.Owner.Destroy);
    }

    protected virtual void Place(Engine.RectTransform place, ScenarioRow graphic) =>
        place.Size *= Layer.Owner.Rect.Height / Math.Max(1, place.Height);

    protected override void OnEffectColorsChange(Color color) => RawImage.Color = color;

    /// <summary>"Type" says where to look: a background of the scene, or a picture of all scenes or of this one. Others are fighters' cards.</summary>
    private static Sprite? Find(ScenarioRow graphic)
    {
        var (holder, id) = (AssetHolderRoot.Instance.StoryDemoHolder, graphic.Text("Id", graphic["Label"]));
        if (graphic["FileType"] is "CharacterDetail" or "CharacterDetailFit")
            return holder.GetAssetCharacterDetailCard(graphic.Int("Id"), graphic.Flag("isPlenty", false));
        return graphic["Type"] == "Bg"
            ? holder.GetAssetEventMapSprite(id) ?? holder.GetAssetBg(id)?.texture
            : holder.GetAssetMaster()?.GetPartsSprite(id) ?? holder.GetAssetSprite(id)?.sprite ?? holder.GetAssetEventMapSprite(id);
    }
}

/// <summary>A picture in its own size, at "X" and "Y" from the middle: something that people show each other.</summary>
public sealed class PropGraphic : AdvGraphicObjectFitTexture
{
    protected override void Place(Engine.RectTransform place, ScenarioRow graphic) =>
        place.AnchoredPosition = new(graphic.Float("X", 0), graphic.Float("Y", 0));
}

/// <summary>A colour over everything behind its layer: that of the command "Bg", or else the texture row's "Color".</summary>
public sealed class AdvGraphicObjectMask : GraphicObject
{
    private Image maskImage = null!;
    private Color setColor;

    protected override void AddGraphicComponentOnInit()
    {
        Owner.Rect.Stretch();
        maskImage = Owner.Add(new Image());
    }

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime) => setColor = graphic.Color("Color", "#00000080");

    protected override void SetCommandArg(ScenarioRow command)
    {
        if (command["Command"] == "Bg")
            setColor = command.Color("Arg2", "#00000080");
        OnEffectColorsChange(CustomColor);
    }

    protected override void OnEffectColorsChange(Color color) => maskImage.Color = setColor * color;
}
