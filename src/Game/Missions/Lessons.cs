using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Missions;

public sealed partial class MissionList
{
    [Lessons]
    private static class Guide
    {
        /// <summary>What opens after the beginners' missions.</summary>
        private const string Picture = "Tutorial_pop_05_01";

        private static readonly Lesson voyage = new Lesson<MissionList>(Step.MISSION_PLAN_AFTER)
                .When(static page => page.IsUnderWay)
                .Show(
                    8725,
                    Place.Center,
                    static page => page.TabGroup.Owner,
                    static page => page.strip.Owner,
                    static page => page.list.Owner
                )
                .Show(8726, Place.Center, static page => page.strip.Owner)
                .Show(8727, Place.Center, static page => page.list.Owner)
                .Say(8728)
                .Say(8729)
                .Say(8730)
                .Say(8731)
                .Say(8732),
            level = new Lesson<MissionList>(Step.FLARION_POINT)
                .When(static page => page.hasCollected)
                .Read(Category.MissionAndZLevel, Category.MissionEnergyTank)
                .Say(7302),
            knowsRewards = new Lesson<MissionList>(Step.FLARION_POINT).When(static _ => HasCollectedBefore),
            reward = new Lesson<MissionList>(Step.FLARION_POINT)
                .When(static _ => Complete(Of(MissionType.Beginner)).Any())
                .Say(7300, Place.Down)
                .Do(static page => page.list.ScrollTo(FirstDone))
                .Use(
                    7301,
                    static page => ((RowCell)page.list.CellOf(FirstDone)).action.Owner,
                    static page => page.isCollecting || page.hasCollected,
                    Place.Down
                )
                .GoOn(),
            end = new Lesson<MissionList>(Step.MISSON_COMPLETE)
                .When(static page => page.hasFinishedBeginners)
                .Say(7400)
                .Read(Category.Mission)
                .Say(7401)
                .Do(static _ => TutorialImagePopupOpener.OpenAsset(Picture));

        private static MissionInfoData FirstDone => Complete(Of(MissionType.Beginner)).First();

        /// <summary>Collected missions leave the list.</summary>
        private static bool HasCollectedBefore =>
            Master.mission_set_master.data.Find(static set => set.mission_type == (int)MissionType.Beginner) is { } set
            && Master.mission_master.data.Count(mission => mission.mission_set_id == set.mission_set_id)
                != Of(MissionType.Beginner).Count();
    }
}

public sealed partial class MissionPlanSelectDialog
{
    [Lessons]
    private static class Guide
    {
        /// <summary>The plan that the guide opens.</summary>
        private static missionplan_master.Data Example => Master.missionplan_master.GetData(3) ?? Voyage.Choices[0];

        private static readonly Lesson choice = new Lesson<MissionPlanSelectDialog>(Step.MISSION_PLAN_BEFORE, Unlock.MISSION_PLAN)
            .When(static dialog => dialog.currentStep == eStepType.Select && Voyage.Choices.Count > 0)
            .Show(8700, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(8701, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(8702, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(8703, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(8704, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(8705, Place.Center, static dialog => dialog.guideText.Owner)
            .Do(static dialog => dialog.planList.ScrollTo(Example))
            .Use(
                8706,
                static dialog => dialog.planList.CellOf(Example).Owner,
                static dialog => dialog.currentStep != eStepType.Select,
                Place.Up
            )
            .Show(8707, Place.Up, static dialog => dialog.guideText.Owner, static dialog => dialog.contents.Owner)
            .Show(8708, Place.Up, static dialog => dialog.guideText.Owner, static dialog => dialog.contents.Owner)
            .Use(8709, static dialog => dialog.tabGroup.tabButtons[1].Owner, static dialog => dialog.tabGroup.currentIndex == 1, Place.Up)
            .Show(8710, Place.Up, static dialog => dialog.contents.Owner)
            .Show(8711, Place.Up, static dialog => dialog.contents.Owner)
            .Say(8712, Place.Up)
            .Read(Category.MissionPlan)
            .Use(8713, static dialog => dialog.leftButton.Owner, static dialog => dialog.currentStep == eStepType.Select, Place.Up)
            .Show(8714, Place.Up, static dialog => dialog.planList.Owner)
            .Show(8715, Place.Up, static dialog => dialog.planList.Owner)
            .Show(8716, Place.Up, static dialog => dialog.planList.Owner)
            .Show(8717, Place.Up, static dialog => dialog.planList.Owner)
            .Show(8718, Place.Up, static dialog => dialog.planList.Owner)
            .Show(8719, Place.Up, static dialog => dialog.planList.Owner)
            .Show(8720, Place.Up, static dialog => dialog.planList.Owner)
            .Show(8721, Place.Up, static dialog => dialog.planList.Owner)
            .Await(static dialog => dialog.currentStep == eStepType.Done)
            .Keep()
            .Show(8722, Place.Up, static dialog => dialog.rightButton.Owner)
            .Show(8723, Place.Up, static dialog => dialog.rightButton.Owner)
            .Use(8724, static dialog => dialog.rightButton.Owner, place: Place.Up);
    }
}
