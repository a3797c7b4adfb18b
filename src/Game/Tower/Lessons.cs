/*
 * Defines the guided lessons of the tower's two screens, each as a chain of steps that are spoken,
 * read, done or pressed. Each Guide is nested in the page it explains, which lets its steps reach
 * that page's private members. Conditions in When hold a lesson back until the page shows what it
 * talks about.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tower;

public sealed partial class TotalBattleListDetail
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// The second lesson asks for a climbed stair first, so the steps after it can rely on
        /// Climbed giving a valid index and not -1.
        /// </summary>
        private static readonly Lesson tower = new Lesson<TotalBattleListDetail>(Step.TOTAL_RUSH_VIEW)
                .Say(Texts.Trl.ThisIsTheTower)
                .Read(Category.TotalBattle)
                .Say(Texts.Trl.ChooseStaircase),
            climbed = new Lesson<TotalBattleListDetail>(Step.TOTAL_RUSH_CLEAR)
                .When(static page => Climbed(page) >= 0)
                .Say(Texts.Trl.StaircaseClimbed)
                .Do(static page =>
                {
                    // The climbed stair's tab is chosen and the page drawn again before the reset
                    // button is pointed out, since the player may be looking at another stair.
                    page.stairTabs.Setup(Climbed(page));
                    page.Show();
                })
                .Press(Texts.Trl.ThisRestarts, static page => page.resetButton)
                // Nothing is reset yet, whatever the player answers.
                .Do(static page => page.Root.Confirm(Texts.Total.ConfirmRestart))
                .Answer(Texts.Trl.OnlyLooking, isYes: false)
                .Read(Category.TotalBattleRelease);

        /// <summary>
        /// Gives the place of the first stair whose landings are all cleared, or -1 if there is
        /// none. A stair without level data does not match the pattern and is passed over.
        /// </summary>
        private static int Climbed(TotalBattleListDetail page) =>
            page.stairs.FindIndex(static stair => TotalBattleFunction.LevelOf(stair.total_battle_level_id) is { IsAllLayerCleared: not 0 });
    }
}

public sealed partial class TotalBattleTop
{
    /// <summary>
    /// The condition also fails while the page has no landing, because the pattern does not match
    /// null.
    /// </summary>
    [Lessons]
    private static class Guide
    {
        // On the second landing the player has seen fighters get tired.
        private static readonly Lesson tired = new Lesson<TotalBattleTop>(Step.TOTAL_RUSH_RESET)
            .When(static page => page.Landing is { total_battle_layer_id: > 1 })
            .Say(Texts.Trl.FightersRest)
            .Read(Category.TotalBattleRetry)
            .Say(Texts.Trl.StaircaseCanRestart);
    }
}
