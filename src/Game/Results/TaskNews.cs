/*
 * Compares a stage's challenge progress before and after a battle, and shows the outcome as rows.
 * Between drops entries with a negative id but keeps the index of the rest from the unfiltered
 * list, so that it looks up the same position in before; without before, everything done counts as
 * new. TaskRows takes such a list in Show, and its step then adds the new tasks to ticked one by
 * one, redrawing the list so that Fill stamps them.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Results;

/// <summary>A task of a stage after a victory.</summary>
/// <param name="Reward">Null where a stage pays in points.</param>
/// <param name="IsNew">Done in this battle.</param>
public sealed record TaskNews(string Name, ItemParamData? Reward, bool IsDone, bool IsNew, int Points = 0)
{
    /// <summary>All tasks of a stage; the last one is the prize for all of them.</summary>
    public static IReadOnlyList<TaskNews> Between(
        World world,
        StoryFunction.ChallengeProgress? before,
        StoryFunction.ChallengeProgress? after
    ) =>
        after == null
            ? []
            :
            [
                .. after
                    .infoList.Index()
                    .Where(static task => task.Item.id >= 0)
                    .Select(task => new TaskNews(
                        StoryFunction.Mine.GetChallengeName(task.Item.id, task.Item.param1, task.Item.param2),
                        task.Item.rewardItem,
                        task.Item.isClear,
                        task.Item.isClear && before?.infoList[task.Index].isClear != true
                    )),
                new(
                    Words.Of(world, Texts.Str.AllTasks),
                    after.infoList[^1].rewardItem,
                    after.isAllClear,
                    after.isAllClear && before is not { isAllClear: true }
                ),
            ];
}

/// <summary>The tasks of a stage, one row each. Those that the battle has fulfilled are ticked one after the other.</summary>
public sealed class TaskRows : Component
{
    private const float Pause = .2f;

    /// <summary>
    /// New tasks whose tick has been shown. Fill reads it, so a change appears once the list is
    /// refreshed.
    /// </summary>
    private readonly HashSet<TaskNews> ticked = [];
    private Routine? running;

    public required ThingList<TaskNews> list { get; init; }

    public static TaskRows Build(UiKit ui)
    {
        // The row callback needs the component, which in turn needs the list. The lambda reads the
        // variable when a row is filled, so rows must be assigned before the first Show.
        TaskRows rows = null!;
        var list = ui.Rows<TaskNews>((task, row) => rows.Fill(task, row), height: 104);
        return rows = list.Owner.Add(new TaskRows { list = list });
    }

    public void Show(IReadOnlyList<TaskNews> tasks)
    {
        Stop(running);
        ticked.Clear();
        list.Show(tasks, Words.Of(World, Texts.Str.NoTasks));
    }

    public ResultShow.Step Step() => new(Play, Skip);

    private IEnumerable<TaskNews> New => list.Model.Shown.Where(static task => task.IsNew);

    private void Play(Action onFinish)
    {
        running = Run(Steps());

        IEnumerator Steps()
        {
            // A copy, since New is a live query over the list that Refresh redraws inside the
            // loop.
            foreach (var task in New.ToArray())
            {
                ticked.Add(task);
                list.Refresh();
                World.Play(SystemCue.sys_result_pve_get);
                yield return Wait.Seconds(Pause);
            }
            onFinish();
        }
    }

    private void Skip()
    {
        Stop(running);
        // One sound for all that are left, and none if Play has ticked them all already.
        if (New.Any(task => !ticked.Contains(task)))
            World.Play(SystemCue.sys_result_pve_get);
        ticked.UnionWith(New);
        list.Refresh();
        foreach (var task in New)
            (list.CellOf(task) as RowCell)?.PlaceTick();
    }

    private void Fill(TaskNews task, RowCell row)
    {
        // A new task looks open until it is ticked; one done earlier is ticked from the start.
        var isDone = task.IsDone && (!task.IsNew || ticked.Contains(task));
        row.Show(task.Name, "", ticked.Contains(task) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (task.Reward is { ItemType: > 0 } reward)
            row.Picture(icon => icon.ShowItem(reward));
        else if (task.Points > 0)
            row.Count($"+{Numbers.Grouped(task.Points)}");
        if (isDone)
            row.Done(isStamped: task.IsNew);
    }
}
