/*
 * Shows a list of levels with normal and premium rewards, and a smaller dialog that names the
 * rewards of one level. A derived dialog's View calls Build, which makes the elements and passes
 * them to the constructor as Parts. Setting must then store the track before Show runs, because
 * Show copies everything from it and does nothing without it. The list fills its rows through
 * Fill, and FadeinStart scrolls to the next level. Rows and icons both open the smaller dialog
 * through Look.
 */
using Vortan.Assets.Holders;
using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>The levels with their rewards. Plans show the rewards of both courses, and sell the premium course.</summary>
public abstract class RewardTrackDialog : BoxDialog
{
    /// <summary>
    /// Build makes these before the dialog exists, so they reach the constructor together in one
    /// record.
    /// </summary>
    protected sealed record Parts(
        ArtView Banner,
        ThingList<RewardStep> List,
        SceneObject Courses,
        ButtonExpansion About,
        ButtonExpansion Close,
        ButtonExpansion FirstClass
    );

    /// <summary>A level with its rewards.</summary>
    private sealed class Cell : IconSelectableBase
    {
        public required Text level { get; init; }
        public required Text need { get; init; }
        public required FrameIcon reward { get; init; }
        public required FrameIcon better { get; init; }

        /// <summary>How many more rewards there are than the one shown.</summary>
        public required Badge moreRewards { get; init; }
        public required Badge morePremium { get; init; }
        /// <summary>
        /// Takes the row's index and the cell itself. Make passes it in, because a cell knows
        /// neither the dialog nor the track.
        /// </summary>
        public required Action<int, Cell> Filling { get; init; }

        /// <summary>
        /// Here count is the row's index in the list, not an amount: Filling uses it to look up the
        /// step in parts.List.
        /// </summary>
        public override void UpdateItem(int count)
        {
            base.UpdateItem(count);
            Filling(count, this);
        }
    }

    /// <summary>
    /// An icon of 138 that starts 16 below the top leaves 16 under it: 16 + 138 + 16 = 170.
    /// </summary>
    private const int Height = 170;

    /// <summary>
    /// Null until Setting. Show and FadeinStart check for that; Fill doesn't need to, since the
    /// list gets its steps only in Show, after the check.
    /// </summary>
    private RewardTrack? track;

    private readonly Parts parts;

    protected RewardTrackDialog(BoxFrame frame, Parts parts)
        : base(frame)
    {
        this.parts = parts;
        buttons = [parts.Close, parts.FirstClass];
    }

    /// <summary>
    /// Only stores the track and draws nothing, so it has to be called before the dialog is shown.
    /// </summary>
    public void Setting(RewardTrack track) => this.track = track;

