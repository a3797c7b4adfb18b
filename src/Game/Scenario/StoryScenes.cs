namespace Vortan.Game.Scenario;

/// <summary>
/// Whether a stage tells its scenes: before its battle, in it and after it. Until the first victory it does, and then no more, but the box
/// on the stage's page has the last word.
/// </summary>
public sealed class StoryScenes
{
    public const int None = -1;

    private int stageId = None;
    private bool? choice;

    public static StoryScenes Of(World world)
    {
        if (world.FindService<StoryScenes>() is { } scenes)
            return scenes;
        world.AddService(scenes = new StoryScenes());
        return scenes;
    }

    public static bool HasAny(story_master.Data stage) =>
        Math.Max(stage.before_story_demo_id, stage.after_story_demo_id) >= 0
        || Math.Max(stage.story_battle_start_demo_id, stage.story_battle_end_demo_id) >= 0;

    public bool IsPlayDemo(int storyMasterId) =>
        (stageId == storyMasterId ? choice : null) ?? Player.Story.GetStatusData(storyMasterId) is not { IsClear: true };

    /// <summary>The player has changed the box of a stage.</summary>
    public void Choose(int storyMasterId, bool isOn) => (stageId, choice) = (storyMasterId, isOn);

    /// <summary>The page of a stage has opened. The box keeps its choice only on the way back from the party or the choice of fighters.</summary>
    public void Enter(int storyMasterId, bool isReturning)
    {
        if (stageId != storyMasterId || !isReturning)
            (stageId, choice) = (storyMasterId, null);
    }

    public int Before(story_master.Data stage) => Told(stage, stage.before_story_demo_id);

    public int After(story_master.Data stage) => Told(stage, stage.after_story_demo_id);

    private int Told(story_master.Data stage, int scene) => IsPlayDemo(stage.story_master_id) ? scene : None;
}
