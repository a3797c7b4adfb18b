using System.Collections;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Play;

public enum PageStatus
{
    None,
    Typing,
    Waiting,
}

/// <summary>The present words, their speaker, and how much of them is shown.</summary>
public sealed class ScenarioPage(ScenarioEngine engine)
{
    public const string VoiceGroup = "Voice";

    /// <summary>Before a page turns by itself, however short it is.</summary>
    private const float LeastReading = .8f;
    private const char FirstOfEastAsia = '\u2E80';

    private TypedText words = new("");
    private bool isTouched,
        isOpen;
    private float reading;

    public event Action<ScenarioPage>? BeginPage,
        BeginText,
        ChangeText,
        CompleteText,
        TrigInput,
        ChangeStatus;

    /// <summary>In its label, from 0.</summary>
    public int Number { get; private set; }

    /// <summary>This page has spoken words.</summary>
    public bool HasText { get; private set; }
    public string CharacterLabel { get; private set; } = "";

    /// <summary>The speaker's look, if there is one.</summary>
    public ScenarioRow? Character { get; private set; }
    public string NameText { get; private set; } = "";

    /// <summary>Label of what is heard with the words; empty for silence.</summary>
    public string Voice { get; private set; } = "";

    /// <summary>With the marks that ask for an entrance of the window.</summary>
    public string WindowName { get; private set; } = "";
    public string Text => words.Text;
    public int VisibleEnd => words.Visible;

    /// <summary>The player touched the picture while nothing was said, to go on to the next words.</summary>
    public bool IsHurried { get; private set; }

    /// <summary>Set while a touch is told about, it keeps that touch from turning the page.</summary>
    public bool IsBarrier { get; set; }

    public PageStatus Status
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            ChangeStatus?.Invoke(this);
        }
    }

    /// <summary>Starts the reading time again.</summary>
    public void ResetWaitTime() => reading = 0;

    /// <summary>The reader touches the page: first all words are there, then the page turns.</summary>
    public void Touch()
    {
        if (Status == PageStatus.None)
        {
            IsHurried = true;
            return;
        }
        if (engine.Ui.IsInputBlocked)
            return;
        if (Status == PageStatus.Typing)
        {
            words.Complete();
            CompleteText?.Invoke(this);
            // This touch turns no page, and the next one is free to.
            IsBarrier = false;
            return;
        }
        TrigInput?.Invoke(this);
        isTouched = !IsBarrier;
        IsBarrier = false;
    }

    internal void Begin(int number, IReadOnlyList<ScenarioCommand> commands)
    {
        (Number, HasText, isOpen) = (number, commands.Any(static command => command is TextCommand), false);
        BeginPage?.Invoke(this);
    }

    internal IEnumerator Tell(TextCommand text)
    {
        var row = text.Row;
        (CharacterLabel, WindowName, Voice) = (row["Arg1"], row["WindowType"], row["Voice"]);
        Character = CharacterLabel == "" ? null : engine.Settings.Character(CharacterLabel, row["Arg2"]);
        NameText = engine.Words.Expand(Character?.Text("NameText", CharacterLabel) ?? CharacterLabel);
        var more = engine.Words.Expand(row["Text"]);
        // A page that goes on keeps what was said.
        var before = isOpen ? words.Text + "\n" : "";
        words = new TypedText(before + more);
        while (words.Visible < before.Length)
            words.Advance(1, before.Length);
        engine.Backlog.Add(new BacklogEntry(NameText, engine.Words.Spoken(row["Text"]), CharacterLabel, Voice));
        engine.Ui.IsMessageWindowShown = true;
        if (Voice != "")
            engine.Sounds?.Play(VoiceGroup, Voice);
        if (!isOpen)
            BeginText?.Invoke(this);
        isOpen = true;
        ChangeText?.Invoke(this);

        (Status, IsHurried) = (PageStatus.Typing, false);
        for (; !words.IsComplete; words.Advance(engine.World.Clock.Delta, engine.Config.TextSpeed))
            yield return null;
        if (text.EndsPage)
        {
            Status = PageStatus.Waiting;
            (isTouched, reading) = (false, 0);
            var letters = more.Length + more.Count(static letter => letter >= FirstOfEastAsia);
            while (
                !isTouched
                && !(
                    engine.Config.IsAutoPage && !engine.Ui.IsInputBlocked && reading > LeastReading + letters * engine.Config.AutoPageSpeed
                )
            )
            {
                yield return null;
                if (!engine.IsPaused && !engine.World.IsInBackground)
                    reading += engine.World.Clock.Delta;
            }
        }
        Status = PageStatus.None;
    }

    internal void Close() => (Status, words, IsHurried) = (PageStatus.None, new(""), false);
}
