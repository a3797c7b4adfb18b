using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Engine;

namespace Vortan.Battle.Tests;

/// <summary>Two players side by side against one opponent.</summary>
public class CoopTests
{
    [Theory]
    [InlineData(false, 150)]
    [InlineData(true, 200)]
    public void BattlesOfThreeEndAndEndTheSameWay(bool withBodies, int battles)
    {
        var (complaints, thread) = (new List<string>(), Environment.CurrentManagedThreadId);
        void Listen(LogLevel level, string text) { if (level >= LogLevel.Warning && Environment.CurrentManagedThreadId == thread) complaints.Add(text); }
        Log.Written += Listen;
        var results = new HashSet<Result>();
        try
        {
            for (var seed = 1; seed <= battles; seed++)
            {
                var digests = new BattleDigest[2, 3];
                for (var run = 0; run < 2; run++)
                {
                    var session = Create(seed, withBodies);
                    for (var second = 0; !session.HasEnded && second < 1000; second++) session.Step(1);
                    Assert.True(session is { HasEnded: true, Manager.isAborted: false }, $"battle {seed} ended in phase {session.PhaseCounter}, {session.Manager.currentFlowRole}: {string.Join("\n", complaints)}");
                    for (var side = TeamSide.Player; side < TeamSide._Num; side++) session.Digest(side, digests[run, (int)side] = new());
                    results.Add(session.Result);
                }
                for (var side = 0; side < 3; side++) Assert.Null(digests[0, side].FirstDifference(digests[1, side]));
            }
        }
        finally { Log.Written -= Listen; }
        Assert.Empty(complaints.Distinct());
        Assert.Superset(new HashSet<Result> { Result.Win, Result.Lose }, results);
    }

    private static BattleSession Create(int seed, bool withBodies = false)
    {
        var boss = PlainFighters.Sheet(seed % 50, seed % 3 + 1);
        boss = boss with { health_nonboost = boss.health_nonboost * 2, strike_atk_nonboost = boss.strike_atk_nonboost * 2, shot_atk_nonboost = boss.shot_atk_nonboost * 2 };
        var setting = PlainFighters.Versus(PlainFighters.Team(seed, 1), new TeamInfo { randomSeed = -seed, battleCharacters = [boss] });
        (setting.mode, setting.playerSubTeam) = (Mode.Dop, PlainFighters.Team(seed + 1000, 1));
        return BattleSession.Create(setting, withBodies ? DuelTests.Content : PlainFighters.Content, withBodies ? DuelTests.Field() : new PlainField(), new PlainBot(seed), new PlainBot(~seed), partnerInput: new PlainBot(seed + 7));
    }
}
