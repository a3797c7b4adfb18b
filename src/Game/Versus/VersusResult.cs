/*
 * Shows how an online battle ended, what it was worth and who fought. VersusParts builds the
 * elements that both result pages share, VersusResult runs the course, and the two pages at the
 * end supply the battle's number, its points and its rewards. Load takes the current match, and
 * Show fills the page with what is known. Tell plays the outcome at once, waits for the servers,
 * calls Show again if the list wasn't there yet, and then lets the points run. Show can therefore
 * run twice and must not undo an entrance that has begun.
 */
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;
using Vortan.Game.Items;
using Vortan.Game.Results;
using Vortan.Matches;

namespace Vortan.Game.Versus;

/// <summary>What the results of a ranked and of a cup battle have in common.</summary>
public sealed record VersusParts(
    Image Ground,
    SceneObject Waiting,
    FigureView Fighters,
    PhotoStudio Studio,
    SunFlash Light,
    Confetti Confetti,
    Text Banner,
    AnimationContller Outcome,
    Text Opponent,
    TextCountUp Total,
    Text Summary,
    AnimationContller Rank,
    ThingList<object> Lines,
    ButtonExpansion Message,
    SceneObject Answers
)
{
    /// <param name="Points">Stand there in place of the count.</param>
    private sealed record Line(string Words, string Count = "", ItemParamData? Thing = null, int? Points = null);

    private const float FightersHeight = 560,
        BannerHeight = 150;

    public const string RankUp = "resultonline_rankchange_up",
        RankDown = "resultonline_rankchange_down";

    /// <summary>The word of the outcome drops onto the picture.</summary>
    internal const float FallTime = .25f;

    /// <summary>So much of their height others may take. A longer list is scrolled.</summary>
    internal const float MostRoom = 150;

    /// <summary>
    /// The page is built after its parts, so they get a function instead of the page. It must not
    /// be called before the page exists; the buttons call it when they are pressed.
    /// </summary>
    public static VersusParts Make(UiKit ui, Func<VersusResult> page)
    {
        var waiting = ui.WaitingKite(() => page().isSceneEnable);
        const float Height = FightersHeight;
        var (fighters, light, confetti) = (ui.Figure(1024, Height), ui.SunFlash(1300), ui.Confetti(110));
        var banner = ui.Label("", Style.Result with { Outline = 8 }, Tint.LimeHigh, 1000, Align.Center);
        // Show and the state "in" work on this group's alpha. Without it Show would fail on null.
        banner.Owner.Add(new CanvasGroup());
        // Fades in within a tenth of a second while it shrinks from 2.4 times its size. Enter
        // waits for the same FallTime before it turns to the list.
        var outcome = ui.States(banner.Owner, ("in", Move.Fade(0, 1, .1f).With(Move.Scale(2.4f, 1, FallTime, Eases.InCubic))));
        var stage = ui.Node(
            "stage",
            1024,
            Height + BannerHeight,
            UiKit.At(light, .5f, .5f, 0, 100),
            UiKit.TopLeft(fighters, 0, 0),
            UiKit.At(ui.Surface(Surfaces.Slat("result ledge", 14, (Tint.LimeHigh, Tint.Lime)), 1000, 14), .5f, 0, 0, BannerHeight + 1),
            UiKit.At(banner, .5f, 0, 0, 72),
            UiKit.At(confetti, .5f, .5f)
        );
        var (opponent, summary) = (
            ui.Label("", Style.Cell, Tint.Mist, 1000, Align.Center),
            ui.Label("", Style.Name, Tint.Gold, 1000, Align.Center)
        );
        opponent.Overflow = Overflow.Wrap;
        // The states move the summary's own object, so the line with the rank jumps or grows
        // itself.
        var rank = RankStates(ui, summary.Owner);
        var total = ui.CountUp(0, new TextStyle(110, 900) { Lean = .2f }, Tint.LimeHigh, 1000, Align.Center);
        var lines = ui.Rows<object>(
            static (line, row) =>
            {
                // Line is private, so the public list is one of plain objects. Whoever fills it
                // must pass Line, as Fill does, or this cast fails.
                var (words, count, thing, points) = (Line)line;
                row.Show(words).Count(count);
                // Null and 0 differ here: null means a row without points, while a sum of 0 is
                // still written.
                if (points is { } gain)
                    row.CountGain(gain);
                if (thing != null)
                    row.Picture(icon => icon.ShowItem(thing.ItemType, thing.ItemId));
                if (thing is { BonusCount: > 0 })
                    row.Tag(Words.Of(row.World, Texts.Com.Bonus), isGood: true);
            },
            height: 104
        );
        // This group serves two ends: its alpha fades the list in, and BlocksTouches keeps taps
        // away until the counting is over.
        lines.Owner.Add(new CanvasGroup());
        var message = ui.Button(Texts.Onl.Praise, ButtonLook.Light, 330, 112, "heart");
        var next = ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 658, 112, "next");
        message.onClick += () => page().Praise();
        next.onClick += () => page().Close(isAgain: false);
        var answers = ResultShow.Buttons(ui, ui.Answers(message, next));
        ResultShow.Foot(ui, answers);
        return new VersusParts(
            ui.Backdrop(Grounds.Indoors),
            waiting,
            fighters,
            fighters.Owner.Add(new PhotoStudio { Figures = fighters }),
            light,
            confetti,
            banner,
            outcome,
            opponent,
            total,
            summary,
            rank,
            lines,
            message,
            answers
        );
    }

    /// <summary>How a word about a better or a lower rank comes.</summary>
    public static AnimationContller RankStates(UiKit ui, SceneObject word) =>
        ui.States(word, (RankUp, Move.Scale(2.4f, 1, .5f, Eases.OutBack)), (RankDown, Move.Scale(.4f, 1, .5f, Eases.OutCubic)));

    /// <summary>
    /// The banner's parent is the stage, which also holds the fighters, the light and the confetti.
    /// The ranked page puts its gauge between Head and Rest.
    /// </summary>
    public Element[] Head => [Waiting, Banner.Owner.Parent!, Opponent, Total, Summary];
    public Element[] Rest => [Lines, Answers.Parent!];

    /// <summary>Metres between them: a scarf that flies to the side stays off the neighbour's face.</summary>
    private const float Apart = 1.1f;

    /// <summary>Those who fought stand there, whatever came of it.</summary>
    public IEnumerator Gather(OnlineMatch match)
    {
        // A draw, an undecided battle and one without an ending yet share the serious pose.
        IReadOnlyList<string> states = match.Ending switch
        {
            Result.Win => ["HomeIdle"],
            Result.Lose or Result.Unjust or Result.Surrendered => FigureView.Beaten,
            _ => ["TalkSerious"],
        };
        // The light is off unless Cheer turns it on, so Cheer has to come after Gather.
        Light.Owner.Active = false;
        // Without a setting the team is empty. The battle itself is handed over just for a win.
        yield return Studio.Gather(
            [.. (match.Setting?.playerTeam.battleCharacters ?? []).Select(static fighter => (int)fighter.character_id)],
            states,
            Apart,
            won: match.Ending == Result.Win ? match.Fought : null
        );
        // Frame reads the top of the figures, so they must be standing there first.
        Frame();
    }

    /// <summary>Where more is told below them, they stand further away.</summary>
    public void LeaveRoom(float height)
    {
        // The stage shrinks with the figures, and the banner's strip keeps its 150. With height =
        // 150 the figures get 410 and the stage 560. Each call starts from the full height, so
        // repeated calls don't add up.
        Fighters.Owner.Rect.Height = FightersHeight - height;
        Banner.Owner.Parent!.Rect.Height = FightersHeight - height + BannerHeight;
        UiKit.TopLeft(Fighters, 0, 0);
    }

    public void Cheer()
    {
        Light.Owner.Active = true;
        Light.PlayStart();
        Confetti.Burst(strength: 1.5f);
        Studio.Play();
    }

    /// <summary>From the knees to the highest hair, which may fly up.</summary>
    private void Frame()
    {
        const float Knees = .46f,
            Usual = 2.1f,
            Flying = .15f,
            Away = 4.4f;
        // The picture reaches at least 2.1 high. Figures taller than 1.95 raise that, since .15 is
        // added for flying hair.
        var top = MathF.Max(Usual, Fighters.Top + Flying);
        var (middle, half) = ((top + Knees) / 2, (top - Knees) / 2);
        // The camera looks level from the middle height, so half the picture over the distance
        // gives half the angle. For a top of 2.1 the middle is 1.28, half is .82, and the angle is
        // about 21 degrees.
        Fighters.Look(new(0, middle, Away), new(0, middle, 0), float.RadiansToDegrees(2 * MathF.Atan(half / Away)));
    }

    /// <summary>Rewards, the points that the battle brought one by one, their sum, and coins.</summary>
    /// <param name="points">Those of 0 are left out.</param>
    public void Fill(World world, Gains gains, int sum, params IEnumerable<(TextId Words, int Points)> points) =>
        Lines.Show([
            .. gains.Things.Select(static thing => new Line(
                Things.GetItemName(thing.itemParam.ItemType, thing.itemParam.ItemId),
                $"×{thing.itemParam.Count}",
                thing.itemParam
            )),
            // The cup pays in points only.
            .. gains is { Things.Count: 0, Coins: not null } ? [new Line(Words.Of(world, Texts.Btl.NothingFound))] : Array.Empty<Line>(),
            .. points
                .Where(static row => row.Points != 0)
                .Append((Words: Texts.Onl.PointsTogether, Points: sum))
                .Select(row => new Line(Words.Of(world, row.Words), Points: row.Points)),
            .. gains.AllCoins > 0
                ?
                [
                    new Line(
                        Words.Of(world, Texts.Btl.CoinsGained),
                        $"+{Numbers.Grouped(gains.AllCoins)}",
                        new ItemParamData(ItemCategory.Type.QUIB, 0, 0)
                    ),
                ]
                : Array.Empty<Line>(),
            .. gains.BonusCoins > 0
                ? [new Line(Words.Of(world, Texts.Com.Bonus), $"+{Numbers.Grouped(gains.BonusCoins)}")]
                : Array.Empty<Line>(),
        ]);
}

