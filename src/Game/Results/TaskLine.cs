/*
 * Shows the tasks of a stage as a row of ticks on a pressable bar, and lists them in a dialog when
 * the bar is pressed. Show must run first: it builds one picture per task except the last, and
 * collects the animators of tasks done in this fight in coming. The step made by Step then plays
 * these one after the other, or puts them in their final state when skipped. The dialog gets the
 * same list through Setting and fills its rows from it when it is shown.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Battle;
using Vortan.Game.Items;

namespace Vortan.Game.Results;

/// <summary>How many of a stage's tasks are done, at one glance. What this fight has fulfilled strikes; a touch tells which ones they are.</summary>
public sealed class TaskLine : Component
{
    private const int Width = 1024,
        Height = 96,
        Size = 52,
        Apart = 72,
        AllDone = 1100;
    private const float Pause = .14f;

    private readonly List<Animator> coming = [];
    private IReadOnlyList<TaskNews> tasks = [];
    private Routine? running;

    public required UiKit Ui { get; init; }
    public required SceneObject ticks { get; init; }

    public static TaskLine Build(UiKit ui)
    {
        var ticks = ui.Node("ticks", Width, Height);
        var ground = ui.Surface(
            Surfaces.Slat("task line", Height, (Tint.Night600, Tint.Night800), .94f, edge: .3f),
            Width,
            Height,
            UiKit.TopLeft(ui.Label(Texts.Str.TaskTab, Style.Cell, Tint.White, 260), 44, 24),
            UiKit.TopLeft(ticks, 0, 0),
            UiKit.At(ui.Icon("next", 44, Tint.LimeHigh), 1, .5f, -58)
        );
        var line = ground.Owner.Add(new TaskLine { Ui = ui, ticks = ticks });
        ui.Pressable(ground).onClick += () => line.Tell();
        return line;
    }

    /// <summary>Without tasks it takes no room.</summary>
    /// <param name="tasks">The last one is the prize for all of them.</param>
    public void Show(IReadOnlyList<TaskNews> tasks)
    {
        // A run still going from an earlier list would strike ticks that are destroyed below, so
        // it ends first.
        Stop(running);
        this.tasks = tasks;
        coming.Clear();
        foreach (var old in ticks.Children.ToArray())
            old.Destroy();
        Owner.Active = tasks.Count > 0;
        foreach (var (i, task) in tasks.SkipLast(1).Index())
        {
            var tick = Ui.Picture(BattleLooks.Tick(isReached: false), Size, Size);
            // Counted from the right, so the row keeps its right end whatever the number of tasks.
            // With four entries, three ticks stand at 1024 - 120 - 3 * 72 = 688, then 760 and 832,
            // all 22 from the top.
            UiKit.TopLeft(tick, Width - 120 - (tasks.Count - 1 - i) * Apart, (Height - Size) / 2);
            tick.Owner.SetParent(ticks, keepWorld: false);
            if (!task.IsDone)
                continue;
            if (!task.IsNew)
            {
                // Done in an earlier fight: ticked at once and not added to coming, so Play leaves
                // it alone.
                tick.Sprite = BattleLooks.Tick(isReached: true);
                continue;
            }
            var animator = tick.Owner.Add(new Animator());
            animator.AddState("come", Move.Scale(1.9f, 1, .24f, Eases.OutBack));
            coming.Add(animator);
        }
    }

    public ResultShow.Step Step() => new(Play, Skip);

    private void Tell() => SceneRoot.Instance.Open<TaskNewsDialog>(dialog => dialog.Setting(tasks));

    private void Play(Action onFinish)
    {
        // Without tasks it is not there, and nobody waits for it.
        if (tasks.Count == 0)
            onFinish();
        else
            running = Run(Steps());

        IEnumerator Steps()
        {
            var sounds = World.FindService<ISystemSound>();
            foreach (var tick in coming)
            {
                Strike(tick);
                sounds?.Play(SystemSound.sys_result_pve_get);
                yield return Wait.Seconds(Pause);
            }
            // The last entry has no tick of its own; if it is new, a sound marks it.
            if (tasks is [.., { IsNew: true }])
                sounds?.Play(AllDone);
            onFinish();
        }
    }

    /// <summary>
    /// from is the share of the animation already over: 0 lets the tick shrink from 1.9 to its
    /// size, 1 puts it at the end, as Skip needs.
    /// </summary>
    private static void Strike(Animator tick, float from = 0)
    {
        tick.Get<Image>()!.Sprite = BattleLooks.Tick(isReached: true);
        tick.Play("come", normalizedTime: from);
    }

    private void Skip()
    {
        Stop(running);
        foreach (var tick in coming)
            Strike(tick, from: 1);
    }
}

/// <summary>Which tasks those are, and what each has brought or will bring.</summary>
public sealed class TaskNewsDialog(BoxFrame frame) : BoxDialog(frame)
{
    private IReadOnlyList<TaskNews> tasks = [];

    public required ThingList<TaskNews> list { get; init; }

    public void Setting(IReadOnlyList<TaskNews> tasks) => this.tasks = tasks;

    [Screen("TaskNewsDialog")]
    private static SceneObject View(UiKit ui)
    {
        var close = ui.CancelButton(Texts.Com.Close);
        var list = ui.Rows<TaskNews>(Fill, height: 132, width: BoxDialogs.Inner - 20);
        return ui.Box(Texts.Str.TaskTab, frame => new TaskNewsDialog(frame) { list = list, buttons = [close] }, list, close);
    }

    /// <summary>
    /// An item goes before points: with both, the points are left out; with neither, the row has no
    /// reward.
    /// </summary>
    private static void Fill(TaskNews task, RowCell row)
    {
        row.Show(task.Name);
        if (task.Reward is { ItemType: > 0 } reward)
            row.Picture(icon => icon.ShowItem(reward));
        else if (task.Points > 0)
            row.Count($"+{Numbers.Grouped(task.Points)}");
        if (task.IsDone)
            row.Done();
    }

    protected override void Show() => list.Show(tasks);
}
