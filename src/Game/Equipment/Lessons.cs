using Vortan.Game.Tutorial;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Equipment;

// What the guide tells at the workbench.
public sealed partial class EquipPowerup
{
    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNavi(7600, PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(Lesson.EquipmentPowerUp);
        yield return TutorialFunction.PlayNavi(7601, PositionType.Center);
        yield return TutorialFunction.OpenTutorialDialog(Lesson.EquipmentSlotErase);
        yield return TutorialFunction.PlayNaviAndMask(7602, PositionType.Center, () => equipment.Things.Owner.Rect);
        yield return TutorialFunction.PlayNaviAndMask(7604, PositionType.Center, () => decideButton.Owner.Rect);
        yield return Root.UpdateTutorialStepProc(Step.EQUIP_LIST);
        SetTutorial(false, false);
    }

    private void OfferLesson()
    {
        if (!UserDataRoot.Instance.UserData.Tutorial.isStepClear(Step.EQUIP_LIST)) SetTutorial(true, true);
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
            yield return TutorialFunction.PlayNaviAndMask(8202, () => list.CellOf(first).Owner.Rect, PositionType.Center, () => Root.nextSceneTag != "SyntheticEquipmentSelect");
    }

    internal static bool IsLessonDue => !UserDataRoot.Instance.UserData.Tutorial.isStepClear(Step.COMPOSE_EQUIPMENT);
}

public sealed partial class SyntheticEquipmentEdit
{
    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNaviAndMask(8203, PositionType.Center, () => needs.Owner.Rect);
        yield return TutorialFunction.PlayNaviAndMask(8206, PositionType.Center, () => needs.Owner.Rect);
        yield return TutorialFunction.PlayNavi(8209, PositionType.Center);
        yield return TutorialFunction.PlayNaviAndMask(8210, PositionType.Center, () => AutoButton.Owner.Rect);
        yield return TutorialFunction.PlayNaviAndMask(8211, PositionType.Center, () => DecideButton.Owner.Rect);
        yield return Root.UpdateTutorialStepProc(Step.COMPOSE_EQUIPMENT);
        SetTutorial(false, false);
    }
}
