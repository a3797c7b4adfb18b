/*
 * Asks for the view and voice language, and repeats the question until the player confirms the
 * pair. Steps then stores both, enters the login language and saves, and LocalizeLoad runs the
 * start-up again with the new choice.
 */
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
        var (view, voice) = (Saved.common.other.viewLanguage_, Saved.common.other.voiceLanguage_);
        for (var isSure = false; !isSure; )
        {
            yield return Root.Ask<LanguageSelect>(
                static dialog => dialog.Setting(isAdvertising: true),
                dialog => (view, voice) = (dialog.SelectViewLanguage, dialog.SelectVoiceLanguage)
            );
            // A no leaves isSure false, and the loop asks again. The message number follows the
            // view language: an id of 2 gives 107 + 20 = 127.
            yield return LanguageSelect.Confirm(
                Root,
                Kind.TIT,
                107 + 10 * LanguageSelect.GetLanguageId(view),
                view,
                voice,
                isYes => isSure = isYes
            );
        }
        Saved.common.UpdateViewLanguage(view);
        Saved.common.UpdateVoiceLanguage(voice);
        // LocalizeLoad asks for a language while there is neither an account nor a login language,
        // so this entry keeps it from coming back here.
        Saved.userData.UpdateLoginLanguage(UserData.languageISO639Codes[(int)view].ToUpperInvariant());
        // In this order, a program that ends in between asks again.
        yield return Saved.common.SaveProc();
        yield return Saved.userData.SaveProc();
        Root.Open<LocalizeLoad>();
    }
}
