namespace Vortan.Game.Scenario;

/// <summary>Which scenes a stage of the story tells: before its battle, in it and after it, until the stage is done.</summary>
public sealed class StoryScenes
{
    private const int None = -1;

    private int toldAgain = None;

    public static StoryScenes Of(World world)
    {
        if (world.FindService<StoryScenes>() is { } scenes)
            return scenes;
        world.AddService(scenes = new StoryScenes());
        return scenes;
    }

    /// <summary>Whether the player wants to hear the scenes of a cleared stage again.</summary>
    public bool IsToldAgain(int storyMasterId) => toldAgain == storyMasterId;

    /// <summary>He has chosen that for one stage. Elsewhere he plays on as before.</summary>
    public void TellAgain(int storyMasterId, bool isOn) => toldAgain = isOn ? storyMasterId : None;

    public int Before(story_master.Data stage) => Unheard(stage, stage.before_story_demo_id);

    /// <summary>What the opponents say in the ring.</summary>
    public int BeforeFirstBlow(story_master.Data stage) => Unheard(stage, stage.story_battle_start_demo_id);

    public int AfterLastBlow(story_master.Data stage) => IsToldNow(stage) ? stage.story_battle_end_demo_id : None;

    public int After(story_master.Data stage) => IsToldNow(stage) ? stage.after_story_demo_id : None;

    /// <summary>Who has lost and tries again has the words still in his ear.</summary>
    private int Unheard(story_master.Data stage, int scene) =>
        IsToldNow(stage) && (IsToldAgain(stage.story_master_id) || !UserDataRoot.Instance.localSaveData.heardScenes.IsHeard(scene))
            ? scene
            : None;

    /// <summary>Whoever plays for rewards has heard it all.</summary>
    private bool IsToldNow(story_master.Data stage) =>
        IsToldAgain(stage.story_master_id)
        || UserDataRoot.Instance.UserData.Story.GetStatusData(stage.story_master_id) is not { IsClear: true };
}
