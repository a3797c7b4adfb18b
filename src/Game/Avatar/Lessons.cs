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
        // The hero has come back from there in another form.
        change = new Lesson<AvatorCustomizeTop>(opens: Unlock.AVATOR_FORMSELECT)
            .When(static _ => IsDue && HeroLook.Now.Form > 0)
            .Keep()
            .Do(static page =>
                SceneRoot.Instance.Ask<CommonRewardDialog>(dialog =>
                    dialog.Setting(AvatorFormSelect.NameOf(page.World, HeroLook.Now.Form), Words.Of(page.World, Texts.Cus.NewForm))
                )
            ),
        way = new Lesson<AvatorCustomizeTop>(opens: Unlock.AVATOR_FORMSELECT)
            .When(static _ => IsDue)
            .Use(8001, static page => page.formRow, place: Place.Up)
            .GoOn();

    internal static bool IsDue => UserDataRoot.Instance.UserData.Tutorial.isRequireTutorial((int)Unlock.AVATOR_FORMSELECT);
}

public sealed partial class AvatorFormSelect
{
    [Lessons]
    private static class Guide
    {
        /// <summary>Seconds that a change of form takes.</summary>
        private const float Jump = 2.4f;

        private static readonly Lesson first = new Lesson<AvatorFormSelect>(opens: Unlock.AVATOR_FORMSELECT)
            .When(static page => AvatarLessons.IsDue && Other(page) > 0)
            .Use(8002, static page => page.choices.CellOf(Other(page)).Owner, static page => page.Chosen.Form > 0, Place.Down)
            .Do(static _ => Pause())
            .Use(8003, static page => page.decideButton.Owner, place: Place.Down)
            .GoOn();

        private static int Other(AvatorFormSelect page) => page.choices.Model.Shown.FirstOrDefault(static form => form > 0);

        private static IEnumerator Pause()
        {
            yield return Wait.Seconds(Jump);
        }
    }
}
