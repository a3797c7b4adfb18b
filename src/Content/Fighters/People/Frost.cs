/*
 * Builds the looks of several fighters, with one static method for each. A call returns a new
 * FighterDesign and the class keeps no state, so callers share nothing through it. Temper and many
 * of the faces start from a preset and change it by a with expression, which copies the preset and
 * leaves it as it was. The Dress callbacks do their work later, when they are handed a builder,
 * and keep one order: head or helmet, then Cut, Shoes and Patterns, then hair, headgear and
 * clothes. Inside them, colour names such as Cloth come from Palette rather than from the Colors
 * initialiser.
 */
using Vortan.Content.Finales;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>People of the frost stairs.</summary>
internal static class Frost
{
    /// <summary>Ink-blue braid, white robe, everything buttoned up.</summary>
    public static FighterDesign Neri() =>
        new()
        {
            Id = 10,
            Name = "Neri",
            Attribute = "BLU",
            Tread = Tread.Soft,
            Colors = new FighterColors
            {
                Skin = 0xF6DCCB,
                Hair = 0x3E4C80,
                HairTip = 0x6F8FE0,
                Cloth = 0xEAF3FB,
                Cloth2 = 0x4C8FE0,
                Accent = 0x3F7BE0,
                Metal = 0xDCE7F2,
                Trousers = 0x6E8FC0,
                Under = 0x3C5A92,
                Boots = 0x4268B4,
                // Her case is of leather: in the colours of her coat it looked like a third sleeve.
                Lens = 0xB07A4C,
                LensGloss = .1f,
                Gloves = 0x5C90E0,
            },
            Proportions = new Proportions
            {
                Height = .95f,
                Head = 1.22f,
                Neck = 1.35f,
                ShoulderWidth = .90f,
                Chest = .90f,
                Waist = .80f,
                UpperArm = .90f,
                Forearm = .90f,
                Hand = 1.18f,
                Bust = .5f,
                Muscle = .4f,
            },
            Face = Faces.Owl with { Iris = 0x7CC0EC, IrisSize = .98f, Lashes = .4f, Flicks = 0, Marks = FaceMark.Ink },
            Temper = Temper.Elegant with
            {
                Picture = PicturePoses.OneRemark,
                Greeting = Greetings.Timid,
                Triumph = ScenePoses.QuietJoy,
                Entrance = Entrances.Footnote,
                Special = Openings.Finger,
                Ultimate = Openings.Eyes,
                Finale = new FullStop(),
                Climax = new Standstill(),
            },
            Portrait = ScenePoses.Hush with { Expression = Expression.Calm },
            Dress = builder =>
            {
                builder.AddHead();
                // Cut is replaced as a whole, not altered. A member left out here takes the
                // default of its type, whatever the builder held before. Stockings share Cloth
                // with the shoe cuffs below, so legs and cuffs are one colour.
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Bare,
                    Stockings = Cloth,
                };
                // Color is set to Under, so these shoes do not follow Boots. CuffThickness is
                // written out as 0 because a missing value would mean the type's default; the cuff
                // still has its colour.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Buckled,
                    Top = 3.75f,
                    Color = Under,
                    Cuff = Cloth,
                    CuffThickness = 0,
                };
                // The callback receives c when the pattern is drawn and takes joints and Size from
                // it. That is why it can name shoulder and elbow here, before the coat has been
                // added to the builder.
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Pale, Motifs.Star, 8, .055f, .76f);
                    // Lerp walks .55 of the way from shoulder to elbow, so the star sits just past
                    // the middle of the upper arm and moves with the joints. With the shoulder at
                    // height 1.0 and the elbow at .8 it lands at .89.
                    c.Shape(Ink.Pale, Motifs.Star, Vector2.Lerp(c.Shoulder, c.Elbow, .55f), .030f);
                });
                builder.Braid(.48f);
                builder.PartedFringe();
                builder.SideLocks(.12f);
                builder.AddEarmuffs(Cloth, Accent);
                builder.AddSpectacles(Under);
                // Lens is the leather of this case, not the glass of the spectacles: those were
                // given Under in the call above. Changing Lens in Colors therefore changes the
                // case.
                builder.AddScrollCase(Lens, Metal);
                builder.Coat(0, .1f);
                builder.AddCollar(Cloth2, Accent);
                // Cloth2 is the ground here and Cloth the trim, so the blue skirt has a pale edge.
                // The arguments are named because AddSkirt takes other values between the first
                // one and these.
                builder.AddSkirt(.34f, color: Cloth2, trim: Cloth, lean: .42f);
            },
        };

    /// <summary>Long legs, long plait, long bow.</summary>
    public static FighterDesign Sabeth() =>
        new()
        {
            Id = 16,
            Name = "Sabeth",
            Attribute = "PUR",
            Colors = new FighterColors
            {
                Skin = 0xF5D3BE,
                Hair = 0xA9BEDC,
                HairTip = 0x5E78C4,
                // White took her skin's colour in the evening.
                Cloth = 0xA896E4,
                Cloth2 = 0xF4F1F7,
                Accent = 0x5B3C94,
                Metal = 0xE8C77A,
                Trousers = 0x54489C,
                Under = 0x4C3A88,
                Boots = 0x6E4CB0,
            },
            Proportions = new Proportions
            {
                Height = 1.07f,
                Head = 1.04f,
                Leg = 1.12f,
                ShoulderWidth = .90f,
                Chest = .88f,
                Waist = .76f,
                UpperArm = .86f,
                Forearm = .88f,
                Hand = 1.1f,
                Foot = 1.05f,
                Bust = .8f,
                Muscle = .4f,
            },
            Face = Faces.Blade with { Iris = 0x8A5BD0, Lips = 0xC85A8A, Shadow = 0xB48AD0, Marks = FaceMark.Mole },
            Temper = Temper.Elegant with
            {
                Picture = PicturePoses.AfterYou,
                // A lower bow would hide his face.
                Triumph = ScenePoses.SmallBow,
                Special = Openings.Finger,
                Ultimate = Openings.Shoulder,
                Finale = new LongStem(),
                Climax = new AllPetals(),
            },
            Portrait = ScenePoses.HandOnHeart,
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Corset,
                    Sleeves = Sleeves.Wide,
                    Hands = Handwear.Bare,
                };
                // Only the Toe takes Boots by name; Color is left to the BootStyle default. Top is
                // 2.15 here, while the other shoes in this class that set it lie between 3.40 and
                // 3.75.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Pointed,
                    Top = 2.15f,
                    Toe = Boots,
                    Cuff = Cloth2,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Petal, 7, .12f, .72f);
                });
                // Over her collar.
                builder.Braid(.80f, .10f);
                builder.CombedBack();
                // The swallow cut comes with a first argument above zero, here and for Gloam. The
                // designs that add a skirt pass 0 there instead and leave the cut to its default.
                builder.Coat(.80f, 0, CoatCut.Swallow);
                builder.AddNeckRoll(Cloth2, 1.02f, .022f);
                builder.AddPetalCollar(Cloth, Cloth2);
            },
        };

    /// <summary>A bird of brass that always points into the wind.</summary>
    public static FighterDesign Vane() =>
        new()
        {
            Id = 23,
            Name = "Vane",
            Attribute = "YEL",
            IsBreakable = true,
            Tread = Tread.Iron,
            Headroom = .09f,
            Colors = new FighterColors
            {
                Skin = 0xD9A441,
                Hair = 0xC94F3D,
                HairTip = 0xF07A4A,
                Cloth = 0xA84A34,
                Cloth2 = 0xF6E7B0,
                Accent = 0x3F84CC,
                Metal = 0xE6BC5C,
                Trousers = 0xA8783A,
                Under = 0x5E4426,
                Boots = 0x8A6230,
                Gloves = 0x3F84CC,
            },
            Proportions = new Proportions
            {
                Height = .98f,
                Head = 1.12f,
                Leg = 1.06f,
                ShoulderWidth = 1.0f,
                Waist = .78f,
                UpperArm = .90f,
                Forearm = 1.1f,
                Thigh = .92f,
                Calf = .94f,
                Foot = 1.3f,
            },
            Face = new FaceStyle
            {
                VisorGlow = 0xFFF2B0,
                VisorColor = 0x3A2A18,
                HasSlots = false,
            },
            Temper = Temper.Steady with
            {
                Picture = PicturePoses.WetFinger,
                Greeting = Greetings.Weathercock,
                Rest = ScenePoses.Planted,
                Finale = new DueNorth(),
                Climax = new FullTurn(),
                Triumph = ScenePoses.Signal,
                Special = Openings.Around,
                Ultimate = Openings.Finger,
            },
            Portrait = ScenePoses.HandOnHeart,
            Dress = builder =>
            {
                // A helmet takes the place of AddHead, and the Face above fits that: it sets the
                // glow and colour of a visor and gives no eyes, brows or mouth. Going back to a
                // bare head would need a full face as well.
                builder.AddHelmet(Metal, Accent, Cloth2);
                // Front, Waist and Sleeves stay at their defaults. The trunk gets its look from
                // Armour further down, not from a coat.
                builder.Cut = new() { Stockings = Cloth2, Hands = Handwear.One };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Claw,
                    Top = 3.40f,
                    Toe = Metal,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Pale, Motifs.Petal, 5, .14f, .55f);
                    // Not down to the knees: in the folds there, they would break into blocks.
                    c.LegStripes(Ink.Accent, 4, .020f, c.Knee.Y + .105f * c.Size);
                });
                builder.AddBeak(Accent);
                // Four locks make a crest from one end of the helmet to the other. The loop count
                // and the divisor 3 below belong together: with n locks the divisor must be n - 1,
                // or the last lock misses the end of the range.
                for (var i = 0; i < 4; i++)
                {
                    // The divisor is 3f so that the share runs 0, 1/3, 2/3, 1. With an integer 3
                    // the first three locks would all get 0 and stand in one place. Blended
                    // linearly, z becomes .085, .020, -.045 and -.110, steps of .065.
                    var z = Mix(.085f, -.110f, i / 3f);
                    // All points have x 0, so the crest stays in the middle plane. The feet share
                    // the height .110, while the tips sink by .016 a lock, from .235 to .187, and
                    // trail .040 behind their feet in z. The last lock runs through (.110, -.110),
                    // (.149, -.114) and (.187, -.150) in height and z.
                    builder.Lock(
                        .044f,
                        [Vec(0, .110f, z), Vec(0, .185f - .012f * i, z - .004f), Vec(0, .235f - .016f * i, z - .040f)],
                        .45f,
                        taper: .5f,
                        rows: 6
                    );
                }
                // The flaps are switched off by name, and the drape in the next call hangs around
                // part of the waist instead. Turning them on would put both in the same region.
                builder.Armour(1.5f, Cloth2, hasFlaps: false);
                // LengthAt shortens the drape towards its edges. It gives 1 at turn .5, .825 at
                // .42 and .65 at .34 and .66. The .5 and the .16 are the middle and the half width
                // of FromTurn to ToTurn, written out by hand: after a change to that range they
                // must follow. Were the range widened alone to .26, the factor there would fall to
                // .475.
                builder.Hang(
                    new Drape
                    {
                        Row = 2.7f,
                        FromTurn = .34f,
                        ToTurn = .66f,
                        Chains = 5,
                        Length = .56f,
                        LengthAt = turn => 1 - .35f * MathF.Abs(turn - .5f) / .16f,
                        Color = Accent,
                        Trim = Cloth2,
                        Lean = .7f,
                        Stiffness = .16f,
                        Thickness = .05f,
                    }
                );
            },
        };

    /// <summary>A candle on his hat, and hands that are too large.</summary>
    public static FighterDesign Gloam() =>
        new()
        {
            Id = 26,
            Name = "Gloam",
            HasShade = true,
            Attribute = "DRK",
            Tread = Tread.Soft,
            Headroom = .26f,
            Hat = new(),
            Colors = new FighterColors
            {
                Skin = 0xE9C0B4,
                Hair = 0xF4EFF8,
                HairTip = 0xFFFFFF,
                Cloth = 0x3E5A58,
                Cloth2 = 0xFFF2DC,
                Accent = 0xF08A5A,
                Metal = 0xD8A860,
                Trousers = 0x8A6A88,
                Under = 0x2E4448,
                Boots = 0x5A4058,
                Gloves = 0xFFF8EC,
                Glow = 0xFFD070,
            },
            Proportions = new Proportions
            {
                Height = .84f,
                Head = 1.40f,
                Neck = 1.1f,
                Leg = .86f,
                ShoulderWidth = .86f,
                Chest = .94f,
                Waist = 1.0f,
                Depth = 1.06f,
                Arm = 1.10f,
                UpperArm = .92f,
                Forearm = .92f,
                Thigh = 1.0f,
                Calf = 1.08f,
                Hand = 1.95f,
                Foot = 1.4f,
                Muscle = .2f,
                Belly = .3f,
            },
            Face = Faces.Blade with
            {
                Head = new()
                {
                    Width = 1.04f,
                    Length = 1.0f,
                    Jaw = .90f,
                    Chin = .8f,
                    ChinOut = -.2f,
                    Cheeks = .4f,
                    Ears = 1.5f,
                    Nose = new(1.1f, 1.3f, 2.0f, -.1f),
                },
                Iris = 0x6A5AA8,
                EyeWidth = 5.8f,
                EyeHeight = 5.0f,
                EyeDistance = 5.4f,
                Tilt = -.55f,
                Peak = -.5f,
                Flat = .3f,
                Under = .9f,
                Fold = 1,
                IrisSize = .92f,
                Lashes = .5f,
                Flicks = 0,
                BrowThickness = 1.5f,
                BrowArch = .2f,
                BrowLength = .75f,
                BrowEnd = .8f,
                Blush = .9f,
                MouthWidth = 2.4f,
                Fullness = 0,
                Years = .7f,
                Rest = new(.78f, -.35f, .6f, 1, Mouth.Smirk, .1f, Skew: .3f),
                Pride = Mouth.Grin,
            },
            Portrait = ScenePoses.ShadowPlay,
            Temper = Temper.Sly with
            {
                Picture = PicturePoses.ByTheRing,
                Greeting = Greetings.LongEars,
                Rest = ScenePoses.Clasped,
                Triumph = Greetings.ItWasHim,
                Finale = new RabbitOnTheWall(),
                Climax = new MyTallFriend(),
                Special = Openings.Hands,
                Ultimate = Openings.Shoulder,
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Gloves,
                };
                // Boots is not named, so Color stays at the BootStyle default. The cuffs take
                // Cloth2, the same colour as the collar and the candle, and lie flat with
                // thickness 0.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Buckled,
                    Top = 3.7f,
                    Cuff = Cloth2,
                    CuffThickness = 0,
                };
                // The last argument is the height at which the stripes end. Taken from the ankle
                // joint, it lets them cover the whole leg, however short Proportions make it; Vane
                // stops above the knee instead.
                builder.Patterns.Add(c => c.LegStripes(Ink.Fold, 5, .010f, c.Ankle.Y));
                // Two tufts, and nothing between them but a candle.
                builder.LockBothSides(
                    .050f,
                    [Vec(.108f, .030f, -.010f), Vec(.158f, .046f, -.014f), Vec(.200f, .084f, -.026f), Vec(.226f, .138f, -.040f)],
                    1.25f
                );
                // A second, thinner pair below the first. The roots lie .030 apart in height, .030
                // against .000, and the tips .076, .138 against .062, so the two locks on a side
                // spread like a fork. Points are given for positive x alone, as LockBothSides
                // supplies the other side; mirrored points added here would double the hair.
                builder.LockBothSides(
                    .040f,
                    [Vec(.110f, .000f, -.020f), Vec(.160f, .000f, -.026f), Vec(.206f, .022f, -.040f), Vec(.238f, .062f, -.050f)],
                    1.25f
                );
                // Glow has a value in Colors for this fighter and for no other in this class. A
                // design that borrows the candlestick should set Glow too.
                builder.AddCandlestick(Metal, Cloth2, Glow);
                builder.Coat(.66f, .1f, CoatCut.Swallow);
                // The two numbers are optional: Neri's collar leaves them out and takes the
                // defaults. They are positional, so the third must be given wherever the fourth is
                // wanted, as Cicely does with a plain 1.
                builder.AddCollar(Cloth2, Accent, 1.05f, .085f);
            },
        };

    /// <summary>A dress like a balloon.</summary>
    public static FighterDesign Cicely() =>
        new()
        {
            Id = 30,
            Name = "Cicely",
            Attribute = "LGT",
            Headroom = .20f,
            Colors = new FighterColors
            {
                Skin = 0xF4D0B4,
                Hair = 0x2A2438,
                HairTip = 0x6A5A88,
                Cloth = 0xF4B43A,
                Cloth2 = 0xFFFBF0,
                Accent = 0xEE5F7C,
                Metal = 0xF6D88A,
                Trousers = 0xC84A68,
                Under = 0x8A2E54,
                Boots = 0x7E3450,
                Gloves = 0xFFFBF0,
            },
            Proportions = new Proportions
            {
                Height = 1.08f,
                Head = 1.06f,
                Neck = 1.12f,
                Leg = 1.08f,
                ShoulderWidth = .92f,
                Chest = .94f,
                Waist = .74f,
                UpperArm = .88f,
                Forearm = .90f,
                Hand = 1.15f,
                Bust = .85f,
                Muscle = .3f,
            },
            Face = Faces.Blade with
            {
                Head = Faces.Blade.Head with { Width = .97f, Length = 1.07f, Chin = .85f, Bones = 1, Nose = new(1.3f, .85f, 1.1f, -.15f) },
                Iris = 0xC8862A,
                EyeWidth = 6.3f,
                EyeHeight = 3.2f,
                Tilt = .7f,
                Peak = -.2f,
                Fold = 1,
                Shadow = 0xF0A860,
                Lashes = 1.3f,
                BrowThickness = .55f,
                BrowArch = 1.7f,
                BrowLength = 1.15f,
                Blush = .4f,
                Lips = 0xC8304E,
                Fullness = .9f,
                MouthWidth = 3.2f,
                Marks = FaceMark.Mole,
                Years = .25f,
                Rest = new(.62f, -.1f, .6f, .95f, Mouth.Smirk, .1f, Skew: -.4f),
                Pride = Mouth.Laugh,
            },
            Temper = Temper.Elegant with
            {
                Picture = PicturePoses.OffTheGround,
                Greeting = Greetings.Curtsy,
                Finale = new Ballast(),
                Climax = new DoNotLookDown(),
                Triumph = ScenePoses.LookBack with { Expression = Expression.Smile },
                // With her knees apart her skirt would lie behind her.
                Endings = [Ending.SeesStars, Ending.OnKnees, Ending.SpinsRound],
                Special = Openings.Around,
                Ultimate = Openings.Brim,
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Corset,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Gloves,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Pointed, Toe = Metal };
                builder.Patterns.Add(c =>
                {
                    // Gores from the belt to the hem, as balloons have them.
                    c.Hem(Ink.Pale, Motifs.Block, 7, .46f, .48f);
                    // Fourteen blocks are twice the seven gores above, which gives two blocks to a
                    // gore. If the number of gores changes, this one should stay a multiple of it,
                    // or the edge drifts out of step with them. It is drawn after the gores, at
                    // .90 against their .48.
                    c.Hem(Ink.Accent, Motifs.Block, 14, .030f, .90f);
                });
                builder.HairCap(.130f);
                builder.Wave();
                builder.Roll();
                // The balloon follows the hair calls and takes three colours by position: Accent,
                // Cloth2, Metal. Swapping two of them compiles without complaint, since the call
                // itself gives no names to check them by.
                builder.AddTinyBalloon(Accent, Cloth2, Metal);
                builder.Coat(0, .1f);
                builder.AddCollar(Cloth2, Accent, 1, .075f);
                // No color or trim is named, so both keep the defaults of AddSkirt. The first
                // value, .60, is far above Neri's .34, and lean is close to hers, .40 against .42.
                builder.AddSkirt(.60f, lean: .40f);
                // AddSpaulder takes one side at a time, so the loop is what makes a pair. Both get
                // the same colours; a lopsided pair would need two separate calls.
                foreach (var side in Side.Both)
                    builder.AddSpaulder(side, Cloth, Cloth2);
            },
        };
}
