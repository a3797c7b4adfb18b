using Vortan.Engine.UI;

namespace Vortan.Engine.Desktop;

/// <summary>What the last picture cost. The causes say why the interface needed its draw calls.</summary>
public sealed class FrameStatistics
{
    private readonly int[] flushes = new int[Enum.GetValues<FlushCause>().Length];

    public int DrawCalls { get; private set; }
    public int Triangles { get; private set; }

    /// <summary>Transfers of textures and vertices to the GPU, and their size.</summary>
    public int Uploads { get; private set; }
    public long UploadedBytes { get; private set; }

    /// <summary>How many draw calls of the interface began for this reason.</summary>
    public int Flushes(FlushCause cause) => flushes[(int)cause];

    internal void Clear()
    {
        (DrawCalls, Triangles, Uploads, UploadedBytes) = (0, 0, 0, 0);
        Array.Clear(flushes);
    }

    internal void CountDraw(int corners)
    {
        DrawCalls++;
        Triangles += corners / 3;
    }

    internal void CountUpload(long bytes)
    {
        Uploads++;
        UploadedBytes += bytes;
    }

    internal void CountFlush(FlushCause cause) => flushes[(int)cause]++;

    public override string ToString() =>
        $"draws={DrawCalls} uploads={Uploads} triangles={Triangles} flushes={string.Join(',', Enum.GetValues<FlushCause>().Where(c => Flushes(c) > 0).Select(c => $"{c}:{Flushes(c)}"))}";
}
