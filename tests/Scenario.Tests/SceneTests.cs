using Vortan.Engine;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Tests;

/// <summary>Scenes played by their sheets, as fast as the processor allows.</summary>
public sealed class SceneTests : IDisposable
{
    private sealed class Picture : GraphicObject
    {
        public string Look { get; private set; } = "";

        protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime) => Look = graphic["Pattern"];
    }

    private static readonly ScenarioSheet layers = Sheets.Of(
            "Layer",
            "LayerName LayerType X Scale",
            "left Character 0 1",
            "right Character 0 1",
            "far Character -40 .5"
        ),
        people = Sheets.Of("Character", "Name Pattern NameText", "Wren calm Courier", "Wren happy Courier", "Pim calm Maker");

    private readonly World world = new();
    private readonly IDisposable entered;
    private readonly ScenarioEngine engine;
    private readonly List<string> said = [];

    public SceneTests()
    {
        entered = world.Enter();
        var node = new SceneObject("scene", null, new RectTransform());
        engine = node.Add(new ScenarioEngine { Graphics = node.Add(new GraphicManager { Create = static _ => new Picture() }) });
        engine.Page.ChangeText += page => said.Add($"{page.NameText}: {page.Text}");
    }

    public void Dispose()
    {
        entered.Dispose();
        world.Dispose();
    }

    private void Play(params string[] rows)
    {
        var script = new ScenarioSheet
        {
            name = "scene",
            columns = ["Command", "Arg1", "Arg2", "Arg3", "Text", "PageCtrl"],
            rows = [.. rows.Select(static row => row.Split('|'))],
        };
        engine.Boot([new() { books = [new() { sheets = [script, layers, people] }] }]);
        engine.JumpTo("begin");
    }

    private void Seconds(float seconds)
    {
        for (var i = 0; i < seconds * 60; i++)
            world.Step(1 / 60f);
    }

    /// <summary>Reads and turns pages until the scene is over.</summary>
    private void ReadToTheEnd()
    {
        for (var i = 0; i < 600 && !engine.IsEnded; i++)
        {
            Seconds(.1f);
            engine.Page.Touch();
        }
        Assert.True(engine.IsEnded);
    }

    [Fact]
    public void AFirstTouchShowsAllWordsAndTheNextOneTurnsThePage()
    {
        Play("*begin", "|Wren|happy||Forty bags of post.", "|Pim|||Put them on.");
        Seconds(.1f);
        Assert.InRange(engine.Page.VisibleEnd, 1, 10);
        engine.Page.Touch();
        Seconds(.3f);
        Assert.Equal((PageStatus.Waiting, "Forty bags of post.".Length), (engine.Page.Status, engine.Page.VisibleEnd));

        // While something holds the page, a touch is not told, let alone obeyed.
        var touches = 0;
        engine.Page.TrigInput += _ => touches++;
        engine.Ui.IsInputBlocked = true;
        engine.Page.Touch();
        engine.Ui.IsInputBlocked = false;
        // A barrier takes one touch.
        engine.Page.IsBarrier = true;
        engine.Page.Touch();
        Seconds(.1f);
        Assert.Equal((1, 1), (touches, said.Count));
        ReadToTheEnd();
        Assert.Equal(["Courier: Forty bags of post.", "Maker: Put them on."], said);
        Assert.Equal(said, engine.Backlog.Entries.Select(static entry => $"{entry.Name}: {entry.Text}"));
    }

    [Fact]
    public void ATouchThatShowsAllWordsIsToldAndHoldsNoLaterOne()
    {
        var told = 0;
        engine.Page.CompleteText += page => (told, page.IsBarrier) = (told + 1, true);
        Play("*begin", "|Wren|happy||Forty bags of post.", "|Pim|||Put them on.");
        Seconds(.1f);
        for (var i = 0; i < 2; i++)
        {
            engine.Page.Touch();
            Seconds(.3f);
        }
        Assert.Equal((1, 2), (told, said.Count));
    }

    [Fact]
    public void PagesTurnByThemselvesWhenTheReaderWantsItButNotUnderAQuestion()
    {
        engine.Config.IsAutoPage = true;
        Play("*begin", "||||One.", "||||Two.");
        engine.IsPaused = true;
        Seconds(20);
        Assert.Single(said);
        engine.IsPaused = false;
        Seconds(20);
        Assert.Equal(2, said.Count);
        Assert.True(engine.IsEnded);
    }

    /// <summary>Also where it stands on the lower edge, and the new place is smaller.</summary>
    [Fact]
    public void APictureLeavesForAnotherPlaceFromWhereItStands()
    {
        Play("*begin", "Character|Wren|calm|left", "||||Forty.", "Character|Wren|calm|far", "||||One.");
        Seconds(1);
        var wren = engine.Graphics.Find("Wren")!;
        wren.Owner.Rect.Pin(new(.5f, 0), default, new(50));
        Vector3 Feet() => wren.Transform.TransformPoint(default);
        var before = Feet();
        engine.Page.Touch();
        for (var i = 0; i < 10 && wren.Layer.Owner.Name == "left"; i++)
            world.Step(1 / 60f);
        Assert.Equal("far", wren.Layer.Owner.Name);
        Assert.InRange((Feet() - before).Length(), 0, 1);
        Seconds(1);
        Assert.Equal((default, Vector3.One), (wren.Owner.Rect.AnchoredPosition, wren.Transform.LocalScale));
        Assert.NotInRange((Feet() - before).Length(), 0, 20);
    }

    [Fact]
    public void LabelsGoOnInEachOtherUntilTheSceneEnds()
    {
        Play("*begin", "Param|height|120", "||||One.", "*next", "||||Two.", "EndScenario", "*never", "||||Never.");
        ReadToTheEnd();
        Assert.Equal(2, said.Count);
        // Scripts write whole numbers where the program wants fractions.
        Assert.Equal(120f, engine.Params.Get<float>("height"));
    }

    [Fact]
    public void PeopleKeepTheirPlaceAndChangeTheirLook()
    {
        Play(
            "*begin",
            "Character|Wren|calm|right",
            "|Wren|happy||Hello.",
            "Character|Wren|calm",
            "Character|Nobody|calm",
            "NoSuchCommand",
            "||||Over."
        );
        Seconds(2);
        var wren = (Picture)engine.Graphics.Find("Wren")!;
        Assert.Equal(("right", "happy"), (wren.Layer.Owner.Name, wren.Look));
        // An unknown row is left out, and the scene continues.
        ReadToTheEnd();
        Assert.Equal(("right", "calm", 2), (wren.Layer.Owner.Name, wren.Look, said.Count));
        wren.FadeOut(0);
        Assert.Null(engine.Graphics.Find("Wren"));
    }

    [Fact]
    public void WordsAreLookedUpAndPausesTakeTime()
    {
        engine.Words.ExchangeLocalize = static key => key == "hello" ? "Good <param=time>" : key;
        engine.Words.ExchangeLanguage = static key => $"[{key}]";
        engine.Params.Set("time", "morning");
        Assert.Equal("Good morning, [COM:5]", engine.Words.Expand("<localize=hello>, <language=COM:5>"));
        Assert.Equal("plain", engine.Words.Plain("<b>plain</b>"));

        var typed = new TypedText("ab<wait=0.5><b>cd</b>");
        typed.Advance(.25f, 10);
        Assert.Equal(2, typed.Visible);
        typed.Advance(.2f, 10);
        Assert.Equal(2, typed.Visible);
        typed.Advance(1, 10);
        Assert.True(typed.IsComplete);
    }

    [Theory]
    [InlineData("", 1, 1)]
    [InlineData("2", 2, 2)]
    [InlineData("x=3", 3, 1)]
    [InlineData("x=-1.5 y=4", -1.5f, 4)]
    public void VectorsAreWrittenByAxes(string cell, float x, float y) => Assert.Equal(new Vector2(x, y), Cells.Vector2(cell, Vector2.One));

    [Theory]
    [InlineData("x")]
    [InlineData("z=1")]
    [InlineData("x=one")]
    public void AWrongVectorSaysWhichCellItWas(string cell) =>
        Assert.Equal("Parse Scale2D Error " + cell, Assert.Throws<ScenarioException>(() => Cells.Vector2(cell, default)).Message);

    [Theory]
    [InlineData("true", "True", true)]
    [InlineData("true", "False", false)]
    [InlineData("7", "7", true)]
    [InlineData("7", "", false)]
    public void WhatBelongsToAConditionIsToldOnlyIfItHolds(string value, string wanted, bool isTold)
    {
        Play($"*begin", $"Param|known|{value}", $"If|known|{wanted}", "|Wren|||One.", "|Wren|||Two.", "EndIf", "|Pim|||Three.");
        ReadToTheEnd();
        Assert.Equal(isTold ? ["Courier: One.", "Courier: Two.", "Maker: Three."] : ["Maker: Three."], said);
    }

    /// <summary>A sign in another language is shown in it, and the log keeps the reader's.</summary>
    [Fact]
    public void TheLogStaysInTheReadersLanguage()
    {
        var words = engine.Words;
        engine.Params.Set(ScenarioWords.OwnLanguage, words.CurrentLanguage = "English");
        words.ExchangeLocalize = _ => words.IsForeign ? "風待ち" : "Waiting for wind";
        words.CurrentLanguage = "Japanese";
        Assert.Equal(("風待ち", "Waiting for wind"), (words.Plain("<localize=sign>"), words.Spoken("<localize=sign>")));
        words.ResetLanguage();
        Assert.Equal("Waiting for wind", words.Plain("<localize=sign>"));
    }
}
