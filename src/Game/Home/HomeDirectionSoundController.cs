using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;

namespace Vortan.Game.Home;

/// <summary>Music and lines of the short plays that introduce a fighter. Their sheets are brought for the play alone.</summary>
public sealed class HomeDirectionSoundController : Component
{
    private readonly HashSet<string> cueSheets = [];

    public required SoundPlayer bgmPlayer { get; init; }

    public void AddCueSheet(string cue) => cueSheets.Add(cue);

    public Routine LoadSound(Action? onFinish = null)
    {
        return Run(Steps());

        IEnumerator Steps()
        {
            foreach (var name in cueSheets)
                yield return AssetHolderRoot.Instance.LoadCueSheet(name);
            onFinish?.Invoke();
        }
    }

    /// <summary>The next play brings its own list.</summary>
    public void UnloadSound()
    {
        foreach (var name in cueSheets)
            CueSheetWrapper.UnregisterCueSheet(name);
        cueSheets.Clear();
    }

    public void PlayBGM(string bgmCue, int cueID = 0)
    {
        if (cueSheets.Contains(bgmCue))
            bgmPlayer.PlaySound(bgmCue, cueID);
    }

    public void StopBGM(bool immediately = false) => bgmPlayer.StopSoundAll(immediately);
}
