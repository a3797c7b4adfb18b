using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;

namespace Vortan.Game.Home;

/// <summary>Music and lines of the short plays that introduce a fighter. Their sheets are brought for the play alone.</summary>
public sealed class HomeDirectionSoundController : Component
{
    private readonly List<string> bgmCueSheetList = [],
        voiceCueSheetList = [];

    public required SoundPlayer bgmPlayer { get; init; }
    public required SoundPlayer voicePlayer { get; init; }

    public void AddCueSheet(string cue, bool isVoice)
    {
        var list = isVoice ? voiceCueSheetList : bgmCueSheetList;
        if (!list.Contains(cue))
            list.Add(cue);
    }

    public Routine LoadSound(Action? onFinish = null)
    {
        return Run(Steps());

        IEnumerator Steps()
        {
            foreach (var name in AllSheets)
                yield return AssetHolderRoot.Instance.LoadCueSheet(name);
            onFinish?.Invoke();
        }
    }

    /// <summary>The next play brings its own list.</summary>
    public void UnloadSound()
    {
        foreach (var name in AllSheets)
            CueSheetWrapper.UnregisterCueSheet(name);
        bgmCueSheetList.Clear();
        voiceCueSheetList.Clear();
    }

    public void PlayBGM(string bgmCue, int cueID = 0)
    {
        if (bgmCueSheetList.Contains(bgmCue))
            bgmPlayer.PlaySound(bgmCue, cueID);
    }

    public void StopBGM(bool immediately = false) => bgmPlayer.StopSoundAll(immediately);

    public void PlayVoice(string voiceCue, int cueID = 0)
    {
        if (voiceCueSheetList.Contains(voiceCue))
            voicePlayer.PlaySound(voiceCue, cueID, isVoice: true);
    }

    private IEnumerable<string> AllSheets => bgmCueSheetList.Concat(voiceCueSheetList);
}
