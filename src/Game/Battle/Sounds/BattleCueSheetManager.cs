using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;

namespace Vortan.Game.Battle.Sounds;

/// <summary>The cue sheets that one battle plays from. They are brought while it loads, and let go with it.</summary>
public sealed class BattleCueSheetManager : IDisposable
{
    public const string commonCueSheetName = "btl_cmn";

    private readonly List<string> names = [commonCueSheetName];
    private bool isRegistered;

    public IReadOnlyList<string> GetCueSheetNameList() => names;

    public void Register(string? cueSheet)
    {
        if (!string.IsNullOrEmpty(cueSheet) && !names.Contains(cueSheet))
            names.Add(cueSheet);
    }

    /// <summary>Makes the sounds of all sheets ready, on other threads.</summary>
    public void RegisterCueSheets()
    {
        isRegistered = true;
        // Every battle needs the common sounds, and making them takes a second.
        CueSheetWrapper.Keep(commonCueSheetName);
        foreach (var name in names)
            CueSheetWrapper.RegisterCueSheet(name, AssetHolderRoot.Instance.GetDownloadingStreamingPath(name));
    }

    public void Dispose()
    {
        if (!isRegistered)
            return;
        foreach (var name in names)
            CueSheetWrapper.UnregisterCueSheet(name);
    }
}
