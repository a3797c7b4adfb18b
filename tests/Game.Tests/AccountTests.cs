/*
 * Plays the move of an account between two devices through the real dialogs, against servers
 * started for the test. The old device links its account to a sign-in service, the new one signs
 * in there and takes the account over, and the old one is then turned away and begins with a new
 * account. A device is a folder under the shared temporary one, so starting a name again finds
 * what that device stored. The steps build on each other and can't be reordered.
 */
using System.Text.RegularExpressions;
using Vortan.Backend;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine.UI;
using Vortan.Game.Accounts;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Widgets;
using Vortan.Net;

namespace Vortan.Tests;

/// <summary>Two devices, one account.</summary>
public sealed class AccountTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("accounts");
    private readonly Servers servers;
    private readonly List<RunningGame> games = [];

    public AccountTests() => servers = RunningGame.Open(folder.FullName);

    /// <summary>
    /// Games go before the servers they talk to, and the folder goes last, when nothing should be
    /// using its files any more.
    /// </summary>
    public void Dispose()
    {
        foreach (var game in games)
            game.Dispose();
        servers.DisposeAsync().AsTask().Wait();
        folder.Delete(recursive: true);
    }

    /// <param name="place">In the list of services: one that gives a code, and one that speaks OAuth.</param>
    [Theory]
    [InlineData(1, LocalSaveData.SNSCach.TYPE.HLID)]
    [InlineData(4, LocalSaveData.SNSCach.TYPE.Twitter)]
    public void APlayerTakesTheAccountToAnotherDevice(int place, LocalSaveData.SNSCach.TYPE service)
    {
        var old = Start("old");
        old.Enter();
        var review = SceneRoot.Instance.Run(ReviewDialog.OpenReview(SceneRoot.Instance));
        old.Reach("ReviewDialog");
        old.Press<ReviewDialog>(dialog => dialog.buttons[2]);
        old.Wait(() => review.IsDone, "the servers to remember the answer");
        // Taken before the second game starts, because Player reads the newest game.
        var (id, belongings) = Player;
        SceneRoot.Instance.Run(AccountCooperationDialog.RegistryOpen());
        SignIn(old, place, "Pim", "nine winds");
        old.Reach("CommonDialog");
        old.Press<CommonDialog>(dialog => dialog.Center.Button);
        old.ArriveHome();

        var other = Start("new");
        other.GoToTerms(isNew: false);
        // "Pam" is unknown to the service and leads to an error. "pim" then has to find the
        // account registered as "Pim", so case doesn't matter.
        SignIn(other, place, "Pam", "nine winds");
        other.Reach("CommonErrorDialog");
        other.Press<CommonErrorDialog>(dialog => dialog.Center.Button);
        SignIn(other, place, "pim", "nine winds");
        other.Reach("CommonDialog");
        other.Press<CommonDialog>(dialog => dialog.Right.Button);
        // The question and the message after it are both a CommonDialog. Without this wait, Reach
        // could accept the question that is still closing.
        other.Wait(() => SceneRoot.Instance.piledScene is not CommonDialog { isSceneEnable: true }, "the end of the question");
        other.Reach("CommonDialog");
        // The player may quit here, and the next start has to know of it.
        Assert.True(UserDataRoot.Instance.localSaveData.snsCach.IsFlg(LocalSaveData.SNSCach.TYPE.Recapture));
        // The game returns to a new Title, so the old instance is kept to tell the two apart.
        var title = SceneRoot.Instance.activeScene;
        other.Press<CommonDialog>(dialog => dialog.Center.Button);
        other.Wait(() => SceneRoot.Instance.activeScene != title, "another title");
        other.Reach("Title");
        other.Press<Title>(title => title.screenButton);
        other.Reach("CommonDialog");
        other.Press<CommonDialog>(dialog => dialog.Right.Button);
        other.Download();
        other.ArriveHome();
        Assert.Equal((id, belongings), Player);
        // Comparing the whole value, not one flag, also shows that no other flag is left beside
        // the service's.
        Assert.Equal((byte)service, UserDataRoot.Instance.localSaveData.snsCach.sms_flg);
        var asked = UserDataRoot.Instance.localSaveData.reviewCash;
        // The answer was given on the old device only, so it must have come from the servers.
        Assert.Equal((1, ReviewDialog.Choice.Later), (asked.Count, (ReviewDialog.Choice)asked.Choice));

        // The old device hears of it with its next request, and starts as new when it is started again.
        using (old.World.Enter())
            ClientRequest.Instance.GetNotificationStatus();
        old.Reach("CommonErrorDialog");
        old.Press<CommonErrorDialog>(dialog => dialog.Center.Button);
        old.Wait(() => old.World.HasQuit, "the end of the game");

        // The same name means the same folder, so this start meets the stored account that has
        // moved away.
        var again = Start("old");
        again.Reach("CommonErrorDialog");
        again.Press<CommonErrorDialog>(dialog => dialog.Center.Button);
        again.Reach("Title");
        again.CreateAccount(isAtTitle: true);
        again.ArriveHome();
        Assert.NotEqual(id, Player.Id);
    }

    /// <summary>The player of the newest game, with all possessions.</summary>
    private static (long Id, string Belongings) Player =>
        (
            ClientRequest.Instance.userId,
            // The version belongs to the device's copy.
            Regex.Replace(StoredFields.ToJson(UserDataRoot.Instance.UserData.LocalUser), "\"version\":-?\\d+", "")
        );

    /// <summary>
    /// The newest game is last in the list, and Dispose ends them all, even when a test fails
    /// halfway.
    /// </summary>
    private RunningGame Start(string name)
    {
        games.Add(new RunningGame(servers, Path.Combine(folder.FullName, name)));
        return games[^1];
    }

    private static void SignIn(RunningGame game, int place, string name, string password)
    {
        game.Reach("AccountCooperationDialog");
        game.Press<AccountCooperationDialog>(dialog => dialog.buttons[place]);
        game.Reach("SignInDialog");
        var web = ((SignInDialog)SceneRoot.Instance.currentScene!).web;
        // The page's fields appear some time after the dialog, and both must exist before they are
        // filled: name first, then password.
        game.Wait(() => web.Owner.AllInChildren<InputField>().Count == 2, "the service's page");
        foreach (var (field, text) in web.Owner.AllInChildren<InputField>().Zip([name, password]))
            field.Text = text;
        game.Press<SignInDialog>(dialog => dialog.web.Owner.AllInChildren<ButtonExpansion>()[0]);
    }
}
