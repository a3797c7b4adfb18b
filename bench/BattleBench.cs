using System.Diagnostics;
using Vortan.Battle;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Bench;

/// <summary>
/// How fast the rules run by themselves, three against three. The yardstick is what they may take of a frame: 0.2 ms.
/// </summary>
public static class BattleBench
{
    private const double AllowedMilliseconds = 0.2;

    public static void Run(bool quick)
    {
        Speed(quick ? 20 : 300);
        Memory(quick ? 200 : 2000);
        Soak(quick ? 50 : 1000);
    }

    private static void Speed(int battles)
    {
        Fight(1);
        var clock = Stopwatch.StartNew();
        long phases = 0, ticks = 0;
        for (var seed = 1; seed <= battles; seed++)
        {
            var session = Fight(seed);
            phases += session.PhaseCounter;
            ticks += session.Ticks;
        }
        var perTick = clock.Elapsed.TotalMilliseconds / ticks;
        Console.WriteLine($"battle.phases {phases / clock.Elapsed.TotalSeconds:0} per-second");
        Console.WriteLine($"battle.tick {perTick:0.00000} ms {perTick / AllowedMilliseconds:0.000}");
    }

    /// <summary>Both sides idle: nothing happens that would be worth a new object.</summary>
    private static void Memory(int phases)
    {
        var session = Create(1, isIdle: true);
        while (session.PhaseCounter < 100) session.Step(BattleManager.TickTime);
        var (before, begin) = (GC.GetAllocatedBytesForCurrentThread(), session.PhaseCounter);
        while (session.PhaseCounter < begin + Math.Min(phases, 500)) session.Step(BattleManager.TickTime);
        Console.WriteLine($"battle.steady-phase.garbage {(GC.GetAllocatedBytesForCurrentThread() - before) / (double)(session.PhaseCounter - begin):0.0} bytes");
    }

    /// <summary>Two machines, a bad line, and not one difference.</summary>
    private static void Soak(int battles)
    {
        var clock = Stopwatch.StartNew();
        int stalls = 0, differences = 0, phases = 0;
        for (var seed = 1; seed <= battles; seed++)
        {
            var twins = new Twins(PlainFighters.Team(seed), PlainFighters.Team(seed * 7 + 1), seed, [1 / 60f, 1 / 30f]);
            twins.Run();
            phases += twins.ComparedPhases;
            if (twins.Difference is { } difference) { differences++; Console.WriteLine($"battle {seed}: {difference}"); }
            else if (Array.Exists(twins.Machines, m => !m.HasEnded || m.Manager.isAborted)) { stalls++; Console.WriteLine($"battle {seed} stalled in phase {twins.Machines[0].PhaseCounter}"); }
        }
        Console.WriteLine($"battle.twins.phases {phases} compared\nbattle.twins.stalls {stalls} of-{battles}\nbattle.twins.differences {differences} of-{battles}\nbattle.twins.time {clock.Elapsed.TotalSeconds:0.0} s");
    }

    private static BattleSession Fight(int seed)
    {
        var session = Create(seed, isIdle: false);
        while (!session.HasEnded) session.Step(1);
        return session;
    }

    private static BattleSession Create(int seed, bool isIdle) => BattleSession.Create(
        PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)), PlainFighters.Content, new PlainField(), isIdle ? null : new PlainBot(seed), isIdle ? null : new PlainBot(~seed));
}