/// <summary>Who won, and what it was worth.</summary>
public abstract class VersusResult(PageFrame frame) : ResultPage(frame)
{
    /// <summary>How the page looks and sounds.</summary>
    private sealed record Verdict(TextId Banner, SystemCue Cue, MenuSounds.BgmState Music);

    private static readonly Verdict won = new(Texts.Onl.Win, SystemCue.sys_result_pvp_win, MenuSounds.BgmState.BattleResult_Win),
        lost = new(Texts.Onl.Lose, SystemCue.sys_result_pvp_lose, MenuSounds.BgmState.BattleResult_Lose),
        drawn = new(Texts.Onl.Draw, SystemCue.sys_result_pvp_draw, MenuSounds.BgmState.BattleResult_Draw);

    /// <summary>As long as the gauge needs for one rank.</summary>
    protected const float CountTime = .5f;
    private const float TuneSeconds = 1.2f;
    /// <summary>
    /// The name of the list's fade, by which ShowList can stop it.
    /// </summary>
    private const string Light = "list";

    public required VersusParts parts { get; init; }
    public override SceneObject answers => parts.Answers;

    protected OnlineMatch? Match { get; private set; }
    /// <summary>
    /// Set when the wait is over and the match still isn't counted. It makes Show take away the
    /// sign of waiting.
    /// </summary>
    private bool isGivenUp;

