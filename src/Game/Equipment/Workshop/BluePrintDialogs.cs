/*
 * Three dialogs for the plans of masterworks: one describes a plan, one edits the filter of the
 * list of plans, and one shows the piece that came out. The opener hands in its data first,
 * through Setting, Setup or SetEquipItem, and Show then fills the widgets that View has built. The
 * plan dialog works on the opener's own list model, so a choice made here is at once a choice in
 * that list. The filter dialog keeps its edits in the widgets and passes a new Filter to a
 * callback on OK.
 */
using Vortan.Data.Rules;
using Vortan.Game.Items;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;
using Filter = Vortan.Data.Save.LocalSaveData.BluePrint.FilterParam;
using Plan = Vortan.Rules.Master.super_equipment_blueprint.Data;

namespace Vortan.Game.Equipment;

/// <summary>A plan: what it makes, who can wear that, where it works, and where more sheets come from. From the list of plans it can be chosen here.</summary>
public sealed class SyntheticEquipmentBluePrintDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Tab numbers, which must follow the order of the two labels given to TabGroup in View.
    /// </summary>
    private const int Detail = 0,
        HowToGet = 1;

    private Plan? plan;
    /// <summary>
    /// Null when a single plan is shown. Choose and Turn need a list, and Show hides their buttons
    /// when there is none.
    /// </summary>
    private ListModel<Plan>? among;
    private bool canChoose,
        isCounted;
    /// <summary>
    /// The tab to open with. It also decides the title, which therefore stays the same when the
    /// player switches tabs.
    /// </summary>
    private int firstTab;

    public required TabButtonGroup TabGroup { get; init; }
    public required RowCell sheet { get; init; }
    public required RowCell target { get; init; }
    public required FoldList abilities { get; init; }
    public required Text terms { get; init; }
    public required PlaceList places { get; init; }
    public required SceneObject ProgressiveButton { get; init; }

    public required ButtonExpansion SelectButton { get; init; }
    public required Text selectWords { get; init; }

    [Screen("SyntheticEquipmentBluePrintDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks below capture this variable while it is still null. It gets its value when
        // the Box calls the factory, so no row may be filled and no button pressed before that.
        SyntheticEquipmentBluePrintDetailDialog dialog = null!;
        var sheet = ui.RowCell(
            BoxDialogs.Inner,
            150,
            (_, row) =>
                row.Show(Things.GetItemName(Category.BLUEPRINT, dialog.plan!.item_id))
                    .Picture(icon => icon.ShowItem(Category.BLUEPRINT, dialog.plan.item_id))
                    .Count(dialog.isCounted ? $"×{Numbers.Grouped(SyntheticEquipmentSelect.HeldOf(dialog.plan))}" : "")
        );
        var target = ui.RowCell(BoxDialogs.Inner, 150, (_, row) => dialog.ShowTarget(row));
        var (abilities, terms) = (ui.Folds(BoxDialogs.Inner), ui.Paragraph("", BoxDialogs.Inner, Style.Caption, Tint.Soft));
        var places = PlaceList.Make(ui);
        var tabs = ui.TabGroup(BoxDialogs.Inner, 76, Texts.Com.Details, Texts.Com.WhereItComesFrom);
        var (before, after, close) = (ui.IconButton("back", size: 100), ui.IconButton("next", size: 100), ui.CancelButton(Texts.Com.Close));
        before.onClick += () => dialog.Turn(-1);
        after.onClick += () => dialog.Turn(1);
        var turning = ui.Row(40, before, after);
        var select = ui.Button(Texts.Com.Choose, out var selectWords, width: 400, height: 112);
        select.onClick += () => dialog.Choose();
        return ui.Box(
            "",
            frame =>
                dialog = new SyntheticEquipmentBluePrintDetailDialog(frame)
                {
                    buttons = [close],
                    TabGroup = tabs,
                    sheet = sheet,
                    target = target,
                    abilities = abilities,
                    terms = terms,
                    places = places,
                    ProgressiveButton = turning,
                    SelectButton = select,
                    selectWords = selectWords,
                },
            tabs,
            sheet,
            target,
            terms,
            abilities,
            places,
            turning,
            ui.Row(36, close, select)
        );
    }

    /// <param name="among">The list that shows the plan, to look at the others and to choose one.</param>
    /// <param name="isHowToGet">Shows the places where more sheets come from.</param>
    /// <param name="isCounted">Shows how many sheets the player has.</param>
    public void Setting(Plan plan, ListModel<Plan>? among = null, bool canChoose = true, bool isHowToGet = false, bool isCounted = true)
    {
        (this.plan, this.among, this.canChoose, this.isCounted) = (plan, among, canChoose, isCounted);
        // Kept in a field because the tab group is set up later, in Load.
        firstTab = isHowToGet ? HowToGet : Detail;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The handler ignores its argument, because ShowTab reads the current index from the group
        // itself.
        TabGroup.SetOnTabChangeEvent(_ => ShowTab());
    }

    protected override IEnumerator Load()
    {
        // The yield lets the loading of the places finish before a tab is selected.
        yield return ItemPlace.Load(Root);
        TabGroup.Setup(firstTab);
    }

    /// <summary>
    /// Runs again after Choose and Turn, so whatever depends on the plan must be set here and not
    /// once at the start. Without a plan nothing is touched.
    /// </summary>
    protected override void Show()
    {
        if (plan == null)
            return;
        Title = firstTab == HowToGet ? Words.Of(World, Texts.Com.WhereItComesFrom) : Things.GetItemName(Category.BLUEPRINT, plan.item_id);
        sheet.UpdateItem(0);
        target.UpdateItem(0);
        if (Master.item_equipment.GetData(plan.super_equipment_item_id) is { } kind)
        {
            abilities.Show(EquipConditions.SlotsOf(World, kind));
            terms.Content = $"{EquipConditions.Of(World, kind)}\n{EquipConditions.ModesOf(World, kind.item_id)}";
        }
        places.Show(Category.BLUEPRINT, plan.item_id);
        // A single plan shows only what it was opened for, and can only be closed.
        TabGroup.Owner.Active = among != null;
        // GetOrAdd keeps a repeated Show from adding a second FirstFocus. The first entry of
        // buttons is the close button.
        if (among == null)
            buttons[0].Owner.GetOrAdd<FirstFocus>();
        // Without a list the comparison with null gives false, so the arrows are hidden. They are
        // hidden for a list of one as well, since there is nothing to turn to.
        ProgressiveButton.Active = among?.Shown.Count > 1;
        SelectButton.Owner.Active = among != null;
        // With a list but without canChoose the button stays in view and is disabled. Without a
        // list the line before has hidden it.
        SelectButton.Enable(canChoose);
        selectWords.Content = Words.Of(World, among?.IsChosen(plan) == true ? Texts.Cha.PutBack : Texts.Com.Choose);
        ShowTab();
    }

    /// <summary>
    /// The row with the sheet stays on both tabs; the rest belongs to one of them. Fit comes last
    /// because the height of the box depends on which parts are active.
    /// </summary>
    private void ShowTab()
    {
        var isPlaces = TabGroup.currentIndex == HowToGet;
        target.Owner.Active = abilities.Owner.Active = terms.Owner.Active = !isPlaces;
        places.Owner.Active = isPlaces;
        Fit();
    }

    /// <summary>
    /// Writes the choice into the opener's list model and leaves the dialog open. Show then reads
    /// IsChosen again, so that the words on the button match the new state.
    /// </summary>
    private void Choose()
    {
        among!.Choose(plan!);
        Show();
    }

    private void ShowTarget(RowCell row)
    {
        // May be null when the master data has no such piece. Then the rarity counts as 0 and no
        // picture is set.
        var kind = Master.item_equipment.GetData(plan!.super_equipment_item_id);
        row.Show(EquipWords.Name(World, plan.super_equipment_item_id), EquipWords.Rarity(World, kind?.rarity ?? 0))
            .Picture(icon =>
            {
                if (kind != null)
                    icon.ShowKind(kind);
            });
    }

    private void Turn(int step)
    {
        // Takes the list as it is filtered and sorted now, so turning follows what the player sees
        // behind the dialog.
        var shown = among!.Shown.ToList();
        var place = shown.IndexOf(plan!);
        // A filter may hide the chosen plan. Then the list begins at one of its ends.
        if (place < 0 && step < 0)
            place = 0;
        // Adding the count keeps the number from going below zero before the remainder is taken.
        // With 5 plans, a step of 1 from place 4 gives 10 % 5 = 0, and a step of -1 from place 0
        // gives 4. A hidden plan has place -1: forward gives 5 % 5 = 0, the first, and back starts
        // from 0 and gives 4, the last. An empty list would divide by zero, but the arrows are
        // shown just for more than one plan.
        plan = shown[(place + step + shown.Count) % shown.Count];
        Show();
        Fit();
    }
}

