/*
 * Holds the guided first lessons for four pages of the yard, as a Guide class nested in the page
 * it explains, so that it can reach the page's private members. A Lesson names its tutorial step,
 * tests in When whether it applies, and then chains what is said, shown or asked for. The four
 * share the step TRAINING_TOP, so the conditions in When tell the situations apart. Changes to
 * slots, list order or private helpers of the pages can therefore change the guide too.
 */
using Vortan.Api;
using Vortan.Engine.Input;
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Growth;

public sealed partial class TrainingCategoryList
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// Applies while none of the player's units is training. The page itself plays no part in
        /// the test, so it is ignored there.
        /// </summary>
        private static readonly Lesson first = new Lesson<TrainingCategoryList>(Step.TRAINING_TOP)
            .When(static _ => !Player.unit.unitInfo.Any(static unit => unit.isTraining))
            .Say(Texts.Trl.ThisIsTheYard)
            .Say(Texts.Trl.StartWithLessons)
            .Do(Choose)
            .GoOn();

        /// <summary>The hand points at the ordinary lessons. The way back leads home, also by its key.</summary>
        private static IEnumerator Choose(TrainingCategoryList page)
        {
            // Taken once here and then asked again by the closure below, which both handles the
            // key and tells whether the player has gone.
            var input = InputQueue.Of(page.World);
            return TutorialFunction.PlayNaviAndMask(
                null,
                [() => page.categories.CellOf(Type.Exp).Owner.Rect, () => page.backButton.Owner.Rect],
                Place.Center,
                () =>
                {
                    // Turns the key into a click on the back button, so both ways out run the same
                    // code. It comes before the return, so that the answer already takes the click
                    // into account.
                    if (input.WasPressed(Key.Back))
                        page.backButton.Click();
                    return Lessons.HasLeft(page);
                }
            );
        }
    }
}

public sealed partial class TrainingFieldSelect
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// Needs a free, playable spot and no taken one among the rows shown. Shortest takes the
        /// last such row and so relies on the order made by the page's Show. The target in Use is
        /// looked up through a function and is null when no such row is left.
        /// </summary>
        private static readonly Lesson first = new Lesson<TrainingFieldSelect>(Step.TRAINING_TOP)
            .When(static page =>
                Shortest(page) != null
                && !page.list.Model.Shown.Any(static spot => spot.CharacterId > 0)
                // Players who come back without having begun a lesson know the yard, and may want to leave it.
                && SceneRoot.Instance.beforeSceneTag != SceneRoot.Instance.Screens.TagOf<TrainingCharacterSelect>()
            )
            .Do(static _ => Welcome())
            .Read(Category.Training)
            .Use(Texts.Trl.ChooseLesson, static page => Shortest(page) is { } spot ? ((RowCell)page.list.CellOf(spot)).action.Owner : null)
            .GoOn();

        /// <summary>The page before may have said it already.</summary>
        private static IEnumerator Welcome()
        {
            // Coming from the category page, this ends without yielding anything, and the lesson
            // goes straight on to its next step.
            if (SceneRoot.Instance.beforeSceneTag != SceneRoot.Instance.Screens.TagOf<TrainingCategoryList>())
                yield return TutorialFunction.PlayNavi(Texts.Trl.ThisIsTheYard, Place.Center);
        }

        /// <summary>It stands last.</summary>
        private static TrainingSpotInfo? Shortest(TrainingFieldSelect page) =>
            page.list.Model.Shown.LastOrDefault(static spot => spot.CharacterId <= 0 && IsPlayable(spot));
    }
}

public sealed partial class TrainingResult
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// Waits until both IsTold and isLast hold for the box, so a box that isn't the last
        /// doesn't bring up the closing words.
        /// </summary>
        private static readonly Lesson first = new Lesson<TrainingResult>(Step.TRAINING_TOP, Unlock.TRAINING_NORMAL)
            .When(static page => page.IsTold && page.isLast)
            .Say(Texts.Trl.LessonHasEnded, Place.Up);
    }
}

public sealed partial class TrainingCharacterSelect
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// The condition on the helper step also holds when the lesson has no places for partners
        /// or nobody is left to ask. With training_max_partner_num 0, Partners is empty and the
        /// player isn't held up by a choice he can't make. The trainee step ends in the same
        /// manner, as soon as slots.Trainee is no longer negative.
        /// </summary>
        private static readonly Lesson first = new Lesson<TrainingCharacterSelect>(Step.TRAINING_TOP)
            .When(static page => Learner(page) != null && IsFirst)
            .Use(Texts.Trl.ChooseWhoTrains, static page => CellOf(page, Learner(page)), static page => page.slots.Trainee >= 0, Place.Down)
            .Show(Texts.Trl.ThisIsYourTrainee, Place.Down, static page => page.baseCharaIcon.Owner, static page => page.gauge.Owner)
            .Read(Category.TrainingDetail)
            .Use(
                Texts.Trl.OthersCanHelp,
                static page => CellOf(page, Helper(page)),
                static page => page.Helpers.Any() || page.slots.Partners.Length == 0 || Helper(page) == null,
                Place.Down
            )
            .Show(
                Texts.Trl.HelpersAddExperience,
                Place.Down,
                static page => page.supportPartyIcons[0].Owner,
                static page => page.gainText.Owner
            )
            .Show(Texts.Trl.LessonTakesThisLong, Place.Center, static page => page.detailText.Owner)
            .Read(Category.TrainingCharacter)
            .Use(Texts.Trl.ReadyTapStart, static page => page.startButton.Owner)
            .Answer(null)
            .GoOn();

        /// <summary>
        /// The first in list order who meets the terms of the spot and can still gain a level.
        /// </summary>
        private static UnitInfo? Learner(TrainingCharacterSelect page) =>
            page.fighters.Model.Shown.FirstOrDefault(unit => page.MayCome(unit) && !IsAtLimit(unit.Id));

        /// <summary>
        /// Unlike the learner, a helper may be at his level limit. He must not hold a place
        /// already, or the touch would not add anybody.
        /// </summary>
        private static UnitInfo? Helper(TrainingCharacterSelect page) =>
            page.fighters.Model.Shown.FirstOrDefault(unit => page.MayCome(unit) && !page.slots.Has(unit.Id));

        /// <summary>
        /// Passes null on, so the steps above can hand over the result of a search that found
        /// nobody.
        /// </summary>
        private static SceneObject? CellOf(TrainingCharacterSelect page, UnitInfo? unit) =>
            unit == null ? null : page.fighters.Things.CellOf(unit).Owner;
    }
}
