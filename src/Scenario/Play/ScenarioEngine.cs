using System.Collections;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Play;

/// <summary>What a scene needs from the sound player. Labels are rows of the sound sheet, the voices of its people are a group.</summary>
public interface IScenarioSounds
{
    void Play(string groupName, string label);
    bool IsPlaying(string groupName, string label);
    void StopGroup(string groupName);
}

/// <summary>The state that the engine shares with the screen around it.</summary>
public sealed class ScenarioUi
{
    public enum State
    {
        Normal,
        Backlog,
        Hidden,
    }

    public State Status { get; set; }
    public bool IsMessageWindowShown { get; set; }

    /// <summary>A touch does not turn the page now.</summary>
    public bool IsInputBlocked { get; set; }
}

/// <summary>
/// Plays scenarios from their sheets, row after row. It knows no window: graphics are scene objects whose kinds the program
/// registers, commands of the program's own come through <see cref="CommandParser.Custom"/>.
/// </summary>
public sealed class ScenarioEngine : Component
{
    private ScenarioLabel? next;
    private bool isLeaving;
    private Routine? playing;

    public ScenarioEngine()
    {
        Words = new(Params);
        Page = new(this);
        Settings = new(Parser);
    }

    public CommandParser Parser { get; } = new();
    public ScenarioSettings Settings { get; private set; }
    public ScenarioParams Params { get; } = new();
    public ScenarioConfig Config { get; } = new();
    public ScenarioWords Words { get; }
    public ScenarioPage Page { get; }
    public ScenarioBacklog Backlog { get; } = new();
    public ScenarioUi Ui { get; } = new();
    public required GraphicManager Graphics { get; init; }
    public IScenarioSounds? Sounds { get; set; }

    /// <summary>Pictures by which one place gives way to the next.</summary>
    public IReadOnlyList<Sprite> RuleTextures { get; set; } = [];

    /// <summary>Movements for which a later one waits.</summary>
    public List<Routine> Added { get; } = [];

    /// <summary>Parts of the screen that scripts call by name.</summary>
    public Dictionary<string, SceneObject> Guis { get; } = [];

    /// <summary>Time to read stands still, for example under a question of the program.</summary>
    public bool IsPaused { get; set; }

    /// <summary>Rows are skipped until the condition before them ends.</summary>
    internal bool IsLeavingOut { get; set; }
    public bool IsEnded => playing is null or { IsDone: true };

    /// <summary>Replaces everything that can be played. What is on the screen stays.</summary>
    public void Boot(IEnumerable<ScenarioChapter> chapters)
    {
        EndScenario();
        Settings = new ScenarioSettings(Parser).Import(chapters);
        Graphics.Boot(this);
    }

    /// <summary>Plays from a label on, also out of a scene that is under way. Without such a label the scene is over.</summary>
    public void JumpTo(string label)
    {
        next = Settings.Label(label);
        if (next == null)
            Log.Warning($"No scene begins with the label {label}.");
        isLeaving = true;
        if (IsEnded)
            playing = Run(Play());
    }

    /// <summary>The row that is being executed was the last one.</summary>
    internal void Finish() => (next, isLeaving) = (null, true);

    public void EndScenario()
    {
        Stop(playing);
        Added.Clear();
        Page.Close();
        (Ui.IsMessageWindowShown, Ui.IsInputBlocked) = (false, false);
    }

    private IEnumerator Play()
    {
        while (next != null)
        {
            var label = next;
            (next, isLeaving, IsLeavingOut) = (null, false, false);
            for (var page = 0; page < label.Pages.Count && !isLeaving; page++)
            {
                Page.Begin(page, label.Pages[page]);
                foreach (var command in label.Pages[page])
                {
                    if (IsLeavingOut && command is not EndIfCommand)
                        continue;
                    yield return Execute(command);
                    if (isLeaving)
                        break;
                }
            }
            if (!isLeaving)
                next = label.Next;
        }
        Page.Close();
        Ui.IsMessageWindowShown = false;
    }

    private IEnumerator Execute(ScenarioCommand command)
    {
        // One row that fails must not end the scene.
        try
        {
            command.DoCommand(this);
        }
        catch (Exception error) when (error is ScenarioException or FormatException)
        {
            Log.Error($"{command.Row.Place} failed", error);
        }
        yield return command.Steps(this);
        while (command.Wait(this))
            yield return null;
    }
}
