using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>One drawer of the chest. A press says more about a thing and leads to its use.</summary>
public sealed class ItemBox(PageFrame frame) : OverPage(frame)
{
    private const int Nothing = -1;

    private Category drawer = Category.SOUL;

    public required ThingList<ItemParamData> list { get; init; }

    public void Setting(Category drawer) => this.drawer = drawer;

    [Screen("ItemBox")]
    private static SceneObject View(UiKit ui)
    {
        ItemBox page = null!;
        var list = ui.Icons<ItemParamData>(static (item, icon) => Fill(item, icon), item => page.Run(page.Look(item)), areNamed: true);
        return ui.Page(Host.OfThings, PageKind.Over, "", frame => page = new ItemBox(frame) { list = list }, list);
    }

    protected override void Show()
    {
        Title = ItemBoxCategoryList.NameOf(World, drawer);
        list.Show(Things, Texts.Com.EmptyChest);
    }

    /// <summary>Each size of jars begins a line of its own.</summary>
    private IEnumerable<ItemParamData> Things =>
        drawer != Category.SOUL
            ? ItemDrawer.Of(drawer)
            : ItemDrawer
                .Of(drawer)
                .GroupBy(static jar => DataBaseRoot.Original.item_soul.GetData(jar.ItemId)?.size_id)
                .SelectMany(size => size.Concat(Gap(size.Count())));

    private IEnumerable<ItemParamData> Gap(int count) =>
        Enumerable.Range(0, (list.List.row - count % list.List.row) % list.List.row).Select(_ => new ItemParamData(drawer, Nothing, 0));

    private static void Fill(ItemParamData item, FrameIcon icon)
    {
        icon.Owner.Active = item.ItemId != Nothing;
        if (item.ItemId == Nothing)
            return;
        icon.ShowItem(item);
        icon.Pale(item.Count == 0);
    }

    private IEnumerator Look(ItemParamData item)
    {
        yield return Root.OpenItem(item.ItemType, item.ItemId);
        // Some may have been used meanwhile.
        list.Update(Things);
    }
}