    /// <summary>The outcome comes first, then the list. Null before, so that a late answer doesn't repeat it.</summary>
    private Routine? entrance;

    /// <summary>
    /// No ending yet also gives the drawn verdict, but Show hides the banner in that case.
    /// </summary>
    private Verdict Ending =>
        Match?.Ending switch
        {
            Result.Win => won,
            Result.Lose or Result.Unjust or Result.Surrendered => lost,
            _ => drawn,
        };

    /// <summary>The server's number of the battle; none when it did not answer.</summary>
    protected abstract long? UserOnlineBattleId { get; }
    /// <summary>
    /// Show calls this when UserOnlineBattleId is there, so an implementation may rely on the
    /// reward that the number comes from.
    /// </summary>
    protected abstract void ShowPoints();

    /// <summary>What the player gets to see beside the points.</summary>
    protected abstract IEnumerator TellRewards();

    /// <summary>Runs the points with their sound, after the tune of the outcome: a new rank has a tune, too. A tap ends it.</summary>
    protected IEnumerator CountPoints(Action<Action> count)
    {
        // The two steps run in turn: first the pause for the tune, then the count. Each has its
        // own way to be cut short: ShowList brings the whole list at once, and Total.Stop ends the
        // running number.
        yield return new ResultShow(this, tapAfter: 0).Run(
            new ResultShow.Step(onDone => Run(HearTune(onDone)), ShowList),
            new ResultShow.Step(
                onDone =>
                {
                    General.Sounds.Play(SystemCue.sys_result_pvp_rp);
                    count(onDone);
                },
                parts.Total.Stop
            )
        );
        // A tap can end the count before its sound is over, so the sound is stopped by hand.
        General.Sounds.Stop(SystemCue.sys_result_pvp_rp);

        static IEnumerator HearTune(Action onDone)
        {
            yield return Wait.Seconds(TuneSeconds);
            onDone();
        }
    }

