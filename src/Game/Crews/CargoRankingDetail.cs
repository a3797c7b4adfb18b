/*
 * Ranks crews by category in three views: the running race, the last one, and the top crews of
 * earlier ones. The view, category and part tabs together pick one list, and LoadShown asks the
 * server when that list is not loaded or no longer fits the player's crew. Lists of the running
 * race belong to the page and are cleared at Load, while those of past races live in Saved and are
 * marked dirty when they change. The running race's full ranking also tells which season came
 * before, and the view tabs depend on it. The base class drives loading and drawing through the
 * overrides here.
 */
using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Game.Stories;
using Vortan.Game.Versus;

namespace Vortan.Game.Crews;

/// <summary>All crews by what they have reached: this week, last week, and who stood on the podium before.</summary>
public sealed class CargoRankingDetail(PageFrame frame) : RankingSceneBase<GuildRankingRecordInfo>(frame)
{
    /// <summary>
    /// Below every valid season. While prevSeasonId holds it, Show hides the view tabs.
    /// </summary>
    private const int NoSeason = -1;

    /// <summary>The race that runs, from its top and around the player's crew.</summary>
    private readonly CargoRankingList<GuildRankingRecordInfo> top = new(),
        topPlayer = new();
    /// <summary>
    /// The present season is 0 until Setting or Load fills it. The previous one is learnt from the
    /// answers to the running race's full ranking.
    /// </summary>
    private int nowSeasonId,
        prevSeasonId = NoSeason;

    public required TabButtonGroup views { get; init; }
    public required TabButtonGroup categories { get; init; }
    public required TabButtonGroup parts { get; init; }
    public required SceneObject partsRow { get; init; }

    /// <summary>
    /// The tab index is the category number itself, and no choice counts as category 0.
    /// </summary>
    private int Category => Math.Max(0, categories.currentIndex);
    protected override bool IsAroundPlayer => parts.currentIndex == 1;
    protected override int SeasonId => viewType == ViewType.Prev ? prevSeasonId : nowSeasonId;
    /// <summary>
    /// The Old view has no list of its own here and would land on those of the last race, so
    /// callers test for Old before they use this.
    /// </summary>
    protected override RankingInfo<GuildRankingRecordInfo> Ranking =>
        (
            (viewType == ViewType.Top, IsAroundPlayer) switch
            {
                (true, false) => top,
                (true, true) => topPlayer,
                (false, false) => Saved.cargoRankingData.prevRankingList,
                _ => Saved.cargoRankingData.prevPlayerRankingList,
            }
        )[Category];
    /// <summary>
    /// One list per category, each entry being a season with its top crews.
    /// </summary>
    private RankingInfo<GuildRankingPastTopInfo> Past => Saved.cargoRankingData.pastRankingList[Category];

    /// <summary>
    /// A season whose AggregateStatus is 0 is still being counted: it is listed without crews and
    /// with words that say so.
    /// </summary>
    protected override IEnumerable<OldSeason> OldSeasons =>
        Past.list.Select(season =>
            season.AggregateStatus == 0
                ? new OldSeason(season.SeasonId, [], Words.Of(World, Texts.Cargo.ResultsBeingCounted))
                : new OldSeason(season.SeasonId, season.GuildRankingRecordInfoList, Nobody)
        );

    /// <summary>
    /// The order matters: counting explains an empty list better than a missing rank does, so it is
    /// tested first. The Old view skips both.
    /// </summary>
    protected override string WhyEmpty =>
        viewType != ViewType.Old && Ranking.isAggregate ? Words.Of(World, Texts.Cargo.ResultsBeingCounted)
        : viewType != ViewType.Old && IsAroundPlayer ? Words.Of(World, Texts.Cargo.NotRankedYet)
        : Nobody;

    private string Nobody => Words.Of(World, Texts.Cargo.NoRankingsYet, CargoFunction.CategoryOf(World, Category));

    /// <summary>
    /// Call it before Load, which sets the category tab from the shared state and keeps a season
    /// above 0.
    /// </summary>
    public void Setting(int category, int season)
    {
        CurrentRankingType.Now.Category = category;
        nowSeasonId = season;
    }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CargoRanking>();

