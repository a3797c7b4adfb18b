/*
 * Shows one running lesson over the yard: its trainee, helpers, progress and expected levels.
 * Setting must name the spot before Load asks the server for the lesson; Show then fills the page
 * and starts the trainee's practice. OnUpdate calls ShowProgress whenever the whole seconds left
 * change. Finish only sets IsFinished and closes the page, and TrainingFieldSelect reads that flag
 * and does the collecting.
 */
using Vortan.Api;

namespace Vortan.Game.Growth;

/// <summary>A running lesson, and the way to end it early.</summary>
public sealed class TrainingInfo(PageFrame frame) : OverPage(frame)
{
    private const float PanelHeight = 416,
        HelpersHeight = 150;
    private const int PlaceSize = 170;

    /// <summary>What a fighter practises, in turn.</summary>
    private static readonly string[] practice = ["Attack1", "LeftStep", "Attack1", "Charge"];

    /// <summary>
    /// Zero means that no spot was set; Load then asks nothing and the lesson stays null.
    /// </summary>
    private int spotId;
    /// <summary>
    /// The SecondsLeft value last drawn. It stays at -1 once the lesson is over, so OnUpdate draws
    /// the end once and then rests.
    /// </summary>
    private long shownSeconds;
    /// <summary>
    /// Kept so that Show can stop the old routine before it starts another; two of them would steer
    /// the same figure.
    /// </summary>
    private Routine? training;
    /// <summary>
    /// Null until the server has answered. Show and OnUpdate leave the progress alone until then.
    /// </summary>
    private GetTrainingProgressInfoResponse? lesson;

    public required FigureView figure { get; init; }

    /// <summary>Where the fighter learns.</summary>
    public required FrameIcon place { get; init; }

    /// <summary>Who can learn there, and for how long.</summary>
    public required Text terms { get; init; }
    public required Image panel { get; init; }
    public required Text learnt { get; init; }

    /// <summary>The fighter's level at the start, and after the whole lesson.</summary>
    public required Text levels { get; init; }
    public required CommonGage gauge { get; init; }

    /// <summary>What the whole lesson adds to the fighter's experience.</summary>
    public required CharacterExpGageController experience { get; init; }
    public required Text rest { get; init; }
    public required FrameIcon[] partners { get; init; }
    public required ButtonExpansion finishButton { get; init; }
    public required Text startButtonText { get; init; }

    [Screen("TrainingInfo")]
    private static SceneObject View(UiKit ui)
    {
        TrainingInfo page = null!;
        var figure = ui.Figure(1080, 1060);
        var (place, terms) = (ui.FrameIcon(PlaceSize), ui.Label("", Style.Caption, Tint.Soft, 700, Align.Right));
        UiKit.TopLeft(place, 56, 20).SetParent(figure.Owner);
        var (learnt, rest) = (ui.Label("", Style.Cell, Tint.Text, 590), ui.Label("", Style.Caption, Tint.Soft, 920));
        var levels = ui.Label("", Style.Cell, Tint.LimeText, 330, Align.Right);
        learnt.Overflow = levels.Overflow = Overflow.Fit;
        var (gauge, experience) = (ui.GaugeBar(930, 34, (Tint.LimeHigh, Tint.Lime), 0), ui.ExpGauge(930, Tint.Text));
        // There are always five icons. Show switches on as many as the spot allows, counted from
        // the first.
        var partners = Enumerable.Range(0, 5).Select(_ => ui.FrameIcon(130)).ToArray();
        var helpers = ui.Row(16, [.. partners.Select(static icon => (Element)icon)]);
        helpers.Get<LayoutGroup>()!.Align = new(0, .5f);
        var panel = ui.Surface(
            Surfaces.Paper(),
            1024,
            PanelHeight,
            UiKit.TopLeft(learnt, 46, 26),
            UiKit.TopLeft(levels, 646, 26),
            UiKit.TopLeft(gauge, 46, 96),
            UiKit.TopLeft(rest, 46, 146),
            UiKit.TopLeft(terms, 276, 146),
            UiKit.TopLeft(experience.Owner, 46, 196),
            UiKit.TopLeft(helpers, 46, 256)
        );
        var (finish, about) = (
            ui.Button(Texts.Tra.StopLesson, out var finishWords, ButtonLook.Night, 560, 112),
            ui.IconButton("info", size: 112)
        );
        // Reads the page and its spot at the click, so an id given by Setting after the page was
        // built is the one used.
        about.onClick += () => page.Root.Open<TrainingFieldInfoDialog>(dialog => dialog.Setting(page.spotId));
        return ui.Page(
            PageKind.Over,
            Texts.GameModeName.Yard,
            frame =>
                page = new TrainingInfo(frame)
                {
                    figure = figure,
                    place = place,
                    terms = terms,
                    panel = panel,
                    learnt = learnt,
                    levels = levels,
                    gauge = gauge,
                    experience = experience,
                    rest = rest,
                    partners = partners,
                    finishButton = finish,
                    startButtonText = finishWords,
                },
            figure,
            panel,
            ui.Row(24, finish, about)
        );
    }

