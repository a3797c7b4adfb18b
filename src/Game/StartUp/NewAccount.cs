/*
 * Creates the player's account on the server in a fixed order: the account file is saved before
 * the request, and code, options and tutorial step follow only once the account exists.
 */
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
        var (account, language) = (Saved.userData, Saved.common.other.viewLanguage_);
        account.UpdateLoginLanguage(UserData.languageISO639Codes[(int)language].ToUpperInvariant());
        yield return AccountFile.Save(root);

        yield return Server.CreateUser();
        if (!account.isCreateUser)
            yield break;
        yield return Server.GetUserCode();
        yield return Server.SetOptions(new SetOptionsRequest(0, new UserSetting(LanguageSelect.GetLanguageId(language))));
        // At least 1 is sent: a group of 0 becomes 1, a group of 3 stays 3.
        yield return root.UpdateTutorialGroupProc(Math.Max(1, Player.Tutorial.GroupId));
        yield return AccountFile.Save(root);
        yield return Saved.Save();
    }
}
