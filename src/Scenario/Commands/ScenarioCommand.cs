using System.Collections;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Commands;

/// <summary>One row of a scenario. It is made once, when the sheet is read, and executed whenever the row is reached.</summary>
public abstract class ScenarioCommand(ScenarioRow row)
{
    public ScenarioRow Row => row;

    public virtual void DoCommand(ScenarioEngine engine) { }

    /// <summary>Asked in each frame after the command; the scene goes on when it says no.</summary>
    public virtual bool Wait(ScenarioEngine engine) => false;

    /// <summary>For commands that are more easily told in steps than in questions.</summary>
    public virtual IEnumerator Steps(ScenarioEngine engine)
    {
        yield break;
    }
}

/// <summary>Makes commands out of rows. The program's own are asked first.</summary>
public sealed class CommandParser
{
    private static readonly Dictionary<string, Func<ScenarioRow, ScenarioCommand>> known = new()
    {
        [""] = static row => new TextCommand(row),
        ["Character"] = static row => new CharacterCommand(row),
        ["Bg"] = static row => new BgCommand(row),
        ["BgEvent"] = static row => new BgEventCommand(row),
        ["Sprite"] = static row => new SpriteCommand(row),
        ["SpriteOff"] = static row => new SpriteOffCommand(row),
        ["HideMessageWindow"] = static row => new HideMessageWindowCommand(row),
        ["Wait"] = static row => new WaitCommand(row),
        ["Param"] = static row => new ParamCommand(row),
        ["If"] = static row => new IfCommand(row),
        ["EndIf"] = static row => new EndIfCommand(row),
        ["EndScenario"] = static row => new EndScenarioCommand(row),
    };

    /// <summary>Answers null for names that are not the program's own.</summary>
    public Func<string, ScenarioRow, ScenarioSettings, ScenarioCommand?>? Custom { get; set; }

    /// <exception cref="ScenarioException">The row names no command, or one of its cells is wrong.</exception>
    public ScenarioCommand Create(ScenarioRow row, ScenarioSettings settings) =>
        Custom?.Invoke(row["Command"], row, settings)
        ?? known.GetValueOrDefault(row["Command"])?.Invoke(row)
        ?? throw new ScenarioException($"{row.Place}: there is no command '{row["Command"]}'.");
}