    /// <summary>The player wants the result.</summary>
    public bool IsFinished { get; private set; }

    public void Setting(int trainingId) => spotId = trainingId;

    protected override void OnCreate()
    {
        base.OnCreate();
        finishButton.onClick += () => Run(Finish());
    }

    protected override IEnumerator Load()
    {
        if (spotId == 0)
            yield break;
        yield return Server.GetTrainingProgressInfo(new GetTrainingProgressInfoRequest(0, spotId), answer => lesson = answer);
    }

    protected override void Show()
    {
        // Set before the null check, so the page has its title even without an answer from the
        // server.
        Title = Words.Of(World, Kind.TRAIN_SPOT_NAME, TrainingFieldSelect.RowOf(spotId).training_spot_name_id);
        if (lesson == null)
            return;
        var spot = TrainingFieldSelect.RowOf(spotId);
        TrainingFieldSelect.ShowPlace(place, spot);
        // Taken from the start and end of this lesson and not from the spot's master data, whose
        // duration the yard works out for the present moment.
        var whole = TimeFunction.FromUnixTime(lesson.TrainingEndDate) - TimeFunction.FromUnixTime(lesson.TrainingStartDate);
        terms.Content = $"{TimeFunction.GetDurationString(whole)}  ·  {TrainingFieldSelect.ConditionOf(World, spot)}";
        training?.Stop();
        training = Run(ShowTrainee(lesson.TrainingCharacterId, lesson.TrainingEndDate));
        Count = Words.Of(World, Texts.Tra.WhoTrains, Words.Of(World, Kind.CHARACTER_NAME, lesson.TrainingCharacterId));
        foreach (var (i, icon) in partners.Index())
        {
            icon.Owner.Active = i < spot.training_max_partner_num;
            // Past the end of the list the id is 0, which counts as an empty place just like a
            // stored 0. With three places and the ids 12 and 0, the first icon shows fighter 12,
            // the next two are empty and the last two are hidden.
            if (lesson.TrainingPartnerCharactersId.ElementAtOrDefault(i) is > 0 and var id)
                icon.ShowOwn(id);
            else
                icon.ShowEmpty();
        }
        // The first icon is off only if the spot allows no helpers; the panel then shrinks to 416
        // - 150 = 266. Arrange has to follow, since the height may have changed.
        panel.Owner.Rect.Height = PanelHeight - (partners[0].Owner.Active ? 0 : HelpersHeight);
        Arrange();
        ShowProgress(lesson);
    }

    /// <summary>From the soles to the tip of whatever stands out above the head, also in a blow. The fighter is glad when the time is up.</summary>
    private IEnumerator ShowTrainee(int fighter, long end)
    {
        const string Idle = "Idle",
            Joy = "HomeCheer";
        const float Distance = 4.4f,
            Middle = .75f,
            Rest = .8f;
        // SecondsLeft gives 0 during the last second and -1 only from the end on, hence the test
        // for less than zero.
        bool IsOver() => SecondsLeft(end) < 0;
        yield return figure.Show(fighter, Idle, 6);
        // The camera looks level at height .75 from 4.4 away. The angle 2 * atan(.75 / 4.4), about
        // 19.3 degrees, covers the heights from 0 to 1.5 at that distance. Each clip that can play
        // is passed along, so change this list together with the clips.
        figure.Frame(
            new(0, Middle, Distance),
            new(0, Middle, 0),
            float.RadiansToDegrees(2 * MathF.Atan(Middle / Distance)),
            isWhole: true,
            [Idle, Joy, .. practice]
        );
        // A lesson that was already over when the figure appeared leaves it idle; the joy is for
        // an end that comes while the player watches.
        if (IsOver())
            yield break;
        for (var turn = 0; !IsOver(); turn++)
        {
            // Each turn is a rest of .8 seconds and then one clip. Both waits also end with the
            // lesson, so the joy can cut a movement short.
            var pause = World.Clock.Time + Rest;
            yield return Wait.Until(() => IsOver() || World.Clock.Time >= pause);
            if (IsOver())
                break;
            // The remainder repeats the four clips in order: turn 4 plays the first one again.
            figure.Play(practice[turn % practice.Length], thenLoop: Idle);
            yield return Wait.Until(() => IsOver() || !figure.IsActing);
        }
        figure.Play(Joy, thenLoop: Idle);
    }

