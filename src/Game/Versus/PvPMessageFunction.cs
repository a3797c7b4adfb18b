using Content = Vortan.Rules.Master.message_content.Data;

namespace Vortan.Game.Versus;

/// <summary>The words with which players praise each other.</summary>
public static class PvPMessageFunction
{
    private const int Free = 0,
        Owned = 1,
        Rare = 2;

    /// <summary>The messages that the player has: common ones, and those won.</summary>
    public static List<Content> GetUsableMessageContents() =>
        GetUsableMessageContents(
            Master.message_content.data,
            [.. Things.ItemsOf(ItemCategory.Type.PVP_MESSAGE).Select(static words => words.ItemId)]
        );

    public static List<Content> GetUsableMessageContents(IReadOnlyList<Content> all, IReadOnlyCollection<int> owned) =>
        [
            .. all.Where(static words => words.message_type == Free)
                .Concat(all.Where(words => words.message_type == Owned && owned.Contains(words.message_content_id)))
                .OrderBy(static words => words.sort_param),
        ];

    /// <summary>Cuts messages into tabs; only the last one may have fewer.</summary>
    public static List<Content[]> GetMessageContentDataList(IEnumerable<Content> messages, int tabNumberOfPossession) =>
        [.. messages.Chunk(tabNumberOfPossession)];

    public static string TextOf(World world, int id) =>
        Words.Of(world, Kind.MESSAGE_CONTENT, Master.message_content.GetData(id)?.message_content_name_id ?? id);

    /// <summary>A row for these words, with their picture.</summary>
    public static RowCell ShowMessage(this RowCell row, int id, string detail = "", Surfaces.Cell look = Surfaces.Cell.Normal)
    {
        // A press chooses or speaks the words: no arrow.
        row.onPress = false;
        var isRare = Master.message_content.GetData(id)?.message_type == Rare;
        row.Show(
                isRare ? $"{Style.Colored("★", 0xC9780E)} {TextOf(row.World, id)}" : TextOf(row.World, id),
                detail,
                isRare ? Surfaces.Cell.Golden : look
            )
            .Note(PraiseVoice.Has(id) ? "♪" : "");
        return Master.message_content.GetData(id) is { } words
            ? row.Picture(icon => icon.ShowPicture(new(PictureBundles.Signals, words.message_illust)))
            : row;
    }

    /// <summary>The reason for a praise; empty for a plain message.</summary>
    public static string CategoryOf(World world, int category) =>
        Master.message_category.GetData(category) is { } row ? Words.Of(world, Kind.MESSAGE_CATEGORY, row.message_category_name_id) : "";

    /// <summary>Empty without praise, and for unknown kinds of praise.</summary>
    public static string TextOf(World world, Vortan.Api.GoodFightPoint? praise) =>
        praise != null && CategoryOf(world, praise.PraiseCategoryId) is { Length: > 0 } category
            ? Words.Of(world, Texts.Onl.Praised, category, Numbers.Grouped(praise.Point))
            : "";
}
