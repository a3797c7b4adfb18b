using Vortan.Game.Menus;

namespace Vortan.Game.StartUp;

/// <summary>The first question of all: which language. Then the start-up begins again in it.</summary>
public sealed class LanguageSelectFlow : SceneBase
{
    [Screen("LanguageSelectFlow", WithoutHeader = true)]
    private static SceneObject View(UiKit ui) => ui.Screen(_ => new LanguageSelectFlow { sceneType = SceneType.Loading, bgmState = (int)MenuSounds.BgmState.None }, StartPictures.Loading(ui));

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());
    }

    private IEnumerator Steps()
    {
        var (saved, isYes) = (UserDataRoot.Instance.localSaveData, false);
        var (view, voice) = (saved.common.other.viewLanguage_, saved.common.other.voiceLanguage_);
        while (!isYes)
        {
            yield return Root.Ask<LanguageSelect>(static dialog => dialog.Setting(isAdvertising: true), dialog => (view, voice) = (dialog.SelectViewLanguage, dialog.SelectVoiceLanguage));
            yield return Root.Ask<CommonDialog>(dialog =>
            {
                var first = 10 * LanguageSelect.GetLanguageId(view);
                dialog.Setting(Kind.TIT, 107 + first, LanguageSelect.NameOf(World, view), LanguageSelect.VoiceOf(World, view, voice));
                dialog.Left.Setup(Words.Of(World, Kind.TIT, 109 + first), null);
                dialog.Right.Setup(Words.Of(World, Kind.TIT, 108 + first), () => isYes = true);
            });
        }
        saved.common.UpdateViewLanguage(view);
        saved.common.UpdateVoiceLanguage(voice);
        saved.userData.UpdateLoginLanguage(UserData.languageISO639Codes[(int)view].ToUpperInvariant());
        yield return saved.userData.SaveProc();
        yield return saved.common.SaveProc();
        Root.ChangeScene("LocalizeLoad", type: SceneRoot.SceneChangeProductionType.None);
    }
}
