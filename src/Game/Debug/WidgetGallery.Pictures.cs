/*
 * Lays out faces, item icons, a place and two illustrations, with the positions in the rows worked
 * out from the loop index.
 */
using Vortan.Assets.Holders;

namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    /// <summary>
    /// LastFighter is both the number of face cells and the highest fighter id shown.
    /// </summary>
    private const int Avatar = 9000,
        LastFighter = 24;

    /// <summary>Pictures of the world, shown as they load.</summary>
    private static void Pictures(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("Fighters", 1024));
        // The first cell holds the avatar, and the others hold i + 1, that is 2 to 24. Eight fit
        // in a row, 121 wide with gaps of 8: index 10 stands at x 286, y 305.
        for (var i = 0; i < LastFighter; i++)
            Put(page, 28 + i % 8 * 129, 176 + i / 8 * 129, ui.Art(PictureBundles.Face(i == 0 ? Avatar : i + 1), 121, 121));

        Put(page, 28, 590, ui.Heading("Items", 1024));
        // The fifth one does not exist.
        (ItemCategory.Type Category, int Id)[] items =
        [
            (ItemCategory.Type.STONE, 0),
            (ItemCategory.Type.QUIB, 0),
            (ItemCategory.Type.SOUL, 11),
            (ItemCategory.Type.GASHA_TICKET, 1),
            (ItemCategory.Type.GENERAL, 99),
            (ItemCategory.Type.EQUIPMENT, 1),
            (ItemCategory.Type.SHARD, 3),
            (ItemCategory.Type.PLENTY_SHARD, 2),
        ];
        // The eight icons end at x 1052. A ninth would end at 1181, beyond the 1080 of the page.
        for (var i = 0; i < items.Length; i++)
            Put(page, 28 + i * 129, 648, ui.Art(PictureBundles.Icon(items[i].Category, items[i].Id), 121, 121));

        Put(page, 28, 800, ui.Heading("A place", 1024));
        Put(page, 28, 852, ui.Art(StoryHolder.GetTopSpriteAsset(StoryHolder.Type.Main, 11), 1024, 360));

        Put(page, 28, 1240, ui.Heading("Illustrations that answer to drags, flicks and a resting finger", 1024));
        Put(page, 28, 1292, ui.Illustration(3, 502, 600));
        Put(page, 550, 1292, ui.Illustration(9, 502, 600));
    }
}
