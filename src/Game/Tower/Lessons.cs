using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tower;

public sealed partial class TotalBattleListDetail
{
    [Lessons]
    private static class Guide
    {
        private static readonly Lesson tower = new Lesson<TotalBattleListDetail>(Step.TOTAL_RUSH_VIEW)
                .Say(8100)
                .Read(Category.TotalBattle)
                .Say(8101),
            climbed = new Lesson<TotalBattleListDetail>(Step.TOTAL_RUSH_CLEAR)
                .When(static page => Climbed(page) >= 0)
                .Say(8104)
                .Do(static page =>
                {
                    page.stairTabs.Setup(Climbed(page));
                    page.Show();
                })
                .Press(8105, static page => page.resetButton)
                // Nothing is reset yet, whatever the player answers.
                .Do(static page => page.Root.Confirm(Words.Of(page.World, Kind.TOTAL, 25)))
                .Answer(8106, static dialog => dialog.Left)
                .Read(Category.TotalBattleRelease);

        private static int Climbed(TotalBattleListDetail page) =>
            page.stairs.FindIndex(static stair => TotalBattleFunction.LevelOf(stair.total_battle_level_id) is { IsAllLayerCleared: not 0 });
    }
}

public sealed partial class TotalBattleTop
{
    [Lessons]
    private static class Guide
    {
        // On the second landing the player has seen fighters get tired.
        private static readonly Lesson tired = new Lesson<TotalBattleTop>(Step.TOTAL_RUSH_RESET)
            .When(static page => page.Landing is { total_battle_layer_id: > 1 })
            .Say(8102)
            .Read(Category.TotalBattleRetry)
            .Say(8103);
    }
}
