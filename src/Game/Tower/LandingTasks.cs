namespace Vortan.Game.Tower;

/// <summary>The tasks of a landing below each other, with their points.</summary>
public sealed class LandingTasks : Component
{
    private const int Most = 8,
        Height = 104,
        Indent = 48;

    private IReadOnlyList<TotalBattleResult.LandingTask> tasks = [];
    private bool isStamped;

    public required RowCell[] challengeItemList { get; init; }

    public static SceneObject Make(UiKit ui, float width)
    {
        LandingTasks rows = null!;
        RowCell[] items = [.. Enumerable.Range(0, Most).Select(_ => ui.RowCell(width - Indent, Height, (i, row) => rows.Fill(i, row)))];
        var column = ui.Column(8, [.. items.Select(static row => (Element)row)]);
        column.Get<LayoutGroup>()!.FitsContent = true;
        rows = column.Add(new LandingTasks { challengeItemList = items });
        return column;
    }

    /// <summary>Stamps drop onto what is done.</summary>
    public void Show(IReadOnlyList<TotalBattleResult.LandingTask> tasks)
    {
        this.tasks = tasks;
        foreach (var (i, row) in challengeItemList.Index())
        {
            row.Owner.Active = isStamped = false;
            if (i >= tasks.Count)
                continue;
            // A row only moves a tick that it gets while it is seen.
            row.UpdateItem(i);
            row.Owner.Active = isStamped = true;
            row.UpdateItem(i);
        }
    }

    private void Fill(int place, RowCell row) => (isStamped ? tasks[place] : tasks[place] with { IsDone = false }).Show(row);
}
