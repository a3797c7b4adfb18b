/*
 * Describes a heavy, armed fighter as data, from his card and battle rules to his look. The class
 * keeps no fields, so a reader gets freshly evaluated values each time. Talent ties moments to
 * effects, one of them behind a condition, and Design starts from heavy presets and changes chosen
 * members. Dress is run later with a builder: it sets shoes, cut and pattern first, then adds
 * beard, vest, mallet and shoulder plates.
 */
using Vortan.Battle.Btl;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Sound;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Bald above a beard as yellow as gorse in bloom, one shoulder of stone.</summary>
internal sealed class Gorse : Person
{
    public override CastMember Card => new(14, "Gorse", Wind.Spark, 2, Style.Guard, Build.Heavy, Home.Quarry, Calling.Maker);
    public override Gender Gender => Gender.Man;
    public override string Voice => "oak";
    public override string Plan => "Brawler";
    public override Deed Reserve => Guard.By(1);
    /// <summary>
    /// Heal.By(8) is given no length, while the shield of 1 is held for 2.
    /// </summary>
    public override AbilityDesign Button => Good("Dry Stone", "空積みの石", Heal.By(8), Shield.By(1).For(2));

    /// <summary>
    /// IsFree sets off two effects at once, both for 6. In the last entry the condition and its two
    /// wordings are separate arguments, so whoever changes the condition must rewrite both texts to
    /// match.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Set in Stone",
            "石に刻む",
            IsFree.Do(Guard.By(12).For(6), HealingUp.By(20).For(6)),
            IsWell.Do(Guard.By(15).For(8)),
            Guards.If(!Suffers(CharacterAilment.Poison), "not queasy", "毒を受けていない").Do(CureWeakness.By(0))
        );

    /// <summary>
    /// Gloves repeats the skin tone, 0xA86B46, so a new skin tone has to be entered twice. IsArmed,
    /// Blows.Weapon and the mallet in Dress are three separate settings for one weapon; change them
    /// together.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            IsArmed = true,
            Tread = Tread.Iron,
            Colors = new FighterColors
            {
                Skin = 0xA86B46,
                Hair = 0xCB9430,
                HairTip = 0xDDAE50,
                Cloth = 0x56627A,
                Cloth2 = 0xA9B0B5,
                Accent = 0xE2A63B,
                Metal = 0x8E949C,
                Trousers = 0x4E8F62,
                Under = 0xE9D8B4,
                Boots = 0x7A4E36,
                Gloves = 0xA86B46,
            },
            Proportions = Proportions.Heavy with { Height = 1.12f, Head = 1.05f },
            Face = Faces.Boulder with
            {
                EyeDistance = 5.3f,
                Tilt = -.9f,
                Head = Faces.Boulder.Head with { Length = 1.06f, Ridge = 1.5f, Nose = new(.7f, 1.9f, 2.4f, .6f) },
                Iris = 0xC98A2B,
                BrowThickness = 2.4f,
                BrowArch = .8f,
                Years = 1,
                Rest = new(.78f, .2f, -.2f, .95f, Mouth.Firm, Skew: .5f),
            },
            Headroom = .05f,
            Temper = Temper.Heavy with
            {
                Stance = new(Feet.LeaningBack, Arms.Heavy, Gaze.Low, Breath.Deep, Fidget.Gesture(ScenePoses.FistInPalm)),
                Blows = Blows.Weapon,
                Picture = PicturePoses.Arm,
                Greeting = Greetings.RaisedPalm,
                Finale = new Keystone(),
                Climax = new BringTheWall(),
                Triumph = ScenePoses.Strong,
                Special = Openings.Hands,
                Ultimate = Openings.Around,
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                builder.AddHead();
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Thick,
                    Top = 3.30f,
                    Toe = Metal,
                    Sole = Under,
                };
                // This replaces the whole cut. Hands alone is named, so the other parts take the
                // defaults of the cut's own type.
                builder.Cut = new() { Hands = Handwear.Cuffs };
                builder.Patterns.Add(c =>
                {
                    // The corners hang on waist and shoulder, with offsets multiplied by c.Size so
                    // that the field keeps its place at any picture size. At a Size of 1000 it
                    // begins 10 above the waist and ends 20 above and 20 beside the shoulder.
                    c.Field(
                        Ink.Fold,
                        Motifs.Block,
                        c.Waist + new Vector2(0, .01f) * c.Size,
                        c.Shoulder + new Vector2(.02f, .02f) * c.Size,
                        4,
                        6,
                        .026f,
                        80
                    );
                });
                builder.ForkedBeard(Metal);
                builder.Vest(.7f);
                builder.AddMallet();
                builder.AddShoulderPlates(Side.Left, Cloth2, Metal, Accent, 1.25f);
            },
        };
}
