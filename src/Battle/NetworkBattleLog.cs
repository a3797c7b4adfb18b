namespace Vortan.Battle;

/// <summary>
/// Measurements of a networked battle: how long each phase waited for the peer, in seconds, and the round trip in milliseconds.
/// </summary>
public sealed class NetworkBattleLog
{
    public readonly record struct RoundTripTime(int average, int best, int worst);

    private readonly List<float> latencies = [];

    public RoundTripTime roundTripTime { get; private set; }

    public void AddLatency(float latency) => latencies.Add(latency);

    public void SetRoundTripTime(int average, int best, int worst) => roundTripTime = new RoundTripTime(average, best, worst);

    public float GetAverageLatency() => latencies.Count == 0 ? 0 : latencies.Average();

    public float GetMaxLatency() => latencies.Count == 0 ? 0 : latencies.Max();

    public int GetLatencyCount(float borderTime) => latencies.Count(latency => latency > borderTime);
}
