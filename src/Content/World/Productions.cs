/*
 * Describes the scene around a draw as data: a list of phases with camera, kite, wind, light,
 * sound and text, and tables of weights for each result. Four helpers, Pulled, LetGo, Sky and
 * Light, fill in what phases of one kind share, and the list then replaces single fields with
 * "with". Letter joins that list with stages, a guest and the tables that Rates lays out in a
 * fixed row order. Bundles hands Letter over for packing. No chance is rolled here; the code only
 * writes the weights down.
 */
using Vortan.Content.Pack;
using Vortan.Look;
using Vortan.Rules.Draws.Production;

namespace Vortan.Content.World;

/// <summary>
/// What happens between a draw and its cards: a letter is posted at night, and the sky answers. Each phase is a line or two; the
/// weights decide which ones appear, and what they reveal.
/// </summary>
public static class Productions
{
    /// <summary>
    /// The first three are ids of the places that Letter lists. Columns is the number of rows that
    /// Rates builds for each value: three for silver, gold and aurora, and five for switch types.
    /// </summary>
    private const int LanternPier = 5,
        GateAtDusk = 10,
        QuarryAtNight = 12,
        Columns = 8;

    /// <summary>Cues of the system's sheet, and texts of draws.</summary>
    private const int Fold = 143,
        Pull = 144,
        Away = 145,
        Turn = 146,
        Lights = 147,
        Home = 148;

    /// <summary>Sections of the music: how much of it plays.</summary>
    private const int Thin = 1,
        Driving = 2,
        Whole = 4;

    /// <summary>
    /// Must stand above the phases: static fields are set in the order of the text, and Sky and
    /// Light read these two while the list is being built. Further down, they would still have
    /// their default values at that time.
    /// </summary>
    private static readonly Vector3 overHeads = new(0, 2.4f, 4.9f),
        farPier = new(0, 1.7f, 6.3f);

    /// <summary>
    /// A "with" works on the finished result of a helper, so it changes only the fields it names.
    /// What LetGo derives from its wind parameter, lens and kite, would not follow a wind set that
    /// way. The numbers in the names and those of the words don't run in parallel (Phase03_05 has
    /// 8021, Phase03_02 has 8023), so neither can be worked out from the other.
    /// </summary>
    private static readonly ProductionPhase[] phases =
    [
        new()
        {
            // Written without a helper: it has the nearest eye and the smallest lens of the list,
            // and is the only phase with the Hold prompt. Kite, wind and block are not set and
            // keep their defaults.
            name = "Phase00",
            seconds = 1.6f,
            prompt = HudType.Hold,
            eye = new(.5f, 1.34f, 3),
            look = new(0, 1.12f, 0),
            lens = 36,
            sound = Fold,
            words = 8000,
        },
        // The kite takes the letter. A direct flight hints at a good draw.
        Pulled("Phase01_00", wind: .2f, words: 8001),
        Pulled("Phase01_01", wind: .35f, words: 8002),
        Pulled("Phase01_02", wind: .6f, words: 8003) with
        {
            stars = .4f,
            sky = 0xC9A8FF,
        },
        LetGo("Phase02_00", 1.7f, wind: .1f, words: 8010),
        LetGo("Phase02_01", 1.7f, wind: .35f, words: 8011),
        LetGo("Phase02_02", 1.7f, wind: .7f, words: 8012),
        LetGo("Phase02_03", 1.9f, wind: 1, words: 8013),
        LetGo("Phase02_04", 2.4f, wind: 1, words: 8014) with
        {
            stars = .8f,
            sky = 0xB9A4FF,
            isAurora = true,
            shine = .4f,
        },
        Sky("Phase03_00", 1.8f, stars: .15f, words: 8020),
        Sky("Phase03_05", 1.8f, stars: 1, words: 8021) with
        {
            sky = 0xA9B4FF,
            wind = .5f,
        },
        Sky("Phase03_02", 1.8f, stars: .3f, words: 8023) with
        {
            kite = 30,
        },
        Light("Phase03_06", 2.2f, shine: .7f, words: 8022) with
        {
            look = new(0, 7, -14),
            lens = 54,
            stars = 1,
            isAurora = true,
            sound = Lights,
        },
        Light("Phase04", 2.2f, shine: .2f, words: 8030) with
        {
            sound = Lights,
        },
        Light("Phase05_01", 1.6f, shine: .1f, words: 8024),
        Light("Phase07_00", 1.5f, shine: .4f, words: 8031),
        Light("Phase07_01", 2, shine: .65f, words: 8032) with
        {
            wind = .2f,
        },
        Light("Phase07_02", 1.7f, shine: 1, words: 8033) with
        {
            wind = .5f,
        },
        Light("Phase07_03", 1.8f, shine: .6f, words: 8037) with
        {
            wind = .4f,
        },
        Light("Phase07_04", 2, shine: 0, words: 8034) with
        {
            lens = 42,
            sky = 0x54468C,
            isAurora = true,
        },
        Light("Phase07_05", 1.6f, shine: .8f, words: 8038) with
        {
            wind = .8f,
        },
        Light("Phase07_06", 1.7f, shine: 1, words: 8035),
        Light("Phase07_07", 2, shine: 1, words: 8036),
        // The answer
        Light("Phase08", 2.6f, shine: 1, words: 0) with
        {
            eye = new(0, 1.5f, 6.6f),
            look = new(0, 3.5f, -9),
            wind = .6f,
            comeHome = true,
            motion = "HomeCheer",
            sound = Home,
            block = Whole,
        },
        Light("Phase99_00", .4f, shine: 1.6f, words: 0) with
        {
            eye = new(0, 1.5f, 5.8f),
            look = new(0, 2.6f, -9),
            lens = 40,
            wind = .6f,
            comeHome = true,
            block = Whole,
        },
    ];

