using Vortan.Data.Files;
using Vortan.Data.Save;

namespace Vortan.Game.Debug;

/// <summary>
/// The program's log since <see cref="DebugMenu"/> was first opened, newest lines first. Also shows which answers of the servers still
/// serve, and what a save holds.
/// </summary>
public sealed class LogViewer(PageFrame frame, Text log) : LogPage(frame, log)
{
    /// <summary>The least important level to show.</summary>
    public required TabButtonGroup filter { get; init; }

    [Screen("LogViewer")]
    private static SceneObject View(UiKit ui)
    {
        LogViewer page = null!;
        var (lines, log) = Log(ui, 1380);
        var save = ui.Field("Name of a save, like Common", 676, 96);
        save.Submitted += name => page.ReadSave(name);
        var answers = Tool(ui, "Answers", () => page.Replace(Player.PrintAllApiRequest()));
        var filter = ui.TabGroup(1024, 88, [.. Enum.GetNames<LogLevel>().Select(static name => (Phrase)name)]);
        return ui.Page(
            PageKind.Over,
            "Log",
            frame => page = new LogViewer(frame, log) { filter = filter },
            filter,
            ui.Row(20, save, answers),
            lines
        );
    }

    /// <param name="name">The sections of the local save may go by their own name alone.</param>
    private void ReadSave(string name)
    {
        var texts = new[] { name, $"{nameof(LocalSaveData)}+{name}" }.Select(static full =>
            LocalSave.DebugMasterLoad(LocalSave.Current.PathOf(FileCodec.GetHash(full)))
        );
        Replace(texts.FirstOrDefault(static text => text != "") ?? $"There is no save \"{name}\".");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        filter.Setup((int)LogLevel.Info);
        filter.SetOnTabChangeEvent(_ => Show());
    }

    protected override void Show()
    {
        var least = (LogLevel)filter.currentIndex;
        if (Root.Get<FrameFigures>() is { } figures)
            Replace(
                string.Join(
                    '\n',
                    figures.NewestFirst.Where(line => line.Level >= least).Select(static line => $"{line.Level}: {line.Text}")
                )
            );
    }
}
