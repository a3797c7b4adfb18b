using Vortan.Api;
using Vortan.Game.Party;
using Vortan.Net;
using Season = Vortan.Data.Master.rating_battle_season.Data;

namespace Vortan.Game.Versus;

/// <summary>Who stands where: this season and the last one, from the top or around the player, and who won those before.</summary>
public sealed class OnlineRankingTop(PageFrame frame) : MenuPage(frame)
{
    private enum ViewType
    {
        Top,
        Prev,
        Old,
    }

    private const int MAX_OLDRANKING_LOADING_LIMIT = 12,
        MAX_PLAYERRANKING_OFFSET = 2,
        Crowned = 3;

    private readonly List<Line> lines = [];
    private int page;

    /// <param name="Place">Without one the line names its season, or leads to more.</param>
    private sealed record Line(int Season, UserRankingInfo? Place, bool IsMore = false);

    public required TabButtonGroup categoryButtons { get; init; }
    public required TabButtonGroup tabGroup { get; init; }
    public required ThingList<object> list { get; init; }

    private static ClientRequest Server => ClientRequest.Instance;
    private static RatingTopInfoResponse? Info => UserDataRoot.Instance.UserData.Rating.RatingInfo;

    private ViewType View_ => (ViewType)Math.Max(0, categoryButtons.currentIndex);
    private bool IsAroundPlayer => tabGroup.currentIndex == 1;
    private int SeasonShown => (Info?.SeasonId ?? 0) - (View_ == ViewType.Top ? 0 : 1);

    [Screen("OnlineRankingTop", "OnlineRankingSeason")]
    private static SceneObject View(UiKit ui)
    {
        OnlineRankingTop page = null!;
        var views = ui.TabGroup(1024, 88, Texts.Onl.ThisSeason, Texts.Onl.LastSeason, Texts.Onl.EarlierSeasons);
        var tabs = ui.TabGroup(1024, 80, Texts.Onl.Best, Texts.Onl.AroundYou);
        var list = ui.Rows<object>((line, row) => page.Fill((Line)line, row), line => page.Press((Line)line), height: 140);
        var rewards = ui.Button(Texts.Onl.Rewards, ButtonLook.Night, 640, 100, "gift");
        rewards.onClick += () => page.Run(page.ShowRewards());
        return ui.Page(
            Texts.Onl.Ranking,
            frame =>
                page = new OnlineRankingTop(frame)
                {
                    categoryButtons = views,
                    tabGroup = tabs,
                    list = list,
                },
            views,
            tabs,
            list,
            rewards
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var tabs in new[] { categoryButtons, tabGroup })
            tabs.SetOnTabChangeEvent(_ => Run(Change()));
    }

    protected override IEnumerator Load()
    {
        lines.Clear();
        page = 0;
        return View_ == ViewType.Old ? LoadOld() : LoadNext();
    }

    protected override void Show()
    {
        tabGroup.Owner.Active = View_ != ViewType.Old;
        Arrange();
        Count = View_ == ViewType.Old || SeasonOf(SeasonShown) is not { } season ? "" : $"{NameOf(season)}, {DatesOf(season)}";
        list.Show(
            lines,
            Words.Of(
                World,
                View_ == ViewType.Top
                    ? IsAroundPlayer
                        ? Texts.Onl.NoPlaceYet
                        : Texts.Onl.NobodyInRanking
                    : IsAroundPlayer
                        ? Texts.Onl.NotTakenPart
                        : Texts.Onl.NoSeasonBefore
            )
        );
        // The player stands in the middle of what is seen.
        var own = lines.FindIndex(static line => line.Place?.UserInfo.UserId == Server.userId);
        if (IsAroundPlayer && own > MAX_PLAYERRANKING_OFFSET)
            list.ScrollTo(lines[own - MAX_PLAYERRANKING_OFFSET]);
    }

    private IEnumerator Change()
    {
        yield return Load();
        Show();
    }

    private IEnumerator LoadNext()
    {
        var isTop = View_ == ViewType.Top;
        if (IsAroundPlayer)
            return isTop
                ? Wait(Server.GetPlayerRanking(answer => Add(answer.RankingUserList)))
                : Wait(Server.GetPrevPlayerRanking(answer => Add(answer.RankingUserList)));
        return isTop
            ? Wait(
                Server.GetTopRanking(
                    new GetTopRankingRequest(0, page + 1),
                    answer => Add(answer.RankingUserList, answer.Page, answer.IsNextPage)
                )
            )
            : Wait(
                Server.GetPrevTopRanking(
                    new GetPrevTopRankingRequest(0, page + 1),
                    answer => Add(answer.RankingUserList, answer.Page, answer.IsNextPage)
                )
            );

        static IEnumerator Wait(ICommand request)
        {
            yield return request;
        }
    }

    private void Add(List<UserRankingInfo> places, int received = 1, byte hasNext = 0)
    {
        page = received;
        lines.RemoveAll(static line => line.IsMore);
        lines.AddRange(places.Select(place => new Line(SeasonShown, place)));
        if (hasNext == 1)
            lines.Add(new Line(SeasonShown, null, IsMore: true));
    }

    /// <summary>The best of each season, the latest first.</summary>
    private IEnumerator LoadOld()
    {
        var now = Info?.SeasonId ?? 0;
        for (var season = now - 1; season > Math.Max(0, now - MAX_OLDRANKING_LOADING_LIMIT); season--)
        {
            lines.Add(new Line(season, null));
            yield return Server.GetOldRanking(
                new GetOldRankingRequest(0, season),
                answer => lines.AddRange(answer.RankingUserList.Select(place => new Line(season, place))),
                static _ => false
            );
        }
    }

