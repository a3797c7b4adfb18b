using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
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
    public static IEnumerator TellOfRoutes() =>
        Learnt.isStepClear(Step.ADVENTURE_TOP)
            ? TutorialFunction.OpenTutorialDialogOnce(Step.ADVENTURE_SLOT, Category.DispatchRoutes)
            : Nothing();

    private static IEnumerator Nothing()
    {
        yield break;
    }

    public static IEnumerator ChooseRoute(SceneBase page, Func<RectTransform?> route)
    {
        yield return TutorialFunction.PlayNavi(7000, PositionType.Up);
        yield return TutorialFunction.PlayNaviAndMask(7003, route, PositionType.Down, () => HasLeft(page));
    }

    public static IEnumerator ChooseSlip(SceneBase page, Func<RectTransform?> slip)
    {
        yield return TutorialFunction.PlayNaviAndMask(7002, PositionType.Center, slip);
        yield return TutorialFunction.PlayNaviAndMask(7003, slip, PositionType.Center, () => HasLeft(page));
    }

    public static IEnumerator ChooseFighters(DispatchCharacterSelect page)
    {
        yield return TutorialFunction.PlayNaviAndMask(7006, PositionType.Down, () => page.terms.Owner.Rect);
        yield return TutorialFunction.PlayNaviAndMask(
            7004,
            () => page.recommendButton.Owner.Rect,
            PositionType.Up,
            () => page.fighters.Model.Chosen.Count > 0 || HasLeft(page)
        );
        if (HasLeft(page))
            yield break;
        yield return TutorialFunction.PlayNavi(7008, PositionType.Up);
        yield return TutorialFunction.OpenTutorialDialog(Category.Dispatch);
        yield return TutorialFunction.PlayNaviAndMask(
            7005,
            () => page.dispatchButton.Owner.Rect,
            PositionType.Up,
            () => SceneRoot.Instance.piledScene != null || HasLeft(page)
        );
    }

    /// <summary>The first delivery takes a moment: the player waits for it, and unpacks it himself.</summary>
    public static IEnumerator Await(SceneBase page, Func<bool> isBack, Func<RectTransform?> route)
    {
        yield return TutorialFunction.PlayNavi(7101, PositionType.Up);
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

    public static IEnumerator Unpack() => TutorialFunction.OpenTutorialDialog(Category.DispatchResult);

    private static bool HasLeft(SceneBase page) => SceneRoot.Instance.activeScene != page || SceneRoot.Instance.isChange;
}
