/*
 * Opens a verification page in a web view and turns its message into a status code. IsCapyView
 * tells whether the page is needed, Open shows it again until there is an outcome, and
 * UpdateStatus stores that outcome on the server and locally. Within one dialog, Setting prepares
 * the address, BeforeLoad loads it, and a message, a load failure or the time limit leads to
 * Finish. The first result to arrive there counts and closes the dialog.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Vortan.Api;

namespace Vortan.Game.StartUp;

/// <summary>
/// A page that verifies that a person plays. It also reports the region, without which there is no account. New players pass without a
/// question. The server keeps the outcome, so that it is asked for once.
/// </summary>
public sealed class CapyDialog : DialogBase
{
    private const string StatusKey = "capy_status";
    /// <summary>
    /// The first four are status codes, COUNT_MAX is a limit on wrong answers. Unknown stands both
    /// for a status not yet learnt and for a message that brings none.
    /// </summary>
    private const int Verified = 0,
        WrongAnswer = 1,
        NotVerified = 2,
        Unknown = -1,
        COUNT_MAX = 3;
    private const float TIME_OUT = 10;

    /// <summary>What the page reports.</summary>
    private sealed record CapyJson(int status = Unknown, string region = "");

    private string address = "";
    /// <summary>
    /// isLate tells Open that Unknown came from the time limit. An Unknown from the page itself
    /// opens the dialog again.
    /// </summary>
    private bool hasLoaded,
        isLate;

    /// <summary>Null until the page has said something.</summary>
    public int? status { get; private set; }
    public required WebView mWebViewField { get; init; }

    [Screen("CapyDialog")]
    private static SceneObject View(UiKit ui)
    {
        var web = ui.WebView(904, 600);
        var (box, title) = ui.DialogBox(960, 820, UiKit.At(web, .5f, .5f, 0, -56));
        title.Content = ui.Of(Texts.Tit.PersonTitle);
        return ui.Dialog(
            box,
            new CapyDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                mWebViewField = web,
                isUseWebView = true,
            }
        );
    }

    /// <summary>Whether the player still has to pass, and their status on the server.</summary>
    public static IEnumerator IsCapyView(Action<bool, int> onFinish)
    {
        var local = Player.LocalUser;
        // A current local status saves the request. Otherwise the server is asked, and a missing
        // or unreadable entry leaves Unknown, which calls for the page. Without any answer the
        // first result is false, whatever the status.
        var (status, hasAnswer) = (local.isLateset ? local.CapyVersion : Unknown, true);
        if (status == Unknown)
        {
            hasAnswer = false;
            yield return Server.GetValue(
                new GetValueRequest(0, [new String30(StatusKey)]),
                answer =>
                {
                    hasAnswer = true;
                    if (answer.EntryList is [{ } entry, ..] && int.TryParse(entry.Value.ToString(), out var stored))
                        status = stored;
                }
            );
            local.UpdateCapyVersion(status);
        }
        onFinish(hasAnswer && status != Verified, status);
    }

    /// <summary>Shows the page until it has an answer. Reports null when the player has failed too often.</summary>
    public static IEnumerator Open(SceneRoot root, string guid, Action<int?> onFinish)
    {
        for (var tries = 0; ; )
        {
            var (status, isLate) = ((int?)null, false);
            yield return root.Ask<CapyDialog>(dialog => dialog.Setting(guid), dialog => (status, isLate) = (dialog.status, dialog.isLate));
            // A dialog closed without a result has a null status and is reported as Unknown, since
            // null is kept for too many wrong answers.
            if (status is null or Verified or NotVerified || isLate)
            {
                onFinish(status ?? Unknown);
                yield break;
            }
            // Other codes open the page again without counting as a try.
            if (status != WrongAnswer)
                continue;
            // Three wrong answers lead to another try; the fourth makes tries 4, which is above 3,
            // and ends the loop after its notice.
            var isOver = ++tries > COUNT_MAX;
            yield return root.Ask<CommonErrorDialog>(dialog =>
                dialog.SetupNotice(isOver ? Texts.Tit.TooManyWrongCodes : Texts.Tit.CodeOpensNothing)
            );
            if (isOver)
            {
                onFinish(null);
                yield break;
            }
        }
    }

    public static IEnumerator UpdateStatus(int code)
    {
        // Stored as Unknown, the status would make IsCapyView ask the server again. NotVerified
        // still calls for the page, but from the local value.
        if (code == Unknown)
            code = NotVerified;
        yield return Server.SetValue(new SetValueRequest(0, StatusKey, $"{code}"));
        Player.LocalUser.UpdateCapyVersion(code);
    }

    private void Setting(string guid)
    {
        // The page gets a digest of the guid, not the guid itself. Must run before BeforeLoad,
        // which loads the address.
        var account = Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(guid)));
        address = string.Format(null, Server.Config.CapyURL, account, UserData.languageISO3166Codes[(int)Saved.common.other.viewLanguage_]);
    }

    /// <summary>Don't wait for ever for a missing page, and don't show an empty one.</summary>
    public override void BeforeLoad(Action loadEvent)
    {
        mWebViewField.LoadURL(address);
        Run(Steps());

        IEnumerator Steps()
        {
            using (General.UILoading.Hold(isConnect: true))
                yield return Wait.ForOthers(() => hasLoaded || status != null, TIME_OUT);
            if (!hasLoaded && status == null)
            {
                // Set before Finish, so that Open finds both the status and its cause.
                isLate = true;
                Finish(Unknown);
            }
            // With a result already there, the dialog stays invisible, but its opening goes on,
            // because Close waits until the scene is enabled.
            isFadePanelEnable = defalutCanvas!.Enabled = status == null;
            base.BeforeLoad(loadEvent);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        mWebViewField.Loaded += () => hasLoaded = true;
        // A page that can't be loaded gives NotVerified, which ends Open without another try.
        mWebViewField.Failed += _ => Finish(NotVerified);
        mWebViewField.Message += JsEvent;
    }

    private void JsEvent(string message)
    {
        if (status != null || Read(message) is not { } answer)
            return;
        // Saved before Finish, as the account is created after the dialog and needs the region. A
        // message without one keeps the region already stored.
        if (answer.region != "")
            Saved.userData.UpdateRegion(answer.region);
        Finish(answer.status);
    }

    private static CapyJson? Read(string message)
    {
        try
        {
            // Base64 around UTF-8 JSON. Missing fields take the defaults of CapyJson: a message
            // with just a region gives Unknown, so the region is kept and the page is shown again.
            return JsonSerializer.Deserialize<CapyJson>(Encoding.UTF8.GetString(Convert.FromBase64String(message)));
        }
        catch (Exception error) when (error is FormatException or JsonException)
        {
            Log.Warning("The verification page sent a message without a status.");
            return null;
        }
    }

    private void Finish(int result)
    {
        // Message, failure and time limit may each come here, and a second closing must not start.
        if (status != null)
            return;
        status = result;
        Run(Close());

        IEnumerator Close()
        {
            // The page may answer while the dialog is still coming in.
            yield return Wait.Until(() => isSceneEnable);
            Root.CloseScene(closeTargetScene: this);
        }
    }
}
