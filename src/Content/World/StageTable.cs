using System.Globalization;
using System.Text.RegularExpressions;
using Vortan.Content.Stages;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>An episode's place and opponents, the same on all difficulties.</summary>
/// <param name="Gifts">What the first victory on Normal brings instead of jars of the opponent's wind.</param>
internal sealed record Episode(int Place, string Opponent, string[] Company, Goods[]? Gifts);

/// <summary>One row of the files in "Stages".</summary>
/// <param name="Level">Of the opponents.</param>
/// <param name="Strength">Of the opponents together, before <paramref name="Health"/> and <paramref name="Hits"/>.</param>
/// <param name="Asks">The strength that the stage recommends to the player.</param>
/// <param name="Health">Percent.</param>
/// <param name="Hits">How hard the opponents hit, in percent.</param>
/// <param name="Experience">Percent of what opponents of this level usually bring.</param>
/// <param name="Worth">Decides how many coins and which pieces of equipment the stage brings.</param>
/// <param name="Plan">How the opponents fight: a name from <see cref="Battle.Plans"/>.</param>
/// <param name="IsBoss">The leader gets up once more, with a second form.</param>
/// <param name="Ghost">The second form's wind, where it isn't the leader's: "boss Dusk".</param>
internal sealed record StageRow(
    int Level,
    int Strength,
    int Asks,
    int Health,
    int Hits,
    int Experience,
    int Worth,
    string Plan,
    bool IsBoss,
    Wind? Ghost,
    Episode Episode
);

/// <summary>
/// Reads the files in "Stages", one stage a line. At least two spaces stand between columns. "1-3 Hard" is the third episode of the first
/// chapter on Hard; events have their group's number instead of the chapter's. The columns from the place on stand only in the row of Normal.
/// </summary>
internal static partial class StageTable
{
    private static readonly Dictionary<(int Group, int Episode, int Difficulty), StageRow> rows = Read();

    public static StageRow Get(int group, int episode, int difficulty) => rows[(group, episode, difficulty)];

    public static bool Has(int group, int episode, int difficulty) => rows.ContainsKey((group, episode, difficulty));

    public static int EpisodesOf(int group, int difficulty = 0) =>
        rows.Keys.Count(key => key.Group == group && key.Difficulty == difficulty);

    private static Dictionary<(int, int, int), StageRow> Read()
    {
        var all = new Dictionary<(int, int, int), StageRow>();
        var assembly = typeof(StageTable).Assembly;
        foreach (var file in assembly.GetManifestResourceNames().Where(static name => name.StartsWith("Stages.", StringComparison.Ordinal)))
        {
            using var reader = new StreamReader(assembly.GetManifestResourceStream(file)!);
            while (reader.ReadLine() is { } line)
            {
                if (line is "" or ['#', ..])
                    continue;
                var cells = Gap().Split(line);
                var name = cells[0].Split('-', ' ');
                var (group, episode) = (Number(name[0]), Number(name[1]));
                var boss = cells[9].Split(' ');
                var difficulty = name.Length > 2 ? (int)Enum.Parse<DifficultyType>(name[2], ignoreCase: true) : 0;
                all.Add(
                    (group, episode, difficulty),
                    new(
                        Number(cells[1]),
                        Number(cells[2]),
                        Number(cells[3]),
                        Number(cells[4]),
                        Number(cells[5]),
                        Number(cells[6]),
                        Number(cells[7]),
                        cells[8],
                        boss[0] == "boss",
                        boss.Length > 1 ? Enum.Parse<Wind>(boss[1]) : null,
                        difficulty == 0 ? EpisodeOf(cells[10..]) : all[(group, episode, 0)].Episode
                    )
                );
            }
        }
        return all;
    }

    private static Episode EpisodeOf(string[] cells) =>
        new(
            StageDesign.All.First(place => place.Name == cells[0]).Id,
            cells[1],
            cells[2].Split(", "),
            cells.Length < 4 ? null
                : cells[3] == "-" ? []
                : [.. cells[3].Split(", ").Select(gift => Gift(gift, cells[1]))]
        );

    private static Goods Gift(string text, string opponent) =>
        text.Split(' ') switch
        {
            [var count, "Jar"] => new(Category.SOUL, Items.Jar(Cast.Get(opponent).Wind, 1), Number(count)),
            [var count, var jar] when jar.EndsWith("Jar", StringComparison.Ordinal) => new(
                Category.SOUL,
                Items.Jar(Cast.Get(jar[..^"Jar".Length]).Wind, 1),
                Number(count)
            ),
            [var count, "Piece"] => new(Category.PIECE, 1, Number(count)),
            ["BreadKnife"] => new(Category.EQUIPMENT, Equipment.BreadKnife, 1),
            ["RainCoat"] => new(Category.AVATAR_COSTUME, Items.RainCoat, 1),
            _ => throw new InvalidDataException($"A stage gives \"{text}\", which is not known."),
        };

    private static int Number(string text) => int.Parse(text, NumberStyles.None, CultureInfo.InvariantCulture);

    [GeneratedRegex("  +")]
    private static partial Regex Gap();
}
