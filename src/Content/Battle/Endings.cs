using Vortan.Battle.Teams;
using Vortan.Content.World;

namespace Vortan.Content.Battle;

/// <summary>
/// With which card everybody ends a Finisher. It belongs to the person and not to how hard he plays: whoever has met him before knows it.
/// Among the texts of fighters a sentence about each hints at it.
/// </summary>
internal static class Endings
{
    private const ArtsType Strike = ArtsType.Strike,
        Shot = ArtsType.Shot,
        Special = ArtsType.Special,
        Extra = ArtsType.Extra;

    private static readonly Dictionary<string, int[]> all = new()
    {
        ["Wren"] = Loyal(Strike, Shot),
        ["Bram"] = Loyal(Extra, Strike),
        ["Ione"] = Torn(Shot, Special),
        ["Tovi"] = Never(Extra, Strike),
        ["Kesh"] = Loyal(Special, Strike),
        ["Maro"] = Torn(Strike, Special),
        ["Sela"] = Loyal(Strike, Extra),
        ["Okka"] = Never(Strike, Special),
        ["Dax"] = Torn(Special, Shot),
        ["Neri"] = Loyal(Shot, Extra),
        ["Rook"] = Torn(Extra, Special),
        ["Pim"] = Loyal(Shot, Strike),
        ["Joss"] = Never(Special, Shot),
        ["Gorse"] = Loyal(Strike, Special),
        ["Tansy"] = Torn(Extra, Shot),
        ["Sabeth"] = Never(Shot, Special),
        ["Brill"] = Loyal(Strike, Shot),
        ["Toll"] = Loyal(Special, Extra),
        ["Hester"] = Torn(Extra, Strike),
        ["Cob"] = Loyal(Extra, Special),
        ["Sumac"] = Never(Extra, Shot),
        ["Alder"] = Never(Special, Extra),
        ["Vane"] = Loyal(Shot, Special),
        ["Lull"] = Torn(Special, Extra),
        ["Skep"] = Never(Extra, Special),
        ["Gloam"] = Loyal(Extra, Shot),
        ["Wherry"] = Torn(Strike, Shot),
        ["Nettle"] = Never(Shot, Strike),
        ["Dulcie"] = Loyal(Special, Shot),
        ["Cicely"] = Never(Special, Strike),
        ["Starch"] = Never(Strike, Extra),
        ["Hark"] = Never(Shot, Extra),
    };

    /// <summary>By the numbers of fighters.</summary>
    public static Dictionary<int, int[]> Habits { get; } =
        Cast
            .All.Where(static member => all.ContainsKey(member.Name))
            .ToDictionary(static member => member.Id, static member => all[member.Name]);

    /// <summary>Has a favourite, and another card for those who know it.</summary>
    private static int[] Loyal(ArtsType favourite, ArtsType other) => Shares((favourite, 66), (other, 26));

    /// <summary>Cannot choose between two.</summary>
    private static int[] Torn(ArtsType one, ArtsType other) => Shares((one, 46), (other, 46));

    /// <summary>Leaves one card to others.</summary>
    private static int[] Never(ArtsType disliked, ArtsType favourite) =>
        [
            .. Enumerable
                .Range(0, 4)
                .Select(card =>
                    card == (int)disliked ? 0
                    : card == (int)favourite ? 56
                    : 22
                ),
        ];

    /// <summary>What is left are surprises.</summary>
    private static int[] Shares(params ReadOnlySpan<(ArtsType Card, int Percent)> liked)
    {
        var shares = Enumerable.Repeat(4, 4).ToArray();
        foreach (var (card, percent) in liked)
            shares[(int)card] = percent;
        return shares;
    }
}
