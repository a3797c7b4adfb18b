using System.Diagnostics;
using Vortan.Data.Save;
using Vortan.Game.Battle;
using Vortan.Matches;
using Vortan.Peer.Link;

namespace Vortan.Game.Debug;

/// <summary>
/// Tests the connection between two programs: starts a battle against another machine that has this screen open, or against the
/// computer, and shows the result; or only opens the line to the other machine, and shows its kind and how long an answer takes.
/// </summary>
public sealed class MatchTest : SceneBase
{
    public required Text State { get; init; }

    /// <summary>Where the two machines meet if they can't reach each other. A wrong address there keeps players apart.</summary>
    public required Text Relay { get; init; }

    /// <summary>Null while the line is tried without a battle.</summary>
    private OnlineMatch? match;

    private Routine? line;

    /// <summary>Why the line was not opened.</summary>
    private short lineFault;
    private int roomOffset;

    private static PeerNetworkManager Network => PeerNetworkManager.Instance;
    private bool isLeaving;

    [Screen("MatchTest", "BattleCheck")]
    private static SceneObject View(UiKit ui)
    {
        MatchTest screen = null!;
        var (state, relay) = (ui.Label("", Style.Screen, width: 1000), ui.Label("", Style.Caption, width: 640));
        var (free, ranked, cup) = (
            ui.Button("Free", ButtonLook.Night, 320),
            ui.Button("Ranked", ButtonLook.Night, 320),
            ui.Button("Cup", ButtonLook.Night, 320)
        );
        free.onClick += () => screen.Begin(OnlineBattleType.Casual);
        ranked.onClick += () => screen.Begin(OnlineBattleType.Rating);
        cup.onClick += () => screen.Begin(OnlineBattleType.Tournament);
        var line = ui.Button("Line", ButtonLook.Night, 320);
        line.onClick += () => screen.TryLine();
        var page = ui.Node(
            "page",
            1080,
            1920,
            UiKit.TopLeft(state, 40, 360),
            UiKit.TopLeft(free, 40, 60),
            UiKit.TopLeft(ranked, 380, 60),
            UiKit.TopLeft(cup, 720, 60),
            UiKit.TopLeft(line, 40, 200),
            UiKit.TopLeft(relay, 380, 230)
        );
        return ui.Screen(
            animation =>
                screen = new MatchTest
                {
                    sceneType = SceneType.Etc,
                    animationContller = animation,
                    State = state.Get<Text>()!,
                    Relay = relay.Get<Text>()!,
                },
            ui.Backdrop(Grounds.Indoors),
            page
        );
    }

    /// <param name="roomOffset">Lines are only tried between machines with the same one.</param>
    public void Setting(int roomOffset) => this.roomOffset = roomOffset;

    public override void SetUpScene()
    {
        base.SetUpScene();
        match = OnlineMatch.Current;
        if (match == null)
            Begin(OnlineBattleType.Casual);
        AskRelay();
    }

    private void AskRelay()
    {
        var asked = Stopwatch.GetTimestamp();
        Server.RequestTurn(
            answer =>
            {
                // Zeros stand for the address of the servers. What it asks players for stays secret.
                var place = answer.TurnServer.TurnEndpoint;
                Relay.Content =
                    $"Relay {string.Join('.', place.Address)}:{place.Port}, {Stopwatch.GetElapsedTime(asked).TotalMilliseconds:0} ms";
            },
            refusal => Relay.Content = $"No relay: {refusal.ResultStatus}",
            static _ => false
        );
    }

    public override void SceneUpdate()
    {
        if (isLeaving)
            return;
        if (match == null)
        {
            State.Content = LineState;
            return;
        }
        State.Content =
            $"{match.Type}: {match.State} {match.Opponent?.Name} {(match.IsGhost ? "(resident)" : $"({match.OpponentId})")} {match.Failure}"
            + (match.RatingReward is { } reward ? $"\n{reward.TotalGainPoint:+0;-0} points, rank {reward.AfterRank}" : "");
        if (match.State == OnlineMatch.MatchState.Choosing)
            match.Choose([0, 1, 2]);
        if (match.State != OnlineMatch.MatchState.Ready)
            return;
        isLeaving = true;
        // The battle closes this screen.
        var (fight, folder) = (match, World.Service<IPlatform>().DataFolder);
        fight.OnChanged += () =>
        {
            if (fight.State == OnlineMatch.MatchState.Reporting)
                fight.Fought?.networkLog.Serialize(folder);
        };
        BattleStart.Run(OnlineBattle.Order(match) with { Next = BackSceneInfo.To<MatchTest>() });
    }

    public override void Dispose()
    {
        if (!isLeaving && match is null or { State: < OnlineMatch.MatchState.Fighting })
            End();
        base.Dispose();
    }

    private void Begin(OnlineBattleType type)
    {
        End();
        match = OnlineMatch.Find(type);
    }

    private void TryLine()
    {
        End();
        lineFault = 0;
        line = Run(
            Network.RequestMatching(
                found => lineFault = found.Id == 0 ? PeerNetworkManager.NobodyThere : (short)0,
                status => lineFault = status,
                roomOffset
            )
        );
    }

    private string LineState =>
        Network.GetRoundTripTime(out var average, out var best, out var worst)
            ? $"Line: {Network.p2pConnection}, {Network.connectedType}\n{average} ms ({best} to {worst})"
            : $"Line: {Network.p2pConnection} {lineFault}";

    private void End()
    {
        Stop(line);
        match?.Cancel();
        match = null;
        Network.CancelMatching();
    }
}
