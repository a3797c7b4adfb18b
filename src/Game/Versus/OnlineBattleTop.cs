using Vortan.Api;
using Vortan.Battle;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Party;
using Vortan.Game.Tutorial;
using Vortan.Net;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Versus;

/// <summary>Everything about fights against other players: rank, season, and the three ways to fight.</summary>
public sealed class OnlineBattleTop(PageFrame frame) : MenuPage(frame)
{
    private const int PlacesOfTrend = 5,
        Whole = 10_000,
        FirstWords = 6000;

    public required Text rankText { get; init; }
    public required TextCountUp ratingPoint { get; init; }
    public required Text rankingText { get; init; }
    public required Text seasonTitleText { get; init; }
    public required Text seasonDateText { get; init; }
    public required FrameIcon[] trendIcons { get; init; }
    public required Text trendText { get; init; }
    public required PartyBase party { get; init; }
    public required ButtonExpansion ratingBattleButton { get; init; }
    public required ButtonExpansion cupButton { get; init; }

    private RatingTopInfoResponse? info;

    private static UserData Player => UserDataRoot.Instance.UserData;
    private static ClientRequest Server => ClientRequest.Instance;

    [Screen("OnlineBattleTop", CharacterList = true)]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleTop top = null!;
        var rank = ui.Label("", new TextStyle(96, 900) { Lean = .2f }, Tint.Lime, 220, Align.Center);
        var points = ui.CountUp(0, Style.Number, Tint.White, 380);
        var place = ui.Label("", Style.Caption, Tint.Mist, 380);
        var season = ui.Label("", Style.Cell, Tint.White, 380, Align.Right);
        var dates = ui.Label("", new TextStyle(25, 700), Tint.Mist, 400, Align.Right);
        season.Overflow = Overflow.Fit;
        dates.Overflow = Overflow.Fit;
        var status = ui.Surface(
            Surfaces.Glass(),
            1024,
            196,
            UiKit.TopLeft(ui.Label(Texts.Com.Rank, Style.Kicker, Tint.Mist, 220, Align.Center), 20, 18),
            UiKit.TopLeft(rank, 20, 50),
            UiKit.TopLeft(points, 262, 34),
            UiKit.TopLeft(place, 262, 116),
            UiKit.TopLeft(season, 612, 38),
            UiKit.TopLeft(dates, 592, 112)
        );

        var ranked = ui.Button(Texts.Onl.RankedBattle, ButtonLook.Primary, 1024, 132, "crown");
        var free = ui.Button(Texts.Onl.OpenRing, ButtonLook.Light, 500, 112, "duel");
        var cup = ui.Button(Texts.Onl.Cup, ButtonLook.Gold, 500, 112, "trophy");
        ranked.onClick += () => top.Begin(OnlineBattleType.Rating);
        free.onClick += () => top.Begin(OnlineBattleType.Casual);
        cup.onClick += () => top.Root.Open<OnlineTournamentTop>();

        var strip = ui.PartyRow(_ => top.Root.Go("CharacterSelect"), hasPower: false);
        strip.Mode = BattleMode.Rating;

        var trend = Enumerable.Range(0, PlacesOfTrend).Select(_ => ui.FrameIcon(130)).ToArray();
        foreach (var icon in trend)
            icon.button!.raycastField!.IsTouchTarget = false;
        var trendText = ui.Label("", Style.Caption, Tint.Mist, 1000, Align.Center);

        ButtonExpansion Corner(string icon, TextId words, Action open)
        {
            var button = ui.IconButton(icon, words, size: 116);
            button.onClick += open;
            return button;
        }
        var doors = ui.Node(
            "doors",
            1024,
            170,
            UiKit.At(
                ui.Row(
                    76,
                    Corner("friends", Texts.Onl.Friendly, () => top.Root.Open<FriendBattleTop>()),
                    Corner("trophy", Texts.Onl.Ranking, () => top.Root.Open<OnlineRankingTop>()),
                    Corner("gift", Texts.Onl.Rewards, () => top.Root.Open<OnlineBattleSeasonInfo>()),
                    Corner("clock", Texts.Onl.PastBattles, () => top.Root.Open<OnlineBattleHistory>()),
                    Corner("info", Texts.Onl.Rules, () => top.Root.Open<OnlineBattleNotesDialog>())
                ),
                .5f,
                1,
                0,
                -58
            )
        );

