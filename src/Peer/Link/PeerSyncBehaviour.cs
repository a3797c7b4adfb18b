using System.Collections;
using Vortan.Engine;
using Vortan.Peer.Messages;

namespace Vortan.Peer.Link;

/// <summary>
/// A component that keeps something in step with its twin on the other machine: it tells its state again and again, because any
/// message may get lost, and hears those for its class.
/// </summary>
public abstract class PeerSyncBehaviour : Component
{
    private float syncTimer;

    protected PeerNetworkManager? networkManager { get; private set; }

    protected abstract TargetClass Target { get; }
    protected virtual int MessageType => 0;

    /// <summary>Seconds.</summary>
    protected virtual float SyncInterval => 1;

    /// <summary>There is still something to tell.</summary>
    protected virtual bool IsSync => true;
    protected abstract byte[] CreateSyncMessage();
    protected abstract void ReceivedSyncMessage(byte[] body);

    public void InitializePeerSync()
    {
        syncTimer = 0;
        if (networkManager != null || !PeerNetworkManager.IsExist)
            return;
        networkManager = PeerNetworkManager.Instance;
        networkManager.onReceivedMessage += OnReceivedMessage;
    }

    public void Sync()
    {
        if (networkManager is not { p2pConnection: ConnectionStatus.Connected } || !IsSync)
            return;
        SendMessage(CreateSyncMessage());
        syncTimer = SyncInterval;
    }

    protected void SendMessage(byte[] body) => networkManager?.SendToPeer(new PeerMessageHeader(Target, MessageType), body);

    /// <summary>Sends it several times, once a frame: one will arrive.</summary>
    protected IEnumerator SendMessage(byte[] body, int count)
    {
        for (; count > 0; count--)
        {
            SendMessage(body);
            yield return null;
        }
    }

    protected override void OnUpdate()
    {
        syncTimer = Math.Max(0, syncTimer - World.Clock.Delta);
        if (syncTimer <= 0)
            Sync();
    }

    protected override void OnDestroy()
    {
        if (networkManager != null)
            networkManager.onReceivedMessage -= OnReceivedMessage;
        base.OnDestroy();
    }

    /// <summary>Usually only messages of the same type concern this one.</summary>
    protected virtual void ReceivedSyncMessage(int messageType, byte[] body)
    {
        if (messageType == MessageType)
            ReceivedSyncMessage(body);
    }

    private void OnReceivedMessage(PeerMessageHeader header, byte[] body)
    {
        if (IsActiveAndEnabled && header.targetClass == Target)
            ReceivedSyncMessage(header.messageType, body);
    }
}
