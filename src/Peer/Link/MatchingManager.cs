using Vortan.Peer.Messages;

namespace Vortan.Peer.Link;

/// <summary>Two players who have just met exchange their teams, and agree on the stage and the random seed without a server.</summary>
public sealed class MatchingManager : PeerSyncBehaviour
{
    private const int Repetitions = 4,
        AnyStage = 9999;

    private MatchingSyncMessage sendMessage,
        received;
    private bool isOpponentReady;

    /// <summary>The opponent's half has arrived.</summary>
    public bool isMatching { get; private set; }
    public TeamInfoMessage enemyTeam => received.teamInfo;

    protected override TargetClass Target => TargetClass.MatchingManager;
    protected override bool IsSync => !isOpponentReady;

    /// <param name="stageId">What this side proposes.</param>
    public void Initialize(TeamInfoMessage own, int stageId)
    {
        isMatching = isOpponentReady = false;
        received = default;
        var half = SeedHalf.New();
        sendMessage = new MatchingSyncMessage
        {
            teamInfo = own,
            bootDate = half.BootDate,
            unixTime = half.Time,
            stageId = stageId == AnyStage ? MatchingParameters.GetRandomStageId() : stageId,
        };
        InitializePeerSync();
    }

    /// <summary>One of the two proposals, the same one for both.</summary>
    public int GetResultStageId() => ResultStage(sendMessage, received);

    /// <summary>In a lobby the host chooses.</summary>
    public int GetFriendBattleStageId(bool isHost) => isHost ? sendMessage.stageId : received.stageId;

    public long GetRandomSeed(long playerUid, long enemyUid) => Seed(sendMessage, received, playerUid, enemyUid);

    public static int ResultStage(in MatchingSyncMessage own, in MatchingSyncMessage other)
    {
        var difference = unchecked(other.bootDate - own.bootDate);
        // Half the circle apart: neither comes before the other.
        if (difference == int.MinValue)
            return Math.Min(own.stageId, other.stageId);
        return difference == 0 ? 0
            : difference > 0 ? own.stageId
            : other.stageId;
    }

    public static long Seed(in MatchingSyncMessage own, in MatchingSyncMessage other, long playerUid, long enemyUid) =>
        new SeedHalf(own.bootDate, own.unixTime).With(new(other.bootDate, other.unixTime), playerUid, enemyUid);

    protected override byte[] CreateSyncMessage() => PeerSerializer.ToByteArray(sendMessage);

    protected override void ReceivedSyncMessage(byte[] body)
    {
        if (!PeerSerializer.FromByteArray<MatchingSyncMessage>(body, out var message))
            return;
        if (message.isResponse)
        {
            isOpponentReady = true;
            return;
        }
        // Honest clients never send 0, and the seed is divided by it.
        if (message.bootDate == 0)
            return;
        received = message;
        isMatching = true;
        Run(SendMessage(PeerSerializer.ToByteArray(new MatchingSyncMessage { isResponse = true }), Repetitions));
    }
}
