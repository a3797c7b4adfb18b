namespace Vortan.Game.Debug;

/// <summary>The program's log since <see cref="DebugMenu"/> was first opened, newest lines first.</summary>
public sealed class LogViewer(PageFrame frame, Text log) : LogPage(frame, log)
{
    /// <summary>The least important level to show.</summary>
    public required TabButtonGroup filter { get; init; }

    [Screen("LogViewer")]
    private static SceneObject View(UiKit ui)
    {
        var (lines, log) = Log(ui, 1500);
        var filter = ui.TabGroup(1024, 88, [.. Enum.GetNames<LogLevel>().Select(static name => (Phrase)name)]);
        return ui.Page(PageKind.Over, "Log", frame => new LogViewer(frame, log) { filter = filter }, filter, lines);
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