    protected override IEnumerator Load()
    {
        Match = OnlineMatch.Current;
        Root.State<LastFrame>().Show(parts.Ground, isFought: Match?.Fought != null);
        if (Match != null)
            yield return parts.Gather(Match);
    }

    protected override void Show()
    {
        base.Show();
        // Without a match this is true as well, so a page opened without a battle shows no sign of
        // waiting.
        var isCounted = Match is not { IsCounted: false } || isGivenUp;
        // Counted is not enough: after a failed answer there is no number, and total, summary,
        // list and message stay hidden.
        var isKnown = isCounted && UserOnlineBattleId != null;
        parts.Waiting.Active = !isCounted;
        foreach (var part in new Component[] { parts.Total, parts.Summary, parts.Lines, parts.Message })
            part.Owner.Active = isKnown;
        // Each Show locks the list again; ShowOffered opens it.
        LetTouch(false);
        // This hides the whole stage with the fighters, not just the word, as long as the ending
        // is unknown.
        parts.Banner.Owner.Parent!.Active = parts.Opponent.Owner.Active = Match?.Ending != null;
        parts.Banner.Content = Words.Of(World, Ending.Banner);
        parts.Banner.Color = Style.Color(Ending == won ? Tint.LimeHigh : Tint.Mist);
        // Once the entrance runs, its alpha must be left alone, or a late answer would make the
        // banner vanish again.
        if (entrance == null)
            parts.Banner.Owner.Get<CanvasGroup>()!.Alpha = parts.Lines.Owner.Get<CanvasGroup>()!.Alpha = 0;
        // The plain words are for a real opponent. With a replaced one, a known loss at 0 base
        // points gets its own words; without a rating reward that case can't match, and the
        // general words are used.
        var against =
            Match?.Fought is not { isOpponentReplaced: true } ? Texts.Onl.AgainstWhom
            // It does count if the opponent won against a computer, too, and has reported that first.
            : isKnown && Ending == lost && Match.RatingReward is { BaseResultPoint: 0 } ? Texts.Onl.LostToStandIn
            : Texts.Onl.AgainstStandIn;
        parts.Opponent.Content = Match?.Opponent is { } opponent ? Words.Of(World, against, opponent.Name) : "";
        // The doubled braces leave {0:#,0} in the text, where the running number is put in later
        // with its thousands parted.
        parts.Total.format = $"{{0:#,0}}<size=42%> {Words.Of(World, Texts.Onl.PointsInAll)}</size>";
        if (isKnown)
            ShowPoints();
        // Comes last, because the space needed depends on which parts are shown and what they say.
        GiveRoom();
    }

    private IEnumerator Enter()
    {
        const float LightTime = .3f;
        parts.Outcome.Play("in");
        yield return Wait.Seconds(VersusParts.FallTime);
        // The list turns active when Show knows the result, which may be long after the banner
        // fell. Enter runs beside Tell, so this wait holds nothing up.
        while (!parts.Lines.Owner.Active)
            yield return null;
        var list = parts.Lines.Owner.Get<CanvasGroup>()!;
        yield return Tween.Between(this, 0, 1, LightTime, alpha => list.Alpha = alpha, name: Light);
    }

    private void ShowList()
    {
        // The entrance is stopped before its fade; otherwise it could still start the fade after
        // the list was set to full.
        Stop(entrance);
        Tween.Stop(Owner, Light);
        parts.Lines.Owner.Get<CanvasGroup>()!.Alpha = 1;
    }

    protected override void ShowOffered() => LetTouch(true);

    /// <summary>A tap that hurries the counting opens nothing.</summary>
    private void LetTouch(bool isOn) => parts.Lines.Owner.Get<CanvasGroup>()!.BlocksTouches = isOn;

