/*
 * Runs the title's entrance: both fighters come in while the title call is spoken, and the menu
 * music waits until the voice is silent.
 */
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;

namespace Vortan.Game.StartUp;

public sealed partial class Title
{
    private const string SystemVoices = "sys_vc";
    private const int CallCue = 0,
        GameStartCue = 1;

    private SoundPlayer Voice => GetOrAdd<SoundPlayer>();

    public override void FadeinStart()
    {
        Run(Call());
        // With nothing chosen, type 0 picks the entrance state "0".
        foreach (var side in new[] { left, right })
            Run(side.ComeIn(Chosen?.type_id ?? 0));
        base.FadeinStart();
    }

    /// <summary>The music begins after the call.</summary>
    private IEnumerator Call()
    {
        if (Chosen?.titlecall_voice is { Length: > 0 } call)
            yield return Speak(call, CallCue);
        // Without a call to speak, this falls through to the music once nothing else is playing.
        while (Voice.IsPlayingAnything())
            yield return null;
        General.Sounds.PlayBgm(MenuSounds.BgmState.Menu);
    }

    private IEnumerator Speak(string sheet, int cue)
    {
        yield return AssetHolderRoot.Instance.LoadCueSheet(sheet);
        Voice.PlaySound(sheet, cue, isVoice: true);
    }
}