    [Screen("CargoRankingDetail")]
    private static SceneObject View(UiKit ui)
    {
        CargoRankingDetail page = null!;
        var views = ui.TabGroup(1024, 88, Texts.Cargo.TopView, Texts.Cargo.PrevView, Texts.Cargo.OldView);
        // Starts at category 0, unlike the reward dialog's tabs, so index and category are equal
        // here.
        var categories = ui.TabGroup(
            1024,
            80,
            [.. Enumerable.Range(0, CargoFunction.Categories).Select(category => ui.Of(Kind.CARGO, CargoFunction.FirstCategory + category))]
        );
        var parts = ui.TabGroup(928, 80, Texts.Cargo.AllCrews, Texts.Cargo.AroundUs);
        var prizes = ui.IconButton("gift", size: 80);
        // The season is taken at the press, so the last race's view opens the last race's rewards.
        prizes.onClick += () => page.Root.Open<CargoSeasonRewardDetailDialog>(dialog => dialog.Setting(page.SeasonId));
        var partsRow = ui.Row(16, parts, prizes);
        // The rows get a function instead of the page, because the page is created further down.
        var list = Rows(ui, () => page);
        return ui.Page(
            Texts.Cargo.Ranking,
            frame =>
                page = new CargoRankingDetail(frame)
                {
                    views = views,
                    categories = categories,
                    parts = parts,
                    partsRow = partsRow,
                    list = list,
                },
            views,
            categories,
            partsRow,
            list
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // A new view goes through ChangeView, while a category or part within the view goes
        // through Change.
        views.SetOnTabChangeEvent(view => Run(ChangeView((ViewType)view)));
        foreach (var tabs in new[] { categories, parts })
            tabs.SetOnTabChangeEvent(_ => Run(Change()));
    }

    /// <summary>
    /// Clears the shared category, so that rewards opened later from another page start with the
    /// total places.
    /// </summary>
    public override void Dispose()
    {
        CurrentRankingType.Now.Category = 0;
        base.Dispose();
    }

    protected override IEnumerator Load()
    {
        // The page can open without Setting. The season then comes from the home answer, or from
        // CargoFunction if there is none.
        if (nowSeasonId <= 0)
            nowSeasonId = CargoFunction.Home.response?.CurrentSeasonId ?? CargoFunction.CurrentSeason;
        // The tabs are set before the base class loads, because Ranking and the request read the
        // category and part from them.
        categories.Setup(CurrentRankingType.Now.Category);
        parts.Setup(0);
        // The running race changes all the time, so its pages are fetched anew on each load. The
        // saved lists of past races are not cleared here.
        top.Clear();
        topPlayer.Clear();
        Saved.cargoRankingData.SetSeasonId(nowSeasonId);
        yield return base.Load();
        yield return Server.RescanVersion();
    }

    protected override IEnumerator Change()
    {
        // Stored before loading, so that the rewards open with the category now shown.
        CurrentRankingType.Now.Category = Category;
        return base.Change();
    }

    /// <summary>Loaded pages are kept, unless the player has changed crews since.</summary>
    protected override IEnumerator LoadShown()
    {
        yield return CargoFunction.CheckSeasonChange(Root);
        // Other views load when their list was never filled, or when the list around the player
        // has crews but not the player's own, as after a change of crew. An empty list that was
        // loaded is left as it is.
        if (viewType == ViewType.Old)
        {
            if (!Past.isConnect)
                yield return LoadOld();
        }
        else if (
            !Ranking.isConnect
            || IsAroundPlayer && Ranking.list.Count > 0 && !Ranking.list.Exists(static place => place.GuildId == CargoFunction.OwnId)
        )
            yield return LoadNext();
    }

    protected override IEnumerator LoadNext()
    {
        // Held before the first wait. The player may switch tabs meanwhile, and the answer must
        // still go to the list for which loading began.
        var (ranking, isAroundPlayer, isOver) = (Ranking, IsAroundPlayer, viewType == ViewType.Prev);
        // A new crew has no neighbours yet, and those of the former one are no longer the player's.
        if (isAroundPlayer)
            ranking.Clear();
        yield return CargoFunction.CheckSeasonChange(Root);
        // The full ranking asks for the page after the last one held: with 2 pages loaded, page 3.
        // The list around the player is a single page, so it asks for page 1 each time.
        yield return CargoFunction.Ask(
            Root,
            new GetGuildCategoryRankingRequest(0, Category, isAroundPlayer ? 1 : 0, SeasonId, isAroundPlayer ? 1 : ranking.page + 1),
            answer =>
            {
                // The list around the player is given no next page, whatever the answer says.
                ranking.Add(answer.GuildRankingRecordInfoList, isAroundPlayer ? 1 : answer.Page, answer.IsNextPage != 0 && !isAroundPlayer);
                ranking.pageSize = answer.PageSize;
                // The last race's lists are part of the save and must be marked as changed. The
                // running race's are not, but its full ranking names the season before.
                if (isOver)
                    Saved.cargoRankingData.SetDirty();
                else if (!isAroundPlayer)
                    prevSeasonId = answer.PrevSeasonId;
            },
            onMissing: answer =>
            {
                // WhyEmpty reads this flag to say that results are being counted. A refusal names
                // the earlier season too, so the view tabs can appear even when the running race
                // has no list.
                ranking.isAggregate = answer.ResultStatus == CargoFunction.StillCounting;
                if (!isOver && !isAroundPlayer)
                    prevSeasonId = answer.PrevSeasonId;
            }
        );
    }

    private IEnumerator LoadOld()
    {
        // Held for the same reason as in LoadNext: the category may change during the wait.
        var past = Past;
        yield return CargoFunction.Ask(
            Root,
            new GetGuildRankingPastTopRequest(0, Category, 1),
            answer =>
            {
                // All seasons come in one page. The list then counts as loaded just when it holds
                // the previous season and each season is fully counted. Otherwise the next visit
                // asks again.
                past.Add(answer.GuildRankingPastTopInfoList, 1, isNextPage: false);
                // The last race may still be counted.
                past.isConnect =
                    past.list.Exists(season => season.SeasonId == prevSeasonId)
                    && past.list.TrueForAll(static season => season.AggregateStatus != 0);
                Saved.cargoRankingData.SetDirty();
            }
        );
    }

    protected override void Show()
    {
        // Brings the tabs in line with the view that the base class holds.
        views.Setup((int)viewType);
        // The earlier races show top crews alone, so there is nothing to choose between all crews
        // and those around the player.
        partsRow.Active = viewType != ViewType.Old;
        // Without an earlier season there is only this one.
        views.Owner.Active = prevSeasonId >= 0;
        Arrange();
        Title = Words.Of(
            World,
            viewType switch
            {
                ViewType.Top => Texts.Cargo.CrewRace,
                ViewType.Prev => Texts.Cargo.LastRace,
                _ => Texts.Cargo.EarlierRaces,
            }
        );
        // The Old view spans several seasons, so no single name or date fits above it.
        Count =
            viewType == ViewType.Old
                ? ""
                : StoryWords.Line(CargoFunction.SeasonName(World, SeasonId), CargoFunction.SeasonDate(World, SeasonId));
        ShowPlaces();
    }

    protected override bool IsOwn(GuildRankingRecordInfo place) => place.GuildId == CargoFunction.OwnId;

    protected override (string Name, string Dates) NameOf(int season) =>
        (CargoFunction.SeasonName(World, season), CargoFunction.SeasonDate(World, season));

    /// <summary>
    /// The own crew's row gets the selected look. The note under the points depends on the
    /// category, as each one has its own text, counted from FirstPoints.
    /// </summary>
    protected override void Fill(GuildRankingRecordInfo place, RowCell row) =>
        row.Show(
                place.GuildName.ToString(),
                CargoFunction.TierOf(World, place.TierId),
                IsOwn(place) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Place(place.Ranking)
            .Picture(icon => icon.ShowEmblem(CargoIcon.Info.Of(place.IconCategory, place.IconId, place.TierId)))
            .Note(Words.Of(World, Kind.CARGO, CargoFunction.FirstPoints + Category))
            .Count(Numbers.Grouped(place.Point));

    /// <summary>
    /// Takes the season of the pressed row, which in the Old view need not be the page's SeasonId.
    /// </summary>
    protected override void Open(GuildRankingRecordInfo place, int season) =>
        Root.Open<CargoDetailDialog>(dialog => dialog.Setting(place.GuildId, season));
}
