/*
 * Shows the dialogs of the wish event: choosing a wish, confirming it, its result, and what is
 * left in the chest. Each View builds the widgets once and hands them to its dialog through
 * required properties; Show later fills them from the master data. The three wish dialogs need
 * Init before they are shown, since Init hands them the group or the wish. Choices are left in
 * isReject, selectedData and isOk, to be read once the dialog has closed. WishWords turns a wish
 * row into its name and items for all three, while the chest dialog takes its data from WishEvent.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Wishes;

/// <summary>Texts and contents of wishes.</summary>
internal static class WishWords
{
    public static string NameOf(World world, anniversary_wish_master.Data wish) => Words.Of(world, Kind.WO_WISH, wish.creative);

    /// <summary>Wishes that can't be granted.</summary>
    public static bool IsRefused(anniversary_wish_master.Data wish) =>
        wish.dummy_flag == 1 || wish.item_ids[0] < 0 || wish.wish_item_categories[0] < 0;

    /// <summary>
    /// Joins the three parallel lists of the row, category, id and amount, into one item per slot.
    /// Slots with a negative id or amount are dropped, so the result can be shorter than the lists,
    /// or empty. An amount of 0 stays in, and the rows then show the item without a number.
    /// </summary>
    public static ItemParamData[] ItemsOf(anniversary_wish_master.Data wish) =>
        [
            .. ItemSlots
                .Of(wish.wish_item_categories, wish.item_ids, wish.item_nums)
                .Where(static item => item is { ItemId: >= 0, ItemCount: >= 0 })
                .Select(static item => new ItemParamData((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount)),
        ];
}

/// <summary>The list of wishes.</summary>
public sealed class AlignRequestListDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Matches only rows of group -1 until Init has set it.
    /// </summary>
    private int wish_group_id = -1;

    public required ThingList<anniversary_wish_master.Data> wishes { get; init; }

    /// <summary>The player chose a wish that can't be granted.</summary>
    public bool isReject { get; private set; }
    /// <summary>
    /// Null has two meanings: with isReject the player chose a refused wish, without it no wish was
    /// chosen at all.
    /// </summary>
    public anniversary_wish_master.Data? selectedData { get; private set; }

    [Screen("AlignRequestListDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The row callbacks are made before the dialog exists. They capture the variable, not its
        // value, so they work once the factory given to ui.Box has assigned it; a row filled or
        // tapped earlier would meet null.
        AlignRequestListDialog dialog = null!;
        var list = ui.Rows<anniversary_wish_master.Data>(
            (wish, row) => dialog.Fill(wish, row),
            wish => dialog.Choose(wish),
            height: 150,
            width: BoxDialogs.Inner - 56
        );
        var later = ui.CancelButton(Texts.Hom.WishLater);
        return ui.Box(
            Texts.Hom.OneWish,
            frame => dialog = new AlignRequestListDialog(frame) { wishes = list, buttons = [later] },
            list,
            ui.Row(0, later)
        );
    }

    /// <summary>
    /// Clears the last result too, so that a dialog shown again and closed without a choice doesn't
    /// report the earlier wish.
    /// </summary>
    public void Init(int groupId) => (wish_group_id, selectedData, isReject) = (groupId, null, false);

    protected override void Show()
    {
        // Without the database no master rows are read, and the list stays as it was.
        if (DataBaseRoot.IsExist)
            wishes.Show(Master.anniversary_wish_master.data.Where(row => row.wish_group_id == wish_group_id), Texts.Hom.IsOver);
    }

    private void Fill(anniversary_wish_master.Data wish, RowCell row)
    {
        row.Show(WishWords.NameOf(World, wish));
        // A refused wish, or one whose slots were all dropped, shows only its name. Otherwise the
        // first item gives the picture and the others are counted: three items show "+2", a single
        // item shows no number.
        if (!WishWords.IsRefused(wish) && WishWords.ItemsOf(wish) is [var first, ..] all)
            row.Picture(icon => icon.ShowItem(first)).Count(all.Length > 1 ? $"+{all.Length - 1}" : "");
    }

    private void Choose(anniversary_wish_master.Data wish)
    {
        // Both results are set before Close, so that code waiting for the end of the dialog finds
        // them ready.
        isReject = WishWords.IsRefused(wish);
        selectedData = isReject ? null : wish;
        Close();
    }
}

/// <summary>Asks for confirmation, because there is only one wish.</summary>
public sealed class AlignRequestConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private anniversary_wish_master.Data? wishData;

    public required Text wishTitle { get; init; }
    public required ThingList<ItemParamData> itemInfoViews { get; init; }
    /// <summary>
    /// True only after OnOkButton; every other way of closing leaves the false from Init.
    /// </summary>
    public bool isOk { get; private set; }

    [Screen("AlignRequestConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        AlignRequestConfirmationDialog dialog = null!;
        var title = ui.Label("", Style.Name, Tint.Text, BoxDialogs.Inner, Align.Center);
        title.Overflow = Overflow.Fit;
        var items = ui.Rows<ItemParamData>(Fill, height: 176, width: BoxDialogs.Inner - 56);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Hom.SpeakWish, width: 400, height: 112, icon: "star"));
        yes.SetPaying();
        // The yes button isn't among the dialog's buttons below, because it has its own handler,
        // which must record the answer before it closes.
        yes.onClick += () => dialog.OnOkButton();
        return ui.Box(
            Texts.Hom.ThisWish,
            frame =>
                dialog = new AlignRequestConfirmationDialog(frame)
                {
                    wishTitle = title,
                    itemInfoViews = items,
                    buttons = [no],
                },
            title,
            items,
            ui.Paragraph(Texts.Hom.OnlyOneWish, BoxDialogs.Inner, align: Align.Center),
            ui.Answers(no, yes)
        );
    }

    /// <summary>
    /// Uses nothing of the dialog, so it can be passed on without a captured variable, and
    /// AlignRequestDoneDialog fills its rows with it as well. An amount of 0 gives an empty count
    /// instead of "×0".
    /// </summary>
    internal static void Fill(ItemParamData item, RowCell row)
    {
        row.Show(Things.GetItemName(item.ItemType, item.ItemId), Things.GetItemInfo(item.ItemType, item.ItemId))
            .Picture(icon => icon.ShowItem(item))
            .Count(item.Count > 0 ? $"×{Numbers.Grouped(item.Count)}" : "");
    }

    public void Init(anniversary_wish_master.Data wish) => (wishData, isOk) = (wish, false);

    protected override void Show()
    {
        // Without Init there is nothing to show, and the title stays the empty text from View.
        if (wishData == null)
            return;
        wishTitle.Content = WishWords.NameOf(World, wishData);
        itemInfoViews.Show(WishWords.ItemsOf(wishData));
    }

    public override void DoneStart()
    {
        const int AsksAgain = 617;
        base.DoneStart();
        General.Sounds.PlaySystemVoice(AsksAgain);
    }

    private void OnOkButton()
    {
        isOk = true;
        Close();
    }
}

/// <summary>What the wish has brought. A tap anywhere closes it.</summary>
public sealed class AlignRequestDoneDialog(BoxFrame frame) : BoxDialog(frame)
{
    private anniversary_wish_master.Data? wishData;

    public required Text wishTitle { get; init; }
    public required ThingList<ItemParamData> iconParents { get; init; }

    [Screen("AlignRequestDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        var title = ui.Label("", Style.Name, Tint.Text, BoxDialogs.Inner, Align.Center);
        title.Overflow = Overflow.Fit;
        var items = ui.Rows<ItemParamData>(AlignRequestConfirmationDialog.Fill, height: 140, width: BoxDialogs.Inner - 56);
        // No buttons are handed over: the tap awaited in DoneStart closes the dialog.
        return ui.Box(
            Texts.Hom.WishFulfilled,
            frame => new AlignRequestDoneDialog(frame) { wishTitle = title, iconParents = items },
            title,
            items,
            ui.Label(Texts.Hom.TapToGoOn, Style.Cell, Tint.Soft, BoxDialogs.Inner, Align.Center)
        );
    }

    public void Init(anniversary_wish_master.Data wish) => wishData = wish;

    protected override void Show()
    {
        if (wishData == null)
            return;
        wishTitle.Content = WishWords.NameOf(World, wishData);
        iconParents.Show(WishWords.ItemsOf(wishData));
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_Complete_Challenge);
        // The wait begins here and not in Show, so a tap made before DoneStart isn't taken by it.
        Run(this.WaitForTap(() => Close(), SystemCue.sys_tap_xs));
    }
}

/// <summary>Every thing that swaps can bring, and how many of each are left.</summary>
public sealed class AlignItemBoxDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required Text totalText { get; init; }
    public required CommonGage share { get; init; }
    public required ThingList<anniversary_box_master.Data> things { get; init; }

    [Screen("AlignItemBoxDialog")]
    private static SceneObject View(UiKit ui)
    {
        AlignItemBoxDialog dialog = null!;
        var (total, gauge) = (
            ui.Label("", Style.Name, Tint.Text, BoxDialogs.Inner, Align.Center),
            ui.GaugeBar(BoxDialogs.Inner, 30, (Tint.LimeHigh, Tint.Lime))
        );
        var list = ui.Rows<anniversary_box_master.Data>((thing, row) => dialog.Fill(thing, row), height: 196, width: BoxDialogs.Inner - 56);
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Hom.Chest,
            frame =>
                dialog = new AlignItemBoxDialog(frame)
                {
                    totalText = total,
                    share = gauge,
                    things = list,
                    buttons = [close],
                },
            total,
            gauge,
            list,
            ui.Row(0, close)
        );
    }

    /// <summary>
    /// Gives 0 when no event is loaded, and also when the thing isn't in the acquired list, that
    /// is, when none was drawn yet.
    /// </summary>
    private static int Drawn(int boxItem) =>
        WishEvent.Data.GetCooperateEvent?.AcquiredItemList.Find(found => found.BoxItemId == boxItem)?.Count ?? 0;

    protected override void Show()
    {
        if (!UserDataRoot.IsExist || WishEvent.Data.GetCooperateEvent is not { } running)
            return;
        var rows = Master
            .anniversary_box_master.data.Where(row => row.box_table_id == running.BoxTableId)
            .OrderBy(static row => row.box_item_id)
            .ToArray();
        // Limits are summed over the rows of this chest, draws over the whole acquired list. With
        // limits 10 and 30 and 8 draws, the text gets 32 and 40, and the gauge 0.8.
        var (all, drawn) = (rows.Sum(static row => row.limit_count), running.AcquiredItemList.Sum(static found => found.Count));
        totalText.Content = Words.Of(World, Texts.Hom.LeftInChest, all - drawn, all);
        // An empty chest would divide 0 by 0, so it counts as 0. The cast comes before the
        // division; whole numbers would give 0 for everything but a full chest.
        share.Setup(all == 0 ? 0 : (float)(all - drawn) / all);
        things.Show(rows);
    }

    /// <summary>
    /// Shows two different numbers: item_num stands beside the name, and the pieces left stand in
    /// the count. With item_num 3, limit_count 5 and 2 drawn, the row reads "×3" and "3/5".
    /// </summary>
    private void Fill(anniversary_box_master.Data thing, RowCell row)
    {
        var item = new ItemParamData((ItemCategory.Type)thing.item_type, thing.item_id, thing.item_num);
        var left = thing.limit_count - Drawn(thing.box_item_id);
        row.Show(
                $"{Things.GetItemName(item.ItemType, item.ItemId)} ×{Numbers.Grouped(item.Count)}",
                Things.GetItemInfo(item.ItemType, item.ItemId)
            )
            .Picture(icon => icon.ShowItem(item))
            .Count($"{left}/{thing.limit_count}");
        if (left <= 0)
            row.Done();
    }
}
