using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Equipment;

// What the guide tells at the workbench.
public sealed partial class EquipPowerup
{
    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.TellOnce(Step.EQUIP_LIST, 7604, PositionType.Center, () => decideButton.Owner.Rect);
        SetTutorial(false, false);
    }

    private void OfferLesson()
    {
        if (!UserDataRoot.Instance.UserData.Tutorial.isStepClear(Step.EQUIP_LIST))
            SetTutorial(true, true);
    }
}

// And in the workshop: where plans lie, and then on the first plan how it is filled.
public sealed partial class SyntheticEquipmentSelect
{
    protected override IEnumerator TutorialProc()
    {
        if (list.Model.Shown is not [var first, ..])
            yield break;
        yield return TutorialFunction.PlayNaviAndMask(
            8202,
            () => list.CellOf(first).Owner.Rect,
            PositionType.Center,
            () => list.Model.IsChosen(first)
        );
        yield return TutorialFunction.PlayNaviAndMask(
            8205,
            () => SyntheticButton.Owner.Rect,
            PositionType.Center,
            () => Root.nextSceneTag != "SyntheticEquipmentSelect"
        );
    }

    internal static bool IsLessonDue => !UserDataRoot.Instance.UserData.Tutorial.isStepClear(Step.COMPOSE_EQUIPMENT);
}

public sealed partial class SyntheticEquipmentEdit
{
    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNaviAndMask(8210, () => AutoButton.Owner.Rect, PositionType.Center, () => selector.IsComplete);
        yield return TutorialFunction.PlayNaviAndMask(
            8211,
            () => DecideButton.Owner.Rect,
            PositionType.Center,
            IsOpen<SyntheticEquipmentConfirm>
        );
        if (Root.piledScene is SyntheticEquipmentConfirm last)
            yield return TutorialFunction.PlayNaviAndMask(
                8213,
                () => last.SyntheticButton.Owner.Rect,
                PositionType.Center,
                () => Root.piledScene != last
            );
    }

    private bool IsOpen<T>()
        where T : SceneBase => Root.piledScene is T { isSceneEnable: true };

    /// <summary>The server knows already that the lesson is over; the player's own data learn it here.</summary>
    private IEnumerator EndLesson()
    {
        yield return Root.UpdateTutorialStepProc(Step.COMPOSE_EQUIPMENT);
        Root.Back();
    }
}
