/*
 * Runs the versus menu: the player's rank and points, the season's rewards and fighters, the team,
 * and a carousel of ranked, free and cup battles. View builds the parts and wires the buttons.
 * Load asks the servers in a fixed order and leaves its results in info, lateResult and
 * cupRefusal. Show fills the page from these, and DoneStart then tells notices, news and lessons
 * one after another. A turn of the carousel goes through ChangeMode to ShowMode, and a press on a
 * mode goes to Begin or EnterCup.
 */
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Data.Save;
using Vortan.Engine.Animation;
using Vortan.Game.Items;
using Vortan.Game.Menus;
using Vortan.Game.Party;
using Vortan.Game.Shop;
using Vortan.Game.Tutorial;
using Vortan.Matches;
using Vortan.Net;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Versus;

/// <summary>Everything about fights against other players: rank, season, and the modes.</summary>
public sealed partial class OnlineBattleTop(PageFrame frame) : MenuPage(frame)
{
    private const int PlacesOfTrend = 3;
    /// <summary>
    /// Values of a cup's UnplayableTimeExpireAt with a meaning of their own: -1 lets the player in,
    /// 0 says that the player may not enter cups. Any other value is told as having left cups too
    /// often.
    /// </summary>
    private const long NoRest = -1,
        Forever = 0;

    public required Text battleRankText { get; init; }
    public required Text ratingPointText { get; init; }
    public required Text rankingText { get; init; }
    public required Text seasonTitleText { get; init; }
    public required Text seasonDateText { get; init; }

    /// <summary>What the present rank will bring at the season's end, and for which ranks that is.</summary>
    public required PrizeLine seasonReward { get; init; }
    public required Text seasonRewardTitle { get; init; }
    public required ButtonExpansion seasonRewardButton { get; init; }
    public required SceneObject restrictionAttentionObj { get; init; }
    public required BuffController buffController { get; init; }
    public required FacesOfSeason trend { get; init; }
    public required FacesOfSeason popular { get; init; }
    public required PartyPages party { get; init; }
    public required ModeCarousel modes { get; init; }
    public required ButtonExpansion ratingBattleButton { get; init; }
    /// <summary>
    /// Plays the "lock" move on the shutter over the ranked button, started by FadeinStart.
    /// </summary>
    public required AnimationContller rankedLock { get; init; }
    public required ButtonExpansion casualBattleButton { get; init; }

    /// <summary>The present or the next opening of the cup, and how long it lasts.</summary>
    public required Text tournamentLimitText { get; init; }
    public required Text tournamentDateText { get; init; }

    /// <summary>In weeks without a cup.</summary>
    public required Text nextCupText { get; init; }

    /// <summary>What is told about each mode below its button.</summary>
    public required IReadOnlyDictionary<OnlineBattleType, SceneObject> infos { get; init; }

    /// <summary>
    /// Null until a load gets as far as the top info, so everything that reads it has to cope with
    /// null.
    /// </summary>
    private RatingTopInfoResponse? info;
    /// <summary>
    /// Set by Load when an unfinished duel gets its result, told in DoneStart and then cleared.
    /// </summary>
    private Result? lateResult;
    /// <summary>
    /// Zero when the cup's data came or none was asked for, otherwise the status with which the
    /// servers refused it. Any other value than zero keeps the cup out of the carousel.
    /// </summary>
    private short cupRefusal;
    /// <summary>
    /// The running ChangeMode, kept so that the next turn of the carousel can stop it.
    /// </summary>
    private Routine? changing;

    /// <summary>The guide has asked for the first ranked battle.</summary>
    private bool isLesson;

    /// <summary>The player reads why before the page appears.</summary>
    private bool IsCupRefused => cupRefusal is not (0 or ErrorCodes.ERROR_MAINTENANCE_TOURNAMENT_BATTLE);

