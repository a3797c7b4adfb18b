/*
 * Lists the released kinds of equipment with the player's count of each, and opens the detail
 * dialog on a touch. Load restores the saved order and filter, then fetches which kinds the player
 * ever had if that record is out of date; Show fills the list and the count in the title. Changes
 * of order are saved by Keep, changes of filter by ChooseFilter, and Load reads both back. The
 * static helpers and LoadKnown also serve the detail dialog.
 */
using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using EquipKind = Vortan.Rules.Master.item_equipment.Data;

namespace Vortan.Game.Equipment;

/// <summary>Every kind of equipment that exists. What the player never had is pale; a touch tells where it comes from.</summary>
public sealed class EquipArchive(PageFrame frame) : MenuPage(frame)
{
    /// <summary>The names of the tables' categories, which begin at 1.</summary>
    private static readonly TextId[] categories = [Texts.Cha.Blade, Texts.Cha.Ring, Texts.Cha.Cape, Texts.Cha.Pendant];

    public required ThingList<EquipKind> list { get; init; }
    public required ListOrder<EquipKind>[] orders { get; init; }
    public required Badge filterSign { get; init; }

    private static UserData.OwnItemInfo.GivenEquipInfo Given => Player.Item.givenEquipInfo;

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("EquipArchive")]
    private static SceneObject View(UiKit ui)
    {
        EquipArchive page = null!;
        // The detail dialog gets the list as it is shown now, so paging there follows the current
        // order and filter. Counts stop at 999.
        var list = ui.Icons<EquipKind>(
            static (kind, icon) =>
                icon.ShowKind(kind).Numbers("", IsKnown(kind) ? $"×{Math.Min(HeldOf(kind), 999)}" : "").Pale(!IsKnown(kind)),
            kind => page.Root.Open<EquipArchiveDetailDialog>(dialog => dialog.Setting(kind, page.list.Model.Shown))
        );
        // In the order of their stored numbers.
        ListOrder<EquipKind>[] orders =
        [
            new(Texts.Cha.SortStory, static kind => (kind.sort_id, kind.rarity, kind.item_id)),
            new(Texts.Com.SortRarity, static kind => (kind.rarity, kind.sort_id, kind.item_id)),
        ];
        var (sieve, sign) = ui.FilterButton();
        sieve.onClick += () => page.ChooseFilter();
        return ui.Page(
            Texts.Cha.EquipArchive,
            frame =>
                page = new EquipArchive(frame)
                {
                    list = list,
                    orders = orders,
                    filterSign = sign,
                },
            ui.Row(16, ui.ListTools(list, orders, keep: () => page.Keep(), width: 924), sieve),
            list
        );
    }

    /// <summary>
    /// Category 1 is index 0. A number outside the table, such as 0 or 5, yields a default id and
    /// so an empty text instead of an exception.
    /// </summary>
    public static string CategoryName(World world, EquipKind kind) =>
        categories.ElementAtOrDefault(kind.category - 1) is { Id: > 0 } name ? Words.Of(world, name) : "";

    /// <summary>
    /// Goes through the whole inventory at each call and counts single pieces, so it is 0 for a
    /// kind that was had once but is gone.
    /// </summary>
    public static int HeldOf(EquipKind kind) => Player.Item.equipItems.Count(piece => piece.equipId == kind.item_id);

    /// <summary>Also when it has been sold since.</summary>
    public static bool IsKnown(EquipKind kind) => Given.everGivenIdList.Contains(kind.item_id);

    protected override IEnumerator Load()
    {
        // A saved number outside the table is pulled to the nearest order: -1 becomes 0, and 7
        // becomes 1.
        list.Model.Sort(
            orders[Math.Clamp(Saved.equip.masterDataSortType, 0, orders.Length - 1)],
            Saved.equip.masterDataOrderType == SortingType.Ascending
        );
        // Has to happen before Accept, which would otherwise apply the old values.
        if (!CharacterSearch.KeepsWords)
            Saved.equip.masterDataFilterParams?.ResetRegular();
        Accept(Saved.equip.masterDataFilterParams);
        yield return LoadKnown();
    }

    /// <summary>Asks the server only after new equipment arrived. An incomplete answer changes nothing.</summary>
    internal static IEnumerator LoadKnown()
    {
        if (!Given.isDirty)
            yield break;
        List<int> ids = [];
        // The last page is unknown at first, so 1 guarantees one request; each answer then sets
        // the limit. With LastPage 3 the pages 1, 2 and 3 are asked.
        for (var (page, last) = (1, 1); page <= last; page++)
        {
            GetGivenEquipmentListResponse? answer = null;
            yield return Server.GetGivenEquipmentList(new(0, (byte)page), taken => answer = taken);
            // Leaves before UpdateData, so the pages gathered so far are dropped and isDirty stays
            // set for the next visit.
            if (answer == null)
                yield break;
            ids.AddRange(answer.EquipmentIdList);
            last = answer.LastPage;
        }
        Given.UpdateData(ids);
    }

    protected override void Show()
    {
        // Both flags must be 1. The same set is the total in the count, so the filter doesn't
        // change those numbers.
        var all = Master.item_equipment.data.Where(static kind => kind.release_flag == 1 && kind.archive_show_flag == 1).ToArray();
        Count = $"{all.Count(IsKnown)} / {all.Length}";
        list.Show(all, Texts.Cha.NoKindFits);
    }

    private void ChooseFilter() =>
        Root.Open<EquipFilterPopup>(popup =>
            popup.Setup(
                Saved.equip.masterDataFilterParams ?? new(),
                chosen =>
                {
                    Saved.equip.UpdateMasterDataFilterParam((LocalSaveData.Equip.MasterDataFilterParam)chosen);
                    Accept(Saved.equip.masterDataFilterParams);
                }
            )
        );

    private void Accept(LocalSaveData.Equip.MasterDataFilterParam? filter)
    {
        // No filter and one left at its defaults are treated alike: the sign shows 0 and the list
        // gets null.
        var isAll = filter is null or { isDefault: true };
        filterSign.SetNumber(isAll ? 0 : 1);
        list.Restart();
        list.Model.Accept(isAll ? null : EquipFilter.Of(World, filter!, IsKnown));
    }

    private void Keep()
    {
        // An order that isn't in the table is saved as -1, which Load turns into the first one.
        // The direction must mirror Load, where Ascending means turned round.
        Saved.equip.UpdateMasterDataSortType(Array.IndexOf(orders, list.Model.Order));
        Saved.equip.UpdateMasterDataOrderType(list.Model.IsTurnedRound ? SortingType.Ascending : SortingType.Descending);
    }
}
