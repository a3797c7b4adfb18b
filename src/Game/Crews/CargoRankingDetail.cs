using Vortan.Api;
using Vortan.Data.Save;

namespace Vortan.Game.Crews;

/// <summary>All crews by what they have reached: this week, last week, and who stood on the podium before.</summary>
public sealed class CargoRankingDetail(PageFrame frame) : CrewPage(frame)
{
    private enum ViewType
    {
        Top,
        Prev,
        Old,
    }

    private const int AboveOwn = 2,
        NoSeason = -1;

    /// <param name="Place">Null for the heading of a season, and for the lines that show more or that nobody was ranked.</param>
    private sealed record Line(int Season, GuildRankingRecordInfo? Place = null, bool IsMore = false, bool IsNobody = false);

    /// <summary>The race that runs, from its top and around the player's crew.</summary>
    private readonly CargoRankingList<GuildRankingRecordInfo> top = new(),
        topPlayer = new();
    private int nowSeasonId,
        prevSeasonId = NoSeason;

    public required TabButtonGroup views { get; init; }
    public required TabButtonGroup categories { get; init; }
    public required TabButtonGroup parts { get; init; }
    public required SceneObject partsRow { get; init; }
    public required ThingList<object> list { get; init; }

    private ViewType View_ => (ViewType)Math.Max(0, views.currentIndex);
    private int Category => Math.Max(0, categories.currentIndex);
    private bool IsAroundPlayer => parts.currentIndex == 1;
    private int Season => View_ == ViewType.Prev ? prevSeasonId : nowSeasonId;
    private RankingInfo<GuildRankingRecordInfo> Ranking =>
        (
            (View_ == ViewType.Top, IsAroundPlayer) switch
            {
                (true, false) => top,
                (true, true) => topPlayer,
                (false, false) => Saved.cargoRankingData.prevRankingList,
                _ => Saved.cargoRankingData.prevPlayerRankingList,
            }
        )[Category];
    private RankingInfo<GuildRankingPastTopInfo> Past => Saved.cargoRankingData.pastRankingList[Category];

    public void Setting(int category, int season)
    {
        CurrentRankingType.Now.Category = category;
        nowSeasonId = season;
    }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CargoRanking>();

    /// <summary>From former races the way back leads to the present one.</summary>
    protected override Action? ViewBefore => View_ == ViewType.Top ? null : () => views.Choose((int)ViewType.Top);

    [Screen("CargoRankingDetail")]
    private static SceneObject View(UiKit ui)
    {
        CargoRankingDetail page = null!;
        var views = ui.TabGroup(1024, 88, Texts.Cargo.TopView, Texts.Cargo.PrevView, Texts.Cargo.OldView);
        var categories = ui.TabGroup(
            1024,
            80,
            [.. Enumerable.Range(0, CargoFunction.Categories).Select(category => ui.Of(Kind.CARGO, 6200 + category))]
        );
        var parts = ui.TabGroup(928, 80, Texts.Cargo.AllCrews, Texts.Cargo.AroundUs);
        var prizes = ui.IconButton("gift", size: 80);
        prizes.onClick += () => page.Root.Open<CargoSeasonRewardDetailDialog>(dialog => dialog.Setting(page.Season));
        var partsRow = ui.Row(16, parts, prizes);
        var list = ui.Rows<object>((line, row) => page.Fill((Line)line, row), line => page.Open((Line)line), height: 140);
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
        foreach (var tabs in new[] { views, categories, parts })
            tabs.SetOnTabChangeEvent(_ =>
            {
                CurrentRankingType.Now.Category = Category;
                Run(Again());
            });
    }

    public override void Dispose()
    {
        CurrentRankingType.Now.Category = 0;
        base.Dispose();
    }

    protected override IEnumerator Load()
    {
        if (nowSeasonId <= 0)
            nowSeasonId = CargoFunction.Home.response?.CurrentSeasonId ?? CargoFunction.CurrentSeason;
        views.Setup((int)ViewType.Top);
        categories.Setup(CurrentRankingType.Now.Category);
        parts.Setup(0);
        top.Clear();
        topPlayer.Clear();
        Saved.cargoRankingData.SetSeasonId(nowSeasonId);
        return LoadShown();
    }

