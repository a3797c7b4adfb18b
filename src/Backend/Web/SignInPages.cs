using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Connections;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;

namespace Vortan.Backend.Web;

/// <summary>
/// The pages of the sign-in services. Three of them lead back to the game with a code, the fourth speaks OAuth 1.0. All lead only to the
/// game's own address.
/// </summary>
internal sealed class SignInPages(SignIns people, SignInSettings settings)
{
    public const string Root = "/account/";
    private const int MostPermits = 1000,
        MostForms = 2,
        NumberLength = 32;

    private static readonly Dictionary<string, SnsType> services = new()
    {
        ["hlid"] = SnsType.Hl,
        ["google"] = SnsType.Google,
        ["facebook"] = SnsType.Facebook,
    };

    private sealed record Permit(string Person, string Verifier);

    /// <summary>By request token, once a person has signed in for it.</summary>
    private readonly ConcurrentDictionary<string, Permit> permits = [];

    /// <summary>
    /// Proves that a request token was made here. Tokens aren't stored before a sign-in, as a program can ask for thousands.
    /// </summary>
    private readonly byte[] key = RandomNumberGenerator.GetBytes(32);

    /// <summary>Checking a password keeps a processor busy, which the game needs as well.</summary>
    private readonly SemaphoreSlim forms = new(MostForms);

    public async Task Answer(HttpContext http)
    {
        var request = http.Request;
        var fields = request.Query.ToDictionary(static pair => pair.Key, static pair => pair.Value.ToString());
        try
        {
            if (request.HasFormContentType)
                foreach (var (name, value) in await request.ReadFormAsync())
                    fields[name] = value.ToString();
        }
        // The server library would log a whole trace for each form that is too long or damaged.
        catch (Exception error) when (error is IOException or InvalidDataException or NotSupportedException)
        {
            // It would also go on reading from a line that broke off, and log that this fails.
            if (error is ConnectionResetException)
                http.Abort();
            http.Response.StatusCode = (error as BadHttpRequestException)?.StatusCode ?? StatusCodes.Status400BadRequest;
            return;
        }
        string Field(string name) => fields.GetValueOrDefault(name, "");
        var isPost = HttpMethods.IsPost(request.Method);
        string? page;
        await forms.WaitAsync(http.RequestAborted);
        try
        {
            page = request.Path.Value![Root.Length..].Split('/') switch
            {
                [var name, "login.html"] when services.TryGetValue(name, out var service) => LogIn(request, service, Field, isPost),
                ["twitter", "oauth", "request_token"] when isPost => RequestToken(request),
                ["twitter", "oauth", "authorize"] => Authorize(request, Field, isPost),
                ["twitter", "oauth", "access_token"] when isPost => AccessToken(request),
                ["done", ..] or [_, "error.html"] => "<h1>Orivane</h1>",
                _ => null,
            };
        }
        finally
        {
            forms.Release();
        }
        if (page == null)
        {
            http.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }
        http.Response.ContentType = page.StartsWith('<') ? "text/html; charset=utf-8" : "application/x-www-form-urlencoded";
        await http.Response.WriteAsync(page);
    }

    private static string Home(HttpRequest request) => $"{request.Scheme}://{request.Host}{Root}";

    private static string Callback(HttpRequest request) => Home(request) + "done/";

    private string? LogIn(HttpRequest request, SnsType service, Func<string, string> field, bool isPost)
    {
        var redirect = field("redirect_uri");
        if (field("client_id") != settings.ClientId || redirect != Callback(request))
            return null;
        if (isPost && people.Enter((int)service, field("name"), field("password"), HomeNetwork.Of(request.HttpContext)) is { } person)
            return Onwards(
                $"{redirect}?code={people.Issue((int)service, person).Token}&state={OAuth.Encode(field("state"))}"
                    // Last, as older programs look for the first code and state.
                    + $"&name={OAuth.Encode(person)}&id={IdOf(service, person)}"
            );
        return Form(request, "login.html", field, ["client_id", "redirect_uri", "state", "lang"]);
    }

    /// <summary>A number of the person's own, always the same. It opens nothing.</summary>
    private static long IdOf(SnsType service, string person) =>
        BitConverter.ToInt64(SHA256.HashData(Encoding.UTF8.GetBytes($"{service} {person}"))) & long.MaxValue;

    private string? RequestToken(HttpRequest request)
    {
        if (Signed(request, "") is not { } signed || signed.GetValueOrDefault("oauth_callback") != Callback(request))
            return null;
        var number = SignIns.NewToken();
        var token = number + Seal(number);
        return $"oauth_token={token}&oauth_token_secret={SecretOf(token)}&oauth_callback_confirmed=true";
    }

