/*
 * Shows what a race pays and how crews are tiered, in two dialogs built the same way: View lays
 * out the parts, Load asks the server, and Show draws from the stored answer. The reward dialog
 * fetches the rewards of a season once, and its tabs then filter and group that list without
 * asking again. It opens on the category kept in CurrentRankingType, so it follows what the player
 * last looked at. The tier dialog joins the server's answer with the tier table and pairs past
 * seasons with the places reached in them.
 */
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Crews;

/// <summary>What a race pays for places, for the places of each category, and for points.</summary>
public sealed class CargoSeasonRewardDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// These values serve twice: as tab indexes in the order of View's labels, and as the
    /// RewardType that LinesOf compares with. Reordering them breaks both.
    /// </summary>
    private enum TabType
    {
        TotalRank,
        CategoryRank,
        PointRank,
    }

    /// <summary>
    /// One row of the list: a range of places or points with the items paid for it. LinesOf takes
    /// Start from the first reward of a group, and End is what the group shares.
    /// </summary>
    private sealed record Line(int Start, int End, bool IsExtra, List<Item> Items);

    /// <summary>
    /// The RewardSubType that marks an extra reward, looked at in the TotalRank tab alone. In the
    /// category tab the same field holds the category number.
    /// </summary>
    private const int Extra = 0;

    private List<GuildSeasonReward> rewards = [];
    /// <summary>
    /// The present season unless Setting names another one.
    /// </summary>
    private int seasonId = CargoFunction.CurrentSeason;

    public required TabButtonGroup tabButton { get; init; }
    public required TabButtonGroup categoryTabButton { get; init; }
    public required ThingList<object> list { get; init; }

    /// <summary>
    /// A negative index, with no tab chosen, counts as the first tab.
    /// </summary>
    private TabType Tab => (TabType)Math.Max(0, tabButton.currentIndex);

    /// <summary>
    /// Must be called before Load, which puts the season into its requests.
    /// </summary>
    public void Setting(int season) => seasonId = season;

    [Screen("CargoSeasonRewardDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The row callbacks below need the dialog before it exists. They capture this variable,
        // which is filled when the frame function runs, so they must not be called earlier.
        CargoSeasonRewardDetailDialog dialog = null!;
        var tabs = ui.TabGroup(BoxDialogs.Inner, 84, Texts.Cargo.All, Texts.Cargo.ByCategory, Texts.Cargo.PointsTitle);
        // Categories 1 to 3 get tabs here and category 0 gets none, so tab index 0 means category
        // 1. Load and Show shift by one for this reason.
        var categories = ui.TabGroup(
            BoxDialogs.Inner,
            76,
            [.. Enumerable.Range(1, 3).Select(category => ui.Of(Kind.CARGO, CargoFunction.FirstCategory + category))]
        );
        var list = ui.Rows<object>(
            (line, row) => dialog.Fill((Line)line, row),
            press: line => PrizeLine.OpenAll(dialog.Root, dialog.TitleOf((Line)line), ((Line)line).Items),
            height: 200,
            width: BoxDialogs.Inner - 20
        );
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Cargo.Rewards,
            frame =>
                dialog = new CargoSeasonRewardDetailDialog(frame)
                {
                    tabButton = tabs,
                    categoryTabButton = categories,
                    list = list,
                    buttons = [close],
                },
            tabs,
            categories,
            list,
            close
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Either group just redraws: the rewards of every tab are already in the list that Load
        // fetched.
        foreach (var tabs in new[] { tabButton, categoryTabButton })
            tabs.SetOnTabChangeEvent(_ =>
            {
                Show();
                Fit();
            });
    }

    protected override IEnumerator Load()
    {
        // Category 0 opens the total places. Category 2, for example, opens the category tab with
        // index 1 chosen below it.
        var category = CurrentRankingType.Now.Category;
        tabButton.Setup((int)(category == 0 ? TabType.TotalRank : TabType.CategoryRank));
        categoryTabButton.Setup(Math.Max(0, category - 1));
        // The request is built anew for each page number, and each answer tells the last page. The
        // gathered list replaces the former rewards as a whole.
        return CargoFunction.AskAll(
            Root,
            page => new GetGuildSeasonRewardListRequest(0, seasonId, page),
            static answer => (answer.LastPage, answer.GuildSeasonRewardList),
            all => rewards = all
        );
    }

    protected override void Show()
    {
        categoryTabButton.Owner.Active = Tab == TabType.CategoryRank;
        // Total places sort by their end, and false sorts before true: with ends 3, 1 extra and 1,
        // the rows come out as 1, 1 extra, 3. The other tabs keep the order in which each end
        // first appears in the answer. Category tab index 0 is passed on as sub type 1.
        var lines = Tab switch
        {
            // The extra rewards of a place stand below the main ones.
            TabType.TotalRank => [.. LinesOf().OrderBy(static line => line.End).ThenBy(static line => line.IsExtra)],
            TabType.CategoryRank => LinesOf(Math.Max(0, categoryTabButton.currentIndex) + 1),
            _ => LinesOf(),
        };
        list.Show(lines, Texts.Cargo.NoPrize);
    }

    /// <summary>Rewards that end at the same place stand in one line.</summary>
    private List<Line> LinesOf(int? subType = null) =>
        [
            .. rewards
                .Where(reward => reward.RewardType == (int)Tab && (subType == null || reward.RewardSubType == subType))
                .GroupBy(reward => (reward.EndRange, IsExtra: Tab == TabType.TotalRank && reward.RewardSubType == Extra))
                .Select(static line => new Line(
                    line.First().StartRange,
                    line.Key.EndRange,
                    line.Key.IsExtra,
                    [.. line.Select(static reward => reward.RewardItem)]
                )),
        ];

    /// <summary>
    /// Equal ends mean different things: for places, 1 to 1 is the single place 1, but for points,
    /// 500 to 500 reads as 500 or more. Unequal ends give a range in both cases. The wording
    /// follows the tab that is open now, not the line itself.
    /// </summary>
    private string TitleOf(Line line)
    {
        var isPoints = Tab == TabType.PointRank;
        var (start, end) = (Numbers.Grouped(line.Start), Numbers.Grouped(line.End));
        return isPoints
            ? line.Start == line.End
                ? Words.Of(World, Texts.Cargo.PointsOrMore, start)
                : Words.Of(World, Texts.Cargo.PointsBetween, start, end)
            : line.Start == line.End
                ? Words.Of(World, Texts.Onl.PlaceN, start)
                : Words.Of(World, Texts.Onl.PlacesBetween, start, end);
    }

    /// <summary>
    /// The tag is set for ordinary lines too, with empty text, so that a row does not depend on
    /// what it showed before.
    /// </summary>
    private void Fill(Line line, RowCell row) =>
        row.Show(TitleOf(line))
            .Tag(line.IsExtra ? Words.Of(World, Texts.Cargo.Extra) : "", isGood: true)
            .Below(PrizeLine.Make)
            .Show(line.Items);
}

