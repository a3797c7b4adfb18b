/*
 * Lists blueprint plans with the sheets that the player holds, lets one be chosen, and opens the
 * dialogs that explain, filter or make it. View builds the controls and wires their events to the
 * page through a captured variable; Load brings back the stored sorting and filter, and Show fills
 * the list. The choice lives in the list's model alone, and its ChosenChanged event redraws the
 * chosen row and the buttons. HasMadeFirst decides which plans appear, whether the stored filter
 * counts and whether the detail dialog may choose.
 */
using Vortan.Data.Save;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Plan = Vortan.Rules.Master.super_equipment_blueprint.Data;

namespace Vortan.Game.Equipment;

/// <summary>The workshop: all plans for masterworks, with how many sheets of each the player has. One is chosen, read and made.</summary>
public sealed class SyntheticEquipmentSelect(PageFrame frame) : MenuPage(frame)
{
    public required ThingList<Plan> list { get; init; }
    public required ListOrder<Plan>[] orders { get; init; }
    public required Badge filterSign { get; init; }

    /// <summary>The chosen plan. A tap takes the choice back.</summary>
    public required RowCell chosenRow { get; init; }
    public required ButtonExpansion detailButton { get; init; }
    public required ButtonExpansion howToGetButton { get; init; }
    public required ButtonExpansion SyntheticButton { get; init; }

    /// <summary>
    /// Read from the model each time, so there is no second copy to keep in step. Null while
    /// nothing is chosen.
    /// </summary>
    private Plan? Chosen => list.Model.Chosen.FirstOrDefault();

    protected override BackSceneInfo Behind => BackSceneInfo.To<EquipPowerup>();

    [Screen("SyntheticEquipmentSelect", "SyntheticElementSelect", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks below capture this variable, which stays null until the page factory at
        // the end assigns it, so none of them may run earlier.
        SyntheticEquipmentSelect screen = null!;
        var list = ui.Rows<Plan>(
            (plan, row) => screen.Fill(plan, row),
            plan => screen.list.Model.Choose(plan),
            height: 190,
            hold: plan => screen.OpenDetail(plan)
        );
        // With one choice at most, Chosen can take the first entry as the whole choice.
        list.Model.MostChosen = 1;
        list.Model.ChosenChanged += () => screen.ShowChosen();
        // In the order of their stored numbers.
        ListOrder<Plan>[] orders =
        [
            new(Texts.Cha.SortStory, static plan => (plan.story_event_group_id, plan.item_id, plan.number_id)),
            new(Texts.Cha.SortSheets, static plan => (HeldOf(plan), plan.item_id, plan.number_id)),
        ];
        var (sieve, sign) = ui.FilterButton();
        sieve.onClick += () => screen.ChooseFilter();
        var chosen = ui.RowCell(1024, 150, (_, row) => screen.FillChosen(row));
        chosen.onPress = true;
        chosen.SetOnButtonPressEvent(_ => screen.list.Model.Choose([]));
        chosen.SetOnLongPressEvent(_ =>
        {
            if (screen.Chosen is { } plan)
                screen.OpenDetail(plan);
        });
        var (detail, places, make) = (
            ui.Button(Texts.Com.Details, ButtonLook.Light, 250, 104),
            ui.Button(Texts.Com.WhereItComesFrom, ButtonLook.Light, 440, 104),
            ui.Button(Texts.Cha.Make, width: 300, height: 104, icon: "check")
        );
        // The three buttons pass Chosen on without a null check. They rely on ShowChosen, which
        // disables them while no plan is chosen.
        detail.onClick += () => screen.OpenDetail(screen.Chosen!);
        places.onClick += () =>
            screen.Root.Open<SyntheticEquipmentBluePrintDetailDialog>(dialog => dialog.Setting(screen.Chosen!, isHowToGet: true));
        make.onClick += () => screen.Root.Open<SyntheticEquipmentEdit>(edit => edit.Setting(screen.Chosen!));
        return ui.Page(
            PageKind.Actions,
            Texts.Cha.Workshop,
            frame =>
                screen = new SyntheticEquipmentSelect(frame)
                {
                    list = list,
                    orders = orders,
                    filterSign = sign,
                    chosenRow = chosen,
                    detailButton = detail,
                    howToGetButton = places,
                    SyntheticButton = make,
                },
            ui.Row(16, ui.ListTools(list, orders, keep: () => screen.Keep(), width: 924), sieve),
            list,
            chosen,
            ui.Row(20, detail, places, make)
        );
    }

    /// <summary>
    /// The guide's first plan counts as having exactly the sheets it needs, whatever the purse
    /// holds: if it needs 5, its row says 5 of 5 and its share is full. Sorting uses the same
    /// count.
    /// </summary>
    public static long HeldOf(Plan plan) =>
        plan.item_id == Blueprints.FirstPlan ? plan.consume_blueprint : Purse.Holds(new(Category.BLUEPRINT, plan.item_id, 1));

    /// <summary>The guide's plan stays chosen, because the lesson goes on with it.</summary>
    private void OpenDetail(Plan plan) =>
        Root.Open<SyntheticEquipmentBluePrintDetailDialog>(dialog => dialog.Setting(plan, list.Model, canChoose: HasMadeFirst));

    protected override IEnumerator Load()
    {
        // Has to come before Accept, which reads the same stored filter further down.
        if (!CharacterSearch.KeepsWords)
            Saved.blueprint.filterParams?.search = "";
        // Coming back from the making page leaves the choice as it is; any other way in clears it.
        if (Root.beforeSceneTag != "SyntheticEquipmentEdit")
            list.Model.Choose([]);
        // The stored index is clamped to the orders there are: with two orders, 7 becomes 1 and -1
        // becomes 0.
        list.Model.Sort(
            orders[Math.Clamp(Saved.blueprint.sortType, 0, orders.Length - 1)],
            Saved.blueprint.orderType == SortingType.Ascending
        );
        // Before the first masterwork the stored filter is passed over, since it could hide the
        // one plan that the lesson needs.
        Accept(HasMadeFirst ? Saved.blueprint.filterParams : null);
        yield break;
    }

    private static bool HasMadeFirst => Player.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.COMPOSE_EQUIPMENT);

