using Vortan.Data.Files;

namespace Vortan.Data.Device;

/// <summary>
/// Keeps secrets of the player apart from save files, which players may copy or send to others: one file for each, in a folder that only
/// the user may open.
/// </summary>
public sealed class CredentialStore(string folder)
{
    public string? Get(string name)
    {
        try
        {
            return File.Exists(PathOf(name)) ? FileCodec.ToText(File.ReadAllBytes(PathOf(name))) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error($"A secret cannot be read:{name}", error);
            return null;
        }
    }

    public void Set(string name, string secret)
    {
        if (Get(name) == secret)
            return;
        PrivateFolder.Create(folder);
        FileCodec.WriteWhole(PathOf(name), FileCodec.FromText(secret));
    }

    public void Delete(string name)
    {
        if (Directory.Exists(folder))
            File.Delete(PathOf(name));
    }

    private string PathOf(string name) => Path.Combine(folder, FileCodec.GetHash(name));
}
