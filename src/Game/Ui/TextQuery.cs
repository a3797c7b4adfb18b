using System.Globalization;
using System.Text.RegularExpressions;

namespace Vortan.Game.Ui;

/// <summary>
/// Searches by words: a space means "or", &amp; means "and", and each language has further signs for both. Capitals, the kind of kana and
/// the width of letters don't matter.
/// </summary>
public static partial class TextQuery
{
    private const CompareOptions Loosely = CompareOptions.IgnoreCase | CompareOptions.IgnoreKanaType | CompareOptions.IgnoreWidth;

    [GeneratedRegex(@"\s*[&＆]\s*")]
    private static partial Regex And();

    /// <param name="wish">What one word asks for.</param>
    public static Func<T, bool> Parse<T>(World world, string text, Func<string, Func<T, bool>> wish)
    {
        foreach (var sign in Words.Of(world, Texts.Com.JoiningSigns).Split(' ', StringSplitOptions.RemoveEmptyEntries))
            text = text.Replace(sign, "&");
        foreach (var sign in Words.Of(world, Texts.Com.SeparatingSigns).Split(';', StringSplitOptions.RemoveEmptyEntries))
            text = text.Replace(sign, " ");
        var wishes = And()
            .Replace(text.Trim(), "&")
            .Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)
            .Select(group => group.Split('&', StringSplitOptions.RemoveEmptyEntries).Select(wish).ToArray())
            .ToArray();
        return wishes.Length == 0 ? static _ => true : thing => wishes.Any(group => group.All(isWanted => isWanted(thing)));
    }

    public static bool Same(string one, string other) => CultureInfo.CurrentCulture.CompareInfo.Compare(one, other, Loosely) == 0;

    public static bool Holds(string text, string word) => CultureInfo.CurrentCulture.CompareInfo.IndexOf(text, word, Loosely) >= 0;
}
