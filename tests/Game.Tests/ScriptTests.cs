/*
 * Rows of a script run through a ScenarioEngine on a bare Stage, and the tests look at what they
 * draw and whether the engine has ended. xUnit makes a new object for each case, so the
 * constructor gives every case its own stage and engine, and Dispose takes the stage down. Play
 * boots the engine with one small book, jumps into its scene and lets two frames pass. A test may
 * call Play again, which boots the same engine anew.
 */
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Scenario;
using Vortan.Scenario.Data;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Tests;

/// <summary>What rows of a script do, without a game around them.</summary>
public sealed class ScriptTests : IDisposable
{
    private static readonly ScenarioSheet layers = Sheets.Of(
            "Layer",
            "LayerName LayerType",
            "back Bg",
            "left Character",
            "right Character",
            "front Sprite"
        ),
        textures = Sheets.Of("Texture", "Label FileType", "veil Mask");

    private readonly Stage stage = new();
    private readonly ScenarioEngine engine;

    public ScriptTests()
    {
        var (graphics, streamed) = (stage.Ui.Node("graphics"), new LocalSaveData.StreamingPath());
        stage.Show(graphics);
        graphics.Add(new AssetHolderRoot(graphics.Add(new AssetLoader(streamed)), streamed));
        engine = StoryDemoManager.CreateEngine(graphics, graphics.Add(new SoundPlayer()));
    }

    public void Dispose() => stage.Dispose();

    /// <param name="rows">Cells with "|" between them.</param>
    private void Play(params string[] rows)
    {
        // Cells go to columns by position, so empty ones must keep their bars: in
        // "ScreenTextOff|Place|||||5" the 5 lands in Arg6. The label comes first, so the jump has
        // a target even when no rows are given.
        var script = new ScenarioSheet
        {
            name = "scene",
            columns = ["Command", "Arg1", "Arg2", "Arg3", "Arg4", "Arg5", "Arg6", "Text", "WaitType"],
            rows =
            [
                ["*begin"],
                .. rows.Select(static row => row.Split('|')),
            ],
        };
        engine.Boot([new() { books = [new() { sheets = [script, layers, textures] }] }]);
        engine.JumpTo("begin");
        stage.Frames(2);
    }

    [Theory]
    [InlineData(LightingMask.Talking, false)]
    [InlineData(LightingMask.NewCharacerInPage, true)]
    public void WhoListensIsDarkenedUnlessTheSettingsSayOtherwise(LightingMask mask, bool isLit)
    {
        var starter = engine.Owner.Add(new AdvEngineStarterOrigin { Engine = engine });
        var pages = engine.Owner.Add(
            new AdvExtraPageController
            {
                EngineStarter = starter,
                StoryDemoMessageWindowController = stage.Ui.Node("window").Add(new StoryDemoMessageWindowController()),
            }
        );
        // With a fade time of 0 the colours can be compared at once, with no frames between.
        var settings = pages.SettingData;
        (settings.grayOutMask, settings.grayOutFadeTime) = (mask, 0);
        // An empty scene is enough here: the boot brings in the layers and the texture that the
        // lines below ask for.
        Play();
        var veil = engine.Settings.Texture("veil")!;
        var people = new[] { "left", "right" }
            .Select(place => engine.Graphics.Draw(GraphicGroup.Character, place, place, veil, veil, 0)!)
            .ToArray();

        // The left one speaks, so only the right one's colour depends on the mask.
        pages.UpdateCharacterLayer("left", isEmotion: false);

        Assert.Equal([Color.White, isLit ? Color.White : settings.grayOutSubColor], people.Select(static person => person.CustomColor));
    }

    [Fact]
    public void OnlyWordsThatAreShownHoldTheSceneWhenTheyGo()
    {
        var words = StoryDemoScreenText.Make(stage.Ui);
        stage.Show(words);
        // The key is the name that the rows give in Arg1.
        engine.Guis["Place"] = words.Owner;
        Play("ScreenTextOff|Place|||||5");
        Assert.True(engine.IsEnded);
        // NoWait lets the engine reach the second row while the words are still up, so only their
        // going, .5 long, can hold it.
        Play("ScreenText|Place|||0||.1|Here|NoWait", "ScreenTextOff|Place|||||.5");
        Assert.False(engine.IsEnded);
        stage.Frames(40);
        Assert.True(engine.IsEnded);
    }

    /// <summary>A tap ends only the movement that says so, and that one stands at its end.</summary>
    [Theory]
    [InlineData("", false, 0)]
    [InlineData("InputWait", true, 200)]
    [InlineData("PageWait", true, 0)]
    [InlineData("NoWait", true, 0)]
    public void MovementsHoldTheSceneAsTheirRowSays(string wait, bool isOver, float place)
    {
        // The movement would take 9, so within these few frames only the tap can bring it to 200.
        // One that goes on has barely left 0, which the tolerance of 5 allows for.
        Play("Sprite|veil|veil||||0", $"TweenCharacter|veil|MoveTo|x=200 time=9|||false||{wait}");
        engine.Page.Touch();
        stage.Frames(3);
        Assert.Equal(isOver, engine.IsEnded);
        Assert.Equal(place, engine.Graphics.Find("veil")!.Owner.Rect.AnchoredPosition.X, 5f);
    }

    [Fact]
    public void AMovementWaitsForThoseThatWereAddedBefore()
    {
        // The last movement takes only 0.1, but the one added before it takes 0.5. The first check
        // comes when the short one alone would be over.
        Play(
            "Sprite|veil|veil||||0",
            "TweenCharacter|veil|MoveTo|x=200 time=0.5|||false||Add",
            "TweenCharacter|veil|ScaleTo|x=2 time=0.1|||false"
        );
        stage.Frames(20);
        Assert.False(engine.IsEnded);
        stage.Frames(20);
        Assert.True(engine.IsEnded);
    }

    [Fact]
    public void ThePictureOfAnEventLiesBeforePeopleUntilTheNextPlace()
    {
        bool IsBefore() => engine.Graphics.Layer("back")!.Order > engine.Graphics.Layer("left")!.Order;
        Play("BgEvent|veil");
        Assert.True(IsBefore());
        Play("SetBg|veil");
        Assert.False(IsBefore());
    }
}
