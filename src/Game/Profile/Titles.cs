using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Net;
using Title = Vortan.Data.Master.item_title_param.Data;

namespace Vortan.Game.Profile;

/// <summary>What titles are called and say.</summary>
internal static class TitleWords
{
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

    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    public static string NameOf(int title) => title <= 0 ? "" : Items.GetItemName(ItemCategory.Type.TITLE, title);

    public static string DetailOf(int title) => Items.GetItemInfo(ItemCategory.Type.TITLE, title);

    public static string StatName(World world, int stat) => stat >= 0 && stat < stats.Length ? Words.Of(world, stats[stat]) : "";

    public static string BonusOf(World world, Title title)
    {
        var statuses = TitlePlateUtility.StatusesOf(title);
        return statuses.Length == 0
            ? Words.Of(world, Kind.PLS, 221)
            : string.Join("  ", statuses.Select(status => $"{StatName(world, status.statusId)} +{Numbers.Grouped(status.value)}"));
    }

    /// <summary>The same with marks: bonuses that count only for a time are gold, and what a grade adds to the one below is green.</summary>
    public static string BonusAmong(World world, Title title, IEnumerable<Title> grades)
    {
        const string Gold = "#8A5A00",
            Green = "#446E00";
        var below = grades.Where(grade => grade.title_status_rank < title.title_status_rank).MaxBy(static grade => grade.title_status_rank);
        var before = below == null ? [] : TitlePlateUtility.StatusesOf(below);
        var color =
            title.title_status_event_flag == 1 ? Gold
            : below != null && TitlePlateUtility.StatusesOf(title).Any(IsMore) ? Green
            : null;
        return color == null ? BonusOf(world, title) : $"<color={color}>{BonusOf(world, title)}</color>";

        bool IsMore(TitlePlateUtility.Status status) =>
            before.FirstOrDefault(other => other.statusId == status.statusId) is var other && other.value < status.value;
    }

    /// <summary>When the bonus counts: always, as long as the title is worn, or in its time.</summary>
    public static string TermsOf(World world, Title title)
    {
        string[] terms =
        [
            title.title_status_event_flag != 1 ? ""
            : TitlePlateUtility.IsBetween(title)
                ? Words.Of(
                    world,
                    Kind.PLS,
                    216,
                    TimeFunction.GetString(title.title_status_begin_date, isJSTString: true),
                    TimeFunction.GetString(title.title_status_end_date, isJSTString: true)
                )
            : Words.Of(world, Kind.PLS, 222),
            title.title_status_config_flag == 1 && TitlePlateUtility.StatusesOf(title).Length > 0 ? Words.Of(world, Kind.PLS, 219) : "",
        ];
        return string.Join("\n", terms.Where(static line => line != ""));
    }
}

/// <summary>The player's titles, each group by its best grade. One is worn.</summary>
public sealed class TitlePlateSetup(PageFrame frame) : OverPage(frame)
{
    public required ThingList<Title> titles { get; init; }

    private static UserData.Common Common => UserDataRoot.Instance.UserData.common;

    [Screen("TitlePlateSetup")]
    private static SceneObject View(UiKit ui)
    {
        TitlePlateSetup page = null!;
        var list = ui.Things<Title>(
            () => TitlePlateItem.Make(ui, (i, row) => page.Fill(page.titles[i], row), i => page.Run(page.Explain(page.titles[i]))),
            title => page.Run(page.Wear(title.title_id))
        );
        return ui.Page(PageKind.Over, Texts.Com.AllTitles, frame => page = new TitlePlateSetup(frame) { titles = list }, list);
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        var held = TitlePlateUtility.GetCatalog().Where(TitlePlateUtility.IsPossession).OrderByDescending(IsWorn).ToArray();
        titles.Show(held, Texts.Com.NoTitlesYet);
        Count = held.Any(static title => title.title_status_config_flag == 1) ? Words.Of(World, Texts.Pls.OnlyWornCounts) : "";
    }

    private static bool IsWorn(Title title) => title.title_id == Common.titleItemId;

    private void Fill(Title title, TitlePlateItem row) =>
        row.Show(
            title,
            TitleWords.BonusOf(World, title),
            IsWorn(title) ? Words.Of(World, Texts.Com.Worn)
                : UserDataRoot.Instance.UserData.Item.newParam.titleIds.Contains(title.title_id) ? Words.Of(World, Texts.Com.NewMark)
                : "",
            IsWorn(title) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
        );

    private IEnumerator Wear(int title)
    {
        UserDataRoot.Instance.UserData.Item.newParam.RemoveTitleId(title);
        yield return ClientRequest.Instance.UpdateUserTitle(new UpdateUserTitleRequest(0, title));
        titles.Refresh();
    }

    private IEnumerator Explain(Title title)
    {
        yield return Root.Open<TitlePlateDetail>(dialog => dialog.Setup(title.title_id));
        titles.Refresh();
    }
}

/// <summary>Every title that can be earned, and what it would bring.</summary>
public sealed class TitlePlateCatalog(PageFrame frame) : OverPage(frame)
{
    private const int AllKinds = 9999;

