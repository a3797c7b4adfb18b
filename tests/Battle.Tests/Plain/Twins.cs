using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;

namespace Vortan.Battle.Tests.Plain;

/// <summary>
/// One battle on two machines that exchange only inputs. After every phase both must have the same state; the first
/// difference is told with phase, side and field.
/// </summary>
public sealed class Twins
{
    private readonly Dictionary<int, BattleDigest[]>[] digests =
    [
        [],
        [],
    ];
    private readonly SeededLink link;
    private readonly Random random;
    private readonly float[] frameTimes;
    private readonly Func<IBattleField> field;
    private readonly BattleContent content;
    private readonly PlainHands[]? hands;
    private readonly int timeLimit;
    private readonly IBattleLink[]? links;

    /// <param name="frameTimes">Seconds between two frames of each machine; 0 for an uneven rate.</param>
    /// <param name="links">A line of their own in place of the seeded one.</param>
    /// <param name="giant">Both players fight side by side against it.</param>
    /// <param name="settings">The battle as each machine has made it.</param>
    /// <param name="hands">Who plays on each machine by hand; otherwise bots do.</param>
    public Twins(
        TeamInfo first,
        TeamInfo second,
        int seed,
        float[] frameTimes,
        int longestDelay = 10,
        int lossPercent = 10,
        Func<IBattleField>? field = null,
        BattleContent? content = null,
        PlainHands[]? hands = null,
        IPhaseInputSource[]? bots = null,
        int timeLimit = 0,
        IBattleLink[]? links = null,
        TeamInfo? giant = null,
        BattleSetting[]? settings = null
    )
    {
        (this.hands, this.timeLimit, this.links) = (hands, timeLimit, links);
        link = new SeededLink(seed, longestDelay, lossPercent);
        random = new Random(seed);
        this.frameTimes = frameTimes;
        this.field = field ?? (static () => new PlainField());
        this.content = content ?? PlainFighters.Content;
        Machines =
        [
            Create(0, settings?[0] ?? Setting(first, second, isFirst: true), bots?[0] ?? new PlainBot(seed)),
            Create(1, settings?[1] ?? Setting(second, first, isFirst: false), bots?[1] ?? new PlainBot(~seed)),
        ];

        BattleSetting Setting(TeamInfo own, TeamInfo other, bool isFirst)
        {
            var setting = PlainFighters.Versus(own, giant ?? other, isNetwork: true, playerInitiative: isFirst);
            if (giant != null)
                (setting.mode, setting.playerSubTeam) = (Mode.Dop, other);
            return setting;
        }
    }

    public BattleSession[] Machines { get; }

    /// <summary>Without a line each machine goes its own way.</summary>
    public bool IsLineCut
    {
        get => !link.IsConnected;
        set => link.IsConnected = !value;
    }

    /// <summary>Ticks for which each machine stands still.</summary>
    public int[] Standstills { get; } = new int[2];
    public string? Difference { get; private set; }
    public int ComparedPhases { get; private set; }

    public void Run(int mostSeconds = 2000, Action<BattleSession[]>? each = null)
    {
        var time = new float[2];
        for (var tick = 0; tick < mostSeconds * 60 && Difference == null && !(Machines[0].HasEnded && Machines[1].HasEnded); tick++)
        {
            link.Advance();
            if (IsLineCut)
                foreach (var machine in Machines)
                    machine.Manager.isOpponentDisconnected = true;
            each?.Invoke(Machines);
            for (var i = 0; i < 2; i++)
            {
                if (Standstills[i] > 0)
                {
                    Standstills[i]--;
                    continue;
                }
                hands?[i].Play(Machines[i].Manager.playerTeam);
                var frame = frameTimes[i] > 0 ? frameTimes[i] : 0.001f + random.NextSingle() * 0.08f;
                for (time[i] += BattleManager.TickTime; time[i] >= frame; time[i] -= frame)
                    Machines[i].Step(frame);
            }
        }
    }

    private BattleSession Create(int machine, BattleSetting setting, IPhaseInputSource bot)
    {
        setting.spec.timeLimit = timeLimit;
        var session = BattleSession.Create(
            setting,
            content,
            field(),
            playerInput: hands == null ? bot : null,
            // Otherwise the opponent's plan stands by, as in the game.
            enemyInput: content.master == null ? new PlainBot(machine) : null,
            abilities: content.master == null ? new PlainAbilities() : null,
            link: links?[machine] ?? link[machine]
        );
        session.Manager.sequenceManager.onClosedPhase += phase =>
        {
            // Blows that still land on a beaten giant do nothing.
            if (IsLineCut || (setting.mode == Mode.Dop && session.Manager.battleResult != Result.Undecided))
                return;
            // By place on the first machine, not by "player" and "enemy".
            var peer = setting.mode == Mode.Dop ? TeamSide.PlayerSub : TeamSide.Enemy;
            TeamSide[] sides = machine == 0 ? [TeamSide.Player, peer, TeamSide.Enemy] : [peer, TeamSide.Player, TeamSide.Enemy];
            BattleDigest[] mine = [.. sides[..(setting.mode == Mode.Dop ? 3 : 2)].Select(side => new BattleDigest(session, side))];
            if (!digests[1 - machine].Remove(phase, out var theirs))
            {
                digests[machine][phase] = mine;
                return;
            }
            ComparedPhases++;
            for (var side = 0; side < mine.Length; side++)
                if (Difference == null && mine[side].FirstDifference(theirs[side]) is { } field)
                    Difference = $"phase {phase}, side {side}: {field}";
        };
        return session;
    }
}
