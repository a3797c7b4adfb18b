using Vortan.Battle.Opponents;
using Vortan.Content.Battle;
using Vortan.Tests.Player;

namespace Vortan.Tests;

public sealed class RealTwinTests
{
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
                    Trials.Tandem(seed),
                    Trials.Resumed(seed),
                }
            )
            .ToArray();
        Assert.Empty(trials.AsParallel().Select(static trial => trial()).OfType<string>());
    }
}
