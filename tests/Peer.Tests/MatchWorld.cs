/*
 * Gives each test its own servers, a clock that can be put ahead, and a list of player programs,
 * with the helpers that move them all along. The constructor starts the servers, Enter adds
 * players, Find starts their searches, Meet goes on until a battle is ready, and Fight plays it.
 * The players' programs advance only when they are stepped, which Until and Fight do, so a test
 * that waits in any other way would stand still. Machines, matches and the sessions of a battle
 * share one order, and the helpers pair them by index.
 */
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Battle;
using Vortan.Battle.Tests.Plain;
using Vortan.Content;
using Vortan.Data.Save;
using Vortan.Matches;
using Vortan.Peer.Link;

namespace Vortan.Tests;

/// <summary>Servers and players with real sockets. Classes of tests run side by side, each with its own.</summary>
public abstract class MatchWorld : IDisposable
{
    /// <summary>Frames.</summary>
    private const int LongPhase = 600,
        UsualDelay = 12;

    /// <summary>
    /// One for all worlds, also those that run at the same time, so a test mustn't change it.
    /// </summary>
    private protected static readonly ContentPack pack = new();

    private protected readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("match");
    private protected readonly TurnedClock clock = new();
    private readonly string? host;
    private Servers servers;
    private protected readonly List<PlayerMachine> machines = [];
    /// <summary>
    /// Set as soon as one player enters with a bad line and never cleared. Fight then counts the
    /// line's time along with the battle's.
    /// </summary>
    private bool hasBadLine;

    /// <param name="host">Where the servers are open to other machines.</param>
    protected MatchWorld(string? host = null)
    {
        this.host = host;
        servers = Start();
    }

    public void Dispose()
    {
        // The players go first, while their servers still answer, and the folder last, as the
        // servers keep their data in it.
        foreach (var machine in machines)
            machine.Dispose();
        servers.DisposeAsync().AsTask().Wait();
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// The players' lines get different numbers, so 7 gives 7 and 1007. Zero stays zero, because it
    /// stands for a good line and 1000 would make it a bad one.
    /// </summary>
    private protected List<OnlineMatch> Meet(int badLine = 0, int longestDelay = UsualDelay)
    {
        Enter(badLine, longestDelay);
        Enter(badLine == 0 ? 0 : badLine + 1000, longestDelay);
        var matches = Find(OnlineBattleType.Casual);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        foreach (var match in matches)
            match.Choose([0, 1, 2]);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);
        // A match against a ghost gets ready too, but it would give the tests no second player.
        Assert.All(matches, match => Assert.False(match.IsGhost));
        return matches;
    }

    /// <summary>Each side sees the other's progress; the first one to be ready waits.</summary>
    private protected void Load(List<OnlineMatch> matches)
    {
        LoadAgreement[] sides = [.. machines.Select(machine => machine.In(() => machine.Network.Owner.Add(new LoadAgreement())))];
        var isSlowReady = false;
        // Advance returns true and stands first so that it runs at every look. Side 0 is done and
        // side 1 is half done, so each must see the other's figure: .5 and 1.
        Until(() => Advance() && sides[0].OtherProgress == .5f && sides[1].OtherProgress == 1, matches);
        Assert.DoesNotContain(sides, static side => side.IsMet);
        isSlowReady = true;
        Until(() => Advance() && Array.TrueForAll(sides, static side => side.IsMet), matches);

        bool Advance()
        {
            for (var i = 0; i < sides.Length; i++)
                machines[i]
                    .In(() =>
                    {
                        // Read anew at each call, so setting isSlowReady above is enough to let
                        // the second side finish.
                        var isReady = i == 0 || isSlowReady;
                        sides[i].Advance(1 / 60f, isReady ? 1 : .5f, isReady);
                        return i;
                    });
            return true;
        }
    }

    private protected PlayerMachine Enter(int badLine = 0, int longestDelay = UsualDelay)
    {
        hasBadLine |= badLine != 0;
        // The number is both switch and setting: zero gives a line that drops only what is too
        // large, any other a line that also loses 8 percent and delays.
        var machine = new PlayerMachine(
            servers,
            pack,
            badLine == 0
                ? static address => new NarrowLine(address)
                : address => new BadLine(address, badLine, lossPercent: 8, longestDelay)
        );
        machines.Add(machine);
        return machine;
    }

