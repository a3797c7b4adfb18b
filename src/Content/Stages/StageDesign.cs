using Vortan.Content.Stages.Places;
using Vortan.Engine.Drawing;

namespace Vortan.Content.Stages;

/// <summary>A place to fight in: its air, its sky and what stands around the ring.</summary>
public sealed record StageDesign(int Id, string Name, uint Haze, uint Rim, StageSky Sky, Action<StageBuilder> Build)
{
    /// <summary>Places at another hour have numbers of their own, but the name of the place.</summary>
    public const int OldQuayInTheAfternoon = 9,
        GaleGateAtDusk = 10,
        MillMeadowAtDawn = 11,
        SingingQuarryAtNight = 12;

    /// <summary>The number of the place whose other hour this is, or its own.</summary>
    public int Place { get; private init; } = Id;

    /// <summary>What is always heard there.</summary>
    public string AmbientSound { get; init; } = "amb_isle_day";

    /// <summary>The effect of what is in the air during fights.</summary>
    public string Air { get; init; } = "";

    /// <summary>
    /// Whether the ninth wind blows there. Where the story goes on after it has stopped, flags, sails, hair and clothes hang.
    /// </summary>
    public bool IsWindy { get; init; }

    /// <summary>What people of stories take on of a dark place's light; 0 for places that are as bright as noon.</summary>
    public uint Gloom { get; init; }

    /// <summary>Whether cameras fly about in it, and do not stay in a ring.</summary>
    public bool IsFilmed { get; init; }

    /// <summary>What the sun's light, and what is left of it in the shade, make of colours.</summary>
    public uint Sun { get; init; } = 0xFFFFFF;
    public uint Shade { get; init; } = 0xA899DB;

    /// <summary>Brightness above which things glow, and how strongly they do.</summary>
    public Vector2 Glow { get; init; } = new(.86f, .35f);

    /// <summary>
    /// By number. Fighters and cameras need 8 m around the middle: nothing higher than a step stands there, and nothing hangs lower than
    /// cameras climb. So nothing can ever come between them.
    /// </summary>
    private static readonly StageDesign[] places =
    [
        new(1, "OldQuay", 0xDDEFF6, 0xFFF0D0, new StageSky(0x2F78D8, 0x63B4F2, 0xB6E6FA, 0xFFF3E0, 0xBFE0E6), OldQuay.Build)
        {
            Air = "Air_Spray",
        },
        new(
            2,
            "MillMeadow",
            0xE2F0E6,
            0xFFF6C8,
            new StageSky(0x2A66CE, 0x57A8F0, 0xB0E0FA, 0xF2F6E8, 0xC6E2D6) { Clouds = 1.3f },
            MillMeadow.Build
        )
        {
            Air = "Air_Seeds",
        },
        new(
            3,
            "FestivalRing",
            0xBC7CA6,
            0xFFBC70,
            // The sun sets behind a gate of honour.
            StageSky.Dusk with
            {
                SunPlace = (0, 8),
            },
            FestivalRing.Build
        )
        {
            IsWindy = true,
            Sun = StageSky.DuskLight,
            Shade = StageSky.DuskShade,
            Glow = new(.84f, .9f),
            AmbientSound = "amb_festival",
            Air = "Air_Petals",
        },
        new(
            4,
            "SingingQuarry",
            0xF4E2C4,
            0xFFE0A0,
            new StageSky(0x7A7FC8, 0xC9A6C4, 0xF6CFA0, 0xFFEBC0, 0xE0B890)
            {
                CloudLight = 0xFFF4DC,
                CloudShade = 0xF0C8A0,
                CloudDeep = 0xCF9A8A,
                IslandLight = 0xFFDCB0,
            },
            SingingQuarry.Build
        )
        {
            Air = "Air_Gold",
            AmbientSound = "amb_isle_dawn",
        },
        new(
            5,
            "LanternPier",
            0x4A3F86,
            0xFFD08A,
            new StageSky(0x0E0A2C, 0x1E1656, 0x3A2A86, 0x6A4AAE, 0x2A2260)
            {
                CloudLight = 0x7A68C0,
                CloudShade = 0x4C3C92,
                CloudDeep = 0x33286E,
                Clouds = .8f,
                Stars = 420,
                IslandLight = 0x6A5AB8,
            },
            LanternPier.Build
        )
        {
            Air = "Air_Sparks",
            AmbientSound = "amb_isle_night",
            Gloom = 0x5A48B8,
            Glow = new(.78f, .65f),
        },
        new(
            6,
            "FrostStairs",
            0xF2E4F0,
            0xE0F4FF,
            new StageSky(0x8FA6E0, 0xBFC4F0, 0xE8D6F0, 0xFFE8EC, 0xD6D8F0) { CloudShade = 0xE6D2EA, CloudDeep = 0xC4B4DE },
            FrostStairs.Build
        )
        {
            Air = "Air_Frost",
            Glow = new(.92f, .3f),
            AmbientSound = "amb_isle_dawn",
        },
        new(
            7,
            "GaleGate",
            0xF2D8D4,
            0xFFD8B0,
            new StageSky(0x4A4CB0, 0x9A78C8, 0xF29AA0, 0xFFD8A8, 0xC89AC0)
            {
                CloudLight = 0xFFEAD8,
                CloudShade = 0xF0A8A8,
                CloudDeep = 0xB078B4,
                Clouds = 1.5f,
                IslandLight = 0xFFC4C0,
            },
            GaleGate.Build
        )
        {
            Air = "Air_Clouds",
            AmbientSound = "amb_isle_dawn",
            Glow = new(.82f, .42f),
        },
        new(
            8,
            "SunkenMill",
            0x7FB8A0,
            0xD8FFD0,
            new StageSky(0x1F5A5A, 0x2F7E74, 0x63B09A, 0xB4E0BE, 0x3F8A80)
            {
                CloudLight = 0xA6D8C0,
                CloudShade = 0x5FA894,
                CloudDeep = 0x2F7A70,
                Clouds = .7f,
                IslandLight = 0x84C4A8,
            },
            SunkenMill.Build
        )
        {
            Air = "Air_Flour",
            AmbientSound = "amb_cave",
            Glow = new(.74f, .5f),
            Gloom = 0x2F9C86,
        },
    ];

