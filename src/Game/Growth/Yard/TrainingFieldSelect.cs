/*
 * Shows the yard's list of training spots and lets the player start, watch or collect lessons.
 * Load downloads the spots and books the reminders, Show fills the list from Spots, and DoneStart
 * collects whatever has finished, then downloads and shows again. A row leads to Go, which opens
 * the choice of a trainee for an idle spot, or the TrainingInfo page for a running one, and
 * collects the result. Between downloads, OnUpdate redraws the rows as the clock moves. A spot is
 * running when its CharacterId is above zero. TrainingInfo shares the static helpers for rows,
 * places, gains, levels and conditions.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Data.Characters;
using Vortan.Data.Device;
using Vortan.Game.Items;

namespace Vortan.Game.Growth;

/// <summary>The yard: what can be learnt, who trains, and what can be collected.</summary>
public sealed partial class TrainingFieldSelect(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Added to the spot id to make the reminder id, so spot 7 uses 2007 at each booking.
    /// </summary>
    private const int FirstReminder = 2000;

    /// <summary>
    /// The last sum worked out by OnUpdate. It serves only to notice a change and is not a time by
    /// itself.
    /// </summary>
    private long shownSeconds;

    public required BuffController buffController { get; init; }
    public required ThingList<TrainingSpotInfo> list { get; init; }

    [Screen("TrainingFieldSelect")]
    private static SceneObject View(UiKit ui)
    {
        // Set only when the page factory at the end runs. The row callbacks capture the variable,
        // not its value, so they work as long as none runs before the page exists.
        TrainingFieldSelect screen = null!;
        var ticker = ui.Ticker(1024);
        var list = ui.Rows<TrainingSpotInfo>(
            (spot, row) => screen.Fill(spot, row),
            spot =>
            {
                // The page of a running lesson also tells about the place.
                if (spot.CharacterId > 0)
                    screen.Run(screen.Go(spot));
                else
                    screen.Root.Open<TrainingFieldInfoDialog>(dialog => dialog.Setting(spot.TrainingSpotId));
            },
            spot => screen.Run(screen.Go(spot)),
            height: 210
        );
        return ui.Page(Texts.GameModeName.Yard, frame => screen = new(frame) { buffController = ticker, list = list }, ticker, list);
    }

    /// <summary>The first one if none was set.</summary>
    internal static training_master.Data RowOf(int spot) => Master.training_master.GetData(spot) ?? Master.training_master.data[0];

    protected override IEnumerator Load()
    {
        // Finished reads the player's spot data, so the download has to be through before it is
        // asked.
        yield return Refresh();
        // Results come before the notice of a new day.
        isCheckReturnTitle = !Finished.Any();
    }

    /// <summary>Loads all spots again, and books the reminders.</summary>
    private IEnumerator Refresh()
    {
        // Remind takes its end dates from the spot data, so it has to follow the download.
        yield return Root.DownloadTrainingSpot();
        Remind();
    }

    /// <summary>One reminder for fighters who are ready together, if the player wants it.</summary>
    public static void Remind()
    {
        var (player, world) = (UserDataRoot.Instance, World.Current);
        // Idle spots are passed as well, with 0 in place of an end date: spot 3 gives (2003, its
        // end date) while a lesson runs and (2003, 0) otherwise.
        QUILLocalPushController.RegisterAll(
            player.localSaveData.common.other.isTrainingNotice_,
            [
                .. player
                    .UserData.Training.GetSpotInfo()
                    .Select(static spot => (FirstReminder + spot.TrainingSpotId, spot.CharacterId > 0 ? spot.TrainingEndDate : 0)),
            ],
            Words.Of(world, Texts.Com.ReminderTitle),
            Words.Of(world, Texts.Com.YardReminder),
            NotificationKind.TRAINING_COMPLETE
        );
    }

    protected override void Show()
    {
        buffController.Setup(BuffFunction.GetBuffIds(BuffFunction.GameMode.Training));
        list.Show(Spots, Texts.Tra.NoLessons);
        Arrange();
    }

    /// <summary>What cannot be begun is left out: lessons that are used up, or whose whistles the player does not have.</summary>
    private IEnumerable<TrainingSpotInfo> Spots =>
        Player
            .Training.GetSpotInfo()
            .Where(static spot => spot.CharacterId > 0 || IsOffered(spot, RowOf(spot.TrainingSpotId)))
            .OrderByDescending(static spot => RowOf(spot.TrainingSpotId).sort_param)
            .ThenByDescending(static spot =>
                TimeFunction.GetUnixDateDateTime(RowOf(spot.TrainingSpotId).training_begin_date, isJSTString: true)
            )
            .ThenByDescending(static spot => spot.TrainingSpotId);

    /// <summary>
    /// A negative cost item means the spot takes no whistles, and a limit of zero or less is not
    /// checked. One whistle is enough to be listed, even if the price is 3; IsPlayable then asks
    /// for the full price. Running spots skip this test, so a lesson stays visible after its last
    /// whistle or its last try is spent.
    /// </summary>
    private static bool IsOffered(TrainingSpotInfo spot, training_master.Data row) =>
        (row.training_cost_item_id < 0 || Whistles(row) > 0)
        && (row.training_play_limit_daily <= 0 || spot.RemainingPlayCountDaily > 0)
        && (row.training_play_limit_total <= 0 || spot.RemainingPlayCountTotal > 0);

    /// <summary>
    /// Both callers rule out a negative cost item id before they ask.
    /// </summary>
    private static long Whistles(training_master.Data row) => Things.GetItemNum(ItemCategory.Type.TRAINING, row.training_cost_item_id);

    /// <summary>Finished lessons are shown first.</summary>
    public override void DoneStart()
    {
        base.DoneStart();
        Run(CollectFinished());

        IEnumerator CollectFinished()
        {
            // Copied at once, because Finished is a lazy query over the spots and the clock and
            // could give other ids when read again.
            int[] finished = [.. Finished];
            if (finished.Length == 0)
                yield break;
            // Read before collecting, so that the comparison afterwards shows whether this very
            // collection completed the tutorial step.
            var wasTaught = IsTaught;
            yield return Root.CollectTraining(finished);
            if (Root.activeScene != this)
                yield break;
            // The first lesson ends at home.
            if (!wasTaught && IsTaught)
            {
                Root.GoHome();
                yield break;
            }
            // Collecting changes the spots, so they are downloaded again before the list is
            // filled.
            yield return Refresh();
            Show();
        }
    }

    /// <summary>
    /// Spots lets each running lesson through, so no finished one is lost here. IsOver looks at the
    /// end date alone; the test of CharacterId keeps idle spots out.
    /// </summary>
    private IEnumerable<int> Finished =>
        Spots.Where(static spot => spot.CharacterId > 0 && IsOver(spot)).Select(static spot => spot.TrainingSpotId);

    private static bool IsTaught => Player.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.TRAINING_TOP);

    /// <summary>The player has the whistles for it.</summary>
    private static bool IsPayable(training_master.Data spot) =>
        !Purse.IsShort(new(ItemCategory.Type.TRAINING, spot.training_cost_item_id, spot.training_cost));

    internal static string TimeOf(training_master.Data spot) =>
        TimeFunction.GetDurationString(TimeSpan.FromSeconds(TrainingFunction.GetSeconds(Master, spot, TimeFunction.IsNow)));

    /// <summary>What the trainee gains, with an event's bonus.</summary>
    internal static int GainOf(training_master.Data spot, int trainee, IEnumerable<int> helpers, double share = 1) =>
        (int)(
            TrainingFunction.GetExpRate(Master, TimeFunction.IsNow)
            * TrainingFunction.GetTrainingValue(Master, spot, trainee, helpers, share)
        );

    /// <summary>The fighter's level now and after the lesson.</summary>
    internal static string LevelsOf(World world, UserData.UserUnit.UnitInfo trainee, int gain)
    {
        var fighter = Rise.Fighter(trainee);
        // Counts the level from the total experience without regard to the fighter's limit. With a
        // limit of 40 and a result of 43, the words show 40.
        var level = ExpTable.LevelOf(fighter.character_rarity, trainee.exp + gain);
        var words = Words.Of(
            world,
            Texts.Tra.LessonLevels,
            Numbers.Grouped(trainee.level),
            Numbers.Grouped(Math.Min(level, fighter.level_max))
        );
        // Reaching the limit exactly counts as being at it, so a result of 40 with a limit of 40
        // also gets the remark.
        return level < fighter.level_max ? words : $"{words}  ({Words.Of(world, Texts.Tra.LimitReached)})";
    }

    /// <summary>The times that are left go on.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Rises with every second of the clock, and with every second of a lesson: these can end at any moment.
        var seconds =
            TimeFunction.NowUnixTime / 1000
            - Player
                .Training.GetSpotInfo()
                .Where(static spot => spot.CharacterId > 0)
                .Sum(static spot => TrainingInfo.SecondsLeft(spot.TrainingEndDate));
        // At clock second 1000, lessons with 30 and 50 seconds left give 1000 - 80 = 920; a second
        // later it is 1001 - 29 - 49 = 923. A lesson that ends goes from 0 to -1 and changes the
        // sum too. Equal values mean that no shown time has moved, which spares a redraw in each
        // frame.
        if (seconds == shownSeconds)
            return;
        shownSeconds = seconds;
        list.Refresh();
    }

    /// <summary>
    /// The end itself counts as over. This says nothing about an idle spot, so check CharacterId
    /// first.
    /// </summary>
    private static bool IsOver(TrainingSpotInfo spot) => spot.TrainingEndDate <= TimeFunction.NowUnixTime;

    /// <summary>
    /// Asks for the full price, unlike IsOffered. Fill uses it to enable the start button and Go
    /// checks it again, so both follow the same rule.
    /// </summary>
    private static bool IsPlayable(TrainingSpotInfo spot) =>
        spot.RemainingPlayCountDaily > 0 && spot.RemainingPlayCountTotal > 0 && IsPayable(RowOf(spot.TrainingSpotId));

    internal static void ShowPlace(FrameIcon icon, training_master.Data spot)
    {
        // The icon is set up for the cost item first, and its art then gets the picture of the
        // place. Keep this order, or the item could take the place's art.
        icon.ShowThing(ItemCategory.Type.TRAINING, spot.training_cost_item_id);
        // Views of places fill their frame to its corners.
        icon.art.Image.Material = ArtViews.Kite(icon.size, icon.size, icon.size * .2f);
        icon.art.Show(TrainingHolder.GetAsset(spot.training_group_id));
    }

    /// <summary>
    /// Draws a row entirely from the spot's present state, so it can be run again for the same row.
    /// A running spot shows the trainee and the time left, an idle one its terms and conditions.
    /// </summary>
    private void Fill(TrainingSpotInfo spot, RowCell row)
    {
        var (master, isBusy) = (RowOf(spot.TrainingSpotId), spot.CharacterId > 0);
        var name = Words.Of(World, Kind.TRAIN_SPOT_NAME, master.training_spot_name_id);
        if (isBusy)
            row.Show(
                    name,
                    $"{Words.Of(World, Texts.Tra.WhoTrains, Words.Of(World, Kind.CHARACTER_NAME, spot.CharacterId))}\n{TimeFunction.GetTimeSpanString(LeftOf(spot))}",
                    IsOver(spot) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
                )
                .Picture(icon =>
                {
                    ShowPlace(icon, master);
                    icon.Guest(spot.CharacterId);
                })
                .Action(Words.Of(World, IsOver(spot) ? Texts.Tra.Collect : Texts.Tra.LessonInProgress));
        else
            row.Show(name, $"{TermsOf(master)}\n{ConditionOf(World, master)}")
                .Picture(icon => ShowPlace(icon, master))
                .Action(Words.Of(World, Texts.Tra.Start), IsPlayable(spot));
        // The smaller count is the one that binds: 2 left today and 5 in total gives 2. With both
        // limits negative there is no such note. The time limit appears only for event spots with
        // time remaining, and only if GetIsViewTimeSpan agrees. Without notes the joined text is
        // empty.
        string[] notes =
        [
            .. master.training_play_limit_daily >= 0 || master.training_play_limit_total >= 0
                ? new[] { Words.Of(World, Texts.Tra.TimesLeft, Math.Min(spot.RemainingPlayCountDaily, spot.RemainingPlayCountTotal)) }
                : [],
            .. master.training_type == (short)TrainingCategoryList.Type.Event
            && RestOf(master) is var rest
            && rest > TimeSpan.Zero
            && GeneralFunction.GetIsViewTimeSpan(rest)
                ? new[] { GeneralFunction.MakeTimeSpanText(World, rest, GeneralFunction.TimeSpanTextOption.Limit) }
                : [],
        ];
        row.Note(string.Join("  ·  ", notes));
        // Rows are filled repeatedly, so the component is looked up before one is added.
        row.action.Owner.GetOrAdd<FirstFocus>();
    }

    /// <summary>
    /// Held at zero once the lesson is over, so no negative time is shown.
    /// </summary>
    private static TimeSpan LeftOf(TrainingSpotInfo spot) =>
        IsOver(spot) ? TimeSpan.Zero : TimeFunction.FromUnixTime(spot.TrainingEndDate) - TimeFunction.NowDateTime;

    /// <summary>What a lesson brings and takes. Whistles that the player lacks are red.</summary>
    private string TermsOf(training_master.Data master)
    {
        // The colour depends on the full price: with a price of 3 and one whistle owned, the 3 is
        // coloured. The price is used below only if the spot has a cost item.
        var price = IsPayable(master) ? $"{master.training_cost}" : Style.Colored($"{master.training_cost}", Tint.CoralDeep);
        string[] terms =
        [
            Words.Of(World, Texts.Tra.LessonGain, Numbers.Grouped(TrainingFunction.BasisOf(master))),
            TimeOf(master),
            .. master.training_cost_item_id >= 0
                ? new[] { Words.Of(World, Texts.Tra.WhistlePrice, price, Numbers.Grouped(Whistles(master))) }
                : [],
        ];
        return Words.Terms(terms);
    }

    /// <summary>Lessons of an event are there only as long as it is.</summary>
    private static TimeSpan RestOf(training_master.Data spot) =>
        TimeFunction.GetUnixDateDateTime(spot.training_end_date, isJSTString: true) - TimeFunction.NowDateTime;

    internal static string ConditionOf(World world, training_master.Data spot)
    {
        // Races and the gender condition are looked up in the same name table. A negative id
        // stands for no condition and is dropped.
        var races = spot
            .training_race_conditions_id.Append(spot.training_gender_condition_id)
            .Where(static id => id >= 0)
            .Select(id => Words.Of(world, Kind.ELEMENT_NAME, id))
            .ToList();
        // The lower bound is inclusive and at least 1, the upper one exclusive, and a negative
        // upper bound means none. A minimum of 10 with a maximum of 31 reads as 10 to 30; a
        // minimum of 0 without a maximum adds nothing. The level goes in front of the other
        // conditions.
        var (from, below) = (Math.Max(1, spot.training_level_condition_min), spot.training_level_condition_max);
        if (below >= 0)
            races.Insert(0, Words.Of(world, Texts.Tra.LevelBetween, Numbers.Grouped(from), Numbers.Grouped(below - 1)));
        else if (from > 1)
            races.Insert(0, Words.Of(world, Texts.Tra.FromLevel, Numbers.Grouped(from)));
        return races.Count == 0 ? Words.Of(world, Texts.Tra.AnyoneCanJoin) : Words.Listed(world, races);
    }

    private IEnumerator Go(TrainingSpotInfo spot)
    {
        if (spot.CharacterId > 0)
        {
            // If the lesson still runs, the answer of the TrainingInfo page replaces this value.
            // When the player leaves that page without finishing, it stays false and nothing is
            // collected.
            var isFinished = IsOver(spot);
            if (!isFinished)
                yield return Root.Ask<TrainingInfo>(page => page.Setting(spot.TrainingSpotId), page => isFinished = page.IsFinished);
            // It may have ended on that page.
            if (isFinished)
                yield return Root.CollectTraining([spot.TrainingSpotId], isEarly: !IsOver(spot));
        }
        else if (IsPlayable(spot))
            Root.Open<TrainingCharacterSelect>(page => page.Setting(spot.TrainingSpotId));
        // If another scene is active by now, such as the choice of a trainee, this page must not
        // redraw itself beneath it.
        if (Root.activeScene != this)
            yield break;
        yield return Refresh();
        // Has to come before Show, which hands the list its rows anew.
        list.Stay();
        Show();
    }
}
