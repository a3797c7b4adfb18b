using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;

namespace Vortan.Game.StartUp;

public sealed partial class Title
{
    private const string SystemVoices = "sys_vc";
    private const int CallCue = 0,
        GameStartCue = 1,
        DecideCue = 0;

    private SoundPlayer Voice => Get<SoundPlayer>() ?? Owner.Add(new SoundPlayer());

    public override void FadeinStart()
    {
        Run(Call());
        base.FadeinStart();
    }

    /// <summary>Somebody calls out, and the music steps back for it. It does not wait: a slow machine would be silent for long.</summary>
    private IEnumerator Call()
    {
        const float Moment = .2f;
        if (Chosen?.titlecall_voice is not { Length: > 0 } call)
            yield break;
        yield return Speak(call, CallCue);
        while (Voice.IsPlayingAnything())
        {
            General.Sounds.Hush(Moment);
            yield return null;
        }
    }

    private IEnumerator Speak(string sheet, int cue)
    {
        yield return AssetHolderRoot.Instance.LoadCueSheet(sheet);
        Voice.PlaySound(sheet, cue, isVoice: true);
    }
}
