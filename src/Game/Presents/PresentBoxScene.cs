/*
 * Shows waiting and collected gifts on two tabs of one page and lets the player collect them
 * singly or together. Each tab has its own PresentPages, and Shown picks the one that the tab
 * index asks for. The waiting gifts load with the page, the collected ones when their tab is first
 * opened. Rows may end in the sentinel next, which Fill draws as a line for more and Take turns
 * into a page request. Receive sends the chosen ids, then reads badge and box from the server
 * again before it redraws and runs the item display.
 */
using Vortan.Api;
using Vortan.Game.Growth;
using Vortan.Game.Items;

namespace Vortan.Game.Presents;

/// <summary>The player's gifts: those that wait, and those that were collected.</summary>
public sealed class PresentBoxScene(PageFrame frame) : MenuPage(frame)
{
    /// <summary>Stands at the end of the list while the server has more.</summary>
    private static readonly PresentBox next = new();

    /// <summary>
    /// Both are made in OnCreate, which has to run before anything reads Shown, Rows or MoreToLoad.
    /// </summary>
    private PresentPages box = null!,
        history = null!;

    public required TabButtonGroup tabGroup { get; init; }

    public required ThingList<PresentBox> list { get; init; }
    public required ButtonExpansion receiveAllButton { get; init; }

    private bool IsHistory => tabGroup.currentIndex == 1;
    private PresentPages Shown => IsHistory ? history : box;

    /// <summary>
    /// Caps the gifts sent by the collect-all button and also the number that MoreToLoad announces.
    /// </summary>
    private static int MostReceived => Master.common_setting.Number("prb_receive_limit", 100);

    [Screen("PresentBoxScene")]
    private static SceneObject View(UiKit ui)
    {
        // The row callbacks capture this variable, not its value. It is filled when the page
        // factory runs, so no row may be drawn or pressed before that.
        PresentBoxScene screen = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Prb.Waiting, Texts.Prb.Collected);
        var list = ui.Rows<PresentBox>(
            (present, row) => screen.Fill(present, row),
            action: present => screen.Run(screen.Take(present)),
            height: 190
        );
        var all = ui.Button(Texts.Prb.CollectAll, width: 620, height: 112, icon: "gift");
        all.SetStarting();
        return ui.Page(
            Texts.Hom.Gifts,
            frame =>
                screen = new PresentBoxScene(frame)
                {
                    tabGroup = tabs,
                    list = list,
                    receiveAllButton = all,
                },
            tabs,
            list,
            all
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        box = new(
            World,
            static (page, take) =>
                Server.GetPresentBox(new GetPresentBoxRequest(0, page), answer => take(answer.PresentBoxList, answer.IsNextPage == 1))
        );
        history = new(
            World,
            static (page, take) =>
                Server.GetPresentBoxHistory(
                    new GetPresentBoxHistoryRequest(0, page),
                    answer => take(answer.PresentBoxList, answer.IsNextPage == 1)
                )
        );
        tabGroup.SetOnTabChangeEvent(_ => Run(ChangeTab()));
        // The ids come from the loaded gifts alone, in list order: with 130 loaded and a limit of
        // 100, the first 100 are sent. The copy is made at the press, so a later reload of the box
        // cannot alter it.
        receiveAllButton.onClick += () => Run(Receive([.. box.All.Take(MostReceived)]));
    }

    protected override IEnumerator Load()
    {
        yield return box.Load();
        // The header and MoreToLoad rely on the badge, so it is asked for again when it disagrees
        // with the loaded count. That is also the case when further pages are still to come.
        if (Player.Notification.PresentBadge != box.All.Count)
            yield return Server.GetNotificationStatus();
    }

    protected override void Show()
    {
        Count = IsHistory ? TimeFunction.Zone : Words.Of(World, Texts.Prb.ToCollect, Player.Notification.PresentBadge);
        receiveAllButton.Owner.Active = !IsHistory;
        ShowIfAny();
        Arrange();
        list.Show(Rows, Words.Of(World, IsHistory ? Texts.Prb.CollectedGiftsComeHere : Texts.Prb.NoGifts));
    }

