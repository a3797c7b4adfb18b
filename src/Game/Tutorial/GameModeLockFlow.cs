using Vortan.Assets.Holders;
using Vortan.Data.Save;
using Vortan.Game.Avatar;
using Vortan.Game.Home;
using Vortan.Game.Scenario;
using UNLOCK_ACTION = Vortan.Data.Player.UserData.TutorialData.UNLOCK_ACTION;
using UNLOCK_TYPE = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Opens the game modes that the player has earned and tells him of one of them. Whoever started the flow leads him there if he likes.
/// </summary>
public sealed class GameModeLockFlow : FlowScene
{
    private static readonly UNLOCK_TYPE[] eventStories =
    [
        UNLOCK_TYPE.EVENT_STORY_BONUS,
        UNLOCK_TYPE.EVENT_STORY_CHALLENGE,
        UNLOCK_TYPE.EVENT_STORY_ORIGINAL,
        UNLOCK_TYPE.EVENT_STORY_SPECIAL,
    ];

    private bool isHome;

    /// <summary>Where the player wants to go, as banners name it.</summary>
    private string? wish;

    private static UserData.TutorialData Tutorial => UserDataRoot.Instance.UserData.Tutorial;
    private static LocalSaveData.QuietPlaces QuietPlaces => UserDataRoot.Instance.localSaveData.quietPlaces;

    /// <summary>Whether <see cref="SettingFlow"/> has anything to do.</summary>
    public static bool IsDue => QuietPlaces.News > 0 || !Tutorial.isEndGameModeUnlock && GetGameModeUnlockIds().Any();

    [Screen("GameModeLockFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new GameModeLockFlow());

    /// <param name="isHome">The player looks at the home screen, which introduces voyages itself.</param>
    /// <param name="callback">Hears how it has ended.</param>
    public static SceneRequest SettingFlow(Action<GameModeLockFlow>? callback, bool isHome) =>
        SceneRoot.Instance.Over<GameModeLockFlow>(flow => flow.isHome = isHome, callback);

    public static IEnumerable<int> GetGameModeUnlockIds() =>
        DataBaseRoot
            .Original.game_mode_introduction.data.Where(static row => Tutorial.isRequireTutorial(row.game_mode_id))
            .Where(static row => row.unlock_type != (int)UNLOCK_ACTION.MODECHANGE_FORCE || !QuietPlaces.Has(row.game_mode_id))
            .OrderByDescending(static row => row.priority)
            .Select(static row => row.game_mode_id);

    /// <summary>Tells what has opened, and leads there if the player likes.</summary>
    /// <param name="isHome">The player looks at the home screen.</param>
    public static IEnumerator Announce(bool isHome)
    {
        string? wish = null;
        yield return SettingFlow(flow => wish = flow.wish, isHome);
        // Whoever goes to the events at once would begin one before it was announced.
        var root = SceneRoot.Instance;
        if (wish == NewPlaceDialog.Events && root.NoticeDemoIds() is { Count: > 0 } news)
            yield return root.Tell(news, () => root.Run(Go()));
        else if (wish != null)
            yield return Go();

        IEnumerator Go() => root.EventActionProc(SceneRoot.ActionType.ChangeScene, wish);
    }

    /// <summary>
    /// All that is due opens at once, whatever else the player hears on his way. He will be told of the first thing that he needs; the menu
    /// marks the others.
    /// </summary>
    /// <param name="isHome">The player looks at the home screen.</param>
    public static IEnumerator OpenPlaces(SceneRoot root, bool isHome)
    {
        var hasNews = false;
        foreach (var id in GetGameModeUnlockIds().Where(static id => id != (int)UNLOCK_TYPE.LEGACY_EVENT_STORY).ToArray())
        {
            var action = (UNLOCK_ACTION)DataBaseRoot.Original.game_mode_introduction.GetData(id)!.unlock_type;
            // The lesson about it opens it.
            if (action == UNLOCK_ACTION.MODECHANGE_FORCE)
                continue;
            yield return root.UpdateGameModeUnlockProc(id);
            QuietPlaces.Add(id);
            // Who is on a voyage already needs no introduction to it.
            var isKnown = id == (int)UNLOCK_TYPE.MISSION_PLAN && (isHome || UserDataRoot.Instance.UserData.MissionPlan.planStatus != 0);
            if (hasNews || isKnown || action == UNLOCK_ACTION.POPUP_NONE)
                continue;
            hasNews = true;
            QuietPlaces.News = id;
        }
        // The old way into event stories opens with the last of its four successors.
        if (eventStories.All(Tutorial.isGameModeUnlockClear))
            yield return root.UpdateGameModeUnlockProc((int)UNLOCK_TYPE.LEGACY_EVENT_STORY);
    }

    protected override IEnumerator Steps()
    {
        yield return OpenPlaces(Root, isHome);
        if (QuietPlaces.News is > 0 and var id)
            yield return TellOf(id);
        // The hero's other form is seen once, when nothing else is new.
        else if (GetGameModeUnlockIds().FirstOrDefault(static id => id != (int)UNLOCK_TYPE.LEGACY_EVENT_STORY) is > 0 and var form)
        {
            QuietPlaces.Add(form);
            yield return ShowFirstForm(Root);
        }
    }

    private IEnumerator TellOf(int id)
    {
        // Whoever goes there later, or is called away before he has read it, finds the place marked in the menu until he was there.
        QuietPlaces.Tell();
        // What follows comes while he reads.
        if (id == (int)UNLOCK_TYPE.EVENT_STORY_BONUS && Root.NoticeDemoIds() is [var news, ..])
            AssetHolderRoot.Instance.StoryDemoLoader.Prepare(news);
        var name = DataBaseRoot.Original.game_mode_introduction.GetData(id)!.game_mode_name_id;
        yield return Root.Ask<NewPlaceDialog>(dialog => dialog.Setting(id, name), dialog => wish = dialog.Wish);
        if (!SceneRoot.IsFoundByVisit(id))
            QuietPlaces.Remove(id);
    }

    /// <summary>Nobody would look for it, so it is told once.</summary>
    private static IEnumerator ShowFirstForm(SceneRoot root)
    {
        const int Windborne = 1;
        yield return root.Open<CommonRewardDialog>(dialog =>
            dialog.Setting(
                AvatorFormSelect.NameOf(root.World, Windborne),
                $"{Words.Of(root.World, Texts.Cus.FirstForm)}\n{Words.Of(root.World, Texts.Cus.FirstFormWhere)}"
            )
        );
    }
}
