using System.Globalization;
using Vortan.Data.Master;

namespace Vortan.Rules.Draws;

/// <summary>What comes out of a draw's table. The server draws by the same weights that the player reads as rates.</summary>
public static class DrawOdds
{
    /// <summary>The type of packs that bring more than one.</summary>
    public const short OfSeveral = 1;

    /// <summary>
    /// In so many draws of ten a newcomer meets so many whom he does not have, as far as there are any. The others make his friends stronger:
    /// who has met everybody in two days wishes for nobody.
    /// </summary>
    public const int TensOfNewFaces = 3,
        NewFaces = 4;

    private const int Rarest = 2;

    public static long Sum(IEnumerable<gasha_table_item.Data> choices) => choices.Sum(static choice => (long)choice.weight);

    /// <summary>One of them by its weight; null when nothing has any.</summary>
    public static gasha_table_item.Data? Pick(IReadOnlyList<gasha_table_item.Data> choices, Random random)
    {
        if (Sum(choices) is not (> 0 and var all))
            return null;
        var left = random.NextInt64(all);
        foreach (var choice in choices)
            if ((left -= choice.weight) < 0)
                return choice;
        return null;
    }

    /// <summary>
    /// What comes next beside those that have come already: a team of ten shall not be one friend ten times. Nobody comes again before
    /// all others of his rarity have come, and nobody more than twice. What a player gets once in his life brings ten different ones. The
    /// promised tenth is somebody new, while there is one: nobody saves for ten old friends.
    /// </summary>
    /// <param name="rarityOf">Of a fighter.</param>
    /// <param name="isFriend">Whether the player has that fighter already.</param>
    /// <param name="isNewcomer">
    /// Who comes to him, of those who are equally rare, is somebody new until enough are, and then a friend. Where new ones are too few, somebody
    /// rarer comes.
    /// </param>
    public static gasha_table_item.Data? Pick(
        gasha_pack.Data pack,
        gasha_table.Data table,
        IReadOnlyList<gasha_table_item.Data> choices,
        IReadOnlyCollection<gasha_table_item.Data> drawn,
        Func<int, int> rarityOf,
        Predicate<int> isFriend,
        Random random,
        bool isNewcomer = false
    )
    {
        var most = pack.draw_limit == 1 ? 1 : 2;
        choices = Prefer(choices, choice => drawn.Count(other => IsSame(other, choice)) < most);
        var isPromised = pack.gasha_pack_type == OfSeveral && table.lottery_num == 1;
        if (isPromised)
            return Pick(Prefer(choices, choice => !isFriend(choice.item_id)), random);
        isNewcomer &= pack.gasha_pack_type == OfSeveral;
        if (isNewcomer && StrangersDue() is { } strangers)
            return Pick([.. strangers], random);
        // Who comes in place of somebody is as rare as he: the rates stay what they are.
        var picked = Pick(choices, random);
        if (picked == null || !HasCome(picked) && !IsUnwanted(picked))
            return picked;
        var asRare = choices.Where(choice => rarityOf(choice.item_id) == rarityOf(picked.item_id)).ToArray();
        return Pick(Prefer(Prefer(asRare, choice => !HasCome(choice)), choice => !IsUnwanted(choice)), random);

        bool HasCome(gasha_table_item.Data choice) => drawn.Any(other => IsSame(other, choice));
        bool IsOld(gasha_table_item.Data choice) =>
            isNewcomer && choice.item_type == (short)ItemCategory.Type.SHARD && isFriend(choice.item_id);
        // Nobody minds the rarest.
        bool IsUnwanted(gasha_table_item.Data choice) =>
            isNewcomer
            && (drawn.Count(other => !IsOld(other)) < NewFaces || rarityOf(choice.item_id) == Rarest ? IsOld(choice) : !IsOld(choice));

        // The least rare ones, when from here on nobody else may come if there are to be enough new faces.
        IEnumerable<gasha_table_item.Data>? StrangersDue()
        {
            // The promised one is among them already.
            var left = table.lottery_num + 1 - drawn.Count;
            var missing = NewFaces - drawn.Count(choice => !IsOld(choice));
            return missing < left
                ? null
                : choices
                    .Where(choice => !HasCome(choice) && !IsOld(choice))
                    .GroupBy(choice => rarityOf(choice.item_id))
                    .MinBy(static group => group.Key);
        }
    }

    private static bool IsSame(gasha_table_item.Data one, gasha_table_item.Data other) =>
        (one.item_type, one.item_id) == (other.item_type, other.item_id);

    private static IReadOnlyList<gasha_table_item.Data> Prefer(
        IReadOnlyList<gasha_table_item.Data> choices,
        Func<gasha_table_item.Data, bool> isWished
    ) => choices.Where(isWished).ToArray() is { Length: > 0 } wished ? wished : choices;

    /// <summary>In percent.</summary>
    public static float GetRate(float rate, float baseRate) =>
        baseRate > 0 ? (float)Math.Round((double)(rate / baseRate * 100), 4, MidpointRounding.AwayFromZero) : 0;

    public static string GetRateText(float rate) => rate.ToString("#0.000", CultureInfo.InvariantCulture) + "%";
}
