/*
 * Builds two guided introductions, one for the crew search and one for the crew's first page, as
 * chains of texts and tutorial pages in the order they are written. Their conditions are
 * opposites: whether the player has joined a crew decides which one can apply.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Crews;

[Lessons]
internal static class CrewLessons
{
    private static readonly Lesson search = new Lesson<CargoSearch>(Step.CARGO_SEARCH)
            .When(static _ => !CargoFunction.Home.isJoined)
            .Say(Texts.Trl.WhatCrewsAre)
            .Read(Category.Cargo)
            .Say(Texts.Trl.JoinOrStartOne)
            .Read(Category.CargoEntry)
            .Say(Texts.Trl.HowCrewsWork)
            .Do(static _ => OpenNotes())
            .Say(Texts.Trl.NowChooseCrew),
        top = new Lesson<CargoTop>(Step.CARGO_TOP)
            .When(static _ => CargoFunction.Home.isJoined)
            .Say(Texts.Trl.WelcomeToCrew)
            .Read(Category.CargoRanking)
            .Say(Texts.Trl.CrewsRace)
            .Read(Category.CargoBonus)
            .Say(Texts.Trl.AllEarnsPoints)
            .Say(Texts.Trl.WhatElseCrewsDo)
            .Read(Category.CargoFunction)
            .Say(Texts.Trl.HaveFunInCrew);

    private static IEnumerator OpenNotes()
    {
        // The routine ends only after what Open returns has been waited for, and the advice to
        // choose a crew is the step after it.
        yield return SceneRoot.Instance.Open<CargoNotesDialog>();
    }
}
