/*
 * Shows what a draw can give and how likely it is, with one page per lottery table and two tabs,
 * rates and line-up. Setting has to come first: it collects the tables and picks the one of the
 * current step. Show then reads the items of the table on display, sums their weights and fills
 * the list of the chosen tab; changing the tab or turning the page runs it again. Each rate is a
 * part of that one sum, so rates always refer to the table shown and not to the whole draw. Draws
 * for which IsPlenty holds get other titles, groups and lines.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Vortan.Rules.Draws;

namespace Vortan.Game.Draws;

/// <summary>The line-up and rates of a draw, computed from the weights that the server uses.</summary>
public sealed class GashaCharacterListPopup(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// LineUpTab is the place of the second tab. RibbonRarity picks the rows of shard_master that
    /// Ribbons lists, so the same numbers appear for every draw of this kind.
    /// </summary>
    private const int LineUpTab = 1,
        RibbonRarity = 0;

    /// <summary>One lottery table. Of each step only the first is shown.</summary>
    private sealed record Table(gasha_table.Data Row, int Step);

    /// <summary>A line of the rates.</summary>
    private sealed record Line(string Title, string Detail, string Value, int Fighter = 0)
    {
        /// <summary>
        /// Null for lines that aren't about a rarity. 0 can't stand for that, as it is a rarity of
        /// its own.
        /// </summary>
        public int? Rarity { get; init; }
    }

    private GachaSeries? series;
    /// <summary>
    /// The pages in the order in which they are turned. Empty until Setting has run, or if the draw
    /// has no tables.
    /// </summary>
    private Table[] tables = [];
    private gasha_table_item.Data[] items = [];
    /// <summary>
    /// Sum of the weights of all items in the shown table, by which each rate is divided. It must
    /// be renewed together with the items.
    /// </summary>
    private long all;
    private int shown;

    public required TabButtonGroup tabGroup { get; init; }
    public required SceneObject stepObj { get; init; }
    public required Text stepText { get; init; }
    public required DotPagenation pageElement { get; init; }
    public required ButtonExpansion previousButton { get; init; }
    public required ButtonExpansion nextButton { get; init; }
    public required Text GashaDate { get; init; }
    public required Text attentionText { get; init; }
    /// <summary>
    /// Line is private, so this property has to be private too, and a private property can't be
    /// required. The builder sets it, and null! only satisfies the compiler.
    /// </summary>
    private ThingList<Line> RateWindow { get; init; } = null!;
    public required ThingList<gasha_table_item.Data> ItemWindow { get; init; }

    [Screen("GashaCharacterListPopup")]
    private static SceneObject View(UiKit ui)
    {
        const int Width = 1024;
        // The tab, page and row handlers use this variable later, after the page has been built
        // and the popup assigned.
        GashaCharacterListPopup popup = null!;
        var tabs = ui.TabGroup(Width, 88, Texts.Com.Rates, Texts.Gas.LineUp);
        tabs.SetOnTabChangeEvent(_ => popup.Show());
        var (back, next, step) = (
            ui.IconButton("back", size: 80),
            ui.IconButton("next", size: 80),
            ui.Label("", Style.Cell, Tint.LimeHigh, 800, Align.Center)
        );
        step.Overflow = Overflow.Fit;
        back.onClick += () => popup.Turn(-1);
        next.onClick += () => popup.Turn(1);
        var dots = ui.Dots();
        var pager = ui.Node(
            "tables",
            Width,
            84,
            UiKit.At(back, 0, .5f, 40),
            UiKit.At(step, .5f, .5f, 0, 14),
            UiKit.At(dots, .5f, .5f, 0, -26),
            UiKit.At(next, 1, .5f, -40)
        );
        var (date, attention) = (ui.Label("", Style.Caption, Tint.Mist, Width, Align.Center), ui.Note("", lines: 6));
        date.Overflow = Overflow.Fit;
        var rates = ui.Rows<Line>((line, row) => Fill(line, row), height: 140);
        // These rows need the popup itself, because their rate depends on its current sum. The
        // lines of the rates already hold their finished text, so a static method fills them.
        var lineUp = ui.Rows<gasha_table_item.Data>((item, row) => popup.Fill(item, row), item => popup.OpenItem(item), height: 196);
        return ui.Page(
            PageKind.Over,
            Texts.Gas.Rates,
            frame =>
                popup = new GashaCharacterListPopup(frame)
                {
                    tabGroup = tabs,
                    stepObj = pager,
                    stepText = step,
                    pageElement = dots,
                    previousButton = back,
                    nextButton = next,
                    GashaDate = date,
                    attentionText = attention.Owner.GetInChildren<Text>()!,
                    RateWindow = rates,
                    ItemWindow = lineUp,
                },
            tabs,
            pager,
            date,
            attention,
            rates,
            lineUp
        );
    }

    public void Setting(GachaSeries series)
    {
        this.series = series;
        IEnumerable<Table> TablesOf(gasha_pack.Data pack) =>
            Master.gasha_table.Rows(static row => row.gasha_pack_id, pack.gasha_pack_id).Select(row => new Table(row, pack.step_number));
        // Draws with steps get one page per pack, from its first table.
        if (series.HasSteps)
            tables = [.. DrawTerms.StepsOf(Master, series.Id).SelectMany(pack => TablesOf(pack).Take(1))];
        else
        {
            // Only named tables get a page.
            var every = series
                .Infos.Select(info => Master.gasha_pack.GetData(info.GashaPackId))
                .OfType<gasha_pack.Data>()
                .SelectMany(TablesOf)
                .ToArray();
            // With four tables, two of them named, there are two pages. If none is named, the
            // first table still gets a page, and without any table the list stays empty.
            var named = every.Where(static table => table.Row.gasha_table_name_id > 0).ToArray();
            tables = named.Length > 0 ? named : [.. every.Take(1)];
        }
        // Opens at the player's current step. FindIndex gives -1 if no table has that step, and
        // Math.Max turns it into the first page.
        shown = Math.Max(0, Array.FindIndex(tables, table => table.Step == series.Main.StepNumber));
    }

    protected override void Show()
    {
        // Nothing can be computed without a table, and the index below would fail.
        if (series == null || tables.Length == 0)
            return;
        var (table, isPlenty, isLineUp) = (tables[shown], series.IsPlenty, tabGroup.currentIndex == LineUpTab);
        items = [.. Master.gasha_table_item.Rows(table.Row.gasha_table_id)];
        // Comes before any line is made, since RateOf divides by it.
        all = DrawOdds.Sum(items);
        Count = Words.Of(World, Kind.GASHA_SERIES_NAME, series.Row.gasha_series_name_id);
        stepObj.Active = tables.Length > 1;
        pageElement.Setup(shown, tables.Length);
        var name = table.Row.gasha_table_name_id > 0 ? Words.Of(World, Kind.GASHA_BALLOON, table.Row.gasha_table_name_id) : "";
        // The pages wrap around only if the steps do.
        var isRound = series is { HasSteps: true, Row.return_to_head_flag: not 0 };
        (previousButton.Owner.Active, nextButton.Owner.Active) = (isRound || shown > 0, isRound || shown + 1 < tables.Length);
        // Without steps the table's name is shown. On the last page of steps that don't start
        // over, the text says that the step stays; other pages show the step number.
        stepText.Content =
            !series.HasSteps ? name
            : !isRound && shown + 1 == tables.Length ? Text(Texts.Gas.StepStays)
            : Text(Texts.Gas.Step, table.Step);
        var (begin, end) = DrawTerms.PeriodOf(series.Row);
        GashaDate.Content = GeneralFunction.Period(World, Texts.Gas.FromTo, begin, end);
        // A table's own disclaimer goes first, but not with steps: there, or if the table has
        // none, the one of the series is used.
        attentionText.Content = Words.Of(
            World,
            Kind.GASHA_SERIES_DISCLAIME,
            !series.HasSteps && table.Row.gasha_table_disclame_id > 0
                ? table.Row.gasha_table_disclame_id
                : series.Row.gasha_series_disclame_id
        );
        Title = Text(isPlenty ? Texts.Gas.GoldRates : Texts.Gas.Rates);
        tabGroup.tabButtons[LineUpTab].words.Content = Text(isPlenty ? Texts.Gas.GoldTab : Texts.Gas.LineUp);
        (RateWindow.Owner.Active, ItemWindow.Owner.Active) = (!isLineUp, isLineUp);
        // Follows the switches of the pager and the two lists, so that it works with what is
        // visible now.
        Arrange();
        // Only the visible list is filled. The other gets its rows when its tab is chosen, as that
        // runs this method again.
        if (isLineUp)
            ItemWindow.Show(items);
        else
            RateWindow.Show(isPlenty ? GoldRates() : [.. Rates(), .. Ribbons()]);
    }

    private void Turn(int way)
    {
        if (tables.Length == 0)
            return;
        // Goes round in both directions: from page 0 of 4, a step of -1 gives 3. Where the pages
        // don't wrap, the hidden buttons at the ends keep this from happening.
        shown = (shown + way + tables.Length) % tables.Length;
        Show();
    }

    /// <summary>
    /// A fighter without a master row counts as 0, and values above 2 fall into group 2. So there
    /// are at most three groups.
    /// </summary>
    private static int RarityOf(gasha_table_item.Data item) =>
        Math.Clamp((int)(Master.character_property_master.GetData(item.item_id)?.character_rarity ?? 0), 0, 2);

    /// <summary>
    /// The given items are summed first and divided once. For weights 10 and 20 in a table of 1000,
    /// the rate is that of 30 in 1000.
    /// </summary>
    private string RateOf(IEnumerable<gasha_table_item.Data> some) => DrawOdds.GetRateText(DrawOdds.GetRate(DrawOdds.Sum(some), all));

    /// <summary>The rate of each rarity, split into featured fighters and others.</summary>
    private IEnumerable<Line> Rates()
    {
        // The highest rarity comes first.
        foreach (var group in items.GroupBy(RarityOf).OrderByDescending(static group => group.Key))
        {
            // This split goes by pickup_flag, while the mark in the line-up goes by featured_flag.
            // An item can have one without the other.
            var (featured, others) = (
                group.Where(static item => item.pickup_flag == 1).ToArray(),
                group.Where(static item => item.pickup_flag != 1).ToArray()
            );
            // An empty part gives an empty text, which is filtered out below. So a group of
            // featured fighters alone has no line for others.
            string Part(TextId title, gasha_table_item.Data[] some) =>
                some.Length == 0 ? "" : Words.Listed(World, [$"{Text(title)} {RateOf(some)}", Fighters(some.Length)]);
            var detail =
                featured.Length == 0
                    ? Words.Named(World, Texts.Gas.InAll, Fighters(others.Length))
                    : string.Join(
                        "   ",
                        new[] { Part(Texts.Gas.FeaturedOnes, featured), Part(Texts.Gas.Others, others) }.Where(static part => part != "")
                    );
            // The value on the right is the rate of the whole group, so the two parts in the
            // detail add up to it, apart from rounding.
            yield return new(FighterWords.Rarity(World, group.Key), detail, RateOf(group)) { Rarity = group.Key };
        }
    }

    /// <summary>The ribbons that each rank needs.</summary>
    private IEnumerable<Line> Ribbons()
    {
        yield return new(Text(Texts.Gas.Ribbons), $"{Text(Texts.Gas.RibbonsExplained)}\n{Text(Texts.Gas.RarerNeedFewer)}", "");
        // The first line above explains the ribbons and has no number. Then each rank follows with
        // the count it needs; rank 0 is getting the fighter and has its own words.
        foreach (var rank in Master.shard_master.Rows(static row => (int)row.rarity, RibbonRarity))
            yield return new(
                rank.chara_rank == 0 ? Text(Texts.Gas.NoStars) : Words.Of(World, Kind.GAS, 5077 + rank.chara_rank),
                WordsOf(rank.chara_rank),
                $"{Text(Texts.Gas.Times)}{Numbers.Grouped(rank.shard_num)}"
            );
    }

    /// <summary>What a star brings.</summary>
    private string WordsOf(int rank)
    {
        // Leaves early, as the comparison below needs a rank before this one.
        if (rank == 0)
            return Text(Texts.Gas.Joins);
        // Both checks compare the rank with the one just below it. A rank that brings neither
        // strength nor an ability is described as a step towards the next.
        var isStronger = CharacterParameterGenerator.GetRankRate(rank) > CharacterParameterGenerator.GetRankRate(rank - 1);
        return (isStronger, Growth.SkillWords.IsAbilityRank(rank - 1, rank)) switch
        {
            (true, true) => Text(Texts.Gas.MoreStrengthAndAbility),
            (true, false) => Text(Texts.Gas.MoreStrength),
            (false, true) => Words.Of(World, Texts.Gas.BetterAbility),
            _ => Words.Of(World, Texts.Gas.NearerToNext),
        };
    }

    private IEnumerable<Line> GoldRates()
    {
        yield return new(
            Text(Texts.Gas.GoldRibbons),
            $"{Text(Texts.Gas.GoldRibbonsExplained)}\n{Text(Texts.Gas.OnlyThoseWhoCanAwaken)}",
            ""
        );
        // Groups by how many ribbons an item gives, the largest number first. A fighter who is
        // there twice is counted once, but both weights go into the rate.
        foreach (var group in items.GroupBy(static item => item.item_num).OrderByDescending(static group => group.Key))
            yield return new(
                Text(Texts.Gas.GroupNumber, group.Key),
                Fighters(group.DistinctBy(static item => item.item_id).Count()),
                RateOf(group)
            );
        // Each fighter gets a line with a face, followed by a line for each of their costs. Those
        // have no fighter, which leaves them without a picture.
        foreach (var fighter in items.Select(static item => item.item_id).Distinct())
        {
            yield return new(
                Text(
                    Texts.Gas.GoldFighter,
                    Words.Of(World, Kind.CHARACTER_NAME, fighter),
                    Master.character_property_master.GetData(fighter)?.character_card_number ?? ""
                ),
                "",
                "",
                fighter
            );
            // The index chooses the words, so the costs must come in the order of those texts.
            foreach (var (index, cost) in PlentyFunction.GetPlentyCosts(fighter).Index())
                yield return new(Words.Of(World, Kind.GAS, 5071 + index), "", $"{Text(Texts.Gas.Times)}{Numbers.Grouped(cost)}");
        }
    }

    private string Fighters(int count) => count == 1 ? Words.Of(World, Texts.Gas.OneFighter) : Text(Texts.Gas.FighterCount, count);

    private string Text(TextId text, params object[] values) => Words.Of(World, text, values);

    private void OpenItem(gasha_table_item.Data item)
    {
        // Gold ribbons are shown as an item. Otherwise the fighter opens, made from master data
        // and not from the player's own one.
        if (series is { IsPlenty: true })
            Root.OpenItem(ItemCategory.Type.PLENTY_SHARD, item.item_id);
        else
            Root.Open<Fighters.CharacterDetailPopup>(popup => popup.Setting(new CharacterMasterProxy(item.item_id, 1, 0, 0)));
    }

    private static void Fill(Line line, RowCell row)
    {
        row.Show(line.Title, line.Detail).Count(line.Value);
        if (line.Rarity is { } rarity)
            row.Rarity(rarity);
        // 0 is the default of a line and means that it has no picture.
        if (line.Fighter > 0)
            row.Picture(icon => icon.ShowFace(line.Fighter));
    }

    private void Fill(gasha_table_item.Data item, RowCell row)
    {
        // Gold ribbons are only for fighters that the player has.
        var who = series is { IsPlenty: true } ? null : Master.character_property_master.GetData(item.item_id);
        var type = (ItemCategory.Type)item.item_type;
        var count = Text(Texts.Gas.Number, item.item_num);
        // Style and awakening are left out if there is no fighter row to read, which is so for
        // each gold ribbon. The coloured number needs that row too, and a featured_flag of 2 or 3;
        // a flag of 1 is tagged as featured but keeps the plain colour.
        string[] facts =
        [
            // More ribbons than usual stand out.
            $"{Things.GetItemName(type, item.item_id)} {(who != null && item.featured_flag is 2 or 3 ? Style.Colored(count, Tint.LimeText) : count)}",
            .. who == null ? [] : new[] { CharacterParameterGenerator.GetBattleStyle(who.character_battlestyle) },
            .. who is { awake_available_flag: 1 } ? [Words.Of(World, Texts.Gas.CanAwaken)] : Array.Empty<string>(),
        ];
        // The rate on the right is that of this single item. If a fighter stands in the table with
        // several numbers, each row has its own rate, and their sum is the chance of that fighter.
        row.Show(
                Words.Of(World, Kind.CHARACTER_NAME, item.item_id),
                $"{string.Join(" · ", facts)}\n{Things.GetItemInfo(type, item.item_id)}"
            )
            .Picture(icon =>
            {
                icon.ShowFace(item.item_id);
                if (who is { mythara_limited_flag: 1 })
                    icon.Label(Words.Of(World, Texts.Gas.LimitedFighter), Tint.Coral);
            })
            .Tag(item.featured_flag != 0 ? Words.Of(World, Texts.Com.Featured) : "")
            .Count(RateOf([item]));
    }
}
