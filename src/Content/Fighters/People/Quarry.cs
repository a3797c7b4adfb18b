/*
 * Builds the designs of five fighters, one method each, with no state shared between them. A
 * method returns a new FighterDesign that holds colours, proportions, face and temper as plain
 * values, along with a Dress callback. The callback does its work only when a builder is passed to
 * it: it adds the head, sets cut and shoes, adds the patterns for the clothes, then hangs hair,
 * garments and gear on the body. Colour names inside the callbacks are palette entries, while the
 * hex values above them say what those entries look like on this fighter. Presets such as
 * Faces.Boulder are copied by with, so a change here stays with the one fighter.
 */
using Vortan.Content.Finales;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>People of the singing quarry.</summary>
internal static class Quarry
{
    /// <summary>A wall with a beard; both shoulders carry stone-pale plates.</summary>
    public static FighterDesign Bram() =>
        new()
        {
            Id = 2,
            Name = "Bram",
            Attribute = "RED",
            IsBreakable = true,
            Tread = Tread.Iron,
            Headroom = .07f,
            Colors = new FighterColors
            {
                Skin = 0xB87A56,
                Hair = 0xA63E28,
                HairTip = 0xD9603A,
                Cloth = 0xB23A46,
                Cloth2 = 0xF2DFC8,
                Accent = 0xFF7A45,
                Metal = 0xD9C3A6,
                Trousers = 0xE3C9A0,
                Under = 0x6E2C40,
                Boots = 0x7A4436,
                Gloves = 0xB87A56,
            },
            Proportions = new Proportions
            {
                Height = 1.10f,
                Head = 1.06f,
                Neck = .8f,
                Leg = .92f,
                ShoulderWidth = 1.28f,
                Chest = 1.32f,
                Waist = 1.34f,
                Depth = 1.24f,
                HipWidth = 1.10f,
                Arm = 1.08f,
                UpperArm = 1.45f,
                Forearm = 1.55f,
                Thigh = 1.24f,
                Calf = 1.30f,
                Hand = 1.50f,
                Foot = 1.30f,
                Muscle = 1,
                Belly = .3f,
            },
            Face = Faces.Boulder with { Iris = 0xE0852A, Years = .8f },
            Temper = Temper.Heavy with
            {
                Picture = PicturePoses.Wall,
                Greeting = Greetings.Thump,
                Finale = new Rockslide(),
                Climax = new WholeQuarry(),
                Triumph = ScenePoses.Strong,
                Special = Openings.Tower,
                Ultimate = Openings.Hands,
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                builder.AddHead();
                // Sleeves are not named, so they keep the default of the type. Dax, Skep and
                // Dulcie set theirs, which is worth knowing before a cut is copied from one to
                // another.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Corset,
                    Hands = Handwear.Wraps,
                };
                // Shoe and toe take the skin's colour, so the foot looks bare and only the cuff,
                // in the boots' colour, reads as a sandal.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Sandal,
                    Top = 3.62f,
                    Color = Skin,
                    Toe = Skin,
                    Cuff = Boots,
                };
                builder.Patterns.Add(c =>
                {
                    // The plaid covers the cloth in general, while the field of diamonds is held
                    // between two corners near waist and shoulder.
                    c.Plaid(8);
                    // Both corners are body points with an offset times Size. The field therefore
                    // stretches with the distance from waist to shoulder, but its margins grow
                    // only with the figure as a whole.
                    c.Field(
                        Ink.Fold,
                        Motifs.Diamond,
                        c.Waist + new Vector2(0, .06f) * c.Size,
                        c.Shoulder + new Vector2(-.02f, .02f) * c.Size,
                        4,
                        5,
                        .026f,
                        130
                    );
                });
                builder.Beard();
                builder.AddHeadBand(Accent, .068f, .121f, .013f, 2.0f, -6);
                // The ring is the tie of the tail that follows, and its numbers come from the
                // tail's first two points. Between (.120, -.045) and (.178, -.075) in y and z, the
                // height .142 falls at a depth of about -.056, close to the -.055 used here. That
                // stretch leans back by about 27 degrees, hence the turn of -28. If those points
                // move, place and turn have to follow.
                builder.AddRing(
                    builder.OnHead(0, .142f, -.055f),
                    Euler(-28, 0, 0),
                    .022f * builder.HeadScale,
                    .022f * builder.HeadScale,
                    .012f * builder.HeadScale,
                    1.5f,
                    Metal,
                    builder.HeadBone,
                    12
                );
                // The tail rises through the ring, then bends back and to one side. The radius is
                // .016 at both ends, since the sine is zero at t = 0 and t = 1. The power of .8
                // moves the thickest place forward: the sine peaks where t to the .8 is one half,
                // at t of about .42, and gives .042 there. A negative t would give NaN.
                builder.Add(
                    new HairTail
                    {
                        Points =
                        [
                            Vec(0, .120f, -.045f),
                            Vec(0, .178f, -.075f),
                            Vec(.035f, .190f, -.130f),
                            Vec(.095f, .130f, -.175f),
                            Vec(.150f, .050f, -.195f),
                        ],
                        Radius = t => .016f + .026f * MathF.Sin(MathF.Pow(t, .8f) * Pi),
                        Flatness = 1.2f,
                        Stiffness = .07f,
                        Gravity = .2f,
                        Segments = 4,
                        Rows = 12,
                    }
                );
                builder.Vest(.3f);
                // The accent goes by name because it is an optional argument; the first number is
                // the one that every skirt here gives.
                builder.AddSkirt(.40f, trim: Accent);
                builder.AddChestStrap(Side.Left, Metal, .045f);
                // Both shoulders get the same plates and scale. Dax and Gorse make a single call
                // with one side, so their look is lopsided on purpose.
                foreach (var side in Side.Both)
                    builder.AddShoulderPlates(side, Cloth2, Metal, Accent, 1.15f);
            },
        };

    /// <summary>A brush of pale hair and a long teal scarf over a red coat.</summary>
    public static FighterDesign Dax() =>
        new()
        {
            Id = 9,
            Name = "Dax",
            Attribute = "RED",
            Headroom = .07f,
            Colors = new FighterColors
            {
                Skin = 0x9C6546,
                Hair = 0xEFE3D0,
                HairTip = 0xFFFFFF,
                Cloth = 0xB8404A,
                Cloth2 = 0xFFE9D2,
                Accent = 0x57D6C2,
                Metal = 0xD8C8B0,
                Trousers = 0x4F6AA6,
                Under = 0x3A3F74,
                Boots = 0x3F4A80,
                Gloves = 0x2F8F88,
            },
            Proportions = new Proportions
            {
                Height = 1.02f,
                Head = 1.12f,
                ShoulderWidth = 1.14f,
                Chest = 1.12f,
                UpperArm = 1.22f,
                Forearm = 1.28f,
                Hand = 1.4f,
                Muscle = 1,
            },
            Face = Faces.Anvil with
            {
                Iris = 0x3FB8A6,
                EyeHeight = 3.9f,
                EyeWidth = 5.7f,
                BrowThickness = 1.5f,
                BrowEnd = .25f,
                BrowArch = .5f,
                Mark = 0x57D6C2,
                Marks = FaceMark.Plaster,
                Rest = new(.96f, -.35f, .1f, 1, Mouth.Smirk, Skew: .2f),
                Pride = Mouth.Soft,
            },
            Portrait = ScenePoses.FistInPalm,
            Temper = Temper.Steady with
            {
                Picture = PicturePoses.WarmHands,
                Greeting = Greetings.FistBump,
                Finale = new HotKnuckles(),
                Climax = new SorryInAdvance(),
                Triumph = ScenePoses.Sorry,
                Entrance = Entrances.Pardon,
                Special = Openings.Fists,
                Ultimate = Openings.Hands,
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Sash,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Gloves,
                };
                // Toe and sole are in the skin's colour and the rest in pale cloth, which leaves
                // the front of the foot looking bare. Form is not given, so the default shape of
                // the type applies.
                builder.Shoes = new BootStyle
                {
                    Top = 3.75f,
                    Color = Cloth2,
                    Toe = Skin,
                    Sole = Skin,
                };
                builder.Patterns.Add(c =>
                {
                    // The row of flames follows the hem, and the single one after it is fixed to
                    // the knee. They are placed by different rules, so a longer garment moves the
                    // row and leaves the other where it was.
                    c.Hem(Ink.Accent, Motifs.Flame, 6, .11f, .76f);
                    // The offset is multiplied by Size but the flame's own .060 is not, just as
                    // with the sizes of the other shapes here. Multiplying that one too would
                    // scale it differently from its neighbours.
                    c.Shape(Ink.Accent, Motifs.Flame, c.Knee + new Vector2(.03f, -.10f) * c.Size, .060f);
                });
                // This acts on the builder and has nothing to do with Motifs.Flame in the pattern
                // above, which is only drawn on the clothes. Either can be changed alone.
                builder.Flame();
                builder.Coat(0, .95f);
                // The scarf is to hang, which has to be asked for by name. Cloth2 is its second
                // colour and also that of the shoes and the shoulder plate, so one change of
                // Cloth2 shows in three places.
                builder.AddScarf(Accent, Cloth2, 1.08f, .66f, hangs: true);
                // Only the right side is plated. The scale is left out, so the default applies,
                // where Bram and Gorse ask for 1.15 and 1.25.
                builder.AddShoulderPlates(Side.Right, Cloth2, Metal, Accent);
            },
        };

    /// <summary>Bald above a beard as yellow as gorse in bloom, one shoulder of stone.</summary>
    public static FighterDesign Gorse() =>
        new()
        {
            Id = 14,
            Name = "Gorse",
            Attribute = "YEL",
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
            Proportions = new Proportions
            {
                Height = 1.12f,
                Head = 1.05f,
                Neck = .8f,
                Leg = .92f,
                ShoulderWidth = 1.30f,
                Chest = 1.34f,
                Waist = 1.38f,
                Depth = 1.26f,
                HipWidth = 1.1f,
                Arm = 1.08f,
                UpperArm = 1.48f,
                Forearm = 1.62f,
                Thigh = 1.26f,
                Calf = 1.32f,
                Hand = 1.5f,
                Foot = 1.3f,
                Belly = .5f,
            },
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
                // Metal at the toe and Under at the sole tie the shoes to the other gear: the same
                // Metal is passed to the beard and the shoulder plate, so a new value there
                // changes the whole set.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Thick,
                    Top = 3.30f,
                    Toe = Metal,
                    Sole = Under,
                };
                // Only the hands are set. Front, waist and sleeves stay at the defaults of the
                // type, and a second assignment to Cut would drop the cuffs again unless it
                // repeated them.
                builder.Cut = new() { Hands = Handwear.Cuffs };
                builder.Patterns.Add(c =>
                {
                    // The same kind of field as Bram's diamonds, with blocks and one more in the
                    // second count. It starts nearer the waist, .01 of Size from it instead of
                    // .06, and its shoulder corner is moved by .02 to the other side in x, so it
                    // covers a slightly different part of the chest.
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
                // Metal is handed to the beard, so it is not made of hair colours alone. A change
                // of Metal in Colors is seen there as well.
                builder.ForkedBeard(Metal);
                builder.Vest(.7f);
                // IsArmed in the design is a plain value and is not worked out from this call.
                // Whoever takes the mallet away, or gives one to another fighter, has to look at
                // that flag too.
                builder.AddMallet();
                // One plate on the left, at 1.25 the largest of the scales given in this class,
                // because it has no partner on the other side.
                builder.AddShoulderPlates(Side.Left, Cloth2, Metal, Accent, 1.25f);
            },
        };

    /// <summary>A beehive as a hat, and clothes to match.</summary>
    public static FighterDesign Skep() =>
        new()
        {
            Id = 25,
            Name = "Skep",
            Attribute = "LGT",
            Tread = Tread.Soft,
            Headroom = .17f,
            Colors = new FighterColors
            {
                Skin = 0xE0A57E,
                Hair = 0x6A3F34,
                HairTip = 0xA8683A,
                Cloth = 0x5A3F58,
                Cloth2 = 0xFFF3D0,
                Accent = 0xFFC02E,
                Metal = 0xE9C98A,
                Trousers = 0x6FB0A4,
                Under = 0x4A3450,
                Boots = 0x5A3F58,
                Gloves = 0xFFF3D0,
                Lens = 0xDDA750,
                LensGloss = .1f,
            },
            Proportions = new Proportions
            {
                Height = 1.0f,
                Head = 1.12f,
                Neck = 1.15f,
                Leg = .98f,
                ShoulderWidth = 1.20f,
                Chest = 1.18f,
                Waist = 1.30f,
                Depth = 1.26f,
                HipWidth = 1.04f,
                UpperArm = 1.16f,
                Forearm = 1.10f,
                Thigh = 1.0f,
                Calf = 1.02f,
                Hand = 1.3f,
                Foot = 1.3f,
                Muscle = .2f,
                Belly = .75f,
            },
            Face = Faces.Loaf with
            {
                Head = Faces.Loaf.Head with { Length = 1.04f, Cheeks = .8f, Jaw = 1.02f, Nose = new(1.2f, 1.7f, 1.7f, .2f) },
                Iris = 0x6A4030,
                EyeWidth = 4.2f,
                EyeHeight = 4.6f,
                EyeDistance = 4.5f,
                Tilt = -.7f,
                IrisSize = .88f,
                BrowThickness = 1.3f,
                BrowArch = .4f,
                BrowLength = .8f,
                Years = .5f,
                MouthWidth = 2.6f,
                Rest = new(.90f, -.95f, .25f, .96f, Mouth.Soft),
                Pride = Mouth.Grin,
            },
            Portrait = ScenePoses.HandsAtHat,
            Temper = Temper.Steady with
            {
                Picture = PicturePoses.TheyLiveUpThere,
                Greeting = Greetings.AlsoFromThem,
                Entrance = Entrances.Level,
                Triumph = ScenePoses.HandsAtHat with { Expression = Expression.Joy },
                Finale = new MovingDay(),
                Climax = new RentDay(),
                Special = Openings.Brim,
                Ultimate = Openings.Finger,
            },
            Dress = builder =>
            {
                builder.AddHead();
                // Gloves are chosen here, but their colour comes from Gloves in Colors, which has
                // the same value as Cloth2. The collar uses Cloth2 directly, so to keep gloves and
                // collar alike both entries have to be changed.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Gloves,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Pointed, Toe = Accent };
                // Lower than where sleeves begin, or they would have some of it.
                builder.Patterns.Add(c => c.Stripes(Ink.Accent, c.Waist.Y + .004f * c.Size, c.Waist.Y + .078f * c.Size, 2, .040f, .190f));
                // The hair lies under the hive, so it is a close cap. The captain of the parade
                // has the same .124 beneath his hat; a larger value could come through the straw.
                builder.HairCap(.124f);
                builder.AddHandlebars();
                // Lens is used for the hive here, not for glasses, and that is why Colors gives it
                // a straw tone with little gloss. Taking Lens out of Colors as unused would spoil
                // the hat. The design's headroom of .17 is set by hand to go with this height, so
                // a taller hive needs more of it.
                builder.AddHive(Lens, Under, Accent, Cloth2);
                builder.Coat(0, .45f);
                // Both colours are Cloth2, so the collar has no contrasting edge. The other collar
                // in this class, Dulcie's, takes Metal and Accent instead.
                builder.AddCollar(Cloth2, Cloth2, 1.04f, .074f);
            },
        };

    /// <summary>A small woman inside a tuba.</summary>
    public static FighterDesign Dulcie() =>
        new()
        {
            Id = 29,
            Name = "Dulcie",
            Attribute = "PUR",
            Headroom = .08f,
            Colors = new FighterColors
            {
                Skin = 0xF6CDB4,
                Hair = 0xF0C95E,
                HairTip = 0xFFEBA8,
                Cloth = 0x8A4AB4,
                Cloth2 = 0xFFF6E6,
                Accent = 0xF4A8C8,
                Metal = 0xF0B440,
                Trousers = 0xFFF3E4,
                Under = 0x5E2E88,
                Boots = 0x7A4A9A,
                Gloves = 0xFFFAF2,
                Lens = 0x7A3A5A,
                LensGloss = .1f,
            },
            Proportions = new Proportions
            {
                Height = .92f,
                Head = 1.22f,
                Neck = 1.5f,
                Leg = .94f,
                ShoulderWidth = 1.0f,
                Chest = 1.10f,
                Waist = 1.14f,
                Depth = 1.14f,
                HipWidth = 1.14f,
                UpperArm = 1.14f,
                Forearm = 1.10f,
                Thigh = 1.20f,
                Calf = 1.14f,
                Hand = 1.25f,
                Foot = 1.2f,
                Muscle = .2f,
                Bust = .8f,
                Belly = .3f,
            },
            Face = Faces.Apple with
            {
                Head = new()
                {
                    Width = 1.03f,
                    Length = .95f,
                    Jaw = 1.06f,
                    Chin = .9f,
                    Cheeks = 1.4f,
                    Nose = new(.8f, .9f, .5f, -.3f),
                },
                Iris = 0x8A5AC8,
                EyeWidth = 5.4f,
                EyeHeight = 4.6f,
                EyeDistance = 4.9f,
                Tilt = -.3f,
                Flat = .4f,
                Lashes = 1.1f,
                Flicks = .8f,
                Shadow = 0xE8A0D0,
                Fold = .6f,
                BrowThickness = .7f,
                BrowArch = .6f,
                BrowLength = .7f,
                Blush = 1,
                Lips = 0xD84A78,
                MouthWidth = 2.0f,
                Fullness = 1,
                Rest = new(.80f, -.3f, .3f, 1, Mouth.Round),
                Pride = Mouth.Laugh,
            },
            Temper = Temper.Steady with
            {
                Picture = PicturePoses.IsItMyTurn,
                Finale = new OneNote(),
                Climax = new TheSolo(),
                Triumph = ScenePoses.Cheer,
                // On her knees the tuba would hang before her face.
                Endings = [Ending.SeesStars, Ending.Pouts, Ending.Laughs],
                Special = Openings.Eyes,
                Ultimate = Openings.Sky,
            },
            Dress = builder =>
            {
                builder.AddHead();
                // Like Skep's cut except for the buttoned front. It is written out in full because
                // an assignment replaces the cut as a whole, and there is no shared one to start
                // from.
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Gloves,
                };
                // The cuff is Metal, the first of several brass parts. Cap, collar, skirt trim and
                // tuba below get the same entry, so a single value in Colors retunes the whole
                // band uniform.
                builder.Shoes = new BootStyle { Cuff = Metal, Toe = Boots };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Curl, 7, .075f, .78f);
                    // The stripe runs down the leg from hip to knee. Its sideways offset shrinks
                    // from .075 to .055 of Size, so it draws in by .020 more than the leg itself
                    // does. As both ends hang on body points, it stays on the leg when the
                    // proportions change.
                    c.Line(Ink.Accent, .016f, c.Hip + new Vector2(.075f, -.05f) * c.Size, c.Knee + new Vector2(.055f, 0) * c.Size);
                });
                builder.FlippedBob();
                builder.AddBandCap(Cloth, Metal, Accent);
                builder.Coat(0, .3f);
                builder.AddCollar(Metal, Accent);
                // The skirt is short, .26 against Bram's .40, and its trim is named since it is
                // optional.
                builder.AddSkirt(.26f, trim: Metal);
                // The second colour is Lens again, a dark plum with little gloss, and not a pair
                // of glasses. The tuba goes on last, around a body already dressed. Its bulk also
                // limits the poses: Endings in the temper above is a chosen list for that reason,
                // so a new ending should be tried with the tuba on.
                builder.AddTuba(Metal, Lens);
            },
        };
}