    /// <summary>Those who fought stand as large as everything else lets them.</summary>
    private void GiveRoom()
    {
        // The excess is measured at full height first, so an earlier shrinking doesn't distort it.
        // An excess of 80 takes 80 from the fighters; one of 300 takes 150, and the list scrolls.
        parts.LeaveRoom(0);
        Arrange();
        parts.LeaveRoom(Math.Clamp(Excess, 0, VersusParts.MostRoom));
        Arrange();
    }

    protected override IEnumerator Tell()
    {
        // Opened without a battle there is nothing to wait for.
        if (Match == null)
        {
            yield return Offer();
            yield break;
        }
        // The outcome is told before the servers answer, so the player doesn't wait for it. A
        // battle that was closed has none to tell.
        if (!IsClosed(Match))
            TellOutcome(Match);
        yield return Match.WaitForReward();
        // Asked a second time, since the failure may arrive during the wait. The player is then
        // led to the online page, and no buttons are offered.
        if (IsClosed(Match))
        {
            yield return Root.Notice(Match.Failure == OnlineMatch.LeftCupBattle ? Texts.Onl.BattleClosed : Texts.Err.BattleClosed);
            Root.Open<OnlineBattleTop>();
            yield break;
        }
        // Must be set before the Show below, which reads it.
        isGivenUp = !Match.IsCounted;
        // If the result was known before the page appeared, it is shown already. Another Show would repeat its entrance.
        if (!parts.Lines.Owner.Active)
            Show();
        // Without a number there are no rewards to tell. A failure of 0 and any other failure get
        // different words.
        if (UserOnlineBattleId == null)
            yield return Root.Notice(Match.Failure == 0 ? Texts.Onl.NotCounted : Texts.Onl.NeverCounted);
        else
            yield return TellRewards();
        yield return Offer();
    }

    /// <summary>The battle broke off before it was one.</summary>
    private static bool IsClosed(OnlineMatch match) => match.Failure is OnlineMatch.BattleClosed or OnlineMatch.LeftCupBattle;

    private void TellOutcome(OnlineMatch match)
    {
        General.Sounds.Play(Ending.Cue);
        // From here on entrance is not null, and a later Show leaves the banner's alpha alone.
        entrance = Run(Enter());
        // A match may be decided before the fighters are in the ring.
        General.Sounds.PlayBgm(Ending.Music);
        if (Ending == won)
            parts.Cheer();
        // Ranked battles alone raise this event. Unjust and surrendered endings are neither win
        // nor draw in it, just like a loss.
        if (match.Type == Data.Save.OnlineBattleType.Rating)
            PlayerEvents.Current.Raise(
                new OnlineBattleEnded(IsTandem: false, match.Ending == Result.Win, LevelId: 0, IsDraw: match.Ending == Result.Draw)
            );
    }

    protected override IEnumerator Leave()
    {
        Root.Back();
        yield break;
    }

    internal void Praise()
    {
        // Without a battle number a press does nothing. The dialog gets the means to disable the
        // button, so the page needn't ask whether a message was sent.
        if (UserOnlineBattleId is { } battle)
            Run(
                OnlineBattleMessageDialog.OpenOnlineBattleMessageDialog(
                    battle,
                    isFriendBattle: false,
                    () => parts.Message.Disable(isForce: true)
                )
            );
    }
}

/// <summary>What a ranked or free fight was worth: points, one by one, and the rank that follows.</summary>
public sealed class BattleResultOnline(PageFrame frame) : VersusResult(frame)
{
    /// <summary>
    /// ShowPoints sets isAfterUp for ShowEnd to use. isRankAnimation is never set back, so a page
    /// plays one rank change at most.
    /// </summary>
    private bool isAfterUp,
        isRankAnimation;

