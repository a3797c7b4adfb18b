using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>Crews that the player could join, until he has one.</summary>
public sealed class CargoSearch(PageFrame frame) : MenuPage(frame)
{
    private const int MostPages = 5, Any = -1;
    private const byte AnyEntry = 255;

    private readonly List<GuildBasicInfo> crews = [];
    private int policy = Any;
    private long asked;

    public required ThingList<GuildBasicInfo> list { get; init; }
    public required Text policyText { get; init; }

    private static UserData.CargoData.CargoHomeData Home => UserDataRoot.Instance.UserData.Cargo.CargoHome;

    [Screen("CargoSearch")]
    private static SceneObject View(UiKit ui)
    {
        CargoSearch page = null!;
        var filter = ui.Button(ui.Of(Kind.CARGO, 6406), out var words, ButtonLook.Light, 1024, 84, "filter");
        var list = ui.Rows<GuildBasicInfo>((crew, row) => page.Fill(crew, row), crew => page.Root.Open<CargoDetailDialog>(dialog => dialog.Setting(crew)), crew => page.Run(page.Ask(crew)), 190);
        var found = ui.Button(Texts.Cargo.Found, width: 620, height: 112, icon: "guild");
        filter.onClick += () => page.Run(page.Filter());
        found.onClick += () => page.Root.Open<CargoSetting>();
        return ui.Page(ui.Of(Kind.CARGO, 4000), frame => page = new CargoSearch(frame) { list = list, policyText = words }, filter, list, found);
    }

    protected override IEnumerator Load()
    {
        yield return CargoFunction.Refresh(Root);
        if (!Home.isJoined) yield return Search();
    }

    protected override void Show()
    {
        policyText.Content = CargoFunction.PolicyOf(World, policy);
        list.Show(crews, Texts.Cargo.NoCrews);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            if (Home.response is { } home && CargoFunction.NewsOf(home) is { } news) yield return Root.Notice(Words.Of(World, Kind.CARGO, news));
            if (Home.isJoined) Root.Open<CargoTop>();
        }
    }

    private IEnumerator Search()
    {
        crews.Clear();
        for (byte number = 1, last = 1; number <= last && number <= MostPages; number++)
        {
            var next = number;
            yield return CargoFunction.Ask(Root, new SearchGuildRequest(0, policy, AnyEntry, next), answer =>
            {
                crews.AddRange(answer.GuildBasicInfoList);
                last = answer.LastPage;
            });
        }
    }

    private IEnumerator Filter()
    {
        var pick = Root.Choose(Words.Of(World, Kind.CARGO, 4000), [.. Enumerable.Range(Any, CargoFunction.Policies + 1).Select(number => CargoFunction.PolicyOf(World, number))], policy + 1);
        yield return pick;
        if (pick.Index is not { } index) yield break;
        policy = index - 1;
        yield return Search();
        Show();
    }

    private void Fill(GuildBasicInfo crew, RowCell row)
    {
        var isAsked = Home.isEntryWait && asked == crew.GuildId;
        row.Show(crew.GuildName.ToString(), CargoFunction.Describe(World, crew)).Picture(icon => CargoFunction.ShowEmblem(icon, crew.IconId))
            .Action(isAsked ? Words.Of(World, Kind.CARGO, 4009) : Words.Of(World, crew.EntrySetting == 0 ? Texts.Cargo.Join : Texts.Cargo.Ask));
    }

    private IEnumerator Ask(GuildBasicInfo crew)
    {
        if (Home.isEntryWait && asked == crew.GuildId)
        {
            yield return CargoFunction.Ask(Root, new CancelGuildEntryRequest(0, TimeFunction.NowUnixTime));
            asked = 0;
        }
        else
        {
            var question = Root.Confirm(Words.Of(World, Kind.CARGO, crew.EntrySetting == 0 ? 4012 : Home.isEntryWait ? 4015 : 4014), crew.GuildName.ToString());
            yield return question;
            if (!question.IsYes) yield break;
            var isSent = false;
            yield return CargoFunction.Ask(Root, new RequestGuildEntryRequest(0, crew.GuildId, TimeFunction.NowUnixTime), _ => isSent = true);
            if (isSent)
            {
                asked = crew.GuildId;
                yield return Root.Notice(Words.Of(World, Kind.CARGO, crew.EntrySetting == 0 ? 4019 : 4016));
            }
        }
        yield return CargoFunction.Refresh(Root);
        if (Home.isJoined) Root.Open<CargoTop>(); else Show();
    }
}
