using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;

namespace Vortan.Game.Home;

/// <summary>The lines of fighters who are introduced. Their sheets are brought for the introduction alone.</summary>
public sealed class HomeDirectionSoundController : Component
{
    private readonly HashSet<string> cueSheets = [];

    public void AddCueSheet(string cue) => cueSheets.Add(cue);

    public IEnumerator LoadSound()
    {
        foreach (var name in cueSheets)
            yield return AssetHolderRoot.Instance.LoadCueSheet(name);
    }

    public void UnloadSound()
    {
        foreach (var name in cueSheets)
            CueSheetWrapper.UnregisterCueSheet(name);
        cueSheets.Clear();
    }
}
