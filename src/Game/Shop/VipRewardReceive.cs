/*
 * Shows the visible passes as cards, counts down to their next gifts and collects those that are
 * ready. Load fetches the passes, Show fills the list and notes which passes are running, and
 * DoneStart begins a loop that updates the page each second. StateOf combines that note with the
 * present state of a pass, and the cards, the presses and the button for all passes go by it.
 * Collect asks the server pass by pass, then fetches and shows everything anew, which also renews
 * the note.
 */
using Vortan.Api;
using Vortan.Game.Items;
using State = Vortan.Game.Shop.VipRewardData.State;

namespace Vortan.Game.Shop;

/// <summary>All passes: collects the gifts of running ones, and leads to the shop for the others.</summary>
public sealed class VipRewardReceive(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// The refusal that Collect answers with a notice of its own.
    /// </summary>
    private const int PassIsOver = (short)Status.PassIsOver;

    /// <summary>Passes that ran when the server was last asked. One may end while the page is open.</summary>
    private HashSet<int> running = [];

    public required Shopkeeper keeper { get; init; }
    public required ThingList<VipRewardData> list { get; init; }
    public required ButtonExpansion receiveAllButton { get; init; }

    /// <summary>
    /// Evaluated anew at each use, so the result follows the clock. Passes that ended while the
    /// page was open count as ready too.
    /// </summary>
    private IEnumerable<VipRewardData> Ready => list.Model.All.Where(pass => StateOf(pass) == State.Unlocked);

    /// <summary>A pass that ends while the page is open still takes a press, which tells the player.</summary>
    private State StateOf(VipRewardData pass) =>
        pass.VipRewardState == State.Locked && running.Contains(pass.VipId) ? State.Unlocked : pass.VipRewardState;

    [Screen("VipRewardReceive")]
    private static SceneObject View(UiKit ui)
    {
        // The widgets are made before the page, so their callbacks capture this variable. It is
        // set when the frame is built, and no callback may run before that.
        VipRewardReceive page = null!;
        var keeper = Shopkeeper.Make(ui, Shopkeeper.Cob);
        var list = ui.Goods<VipRewardData>(
            (pass, card) => page.Fill(pass, card),
            pass => page.Press(pass),
            pass => page.Root.Open<VipRewardCheckDialog>(dialog => dialog.Setting(pass))
        );
        var all = ui.Button(Texts.Prb.CollectAll, ButtonLook.Primary, 560, 112);
        // Copies the ready passes into a list first. Ready is lazy and would otherwise change
        // under Collect while it waits for the server.
        all.onClick += () => page.Run(page.Collect([.. page.Ready]));
        return ui.Stall(
            Texts.Shp.Passes,
            keeper,
            frame =>
                page = new VipRewardReceive(frame)
                {
                    keeper = keeper,
                    list = list,
                    receiveAllButton = all,
                },
            list,
            all
        );
    }

    protected override IEnumerator Load()
    {
        yield return VipRewardData.Fetch();
        // Only a notice is to be seen then. Later, when the last pass has ended, the page keeps what it shows.
        ShowContents(VipRewardData.All.Count > 0);
    }

    protected override void Show()
    {
        Count = Words.Of(World, Texts.Shp.TwoWishes);
        var passes = VipRewardData.All;
        // Must be renewed with each new list: a pass left in here after its end would go on
        // offering a gift instead of leading to the shop.
        running = [.. passes.Where(static pass => pass.VipRewardState != State.Locked).Select(static pass => pass.VipId)];
        list.Show(passes, Words.Of(World, Texts.Shp.NoPasses));
        ShowReady();
        keeper.Show(
            list.Model.All.SelectMany(static pass => Master.vip_reward.GetData(pass.MasterData.vip_reward_table_id)?.table ?? [])
                .Select(static gift => PictureBundles.Icon((ItemCategory.Type)gift.item_type, gift.item_id))
                .Distinct()
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // An empty list needs no clock, just the notice and the way back.
        Run(list.Model.All.Count == 0 ? Leave() : Count());

        IEnumerator Count()
        {
            var ready = Ready.Count();
            while (true)
            {
                yield return Wait.Seconds(1);
                // Writes just the label of waiting cards, which spares a refresh of the whole list
                // each second. A pass whose wait is over is no longer found here; the count below
                // notices it.
                foreach (var pass in list.Model.Shown.Where(static pass => pass.VipRewardState == State.OnCooldown))
                    ((GoodsCard)list.CellOf(pass)).price.Content = ActionOn(pass);
                // The old count is read before the new one is stored, so one line both compares
                // and remembers. From 1 to 2 the list is refreshed once; on the next tick 2 equals
                // 2 and nothing happens.
                if (ready == (ready = Ready.Count()))
                    continue;
                list.Refresh();
                ShowReady();
            }
        }
    }

    /// <summary>Without passes there is nothing to do here.</summary>
    private IEnumerator Leave()
    {
        yield return Root.Notice(Texts.Shp.NoPasses);
        GoBack();
    }

    private void ShowReady()
    {
        // Asks for one ready pass, not for several, so the button also appears when a single card
        // could do the same.
        receiveAllButton.Owner.Active = Ready.Any();
        Arrange();
    }

    private void Fill(VipRewardData pass, GoodsCard card)
    {
        // A locked pass is treated as not owned, even if data of an ended one is still there. Its
        // card then shows the description and the offer to buy, without progress or end date.
        var (kind, own) = (pass.MasterData, StateOf(pass) == State.Locked ? null : pass.UserData);
        card.Show(
                Words.Of(World, Kind.SHOP_ITEM_NAME, kind.vip_name_id),
                own == null
                    ? ""
                    : Words.Of(World, Texts.Shp.PassProgress, Math.Min(own.VipReceiveCount + 1, own.VipMaxCount), own.VipMaxCount)
            )
            .Contains(
                PictureBundles.Large(kind.icon_asset_name),
                words: own is { VipEndDate: >= 0 and var end }
                    ? Words.Of(World, Texts.Shp.Until, TimeFunction.GetShortString(end))
                    : Words.Of(World, Kind.SHOP_ITEM_DETAIL, kind.vip_detail_id)
            )
            .Costs(ActionOn(pass), StateOf(pass) != State.OnCooldown);
    }

    /// <summary>What a press does, or how long the next gift takes.</summary>
    private string ActionOn(VipRewardData pass)
    {
        // Hours are taken from the total, because the Hours part starts again after a day: 93,909
        // seconds become 26:05:09, not 02:05:09.
        var rest = pass.Cooldown;
        return StateOf(pass) switch
        {
            State.Unlocked => Words.Of(World, Texts.Com.Collect),
            State.OnCooldown => Words.Of(World, Texts.Shp.NextGiftIn, $"{(int)rest.TotalHours:00}:{rest.Minutes:00}:{rest.Seconds:00}"),
            _ => Words.Of(World, Texts.Shp.Buy),
        };
    }

    private void Press(VipRewardData pass)
    {
        // Goes by StateOf, so a pass that has just ended reaches Collect and its notice, not the
        // shop. During a cooldown a press does nothing.
        if (StateOf(pass) == State.Locked)
        {
            Root.SetReturnPageOnShopMaintenance("VipRewardReceive");
            Root.Open<Shop>(shop => shop.FocusVipItemOnSetup(pass.VipId));
        }
        else if (StateOf(pass) != State.OnCooldown)
            Run(Collect([pass]));
    }

    /// <summary>Collects the gifts of several passes and shows them together.</summary>
    private IEnumerator Collect(IReadOnlyList<VipRewardData> passes)
    {
        var (isLate, hasGained) = (false, false);
        var (before, gained) = (new ItemInsResult(ItemParameter.TAG_VIP_REWARD), new ItemInsAdd(ItemParameter.TAG_VIP_REWARD));
        foreach (var pass in passes)
        {
            // Looks at the state itself, not at StateOf, which would still call an ended pass
            // ready. Such a pass costs no request, and the others are still collected.
            if (pass.VipRewardState == State.Locked)
            {
                isLate = true;
                continue;
            }
            // One request at a time. Each success is added to the totals under the shared tag, so
            // that one display can show the gifts of all passes. A pass may also end between the
            // check above and the server's answer; that refusal leads to the same notice as a late
            // press, and it is the one for which the handler returns false.
            yield return Server.GiveVipReward(
                new GiveVipRewardRequest(0, pass.VipId),
                _ =>
                {
                    hasGained = true;
                    before = before.Combine(Things.GetItemInsResult(before.tag)!);
                    gained = gained.Combine(Things.GetItemInsAdd(gained.tag)!);
                },
                refusal =>
                {
                    isLate |= refusal.ResultStatus == PassIsOver;
                    return refusal.ResultStatus != PassIsOver;
                }
            );
        }
        if (isLate)
            yield return Root.Notice(Texts.Shp.PassEnded);
        if (hasGained)
        {
            // The totals must be recorded first, as the display gets nothing but their tag.
            Things.Record(before, gained);
            yield return Root.ItemGetProc(gained.tag);
        }
        // Done even when nothing was gained: Show then drops ended passes from the running ones,
        // and their cards lead to the shop.
        yield return VipRewardData.Fetch();
        list.Stay();
        Show();
    }
}
