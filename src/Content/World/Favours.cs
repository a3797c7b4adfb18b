using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>Fighters who are stronger on a stage: by name in events, by home and trade in the Tower and in Tandem.</summary>
internal static class Favours
{
    /// <summary>In hundredths of a percent.</summary>
    private const int Some = 1500,
        Much = 2500;

    private static readonly (int Event, string[] Names)[] events =
    [
        (Stories.Regatta, ["Cob", "Brill"]),
        (Stories.QuietestDuel, ["Lull", "Sela"]),
        (Stories.ForkedRoad, ["Joss", "Pim"]),
        (Stories.LaundryDay, ["Rook", "Toll"]),
        (Stories.GreetingsFromAbove, ["Gorse", "Toll"]),
        (Stories.QuayGuests, ["Dax", "Joss"]),
    ];

    private static readonly (Home Home, Calling Calling)[] tables =
    [
        (Home.Harbour, Calling.Courier),
        (Home.Quarry, Calling.Maker),
        (Home.Lantern, Calling.Duellist),
        (Home.Meadow, Calling.Keeper),
        (Home.Frost, Calling.Scholar),
        (Home.Gate, Calling.Warden),
    ];

    /// <summary>The stairs of the Tower and the stages of Tandem go round through the homes.</summary>
    public static int Table(int number) => 1 + (number - 1) % tables.Length;

    /// <summary>The tag that such a table raises most.</summary>
    public static int HomeOf(int table) => (int)tables[(table - 1) % tables.Length].Home;

    /// <summary>The same table, in which awakened fighters are stronger, too.</summary>
    public static int WithAwakened(int table) => table + tables.Length;

    /// <summary>The table of an event, or -1.</summary>
    public static int Of(int group) => events.Any(row => row.Event == group) ? group : -1;

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var (group, names) in events)
        {
            // At the quay, strength has its price.
            var (ability, values) = group == Stories.QuayGuests ? (Abilities.Daring, new[] { Much, Some }) : (Abilities.Favour, [Much]);
            master.rising_boost_character.data.Add(
                new()
                {
                    risingbattle_boost_table_id = group,
                    table =
                    [
                        .. names.Select(
                            (name, i) =>
                                new rising_boost_character.Table
                                {
                                    id = group * 10 + i,
                                    character_id = Cast.Get(name).Id,
                                    boost_ability_id = ability,
                                }.Fill("ability_param_#", values)
                        ),
                    ],
                }
            );
        }
        foreach (var (i, (home, calling)) in tables.Concat(tables).Index())
        {
            element_boost.Table[] all =
            [
                Lent(i * 10 + 1, (int)home, Much),
                Lent(i * 10 + 2, FighterTables.CallingTag + (int)calling, Some),
                Lent(i * 10 + 3, FighterTables.AwakenedTag, Some),
            ];
            master.element_boost.data.Add(
                new() { element_boost_table_id = i + 1, table = i < tables.Length ? [.. all.SkipLast(1)] : [.. all] }
            );
        }

        static element_boost.Table Lent(int id, int tag, int value) =>
            new element_boost.Table
            {
                id = id,
                element_id = tag,
                boost_ability_id = Abilities.Favour,
            }.Fill("ability_param_#", [value]);
    }
}
