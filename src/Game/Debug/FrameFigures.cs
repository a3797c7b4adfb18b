using System.Collections.Concurrent;
using System.Diagnostics;
using Vortan.Engine.Input;

namespace Vortan.Game.Debug;

/// <summary>Shows frame times, memory, how long the last screen took to open, and the newest errors, over any screen.</summary>
internal sealed class FrameFigures : Component
{
    private const float Interval = .5f;
    private const int MostErrors = 2,
        MostLines = 500;

    /// <summary>Log lines, oldest first. Other threads add some. Traces are many, and would push errors out of the other lines.</summary>
    private readonly ConcurrentQueue<Line> lines = new(),
        traces = new();

    public readonly record struct Line(long Time, LogLevel Level, string Text);

    public IEnumerable<Line> NewestFirst => lines.Concat(traces).OrderByDescending(static line => line.Time);

    private float seconds,
        longest;
    private double left,
        arrived;
    private int frames;
    private bool isLoading;
    private string loadTime = "",
        sceneTime = "";

    public required Text words { get; init; }

    public static FrameFigures Build(UiKit ui, SceneObject root)
    {
        var words = UiKit.At(ui.Label("", new TextStyle(26, 800) { Outline = 3 }, Tint.White, 1040, Align.Center), .5f, 1, 0, -20);
        words.Owner.Active = false;
        var canvas = ui.Node("figures", 0, 0, words).Add(new Canvas { SortingOrder = short.MaxValue });
        canvas.Owner.SetParent(root);
        canvas.Owner.SetLayer(GeneralRoot.PanelLayer);
        return new() { words = words };
    }

    protected override void OnCreate() => Log.Written += Hear;

    protected override void OnDestroy() => Log.Written -= Hear;

    private void Hear(LogLevel level, string text)
    {
        var list = level == LogLevel.Trace ? traces : lines;
        list.Enqueue(new(Stopwatch.GetTimestamp(), level, text));
        while (list.Count > MostLines)
            list.TryDequeue(out _);
    }

    protected override void OnUpdate()
    {
        WatchLoading();
        if (InputQueue.Of(World).WasPressed(Key.F2))
            words.Owner.Active = !words.Owner.Active;
        seconds += World.Clock.Delta;
        longest = Math.Max(longest, World.Clock.Delta);
        frames++;
        if (seconds < Interval)
            return;
        words.Content = string.Join(
            '\n',
            [
                $"{frames / seconds:0} fps, longest {longest * 1000:0} ms",
                MemoryUse(GC.GetTotalMemory(false) / 1e6f, Environment.WorkingSet / 1e6f, GetActiveMemorySize() / 1e6f),
                $"{loadTime} {sceneTime}",
                .. lines
                    .Where(static line => line.Level == LogLevel.Error)
                    .TakeLast(MostErrors)
                    .Reverse()
                    .Select(static line => line.Text.Split('\n')[0]),
            ]
        );
        (seconds, longest, frames) = (0, 0, 0);
    }

    /// <summary>Megabytes of live objects, of the whole process, and those that the machine has left.</summary>
    private static string MemoryUse(float used, float active, float free) =>
        $"{used:0}MB/{active:0}MB {MathF.Ceiling(used / active * 100)}% free {free:0}MB";

    /// <summary>The bytes that the machine has left for programs.</summary>
    private static long GetActiveMemorySize()
    {
        var memory = GC.GetGCMemoryInfo();
        return Math.Max(0, memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes);
    }

    private static string Seconds(string name, double seconds) => $"{name}:{Math.Ceiling(seconds * 100) / 100}sec";

    /// <summary>Logs how long the last screen was open, and how long the next one took from the touch until it was ready.</summary>
    private void WatchLoading()
    {
        var screens = SceneRoot.Instance;
        if (screens.isChange == isLoading)
            return;
        isLoading = screens.isChange;
        var now = World.Clock.Time;
        if (isLoading)
            (left, sceneTime) = (now, Seconds("total", now - arrived));
        else
            (arrived, loadTime) = (now, Seconds($"{screens.activeScene?.sceneTag}", now - left));
    }
}
