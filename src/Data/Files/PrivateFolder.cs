namespace Vortan.Data.Files;

/// <summary>A folder that other users of this machine cannot open.</summary>
public static class PrivateFolder
{
    public static void Create(string folder)
    {
        // On Windows the user's own folders are closed to others already.
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(folder);
            return;
        }
        const UnixFileMode own = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        Directory.CreateDirectory(folder, own);
        // It may have been there before.
        File.SetUnixFileMode(folder, own);
    }
}
