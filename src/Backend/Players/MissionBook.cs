using Vortan.Api;

namespace Vortan.Backend.Players;

public sealed class MissionBook
{
    public Dictionary<int, MissionState> All { get; set; } = [];

    /// <summary>Completed since the client last asked.</summary>
    public List<int> News { get; set; } = [];

    /// <summary>Counters of a battle whose result is still to come, page by page.</summary>
    public SortedDictionary<byte, List<MissionProgressBulk>> Uploaded { get; set; } = [];
    public List<int> OpenedSets { get; set; } = [];

    public int PlanId { get; set; }
    public int PlanPoints { get; set; }
    public long PlanEnd { get; set; }
    public bool IsPremium { get; set; }
    public int FreeLevelTaken { get; set; }
    public int PremiumLevelTaken { get; set; }
}

public sealed class MissionState
{
    public int Count { get; set; }
    public bool IsTaken { get; set; }

    /// <summary>The day or week of this count, for missions that restart.</summary>
    public int Period { get; set; }
}
