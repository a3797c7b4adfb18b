using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Vortan.Generators;

/// <summary>Gives the named texts of the text files a place in the code: "Close" under [COM] becomes Texts.Com.Close.</summary>
[Generator]
public sealed class TextGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var names = context
            .AdditionalTextsProvider.Where(static file => Path.GetFileName(Path.GetDirectoryName(file.Path)) == "Texts")
            .Select(static (file, stop) => string.Join("\n", Parse(file.GetText(stop)?.ToString() ?? "")))
            .Collect();
        context.RegisterSourceOutput(
            names,
            static (output, files) =>
            {
                if (files.Length > 0)
                    output.AddSource(
                        "Texts.g.cs",
                        Source(files.SelectMany(static file => file.Split('\n')).Where(static line => line != ""))
                    );
            }
        );
    }

    /// <summary>"COM.Close 5403" for each named line, or "COM.Close" when the number follows from the name.</summary>
    private static IEnumerable<string> Parse(string text)
    {
        string[] kinds = [];
        foreach (var line in text.Split('\n').Select(static line => line.TrimEnd('\r')).Where(static line => line != "" && line[0] != '#'))
        {
            if (line[0] == '[')
            {
                kinds = [.. line.Trim('[', ']').Split(',').Select(static kind => kind.Trim())];
                continue;
            }
            var key = line.Split('\t')[0].Split(' ');
            var name = key[key.Length - 1];
            if (!char.IsLetter(name[0]))
                continue;
            foreach (var kind in kinds)
                yield return key.Length == 1 ? $"{kind}.{name}" : $"{kind}.{name} {key[0]}";
        }
    }

    private static SourceText Source(IEnumerable<string> texts)
    {
        var source = new StringBuilder(
            "// Generated from the text files.\n#nullable enable\nnamespace Vortan.Rules.Master;\n\n/// <summary>All texts that have a name.</summary>\npublic static class Texts\n{\n"
        );
        foreach (var kind in texts.GroupBy(static text => text.Substring(0, text.IndexOf('.'))))
        {
            source.Append($"    public static class {Pascal(kind.Key)}\n    {{\n");
            foreach (var text in kind)
            {
                var parts = text.Substring(kind.Key.Length + 1).Split(' ');
                var number = parts.Length == 1 ? $"TextId.NumberOf(\"{parts[0]}\")" : parts[1];
                source.Append($"        public static readonly TextId {parts[0]} = new(LanguageMasterData.Kind.{kind.Key}, {number});\n");
            }
            source.Append("    }\n");
        }
        return SourceText.From(source.Append("}\n").ToString(), Encoding.UTF8);
    }

    /// <summary>GAME_MODE_NAME is GameModeName.</summary>
    private static string Pascal(string kind) =>
        string.Concat(
            kind.Split('_').Select(static word => word.Substring(0, 1).ToUpperInvariant() + word.Substring(1).ToLowerInvariant())
        );
}
