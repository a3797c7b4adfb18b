using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Vortan.Game.Accounts;

/// <summary>Signs in on a service's own pages, which lead back to the game with a code.</summary>
public static class HLID
{
    public enum GetAuthCodeResult
    {
        Cancel,
        Success,
        Error,
    }

    private const string kNetworkTimeoutErrorMessage = "timeout";

    /// <summary>The address of the service's sign-in page.</summary>
    public static string PageOf(string baseUrl, string redirectUrl, string clientID) =>
        $"{baseUrl}login.html?client_id={Uri.EscapeDataString(clientID)}&prompt=login&redirect_uri={Uri.EscapeDataString(redirectUrl)}";

    /// <param name="baseUrl">Of the service; ends with a slash.</param>
    /// <param name="redirectUrl">Registered for the game at the service.</param>
    /// <param name="onFinished">Gets the code, or what went wrong, and who has signed in.</param>
    public static IEnumerator GetAuthCode(
        SceneRoot root,
        string baseUrl,
        string redirectUrl,
        string clientID,
        string language,
        Action<GetAuthCodeResult, string, (string Name, string Id)> onFinished
    )
    {
        var state = RandomNumberGenerator.GetHexString(16, lowercase: true);
        var page = $"{PageOf(baseUrl, redirectUrl, clientID)}&state={state}&lang={language}";
        var (analyzer, result, value) = (new LoginAnalyzer(baseUrl, redirectUrl, state), GetAuthCodeResult.Cancel, "");
        yield return root.Ask<SignInDialog>(
            dialog => dialog.Setting(page, address => analyzer.Analyze(address, out result, out value), turnsBack: true),
            dialog =>
            {
                if (dialog.IsLate)
                    (result, value) = (GetAuthCodeResult.Error, kNetworkTimeoutErrorMessage);
            }
        );
        onFinished(result, value, analyzer.User);
    }
}

/// <summary>Finds the service's answer among the addresses to which it leads.</summary>
/// <param name="state">Comes back with the code, so that no other page can send one.</param>
public sealed partial class LoginAnalyzer(string baseUrl, string loginRedirectUrl, string state)
{
    /// <summary>Known after a success, if the service tells it.</summary>
    public (string Name, string Id) User { get; private set; } = ("", "");

    /// <summary>Whether the sign-in is over.</summary>
    public bool Analyze(string address, out HLID.GetAuthCodeResult result, out string code)
    {
        var isBack = address.StartsWith(loginRedirectUrl, StringComparison.Ordinal);
        var isError = address.StartsWith(baseUrl + "error.html", StringComparison.Ordinal);
        var isOurs = StateOf().Match(address).Value == state;
        (result, code) = (
            isBack && isOurs ? HLID.GetAuthCodeResult.Success
            : isBack || isError ? HLID.GetAuthCodeResult.Error
            : HLID.GetAuthCodeResult.Cancel,
            isBack && isOurs || isError ? CodeOf().Match(address).Value : ""
        );
        if (isBack && isOurs)
            User = (Uri.UnescapeDataString(NameOf().Match(address).Value), IdOf().Match(address).Value);
        return isBack || isError;
    }

    [GeneratedRegex("(?<=code=)[^&]*")]
    private static partial Regex CodeOf();

    [GeneratedRegex("(?<=&name=)[^&]*")]
    private static partial Regex NameOf();

    [GeneratedRegex("(?<=&id=)[^&]*")]
    private static partial Regex IdOf();

    [GeneratedRegex("(?<=state=)[^&]*")]
    private static partial Regex StateOf();
}