    /// <summary>Until the first masterwork is made, only the plan that the guide has brought.</summary>
    protected override void Show()
    {
        // Once the first masterwork is made, a plan needs both flags at 1 or more. Before that the
        // flags are not looked at.
        list.Show(
            Master.super_equipment_blueprint.data.Where(plan =>
                HasMadeFirst ? plan.show_flag >= 1 && plan.release_flag >= 1 : plan.item_id == Blueprints.FirstPlan
            ),
            WordsWhenEmpty
        );
        ShowChosen();
    }

    /// <summary>
    /// Depends on the model's filter, so Accept sets that first and reads these words afterwards.
    /// </summary>
    private string WordsWhenEmpty => Words.Of(World, list.Model.Filter == null ? Texts.Cha.NoPlans : Texts.Cha.NoKindFits);

    /// <summary>
    /// Runs on each change of the choice, and also from Show, so that row and buttons are right
    /// even when the choice has not changed.
    /// </summary>
    private void ShowChosen()
    {
        chosenRow.UpdateItem(0);
        foreach (var button in new[] { detailButton, howToGetButton, SyntheticButton })
            button.Enable(Chosen != null);
    }

    private void FillChosen(RowCell row)
    {
        // With nothing chosen there is nothing to take back, so the row lets touches pass.
        row.button!.raycastField!.IsTouchTarget = Chosen != null;
        if (Chosen is { } plan)
            row.Show(EquipWords.Name(World, plan.super_equipment_item_id), Sheets(plan)).Picture(icon => icon.ShowPlan(plan));
        else
            row.Show(Words.Of(World, Texts.Cha.ChoosePlan)).OnlyRead(true);
    }

    private string Sheets(Plan plan) => Words.Of(World, Texts.Cha.PlanSheets, HeldOf(plan), plan.consume_blueprint);

    private void Fill(Plan plan, RowCell row)
    {
        var isChosen = list.Model.IsChosen(plan);
        // The share is sheets held over sheets needed, capped at 1: 3 of 12 gives 0.25, and 15 of
        // 12 gives 1. The divisor is at least 1, so a plan that needs 0 sheets does not divide by
        // zero.
        row.Show(
                EquipWords.Name(World, plan.super_equipment_item_id),
                Sheets(plan),
                isChosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Picture(icon => icon.ShowPlan(plan))
            .Share(Math.Min(1, (float)HeldOf(plan) / Math.Max(1, plan.consume_blueprint)));
        if (isChosen)
            row.Done();
    }

    private void ChooseFilter() =>
        Root.Open<SyntheticEquipmentBluePrintFilterDialog>(dialog =>
            dialog.Setup(
                Saved.blueprint.filterParams,
                chosen =>
                {
                    // Stored as well as applied, so that the next Load starts with the same
                    // filter.
                    Saved.blueprint.UpdateFilterParam(chosen);
                    Accept(chosen);
                }
            )
        );

    private void Accept(LocalSaveData.BluePrint.FilterParam? filter)
    {
        // A filter that restricts nothing is treated like none. The model then gets null instead
        // of a filter that lets everything through, and WordsWhenEmpty needs that null to tell "no
        // plans" from "none fits".
        var isAll = filter is null or { search: "", numberOwned: 0 };
        filterSign.SetNumber(isAll ? 0 : 1);
        list.Model.Accept(isAll ? null : SyntheticEquipmentBluePrintFilterDialog.Accepts(World, filter!));
        list.Empty.Content = WordsWhenEmpty;
    }

    private void Keep()
    {
        // Writes the index that Load reads. An order that is not in the array gives -1, which Load
        // clamps to 0.
        Saved.blueprint.UpdateSortType(Array.IndexOf(orders, list.Model.Order));
        // Mirrors Load, which passes true to Sort for Ascending. The two must change together, or
        // the direction flips with each visit.
        Saved.blueprint.UpdateOrderType(list.Model.IsTurnedRound ? SortingType.Ascending : SortingType.Descending);
    }
}
