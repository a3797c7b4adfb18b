using Vortan.Assets.Holders;
using Vortan.Game.Scenario;

namespace Vortan.Game.Home;

/// <summary>Tells one cut-scene after the other, remembers which the player has seen, and leads on.</summary>
public sealed class EventNoticeDemoScene : SceneBase
{
    private IReadOnlyList<int> noticeDemoIds = [];
    private Action? next;

    [Screen("EventNoticeDemoScene")]
    private static SceneObject View(UiKit ui) =>
        ui.Screen(_ => new EventNoticeDemoScene { sceneType = SceneType.Loading, bgmState = (int)MenuSounds.BgmState.Skip }, ui.Night());

    public override bool isNight => true;

    public void Setting(IReadOnlyList<int> noticeDemoIds, Action next) => (this.noticeDemoIds, this.next) = (noticeDemoIds, next);

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            while (!isSceneBaseDoneStart)
                yield return null;
            yield return Tell(Root, noticeDemoIds);
            next?.Invoke();
        }
    }

    private static IEnumerator Tell(SceneRoot root, IReadOnlyList<int> scenes)
    {
        var (loader, seen) = (AssetHolderRoot.Instance.StoryDemoLoader, Saved.eventNotice);
        foreach (var id in scenes)
        {
            loader.AddLoadStoryDemoId(id);
            // The title's loading picture still stands before the first scene, with a full bar of its own.
            using (id == scenes[0] && root.beforeSceneTag == "Title" ? root.General.UILoading.Silence() : null)
            using (root.General.UILoading.Hold())
                yield return loader.StartLoadStoryDemo();
            yield return StoryDemo.Open(root, [id]);
            // Kept after each scene, because the player may close the program during the next.
            seen.AddEventNotice(id, Master.story_demo.data.Find(row => row.demo_id == id)?.demo_version ?? 0);
            yield return seen.SaveProc();
            loader.ReleaseStoryDemoAll();
        }
    }
}
