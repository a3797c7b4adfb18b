/*
 * Builds the looks of several fighters, with one static method for each. A method fills a new
 * FighterDesign with colours, proportions, face and temper, and leaves the shape to a Dress
 * callback that acts on whichever builder it is given. Dress sets head or helmet, Cut, Shoes and
 * Patterns first and then adds hair and clothes. Patterns are callbacks inside that callback and
 * measure from the joints and the Size of the c they receive. The longest Dress, Toll's, makes a
 * bell around the head from turned profiles, blobs and a tube, whose numbers must fit one another.
 */
using Vortan.Content.Finales;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>People of the gale gate.</summary>
internal static class Gate
{
    /// <summary>Teal mane, dark violet armour with edges of lime light.</summary>
    public static FighterDesign Rook() =>
        new()
        {
            Id = 11,
            Name = "Rook",
            Attribute = "PUR",
            IsArmed = true,
            IsBreakable = true,
            Tread = Tread.Iron,
            Colors = new FighterColors
            {
                Skin = 0xE8B894,
                Hair = 0x2E7F78,
                HairTip = 0x4FC0A8,
                Cloth = 0x7A58B8,
                Cloth2 = 0xF0E6FA,
                Accent = 0xB6F02E,
                Metal = 0x9C8CCB,
                Trousers = 0x5E4CA0,
                Under = 0x43347C,
                Boots = 0x4C3C88,
                Lens = 0xB07A4C,
                LensGloss = .1f,
            },
            Proportions = new Proportions
            {
                Height = 1.07f,
                Head = 1.10f,
                ShoulderWidth = 1.18f,
                Chest = 1.18f,
                Waist = 1.08f,
                Depth = 1.1f,
                UpperArm = 1.28f,
                Forearm = 1.34f,
                Thigh = 1.12f,
                Calf = 1.16f,
                Hand = 1.42f,
                Foot = 1.28f,
                Muscle = 1,
            },
            Face = Faces.Anvil with
            {
                Head = Faces.Anvil.Head with { Length = 1.08f, Chin = 1.6f, ChinOut = 1.0f, Nose = new(1.5f, 1.5f, 1.7f, .7f) },
                Iris = 0x8A5CE0,
                EyeWidth = 5.3f,
                BrowThickness = 1.6f,
                BrowEnd = .35f,
                Tufts = .3f,
                Years = .4f,
                Mark = 0xB6F02E,
                Marks = FaceMark.Stubble | FaceMark.Scar | FaceMark.Cleft,
                Rest = new(.80f, .7f, -.4f, .96f, Mouth.Smirk, Skew: .3f),
                Pride = Mouth.Smirk,
            },
            Temper = Temper.Heavy with
            {
                Picture = PicturePoses.Gate,
                Greeting = Greetings.PointsAtYou,
                Finale = new OpenUp(),
                Climax = new OffTheHinges(),
                Triumph = ScenePoses.LookBack,
                Special = Openings.Knee,
                Ultimate = Openings.Tower,
            },
            Dress = builder =>
            {
                builder.AddHead();
                // Sleeves are not set, so their default holds; the garment added below is a vest.
                // Hands is One here, where most other designs cover or bare both.
                builder.Cut = new()
                {
                    Front = Front.Gate,
                    Waist = Waistband.Ring,
                    Hands = Handwear.One,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Greave };
                builder.Patterns.Add(c =>
                {
                    // Four lines run down the thigh and draw together. Beside the hip they stand
                    // at -.045, -.009, .027 and .063, beside the knee at -.035, -.009, .017 and
                    // .043, so the spread shrinks from .108 to .078 as the leg narrows. They begin
                    // .10 below the hip and end .05 above the knee, in units of Size. A fifth line
                    // would lie further out, at .099 and .069.
                    for (var i = 0; i < 4; i++)
                        c.Line(
                            Ink.Accent,
                            .006f,
                            c.Hip + new Vector2(-.045f + .036f * i, -.10f) * c.Size,
                            c.Knee + new Vector2(-.035f + .026f * i, .05f) * c.Size
                        );
                });
                builder.HalfMane();
                builder.AddBandUnderLocks(Accent, .066f, .018f, -9);
                builder.Vest(.3f);
                builder.AddApron(Cloth, Accent, .58f, .11f);
                // One call for the left side, with no loop over Side.Both, so the armour is
                // lopsided on purpose of the arguments: the right shoulder gets nothing here.
                builder.AddShoulderPlates(Side.Left, Metal, Trousers, Accent, 1.25f);
                builder.AddGateBar();
            },
        };

