/*
 * Ties the EnergyTank tutorial category to RecoveryMethodSelectDialog under the step ENERGY_TANK,
 * through one static Lesson field.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Items;

[Lessons]
internal static class ItemLessons
{
    private static readonly Lesson tank = new Lesson<RecoveryMethodSelectDialog>(Step.ENERGY_TANK).Read(Category.EnergyTank);
}
