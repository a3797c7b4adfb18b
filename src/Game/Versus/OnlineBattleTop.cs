using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Items;
using Vortan.Game.Menus;
using Vortan.Game.Party;
using Vortan.Game.Tutorial;
using Vortan.Matches;
using Vortan.Net;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Versus;

/// <summary>Everything about fights against other players: rank, season, and the three ways to fight.</summary>
public sealed class OnlineBattleTop(PageFrame frame) : MenuPage(frame)
{
    private const int PlacesOfTrend = 3,
        Whole = 10_000,
        LookForSomebody = 6004,
        LongStreak = 3,
        RatingBattle = 4;

    public required Text highestText { get; init; }
    public required Text rankText { get; init; }
    public required TextCountUp ratingPoint { get; init; }
    public required Text rankingText { get; init; }
    public required Text seasonTitleText { get; init; }
    public required Text seasonDateText { get; init; }

    /// <summary>What the present rank will bring.</summary>
    public required Text seasonReward { get; init; }
    public required Text tournamentDateText { get; init; }
    public required SceneObject restrictionAttentionObj { get; init; }
    public required BuffController buffController { get; init; }
    public required FacesOfSeason trend { get; init; }
    public required FacesOfSeason popular { get; init; }
    public required PartyPages party { get; init; }
    public required ButtonExpansion ratingBattleButton { get; init; }
    public required ButtonExpansion cupButton { get; init; }

    /// <summary>Rank, points and season.</summary>
    public required SceneObject status { get; init; }

    /// <summary>Until ranks are open, the one way that can be gone.</summary>
    public required ButtonExpansion firstButton { get; init; }

    /// <summary>The ways beside the ranked one.</summary>
    public required SceneObject others { get; init; }

    private RatingTopInfoResponse? info;

    private static UserData Player => UserDataRoot.Instance.UserData;
    private static ClientRequest Server => ClientRequest.Instance;

