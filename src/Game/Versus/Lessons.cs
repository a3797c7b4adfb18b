/*
 * Declares the tutorial lessons of the online battle pages: which step each one belongs to, when
 * it may run, and what it reads out, says or points at. Guide sits inside OnlineBattleTop because
 * its conditions and steps use that page's own members, while VersusLessons serves the friend page
 * and the result page. The ranked lesson has the longest path: reading, three sayings, the notes
 * dialog, then two pointers to parts of the page.
 */
using Vortan.Data.Save;
using Vortan.Game.Tutorial;
using Vortan.Matches;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Versus;

public sealed partial class OnlineBattleTop
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// A page without info matches no property pattern, so such lessons wait until it is there.
        /// The ranked lesson also needs isLesson to be off and switches it on itself just before
        /// its last pointer. That pointer ends when the player has left the lesson or another scene
        /// is current.
        /// </summary>
        private static readonly Lesson medals = new Lesson<OnlineBattleTop>(Step.PVP_RAREMEDAL)
                .When(static page => page.info is { SeasonStartFlag: not 0, PrevSeasonReward.Count: > 0 })
                .Read(Category.RareMedal),
            battle = new Lesson<OnlineBattleTop>(Step.PVP_BATTLE).Read(Category.PvpBattle),
            // The first ranked battle can also be won without a fight.
            knowsRanks = new Lesson<OnlineBattleTop>(Step.RATING1).When(static page => page.info is { Rp: > 0 }),
            ranked = new Lesson<OnlineBattleTop>(Step.RATING1)
                .When(static page => !page.isLesson && page.info is { SeasonEnableFlag: not 0 } && !IsLockRanking)
                .Read(Category.RatingBattle, Category.RatingSeason)
                .Say(Texts.Trl.RankedStartsHere)
                .Say(Texts.Trl.WinsRaiseRank)
                .Say(Texts.Trl.HigherRankBetterReward)
                .Do(ShowNotes)
                .Do(static page =>
                    TutorialFunction.PlayNaviAndMask(
                        Player.Rating.SyncParam is { enable: true, battleLimit.Sync_flag: not 0 }
                            ? Texts.Trl.PartyGoesOnEqualTerms
                            : Texts.Trl.PartyGoesWithRealLevels,
                        Place.Up,
                        isArrowVisible: true,
                        () => page.party.Owner.Rect
                    )
                )
                .Do(static page => page.isLesson = true)
                .Do(static page =>
                    TutorialFunction.PlayNaviAndMask(
                        Texts.Trl.TapToFindOpponent,
                        [() => page.ratingBattleButton.Owner.Rect, () => page.party.Owner.Rect],
                        Place.Up,
                        () => Lessons.HasLeft(page) || page.Root.currentScene != page
                    )
                )
                .GoOn();

        /// <summary>
        /// Yields the dialog, so that the next step of the lesson comes after it and does not point
        /// at a page that it covers.
        /// </summary>
        private static IEnumerator ShowNotes(OnlineBattleTop page)
        {
            yield return OnlineBattleNotesDialog.Open(page.Root);
        }
    }
}

[Lessons]
internal static class VersusLessons
{
    /// <summary>
    /// Two of these share the result page and the condition IsTold. The one on ranks also needs a
    /// rated match with Fought set, so a casual match never brings it up.
    /// </summary>
    private static readonly Lesson friends = new Lesson<FriendBattleTop>(Step.FRIEND_BATTLE).Read(Category.FriendBattle),
        ranks = new Lesson<BattleResultOnline>(Step.RATING1)
            .When(static page => IsTold(page) && OnlineMatch.Current is { Type: OnlineBattleType.Rating, Fought: not null })
            .Say(Texts.Trl.WinsEarnPoints, Place.Up)
            .Say(Texts.Trl.PointsLiftRank, Place.Up),
        rewards = new Lesson<BattleResultOnline>(Step.PVP_REWARD).When(IsTold).Read(Category.PvPReward);

    /// <summary>
    /// Both must hold: the page is offered and its message is visible. Otherwise the lesson would
    /// speak over a result that is not shown yet.
    /// </summary>
    private static bool IsTold(BattleResultOnline page) => page is { IsOffered: true, parts.Message.Owner.Active: true };
}
