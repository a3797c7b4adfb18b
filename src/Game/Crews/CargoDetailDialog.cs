/*
 * Shows one crew in a dialog: its head, its own text, and a list that two tabs switch between
 * season results and members. The opener calls Setting first, since Load needs the crew and season
 * to fetch info and members. Show then fills everything from these fields, and runs again on each
 * change of tab without asking the server. The list holds objects of several types, which Fill
 * tells apart.
 */
using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>Any crew: its own words, what it has reached in a season, and who is aboard.</summary>
public sealed class CargoDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Follows the order of the words given to TabGroup: the race is 0, the members are 1.
    /// </summary>
    private const int MemberTab = 1;

    /// <summary>
    /// Gives the season's id a type of its own, so that Fill can recognise the heading row among
    /// the results.
    /// </summary>
    private sealed record Season(int Id);

    private long cargoId;
    /// <summary>
    /// Negative means the running season; Show works out its real id.
    /// </summary>
    private int seasonId = CargoFunction.CurrentSeason;
    /// <summary>
    /// Stays null until an answer arrives, and Show then treats the crew as one that no longer
    /// exists.
    /// </summary>
    private GetGuildInfoResponse? info;
    private List<GuildMember> members = [];

    public required RowCell groupItem { get; init; }
    public required Text detail { get; init; }
    public required TabButtonGroup tabs { get; init; }
    public required ThingList<object> list { get; init; }

    public void Setting(long crew, int season) => (cargoId, seasonId) = (crew, season);

    [Screen("CargoDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoDetailDialog dialog = null!;
        var (head, detail) = (ui.RowCell(BoxDialogs.Inner, 190), ui.Paragraph("", BoxDialogs.Inner, Style.Body, Tint.Text, Align.Center));
        var tabs = ui.TabGroup(BoxDialogs.Inner, 84, Texts.Cargo.Race2, Texts.Cargo.Members);
        // The cast needs a Season, and Fill gives an action only to rows of that type.
        var list = ui.Rows<object>(
            (thing, row) => dialog.Fill(thing, row),
            action: thing => dialog.Root.Open<CargoSeasonRewardDetailDialog>(prizes => prizes.Setting(((Season)thing).Id)),
            height: 190,
            width: BoxDialogs.Inner - 20
        );
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Cargo.CardTitle,
            frame =>
                dialog = new CargoDetailDialog(frame)
                {
                    groupItem = head,
                    detail = detail,
                    tabs = tabs,
                    list = list,
                    buttons = [close],
                },
            head,
            detail,
            tabs,
            list,
            close
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The tabs show different rows, so the box is fitted again after the list is filled.
        tabs.SetOnTabChangeEvent(_ =>
        {
            Show();
            Fit();
        });
    }

    protected override IEnumerator Load()
    {
        // Without a crew there is nothing to ask.
        if (cargoId is 0 or CargoFunction.OwnCrew)
            yield break;
        // The player's crew and its rival are known from their own page.
        var crews = Player.Cargo;
        // Picks the store of earlier answers: one for the own crew, one for the present rival. Any
        // other crew, or a player without a crew, gives null and is asked for directly. Without a
        // home response the rival's id is null and matches nothing.
        var kept =
            !CargoFunction.Home.isJoined ? null
            : cargoId == CargoFunction.OwnId ? crews.CargoInfoList
            : cargoId == CargoFunction.Home.response?.RivalGuildId ? crews.RivalInfoList
            : null;
        yield return kept != null
            ? CargoFunction.AskInfo(Root, kept, (seasonId, cargoId), answer => info = answer)
            : CargoFunction.Ask(Root, new GetGuildInfoRequest(0, cargoId, "", seasonId), answer => info = answer);
        // Comes page by page; if a page is refused, members holds only those from the pages before
        // it.
        yield return CargoFunction.AskMembers(Root, cargoId, all => members = all);
    }

    protected override void Show()
    {
        // Also false when info is null, which is why info! below can't fail.
        var isActive = info is { GuildBasicInfo.GuildStatus: 1 };
        tabs.Owner.Active = list.Owner.Active = isActive;
        groupItem.Owner.Active = info != null;
        // What players write has no tags.
        detail.IsRich = false;
        detail.Content = isActive ? info!.GuildBasicInfo.DetailText.ToString() : Words.Of(World, Texts.Cargo.NoLongerExists);
        detail.Owner.Active = detail.Content != "";
        if (info == null)
            return;
        var crew = info.GuildBasicInfo;
        Title = Words.Of(World, Texts.Cargo.CodeOf, crew.GuildCode);
        groupItem
            .Show(crew.GuildName.ToString(), CargoFunction.Describe(World, crew))
            .Note(isActive ? CargoFunction.RankOf(World, crew.AverageRank) : "")
            .Tag(CargoFunction.IsAsked(crew) ? Words.Of(World, Texts.Cargo.Requested) : "")
            .Picture(icon => icon.ShowEmblem(CargoIcon.Info.Of(crew)));
        groupItem.UpdateItem(0);
        // Most points first, equal points by lower id: 500 (id 9), 800 (id 2), 500 (id 4) are
        // listed as 2, 4, 9.
        if (tabs.currentIndex == MemberTab)
            list.Show(members.OrderByDescending(static member => member.PointOverall).ThenBy(static member => member.UserId));
        else
        {
            // The current season is passed as -1, which no table row should be looked up by, so
            // the week of the present time replaces it.
            var season = seasonId < 0 ? CrewWeek.Of(TimeFunction.NowUnixTime) : seasonId;
            var isKnown = CargoFunction.SeasonData(season) != null;
            // A season missing from the tables leaves the list empty, and the message appears.
            // While places are being counted only the season row is shown; afterwards the four
            // categories follow it, five rows in all.
            list.Show(
                [
                    .. isKnown ? new object[] { new Season(season) } : [],
                    .. isKnown && !CargoFunction.IsCounting(info) ? CargoFunction.ResultsOf(info) : [],
                ],
                Words.Of(World, Texts.Cargo.NoRaceNow)
            );
        }
    }

    private void Fill(object thing, RowCell row)
    {
        if (thing is Season season)
            row.Show(
                    CargoFunction.SeasonName(World, season.Id),
                    CargoFunction.SeasonDate(World, season.Id)
                        + (info != null && CargoFunction.IsCounting(info) ? $"\n{Words.Of(World, Texts.Cargo.ResultsBeingCounted)}" : "")
                )
                .Action(Words.Of(World, Texts.Cargo.Prizes));
        else if (thing is CrewResult result)
            row.Show(World, result);
        else if (thing is GuildMember member)
            CargoMemberList.Show(row, member, category: 0);
    }
}
