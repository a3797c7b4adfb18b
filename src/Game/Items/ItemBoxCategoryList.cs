using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>The player's chest: one drawer for each kind of thing.</summary>
public sealed class ItemBoxCategoryList(PageFrame frame) : OverPage(frame)
{
    private static readonly Category[] drawers =
    [
        Category.SOUL,
        Category.SHARD,
        Category.PLENTY_SHARD,
        Category.MULTI_SHARD,
        Category.GASHA_TICKET,
        Category.EXCHANGE,
        Category.ENERGY_TICKET,
        Category.TRAINING,
        Category.PIECE,
        Category.EQUIPMENT,
        Category.BLUEPRINT,
        Category.WISHORB,
        Category.SKIP_TICKET,
        Category.TOURNAMENT_TICKET,
        Category.CONTENTS_TRIGGER_KEY,
    ];

    public required ThingList<Category> list { get; init; }

    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    [Screen("ItemBoxCategoryList", "ItemDropMode")]
    private static SceneObject View(UiKit ui)
    {
        ItemBoxCategoryList page = null!;
        var list = ui.Rows<Category>(
            (drawer, row) => page.Fill(drawer, row),
            drawer => page.Root.Open<ItemBox>(box => box.Setting(drawer)),
            height: 140
        );
        return ui.Page(PageKind.Over, Texts.Com.Items, frame => page = new ItemBoxCategoryList(frame) { list = list }, list);
    }

    /// <summary>What the player has and can use. Inside a drawer lies also what he could still get.</summary>
    protected override void Show()
    {
        list.Show(drawers.Where(drawer => Items.ItemsOf(drawer).Exists(static item => item.Count > 0)), Texts.Com.EmptyChest);
    }

    private void Fill(Category drawer, RowCell row)
    {
        var things = ItemDrawer.Of(drawer);
        var owned = things.FindAll(static item => item.Count > 0);
        var count =
            things is [var only] ? $"×{Numbers.Grouped(only.Count)}"
            : owned.Count < things.Count ? Words.Of(World, Texts.Com.KindsOfAll, owned.Count, things.Count)
            : Words.Of(World, Texts.Com.KindsOfThings, things.Count);
        row.Show(NameOf(World, drawer), count)
            .Picture(icon =>
            {
                icon.ShowItem(drawer, (owned.FirstOrDefault() ?? things[0]).ItemId);
                icon.Pale(owned.Count == 0);
            });
    }

    /// <summary>Some kinds are called like their only thing.</summary>
    public static string NameOf(World world, Category drawer) =>
        drawer switch
        {
            Category.SHARD => Words.Of(world, Texts.Com.DrawerRibbons),
            Category.PLENTY_SHARD => Words.Of(world, Texts.Com.DrawerGoldRibbons),
            Category.BLUEPRINT => Words.Of(world, Texts.Com.DrawerBlueprints),
            Category.WISHORB => Words.Of(world, Texts.Com.DrawerStamps),
            Category.SKIP_TICKET or Category.TOURNAMENT_TICKET or Category.CONTENTS_TRIGGER_KEY => Items.GetItemName(
                drawer,
                Items.ItemsOf(drawer) is [var first, ..] ? first.ItemId : 0
            ),
            _ => Items.GetItemName(drawer),
        };
}
