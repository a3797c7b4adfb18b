/*
 * Shows the icon of a pin and, beside it, how many the player has. Row builds the cells through
 * Make without content, and Setup must then run on each to fill in picture and number. Setup reads
 * the number once, so it has to run again after the number changes.
 */
namespace Vortan.Game.Items;

/// <summary>The small picture of a pin, and how many the player has.</summary>
public sealed class ExchangeMedalCount : Component
{
    private const int Size = 50,
        Width = 180,
        MostKinds = 4;

    public required ArtView medalIconImage { get; init; }
    public required Text medalCountText { get; init; }

    /// <summary>Beside each other, for a page whose things cost pins.</summary>
    public static (SceneObject Row, ExchangeMedalCount[] Pins) Row(UiKit ui, int kinds = MostKinds)
    {
        ExchangeMedalCount[] pins = [.. Enumerable.Range(0, kinds).Select(_ => Make(ui))];
        // The node stays 4 * 180 = 720 wide for fewer kinds too.
        return (
            ui.Node("pins", MostKinds * Width, Size, [.. pins.Select(static (pin, i) => (Element)UiKit.TopLeft(pin, i * Width, 0))]),
            pins
        );
    }

    private static ExchangeMedalCount Make(UiKit ui)
    {
        var (icon, count) = (
            ui.Art(Size, Size),
            ui.Label("", Style.Caption with { Size = 32, Weight = 900, Outline = 4 }, Tint.White, Width - Size - 16)
        );
        count.Overflow = Overflow.Fit;
        // The count is 114 wide with its centre at 50 + 8 + 57 = 115, so it reaches from 58 to 172
        // and leaves 8 on either side.
        return ui.Node("pin", Width, Size, UiKit.At(icon, 0, .5f, Size / 2f), UiKit.At(count, 0, .5f, Size + 8 + (Width - Size - 16) / 2f))
            .Add(new ExchangeMedalCount { medalIconImage = icon, medalCountText = count });
    }

    public void Setup(int itemId) => Setup(ItemCategory.Type.EXCHANGE, itemId);

    public void Setup(ItemCategory.Type itemCategory, int itemId)
    {
        medalIconImage.Show(PictureBundles.Icon(itemCategory, itemId));
        medalCountText.Content = Numbers.Grouped(Things.GetItemNum(itemCategory, itemId));
    }
}
