using System.Collections;
using System.Globalization;
using Vortan.Engine;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Commands;

/// <summary>
/// Speaks: <c>Arg1</c> who, <c>Arg2</c> in which mood, <c>Text</c> what. <c>PageCtrl</c> "Next" lets the next words
/// follow on the same page without a touch.
/// </summary>
public sealed class TextCommand(ScenarioRow row) : ScenarioCommand(row)
{
    public bool EndsPage { get; } = row["PageCtrl"] != "Next";

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        var speaker = engine.Graphics.Find(Row["Arg1"]);
        // A new mood shows before the words come.
        if (Row["Arg2"] != "" && engine.Settings.Character(Row["Arg1"], Row["Arg2"]) is { } look && speaker?.Graphic != look)
            speaker?.Draw(look, Row, 0);
        yield return engine.Page.Tell(this);
    }
}

/// <summary>A character comes in, or changes mood or place without a word: <c>Arg1</c> who, <c>Arg2</c> mood, <c>Arg3</c> layer, <c>Arg6</c> seconds.</summary>
public sealed class CharacterCommand(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly float fadeTime = row.Float("Arg6", .2f);

    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.Settings.Character(Row.Text("Arg1"), Row["Arg2"]) is { } look)
            engine.Graphics.Draw(GraphicGroup.Character, Row["Arg3"], Row["Arg1"], look, Row, fadeTime);
        else
            Log.Warning($"{Row.Place}: nobody is called {Row["Arg1"]}.");
    }
}

/// <summary>Another background: <c>Arg1</c> the label of its texture, <c>Arg2</c> the colour if that is a mask, <c>Arg3</c> layer, <c>Arg6</c> seconds.</summary>
public sealed class BgCommand(ScenarioRow row) : ScenarioCommand(row)
{
    /// <summary>The name of the background among the pictures.</summary>
    public const string Background = "Bg";

    private readonly float fadeTime = row.Float("Arg6", .2f);

    public override void DoCommand(ScenarioEngine engine)
    {
        engine.Graphics.IsEventMode = false;
        if (engine.Settings.Texture(Row.Text("Arg1")) is { } texture)
            engine.Graphics.Draw(GraphicGroup.Bg, Row["Arg3"], Background, texture, Row, fadeTime);
        else
            Log.Warning($"{Row.Place}: there is no texture {Row["Arg1"]}.");
    }
}

/// <summary>A picture before the people, which stays until the next place: <c>Arg1</c> the label of its texture, <c>Arg6</c> seconds.</summary>
public sealed class BgEventCommand(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly float fadeTime = row.Float("Arg6", .2f);

    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.Settings.Texture(Row.Text("Arg1")) is { } texture)
        {
            engine.Graphics.Draw(GraphicGroup.Bg, "", BgCommand.Background, texture, Row, fadeTime);
            engine.Graphics.IsEventMode = true;
        }
        else
            Log.Warning($"{Row.Place}: there is no texture {Row["Arg1"]}.");
    }
}

/// <summary>Shows a picture: <c>Arg1</c> its name on the screen, <c>Arg2</c> the label of its texture, <c>Arg3</c> layer, <c>Arg6</c> seconds.</summary>
public sealed class SpriteCommand(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly float fadeTime = row.Float("Arg6", .2f);

    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.Settings.Texture(Row.Text("Arg2", Row["Arg1"])) is { } texture)
            engine.Graphics.Draw(GraphicGroup.Sprite, Row["Arg3"], Row["Arg1"], texture, Row, fadeTime);
        else
            Log.Warning($"{Row.Place}: there is no texture {Row["Arg2"]}.");
    }
}

/// <summary>Takes a picture away, or all of them: <c>Arg1</c> its name, <c>Arg6</c> seconds.</summary>
public sealed class SpriteOffCommand(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly float fadeTime = row.Float("Arg6", .2f);

    public override void DoCommand(ScenarioEngine engine)
    {
        foreach (
            var picture in engine
                .Graphics.In(GraphicGroup.Sprite)
                .Where(picture => Row.IsEmpty("Arg1") || picture.Owner.Name == Row["Arg1"])
                .ToArray()
        )
            picture.FadeOut(fadeTime);
    }
}

public sealed class HideMessageWindowCommand(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) => engine.Ui.IsMessageWindowShown = false;
}

/// <summary><c>Arg6</c> seconds. A touch goes on.</summary>
public sealed class WaitCommand(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly float seconds = row.Float("Arg6");

    public override IEnumerator Steps(ScenarioEngine engine)
    {
        for (var time = 0f; time < seconds && !engine.Page.IsHurried; time += engine.World.Clock.Delta)
            yield return null;
    }
}

/// <summary><c>Arg1</c> name, <c>Arg2</c> value: true, false, a number or words.</summary>
public sealed class ParamCommand(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine)
    {
        var (name, text) = (Row.Text("Arg1"), Row["Arg2"]);
        if (bool.TryParse(text, out var flag))
            engine.Params.Set(name, flag);
        else if (int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole))
            engine.Params.Set(name, whole);
        else if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            engine.Params.Set(name, number);
        else
            engine.Params.Set(name, text);
    }
}

/// <summary>Rows up to the next "EndIf" are told only if the parameter <c>Arg1</c> has the value <c>Arg2</c>.</summary>
public sealed class IfCommand(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) =>
        engine.IsLeavingOut = !string.Equals(
            Convert.ToString(engine.Params.Get<object>(Row.Text("Arg1")), CultureInfo.InvariantCulture) ?? "",
            Row["Arg2"],
            StringComparison.OrdinalIgnoreCase
        );
}

public sealed class EndIfCommand(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) => engine.IsLeavingOut = false;
}

public sealed class EndScenarioCommand(ScenarioRow row) : ScenarioCommand(row)
{
    public override void DoCommand(ScenarioEngine engine) => engine.Finish();
}
