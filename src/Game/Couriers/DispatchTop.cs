/*
 * Lists the player's routes, keeps their remaining time running and leads from each one to the
 * step its state allows: open it, send it off, look at it or collect it. Load fetches the routes
 * from the server and Show draws them from DispatchFunction.Lines, which Fill, Press and the steps
 * after opening read as well. Finished routes go through Collect, which picks a result page by
 * their number. Whatever changes a route on the server has to bring DispatchFunction.Lines up to
 * date before Show is called again.
 */
using Vortan.Api;
using Vortan.Game.Items;
using LineState = Vortan.Game.Couriers.DispatchFunction.LineState;

namespace Vortan.Game.Couriers;

/// <summary>The player's routes and their deliveries. Finished ones are collected when the page opens.</summary>
public sealed partial class DispatchTop(PageFrame frame) : MenuPage(frame)
{
    private const int Registered = 1;

    /// <summary>
    /// The second for which the rows were last redrawn, so that SceneUpdate can skip the frames in
    /// between.
    /// </summary>
    private long shownSecond;

    public required BuffController buffController { get; init; }
    public required ThingList<DispatchLine> lines { get; init; }

    [Screen("DispatchTop")]
    private static SceneObject View(UiKit ui)
    {
        DispatchTop page = null!;
        var ticker = ui.Ticker(1024);
        var lines = ui.Things<DispatchLine>(
            () => DeliveryCell.Make(ui, (i, cell) => page.Fill(page.lines[i], cell), act: i => page.Press(page.lines[i])),
            line => page.Explain(line)
        );
        var slips = ui.Button(Texts.Adv.Slips, ButtonLook.Light, 620, 112, "map");
        // Opened without a route: -1 stands where Press hands over a route's DlId.
        slips.onClick += () => page.Root.Open<DispatchRequestList>(static list => list.Setting(-1));
        return ui.Page(
            Texts.GameModeName.Deliveries,
            frame => page = new DispatchTop(frame) { buffController = ticker, lines = lines },
            ticker,
            lines,
            slips
        );
    }

    protected override IEnumerator Load()
    {
        // Has to finish first, since the check below reads the states of the lines it brings. One
        // finished line is enough to make isCheckReturnTitle false.
        yield return Server.GetDispatchInfo();
        // What has arrived is told before a new day is announced.
        isCheckReturnTitle = !DispatchFunction.Lines.Any(static line => DispatchFunction.GetLineState(line) == LineState.Done);
    }

