using System.Reflection;
using System.Text.RegularExpressions;
using Vortan.Core;

namespace Vortan.Tests.Lint;

/// <summary>Finds texts that call a thing by another name than the word list does.</summary>
public sealed class WordLint
{
    private sealed record Name(LanguageKind Language, string Right, Regex Wrong);

    private readonly List<Name> names = [];

    /// <param name="list">A table whose rows hold: thing, English, never, Japanese, never.</param>
    public WordLint(string list)
    {
        foreach (
            var row in list.Split('\n')
                .Where(static line => line.StartsWith('|'))
                .Skip(2)
                .Select(static line => line.Trim().Trim('|').Split('|', StringSplitOptions.TrimEntries))
        )
        {
            if (row is not [_, var english, var neverEnglish, var japanese, var neverJapanese])
                throw new InvalidDataException($"Words: {string.Join(" | ", row)}");
            Forbid(LanguageKind.English, english, neverEnglish, @"\b({0})\b");
            Forbid(LanguageKind.Japanese, japanese, neverJapanese, "{0}");
        }
    }

    /// <summary>The word list next to the game's texts.</summary>
    public static WordLint OfTheGame()
    {
        using var reader = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream("Words")!);
        return new WordLint(reader.ReadToEnd());
    }

    /// <returns>For each wrong name in the text: the name, and the one in its place.</returns>
    public IEnumerable<string> Check(LanguageKind language, string text) =>
        from name in names
        where name.Language == language
        from Match wrong in name.Wrong.Matches(text)
        select $"\"{wrong.Value}\" is called \"{name.Right}\": {text}";

    private void Forbid(LanguageKind language, string right, string never, string pattern)
    {
        if (never == "")
            return;
        var words = string.Join('|', never.Split(',', StringSplitOptions.TrimEntries).Select(Regex.Escape));
        names.Add(new Name(language, right, new Regex(string.Format(null, pattern, words), RegexOptions.IgnoreCase)));
    }
}
