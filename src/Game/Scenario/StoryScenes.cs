using Vortan.Data.Master;
using Vortan.Game.Shell;
using Vortan.Game.Stories;

namespace Vortan.Game.Scenario;

/// <summary>Where the scenes of a stage stand in its way: one before the battle, one after it.</summary>
public static class StoryScenes
{
    /// <summary>Tells what leads to the battle, and then fights it.</summary>
    public static void Begin(SceneRoot root, story_master.Data stage)
    {
        if (stage.before_story_demo_id >= 0) MainDemoPlay.Play(root, stage.before_story_demo_id, () => root.Run(new StoryBattle(root, stage).Start()));
        else root.Run(new StoryBattle(root, stage).Start());
    }
}
