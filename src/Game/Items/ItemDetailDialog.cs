using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What a thing is, how many of it the player has, and where more of it comes from.</summary>
public sealed class ItemDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private Category type = Category.QUIB;
    private int id;

    public required RowCell thing { get; init; }
    public required Text about { get; init; }
    public required PlaceList places { get; init; }
    public required ButtonExpansion fighterButton { get; init; }
    public required ButtonExpansion useButton { get; init; }

    [Screen("ItemDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        ItemDetailDialog dialog = null!;
        var thing = ui.RowCell(BoxDialogs.Inner, 190, (_, row) => dialog.Fill(row));
        var about = ui.Paragraph("", BoxDialogs.Inner);
        var places = PlaceList.Make(ui);
        var (close, fighter) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Com.SeeFighter, ButtonLook.Light, 400, 112));
        var use = ui.Button(Texts.Com.UseIt, ButtonLook.Primary, 400, 112);
        return ui.Box("", frame => dialog = new ItemDetailDialog(frame) { thing = thing, about = about, places = places, fighterButton = fighter, useButton = use, buttons = [close] },
            thing, about, places, ui.Row(36, close, fighter, use));
    }

    public void Setting(Category type, int id)
    {
        this.type = type;
        this.id = id;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        fighterButton.onClick += () => Root.OpenDetailedScene(id);
        useButton.onClick += () => Close(() => Root.Run(ItemUse.Begin(Root, type)));
    }

    protected override IEnumerator Load() => ItemPlace.Load(Root);

    protected override void Show()
    {
        var items = UserDataRoot.Instance.ItemParameter;
        Title = items.GetItemName(type, id);
        about.Content = items.GetItemInfo(type, id);
        thing.UpdateItem(0);
        places.Show(type, id);
        fighterButton.Owner.Active = type is Category.SHARD or Category.PLENTY_SHARD or Category.CREATE_UNIT;
        useButton.Owner.Active = ItemUse.IsPossible(Root, type);
    }

    private void Fill(RowCell row)
    {
        var items = UserDataRoot.Instance.ItemParameter;
        var count = type == Category.CREATE_UNIT ? "" : Words.Of(World, Texts.Com.YouHaveCount, Numbers.Grouped(items.GetItemNum(type, id)));
        row.Show(items.GetItemName(type, id), count).Picture(icon => icon.ShowItem(type, id));
    }
}
