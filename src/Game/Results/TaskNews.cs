using Vortan.Rules.Stories;

namespace Vortan.Game.Results;

/// <summary>A task of a stage after a victory.</summary>
/// <param name="Reward">Null where a stage pays in points.</param>
public sealed record TaskNews(string Name, ItemParamData? Reward, bool IsDone, bool IsNew, int Points = 0)
{
    /// <summary>The last one is the prize for all of them. A stage whose tasks were all done before has nothing more to tell.</summary>
    public static IReadOnlyList<TaskNews> Between(
        World world,
        StoryFunction.ChallengeProgress? before,
        StoryFunction.ChallengeProgress? after
    )
    {
        if (after == null || before is { isAllClear: true })
            return [];
        return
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
            new(Words.Of(world, Texts.Btl.AllTasks), after.infoList[^1].rewardItem, after.isAllClear, after.isAllClear),
        ];
    }
}
