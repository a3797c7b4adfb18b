using Vortan.Engine.UI;

namespace Vortan.Engine.Desktop;

/// <summary>What the last frame cost. Read by the tour and the measurements.</summary>
public sealed class FrameStatistics
{
    public int DrawCalls { get; internal set; }
    public int Uploads { get; internal set; }
    public int Triangles { get; internal set; }
    /// <summary>Why the interface needed new draw calls.</summary>
    public int[] Flushes { get; } = new int[Enum.GetValues<FlushCause>().Length];

    internal void Clear()
    {
        (DrawCalls, Uploads, Triangles) = (0, 0, 0);
        Array.Clear(Flushes);
    }

    public override string ToString() => $"draws={DrawCalls} uploads={Uploads} triangles={Triangles} flushes={string.Join('/', Flushes)}";
}
