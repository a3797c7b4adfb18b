/*
 * Lists the free slips in the order the player likes, to send one off or just to read about it.
 * Setting decides which: a route id of 0 or more gives the cells a send action that leads to
 * DispatchCharacterSelect, while -1 leaves it out. Load fetches the info before Show reads the
 * slips. The order comes from Saved.dispatch at the first Show, and Keep writes it back when the
 * list tools report a change.
 */
using Vortan.Api;
using Vortan.Data.Save;

namespace Vortan.Game.Couriers;

/// <summary>The delivery slips, to choose one for a route or just to look.</summary>
public sealed partial class DispatchRequestList(PageFrame frame) : MenuPage(frame)
{
    private int orderLineId = -1;
    /// <summary>
    /// Set at the first Show, so that a later one doesn't replace the order in use with the saved
    /// one again.
    /// </summary>
    private bool isSortedAsPlayerWants;

    public required BuffController buffController { get; init; }
    public required ThingList<DispatchItem> list { get; init; }
    public required ListOrder<DispatchItem>[] orders { get; init; }

    /// <summary>
    /// Null for a job the master table doesn't know; the orders then count its rank or category as
    /// 0.
    /// </summary>
    private static dispatch_master.Data? JobOf(DispatchItem slip) => Master.dispatch_master.GetData(slip.DiId);

    /// <param name="lineId">The route that takes the chosen slip, or -1 to look only.</param>
    public void Setting(int lineId) => orderLineId = lineId;

    protected override BackSceneInfo Behind => BackSceneInfo.To<DispatchTop>();

    [Screen("DispatchRequestList")]
    private static SceneObject View(UiKit ui)
    {
        DispatchRequestList page = null!;
        var ticker = ui.Ticker(1024);
        var list = ui.Things<DispatchItem>(
            () =>
            {
                // The cell hands over an index, and the slip is looked up only when it is filled
                // or tapped. So the index means the slip that stands there at that moment, also
                // after sorting.
                var cell = DeliveryCell.Make(ui, (i, cell) => page.Fill(page.list[i], cell), act: i => page.Order(page.list[i]));
                cell.action.Owner.Add(new FirstFocus());
                return cell;
            },
            slip => page.Root.Open<DispatchRequestInfoDialog>(dialog => dialog.Setting(slip.DiId, slip.ExpirationTime))
        );
        // Equal slips stand in the order of their jobs, which turns round with the rest.
        ListOrder<DispatchItem>[] orders =
        [
            new(Texts.Adv.Newest, static slip => (slip.AcquisitionTime, -slip.DiId)),
            new(Texts.Adv.Size, static slip => (JobOf(slip)?.dispatch_rank ?? 0, slip.DiId), IsFalling: false),
            new(Texts.Adv.TimeLeft, static slip => (slip.ExpirationTime, -slip.DiId)),
            new(Texts.Adv.Kind, static slip => (JobOf(slip)?.dispatch_category ?? 0, slip.DiId), IsFalling: false),
        ];
        var tools = ui.ListTools(list, orders, keep: () => page.Keep());
        return ui.Page(
            Texts.Adv.Slips,
            frame =>
                page = new DispatchRequestList(frame)
                {
                    buffController = ticker,
                    list = list,
                    orders = orders,
                },
            ticker,
            tools,
            list
        );
    }

    protected override IEnumerator Load()
    {
        // Slips may have been used or gained since the last info, and FreeSlips knows only what
        // was fetched.
        yield return Server.GetDispatchInfo();
    }

    protected override void Show()
    {
        buffController.Setup(BuffFunction.GetBuffIds(BuffFunction.GameMode.Dispatch));
        Arrange();
        if (!isSortedAsPlayerWants)
        {
            isSortedAsPlayerWants = true;
            // The saved order is a position in the orders array, so moving its entries changes
            // what a stored number means. Clamping keeps a number outside the array usable: with
            // four orders, 7 becomes 3 and -1 becomes 0.
            list.Model.Sort(orders[Math.Clamp(Saved.dispatch.SortCondition, 0, orders.Length - 1)], Saved.dispatch.SortType != default);
        }
        list.Show(DispatchFunction.FreeSlips, Texts.Adv.NoSlips);
        // Read after list.Show, so that Shown belongs to the slips just handed over.
        Count = $"{list.Model.Shown.Count}/{Things.GetItemCountLimit(ItemCategory.Type.DISPATCH, -1)}";
    }

    private void Keep()
    {
        // IndexOf gives -1 for an order that isn't in the array; the clamp in Show turns that into
        // the first one.
        Saved.dispatch.SetupSortCondition(Array.IndexOf(orders, list.Model.Order));
        Saved.dispatch.SetupSortType(list.Model.IsTurnedRound ? SortingType.Descending : default);
        // Another order is read from its first slip.
        list.View.NormalizedPosition = default;
    }

    private void Fill(DispatchItem slip, DeliveryCell cell)
    {
        // One answer serves both the colour of the price and the send action. A slip too dear for
        // the player stays in the list, with its price in red.
        var canPay = DispatchFunction.CanPay(slip.DiId);
        cell.Show(
                DispatchFunction.NameOf(slip.DiId),
                $"{DispatchFunction.TaskOf(World, slip.DiId)}\n{DispatchFunction.TermsOf(World, slip.DiId, isShort: !canPay)}",
                DispatchRequestInfoDialog.RestOf(World, slip.DiId, slip.ExpirationTime)
            )
            .Slip(slip.DiId)
            .mark.Show(slip.DiId);
        // The check includes 0, because only a negative id means looking.
        if (orderLineId >= 0)
            cell.Action(Words.Of(World, Texts.Adv.Send), canPay);
    }

    /// <summary>
    /// Nothing is paid or sent here: route and slip go on to the page where the fighters are
    /// chosen.
    /// </summary>
    private void Order(DispatchItem slip) => Root.Open<DispatchCharacterSelect>(select => select.Setting(orderLineId, slip));
}
