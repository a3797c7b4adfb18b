using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Draws;

/// <summary>What one kite brought: a fighter, large and in his colours, or a thing.</summary>
public sealed class DrawCard : Component
{
    public const float Width = 336, Height = 468;
    private const int Corner = 44;

    public required AnimationContller animation { get; init; }
    public required Image ground { get; init; }
    public required ArtView art { get; init; }
    public required ArtView thing { get; init; }
    public required Image frame { get; init; }
    public required Image sign { get; init; }
    public required Image ticks { get; init; }
    public required Text nameText { get; init; }
    public required Text countText { get; init; }
    public required SceneObject newTag { get; init; }

    /// <summary>Of a fighter; 0 for things.</summary>
    public int rarity { get; private set; }

    public static DrawCard Make(UiKit ui, float delay)
    {
        var (ground, frame) = (ui.Picture(Ground(0)), ui.Picture(Frame(0)));
        var (art, thing) = (ui.Art(Width - 4, Height - 4, Corner), ui.Art(210, 210));
        Image Sign(float width, float height) => ui.Node("sign", width, height).Add(new Image { Enabled = false });
        var (sign, ticks) = (Sign(68, 68), Sign(110, 34));
        var (name, count) = (ui.Label("", new TextStyle(48, 900) { Lean = .2f, Outline = 3 }, width: Width - 30, align: Align.Center), ui.Label("", new TextStyle(28, 800) { Outline = 3 }, Tint.LimeHigh, Width - 40, Align.Center));
        name.Overflow = Overflow.Fit;
        var isNew = ui.Tag(Texts.Hom.New, (Tint.Coral, Tint.CoralDeep), Tint.White, 46);
        var flash = ui.Node("flash", Width, Height).Add(new Image { Sprite = Surfaces.Paint("draw flash", (int)Width, (int)Height, default, 2, static (p, box) => { using var shape = Shapes.Kite(box, Corner, 12); p.Fill(shape, Tint.White); }) });
        var body = ui.Node("body", Width, Height, ground, art, UiKit.At(thing, .5f, .5f, 0, 50), frame, UiKit.At(sign, 0, 1, 48, -48), UiKit.At(ticks, .5f, 0, 0, 122), UiKit.At(name, .5f, 0, 0, 78), UiKit.At(count, .5f, 0, 0, 32), UiKit.At(isNew, 1, 1, -56, -6), flash);
        var come = Move.Fade(0, 0, delay).With(Move.Fade(1, 1, 0).On("flash")).Then(Move.Fade(0, 1, .12f).With(Move.Scale(.5f, 1, .3f, Eases.OutBack)).With(Move.Fade(1, 0, .45f).On("flash")));
        return ui.Node("card", Width, Height, body).Add(new DrawCard { animation = ui.States(body, ("come", come)), ground = ground, art = art, thing = thing, frame = frame, sign = sign, ticks = ticks, nameText = name, countText = count, newTag = isNew.Owner });
    }

    /// <param name="isNew">The player did not have this fighter.</param>
    public void Show(Item item, bool isFighter, bool isNew)
    {
        var (category, row) = ((ItemCategory.Type)item.CategoryId, isFighter ? DataBaseRoot.Original.character_property_master.GetData(item.ItemId) : null);
        rarity = Math.Clamp((int)(row?.character_rarity ?? 0), 0, 2);
        var (wind, isPlus) = Emblem.Attribute(row?.character_attribute_id ?? 0);
        (ground.Sprite, frame.Sprite) = (Ground(rarity), Frame(rarity));
        (sign.Sprite, sign.Enabled) = (row == null ? null : Surfaces.AttributeSign(wind!, 68, isPlus), row != null);
        (ticks.Sprite, ticks.Enabled) = (UiKit.RarityTicks(rarity), isFighter);
        nameText.Content = isFighter ? Words.Of(World, Kind.CHARACTER_NAME, item.ItemId) : UserDataRoot.Instance.ItemParameter.GetItemName(category, item.ItemId);
        // Who comes for the first time brings no ribbons that the player would notice.
        countText.Content = isNew ? "" : isFighter ? Words.Of(World, Texts.Com.Ribbons, item.ItemCount) : $"×{Numbers.Grouped(item.ItemCount)}";
        (newTag.Active, art.Owner.Active, thing.Owner.Active) = (isNew, isFighter, !isFighter);
        if (isFighter) art.Show(CharacterDetailedHolder.GetCard(item.ItemId));
        else thing.Show(PictureBundles.Icon(category, item.ItemId));
    }

    /// <summary>Night behind the picture, and light around the rarest.</summary>
    private static Sprite Ground(int rarity) => Surfaces.Paint($"draw ground {rarity}", (int)Width, (int)Height, default, 48, (p, box) =>
    {
        using var shape = Shapes.Kite(box, Corner, 12);
        if (rarity == 2) p.Glow(shape, 18, Tint.Violet);
        else p.Shadow(shape, 8, 12, .4f);
        p.Fill(shape, (Tint.Night500, Tint.Night800));
    });

    private static Sprite Frame(int rarity) => Surfaces.Paint($"draw frame {rarity}", (int)Width, (int)Height, default, 4, (p, box) =>
    {
        using var shape = Shapes.Kite(box, Corner, 12);
        p.Inside(shape, () => p.Box(box.Left, box.Top + Height * .56f, Width, Height * .44f, Tint.Night900, 0, .92f));
        p.EdgeAcross(shape, 9, Emblem.Rarities[rarity]);
    });
}
