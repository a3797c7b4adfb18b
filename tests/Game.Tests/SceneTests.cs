/*
 * Makes story bundles from the content pack, opens them again and checks that the scenario engine,
 * the scene tables and the stage pieces agree with each other. Tests that only need objects enter
 * a bare World, while those about timing or pictures use a Stage, whose clock moves only as the
 * test runs frames. Times are counted at 60 frames a second, so each assertion holds for one exact
 * point in a sequence, and the order of steps and assertions matters.
 */
using Vortan.Assets.Bundles;
using Vortan.Assets.Sounds;
using Vortan.Content;
using Vortan.Content.Pack;
using Vortan.Content.Scenario;
using Vortan.Content.Stages;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Scenario;
using Vortan.Scenario.Data;
using Vortan.Scenario.Graphics;

namespace Vortan.Tests;

public sealed class SceneTests
{
    /// <summary>What authors write and what the program understands are far apart, so every scene is read as players get it.</summary>
    [Fact]
    public void EveryWrittenSceneIsUnderstoodToItsLastRow()
    {
        var warnings = new List<string>();
        // Other tests write to the same log meanwhile.
        var thread = Environment.CurrentManagedThreadId;
        // Counts only what Boot logs on this test's own thread. A warning that the engine wrote
        // from another thread would pass unnoticed.
        void Listen(LogLevel level, string text)
        {
            if (level >= LogLevel.Warning && Environment.CurrentManagedThreadId == thread)
                warnings.Add(text);
        }
        var content = new ContentPack();
        // Each recipe is made and opened again, so the scenes go through their stored form. The
        // keys are whole recipe names: two recipes with the same name fail here, and a missing one
        // fails where it is looked up.
        var bundles = BundleRecipe
            .All(content)
            .Where(static recipe => recipe.Name.StartsWith("storydemo/", StringComparison.Ordinal))
            .ToDictionary(static recipe => recipe.Name, static recipe => StoredBundle.Open(recipe.Make()));
        var master = bundles["storydemo/storydemomasterdata"].Load<StoryDemoMasterData>()!;
        // Each bundle is asked for a scenario, also those that hold something else; OfType drops
        // the nulls.
        var scenes = bundles.Values.Select(static bundle => bundle.Load<StoryDemoScenarioData>()).OfType<StoryDemoScenarioData>().ToArray();
        using var world = new World();
        using var _ = world.Enter();
        var node = new SceneObject("scene", null, new RectTransform());
        var engine = StoryDemoManager.CreateEngine(node, node.Add(new SoundPlayer()));
        // Books are added to a copy of the chapter, so one Boot reads the master's own books, the
        // written scenes and the rehearsal together.
        var chapter = master.masterChapter.Copy();
        chapter.books.AddRange(scenes.Select(static scene => scene.book));
        // It has forms of the commands that no written scene needs yet.
        chapter.books.AddRange(
            SceneBook.Read(typeof(SceneTests).Assembly, "Rehearsal").Select(static scene => new SceneWriter(scene).Data.book)
        );

        // Listens only around Boot. The event outlives this test, so the listener must come off
        // even if Boot throws.
        Log.Written += Listen;
        try
        {
            engine.Boot([chapter]);
        }
        finally
        {
            Log.Written -= Listen;
        }

        Assert.Empty(warnings);
        // Without scenes, the loops and checks below would pass without testing anything.
        Assert.NotEmpty(scenes);
        foreach (var scene in scenes)
        {
            Assert.NotNull(engine.Settings.Label(AdvEngineStarterOrigin.LabelOf(scene.DemoId)));
            // The number is padded to eight digits: scene 20102 needs a bundle ending in _00020102
            // and another ending in _00020102.jpn.
            foreach (var language in new[] { "", ".jpn" })
                Assert.All(
                    bundles[$"storydemo/scenariolocalize/storydemoscenariolocalizedata_{scene.DemoId:D8}{language}"]
                        .Load<StoryDemoScenarioLocalizeData>()!
                        .serifDatas,
                    static line => Assert.NotEqual("", line.serif)
                );
        }
        // Words appear in windows that exist.
        Assert.All(
            scenes.SelectMany(static scene => scene.book.sheets).SelectMany(static sheet => sheet.Rows),
            row => Assert.Contains(StoryDemoMasterData.WindowOf(row["WindowType"]), master.messageWindows.Prepend(""))
        );
        // Players see everything that scripts can do.
        var seen = scenes
            .SelectMany(static scene => scene.book.sheets)
            .SelectMany(static sheet => sheet.rows)
            .Select(static row => row[0])
            .ToHashSet();
        // The rehearsal's books don't count here, as seen comes from the written scenes alone. A
        // new command fails this until a scene uses it in the first cell of a row.
        Assert.Empty(CustomCommandManager.Names.Except(seen));
        // Whatever a stage tells exists.
        Assert.All(
            content
                .Master.story_master.data.SelectMany(static stage => new[] { stage.before_story_demo_id, stage.after_story_demo_id })
                .Where(static id => id >= 0),
            id => Assert.Contains(scenes, scene => scene.DemoId == id)
        );
    }

