using Content = Vortan.Data.Master.message_content.Data;

namespace Vortan.Game.Versus;

/// <summary>The words with which players praise each other.</summary>
public static class PvPMessageFunction
{
    private const int Free = 0,
        Owned = 1,
        HasVoice = 1;

    /// <summary>What the player may say: words for everybody, and those that he has won.</summary>
    public static List<Content> GetUsableMessageContents() =>
        GetUsableMessageContents(
            DataBaseRoot.Original.message_content.data,
            [.. UserDataRoot.Instance.ItemParameter.ItemsOf(ItemCategory.Type.PVP_MESSAGE).Select(static words => words.ItemId)]
        );

    public static List<Content> GetUsableMessageContents(IReadOnlyList<Content> all, IReadOnlyCollection<int> owned) =>
        [
            .. all.Where(static words => words.message_type == Free)
                .Concat(all.Where(words => words.message_type == Owned && owned.Contains(words.message_content_id)))
                .OrderBy(static words => words.sort_param),
        ];

    public static string TextOf(World world, int id) =>
        Words.Of(world, Kind.MESSAGE_CONTENT, DataBaseRoot.Original.message_content.GetData(id)?.message_content_name_id ?? id);

    /// <summary>Empty for whom nobody has praised, and for kinds of praise that are not known here.</summary>
    public static string TextOf(World world, Vortan.Api.GoodFightPoint? praise) =>
        praise != null && DataBaseRoot.Original.message_category.GetData(praise.PraiseCategoryId) is { } category
            ? $"{Words.Of(world, Kind.MESSAGE_CATEGORY, category.message_category_name_id)} {Numbers.Grouped(praise.Point)}"
            : "";

    public static void Speak(int id)
    {
        if (
            DataBaseRoot.Original.message_content.GetData(id) is
            { message_content_voice_id: HasVoice, message_content_voice_asset_id: var voice }
        )
            GeneralRoot.Instance.Sounds.PlaySystemVoice(voice);
    }
}
