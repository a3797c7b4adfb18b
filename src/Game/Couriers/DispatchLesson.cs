using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Couriers;

/// <summary>
/// Leads to the first delivery, from a free route to the fighters who go. Each page asks for its own part, and every wait also ends
/// when the player goes his own way.
/// </summary>
internal static class DispatchLesson
{
    private static UserData.TutorialData Learnt => UserDataRoot.Instance.UserData.Tutorial;

    /// <summary>Only while he can send somebody: nobody is taught what he cannot do.</summary>
    public static bool IsDue => !Learnt.isStepClear(Step.ADVENTURE_TOP) && DispatchFunction.IsPlayableDispatch();

    /// <summary>Whoever has sent his first delivery knows how, with or without the guide.</summary>
    public static IEnumerator Pass(SceneRoot root)
    {
        if (Learnt.isStepClear(Step.ADVENTURE_TOP))
            yield break;
        yield return root.UpdateTutorialStepProc(Step.ADVENTURE_TOP);
        yield return root.UpdateGameModeUnlockProc((int)Unlock.DISPATCH);
    }

    /// <summary>Once somebody is on the road, the player hears what more routes are good for.</summary>
    public static IEnumerator TellOfRoutes(Func<RectTransform?> closed)
    {
        if (Learnt.isStepClear(Step.ADVENTURE_TOP))
            yield return TutorialFunction.TellOnce(Step.ADVENTURE_SLOT, 7009, PositionType.Down, closed);
    }

    public static IEnumerator ChooseRoute(SceneBase page, Func<RectTransform?> route) =>
        TutorialFunction.PlayNaviAndMask(7000, route, PositionType.Down, () => HasLeft(page));

    public static IEnumerator ChooseSlip(SceneBase page, Func<RectTransform?> slip) =>
        TutorialFunction.PlayNaviAndMask(7002, slip, PositionType.Center, () => HasLeft(page));

    public static IEnumerator ChooseFighters(DispatchCharacterSelect page)
    {
        yield return TutorialFunction.PlayNaviAndMask(
            7004,
            () => page.recommendButton.Owner.Rect,
            PositionType.Up,
            () => page.fighters.Model.Chosen.Count > 0 || HasLeft(page)
        );
        if (!HasLeft(page))
            yield return TutorialFunction.PlayNaviAndMask(
                7005,
                () => page.dispatchButton.Owner.Rect,
                PositionType.Up,
                () => SceneRoot.Instance.piledScene != null || HasLeft(page)
            );
    }

    /// <summary>The first delivery takes a moment: the player watches its clock, and unpacks it himself.</summary>
    public static IEnumerator Await(SceneBase page, Func<bool> isBack, Func<RectTransform?> route)
    {
        while (!isBack() && !HasLeft(page))
            yield return null;
        if (!HasLeft(page))
            yield return TutorialFunction.PlayNaviAndMask(
                7102,
                route,
                PositionType.Down,
                () => SceneRoot.Instance.piledScene != null || HasLeft(page)
            );
    }

    private static bool HasLeft(SceneBase page) => SceneRoot.Instance.activeScene != page || SceneRoot.Instance.isChange;
}