    /// <summary>
    /// The notice is checked a second before it should be gone, and again at that time: near 3.2
    /// and 4.2 seconds without a voice, near 6.2 and 7.2 with one of six seconds.
    /// </summary>
    [Theory]
    [InlineData(0, 4.2f)]
    [InlineData(6, 7.2f)]
    public void AnEventsNoticeStaysForItsTimeAndForTheWholeVoice(float voice, float gone)
    {
        using var stage = new Stage();
        var notice = stage.Show(StoryDemoEventNotice.Make(stage.Ui));
        stage.Canvas.Run(
            notice.Play(() =>
            {
                // The voice's end is counted from when the notice asks for it. The function
                // returned says whether it still speaks, which is false at once for a length of 0.
                var end = stage.World.Clock.Time + voice;
                return () => stage.World.Clock.Time < end;
            })
        );
        stage.Frames((int)((gone - 1) * 60));
        Assert.True(notice.Owner.Active);
        stage.Frames(60);
        Assert.False(notice.Owner.Active);
    }

    /// <summary>It fades in and out for half a second each, and rests a moment before the scene goes on.</summary>
    [Fact]
    public void ATitleIsSeenForItsWholeTime()
    {
        using var stage = new Stage();
        var title = stage.Show(StoryDemoTitle.Make(stage.Ui));
        stage.Canvas.Run(title.Play(2));
        // Two seconds of rest follow the half second of fading in, so 150 frames end just before
        // it fades out. At 185 it is invisible but still active, and at 200 it is gone.
        stage.Frames(150);
        Assert.Equal(1, title.group.Alpha);
        stage.Frames(35);
        Assert.Equal((true, 0), (title.Owner.Active, title.group.Alpha));
        stage.Frames(15);
        Assert.False(title.Owner.Active);
    }

    /// <summary>What a scene calls the planks, and what the place calls them, are written far apart.</summary>
    [Fact]
    public void TheLastBridgeLosesItsPlanksAndKeepsItsRopes()
    {
        const string Planks = "Plank";
        Assert.Contains(
            BundleRecipe
                .All(new ContentPack())
                .Where(static recipe => recipe.Name.EndsWith("storydemoscenariodata_00020102", StringComparison.Ordinal)),
            static recipe =>
                StoredBundle.Open(recipe.Make()).Load<StoryDemoScenarioData>()!.stages.Exists(static stage => stage.without == Planks)
        );
        using var world = new World();
        using var _ = world.Enter();
        var camera = new SceneObject("camera").Add(new StoryDemoStageCamera());
        camera.SetStage(LastBridge.ToModel());
        string[] Seen() => [.. SceneView.Of(world).Renderers.Select(static part => part.Owner.Name)];
        var before = Seen().ToLookup(static name => name.StartsWith(Planks, StringComparison.Ordinal));
        // If no part of the bridge had such a name, taking the planks away would change nothing
        // and the last check would still pass.
        Assert.NotEmpty(before[true]);

        camera.SetStage(LastBridge.ToModel(), without: Planks);
        world.Step(1 / 60f);

        // The remaining parts must be the same ones in the same order, so a lost rope fails as
        // well as a plank left behind.
        Assert.Equal(before[false], Seen());
    }

    /// <summary>Its camera is off, and a window of another width brings a new picture.</summary>
    [Fact]
    public void APlaceThatStandsStillIsFilmedOnceMoreInAWiderWindow()
    {
        using var stage = new Stage();
        var graphics = stage.Ui.Node("graphics");
        stage.Show(graphics);
        var engine = StoryDemoManager.CreateEngine(graphics, graphics.Add(new SoundPlayer()));
        engine.Boot([
            BundleRecipe
                .All(new ContentPack())
                .Where(static recipe => recipe.Name == "storydemo/storydemomasterdata")
                .Select(static recipe => StoredBundle.Open(recipe.Make()).Load<StoryDemoMasterData>()!.masterChapter)
                .Single(),
        ]);
        var row = engine.Settings.Texture("3Dイメージ")!;
        var picture = (AdvGraphicObjectRenderImage)engine.Graphics.Draw(GraphicGroup.Bg, "", "place", row, row, 0)!;
        var films = new SceneObject("camera").Add(new StoryDemoStageCamera());
        films.Init(picture);
        films.SetStage(LastBridge.ToModel());
        var camera = films.Owner.Get<Camera>()!;
        // Each call moves the world on by a frame and, if the camera is on, marks its picture as
        // drawn. With the camera off, the picture stays untouched.
        bool IsFilmed()
        {
            stage.World.Step(1 / 60f);
            // As the renderer does.
            return camera.Enabled && (camera.Target!.IsDrawn = true);
        }
        Assert.True(IsFilmed());
        camera.Enabled = false;
        Assert.False(IsFilmed());
        stage.Canvas.Prepare(new(1920, 1080), 1.5f);
        // The three calls are three frames in a row: the new width turns the camera on for the
        // first, and once that picture is drawn it stays off.
        Assert.Equal([true, false, false], new[] { IsFilmed(), IsFilmed(), IsFilmed() });
    }
}
