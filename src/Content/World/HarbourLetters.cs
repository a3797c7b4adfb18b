namespace Vortan.Content.World;

/// <summary>Letters of the harbour office to every player.</summary>
public static class HarbourLetters
{
    public sealed record HarbourLetter(long Id, bool MustConfirm, string English, string Japanese)
    {
        /// <summary>It comes each day until the player declines it.</summary>
        public bool IsDaily { get; init; }

        /// <summary>Of all days on which a player has played. A letter for a later day comes alone.</summary>
        public int FromDay { get; init; } = 1;
    }

    public static IReadOnlyList<HarbourLetter> All { get; } =
    [
        new(
            1,
            false,
            "Dear courier,\n\nIt's good to have you here: there's more post than ever, and too few of us to carry it.\n\nFor your first seven days, a Welcome post brings you more. Come by every day.\n\nThe harbour office",
            "配達人さんへ\n\n来てくれて助かります。便りは山ほど、運び手はわずかです。\n\n最初の七日間は、ようこそ便りも届きます。毎日どうぞ。\n\n港の事務所"
        ),
        new(
            2,
            true,
            "Dear courier,\n\nPlease choose a name that anyone can read aloud. Be kind in your crew. Keep your real name and address to yourself. If someone hurts others with words, report them.\n\nThe harbour office",
            "配達人さんへ\n\n名前は、だれもが声に出して読めるものにしましょう。クルーではやさしい言葉で話しましょう。本名や住所は書かないでください。ひどい言葉を見たら、通報してください。\n\n港の事務所"
        )
        {
            FromDay = 3,
        },
    ];

    /// <summary>Comes while a cup is on.</summary>
    public static HarbourLetter Cup { get; } =
        new(
            1_000_000,
            false,
            "The cup is on until <conv-datetime=\"{0}\">.\n\nYou have three entries a day, and one fighter has to sit out. Each win gets you closer to the next reward.\n\nThe harbour office",
            "大会を開催中です（<conv-datetime=\"{0}\">まで）。\n\n参加券は1日3枚。お休みのファイターが1人います。勝つほど報酬に近づきます。\n\n港の事務所"
        )
        {
            IsDaily = true,
        };
}
