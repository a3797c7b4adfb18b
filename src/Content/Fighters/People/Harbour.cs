/*
 * Builds the designs of seven harbour fighters, one public method for each, and a call returns a
 * new design made of plain values and presets changed by "with". The clothes are not made at that
 * point: Dress is a function that waits for a builder, and the patterns it adds are functions in
 * turn, called with a picture of the clothes. AddHead opens every Dress, and cut, shoes and
 * patterns are set before the coat, vest or robe goes on. Wren's colours are the one shared field,
 * and two helpers draw her courier marks and Pim's kite.
 */
using Vortan.Content.Finales;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>People of the harbour.</summary>
internal static class Harbour
{
    /// <summary>
    /// Wren() uses this set twice, as her Colors and as the base of her Outfits, so a change here
    /// recolours both. Skin and Gloves are not named and keep the defaults of FighterColors.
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

    /// <summary>Ponytail and scarf like two pennants, flying goggles.</summary>
    public static FighterDesign Wren() =>
        new()
        {
            Id = 1,
            Name = "Wren",
            Attribute = "GRN",
            IsBreakable = true,
            Headroom = .10f,
            Colors = wren,
            Outfits = HeroClothes.All(wren, static (builder, underHat) => builder.Ponytail(underHat)),
            Proportions = new Proportions
            {
                Leg = 1.02f,
                ShoulderWidth = 1.0f,
                Waist = .86f,
                Bust = .5f,
            },
            Face = Faces.Swallow with { Iris = 0x1FB08C, Mark = 0xB6E31C },
            Temper = Temper.Steady with
            {
                Picture = PicturePoses.OffWeGo,
                Entrance = Entrances.Swallow,
                Special = Openings.Plunge,
                Ultimate = Openings.Around,
                Finale = new NinthWind(),
                Climax = new FortyBags(),
            },
            Dress = builder =>
            {
                // This is Wren's usual dress. Her Outfits get the ponytail through a separate
                // function that passes on underHat, whereas the call below leaves that argument at
                // its default, so a change to Ponytail itself shows in both.
                builder.AddHead();
                // The method itself is handed over, not its result. It is called later with the
                // picture to draw on, and being internal it can be added to other clothes of hers
                // as well.
                builder.Patterns.Add(CourierMarks);
                builder.Ponytail();
                // Boots and Metal get their numbers from the wren colours above. Lens is not set
                // there, so it must be looked up in the palette itself.
                builder.AddGoggles(Boots, Metal, Lens);
                // Caps as pale as her skin would be her toes.
                builder.Shoes = new BootStyle { Toe = Accent };
                builder.Coat(cut: CoatCut.Swallow);
                builder.AddScarf(Accent, Cloth2);
                // The outfit is lopsided: plates and band go on the right, the strap is given the
                // left. Moving one of them means looking at the others.
                builder.AddShoulderPlates(Side.Right, Metal, Cloth2, Accent, .95f);
                builder.AddChestStrap(Side.Left, Boots);
                builder.AddPouch(2.55f, .21f, Boots, Metal);
                builder.AddBand(Side.Right, true, 1.15f, .16f, .020f, Boots);
            },
        };

    /// <summary>What every coat of hers bears.</summary>
    internal static void CourierMarks(ClothesPicture c)
    {
        // Lerp puts the mark 55 hundredths of the way from shoulder to elbow. With the shoulder at
        // height 100 and the elbow at 60, it sits at 78.
        c.Shape(Ink.Accent, Motifs.Slats, Vector2.Lerp(c.Shoulder, c.Elbow, .55f), .040f, 20);
        // Runs down the leg through three points, drawing inwards from .085 beside the hip to .062
        // at the knee and .05 at the end. The last point lies .1 of Size above the ankle, so the
        // line stops short of the foot. Offsets are multiplied by Size to hold at any picture
        // size.
        c.Line(
            Ink.Accent,
            .009f,
            c.Hip + new Vector2(.085f, 0) * c.Size,
            c.Knee + new Vector2(.062f, 0) * c.Size,
            c.Ankle + new Vector2(.05f, .1f) * c.Size
        );
        c.Hem(Ink.Pale, Motifs.Slats, 5);
    }

