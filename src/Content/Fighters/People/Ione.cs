/*
 * Describes one fighter as data, in properties that make their value afresh when read. Talent
 * answers the opponent's moves with energy, charge and healing, while Button and CardWords add the
 * rest of her play and its wording. Design starts from shared presets for build, face and temper
 * and changes single values; its Dress callback, run later with a builder, lays hair, hat and robe
 * over the head.
 */
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>A hat as wide as her shoulders, bell sleeves, long skirt: one calm blue wave.</summary>
internal sealed class Ione : Person
{
    public override CastMember Card => new(3, "Ione", Wind.Tide, 2, Style.Shot, Build.Hero, Home.Harbour, Calling.Scholar);
    public override Gender Gender => Gender.Woman;
    /// <summary>
    /// Stated apart from Dress, which puts the hat on with AddWideHat. The two are not linked, so
    /// whoever takes away or swaps the hat must change both.
    /// </summary>
    public override bool HasWideHat => true;
    public override string Voice => "cloud";
    public override string Plan => "Marksman";
    public override Deed Reserve => ShotUp.By(1);
    /// <summary>
    /// Both effects take the same Long, so they are given equal time; changing one alone would let
    /// them end apart.
    /// </summary>
    public override AbilityDesign Button =>
        Good("I Did Say", "だから言ったのに", WeakenStrikes.By(25).For(Long), FaceAnyWind.By(0).For(Long));

    /// <summary>
    /// One special move by the opponent sets off both effects in the first entry, 10 charge and 10
    /// drained energy. The remaining entries have one effect each and hang on moments of their own,
    /// so they can be tuned separately.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "High Water Mark",
            "満潮のしるし",
            OpponentPlaysSpecial.Do(Charge.By(10), DrainEnergy.By(10)),
            TakesIn.Do(Heal.By(5)),
            OpponentStepsIn.Do(EnergyTo.By(50)),
            DrawsShot.Do(Heal.By(1))
        );

    /// <summary>
    /// Supplies words for Cards.Extra and no effect; if the card comes to do something else, both
    /// languages have to be rewritten.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords => [(Cards.Extra, ("Absorbs the opponent's shots.", "相手の射撃を吸収する。"))];

    /// <summary>
    /// Face, head and resting look are each taken from Faces.Moon and altered by with, so a change
    /// to that preset reaches her wherever no value is named here. Mark repeats Accent, 0x4FDCE4,
    /// by hand and does not follow it.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Headroom = .08f,
            Colors = new FighterColors
            {
                Skin = 0xF5D2BC,
                Hair = 0xD6DFF2,
                HairTip = 0xA9BEEA,
                Cloth = 0x2C5FC0,
                Cloth2 = 0xEAF6FF,
                Accent = 0x4FDCE4,
                Metal = 0xC9D6EA,
                Trousers = 0x3A62B4,
                Under = 0x2C4A8C,
                Boots = 0x34539A,
            },
            Proportions = Proportions.Slight with { Bust = .6f },
            Face = Faces.Moon with
            {
                Head = Faces.Moon.Head with { Length = 1.03f, Jaw = .93f, Chin = .85f, Nose = new(1, .6f, .55f, -.1f) },
                Iris = 0x2F7DE8,
                EyeHeight = 5.0f,
                Peak = 0,
                Flat = 0,
                Lash = 0x35307A,
                Lashes = .5f,
                Fold = .45f,
                Shadow = 0xC9A8DC,
                IrisSize = 1,
                Mark = 0x4FDCE4,
                Blush = .42f,
                Lips = 0xE8839A,
                Rest = Faces.Moon.Rest with { Open = .84f },
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Elegant with
            {
                Stance = new(Feet.Together, Arms.Clasped, Gaze.ToRight, Breath.Deep, Fidget.Gesture(PicturePoses.UnderTheBrim)),
                Picture = PicturePoses.UnderTheBrim,
                Greeting = Greetings.TipOfTheHat,
                Triumph = ScenePoses.AtBrim,
                Special = Openings.Eyes,
                Ultimate = Openings.Brim,
                Finale = new SpringTide(),
                Climax = new FullMoon(),
            },
            Portrait = ScenePoses.AtBrim,
            Dress = builder =>
            {
                builder.AddHead();
                // Uses the palette names of the robe, Cloth and Cloth2, in place of Boots, so that
                // the boots share its colours. Form is not named and stays at its default.
                builder.Shoes = new BootStyle
                {
                    Top = 3.70f,
                    Color = Cloth,
                    Toe = Cloth2,
                    Cuff = Cloth2,
                };
                builder.Patterns.Add(c =>
                {
                    // Both hems belong to one pattern entry and are drawn in this order, the pale
                    // wave before the accent drops.
                    c.Hem(Ink.Pale, Motifs.Wave, 7, .10f, .80f);
                    c.Hem(Ink.Accent, Motifs.Drop, 7, .030f, .62f);
                });
                // Her hair is made of four calls, from here to LongBack, and the hat follows them.
                // Unlike the hair of the hero, none of them is told that a hat is coming, so their
                // measures must suit it as they stand.
                builder.HairCap(.128f);
                builder.Bangs(.076f, arch: 8.5f, feather: .022f);
                builder.Tresses(.185f);
                builder.LongBack(.36f);
                builder.AddWideHat(Cloth, Cloth2, Accent);
                // Takes the place that Coat or Vest has in other fighters. No Cut is set before
                // it, so the builder's own stays in force.
                builder.Robe();
            },
        };
}
