namespace Vortan.Content.World;

/// <summary>Letters of the harbour office to every player.</summary>
public static class HarbourLetters
{
    public sealed record HarbourLetter(long Id, bool MustConfirm, string English, string Japanese)
    {
        /// <summary>It comes each day until the player declines it.</summary>
        public bool IsDaily { get; init; }
    }

    public static IReadOnlyList<HarbourLetter> All { get; } =
    [
        new(
            1,
            false,
            "Dear courier,\n\nGood that you are here: there is more post than ever, and few who carry it.\n\nYour first seven morning posts are bigger than others. Come by every day.\n\nThe harbour office",
            "配達員さんへ\n\n来てくれて助かります。便りは山ほど、運び手はわずかです。\n\n最初の七日間、朝の便りが豪華です。毎日どうぞ。\n\n港の事務所"
        ),
    ];

    /// <summary>Comes while a cup is on.</summary>
    public static HarbourLetter Cup { get; } =
        new(
            1_000_000,
            false,
            "This month's cup is on until <conv-datetime=\"{0}\">.\n\nYou have three tickets a day, and one fighter has to sit out. Each win brings you closer to the next prize.\n\nThe harbour office",
            "港杯を開催中です（<conv-datetime=\"{0}\">まで）。\n\nチケットは一日三枚。お休みのファイターが一人います。勝つほど賞品に近づきます。\n\n港の事務所"
        )
        {
            IsDaily = true,
        };
}
