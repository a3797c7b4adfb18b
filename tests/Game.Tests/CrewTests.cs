using Vortan.Api;
using Vortan.Core;
using Vortan.Game.Crews;
using Vortan.Game.Shell;

namespace Vortan.Tests;

public sealed class CrewTests : GameTests
{
    /// <summary>All five pages can be turned, the first three places have marks, and only the last page closes.</summary>
    [Fact]
    public void ARaceIsToldInFivePages()
    {
        game.Enter();
        SceneRoot.Instance.Open<CargoSeasonResultDialog>(static dialog =>
            dialog.Setting(
                new ReceiveGuildRewardResponse
                {
                    CompletionAggregateSeasonId = CrewWeek.Of(TimeFunction.NowUnixTime) - 1,
                    TotalRanking = 2,
                    BattleCategoryRanking = 4,
                    ActiveCategoryRanking = -1,
                    CollectorCategoryRanking = 1,
                    ContributePoint = 1200,
                }
            )
        );
        game.Reach("CargoSeasonResultDialog");
        var dialog = (CargoSeasonResultDialog)SceneRoot.Instance.currentScene!;
        List<(int, bool)> pages = [];
        for (var page = 0; page < 5; page++)
        {
            pages.Add((dialog.dots.PageNumber, dialog.mark.Owner.Active));
            dialog.SceneCloseAction();
            game.Step();
        }
        Assert.Equal([(0, true), (1, false), (2, false), (3, true), (4, false)], pages);
        game.Wait(() => SceneRoot.Instance.currentScene != dialog, "the end of the news");
    }
}