    [Screen("OnlineBattleTop")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleTop top = null!;
        var rank = ui.Label("", new TextStyle(84, 900) { Lean = .2f }, Tint.Lime, 220, Align.Center);
        var highest = ui.Label("", Style.Caption, Tint.Mist, 220, Align.Center);
        highest.Overflow = Overflow.Fit;
        var points = ui.CountUp(0, Style.Number, Tint.White, 380);
        var place = ui.Label("", Style.Caption, Tint.Mist, 380);
        place.Overflow = Overflow.Fit;
        var season = ui.Label("", Style.Cell, Tint.White, 380, Align.Right);
        var dates = ui.Label("", Style.Caption, Tint.Mist, 400, Align.Right);
        var reward = ui.Label("", Style.Caption, Tint.Gold, 960);
        foreach (var text in new[] { season, dates, reward })
            text.Overflow = Overflow.Fit;
        var status = ui.Surface(
            Surfaces.Glass(),
            1024,
            236,
            UiKit.TopLeft(ui.Label(Texts.Com.Rank, Style.Kicker, Tint.Mist, 220, Align.Center), 20, 18),
            UiKit.TopLeft(rank, 20, 46),
            UiKit.TopLeft(highest, 20, 138),
            UiKit.TopLeft(ui.Label(Texts.Onl.TotalPoints, Style.Kicker, Tint.Mist, 380), 262, 18),
            UiKit.TopLeft(points, 262, 52),
            UiKit.TopLeft(place, 262, 116),
            UiKit.TopLeft(season, 612, 38),
            UiKit.TopLeft(dates, 592, 112),
            UiKit.TopLeft(reward, 32, 184)
        );

        var ranked = ui.Button(Texts.Onl.RankedBattle, ButtonLook.Primary, 1024, 132, "crown");
        var free = ui.Button(Texts.Onl.OpenRing, ButtonLook.Light, 500, 112, "duel");
        var cup = ui.Button(Texts.Onl.Cup, ButtonLook.Gold, 500, 112, "trophy");
        ranked.onClick += () => top.Begin(OnlineBattleType.Rating);
        var first = ui.Button(Texts.Onl.OpenRing, ButtonLook.Primary, 1024, 132, "duel");
        var others = ui.Row(24, free, cup);
        free.onClick += () => top.Begin(OnlineBattleType.Casual);
        first.onClick += () => top.Begin(OnlineBattleType.Casual);
        cup.onClick += () => top.Root.Open<OnlineTournamentTop>();
        var (limits, bonuses) = (ui.Tag(Texts.Onl.Limits, (Tint.GoldHigh, Tint.Gold)), ui.Ticker(300, 46));
        var rankedPlace = ui.Node("ranked", 1024, 132, ranked, UiKit.At(limits, 0, 1, 110, -4), UiKit.At(bonuses, 1, 1, -190, -4));
        var times = ui.Label("", Style.Caption, Tint.Gold, 1000, Align.Center);
        times.Overflow = Overflow.Fit;

        var parties = ui.PartyPages(_ => top.Root.Go("CharacterSelect"), hasPower: false);

        var (trend, popular) = (
            FacesOfSeason.Make(ui, Texts.Onl.StrongNow, Texts.Onl.NobodyStandsOut, PlacesOfTrend),
            FacesOfSeason.Make(ui, Texts.Onl.OftenSeen, Texts.Onl.NobodyAhead, PlacesOfTrend)
        );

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
                    Corner(
                        "gift",
                        Texts.Onl.Rewards,
                        () => top.Root.Open<OnlineBattleSeasonInfo>(static info => info.Setting(OnlineBattleSeasonInfo.Type.SeasonReward))
                    ),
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
                    highestText = highest,
                    ratingPoint = points,
                    rankingText = place,
                    seasonTitleText = season,
                    seasonDateText = dates,
                    seasonReward = reward,
                    tournamentDateText = times,
                    restrictionAttentionObj = limits.Owner,
                    buffController = bonuses,
                    trend = trend,
                    popular = popular,
                    party = parties,
                    ratingBattleButton = ranked,
                    cupButton = cup,
                    status = status.Owner,
                    firstButton = first,
                    others = others,
                },
            status,
            first,
            rankedPlace,
            others,
            times,
            parties,
            ui.Row(24, trend.Whole, popular.Whole),
            doors
        );
    }

    protected override IEnumerator Load()
    {
        yield return OnlineMatch.Recover(told => lateResult = told);
        yield return Server.RatingTopInfo();
        info = Player.Rating.RatingInfo;
        if (info?.TournamentInSessionFlag == 1)
            yield return Server.GetTournamentTopInfo();
        if (UserData.IsStale(Player.Rating.FamousCharacterTimeStamp))
            yield return Server.Request(
                new GetFamousCharacterRequest(0, RatingBattle, -1),
                static answer =>
                {
                    Player.FamousCharacter.UpdataOnlineCharacters(answer.CharacterIdList);
                    Player.Rating.UpdateFamousCharacterTimeStamp(TimeFunction.NowUnixTime);
                },
                static _ => false
            );
    }

    private Result? lateResult;

    protected override void Show()
    {
        var hasRanks = Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.PVP_RATING_MATCH);
        (firstButton.Owner.Active, others.Active, status.Active) = (!hasRanks, hasRanks, hasRanks);
        // It still answers, and says what opens it.
        if (hasRanks)
            ratingBattleButton.Active(isForce: true);
        else
            ratingBattleButton.Disable(isForce: true, isRayActive: true, isLock: true);
        party.Show(BattleMode.Rating);
        popular.Show([.. Player.FamousCharacter.OnlineCharacters.Select(static id => (id, ""))]);
        restrictionAttentionObj.Active = Player.Rating.SyncParam.battleLimits.Count > 0;
        buffController.Setup(BuffFunction.GetBuffNameList(World, BuffFunction.GameMode.RatingBattle));
        var cup = info?.TournamentInSessionFlag == 1 ? Player.Rating.TournamentTopInfo : null;
        // Between two cups its page says when the next begins.
        if (info?.TournamentInSessionFlag == 1)
            cupButton.Active(isForce: true);
        else
            cupButton.Disable(isForce: true, isRayActive: true);
        tournamentDateText.Owner.Active = !hasRanks || cup is { TournamentSetId: >= 0 };
        tournamentDateText.Content =
            !hasRanks ? Root.WhatOpens(UserData.TutorialData.UNLOCK_TYPE.PVP_RATING_MATCH)
            : cup == null ? ""
            : CupTimes.Of(World, cup).FirstOrDefault() is { } time ? $"{Words.Of(World, Texts.Onl.Cup)}: {time}"
            : Words.Of(World, Texts.Onl.CupHasEnded);
        Arrange();
        if (info == null)
        {
            seasonTitleText.Content = Words.Of(World, Texts.Onl.BetweenSeasons);
            return;
        }
        // Alone, the lowest rank would read like the first place.
        var highest = DataBaseRoot.Original.rating_battle_rank.data.Select(static row => (int)row.battle_rank).DefaultIfEmpty().Max();
        (rankText.Content, highestText.Content) = ($"{info.Rank}", Words.Of(World, Texts.Onl.RankUpTo, highest));
        ratingPoint.Setting(info.Rp);
        rankingText.Content = PlaceOf(info);
        var isSeason = info.SeasonEnableFlag != 0;
        seasonTitleText.Content = isSeason ? Words.Of(World, Kind.SEASON_NAME, info.SeasonNameId) : "";
        seasonDateText.Content = isSeason
            ? GeneralFunction.MakeTimeSpanText(
                World,
                TimeFunction.FromUnixTime(info.EndDate) - TimeFunction.NowDateTime,
                GeneralFunction.TimeSpanTextOption.Limit
            )
            : Words.Of(World, Texts.Onl.BetweenSeasons);
        seasonReward.Content = isSeason ? Words.Of(World, Texts.Onl.RankBrings, RewardOf(info)) : "";
        trend.Show([
            .. info.TrendCharacter.Select(fighter =>
                ((int)fighter.CharacterId, Words.Of(World, Texts.Onl.TrendBonus, (fighter.TrendBonusValue - Whole) / 100))
            ),
        ]);
    }

    /// <summary>Everything that the season gives for the player's rank.</summary>
    private static string RewardOf(RatingTopInfoResponse info) =>
        string.Join(
            "   ",
            info.SeasonReward.Where(band => band.MinRank <= info.Rank && info.Rank <= band.MaxRank)
                .SelectMany(static band => band.RewardList)
                .Select(static item => RewardWords.Of((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount))
        );

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Root.TellLateResult(lateResult);
            lateResult = null;
            if (info == null)
                yield break;
            var hasPlace = info.PrevSeasonRankingReward.Count > 0 && Player.Rating.ToldSeason != info.SeasonId;
            yield return SeasonNews.Tell(this, info);
            if (info.TournamentInSessionFlag == 1)
                yield return OnlineTournamentInfoDialog.Tell(Root);
            // After one victory nobody knows the game yet. Who has won several in a row is in the mood for a kind word.
            var isOnStreak = OnlineMatch.Current is { Type: OnlineBattleType.Rating, RatingReward.StreakNum: >= LongStreak };
            if (hasPlace || isOnStreak && Root.beforeSceneTag == "BattleResultOnline")
                yield return ReviewDialog.OpenReview(Root);
            if (info.BattleMessageFlag != 0)
                yield return OnlineBattleMessageDialog.TellReceived(World);
            yield return Lessons(info);
        }
    }

    /// <summary>The place among all players, for whoever has one; for others, what lifts their rank.</summary>
    private string PlaceOf(RatingTopInfoResponse info)
    {
        if (info.AggregateStatus == 0)
            return Words.Of(World, Texts.Onl.StillCounting);
        var last = info.SeasonRankingReward.Count == 0 ? 0 : info.SeasonRankingReward.Max(static reward => reward.MaxRank);
        return info.SeasonRanking < 1 || info.SeasonRanking > last
            ? RatingPointGageController.WayFrom(World, info.Rank, info.Rp)
            : Words.Of(World, Texts.Onl.PlaceInRanking, info.SeasonRanking);
    }

    private void Begin(OnlineBattleType type) => Run(Root.EnterRing(type));

    /// <summary>How a battle goes, and on another visit the way to the first ranked one. Whoever has points knows it.</summary>
    private IEnumerator Lessons(RatingTopInfoResponse info)
    {
        if (!Player.Tutorial.isStepClear(Step.PVP_BATTLE))
        {
            yield return TutorialFunction.OpenTutorialDialogOnce(Step.PVP_BATTLE, Lesson.PvpBattle);
            yield break;
        }
        if (
            info.SeasonEnableFlag == 0
            || !Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.PVP_RATING_MATCH)
            || Player.Tutorial.isStepClear(Step.RATING1)
        )
            yield break;
        // A first battle can also be won without a fight.
        if (info.Rp > 0)
        {
            yield return Root.UpdateTutorialStepProc(Step.RATING1);
            yield break;
        }
        yield return TutorialFunction.OpenTutorialDialog(Lesson.RatingBattle, Lesson.RatingSeason);
        // The result of the first ranked battle ends this lesson.
        yield return TutorialFunction.PlayNaviAndMask(LookForSomebody, PositionType.Up, () => ratingBattleButton.Owner.Rect);
    }
}