    public required RatingPointGageController gageController { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<OnlineBattleTop>();
    protected override long? UserOnlineBattleId => Match?.RatingReward?.UserOnlineBattleId;

    [Screen("BattleResultOnline")]
    private static SceneObject View(UiKit ui)
    {
        // Stays null until the frame's function runs; the parts hold a function that reads this
        // variable, not its present value.
        BattleResultOnline page = null!;
        var (parts, gauge) = (VersusParts.Make(ui, () => page), RatingPointGageController.Make(ui));
        return ui.Page(
            [parts.Ground],
            PageKind.Over,
            Texts.Onl.ResultTitle,
            frame =>
                page = new BattleResultOnline(frame)
                {
                    bgmState = (int)MenuSounds.BgmState.Skip,
                    parts = parts,
                    gageController = gauge,
                },
            [.. parts.Head, gauge, .. parts.Rest]
        );
    }

    /// <summary>
    /// Fills the list with the final gains, but sets total, rank and gauge to where they stood
    /// before the battle. CountUp then runs from there.
    /// </summary>
    protected override void ShowPoints()
    {
        var reward = Match!.RatingReward!;
        parts.Fill(
            World,
            Gains.Of(reward),
            reward.TotalGainPoint,
            (Texts.Onl.BasePoints, reward.BaseResultPoint),
            (Texts.Onl.StreakPoints, reward.StreakBonusPoint),
            (Texts.Onl.TrendPoints, reward.TrendBonusPoint),
            (Texts.Onl.BoostPoints, reward.BoostBonusPoint)
        );
        gageController.Owner.Active = true;
        isAfterUp = IsReached(reward.AfterRate, reward.AfterRank);
        // The state before is worked out backwards: 1250 points after a gain of 50 and rank 5
        // after a change of 1 give 1200 points and rank 4.
        var (points, rank) = (reward.AfterRate - reward.TotalGainPoint, reward.AfterRank - reward.RankDelta);
        var isBeforeUp = IsReached(points, rank);
        parts.Total.Setting(points);
        parts.Summary.Content = Words.Of(World, Texts.Onl.RankN, rank);
        gageController.Setup(isBeforeUp, isAfterUp);
        gageController.SetupGage(points, isBeforeUp);
    }

    /// <summary>
    /// Compares the rank that the points alone would give with the rank held. If no rank data is
    /// found the comparison with null is false, so the rank counts as not reached.
    /// </summary>
    private static bool IsReached(long points, int rank) =>
        UserDataRoot.Instance.userParameter.GetRatingBattleRankData(points, isNext: false, isUp: true)?.battle_rank >= rank;

    /// <summary>
    /// Writes the end state whether the count ran through, was tapped away or didn't run at all.
    /// </summary>
    private void ShowEnd(GetResultRatingBattleResponse reward)
    {
        parts.Summary.Content =
            reward.RankDelta != 0
                ? Words.Of(World, Texts.Onl.RankUp, reward.AfterRank - reward.RankDelta, reward.AfterRank)
                : Words.Of(World, Texts.Onl.RankN, reward.AfterRank);
        gageController.SetupGage(reward.AfterRate, isAfterUp);
    }

    /// <summary>The points run, and the way to the next rank with them.</summary>
    private void CountUp(GetResultRatingBattleResponse reward, Action onDone)
    {
        var rank = reward.AfterRank - reward.RankDelta;
        // The number and the gauge each report to Finish, and onDone must wait for the later of
        // them.
        var running = 2;
        // A fall to the lowest rank or a rise to the highest ends with that rank.
        var isAtEnd =
            reward is { RankDelta: < 0, AfterRank: 0 }
            || reward.RankDelta > 0 && UserDataRoot.Instance.userParameter.GetMasterRatingBattleRankData(reward.AfterRank + 1) == null;
        var before = reward.AfterRate - reward.TotalGainPoint;
        // Half a second for each rank passed and one more half for the part of a rank that
        // remains: two ranks up take 1.5 seconds, or 1 second if the second is the highest.
        // Without a change of rank it is half a second.
        parts.Total.Play(before, reward.AfterRate, Finish, CountTime * (Math.Abs(reward.RankDelta) + (isAtEnd ? 0 : 1)));
        gageController.SetupGage(before, reward.AfterRate, Pass, Finish);

        // The highest rank has no gauge to fill, only points.
        void Finish()
        {
            if (--running == 0)
                onDone();
        }

        void Pass()
        {
            // The gauge passes one rank at a time, up or down, so the text counts each of them:
            // from 4 to 6 it says 5, then 6.
            rank += Math.Sign(reward.RankDelta);
            parts.Summary.Content = Words.Of(World, Texts.Onl.RankN, rank);
            PlayRank(reward.RankDelta);
        }
    }

    /// <summary>Once, with the first new rank or after a tap.</summary>
    private void PlayRank(int change)
    {
        // Pass calls this at each new rank, and TellRewards once more at the end; the flag keeps
        // the tune and the jump from repeating.
        if (change == 0 || isRankAnimation)
            return;
        isRankAnimation = true;
        General.Sounds.Play(change > 0 ? SystemCue.sys_result_pvp_rankup : SystemCue.sys_result_pvp_rankdown);
        parts.Rank.Play(change > 0 ? VersusParts.RankUp : VersusParts.RankDown);
    }

    protected override void Show()
    {
        // The gauge is hidden before the base fills the page. If the result is known, ShowPoints
        // turns it on again within that call, in time for the room to be measured with it.
        gageController.Owner.Active = false;
        base.Show();
    }

    protected override IEnumerator TellRewards()
    {
        var reward = Match!.RatingReward!;
        if (reward.TotalGainPoint != 0)
        {
            yield return CountPoints(done => CountUp(reward, done));
            // A tap may end the count before any rank was passed, and then the change of rank
            // still gets its tune here.
            PlayRank(reward.RankDelta);
        }
        ShowEnd(reward);
        yield return Root.TellItems(Gains.Of(reward), ItemParameter.TAG_RATING_BATTLE_REWARD);
        // Each rank reached for the first time gets a dialog of its own, one after another; their
        // items are collected once, after the last.
        foreach (var rank in reward.FirstRankUpRewardList)
            yield return Root.Open<OnlineBattleRankUpReward>(dialog => dialog.Setting(rank));
        if (reward.FirstRankUpRewardList.Count > 0)
            yield return Root.ItemGetProc(ItemParameter.TAG_FIRST_RANKUP_REWARD, isShown: true);
    }
}

/// <summary>What a cup battle was worth, and how the cup goes for the player.</summary>
public sealed class BattleResultTournament(PageFrame frame) : VersusResult(frame)
{
    protected override BackSceneInfo Behind => BackSceneInfo.To<OnlineTournamentTop>();
    protected override long? UserOnlineBattleId => Match?.CupReward?.UserOnlineBattleId;

