using System.Text;

namespace Vortan.Rules.Master;

/// <summary>A text of the language tables, by its name in the text files: <c>Texts.Com.Close</c>.</summary>
public readonly record struct TextId(LanguageMasterData.Kind Kind, int Id)
{
    /// <summary>Tables count below this.</summary>
    private const int FirstNamed = 1_000_000_000;

    /// <summary>The number of a text that has only a name: always the same, so that work side by side cannot take one number twice.</summary>
    public static int NumberOf(string name)
    {
        var hash = 2166136261u;
        foreach (var letter in Encoding.UTF8.GetBytes(name))
            hash = (hash ^ letter) * 16777619;
        return FirstNamed + (int)(hash % FirstNamed);
    }
}
