using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>What a season pays for places, points and missions. Players are paid from the table that they are shown.</summary>
internal static class CrewPrizes
{
    public const short ForPlace = 0,
        ForCategory = 1,
        ForPoints = 2;
    public const short Itself = -1,
        Extra = 0;
    private const int Tickets = 1,
        BellPin = 2;

    /// <param name="End">The worst place, or the most points. A last step for points ends where it begins and has no upper end.</param>
    public sealed record Prize(short Type, short SubType, int Start, int End, Category Category, int Id, int Count)
    {
        public Item Item => new((short)Category, Id, Count);

        public bool Fits(long reached) => reached >= Start && (reached <= End || Type == ForPoints && Start == End);
    }

    public static IReadOnlyList<Prize> All { get; } =
    [
        .. Places(ForPlace, Itself, Category.STONE, 0, (1, 1, 300), (2, 2, 200), (3, 3, 150), (4, 10, 100), (11, 20, 50), (21, 100, 20)),
        .. Places(ForPlace, Extra, Category.GASHA_TICKET, Tickets, (1, 1, 3), (2, 2, 2), (3, 3, 1)),
        .. new short[] { 1, 2, 3 }.SelectMany(static category =>
            Places(ForCategory, category, Category.STONE, 0, (1, 1, 60), (2, 3, 40), (4, 10, 20))
        ),
        .. Places(ForPoints, Itself, Category.QUIB, 0, (50, 199, 5000), (200, 499, 15_000), (500, 1499, 30_000), (1500, 1500, 60_000)),
        .. Places(ForPoints, Itself, Category.EXCHANGE, BellPin, (200, 499, 5), (500, 1499, 15), (1500, 1500, 40)),
    ];

    /// <summary>For a crew that has won its race.</summary>
    public static Item Win => new((short)Category.STONE, 0, 50);

    public static IEnumerable<Item> For(short type, short subType, long reached) =>
        All.Where(prize => prize.Type == type && prize.SubType == subType && prize.Fits(reached)).Select(static prize => prize.Item);

    /// <summary>Missions that bring the crew more points also give more to each member.</summary>
    public static IEnumerable<Item> OfMission(guild_mission.Data mission)
    {
        const int ForPins = 60,
            ForTicket = 100;
        yield return new((short)Category.STONE, 0, mission.reward_guild_point / 2);
        if (mission.reward_guild_point >= ForPins)
            yield return new((short)Category.EXCHANGE, BellPin, 5);
        if (mission.reward_guild_point >= ForTicket)
            yield return new((short)Category.GASHA_TICKET, Tickets, 1);
    }

    private static IEnumerable<Prize> Places(
        short type,
        short subType,
        Category category,
        int id,
        params (int Start, int End, int Count)[] steps
    ) => steps.Select(step => new Prize(type, subType, step.Start, step.End, category, id, step.Count));
}
