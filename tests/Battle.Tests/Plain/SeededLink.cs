using Vortan.Battle.Sequence;

namespace Vortan.Battle.Tests.Plain;

/// <summary>Two ends of one bad line: messages take their time, get lost, come twice and overtake each other.</summary>
public sealed class SeededLink(int seed, int longestDelay, int lossPercent)
{
    private readonly Random random = new(seed);
    private readonly End[] ends = [new(), new()];
    private int now;

    public IBattleLink this[int end] => new Way(this, ends[1 - end], ends[end]);
    public bool IsConnected { get; set; } = true;

    public void Advance() => now++;

    private void Send(End to, Action<IBattleLinkReceiver> message)
    {
        for (var copies = random.Next(100) < lossPercent ? 0 : random.Next(100) < 5 ? 2 : 1; copies > 0; copies--)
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

        public void SendInputs(InputHistory history)
        {
            var (index, phase) = (history.currentIndex, history.currentPhase);
            var inputs = history.Inputs.ToArray();
            // Only what fits into a message travels.
            foreach (ref var input in inputs.AsSpan()) input.reserves.reserve0 = ReservedInfo.Unpack(input.reserves.reserve0.Pack());
            link.Send(there, r => r.ReceiveInputs(index, phase, inputs));
        }

        public void Poll(IBattleLinkReceiver receiver)
        {
            for (var i = 0; i < here.Messages.Count; i++)
            {
                if (here.Messages[i].Arrival > link.now) continue;
                var message = here.Messages[i].Message;
                here.Messages.RemoveAt(i--);
                message(receiver);
            }
        }
    }
}
