/*
 * Shows the plans on offer, those with the most sheets held first, and opens the page that makes
 * the masterwork, handing it the touched plan through Setting. The sheets are counted anew
 * whenever the page shows itself, so order and rows follow what has been spent.
 */
using Category = Vortan.Data.Master.ItemCategory.Type;
using Plan = Vortan.Data.Master.super_equipment_blueprint.Data;

namespace Vortan.Game.Equipment;

/// <summary>The workshop: all plans for masterworks, with how many sheets of each the player has.</summary>
public sealed class SyntheticEquipmentSelect(PageFrame frame) : MenuPage(frame)
{
    private const int TutorialPlan = 99999999;

    public required ThingList<Plan> list { get; init; }

    [Screen("SyntheticEquipmentSelect")]
    private static SceneObject View(UiKit ui)
    {
        SyntheticEquipmentSelect screen = null!;
        var list = ui.Rows<Plan>((plan, row) => screen.Fill(plan, row), plan => screen.Root.Open<SyntheticEquipmentEdit>(edit => edit.Setting(plan)), plan => screen.Root.OpenItem(Category.BLUEPRINT, plan.item_id), height: 190);
        return ui.Page(Texts.Cha.Workshop, frame => screen = new SyntheticEquipmentSelect(frame) { list = list }, list);
    }

    /// <summary>
    /// Plans with equally many sheets keep the order of the master data, since the sort is stable.
    /// </summary>
    protected override void Show() => list.Show(DataBaseRoot.Original.super_equipment_blueprint.data
        .Where(static plan => plan.show_flag == 1 && plan.release_flag == 1 && plan.item_id != TutorialPlan).OrderByDescending(HeldOf), Texts.Cha.NoPlans);

    private static long HeldOf(Plan plan) => UserDataRoot.Instance.ItemParameter.GetItemNum(Category.BLUEPRINT, plan.item_id);

    private void Fill(Plan plan, RowCell row)
    {
        var held = HeldOf(plan);
        // The share is capped at 1, and the divisor is at least 1, so a plan that costs no sheets
        // doesn't divide by zero: 3 of 10 gives 0.3, 12 of 10 gives 1.
        row.Show(EquipWords.Name(World, plan.super_equipment_item_id), Words.Of(World, Texts.Cha.PlanSheets, held, plan.consume_blueprint))
            .Picture(icon => icon.ShowThing(Category.EQUIPMENT, plan.super_equipment_item_id, rarity: 2)).Share(Math.Min(1, (float)held / Math.Max(1, plan.consume_blueprint)));
        if (held < plan.consume_blueprint) row.Action(Words.Of(World, Texts.Cha.FindMore));
    }
}
