using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>The twelve fighters of the mock-ups. One bold silhouette idea each, three main colours and one accent.</summary>
public static class Roster
{
    public static readonly FighterDesign[] All =
    [
        Wren(), Bram(), Ione(), Tovi(), Kesh(), Maro(), Sela(), Okka(), Dax(), Neri(), Rook(), Pim(),
    ];

    public static FighterDesign Get(string name) => All.Concat(Extras.All).First(design => design.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Ponytail and scarf like two pennants, flying goggles.</summary>
    private static FighterDesign Wren() => new()
    {
        Name = "Wren", Attribute = "GRN",
        Headroom = .10f,
        Colors = new FighterColors
        {
            Hair = 0xE8573A, HairTip = 0xFF8A4A, Cloth = 0xF8F3EC, Cloth2 = 0xFFFFFF, Accent = 0xC8F52A, Metal = 0xE9D7A0,
            Trousers = 0x4A3570, Under = 0x33254E,
        },
        Proportions = new Proportions { Leg = 1.02f, ShoulderWidth = 1.0f, Waist = .86f, Bust = .5f },
        Face = new FaceStyle { Iris = 0x1FB08C, Mark = 0xB6E31C, Rest = new FaceMotion(.92f, .35f, -.05f, 1, Mouth.Soft) },
        Dress = builder =>
        {
            builder.AddHead();
            builder.Ponytail();
            builder.AddGoggles(Boots, Metal, Lens);
            builder.Coat();
            builder.AddScarf(Accent, Cloth2);
            builder.AddShoulderPlates(Side.Right, Metal, Cloth2, Accent, .95f);
            builder.AddChestStrap(Side.Left, Boots);
            builder.AddPouch(2.55f, .21f, Boots, Metal);
            builder.AddBand(Side.Right, true, 1.15f, .16f, .020f, Boots);
        },
    };

    /// <summary>A wall with a beard; both shoulders carry stone-pale plates.</summary>
    private static FighterDesign Bram() => new()
    {
        Name = "Bram", Attribute = "RED",
        Headroom = .07f,
        Colors = new FighterColors
        {
            Skin = 0xB87A56, Hair = 0xA63E28, HairTip = 0xD9603A, Cloth = 0x6B2E3A, Cloth2 = 0xF2DFC8, Accent = 0xFF7A45, Metal = 0xD9C3A6,
            Trousers = 0x4A2A38, Under = 0x3A2130, Boots = 0x3B2230,
        },
        Proportions = new Proportions
        {
            Height = 1.10f, Head = 1.06f, Neck = .8f, Leg = .92f, ShoulderWidth = 1.28f, Chest = 1.32f, Waist = 1.34f, Depth = 1.24f,
            HipWidth = 1.10f, Arm = 1.08f, UpperArm = 1.45f, Forearm = 1.55f, Thigh = 1.24f, Calf = 1.30f, Hand = 1.50f, Foot = 1.30f,
            Muscle = 1, Belly = .3f,
        },
        Head = new HeadShape { Jaw = 1.12f, Chin = 1.35f, Nose = 1.5f },
        Face = new FaceStyle
        {
            Iris = 0xE0852A, EyeWidth = 5.0f, EyeHeight = 3.9f, Lashes = .40f, BrowThickness = 2.1f, Blush = .15f, MouthWidth = 3.0f,
            Rest = new FaceMotion(.86f, .65f, -.25f, .95f, Mouth.Firm),
        },
        Temper = Temper.Heavy,
        Dress = builder =>
        {
            builder.AddHead();
            builder.Beard();
            builder.AddHeadBand(Accent, .068f, .121f, .013f, 2.0f, -6);
            builder.AddRing(
                builder.OnHead(0, .142f, -.055f), Euler(-28, 0, 0), .022f * builder.HeadScale, .022f * builder.HeadScale,
                .012f * builder.HeadScale, 1.5f, Metal, builder.HeadBone, 12);
            builder.Add(new HairTail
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
            });
            builder.Armour(.6f);
        },
    };

