using Vortan.Data;
using Vortan.Data.Files;
using Vortan.Net;

namespace Vortan.Game.Shell;

/// <summary>Tells the player when a server or a download fails, and what to do about it.</summary>
public sealed partial class ServerDialogs(World world, NetworkConfig config) : IRequestHost, IMasterHost
{
    private const int UnknownStatus = 9999;

    private static GeneralRoot General => GeneralRoot.Instance;
    private static SceneRoot Screens => SceneRoot.Instance;

    public string CurrentSceneTag => Screens.CurrentSceneTag;
    public IDownloads Downloads => world.Service<IDownloads>();
    public string DataServer => config.DataServer;
    public string MaintenanceServer => config.MaintenanceServer;
    public int MasterDataRequireVersion => Player.Version.MasterDataRequireVersion;

    public void ShowConnecting(bool isShown) => Show(isShown, isConnect: true);

    public void ShowLoading(bool isShown) => Show(isShown, isConnect: false);

    /// <summary>The failure that the player is told of now.</summary>
    private Question? asked;
    private Routine? tellingOfData;

    private sealed class Question
    {
        public ErrorChoice? Answer;
    }

    public IEnumerator ShowError(RequestError error, Action<ErrorChoice> onChosen) =>
        AskOnce(error.IsRetryable, answer => Tell(error, answer), onChosen);

    /// <summary>When several requests fail at once, the player is asked once, and the answer counts for all that can be repeated.</summary>
    private IEnumerator AskOnce(bool isRetryable, Func<Action<ErrorChoice>, IEnumerator> ask, Action<ErrorChoice> onChosen)
    {
        while (asked is { } other)
        {
            yield return Wait.Until(() => other.Answer != null);
            if (!isRetryable || other.Answer is not { } answer || answer == ErrorChoice.Close)
                continue;
            onChosen(answer);
            yield break;
        }
        var question = asked = new Question();
        var choice = isRetryable ? ErrorChoice.Retry : ErrorChoice.Close;
        try
        {
            yield return Screens.CommonErrorDialogCheckProc();
            yield return ask(given => choice = given);
        }
        finally
        {
            (question.Answer, asked) = (choice, null);
        }
        onChosen(choice);
    }

    private IEnumerator Tell(RequestError error, Action<ErrorChoice> onAnswer)
    {
        var choice = error.IsRetryable ? ErrorChoice.Retry : ErrorChoice.Close;
        if (error.Kind == RequestError.ErrorKind.VersionMismatch)
            yield return TellOldVersion();
        else
            yield return Screens.Ask<CommonErrorDialog>(Setup);
        if (choice == ErrorChoice.Title)
            ReturnToTitle();
        onAnswer(choice);

        void Setup(CommonDialog dialog)
        {
            switch (error.Kind)
            {
                case RequestError.ErrorKind.MultipleLogin:
                    dialog.Setting("", Explain(error));
                    dialog.Center.Setup(Words.Of(world, Texts.Com.Quit), world.Quit);
                    break;
                default:
                    dialog.Setting("", Explain(error));
                    if (error.IsRetryable)
                        OfferRetry(dialog, () => choice = ErrorChoice.Title);
                    else
                        dialog.Center.Setup(Words.Of(world, Texts.Com.BackToTitle), () => choice = ErrorChoice.Title);
                    break;
            }
        }
    }

    /// <summary>An older program than the servers accept gets no further.</summary>
    public IEnumerator StopOldVersion()
    {
        while (AppVersion.IsOlderThan(Player.Version.RomRequireMajorVersion, Player.Version.RomRequireMinorVersion))
        {
            yield return TellOldVersion();
            // While another error is shown, this one is refused at once.
            yield return null;
        }
    }

    /// <summary>The button opens the page with the newer program.</summary>
    private IEnumerator TellOldVersion() =>
        Screens.Ask<CommonErrorDialog>(dialog =>
            dialog.SetupNotice(Texts.Tit.UpdateFirst, () => Links.OpenOutside(world, config.StoreURL))
        );

    /// <summary>Without the required versions there is not even a title.</summary>
    /// <param name="status">How the data server refused; 0 when it did not answer.</param>
    public IEnumerator TellNoVersions(int status) =>
        Screens.Ask<CommonErrorDialog>(dialog =>
        {
            dialog.Setting(NoConnection, QuietCode(status));
            dialog.Center.Setup(Words.Of(world, Texts.Com.Retry), null);
        });

    private static string QuietCode(int status) => $"NC00{(status > 0 ? status : UnknownStatus):0000}";

    public IEnumerator AskRetry(bool isDiskFull, Action<bool> onChosen) =>
        AskOnce(
            isRetryable: true,
            answer =>
                Screens.Ask<CommonErrorDialog>(dialog =>
                {
                    dialog.Setting(isDiskFull ? Texts.Com.DiskIsFull : NoConnection, QuietCode(0));
                    OfferRetry(dialog, () => answer(ErrorChoice.Title), isTitleShut: isDiskFull);
                }),
            choice => onChosen(choice == ErrorChoice.Retry)
        );

    /// <param name="isTitleShut">The title would only lead to the same question again.</param>
    private void OfferRetry(CommonDialog dialog, Action toTitle, bool isTitleShut = false)
    {
        dialog.Right.Setup(Words.Of(world, Texts.Com.Retry), null);
        if (isTitleShut)
            dialog.Left.Setup(Words.Of(world, Texts.Com.Quit), world.Quit);
        else
            dialog.Left.Setup(Words.Of(world, Texts.Com.BackToTitle), toTitle);
    }

    public void ReturnToTitle() => Screens.ForceTitleBack();

    public void OpenMaintenance(int status) => Screens.OpenSceneMaintenanceError(status);

    /// <summary>Several answers may say so, one after the other. The player is told once.</summary>
    public void VersionsChanged()
    {
        if (tellingOfData is not { IsDone: false })
            tellingOfData = Screens.Run(DataChanged());
    }

    public void SetMaintenance(string json) => Player.Maintenance.Setting(json);

    private IEnumerator DataChanged()
    {
        // Results, battles and lessons aren't interrupted: the next menu tells.
        while (!Screens.CanLeaveForTitle)
        {
            yield return null;
            // The player has been at the title meanwhile.
            if (!Player.Version.IsDataUpdateRequired)
                yield break;
        }
        yield return Screens.Notice(Texts.Com.ServersHaveNewData);
        Screens.ForceTitleBack();
    }

    private string Explain(RequestError error) =>
        Words.OfRefusal(world, error.Status)?.Replace("{0}", error.Code)
        ?? Words.Of(world, error.Message == Texts.Com.LineWentQuiet ? NoConnection : error.Message, error.Code);

    private TextId NoConnection => config.CertStore.IsRefused ? Texts.Tit.OtherServers : Texts.Com.LineWentQuiet;

    private static void Show(bool isShown, bool isConnect)
    {
        if (!GeneralRoot.IsExist)
            return;
        if (isShown)
            General.UILoading.Active(isConnect);
        else
            General.UILoading.Disable();
    }
}
