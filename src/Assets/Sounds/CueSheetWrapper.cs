using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Sound;

namespace Vortan.Assets.Sounds;

/// <summary>The cue sheets from which sounds can be played at the moment, by name.</summary>
public static class CueSheetWrapper
{
    private const int MostLatest = 8;

    private sealed class Registered
    {
        public readonly Dictionary<string, Task<CueSheet?>> Sheets = [];
        public readonly HashSet<string> Kept = [];
        public readonly List<string> Latest = [];
    }

    private static Registered All
    {
        get
        {
            var world = World.Current;
            if (world.FindService<Registered>() is not { } registered)
                world.AddService(registered = new Registered());
            return registered;
        }
    }

    private static Dictionary<string, Task<CueSheet?>> Sheets => All.Sheets;

    /// <summary>
    /// Reads a sheet on another thread and makes its short sounds ready. The first sheet of a name stays; a name whose file
    /// was missing may be registered again.
    /// </summary>
    public static void RegisterCueSheet(string cueSheetName, string cueSheetPath)
    {
        if (cueSheetName == "" || IsRegistered(cueSheetName))
            return;
        var isHeard = IsHeard;
        Sheets[cueSheetName] =
            cueSheetPath == ""
                ? Task.FromResult<CueSheet?>(null)
                : Task.Run(() =>
                {
                    try
                    {
                        return Prepare(CueSheet.Read(File.ReadAllBytes(cueSheetPath)), isHeard);
                    }
                    catch (Exception error)
                        when (error is IOException or UnauthorizedAccessException or InvalidDataException or System.Text.Json.JsonException)
                    {
                        Log.Error($"The cue sheet {cueSheetName} cannot be read", error);
                        return null;
                    }
                });
    }

    /// <summary>A sheet that the program already has.</summary>
    public static void RegisterCueSheet(CueSheet sheet)
    {
        if (!IsRegistered(sheet.Name))
            Sheets[sheet.Name] = Task.FromResult<CueSheet?>(Prepare(sheet, IsHeard));
    }

    /// <summary>Makes a long piece on another thread, so that it can begin at once when this has ended.</summary>
    public static Task MakeAsync(string cueSheetName, int cueId = 0) =>
        IsHeard && Find(cueSheetName) is { } sheet
            ? Task.Run(async () => (await sheet.ConfigureAwait(false))?.Render(cueId))
            : Task.CompletedTask;

    /// <summary>The same, but of a long piece only the beginning is waited for.</summary>
    public static Task MakeFirstAsync(string cueSheetName, int cueId = 0) =>
        IsHeard && Find(cueSheetName) is { } sheet
            ? Task.Run(async () => (await sheet.ConfigureAwait(false))?.RenderFirst(cueId))
            : Task.CompletedTask;

    /// <summary>Null while the sheet is being read.</summary>
    public static CueSheet? Get(string cueSheetName) =>
        Find(cueSheetName) is { IsCompletedSuccessfully: true, Result: { } sheet } ? sheet : null;

    /// <summary>Several screens need this sheet: it stays loaded until the game ends.</summary>
    public static void Keep(string cueSheetName) => All.Kept.Add(cueSheetName);

    /// <summary>The same, but only the latest few stay: menus show one fighter after another, and each has a megabyte of calls.</summary>
    public static void KeepLatest(string cueSheetName)
    {
        var latest = All.Latest;
        latest.Remove(cueSheetName);
        latest.Add(cueSheetName);
        if (latest.Count <= MostLatest)
            return;
        var oldest = latest[0];
        latest.RemoveAt(0);
        UnregisterCueSheet(oldest);
    }

    public static void UnregisterCueSheet(string cueSheetName)
    {
        if (!All.Kept.Contains(cueSheetName) && !All.Latest.Contains(cueSheetName))
            Sheets.Remove(cueSheetName);
    }

    /// <summary>Null for unknown names.</summary>
    internal static Task<CueSheet?>? Find(string cueSheetName) =>
        Sheets.GetValueOrDefault(cueSheetName) is { } sheet && sheet is not { IsCompletedSuccessfully: true, Result: null } ? sheet : null;

    private static bool IsRegistered(string name) => Find(name) != null;

    /// <summary>Sounds take long to make, and aren't needed without a mixer.</summary>
    private static bool IsHeard => World.Current.FindService<ISoundMixer>() != null;

    private static CueSheet Prepare(CueSheet sheet, bool isHeard)
    {
        if (isHeard)
            _ = sheet.PrepareAsync();
        return sheet;
    }
}
