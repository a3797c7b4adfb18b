using Vortan.Game.Tutorial;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Equipment;

// What the guide tells at the workbench.
public sealed partial class EquipPowerup
{
    private bool isInformed;

    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNavi(7600, PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(Lesson.EquipmentPowerUp);
        yield return TutorialFunction.PlayNavi(7601, PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(Lesson.EquipmentSlotErase);
        yield return TutorialFunction.PlayNaviAndMask(7602, PositionType.Center, () => equipArchiveButton.Owner.Rect);
        isInformed = false;
        yield return TutorialFunction.PlayNaviAndMask(7603, () => equipInfoButton.Owner.Rect, PositionType.Center, () => isInformed);
        yield return TutorialFunction.PlayNaviAndMask(7604, PositionType.Center, () => decideButton.Owner.Rect);
        yield return Root.UpdateTutorialStepProc(Step.EQUIP_LIST);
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
        yield return TutorialFunction.PlayNavi(8200, PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(Lesson.EquipmentCompose);
        yield return TutorialFunction.PlayNavi(8201, PositionType.Center);
        if (list.Model.Shown is [var first, ..])
            yield return TutorialFunction.PlayNaviAndMask(
                8202,
                () => list.CellOf(first).Owner.Rect,
                PositionType.Center,
                () => Root.nextSceneTag != "SyntheticEquipmentSelect"
            );
    }

    internal static bool IsLessonDue => !UserDataRoot.Instance.UserData.Tutorial.isStepClear(Step.COMPOSE_EQUIPMENT);
}

public sealed partial class SyntheticEquipmentEdit
{
    private bool isTutorialButtonClicked;

    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNaviAndMask(8203, PositionType.Down, () => needs.Owner.Rect);
        yield return TutorialFunction.PlayNaviAndMask(
            8204,
            () => goal.Owner.Rect,
            PositionType.Center,
            IsOpen<SyntheticEquipmentBluePrintDetailDialog>
        );
        while (Root.piledScene != null)
            yield return null;
        yield return TutorialFunction.PlayNavi(8206, PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(Lesson.EquipmentPieces);
        yield return TutorialFunction.PlayNaviAndMask(
            8207,
            () => needs.CellOf(needs.Model.Shown[0]).Owner.Rect,
            PositionType.Center,
            IsOpen<SyntheticEquipmentElementSelect>
        );

        if (Root.piledScene is SyntheticEquipmentElementSelect pieces)
        {
            yield return TutorialFunction.PlayNaviAndMask(
                8208,
                () => pieces.equipment.Things.CellOf(lent[0]).Owner.Rect,
                PositionType.Center,
                () => pieces.HasChosen
            );
            yield return TutorialFunction.PlayNaviAndMask(
                8205,
                () => pieces.DecideButton.Owner.Rect,
                PositionType.Center,
                () => Root.piledScene != pieces
            );
        }
        yield return TutorialFunction.PlayNavi(8209, PositionType.Center);
        isTutorialButtonClicked = false;
        yield return TutorialFunction.PlayNaviAndMask(
            8210,
            () => AutoButton.Owner.Rect,
            PositionType.Center,
            () => isTutorialButtonClicked
        );
        yield return TutorialFunction.PlayNaviAndMask(
            8211,
            () => DecideButton.Owner.Rect,
            PositionType.Center,
            IsOpen<SyntheticEquipmentConfirm>
        );

        if (Root.piledScene is not SyntheticEquipmentConfirm last)
            yield break;
        yield return TutorialFunction.PlayNavi(8212, PositionType.Center);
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
        yield return TutorialFunction.PlayNavi(8214, PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(Lesson.EquipmentMasterwork);
        yield return Root.UpdateTutorialStepProc(Step.COMPOSE_EQUIPMENT);
        Root.Back();
    }
}
