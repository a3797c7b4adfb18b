using System.Reflection;
using Vortan.Core;
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Data.Master;

/// <summary>
/// Texts in files that a program carries as "Texts.…". A line is a key, the English and the Japanese text with tabs between; a line
/// in brackets names the kinds that the following lines belong to. A key is a number for the tables, a name for the code, or both
/// with a space between. All other languages show English.
/// </summary>
public sealed class TextBook(Assembly assembly)
{
    private sealed record Line(Kind Kind, int Id, string English, string Japanese);

    private readonly Lazy<ILookup<Kind, Line>> lines = new(() => Read(assembly).ToLookup(static line => line.Kind));

    /// <summary>Has all kinds, also those without a text.</summary>
    public LanguageMasterData Texts(LanguageKind language)
    {
        var texts = new LanguageMasterData();
        foreach (var kind in Enum.GetValues<Kind>())
            texts.AddData(
                new LanguageData(
                    kind,
                    [
                        .. lines
                            .Value[kind]
                            .Select(line => new LanguageInfo(
                                line.Id,
                                language == LanguageKind.Japanese && line.Japanese != "" ? line.Japanese : line.English
                            )),
                    ]
                )
            );
        return texts;
    }

    public bool Has(Kind kind, int id) => lines.Value[kind].Any(line => line.Id == id);

    /// <exception cref="InvalidDataException">Two lines of a kind have the same id, or a line is malformed.</exception>
    private static IEnumerable<Line> Read(Assembly assembly)
    {
        var seen = new HashSet<(Kind, int)>();
        foreach (
            var name in assembly
                .GetManifestResourceNames()
                .Where(name => name.StartsWith("Texts.", StringComparison.Ordinal))
                .Order(StringComparer.Ordinal)
        )
        {
            using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
            Kind[] kinds = [];
            for (var number = 1; reader.ReadLine() is { } text; number++)
            {
                if (text is "" or ['#', ..])
                    continue;
                if (text[0] == '[')
                {
                    kinds = [.. text.Trim('[', ']').Split(", ").Select(Enum.Parse<Kind>)];
                    continue;
                }
                var parts = text.Replace("\\n", "\n").Split('\t');
                if (parts.Length is not (2 or 3) || IdOf(parts[0]) is not { } id)
                    throw new InvalidDataException($"{name}, line {number}: {text}");
                foreach (var kind in kinds)
                    yield return seen.Add((kind, id))
                        ? new Line(kind, id, parts[1], parts.ElementAtOrDefault(2) ?? "")
                        : throw new InvalidDataException($"{name}, line {number}: {kind} {id} exists already.");
            }
        }
    }

    /// <summary>Null for a malformed key.</summary>
    private static int? IdOf(string key)
    {
        var parts = key.Split(' ');
        var isNamed = parts[^1] is [>= 'A' and <= 'Z', ..];
        if (parts.Length == 1 && isNamed)
            return TextId.NumberOf(key);
        return (parts.Length == 1 || parts.Length == 2 && isNamed) && int.TryParse(parts[0], out var id) ? id : null;
    }
}
