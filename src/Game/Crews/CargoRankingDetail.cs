using Vortan.Api;
using Vortan.Data.Rules;

namespace Vortan.Game.Crews;

/// <summary>All crews by what they have reached, in four ways, this week and the last.</summary>
public sealed class CargoRankingDetail(PageFrame frame) : MenuPage(frame)
{
    private const int Own = 0, MostPages = 5;

    private readonly List<GuildRankingRecordInfo> places = [];
    private bool isLastSeason;

    public required TabButtonGroup tabs { get; init; }
    public required ThingList<GuildRankingRecordInfo> list { get; init; }

    [Screen("CargoRankingDetail")]
    private static SceneObject View(UiKit ui)
    {
        CargoRankingDetail page = null!;
        var tabs = ui.TabGroup(1024, 88, [.. Enumerable.Range(0, 4).Select(category => ui.Of(Kind.CARGO, 6200 + category))]);
        var list = ui.Rows<GuildRankingRecordInfo>((place, row) => page.Fill(place, row), place => page.Run(page.Open(place)));
        var season = ui.Button(ui.Of(Kind.CARGO, 2206), ButtonLook.Light, 620, 100, "calendar");
        season.onClick += () => page.Run(page.ChangeSeason());
        return ui.Page(Texts.Cargo.Ranking, frame => page = new CargoRankingDetail(frame) { tabs = tabs, list = list }, tabs, list, season);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(_ => Run(Again()));
    }

    protected override IEnumerator Load()
    {
        var season = CrewWeek.Of(TimeFunction.NowUnixTime) - (isLastSeason ? 1 : 0);
        places.Clear();
        for (int number = 1, last = 1; number <= last && number <= MostPages; number++)
            yield return CargoFunction.Ask(Root, new GetGuildCategoryRankingRequest(0, Math.Max(0, tabs.currentIndex), Own, season, number), answer =>
            {
                places.AddRange(answer.GuildRankingRecordInfoList);
                if (answer.IsNextPage != 0) last++;
            });
    }

    protected override void Show()
    {
        Count = isLastSeason ? Words.Of(World, Kind.CARGO, 2206) : "";
        list.Show(places, Root.Ui.Of(Kind.CARGO, 2202));
    }

    private void Fill(GuildRankingRecordInfo place, RowCell row)
    {
        var isOwn = place.GuildId == UserDataRoot.Instance.UserData.Cargo.CargoHome.response?.GuildId;
        row.Show($"{place.Ranking}  {place.GuildName}", CargoFunction.TierOf(World, place.TierId), isOwn ? Surfaces.Cell.Selected : Surfaces.Cell.Normal)
            .Picture(icon => CargoFunction.ShowEmblem(icon, place.IconId)).Count(Numbers.Grouped(place.Point));
    }

    private IEnumerator Open(GuildRankingRecordInfo place)
    {
        GuildBasicInfo? crew = null;
        yield return CargoFunction.Ask(Root, new GetGuildInfoRequest(0, place.GuildId, "", -1), answer => crew = answer.GuildBasicInfo);
        if (crew != null) Root.Open<CargoDetailDialog>(dialog => dialog.Setting(crew));
    }

    private IEnumerator ChangeSeason()
    {
        isLastSeason = !isLastSeason;
        return Again();
    }

    private IEnumerator Again()
    {
        yield return Load();
        Show();
    }
}