    private static bool IsLockRanking => !Player.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.PVP_RATING_MATCH);

    [Screen("OnlineBattleTop")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned when the page is made further down. The handlers capture the variable and not
        // its value, so they may use it once the page exists, but nothing here may read it while
        // building.
        OnlineBattleTop top = null!;
        Text Line(TextStyle style, uint color, float width, Align align = Align.Left)
        {
            var line = ui.Label("", style, color, width, align);
            line.Overflow = Overflow.Fit;
            return line;
        }
        var (rank, points, place) = (
            Line(new TextStyle(84, 900) { Lean = .2f }, Tint.Lime, 220, Align.Center),
            Line(Style.Number, Tint.White, 330),
            Line(Style.Caption, Tint.Mist, 330)
        );
        var (season, dates, nextCup) = (
            Line(Style.Cell, Tint.White, 400, Align.Right),
            Line(Style.Caption, Tint.Mist, 960),
            Line(Style.Caption, Tint.Mist, 540)
        );
        var (rewardTitle, reward) = (Line(Style.Caption, Tint.Gold, 400, Align.Right), PrizeLine.Make(ui, 96, isRight: true));
        var status = ui.Surface(
            Surfaces.Glass(),
            1024,
            244,
            UiKit.TopLeft(ui.Label(Texts.Com.Rank, Style.Kicker, Tint.Mist, 220, Align.Center), 20, 14),
            UiKit.TopLeft(rank, 20, 40),
            UiKit.TopLeft(ui.Label(Texts.Onl.TotalPoints, Style.Kicker, Tint.Mist, 330), 262, 14),
            UiKit.TopLeft(points, 262, 46),
            UiKit.TopLeft(place, 262, 108),
            UiKit.TopLeft(season, 592, 8),
            UiKit.TopLeft(rewardTitle, 592, 52),
            UiKit.At(reward, 1, 1, -32 - reward.Owner.Rect.Width / 2, -92 - reward.Owner.Rect.Height / 2),
            UiKit.TopLeft(dates, 32, 200),
            UiKit.TopLeft(nextCup, 32, 160)
        );

        var ranked = ui.Button(Texts.Onl.RankedBattle, ButtonLook.Primary, 640, 140, "crown");
        var free = ui.Button(Texts.Onl.OpenRing, ButtonLook.Light, 640, 140, "duel");
        var cup = ui.Button(Texts.Onl.Cup, ButtonLook.Gold, 640, 140, "trophy");
        ranked.onClick += () => top.Begin(OnlineBattleType.Rating);
        free.onClick += () => top.Begin(OnlineBattleType.Casual);
        cup.onClick += () => top.EnterCup();
        ranked.seType = free.seType = cup.seType = ButtonExpansion.SeType.DesideXL;
        // The lock condition is handed over as a function, so it can be asked again after the
        // tutorial has moved on. The move slides in from an offset of 90 in .4 seconds while it
        // fades in within .1.
        var rankedLock = ui.States(
            ui.ShutWhile(ranked, static () => IsLockRanking).Owner,
            ("lock", Move.Slide(new(0, 90), default, .4f, Eases.OutBack).With(Move.Fade(0, 1, .1f)))
        );
        var (limits, bonuses) = (ui.Tag(Texts.Onl.Limits, (Tint.GoldHigh, Tint.Gold)), ui.Ticker(300, 46));
        var times = Line(Style.Caption, Tint.White, 600, Align.Center);
        // Limits and bonuses hang on the ranked button's node and the times on the cup's, so each
        // belongs to its mode in the carousel.
        var modes = ModeCarousel.Make(
            ui,
            (
                OnlineBattleType.Rating,
                ui.Node("ranked", 640, 140, ranked, UiKit.At(limits, 0, 1, 110, -4), UiKit.At(bonuses, 1, 1, -190, -4)),
                ranked
            ),
            (OnlineBattleType.Tournament, ui.Node("cup", 640, 140, cup, UiKit.At(times, .5f, 0, 0, -14)), cup),
            (OnlineBattleType.Casual, ui.Node("free", 640, 140, free), free)
        );
        var (trend, popular) = (
            FacesOfSeason.Make(ui, Texts.Onl.StrongNow, Texts.Onl.NobodyStandsOut, PlacesOfTrend, isLifting: true),
            FacesOfSeason.Make(ui, Texts.Onl.OftenSeen, Texts.Onl.NobodyAhead, PlacesOfTrend)
        );
        var cupDates = Line(Style.Cell, Tint.Gold, 1000, Align.Center);
        // Every mode in the carousel needs an entry here, because ShowMode looks up the selected
        // one by index and a missing key would throw.
        var infos = new Dictionary<OnlineBattleType, SceneObject>
        {
            [OnlineBattleType.Rating] = ui.Row(24, trend.Whole, popular.Whole),
            [OnlineBattleType.Tournament] = ui.Column(14, ui.Heading(Texts.Onl.Cup, 1024), cupDates),
            [OnlineBattleType.Casual] = ui.Note(Texts.Onl.FreeBattle).Owner,
        };
        // ChangeMode plays "out" on the old text and ShowMode "in" on the new one, so both names
        // have to stay as they are.
        foreach (var info in infos.Values)
            ui.States(info, ("in", Move.Fade(0, 1, .25f)), ("out", Move.Fade(1, 0, .15f)));
        var parties = ui.PartyPages(_ => top.Root.Open<CharacterSelect>(static party => party.ReturnToOpener()), hasPower: false);
        // The large button and the strong fighters move here.
        foreach (var member in parties.party.icons)
            member.unitIcon.IsStill = true;

        ButtonExpansion Corner(string icon, TextId words, Action open)
        {
            var button = ui.IconButton(icon, words, size: 112);
            button.onClick += open;
            return button;
        }
        // Unlike the other corner buttons this one is kept in a variable, because ShowSeason hides
        // it between seasons.
        var rewards = Corner(
            "gift",
            Texts.Onl.Rewards,
            () => top.Root.Open<OnlineBattleSeasonInfo>(static info => info.Setting(OnlineBattleSeasonInfo.Type.SeasonReward))
        );
        var doors = ui.Node(
            "doors",
            1024,
            170,
            UiKit.At(
                ui.Row(
                    62,
                    Corner("friends", Texts.Onl.Friendly, () => top.Root.Open<FriendBattleTop>()),
                    Corner("trophy", Texts.Onl.Ranking, () => top.Root.Open<OnlineRankingTop>()),
                    rewards,
                    Corner("charm", Texts.Com.PinStall, () => top.Root.Open<ExchangeShopTop>(static stalls => stalls.ReturnToOpener())),
                    Corner("clock", Texts.Onl.PastBattles, () => top.Root.Open<OnlineBattleHistory>()),
                    Corner("info", Texts.Onl.Rules, () => OnlineBattleNotesDialog.Open(top.Root))
                ),
                .5f,
                1,
                0,
                -58
            )
        );

        // All the mode texts are on the page at once, between the carousel and the team. ShowMode
        // leaves one of them active.
        return ui.Page(
            Texts.Onl.Versus,
            frame =>
                top = new OnlineBattleTop(frame)
                {
                    battleRankText = rank,
                    ratingPointText = points,
                    rankingText = place,
                    seasonTitleText = season,
                    seasonDateText = dates,
                    seasonReward = reward,
                    seasonRewardTitle = rewardTitle,
                    seasonRewardButton = rewards,
                    restrictionAttentionObj = limits.Owner,
                    buffController = bonuses,
                    trend = trend,
                    popular = popular,
                    party = parties,
                    modes = modes,
                    ratingBattleButton = ranked,
                    rankedLock = rankedLock,
                    casualBattleButton = free,
                    tournamentLimitText = times,
                    tournamentDateText = cupDates,
                    nextCupText = nextCup,
                    infos = infos,
                },
            [status, modes, .. infos.Values.Select(static info => (Element)info), parties, doors]
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        modes.Changed += () =>
        {
            // When the carousel turns again before the old text has faded, the earlier change must
            // stop, or both routines would end in ShowMode.
            Stop(changing);
            changing = Run(ChangeMode());
        };
    }

    /// <summary>
    /// The steps wait for each other, since later ones read what earlier ones stored: the flags in
    /// info decide whether the cup and the message are asked for at all.
    /// </summary>
    protected override IEnumerator Load()
    {
        // Begin hands this on to a ranked battle, so a new load starts without the lesson.
        isLesson = false;
        // Older tables wouldn't know what the servers tell now.
        if (Player.isUpdateRequestTime<RatingTopInfoRequest>())
            yield return Server.RescanVersion();
        // The load ends before any versus request, and info keeps the value it had.
        if (Player.IsDataDue)
            yield break;
        // Comes before the top info, so that rank and points are asked for after the duel has been
        // settled.
        yield return UnfinishedDuel.Settle(told => lateResult = told);
        yield return Server.RatingTopInfo();
        info = Player.Rating.RatingInfo;
        // The time stamp moves only when an answer comes, so after a refusal the next load tries
        // again. The refusal handler returns false for NothingKnown, and true for every other
        // status.
        if (UserData.IsStale(Player.Rating.FamousCharacterTimeStamp))
            yield return Server.Request(
                new GetFamousCharacterRequest(0, (int)BuffFunction.GameMode.RatingBattle, -1),
                static answer =>
                {
                    Player.FamousCharacter.UpdataOnlineCharacters(answer.CharacterIdList);
                    Player.Rating.UpdateFamousCharacterTimeStamp(TimeFunction.NowUnixTime);
                },
                static refused => refused.ResultStatus != Stories.SpecialFeatureDialog.NothingKnown
            );
        // A refusal from an earlier load must not hide a cup that can be entered now.
        cupRefusal = 0;
        if (info?.TournamentInSessionFlag == 1)
            yield return Server.GetTournamentTopInfo(status =>
            {
                // A status that has words of its own is kept for the notice in DoneStart, and
                // false is returned. Maintenance is kept even without words, which hides the cup
                // but doesn't count for IsCupRefused. Any other status becomes 0 and returns true.
                var isTold = Words.OfRefusal(World, status) != null;
                // The usual dialog may end in an answer after all.
                cupRefusal = isTold || status == ErrorCodes.ERROR_MAINTENANCE_TOURNAMENT_BATTLE ? status : (short)0;
                return !isTold;
            });
        if (info?.BattleMessageFlag == 1)
            yield return PvpMessageNotice.Fetch(World);
        // One thing to tell is enough: a late result, a message, news of the season, or news of a
        // cup in session.
        if (
            lateResult != null
            || info?.BattleMessageFlag == 1
            || SeasonNews.IsIn(info)
            || info?.TournamentInSessionFlag == 1 && OnlineTournamentInfoDialog.HasNews
        )
            isCheckReturnTitle = false;
    }

    protected override void Show()
    {
        // False without info as well, so a load that ended early looks like the time between two
        // seasons.
        var isSeason = info is { SeasonEnableFlag: not 0 };
        // The stored cup may come from an earlier answer, so the session flag and the refusal are
        // checked before it is used.
        var cup = info?.TournamentInSessionFlag == 1 && cupRefusal == 0 ? Player.Rating.TournamentTopInfo : null;
        // True for a player with unlocked ranks, less than one rank point and the RATING1 step
        // still open, while a season runs. The carousel is arranged and set up differently for it.
        var isFirstRanked = isSeason && info is { Rp: < 1 } && !IsLockRanking && !Player.Tutorial.isStepClear(Step.RATING1);
        // The saved mode goes in as a wish, and Arrange returns the modes on offer with the one to
        // select. ShowMode saves the selected one again.
        var (types, selected) = ModeCarousel.Arrange(isFirstRanked, cup != null, Saved.pvpModeSelectCash.PvPSelectIDCash);
        modes.Setup(types, selected, isFirstRanked);
        // While ranks are locked, the button tells what opens them.
        if (!IsLockRanking)
            ratingBattleButton.Enable(isSeason);
        casualBattleButton.Enable(isSeason);
        party.Show(BattleMode.Rating);
        // The mark appears as soon as a single battle limit is in force.
        restrictionAttentionObj.Active = Player.Rating.SyncParam.battleLimits.Count > 0;
        buffController.Setup(BuffFunction.GetBuffNameList(World, BuffFunction.GameMode.RatingBattle));
        (tournamentLimitText.Content, tournamentDateText.Content) =
            cup == null ? ("", "") : (VersusTimes.InShort(World, cup), VersusTimes.Period(World, cup.StartDate, cup.EndDate));
        // Emptied first because TellNextCup fills it later, when the answer comes. If the request
        // is refused, nothing is written and the line stays empty.
        nextCupText.Content = "";
        // Needs info that was loaded and says that no cup is in session. The pattern doesn't match
        // null.
        if (info is { TournamentInSessionFlag: not 1 })
            TellNextCup();
        ShowStatus();
        ShowSeason(isSeason ? info : null);
        ShowMode();
        // With a refused cup the contents stay hidden until the player has read the notice in
        // DoneStart.
        ShowContents(!IsCupRefused);
    }

    /// <summary>The page does not wait for it.</summary>
    private void TellNextCup() =>
        Server.Request(
            new GetTournamentTopInfoRequest(0, TimeFunction.NowUnixTime),
            answer =>
            {
                // Other pages would take it for the cup that begins meanwhile.
                Player.RemoveApiRequest<GetTournamentTopInfoRequest>();
                // Time from now to the start of the cup, as the request asks for the cup by the
                // present time.
                var rest = TimeFunction.FromUnixTime(answer.StartDate) - TimeFunction.NowDateTime;
                nextCupText.Content = Words.Of(
                    World,
                    Texts.Onl.NextCup,
                    GeneralFunction.MakeTimeSpanText(World, rest, GeneralFunction.TimeSpanTextOption.Before)
                );
            },
            static _ => false,
            isSilent: true
        );

    /// <summary>What was told about the mode before goes first.</summary>
    private IEnumerator ChangeMode()
    {
        // When no text is active there is nothing to fade, and the new mode appears at once.
        var before = infos.Values.FirstOrDefault(static about => about.Active)?.Get<AnimationContller>();
        before?.Play("out");
        // Waits frame by frame for the fade. ShowMode reads the selected mode only afterwards, so
        // it shows what is selected by then.
        while (before is { animatorIsPlaying: true })
            yield return null;
        ShowMode();
    }

    private void ShowMode()
    {
        // Saved at each change, so that the next Show can begin with the same mode.
        Saved.pvpModeSelectCash.SetSelectIDCash((int)modes.Selected);
        // The keys are unique, so at most the selected mode's text stays active. That has to
        // happen before "in" is played on it below.
        foreach (var (type, about) in infos)
            about.Active = type == modes.Selected;
        // The times hang on the cup's button, and are turned off while another mode is selected.
        tournamentLimitText.Enabled = modes.Selected == OnlineBattleType.Tournament;
        infos[modes.Selected].Get<AnimationContller>()?.Play("in");
        // Hiding and showing texts changes what takes up room, so the page is laid out again.
        Arrange();
    }

    private void ShowStatus()
    {
        // Locked ranks and missing info look the same here: one word stands in all three texts.
        if (IsLockRanking || info == null)
        {
            battleRankText.Content = ratingPointText.Content = rankingText.Content = Words.Of(World, Texts.Onl.Locked);
            return;
        }
        (battleRankText.Content, ratingPointText.Content) = ($"{info.Rank}", Numbers.Grouped(info.Rp));
        // The last place that still gets a reward. With bands 1 to 10 and 11 to 100 it is 100, so
        // place 100 is shown and 101 counts as not placed. DefaultIfEmpty gives 0 for an empty
        // list, where Max alone would throw, and then no place is shown.
        var last = info.SeasonRankingReward.Select(static reward => reward.MaxRank).DefaultIfEmpty().Max();
        // Counting is asked first, because a place isn't shown before the servers have finished
        // it.
        rankingText.Content =
            info.AggregateStatus == 0 ? Words.Of(World, Texts.Onl.StillCounting)
            : info.SeasonRanking < 1 || info.SeasonRanking > last ? Words.Of(World, Texts.Onl.NotPlaced)
            : Words.Of(World, Texts.Onl.PlaceInRanking, info.SeasonRanking);
    }

    /// <param name="season">Null between two seasons.</param>
    private void ShowSeason(RatingTopInfoResponse? season)
    {
        seasonRewardButton.Owner.Active = season != null;
        seasonTitleText.Content = season == null ? "" : Words.Of(World, Kind.SEASON_NAME, season.SeasonNameId);
        seasonDateText.Content =
            season == null ? Words.Of(World, Texts.Onl.BetweenSeasons) : VersusTimes.Period(World, season.BeginDate, season.EndDate);
        ShowReward(season);
        // Each fighter becomes an id with a short text. Types 0 and 2 give a percentage, so 10,500
        // puts "+5" into the words, while type 1 with the value 3 gives "+3". Other types show the
        // face without a text.
        trend.Show([
            .. (season?.TrendCharacter ?? []).Select(fighter =>
                (
                    (int)fighter.CharacterId,
                    fighter.TrendBonusType switch
                    {
                        0 or 2 => Words.Of(World, Texts.Onl.TrendBonus, OnlineBattleSeasonInfo.Change(fighter)),
                        1 => $"+{fighter.TrendBonusValue}",
                        _ => "",
                    }
                )
            ),
        ]);
        // Negative ids stand for no fighter here and are left out. These faces carry no text.
        popular.Show([
            .. (season == null ? [] : Player.FamousCharacter.OnlineCharacters).Where(static id => id >= 0).Select(static id => (id, "")),
        ]);
    }

    /// <summary>Everything that the season gives for the player's rank.</summary>
    private void ShowReward(RatingTopInfoResponse? season)
    {
        // Both ends of a band count, and several bands may hold the same rank. Rank 7 matches 1 to
        // 10 as well as 5 to 10: the prizes of both are joined, but the title names only the last
        // match.
        SeasonReward[] bands =
            season == null || IsLockRanking
                ? []
                : [.. season.SeasonReward.Where(band => band.MinRank <= season.Rank && season.Rank <= band.MaxRank)];
        // A rank outside all bands gives an empty text, and so does the time between seasons.
        // Locked ranks are named only while a season runs.
        var ranks =
            bands is [.., var last] ? OnlineBattleSeasonInfo.RanksOf(World, last)
            : season != null && IsLockRanking ? Words.Of(World, Texts.Onl.Locked)
            : "";
        seasonRewardTitle.Content = ranks == "" ? "" : Words.Of(World, Texts.Onl.RankBrings, ranks);
        seasonReward.Show([.. bands.SelectMany(static band => band.RewardList)]);
    }

    public override void FadeinStart()
    {
        base.FadeinStart();
        // Starts with the fade, so that the shutter drops in while the page appears.
        if (IsLockRanking)
            rankedLock.Play("lock");
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // The steps run as a routine of their own, so DoneStart returns at once while the notices
        // wait for the player.
        Run(Steps());

        IEnumerator Steps()
        {
            // The first time, the page is opened anew after the notice. The new page finds its own
            // tag in beforeSceneTag, so a second refusal goes on below instead of loading again
            // and again.
            if (IsCupRefused)
            {
                yield return Root.Notice(Words.Of(World, Kind.ERR, cupRefusal));
                // The second time the page stays without a cup, so that the player can go on.
                if (Root.beforeSceneTag != sceneTag)
                {
                    LoadAnew();
                    yield break;
                }
                ShowContents(true);
            }
            if (info != null)
            {
                // News comes before the cup and the review, each waiting for the one before, so
                // that no two dialogs open together.
                yield return SeasonNews.Tell(this, info);
                if (info.TournamentInSessionFlag == 1)
                    yield return OnlineTournamentInfoDialog.Tell(Root);
                yield return AskForReview(info);
            }
            // Cleared after it was told, so that the same result isn't told again.
            yield return Root.TellLateResult(lateResult);
            lateResult = null;
            // Without info the lessons and the praise are both left out.
            if (info == null)
                yield break;
            // Praise has a voice, which would speak over the guide.
            yield return Lessons.Teach(this);
            if (!Lessons.HasLeft(this))
                PvpMessageNotice.Of(World).Notice();
        }
    }

    private IEnumerator AskForReview(RatingTopInfoResponse info)
    {
        // A match counts only when the player comes straight from the battle result and the match
        // was ranked. Otherwise last is null, and the tests on it below are false.
        var last =
            Root.beforeSceneTag == "BattleResultOnline" && OnlineMatch.Current is { Type: OnlineBattleType.Rating } match ? match : null;
        var isFirst = last?.Ending == Result.Win && Saved.reviewCash.Count < 1;
        // One of three occasions is enough: a first win with no review counted yet, a reward for
        // the place in the previous season, or a bonus for a winning streak.
        if (isFirst || info.PrevSeasonRankingReward.Count > 0 || last is { RatingReward.StreakBonusPoint: > 0 })
            yield return ReviewDialog.OpenReview(Root, isFirst);
    }

    /// <summary>
    /// A press while the carousel still moves is ignored, as the button under the finger may not be
    /// the selected mode yet.
    /// </summary>
    private void Begin(OnlineBattleType type)
    {
        if (!modes.IsMoving)
            Run(Steps());

        IEnumerator Steps()
        {
            // Stays set for the whole of EnterRing and is taken back when that ends and the page
            // goes on.
            modes.IsDecided = true;
            // The lesson applies to ranked battles alone, so a free battle starts as usual even
            // while the guide waits.
            yield return Root.EnterRing(type, isLesson && type == OnlineBattleType.Rating);
            modes.IsDecided = false;
        }
    }

    private void EnterCup()
    {
        // The cup is held from the press on, so all the checks in Steps look at the same one.
        if (!modes.IsMoving && Player.Rating.TournamentTopInfo is { } cup)
            Run(Steps());

        IEnumerator Steps()
        {
            // The page may have stood open past the cup's end. This is tested before the player's
            // own right to enter, and the page is then loaded anew.
            if (cup.EndDate < TimeFunction.NowUnixTime)
            {
                yield return Root.Notice(Texts.Onl.CupHasEnded);
                LoadAnew();
            }
            else if (cup.UnplayableTimeExpireAt != NoRest)
                yield return Root.Notice(cup.UnplayableTimeExpireAt == Forever ? Texts.Onl.MayNotEnterCups : Texts.Onl.LeftCupTooOften);
            else
            {
                yield return Root.ShowModePressed();
                Root.Open<OnlineTournamentTop>();
            }
        }
    }

    private void LoadAnew()
    {
        // Forgets the top info before the page opens again, since Load of the new page asks for
        // it. Opening the same page is also what makes the tag test in DoneStart true the next
        // time.
        MatchingCutin.ForgetTopInfo();
        Root.Open<OnlineBattleTop>();
    }
}
