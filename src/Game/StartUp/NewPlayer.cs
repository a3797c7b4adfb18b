using System.Collections;
using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Net;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.StartUp;

/// <summary>Makes an account on a device that has none.</summary>
public sealed class NewPlayer(SceneRoot root)
{
    private static UserDataRoot User => UserDataRoot.Instance;

    public IEnumerator Create(Action onCreated)
    {
        var isWilling = true;
        yield return root.Ask<CommonDialog>("CommonDialog", dialog =>
        {
            string Word(int id) => Words.Of(root.World, Kind.TIT, id);
            dialog.Setting(Word(500), Word(501));
            dialog.Left.Setup(Word(503), () => isWilling = false);
            dialog.Right.Setup(Word(502), null);
        });
        if (!isWilling) yield break;

        var account = User.localSaveData.userData;
        // Without an answer from the server there is no account yet: the next try begins with the same keys.
        if (account.guid == "") account.UpdateGuidAndKey(Guid.NewGuid().ToString(), Guid.NewGuid().ToString());
        var language = User.localSaveData.common.other.viewLanguage_;
        account.UpdateLoginLanguage(UserData.languageISO639Codes[(int)language].ToUpperInvariant());

        var server = ClientRequest.Instance;
        yield return server.CreateUser();
        if (!account.isCreateUser) yield break;
        yield return server.GetUserCode();
        yield return server.SetOptions(new SetOptionsRequest(0, new UserSetting((byte)language)));
        yield return server.SetValue(new SetValueRequest(0, UserData.TutorialData.TUTORIAL_FIRST_KEY, $"{Math.Max(1, User.UserData.Tutorial.GroupId)}"));
        yield return account.SaveProc();
        onCreated();
    }
}
