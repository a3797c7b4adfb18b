/*
 * Gets a token from a sign-in service by showing its web page inside the game. Twitter goes
 * through TwitterOuath, while the other platforms share HLID.GetAuthCode and differ only in the
 * folder of the sign-in server. Both roads end in onFinished, which is called from inside the
 * routine, so the routine has to run to its end.
 */
using Platform = Vortan.Game.Accounts.TakeoverManager.SocialPlatform;
using Result = Vortan.Game.Accounts.TakeoverManager.Result;

namespace Vortan.Game.Accounts;

/// <summary>Signs the player in on the pages of the services.</summary>
public sealed class PageSignIn
{
    /// <param name="onFinished">Called once. There is a token only on success.</param>
    public IEnumerator GetAccessToken(Platform platform, Action<Result, SNSAccessToken?> onFinished)
    {
        var (root, config) = (SceneRoot.Instance, Server.Config);
        var language = Saved.common.other.viewLanguage_ == LanguageKind.Japanese ? "ja" : "en";
        // Both roads recognise the way back by this prefix, so whatever query follows "done/"
        // still counts as the return.
        var redirect = config.SignInServer + "done/";
        if (platform == Platform.Twitter)
        {
            yield return new TwitterOuath(root, config.SignInServer + "twitter/", redirect, config.SignIn).LogIn(
                language,
                token => onFinished(Result.Succeeded, token),
                (code, message) =>
                {
                    // Leaving the page also lands here, with code 0, so this road reports Failed
                    // where the other reports Canceled.
                    Log.Warning($"The sign-in failed: {code} {message}");
                    onFinished(Result.Failed, null);
                }
            );
            // Going on would open a second page and call onFinished again.
            yield break;
        }
        // Whatever is not named gets the Google folder. TakeoverManager turns GameCenter and
        // SignInWithApple away before it asks for a token.
        var (service, client) = (
            platform switch
            {
                Platform.HLID => "hlid/",
                Platform.Facebook => "facebook/",
                _ => "google/",
            },
            config.SignIn.ClientId
        );
        // Changes only the local copy. A plain ID stays as it is, so the returned false needs no
        // handling.
        SNSUtility.Decrypto(ref client);
        yield return HLID.GetAuthCode(
            root,
            config.SignInServer + service,
            redirect,
            client,
            language,
            (result, value, user) =>
                onFinished(
                    result switch
                    {
                        HLID.GetAuthCodeResult.Success => Result.Succeeded,
                        HLID.GetAuthCodeResult.Cancel => Result.Canceled,
                        _ => Result.Failed,
                    },
                    result == HLID.GetAuthCodeResult.Success ? new SNSAccessToken(value, name: user.Name, userId: user.Id) : null
                )
        );
    }
}
