using System.Collections;
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Data.Master;
using Vortan.Game.Shell;

namespace Vortan.Game.StartUp;

public sealed partial class Title
{
    private const int CallCue = 0;

    public override void FadeinStart()
    {
        Run(BGMWait());
        base.FadeinStart();
    }

    /// <summary>Somebody calls out first, and then the music begins.</summary>
    private IEnumerator BGMWait()
    {
        if (DataBaseRoot.Original.title_setting.GetData(User.localSaveData.titleCharacter.TitleSettingCacheId)?.titlecall_voice is { Length: > 0 } call)
        {
            yield return AssetHolderRoot.Instance.LoadCueSheet(call);
            var player = Get<SoundPlayer>() ?? Owner.Add(new SoundPlayer());
            var playing = player.PlaySound(call, CallCue, isVoice: true);
            while (player.IsPlaying(playing)) yield return null;
        }
        General.Sounds.PlayBgm(MenuSounds.BgmState.Menu);
    }
}