    /// <summary>No face: a bell for a helmet, a cape for a back.</summary>
    public static FighterDesign Toll() =>
        new()
        {
            Id = 18,
            Name = "Toll",
            FinishesAlone = true,
            Attribute = "DRK",
            IsBreakable = true,
            Tread = Tread.Iron,
            Colors = new FighterColors
            {
                // Leather under the wraps: black fingertips would look burnt.
                Skin = 0x7E5066,
                Hair = 0xE0587E,
                Cloth = 0x5C76BC,
                Cloth2 = 0xE9DFCB,
                Accent = 0xC98F4E,
                Metal = 0xE9DFCB,
                Trousers = 0x8A4668,
                Under = 0x8C3054,
                Boots = 0x4C5C9A,
            },
            Proportions = new Proportions
            {
                Height = 1.08f,
                Head = 1.08f,
                ShoulderWidth = 1.18f,
                Chest = 1.14f,
                UpperArm = 1.2f,
                Forearm = 1.3f,
                Hand = 1.35f,
            },
            Face = new FaceStyle { VisorGlow = 0xFFD08A },
            Temper = Temper.Steady with
            {
                Picture = PicturePoses.Oath,
                Greeting = Greetings.RingsTheBell,
                Rest = ScenePoses.Planted,
                Special = Openings.Around,
                Ultimate = Openings.Tower,
                Finale = new Midnight(),
                Climax = new Cuckoo(),
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                // This fighter has no face, so a helmet is added instead of a head, and Face sets
                // nothing but the glow of the visor. The bell further down is placed around this
                // helmet by means of OnHead.
                builder.AddHelmet(Metal, Accent, Cloth2, frame: Accent);
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Rope,
                    // Against the bell's rope.
                    Hands = Handwear.Wraps,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Pointed,
                    Color = Metal,
                    Toe = Metal,
                };
                builder.Patterns.Add(c =>
                {
                    // Five rows of petals, at .18, .34, .50, .66 and .82. The count goes 9, 10, 9,
                    // 10, 9 because row % 2 adds one to the odd rows, so petals do not line up
                    // from row to row, as with tiles or feathers.
                    for (var row = 0; row < 5; row++)
                        c.Hem(Ink.Fold, Motifs.Petal, 9 + row % 2, .085f, .18f + .16f * row);
                    // This row has nine points, like the last row of petals, and lies close to it,
                    // at .84 against .82. Being drawn last, it edges that row; if the loop
                    // changes, count and place here should be looked at again.
                    c.Hem(Ink.Pale, Motifs.Point, 9, .05f, .84f);
                });
                // Pairs are radius and height, turned around the head's axis to make the bell. It
                // widens from .140 to a lip of .200, then folds under at .196 and comes back in to
                // .15, which gives the rim an underside. Rings and strokes below are set on this
                // profile by hand: at height -.070 the wall is .185 wide and the ring .186.
                // Reshaping the bell means moving them too.
                builder.AddTurned(
                    builder.OnHead(0, -.064f, .004f),
                    Quaternion.Identity,
                    [(.140f, .02f), (.155f, -.03f), (.185f, -.07f), (.200f, -.078f), (.196f, -.088f), (.15f, -.06f)],
                    Metal,
                    builder.HeadBone,
                    builder.HeadScale
                );
                // A bell tells the hours: twelve strokes between two rings, and an eye by which it once hung.
                foreach (var (radius, height) in ((float, float)[])[(.143f, .012f), (.186f, -.070f)])
                    builder.AddTurned(
                        builder.OnHead(0, -.064f, .004f),
                        Quaternion.Identity,
                        [(radius - .004f, height + .008f), (radius + .006f, height), (radius - .004f, height - .008f)],
                        Accent,
                        builder.HeadBone,
                        builder.HeadScale
                    );
                // The 12 stands in three places: here, in the angle below, and as hour * 30
                // degrees in the Euler call, since 360 / 12 is 30. Another number of strokes must
                // change all three, or they bunch up or face the wrong way.
                for (var hour = 0; hour < 12; hour++)
                {
                    // The sine goes to x and the cosine to z, so hour 0 lies at x 0 and z .161,
                    // and hour 3, a quarter round, at x .157 and z .004. The .004 is the same
                    // shift in z as that of the bell, which keeps both on one axis.
                    var (sin, cos) = MathF.SinCos(hour * Turn / 12);
                    // Hours 0, 3, 6 and 9 get larger strokes, .011 by .026 against .006 by .020.
                    // At height -.026 the bell's wall is about .154 wide, and a stroke centred at
                    // .157 with depth .007 reaches from .150 to .164, so it is rooted in the wall
                    // and still stands out. OnHead places the centre only; the radii have to be
                    // multiplied by HeadScale here.
                    builder.Add(
                        new Blob
                        {
                            Centre = builder.OnHead(sin * .157f, -.064f - .026f, .004f + cos * .157f),
                            Radii = Vec(hour % 3 == 0 ? .011f : .006f, hour % 3 == 0 ? .026f : .020f, .007f) * builder.HeadScale,
                            // Leaning out as the bell does there.
                            Turn = Euler(-22, hour * 30, 0),
                            Color = Accent,
                            Bone = builder.HeadBone,
                            Columns = 6,
                            Rows = 4,
                        }
                    );
                }
                // Thirteen points for twelve steps: at i = 12 the angle is a full turn, so the
                // last point falls on the first and the ring closes. The oval is .026 to each side
                // and .030 up and down around height .184: i = 0 gives .214, i = 6 gives .154. It
                // lies in a plane of constant z, to which UnitZ is the normal. The tube's
                // thickness is scaled by HeadScale, like the radii of the strokes.
                builder.AddClosedTube(
                    [
                        .. Enumerable
                            .Range(0, 13)
                            .Select(i =>
                                builder.OnHead(.026f * MathF.Sin(i * Turn / 12), .184f + .030f * MathF.Cos(i * Turn / 12), -.006f)
                            ),
                    ],
                    Vector3.UnitZ,
                    .010f * builder.HeadScale,
                    .010f * builder.HeadScale,
                    Accent,
                    builder.HeadBone,
                    Limb.Loose,
                    1
                );
                builder.Coat(0, .2f);
                // The second value, .045, is passed by position, and trim by name after it. Color
                // is left out, so the skirt keeps the default ground with an Accent edge, the same
                // as on the cape and the spaulders.
                builder.AddSkirt(.50f, .045f, trim: Accent);
                foreach (var side in Side.Both)
                    builder.AddSpaulder(side, Metal, Accent);
                // Lining is a Palette name that has no entry in the Colors above, so the inside of
                // the cape is not tuned by this design. Under and Accent are.
                builder.AddCape(Under, Accent, Lining, .95f);
            },
        };

    /// <summary>Crimson curls above soot, and every colour of flare at hand.</summary>
    public static FighterDesign Sumac() =>
        new()
        {
            Id = 21,
            Name = "Sumac",
            Attribute = "RED",
            Colors = new FighterColors
            {
                Skin = 0xC08A66,
                Hair = 0x9E1F35,
                HairTip = 0xE0483E,
                Cloth = 0x3F74B4,
                Cloth2 = 0xFFE27A,
                Accent = 0xFF7A3C,
                Metal = 0xE6DCCB,
                Trousers = 0x56609C,
                Under = 0x30406E,
                Boots = 0x3E4A7E,
            },
            Proportions = new Proportions
            {
                Height = .99f,
                Leg = 1.03f,
                ShoulderWidth = .96f,
                Chest = .95f,
                Waist = .84f,
                Forearm = 1.02f,
                Bust = .7f,
                Muscle = .6f,
            },
            Face = Faces.Fox with
            {
                Head = Faces.Fox.Head with { Jaw = .92f, Chin = .9f, Length = 1.05f, Nose = new(1.35f, 1.15f, 1.25f, .35f) },
                Iris = 0xA8402E,
                EyeHeight = 4.4f,
                EyeWidth = 5.6f,
                EyeDistance = 4.8f,
                Tilt = .3f,
                Peak = -.4f,
                Flat = .7f,
                Flicks = .6f,
                Under = .5f,
                BrowThickness = 1.25f,
                BrowArch = 1.2f,
                MouthWidth = 3.7f,
                Fullness = .8f,
                Lips = 0xB03A48,
                Shadow = 0xD9683E,
                Fold = .5f,
                Mark = 0xFFE27A,
                Marks = FaceMark.Mole,
                Rest = new(.94f, .3f, .2f, 1, Mouth.Smirk),
                Pride = Mouth.Laugh,
            },
            Headroom = .03f,
            Temper = Temper.Sly with
            {
                Picture = PicturePoses.Rocket,
                Greeting = Greetings.LightsTheSky,
                Triumph = ScenePoses.Signal,
                Entrance = Entrances.Flare,
                Special = Openings.Eyes,
                Ultimate = Openings.Knee,
                Finale = new EveryColour(),
                Climax = new RainbowsEnd(),
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Zipped,
                    Waist = Waistband.Ring,
                    Hands = Handwear.One,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Turned, Cuff = Cloth2 };
                builder.Patterns.Add(c =>
                {
                    // Three points go down the upper arm at .42, .62 and .82 of the way from
                    // shoulder to elbow, and shrink on the way: .034, .030, .026. The middle one
                    // is Pale, the outer two Accent. A fourth would land at 1.02, past the elbow,
                    // so more of them need a smaller step than .20.
                    for (var i = 0; i < 3; i++)
                        c.Shape(
                            i == 1 ? Ink.Pale : Ink.Accent,
                            Motifs.Point,
                            Vector2.Lerp(c.Shoulder, c.Elbow, .42f + .20f * i),
                            .034f - .004f * i,
                            40
                        );
                    // The stripes end at a height that depends on Size alone, not on a joint as in
                    // Wherry's and Starch's patterns. Changing Leg in Proportions does not enter
                    // this number, so the end must then be checked by eye.
                    c.LegStripes(Ink.Pale, 4, .016f, .32f * c.Size);
                });
                builder.Curls(.058f);
                builder.Ringlets();
                // The second argument is 1.1, while Toll and Starch pass .2 and .25 to the same
                // method. Keep that gap in mind when copying numbers from one coat to another.
                builder.Coat(0, 1.1f);
                builder.AddScarf(Cloth2, Accent, 1, .55f);
                builder.AddFlareTubes();
                builder.AddSignalFlags();
            },
        };

    /// <summary>The strongest back of all islands, and what it carries.</summary>
    public static FighterDesign Wherry() =>
        new()
        {
            Id = 27,
            Name = "Wherry",
            Attribute = "GRN",
            IsArmed = true,
            Headroom = .10f,
            Colors = new FighterColors
            {
                Skin = 0x7A4E38,
                Hair = 0x2E3A4E,
                HairTip = 0x4E6A88,
                Cloth = 0xF2765E,
                Cloth2 = 0xFFF4DC,
                Accent = 0x46BE7E,
                Metal = 0xE0B878,
                Trousers = 0x3F7296,
                Under = 0x9A3E48,
                Boots = 0x5E4434,
                Gloves = 0x7A4E38,
            },
            Proportions = new Proportions
            {
                Height = 1.10f,
                Head = 1.06f,
                Neck = .95f,
                Leg = 1.0f,
                ShoulderWidth = 1.24f,
                Chest = 1.18f,
                Waist = 1.06f,
                Depth = 1.1f,
                HipWidth = 1.10f,
                Arm = 1.04f,
                UpperArm = 1.40f,
                Forearm = 1.40f,
                Thigh = 1.20f,
                Calf = 1.22f,
                Hand = 1.42f,
                Foot = 1.3f,
                Bust = .8f,
                Muscle = 1,
            },
            Face = Faces.Almond with
            {
                Head = new()
                {
                    Width = 1.0f,
                    Length = 1.05f,
                    Jaw = 1.08f,
                    Corners = .6f,
                    Chin = 1.2f,
                    ChinOut = .3f,
                    Bones = .6f,
                    Nose = new(.9f, 1.7f, .7f),
                },
                Iris = 0x5AB47A,
                EyeWidth = 5.4f,
                EyeHeight = 3.9f,
                EyeDistance = 5.3f,
                Tilt = .2f,
                Flat = .5f,
                Lashes = .8f,
                BrowThickness = 1.7f,
                BrowArch = .35f,
                BrowEnd = .4f,
                Fullness = .9f,
                MouthWidth = 5.0f,
                Mark = 0x46BE7E,
                Marks = FaceMark.Gap,
                Rest = new(.88f, -.1f, .2f, 1, Mouth.Grin, .2f, Skew: .15f),
            },
            Temper = Temper.Heavy with
            {
                Picture = PicturePoses.OneSeatLeft,
                Finale = new MindYourHead(),
                Climax = new LandHo(),
                Triumph = ScenePoses.Strong,
                Special = Openings.Tower,
                Ultimate = Openings.Around,
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                builder.AddHead();
                // Stockings in Skin leave the legs bare to look at. In Colors, Gloves repeats the
                // value of Skin, so another skin tone has to be entered twice.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Rope,
                    Hands = Handwear.Wraps,
                    Stockings = Skin,
                };
                // Bare feet are made from a boot: Color, Toe and Sole all take Skin, to match the
                // stockings above. If one of them is left out, it falls back on the BootStyle
                // default and part of a shoe may show. The cuff alone keeps a thickness, .02.
                builder.Shoes = new BootStyle
                {
                    Top = 3.8f,
                    Color = Skin,
                    Toe = Skin,
                    Sole = Skin,
                    CuffThickness = .02f,
                };
                // The stripes fill the lower half of the trunk, from just above the waist to .52
                // of the way up to the shoulder. With the waist at 1.0, the shoulder at 1.4, Size
                // 1 and a linear Mix, that is 1.02 to 1.208. The lower end moves with Size, the
                // upper one with the distance between the joints.
                builder.Patterns.Add(c => c.Stripes(Ink.Pale, c.Waist.Y + .02f * c.Size, Mix(c.Waist.Y, c.Shoulder.Y, .52f), 4, .016f));
                builder.TopKnot(Metal);
                builder.AddHeadBand(Cloth2, .084f, .148f, .007f, 4.8f, -13);
                builder.Vest(.45f);
                // One strap, from the left side only. It goes on after the vest and before the
                // ferry that she carries.
                builder.AddChestStrap(Side.Left, Metal, .034f);
                builder.AddFerry(Accent, Cloth2, Metal);
            },
        };

    /// <summary>Neatly pressed clothes, and a pile of washing on his back.</summary>
    public static FighterDesign Starch() =>
        new()
        {
            Id = 31,
            Name = "Starch",
            Attribute = "RED",
            Headroom = .07f,
            Colors = new FighterColors
            {
                Skin = 0xC98E68,
                Hair = 0xE8743A,
                HairTip = 0xFFB070,
                Cloth = 0xFFF9EE,
                Cloth2 = 0xF2C8B0,
                Accent = 0xD84E3C,
                Metal = 0x9AD0D8,
                Trousers = 0xE8DCC8,
                Under = 0xF0A878,
                Boots = 0x7A3E38,
                Gloves = 0xC98E68,
                Lens = 0x8AB8E0,
                LensGloss = .05f,
            },
            Proportions = new Proportions
            {
                Height = 1.06f,
                Head = 1.04f,
                Neck = 1.25f,
                Leg = 1.12f,
                ShoulderWidth = 1.04f,
                Chest = .92f,
                Waist = .94f,
                HipWidth = .86f,
                Depth = .9f,
                UpperArm = .88f,
                Forearm = .94f,
                Thigh = .88f,
                Calf = .90f,
                Hand = 1.3f,
                Foot = 1.25f,
                Muscle = .3f,
            },
            Face = Faces.Anvil with
            {
                Head = new()
                {
                    Width = .94f,
                    Length = 1.12f,
                    Jaw = .98f,
                    Corners = 1,
                    Chin = 1.2f,
                    Bones = .5f,
                    Ears = 1.3f,
                    Nose = new(1.5f, .8f, 1.4f, 0),
                },
                Iris = 0xB8602E,
                EyeWidth = 4.6f,
                EyeHeight = 2.6f,
                EyeDistance = 4.5f,
                EyeLevel = -.5f,
                Tilt = 0,
                Flat = 1,
                Under = .2f,
                IrisSize = .76f,
                Lashes = .4f,
                Flicks = 0,
                BrowThickness = 1.0f,
                BrowArch = 0,
                BrowEnd = 1,
                BrowLength = 1.25f,
                MouthWidth = 2.6f,
                Marks = FaceMark.Freckles,
                Rest = new(.82f, .5f, .3f, .95f, Mouth.Firm, Skew: .6f),
                Pride = Mouth.Grin,
            },
            Temper = Temper.Steady with
            {
                Picture = PicturePoses.CollarStraight,
                Greeting = Greetings.Salute,
                Finale = new HotIron(),
                Climax = new TopDrawer(),
                Rest = ScenePoses.Planted,
                Triumph = Greetings.Salute,
                Special = Openings.Finger,
                Ultimate = Openings.Fists,
            },
            Portrait = ScenePoses.HandOnHeart with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                // The hands are bare, and Gloves in Colors has the same value as Skin, 0xC98E68.
                // Whoever changes the skin tone should change both, so that hands and face still
                // match.
                builder.Cut = new()
                {
                    Front = Front.Toggled,
                    Waist = Waistband.Buckle,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Laced, Top = 3.75f };
                // The line is given three points, so it bends at the knee and follows the leg,
                // where Rook's lines are given two and stay straight. It begins .06 of Size below
                // the hip and stops .10 above the ankle, which keeps its ends clear of the belt
                // and the shoes.
                builder.Patterns.Add(c =>
                {
                    // The sharpest crease of all islands.
                    c.Line(Ink.Accent, .007f, c.Hip + new Vector2(.004f, -.06f) * c.Size, c.Knee, c.Ankle + new Vector2(0, .10f) * c.Size);
                });
                builder.HairCap(.127f);
                builder.Pressed();
                builder.AddTowel(Cloth, Metal);
                builder.Coat(0, .25f);
                // Cloth is the ground of the collar and also the colour of the shirt, so the
                // Accent edge is what sets the two apart. The last two numbers override optional
                // values that Toll's and Sumac's designs never need, as they add no collar.
                builder.AddCollar(Cloth, Accent, 1.02f, .090f);
                // Nine colours go in by position, so their order decides which piece of washing
                // gets which. Cloth comes three times and Cloth2 twice, but never twice in a row,
                // so neighbours in the list differ. Lens serves as one more cloth colour here, a
                // light blue. Keep the order when changing one entry, as nothing in the call would
                // show a mix-up.
                builder.AddLaundry(Boots, Accent, Cloth2, Cloth, Metal, Cloth, Lens, Cloth2, Cloth);
            },
        };
}
