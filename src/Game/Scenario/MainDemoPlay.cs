using Vortan.Assets.Holders;

namespace Vortan.Game.Scenario;

/// <summary>
/// The way into cut-scenes from any screen: change to it, say which with <see cref="Setting(int, Action, bool)"/>, and go on from the
/// callback. <see cref="Play"/> does it in one call.
/// </summary>
public sealed class MainDemoPlay : SceneBase
{
    private readonly List<int> playStoryDemoIds = [];
    private Action? onFinish;
    private bool isArchiveMode;

    [Screen("MainDemoPlay")]
    private static SceneObject View(UiKit ui) =>
        ui.Screen(_ => new MainDemoPlay { sceneType = SceneType.Loading, bgmState = (int)MenuSounds.BgmState.Skip }, ui.Night());

    public override bool isNight => true;

    protected override BackSceneInfo Behind => Root.Opener ?? BackSceneInfo.Home;

    /// <summary>Leaves the present screen for a cut-scene. <paramref name="onFinish"/> leads on from there.</summary>
    public static SceneRequest Play(SceneRoot root, int storyId, Action onFinish) =>
        root.Open<MainDemoPlay>(page => page.Setting(storyId, onFinish, isArchiveMode: false));

    public void Setting(int storyId, Action? onFinish, bool isArchiveMode) => Setting([storyId], onFinish, isArchiveMode);

    public void Setting(IEnumerable<int> storyIds, Action? onFinish, bool isArchiveMode)
    {
        playStoryDemoIds.Clear();
        playStoryDemoIds.AddRange(storyIds);
        (this.onFinish, this.isArchiveMode) = (onFinish, isArchiveMode);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // A battle that was lost has nothing to tell.
            var isOver = playStoryDemoIds.Count == 0;
            if (!isOver)
            {
                var loader = AssetHolderRoot.Instance.StoryDemoLoader;
                foreach (var id in playStoryDemoIds)
                    loader.AddLoadStoryDemoId(id);
                yield return loader.StartLoadStoryDemo();
            }
            while (!isSceneBaseDoneStart)
                yield return null;
            if (!isOver)
            {
                var auto = Saved.demoAutoSetting;
                yield return StoryDemo.Open(
                    Root,
                    playStoryDemoIds,
                    player =>
                    {
                        isOver = true;
                        auto.SetStoryAuto(player.IsAuto);
                    },
                    isArchiveMode,
                    isAuto: auto.isStoryAuto
                );
            }
            // A scene that was closed early has led on already.
            if (isOver)
                onFinish?.Invoke();
        }
    }

    public override void Dispose()
    {
        onFinish = null;
        AssetHolderRoot.Instance.StoryDemoLoader.ReleaseStoryDemoAll();
        base.Dispose();
    }
}
