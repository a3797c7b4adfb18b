namespace Vortan.Game.Draws.Production;

/// <summary>The new fighter's sign, rarity, name and first words.</summary>
public sealed class EntranceWords : Component
{
    private const int Row = 96;

    public required Text nickNameText { get; init; }
    public required Text nameText { get; init; }
    public required Text greeting { get; init; }
    public required Image sign { get; init; }
    public required Image ticks { get; init; }

    /// <summary>Names the rarity that the ticks show.</summary>
    public required Text rarityText { get; init; }

    /// <param name="size">Of the name; everything else stands around it.</param>
    public static EntranceWords Make(UiKit ui, string name, int width, float size)
    {
        var (second, who) = (
            ui.Label("", Style.Kicker with { Size = 34, Outline = 4 }, Tint.LimeHigh, width - 20),
            ui.Label("", Style.Name with { Size = size, Outline = 5 + size / 60 }, width: width)
        );
        who.Overflow = Overflow.Fit;
        var greeting = ui.Label("", Style.Cell with { Outline = 4 }, Tint.White, width, height: 110);
        greeting.Overflow = Overflow.Wrap;
        var (sign, ticks) = (ui.Picture(Surfaces.AttributeSign("GRN", Row)), ui.Picture(UiKit.RarityTicks(0)));
        var rarity = ui.Label("", Style.Cell with { Outline = 4 }, Tint.GoldHigh, 420);
        var below = 146 + size * 1.2f;
        return ui.Node(
                name,
                width + 20,
                below + 110,
                UiKit.TopLeft(sign, 0, 0),
                UiKit.TopLeft(ui.Surface(Surfaces.Slat("rarity field", 64, Tint.Ink, .9f), 150, 64, ticks), 116, 16),
                UiKit.TopLeft(rarity, 286, 26),
                UiKit.TopLeft(second, 4, 112),
                UiKit.TopLeft(who, 0, 146 + (size * 1.2f - who.Owner.Rect.Height) / 2),
                UiKit.TopLeft(greeting, 4, below)
            )
            .Add(
                new EntranceWords
                {
                    nickNameText = second,
                    nameText = who,
                    greeting = greeting,
                    sign = sign,
                    ticks = ticks,
                    rarityText = rarity,
                }
            );
    }

    public void Show(Drawn drawn)
    {
        var row = Master.character_property_master.GetData(drawn.Fighter);
        var (wind, isPlus) = Emblem.Attribute(row?.character_attribute_id ?? 0);
        (sign.Sprite, ticks.Sprite) = (Surfaces.AttributeSign(wind ?? "GRN", Row, isPlus), UiKit.RarityTicks(drawn.Rarity));
        (rarityText.Content, rarityText.Color) = (
            Fighters.FighterWords.Rarity(World, drawn.Rarity),
            GachaProductionManager.ColorOf(drawn.Rarity)
        );
        nickNameText.Content = Words.Of(World, Kind.CHARACTER_STATNAME, drawn.Fighter).ToUpperInvariant();
        nameText.Content = Words.Of(World, Kind.CHARACTER_NAME, drawn.Fighter);
        greeting.Content = Fighters.FighterWords.Greeting(World, drawn.Fighter);
    }
}
