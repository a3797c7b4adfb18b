using Vortan.Api;
using Vortan.Game.Accounts;
using Vortan.Game.Menus;
using Vortan.Game.Tutorial;

namespace Vortan.Game.StartUp;

/// <summary>Makes the account whose keys this device has chosen.</summary>
public static class NewAccount
{
    public static IEnumerator Create(SceneRoot root)
    {
        var (saved, server) = (Saved, Server);
        var (account, language) = (saved.userData, saved.common.other.viewLanguage_);
        account.UpdateLoginLanguage(UserData.languageISO639Codes[(int)language].ToUpperInvariant());
        yield return AccountFile.Save(root);

        yield return server.CreateUser();
        if (!account.isCreateUser)
            yield break;
        yield return server.GetUserCode();
        yield return server.SetOptions(new SetOptionsRequest(0, new UserSetting(LanguageSelect.GetLanguageId(language))));
        yield return root.UpdateTutorialGroupProc(Math.Max(1, Player.Tutorial.GroupId));
        yield return AccountFile.Save(root);
        yield return saved.Save();
    }
}
