/*
 * Lists the categories of the item box that have at least one released entry, each with its name
 * and a picture. Show runs the checks each time and passes the remaining categories to the list in
 * the order of the table. A press on a row opens ItemBox with that category set.
 */
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>The kinds of things that the item box holds.</summary>
public sealed class ItemBoxCategoryList(PageFrame frame) : OverPage(frame)
{
    /// <summary>In the order of the list, with whether anything of the kind exists.</summary>
    private static readonly (Category Type, Func<bool> IsReleased)[] checkCategories =
    [
        (Category.MULTI_SHARD, static () => Master.item_multi_shard.data.Exists(static row => row.release_flag == 1)),
        (Category.SOUL, static () => Master.item_soul.data.Exists(static row => row.release_flag == 1)),
        (Category.TRAINING, static () => Master.item_training.data.Exists(static row => row.release_flag == 1)),
        (Category.GASHA_TICKET, static () => Master.item_gasha_ticket.data.Exists(static row => row.release_flag == 1)),
        (Category.EXCHANGE, static () => Master.item_medal.data.Exists(static row => row.release_flag == 1)),
        (Category.ENERGY_TICKET, static () => Master.item_energy.data.Exists(static row => row.release_flag == 1)),
        (Category.PIECE, static () => Master.item_piece.data.Exists(static row => row.release_flag == 1)),
    ];

    public required ThingList<Category> list { get; init; }

    [Screen("ItemBoxCategoryList", "ItemDropMode")]
    private static SceneObject View(UiKit ui)
    {
        ItemBoxCategoryList page = null!;
        var list = ui.Rows<Category>(
            static (type, row) =>
                row.Show(Things.GetItemName(type), "")
                    .Picture(icon => icon.ShowItem(type, ItemBox.Things(type).FirstOrDefault()?.ItemId ?? 1)),
            type => page.Root.Open<ItemBox>(box => box.Setting(type)),
            height: 140
        );
        return ui.Page(PageKind.Over, Texts.Com.Items, frame => page = new ItemBoxCategoryList(frame) { list = list }, list);
    }

    protected override void Show() =>
        list.Show(checkCategories.Where(static known => known.IsReleased()).Select(static known => known.Type));
}
