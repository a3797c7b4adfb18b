/*
 * Lists players by their points for the running season, the one before it, and the best of older
 * ones, and opens a box about a single player. Load sorts the seasons and clears the running
 * season's lists, and LoadShown then asks only for what the present view still lacks. Lists of
 * former seasons are kept in Saved.onlineBattleRanking and survive the page. Pressing a place
 * hands its user and season to OnlinePlayerBattleStatus, which asks for that player's details.
 * Both classes treat refusals through the static Refused.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Game.Friends;
using Vortan.Game.Party;
using Season = Vortan.Rules.Master.rating_battle_season.Data;

namespace Vortan.Game.Versus;

/// <summary>All players by their points.</summary>
public sealed class OnlineRankingTop(PageFrame frame) : RankingSceneBase<UserRankingInfo>(frame)
{
    /// <summary>
    /// LoadOld takes 12 seasons and skips the present one, so it asks for 11 at most.
    /// AGGREGATE_CODE is the status treated as places still being counted. FirstTitle plus the
    /// number of a view gives the id of its title, so the order of ViewType matters.
    /// </summary>
    private const int MAX_OLDRANKING_LOADING_LIMIT = 12,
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
        // The counting status is in emptyCodes too, so it normally returns false with no notice,
        // because the empty list gives the reason. With isCountingTold it gets a notice and still
        // returns false. A status in neither list returns true.
        var isTold = toldCodes.Contains(answer.ResultStatus) || isCountingTold && answer.ResultStatus == AGGREGATE_CODE;
        // The method is static and has no page, so the notice runs on the scene root.
        var root = SceneRoot.Instance;
        if (isTold)
            root.Run(root.Notice(Words.Of(root.World, Kind.ERR, answer.ResultStatus)));
        return !isTold && !emptyCodes.Contains(answer.ResultStatus);
    }

    /// <summary>The season that runs, from its top and around the player.</summary>
    private readonly RankingInfo<UserRankingInfo> top = new(),
        topPlayer = new();

    /// <summary>The ways to former seasons, on the present one's page.</summary>
    public required SceneObject categoryButtons { get; init; }
    public required Text seasonDateText { get; init; }
    public required TabButtonGroup tabGroup { get; init; }

    private static RatingTopInfoResponse? Info => Player.Rating.RatingInfo;

    /// <summary>Up to the present one, the latest first.</summary>
    private List<Season> SeasonDataList = [];

    /// <summary>
    /// Relies on the latest season being first: index 0 is the running one and 1 the one before.
    /// Null when the list is too short.
    /// </summary>
    private Season? SeasonShown => SeasonDataList.ElementAtOrDefault(viewType == ViewType.Top ? 0 : 1);

    /// <summary>
    /// Zero when there is no season to show.
    /// </summary>
    protected override int SeasonId => SeasonShown?.season_id ?? 0;
    protected override bool IsAroundPlayer => tabGroup.currentIndex == 1;
    /// <summary>
    /// The running season's lists belong to this page, while those of the season before are the
    /// saved ones and outlive it.
    /// </summary>
    protected override RankingInfo<UserRankingInfo> Ranking =>
        (viewType == ViewType.Top, IsAroundPlayer) switch
        {
            (true, false) => top,
            (true, true) => topPlayer,
            (false, false) => Saved.onlineBattleRanking.prevRankingDataList,
            _ => Saved.onlineBattleRanking.prevPlayerRankingDataList,
        };

    /// <summary>
    /// Seasons and answers are paired by position, so LoadOld has to keep one answer for each
    /// season in the same order, refused ones included. Zip ends with the shorter list, which
    /// leaves out seasons beyond the loading limit.
    /// </summary>
    protected override IEnumerable<OldSeason> OldSeasons =>
        SeasonDataList
            .Skip(1)
            .Zip(
                Saved.onlineBattleRanking.oldRankingDataList,
                (season, answer) =>
                    answer.ResultStatus == AGGREGATE_CODE || IsCounting(season)
                        ? new OldSeason(season.season_id, [], Words.Of(World, Texts.Onl.StillCounting))
                        : new OldSeason(season.season_id, answer.RankingUserList, Words.Of(World, Texts.Onl.NobodyPlaced))
            );

    /// <summary>The places of the season that ended last may still change.</summary>
    private bool IsCounting(Season season) =>
        season == SeasonDataList.ElementAtOrDefault(1) && Player.Rating.RatingInfo is { PrevAggregateStatus: < 1 };

    /// <summary>
    /// The order of the tests matters: the old view has no single ranking, so it is settled first,
    /// and counting explains an empty list better than not being placed.
    /// </summary>
    protected override string WhyEmpty =>
        Words.Of(
            World,
            viewType == ViewType.Old ? Texts.Onl.NobodyInRanking
                : Ranking.isAggregate ? Texts.Onl.StillCounting
                : IsAroundPlayer ? Texts.Onl.NotInRanking
                : Texts.Onl.NobodyInRanking
        );

    protected override BackSceneInfo Behind => BackSceneInfo.To<OnlineBattleTop>();

    [Screen("OnlineRankingTop", "OnlineRankingSeason")]
    private static SceneObject View(UiKit ui)
    {
        OnlineRankingTop page = null!;
        ButtonExpansion Door(ViewType view)
        {
            // The button carries the same text that Show later uses as the title of the view it
            // opens.
            var button = ui.Button(ui.Of(Kind.COM, FirstTitle + (int)view), ButtonLook.Light, 500, 96);
            button.onClick += () => page.Run(page.ChangeView(view));
            return button;
        }
        var views = ui.Row(24, Door(ViewType.Prev), Door(ViewType.Old));
        var dates = ui.Label("", Style.Caption, Tint.White, 1024);
        dates.Overflow = Overflow.Fit;
        var tabs = ui.TabGroup(1024, 80, Texts.Onl.Best, Texts.Onl.AroundYou);
        tabs.Owner.Add(new FirstFocus());
        // The page doesn't exist yet at this point, so the list gets a function that finds it
        // later.
        var list = Rows(ui, () => page);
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
        // Places of the running season change, so each load asks for them again. The saved lists
        // aren't cleared here.
        top.Clear();
        topPlayer.Clear();
        // Without rating info this is 0, and seasons with a positive id are all filtered out
        // below.
        var now = Info?.SeasonId ?? 0;
        // The saved rankings learn the present season before anything on the page reads them.
        Saved.onlineBattleRanking.UpdateSeasonSave(now);
        // Leaves out seasons to come and puts the latest first: with 12 running, the list begins
        // 12, 11, 10. SeasonShown, OldSeasons, IsCounting and LoadOld all count on this order.
        SeasonDataList =
        [
            .. Master
                .rating_battle_season.data.Where(season => season.season_id <= now)
                .OrderByDescending(static season => season.season_id),
        ];
        // Set before the base loads, because the tab decides which ranking is asked for.
        tabGroup.Setup(0);
        return base.Load();
    }

    protected override IEnumerator ChangeView(ViewType next)
    {
        // Every view starts at its best places. The tab goes back first, so that the base already
        // finds the right ranking.
        tabGroup.Setup(0);
        return base.ChangeView(next);
    }

    /// <summary>What has come before is not asked for again.</summary>
    protected override IEnumerator LoadShown()
    {
        if (viewType == ViewType.Old)
        {
            // One refused season is enough to ask for all of them again, as the answers are saved
            // as a whole. The other views load only while their ranking has no connection noted.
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
        // Former seasons are offered from the running one's view, and only if there is at least
        // one.
        categoryButtons.Active = viewType == ViewType.Top && SeasonDataList.Count > 1;
        // The old view shows the best of several seasons, so it has no tab for the places around
        // the player.
        tabGroup.Owner.Active = viewType != ViewType.Old;
        Title = Words.Of(World, Kind.COM, FirstTitle + (int)viewType);
        // The old view covers several seasons, so no single name or date stands above it.
        var season = viewType == ViewType.Old ? null : SeasonShown;
        seasonDateText.Owner.Active = season != null;
        (Count, seasonDateText.Content) = season == null ? ("", "") : (SeasonNews.NameOf(World, season), SeasonNews.DatesOf(World, season));
        Arrange();
        ShowPlaces();
    }

    protected override IEnumerator LoadNext()
    {
        // Taken before the request, since the player may change the view or the tab while it runs.
        // The answer then still goes into the ranking that asked for it.
        var (ranking, isTop, next) = (Ranking, viewType == ViewType.Top, Ranking.page + 1);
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

        // The defaults serve the places around the player, which come in one answer: page 1 with
        // no next page. The lists from the top pass on the page data of the answer.
        void Add(List<UserRankingInfo> places, int page = 1, byte hasNext = 0, int pageSize = 0)
        {
            ranking.pageSize = pageSize;
            ranking.Add(places, page, hasNext == 1);
            // The former season's lists are part of the save and must be marked as changed. The
            // running season's are not saved.
            if (!isTop)
                Saved.onlineBattleRanking.SetDirty();
        }

        bool Refused(Response answer)
        {
            // WhyEmpty reads this to explain an empty list. Any other refusal sets it back to
            // false.
            ranking.isAggregate = answer.ResultStatus == AGGREGATE_CODE;
            return OnlineRankingTop.Refused(answer);
        }
    }

    /// <summary>The best of each season, the latest first. One that does not come leaves its place empty.</summary>
    private IEnumerator LoadOld()
    {
        var seasons = new List<GetOldRankingResponse>();
        // The requests go one after another, so the answers arrive in the order of the seasons,
        // which OldSeasons needs.
        foreach (var season in SeasonDataList.Take(MAX_OLDRANKING_LOADING_LIMIT).Skip(1))
            yield return Server.GetOldRanking(
                new GetOldRankingRequest(0, season.season_id),
                seasons.Add,
                answer =>
                {
                    // A refused answer is added as well, since a gap would shift every later
                    // season by one. Its codes are tested here without Refused, which could bring
                    // up a notice for each season.
                    seasons.Add(answer);
                    return !toldCodes.Contains(answer.ResultStatus) && !emptyCodes.Contains(answer.ResultStatus);
                }
            );
        // Only the last answer can bring up a notice, so the player reads one at most.
        if (seasons is [.., { ResultStatus: not 0 } last])
            Refused(last);
        // Refused answers are saved with the others. LoadShown finds their status and asks again
        // when the old view is loaded the next time.
        Saved.onlineBattleRanking.UpdateOldRankingSave(seasons);
    }

    protected override bool IsOwn(UserRankingInfo place) => place.UserInfo.UserId == Server.userId;

    /// <summary>
    /// An unknown season gives two empty texts instead of failing.
    /// </summary>
    protected override (string Name, string Dates) NameOf(int season) =>
        SeasonDataList.Find(row => row.season_id == season) is { } row
            ? (SeasonNews.NameOf(World, row), SeasonNews.DatesOf(World, row))
            : ("", "");

    protected override void Fill(UserRankingInfo place, RowCell row) =>
        row.Show(
                place.UserInfo.PlayerName.ToString(),
                Words.Of(World, Texts.Onl.RankN, place.UserInfo.PlayerRank),
                IsOwn(place) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Place(place.Ranking)
            .Picture(icon =>
                icon.ShowFighter(place.UserInfo.CharacterId, place.UserInfo.CharaLevel, place.UserInfo.CharaRank)
                    .Awakened(place.UserInfo.CharaAwakenRank)
            )
            .Count(Numbers.Grouped(place.UserInfo.RatingPoint));

    protected override void Open(UserRankingInfo place, int season) =>
        Root.Open<OnlinePlayerBattleStatus>(player => player.Setting(place.UserInfo, season));

    /// <summary>What the places of the season that is shown bring, or have brought.</summary>
    private IEnumerator ShowRewards()
    {
        // The reward page finds the running season's rewards by itself, so nothing has to be asked
        // for.
        if (viewType == ViewType.Top)
        {
            Root.Open<OnlineBattleSeasonInfo>(static info => info.Setting(OnlineBattleSeasonInfo.Type.RankingReward));
            yield break;
        }
        // What is over does not change any more.
        var isTold = Saved.onlineBattleRanking.prevSeasonRewards.Count + Saved.onlineBattleRanking.prevRankingRewards.Count > 0;
        // Asked for only while both saved lists are empty. Any answer sets isTold, even one with
        // empty lists, and after a refusal it stays false and no page opens.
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
    /// <summary>
    /// Comes from the row in the ranking and is shown as long as there is no fuller answer in
    /// status.
    /// </summary>
    private UserInfo? player;
    private GetPlayerBattleStatusResponse? status;
    private int season;
    /// <summary>
    /// The team as it was last shown, which the detail dialog opens at the pressed place.
    /// </summary>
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

    /// <summary>
    /// Setting status to null keeps the answer about one player from being shown for the next.
    /// </summary>
    public void Setting(UserInfo player, int season) => (this.player, this.season, status) = (player, season, null);

    protected override IEnumerator Load()
    {
        if (player == null)
            yield break;
        // Show asks whether the player is a friend already, so the list of friends has to be there
        // first.
        yield return Root.GetFrindList();
        // The box has no text of its own for places that are still counted, so here that refusal
        // is told by a notice.
        yield return Server.GetPlayerBattleStatus(
            new GetPlayerBattleStatusRequest(0, player.UserId, season, (short)Data.Save.OnlineBattleType.Rating),
            answer =>
            {
                status = answer;
                // Entries with a negative character id are left out. The same filtered list goes
                // to the team row and to members, so a pressed place points at the same fighter in
                // both.
                team.Show(members = [.. answer.BattleCharacterList.Where(static member => member.CharacterId >= 0)]);
            },
            static answer => OnlineRankingTop.Refused(answer, isCountingTold: true)
        );
    }

    protected override void Show()
    {
        if (player == null)
            return;
        // Name, rank, points and last login each take the answer if there is one, and otherwise
        // the value from the ranking row. The box is therefore filled even after a refusal.
        Title = $"{status?.PlayerName ?? player.PlayerName}";
        rankText.Content = Words.Of(World, Texts.Onl.RankN, status?.PlayerRank ?? player.PlayerRank);
        pointText.Content = Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(status?.RatingPoint ?? player.RatingPoint));
        lastLoginTime.Content = GeneralFunction.LastLoginStr(
            World,
            TimeFunction.NowDateTime - TimeFunction.FromUnixTime(status?.LastAccess ?? player.LastAccess)
        );
        // The button is hidden for the player's own entry and for friends.
        var isStranger = player.UserId != Server.userId && !Player.friend.IsFrined(player.UserId);
        requestButton.Owner.Active = isStranger;
    }

    private IEnumerator Befriend() =>
        Root.AskToBeFriends(
            player!.UserId,
            status =>
            {
                // A request that went through and an existing friendship both leave nothing more
                // to ask. After any other status the button isn't turned off here, so the player
                // can try again.
                if (status is 0 or FriendExtensions.FriendsAlready)
                    requestButton.Disable(isForce: true);
            }
        );
}