    /// <summary>
    /// Sets no seconds, unlike the other helpers, so the default of ProductionPhase remains. The
    /// signValue has the name of the GradeUp rates in Letter, whose rows have three weights, as
    /// many as there are signs here; change the name or the number in both places together.
    /// </summary>
    private static ProductionPhase Pulled(string name, float wind, int words) =>
        new()
        {
            name = name,
            prompt = HudType.Swipe,
            // The kite is between the courier and the edge, clear of the buttons.
            eye = new(-1.6f, .7f, 5),
            look = new(.45f, 2.05f, 0),
            lens = 54,
            kite = 2.4f,
            wind = wind,
            sound = Pull,
            words = words,
            // Only the release looks different: while one pulls, the arrow shows the way.
            signs =
            [
                new() { icon = "up" },
                new()
                {
                    icon = "up",
                    color = Tint.Gold,
                    scale = 1.1f,
                },
                new()
                {
                    icon = "star",
                    color = Tint.GoldHigh,
                    scale = 1.2f,
                },
            ],
            signValue = "GradeUp",
        };

    /// <summary>The kite rises, and the wind says what it thinks of the name on it.</summary>
    private static ProductionPhase LetGo(string name, float seconds, float wind, int words) =>
        new()
        {
            name = name,
            seconds = seconds,
            // Seen from where the kite was let go.
            eye = new(0, .9f, 6.6f),
            look = new(1.4f, 6.8f, -5),
            lens = 53 + 3 * wind,
            kite = 9 + 2.5f * wind,
            wind = wind,
            sound = Away,
            words = words,
            block = Thin,
        };

    /// <summary>
    /// The kite value climbs from helper to helper: 2.4 in Pulled, 9.25 to 11.5 in LetGo for winds
    /// from .1 to 1, 18 here and 21 in Light. A new default should keep to that order; only
    /// Phase03_02 steps out of it, with 30.
    /// </summary>
    private static ProductionPhase Sky(string name, float seconds, float stars, int words) =>
        new()
        {
            name = name,
            seconds = seconds,
            eye = overHeads,
            look = new(-2, 12, -12),
            lens = 56,
            kite = 18,
            wind = .2f,
            stars = stars,
            sound = Turn,
            words = words,
            block = Thin,
        };

    /// <summary>Something shines behind the islands.</summary>
    private static ProductionPhase Light(string name, float seconds, float shine, int words) =>
        new()
        {
            name = name,
            seconds = seconds,
            eye = farPier,
            look = new(0, 4.2f, -12),
            lens = 45,
            kite = 21,
            shine = shine,
            words = words,
            block = Driving,
        };

