using Vortan.Game.Avatar;
using Vortan.Game.Couriers;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Stories;
using UNLOCK_ACTION = Vortan.Data.Player.UserData.TutorialData.UNLOCK_ACTION;
using UNLOCK_CONDITION = Vortan.Data.Player.UserData.TutorialData.UNLOCK_CONDITION;
using UNLOCK_TYPE = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tutorial;

/// <summary>
/// Unlocks the game modes whose conditions are met, and introduces each. A mode with a forced lesson ends the flow: its caller opens that mode,
/// and the lesson unlocks it.
/// </summary>
public sealed class GameModeLockFlow : FlowScene
{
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

    /// <summary>What a mode's dialog says of it, behind the names of the modes.</summary>
    private const int WhatItGives = 100;

    private static readonly UNLOCK_TYPE[] eventStories =
    [
        UNLOCK_TYPE.EVENT_STORY_BONUS,
        UNLOCK_TYPE.EVENT_STORY_CHALLENGE,
        UNLOCK_TYPE.EVENT_STORY_ORIGINAL,
        UNLOCK_TYPE.EVENT_STORY_SPECIAL,
    ];

    private State nowState;
    private bool isHome;

    /// <summary>Whether <see cref="SettingFlow"/> has anything to do.</summary>
    public static bool IsDue => !Player.Tutorial.isEndGameModeUnlock && GetGameModeUnlockIds().Any();

    /// <summary>The victory on this stage has opened a mode that the player hasn't been shown yet.</summary>
    public static bool IsDueAfter(int stage) =>
        GetGameModeUnlockIds().Any(id => Master.game_mode_introduction.GetData(id)!.mode_unlock_param == stage);

    [Screen("GameModeLockFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new GameModeLockFlow());

    /// <param name="isHome">The player looks at the home screen, which introduces voyages itself.</param>
    /// <param name="callback">Hears how it has ended.</param>
    public static SceneRequest SettingFlow(Action<State>? callback, bool isHome) =>
        SceneRoot.Instance.Over<GameModeLockFlow>(flow => flow.isHome = isHome, flow => callback?.Invoke(flow.nowState));

    /// <summary>What has opened, the most important first.</summary>
    public static IEnumerable<int> GetGameModeUnlockIds() =>
        Master
            .game_mode_introduction.data.Where(static row => Player.Tutorial.isRequireTutorial(row.game_mode_id))
            .OrderByDescending(static row => row.priority)
            .Select(static row => row.game_mode_id)
            .Where(static id => id != (int)UNLOCK_TYPE.LEGACY_EVENT_STORY);

    /// <summary>Tells what has opened, and goes where something has to be learnt.</summary>
    /// <param name="isHome">The player looks at the home screen.</param>
    public static IEnumerator Announce(bool isHome)
    {
        var (root, end) = (SceneRoot.Instance, State.END);
        var events = StoryFunction.GetEventFastestUnlockTab();
        var hadEvents = Player.Tutorial.isGameModeUnlockClear(events);
        yield return SettingFlow(state => end = state, isHome);
        root.General.promotingPurchases.SetPurchasesEnable(true);
        if (end != State.END && !(isHome && end == State.END_JUMP_MISSION_PLAN))
            Jump(root, end);
        // Events are announced before they can be played.
        else if (!isHome && !hadEvents && Player.Tutorial.isGameModeUnlockClear(events) && root.NoticeDemoIds() is { Count: > 0 } news)
            yield return root.Tell(news, () => root.Open<StoryList>());
    }

    private static void Jump(SceneRoot root, State state)
    {
        root.General.promotingPurchases.SetTutorial(true);
        switch (state)
        {
            case State.END_JUMP_PLENTY:
                root.VisitAwakening();
                break;
            case State.END_JUMP_SOUL_BOOST:
                root.Open<SoulBoostBoardScene>(static board => board.Setting(CharacterID.Ondri_01_9000));
                break;
            case State.END_JUMP_TRAINING:
                root.Open<TrainingFieldSelect>();
                break;
            case State.END_JUMP_DISPATCH:
                root.Open<DispatchTop>();
                break;
            case State.END_JUMP_FORMSELECT:
                root.Open<AvatorCustomizeTop>();
                break;
            default:
                root.GoHome();
                break;
        }
    }

    private static State StateOf(UNLOCK_TYPE mode) =>
        mode switch
        {
            UNLOCK_TYPE.TRAINING_NORMAL => State.END_JUMP_TRAINING,
            UNLOCK_TYPE.DISPATCH => State.END_JUMP_DISPATCH,
            UNLOCK_TYPE.AVATOR_FORMSELECT => State.END_JUMP_FORMSELECT,
            UNLOCK_TYPE.PLENTY => State.END_JUMP_PLENTY,
            UNLOCK_TYPE.SOUL_BOOST => State.END_JUMP_SOUL_BOOST,
            UNLOCK_TYPE.MISSION_PLAN => State.END_JUMP_MISSION_PLAN,
            _ => State.END,
        };

    protected override IEnumerator Steps()
    {
        nowState = State.END;
        foreach (var id in GetGameModeUnlockIds().ToArray())
        {
            var (mode, row) = ((UNLOCK_TYPE)id, Master.game_mode_introduction.GetData(id)!);
            var isForced = row.unlock_type == (int)UNLOCK_ACTION.MODECHANGE_FORCE;
            // A player with a plan needs no introduction to plans.
            var isKnown = isForced && mode == UNLOCK_TYPE.MISSION_PLAN && Player.MissionPlan.planStatus != 0;
            if (!isForced || isKnown)
                yield return Root.UpdateGameModeUnlockProc(id);
            if (isKnown || row.unlock_type == (int)UNLOCK_ACTION.POPUP_NONE)
                continue;
            if (!isHome || mode != UNLOCK_TYPE.MISSION_PLAN)
                yield return Introduce(Root, row);
            if (!isForced)
                continue;
            nowState = StateOf(mode);
            break;
        }
        // The old way into event stories opens with the last of its four successors.
        if (eventStories.All(Player.Tutorial.isGameModeUnlockClear))
            yield return Root.UpdateGameModeUnlockProc((int)UNLOCK_TYPE.LEGACY_EVENT_STORY);
    }

    /// <summary>Tells that a mode has opened.</summary>
    /// <param name="isLed">Its page opens right after.</param>
    public static IEnumerator Introduce(SceneRoot root, game_mode_introduction.Data row, bool isLed = false) =>
        root.Ask<CommonRewardDialog>(dialog =>
            dialog.Setting(
                Words.Of(root.World, Kind.GAME_MODE_NAME, row.game_mode_name_id),
                Words.Of(
                    root.World,
                    // What missions open is shown at home right after.
                    isLed
                    || row.unlock_type == (int)UNLOCK_ACTION.MODECHANGE_FORCE
                    || row.unlock_condition == (short)UNLOCK_CONDITION.MISSION
                        ? Texts.Com.SeeNewPlace
                        : Texts.Com.FindNewPlace,
                    Words.Of(root.World, Kind.GAME_MODE_NAME, WhatItGives + row.game_mode_name_id)
                )
            )
        );
}
