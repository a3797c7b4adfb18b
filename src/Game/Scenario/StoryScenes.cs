using Vortan.Game.Stories;

namespace Vortan.Game.Scenario;

/// <summary>Which scenes a stage of the story tells: one before its battle and one after it, until the stage is done.</summary>
public sealed class StoryScenes
{
    private const int None = -1;

    /// <summary>The player wants to hear them again.</summary>
    public bool IsToldAgain { get; set; }

    public static StoryScenes Of(World world)
    {
        if (world.FindService<StoryScenes>() is { } scenes) return scenes;
        world.AddService(scenes = new StoryScenes());
        return scenes;
    }

    public int Before(story_master.Data stage) => IsToldNow(stage) ? stage.before_story_demo_id : None;
    public int After(story_master.Data stage) => IsToldNow(stage) ? stage.after_story_demo_id : None;

    private bool IsToldNow(story_master.Data stage) => IsToldAgain || UserDataRoot.Instance.UserData.Story.GetStatusData(stage.story_master_id) is not { IsClear: true };
}

public static class StoryRoads
{
    /// <summary>Tells what leads to a stage's battle, and then fights it.</summary>
    public static void BeginStory(this SceneRoot root, story_master.Data stage)
    {
        void Fight() => root.Run(new StoryBattle(root, stage).Start());
        if (StoryScenes.Of(root.World).Before(stage) is >= 0 and var scene) MainDemoPlay.Play(root, scene, Fight);
        else Fight();
    }
}
