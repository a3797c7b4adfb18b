using System.Globalization;
using System.Reflection;

namespace Vortan.Content.Scenario;

/// <summary>One line of a written scene: speech or a stage direction.</summary>
/// <param name="Head">Who speaks and how, or the words of a direction.</param>
internal sealed record SceneLine(SceneLine.Kind Type, string[] Head, string English = "", string Japanese = "")
{
    public enum Kind
    {
        Words,
        Direction,
    }
}

/// <summary>A cut-scene as it was written.</summary>
internal sealed record Scene(int Id, IReadOnlyList<SceneLine> Lines);

/// <summary>
/// Reads the files in "Scenes":
/// <code>
/// == 10101                                 a scene and its number
/// [place OldQuay; enter Wren left]         stage directions
/// Wren smile: Forty bags of post.  &lt;tab>  四十袋の郵便。
/// : It is quiet.  &lt;tab>  静かだ。             narration
/// letter: Dear Okka,  &lt;tab>  オッカさま        on a letter's own paper
/// sign: Closed  &lt;tab>  閉門中                 written in the place; the Japanese words are shown in all languages
/// # a note to the next author
/// </code>
/// What a direction may say stands in <see cref="SceneWriter"/>.
/// </summary>
internal static class SceneBook
{
    public static IReadOnlyDictionary<int, Scene> Scenes { get; } = Read().ToDictionary(static scene => scene.Id);

    /// <summary>
    /// Scenes around the battle of an episode: its chapter or event, its number, and 1 before or 2 after; in the ring itself 3 before the
    /// first blow and 4 after the last one.
    /// </summary>
    public static int Before(int chapter, int episode) => Known(chapter * 10_000 + episode * 100 + 1);

    public static int After(int chapter, int episode) => Known(chapter * 10_000 + episode * 100 + 2);

    public static int BeforeFirstBlow(int chapter, int episode) => Known(chapter * 10_000 + episode * 100 + 3);

    public static int AfterLastBlow(int chapter, int episode) => Known(chapter * 10_000 + episode * 100 + 4);

    /// <summary>What an event says about itself when it begins.</summary>
    public static int Notice(int eventGroup) => Known(90_000 + eventGroup);

    /// <summary>The seasons from winter on. Players remember them by number, so another year needs numbers of its own.</summary>
    public static IEnumerable<int> Seasons => Scenes.Keys.Where(static id => id is > 95_000 and < 95_100).Order();

    /// <summary>Glimpses of what is told next.</summary>
    public static IEnumerable<int> Ahead => Scenes.Keys.Where(static id => id is > 99_100 and < 99_200).Order();

    private static int Known(int id) => Scenes.ContainsKey(id) ? id : -1;

    private static IEnumerable<Scene> Read() =>
        typeof(SceneBook)
            .Assembly.GetManifestResourceNames()
            .Where(static name => name.StartsWith("Scenes.", StringComparison.Ordinal))
            .Order(StringComparer.Ordinal)
            .SelectMany(static name => Read(typeof(SceneBook).Assembly, name));

    internal static IEnumerable<Scene> Read(Assembly assembly, string name)
    {
        using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
        var (id, lines) = (0, new List<SceneLine>());
        for (var number = 1; reader.ReadLine() is { } text; number++)
        {
            if (text is "" or ['#', ..])
                continue;
            if (text.StartsWith("== ", StringComparison.Ordinal))
            {
                if (id > 0)
                    yield return new(id, lines);
                (id, lines) = (int.Parse(text.AsSpan(3), NumberStyles.None, CultureInfo.InvariantCulture), []);
            }
            else if (text is ['[', .. var directions, ']'])
                lines.AddRange(directions.Split(';').Select(static one => new SceneLine(SceneLine.Kind.Direction, Words(one))));
            else if (
                text.Split(':', 2) is [var head, var said]
                && said.Split('\t', StringSplitOptions.RemoveEmptyEntries) is [var english, var japanese]
            )
                lines.Add(new(SceneLine.Kind.Words, Words(head), english.Trim(), japanese.Trim()));
            else
                throw new InvalidDataException($"{name}, line {number}: {text}");
        }
        if (id > 0)
            yield return new(id, lines);
    }

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