        return ui.Page(
            Texts.Onl.Versus,
            frame =>
                top = new OnlineBattleTop(frame)
                {
                    rankText = rank,
                    ratingPoint = points,
                    rankingText = place,
                    seasonTitleText = season,
                    seasonDateText = dates,
                    trendIcons = trend,
                    trendText = trendText,
                    party = strip,
                    ratingBattleButton = ranked,
                    cupButton = cup,
                },
            status,
            ranked,
            ui.Row(24, free, cup),
            ui.Heading(Texts.Onl.YourTeam, 1024),
            strip,
            ui.Heading(Texts.Onl.StrongNow, 1024),
            ui.Node("trend", 1024, 134, UiKit.At(ui.Row(20, [.. trend.Select(static icon => (Element)icon)]), .5f, .5f), trendText),
            doors
        );
    }

    protected override IEnumerator Load()
    {
        yield return OnlineMatch.Recover(isLost => isLeft = isLost);
        yield return Server.RatingTopInfo(answer => info = answer, static _ => false);
        info ??= Player.Rating.RatingInfo;
    }

    private bool isLeft,
        isRankedChosen;

    protected override void Show()
    {
        party.Show(Player.party.partyInfo[Player.party.activePartyIndex]);
        if (info == null)
        {
            seasonTitleText.Content = Words.Of(World, Texts.Onl.BetweenSeasons);
            return;
        }
        rankText.Content = $"{info.Rank}";
        ratingPoint.Setting(info.Rp);
        rankingText.Content = PlaceOf(info);
        var isSeason = info.SeasonEnableFlag != 0;
        seasonTitleText.Content = isSeason ? Words.Of(World, Kind.SEASON_NAME, info.SeasonNameId) : "";
        seasonDateText.Content = isSeason
            ? Words.Of(World, Texts.Onl.FromTo, TimeFunction.GetShortString(info.BeginDate), TimeFunction.GetShortString(info.EndDate))
            : Words.Of(World, Texts.Onl.BetweenSeasons);
        foreach (var (i, icon) in trendIcons.Index())
        {
            icon.Owner.Active = i < info.TrendCharacter.Count;
            if (i >= info.TrendCharacter.Count)
                continue;
            icon.ShowFace(info.TrendCharacter[i].CharacterId);
            icon.Label(Words.Of(World, Texts.Onl.TrendBonus, (info.TrendCharacter[i].TrendBonusValue - Whole) / 100));
        }
        trendText.Content = info.TrendCharacter.Count > 0 ? "" : Words.Of(World, Texts.Onl.NobodyStandsOut);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            if (isLeft)
                yield return Root.Notice(Words.Of(World, Texts.Onl.LeftBattle));
            isLeft = false;
            if (info == null)
                yield break;
            yield return SeasonNews.Tell(this, info);
            if (info.BattleMessageFlag != 0)
                yield return OnlineBattleMessageDialog.TellReceived(World);
            yield return Lessons(info);
        }
    }

    private string PlaceOf(RatingTopInfoResponse info)
    {
        if (info.AggregateStatus == 0)
            return Words.Of(World, Texts.Onl.StillCounting);
        var last = info.SeasonRankingReward.Count == 0 ? 0 : info.SeasonRankingReward.Max(static reward => reward.MaxRank);
        return info.SeasonRanking < 1 || info.SeasonRanking > last
            ? Words.Of(World, Texts.Onl.NoPlaceYet)
            : Words.Of(World, Texts.Onl.PlaceN, info.SeasonRanking);
    }

    private void Begin(OnlineBattleType type)
    {
        if (isSceneEnable)
            Run(Steps());

        IEnumerator Steps()
        {
            if (type == OnlineBattleType.Rating)
            {
                isRankedChosen = true;
                var isGoing = true;
                yield return AcceptTerms(isAccepted => isGoing = isAccepted);
                if (!isGoing)
                    yield break;
            }
            var isReady = false;
            yield return Root.AskAboutEquipment(EquipFunction.GetBattleType(type), isYes => isReady = isYes);
            if (!isReady)
                yield break;
            Root.Open<MatchingCutin>(page => page.Setting(type));
        }
    }

    /// <summary>Whoever would fight on other terms than he knows is told, once a season if he likes.</summary>
    private IEnumerator AcceptTerms(Action<bool> onAnswer)
    {
        var (sync, hidden, season) = (Player.Rating.SyncParam, UserDataRoot.Instance.localSaveData.ratingRestriction, info?.SeasonId ?? 0);
        if (!sync.enable || (hidden.SeasonId, hidden.Index) == (season, sync.index))
            yield break;
        var limit = sync.battleLimit;
        int[] tooStrong =
            limit.Sync_flag != 0
                ? []
                :
                [
                    .. Player
                        .party.partyInfo[Player.party.activePartyIndex]
                        .characters.Select(static member => member.characterId)
                        .Where(id =>
                            Player.unit.GetUnit(id) is { } unit
                            && (unit.level > limit.Level_limit || unit.boost.Count > limit.Boost_board_limit)
                        ),
                ];
        if (limit.Sync_flag == 0 && tooStrong.Length == 0)
            yield break;
        var (isYes, isHidden) = (false, false);
        yield return Root.Ask<OnlineBattleAbilityRestrictionDialog>(
            dialog => dialog.Setting(CustomSettingData.CreateByBattleLimit(World, limit, tooStrong)),
            dialog => (isYes, isHidden) = (dialog.isYes, dialog.isCheck)
        );
        onAnswer(isYes);
        if (!isHidden)
            yield break;
        hidden.SetSeason(season, sync.index);
        yield return hidden.SaveProc();
    }

    /// <summary>What the ring is, and the way to the first ranked battle.</summary>
    private IEnumerator Lessons(RatingTopInfoResponse info)
    {
        yield return TutorialFunction.OpenTutorialDialogOnce(Step.PVP_BATTLE, Lesson.PvpBattle);
        if (info.SeasonEnableFlag == 0 || Player.Tutorial.isStepClear(Step.RATING1))
            yield break;
        if (info.Rp > 0)
        {
            yield return Root.UpdateTutorialStepProc(Step.RATING1);
            yield break;
        }
        yield return TutorialFunction.OpenTutorialDialog(Lesson.RatingBattle);
        yield return TutorialFunction.OpenTutorialDialog(Lesson.RatingSeason);
        for (var words = FirstWords; words < FirstWords + 3; words++)
            yield return TutorialFunction.PlayNavi(words, PositionType.Center);
        yield return Root.Ask<OnlineBattleNotesDialog>();
        yield return TutorialFunction.PlayNaviAndMask(FirstWords + 3, PositionType.Up, () => party.Owner.Rect);
        isRankedChosen = false;
        yield return TutorialFunction.PlayNaviAndMask(
            FirstWords + 4,
            () => ratingBattleButton.Owner.Rect,
            PositionType.Up,
            () => isRankedChosen
        );
    }
}
