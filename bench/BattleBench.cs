/*
 * Runs battles without a picture and measures time per tick, bytes per phase and whether twin
 * machines agree. Run does each first with plain fields, then with BattleField and the roster's
 * fighters. Speed and Memory get their sessions from Create, which picks the content to suit the
 * field, while Soak hands field and content to Twins itself. Teams and bots come from the seed,
 * which Soak prints for a battle that went wrong.
 */
using System.Diagnostics;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Tests.Plain;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;

namespace Vortan.Bench;

/// <summary>
/// How fast the rules run by themselves, three against three. The yardstick is what they may take of a frame: 0.2 ms.
/// </summary>
public static class BattleBench
{
    private const double AllowedMilliseconds = 0.2;

    public static void Run(bool quick)
    {
        Speed("battle", quick ? 20 : 300, static () => new PlainField());
        // With the bodies, actions and shots that players see.
        Speed("battle.bodies", quick ? 10 : 100, Bodies);
        Memory("battle", quick ? 200 : 500, static () => new PlainField());
        Memory("battle.bodies", quick ? 200 : 500, Bodies);
        Soak("battle.twins", quick ? 50 : 1000, null, PlainFighters.Content);
        Soak("battle.bodies.twins", quick ? 10 : 200, Bodies, real);
    }

    /// <summary>
    /// A fighter's battle data is made on first use and then shared by all battles here, so
    /// ToBattle does not run for fighters that none of them asks for.
    /// </summary>
    private static readonly Dictionary<int, Lazy<BattleCharacterData>> people = Roster.All.ToDictionary(
        d => d.Id,
        d => new Lazy<BattleCharacterData>(d.ToBattle)
    );
    private static readonly BattleContent real = new(FighterSequences.Tuning, PlainFighters.Content.correlations);

    /// <summary>
    /// The remainder maps any id from 0 up onto the roster, so plain teams may use ids that it
    /// lacks: with 20 fighters, id 43 becomes index 3.
    /// </summary>
    private static BattleField Bodies() => new(sheet => people[Roster.All[sheet.character_id % Roster.All.Count].Id].Value);

    private static void Speed(string name, int battles, Func<IBattleField> field)
    {
        // Five battles run uncounted, so that compiling and the lazy fighter data weigh less on
        // the result.
        for (var seed = 1; seed < 6; seed++)
            Fight(seed, field);
        var clock = Stopwatch.StartNew();
        long phases = 0,
            ticks = 0;
        for (var seed = 1; seed <= battles; seed++)
        {
            var session = Fight(seed, field);
            phases += session.PhaseCounter;
            ticks += session.Ticks;
        }
        // The clock also covers creating the sessions. 500 ms over 10000 ticks gives 0.05 ms.
        var perTick = clock.Elapsed.TotalMilliseconds / ticks;
        Console.WriteLine($"{name}.phases {phases / clock.Elapsed.TotalSeconds:0} per-second");
        Measure.Line($"{name}.tick", perTick, "ms", AllowedMilliseconds);
    }

    /// <summary>Both sides idle: nothing happens that would be worth a new object.</summary>
    private static void Memory(string name, int phases, Func<IBattleField> field)
    {
        var session = Create(1, isIdle: true, field);
        // The first 100 phases go uncounted, which keeps what a battle allocates at its start out
        // of the average.
        while (session.PhaseCounter < 100)
            session.Step(BattleManager.TickTime);
        var (before, begin) = (GC.GetAllocatedBytesForCurrentThread(), session.PhaseCounter);
        // A step may carry the counter past the goal, so the bytes are divided by the phases
        // really passed.
        while (session.PhaseCounter < begin + phases)
            session.Step(BattleManager.TickTime);
        Console.WriteLine(
            $"{name}.steady-phase.garbage {(GC.GetAllocatedBytesForCurrentThread() - before) / (double)(session.PhaseCounter - begin):0.0} bytes"
        );
    }

    /// <summary>Two machines, a bad line, bots and people by turns, and not one difference.</summary>
    private static void Soak(string name, int battles, Func<IBattleField>? field, BattleContent content)
    {
        var clock = Stopwatch.StartNew();
        int stalls = 0,
            differences = 0,
            phases = 0;
        for (var seed = 1; seed <= battles; seed++)
        {
            // Even seeds get people, odd seeds null: seed 2 makes hands from 2 and -3.
            PlainHands[]? hands = seed % 2 == 0 ? [new(seed), new(~seed, taps: 85)] : null;
            var twins = new Twins(
                PlainFighters.Team(seed),
                PlainFighters.Team(seed * 7 + 1),
                seed,
                [1 / 60f, 1 / 30f],
                field: field,
                content: content,
                hands: hands
            );
            twins.Run();
            phases += twins.ComparedPhases;
            // A battle counts as different or as stalled, not as both. It stalled if either
            // machine has not ended or was aborted.
            if (twins.Difference is { } difference)
            {
                differences++;
                Console.WriteLine($"battle {seed}: {difference}");
            }
            else if (Array.Exists(twins.Machines, m => !m.HasEnded || m.Manager.isAborted))
            {
                stalls++;
                Console.WriteLine($"battle {seed} stalled in phase {twins.Machines[0].PhaseCounter}");
            }
        }
        Console.WriteLine(
            $"{name}.phases {phases} compared\n{name}.stalls {stalls} of-{battles}\n{name}.differences {differences} of-{battles}\n{name}.time {clock.Elapsed.TotalSeconds:0.0} s"
        );
    }

    /// <summary>
    /// Plays one battle to its end in steps of one second. HasEnded is the loop's only exit, so the
    /// battle must be one that ends.
    /// </summary>
    private static BattleSession Fight(int seed, Func<IBattleField> field)
    {
        var session = Create(seed, isIdle: false, field);
        while (!session.HasEnded)
            session.Step(1);
        return session;
    }

    private static BattleSession Create(int seed, bool isIdle, Func<IBattleField> field)
    {
        // Each session gets a field of its own, and the field's type picks the content. An idle
        // battle has no bots; otherwise seed 1 gives them the seeds 1 and -2, as ~seed is -seed -
        // 1.
        var bodies = field();
        return BattleSession.Create(
            PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)),
            bodies is BattleField ? real : PlainFighters.Content,
            bodies,
            isIdle ? null : new PlainBot(seed),
            isIdle ? null : new PlainBot(~seed)
        );
    }
}
