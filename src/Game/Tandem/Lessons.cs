/*
 * Walks the player through the Tandem lessons on three pages: the list of stages, the page of a
 * stage and its room. A lesson is a static field that ties a tutorial step to a condition on its
 * page, followed by a chain of things to say, point at, press or await in that order. One step can
 * span pages: DOP_PART1 has a lesson on all three, DOP_PART2 and DOP_PART3_BEFORE on the last two.
 * The room's lessons also act on the current match, because they set the partner ready themselves.
 */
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
    /// <summary>
    /// The condition also protects the chain: the cell to press is looked up through Shown[0],
    /// which needs at least one stage in the list.
    /// </summary>
    private static readonly Lesson stage = new Lesson<DopEpisodeList>(Step.DOP_PART1)
        .When(static page => page.episodes.Model.Shown.Count > 0)
        .Say(Texts.Trl.FirstSomePractice, Place.Up)
        .Use(Texts.Trl.ChooseThisStage, static page => page.episodes.CellOf(page.episodes.Model.Shown[0]).Owner, place: Place.Up)
        .GoOn();
}

public sealed partial class DopBattleDetail
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// The first three lead up to the button that Room finds. The fourth ends with words alone,
        /// without GoOn.
        /// </summary>
        private static readonly Lesson first = On(Part.Part1, Step.DOP_PART1)
                .Say(Texts.Trl.WelcomeToTandem)
                .Point(Texts.Trl.TenMakeOneStronger, static page => page.party.Owner)
                .Use(Texts.Trl.BorrowedParty, Room)
                .GoOn(),
            second = On(Part.Part2, Step.DOP_PART2).Say(Texts.Trl.NextProtecting).Use(Texts.Trl.OpenRoom, Room).GoOn(),
            third = On(Part.Part3Before, Step.DOP_PART3_BEFORE).Say(Texts.Trl.LastHoldingAGiant).Use(Texts.Trl.OpenLastRoom, Room).GoOn(),
            end = On(Part.Part3After, Step.DOP_PART3_AFTER)
                .Say(Texts.Trl.LastTips)
                .Read(Category.Dop)
                .Say(Texts.Trl.NowYourOwnParty)
                .Read(Category.DopParty)
                .Point(Texts.Trl.RulesAndRewards, static page => page.facts.CellOf(page.facts.Model.Shown[0]).Owner)
                .Say(Texts.Trl.RewardsForWinAndTasks)
                .Say(Texts.Trl.FindAPartner);

        /// <summary>
        /// The lambda reads the part from the page it is given, so these static lessons can be
        /// built before a page exists.
        /// </summary>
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
        /// <summary>
        /// The partner is set ready only after HasMet, and before the player is asked to press the
        /// ready button.
        /// </summary>
        private static readonly Lesson first = On(Part.Part1, Step.DOP_PART1)
                .Say(Texts.Trl.ThisIsTheRoom)
                .Point(Texts.Trl.InviteFriends, static page => page.inviteButton.Owner)
                .Use(Texts.Trl.FindsAPartner, static page => page.BaddyFindButton.Owner, HasSearched)
                .Await(HasMet)
                .Point(Texts.Trl.ThereIsYourPartner, static page => page.PartnerPlayerInfoCom.Owner)
                .Do(static _ => Match?.SetPartnerReady())
                .Use(Texts.Trl.BothSayReady, static page => page.ReadyButton.Owner, IsReady)
                .GoOn(),
            second = Short(Part.Part2, Step.DOP_PART2, Texts.Trl.FindASecondPartner, Texts.Trl.ReadyOnceMore),
            third = Short(Part.Part3Before, Step.DOP_PART3_BEFORE, Texts.Trl.FindAThirdPartner, Texts.Trl.ReadyForTheLast);

        /// <summary>
        /// Without a match the pattern fails, so the lesson does not apply; nor does it once the
        /// match has left Setup.
        /// </summary>
        private static Lesson<DopBattleLobby> On(Part part, Step step) =>
            new Lesson<DopBattleLobby>(step).When(page => page.part == part && Match is { IsOpen: true, State: State.Setup });

        /// <summary>
        /// The first lesson without its explanations, for the later parts; only the two texts
        /// differ between them.
        /// </summary>
        private static Lesson<DopBattleLobby> Short(Part part, Step step, TextId find, TextId ready) =>
            On(part, step)
                .Use(find, static page => page.BaddyFindButton.Owner, HasSearched)
                .Await(HasMet)
                .Do(static _ => Match?.SetPartnerReady())
                .Use(ready, static page => page.ReadyButton.Owner, IsReady)
                .GoOn();

        /// <summary>
        /// A missing match counts as searched, too, since null differs from Setup.
        /// </summary>
        private static bool HasSearched(DopBattleLobby page) => Match?.State != State.Setup;

        /// <summary>The partner and the buttons stand in their places.</summary>
        private static bool HasMet(DopBattleLobby page) =>
            Match?.State is not (State.WaitMatch or State.MatchBuddy) && !page.matchGroup.animatorIsPlaying;

        /// <summary>
        /// False only while a match stands in State.Match and the player is not ready. A match that
        /// is gone or has moved on counts as done, so the lesson does not wait for a press that can
        /// no longer come.
        /// </summary>
        private static bool IsReady(DopBattleLobby page) => Match is not { IsReady: false, State: State.Match };
    }
}
