/*
 * Builds the designs of five fighters, one static method each, with no state shared between them.
 * A call returns a new FighterDesign with its own Finale and Climax objects and a Dress lambda,
 * which runs only when it is called with a builder. Colors holds the numbers, while Dress names
 * the slots of Palette, so one number can recolour several pieces. Faces start from a preset:
 * Hester, Alder and Lull also copy the preset's Head and alter parts of it, whereas Hark supplies
 * a new Head that keeps nothing of the one in Faces.Loaf.
 */
using Vortan.Content.Finales;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>People of the mill meadow.</summary>
internal static class Meadow
{
    /// <summary>One long braid that swings through every turn.</summary>
    public static FighterDesign Sela() =>
        new()
        {
            Id = 7,
            Name = "Sela",
            Attribute = "GRN",
            Tread = Tread.Soft,
            Colors = new FighterColors
            {
                Skin = 0xDDA47E,
                Hair = 0x7A4A2E,
                HairTip = 0xA8683A,
                Cloth = 0x2F9E62,
                Cloth2 = 0xF1F7E4,
                Accent = 0xFFB03A,
                Metal = 0xE6D5A8,
                Trousers = 0x2E7E62,
                Under = 0x24604C,
                Boots = 0x7A5236,
                Gloves = 0xDDA47E,
            },
            Proportions = new Proportions
            {
                Height = .97f,
                Leg = 1.06f,
                ShoulderWidth = .93f,
                Chest = .92f,
                Waist = .80f,
                UpperArm = .92f,
                Forearm = .94f,
                Bust = .75f,
                Muscle = .5f,
            },
            Face = Faces.Almond with
            {
                Iris = 0x6E9E2A,
                EyeHeight = 4.0f,
                Tilt = .2f,
                Under = .2f,
                Flicks = .5f,
                Marks = FaceMark.Freckles | FaceMark.Dimples,
            },
            Temper = Temper.Lively with
            {
                Picture = PicturePoses.Fern,
                Greeting = Greetings.Flourish,
                Finale = new FernSpiral(),
                Climax = new LateSummer(),
                Triumph = ScenePoses.Twirl,
                Special = Openings.Dance,
                Ultimate = Openings.Around,
            },
            Portrait = ScenePoses.Happy with { Expression = Expression.Smile },
            Dress = builder =>
            {
                // AddHead stands first in each Dress of this class. Keep it ahead of the hair,
                // hats and collars, which are added to the same builder.
                builder.AddHead();
                // Cut is replaced as a whole. What the initializer leaves out, such as Sleeves
                // here, gets the default of the new object and not a value the builder held
                // before.
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Sash,
                    Hands = Handwear.Bare,
                };
                // Color, Toe and Sole are all Skin, so the foot looks bare although a boot shape
                // is still described. Only the cuff is left to its default colour.
                builder.Shoes = new BootStyle
                {
                    Top = 3.62f,
                    Color = Skin,
                    Toe = Skin,
                    Sole = Skin,
                    CuffThickness = .026f,
                };
                // The lambda is stored in Patterns and draws when it is called. It holds no fixed
                // positions: each place is taken from the body points of the c it is given, so the
                // same pattern fits other proportions.
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Leaf, 9, .10f, .74f);
                    // Five leaves climb away from the knee in steps of .055 while drifting inwards
                    // by .004. The offset is (.058, .02) for i = 0 and (.042, .24) for i = 4, each
                    // times c.Size. The last argument alternates 40, -40, 40, -40, 40, so
                    // neighbouring leaves lean opposite ways.
                    for (var i = 0; i < 5; i++)
                        c.Shape(
                            Ink.Accent,
                            Motifs.Leaf,
                            c.Knee + new Vector2(.058f - .004f * i, .02f + .055f * i) * c.Size,
                            .022f,
                            i % 2 == 0 ? 40 : -40
                        );
                    // Three pale leaves fan out by the chest. For i = 0, 1, 2 the offsets are
                    // (.088, .055), (.098, .010) and (.108, -.035), and the last argument goes 60,
                    // 10, -40, so each leaf is turned by 50 from the one before. A fourth pass
                    // would carry on to (.118, -.080) and -90.
                    for (var i = 0; i < 3; i++)
                        c.Shape(
                            Ink.Pale,
                            Motifs.Leaf,
                            c.Chest + new Vector2(.088f + .010f * i, .055f - .045f * i) * c.Size,
                            .019f,
                            60 - 50 * i
                        );
                });
                builder.Braid(.62f);
                builder.Wave();
                builder.AddSprig(Cloth);
                builder.Vest(.15f);
                // Collar and drape both take Cloth and Accent, so changing either number in Colors
                // shows on the two pieces at once.
                builder.AddCollar(Cloth, Accent);
                // The drape covers the turns from .20 to .80 and leaves the rest open. LengthAt
                // makes its edge wavy: the absolute sine lies between 0 and 1, so the result stays
                // between .75 and 1.10 for any turn. Without MathF.Abs it could fall to .40.
                // Between FromTurn and ToTurn, turn * 2.5 runs from .5 to 2, so moving either end
                // also changes where in the wave the edge starts or stops.
                builder.Hang(
                    new Drape
                    {
                        Row = 2.6f,
                        FromTurn = .20f,
                        ToTurn = .80f,
                        Chains = 8,
                        Length = .40f,
                        LengthAt = turn => .75f + .35f * MathF.Abs(MathF.Sin(turn * Maths.Turn * 2.5f)),
                        Color = Cloth,
                        Trim = Accent,
                        Lining = Lining,
                        Lean = .42f,
                    }
                );
            },
        };

    /// <summary>A wreath of white hair, a slate apron, half a mill on her back.</summary>
    public static FighterDesign Hester() =>
        new()
        {
            Id = 19,
            Name = "Hester",
            Attribute = "BLU",
            Tread = Tread.Wood,
            Headroom = .03f,
            Colors = new FighterColors
            {
                Skin = 0xE6B48F,
                Hair = 0xF2EDE4,
                HairTip = 0xFFFFFF,
                Cloth = 0xE8DCC4,
                Cloth2 = 0x3F78B4,
                Accent = 0xF0A04B,
                Metal = 0xC9B48A,
                Trousers = 0x6488B8,
                Under = 0x3C6090,
                Boots = 0x7A5A40,
                Gloves = 0xE6B48F,
            },
            Proportions = new Proportions
            {
                Height = 1.0f,
                Head = 1.14f,
                Neck = 1.3f,
                Leg = .92f,
                ShoulderWidth = 1.14f,
                Chest = 1.20f,
                Waist = 1.24f,
                Depth = 1.18f,
                HipWidth = 1.16f,
                UpperArm = 1.28f,
                Forearm = 1.36f,
                Thigh = 1.18f,
                Calf = 1.2f,
                Hand = 1.4f,
                Foot = 1.25f,
                Bust = .9f,
                Belly = .35f,
            },
            Face = Faces.Loaf with
            {
                Head = Faces.Loaf.Head with { Length = 1.03f, Jaw = 1.06f, Chin = 1.2f, ChinOut = .6f, Nose = new(1.25f, 1.5f, 1.3f, .2f) },
                Iris = 0x4F7FA8,
                EyeWidth = 5.2f,
                Tilt = -.8f,
                Fold = .7f,
                BrowThickness = 1.0f,
                Years = 1,
                MouthWidth = 3.6f,
                Eyes = EyeKind.Beaming,
                Rest = new(0, -.2f, .1f, 1, Mouth.Smirk),
                Pride = Mouth.Grin,
            },
            Temper = Temper.Heavy with
            {
                Picture = PicturePoses.HaveYouEaten,
                Greeting = Greetings.CallsIn,
                Triumph = ScenePoses.Happy,
                Special = Openings.Tower,
                Ultimate = Openings.Fists,
                Finale = new Millstone(),
                Climax = new SlowStone(),
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                builder.AddHead();
                // The shoe body is coloured by Metal (0xC9B48A), while Boots (0x7A5A40) goes only
                // to sole and cuff. To recolour the shoes themselves, change Metal; no other call
                // in this Dress passes that slot.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Thick,
                    Top = 3.75f,
                    Color = Metal,
                    Toe = Metal,
                    Sole = Boots,
                    Cuff = Boots,
                    CuffThickness = 0,
                };
                // Only the hands are chosen here; front, waist and sleeves keep the defaults of a
                // new cut.
                builder.Cut = new() { Hands = Handwear.Bare };
                builder.Patterns.Add(c =>
                {
                    // This hem and the next share the 9 and the .045 and differ in ink, motif and
                    // last number. Change the shared pair in both calls, or the two rows no longer
                    // match.
                    c.Hem(Ink.Accent, Motifs.Petal, 9, .045f, .76f);
                    c.Hem(Ink.Pale, Motifs.Point, 9, .045f, .62f);
                    // The field is given by two points, one off the waist by (.03, .03) and one
                    // off the shoulder by (0, -.02), each offset times c.Size. It therefore
                    // stretches with the torso instead of having a size of its own.
                    c.Field(
                        Ink.Pale,
                        Motifs.Diamond,
                        c.Waist + new Vector2(.03f, .03f) * c.Size,
                        c.Shoulder + new Vector2(.0f, -.02f) * c.Size,
                        4,
                        5,
                        .009f,
                        200
                    );
                });
                builder.CrownBraid();
                builder.Vest(.5f);
                builder.AddCollar(Cloth2, Accent, 1.04f);
                // The apron takes the same two slots as the collar above, so the blue of Cloth2
                // (0x3F78B4) and the orange of Accent cannot be changed for one without the other,
                // unless a different slot is passed.
                builder.AddApron(Cloth2, Accent);
                // AddSail takes no arguments, so its look cannot be adjusted from this line.
                builder.AddSail();
            },
        };

    /// <summary>As tall as his trees, with moss for a beard.</summary>
    public static FighterDesign Alder() =>
        new()
        {
            Id = 22,
            Name = "Alder",
            Attribute = "GRN",
            IsArmed = true,
            Hat = new()
            {
                play = new() { speed = new(-.7f, 3.1f, -1.8f), turns = 3 },
            },
            Headroom = .08f,
            Colors = new FighterColors
            {
                Skin = 0xD9A07A,
                Hair = 0x8FA58A,
                HairTip = 0xB4C69A,
                Cloth = 0x6E9C3C,
                Cloth2 = 0xE9DDB0,
                Accent = 0xD9553B,
                Metal = 0xB9C0BC,
                // Nothing near his skin: on his back, with the robe fallen open, he must look dressed.
                Trousers = 0x3F5A52,
                Under = 0x4C7030,
                // As brown as bark, what stands up over his thighs when he lies would look like something torn.
                Lining = 0x55782F,
                Boots = 0x6E4C34,
                Gloves = 0xD9A07A,
            },
            Proportions = new Proportions
            {
                Height = 1.16f,
                Head = .98f,
                Leg = 1.14f,
                ShoulderWidth = .96f,
                Chest = .94f,
                Waist = .90f,
                UpperArm = .92f,
                Forearm = .96f,
                Hand = 1.3f,
                Foot = 1.3f,
            },
            Face = Faces.Heron with
            {
                Head = Faces.Heron.Head with { Ridge = .6f, Nose = new(1.1f, 1.5f, 2.3f, .5f) },
                Iris = 0x6F8F3A,
                EyeHeight = 3.6f,
                Tilt = -.9f,
                Fold = .7f,
                BrowThickness = 1.9f,
                BrowEnd = .7f,
                Tufts = 1.2f,
                Years = 1,
                Rest = new(.78f, -.4f, .3f, 1, Mouth.Soft, .1f),
                Pride = Mouth.Soft,
            },
            Temper = Temper.Elegant with
            {
                Picture = PicturePoses.GoodDay,
                Greeting = Greetings.Nod,
                Finale = new Windfall(),
                Climax = new AppleWeather(),
                Triumph = ScenePoses.AtBrim,
                Special = Openings.Knee,
                Ultimate = Openings.Brim,
            },
            Portrait = ScenePoses.AtBrim,
            Dress = builder =>
            {
                builder.AddHead();
                // Sleeves and Hands stay at their defaults here, whereas the other four fighters
                // of this class ask for Handwear.Bare by name.
                builder.Cut = new() { Front = Front.Wrapped, Waist = Waistband.Ring };
                // With Color and Toe set to Skin, the cuff in the bark brown of Boots (0x6E4C34)
                // is the part that sets the sandal off from the foot.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Sandal,
                    Top = 3.62f,
                    Color = Skin,
                    Toe = Skin,
                    Cuff = Boots,
                };
                // The static keyword lets the compiler refuse any use of builder or other locals
                // inside this lambda, so the pattern can depend on nothing but c. A pattern that
                // needs a local value would have to drop the keyword.
                builder.Patterns.Add(static c => c.Hem(Ink.Pale, Motifs.Leaf, 8, .075f, .72f));
                builder.HairCap(.124f);
                builder.Beard();
                // Metal goes to the hat as well as to the crook below, so the grey 0xB9C0BC ties
                // the two together. Cloth2 and Accent are passed only here in this Dress.
                builder.AddWideHat(Cloth2, Metal, Accent);
                builder.Robe(.56f);
                // The position that AddCrook returns is dropped here; Lull uses it to place her
                // cloud. Her call also leaves out isBlade. In this class IsArmed is set for just
                // the two fighters who call AddCrook, so keep the flag and the call together when
                // adding or removing either.
                builder.AddCrook(Metal, .10f, isBlade: true);
            },
        };

    /// <summary>Wool up to the chin and a cloud on a hook.</summary>
    public static FighterDesign Lull() =>
        new()
        {
            Id = 24,
            Name = "Lull",
            Attribute = "PUR",
            IsArmed = true,
            Tread = Tread.Soft,
            Colors = new FighterColors
            {
                Skin = 0xF3D6C4,
                Hair = 0xC9B8E8,
                HairTip = 0xF0E6FF,
                Cloth = 0x8C9CD8,
                Cloth2 = 0xFFFFFF,
                Accent = 0x7FD6E0,
                Metal = 0xD6CDE8,
                Trousers = 0x8E7CC3,
                Under = 0x6A5AA0,
                Boots = 0x6A5A8A,
                Gloves = 0xF3D6C4,
            },
            Proportions = new Proportions
            {
                Height = 1.08f,
                Head = 1.08f,
                Leg = 1.08f,
                ShoulderWidth = .96f,
                Chest = .96f,
                Waist = .90f,
                UpperArm = .94f,
                Forearm = .94f,
            },
            Face = Faces.Moon with
            {
                Head = Faces.Moon.Head with { Width = 1, Length = 1.02f, Cheeks = .4f, Nose = new(.9f, .85f, .5f, -.2f) },
                Iris = 0x8E7CC3,
                EyeHeight = 5.4f,
                Tilt = -.8f,
                Fold = 1,
                Lashes = .7f,
                Flicks = .5f,
                BrowThickness = .8f,
                BrowArch = .7f,
                BrowLength = .75f,
                MouthWidth = 2.1f,
                // Low brows: her hair reaches far down.
                Rest = new(.36f, -.7f, -1.5f, 1, Mouth.Round),
            },
            Temper = Temper.Elegant with
            {
                Picture = PicturePoses.Drowsing,
                Greeting = Greetings.Drowsy,
                Triumph = ScenePoses.Stretch with { Expression = Expression.Smile },
                Entrance = Entrances.Yawn,
                Special = Openings.Eyes,
                Ultimate = Openings.Around,
                Finale = new CountingSheep(),
                Climax = new BigGreyOne(),
            },
            Portrait = ScenePoses.Hush,
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.None,
                    Sleeves = Sleeves.Wide,
                    Hands = Handwear.Bare,
                };
                // Color, Cuff and Toe are all Cloth2, plain white. The Boots slot colours the
                // crook further down, so changing 0x6A5A8A alters the staff and not these three
                // parts.
                builder.Shoes = new BootStyle
                {
                    Top = 3.5f,
                    Color = Cloth2,
                    Cuff = Cloth2,
                    Toe = Cloth2,
                    CuffThickness = .040f,
                };
                builder.Patterns.Add(c =>
                {
                    // The second point lies .30 times c.Size past the shoulder on the first axis,
                    // where Hester's field has no such offset. The curls therefore do not stop at
                    // the shoulder but run on beyond it.
                    c.Field(
                        Ink.Pale,
                        Motifs.Curl,
                        c.Waist + new Vector2(.03f, 0) * c.Size,
                        c.Shoulder + new Vector2(.30f, .04f) * c.Size,
                        7,
                        6,
                        .028f,
                        110
                    );
                    c.Hem(Ink.Accent, Motifs.Curl, 7, .075f, .76f);
                });
                // The hair is put together from this call and the next three. The low brows in
                // Rest were set to suit it, so look at the face again after changing how far the
                // hair comes down.
                builder.HairCap(.134f);
                builder.Billows();
                builder.SideLocks(.12f);
                builder.LongBack(.22f, .064f);
                builder.Coat(0, .3f);
                // Naming trim skips the skirt's colour, which then keeps the method's default. The
                // neck roll takes the same Accent, so skirt edge and collar wool change colour
                // together.
                builder.AddSkirt(.40f, trim: Accent);
                builder.AddNeckRoll(Accent, 1.20f, .027f);
                // The argument is evaluated first, so the crook is added before the cloud, and the
                // position it returns tells the cloud where to hang. The offset raises that point
                // along the second axis by .02 of builder.Height: a height of 1.5 gives .03.
                // Swapping the crook for another piece means finding a new point for the cloud.
                builder.AddCloud(builder.AddCrook(Boots, .10f) + Vec(0, .02f, 0) * builder.Height);
            },
        };

    /// <summary>A man with large ears.</summary>
    public static FighterDesign Hark() =>
        new()
        {
            Id = 32,
            Name = "Hark",
            Attribute = "DRK",
            Tread = Tread.Wood,
            Headroom = .08f,
            Colors = new FighterColors
            {
                Skin = 0xE2A98A,
                Hair = 0xB8B0C8,
                HairTip = 0xF0ECF8,
                Cloth = 0x5E5488,
                Cloth2 = 0xF6E8CC,
                Accent = 0xE8C04A,
                Metal = 0xD89A4A,
                Trousers = 0x8E7A5E,
                Under = 0x3E3A68,
                Boots = 0x5A4038,
                Gloves = 0xE2A98A,
                Lens = 0x5A3048,
                LensGloss = .1f,
            },
            Proportions = new Proportions
            {
                Height = 1.02f,
                Head = 1.14f,
                Neck = 1.1f,
                Leg = .92f,
                ShoulderWidth = 1.12f,
                Chest = 1.18f,
                Waist = 1.20f,
                Depth = 1.2f,
                HipWidth = 1.06f,
                UpperArm = 1.18f,
                Forearm = 1.2f,
                Thigh = 1.12f,
                Calf = 1.14f,
                Hand = 1.4f,
                Foot = 1.3f,
                Muscle = .3f,
                Belly = .5f,
            },
            Face = Faces.Loaf with
            {
                Head = new()
                {
                    Width = 1.03f,
                    Length = 1.06f,
                    Jaw = 1.04f,
                    Chin = 1.5f,
                    ChinOut = .7f,
                    Cheeks = .7f,
                    Ridge = .4f,
                    Nose = new(1.1f, 2.0f, 1.9f, .1f),
                },
                Iris = 0x5A6AB0,
                EyeWidth = 5.6f,
                EyeHeight = 5.4f,
                EyeDistance = 5.2f,
                Tilt = -.2f,
                Under = .8f,
                IrisSize = .80f,
                BrowThickness = 1.9f,
                BrowArch = 1.3f,
                BrowEnd = .7f,
                BrowLength = .9f,
                Tufts = .7f,
                MouthWidth = 5.0f,
                Years = .9f,
                Rest = new(1.0f, -.4f, .6f, .9f, Mouth.Laugh, Skew: .9f),
            },
            Temper = Temper.Heavy with
            {
                Picture = PicturePoses.SayThatAgain,
                Greeting = Greetings.HandAtEar,
                Finale = new Echo(),
                Climax = new DidYouSayFish(),
                Triumph = Greetings.HandAtEar with { Expression = Expression.Joy },
                Special = Openings.Eyes,
                Ultimate = Openings.Knee,
            },
            Portrait = Greetings.HandAtEar,
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Rope,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                };
                // Only form and height are given, so the colours of the shoe come from the
                // defaults of BootStyle.
                builder.Shoes = new BootStyle { Form = Shoe.Thick, Top = 3.3f };
                builder.Patterns.Add(c =>
                {
                    // One single block by the knee. Its offset is 0 on the first axis, which keeps
                    // it in line with the knee, and .05 times c.Size on the second.
                    c.Shape(Ink.Pale, Motifs.Block, c.Knee + new Vector2(0, .05f) * c.Size, .038f, 8);
                    c.Hem(Ink.Accent, Motifs.Wave, 8, .08f, .78f);
                });
                // The second argument can be left out, as Alder and Lull do.
                builder.HairCap(.124f, 6);
                builder.MuttonChops();
                // The trumpets use the Lens slot, which is why Colors sets Lens and LensGloss for
                // Hark and for no one else in this class. Boots is passed here too, so a new boot
                // colour also changes the trumpets.
                builder.AddEarTrumpets(Metal, Lens, Boots);
                builder.Coat(.44f, .5f);
                // The last number goes with the broad builds: Hark, with a Chest of 1.18, passes
                // 1.06 and Hester, with 1.20, passes 1.04, while Sela, with .92, leaves it out.
                // Check the fit of the collar when Chest changes.
                builder.AddCollar(Cloth2, Accent, 1.06f);
            },
        };
}
