/*
 * Declares the lessons of the home page as static chains of conditions and texts, which get the
 * page itself only as an argument of their delegates.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Home;

[Lessons]
internal static class HomeLessons
{
    /// <summary>
    /// Both ribbon lessons carry the step MULTI_SHARD_USE. The first has only a condition, a clear
    /// MULTI_SHARD step, and no texts; the second needs an item with a count above 0.
    /// </summary>
    private static readonly Lesson missions = new Lesson<Home>(Step.BEGGINER_MISSON)
            .Show(Texts.Trl.ForBeginners, Place.Center, Banner)
            .Show(Texts.Trl.EachShowsSomething, Place.Center, Banner)
            .Show(Texts.Trl.TapToGoThere, Place.Center, Banner)
            .Point(Texts.Trl.RewardsWaiting, static home => home.missions.Badge.Owner),
        knowsRibbons = new Lesson<Home>(Step.MULTI_SHARD_USE).When(static _ => Player.Tutorial.isStepClear(Step.MULTI_SHARD)),
        ribbons = new Lesson<Home>(Step.MULTI_SHARD_USE)
            .When(static _ => Things.ItemsOf(ItemCategory.Type.MULTI_SHARD).Any(static item => item.Count > 0))
            .Say(Texts.Trl.YouHaveBlankRibbons)
            .Say(Texts.Trl.RibbonsOfAnyFighter)
            .Read(Category.MutiZPowerUse);

    private static SceneObject Banner(Home home) => home.recommendBannerManager.MissionBannerObj;
}
