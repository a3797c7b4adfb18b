/*
 * Builds the guided lessons of the avatar pages as chains of steps held in static fields. The one
 * on the top page ends at the row of forms, and the one in Guide leads through choosing and saving
 * a form. Both ask AvatarLessons.IsDue, so neither starts once that tutorial is no longer
 * required.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Avatar;

[Lessons]
internal static class AvatarLessons
{
    private static readonly Lesson outfits = new Lesson<AvatorCustomize>(Step.AVATOR_CUSTOMIZE).Read(Category.Customize),
        arts = new Lesson<CustomizeSpecialArtsSetting>(Step.SPECIAL_ARTS).Read(Category.SpecialArts, Category.FriendshipRank),
        way = new Lesson<AvatorCustomizeTop>(opens: Unlock.AVATOR_FORMSELECT)
            .When(static _ => IsDue)
            .Say(Texts.Trl.WrenHasOtherForms, Place.Up)
            .Say(Texts.Trl.FormsDiffer, Place.Up)
            // Nothing else that opens ends this step.
            .Use(null, static page => page.formRow, static _ => false)
            .GoOn();

    internal static bool IsDue => Player.Tutorial.isRequireTutorial((int)Unlock.AVATOR_FORMSELECT);
}

public sealed partial class AvatorFormSelect
{
    [Lessons]
    private static class Guide
    {
        /// <summary>Seconds that a change of form takes.</summary>
        private const float Jump = 2.4f;

        /// <summary>
        /// The order matters: a chosen form above 0 ends the first touch, and Pause then lets the
        /// change play out before the words speak of it.
        /// </summary>
        private static readonly Lesson first = new Lesson<AvatorFormSelect>(opens: Unlock.AVATOR_FORMSELECT)
            .When(static page => AvatarLessons.IsDue && Other(page) > 0)
            .Say(Texts.Trl.ChooseForm, Place.Up)
            .Use(null, static page => page.choices.CellOf(Other(page)).Owner, static page => page.Chosen.Form > 0)
            .Do(static _ => Pause())
            .Say(Texts.Trl.WrenHasChanged, Place.Up)
            .Say(Texts.Trl.HoldToReadMore, Place.Up)
            .Say(Texts.Trl.SaveForm, Place.Up)
            .Use(null, static page => page.decideButton.Owner)
            .GoOn();

        /// <summary>
        /// The first shown form above 0, or 0 if there is none: 0, 3, 5 gives 3. A result of 0
        /// keeps the lesson from starting with no cell to point at.
        /// </summary>
        private static int Other(AvatorFormSelect page) => page.choices.Model.Shown.FirstOrDefault(static form => form > 0);

        private static IEnumerator Pause()
        {
            yield return Wait.Seconds(Jump);
        }
    }
}
