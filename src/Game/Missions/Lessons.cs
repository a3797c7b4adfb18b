/*
 * Describes the guided lessons of the mission list and of the dialog in which a voyage is chosen.
 * Each lesson is a chain: a tutorial step, a condition on the screen, then texts, pictures and
 * taps in the order in which they are written. The Guide classes are nested in the screens they
 * explain, so they can read private state such as currentStep or hasCollected. The conditions and
 * targets are functions of the page, looked up when needed and not when the chain is built.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Missions;

public sealed partial class MissionList
{
    /// <summary>
    /// The lambdas are static and get the page as an argument. A lesson therefore holds no page of
    /// its own, though it is built once and kept in a static field.
    /// </summary>
    [Lessons]
    private static class Guide
    {
        /// <summary>What opens after the beginners' missions.</summary>
        private const string Picture = "Tutorial_pop_05_01";

        /// <summary>
        /// Three lessons share FLARION_POINT and differ in their conditions: level wants a reward
        /// collected on this page, knowsRewards one collected earlier, and reward a finished
        /// beginners' mission. knowsRewards has no steps at all, only its condition. That condition
        /// compares counts: if the master data has 10 missions in the beginners' set and the list
        /// still has 9, one has been collected. Without such a set it is false. In reward the list
        /// scrolls first, so that the row exists when its button is pointed out, and the tap is
        /// done once collecting has begun or ended.
        /// </summary>
        private static readonly Lesson voyage = new Lesson<MissionList>(Step.MISSION_PLAN_AFTER)
                .When(static page => page.IsUnderWay)
                .Show(
                    Texts.Trl.AboutYourVoyage,
                    Place.Center,
                    static page => page.TabGroup.Owner,
                    static page => page.strip.Owner,
                    static page => page.list.Owner
                )
                .Show(Texts.Trl.BarCountsMiles, Place.Center, static page => page.strip.Owner)
                .Show(Texts.Trl.MissionsOfYourVoyage, Place.Center, static page => page.list.Owner)
                .Say(Texts.Trl.EndWithTheVoyage)
                .Say(Texts.Trl.CollectBeforeItEnds)
                .Say(Texts.Trl.ThenChooseTheNext)
                .Say(Texts.Trl.FirstClass)
                .Say(Texts.Trl.HaveAGoodTrip),
            level = new Lesson<MissionList>(Step.FLARION_POINT)
                .When(static page => page.hasCollected)
                .Read(Category.MissionAndZLevel, Category.MissionEnergyTank)
                .Say(Texts.Trl.TankHoldsStamina),
            knowsRewards = new Lesson<MissionList>(Step.FLARION_POINT).When(static _ => HasCollectedBefore),
            reward = new Lesson<MissionList>(Step.FLARION_POINT)
                .When(static _ => Complete(Of(MissionType.Beginner)).Any())
                .Say(Texts.Trl.MissionComplete, Place.Down)
                .Do(static page => page.list.ScrollTo(FirstDone))
                .Use(
                    Texts.Trl.CollectItsReward,
                    static page => ((RowCell)page.list.CellOf(FirstDone)).action.Owner,
                    static page => page.isCollecting || page.hasCollected,
                    Place.Down
                )
                .GoOn(),
            end = new Lesson<MissionList>(Step.MISSON_COMPLETE)
                .When(static page => page.hasFinishedBeginners)
                .Say(Texts.Trl.AllBeginnerMissionsDone)
                .Read(Category.Mission)
                .Say(Texts.Trl.MuchMoreToDo)
                .Do(static _ => TutorialImagePopupOpener.OpenAsset(Picture));

        /// <summary>
        /// Looked up afresh at each use, so it moves on when a mission leaves the list. First
        /// throws if nothing is complete, and the condition of reward checks for that with Any
        /// before the lesson begins.
        /// </summary>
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
    /// <summary>
    /// Follows the dialog through its steps by watching currentStep: Select, the view of one
    /// voyage, Select again, and Done.
    /// </summary>
    [Lessons]
    private static class Guide
    {
        /// <summary>The plan that the guide opens.</summary>
        private static missionplan_master.Data Example => Master.missionplan_master.GetData(3) ?? Voyage.Choices[0];

        /// <summary>
        /// The condition wants at least one choice, which also lets Example fall back on Choices[0]
        /// when plan 3 isn't in the master data. The list is scrolled before the tap, so that the
        /// cell of Example can be found. Each Use names what to tap and the state that shows it was
        /// done: leaving Select, tab 1 being current, being back at Select. The player then chooses
        /// freely, and Await holds the lesson until the step is Done. The last Use has no such
        /// condition, as its tap leads away to the missions.
        /// </summary>
        private static readonly Lesson choice = new Lesson<MissionPlanSelectDialog>(Step.MISSION_PLAN_BEFORE, Unlock.MISSION_PLAN)
            .When(static dialog => dialog.currentStep == eStepType.Select && Voyage.Choices.Count > 0)
            .Show(Texts.Trl.VoyagesAreOpen, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(Texts.Trl.WhatVoyagesAre, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(Texts.Trl.MissionsEarnMiles, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(Texts.Trl.MilesEarnRewards, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(Texts.Trl.SeveralVoyages, Place.Center, static dialog => dialog.guideText.Owner)
            .Show(Texts.Trl.LookAtOne, Place.Center, static dialog => dialog.guideText.Owner)
            .Do(static dialog => dialog.planList.ScrollTo(Example))
            .Use(
                Texts.Trl.TapAVoyage,
                static dialog => dialog.planList.CellOf(Example).Owner,
                static dialog => dialog.currentStep != eStepType.Select,
                Place.Up
            )
            .Show(Texts.Trl.ItsMissions, Place.Up, static dialog => dialog.guideText.Owner, static dialog => dialog.contents.Owner)
            .Show(Texts.Trl.MilesOfEach, Place.Up, static dialog => dialog.guideText.Owner, static dialog => dialog.contents.Owner)
            .Use(
                Texts.Trl.NowTapRewards,
                static dialog => dialog.tabGroup.tabButtons[1].Owner,
                static dialog => dialog.tabGroup.currentIndex == 1,
                Place.Up
            )
            .Show(Texts.Trl.ItsRewards, Place.Up, static dialog => dialog.contents.Owner)
            .Show(Texts.Trl.OneAfterTheOther, Place.Up, static dialog => dialog.contents.Owner)
            .Say(Texts.Trl.LookAtAllFirst, Place.Up)
            .Read(Category.MissionPlan)
            .Use(
                Texts.Trl.TapToGoBack,
                static dialog => dialog.leftButton.Owner,
                static dialog => dialog.currentStep == eStepType.Select,
                Place.Up
            )
            .Show(Texts.Trl.HereTheyAreAgain, Place.Up, static dialog => dialog.planList.Owner)
            .Show(Texts.Trl.SomeAreHarder, Place.Up, static dialog => dialog.planList.Owner)
            .Show(Texts.Trl.HarderRewardsMore, Place.Up, static dialog => dialog.planList.Owner)
            .Show(Texts.Trl.HowLongEachLasts, Place.Up, static dialog => dialog.planList.Owner)
            .Show(Texts.Trl.OnlyOneAtATime, Place.Up, static dialog => dialog.planList.Owner)
            .Show(Texts.Trl.ChoiceIsFinal, Place.Up, static dialog => dialog.planList.Owner)
            .Show(Texts.Trl.BeginWithAnEasyOne, Place.Up, static dialog => dialog.planList.Owner)
            .Show(Texts.Trl.NowChooseYours, Place.Up, static dialog => dialog.planList.Owner)
            .Await(static dialog => dialog.currentStep == eStepType.Done)
            .Keep()
            .Show(Texts.Trl.YouAreOff, Place.Up, static dialog => dialog.rightButton.Owner)
            .Show(Texts.Trl.MissionsAreWaiting, Place.Up, static dialog => dialog.rightButton.Owner)
            .Use(Texts.Trl.TapToSeeThem, static dialog => dialog.rightButton.Owner, place: Place.Up);
    }
}
