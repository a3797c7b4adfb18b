using Vortan.Battle;
using Vortan.Battle.Stats;
using Vortan.Game.Battle;
using Vortan.Game.Items;

namespace Vortan.Game.Stories;

/// <summary>A task as players read it, with its reward or its points.</summary>
public sealed record TaskLine(string Name, ItemParamData? Reward, bool IsDone, int Points = 0)
{
    /// <summary>Done in the battle that rests.</summary>
    private bool IsNew { get; init; }

    /// <summary>The tasks of a stage, and last all of them together, which mostly bring a prize.</summary>
    /// <param name="battle">One that still runs, in which further tasks may have been done.</param>
    public static IEnumerable<TaskLine> Of(StoryFunction.ChallengeProgress? progress, BattleManager? battle = null)
    {
        if (progress == null)
            yield break;
        foreach (var task in progress.infoList)
        {
            if (task.id < 0)
                continue;
            var isNew = !task.isClear && BattleChallengeManager.Result(battle, task.id, task.param1, task.param2);
            yield return new(StoryFunction.Mine.GetChallengeName(task.id, task.param1, task.param2), task.rewardItem, task.isClear || isNew)
            {
                IsNew = isNew,
            };
        }
        var prize = progress.infoList[^1].rewardItem;
        yield return new(Words.Of(World.Current, Texts.Str.AllTasks), prize is { ItemType: >= 0 } ? prize : null, progress.isAllClear);
    }

    public static void Show(TaskLine task, RowCell row)
    {
        row.Show(task.Name, "", task.IsNew ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (task.Reward is { } reward)
            row.Picture(icon => icon.ShowItem(reward));
        if (task.IsDone)
            row.Done();
        else if (task.Points > 0)
            row.Count($"+{Numbers.Grouped(task.Points)}");
    }
}

/// <summary>Extra tasks of a stage: what, how often, and with or against which fighter.</summary>
public readonly record struct StageTask(int Kind, int Target, int About)
{
    /// <summary>In the order of the stage's own list, with gaps where it has none.</summary>
    public static StageTask[] Of(int challengeMasterId) =>
        Master.story_challenge_master.GetData(challengeMasterId) is not { } row
            ? []
            : [.. row.challenges_id.Zip(row.challenges_params, static (kind, about) => new StageTask(kind, about[0], about[1]))];

    public bool IsReached(BattleOutcome outcome) =>
        outcome.IsWon && Kind >= 0 && BattleChallengeManager.ChallengeCheck(outcome.Manager, Kind, Target, About);
}