    public required TabButtonGroup tabs { get; init; }

    /// <summary>What the titles are for; the first tab takes all.</summary>
    public required TabButtonGroup kinds { get; init; }
    public required ThingList<Title> titles { get; init; }

    private static List<item_title_category.Data> Categories => DataBaseRoot.IsExist ? DataBaseRoot.Original.item_title_category.data : [];

    private static Data.Save.LocalSaveData.TitlePlateCash Saved => UserDataRoot.Instance.localSaveData.titlePlateCash;

    [Screen("TitlePlateCatalog")]
    private static SceneObject View(UiKit ui)
    {
        TitlePlateCatalog page = null!;
        var tabs = ui.TabGroup(1024, 84, Texts.Com.All, Texts.Pls.Held, Texts.Pls.ToEarn);
        var kinds = ui.TabGroup(
            1024,
            84,
            [
                .. Categories
                    .Select(static row => row.title_category_name_id)
                    .Prepend(AllKinds)
                    .Select(static name => (Phrase)new TextId(Kind.ITEM_TITLE_CATEGORY, name)),
            ]
        );
        var list = ui.Things<Title>(
            () => TitlePlateItem.Make(ui, (i, row) => page.Fill(page.titles[i], row)),
            title => page.Root.Open<TitlePlateDetail>(dialog => dialog.Setup(title.title_id))
        );
        tabs.SetOnTabChangeEvent(_ => page.Show());
        kinds.SetOnTabChangeEvent(kind =>
        {
            Saved.SetSelectedCategoryId(kind);
            page.Show();
        });
        return ui.Page(
            PageKind.Over,
            Texts.Pls.Catalog,
            frame =>
                page = new TitlePlateCatalog(frame)
                {
                    tabs = tabs,
                    kinds = kinds,
                    titles = list,
                },
            tabs,
            kinds,
            list
        );
    }

    /// <summary>The kind that the player looked at last.</summary>
    protected override IEnumerator Load()
    {
        if (UserDataRoot.IsExist)
            kinds.Setup(Saved.SelectedCategoryId);
        yield break;
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        var all = TitlePlateUtility
            .GetCatalog()
            .Where(title => kinds.currentIndex <= 0 || title.title_category == Categories[kinds.currentIndex - 1].title_category_id)
            .ToLookup(TitlePlateUtility.IsPossession);
        Count = $"{all[true].Count()}/{all[true].Count() + all[false].Count()}";
        titles.Show(
            tabs.currentIndex switch
            {
                0 => all[true].Concat(all[false]),
                1 => all[true],
                _ => all[false],
            },
            Texts.Com.NoTitlesYet
        );
    }

    private void Fill(Title title, TitlePlateItem row)
    {
        var isHeld = TitlePlateUtility.IsPossession(title);
        row.Show(
            title,
            isHeld ? TitleWords.BonusOf(World, title) : TitleWords.DetailOf(title.title_id),
            title.title_status_event_flag == 1 && !TitlePlateUtility.IsBetween(title) ? Words.Of(World, Kind.PLS, 212) : "",
            isHeld ? Surfaces.Cell.Normal : Surfaces.Cell.Locked
        );
    }
}

/// <summary>One title grade by grade: how each is earned, and what it adds.</summary>
public sealed class TitlePlateDetail(BoxFrame frame) : BoxDialog(frame)
{
    private int itemId;

    public required ThingList<Title> elements { get; init; }
    public required Text infoText { get; init; }

    [Screen("TitlePlateDetail")]
    private static SceneObject View(UiKit ui)
    {
        TitlePlateDetail dialog = null!;
        var list = ui.Rows<Title>((title, row) => dialog.Fill(title, row), height: 210, width: BoxDialogs.Inner - 56);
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
        if (!DataBaseRoot.IsExist || DataBaseRoot.Original.item_title_param.GetData(itemId) is not { } title)
            return;
        Title = TitleWords.NameOf(itemId);
        infoText.Content = TitleWords.TermsOf(World, title);
        infoText.Owner.Active = infoText.Content != "";
        elements.Show(TitlePlateUtility.GetGroupParams(title.title_group_id));
        elements.ScrollTo(title);
    }

    private void Fill(Title grade, RowCell row)
    {
        var isHeld = TitlePlateUtility.IsPossession(grade);
        row.Show(
            TitleWords.NameOf(grade.title_id),
            $"{TitleWords.DetailOf(grade.title_id)}\n{TitleWords.BonusAmong(World, grade, elements.Model.All)}",
            isHeld ? Surfaces.Cell.Normal : Surfaces.Cell.Locked
        );
        if (isHeld)
            row.Tag(Words.Of(World, Texts.Pls.Held), isGood: true);
    }
}

/// <summary>What the player's titles add together, and which others would add something.</summary>
public sealed class TitlePlateBonusDetail(BoxFrame frame) : BoxDialog(frame)
{
    /// <param name="Of">The title that would bring it; null for what counts already.</param>
    private sealed record Line(string Title, string Words, string Count, Title? Of = null);

