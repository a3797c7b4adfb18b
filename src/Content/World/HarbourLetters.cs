namespace Vortan.Content.World;

/// <summary>Letters of the harbour office, which every player gets once.</summary>
public static class HarbourLetters
{
    public sealed record HarbourLetter(long Id, bool MustConfirm, string English, string Japanese);

    public static IReadOnlyList<HarbourLetter> All { get; } =
    [
        new(
            1,
            false,
            "Dear courier,\n\nGood that you are here: there is more post than ever, and few who carry it.\n\nYour first seven morning posts are bigger than others. Come by every day.\n\nThe harbour office",
            "配達員さんへ\n\n来てくれて助かります。便りは山ほど、運び手はわずかです。\n\n最初の七日間、朝の便りが豪華です。毎日どうぞ。\n\n港の事務所"
        ),
    ];
}
