using Vortan.Battle.Btl;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

public class TwinTests
{
    [Theory]
    [InlineData(1 / 60f, 1 / 60f, 0, 0)]
    [InlineData(1 / 60f, 1 / 30f, 4, 5)]
    [InlineData(1 / 144f, 0, 12, 20)]
    [InlineData(0, 1 / 20f, 40, 30)]
    public void TwoMachinesPlayTheSameBattle(float frame, float otherFrame, int longestDelay, int lossPercent)
    {
        for (var seed = 1; seed <= 15; seed++)
        {
            var twins = new Twins(PlainFighters.Team(seed), PlainFighters.Team(seed + 100), seed, [frame, otherFrame], longestDelay, lossPercent);
            twins.Run();
            Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
            Assert.True(twins.ComparedPhases > 50, $"battle {seed} compared only {twins.ComparedPhases} phases");
            Assert.True(Mirrored(twins.Machines[0].Result) == twins.Machines[1].Result && twins.Machines[0].Result != Result.Undecided, $"battle {seed}: {twins.Machines[0].Result} and {twins.Machines[1].Result}");
        }
    }

    [Fact]
    public void OneDrawTooManyIsFoundWithPhaseAndField()
    {
        var twins = new Twins(PlainFighters.Team(1), PlainFighters.Team(2), seed: 3, [1 / 60f, 1 / 60f]);
        var isDrawn = false;
        twins.Run(each: machines =>
        {
            if (isDrawn || machines[0].PhaseCounter < 20) return;
            isDrawn = true;
            machines[0].Manager.playerTeam.battleRandomObj.Next(0, 2);
        });
        Assert.StartsWith("phase 21, side 0: draws", twins.Difference);
    }

    private static Result Mirrored(Result result) => result switch { Result.Win => Result.Lose, Result.Lose => Result.Win, _ => result };
}
