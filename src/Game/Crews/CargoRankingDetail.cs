using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>All crews by what they have reached: this week, last week, and who stood on the podium before.</summary>
public sealed class CargoRankingDetail(PageFrame frame) : MenuPage(frame)
{
    private enum ViewType
    {
        Top,
        Prev,
        Old,
    }

    /// <param name="Place">Null for the heading of a season, and for the line that shows more.</param>
    private sealed record Line(int Season, GuildRankingRecordInfo? Place, bool IsMore = false);

    private readonly List<Line> lines = [];
    private int nowSeasonId,
        page;
    private bool isNextPage;

    public required TabButtonGroup views { get; init; }
    public required TabButtonGroup categories { get; init; }
    public required TabButtonGroup parts { get; init; }
    public required ThingList<object> list { get; init; }

    private ViewType View_ => (ViewType)Math.Max(0, views.currentIndex);
    private int Category => Math.Max(0, categories.currentIndex);
    private int Season => nowSeasonId - (View_ == ViewType.Prev ? 1 : 0);

    public void Setting(int category) => categories.Setup(category);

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
        var parts = ui.TabGroup(1024, 80, Texts.Cargo.AllCrews, Texts.Cargo.AroundUs);
        var list = ui.Rows<object>((line, row) => page.Fill((Line)line, row), line => page.Open((Line)line), height: 140);
        return ui.Page(
            Texts.Cargo.Ranking,
            frame =>
                page = new CargoRankingDetail(frame)
                {
                    views = views,
                    categories = categories,
                    parts = parts,
                    list = list,
                },
            views,
            categories,
            parts,
            list
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var tabs in new[] { views, categories, parts })
            tabs.SetOnTabChangeEvent(_ => Run(Again()));
    }

    protected override IEnumerator Load()
    {
        nowSeasonId = CargoFunction.Home.response?.CurrentSeasonId ?? CargoFunction.CurrentSeason;
        lines.Clear();
        (page, isNextPage) = (0, false);
        return View_ == ViewType.Old ? LoadOld() : LoadNext();
    }

    private IEnumerator LoadNext() =>
        CargoFunction.Ask(
            Root,
            new GetGuildCategoryRankingRequest(0, Category, Math.Max(0, parts.currentIndex), Season, page + 1),
            answer =>
            {
                (page, isNextPage) = (answer.Page, answer.IsNextPage != 0 && parts.currentIndex <= 0);
                lines.RemoveAll(static line => line.IsMore);
                lines.AddRange(answer.GuildRankingRecordInfoList.Select(place => new Line(Season, place)));
                if (isNextPage)
                    lines.Add(new(Season, null, IsMore: true));
            }
        );

    private IEnumerator LoadOld() =>
        CargoFunction.Ask(
            Root,
            new GetGuildRankingPastTopRequest(0, Category, 1),
            answer =>
            {
                foreach (var season in answer.GuildRankingPastTopInfoList)
                    lines.AddRange([
                        new(season.SeasonId, null),
                        .. season.GuildRankingRecordInfoList.Select(place => new Line(season.SeasonId, place)),
                    ]);
            }
        );

    protected override void Show()
    {
        parts.Owner.Active = View_ != ViewType.Old;
        Arrange();
        Count =
            View_ == ViewType.Old
                ? Words.Of(World, Kind.CARGO, 2207)
                : $"{CargoFunction.SeasonName(World, Season)}, {CargoFunction.SeasonDate(World, Season)}";
        list.Empty.Content =
            parts.currentIndex == 1
                ? Words.Of(World, Kind.CARGO, 7010)
                : Words.Of(World, Kind.CARGO, 2203, CargoFunction.CategoryOf(World, Category));
        list.Update(lines);
    }

    private void Fill(Line line, RowCell row)
    {
        if (line.IsMore)
            row.Show(Words.Of(World, Texts.Cargo.ShowAll));
        else if (line.Place is not { } place)
            row.ShowHeading(CargoFunction.SeasonName(World, line.Season), CargoFunction.SeasonDate(World, line.Season));
        else
            row.Show(
                    place.GuildName.ToString(),
                    CargoFunction.TierOf(World, place.TierId),
                    place.GuildId == CargoFunction.OwnId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
                )
                .Place(place.Ranking)
                .Picture(icon => icon.ShowEmblem(CargoIcon.Info.Of(place.IconCategory, place.IconId, place.TierId)))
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
        Show();
    }

    private IEnumerator Again()
    {
        yield return CargoFunction.CheckSeasonChange(Root);
        yield return Load();
        Show();
    }
}
