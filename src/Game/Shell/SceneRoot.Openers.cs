namespace Vortan.Game.Shell;

/// <summary>Ways into the screens and dialogs that many others lead to.</summary>
public sealed partial class SceneRoot
{
    /// <summary>
    /// Leads to a screen that a button, a banner or a notice names, without a cover. Where there is none yet, the player is told so and stays.
    /// </summary>
    public IEnumerator Visit(string sceneTag, Action? onLoad = null)
    {
        if (Screens.Contains(sceneTag))
            yield return Go(sceneTag, onLoad, SceneChangeProductionType.None);
        else
            yield return this.Notice(Words.Of(World, Texts.Com.NotOpenYet));
    }

    /// <summary>The same for what lies over the present screen. Ends when it has closed.</summary>
    public IEnumerator Pile(string sceneTag)
    {
        if (Screens.Contains(sceneTag))
            yield return OpenScene(sceneTag);
        else
            yield return this.Notice(Words.Of(World, Texts.Com.NotOpenYet));
    }

    /// <summary>Explains what opens a part of the game: a stage, or the player's own level.</summary>
    public IEnumerator OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE type)
    {
        yield return this.Notice(WhatOpens(type));
    }

    /// <summary>What opens a part of the game that is still locked: a stage, or the player's own level.</summary>
    public string WhatOpens(UserData.TutorialData.UNLOCK_TYPE type)
    {
        var (row, name) = (Master.game_mode_introduction.GetData((int)type), NameOf(type));
        return row?.unlock_condition == (short)UserData.TutorialData.UNLOCK_CONDITION.ZLEVEL
            ? Words.Of(World, Texts.Com.ReachSkyLevelFirst, name, row.mode_unlock_param)
            : OpensAfter(row?.mode_unlock_param ?? -1, name);
    }

    private string NameOf(UserData.TutorialData.UNLOCK_TYPE type) =>
        Words.Of(
            World,
            Kind.GAME_MODE_NAME,
            // The first kind of event opens all events.
            (int)type == StoryFunction.GetEventFastestMode(Master)
                ? (int)UserData.TutorialData.UNLOCK_TYPE.LEGACY_EVENT_STORY
                : Master.game_mode_introduction.GetData((int)type)?.game_mode_name_id ?? (int)type
        );

    /// <summary>When something opens that waits for a stage of the story.</summary>
    public string OpensAfter(int story, string name) =>
        Master.story_main.data.Find(episode => episode.story_master_normal_id == story) is { } stage
            ? Words.Of(World, Texts.Com.ClearStoryFirst, name, stage.story_part_id, stage.story_chapter_id, stage.story_episode_id)
            : Words.Of(World, Texts.Com.NotOpenYet);
}