    public required Text totalValue { get; init; }
    public required Text hint { get; init; }
    private ThingList<Line> lines = null!;

    [Screen("TitlePlateBonusDetail")]
    private static SceneObject View(UiKit ui)
    {
        var total = ui.Label("", new TextStyle(88, 900) { Lean = .2f }, Tint.LimeText, BoxDialogs.Inner, Align.Center);
        var hint = ui.Paragraph("", BoxDialogs.Inner, Style.Caption, Tint.Soft, Align.Center);
        TitlePlateBonusDetail dialog = null!;
        var list = ui.Rows<Line>(
            static (line, row) =>
                row.Show(line.Title, line.Words, line.Of == null ? Surfaces.Cell.Selected : Surfaces.Cell.Normal)
                    .Count(line.Count)
                    .OnlyRead(line.Of == null),
            line =>
            {
                if (line.Of is { } held && TitlePlateUtility.IsPossession(held))
                    dialog.Close(static () => SceneRoot.Instance.Open<TitlePlateSetup>());
                else if (line.Of is { } title)
                    dialog.Root.Open<TitlePlateDetail>(detail => detail.Setup(title.title_id));
            },
            height: 150,
            width: BoxDialogs.Inner - 56
        );
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Pls.Bonuses,
            frame =>
                dialog = new TitlePlateBonusDetail(frame)
                {
                    totalValue = total,
                    hint = hint,
                    lines = list,
                    buttons = [close],
                },
            total,
            hint,
            list,
            ui.Row(0, close)
        );
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        totalValue.Content = $"+{Numbers.Grouped(TitlePlateUtility.GetBonusTotalValue())}";
        hint.Content = Words.Of(World, Texts.Pls.WhereBonusesComeFrom);
        lines.Show(
            TitlePlateUtility
                .GetBonusTotalStatus()
                .Select(status => new Line(TitleWords.StatName(World, status.statusId), "", $"+{Numbers.Grouped(status.value)}"))
                .Concat(
                    TitlePlateUtility
                        .GetCatalog()
                        .Where(static title => TitlePlateUtility.TotalOf(title) > 0 && !TitlePlateUtility.IsValid(title))
                        .OrderByDescending(TitlePlateUtility.IsPossession)
                        .Select(title => new Line(
                            TitleWords.NameOf(title.title_id),
                            TitlePlateUtility.IsPossession(title)
                                ? Words.Of(World, Texts.Pls.WearItForThis)
                                : TitleWords.DetailOf(title.title_id),
                            $"+{Numbers.Grouped(TitlePlateUtility.TotalOf(title))}",
                            title
                        ))
                )
        );
    }
}

/// <summary>A new title, next to the previous grade. If that was worn, the new one replaces it.</summary>
public sealed class TitlePlateRewardDialog(BoxFrame frame) : BoxDialog(frame)
{
    private Title? afterItem,
        beforeItem;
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
        var step = ui.Column(12, before, ui.Icon("down", 56, Tint.White, Tint.Gold));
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
        var (gain, total) = (GainOf(title, beforeItem), TitlePlateUtility.GetBonusTotalValue() - later);
        return gain == 0 ? "" : $"{Words.Of(World, Texts.Pls.Bonuses)}  +{Numbers.Grouped(total - gain)} → +{Numbers.Grouped(total)}";
    }

    public static int GainOf(Title after, Title? before) =>
        TitlePlateUtility.IsValid(after) ? TitlePlateUtility.TotalOf(after) - (before == null ? 0 : TitlePlateUtility.TotalOf(before)) : 0;

    /// <param name="before">The best grade that the player had until now; null for a title of a new kind.</param>
    /// <param name="later">What those add that came at the same time and are told after this one.</param>
    public void Setup(Title after, Title? before, int later) => (afterItem, beforeItem, this.later) = (after, before, later);

    protected override IEnumerator Load()
    {
        var worn =
            afterItem == null ? null : DataBaseRoot.Original.item_title_param.GetData(UserDataRoot.Instance.UserData.common.titleItemId);
        if (worn != null && worn.title_group_id == afterItem!.title_group_id && worn.title_status_rank < afterItem.title_status_rank)
            yield return ClientRequest.Instance.UpdateUserTitle(new UpdateUserTitleRequest(0, afterItem.title_id), null, static _ => false);
    }

    protected override void Show()
    {
        if (afterItem == null)
            return;
        gradeUpObject.Active = beforeItem != null;
        beforeTitlePlate.Setup(beforeItem?.title_id ?? 0);
        afterTitlePlate.Setup(afterItem.title_id);
        buffText.Content = TitleWords.BonusOf(World, afterItem);
        equipInfoText.Content = string.Join(
            '\n',
            new[] { TitleWords.TermsOf(World, afterItem), Rise(afterItem) }.Where(static words => words != "")
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.FindService<ISystemSound>()?.Play(SystemSound.sys_result_pve_levelup);
    }
}
