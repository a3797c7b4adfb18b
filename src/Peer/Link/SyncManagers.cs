using Vortan.Peer.Messages;

namespace Vortan.Peer.Link;

// Each tells what it has, and whether the other's has arrived. So both know that both know.

/// <summary>Who of each party fights.</summary>
public sealed class CharacterSyncManager : PeerSyncBehaviour
{
    private List<int> playerBattleCharacters = [];
    private bool isResponse;

    /// <summary>The other side has this side's choice.</summary>
    public bool isFinish { get; private set; }
    public List<int> enemyBattleCharacters { get; private set; } = [];

    protected override TargetClass Target => TargetClass.CharacterSyncManager;

    public void Initialize(List<int> playerBattleCharacters)
    {
        this.playerBattleCharacters = playerBattleCharacters;
        enemyBattleCharacters = [];
        isResponse = isFinish = false;
        InitializePeerSync();
    }

    protected override byte[] CreateSyncMessage() =>
        PeerSerializer.ToByteArray(new SelectCharacterSyncMessage { battleCharacters = playerBattleCharacters, isResponse = isResponse });

    protected override void ReceivedSyncMessage(byte[] body)
    {
        if (!PeerSerializer.FromByteArray<SelectCharacterSyncMessage>(body, out var message))
            return;
        var isFirst = !isResponse;
        isResponse = true;
        enemyBattleCharacters = message.battleCharacters ?? [];
        isFinish |= message.isResponse;
        if (isFirst)
            Sync();
    }
}

/// <summary>Both say when they are ready, and that they know it of each other.</summary>
public abstract class ReadySyncManager : PeerSyncBehaviour
{
    public bool isReady { get; private set; }

    /// <summary>The other side is ready.</summary>
    public bool isFinish { get; private set; }

    /// <summary>The other side has seen that this one is ready.</summary>
    public bool isSyncEnd { get; private set; }

    public void SetReady()
    {
        if (isReady)
            return;
        isReady = true;
        Sync();
    }

    protected void Begin()
    {
        isReady = isFinish = isSyncEnd = false;
        InitializePeerSync();
    }

    protected void Hear(bool isOtherReady, bool hasOtherSeen)
    {
        var isNews = isOtherReady && !isFinish;
        isFinish |= isOtherReady;
        isSyncEnd |= hasOtherSeen;
        // The other side need not wait for the next regular message.
        if (isNews)
            Sync();
    }
}

/// <summary>How far both have loaded the battle.</summary>
public sealed class LoadSyncManager : ReadySyncManager
{
    private const int Repetitions = 4;

    private float myProgress;

    public float enemyProgress { get; private set; }

    protected override TargetClass Target => TargetClass.LoadSyncManager;

    public void Initialize()
    {
        myProgress = enemyProgress = 0;
        Begin();
    }

    public void UpdateMyProgress(float rate) => myProgress = rate;

    protected override byte[] CreateSyncMessage()
    {
        var body = PeerSerializer.ToByteArray(
            new LoadSyncMessage
            {
                isReady = isReady,
                isFinish = isFinish,
                progress = myProgress,
            }
        );
        Run(SendMessage(body, Repetitions));
        return body;
    }

    protected override void ReceivedSyncMessage(byte[] body)
    {
        if (!PeerSerializer.FromByteArray<LoadSyncMessage>(body, out var message))
            return;
        enemyProgress = float.IsFinite(message.progress) ? Math.Clamp(message.progress, 0, 1) : 0;
        Hear(message.isReady, message.isFinish);
    }
}

/// <summary>A point that both have to reach before either goes on.</summary>
public sealed class Sync6_3Manager : ReadySyncManager
{
    public enum SyncMode
    {
        Invalid,
        Matching,
        Ready,
        CharaSelect,
        Loading,
    }

    private SyncMode syncMode;

    protected override TargetClass Target => TargetClass.Sync6_3Manager;

    /// <summary>A late message of the point before must not end this one.</summary>
    protected override int MessageType => (int)syncMode;

    public void Initialize(SyncMode mode)
    {
        syncMode = mode;
        Begin();
    }

    protected override byte[] CreateSyncMessage() =>
        PeerSerializer.ToByteArray(new Sync6_3Message { isReady = isReady, isFinish = isFinish });

    protected override void ReceivedSyncMessage(byte[] body)
    {
        if (PeerSerializer.FromByteArray<Sync6_3Message>(body, out var message))
            Hear(message.isReady, message.isFinish);
    }
}

/// <summary>Two players in a lobby introduce themselves.</summary>
public sealed class FriendMatchingManager : PeerSyncBehaviour
{
    private const int Repetitions = 4;

    private FriendMatchingSyncMessage sendMessage;
    private bool isOpponentReady;

    /// <summary>The other player's first message has arrived, see <see cref="ReceivedMessage"/>.</summary>
    public bool isMatching { get; private set; }

    /// <summary>The host plays by the cup's rules.</summary>
    public bool isTournamentSync => ReceivedMessage.isTournamentSync;
    public FriendMatchingSyncMessage ReceivedMessage { get; private set; }

    protected override TargetClass Target => TargetClass.MatchingManager;
    protected override bool IsSync => !isOpponentReady;

    public void Initialize(FriendMatchingSyncMessage own)
    {
        sendMessage = own with { isResponse = false };
        isOpponentReady = isMatching = false;
        InitializePeerSync();
    }

    protected override byte[] CreateSyncMessage() => PeerSerializer.ToByteArray(sendMessage);

    protected override void ReceivedSyncMessage(byte[] body)
    {
        if (!PeerSerializer.FromByteArray<FriendMatchingSyncMessage>(body, out var message))
            return;
        ReceivedMessage = message;
        isMatching = true;
        if (message.isResponse)
            isOpponentReady = true;
        // The answer holds everything, so that it also serves who never got the first message.
        else
            Run(SendMessage(PeerSerializer.ToByteArray(sendMessage with { isResponse = true }), Repetitions));
    }
}
