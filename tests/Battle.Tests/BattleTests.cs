using Vortan.Battle.Btl;
using Vortan.Battle.Tests.Plain;
using Xunit;

namespace Vortan.Battle.Tests;

public class BattleTests
{
    [Fact]
    public void BotsFightBattlesToTheirEnd()
    {
        var results = new int[8];
        for (var seed = 1; seed <= 100; seed++)
        {
            var session = BattleSession.Create(
                PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)), PlainFighters.Content, new PlainField(), new PlainBot(seed), new PlainBot(~seed));
            for (var second = 0; !session.HasEnded; second++)
            {
                Assert.True(second < 1000, $"battle {seed} stands still in phase {session.PhaseCounter}, {session.Manager.currentFlowRole}");
                session.Step(1);
            }
            Assert.False(session.Manager.isAborted, $"battle {seed} was cut off in phase {session.PhaseCounter}");
            results[(int)session.Result]++;
        }
        // Neither side may have an advantage by its place.
        Assert.InRange(results[(int)Result.Win], 30, 70);
        Assert.InRange(results[(int)Result.Lose], 30, 70);
    }
}
