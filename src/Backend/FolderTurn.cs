namespace Vortan.Backend;

/// <summary>Programs that share a folder take turns at making what lies in it.</summary>
internal sealed class FolderTurn : IDisposable
{
    private const int Tries = 300,
        PauseMs = 50;

    private readonly FileStream file;

    private FolderTurn(FileStream file) => this.file = file;

    /// <exception cref="IOException">The other one does not come to an end, or the disk cannot be written.</exception>
    public static async Task<FolderTurn> Take(string folder)
    {
        var path = Path.Combine(folder, "turn");
        for (var left = Tries; ; left--)
        {
            // The system lets go of the file when its program ends, however that happens.
            try
            {
                return new FolderTurn(new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
            }
            catch (IOException) when (left > 0 && File.Exists(path))
            {
                await Task.Delay(PauseMs);
            }
        }
    }

    public void Dispose() => file.Dispose();
}
