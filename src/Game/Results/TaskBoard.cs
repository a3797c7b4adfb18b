/*
 * Lays out the tasks of a stage in two columns and lets them appear one by one. Show builds an
 * invisible cell for each task and notes it with its animator in a list; Play goes through that
 * list in the same order, and Skip brings all cells to their end at once. Both are handed to
 * ResultShow as one step, which has to be played after Show.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Results;

/// <summary>All tasks of a stage at one glance. They come in one after the other, and what this fight has fulfilled strikes.</summary>
public sealed class TaskBoard : Component
{
    private const int Width = 1024,
        Height = 108,
        Gap = 14,
        Columns = 2,
        AllDone = 1100;
    private const float Pause = .07f,
        PauseForNews = .12f;

    /// <summary>
    /// Filled by Cell in the order of the layout, which is also the order of appearance.
    /// </summary>
    private readonly List<(TaskNews Task, Animator Cell)> coming = [];
    private Routine? running;

    public required UiKit Ui { get; init; }

    public static TaskBoard Build(UiKit ui) => ui.Node("tasks", Width, Height).Add(new TaskBoard { Ui = ui });

    /// <summary>Lays them out. Nobody sees them before they are played. Without tasks it takes no room.</summary>
    public void Show(IReadOnlyList<TaskNews> tasks)
    {
        // Before the list is cleared: Steps walks through it, and a list that changes during a
        // foreach throws at the next element.
        Stop(running);
        coming.Clear();
        // Goes over a copy, since destroying a child may change the collection it is in.
        foreach (var old in Owner.Children.ToArray())
            old.Destroy();
        Owner.Active = tasks.Count > 0;
        var rows = (tasks.Count + Columns - 1) / Columns;
        // The last row has no gap below it. Five tasks make 3 rows and 3 * 122 - 14 = 352; without
        // tasks the result would be -14, so it is held at 0.
        Owner.Rect.Height = Math.Max(0, rows * (Height + Gap) - Gap);
        foreach (var (i, task) in tasks.Index())
        {
            // The prize for all of them takes what is left of the last row.
            var width = i == tasks.Count - 1 && i % Columns == 0 ? Width : (Width - Gap) / Columns;
            var cell = Cell(task, width);
            cell.SetParent(Owner, keepWorld: false);
            // Half cells are (1024 - 14) / 2 = 505 wide, so the second column begins at 519. A
            // full-width cell is in the first column, where its width doesn't shift it.
            UiKit.TopLeft(cell, i % Columns * (width + Gap), i / Columns * (Height + Gap));
        }
    }

    public ResultShow.Step Step() => new(Play, Skip);

    private SceneObject Cell(TaskNews task, int width)
    {
        const int Sign = 38,
            Prize = 54,
            Count = 92;
        // An item type of 0 or less counts as no reward. The cell then shows the points, or
        // nothing if there are none.
        var reward = task.Reward is { ItemType: > 0 } given ? given : null;
        // The name gets what sign, prize, count and margins leave: 255 in a half cell.
        var words = Ui.Label(
            task.Name,
            new TextStyle(26, 800),
            task.IsNew ? Tint.Text
                : task.IsDone ? Tint.Mist
                : Tint.White,
            width - Sign - Prize - Count - 66,
            height: Height - 24
        );
        words.Overflow = Overflow.Wrap;
        var (picture, count) = (
            Ui.Art(Prize, Prize),
            Ui.Label(
                reward != null ? $"×{Numbers.Grouped(reward.Count)}"
                    : task.Points > 0 ? $"+{Numbers.Grouped(task.Points)}"
                    : "",
                new TextStyle(25, 900),
                task.IsNew ? Tint.Text : Tint.Gold,
                Count,
                Align.Right
            )
        );
        count.Overflow = Overflow.Fit;
        if (reward != null)
            picture.Show(PictureBundles.Icon(reward.ItemType, reward.ItemId));
        // Without a reward the count moves right into the empty place of the picture: its centre
        // is 76 from the edge instead of 130.
        var cell = Ui.Surface(
            GroundOf(task),
            width,
            Height,
            UiKit.At(Ui.Picture(Battle.BattleLooks.Tick(task.IsDone), Sign, Sign), 0, .5f, 20 + Sign / 2),
            UiKit.At(words, 0, .5f, 34 + Sign + words.Owner.Rect.Width / 2),
            UiKit.At(picture, 1, .5f, -24 - Prize / 2),
            UiKit.At(count, 1, .5f, -30 - (reward != null ? Prize : 0) - Count / 2)
        ).Owner;
        // Invisible until "come" fades it in; otherwise the whole board would be seen before its
        // turn.
        cell.Add(new CanvasGroup { Alpha = 0 });
        var animator = cell.Add(new Animator());
        // New tasks come down from above their size, like a stamp; the others grow a little.
        animator.AddState("come", Move.Fade(0, 1, .1f).With(Move.Scale(task.IsNew ? 1.35f : .9f, 1, .24f, Eases.OutBack)));
        coming.Add((task, animator));
        return cell;
    }

    private static Sprite GroundOf(TaskNews task) =>
        task.IsNew
            ? Surfaces.Slat("task new", Height, (Tint.White, Tint.GoldHigh), shadow: .4f)
            : Surfaces.Slat("task", Height, (Tint.Night600, Tint.Night800), .94f, edge: .3f);

    private void Play(Action onFinish)
    {
        // Without tasks it is not there, and nobody waits for it.
        if (coming.Count == 0)
            onFinish();
        else
            running = Run(Steps());

        IEnumerator Steps()
        {
            var sounds = World.FindService<ISystemSound>();
            foreach (var (task, cell) in coming)
            {
                cell.Play("come");
                // A new task at the very end gets the sound AllDone instead of the usual one. Old
                // tasks come in silently, and without a sound service all do.
                if (task.IsNew)
                    sounds?.Play(task == coming[^1].Task ? AllDone : SystemSound.sys_result_pve_get);
                // Also waited after the last cell. Three old and two new tasks take 3 * .07 + 2 *
                // .12 = .45 seconds until onFinish.
                yield return Wait.Seconds(task.IsNew ? PauseForNews : Pause);
            }
            onFinish();
        }
    }

    /// <summary>
    /// Stops Steps before it can call onFinish, so whoever skips has to go on without that call.
    /// </summary>
    private void Skip()
    {
        Stop(running);
        // Jumps to the end of the entrance for all cells, whether they had begun it or not, so
        // none stays invisible.
        foreach (var (_, cell) in coming)
            cell.Play("come", normalizedTime: 1);
    }
}
