using Vortan.Engine;
using Vortan.Peer.Stun;

namespace Vortan.Peer.Ice;

// The relay: a place on the server that passes on what the other player sends there. Each way that starts at the relay needs a
// permission and a channel of its own, which are asked for one after another.
internal sealed partial class IceProbe
{
    private enum TurnState
    {
        Suspended,
        Running,
        WaitingCreatePermission,
        WaitingChannelBind,
        WaitingCleaningUp,
        CleanedUp,
    }

    private const int FirstLifetime = 180,
        Lifetime = 300,
        TicksToRepeat = 4,
        MostTries = 10,
        MostReleases = 4;
    private const uint RefreshTime = 60_000;

    private readonly List<AgentConnector> relayed = [],
        waitingForChannel = [];
    private TurnState turnState;
    private Credentials? credentials;
    private AgentConnector? binding;
    private int turnCallCount,
        refusals,
        unanswered,
        releases,
        nextChannel = ChannelData.FirstChannel;
    private uint lastRefresh;

    private bool HasGivenUp => turnState == TurnState.Suspended && (refusals >= MostTries || unanswered >= MostTries);
    private bool IsRelayDone => turnState != TurnState.Suspended || HasGivenUp;
    private bool IsReleasing => turnState == TurnState.WaitingCleaningUp;

    private void AskForChannel(AgentConnector connector) => waitingForChannel.Add(connector);

    private void ReleaseRelay()
    {
        if (turnState is not (TurnState.Suspended or TurnState.CleanedUp))
            turnState = TurnState.WaitingCleaningUp;
        binding = null;
        turnCallCount = 0;
    }

    private void StepRelay()
    {
        // A request that got lost is sent again after a while.
        if (turnCallCount > 0 && ++turnCallCount > TicksToRepeat)
            turnCallCount = 0;
        if (turnState == TurnState.Running)
            BindNext();
        if (turnCallCount == 0)
        {
            switch (turnState)
            {
                case TurnState.Suspended when HasGivenUp:
                    FailWaiting();
                    break;
                case TurnState.Suspended when !isEnding:
                    unanswered++;
                    Ask(Message.AllocateMessage(credentials, FirstLifetime));
                    break;
                case TurnState.WaitingCreatePermission:
                    Ask(Message.CreatePermissionMessage(credentials, binding!.Pair.RemoteCandidate.ConnectionAddress));
                    break;
                case TurnState.WaitingChannelBind:
                    Ask(Message.ChannelBindMessage(credentials, binding!.Pair.RemoteCandidate.ConnectionAddress, nextChannel));
                    break;
                case TurnState.WaitingCleaningUp when releases++ < MostReleases:
                    Ask(Message.RefreshMessage(credentials, 0));
                    break;
                case TurnState.WaitingCleaningUp:
                    // The server forgets the place by itself.
                    CleanedUp();
                    break;
            }
        }
        if (turnState != TurnState.Running || unchecked(Counter.Delta - lastRefresh) < RefreshTime)
            return;
        lastRefresh = Counter.Delta;
        SendToServer(Message.RefreshMessage(credentials, Lifetime).ToBytes());
        foreach (var connector in relayed)
            SendToServer(
                Message
                    .ChannelBindMessage(credentials, connector.Pair.RemoteCandidate.ConnectionAddress, connector.TurnChannel!.Value)
                    .ToBytes()
            );
    }

    private void Ask(Message request)
    {
        turnCallCount = 1;
        SendToServer(request.ToBytes());
    }

    private void StopBinding()
    {
        if (binding == null)
            return;
        binding = null;
        turnState = TurnState.Running;
    }

    private void BindNext()
    {
        waitingForChannel.RemoveAll(static connector => connector.Pair.State == CandidatePairState.Failed);
        if (waitingForChannel.Count == 0)
            return;
        binding = waitingForChannel[0];
        // The relay binds an address to one channel only.
        if (relayed.Find(IsToSameAddress) is { TurnChannel: { } channel })
        {
            Open(channel);
            return;
        }
        turnCallCount = 0;
        turnState = TurnState.WaitingCreatePermission;
    }

    private bool IsToSameAddress(AgentConnector other) =>
        other.Pair.RemoteCandidate.ConnectionAddress.Equals(binding!.Pair.RemoteCandidate.ConnectionAddress);

    private void Open(int channel)
    {
        binding!.TurnChannel = channel;
        waitingForChannel.Remove(binding);
        relayed.Add(binding);
        StopBinding();
    }

    private void ReceiveFromRelay(Message answer)
    {
        if (answer.IsError)
        {
            Log.Trace(() => $"TURN {answer.Type} Failure on {stunServer!.EndPoint}:{answer.GetAttribute(AttributeType.ErrorCode)?.Error}");
            Renew(answer);
        }
        turnCallCount = 0;
        if (answer.Type == MessageType.Allocate)
        {
            unanswered = 0;
            refusals += answer.IsError ? 1 : 0;
        }
        switch (answer.Type)
        {
            case MessageType.Allocate
                when turnState == TurnState.Suspended
                    && !answer.IsError
                    && answer.GetAttribute(AttributeType.XorRelayedAddress) is { } address:
                turnState = TurnState.Running;
                lastRefresh = Counter.Delta;
                Found(address.Address(answer.GUID), CandidateType.Relay);
                if (isEnding)
                    ReleaseRelay();
                break;
            case MessageType.CreatePermission when turnState == TurnState.WaitingCreatePermission && !answer.IsError:
                turnState = TurnState.WaitingChannelBind;
                break;
            case MessageType.ChannelBind when turnState == TurnState.WaitingChannelBind && !answer.IsError:
                Open(nextChannel++);
                break;
            case MessageType.Refresh
                when turnState == TurnState.WaitingCleaningUp && answer.GetAttribute(AttributeType.Lifetime) is { Seconds: 0 }:
                CleanedUp();
                break;
        }
    }

    /// <summary>A refusal tells with what to sign the next request.</summary>
    private void Renew(Message refusal)
    {
        var realm = refusal.GetAttribute(AttributeType.Realm) ?? credentials?.Realm;
        var nonce = refusal.GetAttribute(AttributeType.Nonce) ?? credentials?.Nonce;
        if (realm != null && nonce != null && stunServer!.Username is { } username)
            credentials = new Credentials(username, stunServer.Password, realm, nonce);
    }

    private void FailWaiting()
    {
        foreach (var connector in waitingForChannel)
            connector.SetFailure(IceProbeMessage.Failure);
        waitingForChannel.Clear();
    }

    private void CleanedUp()
    {
        turnState = TurnState.CleanedUp;
        if (isEnding)
            Terminate();
    }
}
