using System.Diagnostics;
using Vortan.Desktop;
using Vortan.Engine.Drawing;

namespace Vortan.Tour;

/// <summary>A picture to take: its name, and how to get there.</summary>
internal sealed record Stop(string Name, Action<Visitor> Visit);

/// <summary>Saves the pictures, and prints what each of them costs to draw.</summary>
internal sealed class Pictures
{
    private const int Measured = 10;

    private readonly HashSet<string> misfits = [];

    public string Folder { get; set; } = "";

    /// <summary>How many pictures follow each of the others, to judge movement.</summary>
    public int Film { get; set; }

    /// <summary>Frames from one picture of a film to the next.</summary>
    public int Step { get; set; } = 5;

    /// <summary>For smooth edges: 4 as on a machine with a graphics card, 1 as on one without.</summary>
    public int Samples { get; set; } = 4;

    /// <summary>The most rows of a 3D scene that are drawn.</summary>
    public int? Rows { get; set; }

    public bool ListsMisfits { get; set; }

    /// <summary>Keeps every frame, if that is wanted.</summary>
    public FrameLog? Frames { get; set; }

    /// <returns>Whether every stop was reached.</returns>
    public bool Take(Visitor visitor, IReadOnlyList<Stop> stops)
    {
        var (host, failed) = (visitor.Host, 0);
        foreach (var stop in stops)
        {
            var file = Path.Combine(Folder, $"{stop.Name}.png");
            Frames?.Begin(stop.Name);
            try
            {
                stop.Visit(visitor);
                var costs = Measure(visitor);
                Save(host, file);
                for (var picture = 1; picture <= Film; picture++)
                {
                    for (var step = 0; step < Step; step++)
                        visitor.Pass();
                    Save(host, Path.ChangeExtension(file, $"{picture:000}.png"));
                }
                Console.WriteLine($"{file}: {costs}");
            }
            catch (Exception error)
            {
                failed++;
                host.TakePicture().SavePng(file);
                Console.WriteLine($"{file} FAILED: {error.Message}");
            }
            Frames?.End();
        }
        return failed == 0;
    }

    /// <summary>For each frame its time, the processor time of all cores and the bytes allocated; and the memory in use.</summary>
    private static string Measure(Visitor visitor)
    {
        var (clock, bytes) = (Stopwatch.StartNew(), GC.GetAllocatedBytesForCurrentThread());
        var used = Environment.CpuUsage.TotalTime;
        visitor.Frames(Measured);
        var milliseconds = clock.Elapsed.TotalMilliseconds / Measured;
        var cores = (Environment.CpuUsage.TotalTime - used).TotalMilliseconds / Measured;
        var allocated = (GC.GetAllocatedBytesForCurrentThread() - bytes) / Measured;
        return $"{milliseconds:0.0} ms, {cores:0.0} ms of all cores, {allocated} bytes, {visitor.Host.Renderer.Statistics}, {Environment.WorkingSet / 1_000_000} MB";
    }

    public void Save(GameHost host, string file)
    {
        var (samples, view) = (host.Renderer.Samples, SceneView.Of(host.World));
        var rows = view.MostRows;
        (host.Renderer.Samples, view.MostRows) = (Samples, Rows ?? rows);
        host.Frame(0);
        (host.Renderer.Samples, view.MostRows) = (samples, rows);
        host.TakePicture().SavePng(file);
        if (!ListsMisfits)
            return;
        using var _ = host.World.Enter();
        foreach (var misfit in Misfits.On(host.World).Where(misfits.Add))
            Console.WriteLine($"misfit {Path.GetFileNameWithoutExtension(file)} {misfit.ReplaceLineEndings(" ")}");
    }
}
