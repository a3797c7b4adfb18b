/*
 * Lets the player choose a trainee and helpers for one spot and starts the lesson. Setting must
 * come first: it fixes the spot and makes the slots, which hold who is chosen and who is marked.
 * Touches on the places or the list go through Touch, which changes the slots and then redraws the
 * places, the expected gain and the rows from them. Start asks for consent, sends the chosen ids
 * to the server and goes back.
 */
using Vortan.Api;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Vortan.Game.Party;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>Who trains, and who helps. The places stand above the list, and a touch fills, marks or swaps them.</summary>
public sealed partial class TrainingCharacterSelect(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Icons, slots and the request depend on this number. Start passes exactly five partner ids by
    /// index, so raising it needs a wider request as well.
    /// </summary>
    private const int MostPartners = 5,
        IconSize = 150;

    private int spotId;
    private TrainingSlots slots = new(0);

    public required CharacterSelectList fighters { get; init; }
    public required FrameIcon baseCharaIcon { get; init; }
    public required FrameIcon[] supportPartyIcons { get; init; }
    public required Text gainText { get; init; }
    public required Text detailText { get; init; }

    /// <summary>What the lesson would bring.</summary>
    public required CharacterExpGageController gauge { get; init; }
    public required ButtonExpansion startButton { get; init; }

    /// <summary>
    /// Looked up anew at each use, so it follows spotId. An unknown id yields the first row of the
    /// table, not null.
    /// </summary>
    private training_master.Data Spot => TrainingFieldSelect.RowOf(spotId);

    private static UserData.UserUnit.UnitInfo? UnitOf(int fighter) => Player.unit.GetUnit(fighter);

    /// <summary>No lesson has begun yet, so the guide explains how.</summary>
    private static bool IsFirst =>
        !Player.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.TRAINING_TOP)
        && !Player.Training.GetSpotInfo().Exists(static spot => spot.CharacterId > 0);

    /// <summary>
    /// Empty places stay in Partners as negative ids and are skipped here: 12, -1, 7 gives 12, 7.
    /// The query is lazy and reads the slots when it is run through.
    /// </summary>
    private IEnumerable<int> Helpers => slots.Partners.Where(static id => id >= 0);

    protected override BackSceneInfo Behind => BackSceneInfo.To<TrainingFieldSelect>();

    [Screen("TrainingCharacterSelect")]
    private static SceneObject View(UiKit ui)
    {
        TrainingCharacterSelect screen = null!;
        const float Width = 840;
        var (gain, detail) = (ui.Label("", Style.Cell, Tint.Text, Width), ui.Label("", Style.Caption, Tint.Soft, Width));
        foreach (var text in new[] { gain, detail })
            text.Overflow = Overflow.Fit;
        var gauge = ui.ExpGauge(Width, Tint.Text);
        var about = ui.IconButton("info", size: 84);
        about.onClick += () => screen.Root.Open<TrainingFieldInfoDialog>(dialog => dialog.Setting(screen.spotId));
        var trainee = ui.FrameIcon(IconSize);
        // All five are built, since the spot isn't known yet. ShowSlots hides those the lesson has
        // no place for.
        FrameIcon[] partners = [.. Enumerable.Range(0, MostPartners).Select(_ => ui.FrameIcon(IconSize))];
        trainee.SetOnButtonPressEvent(_ =>
        {
            // With a fighter at his level limit marked, touching the trainee's place would swap
            // him in. The touch is dropped before the slots can change.
            if (!screen.IsRefused(screen.slots.Trainee))
                screen.Touch(screen.slots.TouchTrainee);
        });
        trainee.SetOnLongPressEvent(_ => screen.OpenFighter(screen.slots.Trainee));
        // The loop gives each pair of handlers its own i, so an icon keeps acting on its own
        // place.
        foreach (var (i, icon) in partners.Index())
        {
            icon.SetOnButtonPressEvent(_ =>
            {
                if (!screen.IsRefused(screen.slots.Partners[i]))
                    screen.Touch(() => screen.slots.TouchPartner(i));
            });
            icon.SetOnLongPressEvent(_ => screen.OpenFighter(screen.slots.Partners[i]));
        }
        var info = ui.Surface(
            Surfaces.Paper(),
            1024,
            370,
            UiKit.TopLeft(trainee, 42, 22),
            UiKit.TopLeft(ui.Row(8, [.. partners.Select(static icon => (Element)icon)]), 206, 22),
            UiKit.TopLeft(gain, 42, 196),
            UiKit.TopLeft(gauge.Owner, 42, 252),
            UiKit.TopLeft(detail, 42, 308),
            UiKit.TopLeft(about, 906, 232)
        );
        var fighters = ui.Fighters(
            new()
            {
                IsTaught = static () => IsFirst,
                // Fighters who can't be chosen come last.
                Group = unit => screen.IsAllowed(unit) ? 0 : 1,
                Press = unit =>
                {
                    // Pale fighters stay in the list and can still be touched, so the rule is
                    // tested again here.
                    if (screen.IsAllowed(unit))
                        screen.TouchFighter(unit.Id);
                },
                Labels = unit => screen.LabelsOf(unit.Id),
                Mark = (unit, icon) => screen.Mark(unit, icon),
            }
        );
        var start = ui.Button(Texts.Tra.Start, width: 560, height: 112, icon: "fist");
        return ui.Page(
            PageKind.Actions,
            Texts.GameModeName.Yard,
            frame =>
                screen = new(frame)
                {
                    fighters = fighters,
                    baseCharaIcon = trainee,
                    supportPartyIcons = partners,
                    gainText = gain,
                    detailText = detail,
                    gauge = gauge,
                    startButton = start,
                },
            info,
            fighters,
            start
        );
    }

    public void Setting(int trainingId)
    {
        spotId = trainingId;
        // Fewer places than five if the spot says so: a maximum of 3 gives 3, one of 8 gives 5.
        // spotId has to be set before, as Spot reads it. New slots also drop the choice made for
        // an earlier spot.
        slots = new(Math.Min(MostPartners, (int)Spot.training_max_partner_num));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        startButton.onClick += () => Run(Start());
        // Marks refer to what the player has seen in the list.
        fighters.Model.Changed += () =>
        {
            // Must be read before Unmark, which clears what it looks at.
            var wasMarked = slots.IsTraineeMarked || slots.Marked >= 0;
            slots.Unmark();
            ShowSlots();
            // Rows that have just come would break off their entrance.
            if (wasMarked)
                fighters.Things.Refresh();
        };
    }

    protected override void Show()
    {
        Title = Words.Of(World, Kind.TRAIN_SPOT_NAME, Spot.training_spot_name_id);
        fighters.Refresh();
        ShowSlots();
    }

    /// <summary>
    /// The order decides: a chosen fighter is named by his role even if he is at his level limit.
    /// The limit is mentioned for those without a place, and just while it keeps them out.
    /// </summary>
    private IEnumerable<(string, uint)> LabelsOf(int fighter) =>
        fighter == slots.Trainee ? [(Words.Of(World, Texts.Tra.Trainee), Tint.Lime)]
        : slots.Has(fighter) ? [(Words.Of(World, Texts.Tra.Partner), Tint.Aqua)]
        : IsRefused(fighter) ? [(Words.Of(World, Texts.Tra.LimitReached), Tint.Mist)]
        : [];

    private void Mark(UnitInfo unit, FrameIcon icon)
    {
        icon.Pale(!IsAllowed(unit));
        // The trainee's mark is kept apart from Marked, so both are asked. The && binds first: the
        // flag counts for the trainee's own row alone.
        icon.look =
            unit.Id == slots.Marked || slots.IsTraineeMarked && unit.Id == slots.Trainee ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        var badge = TrainingRewardRatioBadge.Of(icon);
        badge.SetType(TrainingFunction.GetRisingType(Spot));
        // While a trainee is wanted the badge gets the id of the spot; once the next touch is for
        // helpers it gets -1 in its place.
        badge.UpdateRewardRatioBadge(unit.Id, slots.WantsTrainee ? Spot.training_spot_id : -1);
    }

    /// <summary>To learn or to help.</summary>
    private bool MayCome(UnitInfo unit) => !unit.IsAway && TrainingFunction.GetEnableTraining(Master, Spot, unit.Id, unit.Level);

    /// <summary>
    /// Depends on the slots as well as the fighter. While a trainee is wanted, those at the limit
    /// are refused; later they may come as helpers.
    /// </summary>
    private bool IsAllowed(UnitInfo unit) => MayCome(unit) && !IsRefused(unit.Id);

    /// <summary>A touch on this fighter would let one at the level limit take the trainee's place.</summary>
    private bool IsRefused(int fighter) => slots.WantsTrainee ? IsAtLimit(fighter) : fighter == slots.Trainee && IsAtLimit(slots.Marked);

    /// <summary>
    /// Reaching the maximum is enough: level 40 of 40 is at the limit. An id without a unit of the
    /// player, such as that of an empty place, is not.
    /// </summary>
    private static bool IsAtLimit(int fighter) => UnitOf(fighter) is { } unit && unit.level >= Rise.Fighter(unit).level_max;

    private void OpenFighter(int fighter)
    {
        if (fighter >= 0)
            fighters.OpenPage(fighter);
    }

    private void TouchFighter(int fighter)
    {
        // Set inside the closure while Touch runs. It stays null if the slots report neither a
        // choice nor its undoing, and then no sound is played.
        bool? isChoice = null;
        Touch(() => isChoice = slots.TouchFighter(fighter));
        if (isChoice == true)
            PartySounds.Choose(World);
        else if (isChoice == false)
            PartySounds.Unchoose(World);
    }

    /// <summary>
    /// The change comes first, because everything drawn afterwards is read from the slots. The rows
    /// are redrawn too, since one touch can change who is allowed, marked or labelled.
    /// </summary>
    private void Touch(Action touch)
    {
        touch();
        ShowSlots();
        fighters.Things.Refresh();
    }

    private void ShowSlots()
    {
        Show(baseCharaIcon, slots.Trainee, slots.IsTraineeMarked);
        if (slots.Trainee >= 0)
            TrainingRewardRatioBadge.Of(baseCharaIcon).UpdateRewardRatioBadge(slots.Trainee, spotId);
        else
            TrainingRewardRatioBadge.Of(baseCharaIcon).Hide();
        foreach (var (i, icon) in supportPartyIcons.Index())
        {
            icon.Owner.Active = i < slots.Partners.Length;
            // Hidden icons have no entry in Partners. With 3 places, index 3 would already be out
            // of range.
            if (i < slots.Partners.Length)
                Show(icon, slots.Partners[i], i == slots.MarkedPartner);
        }
        ShowGain();

        void Show(FrameIcon icon, int fighter, bool isMarked)
        {
            // Without a unit, as for an empty place, the icon is shown empty. A fighter in his
            // place turns pale when touching it would be refused.
            if (UnitOf(fighter) != null)
                icon.ShowOwn(fighter).Pale(IsRefused(fighter));
            else
                icon.ShowEmpty();
            icon.look = isMarked ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        }
    }

    private void ShowGain()
    {
        Count = Words.Of(World, Texts.Tra.HelperCount, Helpers.Count(), slots.Partners.Length);
        var terms = $"{TrainingFieldSelect.TimeOf(Spot)}  ·  {TrainingFieldSelect.ConditionOf(World, Spot)}";
        // Without a trainee there is no gain to work out. The gauge is cleared and the button
        // disabled, so nothing remains from an earlier choice.
        if (UnitOf(slots.Trainee) is not { } trainee)
        {
            gainText.Content = Words.Of(World, Texts.Tra.TraineeFirst);
            detailText.Content = TrainingFunction.GetBonusElementIds(Spot).Any()
                ? $"{terms}  ·  {Words.Of(World, Texts.Tra.HeartsLearnMore)}"
                : terms;
            gauge.Clear();
            startButton.Disable(isForce: true);
            return;
        }
        // Worked out again after each touch, as helpers count towards the gain.
        var (gain, fighter) = (TrainingFieldSelect.GainOf(Spot, trainee.id, Helpers), Rise.Fighter(trainee));
        gauge.LevelLimit = fighter.level_max;
        // Takes totals, not the difference: 900 with a gain of 250 runs from 900 to 1150.
        gauge.SetupAddExpGage(fighter.character_rarity, trainee.exp, trainee.exp + gain);
        gainText.Content = $"{Words.Of(World, Kind.CHARACTER_NAME, trainee.id)}   {TrainingFieldSelect.LevelsOf(World, trainee, gain)}";
        detailText.Content =
            $"{terms}  ·  {Words.Of(World, Texts.Tra.LessonGain, $"+{Numbers.Grouped(gain)}")}"
            + (TrainingFunction.IsFavoured(Master, Spot, trainee.id) ? $"  ·  {Words.Of(World, Texts.Tra.AtHome)}" : "");
        // Lessons in arts can't be taken yet.
        startButton.Enable(trainee.level < fighter.level_max && TrainingFunction.GetRisingType(Spot) == TrainingFunction.RisingType.Exp);
    }

    private IEnumerator Start()
    {
        var (id, cost) = (Spot.training_cost_item_id, Spot.training_cost);
        // A lesson with a price asks through Spend, a free one through a plain question. Anything
        // but yes ends here, before the server is called and with the choice intact.
        if (cost > 0)
        {
            var whistle = Things.GetItemName(ItemCategory.Type.TRAINING, id);
            var price = Root.Spend(
                Words.Of(World, Texts.Tra.ConfirmUse, whistle, cost),
                new ItemParamData(ItemCategory.Type.TRAINING, id, cost)
            );
            yield return price;
            if (!price.IsYes)
                yield break;
        }
        else
        {
            var sure = Root.ConfirmStart(Texts.Tra.ConfirmStart);
            yield return sure;
            if (!sure.IsYes)
                yield break;
        }

        // Padded to six ids, so the indices below always exist. Gaps close up on the way: helpers
        // 12, -1, 7 become 12, 7 and three times Invalid, after the trainee.
        int[] ids = [slots.Trainee, .. Helpers.Concat(Enumerable.Repeat(CharacterID.Invalid, MostPartners)).Take(MostPartners)];
        var isOver = false;
        // The failure handler does two things: it notes in isOver whether the status was
        // StoryClosed, and it returns the opposite. In that one case the notice below tells the
        // player.
        yield return Server.StartTraining(
            new StartTrainingRequest(0, spotId, ids[0], ids[1], ids[2], ids[3], ids[4], ids[5], -1, TimeFunction.NowUnixTime),
            onFailure: answer => !(isOver = answer.ResultStatus == (short)Status.StoryClosed)
        );
        // Its event has ended meanwhile.
        if (isOver)
            yield return Root.Notice(Texts.Tra.LessonOver);
        // Also after a refusal: the list shows what has changed meanwhile.
        Root.Back();
    }
}