/// <summary>Which plans should be shown? Only OK changes the list.</summary>
public sealed class SyntheticEquipmentBluePrintFilterDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// What the widgets start from. Edits do not change it; they live in the widgets until OK
    /// builds a new Filter.
    /// </summary>
    private Filter param = new();
    private Action<Filter> save = static _ => { };

    public required CheckBoxExpansion ever_given_button { get; init; }
    public required CheckBoxExpansion never_given_button { get; init; }
    public required InputField text_field { get; init; }

    [Screen("SyntheticEquipmentBluePrintFilterDialog")]
    private static SceneObject View(UiKit ui)
    {
        SyntheticEquipmentBluePrintFilterDialog dialog = null!;
        // Two chips and the gap of 24 between them fill the inner width: each gives up 12.
        const float Half = BoxDialogs.Inner / 2 - 12;
        var (have, lack) = (ui.Chip(Texts.Imz.ThoseIHave, true, Half, 84), ui.Chip(Texts.Imz.ThoseILack, true, Half, 84));
        var field = ui.Field(Texts.Cha.EquipSearchHint, BoxDialogs.Inner, 112, "search");
        var (reset, yes) = (ui.Button(Texts.Com.ShowAll, ButtonLook.Night, 400, 112), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        // Resets the widgets alone. The list keeps its old filter until OK is pressed.
        reset.onClick += () => dialog.Edit(new());
        // The two bits say what is hidden, not what is shown: 1 hides plans the player has sheets
        // of, 2 hides those without. Both boxes ticked give 0, just the first ticked gives 2, and
        // none ticked gives 3, which lets no plan through.
        yes.onClick += () =>
            dialog.save(new() { search = field.Text.Trim(), numberOwned = (byte)((have.Checked ? 0 : 1) | (lack.Checked ? 0 : 2)) });
        return ui.Box(
            Texts.Com.Filter,
            frame =>
                dialog = new SyntheticEquipmentBluePrintFilterDialog(frame)
                {
                    buttons = [yes],
                    ever_given_button = have,
                    never_given_button = lack,
                    text_field = field,
                },
            ui.Row(24, have, lack),
            field,
            ui.Answers(reset, yes)
        );
    }

    /// <summary>
    /// Null stands for no stored filter and becomes a new one, so Show can read it without a check.
    /// </summary>
    public void Setup(Filter? param, Action<Filter> save) => (this.param, this.save) = (param ?? new(), save);

    /// <summary>What a stored filter lets through.</summary>
    public static Func<Plan, bool> Accepts(World world, Filter param)
    {
        // The search text is parsed once here, and the function that is returned uses the result
        // for one plan after another.
        var isNamed = TextQuery.Parse<Plan>(
            world,
            param.search,
            word => plan => TextQuery.Holds(Things.GetItemName(Category.BLUEPRINT, plan.item_id), word)
        );
        // Picks bit 0 for a plan with sheets and bit 1 for one without, and a set bit rejects.
        // With numberOwned 2, a plan with 3 sheets reads 2 >> 0 & 1 = 0 and goes on to the name,
        // while one with none reads 2 >> 1 & 1 = 1 and is left out.
        return plan => (param.numberOwned >> (SyntheticEquipmentSelect.HeldOf(plan) > 0 ? 0 : 1) & 1) == 0 && isNamed(plan);
    }

    protected override void Show() => Edit(param);

    /// <summary>
    /// The reverse of what OK packs: a box is ticked when its bit is clear. Both must change
    /// together, along with Accepts. Show uses it for the stored filter and the reset button for a
    /// new one.
    /// </summary>
    private void Edit(Filter shown)
    {
        ever_given_button.SetupCheckBox((shown.numberOwned & 1) == 0);
        never_given_button.SetupCheckBox((shown.numberOwned & 2) == 0);
        text_field.Text = shown.search;
    }
}

