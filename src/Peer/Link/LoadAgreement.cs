using Vortan.Engine;

namespace Vortan.Peer.Link;

/// <summary>
/// Two players who load a battle see how far both are, and enter it at the same moment: when both have loaded, they agree once more.
/// </summary>
public sealed class LoadAgreement : Component
{
    /// <summary>Seconds without any progress after which the other player is given up.</summary>
    private const float LongestWait = 60;

    /// <summary>The other player may have continued before the last answer arrived.</summary>
    private const float LongestAnswer = 3;

    private LoadSyncManager loading = null!;

    /// <summary>What both have to reach next; null when they have agreed.</summary>
    private ReadySyncManager? next;
    private float stillness,
        answered,
        seen;

    public float OtherProgress => loading.enemyProgress;

    /// <summary>Both go on from here.</summary>
    public bool IsMet => next == null;

    /// <summary>The other player has made no progress for too long.</summary>
    public bool HasOtherStopped => stillness >= LongestWait;

    protected override void OnCreate()
    {
        next = loading = Owner.Add(new LoadSyncManager());
        loading.Initialize();
    }

    /// <param name="progress">Of the own loading, from 0 to 1.</param>
    public void Advance(float delta, float progress, bool isReady)
    {
        loading.UpdateMyProgress(progress);
        stillness = OtherProgress == seen && next is { isFinish: false } ? stillness + delta : 0;
        seen = OtherProgress;
        if (!isReady || next == null)
            return;
        next.SetReady();
        if (!next.isFinish || !next.isSyncEnd && (answered += delta) < LongestAnswer)
            return;
        (next, answered) = (next == loading ? Meeting() : null, 0);
    }

    private Sync6_3Manager Meeting()
    {
        var meeting = Owner.Add(new Sync6_3Manager());
        meeting.Initialize(Sync6_3Manager.SyncMode.Loading);
        return meeting;
    }
}