    /// <summary>A hat as wide as her shoulders, bell sleeves, long skirt: one calm blue wave.</summary>
    private static FighterDesign Ione() => new()
    {
        Name = "Ione", Attribute = "BLU",
        Headroom = .08f,
        Colors = new FighterColors
        {
            Skin = 0xF5D2BC, Hair = 0xD6DFF2, HairTip = 0xA9BEEA, Cloth = 0x2C5FC0, Cloth2 = 0xEAF6FF, Accent = 0x4FDCE4, Metal = 0xC9D6EA,
            Trousers = 0x20386E, Under = 0x1E2F5C, Boots = 0x1D2B52,
        },
        Proportions = new Proportions
        {
            Leg = 1.04f, ShoulderWidth = .92f, Chest = .92f, Waist = .78f, UpperArm = .92f, Forearm = .9f, Hand = 1.15f, Foot = 1.08f,
            Bust = .7f, Muscle = .4f,
        },
        Head = new HeadShape { Jaw = .95f, Chin = .9f, Nose = .8f },
        Face = new FaceStyle
        {
            Iris = 0x2F7DE8, EyeHeight = 5.5f, Lashes = 1.0f, Mark = 0x4FDCE4, Blush = .5f, MouthWidth = 2.6f,
            Rest = new FaceMotion(.86f, -.15f, .15f, 1, Mouth.Soft),
        },
        Temper = Temper.Elegant,
        Dress = builder =>
        {
            builder.AddHead();
            builder.HairCap(.128f);
            builder.PartedFringe(.036f);
            builder.SideLocks(.17f);
            builder.LongBack(.36f);
            builder.AddWideHat(Cloth, Cloth2, Accent);
            builder.Robe();
        },
    };

    /// <summary>Two huge tails of hair, short legs that never stand still.</summary>
    private static FighterDesign Tovi() => new()
    {
        Name = "Tovi", Attribute = "YEL",
        Headroom = .03f,
        Colors = new FighterColors
        {
            Skin = 0xF0B88F, Hair = 0xF08A3C, HairTip = 0xFFC04A, Cloth = 0xFFD23E, Cloth2 = 0xFFFFFF, Accent = 0x2FC9C0, Metal = 0xF4F0E6,
            Trousers = 0x3C4A63, Under = 0x2B3448, Boots = 0x2A3042,
        },
        Proportions = new Proportions
        {
            Height = .88f, Head = 1.36f, Leg = .94f, Torso = .95f, ShoulderWidth = .90f, Chest = .92f, Waist = .90f,
            UpperArm = .95f, Hand = 1.4f, Foot = 1.4f, Muscle = .4f,
        },
        Head = new HeadShape { Length = .95f, Jaw = 1.02f, Nose = .75f },
        Face = new FaceStyle
        {
            Iris = 0x2FAFA6, EyeWidth = 6.4f, EyeHeight = 6.1f, EyeDistance = 5.1f, Lashes = .95f, BrowThickness = .8f, Mark = 0x2FC9C0,
            Blush = .7f, Rest = new FaceMotion(.96f, -.1f, .2f, 1.05f, Mouth.Grin),
        },
        Temper = Temper.Lively,
        Dress = builder =>
        {
            builder.AddHead();
            builder.TwinTails();
            builder.Vest(.9f, 2.35f);
            builder.AddScarf(Accent, Cloth2, .95f, .8f);
            foreach (var side in Side.Both) builder.AddBand(side, true, 2.52f, .5f, .010f, Cloth2, 0, 2);
        },
    };

