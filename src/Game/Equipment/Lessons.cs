using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Equipment;

[Lessons]
internal static class EquipmentLessons
{
    private static readonly Lesson bench = new Lesson<EquipPowerup>(Step.EQUIP_LIST)
            .Say(7600)
            .Read(Category.EquipmentPowerUp)
            .Say(7601)
            .Read(Category.EquipmentSlotErase)
            .Press(7602, static page => page.archiveButton)
            .Press(7603, static page => page.informationButton)
            .Say(7604),
        // The first masterwork is made of what the guide has brought. Each page has its part.
        plan = new Lesson<SyntheticEquipmentSelect>(Step.COMPOSE_EQUIPMENT)
            .When(static page => page.list.Model.Shown.Count > 0)
            .Say(8200)
            .Read(Category.SyntheticEquipmentList)
            .Say(8201)
            .Use(8202, static page => page.list.CellOf(page.list[0]).Owner, static page => page.list.Model.Chosen.Count > 0)
            .Show(8203, Place.Center, static page => page.detailButton.Owner)
            .Use(8204, static page => page.detailButton.Owner)
            .Use(8205, static page => page.SyntheticButton.Owner)
            .GoOn(),
        sure = new Lesson<SyntheticEquipmentConfirm>(Step.COMPOSE_EQUIPMENT)
            .Say(8212)
            .Use(8213, static page => page.SyntheticButton.Owner)
            .Answer(8214, static dialog => dialog.Right)
            .GoOn();
}

public sealed partial class SyntheticEquipmentEdit
{
    [Lessons]
    private static class Guide
    {
        private static readonly Lesson pieces = new Lesson<SyntheticEquipmentEdit>(Step.COMPOSE_EQUIPMENT)
                .When(static page => page is { IsFirst: true, hasMade: false })
                .Say(8206, Place.Down)
                .Read(Category.SyntheticEquipment)
                .Use(8207, static page => page.needs.CellOf(page.needs[0]).Owner, place: Place.Up)
                .Say(8209, Place.Down)
                .Press(8210, static page => page.AutoButton, Place.Down)
                .Use(8211, static page => page.DecideButton.Owner)
                .GoOn(),
            made = new Lesson<SyntheticEquipmentEdit>(Step.COMPOSE_EQUIPMENT)
                .When(static page => page.hasMade)
                .Read(Category.SyntheticEquipmentComplete)
                .Keep()
                .Do(static page => page.Root.Back());
    }
}

public sealed partial class SyntheticEquipmentElementSelect
{
    [Lessons]
    private static class Guide
    {
        private static readonly Lesson piece = new Lesson<SyntheticEquipmentElementSelect>(Step.COMPOSE_EQUIPMENT)
            .When(static page => page.lent != null && page.equipment.Model.Shown.Count > 0)
            .Use(
                8208,
                static page => page.equipment.Things.CellOf(page.equipment.Model.Shown[0]).Owner,
                static page => page.Chosen.Length > 0,
                Place.Down
            )
            .Use(-1, static page => page.DecideButton.Owner)
            .GoOn();
    }
}
