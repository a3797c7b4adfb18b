using Vortan.Game.Menus;

namespace Vortan.Game.StartUp;

/// <summary>The first question of all: which language. Then the start-up begins again in it.</summary>
public sealed class LanguageSelectFlow : SceneBase
{
    [Screen("LanguageSelectFlow")]
    private static SceneObject View(UiKit ui) =>
        ui.Screen(
            _ => new LanguageSelectFlow { sceneType = SceneType.Loading, bgmState = (int)MenuSounds.BgmState.Menu },
            StartPictures.Loading(ui)
        );

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());
    }

    private IEnumerator Steps()
    {
        var saved = UserDataRoot.Instance.localSaveData;
        var view = saved.common.other.viewLanguage_;
        // The dialog speaks the chosen language already, and the options change it at any time: nobody has to say it twice.
        yield return Root.Ask<LanguageSelect>(
            static dialog => dialog.Setting(isAdvertising: true),
            dialog => view = dialog.SelectViewLanguage
        );
        saved.common.UpdateViewLanguage(view);
        saved.userData.UpdateLoginLanguage(UserData.languageISO639Codes[(int)view].ToUpperInvariant());
        yield return saved.userData.SaveProc();
        yield return saved.common.SaveProc();
        Root.ChangeInstantScene("LocalizeLoad");
    }
}