    /// <summary>
    /// Each read builds new data, but the phases are the one static array, so a change to that
    /// array would show in every Letter. The Stage rates have three weights for the three stages,
    /// and the same ones for each result, which is what keeps the place from telling anything.
    /// </summary>
    public static GachaProductionData Letter =>
        new()
        {
            // The place is chance, and promises nothing.
            stages = [new() { id = LanternPier }, new() { id = QuarryAtNight }, new() { id = GateAtDusk }],
            courier = Cast.Avatar,
            forms = [2, 1],
            guests =
            [
                new()
                {
                    // Found by name, so this must stay a name that Cast knows.
                    id = Cast.Get("Joss").Id,
                    joinScene = [ProductionResult.Dorvell, ProductionResult.Selvane, ProductionResult.Hallendor, ProductionResult.Reversal],
                    place = new(-.84f, 0, -.5f),
                    turn = 14,
                    motion = "DemoStart",
                },
            ],
            phases = phases,
            gimicParamGenerator = new()
            {
                // Now and then there is more in the sky than it says.
                gradeUpRateInfo = Rates("GradeUp", [1, 0, 0], [25, 75, 0], [8, 22, 70]),
                gimicRateInfo =
                [
                    Rates("Stage", [70, 15, 15], [70, 15, 15], [70, 15, 15]),
                    Rates("Form", [1, 0, 0, 0], [1, 0, 0, 0], [97, 0, 0, 3]),
                    Rates("Torvik", [70, 30, 0], [85, 15, 0], [88, 0, 12]),
                    Rates(
                        "FirstBattle",
                        [52, 36, 7, 0, 5, 0, 0],
                        [14, 43, 33, 5, 3, 2, 0],
                        [0, 14, 38, 33, 0, 5, 10],
                        (ProductionSwitchType.NewFlarion, [0, 0, 30, 50, 0, 0, 20]),
                        (ProductionSwitchType.MytharaLimited, [0, 0, 0, 0, 0, 0, 1])
                    ),
                    Rates("Skyflare", [1, 0], [1, 0], [75, 25], (ProductionSwitchType.MultiFlarion, [50, 50])),
                    Rates("Text", [5, 95], [5, 95], [5, 95]),
                    Rates("SecondBattle", [62, 33, 0, 0, 5, 0, 0, 0], [9, 53, 33, 0, 2, 3, 0, 0], [0, 9, 50, 28, 0, 5, 5, 3]),
                    // Takes the place of the value above when Form is 3.
                    Rates("SecondBattleOverride", [0, 0, 1], [0, 0, 1], [0, 0, 1]),
                ],
            },
        };

    /// <summary>
    /// Letter is read inside the lambda, so its data is built when the lambda runs and not when the
    /// recipe is listed.
    /// </summary>
    internal static IEnumerable<BundleRecipe> Bundles =>
        [BundleRecipe.Quick("gacha/production_01", bundle => bundle.Data("GachaProductionData", Letter))];

    /// <summary>
    /// Lays out the weights of one value, a row for each result. The rows in use sum to 1 or to
    /// 100: [1, 0, 0] puts all weight on the first entry, and [97, 0, 0, 3] leaves 3 of 100 for
    /// entry 3, counted from 0. Nothing checks the lengths, so all rows of a call need as many
    /// weights as silver.
    /// </summary>
    private static GimicRateInfo Rates(
        string name,
        int[] silver,
        int[] gold,
        int[] aurora,
        params (ProductionSwitchType Type, int[] Row)[] special
    )
    {
        // All rows start with -1, which no real weight has, so a switch type without weights of
        // its own stays recognizable. For Skyflare, with two weights, such a row is [-1, -1].
        var rows = Enumerable.Range(0, Columns).Select(_ => Enumerable.Repeat(-1, silver.Length).ToArray()).ToArray();
        (rows[0], rows[1], rows[2]) = (silver, gold, aurora);
        // Switch types follow the three results: type 1 goes to row 3 and type 5 to row 7, the
        // last. A type of 0 would replace aurora, and 6 would be out of range. If a type is given
        // twice, the later row wins.
        foreach (var (type, row) in special)
            rows[(int)type + 2] = row;
        // A rate gets only its weights, no type, so its position alone tells whose it is. Rows of
        // -1 must therefore stay in the list.
        return new() { name = name, rates = [.. rows.Select(static row => new GimicRate { rate = row })] };
    }
}