    private string Seal(string text) => Convert.ToHexStringLower(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(text)));

    private string SecretOf(string token) => Seal("secret of " + token);

    private string? Authorize(HttpRequest request, Func<string, string> field, bool isPost)
    {
        var token = field("oauth_token");
        if (token.Length <= NumberLength || token[NumberLength..] != Seal(token[..NumberLength]))
            return null;
        if (
            !isPost
            || people.Enter((int)SnsType.Twitter, field("name"), field("password"), HomeNetwork.Of(request.HttpContext)) is not { } person
        )
            return Form(request, "authorize", field, ["oauth_token", "lang"], $"{Callback(request)}?denied={token}");
        // The game fetches its token within a moment, and so many passwords take far longer to check.
        if (permits.Count >= MostPermits)
            permits.Clear();
        var permit = permits[token] = new(person, SignIns.NewToken());
        return Onwards($"{Callback(request)}?oauth_token={token}&oauth_verifier={permit.Verifier}");
    }

    private string? AccessToken(HttpRequest request)
    {
        var token = OAuth.ReadHeader(request.Headers.Authorization.ToString()).GetValueOrDefault("oauth_token", "");
        if (
            !permits.TryRemove(token, out var permit)
            || Signed(request, SecretOf(token))?.GetValueOrDefault("oauth_verifier") != permit.Verifier
        )
            return null;
        var (access, secret) = people.Issue((int)SnsType.Twitter, permit.Person, hasSecret: true);
        return $"oauth_token={access}&oauth_token_secret={secret}&user_id={IdOf(SnsType.Twitter, permit.Person)}&screen_name={OAuth.Encode(permit.Person)}";
    }

    /// <summary>The parameters of a request, if the game has signed them.</summary>
    private Dictionary<string, string>? Signed(HttpRequest request, string tokenSecret)
    {
        var parameters = OAuth.ReadHeader(request.Headers.Authorization.ToString());
        if (
            !parameters.Remove("oauth_signature", out var signature)
            || parameters.GetValueOrDefault("oauth_consumer_key") != settings.ConsumerKey
        )
            return null;
        var wanted = OAuth.Sign($"{request.Scheme}://{request.Host}{request.Path}", parameters, settings.ConsumerSecret, tokenSecret);
        return CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(wanted), Encoding.ASCII.GetBytes(signature))
            ? parameters
            : null;
    }

    private static string Onwards(string address) => $"<meta http-equiv=\"refresh\" content=\"0;url={WebUtility.HtmlEncode(address)}\">";

    /// <param name="kept">Fields that the next request needs again.</param>
    private string Form(HttpRequest request, string action, Func<string, string> field, string[] kept, string cancel = "")
    {
        string Words(string english, string japanese) => field("lang") == "ja" ? japanese : english;
        var page = new StringBuilder("<!doctype html><meta charset=\"utf-8\"><title>Orivane</title>");
        page.Append($"<h1>{Words("Sign in", "サインイン")}</h1><p>");
        page.Append(
            HttpMethods.IsPost(request.Method)
                ? Words(
                    "That name and password don't match. Passwords have at least 8 characters. After five wrong tries, wait ten minutes.",
                    "名前とパスワードが合いません。パスワードは8文字以上です。5回まちがえたときは、10分待ってください。"
                )
                : Words("New here? Choose a name and a password.", "はじめての名前なら、新しく登録されます。")
        );
        if (people.NewNames.IsReached(HomeNetwork.Of(request.HttpContext)))
            page.Append(Words(" New names can be registered again tomorrow.", "新しい名前は、明日また登録できます。"));
        page.Append($"</p><form method=\"post\" action=\"{action}\">");
        foreach (var name in kept)
            page.Append($"<input type=\"hidden\" name=\"{name}\" value=\"{WebUtility.HtmlEncode(field(name))}\">");
        page.Append($"<input name=\"name\" placeholder=\"{Words("Name", "名前")}\">");
        page.Append($"<input type=\"password\" name=\"password\" placeholder=\"{Words("Password", "パスワード")}\">");
        page.Append($"<button>{Words("Sign in", "サインイン")}</button></form>");
        if (cancel != "")
            page.Append($"<a class=\"button quiet\" href=\"{WebUtility.HtmlEncode(cancel)}\">{Words("Cancel", "キャンセル")}</a>");
        return page.ToString();
    }
}
