/*
 * Describes the hero: her card, deeds, talent, colours and design. Person.All creates her by
 * reflection and sorts the avatar's card to the front, and Roster takes the first playable design
 * as the hero's. The design uses one set of colours for her usual look and for her other outfits,
 * and its Dress callback puts the usual clothes on a builder. CourierMarks is registered there as
 * a pattern.
 */
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Ponytail and scarf like two pennants, flying goggles.</summary>
internal sealed class Wren : Person
{
    public override CastMember Card =>
        new(Cast.Avatar, "Wren", Wind.Leaf, 2, Style.Balance, Build.Hero, Home.Harbour, Calling.Courier) { IsDrawn = false };
    public override Gender Gender => Gender.Woman;
    public override string Voice => "reed";
    public override Deed Reserve => EnergyUp.By(2);
    public override AbilityDesign Button => Good("Straight There", "まっすぐ便", Draw.By(2));

    /// <summary>
    /// Each Do ties its deeds to one moment; taking over is the only one here that brings two
    /// deeds, a card and charge.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Second Round",
            "二巡目",
            TakesOver.Do(Draw.By(1), Charge.By(10)),
            WinsClash.Do(RefillDodge.By(50)),
            HasUsedAbility.Do(Charge.By(5))
        );

    /// <summary>
    /// One shared object serves as the usual colours and as the base that HeroClothes.All receives,
    /// so a change here reaches both. Skin and gloves are not set.
    /// </summary>
    private static readonly FighterColors wren = new()
    {
        Hair = 0xE8573A,
        HairTip = 0xFF8A4A,
        Cloth = 0xF8F3EC,
        Cloth2 = 0xFFFFFF,
        Accent = 0xC8F52A,
        Metal = 0xE9D7A0,
        Trousers = 0x5A46A0,
        Under = 0x3E2F70,
        Boots = 0x3F3178,
    };

    /// <summary>
    /// Each read builds a new design with its own finale and climax objects, so keep the result
    /// instead of comparing two reads by reference.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            IsBreakable = true,
            Headroom = .10f,
            Colors = wren,
            Outfits = HeroClothes.All(wren, static (builder, underHat) => builder.Ponytail(underHat)),
            Proportions = Proportions.Slight with { Bust = .5f },
            Face = Faces.Swallow with { Iris = 0x1FB08C, Mark = 0xB6E31C },
            Temper = Temper.Steady with
            {
                Stance = new(Feet.Ahead, Arms.AtStrap, Gaze.High, Breath.Even, Fidget.LooksUp),
                Picture = PicturePoses.OffWeGo,
                Entrance = Entrances.Swallow,
                Special = Openings.Plunge,
                Ultimate = Openings.Around,
                Finale = new NinthWind(),
                Climax = new FortyBags(),
            },
            Dress = builder =>
            {
                builder.AddHead();
                // Registered as a method, not called: the marks are made later, when a picture of
                // the clothes is handed in.
                builder.Patterns.Add(CourierMarks);
                builder.Ponytail();
                builder.AddGoggles(Boots, Metal, Lens);
                // Caps as pale as her skin would be her toes.
                builder.Shoes = new BootStyle { Toe = Accent };
                builder.Coat(cut: CoatCut.Swallow);
                builder.AddScarf(Accent, Cloth2);
                builder.AddShoulderPlates(Side.Right, Metal, Cloth2, Accent, .80f);
                builder.AddChestStrap(Side.Left, Boots);
                builder.AddPouch(2.55f, .21f, Boots, Metal);
                builder.AddBand(Side.Right, true, 1.15f, .16f, .020f, Boots);
            },
        };

    /// <summary>What every coat of hers bears.</summary>
    internal static void CourierMarks(ClothesPicture c)
    {
        // The slats sit 55 % of the way from shoulder to elbow, so they follow arms of any length.
        c.Shape(Ink.Accent, Motifs.Slats, Vector2.Lerp(c.Shoulder, c.Elbow, .55f), .040f, 20);
        // The stripe's sideways distance shrinks from .085 at the hip to .062 at the knee and .05
        // at the ankle, following the taper of the leg. Scaling by Size keeps it in place on small
        // and large bodies.
        c.Line(
            Ink.Accent,
            .009f,
            c.Hip + new Vector2(.085f, 0) * c.Size,
            c.Knee + new Vector2(.062f, 0) * c.Size,
            c.Ankle + new Vector2(.05f, .1f) * c.Size
        );
        c.Hem(Ink.Pale, Motifs.Slats, 5);
    }
}