    private protected List<OnlineMatch> Find(OnlineBattleType type) =>
        [.. machines.Select(machine => machine.In(() => OnlineMatch.Find(type)))];

    /// <summary>Phase by phase both machines must agree.</summary>
    private protected void Fight(Twins twins, Action<BattleSession[]>? each = null)
    {
        var (phase, frames) = (0, 0);
        twins.Run(each: sessions =>
        {
            each?.Invoke(sessions);
            // The left side is read before the assignment on the right, so this compares the old
            // phase with the new one. In phase 3 the count grows with each frame, and the first
            // frame of phase 4 sets it to 0.
            frames = phase == (phase = sessions[0].PhaseCounter) ? frames + 1 : 0;
            // Sockets need real time: as much as the battle's clock counts, at the start and when one phase takes long.
            var isQuick = phase > 0 && frames < LongPhase;
            // The machines advance by exactly one frame of the battle and nothing sleeps. A
            // machine whose session stands still gets no step, so its link halts with it.
            if (isQuick && hasBadLine)
            {
                // Its time counts in polls.
                for (var i = 0; i < machines.Count; i++)
                    if (twins.Standstills[i] == 0)
                        machines[i].Step(1 / 60f);
                return;
            }
            StepAll();
            // 16 ms is about one frame at 60 a second, so slow stretches run at the pace of a real
            // game.
            Thread.Sleep(isQuick ? 1 : 16);
        });
        Assert.Null(twins.Difference);
        // Without this, a battle that broke off early would pass, as hardly anything was compared.
        Assert.True(
            twins.ComparedPhases > 20,
            $"Only {twins.ComparedPhases} phases were compared: {string.Join(", ", twins.Machines.Select(static machine => (machine.Result, machine.Manager.earlyEnd, machine.PhaseCounter, machine.Manager.isOpponentDisconnected)))}"
        );
    }

    /// <summary>The players' link to each other stays.</summary>
    private protected void LoseServers()
    {
        foreach (var machine in machines)
            machine.Server.API.Disconnect();
        // There may be no match at this point. The list serves only the message of a failed wait,
        // so an empty one will do.
        Until(() => machines.TrueForAll(static machine => !machine.Server.isServerConnected), []);
    }

    /// <summary>The new ones know the accounts, but neither rooms nor who has met. The players' link to each other stays.</summary>
    private protected void RestartServers()
    {
        // The old servers must be gone before the new ones can take over their port and folder.
        // The port has to stay the same because the players' programs were told it when they were
        // made.
        servers.DisposeAsync().AsTask().Wait();
        servers = Start(servers.Addresses.LoginPort);
        LoseServers();
    }

    /// <summary>
    /// Blocks until the servers run, as a constructor can't await. The folder is the same at each
    /// start, which is how accounts outlive a restart.
    /// </summary>
    private Servers Start(int loginPort = 0) =>
        Servers
            .Start(
                new ServerOptions
                {
                    Content = Orivane.Create(pack),
                    Folder = folder.FullName,
                    Start = StartProfile.Ready,
                    Clock = clock,
                    Host = host,
                    LoginPort = loginPort,
                }
            )
            .GetAwaiter()
            .GetResult();

    private void StepAll()
    {
        foreach (var machine in machines)
            machine.Step();
    }

    /// <summary>
    /// The matches are named only in the message. Each turn runs the given battle step, then all
    /// machines.
    /// </summary>
    private protected void Until(Func<bool> condition, List<OnlineMatch> matches, Action? fight = null) =>
        Patience.Until(
            condition,
            () =>
                $"Still {string.Join(" and ", matches.Select(match => $"{match.State} ({match.Failure})"))}, {string.Join(", ", machines.SelectMany(machine => machine.Errors))}",
            () =>
            {
                fight?.Invoke();
                StepAll();
            }
        );
}