    [Screen("BattleResultTournament")]
    private static SceneObject View(UiKit ui)
    {
        BattleResultTournament page = null!;
        var parts = VersusParts.Make(ui, () => page);
        return ui.Page(
            [parts.Ground],
            PageKind.Over,
            Texts.Onl.ResultTitle,
            frame => page = new BattleResultTournament(frame) { bgmState = (int)MenuSounds.BgmState.Skip, parts = parts },
            [.. parts.Head, .. parts.Rest]
        );
    }

    /// <summary>
    /// The gain is put together from its three parts, and is 0 without a reward.
    /// </summary>
    private int AcquisitionTP => Match?.CupReward is { } reward ? reward.BasePoint + reward.StreakBonus + reward.OpponentBonus : 0;
    /// <summary>
    /// With 1000 points in all and a gain of 130 the count starts at 870. It can't start below 0,
    /// even if the gain is larger than the total.
    /// </summary>
    private int PointsBefore => Math.Max(0, (Match?.CupReward?.TotalTp ?? 0) - AcquisitionTP);

    protected override void ShowPoints()
    {
        var reward = Match!.CupReward!;
        List<string> wins = [Words.Of(World, Texts.Onl.WinsN, Numbers.Grouped(reward.TotalWinCount))];
        // A streak is mentioned just when it brought points and its status is 1. A new record is
        // told within that, never by itself.
        if (reward is { StreakBonus: >= 1, StreakStatus: 1 })
        {
            wins.Add(Words.Of(World, Texts.Onl.WinsInARow, reward.StreakCount));
            if (reward.MaxStreakNewRecord == 1)
                wins.Add(Words.Of(World, Texts.Onl.NewRecord));
        }
        parts.Summary.Content = string.Join("  ", wins);
        parts.Total.Setting(PointsBefore);
        // Coins are null here, not 0, so Fill leaves out the line that says nothing was found.
        parts.Fill(
            World,
            new Gains(null, []),
            AcquisitionTP,
            (Texts.Onl.BasePoints, reward.BasePoint),
            (Texts.Onl.StreakPoints, reward.StreakBonus),
            (Texts.Onl.OpponentPoints, reward.OpponentBonus)
        );
    }

    protected override IEnumerator TellRewards()
    {
        // With a gain of 0 the total already stands at its end, so there is nothing to run.
        // Otherwise the count starts from the same number that ShowPoints has put there.
        if (AcquisitionTP != 0)
            yield return CountPoints(done => parts.Total.Play(PointsBefore, Match!.CupReward!.TotalTp, done, CountTime));
    }
}
