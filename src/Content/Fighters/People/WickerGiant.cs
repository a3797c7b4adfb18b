/*
 * Holds what the wicker giants share: a talent, and a design with fixed straw colours, sack face,
 * heavy temper and wooden tread. A subclass calls Giant from its Design and hands in proportions,
 * cloth colours, headroom, a motif and a callback that dresses it. The callback is kept inside
 * Dress, so it runs only when a builder is supplied.
 */
using Vortan.Content.Battle;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;

namespace Vortan.Content.Fighters.People;

/// <summary>The wicker giants of the summer parade. Each wears the trade that it makes fun of.</summary>
internal abstract class WickerGiant : Person
{
    /// <summary>
    /// Straw colours both skin and gloves, and Wicker both trousers and the layer under them, so a
    /// change here shows in both places.
    /// </summary>
    private const uint Straw = 0xE2C48E,
        Wicker = 0xB98F56,
        DarkWicker = 0x7A5A38;

    public override AbilityDesign Talent => new("Basketwork", "かご編み", Always.Do(BurstsEasily.By(20)), Always.Do(ShrugsOffStabs.By(30)));

    protected static FighterDesign Giant(
        Proportions proportions,
        uint cloth,
        uint cloth2,
        uint accent,
        float headroom,
        string motif,
        Action<FighterBuilder> dress
    ) =>
        new()
        {
            Headroom = headroom,
            Proportions = proportions,
            Tread = Sound.Tread.Wood,
            Colors = new FighterColors
            {
                Skin = Straw,
                Hair = 0xE8C860,
                Cloth = cloth,
                Cloth2 = cloth2,
                Accent = accent,
                Metal = 0xE9C46A,
                Trousers = Wicker,
                Under = Wicker,
                Boots = DarkWicker,
                Gloves = Straw,
            },
            Face = new FaceStyle
            {
                IsSack = true,
                Head = new()
                {
                    Jaw = 1.15f,
                    Chin = 1.6f,
                    Nose = new(1, .6f, 0),
                },
            },
            Temper = Motions.Temper.Heavy,
            Dress = builder =>
            {
                builder.AddHead();
                // Basketwork shows at the knees, where the clothes end.
                builder.Patterns.Add(clothes =>
                {
                    clothes.Hem(Ink.Accent, motif, 9, .055f, .74f);
                    // Rows lie .03, .065, .10 and .135 from the knee, in units of the clothes'
                    // size; odd rows shift sideways by .03, which staggers the blocks like
                    // weaving.
                    for (var row = 0; row < 4; row++)
                        clothes.Shape(
                            Ink.Fold,
                            Motifs.Block,
                            clothes.Knee + new Vector2(row % 2 * .03f, .03f + .035f * row) * clothes.Size,
                            .014f
                        );
                });
                // Comes last, so a giant's own clothes find the head added and the knee pattern
                // registered.
                dress(builder);
            },
        };
}
