/*
 * Lists what is to be packed for the cut-scenes. Three bundles serve all scenes: the master data,
 * a text table that gets only its name here, and the actions. Each scene of SceneBook then goes
 * through a SceneWriter, whose script and texts become bundles of their own. The table of layers
 * is the base for positions: Master hands it to the program as a sheet, and PlaceOf reads the X of
 * a layer from the same rows, so both agree.
 */
using Vortan.Content.Pack;
using Vortan.Scenario.Data;
using Vortan.Scenario.Sheets;

namespace Vortan.Content.Scenario;

/// <summary>The bundles of all cut-scenes: one that they share, and for each its script and its words.</summary>
internal static class CutScenes
{
    /// <summary>
    /// Each read makes a new SceneWriter for each scene, so keep the result if you need it twice. A
    /// scene gives three bundles, script, English and Japanese, and a fourth if it has an archive:
    /// ten scenes, two of them with archives, make 3 + 30 + 2 = 35. The Japanese bundle has ".jpn"
    /// only in its path; the data inside keeps its plain name. Master is built when its callback
    /// runs, not when the list is made.
    /// </summary>
    public static IEnumerable<BundleRecipe> Bundles =>
        [
            BundleRecipe.Quick("StoryDemo/StoryDemoMasterData", bundle => bundle.Data("StoryDemoMasterData", Master)),
            BundleRecipe.Quick(
                "StoryDemo/Localize/StoryDemoLocalizeData",
                bundle => bundle.Data("StoryDemoLocalizeData", new StoryDemoLocalizeData { name = "StoryDemoLocalizeData" })
            ),
            BundleRecipe.Quick("StoryDemo/StoryDemoActions", bundle => bundle.Data("StoryDemoActions", SceneActions.Document)),
            .. SceneBook
                .Scenes.Values.Select(static scene => new SceneWriter(scene))
                .SelectMany(static scene =>
                    new[]
                    {
                        BundleRecipe.Quick($"StoryDemo/Scenario/{scene.Data.name}", bundle => bundle.Data(scene.Data.name, scene.Data)),
                        BundleRecipe.Quick(
                            $"StoryDemo/ScenarioLocalize/{scene.English.name}",
                            bundle => bundle.Data(scene.English.name, scene.English)
                        ),
                        BundleRecipe.Quick(
                            $"StoryDemo/ScenarioLocalize/{scene.Japanese.name}.jpn",
                            bundle => bundle.Data(scene.Japanese.name, scene.Japanese)
                        ),
                    }.Concat(
                        scene.Archive is { } archive
                            ?
                            [
                                BundleRecipe.Quick(
                                    $"StoryDemo/ScenarioArchive/{archive.name}",
                                    bundle => bundle.Data(archive.name, archive)
                                ),
                            ]
                            : []
                    )
                ),
        ];

    /// <summary>Where authors put people, from left to right.</summary>
    public static readonly string[] Places = ["farleft", "left", "middle", "right", "farright"];

    /// <summary>
    /// The player's friends stand on the left, those who meet them on the right. The numbers say so to the program. Two stand on "left" and
    /// "right", three on the others.
    /// </summary>
    private static readonly string[][] layers =
    [
        // name, group, x, y, scale, order, side, mask alone, mask with others
        ["back", "Bg", "0", "0", "1", "0", "0", "", ""],
        ["farleft", "Character", "-360", "0", ".74", "30", "1", "Middle", "Small"],
        ["left", "Character", "-272", "0", ".88", "60", "8", "Middle", "Middle"],
        ["middle", "Character", "0", "0", ".74", "90", "512", "Large", "Middle"],
        ["right", "Character", "272", "0", ".88", "120", "4096", "Middle", "Middle"],
        ["farright", "Character", "360", "0", ".74", "150", "1024", "Middle", "Small"],
        ["front", "Sprite", "0", "0", "1", "200", "0", "", ""],
    ];

    /// <summary>From the middle of the screen.</summary>
    public static string PlaceOf(string layer) => layers.First(row => row[0] == layer)[2];

    /// <summary>
    /// The name under which the master data lists the mask material with the shader "UiSpyglass".
    /// Use this constant wherever the material is asked for, so that the two can't drift apart.
    /// </summary>
    public const string Spyglass = "Spyglass";

    /// <summary>
    /// Builds a new object at each read. Several entries refer to each other by name: the masks in
    /// the table of layers must appear in maskDatas, and the torn paper carries the name of the
    /// letter window that it belongs to. Rename such a thing in both places.
    /// </summary>
    private static StoryDemoMasterData Master =>
        new()
        {
            name = "StoryDemoMasterData",
            masterChapter = new()
            {
                name = "master",
                books =
                [
                    new()
                    {
                        // One book with two sheets. The first says where layers stand and how they
                        // are masked, the second which file type belongs to a label.
                        sheets =
                        [
                            new()
                            {
                                // The nine columns stand in the same order as the cells of a row
                                // in layers: "farleft" reads as X -360, scale .74, order 30 and
                                // SettingLayerId 1. A new column needs a new cell in each row, and
                                // moving X would also break PlaceOf, which takes the third cell.
                                // The spread copies only the list; the rows themselves are those
                                // of the static table, so they must not be changed through the
                                // sheet.
                                name = ScenarioSettings.LayerSheet,
                                columns =
                                [
                                    "LayerName",
                                    "LayerType",
                                    "X",
                                    "Y",
                                    "Scale",
                                    "Order",
                                    "SettingLayerId",
                                    "MaskNameOnly",
                                    "MaskNameMulti",
                                ],
                                rows = [.. layers],
                            },
                            new()
                            {
                                name = ScenarioSettings.TextureSheet,
                                columns = ["Label", "FileType"],
                                rows =
                                [
                                    ["3Dイメージ", "3DObject"],
                                ],
                            },
                        ],
                    },
                ],
            },
            // Wider than the screen: long staffs and coats end where they end, not where the picture does.
            maskDatas =
            [
                new() { maskName = "Default", size = new(1440, 1740) },
                new() { maskName = "Large", size = new(1440, 1800) },
                new() { maskName = "Middle", size = new(1440, 1740) },
                new() { maskName = "Small", size = new(1440, 1740) },
            ],
            maskMaterials = [new() { name = Spyglass, shader = "UiSpyglass" }],
            ruleTextures = [.. SceneRules.All],
            messageWindows = [SceneWriter.Window, SceneWriter.Letter],
            messageWindowSprites = [Props.TornPaper(SceneWriter.Letter)],
            emojiData = [.. Props.Emoji],
            settingData = new()
            {
                windowOffsetCutinPosition = new(0, -40),
                windowMoveFrom = new(-90, 0),
                windowShakeValue = 14,
                windowShakeTime = .4f,
                windowScaleFrom = .92f,
                windowScaleTime = .2f,
                grayOutSubColor = new(.86f, .84f, .93f, 1),
                grayOutFadeTime = .18f,
            },
        };
}
