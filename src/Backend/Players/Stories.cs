namespace Vortan.Backend.Players;

public sealed class Stories
{
    /// <summary>By stage. Clients keep their copy as long as the version stays.</summary>
    public Dictionary<int, StageRecord> Records { get; set; } = [];
    public int Version { get; set; }
    public OpenBattle? Battle { get; set; }
}

public sealed class StageRecord
{
    public int Clears { get; set; }
    public int ClearsToday { get; set; }
    public int Day { get; set; }

    /// <summary>Bit 0 is the first challenge.</summary>
    public int Challenges { get; set; }
}

/// <summary>A battle that was paid for and has no result yet.</summary>
public sealed class OpenBattle
{
    public string Key { get; set; } = "";
    public int Stage { get; set; }
    public int Runs { get; set; }

    /// <summary>What a shortcut cost.</summary>
    public int Tickets { get; set; }
    public int Stamina { get; set; }
    public List<short> Fighters { get; set; } = [];

    /// <summary>The rest of the party: they watch, and learn half as much.</summary>
    public List<short> Helpers { get; set; } = [];
}
