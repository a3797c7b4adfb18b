using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters;

/// <summary>
/// The hero's forms. A form changes hair, element and silhouette; build, face and movements stay. Name and effects are in <see
/// cref="Battle.Windborne"/>.
/// </summary>
internal static class HeroForms
{
    /// <summary>The first form: sails of cloth at her shoulders, hair like sea foam.</summary>
    public static FighterDesign Windborne() =>
        Form(
            "Windborne",
            "GRN",
            static hero =>
                hero with
                {
                    Hair = 0xEAFBF2,
                    HairTip = 0x35D9A4,
                    Cloth = 0x12936F,
                    Cloth2 = 0xF4FFF2,
                    Accent = 0xD4FF3A,
                    Metal = 0xF2F6D8,
                    Trousers = 0xE6F0DC,
                    Under = 0x0B3F48,
                    Boots = 0x0A3A3F,
                },
            static (builder, underHat) => builder.Ponytail(underHat),
            static builder =>
            {
                builder.AddGoggles(Boots, Metal, Lens);
                builder.Coat(cut: CoatCut.Swallow);
                builder.AddNeckRoll(Accent);
            },
            static builder => builder.AddSails(Cloth2, Accent)
        );

    /// <summary>The storm does not carry, it drives: a mane like a thundercloud, plates on both shoulders, a scarf like two bolts.</summary>
    public static FighterDesign Stormborne() =>
        Form(
            "Stormborne",
            "YEL",
            static hero =>
                hero with
                {
                    Hair = 0x6A4BE0,
                    HairTip = 0xFFD83A,
                    Cloth = 0x4A3EA8,
                    Cloth2 = 0xB9B6E6,
                    Accent = 0xFFC81E,
                    Metal = 0xF4BE48,
                    Trousers = 0x5A50B4,
                    Under = 0x3A2F86,
                    Boots = 0x3A3080,
                },
            static (builder, underHat) => builder.Mane(1.08f, underHat),
            static builder =>
            {
                builder.AddGoggles(Boots, Metal, Lens);
                builder.Coat(.74f, cut: CoatCut.Point);
                builder.AddScarf(Accent, Cloth2, tailLength: 1.25f);
                foreach (var side in Side.Both)
                    builder.AddBand(side, true, 4.15f, 1.05f, .030f, Metal);
            },
            static builder =>
            {
                foreach (var side in Side.Both)
                    builder.AddShoulderPlates(side, Metal, Cloth, Accent, 1.15f);
            }
        );

    /// <summary>The form decides hair and wind; under it she wears the chosen clothes.</summary>
    private static FighterDesign Form(
        string name,
        string element,
        Func<FighterColors, FighterColors> colors,
        Action<FighterBuilder, bool> hair,
        Action<FighterBuilder> dress,
        Action<FighterBuilder> signs
    )
    {
        var hero = Roster.All[0];
        var own = colors(hero.Colors);
        return hero with
        {
            Name = name,
            Attribute = element,
            Colors = own,
            Outfits = HeroClothes.All(hero.Colors with { Hair = own.Hair, HairTip = own.HairTip }, hair, signs),
            Dress = builder =>
            {
                builder.AddHead();
                builder.Patterns.Add(People.Wren.CourierMarks);
                hair(builder, false);
                dress(builder);
                signs(builder);
            },
        };
    }
}