    protected override void Show()
    {
        buffController.Setup(BuffFunction.GetBuffIds(BuffFunction.GameMode.Dispatch));
        Arrange();
        var all = DispatchFunction.Lines;
        // Routes with DlStatus 0 are left out of the total: statuses 0, 1, 2 and 2 give the words
        // 2 and 3. A free slip whose DiId has no master data compares as null and adds no notice.
        Count =
            Words.Of(
                World,
                Texts.Adv.RoutesInUse,
                all.Count(static line => line.DlStatus == 2),
                all.Count(static line => line.DlStatus != 0)
            )
            + (
                DispatchFunction.FreeSlips.Any(static slip => Master.dispatch_master.GetData(slip.DiId)?.dispatch_category == Registered)
                    ? $" · {Words.Of(World, Texts.Adv.RegisteredWaits)}"
                    : ""
            );
        lines.Update(all);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // Copied into a list at once, because the query would otherwise look at the lines
            // again whenever it is read, and collecting changes them.
            var arrived = DispatchFunction.Lines.Where(static line => DispatchFunction.GetLineState(line) == LineState.Done).ToList();
            if (arrived.Count > 0)
                yield return Collect(arrived);
        }
    }

    /// <summary>Shows what a page over this one has collected or sent, as soon as that page begins to close.</summary>
    public override void SceneActive(bool isActive, bool isAdditube)
    {
        base.SceneActive(isActive, isAdditube);
        // Show draws from DispatchFunction.Lines without asking the server, so the page above must
        // have updated them by now.
        if (isActive && isAdditube && sceneState == SceneState.Wait)
            Show();
    }

    /// <summary>The time that is left runs while the player looks.</summary>
    public override void SceneUpdate()
    {
        // Whole seconds by integer division: 5000 to 5999 all give 5, so the rows are redrawn once
        // in that span and not on each frame. The redraw runs Fill, which reads state and
        // remaining time afresh.
        var second = TimeFunction.NowUnixTime / 1000;
        if (second == shownSecond)
            return;
        shownSecond = second;
        lines.Refresh();
    }

    /// <summary>
    /// Null when no line fits, which the guide passes on with ?. instead of pointing at a cell.
    /// </summary>
    private RectTransform? CellOf(Func<DispatchLine, bool> isMeant) =>
        DispatchFunction.Lines.FirstOrDefault(isMeant) is { } line ? lines.CellOf(line).Owner.Rect : null;

    private void Fill(DispatchLine line, DeliveryCell cell)
    {
        var state = DispatchFunction.GetLineState(line);
        cell.look = state == LineState.Lock ? Surfaces.Cell.Locked : Surfaces.Cell.Normal;
        // A route that can't be paid for answers nothing.
        cell.button!.raycastField!.IsTouchTarget = cell.slip.button!.raycastField!.IsTouchTarget =
            state != LineState.Lock || !Purse.IsShort(PriceOf(line));
        cell.Show(
            DispatchFunction.RouteName(World, line),
            state switch
            {
                LineState.Lock => $"{Words.Of(World, Texts.Adv.ClosedRoute)}{UsesOf(line.UsageCount)}",
                LineState.Empty => $"{Words.Of(World, Texts.Adv.FreeRoute)}{UsesOf(line.RemainingUsageCount)}",
                _ => $"{DispatchFunction.TaskOf(World, line.DiId)}\n{DispatchFunction.NameOf(line.DiId)}",
            }
        );
        // Its price stands where the slip will.
        if (state is LineState.Lock)
        {
            var price = PriceOf(line);
            cell.slip.ShowItem(price);
            var isShort = Purse.IsShort(price);
            // A player who can't pay sees in coral how much of the price's item is there, and the
            // action below is disabled.
            if (isShort)
                cell.slip.Label(Words.Of(World, Texts.Slb.HaveCount, Numbers.Grouped(Purse.Holds(price))), Tint.Coral);
            cell.Action(Words.Of(World, Texts.Adv.OpenRoute), !isShort);
        }
        if (state is LineState.Empty)
            cell.Action(Words.Of(World, Texts.Adv.SendOff));
        if (state is LineState.Doing or LineState.Done)
        {
            cell.note.Content = DispatchFunction.RestOf(line);
            cell.Action(Words.Of(World, state is LineState.Done ? Texts.Adv.CollectGoods : Texts.Adv.OnTheRoad));
            cell.Slip(line.DiId).ShowFighters(line.CharacterList).mark.Show(line.DiId);
        }
    }

    private static ItemParamData PriceOf(DispatchLine line) =>
        new((ItemCategory.Type)line.DlUnlockItemCategory, line.DlUnlockItemId, line.DlUnlockItemNum);

    /// <summary>Most routes serve for ever.</summary>
    private string UsesOf(int uses) => uses > 0 ? $" · {Words.Of(World, Texts.Adv.SlotsLeft, uses)}" : "";

    private void Press(DispatchLine line)
    {
        // The state is read at the moment of the press, since it may have moved on since the cell
        // was drawn. A locked route that can't be paid for does nothing, and an empty one falls to
        // the default, which opens the slips for that route.
        switch (DispatchFunction.GetLineState(line))
        {
            case LineState.Lock:
                if (!Purse.IsShort(PriceOf(line)))
                    Run(Unlock(line));
                break;
            case LineState.Done:
                Run(Collect([line]));
                break;
            case LineState.Doing:
                Root.Open<DispatchInfo>(info => info.Setting(line));
                break;
            default:
                Root.Open<DispatchRequestList>(list => list.Setting(line.DlId));
                break;
        }
    }

    /// <summary>A press beside the button tells about the job that is under way.</summary>
    private void Explain(DispatchLine line)
    {
        // Without a slip for the running job there is nothing to explain, so the press counts as
        // one on the button.
        if (DispatchFunction.GetLineState(line) == LineState.Doing && DispatchFunction.SlipOf(line) is { } slip)
            Root.Open<DispatchRequestInfoDialog>(dialog => dialog.Setting(slip.DiId, slip.ExpirationTime));
        else
            Press(line);
    }

    private IEnumerator Collect(List<DispatchLine> arrived)
    {
        // The program may end meanwhile, and the shell with it.
        var purchases = General.promotingPurchases;
        // Purchases stay off while the result page is awaited. The finally turns them on again
        // even if a step throws or the routine is disposed early.
        purchases.SetPurchasesEnable(false);
        try
        {
            // Callers pass at least one line: an empty list would not match this pattern and would
            // open the bulk page with nothing in it.
            if (arrived is [var single])
                yield return Root.Open<DispatchResult>(result => result.Setting(single));
            else
                yield return Root.Open<DispatchResultBulk>(results => results.Setting(arrived));
        }
        finally
        {
            purchases.SetPurchasesEnable(true);
        }
    }

    private IEnumerator Unlock(DispatchLine line)
    {
        // UsageCount picks the question: 5 asks about a route for 5 uses, while a negative count
        // asks without a limit. Nothing is sent to the server before the player has said yes.
        var price = Root.Spend(
            Words.Of(World, line.UsageCount >= 0 ? Texts.Adv.OpenRouteFor : Texts.Adv.ConfirmOpenRoute, line.UsageCount),
            PriceOf(line)
        );
        yield return price;
        if (!price.IsYes)
            yield break;
        // A second press would pay for an open route.
        using var held = General.UIRay.ActiveScope();
        yield return Server.UnlockDispatchLine(new UnlockDispatchLineRequest(0, line.DlId));
        // The lines are fetched again before Show, which would otherwise draw the route as still
        // locked. The scope above holds until this routine ends, so it covers both requests.
        yield return Server.GetDispatchInfo();
        General.UIHeader.Refresh();
        Show();
    }
}
