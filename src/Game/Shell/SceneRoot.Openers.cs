using Vortan.Engine.Input;

namespace Vortan.Game.Shell;

/// <summary>Ways into the screens and dialogs that many others lead to.</summary>
public sealed partial class SceneRoot
{
    /// <summary>How often something has come over a full screen.</summary>
    private int covers;

    /// <summary>The player has touched where he wants to go from the page that is only coming.</summary>
    private int ways;

    private (int Covers, int Words) Told => (covers, General.uiTutorial.Speeches);

    /// <summary>He would lose what he has touched to whatever came up now.</summary>
    private bool IsOnHisWay => ways > 0 || isChange || World.FindService<PointerInput>() is { IsAnswerDue: true };

    /// <summary>
    /// Somebody who arrives wants to go on. He is told the first of these that has something to say; the others wait for his next arrival,
    /// and so do all when he has touched already where he wants to go: what comes up would take that touch away.
    /// </summary>
    public IEnumerator TellOne(params Func<IEnumerator>[] news)
    {
        var (before, screen) = (Told, activeScene);
        foreach (var tell in news)
        {
            if (IsOnHisWay)
                yield break;
            yield return tell();
            if (Told != before || isChange || activeScene != screen)
                yield break;
        }
    }

    /// <summary>
    /// Opens what explains a page as soon as its pictures are there, and not before: until then the page is free. Whoever has touched something
    /// meanwhile is told with his next arrival, and so is everybody when they take long: it would come up just as he reaches for something.
    /// </summary>
    public IEnumerator TellWith(Task pictures, Func<IEnumerator> tell)
    {
        const float Patience = 1;
        var (screen, input, waited) = (currentScene, InputQueue.Of(World), 0f);
        while (!pictures.IsCompleted)
        {
            yield return null;
            waited += World.Clock.UnscaledDelta;
            if (
                waited > Patience
                || IsOnHisWay
                || currentScene != screen
                || input.Touches.Any(static touch => touch.Phase == TouchPhase.Began)
            )
                yield break;
        }
        yield return tell();
    }

    /// <summary>
    /// Leads to a screen that a button, a banner or a notice names. Where there is none yet, the player is told so and stays.
    /// </summary>
    public IEnumerator Visit(string sceneTag, Action? onLoad = null)
    {
        // Something comes or goes that the player has not asked for: it takes no touch away, unless it leads elsewhere.
        if (isOpenSceneNow || isChange)
        {
            var page = activeScene;
            yield return LeadOn(() => activeScene == page ? Visit(sceneTag, onLoad) : Enumerable.Empty<object>().GetEnumerator());
            yield break;
        }
        // A page that lies over the screen would hide where the player wants to go.
        if (Screens.Contains(sceneTag) && piledScene is { isDialog: false })
            yield return Go(sceneTag, onLoad);
        else if (Screens.Contains(sceneTag))
            ChangeInstantScene(sceneTag, onLoad);
        else
            yield return this.Notice(Words.Of(World, Texts.Com.NotOpenYet));
    }

    /// <summary>
    /// The bars above and below a page lead on from it. One that has just come, or that something has just left, is not quite free: the
    /// way begins as soon as it is, unless a question comes first.
    /// </summary>
    public IEnumerator LeadOn(Func<IEnumerator> way)
    {
        const float Patience = 5;
        ways++;
        try
        {
            for (var waited = 0f; FreePage == null || isOpenSceneNow || isChange; waited += World.Clock.UnscaledDelta)
            {
                if (waited > Patience || currentScene is DialogBase { isSceneEnable: true })
                    yield break;
                yield return null;
            }
        }
        finally
        {
            ways--;
        }
        FreePage.Run(way());
    }

    /// <summary>The same for what lies over the present screen. Ends when it has closed.</summary>
    public IEnumerator Pile(string sceneTag)
    {
        if (Screens.Contains(sceneTag))
            yield return OpenScene(sceneTag);
        else
            yield return this.Notice(Words.Of(World, Texts.Com.NotOpenYet));
    }

    /// <summary>Says in passing what opens a part of the game: a stage, or the player's own level. Nobody has to close it.</summary>
    /// <param name="customModeInfoId">Another name for the mode, above 0.</param>
    public IEnumerator OpenUnlockDialog(UserData.TutorialData.UNLOCK_TYPE type, int customModeInfoId = 0)
    {
        General.Reminder.SayShut(NameOf(type, customModeInfoId), WhatOpens(type, customModeInfoId));
        yield break;
    }

    /// <summary>What opens a part of the game that is still locked: a stage, or the player's own level.</summary>
    public string WhatOpens(UserData.TutorialData.UNLOCK_TYPE type, int customModeInfoId = 0)
    {
        var (row, name) = (DataBaseRoot.Original.game_mode_introduction.GetData((int)type), NameOf(type, customModeInfoId));
        return row?.unlock_condition == (short)UserData.TutorialData.UNLOCK_CONDITION.ZLEVEL
            ? Words.Of(World, Texts.Com.ReachSkyLevelFirst, name, row.mode_unlock_param)
            : OpensAfter(row?.mode_unlock_param ?? -1, name);
    }

    private string NameOf(UserData.TutorialData.UNLOCK_TYPE type, int customModeInfoId) =>
        Words.Of(
            World,
            Kind.GAME_MODE_NAME,
            customModeInfoId > 0
                ? customModeInfoId
                : DataBaseRoot.Original.game_mode_introduction.GetData((int)type)?.game_mode_name_id ?? (int)type
        );

    /// <summary>When something opens that waits for a stage of the story.</summary>
    public string OpensAfter(int story, string name) =>
        DataBaseRoot.Original.story_main.data.Find(episode => episode.story_master_normal_id == story) is { } stage
            ? Words.Of(World, Texts.Com.ClearStoryFirst, name, stage.story_part_id, stage.story_chapter_id, stage.story_episode_id)
            : Words.Of(World, Texts.Com.NotOpenYet);
}