    /// <summary>The numbers go on while the page is open.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (lesson != null && SecondsLeft(lesson.TrainingEndDate) != shownSeconds)
            ShowProgress(lesson);
    }

    /// <summary>Whole seconds, or -1 when the lesson is over.</summary>
    internal static long SecondsLeft(long endDate) => endDate - TimeFunction.NowUnixTime is > 0 and var left ? left / 1000 : -1;

    private void ShowProgress(GetTrainingProgressInfoResponse lesson)
    {
        // Stored before drawing, so OnUpdate stays quiet until the next second.
        shownSeconds = SecondsLeft(lesson.TrainingEndDate);
        var (now, spot) = (TimeFunction.NowUnixTime, TrainingFieldSelect.RowOf(spotId));
        // A lesson from 1000 to 5000 is at .25 when the clock shows 2000. The divisor is at least
        // 1, so equal dates cannot divide by zero, and the clamp keeps the gauge in range before
        // the start and after the end.
        var progress = Math.Clamp(
            (now - lesson.TrainingStartDate) / (double)Math.Max(1, lesson.TrainingEndDate - lesson.TrainingStartDate),
            0,
            1
        );
        // The same formula gives the gain so far and, with a share of 1, the whole gain. Empty
        // helper places, stored as ids of zero or less, are left out.
        int LearntAt(double share) =>
            TrainingFieldSelect.GainOf(
                spot,
                lesson.TrainingCharacterId,
                lesson.TrainingPartnerCharactersId.Where(static id => id > 0),
                share
            );
        gauge.Setup((float)progress);
        learnt.Content = Words.Named(
            World,
            Texts.Tra.LearntSoFar,
            $"{Numbers.Grouped(LearntAt(progress))} / {Numbers.Grouped(LearntAt(1))}"
        );
        // If the player's units hold no such fighter, the level text and the experience gauge stay
        // as they are.
        if (Player.unit.GetUnit(lesson.TrainingCharacterId) is { } unit)
        {
            levels.Content = TrainingFieldSelect.LevelsOf(World, unit, LearntAt(1));
            var fighter = Rise.Fighter(unit);
            experience.LevelLimit = fighter.level_max;
            experience.SetupAddExpGage(fighter.character_rarity, unit.exp, unit.exp + LearntAt(1));
        }
        // The button and the remaining time use the same test, so both change at the very moment
        // the lesson ends.
        startButtonText.Content = Words.Of(World, now >= lesson.TrainingEndDate ? Texts.Tra.CollectLesson : Texts.Tra.StopLesson);
        rest.Content =
            now >= lesson.TrainingEndDate
                ? Words.Of(World, Texts.Tra.LessonOver)
                : TimeFunction.GetTimeSpanString(TimeFunction.FromUnixTime(lesson.TrainingEndDate) - TimeFunction.NowDateTime);
    }

    private IEnumerator Finish()
    {
        // A lesson that never loaded counts as unfinished, so the player is asked in that case
        // too. Any answer but yes leaves the page open.
        if (lesson == null || TimeFunction.NowUnixTime < lesson.TrainingEndDate)
        {
            var sure = Root.ConfirmLoss(Words.Of(World, Texts.Tra.ConfirmStop));
            yield return sure;
            if (!sure.IsYes)
                yield break;
        }
        // The list collects: this page would come back after the result, with levels counted from the new one.
        IsFinished = true;
        // Comes after the flag, because the yard reads IsFinished when this page is done.
        SceneCloseAction();
    }
}
