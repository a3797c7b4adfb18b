using Vortan.Battle;
using Vortan.Battle.Tests.Plain;
using Vortan.Content.Battle;
using Vortan.Tests.Player;

namespace Vortan.Tests;

public sealed class RealTwinTests
{
    /// <summary>Blows and steps leave no garbage. Only shots and lasting effects are objects of their own.</summary>
    [Fact]
    public void ATickLeavesHardlyAnyGarbage()
    {
        const int MostBytesPerTick = 16;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var stages = Ring.Stages.ToArray();
        long bytes = 0,
            ticks = 0;
        for (var seed = 0; seed < 24; seed++)
        {
            var session = BattleSession.Create(Ring.Story(stages[seed * 7 % stages.Length], seed), Ring.Rules, Ring.Field());
            session.Manager.playerTeam.inputSource = session.Manager.playerTeam.aiController;
            while (session.PhaseCounter < 2)
                session.Step(BattleManager.TickTime);
            var (before, from) = (GC.GetAllocatedBytesForCurrentThread(), session.Ticks);
            while (!session.HasEnded)
                session.Step(1);
            // The first battles only warm up.
            if (seed >= 12)
                (bytes, ticks) = (bytes + GC.GetAllocatedBytesForCurrentThread() - before, ticks + session.Ticks - from);
        }
        Assert.InRange(bytes / (float)ticks, 0, MostBytesPerTick);
    }

    /// <summary>After every phase both machines must stand alike, and so must a battle that is taken up again.</summary>
    [Fact]
    public void BattlesComeToTheSameEverywhere()
    {
        const int Each = 16;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var trials = Enumerable
            .Range(1, Each)
            .SelectMany(static seed =>
                new[]
                {
                    Trials.Duel(seed, plan: ""),
                    Trials.Duel(seed, Plans.OfRival(seed % 9 / 9f)),
                    Trials.Scuffle(seed),
                    Trials.Tandem(seed),
                    Trials.Tandem(seed, [new PlainBot(seed), new PlainBot(~seed)]),
                    Trials.Resumed(seed),
                }
            )
            // The opponent there plays a card that was given another type.
            .Append(Trials.Resumed(1305))
            // An ultimate art empties the hand there.
            .Append(Trials.Scuffle(82))
            // An ultimate art lasts a moment longer there on one machine.
            .Append(Trials.Tandem(10131))
            .ToArray();
        Assert.Empty(trials.AsParallel().Select(static trial => trial()).OfType<string>());
    }

    /// <summary>An exchange that is broken off without a knock-out, in both kinds of battles.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARescueComesToTheSameEverywhere(bool isSideBySide)
    {
        const int Fights = 12;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var trials = Enumerable.Range(1, Fights).Select(seed => Trials.Rescue(seed, isSideBySide)).ToArray();
        var outcomes = trials.AsParallel().Select(static trial => trial()).ToArray();
        Assert.Empty(outcomes.Select(static outcome => outcome.Problem).OfType<string>());
        Assert.Contains(outcomes, static outcome => outcome.HasCarried);
    }
}
