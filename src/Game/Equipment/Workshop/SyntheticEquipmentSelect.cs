using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Items;
using Category = Vortan.Data.Master.ItemCategory.Type;
using Plan = Vortan.Data.Master.super_equipment_blueprint.Data;

namespace Vortan.Game.Equipment;

/// <summary>The workshop: all plans for masterworks, with how many sheets of each the player has.</summary>
public sealed partial class SyntheticEquipmentSelect(PageFrame frame) : MenuPage(frame)
{
    public required ThingList<Plan> list { get; init; }
    public required ListOrder<Plan>[] orders { get; init; }
    public required Badge filterSign { get; init; }

    private static LocalSaveData.BluePrint Saved => UserDataRoot.Instance.localSaveData.blueprint;

    [Screen("SyntheticEquipmentSelect", "SyntheticElementSelect", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        SyntheticEquipmentSelect screen = null!;
        var list = ui.Rows<Plan>(
            (plan, row) => screen.Fill(plan, row),
            // The guide points at the whole row.
            plan => screen.Open(plan, isMaking: screen.tutorial.tutorialFlag),
            plan => screen.Open(plan, isMaking: true),
            height: 190
        );
        // In the order of their stored numbers.
        ListOrder<Plan>[] orders =
        [
            new(Texts.Cha.SortStory, static plan => (plan.story_event_group_id, plan.item_id, plan.number_id), IsFalling: false),
            new(Texts.Cha.SortSheets, static plan => (HeldOf(plan), plan.item_id, plan.number_id)),
        ];
        var (sieve, sign) = ui.FilterButton();
        sieve.onClick += () => screen.ChooseFilter();
        return ui.Page(
            Texts.Cha.Workshop,
            frame =>
                screen = new SyntheticEquipmentSelect(frame)
                {
                    list = list,
                    orders = orders,
                    filterSign = sign,
                },
            ui.Row(16, ui.ListTools(list, orders, keep: () => screen.Keep(), width: 924), sieve),
            list
        );
    }

    public static long HeldOf(Plan plan) =>
        plan.item_id == Blueprints.FirstPlan ? plan.consume_blueprint : Purse.Holds(new(Category.BLUEPRINT, plan.item_id, 1));

    public static bool HasSheets(Plan plan) => HeldOf(plan) >= plan.consume_blueprint;

    private void Open(Plan plan, bool isMaking)
    {
        if (isMaking)
            Root.Open<SyntheticEquipmentEdit>(edit => edit.Setting(plan));
        else
            Root.Open<SyntheticEquipmentBluePrintDetailDialog>(dialog => dialog.Setting(plan, [.. list.Model.Shown]));
    }

    protected override IEnumerator Load()
    {
        list.Model.Sort(orders[Math.Clamp(Saved.sortType, 0, orders.Length - 1)], Saved.orderType == SortingType.Ascending);
        Accept(IsLessonDue ? null : Saved.filterParams);
        if (IsLessonDue)
            SetTutorial(true, true);
        yield break;
    }

    /// <summary>While the guide is here, only the plan that he has brought.</summary>
    protected override void Show() =>
        list.Show(
            DataBaseRoot.Original.super_equipment_blueprint.data.Where(plan =>
                tutorial.tutorialFlag ? plan.item_id == Blueprints.FirstPlan : plan.show_flag == 1 && plan.release_flag == 1
            ),
            list.Model.Filter == null ? Texts.Cha.NoPlans : Texts.Cha.NoKindFits
        );

    private void Fill(Plan plan, RowCell row)
    {
        var held = HeldOf(plan);
        row.Show(EquipWords.Name(World, plan.super_equipment_item_id), Words.Of(World, Texts.Cha.PlanSheets, held, plan.consume_blueprint))
            .Picture(icon => icon.ShowThing(Category.EQUIPMENT, plan.super_equipment_item_id))
            .Share(Math.Min(1, (float)held / Math.Max(1, plan.consume_blueprint)))
            .Action(Words.Of(World, Texts.Cha.Make));
    }

    private void ChooseFilter() =>
        Root.Open<SyntheticEquipmentBluePrintFilterDialog>(dialog =>
            dialog.Setup(
                Saved.filterParams,
                chosen =>
                {
                    Saved.UpdateFilterParam(chosen);
                    Accept(chosen);
                }
            )
        );

    private void Accept(LocalSaveData.BluePrint.FilterParam? filter)
    {
        var isAll = filter is null or { search: "", numberOwned: 0 };
        filterSign.SetNumber(isAll ? 0 : 1);
        list.Model.Accept(isAll ? null : SyntheticEquipmentBluePrintFilterDialog.Accepts(World, filter!));
    }

    private void Keep()
    {
        Saved.UpdateSortType(Array.IndexOf(orders, list.Model.Order));
        Saved.UpdateOrderType(list.Model.IsTurnedRound ? SortingType.Ascending : SortingType.Descending);
    }
}
