using Vortan.Net;
using EquipKind = Vortan.Data.Master.item_equipment.Data;

namespace Vortan.Game.Equipment;

/// <summary>Every kind of equipment that exists. What the player never had is pale; a touch tells where it comes from.</summary>
public sealed class EquipArchive(PageFrame frame) : MenuPage(frame)
{
    /// <summary>The names of the tables' categories, which begin at 1.</summary>
    private static readonly TextId[] categories = [Texts.Cha.Blade, Texts.Cha.Ring, Texts.Cha.Cape, Texts.Cha.Pendant];

    public required TabButtonGroup tabs { get; init; }
    public required ThingList<EquipKind> list { get; init; }

    [Screen("EquipArchive")]
    private static SceneObject View(UiKit ui)
    {
        EquipArchive page = null!;
        var tabs = ui.TabGroup(1024, 88, [Texts.Com.All, .. categories.Select(static name => (Phrase)name)]);
        var list = ui.Icons<EquipKind>(static (kind, icon) => icon.ShowKind(kind).Pale(!IsKnown(kind)), kind => page.Root.Open<EquipArchiveDetailDialog>(dialog => dialog.Setting(kind)));
        ListOrder<EquipKind>[] orders = [new(Texts.Com.SortRarity, static kind => kind.rarity), new(Texts.Com.SortNumber, static kind => kind.item_id, IsFalling: false)];
        var filter = new FilterTable<EquipKind>(EquipLists.Rarities<EquipKind>(ui, static kind => kind.rarity),
            new(Texts.Cha.Collection, new(Texts.Com.HadBefore, IsKnown), new(Texts.Com.NeverHad, static kind => !IsKnown(kind))));
        return ui.Page(Texts.Cha.EquipArchive, frame => page = new EquipArchive(frame) { tabs = tabs, list = list }, tabs, ui.ListTools(list, orders, filter), list);
    }

    public static string CategoryName(World world, EquipKind kind) => categories.ElementAtOrDefault(kind.category - 1) is { Id: > 0 } name ? Words.Of(world, name) : "";

    /// <summary>Also when it has been sold since.</summary>
    public static bool IsKnown(EquipKind kind) => UserDataRoot.Instance.UserData.Item.givenEquipInfo.everGivenIdList.Contains(kind.item_id);

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(_ => Show());
    }

    protected override IEnumerator Load()
    {
        yield return ClientRequest.Instance.GetGivenEquipmentList(new(0, 1));
    }

    protected override void Show()
    {
        var all = DataBaseRoot.Original.item_equipment.data.Where(static kind => kind.release_flag == 1 && kind.archive_show_flag == 1).ToArray();
        Count = $"{all.Count(IsKnown)} / {all.Length}";
        list.Show(all.Where(kind => tabs.currentIndex <= 0 || kind.category == tabs.currentIndex), Texts.Cha.NoKindFits);
    }
}