    /// <summary>The places, and some of them at the hours at which the story comes by.</summary>
    public static readonly IReadOnlyList<StageDesign> All =
    [
        .. places,
        At(1, OldQuayInTheAfternoon, "OldQuayAfternoon") with
        {
            Haze = 0xF4DCC0,
            Rim = 0xFFDC9A,
            Sun = 0xFFEBC8,
            Sky = new(0x4A62BE, 0x8EA2DA, 0xF0C6A4, 0xFFE0AE, 0xC8B6B0)
            {
                Sun = 0xFFE6B4,
                CloudLight = 0xFFF0D6,
                CloudShade = 0xEFBFA6,
                CloudDeep = 0xC795A4,
                IslandLight = 0xFFDEBC,
            },
        },
        At(7, GaleGateAtDusk, "GaleGateDusk") with
        {
            Haze = 0xBC7CA6,
            Rim = 0xFFBC70,
            Sun = StageSky.DuskLight,
            Shade = StageSky.DuskShade,
            Sky = StageSky.Dusk with { Clouds = 1.4f },
            AmbientSound = "amb_isle_night",
        },
        At(2, MillMeadowAtDawn, "MillMeadowDawn") with
        {
            Haze = 0xF0DDE6,
            Rim = 0xFFE6CC,
            Sun = 0xFADCD8,
            Sky = new(0x6A86D2, 0xA6B4EA, 0xF2CEDC, 0xFFE8D2, 0xD2CCE2)
            {
                Sun = 0xFFF0CC,
                CloudLight = 0xFFF6F0,
                CloudShade = 0xEBCBDC,
                CloudDeep = 0xBDA6D2,
                Clouds = 1.7f,
            },
            AmbientSound = "amb_isle_dawn",
        },
        At(4, SingingQuarryAtNight, "SingingQuarryNight") with
        {
            Haze = 0x4E4688,
            Rim = 0xBFD0FF,
            Sun = 0xB9BCE6,
            Shade = 0x7468B4,
            Sky = new(0x0E0E30, 0x1E1E5A, 0x3C3A88, 0x7A68AE, 0x2E2862)
            {
                Sun = 0xE6ECFF,
                CloudLight = 0x8A7CCC,
                CloudShade = 0x554A9C,
                CloudDeep = 0x383074,
                Stars = 380,
                IslandLight = 0x7A70C0,
            },
            AmbientSound = "amb_isle_night",
            Gloom = 0x4C4AA8,
        },
    ];

    private static StageDesign At(int place, int id, string name) => places[place - 1] with { Id = id, Name = name };

    public StageModel ToModel()
    {
        var builder = new StageBuilder();
        Build(builder);
        return new StageModel
        {
            Name = Name,
            AmbientSound = AmbientSound,
            AirEffect = Air,
            Glow = Glow,
            Wind = IsWindy ? 1 : 0,
            Ground = builder.ToGround(Name),
            Surroundings = builder.ToSurroundings(Name, isFromRing: !IsFilmed),
            Sky = Sky.Draw($"{Name}_Sky", Id * 8, IsWindy),
            Haze = Color.Hex(Haze),
            Rim = Color.Hex(Rim),
            Sun = Color.Hex(Sun),
            Shade = Color.Hex(Shade),
            Sights = Pictures.Studio.Views.TryGetValue(Name, out var view) ? [view.Around + 180] : [],
        };
    }
}
