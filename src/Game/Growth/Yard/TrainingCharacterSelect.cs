using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Vortan.Game.Items;
using Vortan.Game.Tutorial;
using Vortan.Net;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Growth;

/// <summary>Who trains, and who helps him.</summary>
public sealed class TrainingCharacterSelect(PageFrame frame) : MenuPage(frame)
{
    private int spotId;
    private UnitInfo? trainee;

    public required CharacterSelectList fighters { get; init; }
    public required Text gainText { get; init; }
    public required Text detailText { get; init; }

    /// <summary>What the lesson would bring, before anybody sets out.</summary>
    public required CharacterExpGageController gauge { get; init; }
    public required ButtonExpansion startButton { get; init; }

    private training_master.Data Spot => TrainingFieldSelect.RowOf(spotId);
    private IReadOnlyList<UnitInfo> Chosen => fighters.Model.Chosen;

    [Screen("TrainingCharacterSelect")]
    private static SceneObject View(UiKit ui)
    {
        TrainingCharacterSelect screen = null!;
        var (gain, detail) = (ui.Label("", Style.Cell, Tint.Text, 940), ui.Label("", Style.Caption, Tint.Soft, 940));
        foreach (var text in new[] { gain, detail })
            text.Overflow = Overflow.Fit;
        var gauge = ui.ExpGauge(940, Tint.Text);
        var info = ui.Surface(
            Surfaces.Paper(),
            1024,
            188,
            UiKit.TopLeft(gain, 42, 20),
            UiKit.TopLeft(gauge.Owner, 42, 76),
            UiKit.TopLeft(detail, 42, 128)
        );
        var fighters = ui.Fighters(
            new()
            {
                WithParty = true,
                MostChosen = 1,
                Accepts = unit => !unit.IsAway && screen.MayCome(unit),
                Press = _ => screen.Run(screen.Check()),
                Mark = (unit, icon) => screen.Mark(unit, icon),
            }
        );
        var start = ui.Button(ui.Of(Kind.TRA, 402), width: 560, height: 112, icon: "fist");
        return ui.Page(
            PageKind.Actions,
            Texts.GameModeName.Yard,
            frame =>
                screen = new(frame)
                {
                    fighters = fighters,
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

    public void Setting(int trainingId) => spotId = trainingId;

    protected override void OnCreate()
    {
        base.OnCreate();
        startButton.onClick += () => Run(Start());
    }

    protected override void Show()
    {
        Title = Words.Of(World, Kind.TRAIN_SPOT_NAME, Spot.training_spot_name_id);
        fighters.Model.MostChosen = 1 + Spot.training_max_partner_num;
        fighters.Refresh();
        ShowGain();
    }

    private void Mark(UnitInfo unit, FrameIcon icon)
    {
        if (Chosen.Count > 0 && unit.Equals(Chosen[0]))
            icon.Label(Words.Of(World, Texts.Tra.Trainee));
        else if (fighters.Model.IsChosen(unit))
            icon.Label(Words.Of(World, Texts.Tra.Partner), Tint.Aqua);
        else if (Chosen.Count == 0)
            icon.Pale(!CanLearn(unit));
        var badge = TrainingRewardRatioBadge.Of(icon);
        badge.SetType(TrainingFunction.GetRisingType(Spot));
        badge.UpdateRewardRatioBadge(unit.Id, Chosen.Count == 0 || unit.Equals(Chosen[0]) ? Spot.training_spot_id : -1);
    }

    /// <summary>To learn or to help.</summary>
    private bool MayCome(UnitInfo unit) => TrainingFunction.GetEnableTraining(DataBaseRoot.Original, Spot, unit.Id, unit.Level);

    private static bool CanLearn(UnitInfo unit) => !IsAtLimit(unit);

    private static bool IsAtLimit(UnitInfo unit) => unit.Level >= Rise.Fighter(unit.Owned!).level_max;

    /// <summary>Whoever stands first must be able to learn.</summary>
    private IEnumerator Check()
    {
        // Helpers do not become trainees by themselves: without one, the choice begins anew.
        if (trainee is { } former && !fighters.Model.IsChosen(former))
            fighters.Model.Choose([]);
        trainee = Chosen.Count > 0 ? Chosen[0] : null;
        if (trainee is { } full && !CanLearn(full))
        {
            trainee = null;
            fighters.Model.Choose(full);
            if (full.Owned!.isBoostMax)
                yield return Root.Notice(Words.Of(World, Kind.COM, 7014));
            else
                yield return Root.LevelMaxProc([full.Id]);
        }
        ShowGain();
    }

    private void ShowGain()
    {
        Count = Words.Of(World, Texts.Tra.HelperCount, Math.Max(0, Chosen.Count - 1), Spot.training_max_partner_num);
        if (Chosen.Count == 0)
        {
            gainText.Content = Words.Of(World, Texts.Tra.TraineeFirst);
            detailText.Content = string.Join(
                "  ·  ",
                TrainingFunction.GetBonusElementIds(Spot).Any()
                    ? [TrainingFieldSelect.TimeOf(World, Spot), Words.Of(World, Texts.Tra.HeartsLearnMore)]
                    : [TrainingFieldSelect.TimeOf(World, Spot), TrainingFieldSelect.ConditionOf(World, Spot)]
            );
            gauge.Clear();
            startButton.Disable(isForce: true);
            return;
        }
        var trainee = Chosen[0];
        var gain = TrainingFieldSelect.GainOf(Spot, trainee.Id, fighters.ChosenIds.Skip(1));
        gauge.SetupAddExpGage(trainee.Master.character_rarity, trainee.Owned!.exp, trainee.Owned.exp + gain);
        var level = Math.Min(
            ExpTable.LevelOf(trainee.Master.character_rarity, trainee.Owned.exp + gain),
            Rise.Fighter(trainee.Owned).level_max
        );
        var name = Words.Of(World, Kind.CHARACTER_NAME, trainee.Id);
        gainText.Content = $"{name}   {Words.Of(World, Texts.Tra.LessonLevels, trainee.Level, level)}";
        detailText.Content =
            $"{TrainingFieldSelect.TimeOf(World, Spot)}  ·  {Words.Of(World, Texts.Tra.LessonGain, $"+{Numbers.Grouped(gain)}")}"
            + (TrainingFunction.IsFavoured(DataBaseRoot.Original, Spot, trainee.Id) ? $"  ·  {Words.Of(World, Texts.Tra.AtHome)}" : "");
        startButton.Active(isForce: true);
    }

    private static bool IsLearnt => UserDataRoot.Instance.UserData.Tutorial.isStepClear(Step.TRAINING_TOP);

    protected override IEnumerator Load()
    {
        if (!IsLearnt)
            SetTutorial(true, true);
        yield break;
    }

    /// <summary>Who learns, who helps, how long, and off they go.</summary>
    protected override IEnumerator TutorialProc()
    {
        // The player chooses whom he likes, as far as the list is in sight.
        const int InSight = 15;
        Func<RectTransform?>[] IconsOf(Func<UnitInfo, bool> wanted) =>
            [
                .. fighters
                    .Model.Shown.Take(InSight)
                    .Where(wanted)
                    .Select(unit => (Func<RectTransform?>)(() => fighters.Things.CellOf(unit).Owner.Rect)),
            ];
        bool IsLeaving() => Root.activeScene != this || Root.isChange;
        if (IconsOf(CanLearn) is not { Length: > 0 } learners)
            yield break;
        yield return TutorialFunction.PlayNaviAndMask(6703, learners, PositionType.Down, () => Chosen.Count > 0 || IsLeaving());
        bool IsFree(UnitInfo unit) => !fighters.Model.IsChosen(unit);
        if (Spot.training_max_partner_num > 0 && IconsOf(IsFree) is { Length: > 0 } free)
            yield return TutorialFunction.PlayNaviAndMask(6707, free, PositionType.Down, () => Chosen.Count != 1 || IsLeaving());
        yield return TutorialFunction.PlayNaviAndMask(
            6705,
            [() => startButton.Owner.Rect, .. IconsOf(IsFree)],
            PositionType.Down,
            () => Root.piledScene != null || IsLeaving()
        );
    }

    private IEnumerator Start()
    {
        var (id, cost) = (Spot.training_cost_item_id, Spot.training_cost);
        if (cost > 0)
        {
            var whistle = UserDataRoot.Instance.ItemParameter.GetItemName(ItemCategory.Type.TRAINING, id);
            var price = Root.Spend(Words.Of(World, Kind.TRA, 717, whistle, cost), new ItemParamData(ItemCategory.Type.TRAINING, id, cost));
            yield return price;
            if (!price.IsYes)
                yield break;
        }
        else
        {
            var sure = Root.Confirm(Words.Of(World, Kind.TRA, 720));
            yield return sure;
            if (!sure.IsYes)
                yield break;
        }

        var isDone = false;
        int[] ids = [.. fighters.ChosenIds.Concat(Enumerable.Repeat(CharacterID.Invalid, 6)).Take(6)];
        yield return ClientRequest.Instance.StartTraining(
            new StartTrainingRequest(0, spotId, ids[0], ids[1], ids[2], ids[3], ids[4], ids[5], -1, TimeFunction.NowUnixTime),
            _ => isDone = true
        );
        if (!isDone)
            yield break;
        if (!IsLearnt)
            yield return Root.UpdateTutorialStepProc(Step.TRAINING_TOP);
        Root.Back();
    }
}
