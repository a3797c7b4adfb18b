using System.Globalization;
using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>
/// Made-up players have negative numbers, ordered by rank. Clients choose one from a range in the matching table; the server builds
/// the same player from the number.
/// </summary>
public static class ResidentNumbers
{
    public const int PerRank = 6;

    public static long First(int lowestRank) => -(lowestRank * PerRank + 1);

    public static long Last(int highestRank) => -(highestRank * PerRank + PerRank);

    public static short RankOf(long id) => (short)((-id - 1) / PerRank);

    /// <summary>Which title they wear; 0 if there is none for them.</summary>
    /// <param name="number">The resident's own. Opponents found by a search draw another title for each battle: its seed.</param>
    public static int TitleOf(OriginalMasterData master, long number)
    {
        var theirs = master.item_title.data.FindAll(static title => title.flag_use_ghost == 1);
        return theirs.Count == 0 ? 0 : theirs[(int)Math.Abs(number % theirs.Count)].item_id;
    }

    /// <summary>The face of their cards; the number is that of <see cref="TitleOf"/>. Half keep the usual one.</summary>
    public static int SleeveOf(OriginalMasterData master, long number)
    {
        const int usual = -1,
            fromItem = 2;
        var theirs = master.cardsleeve_corellation.data.FindAll(static sleeve => sleeve.get_condition == fromItem);
        return number % 2 == 0 || theirs.Count == 0 ? usual : theirs[(int)Math.Abs(number / 2 % theirs.Count)].id;
    }

    /// <summary>How often they were praised for what.</summary>
    public static List<GoodFightPoint> PraiseOf(OriginalMasterData master, long number)
    {
        var random = new Random(unchecked((int)number));
        return [.. master.message_category.data.Select(kind => new GoodFightPoint(kind.message_category_id, random.Next(1, 30)))];
    }

    /// <summary>Their friend codes hold a zero, which no player's code does.</summary>
    public static string CodeOf(long id) => $"0{-id:D7}";

    public static long? OfCode(string code) =>
        code is ['0', .. { Length: 7 } digits] && digits.All(char.IsAsciiDigit) ? -long.Parse(digits, CultureInfo.InvariantCulture) : null;
}