/// <summary>The tiers of crews, where the player's own one stands, and its places in past races.</summary>
public sealed class CargoTierDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Null until the server has answered. Show puts a default in place of each missing value.
    /// </summary>
    private GetGuildTierResponse? info;

    public required Text AVERAGE_RANK_TEXT { get; init; }
    public required ThingList<guild_tier.Data> tiers { get; init; }
    public required Text places { get; init; }

    [Screen("CargoTierDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoTierDialog dialog = null!;
        var average = ui.Paragraph("", BoxDialogs.Inner, Style.Cell, Tint.Text, Align.Center);
        var tiers = ui.Rows<guild_tier.Data>((tier, row) => dialog.Fill(tier, row), height: 132, width: BoxDialogs.Inner - 20);
        var places = ui.Paragraph("", BoxDialogs.Inner, Style.Body, Tint.Text, Align.Center);
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Cargo.TierTitle,
            frame =>
                dialog = new CargoTierDialog(frame)
                {
                    AVERAGE_RANK_TEXT = average,
                    tiers = tiers,
                    places = places,
                    buttons = [close],
                },
            average,
            ui.Paragraph(Texts.Cargo.TierWords, BoxDialogs.Inner, Style.Caption, Tint.Soft, Align.Center),
            tiers,
            places,
            close
        );
    }

    protected override IEnumerator Load() => CargoFunction.Ask(Root, new GetGuildTierRequest(0), answer => info = answer);

    protected override void Show()
    {
        // Without an answer, RankOf is given -1 as the rank.
        AVERAGE_RANK_TEXT.Content = CargoFunction.RankOf(World, info?.AverageRank ?? -1);
        // The tiers listed are those of the current season's group. If the season has no row, the
        // group becomes -1 and the filter below looks for that.
        var group = CargoFunction.SeasonData(CargoFunction.Home.response?.CurrentSeasonId ?? 0)?.tier_group_id ?? -1;
        tiers.Show(Master.guild_tier.data.Where(tier => tier.tier_group_id == group).OrderBy(static tier => tier.average_rank));
        // Seasons and places come as two parallel lists, paired by position, and Zip stops at the
        // shorter one. Entries without a season are dropped: seasons 5, 0, 4 with places 12, 0, 30
        // give two lines, for 5 and 4.
        var known = (info?.SeasonIds ?? [])
            .Zip(info?.Rankings ?? [], static (season, place) => (Season: season, Place: place))
            .Where(static race => race.Season > 0)
            .Select(race =>
                Words.Named(
                    World,
                    CargoFunction.SeasonName(World, race.Season),
                    Words.Of(World, Texts.Cargo.PlaceNow, Numbers.Grouped(race.Place))
                )
            )
            .ToArray();
        places.Content = known.Length == 0 ? Words.Of(World, Texts.Cargo.NoPastPlaces) : string.Join('\n', known);
    }

    private void Fill(guild_tier.Data tier, RowCell row)
    {
        // A missing end means the tier is open downwards. So 1 to 1 shows one number, 2 to 10
        // shows a span, and 11 without an end shows "from 11".
        var (start, end) = CargoFunction.RanksOf(tier);
        row.Show(
                CargoFunction.TierOf(World, tier.tier_id),
                start == end ? Numbers.Grouped(start)
                    : end is { } last ? Words.Of(World, Texts.Cargo.TierSpan, Numbers.Grouped(start), Numbers.Grouped(last))
                    : Words.Of(World, Texts.Cargo.TierFrom, Numbers.Grouped(start))
            )
            .Picture(icon => icon.ShowTier(tier));
    }
}