    /// <summary>Loaded pages are kept, unless the player has changed crews since.</summary>
    private IEnumerator LoadShown()
    {
        if (View_ == ViewType.Old)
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

    private IEnumerator LoadNext()
    {
        var (ranking, isAroundPlayer, isOver) = (Ranking, IsAroundPlayer, View_ == ViewType.Prev);
        // A new crew has no neighbours yet, and those of the former one are no longer the player's.
        if (isAroundPlayer)
            ranking.Clear();
        return CargoFunction.Ask(
            Root,
            new GetGuildCategoryRankingRequest(0, Category, isAroundPlayer ? 1 : 0, Season, isAroundPlayer ? 1 : ranking.page + 1),
            answer =>
            {
                ranking.Add(answer.GuildRankingRecordInfoList, isAroundPlayer ? 1 : answer.Page, answer.IsNextPage != 0 && !isAroundPlayer);
                ranking.pageSize = answer.PageSize;
                if (isOver)
                    Saved.cargoRankingData.SetDirty();
                else if (!isAroundPlayer)
                    prevSeasonId = answer.PrevSeasonId;
            },
            onMissing: refusal =>
                (ranking.isConnect, ranking.isAggregate) = (
                    isAroundPlayer && refusal == CargoFunction.NotRanked,
                    refusal == CargoFunction.StillCounting
                )
        );
    }

    private IEnumerator LoadOld()
    {
        var past = Past;
        return CargoFunction.Ask(
            Root,
            new GetGuildRankingPastTopRequest(0, Category, 1),
            answer =>
            {
                past.Add(answer.GuildRankingPastTopInfoList, 1, isNextPage: false);
                // The last race may still be counted.
                past.isConnect =
                    past.list.Exists(season => season.SeasonId == prevSeasonId)
                    && past.list.TrueForAll(static season => season.AggregateStatus != 0);
                Saved.cargoRankingData.SetDirty();
            }
        );
    }

    private static bool IsCounting(GuildRankingPastTopInfo season) => season.AggregateStatus == 0;

    private List<Line> Lines() =>
        View_ == ViewType.Old
            ?
            [
                .. Past.list.SelectMany(static season =>
                    (Line[])
                        [
                            new(season.SeasonId),
                            // What is still counted may change.
                            .. IsCounting(season)
                                ? []
                                : season.GuildRankingRecordInfoList.Select(place => new Line(season.SeasonId, place)),
                            .. season.GuildRankingRecordInfoList.Count == 0 && !IsCounting(season)
                                ? new Line[] { new(season.SeasonId, IsNobody: true) }
                                : [],
                        ]
                ),
            ]
            :
            [
                .. Ranking.list.Select(place => new Line(Season, place)),
                .. Ranking.isNextPage ? new Line[] { new(Season, IsMore: true) } : [],
            ];

    protected override void Show()
    {
        partsRow.Active = View_ != ViewType.Old;
        // Without an earlier season there is only this one.
        views.Owner.Active = prevSeasonId >= 0;
        Arrange();
        Title = Words.Of(
            World,
            Kind.CARGO,
            View_ switch
            {
                ViewType.Top => 7000,
                ViewType.Prev => 2206,
                _ => 2207,
            }
        );
        Count = View_ == ViewType.Old ? "" : $"{CargoFunction.SeasonName(World, Season)}, {CargoFunction.SeasonDate(World, Season)}";
        var lines = Lines();
        list.Show(
            lines,
            View_ != ViewType.Old && Ranking.isAggregate ? Words.Of(World, Kind.CARGO, 2202)
                : View_ != ViewType.Old && IsAroundPlayer ? Words.Of(World, Kind.CARGO, 7010)
                : Nobody
        );
        // The player's crew stands in the middle of what is seen.
        var own = lines.FindIndex(static line => line.Place?.GuildId == CargoFunction.OwnId);
        if (View_ != ViewType.Old && IsAroundPlayer && own > AboveOwn)
            list.ScrollTo(lines[own - AboveOwn]);
    }

    private string Nobody => Words.Of(World, Kind.CARGO, 2203, CargoFunction.CategoryOf(World, Category));

    private void Fill(Line line, RowCell row)
    {
        if (line.IsMore)
            row.Show(Words.Of(World, Kind.COM, 5028, Ranking.pageSize));
        else if (line.IsNobody)
            row.ShowHeading(Nobody);
        else if (line.Place is not { } place)
            row.ShowHeading(
                CargoFunction.SeasonName(World, line.Season),
                Past.list.Exists(season => season.SeasonId == line.Season && IsCounting(season))
                    ? Words.Of(World, Texts.Onl.StillCounting)
                    : CargoFunction.SeasonDate(World, line.Season)
            );
        else
            row.Show(
                    place.GuildName.ToString(),
                    CargoFunction.TierOf(World, place.TierId),
                    place.GuildId == CargoFunction.OwnId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
                )
                .Place(place.Ranking)
                .Picture(icon => icon.ShowEmblem(CargoIcon.Info.Of(place.IconCategory, place.IconId, place.TierId)))
                .Note(Words.Of(World, Kind.CARGO, 6100 + Category))
                .Count(Numbers.Grouped(place.Point));
    }

    private void Open(Line line)
    {
        if (line.IsMore)
            Run(More());
        else if (line.Place is { } place)
            Root.Open<CargoDetailDialog>(dialog => dialog.Setting(place.GuildId, line.Season));
    }

    private IEnumerator More()
    {
        yield return LoadNext();
        list.Update(Lines());
    }

    private IEnumerator Again()
    {
        yield return CargoFunction.CheckSeasonChange(Root);
        yield return LoadShown();
        Show();
    }
}
