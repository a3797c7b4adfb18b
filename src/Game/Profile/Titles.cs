/*
 * Puts titles and their stat bonuses into words, and shows them in two list pages and three
 * dialogs. The pages share a base that filters titles by category tab and opens the grade dialog,
 * taking away the title's new mark on the way. Load prepares the state, Show hands titles to a
 * list, and the list's rows come back to Fill for their words and look. The grade dialog and the
 * reward dialog draw nothing of a title until their Setup has stored one. The worn title is
 * changed only by a server request, from the choosing page's button or while the reward dialog
 * loads.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Stories;
using Title = Vortan.Rules.Master.item_title_param.Data;

namespace Vortan.Game.Profile;

/// <summary>Texts about titles.</summary>
internal static class TitleWords
{
    // Dark on the rows of titles that the player has, and light on the dark rows of the others.
    private static string GoldOn(Title title) => TitlePlateUtility.IsPossession(title) ? "#8A5A00" : "#FFC94D";

    private static string BlueOn(Title title) => TitlePlateUtility.IsPossession(title) ? "#1F4FA8" : "#9CC4FF";

    /// <summary>
    /// The position is the status id that StatName looks up, so the order must follow the data: id
    /// 0 is health and id 5 is luck. A new stat belongs at the place of its id.
    /// </summary>
    private static readonly TextId[] stats =
    [
        Texts.Com.SortHealth,
        Texts.Com.SortStrikeAttack,
        Texts.Com.SortShotAttack,
        Texts.Com.SortStrikeDefence,
        Texts.Com.SortShotDefence,
        Texts.Com.SortLuck,
        Texts.Com.SortEnergy,
    ];

    /// <summary>
    /// Ids of 0 and less mean no title and give an empty name without an item lookup, so callers
    /// can pass them on unchecked.
    /// </summary>
    public static string NameOf(int title) => title <= 0 ? "" : Things.GetItemName(ItemCategory.Type.TITLE, title);

    /// <summary>
    /// Unlike NameOf this has no case for a missing title, so the id should come from a title at
    /// hand, as it does in the grade dialog.
    /// </summary>
    public static string DetailOf(int title) => Things.GetItemInfo(ItemCategory.Type.TITLE, title);

    /// <summary>
    /// An id outside the table, below 0 or above 6, gives an empty name instead of an exception,
    /// and its amount is then shown without a name.
    /// </summary>
    public static string StatName(World world, int stat) => stat >= 0 && stat < stats.Length ? Words.Of(world, stats[stat]) : "";

    public static string BonusOf(World world, Title title)
    {
        // Stats keep the order of StatusesOf. A title with 50 for id 0 and 20 for id 5 reads as
        // health +50, two spaces, luck +20.
        var statuses = TitlePlateUtility.StatusesOf(title);
        return statuses.Length == 0
            ? Words.Of(world, Texts.Pls.NoBonus)
            : string.Join("  ", statuses.Select(status => $"{StatName(world, status.statusId)} +{Numbers.Grouped(status.value)}"));
    }

    /// <summary>The same in colours: gold for a bonus with a period, blue for a lasting one.</summary>
    public static string ColoredBonusOf(World world, Title title) =>
        TitlePlateUtility.StatusesOf(title).Length == 0
            ? BonusOf(world, title)
            : Colored(title.title_status_event_flag == 1 ? GoldOn(title) : BlueOn(title), BonusOf(world, title));

    /// <summary>The same beside the other grades: what a grade adds to the one below is blue, and bonuses with a period are gold.</summary>
    public static string BonusAmong(World world, Title title, IEnumerable<Title> grades)
    {
        // The nearest lower grade: of ranks 1, 2 and 3, the title of rank 3 is compared with rank
        // 2, not with 1. Equal ranks are settled by the higher id. The lowest grade finds none,
        // and BonusSince then leaves it uncoloured.
        var below = grades
            .Where(grade => grade.title_status_rank < title.title_status_rank)
            .OrderByDescending(static grade => grade.title_status_rank)
            .ThenByDescending(static grade => grade.title_id)
            .FirstOrDefault();
        // Titles without stats must go the first way, because BonusSince would return an empty
        // text for them and not the words for no bonus.
        return title.title_status_event_flag == 1 || TitlePlateUtility.StatusesOf(title).Length == 0
            ? ColoredBonusOf(world, title)
            : BonusSince(world, title, below, BlueOn(title));
    }

    /// <summary>The bonuses, with new ones and raised amounts in a colour.</summary>
    /// <param name="before">The grade below; without it nothing is coloured.</param>
    public static string BonusSince(World world, Title title, Title? before, string color)
    {
        // The empty array only keeps the search in Tell valid; whether a grade below exists is
        // asked through before.
        var old = before == null ? [] : TitlePlateUtility.StatusesOf(before);
        return string.Join("  ", TitlePlateUtility.StatusesOf(title).Select(Tell));

        string Tell(TitlePlateUtility.Status status)
        {
            // The full amount is told, not the difference. If the grade below has luck +20 and
            // this one has luck +30 and health +50, then only the +30 is coloured for luck, but
            // both name and amount for health. An equal or lower amount stays plain.
            var (name, value) = (StatName(world, status.statusId), $"+{Numbers.Grouped(status.value)}");
            // This has to come before the search: with no grade below, each stat would count as
            // new and be coloured.
            if (before == null)
                return $"{name} {value}";
            var place = Array.FindIndex(old, other => other.statusId == status.statusId);
            return place < 0 ? Colored(color, $"{name} {value}")
                : old[place].value < status.value ? $"{name} {Colored(color, value)}"
                : $"{name} {value}";
        }
    }

    private static string Colored(string color, string words) => $"<color={color}>{words}</color>";

    /// <summary>A bonus that counts only while the title is worn, or not any more.</summary>
    public static string ConditionOf(World world, Title title) =>
        TitlePlateUtility.StatusesOf(title).Length == 0 ? ""
        : title.title_status_event_flag == 1 && !TitlePlateUtility.IsBetween(title) ? Words.Of(world, Texts.Pls.HasEnded)
        : title.title_status_config_flag == 1 ? Words.Of(world, Texts.Pls.OnlyWorn)
        : "";

    /// <summary>How long a bonus still counts; empty for those that always do.</summary>
    public static string LimitOf(World world, Title title) =>
        title.title_status_event_flag != 1 ? ""
        : !TitlePlateUtility.IsBetween(title) ? Words.Of(world, Texts.Pls.Ended)
        : GeneralFunction.MakeTimeSpanText(
            world,
            TimeFunction.GetUnixDateDateTime(title.title_status_end_date, isJSTString: true) - TimeFunction.NowDateTime,
            GeneralFunction.TimeSpanTextOption.Limit
        );

    /// <summary>The period of a bonus; empty for those that always count.</summary>
    public static string PeriodOf(World world, Title title) =>
        title.title_status_event_flag != 1
            ? ""
            : Words.Of(
                world,
                Texts.Pls.FromTo,
                TimeFunction.GetString(title.title_status_begin_date, isJSTString: true),
                TimeFunction.GetString(title.title_status_end_date, isJSTString: true)
            );
}

/// <summary>Titles by category, each group by one grade. The player's last category is kept.</summary>
public abstract class TitlePlateBase(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// Id of the first tab's text, not of a category. It is never saved or compared; the saved
    /// choice for all categories is 0.
    /// </summary>
    private const int AllKinds = 9999;

    /// <summary>The first tab takes all categories.</summary>
    public required TabButtonGroup kinds { get; init; }
    public required ThingList<Title> titles { get; init; }

    /// <summary>
    /// Empty while there is no database, so that the tabs can still be built, with just the first
    /// one. Tab positions are turned into entries of this list, so its order must stay the same
    /// while a page is open.
    /// </summary>
    private static List<item_title_category.Data> Categories => DataBaseRoot.IsExist ? Master.item_title_category.data : [];

    /// <summary>
    /// The tab for all categories is put in front, which moves the others by one: tab n stands for
    /// Categories[n - 1]. The tab event, Load and Listed all count on this shift.
    /// </summary>
    protected static TabButtonGroup MakeKinds(UiKit ui) =>
        ui.TabGroup(
            1024,
            84,
            [
                .. Categories
                    .Select(static row => row.title_category_name_id)
                    .Prepend(AllKinds)
                    .Select(static name => (Phrase)new TextId(Kind.ITEM_TITLE_CATEGORY, name)),
            ]
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        kinds.SetOnTabChangeEvent(kind =>
        {
            // The category's id is saved and not the tab's position, so the choice survives a
            // change in the order of categories. Tab 2 saves the id of Categories[1].
            Saved.titlePlateCash.SetSelectedCategoryId(kind <= 0 ? 0 : Categories[kind - 1].title_category_id);
            Show();
        });
    }

    protected override IEnumerator Load()
    {
        // FindIndex gives -1 for an id that is not in the table, and adding 1 turns that into tab
        // 0, all categories. The third category has index 2 and so gets tab 3.
        if (UserDataRoot.IsExist)
            kinds.Setup(Categories.FindIndex(static row => row.title_category_id == Saved.titlePlateCash.SelectedCategoryId) + 1);
        yield break;
    }

    /// <summary>All groups of the chosen category.</summary>
    protected IEnumerable<Title> Listed =>
        TitlePlateUtility
            .GetCatalog()
            .Where(title =>
                kinds.currentIndex <= 0 || TitlePlateUtility.CategoryOf(title) == Categories[kinds.currentIndex - 1].title_category_id
            );

    /// <summary>
    /// The new mark is removed before the dialog opens, and the list is refreshed after the wait,
    /// so that the row is filled again without the mark.
    /// </summary>
    protected IEnumerator Explain(Title title)
    {
        Player.Item.newParam.RemoveTitleId(title.title_id);
        yield return Root.Open<TitlePlateDetail>(dialog => dialog.Setup(title.title_id));
        titles.Refresh();
    }

    protected static bool IsNew(Title title) => Player.Item.newParam.titleIds.Contains(title.title_id);
}

/// <summary>The player selects one of the titles they have, and wears it after pressing the button.</summary>
public sealed class TitlePlateSetup(PageFrame frame) : TitlePlateBase(frame)
{
    /// <summary>
    /// The choice on this page, which may not be sent yet. It starts as the worn title, and any
    /// difference from Worn means that there is something to save.
    /// </summary>
    private int selectedItemId;

    public required ButtonExpansion decideTitleButton { get; init; }

    /// <summary>
    /// Read from the player's data at each use, so that comparing it again after a request shows
    /// whether the change has arrived.
    /// </summary>
    private static int Worn => Player.common.titleItemId;

    [Screen("TitlePlateSetup")]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks below capture this variable, which is set only when ui.Page calls the
        // frame factory. They must not run before that.
        TitlePlateSetup page = null!;
        // A press on the row only selects the title; the row's own button, made because an explain
        // action is given, opens the grade dialog.
        var list = ui.Things<Title>(
            () => TitlePlateItem.Make(ui, (i, row) => page.Fill(page.titles[i], row), i => page.Run(page.Explain(page.titles[i]))),
            title => page.Select(title)
        );
        var (kinds, decide) = (MakeKinds(ui), ui.Button(Texts.Com.Choose, ButtonLook.Primary, 560, 112));
        decide.onClick += () => page.Run(page.Decide());
        return ui.Page(
            PageKind.Over,
            Texts.Com.AllTitles,
            frame =>
                page = new TitlePlateSetup(frame)
                {
                    kinds = kinds,
                    titles = list,
                    decideTitleButton = decide,
                },
            kinds,
            list,
            decide
        );
    }

    protected override IEnumerator Load()
    {
        // Set before the base coroutine runs, because that one sets up the tabs, and rows that are
        // drawn after a tab change compare themselves with this id.
        if (UserDataRoot.IsExist)
            selectedItemId = Worn;
        return base.Load();
    }

    protected override void Show()
    {
        if (UserDataRoot.IsExist)
            titles.Show(Listed.Where(TitlePlateUtility.IsPossession), Texts.Com.NoTitlesYet);
    }

    private void Fill(Title title, TitlePlateItem row)
    {
        // The selected look follows the choice and the words follow what is worn, so two different
        // rows can carry them until the choice is saved. A title that is both worn and new is told
        // as worn.
        var isSelected = title.title_id == selectedItemId;
        row.Show(
            title,
            TitleWords.BonusOf(World, title),
            title.title_id == Worn ? Words.Of(World, Texts.Com.Worn)
                : IsNew(title) ? Words.Of(World, Texts.Com.NewMark)
                : "",
            isSelected ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
        );
    }

    private void Select(Title title)
    {
        // Nothing is sent here. The refresh fills the rows again, which moves the selected look
        // and drops this title's new mark.
        selectedItemId = title.title_id;
        Player.Item.newParam.RemoveTitleId(title.title_id);
        titles.Refresh();
    }

    private IEnumerator Decide()
    {
        // Choosing the worn title needs no request and closes the page at once. After a request
        // the page closes only if the player's data now has the chosen title; otherwise it stays
        // open with the choice kept.
        if (selectedItemId != Worn)
            yield return Server.UpdateUserTitle(new UpdateUserTitleRequest(0, selectedItemId));
        // The back button may still wait for the request's loading sign.
        if (selectedItemId == Worn)
            Root.CloseScene(closeTargetScene: this);
    }

    public override IEnumerator ChangeSceneCheckProc()
    {
        // Without an unsaved choice the scene may change without a question. This also covers the
        // closing in Decide, which happens only once choice and worn title agree.
        if (!UserDataRoot.IsExist || selectedItemId == Worn)
            yield break;
        var question = Root.WarnLoss(Texts.Pls.LeaveTitleUnsaved);
        yield return question;
        // The answer decides: only a yes lets the player leave and lose the choice.
        isChangeSceneEnable = question.IsYes;
    }
}

/// <summary>Every title that can be earned, and what it would bring.</summary>
public sealed class TitlePlateCatalog(PageFrame frame) : TitlePlateBase(frame)
{
    [Screen("TitlePlateCatalog")]
    private static SceneObject View(UiKit ui)
    {
        TitlePlateCatalog page = null!;
        var kinds = MakeKinds(ui);
        // No explain action is passed, so the rows have no button and a press on the row itself
        // opens the grade dialog.
        var list = ui.Things<Title>(
            () => TitlePlateItem.Make(ui, (i, row) => page.Fill(page.titles[i], row)),
            title => page.Run(page.Explain(title))
        );
        return ui.Page(
            PageKind.Over,
            Texts.Pls.Catalog,
            frame => page = new TitlePlateCatalog(frame) { kinds = kinds, titles = list },
            kinds,
            list
        );
    }

    /// <summary>
    /// Titles that the player lacks are listed too, in contrast to the page for choosing; Fill
    /// gives them the locked look.
    /// </summary>
    protected override void Show()
    {
        if (UserDataRoot.IsExist)
            titles.Show(Listed, Texts.Com.NoTitlesYet);
    }

    /// <summary>
    /// Empty parts are filtered out before joining, so the dot appears only between a bonus and a
    /// condition. A title whose bonus has no condition shows the bonus alone.
    /// </summary>
    private void Fill(Title title, TitlePlateItem row) =>
        row.Show(
            title,
            string.Join(
                " · ",
                new[] { TitleWords.ColoredBonusOf(World, title), TitleWords.ConditionOf(World, title) }.Where(static words => words != "")
            ),
            StoryWords.Line(IsNew(title) ? Words.Of(World, Texts.Com.NewMark) : "", TitleWords.LimitOf(World, title)),
            TitlePlateUtility.IsPossession(title) ? Surfaces.Cell.Normal : Surfaces.Cell.Locked
        );
}

/// <summary>One title grade by grade: how each is earned, what it adds, which one counts, and which is next.</summary>
public sealed class TitlePlateDetail(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Stored by Setup, which Explain calls through the callback of Root.Open, and read when Show
    /// draws the dialog.
    /// </summary>
    private int itemId;

    public required ThingList<Title> elements { get; init; }
    public required Text infoText { get; init; }

    [Screen("TitlePlateDetail")]
    private static SceneObject View(UiKit ui)
    {
        const float Width = BoxDialogs.Inner - 56;
        TitlePlateDetail dialog = null!;
        // Two lines, since Fill puts how a grade is earned above what it adds. The list gets no
        // action for a press, so the rows are only for reading.
        var list = ui.Things<Title>(
            () => TitlePlateItem.Make(ui, (i, row) => dialog.Fill(dialog.elements[i], row), width: Width, lines: 2),
            width: Width
        );
        var (terms, close) = (ui.Paragraph("", BoxDialogs.Inner, align: Align.Center), ui.CloseButton());
        return ui.Box(
            "",
            frame =>
                dialog = new TitlePlateDetail(frame)
                {
                    elements = list,
                    infoText = terms,
                    buttons = [close],
                },
            list,
            terms,
            ui.Row(0, close)
        );
    }

    public void Setup(int itemId) => this.itemId = itemId;

    protected override void Show()
    {
        // An id without a row in the table leaves the dialog unfilled.
        if (!DataBaseRoot.IsExist || Master.item_title_param.GetData(itemId) is not { } title)
            return;
        // Title is the dialog's own heading here, while in the signatures it is the alias for a
        // row of title data.
        Title = TitleWords.NameOf(itemId);
        infoText.Content = TitleWords.PeriodOf(World, title);
        // Only bonuses with a period have words here, so for all others the paragraph is switched
        // off.
        infoText.Owner.Active = infoText.Content != "";
        elements.Show(TitlePlateUtility.GetGroupParams(title.title_group_id));
        // The list holds the whole group, so it is moved to the grade that the dialog was opened
        // for.
        elements.ScrollTo(title);
    }

    private void Fill(Title grade, TitlePlateItem row)
    {
        // The searches below need the grades from the highest rank down. With ranks 3, 2, 1 and
        // only rank 1 owned, best is rank 1, and the last one above it is rank 2, the nearest
        // step. In rising order, best would be the lowest owned grade and next the highest of all.
        var grades = elements.Model.All;
        var best = grades.FirstOrDefault(TitlePlateUtility.IsPossession);
        // With no grade owned there is no next one either, so no row is marked. The same holds
        // once the highest grade is owned.
        var next = best == null ? null : grades.LastOrDefault(other => other.title_status_rank > best.title_status_rank);
        row.Show(
            grade,
            $"{TitleWords.DetailOf(grade.title_id)}\n{TitleWords.BonusAmong(World, grade, grades)}  {TitleWords.LimitOf(World, grade)}",
            grade == next ? Words.Of(World, Texts.Pls.NextGrade)
                : grade == best && TitlePlateUtility.IsValid(grade) && TitlePlateUtility.StatusesOf(grade).Length > 0
                    ? Words.Of(World, grade.title_status_event_flag == 1 ? Texts.Pls.CountsForNow : Texts.Pls.CountsNow)
                : "",
            TitlePlateUtility.IsPossession(grade) ? Surfaces.Cell.Normal : Surfaces.Cell.Locked
        );
        // Called with false as well, so that a row which is filled again for another grade stops
        // moving.
        row.Point(grade == next);
    }
}

/// <summary>What the player's titles add together, stat by stat.</summary>
public sealed class TitlePlateBonusDetail(BoxFrame frame) : BoxDialog(frame)
{
    public required Text totalValue { get; init; }
    /// <summary>
    /// The list takes plain objects, so Show casts the statuses to object and the row callback
    /// casts them back. Anything else put in here would fail in that cast.
    /// </summary>
    private ThingList<object> lines = null!;

    [Screen("TitlePlateBonusDetail")]
    private static SceneObject View(UiKit ui)
    {
        var total = ui.Label("", new TextStyle(88, 900) { Lean = .2f }, Tint.LimeText, BoxDialogs.Inner, Align.Center);
        var list = ui.Rows<object>(
            static (line, row) =>
            {
                var (stat, value) = (TitlePlateUtility.Status)line;
                row.Show(TitleWords.StatName(row.World, stat)).Count($"+{Numbers.Grouped(value)}").OnlyRead(true);
            },
            height: 116,
            width: BoxDialogs.Inner - 56
        );
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Pls.Bonuses,
            frame => new TitlePlateBonusDetail(frame)
            {
                totalValue = total,
                lines = list,
                buttons = [close],
            },
            total,
            list,
            ui.Row(0, close)
        );
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        totalValue.Content = $"+{Numbers.Grouped(TitlePlateUtility.GetBonusTotalValue())}";
        // The lines are the same bonuses split by stat, while the big number above them is their
        // total.
        lines.Show(TitlePlateUtility.GetBonusTotalStatus().Cast<object>());
    }
}

/// <summary>A new title, next to the previous grade. If that was worn, the new one replaces it.</summary>
public sealed class TitlePlateRewardDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// A fixed light shade, because BlueOn would turn to its dark one as soon as the player has the
    /// title.
    /// </summary>
    private const string Raised = "#9CC4FF";

    /// <summary>
    /// Both stay null until Setup; without afterItem, Load sends nothing and Show draws nothing.
    /// </summary>
    private Title? afterItem,
        beforeItem;
    /// <summary>
    /// Taken off the current total in Rise, so that each of several dialogs in a row tells the sum
    /// as it stood at its own title.
    /// </summary>
    private int later;

    public required Cmn_TitlePlate beforeTitlePlate { get; init; }
    public required Cmn_TitlePlate afterTitlePlate { get; init; }
    public required SceneObject gradeUpObject { get; init; }
    public required Text buffText { get; init; }
    public required Text equipInfoText { get; init; }

    [Screen("TitlePlateRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        const float Width = 760;
        var (before, after) = (Cmn_TitlePlate.Make(ui, Width * .8f), Cmn_TitlePlate.Make(ui, Width));
        var pointer = ui.Icon("down", 56, Tint.White, Tint.Gold);
        ui.States(pointer.Owner, ("point", TitlePlateItem.Nod(12))).Play("point", isLoop: true);
        // The old plate and the pointer share one node, so that Show can hide both together when
        // there is no previous grade.
        var step = ui.Column(12, before, ui.Node("pointer", 56, 56, pointer));
        var (bonus, terms) = (
            ui.Paragraph("", BoxDialogs.Inner, Style.Number with { Outline = 4 }, Tint.LimeHigh, Align.Center),
            ui.Paragraph("", BoxDialogs.Inner, Style.Body with { Outline = 3 }, Tint.White, Align.Center)
        );
        var ok = ui.Button(Texts.Com.Ok, width: 420, height: 112);
        return ui.Prize(
            Texts.Com.NewTitle,
            frame => new TitlePlateRewardDialog(frame)
            {
                beforeTitlePlate = before,
                afterTitlePlate = after,
                gradeUpObject = step,
                buffText = bonus,
                equipInfoText = terms,
                buttons = [ok],
            },
            step,
            after,
            bonus,
            terms,
            ui.Row(0, ok)
        );
    }

    /// <summary>What all titles add together, where the new one changes it.</summary>
    private string Rise(Title title)
    {
        // If all titles now add 500, later ones 60, this one 120 and its previous grade 80, then
        // gain is 40 and total is 440, told as +400 → +440. Without a gain there is no line.
        var (gain, total) = (GainOf(title, beforeItem), TitlePlateUtility.GetBonusTotalValue() - later);
        return gain <= 0 ? "" : $"{Words.Of(World, Texts.Pls.Bonuses)}  +{Numbers.Grouped(total - gain)} → +{Numbers.Grouped(total)}";
    }

    /// <summary>
    /// A higher grade takes the place of the one before, so only the difference counts: 120 after
    /// 80 gains 40, and 120 with no grade before gains 120. A title that is not valid gains 0.
    /// </summary>
    public static int GainOf(Title after, Title? before) =>
        TitlePlateUtility.IsValid(after) ? TitlePlateUtility.TotalOf(after) - (before == null ? 0 : TitlePlateUtility.TotalOf(before)) : 0;

    /// <param name="before">The best grade that the player had until now; null for a title of a new kind.</param>
    /// <param name="later">What those add that came at the same time and are told after this one.</param>
    public void Setup(Title after, Title? before, int later) => (afterItem, beforeItem, this.later) = (after, before, later);

    protected override IEnumerator Load()
    {
        var worn = afterItem == null ? null : Master.item_title_param.GetData(Player.common.titleItemId);
        // The new title is put on only if a lower grade of the same group is worn. A worn title of
        // another group stays, and so does an equal or higher grade.
        if (worn != null && worn.title_group_id == afterItem!.title_group_id && worn.title_status_rank < afterItem.title_status_rank)
            yield return Server.UpdateUserTitle(new UpdateUserTitleRequest(0, afterItem.title_id));
    }

    protected override void Show()
    {
        if (afterItem == null)
            return;
        gradeUpObject.Active = beforeItem != null;
        // Id 0 empties the plate when there is no previous grade.
        beforeTitlePlate.Setup(beforeItem?.title_id ?? 0);
        afterTitlePlate.Setup(afterItem.title_id);
        (buffText.Content, equipInfoText.Content) = ("", "");
        // Outside its period a title has no bonus to tell. Both texts were emptied just before, so
        // this return leaves them blank and shows only the plates.
        if (!TitlePlateUtility.IsBetween(afterItem))
            return;
        buffText.Content = TitleWords.BonusSince(World, afterItem, beforeItem, Raised);
        // Either line can be missing, and filtering out the empty ones keeps a stray line break
        // out of the text.
        equipInfoText.Content = string.Join(
            '\n',
            new[] { afterItem.title_status_config_flag == 1 ? Words.Of(World, Texts.Pls.OnlyWorn) : "", Rise(afterItem) }.Where(
                static words => words != ""
            )
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_Other_RatingMuch_SeasonStart);
    }
}
