/*
 * Builds and reads the texts that signed requests exchange. Sign and Header both take their
 * parameters from Ordered, encoded and sorted, and Header appends the result of Sign as the last
 * entry. ReadHeader and ReadForm turn such texts back into dictionaries with decoded values; when
 * a name occurs twice, the first one counts.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Vortan.Rules;

/// <summary>Signed requests of OAuth 1.0 (RFC 5849) with HMAC-SHA1.</summary>
public static partial class OAuth
{
    /// <summary>Letters, digits and -._~ stay; everything else becomes %XX.</summary>
    public static string Encode(string text) => Uri.EscapeDataString(text);

    /// <param name="tokenSecret">Empty before there is a token.</param>
    public static string Sign(string url, IReadOnlyDictionary<string, string> parameters, string consumerSecret, string tokenSecret)
    {
        // Values are encoded twice, once by Ordered and again as part of the joined text: a space
        // becomes %20 and then %2520. The method is fixed, so a signature fits only POST requests.
        var signed =
            $"POST&{Encode(url)}&{Encode(string.Join('&', Ordered(parameters).Select(static pair => $"{pair.Name}={pair.Value}")))}";
        // The ampersand stays even when there is no token secret yet.
        var key = Encoding.ASCII.GetBytes($"{Encode(consumerSecret)}&{Encode(tokenSecret)}");
        return Convert.ToBase64String(HMACSHA1.HashData(key, Encoding.ASCII.GetBytes(signed)));
    }

    /// <summary>The "Authorization" header of a request.</summary>
    public static string Header(string url, IReadOnlyDictionary<string, string> parameters, string consumerSecret, string tokenSecret) =>
        "OAuth realm=\"Twitter API\","
        + string.Concat(Ordered(parameters).Select(static pair => $"{pair.Name}=\"{pair.Value}\", "))
        + $"oauth_signature=\"{Encode(Sign(url, parameters, consumerSecret, tokenSecret))}\"";

    /// <summary>The parameters of such a header, with the signature.</summary>
    public static Dictionary<string, string> ReadHeader(string header) =>
        Pairs()
            .Matches(header)
            .GroupBy(static pair => pair.Groups["name"].Value)
            .ToDictionary(static same => same.Key, static same => Uri.UnescapeDataString(same.First().Groups["value"].Value));

    /// <summary>An answer or a query: a=1&amp;b=2.</summary>
    public static Dictionary<string, string> ReadForm(string form) =>
        form.Split('&')
            .Select(static pair => pair.Split('=', 2))
            .Where(static pair => pair.Length == 2)
            .GroupBy(static pair => pair[0])
            .ToDictionary(static same => same.Key, static same => Uri.UnescapeDataString(same.First()[1]));

    /// <summary>
    /// Sorting is by the encoded names and by character code; an order that depends on culture
    /// could change the signature.
    /// </summary>
    private static IEnumerable<(string Name, string Value)> Ordered(IReadOnlyDictionary<string, string> parameters) =>
        parameters
            .Select(static pair => (Name: Encode(pair.Key), Value: Encode(pair.Value)))
            .OrderBy(static pair => pair.Name, StringComparer.Ordinal);

    /// <summary>
    /// Only names that begin with oauth_ match, so the realm is passed over. A quote inside a value
    /// is encoded as %22 and does not end it early.
    /// </summary>
    [GeneratedRegex("(?<name>oauth_[a-z_]+)=\"(?<value>[^\"]*)\"")]
    private static partial Regex Pairs();
}