/// <summary>A masterwork that has just been made. A touch goes on.</summary>
public sealed class SyntheticEquipmentBluePrintResultDialog(BoxFrame frame) : BoxDialog(frame)
{
    private EquipItem? userEquipItem;

    public required PieceLight light { get; init; }
    public required TapHint tap { get; init; }

    [Screen("SyntheticEquipmentBluePrintResultDialog")]
    private static SceneObject View(UiKit ui)
    {
        var light = ui.PieceLight();
        return ui.Box(
            Texts.Cha.Masterwork,
            frame => new SyntheticEquipmentBluePrintResultDialog(frame) { light = light, tap = frame.TapHint(ui, Texts.Com.TapToGoOn) },
            light
        );
    }

    public void SetEquipItem(EquipItem piece) => userEquipItem = piece;

    protected override void Show()
    {
        if (userEquipItem == null)
            return;
        // The last slot with an ability is taken as the newest; an id of -1 counts as empty. Ids
        // 12, 7, -1 give slot 1. If all are empty the search gives -1, which is raised to 0, so
        // the list needs at least one entry.
        var slot = Math.Max(0, userEquipItem.ability.FindLastIndex(static ability => ability.ability_id != -1));
        var newest = userEquipItem.ability[slot];
        light.Show(
            userEquipItem,
            userEquipItem.rank,
            EquipWords.Slot(World, slot)
                + "\n"
                + EquipFunction.GetAbilityEffectListText(newest.ability_id, newest.ability_effect_param, enableColoring: false)
        );
    }

    /// <summary>
    /// The sound and the show of light start here and not in Show, which just fills in the piece.
    /// </summary>
    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_Synthesis_Complete);
        Run(ProductionProc());
    }

    /// <summary>
    /// The hint is sent off before the base class begins its fade.
    /// </summary>
    public override void FadeoutStart()
    {
        tap.Leave();
        base.FadeoutStart();
    }

    /// <summary>
    /// The ranks finish entering before the hint comes and the wait for a tap begins, so this wait
    /// cannot close the dialog halfway through the entrance.
    /// </summary>
    private IEnumerator ProductionProc()
    {
        light.Shine();
        yield return light.ranks.Enter();
        tap.Come();
        yield return this.WaitForTap(() => Close(), SystemCue.sys_tap_xs);
    }
}
