using System.Collections;
using Vortan.Api;
using Vortan.Core;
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
        yield return AskName();
        onCreated();
    }

    /// <summary>Asks until the server likes the name. The account exists already, so closing the dialog only leaves it unnamed.</summary>
    private IEnumerator AskName()
    {
        while (true)
        {
            var (name, isAccepted) = ("", false);
            yield return root.Ask<NameInputDialog>("NameInputDialog", static _ => { }, dialog => name = dialog.inputName);
            if (name == "") yield break;
            yield return ClientRequest.Instance.UpdateUserName(new UpdateUserNameRequest(0, new String10(name)), _ => isAccepted = true, static _ => false);
            if (isAccepted) yield break;
            yield return root.Notice(Words.Of(root.World, Kind.ERR, 7001));
        }
    }
}
