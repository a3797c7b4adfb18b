using Vortan.Rules.Master;
using Mode = Vortan.Rules.AutoTeamingChallengeInfo.eBattleContentsMode;

namespace Vortan.Tests.Rules;

public sealed class TeamTaskTests
{
    private const int BringEmber = (int)TaskKind.BringEmber,
        AtMost = (int)TaskKind.BringAtMost,
        Ember = 15000;

    private readonly OriginalMasterData master = new();

    public TeamTaskTests()
    {
        foreach (var mode in new[] { Mode.Story, Mode.TotalBattle })
        {
            master.battle_auto_organization.data.Add(
                new()
                {
                    challenge_id = BringEmber,
                    mode = (short)mode,
                    check_type = 1,
                    element_id = Ember,
                    character_count = -1,
                }
            );
            master.battle_auto_organization.data.Add(
                new()
                {
                    challenge_id = AtMost,
                    mode = (short)mode,
                    check_type = -1,
                    element_id = -1,
                    count_type = 1,
                    character_count = -1,
                }
            );
        }
        foreach (var (i, fighter) in new[] { 2, 4 }.Index())
            master.character_element_correlation_master.data.Add(
                new()
                {
                    id = i + 1,
                    character_id = fighter,
                    element_id = Ember,
                }
            );
    }

    /// <summary>Fighters 2 and 4 are of the wind that is asked for; the stronger of them comes first, and others only while they help.</summary>
    [Theory]
    [InlineData(Mode.Story, 2, new[] { 1, 2, 3, 4 }, new[] { 2, 4 }, true)]
    [InlineData(Mode.Story, 1, new[] { 1, 4, 3, 2 }, new[] { 4 }, true)]
    [InlineData(Mode.Story, 1, new[] { 1, 3 }, new int[0], false)]
    [InlineData(Mode.TotalBattle, 2, new[] { 4, 1 }, new[] { 4 }, false)]
    public void AutomaticTeamsServeTheTasks(Mode mode, int count, int[] candidates, int[] taken, bool isSuccess)
    {
        var tasks = new AutoTeamingChallengeInfo(master, mode, [(BringEmber, count, -1)]);
        List<int> team = [];
        tasks.ChallengeSucessCheck(
            candidates,
            fighter =>
            {
                team.Add(fighter);
                return true;
            }
        );
        Assert.Equal(taken, team);
        Assert.Equal(isSuccess, tasks.IsSucess);
    }

    /// <summary>While another task is open. Two fighters are of the wind of which one is asked for.</summary>
    [Theory, InlineData(Mode.Story, new[] { 2 }), InlineData(Mode.TotalBattle, new[] { 2, 4 })]
    public void InTheTowerAMetTaskTakesOneFurtherFighter(Mode mode, int[] taken)
    {
        const int BringSpark = (int)TaskKind.BringSpark;
        master.battle_auto_organization.data.Add(
            new()
            {
                challenge_id = BringSpark,
                mode = (short)mode,
                check_type = 1,
                element_id = Ember + 1,
                character_count = -1,
            }
        );
        List<int> team = [];
        new AutoTeamingChallengeInfo(master, mode, [(BringEmber, 1, -1), (BringSpark, 1, -1)]).ChallengeSucessCheck(
            [2, 4],
            fighter =>
            {
                team.Add(fighter);
                return true;
            }
        );
        Assert.Equal(taken, team);
    }

    [Fact]
    public void OneTaskIsEnoughAndNoneIsAlwaysServed()
    {
        var tasks = new AutoTeamingChallengeInfo(master, Mode.TotalBattle, [(BringEmber, 3, -1), (AtMost, 2, -1)]);
        Assert.Equal(2, tasks.CalculateBattleMemberCount(3));
        tasks.ChallengeSucessCheck([1, 3], static _ => true);
        Assert.True(tasks.IsSucess);
        Assert.True(new AutoTeamingChallengeInfo(master, Mode.Story, []).IsSucess);
    }
}
