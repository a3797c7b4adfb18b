/*
 * Declares the tutorial lesson of the shop page, pairing the step SHOP with the category Shop to
 * read.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Shop;

[Lessons]
internal static class ShopLessons
{
    private static readonly Lesson shop = new Lesson<Shop>(Step.SHOP).Read(Category.Shop);
}
