using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Game.Friends;
using Vortan.Game.Party;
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
        AGGREGATE_CODE = 18326,
        FirstTitle = 1044;

    /// <summary>These leave a list empty, and the player reads why.</summary>
    private static readonly short[] emptyCodes = [18308, 18324, 18325, AGGREGATE_CODE, 18335];

    /// <summary>These are told, and the page goes on.</summary>
    private static readonly short[] toldCodes = [18320, 18321, 18330];

    /// <summary>False when the refusal needs no other words.</summary>
    /// <param name="isCountingTold">The page doesn't say itself that places are still counted.</param>
    internal static bool Refused(Response answer, bool isCountingTold = false)
    {
        var isTold = toldCodes.Contains(answer.ResultStatus) || isCountingTold && answer.ResultStatus == AGGREGATE_CODE;
        var root = SceneRoot.Instance;
        if (isTold)
            root.Run(root.Notice(Words.Of(root.World, Kind.ERR, answer.ResultStatus)));
        return !isTold && !emptyCodes.Contains(answer.ResultStatus);
    }

    /// <summary>The season that runs, from its top and around the player.</summary>
    private readonly RankingInfo<UserRankingInfo> top = new(),
        topPlayer = new();

    /// <param name="Place">Without one, the line names its season, says why it is empty, or loads more.</param>
    private sealed record Line(int Season, UserRankingInfo? Place, bool IsMore = false, TextId? WhyEmpty = null);

    /// <summary>The ways to former seasons, on the present one's page.</summary>
    public required SceneObject categoryButtons { get; init; }
    public required Text seasonDateText { get; init; }
    public required TabButtonGroup tabGroup { get; init; }
    public required ThingList<object> list { get; init; }

    private static RatingTopInfoResponse? Info => Player.Rating.RatingInfo;

    private ViewType viewRanking;

    /// <summary>Up to the present one, the latest first.</summary>
    private List<Season> SeasonDataList = [];

    private bool IsAroundPlayer => tabGroup.currentIndex == 1;
    private RankingInfo<UserRankingInfo> Ranking =>
        (viewRanking == ViewType.Top, IsAroundPlayer) switch
        {
            (true, false) => top,
            (true, true) => topPlayer,
            (false, false) => Saved.onlineBattleRanking.prevRankingDataList,
            _ => Saved.onlineBattleRanking.prevPlayerRankingDataList,
        };
    private Season? SeasonShown => SeasonDataList.ElementAtOrDefault(viewRanking == ViewType.Top ? 0 : 1);

    protected override BackSceneInfo Behind => BackSceneInfo.To<OnlineBattleTop>();

    [Screen("OnlineRankingTop", "OnlineRankingSeason")]
    private static SceneObject View(UiKit ui)
    {
        OnlineRankingTop page = null!;
        ButtonExpansion Door(ViewType view)
        {
            var button = ui.Button(ui.Of(Kind.COM, FirstTitle + (int)view), ButtonLook.Light, 500, 96);
            button.onClick += () => page.Run(page.ChangeCategory(view));
            return button;
        }
        var views = ui.Row(24, Door(ViewType.Prev), Door(ViewType.Old));
        var dates = ui.Label("", Style.Caption, Tint.White, 1024);
        dates.Overflow = Overflow.Fit;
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
                    seasonDateText = dates,
                    tabGroup = tabs,
                    list = list,
                },
            dates,
            views,
            tabs,
            list,
            rewards
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabGroup.SetOnTabChangeEvent(_ => Run(Change()));
    }

    protected override IEnumerator Load()
    {
        top.Clear();
        topPlayer.Clear();
        var now = Info?.SeasonId ?? 0;
        Saved.onlineBattleRanking.UpdateSeasonSave(now);
        SeasonDataList =
        [
            .. Master
                .rating_battle_season.data.Where(season => season.season_id <= now)
                .OrderByDescending(static season => season.season_id),
        ];
        viewRanking = ViewType.Top;
        tabGroup.Setup(0);
        return LoadShown();
    }

    /// <summary>From former seasons the way back leads to the present one.</summary>
    protected override Action? ViewBefore => viewRanking == ViewType.Top ? null : () => Run(ChangeCategory(ViewType.Top));

    private IEnumerator ChangeCategory(ViewType view)
    {
        viewRanking = view;
        tabGroup.Setup(0);
        return Change();
    }

    /// <summary>What has come before is not asked for again.</summary>
    private IEnumerator LoadShown()
    {
        if (viewRanking == ViewType.Old)
        {
            if (
                Saved.onlineBattleRanking.oldRankingDataList.Count == 0
                || Saved.onlineBattleRanking.oldRankingDataList.Any(static season => season.ResultStatus != 0)
            )
                yield return LoadOld();
        }
        else if (!Ranking.isConnect)
            yield return LoadNext();
    }

    protected override void Show()
    {
        categoryButtons.Active = viewRanking == ViewType.Top && SeasonDataList.Count > 1;
        tabGroup.Owner.Active = viewRanking != ViewType.Old;
        Title = Words.Of(World, Kind.COM, FirstTitle + (int)viewRanking);
        var season = viewRanking == ViewType.Old ? null : SeasonShown;
        seasonDateText.Owner.Active = season != null;
        (Count, seasonDateText.Content) = season == null ? ("", "") : (SeasonNews.NameOf(World, season), SeasonNews.DatesOf(World, season));
        Arrange();
        var lines = Lines();
        list.Show(
            lines,
            Words.Of(
                World,
                viewRanking == ViewType.Old ? Texts.Onl.NobodyInRanking
                    : Ranking.isAggregate ? Texts.Onl.StillCounting
                    : IsAroundPlayer ? Texts.Onl.NotInRanking
                    : Texts.Onl.NobodyInRanking
            )
        );
        // The player stands in the middle of what is seen.
        var own = lines.FindIndex(static line => line.Place?.UserInfo.UserId == Server.userId);
        if (IsAroundPlayer && own > MAX_PLAYERRANKING_OFFSET)
            list.ScrollTo(lines[own - MAX_PLAYERRANKING_OFFSET]);
    }

    private List<Line> Lines()
    {
        if (viewRanking != ViewType.Old)
        {
            var shown = SeasonShown?.season_id ?? 0;
            return
            [
                .. Ranking.list.Select(place => new Line(shown, place)),
                .. Ranking.isNextPage ? new Line[] { new(shown, null, IsMore: true) } : [],
            ];
        }
        return
        [
            .. SeasonDataList
                .Skip(1)
                .Zip(Saved.onlineBattleRanking.oldRankingDataList)
                .SelectMany(static old =>
                    // What is still counted may change.
                    (old.Second.ResultStatus == AGGREGATE_CODE ? [] : old.Second.RankingUserList)
                        .Select(place => new Line(old.First.season_id, place))
                        .DefaultIfEmpty(new Line(old.First.season_id, null, WhyEmpty: WhyEmpty(old.Second)))
                        .Prepend(new Line(old.First.season_id, null))
                ),
        ];

        static TextId WhyEmpty(Response season) => season.ResultStatus == AGGREGATE_CODE ? Texts.Onl.StillCounting : Texts.Onl.NobodyPlaced;
    }

    private IEnumerator Change()
    {
        yield return LoadShown();
        Show();
    }

    private IEnumerator LoadNext()
    {
        var (ranking, isTop, next) = (Ranking, viewRanking == ViewType.Top, Ranking.page + 1);
        if (IsAroundPlayer)
            yield return isTop
                ? Server.GetPlayerRanking(answer => Add(answer.RankingUserList), Refused)
                : Server.GetPrevPlayerRanking(answer => Add(answer.RankingUserList), Refused);
        else
            yield return isTop
                ? Server.GetTopRanking(
                    new(0, next),
                    answer => Add(answer.RankingUserList, answer.Page, answer.IsNextPage, answer.PageSize),
                    Refused
                )
                : Server.GetPrevTopRanking(
                    new(0, next),
                    answer => Add(answer.RankingUserList, answer.Page, answer.IsNextPage, answer.PageSize),
                    Refused
                );

        void Add(List<UserRankingInfo> places, int page = 1, byte hasNext = 0, int pageSize = 0)
        {
            ranking.pageSize = pageSize;
            ranking.Add(places, page, hasNext == 1);
            if (!isTop)
                Saved.onlineBattleRanking.SetDirty();
        }

        bool Refused(Response answer)
        {
            ranking.isAggregate = answer.ResultStatus == AGGREGATE_CODE;
            return OnlineRankingTop.Refused(answer);
        }
    }

    /// <summary>The best of each season, the latest first. One that does not come leaves its place empty.</summary>
    private IEnumerator LoadOld()
    {
        var seasons = new List<GetOldRankingResponse>();
        foreach (var season in SeasonDataList.Take(MAX_OLDRANKING_LOADING_LIMIT).Skip(1))
            yield return Server.GetOldRanking(
                new GetOldRankingRequest(0, season.season_id),
                seasons.Add,
                answer =>
                {
                    seasons.Add(answer);
                    return !toldCodes.Contains(answer.ResultStatus) && !emptyCodes.Contains(answer.ResultStatus);
                }
            );
        Saved.onlineBattleRanking.UpdateOldRankingSave(seasons);
    }

    private IEnumerator More()
    {
        yield return LoadNext();
        list.Update(Lines());
    }

    private void Fill(Line line, RowCell row)
    {
        if (line.IsMore)
            row.Show(Words.Of(World, Kind.COM, 5028, Ranking.pageSize));
        else if (line.WhyEmpty is { } reason)
            row.Show(Words.Of(World, reason));
        else if (line.Place is not { } place)
        {
            if (SeasonDataList.Find(season => season.season_id == line.Season) is { } season)
                row.ShowHeading(SeasonNews.NameOf(World, season), SeasonNews.DatesOf(World, season));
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
                        .Awakened(place.UserInfo.CharaAwakenRank)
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
        if (viewRanking == ViewType.Top)
        {
            Root.Open<OnlineBattleSeasonInfo>(static info => info.Setting(OnlineBattleSeasonInfo.Type.RankingReward));
            yield break;
        }
        // What is over does not change any more.
        var isTold = Saved.onlineBattleRanking.prevSeasonRewards.Count + Saved.onlineBattleRanking.prevRankingRewards.Count > 0;
        if (!isTold)
            yield return Server.GetPrevSeasonReward(answer =>
            {
                Saved.onlineBattleRanking.UpdatePrevRankingRewards(answer.PrevSeasonReward, answer.PrevSeasonRankingReward);
                isTold = true;
            });
        if (isTold)
            Root.Open<OnlineBattleSeasonInfo>(info =>
                info.Setting(Saved.onlineBattleRanking.prevSeasonRewards, Saved.onlineBattleRanking.prevRankingRewards)
            );
    }
}

