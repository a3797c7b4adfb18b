using System.Numerics;
using Vortan.Content.Pack;
using Vortan.Rules.Draws.Production;

namespace Vortan.Content.World;

/// <summary>
/// What happens between a draw and its cards: a letter is posted at night, and the sky answers. Each phase is a line or two;
/// the weights decide which of them a player sees, and with them what he may read from the sky.
/// </summary>
internal static class Productions
{
    private const int LanternPier = 5, Columns = 8;
    /// <summary>Cues of the system's sheet, and texts of draws.</summary>
    private const int Fold = 143, Pull = 144, Away = 145, Turn = 146, Lights = 147, Home = 148;

    private static readonly Vector3 nearPier = new(0, 1.1f, 4.9f), farPier = new(0, 1.7f, 6.3f);

    private static readonly ProductionPhase[] phases =
    [
        new() { name = "Phase00", seconds = 1.6f, prompt = HudType.Hold, eye = new(.75f, 1.42f, 2.5f), look = new(.05f, 1.22f, 0), lens = 33, motion = "TalkHappy", wind = .1f, sound = Fold, words = 8000 },

        // The kite takes the letter. Who sends it straight there knows already whom it is for.
        new() { name = "Phase01_00", prompt = HudType.Swipe, eye = new(-1.5f, .85f, 4.1f), look = new(.75f, 2.15f, 0), lens = 42, kite = 2.6f, wind = .2f, sound = Pull, words = 8001 },
        new() { name = "Phase01_01", prompt = HudType.Swipe, eye = new(-1.5f, .85f, 4.1f), look = new(.75f, 2.15f, 0), lens = 42, kite = 2.6f, wind = .35f, sound = Pull, words = 8002 },
        new() { name = "Phase01_02", prompt = HudType.Swipe, eye = new(-1.5f, .85f, 4.1f), look = new(.75f, 2.15f, 0), lens = 42, kite = 2.6f, wind = .6f, stars = .4f, sky = 0xC9A8FF, sound = Pull, words = 8003 },

        // The wind
        new() { name = "Phase02_00", seconds = 1.7f, eye = nearPier, look = new(1.2f, 8, -5), lens = 48, kite = 11, wind = .1f, sound = Away, words = 8010 },
        new() { name = "Phase02_01", seconds = 1.7f, eye = nearPier, look = new(1.2f, 8, -5), lens = 48, kite = 12, wind = .35f, sound = Away, words = 8011 },
        new() { name = "Phase02_02", seconds = 1.7f, eye = nearPier, look = new(1.2f, 8, -5), lens = 50, kite = 13, wind = .7f, sound = Away, words = 8012 },
        new() { name = "Phase02_03", seconds = 1.9f, eye = nearPier, look = new(1.2f, 8, -5), lens = 52, kite = 14, wind = 1, sound = Away, words = 8013 },
        new() { name = "Phase02_04", seconds = 2.4f, eye = nearPier, look = new(1.2f, 8, -5), lens = 54, kite = 15, wind = 1, stars = .8f, sky = 0xB9A4FF, isAurora = true, shine = .4f, sound = Away, words = 8014 },

        // The sky
        new() { name = "Phase03_00", seconds = 1.3f, eye = nearPier, look = new(-2, 11, -12), lens = 56, kite = 18, wind = .2f, stars = .15f, sound = Turn, words = 8020 },
        new() { name = "Phase03_05", seconds = 1.8f, eye = nearPier, look = new(-2, 11, -12), lens = 58, kite = 18, wind = .5f, stars = 1, sky = 0xA9B4FF, sound = Turn, words = 8021 },
        new() { name = "Phase03_06", seconds = 1.2f, eye = farPier, look = new(0, 7, -14), lens = 54, kite = 20, wind = .6f, stars = 1, isAurora = true, shine = .7f, sound = Lights, words = 8022 },

        // The light
        new() { name = "Phase04", seconds = 1.2f, eye = farPier, look = new(0, 4.4f, -12), lens = 46, kite = 21, wind = .2f, shine = .2f, sound = Lights, words = 8030 },
        new() { name = "Phase07_00", seconds = 1, eye = farPier, look = new(0, 4.2f, -12), lens = 45, kite = 21, shine = .4f, words = 8031 },
        new() { name = "Phase07_01", seconds = 1, eye = farPier, look = new(0, 4.2f, -12), lens = 45, kite = 21, shine = .65f, wind = .2f, words = 8032 },
        new() { name = "Phase07_02", seconds = 1.1f, eye = farPier, look = new(0, 4.2f, -12), lens = 44, kite = 21, shine = 1, wind = .5f, words = 8033 },
        new() { name = "Phase07_04", seconds = 1.7f, eye = farPier, look = new(0, 4.2f, -12), lens = 42, kite = 21, sky = 0x54468C, isAurora = true, words = 8034 },

        // The answer
        new() { name = "Phase08", seconds = 2.6f, eye = new(0, 1.5f, 6.6f), look = new(0, 3.5f, -9), lens = 46, kite = 22, wind = .6f, shine = 1, comeHome = true, motion = "HomeCheer", sound = Home },
        new() { name = "Phase99_00", seconds = .4f, eye = new(0, 1.5f, 5.8f), look = new(0, 2.6f, -9), lens = 40, kite = 22, wind = .6f, shine = 1.6f, comeHome = true },
    ];

    public static GachaProductionData Letter => new()
    {
        stage = LanternPier, courier = Cast.Avatar, phases = phases,
        gimicParamGenerator = new()
        {
            // Now and then there is more in the sky than it says.
            gradeUpRateInfo = Rates("GradeUp", [1, 0, 0], [25, 75, 0], [8, 22, 70]),
            gimicRateInfo =
            [
                Rates("Stage", [1], [1], [1]),
                Rates("Form", [1], [1], [1]),
                Rates("Torvik", [70, 30, 0], [85, 15, 0], [88, 0, 12]),
                Rates("FirstBattle", [55, 38, 7, 0, 0, 0, 0], [15, 45, 35, 5, 0, 0, 0], [0, 15, 40, 35, 0, 0, 10], (ProductionSwitchType.NewFlarion, [0, 0, 30, 50, 0, 0, 20])),
                Rates("Skyflare", [1, 0], [1, 0], [75, 25], (ProductionSwitchType.MultiFlarion, [50, 50])),
                Rates("Text", [0, 1], [0, 1], [0, 1]),
                Rates("SecondBattle", [65, 35, 0, 0], [10, 55, 35, 0], [0, 10, 60, 30]),
            ],
        },
    };

    public static IEnumerable<BundleRecipe> Bundles => [BundleRecipe.Quick("gacha/production/1", bundle => bundle.Data("GachaProductionData", Letter))];

    private static GimicRateInfo Rates(string name, int[] silver, int[] gold, int[] aurora, params (ProductionSwitchType Type, int[] Row)[] special)
    {
        var rows = Enumerable.Range(0, Columns).Select(_ => Enumerable.Repeat(-1, silver.Length).ToArray()).ToArray();
        (rows[0], rows[1], rows[2]) = (silver, gold, aurora);
        foreach (var (type, row) in special) rows[(int)type + 2] = row;
        return new() { name = name, rates = [.. rows.Select(static row => new GimicRate { rate = row })] };
    }
}