    /// <summary>No face: a round helmet with a feather crest and two glowing slits.</summary>
    private static FighterDesign Kesh() => new()
    {
        Name = "Kesh", Attribute = "PUR",
        Headroom = .13f,
        Colors = new FighterColors
        {
            Skin = 0x9A6A4E, Hair = 0xFF86C8, HairTip = 0xFFB8DE, Cloth = 0x6A38B0, Cloth2 = 0xE6DAF7, Accent = 0xFF86C8, Metal = 0x8A82B4,
            Trousers = 0x2D1F4E, Under = 0x221838, Boots = 0x20163A,
        },
        Proportions = new Proportions
        {
            Height = 1.05f, Head = 1.10f, Leg = 1.04f, ShoulderWidth = 1.12f, Chest = 1.08f, UpperArm = 1.12f, Forearm = 1.15f,
        },
        Face = new FaceStyle { VisorGlow = 0xFF9AD2 },
        Temper = Temper.Sly,
        Dress = builder =>
        {
            builder.AddHelmet(Metal, Accent, Cloth2);
            builder.Add(new HairTail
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
                Radius = t => .020f + .052f * MathF.Sin(MathF.Pow(t, .8f) * Pi),
                Flatness = .42f,
                Stiffness = .12f,
                Gravity = .25f,
                Rows = 16,
            });
            builder.Coat(.72f, .3f);
            builder.AddNeckRoll(Cloth2, 1.05f);
            builder.AddShoulderPlates(Side.Left, Metal, Cloth2, Accent);
        },
    };

    /// <summary>A mane of light and gold: the tallest hair of all.</summary>
    private static FighterDesign Maro() => new()
    {
        Name = "Maro", Attribute = "LGT",
        Headroom = .04f,
        Colors = new FighterColors
        {
            Skin = 0x8A5A40, Hair = 0xF7E6B0, HairTip = 0xFFC65C, Cloth = 0xFFFAF0, Cloth2 = 0xFFE39A, Accent = 0xF0A92E, Metal = 0xF3D98C,
            Trousers = 0xB99A6A, Under = 0x8A6A50, Boots = 0x7A5638, Glow = 0xFFF2B8,
        },
        Proportions = new Proportions { Height = 1.04f, Leg = 1.05f, ShoulderWidth = 1.04f, Chest = 1.0f, Waist = .86f },
        Face = new FaceStyle
        {
            Iris = 0xE8A020, EyeHeight = 4.9f, BrowThickness = 1.05f, Mark = 0xFFC65C, Blush = .25f,
            Rest = new FaceMotion(.84f, .2f, 0, .98f, Mouth.Soft),
        },
        Temper = Temper.Elegant,
        Dress = builder =>
        {
            builder.AddHead();
            builder.Mane(1.05f);
            builder.AddHeadBand(Metal, .066f, .143f, .010f, 1.7f, -9);
            builder.Add(new Blob
            {
                Centre = builder.OnHead(0, .056f, .146f), Radii = Vec(.019f, .024f, .012f) * builder.HeadScale, Color = Accent,
                Bone = builder.HeadBone, Columns = 10, Rows = 6,
            });
            builder.Robe(.84f);
            builder.AddShoulderPlates(Side.Right, Metal, Cloth2, Accent);
        },
    };

    /// <summary>One long braid that swings through every turn.</summary>
    private static FighterDesign Sela() => new()
    {
        Name = "Sela", Attribute = "GRN",
        Colors = new FighterColors
        {
            Skin = 0xDDA47E, Hair = 0x7A4A2E, HairTip = 0xA8683A, Cloth = 0x2F9E62, Cloth2 = 0xF1F7E4, Accent = 0xFFB03A, Metal = 0xE6D5A8,
            Trousers = 0x25503F, Under = 0x1D3D34, Boots = 0x4A3326,
        },
        Proportions = new Proportions
        {
            Height = .97f, Leg = 1.06f, ShoulderWidth = .93f, Chest = .92f, Waist = .80f, UpperArm = .92f, Forearm = .94f,
            Bust = .75f, Muscle = .5f,
        },
        Head = new HeadShape { Jaw = .96f, Chin = .95f, Nose = .85f },
        Face = new FaceStyle
        {
            Iris = 0x6E9E2A, EyeHeight = 5.6f, Lashes = .95f, Mark = 0xFFB03A, Blush = .5f,
            Rest = new FaceMotion(.93f, 0, .2f, 1, Mouth.Soft),
        },
        Temper = Temper.Lively,
        Dress = builder =>
        {
            builder.AddHead();
            builder.Braid(.62f);
            builder.Vest(.15f);
            builder.AddNeckRoll(Cloth2, 1, .022f);
            builder.Hang(new Drape
            {
                Row = 2.6f, FromTurn = .20f, ToTurn = .80f, Chains = 8, Length = .40f,
                LengthAt = turn => .75f + .35f * MathF.Abs(MathF.Sin(turn * Maths.Turn * 2.5f)), Color = Cloth, Trim = Accent,
                Lining = Lining, Lean = .42f,
            });
        },
    };

    /// <summary>A pointed hood, a lantern at the belt and a crooked smile.</summary>
    private static FighterDesign Okka() => new()
    {
        Name = "Okka", Attribute = "DRK",
        Colors = new FighterColors
        {
            Skin = 0xC58F70, Hair = 0xE0467E, HairTip = 0xFF7AA8, Cloth = 0x443B68, Cloth2 = 0xB9ADD8, Accent = 0xFF9A4D, Metal = 0xA9A2C6,
            Trousers = 0x2A2444, Under = 0x1F1A36, Boots = 0x1C1832, Glow = 0xFFD98A,
        },
        Proportions = new Proportions { Height = .95f, Head = 1.22f, ShoulderWidth = .94f, Chest = .94f, Waist = .86f, UpperArm = .98f },
        Face = new FaceStyle
        {
            Iris = 0xFF8A3D, EyeHeight = 5.0f, Tilt = .7f, Blush = .35f,
            Rest = new FaceMotion(.76f, .45f, .05f, 1, Mouth.Smirk, .1f),
        },
        Temper = Temper.Sly,
        Dress = builder =>
        {
            builder.AddHead();
            builder.UnderHood();
            builder.AddHood(Cloth, Accent);
            builder.Coat(.66f, .2f);
            builder.AddNeckRoll(Cloth2, 1.12f, .030f);
            AddLantern(builder);
        },
    };

    private static void AddLantern(FighterBuilder builder)
    {
        var pelvis = Rig.Pelvis;
        float height = builder.Height;
        var centre = builder.OnTorso(2.3f, .22f, .075f, out _) - Vec(0, .055f, 0) * height;
        builder.Add(new Blob { Centre = centre, Radii = Vec(.044f, .050f, .044f) * height, Color = Glow, Bone = pelvis, Roundness = .75f });
        builder.Add(new Blob
        {
            Centre = centre + Vec(0, .040f, 0) * height, Radii = Vec(.052f, .030f, .052f) * height, From = 0, Color = Metal,
            Rim = Metal, Bone = pelvis,
        });
        builder.Add(new Blob
        {
            Centre = centre - Vec(0, .046f, 0) * height, Radii = Vec(.046f, .016f, .046f) * height, Color = Metal, Bone = pelvis,
        });
    }

    /// <summary>A brush of pale hair and a long teal scarf over a red coat.</summary>
    private static FighterDesign Dax() => new()
    {
        Name = "Dax", Attribute = "RED",
        Headroom = .07f,
        Colors = new FighterColors
        {
            Skin = 0x9C6546, Hair = 0xEFE3D0, HairTip = 0xFFFFFF, Cloth = 0xB8404A, Cloth2 = 0xFFE9D2, Accent = 0x57D6C2, Metal = 0xD8C8B0,
            Trousers = 0x4A3040, Under = 0x33212E, Boots = 0x2E1F2A,
        },
        Proportions = new Proportions
        {
            Height = 1.02f, Head = 1.12f, ShoulderWidth = 1.14f, Chest = 1.12f, UpperArm = 1.22f, Forearm = 1.28f, Hand = 1.4f, Muscle = 1,
        },
        Head = new HeadShape { Jaw = 1.06f, Chin = 1.15f, Nose = 1.2f },
        Face = new FaceStyle
        {
            Iris = 0x3FB8A6, EyeWidth = 5.8f, EyeHeight = 4.6f, Lashes = .65f, BrowThickness = 1.35f, Mark = 0x57D6C2, Blush = .15f,
            Rest = new FaceMotion(.86f, .85f, -.35f, .96f, Mouth.Firm),
        },
        Dress = builder =>
        {
            builder.AddHead();
            builder.Flame();
            builder.Coat(.56f, .35f);
            builder.AddScarf(Accent, Cloth2, 1.08f, 1.0f);
            builder.AddShoulderPlates(Side.Right, Cloth2, Metal, Accent);
        },
    };

    /// <summary>Ink-blue braid, white robe, everything buttoned up.</summary>
    private static FighterDesign Neri() => new()
    {
        Name = "Neri", Attribute = "BLU",
        Colors = new FighterColors
        {
            Skin = 0xF6DCCB, Hair = 0x3E4C80, HairTip = 0x6F8FE0, Cloth = 0xEAF3FB, Cloth2 = 0x4C8FE0, Accent = 0x3F7BE0, Metal = 0xDCE7F2,
            Trousers = 0x6E8FC0, Under = 0x3C5A92, Boots = 0x35508A,
        },
        Proportions = new Proportions
        {
            Height = .95f, Head = 1.22f, ShoulderWidth = .90f, Chest = .90f, Waist = .80f, UpperArm = .90f, Forearm = .90f,
            Hand = 1.18f, Bust = .5f, Muscle = .4f,
        },
        Head = new HeadShape { Jaw = .95f, Chin = .9f, Nose = .75f },
        Face = new FaceStyle
        {
            Iris = 0x4C8FE0, EyeHeight = 5.6f, Lashes = .9f, BrowThickness = .8f, Blush = .6f, MouthWidth = 2.3f,
            Rest = new FaceMotion(.84f, -.2f, .1f, 1, Mouth.Soft),
        },
        Temper = Temper.Elegant,
        Dress = builder =>
        {
            builder.AddHead();
            builder.Braid(.48f);
            builder.Robe(.62f);
        },
    };

    /// <summary>Teal mane, dark violet armour with edges of lime light.</summary>
    private static FighterDesign Rook() => new()
    {
        Name = "Rook", Attribute = "PUR",
        Colors = new FighterColors
        {
            Skin = 0xE8B894, Hair = 0x2E7F78, HairTip = 0x4FC0A8, Cloth = 0x7A58B8, Cloth2 = 0xF0E6FA, Accent = 0xB6F02E, Metal = 0x9C8CCB,
            Trousers = 0x3E2C62, Under = 0x2E2050, Boots = 0x2C1E4A,
        },
        Proportions = new Proportions
        {
            Height = 1.07f, Head = 1.10f, ShoulderWidth = 1.18f, Chest = 1.18f, Waist = 1.08f, Depth = 1.1f, UpperArm = 1.28f,
            Forearm = 1.34f, Thigh = 1.12f, Calf = 1.16f, Hand = 1.42f, Foot = 1.28f, Muscle = 1,
        },
        Head = new HeadShape { Jaw = 1.05f, Chin = 1.1f, Nose = 1.1f },
        Face = new FaceStyle
        {
            Iris = 0x8A5CE0, EyeWidth = 5.8f, EyeHeight = 4.6f, BrowThickness = 1.25f, Mark = 0xB6F02E, Blush = .25f,
            Rest = new FaceMotion(.84f, .9f, -.35f, .96f, Mouth.Smirk),
        },
        Temper = Temper.Heavy,
        Dress = builder =>
        {
            builder.AddHead();
            builder.Mane(.92f);
            builder.AddHeadBand(Accent, .066f, .142f, .011f, 1.8f, -9);
            builder.Armour(.3f, Trousers);
        },
    };

    /// <summary>The smallest: hood, red scarf and a kite on the back.</summary>
    private static FighterDesign Pim() => new()
    {
        Name = "Pim", Attribute = "YEL",
        Colors = new FighterColors
        {
            Skin = 0xF0C8A6, Hair = 0x8A5A2E, HairTip = 0xC08A48, Cloth = 0xF2B03E, Cloth2 = 0xFFF6E0, Accent = 0xE8483E, Metal = 0xF0E2C0,
            Trousers = 0x6B4A3A, Under = 0x4E3630, Boots = 0x4A302A,
        },
        Proportions = new Proportions
        {
            Height = .82f, Head = 1.46f, Leg = .90f, Torso = .95f, ShoulderWidth = .88f, Chest = .92f, Waist = .95f,
            UpperArm = .98f, Hand = 1.45f, Foot = 1.45f, Muscle = .3f,
        },
        Head = new HeadShape { Length = .93f, Jaw = 1.05f, Nose = .7f },
        Face = new FaceStyle
        {
            Iris = 0x8A5A2A, EyeWidth = 6.3f, EyeHeight = 6.1f, EyeDistance = 5.1f, Lashes = .8f, BrowThickness = .9f, Mark = 0xE8483E,
            Blush = .8f, Rest = new FaceMotion(.98f, -.35f, .35f, 1.05f, Mouth.Grin),
        },
        Temper = Temper.Lively,
        Dress = builder =>
        {
            builder.AddHead();
            builder.UnderHood();
            builder.AddHood(Cloth, Accent);
            builder.Coat(.42f, .8f);
            builder.AddScarf(Accent, Cloth2, 1.12f, .9f);
            AddKite(builder);
        },
    };

    private static void AddKite(FighterBuilder builder)
    {
        var chest = Rig.Chest;
        float height = builder.Height;
        var centre = builder.OnTorso(5.2f, .5f, .10f, out _) + Vec(0, .02f, 0) * height;
        var leaning = Euler(90, 0, 24) * Euler(0, 45, 0);
        builder.Add(new Blob
        {
            Centre = centre, Radii = Vec(.20f, .014f, .20f) * height, Turn = leaning, Color = Accent, Bone = chest, Roundness = .25f,
            Columns = 16,
        });
        builder.Add(new Blob
        {
            Centre = centre - Vec(0, 0, .010f) * height, Radii = Vec(.10f, .014f, .10f) * height, Turn = leaning, Color = Cloth2,
            Bone = chest, Roundness = .25f, Columns = 16,
        });
    }
}
