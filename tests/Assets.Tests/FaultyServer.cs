/*
 * Answers plain HTTP on a loopback port from the bytes in Files. The constructor starts a loop
 * that hands each connection to its own Serve, which records the name in Requests and then takes
 * the next Fault from Script, if there is one. Dispose stops the loop and lets silent answers go.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Vortan.Tests;

public enum Fault
{
    None,
    Silent,
    CutOff,
    Longer,
    Damaged,
    Missing,
}

/// <summary>A data server that fails as told: the next answers for a file follow its script, later ones are good.</summary>
public sealed class FaultyServer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    /// <summary>
    /// Completed by Dispose to release the answers held by Fault.Silent; asynchronous continuations
    /// keep them from running inside Dispose.
    /// </summary>
    private readonly TaskCompletionSource over = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public FaultyServer()
    {
        listener.Start();
        _ = Task.Run(async () =>
        {
            try
            {
                while (true)
                    _ = Serve(await listener.AcceptTcpClientAsync());
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException) { }
        });
    }

    public ConcurrentDictionary<string, byte[]> Files { get; } = new();
    public ConcurrentDictionary<string, ConcurrentQueue<Fault>> Script { get; } = new();
    public ConcurrentQueue<string> Requests { get; } = new();
    public string Address => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/";

    public void Dispose()
    {
        listener.Dispose();
        over.SetResult();
    }

    private async Task Serve(TcpClient client)
    {
        using (client)
        {
            var stream = client.GetStream();
            var reader = new StreamReader(stream, Encoding.ASCII);
            while (await reader.ReadLineAsync() is { Length: > 0 } line)
            {
                // "GET /abc HTTP/1.1" gives "abc", the key for Files and Script.
                var name = line.Split(' ')[1].TrimStart('/');
                while (await reader.ReadLineAsync() is { Length: > 0 }) { }
                Requests.Enqueue(name);
                var fault = Script.TryGetValue(name, out var script) && script.TryDequeue(out var next) ? next : Fault.None;
                if (fault == Fault.Missing || !Files.TryGetValue(name, out var file))
                {
                    await stream.WriteAsync("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n"u8.ToArray());
                    continue;
                }
                if (fault == Fault.Longer)
                    file = [.. file, 1, 2, 3];
                if (fault == Fault.Damaged)
                {
                    // Copied first, because the next line changes the array in place and would
                    // spoil the good answers that follow.
                    file = [.. file];
                    file[^1] ^= 255;
                }
                // The length is taken after the changes above, so a longer or damaged file looks
                // complete to HTTP; half a file breaks the promise.
                await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {file.Length}\r\n\r\n"));
                if (fault is Fault.Silent or Fault.CutOff)
                {
                    await stream.WriteAsync(file.AsMemory(0, file.Length / 2));
                    if (fault == Fault.Silent)
                        await over.Task;
                    // Leaving closes the connection with half of the promised bytes unsent.
                    return;
                }
                await stream.WriteAsync(file);
            }
        }
    }
}
