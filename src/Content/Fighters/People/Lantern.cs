/*
 * Builds the looks of five fighters, one static factory each, and returns a new FighterDesign on
 * every call. Most of a design is plain data: identity, colours, proportions, face and poses.
 * Dress is the active part, a callback that receives a builder once the design exists and adds
 * head, clothes and props in the order written. Inside it, Patterns.Add stores a second callback
 * that draws ornaments from the joints and size it is given. The factories share no changing
 * state, but Kesh (5) and Maro (6) name each other by number as Rival and Friend, so a new Id must
 * be carried across.
 */
using Vortan.Battle.Models;
using Vortan.Content.Finales;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>People of the lantern pier.</summary>
internal static class Lantern
{
    /// <summary>Okka carries her light on her right hip.</summary>
    private const string Lamp = "b_C_Base/b_C_Pelvis/a_x_swordB1";

    /// <summary>No face: a round helmet with a feather crest and two glowing slits.</summary>
    public static FighterDesign Kesh() =>
        new()
        {
            Id = 5,
            Name = "Kesh",
            Rival = 6,
            Friend = 6,
            Attribute = "PUR",
            IsBreakable = true,
            Headroom = .13f,
            Colors = new FighterColors
            {
                Skin = 0x9A6A4E,
                Hair = 0xFF86C8,
                HairTip = 0xFFB8DE,
                Cloth = 0x7A42C8,
                Cloth2 = 0xE6DAF7,
                Accent = 0xFF86C8,
                Metal = 0x8A82B4,
                Trousers = 0x5A4AA4,
                Under = 0x3C2E72,
                Boots = 0x4A3A8C,
            },
            Proportions = new Proportions
            {
                Height = 1.05f,
                Head = 1.10f,
                Leg = 1.04f,
                ShoulderWidth = 1.12f,
                Chest = 1.08f,
                UpperArm = 1.12f,
                Forearm = 1.15f,
            },
            Face = new FaceStyle { VisorGlow = 0xFF9AD2 },
            Temper = Temper.Sly with
            {
                Picture = PicturePoses.You,
                Greeting = Greetings.Beckon,
                Triumph = ScenePoses.LookBack,
                Entrance = Entrances.Challenge,
                Special = Openings.Shoulder,
                Ultimate = Openings.Finger,
                Finale = new Crestfall(),
                Climax = new CurtainCall(),
            },
            Portrait = ScenePoses.HandOnHeart,
            Dress = builder =>
            {
                // Kesh gets a helmet where the other four designs here call AddHead, and his Face
                // sets VisorGlow and nothing else. Swapping in AddHead would call for a described
                // face as well, with eyes and mouth.
                builder.AddHelmet(Metal, Accent, Cloth2);
                builder.Cut = new() { Hands = Handwear.Rings };
                builder.Shoes = new BootStyle { Form = Shoe.Turned };
                // The lambda is only stored at this point. It takes its joints and size from c
                // when it is called and captures nothing from the builder, so later builder calls
                // cannot change what it draws through a captured value.
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Diamond, 8, .09f, .78f);
                    // For i from 0 to 3, at size 1, the x offsets are -.05, -.015, .02 and .055 at
                    // the hip and -.03, -.008, .014 and .036 at the ankle. A spread of .105 thus
                    // narrows to .066, and the lines draw together on their way down the leg.
                    for (var i = 0; i < 4; i++)
                        c.Line(
                            Ink.Accent,
                            .003f,
                            c.Hip + new Vector2(-.05f + .035f * i, -.02f) * c.Size,
                            c.Ankle + new Vector2(-.03f + .022f * i, .13f) * c.Size
                        );
                });
                // The points run from z .080 to -.320, climb to a y of .205 at the third and end
                // at -.06, while x drifts from 0 to .16, so the crest arches over and falls to one
                // side. Radius is .018 at t 0, about .066 near t .42 and practically zero at t 1,
                // which closes the tail in a point. It needs t between 0 and 1: past 1 the square
                // root is no longer a number.
                builder.Add(
                    new HairTail
                    {
                        Points =
                        [
                            Vec(0, .070f, .080f),
                            Vec(0, .178f, .055f),
                            Vec(.005f, .205f, -.070f),
                            Vec(.030f, .140f, -.195f),
                            Vec(.085f, .03f, -.275f),
                            Vec(.16f, -.06f, -.320f),
                        ],
                        Radius = t => .018f * MathF.Sqrt(1 - t) + .052f * MathF.Sin(MathF.Pow(t, .8f) * Pi),
                        Flatness = .42f,
                        // Feathers on a comb: they nod, and never lie down.
                        Stiffness = .85f,
                        Gravity = .05f,
                        Rows = 16,
                    }
                );
                builder.Coat(.72f, .3f, CoatCut.Point);
                builder.AddCollar(Cloth, Accent, 1.05f);
                builder.AddShoulderPlates(Side.Left, Metal, Cloth2, Accent);
            },
        };

    /// <summary>A mane of light and gold: the tallest hair of all.</summary>
    public static FighterDesign Maro() =>
        new()
        {
            Id = 6,
            Name = "Maro",
            Rival = 5,
            Friend = 5,
            Attribute = "LGT",
            Headroom = .14f,
            Colors = new FighterColors
            {
                Skin = 0x8A5A40,
                Hair = 0xF7E6B0,
                HairTip = 0xFFC65C,
                Cloth = 0xFFFAF0,
                Cloth2 = 0xFFE39A,
                Accent = 0xF0A92E,
                Metal = 0xF3D98C,
                Trousers = 0x8E2F4A,
                Under = 0x7A2A40,
                Boots = 0x6A2238,
                Gloves = 0x8A5A40,
                Glow = 0xFFF2B8,
            },
            Proportions = new Proportions
            {
                Height = 1.04f,
                Neck = 1.4f,
                Leg = 1.05f,
                ShoulderWidth = 1.04f,
                Chest = 1.0f,
                Waist = .86f,
            },
            Face = Faces.Lion with { Iris = 0xE8A020, EyeHeight = 3.6f, Fold = .9f, Shadow = 0xD89A3C, Lips = 0x7A2740, Mark = 0xFFC65C },
            Temper = Temper.Elegant with
            {
                Picture = PicturePoses.Daylight,
                Greeting = Greetings.Welcome,
                Rest = ScenePoses.HandOnHeart,
                Triumph = ScenePoses.Signal.Mirrored() with { Expression = Expression.Joy },
                Entrance = Entrances.Sunrise,
                Special = Openings.Sky,
                Ultimate = Openings.Eyes,
                Finale = new Sunrise(),
                Climax = new Breakfast(),
                // Over crossed legs her robe has no room.
                Endings = [Ending.SeesStars, Ending.WavesFlag, Ending.SpinsRound],
            },
            Portrait = ScenePoses.HandOnHeart with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                // Bare arms and gold, which no other fighter wears.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Short,
                    Hands = Handwear.Cuffs,
                };
                // Color and Toe are both Skin, so shaft and toe match the leg and the foot reads
                // as bare, with the Metal cuff standing out against it. A new skin colour in
                // Colors carries over without a change here.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Sandal,
                    Top = 3.62f,
                    Color = Skin,
                    Toe = Skin,
                    Cuff = Metal,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Sun, 7, .10f, .76f);
                    // The slant comes from the x offsets, .074 at the chest and 0 at the waist.
                    // Each end hangs from its own joint, so the line stretches with the torso,
                    // while the offsets grow with c.Size.
                    c.Line(Ink.Accent, .020f, c.Chest + new Vector2(.074f, .120f) * c.Size, c.Waist + new Vector2(0, .050f) * c.Size);
                });
                builder.Mane(1.05f);
                // The band and the stone below are separate calls with their own positions. Moving
                // the band leaves the stone where it is, so adjust the two together.
                builder.AddHeadBand(Metal, .066f, .143f, .010f, 1.7f, -9);
                // Centre goes through OnHead and Radii are multiplied by HeadScale, so both the
                // place and the size of the stone follow the head; without the scale it would look
                // too large or too small on another head. At a scale of 1 it is .038 by .048 by
                // .024, twice the radii, which makes it taller than wide and flattest in depth.
                // Bone ties it to the head, so that it turns along with it.
                builder.Add(
                    new Blob
                    {
                        Centre = builder.OnHead(0, .056f, .146f),
                        Radii = Vec(.019f, .024f, .012f) * builder.HeadScale,
                        Color = Accent,
                        Bone = builder.HeadBone,
                        Columns = 10,
                        Rows = 6,
                    }
                );
                // The Endings in Temper are limited to three poses because of this garment. After
                // changing its size, look at those poses again, and at any pose newly added to the
                // list.
                builder.Robe(.84f);
                builder.AddSunMirror();
            },
        };

    /// <summary>A pointed hood, a lantern at the belt and a crooked smile.</summary>
    public static FighterDesign Okka() =>
        new()
        {
            Id = 8,
            Name = "Okka",
            Attribute = "DRK",
            Items = [Lamp],
            Initializers = [new SetNodeAppearanceEffectByNodePath(Lamp, Lamp, "Muzzle", "Vanish")],
            Tread = Tread.Soft,
            Colors = new FighterColors
            {
                Skin = 0xC58F70,
                Hair = 0xE0467E,
                HairTip = 0xFF7AA8,
                Cloth = 0x6A58B8,
                Cloth2 = 0xE2D8F8,
                Accent = 0xFF9A4D,
                Metal = 0xA9A2C6,
                Trousers = 0xA596D8,
                Under = 0x3E3270,
                Boots = 0x5646A0,
                Glow = 0xFFD98A,
            },
            Proportions = new Proportions
            {
                Height = .95f,
                Head = 1.22f,
                ShoulderWidth = .94f,
                Chest = .94f,
                Waist = .86f,
                UpperArm = .98f,
            },
            Face = Faces.Fox with { Iris = 0xFF8A3D, Eyes = EyeKind.Cat },
            Headroom = .08f,
            Temper = Temper.Sly with
            {
                Picture = PicturePoses.Secret,
                Greeting = Greetings.Flick,
                Triumph = ScenePoses.Hush with { Expression = Expression.Wink },
                Special = Openings.Hands,
                Ultimate = Openings.Shoulder,
                Finale = new LightsOut(),
                Climax = new BorrowedMoon(),
            },
            Portrait = ScenePoses.Hush with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                // Cloth2 is a name from the shared Palette, used by each of these designs although
                // their numbers differ. The shade itself belongs in Colors, here 0xE2D8F8, and a
                // change there reaches stockings and collar alike.
                builder.Cut = new()
                {
                    Front = Front.Toggled,
                    Waist = Waistband.Rope,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Fingerless,
                    Stockings = Cloth2,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Pointed,
                    Top = 3.70f,
                    Toe = Boots,
                };
                // Offsets and bounds below are multiplied by c.Size where they must grow with the
                // figure. A bare number added to a joint's position would sit right at one size
                // and slip at others.
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Moon, 6, .075f, .78f);
                    c.Hem(Ink.Pale, Motifs.Star, 6, .030f, .55f);
                    // A blend of .55 sets the star just past halfway from shoulder to elbow. It
                    // needs no c.Size, because both ends are joints and already move with the
                    // figure.
                    c.Shape(Ink.Pale, Motifs.Star, Vector2.Lerp(c.Shoulder, c.Elbow, .55f), .026f);
                    // The bounds have different anchors: one is .33 of the size, the other lies
                    // .05 off the knee. The band therefore changes its height when the knee sits
                    // elsewhere at the same size, and the three stripes share whatever room is
                    // left.
                    c.Stripes(Ink.Accent, .33f * c.Size, c.Knee.Y - .05f * c.Size, 3, .022f);
                });
                builder.Veil();
                builder.AddHood(Cloth, Accent, ears: true);
                builder.Coat(.66f, .2f, CoatCut.Slanting);
                builder.AddCollar(Cloth2, Accent, 1.10f);
                // The node named here is the last part of the Lamp path, which the design also
                // lists in Items and hands to its initializer. If the path changes, this name must
                // change with it, or the drawn lamp and the item part ways. OnTorso gives a point
                // on the body, and its second result is not needed. The subtraction then lowers
                // that point by .055 times builder.Height, so the lamp hangs below the belt by the
                // same share on a short or a tall figure.
                builder.AddLamp(builder.OnTorso(2.3f, .22f, .075f, out _) - Vec(0, .055f, 0) * builder.Height, Rig.Id("a_x_swordB1"), .88f);
            },
        };

    /// <summary>Two puffs, a short cape and a lamp on a pole.</summary>
    public static FighterDesign Tansy() =>
        new()
        {
            Id = 15,
            Name = "Tansy",
            Attribute = "LGT",
            IsArmed = true,
            Headroom = .11f,
            Colors = new FighterColors
            {
                Skin = 0xE8AE84,
                Hair = 0x8A4A34,
                HairTip = 0xD8834E,
                Cloth = 0xF2B632,
                Cloth2 = 0xFFF3D9,
                Accent = 0x7B2E54,
                Metal = 0xD9E2E8,
                Trousers = 0x7B2E54,
                Under = 0xFFF3D9,
                Boots = 0x4A3B78,
                Gloves = 0xFFF3D9,
                Glow = 0xFFE98A,
            },
            Proportions = new Proportions
            {
                Height = .80f,
                Head = 1.44f,
                Neck = 1.8f,
                Leg = .88f,
                ShoulderWidth = .86f,
                Chest = .92f,
                Hand = 1.45f,
                Foot = 1.5f,
                Muscle = .3f,
            },
            Face = Faces.Owl with
            {
                Head = Faces.Owl.Head with { Length = 1.02f, Jaw = .90f, Cheeks = .2f },
                Iris = 0xB8405E,
                EyeWidth = 6.0f,
                EyeHeight = 4.6f,
                EyeDistance = 5.0f,
                Tilt = -1.0f,
                Fold = .7f,
                BrowThickness = .8f,
                BrowLength = .8f,
                Blush = .1f,
                Marks = FaceMark.Mole,
                MouthWidth = 2.4f,
                Rest = new(.82f, -.8f, .2f, 1, Mouth.Soft),
            },
            Temper = Temper.Lively with
            {
                Picture = PicturePoses.SmallHello,
                Greeting = Greetings.Curtsy,
                Entrance = Entrances.Curtsy,
                Special = Openings.Dance,
                Ultimate = Openings.Eyes,
                Finale = new EveryLamp(),
                Climax = new PaperLamps(),
            },
            Portrait = ScenePoses.Clasped with { Head = Vec(9, 0, -9), Expression = Expression.Calm },
            Dress = builder =>
            {
                // Face nests a second with for its Head. Length, Jaw and Cheeks are changed on a
                // copy of the owl's head and its other settings stay; assigning a new head would
                // lose them.
                builder.AddHead();
                // Gloves and Cloth2 are separate entries in Colors that both hold 0xFFF3D9, so
                // gloves, stockings and neck roll match. Recolouring one of the two entries breaks
                // the match.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Sash,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Gloves,
                    Stockings = Cloth2,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Laced,
                    Top = 3.45f,
                    Toe = Cloth2,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Drop, 11, .13f, .58f);
                    c.Stripes(Ink.Accent, .33f * c.Size, c.Knee.Y - .05f * c.Size, 3, .022f);
                });
                // Accent also trims the cape below, so puffs and trim change colour together.
                // Trousers holds the same 0x7B2E54 as an entry of its own and has to be changed
                // separately.
                builder.Puffs(Accent);
                // The first argument is 0, as it is for Nettle, who adds a skirt after her coat.
                // Here the hanging cloth comes from the Drape below instead.
                builder.Coat(0, .9f);
                builder.AddNeckRoll(Cloth2, 1.02f, .019f);
                // The cape runs from turn .03 to .97, which leaves an opening of .06 at the front.
                // LengthAt gives 1 up to .30 away from turn .5, then eases down to .44 at .47
                // away, exactly where both edges lie. In between, at turn .115, the distance is
                // .385, SmoothStep gives .5 and the factor is .72. If FromTurn or ToTurn moves,
                // move the .47 too, or the shortest place no longer falls on the edge. Working
                // with the absolute distance keeps the two sides alike.
                builder.Hang(
                    new Drape
                    {
                        Row = 7.2f,
                        FromTurn = .03f,
                        ToTurn = .97f,
                        Chains = 12,
                        Segments = 3,
                        Length = .34f,
                        // In front it leaves room for hands.
                        LengthAt = static turn => 1 - .56f * SmoothStep(.30f, .47f, MathF.Abs(turn - .5f)),
                        Color = Cloth,
                        Trim = Accent,
                        Lining = Lining,
                        Bone = Rig.Chest,
                        Lean = .75f,
                        Thickness = .028f,
                        Stiffness = .12f,
                    }
                );
                builder.AddGem(7.0f, Glow, Metal, .7f, .040f);
                // The inner call runs first: AddPole adds the pole and returns the place where the
                // lamp goes, and AddLamp then ties the lamp to Rig.Back. The pole cannot be
                // removed without finding the lamp another place. IsArmed in this design goes with
                // the pole she carries.
                builder.AddLamp(builder.AddPole(Boots, away: .09f), Rig.Back);
            },
        };

    /// <summary>Eighty, as high as a table, and never without enough tea for one more.</summary>
    public static FighterDesign Nettle() =>
        new()
        {
            Id = 28,
            Name = "Nettle",
            Attribute = "BLU",
            Tread = Tread.Soft,
            Headroom = .13f,
            Colors = new FighterColors
            {
                Skin = 0xE8BC9C,
                Hair = 0x8E94AC,
                HairTip = 0xD8DCEA,
                Cloth = 0xC2477E,
                Cloth2 = 0xFFF3E2,
                Accent = 0xF2BE4A,
                Metal = 0xF6F4FF,
                Trousers = 0x4E5E96,
                Under = 0x7E2E5C,
                Boots = 0x7A4A5A,
                Gloves = 0xE8BC9C,
                Lens = 0x4A7AD6,
                LensGloss = .3f,
            },
            Proportions = new Proportions
            {
                Height = .78f,
                Head = 1.46f,
                Neck = 1.1f,
                Leg = .82f,
                ShoulderWidth = .90f,
                Chest = 1.02f,
                Waist = 1.14f,
                Depth = 1.14f,
                HipWidth = 1.06f,
                UpperArm = .92f,
                Forearm = .94f,
                Thigh = 1,
                Calf = 1,
                Hand = 1.35f,
                Foot = 1.35f,
                Muscle = .1f,
                Bust = .5f,
                Belly = .4f,
            },
            Face = Faces.Owl with
            {
                Head = new()
                {
                    Width = .99f,
                    Length = .98f,
                    Jaw = .98f,
                    Chin = .8f,
                    ChinOut = .9f,
                    Cheeks = 1,
                    Ears = 1.2f,
                    Nose = new(1.1f, 1.1f, 1.6f, .6f),
                },
                Iris = 0x3E7AB0,
                EyeWidth = 4.8f,
                EyeHeight = 3.6f,
                EyeDistance = 4.6f,
                Tilt = .5f,
                Flat = .5f,
                Under = .4f,
                Fold = .8f,
                IrisSize = .92f,
                Lashes = .5f,
                Flicks = .3f,
                BrowThickness = .8f,
                BrowArch = 1.5f,
                BrowLength = .8f,
                Blush = 1,
                Lips = 0xB83A5A,
                MouthWidth = 2.8f,
                Years = 1,
                Rest = new(.86f, .75f, .5f, .95f, Mouth.Firm, .2f, Skew: .6f),
                Pride = Mouth.Smirk,
            },
            Temper = Temper.Lively with
            {
                Picture = PicturePoses.ThereYouAre,
                Finale = new OneLumpOrTwo(),
                Climax = new StormInATeacup(),
                Triumph = ScenePoses.Planted with { Expression = Expression.Joy },
                Special = Openings.Finger,
                Ultimate = Openings.Knee,
            },
            Dress = builder =>
            {
                // The Head in her Face is a fresh new(), not a with-copy of Faces.Owl.Head as for
                // Tansy. Any head field left out there takes the default of its type and not the
                // owl's value, though the rest of the face still starts from the owl.
                builder.AddHead();
                // Her hands are bare, and Gloves in Colors repeats the Skin value 0xE8BC9C. Keep
                // the two equal when changing her skin, so that hands and face cannot differ.
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Sash,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Laced, Cuff = Cloth2 };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Pale, Motifs.Petal, 10, .06f, .80f);
                    c.Hem(Ink.Accent, Motifs.Diamond, 10, .03f, .64f);
                });
                builder.HairCap(.130f);
                builder.Wings();
                // The cosy takes the same Cloth2 and Cloth entries as her clothes, so it follows
                // when they are recoloured.
                builder.AddTeaCosy(Cloth2, Cloth, Metal);
                builder.Coat(0, .2f);
                // The coat above has 0 as its first argument, and this skirt supplies the lower
                // part of the dress. Taking it out would leave the coat without one.
                builder.AddSkirt(.44f, trim: Cloth2);
                builder.AddNeckRoll(Cloth2, 1.02f, .026f);
                // Lens serves as a paint for the teapot here, so changing the 0x4A7AD6 in Colors
                // recolours the pot.
                builder.AddTeapot(Metal, Lens, Accent);
            },
        };
}
