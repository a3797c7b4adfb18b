/*
 * Gathers one wait per AddLatency call and the last round trip set, and works out average, maximum
 * and counts on demand, for the result OnlineMatch sends and for the text Serialize appends.
 */
using System.Text;
using Vortan.Engine;

namespace Vortan.Battle;

/// <summary>
/// Measurements of a networked battle: how long each phase waited for the peer, in seconds, and the round trip in milliseconds.
/// </summary>
public sealed class NetworkBattleLog
{
    public readonly record struct RoundTripTime(int average, int best, int worst);

    /// <summary>
    /// Kept in order of arrival, since the index becomes the phase number in the written log.
    /// </summary>
    private readonly List<float> latencies = [];

    private readonly DateTime time = DateTime.UtcNow;

    public long opponentUid { get; set; }
    public RoundTripTime roundTripTime { get; private set; }

    public void AddLatency(float latency) => latencies.Add(latency);

    public void SetRoundTripTime(int average, int best, int worst) => roundTripTime = new RoundTripTime(average, best, worst);

    /// <summary>
    /// Average throws on an empty list, so no phases give 0.
    /// </summary>
    public float GetAverageLatency() => latencies.Count == 0 ? 0 : latencies.Average();

    public float GetMaxLatency() => latencies.Count == 0 ? 0 : latencies.Max();

    /// <summary>
    /// Strictly above: of 0, 0.2 and 0.5, a border of 0.2 counts one and 0 counts two.
    /// </summary>
    public int GetLatencyCount(float borderTime) => latencies.Count(latency => latency > borderTime);

    /// <summary>Appends everything to a file for developers.</summary>
    public void Serialize(string folder)
    {
        string[] lines =
        [
            $"Date = {time}, Opponent = {opponentUid}, TimeSpan = {DateTime.UtcNow - time}",
            $"Latency Ave = {GetAverageLatency()}, Max = {GetMaxLatency()}, Count = {GetLatencyCount(0)}",
            .. latencies.Select(static (latency, phase) => $"Phase {phase}: {latency}"),
        ];
        // A missing folder also raises an IOException, so it costs only the log.
        try
        {
            File.AppendAllLines(Path.Combine(folder, "NetworkBattleLog.txt"), lines);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The log of the line was not written: {error.Message}");
        }
    }
}