/// <summary>Another player's rank, points and team.</summary>
public sealed class OnlinePlayerBattleStatus(BoxFrame frame) : BoxDialog(frame)
{
    private UserInfo? player;
    private GetPlayerBattleStatusResponse? status;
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

    public void Setting(UserInfo player, int season) => (this.player, this.season, status) = (player, season, null);

    protected override IEnumerator Load()
    {
        if (player == null)
            yield break;
        yield return Server.GetPlayerBattleStatus(
            new GetPlayerBattleStatusRequest(0, player.UserId, season, (short)Data.Save.OnlineBattleType.Rating),
            answer =>
            {
                status = answer;
                team.Show(members = answer.BattleCharacterList);
            },
            static answer => OnlineRankingTop.Refused(answer, isCountingTold: true)
        );
    }

    protected override void Show()
    {
        if (player == null)
            return;
        Title = $"{status?.PlayerName ?? player.PlayerName}";
        rankText.Content = Words.Of(World, Texts.Onl.RankN, status?.PlayerRank ?? player.PlayerRank);
        pointText.Content = Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(status?.RatingPoint ?? player.RatingPoint));
        lastLoginTime.Content = GeneralFunction.LastLoginStr(
            World,
            TimeFunction.NowDateTime - TimeFunction.FromUnixTime(status?.LastAccess ?? player.LastAccess)
        );
        var isStranger = player.UserId != Server.userId && !Player.friend.IsFrined(player.UserId);
        requestButton.Owner.Active = isStranger;
    }

    private IEnumerator Befriend() =>
        Root.AskToBeFriends(
            player!.UserId,
            status =>
            {
                if (status == 0)
                    requestButton.Disable(isForce: true);
            }
        );
}
