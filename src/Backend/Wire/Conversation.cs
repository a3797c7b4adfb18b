using System.Buffers;
using Glyphset.Runtime;
using Microsoft.AspNetCore.Connections;
using Vortan.Engine;

namespace Vortan.Backend.Wire;

/// <summary>One client on one connection: cuts requests out of the stream and sends the answers, one after another.</summary>
internal abstract class Conversation(ConnectionContext connection, Decoder decoder)
{
    // Receipts of purchases are longer than anything a client accepts.
    private const int MostRequestBytes = 16 * 1024,
        MostWaiting = 100,
        AnswersPerSecond = 20;

    protected HomeNetwork Home { get; } = HomeNetwork.Of(connection);

    private readonly SemaphoreSlim sending = new(1);
    private int waiting;

    /// <summary>Null sends nothing.</summary>
    protected abstract Response? Answer(Request request);

    protected virtual void Ended() { }

    /// <param name="answers">Those that each home has got within the last second.</param>
    public async Task Run(Tally<HomeNetwork> answers)
    {
        var reader = new PacketReader(MostRequestBytes);
        var (input, closed) = (connection.Transport.Input, connection.ConnectionClosed);
        try
        {
            while (true)
            {
                var read = await input.ReadAsync(closed);
                var packets = reader.Pickup(new ByteString(read.Buffer.ToArray()));
                input.AdvanceTo(read.Buffer.End);
                foreach (var packet in packets)
                {
                    if (Decode(packet) is { } request && Answer(request) is { } answer)
                        await Send(answer);
                    // All players wait while one is answered, so nobody gets too many turns.
                    if (!Home.IsHere && answers.Add(Home) - AnswersPerSecond is > 0 and var more)
                        await Task.Delay(TimeSpan.FromSeconds(1) * more / AnswersPerSecond, closed);
                }
                if (read.IsCompleted)
                    return;
            }
        }
        catch (Exception error) when (error is OperationCanceledException or IOException or ConnectionResetException)
        { /* The client left. */
        }
        catch (Exception error) when (error is ProtocolException or IndexOutOfRangeException)
        {
            Log.Warning($"A client sent something that is no message: {error.Message}");
        }
        finally
        {
            Ended();
        }
    }

    /// <summary>For unrequested messages. A client that doesn't read them is disconnected before they fill the memory.</summary>
    public async Task Tell(Response message)
    {
        try
        {
            if (Interlocked.Increment(ref waiting) > MostWaiting)
                Close();
            else
                await Send(message);
        }
        catch (Exception error) when (error is OperationCanceledException or IOException or InvalidOperationException)
        { /* The client left. */
        }
        finally
        {
            Interlocked.Decrement(ref waiting);
        }
    }

    private async Task Send(Response answer)
    {
        var frame = Packet.Frame(answer).ToArray()!;
        await sending.WaitAsync();
        try
        {
            await connection.Transport.Output.WriteAsync(frame);
        }
        finally
        {
            sending.Release();
        }
    }

    public void Close() => connection.Abort();

    private Request? Decode(Packet packet) => packet.Unwrap() is { } body ? decoder.DecodeRequest(new ByteStringReader(body)) : null;
}
