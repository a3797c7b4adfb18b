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
            "Dear courier,\n\nThe summer post is late, so it is good that you are here. Rope, lamp oil and buns are on the quay. Take what you need.\n\nYour first seven morning posts are bigger. Come by every day.\n\nThe harbour office",
            "配達員さんへ\n\n夏の便りが遅れています。来てくれて助かります。縄もランプ油もパンも、桟橋にあります。\n\n最初の七日間、朝の便りが豪華です。毎日どうぞ。\n\n港の事務所"
        ),
    ];
}
