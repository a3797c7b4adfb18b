/*
 * Maps the category of an item to a short text about its use, looked up in one fixed table and put
 * into words for the given world.
 */
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What an item is for, in two or three words.</summary>
public static class ItemPurpose
{
    /// <summary>
    /// Several categories may share one text, as both tickets for draws and stones do. A category
    /// without an entry is no error: Of gives an empty string for it, so new categories stay silent
    /// until they are added here.
    /// </summary>
    private static readonly Dictionary<Category, TextId> uses = new()
    {
        [Category.QUIB] = Texts.Exc.ForGrowing,
        [Category.STONE] = Texts.Exc.ForDraws,
        [Category.GASHA_TICKET] = Texts.Exc.ForDraws,
        [Category.SOUL] = Texts.Exc.ForBoards,
        [Category.ENERGY_TICKET] = Texts.Exc.FillsStamina,
        [Category.EQUIPMENT] = Texts.Exc.ToWear,
        [Category.AVATAR_COSTUME] = Texts.Exc.ForWren,
        [Category.AVATAR_ACCESSORY] = Texts.Exc.ForWren,
        [Category.SHARD] = Texts.Exc.ForStars,
        [Category.MULTI_SHARD] = Texts.Exc.ForStars,
        [Category.EXCHANGE] = Texts.Exc.ForStalls,
        [Category.TRAINING] = Texts.Exc.ForLessons,
        [Category.SKIP_TICKET] = Texts.Exc.SkipsFights,
        [Category.PIECE] = Texts.Exc.ForWorkshop,
        [Category.BLUEPRINT] = Texts.Exc.ForWorkshop,
    };

    /// <summary>Nothing for what has only one of its kind, and explains itself.</summary>
    public static string Of(World world, Category thing) => uses.TryGetValue(thing, out var words) ? Words.Of(world, words) : "";
}
