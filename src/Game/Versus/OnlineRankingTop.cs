using Vortan.Api;
using Vortan.Game.Party;
using Vortan.Net;

namespace Vortan.Game.Versus;

/// <summary>Who stands where: the best, those around the player, and the season before.</summary>
public sealed class OnlineRankingTop(PageFrame frame) : MenuPage(frame)
{
    private const int Crowned = 3;

    public required TabButtonGroup tabs { get; init; }
    public required ThingList<UserRankingInfo> list { get; init; }

    private static ClientRequest Server => ClientRequest.Instance;

    [Screen("OnlineRankingTop")]
    private static SceneObject View(UiKit ui)
    {
        OnlineRankingTop page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Onl.Best, Texts.Onl.AroundYou, Texts.Onl.LastSeason);
        var list = ui.Rows<UserRankingInfo>(
            (line, row) => page.Fill(line, row),
            line => page.Root.Open<OnlinePlayerBattleStatus>(player => player.Setting(line.UserInfo)),
            height: 140
        );
        tabs.SetOnTabChangeEvent(_ => page.Run(page.Change()));
        return ui.Page(Texts.Onl.Ranking, frame => page = new OnlineRankingTop(frame) { tabs = tabs, list = list }, tabs, list);
    }

    protected override IEnumerator Load() => Change();

    private IEnumerator Change()
    {
        List<UserRankingInfo> lines = [];
        yield return tabs.currentIndex switch
        {
            1 => Server.GetPlayerRanking(answer => lines = answer.RankingUserList),
            2 => Server.GetPrevTopRanking(new GetPrevTopRankingRequest(0, 1), answer => lines = answer.RankingUserList),
            _ => Server.GetTopRanking(new GetTopRankingRequest(0, 1), answer => lines = answer.RankingUserList),
        };
        list.Show(lines, Texts.Onl.NobodyInRanking);
        var me = lines.Find(static line => line.UserInfo.UserId == Server.userId);
        Count = me == null ? "" : Words.Of(World, Texts.Onl.PlaceN, me.Ranking);
        if (me != null && tabs.currentIndex == 1)
            list.ScrollTo(me);
    }

    private void Fill(UserRankingInfo line, RowCell row)
    {
        var user = line.UserInfo;
        row.Show(
                $"{line.Ranking}   {user.PlayerName}",
                Words.Of(World, Texts.Onl.RankN, user.PlayerRank),
                user.UserId == Server.userId ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Picture(icon => icon.ShowFighter(user.CharacterId, user.CharaLevel, user.CharaRank).Awakened(line.Ranking <= Crowned))
            .Count(Numbers.Grouped(user.RatingPoint));
    }
}

/// <summary>Another player: his rank, his points and his team.</summary>
public sealed class OnlinePlayerBattleStatus(BoxFrame frame) : BoxDialog(frame)
{
    private UserInfo? player;
    private IReadOnlyList<BattleCharacterInfo> members = [];

    public required Text rankText { get; init; }
    public required Text pointText { get; init; }
    public required PartyBase team { get; init; }

    [Screen("OnlinePlayerBattleStatus")]
    private static SceneObject View(UiKit ui)
    {
        var (rank, points) = (
            ui.Label("", Style.Number, Tint.Text, 800, Align.Center),
            ui.Label("", Style.Cell, Tint.Soft, 800, Align.Center)
        );
        OnlinePlayerBattleStatus dialog = null!;
        var team = ui.TeamRow(
            place => dialog.Root.Open<PartyEquipDetailDialog>(summary => summary.SetParty(dialog.members, place)),
            BoxDialogs.Inner
        );
        var close = ui.CloseButton();
        return ui.Box(
            "",
            frame =>
                dialog = new OnlinePlayerBattleStatus(frame)
                {
                    rankText = rank,
                    pointText = points,
                    team = team,
                    buttons = [close],
                },
            rank,
            points,
            team,
            close
        );
    }

    public void Setting(UserInfo player) => this.player = player;

    protected override IEnumerator Load()
    {
        if (player == null)
            yield break;
        Title = $"{player.PlayerName}";
        rankText.Content = Words.Of(World, Texts.Onl.RankN, player.PlayerRank);
        pointText.Content = Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(player.RatingPoint));
        yield return ClientRequest.Instance.GetPlayerBattleStatus(
            new GetPlayerBattleStatusRequest(
                0,
                player.UserId,
                UserDataRoot.Instance.UserData.Rating.RatingInfo?.SeasonId ?? 0,
                (short)Data.Save.OnlineBattleType.Rating
            ),
            answer => team.Show(members = answer.BattleCharacterList),
            static _ => false
        );
    }
}
