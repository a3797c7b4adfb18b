using Vortan.Data.Characters;

namespace Vortan.Game.Avatar;

/// <summary>What there is for the hero to wear, and how much of it the player has.</summary>
public static class HeroClothes
{
    public static readonly ItemCategory.Type[] Shelves = [ItemCategory.Type.AVATAR_COSTUME, ItemCategory.Type.AVATAR_ACCESSORY];

    public static IEnumerable<int> All(ItemCategory.Type shelf) =>
        shelf == ItemCategory.Type.AVATAR_COSTUME
            ? DataBaseRoot
                .Original.item_avatar_costume.data.Where(static row => row.release_flag == 1)
                .Select(static row => (int)row.item_id)
            : DataBaseRoot
                .Original.item_avatar_accessory.data.Where(static row => row.release_flag == 1)
                .Select(static row => (int)row.item_id);

    /// <summary>What everybody knows her in is no item, and always hers.</summary>
    public static bool IsHeld(ItemCategory.Type shelf, int id) =>
        id == HeroLook.Usual || UserDataRoot.Instance.ItemParameter.GetItemNum(shelf, id) > 0;
}
