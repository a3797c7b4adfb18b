using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>What each level brings. Voyages show both classes side by side, and how to travel in the better one.</summary>
public sealed class RewardTrackDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>A level with its rewards.</summary>
    private sealed class Cell : IconSelectableBase
    {
        public required Text level { get; init; }
        public required Text need { get; init; }
        public required FrameIcon reward { get; init; }
        public required FrameIcon better { get; init; }
        public required Action<int, Cell> Filling { get; init; }

        public override void UpdateItem(int count)
        {
            base.UpdateItem(count);
            Filling(count, this);
        }
    }

    private const int Height = 170;

    private RewardTrack? track;

    public required ThingList<RewardStep> list { get; init; }
    public required Text classes { get; init; }
    public required ButtonExpansion firstClassButton { get; init; }

    public void Setting(RewardTrack track) => this.track = track;

    [Screen("MissionPlanRewardConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        RewardTrackDialog dialog = null!;
        var list = ui.Things<RewardStep>(() => Make(ui, (i, cell) => dialog.Fill(dialog.list[i], cell)), width: BoxDialogs.Inner);
        var classes = ui.Label(Texts.Mis.BothClasses, Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Right);
        var (close, firstClass) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Mis.FirstClass, ButtonLook.Primary, 400, 112));
        return ui.Box(Texts.Mis.Rewards, frame => dialog = new RewardTrackDialog(frame) { list = list, classes = classes, firstClassButton = firstClass, buttons = [close] }, classes, list, ui.Row(36, close, firstClass));
    }

    private static Cell Make(UiKit ui, Action<int, Cell> fill)
    {
        const int Width = (int)BoxDialogs.Inner - 40, Icon = 138;
        var (level, need) = (ui.Label("", new TextStyle(38, 900), Tint.Text, 340), ui.Label("", new TextStyle(27, 700), Tint.Soft, 340));
        var (reward, better) = (ui.FrameIcon(Icon), ui.FrameIcon(Icon));
        return ui.Cell(new Cell { level = level, need = need, reward = reward, better = better, Filling = fill }, Width, Height,
            UiKit.TopLeft(level, 36, 40), UiKit.TopLeft(need, 36, 92), UiKit.TopLeft(reward, Width - 2 * Icon - 50, 16), UiKit.TopLeft(better, Width - Icon - 24, 16));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        firstClassButton.onClick += () => Root.Open<Shop.Shop>();
    }

    protected override void Show()
    {
        if (track == null) return;
        classes.Owner.Active = track.IsFirstClass != null;
        firstClassButton.Owner.Active = track.IsFirstClass == false;
        list.Show(track.Steps);
        if (track.Next is { } next) list.ScrollTo(next);
    }

    private void Fill(RewardStep step, Cell cell)
    {
        var isReached = step.Need <= track!.Points;
        cell.look = isReached ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        cell.level.Content = Words.Of(World, Texts.Mis.Level, step.Level);
        cell.need.Content = isReached ? Words.Of(World, Texts.Mis.Reached) : Words.Of(World, Texts.Mis.PointsNeeded, Numbers.Grouped(step.Need));
        cell.better.Owner.Active = step.Better != null;
        // A single reward stands at the edge.
        cell.reward.Owner.Rect.AnchoredPosition = cell.reward.Owner.Rect.AnchoredPosition with { X = cell.better.Owner.Rect.AnchoredPosition.X - (step.Better == null ? 0 : cell.reward.size + 26) };
        cell.reward.ShowItem(step.Reward);
        if (step.Better == null) return;
        cell.better.ShowItem(step.Better);
        cell.better.Pale(track.IsFirstClass != true);
    }
}
