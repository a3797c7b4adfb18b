using Vortan.Api;

namespace Vortan.Backend.Players;

public sealed class Draws
{
    /// <summary>By pack.</summary>
    public Dictionary<int, int> Counts { get; set; } = [];

    /// <summary>By series with steps: the step that comes next.</summary>
    public Dictionary<int, int> Steps { get; set; } = [];

    /// <summary>By series: how long a lucky gust lasts.</summary>
    public Dictionary<int, long> Gusts { get; set; } = [];
    public List<GashaItemHistory> History { get; set; } = [];
}

public sealed class Yard
{
    /// <summary>By spot.</summary>
    public Dictionary<int, Lesson> Spots { get; set; } = [];
}

public sealed class Lesson
{
    public short Fighter { get; set; }
    public List<short> Partners { get; set; } = [];
    public int Arts { get; set; }
    public long Start { get; set; }
    public long End { get; set; }
    public int Day { get; set; }
    public int PlaysToday { get; set; }
    public int Plays { get; set; }

    /// <summary>What an event promised when the lesson began.</summary>
    public float Rate { get; set; } = 1;
}

public sealed class Deliveries
{
    public List<DispatchItem> Slips { get; set; } = [];
    public long LastId { get; set; }

    /// <summary>By route; a route is here from the moment it is opened.</summary>
    public Dictionary<short, Route> Routes { get; set; } = [];
}

public sealed class Route
{
    public int Uses { get; set; }
    public long Slip { get; set; }
    public long Arrival { get; set; }
    public List<short> Fighters { get; set; } = [];
}

public sealed class Purchases
{
    public int Birthday { get; set; }
    public List<PurchaseLog> Log { get; set; } = [];

    /// <summary>Receipts that were credited.</summary>
    public SortedSet<string> Receipts { get; set; } = [];
    public Dictionary<int, int> Traded { get; set; } = [];

    /// <summary>The last day on which the player took a stall's bargain.</summary>
    public int BargainDay { get; set; }

    /// <summary>By the kind of pass.</summary>
    public Dictionary<int, Pass> Passes { get; set; } = [];
}

/// <summary>Brings something again and again while it lasts.</summary>
public sealed class Pass
{
    public long End { get; set; }
    public int Collected { get; set; }
    public long Next { get; set; }

    /// <summary>What was collected last, in case the answer gets lost.</summary>
    public List<RewardResult> Given { get; set; } = [];

    /// <summary>The player knows that it is over.</summary>
    public bool IsToldOver { get; set; }
}

public sealed class Tower
{
    /// <summary>By stair.</summary>
    public Dictionary<int, Climb> Climbs { get; set; } = [];
    public string BattleKey { get; set; } = "";
    public int BattleLayer { get; set; }
    public long BattleStart { get; set; }
}

/// <summary>One attempt at a stair: it continues until the player restarts it. What was reached before stays on record.</summary>
public sealed class Climb
{
    public int Points { get; set; }
    public int Best { get; set; }
    public int PointsRewarded { get; set; }
    public List<int> EverCleared { get; set; } = [];

    /// <summary>By landing, the most of all climbs.</summary>
    public Dictionary<int, int> BestOfLandings { get; set; } = [];

    /// <summary>By landing, in this climb.</summary>
    public Dictionary<int, int> PointsOfLandings { get; set; } = [];

    /// <summary>By landing, in this climb.</summary>
    public Dictionary<int, int> Challenges { get; set; } = [];
    public List<int> Tired { get; set; } = [];

    /// <summary>What the opponents of the next landing have left.</summary>
    public List<int> EnemyHealth { get; set; } = [];
}
