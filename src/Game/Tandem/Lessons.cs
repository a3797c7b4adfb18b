using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Part = Vortan.Game.Tandem.DopMenuTutorial.eTutorialPart;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using State = Vortan.Matches.TandemMatch.eConnectState;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tandem;

[Lessons]
internal static class TandemLessons
{
    private static readonly Lesson stage = new Lesson<DopEpisodeList>(Step.DOP_PART1)
        .When(static page => page.episodes.Model.Shown.Count > 0)
        .Say(8600, Place.Up)
        .Use(8601, static page => page.episodes.CellOf(page.episodes.Model.Shown[0]).Owner, place: Place.Up)
        .GoOn();
}

public sealed partial class DopBattleDetail
{
    [Lessons]
    private static class Guide
    {
        private static readonly Lesson first = On(Part.Part1, Step.DOP_PART1)
                .Say(8602)
                .Point(8603, static page => page.party.Owner)
                .Use(8604, Room)
                .GoOn(),
            second = On(Part.Part2, Step.DOP_PART2).Say(8610).Use(8611, Room).GoOn(),
            third = On(Part.Part3Before, Step.DOP_PART3_BEFORE).Say(8614).Use(8615, Room).GoOn(),
            end = On(Part.Part3After, Step.DOP_PART3_AFTER)
                .Say(8618)
                .Read(Category.Dop)
                .Say(8619)
                .Read(Category.DopParty)
                .Point(8620, static page => page.facts.CellOf(page.facts.Model.Shown[0]).Owner)
                .Say(8621)
                .Say(8622);

        private static Lesson<DopBattleDetail> On(Part part, Step step) =>
            new Lesson<DopBattleDetail>(step).When(page => page.part == part);

        private static SceneObject Room(DopBattleDetail page) => page.DecideButton.Owner;
    }
}

public sealed partial class DopBattleLobby
{
    [Lessons]
    private static class Guide
    {
        private static readonly Lesson first = On(Part.Part1, Step.DOP_PART1)
                .Say(8605)
                .Point(8606, static page => page.inviteButton.Owner)
                .Use(8607, static page => page.BaddyFindButton.Owner, HasSearched)
                .Await(HasMet)
                .Point(8608, static page => page.PartnerPlayerInfoCom.Owner)
                .Do(static _ => Match?.SetPartnerReady())
                .Use(8609, static page => page.ReadyButton.Owner, IsReady)
                .GoOn(),
            second = Short(Part.Part2, Step.DOP_PART2, 8612),
            third = Short(Part.Part3Before, Step.DOP_PART3_BEFORE, 8616);

        private static Lesson<DopBattleLobby> On(Part part, Step step) =>
            new Lesson<DopBattleLobby>(step).When(page => page.part == part && Match is { IsOpen: true, State: State.Setup });

        private static Lesson<DopBattleLobby> Short(Part part, Step step, int words) =>
            On(part, step)
                .Use(words, static page => page.BaddyFindButton.Owner, HasSearched)
                .Await(HasMet)
                .Do(static _ => Match?.SetPartnerReady())
                .Use(words + 1, static page => page.ReadyButton.Owner, IsReady)
                .GoOn();

        private static bool HasSearched(DopBattleLobby page) => Match?.State != State.Setup;

        private static bool HasMet(DopBattleLobby page) => Match?.State is not (State.WaitMatch or State.MatchBuddy);

        private static bool IsReady(DopBattleLobby page) => Match is not { IsReady: false, State: State.Match };
    }
}