    private void ShowIfAny() => receiveAllButton.Enable(box.All.Count > 0);

    /// <summary>
    /// With a limit of 100 and 50 gifts loaded, a badge of 130 gives 80, a badge of 300 gives 100,
    /// and an outdated badge of 40 gives 0 instead of -10, which removes the line for more.
    /// </summary>
    private int MoreToLoad => Math.Clamp(Player.Notification.PresentBadge - box.All.Count, 0, MostReceived);

    /// <summary>The badge counts all gifts, also those that have come since the list was loaded.</summary>
    private IEnumerable<PresentBox> Rows => (IsHistory ? history.HasNext : MoreToLoad > 0) ? [.. Shown.All, next] : Shown.All;

    private IEnumerator ChangeTab()
    {
        if (!Shown.IsLoaded)
            yield return Shown.Load();
        Show();
    }

    private void Fill(PresentBox present, RowCell row)
    {
        // The sentinel carries no gift, so it must be handled before any item or text is looked
        // up.
        if (present == next)
        {
            row.Show(IsHistory ? Words.Of(World, Texts.Prb.OnlyLastListed) : Words.Of(World, Texts.Prb.MoreGifts, MoreToLoad))
                .Action(Words.Of(World, Texts.Prb.More));
            return;
        }
        var category = (ItemCategory.Type)present.ItemType;
        var thing = $"{Things.GetItemName(category, present.ItemId)} ×{Numbers.Grouped(present.ItemNum)}";
        row.Show(Shown.TitleOf(present), $"{thing}\n{Shown.DescriptionOf(present)}")
            .Picture(icon => icon.ShowItem(new ItemParamData(category, present.ItemId, 0)));
        // LimitDate is read in two ways: as the time of collecting in the history, and as the
        // deadline that RestOf counts down to in the box.
        if (IsHistory)
            row.Note(Words.Of(World, Texts.Prb.CollectedWhen, TimeFunction.GetShortString(present.LimitDate)));
        else
            row.Note(Shown.RestOf(present)).Action(Words.Of(World, Texts.Com.Collect));
    }

    private IEnumerator Take(PresentBox present)
    {
        // The sentinel must not reach Receive, which would send its id to the server as if it were
        // a gift.
        if (present != next)
            return Receive([present], present);
        return LoadNext();

        IEnumerator LoadNext()
        {
            // The badge can exceed the loaded count even without a next page. With 3 gifts loaded,
            // no next page and a badge of 5, the box is loaded afresh to find the 2 that came
            // later.
            yield return Shown.HasNext ? Shown.LoadNext() : Shown.Load();
            list.Update(Rows);
            ShowIfAny();
        }
    }

    /// <summary>Collects gifts. What comes is shown with the words of the one that was chosen by itself.</summary>
    private IEnumerator Receive(List<PresentBox> presents, PresentBox? chosen = null)
    {
        // Set by the answer callback alone. If that does not run, the method ends with lists,
        // badge and messages as they were.
        var isGiven = false;
        yield return Server.ReceivePresentBox(
            new ReceivePresentBoxRequest(0, [.. presents.Select(static present => present.PresentBoxId)]),
            _ => isGiven = true
        );
        if (!isGiven)
            yield break;

        Things.message = chosen == null ? ("", "") : (box.TitleOf(chosen), box.DescriptionOf(chosen));
        // The gifts just taken belong in the history now, so the pages loaded earlier no longer
        // match it.
        history.Forget();

        // What did not fit stays, and what became something else may lie in the box again: the server knows.
        yield return Server.GetNotificationStatus();
        yield return box.Load();
        list.Stay();
        Show();
        // Filled by the callback while ItemGetProc runs, so the tutorial step must come after it.
        // Without a callback it passes on 0.
        var boards = 0;
        yield return Root.ItemGetProc(ItemParameter.TAG_PRESENT, onBoards: fighter => boards = fighter);
        yield return Root.AwakeningTutorialProc(boards);
    }
}
