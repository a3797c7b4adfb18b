using UNLOCK_ACTION = Vortan.Data.Player.UserData.TutorialData.UNLOCK_ACTION;
using UNLOCK_TYPE = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Opens the game modes that the player has earned and tells him so. A mode that has to be learnt at once ends the flow;
/// whoever started it leads the player there.
/// </summary>
public sealed class GameModeLockFlow : FlowScene
{
    /// <summary>Where the player has to go now.</summary>
    public enum State
    {
        END,
        END_JUMP_TRAINING,
        END_JUMP_DISPATCH,
        END_JUMP_FORMSELECT,
        END_JUMP_PLENTY,
        END_JUMP_SOUL_BOOST,
        END_JUMP_MISSION_PLAN,
    }

    private static readonly UNLOCK_TYPE[] eventStories =
    [
        UNLOCK_TYPE.EVENT_STORY_BONUS,
        UNLOCK_TYPE.EVENT_STORY_CHALLENGE,
        UNLOCK_TYPE.EVENT_STORY_ORIGINAL,
        UNLOCK_TYPE.EVENT_STORY_SPECIAL,
    ];

    private bool isHome;

    public State nowState { get; private set; }

    private static UserData.TutorialData Tutorial => UserDataRoot.Instance.UserData.Tutorial;

    /// <summary>Whether <see cref="SettingFlow"/> has anything to do.</summary>
    public static bool IsDue => GetGameModeUnlockIds().Any();

    [Screen("GameModeLockFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new GameModeLockFlow());

    /// <param name="isHome">The player looks at the home screen, which introduces voyages itself.</param>
    /// <param name="callback">Hears where the player has to go.</param>
    public static SceneRequest SettingFlow(Action<State>? callback, bool isHome)
    {
        var (root, state) = (SceneRoot.Instance, State.END);
        return root.Over<GameModeLockFlow>(flow => flow.isHome = isHome, flow => state = flow.nowState, () => callback?.Invoke(state));
    }

    public static IEnumerable<int> GetGameModeUnlockIds() =>
        DataBaseRoot
            .Original.game_mode_introduction.data.Where(static row => Tutorial.isRequireTutorial(row.game_mode_id))
            .Where(static row => row.unlock_type != (int)UNLOCK_ACTION.MODECHANGE_FORCE || !GeneralRoot.Instance.uiTutorial.IsPutOff)
            .OrderByDescending(static row => row.priority)
            .Select(static row => row.game_mode_id);

    /// <summary>Tells what has opened, and leads to whatever has to be learnt at once.</summary>
    /// <param name="isHome">The player looks at the home screen.</param>
    /// <param name="onLeave">Called before the player goes there.</param>
    public static IEnumerator Announce(bool isHome, Action? onLeave = null)
    {
        if (Tutorial.isEndGameModeUnlock || !IsDue)
            yield break;
        var state = State.END;
        yield return SettingFlow(result => state = result, isHome);
        var lesson = state switch
        {
            State.END_JUMP_TRAINING => "TrainingFieldSelect",
            State.END_JUMP_DISPATCH => "DispatchTop",
            State.END_JUMP_FORMSELECT => "AvatorCustomizeTop",
            State.END_JUMP_PLENTY or State.END_JUMP_SOUL_BOOST => "SoulBoostBoardScene",
            _ => "",
        };
        if (!SceneRoot.Instance.Screens.Contains(lesson))
            yield break;
        onLeave?.Invoke();
        yield return SceneRoot.Instance.Visit(lesson);
    }

    protected override IEnumerator Steps()
    {
        foreach (var id in GetGameModeUnlockIds().Where(static id => id != (int)UNLOCK_TYPE.LEGACY_EVENT_STORY).ToArray())
        {
            var row = DataBaseRoot.Original.game_mode_introduction.GetData(id)!;
            var isForced = row.unlock_type == (int)UNLOCK_ACTION.MODECHANGE_FORCE;
            var isVoyage = id == (int)UNLOCK_TYPE.MISSION_PLAN;
            // Who is on a voyage already needs no introduction to it.
            var isKnown = isVoyage && UserDataRoot.Instance.UserData.MissionPlan.planStatus != 0;
            if (!isForced || isKnown)
                yield return Root.UpdateGameModeUnlockProc(id);
            if (!IsPlaceBuilt((UNLOCK_TYPE)id))
                continue;
            if (isForced && isKnown || row.unlock_type == (int)UNLOCK_ACTION.POPUP_NONE)
                continue;
            // A newcomer finds the first places by his missions, and each explains itself.
            if (!(isVoyage && isHome) && !(isHome && Home.Home.IsNewcomer && !isForced))
                yield return Root.Ask<NewPlaceDialog>(dialog => dialog.Setting(id, row.game_mode_name_id, isForced));
            if (!isForced)
                continue;
            nowState = StateOf((UNLOCK_TYPE)id);
            break;
        }
        // The old way into event stories opens with the last of its four successors.
        if (eventStories.All(Tutorial.isGameModeUnlockClear))
            yield return Root.UpdateGameModeUnlockProc((int)UNLOCK_TYPE.LEGACY_EVENT_STORY);
    }

    /// <summary>Nothing announces a place that would only say "not open yet".</summary>
    private bool IsPlaceBuilt(UNLOCK_TYPE gameMode) => SceneRoot.PlaceOf(gameMode) is not { } sceneTag || Root.Screens.Contains(sceneTag);

    private static State StateOf(UNLOCK_TYPE gameMode) =>
        gameMode switch
        {
            UNLOCK_TYPE.TRAINING_NORMAL => State.END_JUMP_TRAINING,
            UNLOCK_TYPE.DISPATCH => State.END_JUMP_DISPATCH,
            UNLOCK_TYPE.AVATOR_FORMSELECT => State.END_JUMP_FORMSELECT,
            UNLOCK_TYPE.PLENTY => State.END_JUMP_PLENTY,
            UNLOCK_TYPE.SOUL_BOOST => State.END_JUMP_SOUL_BOOST,
            UNLOCK_TYPE.MISSION_PLAN => State.END_JUMP_MISSION_PLAN,
            _ => State.END,
        };
}
