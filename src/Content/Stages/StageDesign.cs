using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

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

    /// <summary>
    /// Whether the ninth wind blows there. Where the story goes on after it has stopped, flags, sails, hair and clothes hang.
    /// </summary>
    public bool IsWindy { get; init; }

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
        new(1, "OldQuay", 0xDDEFF6, 0xFFF0D0, new StageSky(0x2F78D8, 0x63B4F2, 0xB6E6FA, 0xFFF3E0, 0xBFE0E6), OldQuay),
        new(
            2,
            "MillMeadow",
            0xE2F0E6,
            0xFFF6C8,
            new StageSky(0x2A66CE, 0x57A8F0, 0xB0E0FA, 0xF2F6E8, 0xC6E2D6) { Clouds = 1.3f },
            MillMeadow
        ),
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
            FestivalRing
        )
        {
            IsWindy = true,
            Sun = StageSky.DuskLight,
            Shade = StageSky.DuskShade,
            Glow = new(.84f, .9f),
            AmbientSound = "amb_festival",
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
            SingingQuarry
        )
        {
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
            LanternPier
        )
        {
            AmbientSound = "amb_isle_night",
            Glow = new(.78f, .65f),
        },
        new(
            6,
            "FrostStairs",
            0xF2E4F0,
            0xE0F4FF,
            new StageSky(0x8FA6E0, 0xBFC4F0, 0xE8D6F0, 0xFFE8EC, 0xD6D8F0) { CloudShade = 0xE6D2EA, CloudDeep = 0xC4B4DE },
            FrostStairs
        )
        {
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
            GaleGate
        )
        {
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
            SunkenMill
        )
        {
            AmbientSound = "amb_cave",
            Glow = new(.74f, .5f),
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

    /// <summary>One colour after the other.</summary>
    private static uint In(int turn, params uint[] colors) => colors[turn % colors.Length];

    /// <summary>Masts around the ring, and something hung between them that fills the air above the fighters.</summary>
    private static void Hoist(StageBuilder stage, int masts, float height, uint wood, uint top, Action<Vector3, Vector3> hang)
    {
        for (var i = 0; i < masts; i++)
        {
            var (turns, next) = ((i + .5f) / masts, (i + 1.5f) / masts);
            stage.Prism(Around(turns, 8.3f, -.6f), .11f, height + .6f, wood, wood, 8, 1.4f);
            stage.Ball(Around(turns, 8.3f, height + .10f), new Vector3(.20f), top, 8);
            hang(Around(turns, 8.3f, height - .12f), Around(next, 8.3f, height - .12f));
        }
    }

    /// <summary>Six-sided stones above teal water; coral and amber trees, boats on their ropes.</summary>
    private static void OldQuay(StageBuilder stage)
    {
        stage.FloatingRing(7.6f, [0xDDBB9C, 0xD0AB8E, 0xE6C8AA], 0xF2DEC2, 0xA89888, 0x7E7088);
        stage.Prism(Vec(0, -3.0f, 0), 60, .4f, 0x4FC4C0, 0x3FA8AC, 24);
        for (var i = 0; i < 8; i++)
        {
            stage.Tree(Around(i / 8f + .06f, 13.6f, -.35f), 2.1f + i % 2 * .5f, i % 2 == 0 ? 0xFF7F6Au : 0xFFB84A);
            stage.Prism(Around(i / 8f + .06f, 13.6f, -3), 1.4f, 2.7f, 0x8FD06A, 0xA89888, 9, 1.2f, .1f);
        }
        stage.Stand(8.0f, 10.7f, -.12f, [0xC89A6C, 0xBE9064, 0xD2A678], 0x8A6450);
        stage.Stand(10.7f, 13.1f, .1f, [0xD2A678, 0xC89A6C, 0xBE9064], 0x9A7254);
        stage.Rail(9.3f, -.12f, 0xF6EAD4, 0xE8584A);
        for (var i = 0; i < 6; i++)
            stage.Stall(
                Around(i / 6f + .055f, 12.0f, .1f),
                In(i, 0xE8584A, 0x2F9CB0, 0xF0A83C),
                In(i, 0xF08A3C, 0xE8584A, 0x7FC84A),
                i * 11 + 2
            );
        for (var i = 0; i < 6; i++)
        {
            var boat = Around((i < 3 ? .25f : .75f) + (i % 3 - 1) * .05f, 16.5f + i % 2 * 3, -2.75f);
            stage.Prism(boat, 1.1f, .7f, 0xB87A50, i % 2 == 0 ? 0xE8584Au : 0x3F7FC8, 6, .6f, turn: i);
            stage.Prism(boat, .07f, 3.6f, 0x8A6450, 0x8A6450, 5);
            stage.Flying(
                i,
                at => at.X > boat.X + 1 ? Vec(-1.1f, 0, -.2f) : default,
                () => stage.Cloth(0xFFF8EA, boat + Vec(0, 3.5f, 0), boat + Vec(0, 1, 0), boat + Vec(1.5f, 1, .3f))
            );
        }
        for (var i = 0; i < 6; i++)
            stage.Prism(Around((i + .5f) / 6, 8.3f, -.12f), .22f, .72f, 0x8A6450, 0x6E4E44, 8);
        // The town stands on its own quay across the water. Two gaps lead out to sea, each with its light.
        for (var i = 0; i < 18; i++)
        {
            if (i % 9 is 4 or 5)
                continue;
            var (turns, row) = (i / 18f, 20 + i * 5 % 3 * .9f);
            stage.Prism(Around(turns, row, -2.8f), 4.1f, 2.2f, 0xE6D4BE, 0xA8988E, 8, 1.05f);
            stage.House(
                Around(turns, row, -.6f),
                3.4f + i * 7 % 3 * .6f,
                3.4f + i * 5 % 4 * 1.1f,
                In(i * 3, 0xF4DEC0, 0xF2BE92, 0xE8A898, 0xF2D58A, 0xA8CCD0),
                In(i, 0xC8503E, 0x35689C, 0xD4763C)
            );
        }
        foreach (var side in (float[])[.25f, .75f])
            stage.Lighthouse(Around(side, 23, -2.6f), 13);
        Hoist(stage, 4, 5.4f, 0xFFF8EA, 0x8A6450, (from, to) => stage.Bunting(from, to, [0xFF6F5C, 0xFFC83D, 0x35BFC8, 0xFFFFFF]));
        for (var i = 0; i < 4; i++)
            stage.Goods(Around(i / 4f + .205f, 8.65f, -.12f), i + 3);
        stage.Crowd(3, 9.9f, -.12f, [0xE8584A, 0x3F7FC8, 0xF0A83C, 0x3FA08A, 0xF2E6D0, 0x8A5AA8], 36);
        stage.Crowd(4, 11.0f, .1f, [0xF0A83C, 0x3FA08A, 0xF2E6D0, 0xE8584A, 0x5A6AB8], 20);
        stage.Litter(3, 46, 7, .075f, 0xFF8F7A, 0xFFC46A);
        stage.Islands(5, 0x86D67A, 0xA898B0, [0xFF7F6A, 0xFFB84A, 0x4FB88A]);
    }

    /// <summary>Mown grass in rings, three mills, apple trees and hay.</summary>
    private static void MillMeadow(StageBuilder stage)
    {
        for (var i = 0; i < 6; i++)
            stage.Prism(Vec(0, -.5f - i * .004f, 0), 1.5f + i * 2.4f, .5f, i % 2 == 0 ? 0xA8DC62u : 0x93CC52, 0x7AB04A, 32);
        stage.Rock(13, 0xA88A78, 0x7E668A);
        for (var i = 0; i < 3; i++)
            stage.Mill(Around(i / 3f + .04f, 11.5f, -.05f), 1.6f, i * .07f);
        for (var i = 0; i < 9; i++)
        {
            if (i % 3 == 0)
                continue;
            var (turns, size) = (i / 9f + .02f, 1.5f + .2f * (i % 2));
            stage.Tree(Around(turns, 10.2f, -.05f), size, 0x4FB45A, fruit: 0xE8483E);
        }
        for (var i = 0; i < 5; i++)
            stage.Prism(Around(i / 5f + .15f, 8.65f, -.05f), .62f, .9f, 0xF6DC7A, 0xE0B84A, 9);
        for (var i = 0; i < 26; i++)
        {
            var post = Around(i / 26f, 9.2f, -.05f);
            stage.Box(post + Vec(0, .45f, 0), Vec(.14f, .95f, .14f), 0xFFF6E4);
            if (i % 13 == 8)
                continue; // the way out
            foreach (var level in (float[])[.36f, .68f])
                stage.Box(
                    (post + Around((i + 1) / 26f, 9.2f, -.05f)) / 2 + Vec(0, level, 0),
                    Vec(2.3f, .10f, .07f),
                    0xF6EAD4,
                    Euler(0, (i + .5f) * 360 / 26, 0)
                );
        }
        // Farms beyond the fence, with what they brought to sell.
        stage.Stand(13, 24, -.35f, [0x86C24E, 0x7AB848, 0x92CC58], 0x7AB04A);
        for (var i = 0; i < 12; i++)
        {
            var turns = (i + .5f) / 12;
            if (i % 4 == 1)
            {
                stage.Stall(
                    Around(turns, 12.0f, -.05f),
                    In(i / 4, 0xE8685A, 0x5A9AD0, 0xF0B84A),
                    In(i / 4, 0xD8342E, 0xF0A83C, 0xE86A8A),
                    i * 7 + 1
                );
                continue;
            }
            stage.House(
                Around(turns, 18.5f + i % 3 * 1.6f, -.35f),
                4.2f,
                2.6f + i % 2 * 1.2f,
                In(i, 0xF2E2C2, 0xD8694E, 0xE8CE9E),
                In(i, 0x9A4A3C, 0x6A5A4A, 0xC87A3C)
            );
            stage.Tree(Around(turns + .035f, 16.5f, -.35f), 3.0f, i % 2 == 0 ? 0x3F9A50u : 0x5FB04A);
        }
        for (var i = 0; i < 5; i++)
            stage.Kite(Around(i / 5f + .08f, 17, 9 + i % 3 * 1.6f), 1.1f, In(i, 0xFF7F6A, 0xFFC83D, 0x5A9AD0), 0xFFF6E4);
        stage.Crowd(5, 9.7f, -.02f, [0xFFF0C8, 0xE8685A, 0x5A9AD0, 0xF0B84A, 0x7A5AA0, 0x3F8A5A], 38);
        stage.Growth(4, 150, 3.4f, 9, .13f, [0x6FB83E, 0x86CC4A, 0x5FA83A], [0xFFFFFF, 0xFFD23E, 0xFF7F8C]);
        stage.Growth(9, 60, 9.4f, 12.6f, .42f, [0x6FB83E, 0x86CC4A, 0xB4DC6A], [0xFF7F8C, 0xB48AF0]);
        stage.Islands(7, 0x8FD66A, 0xA890A0, [0x4FB45A, 0xFF9A66]);
    }

    /// <summary>Lilac tiles with the painted spiral; flagpoles, paper kites, full benches. In the evening whatever can shine does.</summary>
    private static void FestivalRing(StageBuilder stage)
    {
        stage.FloatingRing(7.6f, [0xB0A4FA, 0xC0B6FF, 0xC0B6FF, 0xB8ACFF, 0xC0B6FF], 0xFFF4FF, 0x8B78C8, 0x6F5BB0);
        stage.Spiral(0xB9E02C);
        for (var i = 0; i < 6; i++)
            stage.Flagpole(Around((i + .5f) / 6 + .03f, 8.2f, -.05f), i % 2 == 0 ? 0xFF7F9Cu : 0x6FF0F0, 4.3f);
        Hoist(
            stage,
            6,
            6.8f,
            0xFFFFFF,
            0xE0486E,
            (from, to) =>
            {
                stage.Bunting(from, to, [0xFF7F9C, 0xFFE08A, 0x6FF0F0, 0xFFA878, 0xFFFFFF], .9f, 10);
                stage.LampRope(from - Vec(0, .8f, 0), to - Vec(0, .8f, 0), [0xFFDC94, 0xFFB070, 0xFF9C90], .9f, 6, 1.35f);
            }
        );
        for (var i = 0; i < 10; i++)
            stage.Lamp(Around((i + .5f) / 10, 8.75f, -.05f), 1.7f, i % 2 == 0 ? 0xFFDC94u : 0xFFB880);
        // Paper lanterns that the wind carries.
        for (var i = 0; i < 32; i++)
        {
            var (place, size) = (Around(i * .382f, 17 + i * 7 % 11 * 2.6f, 6 + i * 5 % 13 * 1.15f), .24f + i % 3 * .07f);
            stage.Flying(
                i * 1.7f,
                _ => Vec(0, -place.Y, 0),
                () => stage.Shining(() => stage.Prism(place, size, size * 2.1f, 0xFFE6B0, 0xFFB468, 5, .72f))
            );
        }
        // Two gates of honour, and tents behind the benches.
        foreach (var side in (float[])[-1, 1])
        {
            foreach (var x in (float[])[-2.6f, 2.6f])
                stage.Prism(Vec(x, -.3f, side * 13), .42f, 6.5f, 0xFFFFFF, x * side < 0 ? 0xFF6F8Cu : 0x8A6AE0, 10);
            for (var i = 0; i < 10; i++)
            {
                var (sin, cos) = MathF.SinCos((i + .5f) / 10 * Pi);
                void Stone(uint color) =>
                    stage.Box(
                        Vec(cos * 2.6f, 6.1f + sin * 1.7f, side * 13),
                        Vec(.95f, .70f + i % 2 * .05f, .70f + i % 2 * .05f),
                        color,
                        Euler(0, 0, (i + .5f) * 18 - 90)
                    );
                if (i % 2 == 0)
                    stage.Shining(() => Stone(0xFFC46A));
                else
                    Stone(0xFFE8F4);
            }
            stage.Shining(() => stage.Ball(Vec(0, 8.5f, side * 13), new Vector3(.5f), 0xFFDC94));
        }
        for (var i = 0; i < 10; i++)
        {
            if (i % 5 == 0)
                continue;
            var tent = Around(i / 10f, 15.5f, -.3f);
            var color = In(i, 0xFF6F8C, 0x35C4CC, 0xFFB84A, 0x8A6AE0);
            for (var fold = 0; fold < 10; fold++)
            {
                var (a, b) = (Around(fold / 10f, 1.9f, 2.2f), Around((fold + 1) / 10f, 1.9f, 2.2f));
                var cloth = fold % 2 == 0 ? color : 0xFFF8FFu;
                stage.Face(cloth, tent + a, tent + b, tent + Vec(0, 4.1f, 0));
                // A lamp inside shines through the walls.
                stage.Shining(() =>
                    stage.Face(MixHex(cloth, 0xF09A50, .62f), tent + a with { Y = 0 }, tent + b with { Y = 0 }, tent + b, tent + a)
                );
            }
            stage.Ball(tent + Vec(0, 4.2f, 0), new Vector3(.18f), 0xFFC83D, 6);
        }
        stage.Litter(5, 90, 7.2f, .060f, 0xFF6F8C, 0xFFC83D, 0x35DCD2, 0xFFFFFF);
        for (var i = 0; i < 10; i++)
        {
            stage.Kite(
                Around(i / 10f + .03f, 12 + i % 3 * 3, 5.5f + i % 4 * 1.4f),
                .9f + i % 3 * .3f,
                In(i, 0xFF6F8C, 0xFFC83D, 0x35DCD2, 0x8A6AE0),
                In(i, 0xFFF0FF, 0xE0486E, 0xCBF52F)
            );
        }
        // Full benches, the second row above the first.
        stage.Stand(8.7f, 10.6f, -.05f, [0x8A78C8, 0x8270C0], 0x5A489A);
        stage.Stand(10.6f, 12.4f, .55f, [0x9A88D4, 0x9280CC], 0xE0486E);
        stage.Rail(9.1f, -.05f, 0xFFFFFF, 0xFFC83D);
        uint[] clothes = [0xFF6F8C, 0xF0A82E, 0x2FB0B8, 0x8A5AD0, 0xF6ECFF, 0x5A7AE0];
        stage.Crowd(7, 9.7f, -.05f, clothes, 44, IsOutsideGates);
        stage.Crowd(8, 11.1f, .55f, clothes, 36, IsOutsideGates);
        static bool IsOutsideGates(float turns) => MathF.Abs(turns * 2 - MathF.Round(turns * 2)) > .04f;
        // The festival town behind its tents.
        for (var i = 0; i < 16; i++)
            stage.House(
                Around((i + .5f) / 16, 22.5f + i % 2 * 1.5f, -.3f),
                4.6f + i % 3 * .5f,
                4.2f + i * 5 % 4 * 1.2f,
                In(i, 0xC8B4EC, 0xE8A8C0, 0xA8BCEC, 0xF0CFA8),
                In(i, 0x6A4AAE, 0xC0486E, 0x3F6FB8),
                0xFFE08A
            );
        stage.Stand(12.4f, 27, -.3f, [0x9A88CC, 0x8E7CC2], 0x6F5BB0);
        stage.Islands(5, 0x6FD08A, 0x9A86D6, [0xFF9A66, 0x38B27E, 0x38B27E]);
    }

    /// <summary>Steps cut into golden rock, cranes with anchor ropes, pipes of stone that hum.</summary>
    private static void SingingQuarry(StageBuilder stage)
    {
        stage.FloatingRing(7.6f, [0xE6C490, 0xDDB884, 0xEBCD9E], 0xF6E2BC, 0xB98A66, 0x8A6078);
        for (var i = 0; i < 14; i++)
        {
            var turns = i / 14f;
            var steps = 1 + (i * 5 % 4);
            for (var s = 0; s < steps; s++)
                stage.Box(
                    Around(turns, 10.4f + s * 1.5f, -.6f + s * .8f),
                    Vec(4.6f, .9f + s * .2f, 1.8f),
                    s % 2 == 0 ? 0xE0BC88u : 0xD0A674,
                    Euler(0, turns * 360, 0)
                );
        }
        for (var i = 0; i < 3; i++)
        {
            var foot = Around(i / 3f + .1f, 12.5f, .2f);
            stage.Prism(foot, .28f, 7, 0x8A5A3C, 0x7A4E3A, 6);
            var inwards = -Vector3.Normalize(foot with { Y = 0 });
            stage.Box(foot + Vec(0, 6.8f, 0) + inwards * 1.6f, Vec(.35f, .35f, 5.4f), 0x9A6644, Engine.Turn.Towards(inwards));
            // The block hangs in a sling that can be seen against the sky.
            var block = foot + Vec(0, 3, 0) + inwards * 3.6f;
            stage.Prism(block + Vec(0, .4f, 0), .07f, 3.3f, 0x7A4E3A, 0x7A4E3A, 5);
            stage.Box(block, Vec(1.1f, .8f, 1.1f), 0xE0BC88);
            stage.Box(block, Vec(1.16f, .86f, .16f), 0x7A4E3A);
            stage.Box(block, Vec(.16f, .86f, 1.16f), 0x7A4E3A);
        }
        for (var i = 0; i < 6; i++)
        {
            // A cart of blocks next to each second crane; ferns near the saws.
            var foot = Around(i / 6f + .04f, 8.9f, -.45f);
            var turn = Euler(0, i * 60 + 30, 0);
            stage.Box(foot + Vec(0, .55f, 0), Vec(1.7f, .35f, 1.1f), 0x9A6644, turn);
            foreach (var x in (float[])[-.55f, .55f])
                stage.Ball(foot + Vector3.Transform(Vec(x, .30f, .58f), turn), Vec(.32f, .32f, .12f), 0x6A4A3A, 8);
            for (var block = 0; block < 3; block++)
                stage.Box(
                    foot + Vector3.Transform(Vec((block - 1) * .30f, .98f + (block == 1 ? .50f : 0), 0), turn),
                    Vec(.48f, .50f, .7f),
                    block % 2 == 0 ? 0xF6E2BCu : 0xE6C898,
                    turn
                );
        }
        stage.Stand(8.8f, 10.6f, -.15f, [0xD0A674, 0xC89C6C], 0x9A7458);
        stage.Rail(9.2f, -.15f, 0x8A5A3C, 0xF0E0C0);
        stage.Crowd(11, 9.8f, -.15f, [0xC8553A, 0x5A7A9A, 0xF0C86A, 0x6A8A5A, 0xF2E2C2, 0x8A5A6A], 42);
        // The masons' huts, cut into the upper edge; behind the ring's ends the great organ of stone.
        for (var i = 0; i < 14; i++)
        {
            var turns = (i + .5f) / 14;
            if (i % 7 is 0 or 6)
                continue;
            stage.House(
                Around(turns, 19.5f, 1.6f),
                3.8f,
                2.9f + i % 3 * .8f + i % 2 * .8f,
                In(i, 0xE8C898, 0xD8AE80, 0xC89A78),
                In(i, 0x9A5040, 0x5A6A8A, 0x8A5A3C),
                0xFFE2A0
            );
        }
        stage.Stand(17, 26, 1.6f, [0xC89C6C, 0xBE9264], 0xB08058, deep: 4);
        foreach (var side in (float[])[0, .5f])
            for (var i = -6; i <= 6; i++)
            {
                var (pipe, height) = (Around(side + i * .0135f, 17.5f, 0), 12.5f - MathF.Abs(i) * 1.25f);
                stage.Prism(pipe, .60f, height, 0x5A4260, In(i + 6, 0xE8C090, 0xD09A74, 0xF0D0A0), 9);
                stage.Prism(pipe + Vec(0, height - .5f, 0), .70f, .5f, 0x5A4260, 0xB87A5A, 9);
                // Lamps burn in the mouths, and every second pipe wears the colours of a guild.
                var mouth = pipe * .97f + Vec(0, 2.7f, 0);
                stage.Ball(mouth, Vec(.30f, .42f, .25f), 0x5A3A4A, 8);
                stage.Shining(() => stage.Ball(mouth * .99f, Vec(.17f, .26f, .2f), 0xFFD98A, 8));
                if (i % 2 == 0)
                    continue;
                var (inwards, color) = (-Vector3.Normalize(pipe), In((i + 7) / 2, 0xD84A3A, 0x2F8A9A, 0xF0B03A, 0x6A4A9A));
                var across = Vector3.Cross(inwards, Vector3.UnitY) * .42f;
                var (above, below) = (pipe + inwards * .68f + Vec(0, 5.8f, 0), pipe + inwards * .74f + Vec(0, 3.6f, 0));
                stage.Flying(
                    i,
                    at => at.Y < 4 ? inwards * -.12f : default,
                    () => stage.Cloth(color, above - across, above + across, below + across, below - Vec(0, .5f, 0), below - across)
                );
            }
        Hoist(stage, 4, 6.0f, 0x8A5A3C, 0xF0E0C0, (from, to) => stage.LampRope(from, to, [0xFFD98A, 0xFFB86A]));
        stage.Growth(6, 60, 7.9f, 9.8f, .42f, [0x9AA84A, 0xB4B85A, 0x7A8E3E], [0xFF9A4A], -.45f);
        stage.Litter(8, 60, 7.2f, .055f, 0xF6E6C4, 0xC89A6A);
        stage.Islands(9, 0xC8B45A, 0xB98A66, [0xE08A3A, 0xC8643A]);
    }

    /// <summary>Wet planks above black water, hanging lamps, moored kites.</summary>
    private static void LanternPier(StageBuilder stage)
    {
        for (var i = -9; i <= 9; i++)
        {
            var half = MathF.Sqrt(MathF.Max(0, 9.2f * 9.2f - i * i * .81f));
            stage.Box(
                Vec(0, -.1f, i * .9f),
                Vec(half * 2, .2f, .86f),
                    // Lanterns all around light it, warm as they are: dark and violet clothes would be lost on planks like the night.
                    i % 3
                    == 0
                        ? 0xC09A90u
                    : i % 2 == 0 ? 0xB48E86u
                    : 0xA8827Cu
            );
        }
        for (var i = 0; i < 14; i++)
            stage.Prism(Around(i / 14f, 8.6f, -5), .24f, 5.4f, 0x54407E, 0x463670, 7);
        stage.Prism(Vec(0, -3.4f, 0), 70, .4f, 0x2A2266, 0x2A2266, 24);
        uint[] lights = [0xFFD98A, 0xFF9A6A, 0xFFE9B0, 0xFF86B0];
        for (var i = 0; i < 14; i++)
            stage.Lamp(Around(i / 14f, 8.6f, .4f), 1.8f + i % 2 * .7f, lights[i % 4]);
        // Lights on poles in the water: between them boats find their way.
        for (var i = 0; i < 24; i++)
        {
            var (foot, height) = (Around(i / 24f, 20 + i * 7 % 16, -3.2f), 4.2f + i * 5 % 9 * .7f);
            stage.Prism(foot, .08f, height, 0x54407E, 0x463670, 5);
            stage.Shining(() => stage.Ball(foot + Vec(0, height, 0), Vec(.34f, .42f, .34f), lights[i * 3 % 4], 6));
        }
        for (var i = 0; i < 8; i++)
            stage.Kite(Around(i / 8f + .08f, 15, 6 + i % 3), 1.2f, In(i, 0x8A6AE0, 0x3F9AB0, 0xC05A9A), 0xF0D8A8);
        stage.Crowd(13, 10.6f, -.1f, [0x8A6AD0, 0xC0588A, 0x4A8AB0, 0xE0A860, 0x5A5AA8, 0xD8C8F0], 42);
        stage.Stand(9.3f, 12.2f, -.1f, [0x6E589C, 0x665092], 0x463670);
        Hoist(stage, 7, 5.6f, 0x54407E, 0x7A64A8, (from, to) => stage.LampRope(from, to, lights, 1.0f, 7));
        for (var i = 0; i < 18; i++)
        {
            var (turns, far) = (i / 18f + .02f, 18.5f + i * 5 % 3 * 1.2f);
            foreach (var leg in (float[])[-1, 1])
                stage.Prism(Around(turns + leg * .010f, far, -3), .22f, 3.2f, 0x54407E, 0x463670, 6);
            stage.House(
                Around(turns, far, 0),
                3.2f + i % 2 * .8f,
                3.0f + i * 5 % 4 * 1.2f,
                In(i, 0x6A5AA8, 0x9A5E80, 0x3F7C98),
                In(i, 0x3F2F7A, 0x8A3F7A, 0x2F5A8A),
                0xFFD98A
            );
        }
        // The tower of lanterns.
        foreach (var side in (float[])[.045f, .545f])
        {
            stage.Prism(Around(side, 25, -3.2f), 2.6f, 3.2f, 0x6E589C, 0x463670, 8, 1.2f);
            for (var floor = 0; floor < 6; floor++)
            {
                var (foot, wide) = (Around(side, 25, floor * 2.3f), 2.3f - floor * .27f);
                stage.Shining(() => stage.Prism(foot, wide, 1.7f, 0xFFD98A, In(floor, 0xFFB86A, 0xFF9A7A, 0xFFD98A), 8));
                for (var bar = 0; bar < 8; bar++)
                    stage.Prism(foot + Around(bar / 8f, wide, 0), .10f, 1.75f, 0x4A3A7A, 0x4A3A7A, 5, bevel: .01f);
                stage.Prism(foot + Vec(0, 1.7f, 0), wide * .62f, .6f, 0x8A3F7A, 0x6A3A80, 8, 2.1f);
            }
        }
        for (var i = 0; i < 5; i++)
            stage.Goods(Around((i * 3 + .5f) / 14, 8.65f, 0), i + 1, 0x8A6AA0);
        stage.Islands(11, 0x3F6A86, 0x4A3C86, [0x5A7AA0, 0x6A5AA8]);
    }

    /// <summary>Blue slate in steps and frozen shelves full of letters.</summary>
    private static void FrostStairs(StageBuilder stage)
    {
        stage.FloatingRing(7.6f, [0xA8BEE0, 0x9CB2D8, 0xB4CAE8], 0xF4F8FF, 0x7E90C0, 0x6A74B0);
        for (var s = 0; s < 6; s++)
        for (var i = 0; i < 3; i++)
            stage.Box(
                Around(.5f, 11.5f + s * 1.1f, -.3f + s * .45f) + Vec((i - 1) * 3.4f, 0, 0),
                Vec(3.3f, .6f, 1.2f),
                s % 2 == 0 ? 0xB4CAE8u : 0xE6F0FC
            );
        for (var i = 0; i < 12; i++)
        {
            if (i % 6 is 5 or 0 or 1 || i % 2 == 0)
                continue;
            var (turns, turn) = (i / 12f, Euler(0, i * 30, 0));
            var foot = Around(turns, 12.4f, 0);
            stage.Box(foot + Vec(0, 2, 0), Vec(3.4f, 4.6f, .5f), 0x7E96CC, turn);
            for (var shelf = 0; shelf < 4; shelf++)
            for (var letter = 0; letter < 4; letter++)
            {
                var place = Vec((letter - 1.5f) * .74f, .5f + shelf * 1.02f, -.24f);
                stage.Box(
                    foot + Vector3.Transform(place, turn),
                    Vec(.50f, .62f + .1f * ((i + letter + shelf) % 3), .34f),
                    (i + letter * 3 + shelf) % 5 == 0 ? 0xFFB8C8u : 0xFBFDFF,
                    turn
                );
            }
            stage.Box(foot + Vec(0, 4.4f, 0), Vec(3.8f, .34f, .9f), 0xFFFFFF, turn);
        }
        for (var i = 0; i < 16; i++)
        {
            // Spires of ice between the shelves and beyond them.
            var foot = Around(i / 16f + .03f, i % 2 == 0 ? 12.8f : 16, -1);
            stage.Prism(
                foot,
                .04f,
                5 + i * 7 % 5 * 1.4f,
                0xFFFFFF,
                i % 3 == 0 ? 0xC4E4F6u : 0xDCE8FA,
                5,
                24 + i % 3 * 6,
                turn: i,
                bevel: .01f
            );
        }
        Hoist(stage, 4, 6.0f, 0x7E96CC, 0xF4F8FF, (from, to) => stage.LampRope(from, to, [0xFFE9F0, 0xFFC8D8, 0xD8F0FF]));
        stage.Stand(8.6f, 10.3f, -.2f, [0xD8E4F6, 0xCCDAF0], 0x8A9CD0);
        stage.Stand(10.3f, 26, -.05f, [0xF4F8FF, 0xEAF0FC], 0xB4C4E8);
        stage.Crowd(17, 9.4f, -.2f, [0x5A6AB0, 0xC8587A, 0x4A9AA8, 0x8A6AC0, 0xF0D8C0, 0x3F5A8A], 40);
        // The clock of the archive, with its hands frozen, and the roofs around it.
        foreach (var side in (float[])[0, .5f])
        {
            var foot = Around(side, 21, 0);
            var inwards = -Vector3.Normalize(foot);
            stage.Box(foot + Vec(0, 7, 0), Vec(5.2f, 15, 4), 0x6F86C4);
            // The reading rooms are open at night.
            stage.Opening(foot + inwards * 2.26f + Vec(0, .8f, 0), 1.3f, 1.6f, 0xE6F0FC, 0xFFC88A);
            foreach (var x in (float[])[-1.7f, 0, 1.7f])
                stage.Opening(foot + inwards * 2.03f + Vec(x, 2.9f, 0), .8f, 1.7f, 0xE6F0FC, x == 0 ? 0xFFE2A8u : 0xFFD08Au);
            foreach (var level in (float[])[1.2f, 4.6f, 12.4f])
                stage.Box(foot + Vec(0, level, 0), Vec(5.7f, .5f, 4.5f), 0xE6F0FC);
            stage.Prism(foot + Vec(0, 14.5f, 0), .1f, 5, 0xFFFFFF, 0x4F66AC, 4, 38, turn: Pi / 4, bevel: .01f);
            Vector3 At(float angle, float radius, float before) =>
                foot + Vec(MathF.Sin(angle) * radius, 8.6f + MathF.Cos(angle) * radius, 0) + inwards * (2.02f + before);
            void Dial(float radius, float before, uint color) =>
                stage.Cloth(color, [.. Enumerable.Range(0, 20).Select(i => At(i * Turn / 20, radius, before))]);
            Dial(2.1f, .02f, 0x3F5296);
            stage.Shining(() => Dial(1.8f, .05f, 0xFFF0D8));
            for (var hour = 0; hour < 12; hour++)
                stage.Cloth(
                    0x3F5296,
                    At(hour * Turn / 12 - .04f, 1.65f, .08f),
                    At(hour * Turn / 12 + .04f, 1.65f, .08f),
                    At(hour * Turn / 12, 1.35f, .08f)
                );
            foreach (var (angle, length) in ((float, float)[])[(.9f, 1.0f), (5.5f, 1.45f)])
                stage.Cloth(0xC8587A, At(angle + Pi / 2, .10f, .1f), At(angle - Pi / 2, .10f, .1f), At(angle, length, .1f));
        }
        for (var i = 0; i < 14; i++)
            if (i % 7 != 0)
                stage.House(
                    Around(i / 14f, 19.5f, -.05f),
                    4.2f,
                    3.4f + i * 5 % 4 * 1.1f,
                    In(i, 0x9AAEDC, 0xB8A8D8, 0x8AB4D0),
                    In(i, 0xF4F8FF, 0xE6EEFC),
                    0xFFE2A8
                );
        for (var i = 0; i < 10; i++)
            stage.Ball(Around(i / 10f + .05f, 7.9f, -.15f), Vec(1.3f, .34f + .12f * (i % 3), .9f), 0xFBFDFF, 9);
        stage.Litter(7, 34, 7, .15f, 0xFFFFFF, 0xFFE2EA);
        stage.Islands(13, 0xF4F8FF, 0x8A9CD0, [0xCFE4F8, 0xA8D4E8]);
    }

    /// <summary>Rope mats, a giant open door frame and bridges into the clouds.</summary>
    private static void GaleGate(StageBuilder stage)
    {
        for (var i = 0; i < 5; i++)
            stage.Prism(Vec(0, -.5f - i * .004f, 0), 1.7f + i * 1.55f, .5f, i % 2 == 0 ? 0xE8C89Au : 0xD8A878, 0xB07A68, 28);
        stage.Rock(8, 0x9A6A88, 0x704C86);
        // Each mat ends in a rope of two colours, laid flat: its strands lean.
        for (var ring = 0; ring < 4; ring++)
        {
            var (radius, strands) = (1.7f + ring * 1.55f, 44 + ring * 40);
            Vector3 At(float strand, float side) => Around(strand / strands, radius + side * .062f, .008f);
            for (var i = 0; i < strands; i++)
                stage.Face(i % 2 == 0 ? 0xFFF0D0u : 0xD08A60, At(i, -1), At(i + 1, 1), At(i + 2, 1), At(i + 1, -1));
        }
        foreach (var x in (float[])[-4.6f, 4.6f])
        {
            stage.Box(Vec(x, 5, -10.5f), Vec(1.7f, 12, 1.7f), 0x7E5AA0);
            for (var band = 0; band < 4; band++)
                stage.Box(Vec(x, 1 + band * 2.8f, -10.5f), Vec(1.9f, .34f, 1.9f), 0xFFC83D);
            stage.Box(Vec(x * 1.42f, 4.4f, -9), Vec(.4f, 9, 4.0f), 0xB86A7A, Euler(0, x > 0 ? 30 : -30, 0));
        }
        stage.Box(Vec(0, 11.4f, -10.5f), Vec(12.4f, 1.8f, 2.1f), 0x8E68B0);
        stage.Ball(Vec(0, 12.9f, -10.5f), new Vector3(.8f), 0xFFC83D);
        foreach (var turns in (float[])[.14f, .5f, .86f])
        {
            var turn = Euler(0, turns * 360, 0);
            Vector3 On(float plank, float side) =>
                Around(turns, 8.8f + plank * .9f, -.3f - 1.6f * MathF.Sin(plank / 15f * Pi)) + Vector3.Transform(Vec(side, 0, 0), turn);
            for (var plank = 0; plank < 16; plank++)
            {
                stage.Box(On(plank, 0), Vec(2.2f, .14f, .7f), plank % 2 == 0 ? 0xC08A60u : 0xB07C56, turn);
                // On the ropes that carry them.
                foreach (var side in (float[])[-.95f, .95f])
                    stage.Cloth(
                        0xFFF0D0,
                        On(plank, side - .05f),
                        On(plank, side + .05f),
                        On(plank + 1, side + .05f),
                        On(plank + 1, side - .05f)
                    );
            }
        }
        for (var i = 0; i < 8; i++)
            if (i != 4)
                stage.Flagpole(Around(i / 8f, 8.2f, -.2f), i % 2 == 0 ? 0x8A6AE0u : 0xFF7A6A, 4.4f);
        // The way the wind came from: rings of stone, each smaller than the last.
        for (var ring = 0; ring < 3; ring++)
        for (var i = 0; i < 14; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 14f * Turn);
            var radius = 6.4f - ring * 1.1f;
            stage.Box(
                Vec(sin * radius, 4.5f + cos * radius, 14 + ring * 7),
                Vec(radius * .49f, .8f, .8f + i % 2 * .04f),
                i % 2 == 0 ? 0xB88AB4u : 0xA87AA8,
                Euler(0, 0, -i * 360 / 14f)
            );
        }
        stage.Box(Vec(0, -.2f, 28), Vec(4, .9f, 1.6f), 0x9A6A98);
        stage.Stand(7.8f, 12.0f, -.2f, [0xC89470, 0xBC8866], 0x8A5A6A);
        for (var i = 0; i < 4; i++)
            stage.Goods(Around(i / 4f + .19f, 8.65f, -.2f), i + 2, 0xB87A5A);
        stage.Crowd(
            19,
            9.5f,
            -.2f,
            [0xFFE0B0, 0xE0606A, 0x6A5AB0, 0xF0A05A, 0x9A5A9A, 0x4A7AA8],
            42,
            turns => MathF.Abs(turns - .5f) > .045f
        );
        stage.Crowd(20, 11.2f, -.2f, [0x6A5AB0, 0xF0A05A, 0xE0606A, 0xFFE0B0], 22, turns => MathF.Abs(turns - .5f) > .08f);
        for (var i = 0; i < 14; i++)
        {
            if (i is 0 or 6 or 7 or 8)
                continue;
            stage.House(
                Around(i / 14f, 18.5f + i % 2 * 2, -.6f),
                4.0f,
                3.8f + i * 5 % 4 * 1.3f,
                In(i, 0xC88A9A, 0xE0A888, 0xA880B4),
                In(i, 0x6A4A90, 0xA84A5A, 0x8A4A80),
                0xFFE0A0
            );
            stage.Kite(Around(i / 14f + .03f, 16, 9 + i % 3 * 1.4f), 1.1f, In(i, 0xFF7A6A, 0xFFC83D, 0x8A6AE0), 0xFFF0D0);
        }
        // The bridges are visible through the open door.
        foreach (var side in (float[])[0, .5f])
        {
            var island = Around(side, 42, -1);
            stage.Prism(island - Vec(0, 7, 0), 9, 7, 0xD8A070, 0x9A6A98, 12, .3f, .2f);
            for (var i = 0; i < 7; i++)
                stage.House(
                    island + Vec((i - 3) * 2.5f, 0, i % 2 * 3 - 1),
                    2.8f,
                    4 + (3 - Math.Abs(i - 3)) * 1.7f,
                    In(i, 0xE8B090, 0xD890A0, 0xC8A0C8),
                    In(i, 0x8A4A80, 0xC05A5A, 0x5A4A9A),
                    0xFFE0A0
                );
        }
        stage.Stand(16, 30, -.6f, [0xB07C76, 0xA8746E], 0x7A5080);
        Hoist(stage, 4, 6.2f, 0xC08A60, 0xFFC83D, (from, to) => stage.Bunting(from, to, [0xFFF0D0, 0xFF7A6A, 0xFFC83D], .5f, 12));
        stage.Islands(15, 0xC8A86A, 0x9A6A98, [0xFF9A7A, 0xE06A7A]);
    }

    /// <summary>The mill with its houses and lights.</summary>
    private static void SunkenMill(StageBuilder stage)
    {
        const uint Lit = 0xFFE9A8;
        MillBelowTheClouds(stage, Lit);
        for (var i = 0; i < 5; i++)
            stage.Lamp(Around(i / 5f + .1f, 8.3f, 0), 1.3f, Lit);
        stage.Crowd(23, 10.9f, -.2f, [0xE6D8A0, 0x4A8A7A, 0xC8785A, 0x5A6A9A, 0x8AB07A, 0xD8E6D0], 36);
        Hoist(stage, 4, 5.8f, 0x5A7A66, 0xC8A45A, (from, to) => stage.LampRope(from, to, [Lit, 0xC8FFD8]));
    }

    /// <summary>Tilted boards, drifts of flour and the huge sails that stand still.</summary>
    internal static void MillBelowTheClouds(StageBuilder stage, uint window)
    {
        for (var i = -9; i <= 9; i++)
        {
            var half = MathF.Sqrt(MathF.Max(0, 9 * 9 - i * i * .81f));
            stage.Box(
                Vec(i * .9f, -.1f, 0),
                Vec(.86f, .2f, half * 2),
                i % 3 == 0 ? 0x7A9A84u
                    : i % 2 == 0 ? 0x6E8E7Au
                    : 0x668672u
            );
        }
        stage.Rock(8.6f, 0x4F7A70, 0x2F5A5A);
        for (var i = 0; i < 9; i++)
            stage.Ball(Around(i / 9f + .05f, 9.7f, -.1f), Vec(1.5f, .5f + .2f * (i % 3), 1.2f), 0xF2F6E8, 8);
        for (var i = 0; i < 10; i++)
            stage.Box(
                Around(i / 10f, 10, 1.6f),
                Vec(.6f, 6 + i % 3 * 2, .6f),
                0x5A7A66,
                Euler(8 * (i % 3 - 1), i * 36, 7 * (i % 2 * 2 - 1))
            );
        var hub = Vec(0, 6.5f, -15);
        // The tower that they belong to.
        var tower = Vec(0, -1.2f, -19.4f);
        stage.Prism(tower, 3.3f, 9.4f, 0x84A08A, 0x7A9A8A, 10, 1.3f);
        stage.Prism(tower + Vec(0, 9.2f, 0), .3f, 3.4f, 0x3A5A54, 0x3A5A54, 10, 13);
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f])
            stage.Box(Vec(x, 3, -15.75f), Vec(.8f, 1.1f, .3f), window);
        stage.Ball(hub, new Vector3(1.3f), 0xC8A45A);
        for (var i = 0; i < 4; i++)
        {
            var turn = Euler(0, 0, i * 90 + 22);
            stage.Box(hub + Vector3.Transform(Vec(0, 6, 0), turn), Vec(.5f, 12, .4f), 0x6A5A4A, turn);
            for (var slat = 0; slat < 7; slat++)
                stage.Box(
                    hub + Vector3.Transform(Vec(1.6f, 2.4f + slat * 1.4f, -.1f), turn),
                    Vec(2.7f, 1.15f, .12f),
                    slat == 4 && i == 1 ? 0x8AAE9Au : 0xD6E6D0,
                    turn
                );
        }
        // The great gears on the other side, forgotten sacks, and plants of damp places. They hang on what is left of the mill's wall.
        for (var i = -8; i <= 6; i++)
        {
            var height = 9.4f - Math.Abs(i + 1) * .35f + i * i % 5 * .45f;
            stage.Box(Vec(i * 1.2f, height / 2 - 1.2f, 14.2f), Vec(1.14f, height, .4f), i % 2 == 0 ? 0x9CC4AEu : 0x92B8A4u);
        }
        foreach (var (x, y, radius) in ((float, float, float)[])[(-4.5f, 4.6f, 4.2f), (3.4f, 6.8f, 2.9f)])
        {
            var teeth = (int)(radius * 5);
            for (var i = 0; i < teeth; i++)
            {
                var (sin, cos) = MathF.SinCos(i * Turn / teeth);
                stage.Box(
                    Vec(x + sin * radius, y + cos * radius, 13),
                    Vec(.62f, 1.1f, .9f),
                    i % 2 == 0 ? 0x8A7A5Au : 0x9A8A66,
                    Euler(0, 0, -i * 360f / teeth)
                );
                // The rim that holds them.
                stage.Box(
                    Vec(x + sin * (radius - .4f), y + cos * (radius - .4f), 13),
                    Vec(1.36f, .42f, .5f + i % 2 * .04f),
                    0x7A6A50,
                    Euler(0, 0, -i * 360f / teeth)
                );
            }
            for (var spoke = 0; spoke < 3; spoke++)
                stage.Box(Vec(x, y, 13), Vec(.42f, radius * 2, .4f), 0x7A6A50, Euler(0, 0, spoke * 60));
            stage.Ball(Vec(x, y, 12.7f), new Vector3(.7f), 0xC8A45A);
            // Its axle, in the wall.
            stage.Box(Vec(x, y, 13.6f), Vec(.6f, .6f, 1.2f), 0x5A4A3A);
        }
        for (var i = 0; i < 12; i++)
            stage.Ball(Around(i / 12f + .02f, 8.4f + i % 2 * .4f, .26f), Vec(.36f, .44f, .32f), i % 3 == 0 ? 0xD8C8A0u : 0xE6DAB8, 8);
        stage.Growth(3, 70, 8.1f, 9, .36f, [0x4F9A6A, 0x6AB47E, 0x3F8464], [0xD8FFD0, 0x8AF0C8]);
        stage.Stand(9.2f, 11.6f, -.2f, [0x5A7A6A, 0x527262], 0x35584E);
        // What is left of the millers' village leans a little.
        for (var i = 0; i < 14; i++)
            if (i % 7 is not (0 or 6))
                stage.House(
                    Around(i / 14f, 18 + i % 3 * 1.5f, -1.2f),
                    4.2f,
                    3.2f + i * 5 % 4 * 1.1f,
                    In(i, 0x6A9484, 0x84A08A, 0x5A8488),
                    In(i, 0x3A5A54, 0x7A5A48, 0x2F5A66),
                    window
                );
        stage.Stand(13.8f, 25, -1.2f, [0x4F8468, 0x467A60], 0x2F5A5A);
        stage.Litter(6, 70, 7.4f, .09f, 0xF2F6E8, 0xDCE8D0);
    }
}
