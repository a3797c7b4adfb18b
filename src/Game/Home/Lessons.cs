using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Home;

[Lessons]
internal static class HomeLessons
{
    private static readonly Lesson missions = new Lesson<Home>(Step.BEGGINER_MISSON)
            .Show(7200, Place.Center, Banner)
            .Show(7201, Place.Center, Banner)
            .Show(7202, Place.Center, Banner)
            .Point(7203, static home => home.missions.Badge.Owner),
        knowsRibbons = new Lesson<Home>(Step.MULTI_SHARD_USE).When(static _ => Player.Tutorial.isStepClear(Step.MULTI_SHARD)),
        ribbons = new Lesson<Home>(Step.MULTI_SHARD_USE)
            .When(static _ => Things.ItemsOf(ItemCategory.Type.MULTI_SHARD).Any(static item => item.Count > 0))
            .Say(9000)
            .Say(9001)
            .Read(Category.MutiZPowerUse);

    private static SceneObject Banner(Home home) => home.recommendBannerManager.MissionBannerObj;
}
