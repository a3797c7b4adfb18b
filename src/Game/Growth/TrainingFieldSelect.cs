/*
 * Lists the training spots and lets the player start, look into or collect a lesson there. Show
 * sorts the spots held in the user data, and Fill draws a row as taken or free by its CharacterId.
 * A touch runs Go, which chooses by the same state, then downloads the spots and shows them again
 * if this page is still the active one. RowOf and ConditionOf also serve the page where fighters
 * are chosen and the dialog with the details.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Data.Master;
using Vortan.Data.Rules;
using Vortan.Net;

namespace Vortan.Game.Growth;

/// <summary>The yard: what can be learnt, who trains, and what can be collected.</summary>
public sealed class TrainingFieldSelect(PageFrame frame) : MenuPage(frame)
{
    private const float Tick = 20;

    private float sinceTick;

    public required ThingList<TrainingSpotInfo> list { get; init; }

    [Screen("TrainingFieldSelect")]
    private static SceneObject View(UiKit ui)
    {
        // The row callbacks capture this variable, not its value, so they find the page once the
        // factory below has assigned it. None of them may run before that.
        TrainingFieldSelect screen = null!;
        var list = ui.Rows<TrainingSpotInfo>((spot, row) => screen.Fill(spot, row), spot => screen.Run(screen.Go(spot)), spot => screen.Run(screen.Go(spot)), height: 210);
        return ui.Page(Texts.GameModeName.Yard, frame => screen = new(frame) { list = list }, list);
    }

    /// <summary>The first one when nobody has said which.</summary>
    internal static training_master.Data RowOf(int spot) => DataBaseRoot.Original.training_master.GetData(spot) ?? DataBaseRoot.Original.training_master.data[0];

    protected override IEnumerator Load() => Root.DownloadTrainingSpot();

    /// <summary>
    /// Highest sort_param first, and among equals the higher id: spots 3 and 7 with the same value
    /// stand as 7, 3. The guide takes the last free row, so a new order changes where it points.
    /// </summary>
    protected override void Show() => list.Show(UserDataRoot.Instance.UserData.Training.GetSpotInfo()
        .OrderByDescending(static spot => RowOf(spot.TrainingSpotId).sort_param).ThenByDescending(static spot => spot.TrainingSpotId), Texts.Tra.NoLessons);

    /// <summary>The times that are left go on.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        sinceTick += World.Clock.Delta;
        if (sinceTick < Tick) return;
        // Starting from zero drops the surplus, which does no harm: Fill works out the time left
        // from the end date and the clock, not from the ticks.
        sinceTick = 0;
        list.Refresh();
    }

    /// <summary>
    /// Means something for a taken spot, so callers test CharacterId first. An end date equal to
    /// now already counts as over.
    /// </summary>
    private static bool IsOver(TrainingSpotInfo spot) => spot.TrainingEndDate <= TimeFunction.NowUnixTime;
    private static bool IsPlayable(TrainingSpotInfo spot) => spot.RemainingPlayCountDaily > 0 && spot.RemainingPlayCountTotal > 0;

    private void Fill(TrainingSpotInfo spot, RowCell row)
    {
        var master = RowOf(spot.TrainingSpotId);
        var name = Words.Of(World, Kind.TRAIN_SPOT_NAME, master.training_spot_name_id);
        if (spot.CharacterId > 0)
        {
            row.Show(name, Words.Of(World, Texts.Tra.WhoTrains, Words.Of(World, Kind.CHARACTER_NAME, spot.CharacterId)), IsOver(spot) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal)
                .Picture(icon => icon.ShowFace(spot.CharacterId)).Action(Words.Of(World, Kind.TRA, IsOver(spot) ? 404 : 403));
            // Once the lesson is over the difference would be zero or negative, so the note is
            // left out.
            if (!IsOver(spot)) row.Note(GeneralFunction.MakeTimeSpanText(World, TimeFunction.FromUnixTime(spot.TrainingEndDate) - TimeFunction.NowDateTime, GeneralFunction.TimeSpanTextOption.Limit));
            return;
        }
        row.Show(name, $"{Words.Of(World, Texts.Tra.LessonGain, Numbers.Grouped(TrainingFunction.BasisOf(master)))}  ·  {Words.Of(World, Texts.Tra.LessonTime, master.training_time)}\n{ConditionOf(World, master)}")
            .Picture(icon =>
            {
                icon.ShowThing(ItemCategory.Type.TRAINING, master.training_cost_item_id, words: master.training_cost > 0 ? $"×{master.training_cost}" : "");
                icon.art.Show(TrainingHolder.GetAsset(master.training_group_id));
            }).Action(Words.Of(World, Kind.TRA, 402), IsPlayable(spot));
        // A negative daily limit gives no note. Otherwise the scarcer count is shown: 3 left today
        // but 1 in total gives 1.
        if (master.training_play_limit_daily >= 0) row.Note(Words.Of(World, Kind.TRA, 408, Math.Min(spot.RemainingPlayCountDaily, spot.RemainingPlayCountTotal)));
    }

    internal static string ConditionOf(World world, training_master.Data spot)
    {
        var races = Numbered.Column(spot, "training_race_condition#_id").Append(spot.training_gender_condition_id).Where(static id => id >= 0)
            .Select(id => Words.Of(world, Kind.ELEMENT_NAME, (int)id)).ToList();
        // The upper bound is exclusive, hence the minus one: min -1 and max 20 read as 1 to 19.
        // One bound is enough to show the range, and it goes before the races and the gender.
        if (spot.training_level_condition_min >= 0 || spot.training_level_condition_max >= 0)
            races.Insert(0, Words.Of(world, Kind.TRA, 603, Math.Max(1, spot.training_level_condition_min), spot.training_level_condition_max >= 0 ? $"{spot.training_level_condition_max - 1}" : ""));
        return races.Count == 0 ? Words.Of(world, Kind.TRA, 600) : string.Join(", ", races);
    }

    private IEnumerator Go(TrainingSpotInfo spot)
    {
        // Judged by the clock at the touch, since the row may have been drawn up to a whole Tick
        // earlier. A free spot with no plays left matches no case and is just loaded again.
        if (spot.CharacterId > 0 && IsOver(spot)) yield return Root.CollectTraining(spot.TrainingSpotId, isEarly: false);
        else if (spot.CharacterId > 0) yield return Root.Open<TrainingInfo>(page => page.Setting(spot.TrainingSpotId));
        else if (IsPlayable(spot)) Root.Open<TrainingCharacterSelect>(page => page.Setting(spot.TrainingSpotId));
        // Another page may have taken over by now, and this one must not download and redraw
        // behind it.
        if (Root.activeScene != this) yield break;
        yield return Root.DownloadTrainingSpot();
        Show();
    }
}
