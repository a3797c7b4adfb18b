using System.Globalization;
using System.Text.RegularExpressions;

namespace Vortan.Rules;

/// <summary>What players, parties and crews may be called, and how much a crew may say of itself.</summary>
public static partial class Names
{
    public const int MostLetters = 10,
        MostWords = 120;

    /// <summary>A name as another player's program sends it, without what could change the text around it.</summary>
    public static string OfOther(string? name) =>
        string.Concat((name ?? "").Where(static letter => letter is not ('<' or '>') && !char.IsControl(letter)).Take(MostLetters));

    /// <summary>Excludes characters that are invisible, unreadable to many, or special to programs.</summary>
    public static bool IsFit(string text) =>
        !Unfit().IsMatch(text) && text.All(letter => !char.IsControl(letter) && char.GetUnicodeCategory(letter) != UnicodeCategory.Format);

    [GeneratedRegex(
        @"[\u2300-\u24FF\u2600-\u27BF\u3200-\u33FF\uF100-\uF6FF\uF900-\uF9FF\uFF65-\uFF9F<>',\\%_&\uD800-\uDFFF]|\u3000{2}| {2}|^[ \u3000]"
    )]
    private static partial Regex Unfit();
}
