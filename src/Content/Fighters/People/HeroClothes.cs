/*
 * Builds the outfits the hero can change into, as pairs of colours and a dressing action. All
 * takes the hero's colours and a way to do her hair, and its local Made wraps the three private
 * garment recipes in one shared order: head, hair, garment, signs. A recipe replaces only some
 * colours by means of with, so skin and hair come through from the caller. That is how HeroForms
 * gives its own hair and wind signs to the same clothes.
 */
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>What the hero can change into. Each is known by its outline, also in a small picture.</summary>
internal static class HeroClothes
{
    /// <summary>In the order of the tables, which begin with her usual coat.</summary>
    /// <param name="hair">Lies flatter under a hat.</param>
    /// <param name="signs">What a wind adds, whatever she wears.</param>
    public static Outfit[] All(FighterColors hero, Action<FighterBuilder, bool> hair, Action<FighterBuilder>? signs = null)
    {
        // An outfit carries no name, just colours and an action, so its place in this array is
        // what tells it apart. Moving an entry gives it another one's place in the tables.
        return [Made(RainCoat(hero)), Made(FestivalCoat(hero)), Made(BakersApron(hero))];

        // Made closes over hair and signs, so the garments need to know nothing of them. The inner
        // action runs only when someone dresses a builder, not while All is running.
        Outfit Made(Garment garment) =>
            new(
                garment.Colors,
                builder =>
                {
                    // The head is added here for all three garments, so a garment's own Dress must
                    // not add it again.
                    builder.AddHead();
                    // The hat itself comes only with garment.Dress in the next step, so hair has
                    // to be told of it beforehand. For Windborne the rain coat leads to
                    // Ponytail(true), the festival coat to Ponytail(false).
                    hair(builder, garment.HasHat);
                    garment.Dress(builder);
                    // Comes last, after the clothes, as in the Dress of HeroForms. Without signs
                    // the argument is null and the step is skipped.
                    signs?.Invoke(builder);
                }
            );
    }

    /// <summary>
    /// HasHat is stated by hand and must agree with Dress: true where AddRainHat or AddToque is
    /// called, false for the festival coat. Nothing checks this, and a wrong value gives the hair
    /// the wrong shape.
    /// </summary>
    private sealed record Garment(FighterColors Colors, bool HasHat, Action<FighterBuilder> Dress);

    /// <summary>A long yellow coat, a hat from which water runs, and rubber boots.</summary>
    private static Garment RainCoat(FighterColors hero) =>
        new(
            hero with
            {
                Cloth = 0xFFD02E,
                Cloth2 = 0xFFF0B4,
                Accent = 0x2F9BEA,
                Metal = 0xEAF4FF,
                Trousers = 0x2C4E8A,
                Under = 0x23406E,
                Boots = 0x2F7FD0,
                Gloves = 0x2F7FD0,
            },
            true,
            static builder =>
            {
                // The one garment with Handwear.Gloves, which is why it also sets a Gloves colour,
                // the same blue as the boots. The other two leave hands bare and keep the hero's
                // value.
                builder.Cut = new()
                {
                    Front = Front.Toggled,
                    Waist = Waistband.None,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Gloves,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Thick, Top = 2.9f };
                builder.Patterns.Add(static c => c.Hem(Ink.Accent, Motifs.Drop, 9, .045f, .80f));
                builder.AddRainHat(Cloth, Cloth2, Accent);
                // AddGoggles is called on what Wear returns, not on the builder, so that the shift
                // and the turn given to Wear apply to the goggles. The baker's hat does the same
                // with numbers of its own; if a hat is moved or reshaped, these need another look.
                builder.Wear(Vec(0, .094f, -.006f), Euler(-7, 0, 5)).AddGoggles(Vec(.045f, .058f, .116f), 60, Metal, Lens);
                builder.Coat(0, .1f);
                builder.Patterns.Add(static c => c.Smooth());
                builder.AddCollar(Cloth, Accent, 1.08f);
                builder.AddSkirt(.50f, trim: Accent, lean: .36f);
                // It hides where the skirt begins in the hem.
                builder.AddBelt(2.82f, .56f, Accent, .052f);
            }
        );

    /// <summary>Wide sleeves, a sash, long tails and leaves in her hair.</summary>
    private static Garment FestivalCoat(FighterColors hero) =>
        new(
            hero with
            {
                Cloth = 0xF2568E,
                Cloth2 = 0xFFE6F0,
                Accent = 0xFFD447,
                Trousers = 0x6A2C8A,
                Under = 0x4A2068,
                Boots = 0x8A2C62,
            },
            false,
            static builder =>
            {
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Sash,
                    Sleeves = Sleeves.Wide,
                    Hands = Handwear.Bare,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Pointed, Toe = Accent };
                builder.Patterns.Add(static c =>
                {
                    c.Hem(Ink.Accent, Motifs.Star, 6, .075f, .78f);
                    c.Hem(Ink.Pale, Motifs.Petal, 9, .030f, .60f);
                });
                // With no hat in the way, the goggles go straight onto the builder, as in the two
                // forms of HeroForms.
                builder.AddGoggles(Boots, Metal, Lens);
                builder.AddSprig(Accent, 7);
                builder.Coat(.90f, .5f, CoatCut.Swallow);
                builder.AddCollar(Cloth, Accent);
            }
        );

    /// <summary>Sleeves turned up, an apron, and a hat that has risen well.</summary>
    private static Garment BakersApron(FighterColors hero) =>
        new(
            hero with
            {
                Cloth = 0x7CC4E4,
                Cloth2 = 0xFFF8EA,
                Accent = 0xE2503E,
                Trousers = 0x8A5A40,
                Under = 0xFFF8EA,
                Boots = 0x6A4030,
            },
            true,
            static builder =>
            {
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Laced, Top = 3.5f };
                builder.Patterns.Add(static c => c.Hem(Ink.Accent, Motifs.Petal, 9, .045f, .76f));
                builder.AddToque(Cloth2, Accent);
                builder.Wear(Vec(0, .082f, -.012f), Euler(-7, 0, 7)).AddGoggles(Vec(.045f, .042f, .134f), 86, Metal, Lens);
                builder.Vest(.35f);
                builder.AddScarf(Accent, Cloth2, .9f, .5f);
                builder.AddApron(Cloth2, Accent, .50f);
            }
        );
}
