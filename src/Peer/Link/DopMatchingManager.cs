using Vortan.Peer.Messages;

namespace Vortan.Peer.Link;

/// <summary>
/// Keeps two Tandem partners in step between their meeting and their battle: each sends party, progress and readiness. The type of a
/// message is the sender's state.
/// </summary>
public sealed class DopMatchingManager : PeerSyncBehaviour
{
    public enum eMatchingState
    {
        Disconnected = -1,
        MatchingWait,
        EntryWait,
        EntryEnd,
        EntryProductionWait,
        EntryProductionEnd,
        ReadyWait,
        Done,
    }

    private const int Left = 15;

    private DopMatchingSyncMessage own,
        received;
    private bool isSyncFinish;

    public eMatchingState currentState { get; private set; }

    /// <summary>The host names it.</summary>
    public int dopID { get; private set; }
    public bool isBaddyReady { get; private set; }
    public bool isOwnReady { get; private set; }

    /// <summary>What the partner brings, from the first message on.</summary>
    public DopTeamInfoMessage? baddyTeamInfo { get; private set; }

    /// <summary>The partner has left the room on purpose.</summary>
    public bool hasBaddyLeft { get; private set; }

    protected override TargetClass Target => TargetClass.MatchingManager;
    protected override int MessageType => (int)currentState;
    protected override float SyncInterval => .1f;
    protected override bool IsSync => !isSyncFinish;

    /// <param name="dopId">-1 for a guest who doesn't know the stage yet.</param>
    public void Initialize(DopTeamInfoMessage team, bool isHost, int dopId, long uid)
    {
        (dopID, isOwnReady, isBaddyReady, hasBaddyLeft, isSyncFinish) = (dopId, false, false, false, false);
        (baddyTeamInfo, received) = (null, default);
        currentState = isHost ? eMatchingState.EntryEnd : eMatchingState.MatchingWait;
        var half = SeedHalf.New();
        own = new DopMatchingSyncMessage
        {
            teamInfo = team,
            bootDate = half.BootDate,
            unixTime = half.Time,
            uid = uid,
        };
        InitializePeerSync();
    }

    /// <summary>The party was edited.</summary>
    public void UpdateTeam(DopTeamInfoMessage team) => own.teamInfo = team with { randomSeed = own.teamInfo.randomSeed };

    public void EntryGuest() => currentState = eMatchingState.EntryEnd;

    public void EntryProductionEnded() => currentState = eMatchingState.EntryProductionEnd;

    public void SetReady() => isOwnReady = true;

    /// <summary>The battle begins.</summary>
    public void SetSyncFinish() => isSyncFinish = true;

    /// <summary>The partner hears it at once.</summary>
    public void SetEntryCancel()
    {
        currentState = eMatchingState.Disconnected;
        Sync();
    }

    /// <summary>The same on both machines.</summary>
    public long GetRandomSeed(long playerUid, long baddyUid) =>
        new SeedHalf(own.bootDate, own.unixTime).With(new(received.bootDate, received.unixTime), playerUid, baddyUid);

    protected override byte[] CreateSyncMessage() => PeerSerializer.ToByteArray(own with { stageId = dopID, isResponse = isOwnReady });

    protected override void ReceivedSyncMessage(byte[] body) { }

    protected override void ReceivedSyncMessage(int messageType, byte[] body)
    {
        // Honest clients never send 0, and the seed is divided by it.
        if (!PeerSerializer.FromByteArray<DopMatchingSyncMessage>(body, out var message) || message.bootDate == 0)
            return;
        if (messageType == Left)
        {
            hasBaddyLeft = true;
            return;
        }
        received = message;
        baddyTeamInfo = message.teamInfo;
        isBaddyReady = message.isResponse;
        if (dopID < 0)
            dopID = message.stageId;
        currentState = currentState switch
        {
            eMatchingState.MatchingWait => eMatchingState.EntryWait,
            eMatchingState.EntryEnd when messageType >= (int)eMatchingState.EntryEnd => eMatchingState.EntryProductionWait,
            eMatchingState.EntryProductionEnd when messageType >= (int)eMatchingState.EntryProductionEnd => eMatchingState.ReadyWait,
            eMatchingState.ReadyWait when isBaddyReady && isOwnReady => eMatchingState.Done,
            var same => same,
        };
    }
}