    private IEnumerator More()
    {
        yield return LoadNext();
        list.Update(lines);
    }

    private void Fill(Line line, RowCell row)
    {
        if (line.IsMore)
            row.Show(Words.Of(World, Texts.Onl.ShowMore));
        else if (line.Place is not { } place)
        {
            if (SeasonOf(line.Season) is { } season)
                row.ShowHeading(NameOf(season), DatesOf(season));
        }
        else
            row.Show(
                    place.UserInfo.PlayerName.ToString(),
                    Words.Of(World, Texts.Onl.RankN, place.UserInfo.PlayerRank),
                    place.UserInfo.UserId == Server.userId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
                )
                .Place(place.Ranking)
                .Picture(icon =>
                    icon.ShowFighter(place.UserInfo.CharacterId, place.UserInfo.CharaLevel, place.UserInfo.CharaRank)
                        .Awakened(place.Ranking <= Crowned)
                )
                .Count(Numbers.Grouped(place.UserInfo.RatingPoint));
    }

    private void Press(Line line)
    {
        if (line.IsMore)
            Run(More());
        else if (line.Place is { } place)
            Root.Open<OnlinePlayerBattleStatus>(player => player.Setting(place.UserInfo, line.Season));
    }

    /// <summary>What the places of the season that is shown bring, or have brought.</summary>
    private IEnumerator ShowRewards()
    {
        if (View_ == ViewType.Top)
        {
            Root.Open<OnlineBattleSeasonInfo>(static info => info.Setting(OnlineBattleSeasonInfo.Type.RankingReward));
            yield break;
        }
        GetPrevSeasonRewardResponse? last = null;
        yield return Server.GetPrevSeasonReward(answer => last = answer);
        if (last != null)
            Root.Open<OnlineBattleSeasonInfo>(info => info.Setting(last));
    }

    private static Season? SeasonOf(int id) => DataBaseRoot.Original.rating_battle_season.GetData(id);

    private string NameOf(Season season) => Words.Of(World, Kind.SEASON_NAME, season.season_name_id);

    private string DatesOf(Season season) =>
        Words.Of(
            World,
            Texts.Onl.SeasonDates,
            TimeFunction.GetDateString(season.begin_date, true),
            TimeFunction.GetDateString(season.end_date, true)
        );
}

/// <summary>Another player: his rank, his points and his team.</summary>
public sealed class OnlinePlayerBattleStatus(BoxFrame frame) : BoxDialog(frame)
{
    private UserInfo? player;
    private int season;
    private IReadOnlyList<BattleCharacterInfo> members = [];

    public required Text rankText { get; init; }
    public required Text pointText { get; init; }
    public required Text lastLoginTime { get; init; }
    public required PartyBase team { get; init; }
    public required ButtonExpansion requestButton { get; init; }

    [Screen("OnlinePlayerBattleStatus")]
    private static SceneObject View(UiKit ui)
    {
        var (rank, points, login) = (
            ui.Label("", Style.Number, Tint.Text, 800, Align.Center),
            ui.Label("", Style.Cell, Tint.Soft, 800, Align.Center),
            ui.Label("", Style.Caption, Tint.Soft, 800, Align.Center)
        );
        OnlinePlayerBattleStatus dialog = null!;
        var team = ui.TeamRow(
            place => dialog.Root.Open<PartyEquipDetailDialog>(summary => summary.SetParty(dialog.members, place)),
            BoxDialogs.Inner
        );
        var (close, befriend) = (
            ui.CancelButton(Texts.Com.Close),
            ui.Button(Texts.Onl.BeFriends, width: 400, height: 112, icon: "friends")
        );
        befriend.onClick += () => dialog.Run(dialog.Befriend());
        return ui.Box(
            "",
            frame =>
                dialog = new OnlinePlayerBattleStatus(frame)
                {
                    rankText = rank,
                    pointText = points,
                    lastLoginTime = login,
                    team = team,
                    requestButton = befriend,
                    buttons = [close],
                },
            rank,
            points,
            login,
            team,
            ui.Answers(close, befriend)
        );
    }

    public void Setting(UserInfo player, int season) => (this.player, this.season) = (player, season);

    protected override IEnumerator Load()
    {
        if (player == null)
            yield break;
        yield return ClientRequest.Instance.GetPlayerBattleStatus(
            new GetPlayerBattleStatusRequest(0, player.UserId, season, (short)Data.Save.OnlineBattleType.Rating),
            answer => team.Show(members = answer.BattleCharacterList),
            static _ => false
        );
    }

    protected override void Show()
    {
        if (player == null)
            return;
        Title = $"{player.PlayerName}";
        rankText.Content = Words.Of(World, Texts.Onl.RankN, player.PlayerRank);
        pointText.Content = Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(player.RatingPoint));
        lastLoginTime.Content = GeneralFunction.LastLoginStr(
            World,
            TimeFunction.NowDateTime - TimeFunction.FromUnixTime(player.LastAccess)
        );
        var isStranger = player.UserId != ClientRequest.Instance.userId && !UserDataRoot.Instance.UserData.friend.IsFrined(player.UserId);
        requestButton.Owner.Active = isStranger;
    }

    private IEnumerator Befriend() => Root.AskToBeFriends(player!, () => requestButton.Disable(isForce: true));
}
