/*
 * Runs the whole OAuth exchange as one routine in which each step needs what the one before it
 * gave. LogIn leads through the steps and shows the page, while Ask signs and posts both requests
 * to the host. A failed step has already called failedCallback, so LogIn then ends without a word.
 */
using System.Globalization;
using Vortan.Data.Files;

namespace Vortan.Game.Accounts;

/// <summary>Signs in with OAuth 1.0: a request token, the service's page, and the access token for what that page answers.</summary>
/// <param name="host">Of the service's API; ends with a slash.</param>
public sealed class TwitterOuath(SceneRoot root, string host, string callbackURL, SignInSettings settings)
{
    private const string Verifier = "oauth_verifier";

    /// <summary>Exactly one of the two is called.</summary>
    public IEnumerator LogIn(string language, Action<SNSAccessToken> successCallback, Action<int, string> failedCallback)
    {
        Dictionary<string, string>? request = null,
            access = null;
        yield return Ask("request_token", [], "", answer => request = answer, failedCallback);
        // Still null means that Ask has reported the failure; a second call here would break the
        // promise of one callback.
        if (request == null)
            yield break;
        var (token, redirect) = (request["oauth_token"], "");
        yield return root.Ask<SignInDialog>(dialog =>
            dialog.Setting(
                $"{host}oauth/authorize?oauth_token={Uri.EscapeDataString(token)}&lang={language}",
                address =>
                {
                    var isBack = address.StartsWith(callbackURL, StringComparison.Ordinal);
                    // Stays empty if the page closes before it leads back, which is how the
                    // failure below tells the two cases apart.
                    if (isBack)
                        redirect = address;
                    return isBack;
                },
                turnsBack: false
            )
        );
        // Takes what follows the first question mark: "done/?oauth_token=a&oauth_verifier=b" gives
        // "oauth_token=a&oauth_verifier=b". Without one, [^1] is the whole text, so an empty
        // address is no special case.
        var answer = OAuth.ReadForm(redirect.Split('?', 2)[^1]);
        // The verifier is missing if the player refused or closed the page. The token must be the
        // one asked for above, so the answer to another sign-in is not accepted.
        if (!answer.TryGetValue(Verifier, out var verifier) || answer.GetValueOrDefault("oauth_token") != token)
        {
            failedCallback(0, redirect == "" ? "Select AndroidBackbutton" : "Select Cancel");
            yield break;
        }
        // Signed with the secret of the request token, which has no further use after this step.
        yield return Ask(
            "access_token",
            new() { ["oauth_token"] = token, [Verifier] = verifier },
            request["oauth_token_secret"],
            given => access = given,
            failedCallback
        );
        // Ask has checked that both token fields exist, so they are read directly. The name and ID
        // are optional and fall back to empty.
        if (access != null)
            successCallback(
                new SNSAccessToken(
                    access["oauth_token"],
                    access["oauth_token_secret"],
                    access.GetValueOrDefault("screen_name", ""),
                    access.GetValueOrDefault("user_id", "")
                )
            );
    }

    private IEnumerator Ask(
        string step,
        Dictionary<string, string> more,
        string tokenSecret,
        Action<Dictionary<string, string>> onAnswer,
        Action<int, string> failedCallback
    )
    {
        var url = $"{host}oauth/{step}";
        // Copies the caller's dictionary, so that one stays unchanged. Time and nonce are made
        // anew for each request, as OAuth servers may refuse a repeated pair.
        var parameters = new Dictionary<string, string>(more)
        {
            ["oauth_consumer_key"] = settings.ConsumerKey,
            ["oauth_signature_method"] = "HMAC-SHA1",
            ["oauth_version"] = "1.0",
            ["oauth_callback"] = callbackURL,
            ["oauth_timestamp"] = DateTimeOffset.UtcNow.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture),
            ["oauth_nonce"] = Guid.NewGuid().ToString("N"),
        };
        // Keeps the token of the second step; the first has none yet and sends an empty one.
        parameters.TryAdd("oauth_token", "");
        // The body is empty, as the parameters travel in the signed header.
        var sent = root
            .World.Service<IDownloads>()
            .Post(url, new Dictionary<string, string>(), OAuth.Header(url, parameters, settings.ConsumerSecret, tokenSecret));
        using (root.General.UILoading.Hold(isConnect: true))
            yield return sent;
        if (sent.Error is { } error)
        {
            failedCallback(sent.Status, error);
            yield break;
        }
        var answer = OAuth.ReadForm(sent.Text);
        // Both fields are required here because LogIn reads them without a check.
        if (answer.ContainsKey("oauth_token") && answer.ContainsKey("oauth_token_secret"))
            onAnswer(answer);
        else
            failedCallback(0, "The answer has no token.");
    }
}