    /// <summary>
    /// Both derived dialogs share this layout. Each passes its own constructor as create, since the
    /// base class is abstract and can't make them.
    /// </summary>
    protected static SceneObject Build(UiKit ui, Func<BoxFrame, Parts, RewardTrackDialog> create)
    {
        // The lambdas below capture the variable, not its present null. The callback of ui.Box
        // assigns it, so none of them may run before that.
        RewardTrackDialog dialog = null!;
        // Choosing a row opens the normal rewards, or the premium ones when the level has no
        // normal ones.
        var list = ui.Things<RewardStep>(
            () => Make(ui, (i, cell) => dialog.Fill(dialog.parts.List[i], cell)),
            step => dialog.Look(step.Rewards.Count > 0 ? step.Rewards : step.Premium),
            width: BoxDialogs.Inner
        );
        var banner = ui.Art(BoxDialogs.Inner, 170, 34);
        var about = ui.IconButton("info", size: 64);
        // The label starts at 90, beyond the button of 64, and is 90 narrower than the dialog's
        // inner width, so its right-aligned text ends at the inner edge.
        var courses = ui.Node(
            "courses",
            BoxDialogs.Inner,
            64,
            UiKit.TopLeft(about, 0, 0),
            UiKit.TopLeft(ui.Label(Texts.Mis.BothClasses, Style.Caption, Tint.Soft, BoxDialogs.Inner - 90, Align.Right), 90, 14)
        );
        var (close, firstClass) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Mis.FirstClass, ButtonLook.Primary, 400, 112));
        var parts = new Parts(banner, list, courses, about, close, firstClass);
        return ui.Box(Texts.Mis.Rewards, frame => dialog = create(frame, parts), banner, courses, list, ui.Row(36, close, firstClass));
    }

    private static Cell Make(UiKit ui, Action<int, Cell> fill)
    {
        const int Width = (int)BoxDialogs.Inner - 40,
            Icon = 138;
        var (level, need) = (ui.Label("", new TextStyle(38, 900), Tint.Text, 340), ui.Label("", new TextStyle(27, 700), Tint.Soft, 340));
        var (reward, better) = (ui.FrameIcon(Icon), ui.FrameIcon(Icon));
        // The icons start at Width - 326 and Width - 162, thus 164 apart: an icon of 138 and a gap
        // of 26. Fill uses the same 26, so change both together.
        return ui.Cell(
            new Cell
            {
                level = level,
                need = need,
                reward = reward,
                better = better,
                moreRewards = ui.CountBadge(reward.Owner),
                morePremium = ui.CountBadge(better.Owner),
                Filling = fill,
            },
            Width,
            Height,
            UiKit.TopLeft(level, 36, 40),
            UiKit.TopLeft(need, 36, 92),
            UiKit.TopLeft(reward, Width - 2 * Icon - 50, 16),
            UiKit.TopLeft(better, Width - Icon - 24, 16)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The click doesn't start the purchase but leaves it in onButtonFinish. It then runs on
        // Root, not on this dialog.
        parts.FirstClass.onClick += () => onButtonFinish = () => Root.Run(Voyage.BuyFirstClass(Root));
        parts.About.onClick += () =>
            Root.Open<CommonTextScrollDialog>(static dialog => dialog.Setting(Texts.Mis.AboutPremium, Texts.Mis.WhatPremiumGives));
    }

    /// <summary>Lists a level's rewards of one course with their names.</summary>
    private void Look(IReadOnlyList<ItemParamData> rewards) =>
        Root.Open<MissionPlanRewardItemDetailDialog>(dialog => dialog.Setting(rewards));

    protected override void Show()
    {
        if (track == null)
            return;
        // An empty name keeps the title that Build has set.
        if (track.Name != "")
            Title = track.Name;
        // IsFirstClass has three states: null hides the banner and the line about the courses,
        // false shows both together with the button that sells first class, and true shows both
        // without the button.
        parts.Banner.Owner.Active = parts.Courses.Active = track.IsFirstClass != null;
        // The picture follows the player's current plan, not the track.
        if (track.IsFirstClass != null && Master.missionplan_master.GetData(Player.MissionPlan.currentMissionPlanID) is { } plan)
            parts.Banner.Show(MissionPlanHolder.GetBannerData(plan.icon_name));
        parts.FirstClass.Owner.Active = track.IsFirstClass == false;
        parts.List.Show(track.Listed);
    }

    /// <summary>The dialog has its height now.</summary>
    public override void FadeinStart()
    {
        base.FadeinStart();
        // Without a next level the list stays where it is.
        if (track?.Next is { } next)
            parts.List.ScrollTo(next);
    }

    /// <summary>
    /// The same cell may be filled again for another step, so visibility and position are set in
    /// both cases, not only when a reward is there.
    /// </summary>
    private void Fill(RewardStep step, Cell cell)
    {
        // Exactly enough points count: a need of 300 is reached with 300.
        var isReached = step.Need <= track!.Points;
        cell.look = isReached ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        cell.level.Content = Words.Of(World, Texts.Mis.Level, step.Level);
        cell.need.Content = isReached ? Words.Of(World, Texts.Mis.Reached) : Words.Of(World, track.Needed, Numbers.Grouped(step.Need));
        // Hidden or not, this icon keeps its place, and the other one is placed from it: its own
        // size and 26 to the left, or on the very same spot when there is no premium reward.
        cell.better.Owner.Active = step.Better != null;
        // A single reward stands at the edge.
        cell.reward.Owner.Rect.AnchoredPosition = cell.reward.Owner.Rect.AnchoredPosition with
        {
            X = cell.better.Owner.Rect.AnchoredPosition.X - (step.Better == null ? 0 : cell.reward.size + 26),
        };
        cell.reward.Owner.Active = step.Reward != null;
        if (step.Reward != null)
        {
            cell.reward.ShowItem(step.Reward);
            cell.reward.Explain = () => Look(step.Rewards);
        }
        // The icon already shows one reward, so three rewards give a badge of +2.
        ShowMore(cell.moreRewards, step.Rewards.Count - 1);
        ShowMore(cell.morePremium, step.Premium.Count - 1);
        if (step.Better == null)
            return;
        cell.better.ShowItem(step.Better);
        cell.better.Explain = () => Look(step.Premium);
        // Pale for null as well as for false: only an owned first class shows it in full colour.
        cell.better.Pale(track.IsFirstClass != true);
    }

    /// <summary>
    /// The text is written after SetNumber, so that the form with the plus sign is the one that
    /// stays.
    /// </summary>
    private static void ShowMore(Badge badge, int count)
    {
        badge.SetNumber(count);
        badge.numberText.Content = $"+{count}";
    }
}

/// <summary>The levels of the chosen plan.</summary>
public sealed class MissionPlanRewardConfirmationDialog : RewardTrackDialog
{
    private MissionPlanRewardConfirmationDialog(BoxFrame frame, Parts parts)
        : base(frame, parts) { }

    [Screen("MissionPlanRewardConfirmationDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (frame, parts) => new MissionPlanRewardConfirmationDialog(frame, parts));
}

/// <summary>The player's own levels.</summary>
public sealed class MissionFlarionRewardListDialog : RewardTrackDialog
{
    private MissionFlarionRewardListDialog(BoxFrame frame, Parts parts)
        : base(frame, parts) { }

    /// <summary>
    /// Differs from the plan's dialog only in its type and screen name; what it shows depends on
    /// the track it is given.
    /// </summary>
    [Screen("MissionFlarionRewardListDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (frame, parts) => new MissionFlarionRewardListDialog(frame, parts));
}

/// <summary>The rewards of one level with their names.</summary>
public sealed class MissionPlanRewardItemDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Empty rather than null, so that Show also works when Setting was not called.
    /// </summary>
    private IReadOnlyList<ItemParamData> rewards = [];

    public required ThingList<ItemParamData> itemList { get; init; }

    [Screen("MissionPlanRewardItemDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (list, close) = (ui.Rewards(), ui.CancelButton(Texts.Com.Close));
        return ui.Box(
            Texts.Mis.Rewards,
            frame => new MissionPlanRewardItemDetailDialog(frame) { itemList = list, buttons = [close] },
            list,
            close
        );
    }

    /// <summary>
    /// Keeps the caller's list itself, not a copy, so it should not change before Show has read it.
    /// </summary>
    public void Setting(IReadOnlyList<ItemParamData> data_list) => rewards = data_list;

    protected override void Show() => itemList.Show(rewards);
}
