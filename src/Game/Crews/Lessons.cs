using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Crews;

[Lessons]
internal static class CrewLessons
{
    private static readonly Lesson search = new Lesson<CargoSearch>(Step.CARGO_SEARCH)
            .When(static _ => !CargoFunction.Home.isJoined)
            .Say(8500)
            .Read(Category.Cargo)
            .Say(8501)
            .Read(Category.CargoEntry)
            .Say(8502)
            .Do(static _ => OpenNotes())
            .Say(8503),
        top = new Lesson<CargoTop>(Step.CARGO_TOP)
            .When(static _ => CargoFunction.Home.isJoined)
            .Say(8504)
            .Read(Category.CargoRanking)
            .Say(8505)
            .Read(Category.CargoBonus)
            .Say(8506)
            .Say(8507)
            .Read(Category.CargoFunction)
            .Say(8508);

    private static IEnumerator OpenNotes()
    {
        yield return SceneRoot.Instance.Open<CargoNotesDialog>();
    }
}
