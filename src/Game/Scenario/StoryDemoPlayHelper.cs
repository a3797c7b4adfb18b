using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Scenario;

/// <summary>Stages that are only told: the server hears that they were played and won, and then the scene begins.</summary>
public sealed class StoryDemoPlayHelper(SceneRoot root)
{
    private const int Nobody = -1;
    private const byte Won = 1;

    /// <param name="onFinish">Hears whether the stage was done for the first time.</param>
    public IEnumerator PlayNoBattleStory(story_master.Data stage, Action<bool>? onFinish)
    {
        var (wasClear, isOpen) = (IsClear(stage.story_master_id), false);
        yield return Server.PlayStoryBattle(
            new PlayStoryBattleRequest(
                0,
                stage.story_master_id,
                0,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                0,
                0,
                TimeFunction.NowUnixTime
            ),
            _ => isOpen = true
        );
        if (!isOpen)
            yield break;
        yield return Server.GetResultStoryBattle(
            new GetResultStoryBattleRequest(0, Won, 0, UserDataRoot.Instance.sessionInfo, 0, TimeFunction.NowUnixTime)
        );
        var isNew = !wasClear && IsClear(stage.story_master_id);
        if (stage.before_story_demo_id >= 0)
            MainDemoPlay.Play(root, stage.before_story_demo_id, () => root.Run(Finish()));
        else
            yield return Finish();

        IEnumerator Finish()
        {
            yield return root.ItemGetProc(ItemParameter.TAG_STORY_REWARD);
            onFinish?.Invoke(isNew);
        }
    }

    /// <summary>Shows one of the glimpses of what comes next, if the player has not come so far yet.</summary>
    /// <param name="onFinish">Hears whether there was one.</param>
    public void PlayLatestPreview(Action<bool>? onFinish)
    {
        var ahead = GetLatestPreviewDataList().OrderBy(static row => row.id).ToArray();
        if (ahead.Length == 0)
        {
            onFinish?.Invoke(false);
            return;
        }
        var next = ahead.Where(row => row.condition_story_id == ahead[0].condition_story_id).ToArray();
        MainDemoPlay.Play(root, next[root.World.Random.Next(next.Length)].preview_story_demo_id, () => onFinish?.Invoke(true));
    }

    public static IEnumerable<story_next_preview.Data> GetLatestPreviewDataList() =>
        Master.story_next_preview.data.Where(static row => !IsClear(row.condition_story_id));

    private static bool IsClear(int story) => Player.Story.GetStatusData(story) is { IsClear: true };
}
