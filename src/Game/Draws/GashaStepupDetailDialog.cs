/*
 * Shows one step of a step-up draw at a time and lets the player turn between them with arrows or
 * a flick. Setting must come before Show: it collects the steps of the series and chooses the
 * first page. From then on index says which step is meant, and Show and FillCost both read it.
 * Turn changes index and starts the movement, whose callback calls Show again for the new step.
 * Whether the pages go round in a circle depends on isReturn, which the arrows, the step's words
 * and Turn all follow.
 */
using Vortan.Rules.Draws;

namespace Vortan.Game.Draws;

/// <summary>The steps of a draw with their costs and extras.</summary>
public sealed class GashaStepupDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Empty until Setting finds steps. Show and Turn return early then, because nothing may read
    /// packs[index] from an empty list.
    /// </summary>
    private IReadOnlyList<gasha_pack.Data> packs = [];
    private bool isReturn;
    /// <summary>
    /// Counts from 0, while step_number and the number shown to the player count from 1.
    /// </summary>
    private int index;

    public required Text stepText { get; init; }
    public required DotPagenation pageElement { get; init; }
    public required PageTurn turn { get; init; }
    public required ButtonExpansion backButton { get; init; }
    public required ButtonExpansion nextButton { get; init; }
    public required Text detailText { get; init; }
    public required RowCell cost { get; init; }
    public required Text bonusText { get; init; }
    public required ThingList<ItemParamData> bonus { get; init; }

    [Screen("GashaStepupDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Set only when ui.Box runs the factory below. The callbacks capture the variable, so they
        // work once the dialog exists.
        GashaStepupDetailDialog dialog = null!;
        var (back, next, step) = (
            ui.IconButton("back", size: 88),
            ui.IconButton("next", size: 88),
            ui.Label("", Style.Name, Tint.Text, 600, Align.Center)
        );
        step.Overflow = Overflow.Fit;
        back.seType = next.seType = ButtonExpansion.SeType.Arrow;
        back.onClick += () => dialog.Turn(-1);
        next.onClick += () => dialog.Turn(1);
        var (dots, detail, gift) = (
            ui.Dots(),
            ui.Paragraph("", BoxDialogs.Inner, Style.Cell, align: Align.Center),
            ui.Paragraph("", BoxDialogs.Inner, Style.Body, Tint.Soft, Align.Center)
        );
        var cost = ui.RowCell(BoxDialogs.Inner, 128, (_, row) => dialog.FillCost(row));
        var bonus = ui.Gifts();
        // These five parts belong to the turning page. The dots and arrows are left out.
        var turn = detail.Owner.Add(new PageTurn(step.Owner, detail.Owner, cost.Owner, gift.Owner, bonus.Owner) { Distance = 48 });
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        var flick = ui.Node("flick", BoxDialogs.Inner, 92).Add(new TouchArea());
        flick.Owner.Add(new FlickTurn(way => dialog.Turn(way)));
        return ui.Box(
            Texts.Gas.StepDetails,
            frame =>
                dialog = new GashaStepupDetailDialog(frame)
                {
                    stepText = step,
                    pageElement = dots,
                    turn = turn,
                    backButton = back,
                    nextButton = next,
                    detailText = detail,
                    cost = cost,
                    bonusText = gift,
                    bonus = bonus,
                    buttons = [close],
                },
            ui.Node("step", BoxDialogs.Inner, 92, flick, UiKit.At(back, 0, .5f, 44), step, UiKit.At(next, 1, .5f, -44)),
            ui.Surface(Surfaces.Slat("step dots", 44, Tint.Night800), 320, 44, dots),
            detail,
            cost,
            gift,
            bonus,
            close
        );
    }

    /// <param name="pack">Its step is shown first.</param>
    public void Setting(gasha_pack.Data pack)
    {
        packs = DrawTerms.StepsOf(Master, pack.gasha_series_id);
        // Step 3 of 5 gives index 2, and a number outside the steps gives the nearest end. The
        // inner Max keeps the upper bound at 0 for an empty list, because Math.Clamp throws if the
        // upper bound is below the lower.
        index = Math.Clamp(pack.step_number - 1, 0, Math.Max(0, packs.Count - 1));
        // A series that isn't in the tables counts as one that doesn't return, since the pattern
        // doesn't match null.
        isReturn = Master.gasha_series.GetData(pack.gasha_series_id) is { return_to_head_flag: not 0 };
    }

    protected override void Show()
    {
        cost.Owner.Active = packs.Count > 0;
        if (packs.Count == 0)
            return;
        var pack = packs[index];
        pageElement.Setup(index, packs.Count);
        // The pages wrap around only if the steps do.
        (backButton.Owner.Active, nextButton.Owner.Active) = (isReturn || index > 0, isReturn || index + 1 < packs.Count);
        // Only the last step of a series that doesn't return gets the other wording. Of three such
        // steps, 1 and 2 use Step and 3 uses StepStays.
        stepText.Content = Words.Of(World, isReturn || index < packs.Count - 1 ? Texts.Gas.Step : Texts.Gas.StepStays, index + 1);
        var promise = pack.step_detail_id > 0 ? $"\n{Words.Of(World, Kind.GASHA_BALLOON, pack.step_detail_id)}" : "";
        detailText.Content = Words.Of(World, Kind.GASHA_PACK_DETAIL, pack.gasha_pack_name_id) + promise;
        // The row's callback ignores this number and reads packs[index], so index must be right
        // before the call.
        cost.UpdateItem(0);
        var gifts = DrawGifts.Of(pack);
        bonusText.Owner.Active = bonus.Owner.Active = gifts.Count > 0;
        if (gifts.Count > 0)
            bonusText.Content = GachaContext.GiftWords(World, gifts);
        bonus.Show(DrawGifts.ItemsOf(gifts));
    }

    private void FillCost(RowCell row)
    {
        // A count below 1 means a free step: the name gives way to the word for free and the count
        // stays empty, but the picture is still that of the item.
        var (type, id, count) = (
            (ItemCategory.Type)packs[index].consume_item_type,
            packs[index].consume_item_id,
            packs[index].consume_item_num
        );
        row.Show(count < 1 ? Words.Of(World, Texts.Com.Free) : Things.GetItemName(type, id))
            .Picture(icon => icon.ShowThing(type, id))
            .Count(count < 1 ? "" : Numbers.Grouped(count));
    }

    private void Turn(int way)
    {
        // At the ends of a series that doesn't return the arrows are hidden, but a flick can still
        // ask for a step beyond them. It is ignored here.
        if (packs.Count == 0 || !isReturn && (index + way < 0 || index + way >= packs.Count))
            return;
        // Adding packs.Count keeps the remainder from being negative. With four steps, going back
        // from 0 gives 3, and going on from 3 gives 0.
        index = (index + way + packs.Count) % packs.Count;
        // index has already changed, but the page is filled only when the movement calls back. The
        // dialog is fitted after Show, because steps differ in their text and gifts.
        turn.Play(
            way,
            () =>
            {
                Show();
                Fit();
            }
        );
    }
}
