/*
 * Joins two machines in one process by a line whose delay, loss and repeats come from a seed.
 * Sending puts a callback with an arrival tick into the list of the other end, Advance moves the
 * clock, and Poll runs what has arrived by then. Both ends share the clock and the generator, so a
 * run repeats only if both machines make their calls in the same order.
 */
using ProtoBuf;
using Vortan.Peer.Messages;

namespace Vortan.Battle.Tests.Plain;

/// <summary>Two ends of one bad line: messages take their time, get lost, come twice and overtake each other.</summary>
public sealed class SeededLink(int seed, int longestDelay, int lossPercent)
{
    private readonly Random random = new(seed);
    private readonly End[] ends = [new(), new()];
    private int now;

    /// <summary>Threads that do this at the same time wait for each other, and fail after five seconds on a busy machine.</summary>
    static SeededLink()
    {
        Serializer.PrepareSerializer<ArtsReservedMessage>();
        Serializer.PrepareSerializer<PhaseInputMessage>();
        Serializer.PrepareSerializer<InputMessage>();
        Serializer.PrepareSerializer<MultiPlayerInputMessage>();
    }

    /// <summary>
    /// The end must be 0 or 1. End 0 writes into the list of end 1 and polls its own.
    /// </summary>
    public IBattleLink this[int end] => new Way(this, ends[1 - end], ends[end]);
    public bool IsConnected { get; set; } = true;

    /// <summary>Sees, and may change, what each end tells of its cards.</summary>
    public Func<int, ComboModeMessage, ComboModeMessage>? OnCards { get; set; }

    public void Advance() => now++;

    private void Send(End to, Action<IBattleLinkReceiver> message)
    {
        // Each copy draws its own delay from 0 to longestDelay ticks, which is how messages
        // overtake each other. With a loss of 10, about 10 of 100 vanish and 4 or 5 arrive twice.
        for (
            var copies =
                random.Next(100) < lossPercent ? 0
                : random.Next(100) < 5 ? 2
                : 1;
            copies > 0;
            copies--
        )
            to.Messages.Add((now + random.Next(longestDelay + 1), message));
    }

    private sealed class End
    {
        public List<(int Arrival, Action<IBattleLinkReceiver> Message)> Messages { get; } = [];
    }

    private sealed class Way(SeededLink link, End there, End here) : IBattleLink
    {
        public bool IsConnected => link.IsConnected;

        public void SendStart(bool isResponse) => link.Send(there, r => r.ReceiveStart(isResponse));

        public void SendSurrender(bool isResponse, int key) => link.Send(there, r => r.ReceiveSurrender(isResponse, key));

        /// <summary>Only bytes travel.</summary>
        public void SendInputs(in InputMessage message)
        {
            // Written out at once, so later changes by the sender do not travel; each copy is read
            // anew on arrival.
            var stream = new MemoryStream();
            Serializer.Serialize(stream, message);
            link.Send(there, r => r.ReceiveInputs(Serializer.Deserialize<InputMessage>(new MemoryStream(stream.ToArray()))));
        }

        public void SendInputs(in MultiPlayerInputMessage message)
        {
            var stream = new MemoryStream();
            Serializer.Serialize(stream, message);
            link.Send(there, r => r.ReceiveInputs(Serializer.Deserialize<MultiPlayerInputMessage>(new MemoryStream(stream.ToArray()))));
        }

        public void SendMove(in CharacterMoveMessage message)
        {
            // A lambda cannot capture an in parameter, hence the local copy.
            var sent = message;
            link.Send(there, r => r.ReceiveMove(sent));
        }

        public void SendComboMode(in ComboModeMessage message)
        {
            var sent = link.OnCards?.Invoke(Array.IndexOf(link.ends, here), message) ?? message;
            link.Send(there, r => r.ReceiveComboMode(sent));
        }

        public void SendDokabaki(in DokabakiMessage message)
        {
            var sent = message;
            link.Send(
                there,
                r =>
                {
                    // The answer takes the same bad line back and may itself be lost or doubled.
                    if (r.ReceiveDokabaki(sent))
                        link.Send(here, sender => sender.ReceiveDokabakiResponse(sent.phaseCount));
                }
            );
        }

        public void ForceDisconnect(bool isLocalCause) => link.IsConnected = false;

        public void Poll(IBattleLinkReceiver receiver)
        {
            // An index loop, because a callback may lead to new messages while the list is being
            // walked. A message is removed before it runs, and i-- keeps its successor from being
            // skipped.
            for (var i = 0; i < here.Messages.Count; i++)
            {
                if (here.Messages[i].Arrival > link.now)
                    continue;
                var message = here.Messages[i].Message;
                here.Messages.RemoveAt(i--);
                message(receiver);
            }
        }
    }
}