    /// <summary>A hat as wide as her shoulders, bell sleeves, long skirt: one calm blue wave.</summary>
    public static FighterDesign Ione() =>
        new()
        {
            Id = 3,
            Name = "Ione",
            Attribute = "BLU",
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
            Proportions = new Proportions
            {
                Leg = 1.04f,
                ShoulderWidth = .92f,
                Chest = .92f,
                Waist = .78f,
                UpperArm = .92f,
                Forearm = .9f,
                Hand = 1.15f,
                Foot = 1.08f,
                Bust = .7f,
                Muscle = .4f,
            },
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
            },
            Temper = Temper.Elegant with
            {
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
                // Her Mark on the face has the same number as Accent, 0x4FDCE4, but is written out
                // separately. Recolouring the accent therefore leaves the mark behind unless both
                // are changed.
                builder.AddHead();
                // Assigning Shoes replaces the whole style. Form and Sole are not named here, so
                // they come from BootStyle's defaults, not from an earlier setting.
                builder.Shoes = new BootStyle
                {
                    Top = 3.70f,
                    Color = Cloth,
                    Toe = Cloth2,
                    Cuff = Cloth2,
                };
                // Patterns are added, not assigned, so this joins whatever the list already holds.
                // Both rows are given 7; altering one alone would end that match between waves and
                // drops.
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Pale, Motifs.Wave, 7, .10f, .80f);
                    c.Hem(Ink.Accent, Motifs.Drop, 7, .030f, .62f);
                });
                // Her hair is put together from four calls, cap, bangs, tresses and long back,
                // where Wren and Tovi need one. A change of length or fullness may have to be made
                // in several of them.
                builder.HairCap(.128f);
                builder.Bangs(.076f, arch: 8.5f, feather: .022f);
                builder.Tresses(.185f);
                builder.LongBack(.36f);
                builder.AddWideHat(Cloth, Cloth2, Accent);
                builder.Robe();
            },
        };

    /// <summary>Two huge tails of hair, short legs that never stand still.</summary>
    public static FighterDesign Tovi() =>
        new()
        {
            Id = 4,
            Name = "Tovi",
            StrikesAtOnce = true,
            Attribute = "YEL",
            Headroom = .03f,
            Colors = new FighterColors
            {
                Skin = 0xF0B88F,
                Hair = 0xF08A3C,
                HairTip = 0xFFC04A,
                Cloth = 0xFFD23E,
                Cloth2 = 0xFFFFFF,
                Accent = 0x2FC9C0,
                Metal = 0xF4F0E6,
                Gloves = 0xFFFFFF,
                Trousers = 0x4A74A8,
                Under = 0x34557E,
                Boots = 0x3E5C88,
            },
            Proportions = new Proportions
            {
                Height = .88f,
                Head = 1.36f,
                Neck = 1.25f,
                Leg = .94f,
                Torso = .95f,
                ShoulderWidth = .90f,
                Chest = .92f,
                Waist = .90f,
                UpperArm = .95f,
                Hand = 1.4f,
                Foot = 1.4f,
                Muscle = .4f,
            },
            Face = Faces.Almond with
            {
                Head = Faces.Almond.Head with { Jaw = .92f, Chin = .8f, Ears = 1.4f, Nose = new(.6f, 1.5f, .6f) },
                Iris = 0xC97A24,
                EyeWidth = 6.2f,
                EyeHeight = 5.0f,
                Tilt = 1.0f,
                Lashes = .5f,
                Flicks = .5f,
                BrowThickness = 1.5f,
                BrowArch = .4f,
                BrowLength = .8f,
                Blush = 0,
                MouthWidth = 4.8f,
                Marks = FaceMark.Freckles | FaceMark.Gap,
            },
            Temper = Temper.Lively with
            {
                Picture = PicturePoses.FirstOne,
                Greeting = Greetings.OverHere,
                Finale = new Zigzag(),
                Climax = new RoundTheHarbour(),
                Entrance = Entrances.ThisWay,
                Special = Openings.Run,
                Ultimate = Openings.Plunge,
            },
            Portrait = ScenePoses.Eager with { Expression = Expression.Wink },
            Dress = builder =>
            {
                // Head and Rest show two ways to start from a preset. Tovi's head is Almond's with
                // four members changed, and the resting face is not mentioned at all, so it stays
                // Almond's.
                builder.AddHead();
                // The bib and the lack of a waistband are chosen here, before the vest is added
                // below. Sleeves is not named and takes its default.
                builder.Cut = new()
                {
                    Front = Front.Bib,
                    Waist = Waistband.None,
                    Hands = Handwear.Bare,
                    Stockings = Cloth2,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Laced,
                    Top = 3.5f,
                    Color = Accent,
                    Toe = Cloth2,
                };
                builder.Patterns.Add(c =>
                {
                    // The bolt hangs from the hip joint and not from a fixed spot, so it follows
                    // legs of other lengths. At a Size of 1000 it lies 30 beside the hip and 130
                    // below it, on the thigh.
                    c.Shape(Ink.Accent, Motifs.Bolt, c.Hip + new Vector2(.030f, -.130f) * c.Size, .052f);
                    // The stripes start .03 of Size above the waist and run up to the shoulder,
                    // leaving a plain strip just above the waist.
                    c.Stripes(Ink.Pale, c.Waist.Y + .03f * c.Size, c.Shoulder.Y, 6, .014f, from: .075f);
                });
                builder.TwinTails();
                builder.Vest(.9f);
                // Not so long that it would look out between her legs.
                builder.AddScarf(Accent, Cloth2, .95f, .5f);
            },
        };

    /// <summary>The smallest: hood, red scarf and a kite on the back.</summary>
    public static FighterDesign Pim() =>
        new()
        {
            Id = 12,
            Name = "Pim",
            Companion = "StrawSam",
            Attribute = "YEL",
            Colors = new FighterColors
            {
                Skin = 0xF0C8A6,
                Hair = 0x8A5A2E,
                HairTip = 0xC08A48,
                Cloth = 0xF2B03E,
                Cloth2 = 0xFFF6E0,
                Accent = 0xE8483E,
                Metal = 0xF0E2C0,
                Gloves = 0x2A8F9A,
                Trousers = 0x6B4A3A,
                Under = 0x4E3630,
                Boots = 0x4A302A,
            },
            Proportions = new Proportions
            {
                Height = .82f,
                Head = 1.46f,
                Neck = 1.3f,
                Leg = .90f,
                Torso = .95f,
                ShoulderWidth = .88f,
                Chest = .92f,
                Waist = .95f,
                UpperArm = .98f,
                Hand = 1.45f,
                Foot = 1.45f,
                Muscle = .3f,
            },
            Face = Faces.Apple with
            {
                Head = Faces.Apple.Head with { Ears = 1.5f, Nose = new(.8f, 1.35f, .6f) },
                Iris = 0x8A5A2A,
                Eyes = EyeKind.Buttons,
                EyeHeight = 6.0f,
                BrowThickness = 1.15f,
                Tufts = .5f,
                Marks = FaceMark.Freckles,
                Rest = new(.96f, -.45f, .45f, 1.05f, Mouth.Soft, Skew: .3f),
            },
            Temper = Temper.Lively with
            {
                Picture = PicturePoses.OverHereToo,
                Greeting = Greetings.SmallAndSeen,
                Finale = new Nosedive(),
                Climax = new MaidenFlight(),
                Entrance = Entrances.Tumble,
                Special = Openings.Plunge,
                Ultimate = Openings.Dance,
            },
            Portrait = ScenePoses.Hello,
            Dress = builder =>
            {
                builder.AddHead();
                // The sleeves are long but the hands bare, so the Gloves colour in Colors does not
                // mean that gloves are worn.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.None,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Bare,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Turned,
                    Top = 3.25f,
                    Color = Accent,
                    Toe = Accent,
                    Cuff = Cloth2,
                };
                // The first two marks make one patch and move together. The block is centred .030
                // above the knee. The stitches run from .062 to .066 above it, a slight slant
                // along the upper part of the patch, and their middle lies at -.003 across, almost
                // over the block's -.004.
                builder.Patterns.Add(c =>
                {
                    c.Shape(Ink.Pale, Motifs.Block, c.Knee + new Vector2(-.004f, .030f) * c.Size, .040f, 8);
                    c.Stitches(Ink.Fold, c.Knee + new Vector2(-.040f, .062f) * c.Size, c.Knee + new Vector2(.034f, .066f) * c.Size, 5);
                    // At .45 the diamond sits a little nearer to the shoulder than to the elbow.
                    c.Shape(Ink.Accent, Motifs.Diamond, Vector2.Lerp(c.Shoulder, c.Elbow, .45f), .036f, 24);
                });
                // UnderHood takes the place of a full hairstyle such as TwinTails or Curls. Taking
                // the hood off would mean choosing another hair call here too.
                builder.UnderHood();
                builder.AddHood(Cloth, Accent);
                builder.Coat(0, .8f);
                builder.AddScarf(Accent, Cloth2, 1.42f, .9f);
                // The kite takes its place from the torso and its size from the builder's height,
                // so it needs no numbers from here.
                AddKite(builder);
            },
        };

    /// <summary>Short hair and two scarf tails, all blown to one side.</summary>
    public static FighterDesign Joss() =>
        new()
        {
            Id = 13,
            Name = "Joss",
            Attribute = "GRN",
            Hat = new(),
            Colors = new FighterColors
            {
                Skin = 0xF2C6A0,
                Hair = 0x5B3563,
                HairTip = 0x7FD6C2,
                Cloth = 0x1F8E93,
                Cloth2 = 0xF3E9D6,
                Accent = 0xF2704E,
                Metal = 0xF0C65A,
                Trousers = 0x4E60A8,
                Under = 0x18364A,
                Boots = 0x46508A,
                Gloves = 0xF2C6A0,
            },
            Face = Faces.Heron with
            {
                Iris = 0x5A7FA6,
                EyeWidth = 4.2f,
                EyeDistance = 4.0f,
                IrisSize = .94f,
                Marks = FaceMark.Freckles | FaceMark.Gap,
                Pride = Mouth.Grin,
            },
            Headroom = .04f,
            Temper = Temper.Steady with
            {
                Picture = PicturePoses.Lookout,
                Finale = new ByReturn(),
                Climax = new TwoPosts(),
                Greeting = Greetings.Salute,
                Special = Openings.Run,
                Ultimate = Openings.Brim,
            },
            Portrait = ScenePoses.Happy with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                // Gloves in Colors repeats the skin tone, 0xF2C6A0, and the hands are bare. A new
                // skin tone has to be entered in both places.
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                    Stockings = Cloth2,
                };
                builder.Shoes = new BootStyle
                {
                    Top = 3.5f,
                    Color = Cloth2,
                    Toe = Boots,
                };
                // Both marks are tied to joints of the leg, so they move with its proportions.
                // With Size 1000 and the knee at height 300, the two stripes lie between 200 and
                // 240, just below the knee, and the letter hangs 150 below the hip.
                builder.Patterns.Add(c =>
                {
                    c.Shape(Ink.Pale, Motifs.Letter, c.Hip + new Vector2(.022f, -.150f) * c.Size, .046f, -10);
                    c.Stripes(Ink.Accent, c.Knee.Y - .10f * c.Size, c.Knee.Y - .06f * c.Size, 2, .014f);
                });
                builder.WindSwept();
                // The cap is added here, while the design's Hat is set further up. Neither line
                // follows from the other, so a change of headgear touches both.
                builder.AddPeakedCap(Cloth, Accent, Cloth2);
                builder.Vest(.5f);
                builder.AddScarf(Accent, Cloth2);
                // The two pouches differ only in the sign of .20, which puts them on opposite
                // sides. Change the other numbers in both calls or the pair will no longer match.
                builder.AddPouch(2.55f, .20f, Boots, Metal, 1.2f);
                builder.AddPouch(2.55f, -.20f, Boots, Metal, 1.2f);
                builder.AddChestStrap(Side.Left, Boots);
            },
        };

    /// <summary>A slanting bob and rings around the wrists.</summary>
    public static FighterDesign Brill() =>
        new()
        {
            Id = 17,
            Name = "Brill",
            Attribute = "BLU",
            Colors = new FighterColors
            {
                Skin = 0x8D5A3F,
                Hair = 0x1FA6A8,
                HairTip = 0x8FE6C8,
                Cloth = 0x1F6E96,
                Cloth2 = 0xE9F1EE,
                Accent = 0xF4D96B,
                Metal = 0x28C2B8,
                Trousers = 0x2A80AC,
                Under = 0x174E72,
                Boots = 0xDDE8E6,
            },
            Proportions = new Proportions
            {
                Height = .97f,
                Head = 1.18f,
                Neck = 1.25f,
                Leg = 1.03f,
                ShoulderWidth = .95f,
                Chest = .93f,
                Waist = .82f,
                Forearm = 1.05f,
                Hand = 1.3f,
                Bust = .7f,
            },
            Headroom = .04f,
            Face = Faces.Lion with
            {
                Head = Faces.Lion.Head with { Length = .99f, Jaw = .98f, Cheeks = .4f, Nose = new(.95f, 1.6f, .55f) },
                Iris = 0x7FB4C4,
                EyeWidth = 5.8f,
                EyeDistance = 5.6f,
                EyeLevel = -.2f,
                MouthWidth = 5.2f,
                EyeHeight = 4.6f,
                Flat = .65f,
                Under = .6f,
                Lashes = .9f,
                Flicks = 1,
                BrowThickness = 1.3f,
                Mark = 0xF4D96B,
                Blush = .4f,
                Marks = FaceMark.Gap,
                Rest = new(.84f, .3f, .15f, 1, Mouth.Grin, .15f, Skew: .4f),
            },
            Temper = Temper.Sly with
            {
                Picture = PicturePoses.GogglesDown,
                Greeting = Greetings.Behold,
                Finale = new BellDive(),
                Climax = new SeaFloor(),
                Rest = ScenePoses.Planted,
                Triumph = ScenePoses.Twirl,
                Entrance = Entrances.Dive,
                Special = Openings.Shoulder,
                Ultimate = Openings.Plunge,
            },
            Dress = builder =>
            {
                // As with Ione, the face's Mark is a second copy of the Accent number, here
                // 0xF4D96B, and must be changed along with it.
                builder.AddHead();
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Thick,
                    Sole = Metal,
                    Toe = Accent,
                };
                builder.Cut = new() { Hands = Handwear.Gloves };
                // The upper stripes end where Mix reaches 46 hundredths of the way from waist to
                // shoulder. With Size 1000, waist 600 and shoulder 800 they run from 630 to 692.
                // The end stays above the start only while the shoulder is more than about .065 of
                // Size higher than the waist, which matters if the torso is shortened.
                builder.Patterns.Add(c =>
                {
                    // None across the shoulders: raised arms would bend them.
                    c.Stripes(Ink.Pale, c.Waist.Y + .03f * c.Size, Mix(c.Waist.Y, c.Shoulder.Y, .46f), 4, .014f);
                    // Leaves ankle and hip plain. With Size 1000, ankle 80 and hip 520 the nine
                    // stripes lie between 220 and 460. The two margins add up to .20 of Size, so
                    // the leg must be longer than that for the range to hold.
                    c.Stripes(Ink.Pale, c.Ankle.Y + .14f * c.Size, c.Hip.Y - .06f * c.Size, 9, .014f);
                });
                builder.SlantingBob();
                // Sets deeper by name, which Wren's goggles leave at its default. Lens again comes
                // from the palette and not from the Colors above.
                builder.AddGoggles(Under, Accent, Lens, deeper: .026f);
                builder.Vest(0);
                builder.AddDivingCollar();
                // Two bands on each side make four. Within a pair everything but the place is the
                // same, 4.10 and 4.46, so the gap between them is .36 in the units of that
                // argument.
                foreach (var side in Side.Both)
                {
                    builder.AddBand(side, false, 4.10f, .22f, .015f, Metal);
                    builder.AddBand(side, false, 4.46f, .22f, .015f, Metal);
                }
            },
        };

    /// <summary>
    /// Makes Pim's kite from two thin plates, a large one in Accent and a smaller one in Cloth2.
    /// Both hang on the chest bone and share one turn, so they move as a single thing when the body
    /// bends.
    /// </summary>
    private static void AddKite(FighterBuilder builder)
    {
        var chest = Rig.Chest;
        // Lengths below are parts of this height, so the kite grows and shrinks with its bearer.
        float height = builder.Height;
        // Starts from a point that the builder finds on the torso and lifts it by .02 of the
        // height. The out value is not needed here and is thrown away.
        var centre = builder.OnTorso(5.2f, .5f, .10f, out _) + Vec(0, .02f, 0) * height;
        // The plates are thin in y and square in x and z. The 45 degrees about y turn the square
        // within its own plane so that it becomes a diamond, the 90 degrees about x stand it
        // upright, and the 24 give it a slant. Turns do not commute: with the factors exchanged,
        // the 45 degrees would no longer act within the plate's plane.
        var leaning = Euler(90, 0, 24) * Euler(0, 45, 0);
        builder.Add(
            new Blob
            {
                Centre = centre,
                Radii = Vec(.20f, .014f, .20f) * height,
                Turn = leaning,
                Color = Accent,
                Bone = chest,
                Roundness = .25f,
                Columns = 16,
            }
        );
        // The small plate is as thick as the large one, so on the same centre it would vanish
        // inside it. Moving it back by .010 of the height, less than the thin radius of .014, lets
        // it stand out while the two still overlap. At a height of 2 the shift is .02 and that
        // radius .028. A shift above .028 of the height would part them.
        builder.Add(
            new Blob
            {
                Centre = centre - Vec(0, 0, .010f) * height,
                Radii = Vec(.10f, .014f, .10f) * height,
                Turn = leaning,
                Color = Cloth2,
                Bone = chest,
                Roundness = .25f,
                Columns = 16,
            }
        );
    }

    /// <summary>Black curls, bare arms, an apron and the shovel of his oven.</summary>
    public static FighterDesign Cob() =>
        new()
        {
            Id = 20,
            Name = "Cob",
            Attribute = "RED",
            IsArmed = true,
            Hat = new(),
            Tread = Tread.Wood,
            Colors = new FighterColors
            {
                Skin = 0x8A5A40,
                Hair = 0x2B2330,
                HairTip = 0x54405E,
                Cloth = 0xFFF4E4,
                Cloth2 = 0xB5412F,
                Accent = 0xF5B83D,
                Metal = 0xD9B27C,
                Trousers = 0x5470AC,
                Under = 0x8A2F28,
                Boots = 0x7A4A3C,
                Gloves = 0x8A5A40,
            },
            Proportions = new Proportions
            {
                Height = 1.06f,
                Head = 1.10f,
                Neck = 1.25f,
                Leg = .92f,
                ShoulderWidth = 1.22f,
                Chest = 1.26f,
                Waist = 1.36f,
                Depth = 1.24f,
                HipWidth = 1.10f,
                Arm = 1.04f,
                UpperArm = 1.36f,
                Forearm = 1.46f,
                Thigh = 1.2f,
                Calf = 1.24f,
                Hand = 1.45f,
                Foot = 1.28f,
                Belly = .7f,
            },
            Face = Faces.Loaf with { Iris = 0xB5702F, Fullness = .6f, Marks = FaceMark.Dimples },
            Headroom = .17f,
            Temper = Temper.Heavy with
            {
                Picture = PicturePoses.Served,
                Greeting = Greetings.Hug,
                Finale = new HotTray(),
                Climax = new ThirteenBuns(),
                Triumph = ScenePoses.Happy,
                Entrance = Entrances.Host,
                Special = Openings.Fists,
                Ultimate = Openings.Run,
            },
            Portrait = ScenePoses.Happy with { Expression = Expression.Smile },
            Dress = builder =>
            {
                // Gloves carries the number of Skin, 0x8A5A40, so the two must be changed
                // together.
                builder.AddHead();
                // The cuff gets a colour of its own but a thickness of 0, so it adds no bulk to
                // the top of the boot.
                builder.Shoes = new BootStyle
                {
                    Top = 3.80f,
                    Color = Cloth2,
                    Toe = Cloth2,
                    Cuff = Cloth,
                    CuffThickness = 0,
                };
                builder.Cut = new() { Front = Front.Buttoned, Hands = Handwear.Mitts };
                builder.Patterns.Add(c =>
                {
                    // The two hem rows are told apart by their last number, .74 for the petals and
                    // .62 for the blocks. Bringing these closer together risks running one row
                    // into the other.
                    c.Hem(Ink.Accent, Motifs.Petal, 7, .055f, .74f);
                    c.Hem(Ink.Pale, Motifs.Block, 12, .012f, .62f);
                    // The seam runs down from chest to waist and is set a little further out at
                    // the lower end, .070 against .055.
                    c.Stitches(Ink.Accent, c.Chest + new Vector2(.055f, .035f) * c.Size, c.Waist + new Vector2(.070f, .03f) * c.Size, 7);
                });
                builder.Curls();
                builder.AddToque(Cloth, Accent);
                builder.Vest(.6f);
                builder.AddCollar(Cloth2, Accent, 1.10f);
                // Apron and collar are both given Cloth2 and Accent, so recolouring either slot
                // changes the two of them at once.
                builder.AddApron(Cloth2, Accent, .52f);
                // The design's IsArmed is set by hand and is not worked out from this call. Taking
                // the peel away means clearing that flag as well.
                builder.AddPeel();
            },
        };
}
