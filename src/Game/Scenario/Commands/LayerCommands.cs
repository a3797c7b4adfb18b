using Vortan.Engine.Drawing;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>Brings a layer to the front or back: <c>Arg1</c> who stands there, or <c>Arg3</c> its name; <c>Arg2</c> the order. Without an order it goes back to its own.</summary>
public sealed class CustomAdvCommandSetCanvasOrder(ScenarioRow row, bool isReset = false) : ScenarioCommand(row)
{
    private readonly int setOrder = isReset ? 0 : row.Int("Arg2");

    public override void DoCommand(ScenarioEngine engine)
    {
        var layer = Row["Arg1"] is { Length: > 0 } name
            ? engine.Graphics.In(GraphicGroup.Character).FirstOrDefault(graphic => graphic.Owner.Name == name)?.Layer
            : engine.Graphics.Layer(Row.Text("Arg3"));
        layer?.Order = isReset ? layer.Setting.Int("Order", 0) : setOrder;
    }
}

/// <summary>Another background: <c>Arg1</c> its texture, <c>Arg2</c> whether it is heard, <c>Arg3</c> layer, <c>Arg6</c> seconds.</summary>
public sealed class CustomAdvCommandSetBg(ScenarioRow row, ScenarioSettings settings) : ScenarioCommand(row)
{
    /// <summary>What is heard of a place, until the next one.</summary>
    internal const uint PlaceId = 91;

    private readonly ScenarioSound? sound = row.Flag("Arg2", true) ? ScenarioSound.Find($"BGS-{row.Text("Arg1")}", settings) : null;
    private readonly float fadeTime = row.Float("Arg6", .2f);

    public override void DoCommand(ScenarioEngine engine)
    {
        engine.Graphics.IsEventMode = false;
        if (engine.Settings.Texture(Row["Arg1"]) is { } texture)
            engine.Graphics.Draw(GraphicGroup.Bg, Row["Arg3"], BgCommand.Background, texture, Row, fadeTime);
        var curtain = engine.Production<SceneCurtain>("Curtain");
        curtain?.Lift(fadeTime);
        curtain?.Open();
        engine.SoundSystem?.StopSound(PlaceId);
        if (sound != null)
            engine.SoundSystem?.PlaySound(sound, PlaceId);
    }
}

/// <summary>Switches a camera: <c>Arg1</c> its name, <c>Arg2</c> on or off.</summary>
public sealed class CustomAdvCommandSetCameraActive(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly bool isSetActive = row.Flag("Arg2", true);

    public override void DoCommand(ScenarioEngine engine) => engine.Production<Camera>(Row["Arg1"])?.Enabled = isSetActive;
}

/// <summary>Later words come in the language <c>Arg1</c>; "&lt;param=language&gt;" is the reader's own.</summary>
public sealed class CustomAdvCommandChangeLanguage(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly string languageName = row.Text("Arg1");

    public override void DoCommand(ScenarioEngine engine) => engine.Words.CurrentLanguage = engine.Words.Expand(languageName);
}
