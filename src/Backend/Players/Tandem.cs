namespace Vortan.Backend.Players;

/// <summary>What a player did together with others.</summary>
public sealed class Tandem
{
    /// <summary>By stage, as stories keep them; giants are entered there.</summary>
    public Dictionary<int, StageRecord> Stages { get; set; } = [];

    /// <summary>Limited rewards of the day, by event.</summary>
    public int RewardDay { get; set; }
    public Dictionary<int, int> Rewards { get; set; } = [];

    /// <summary>By stage: how the last blow of this player left a giant.</summary>
    public Dictionary<int, GiantBlow> Blows { get; set; } = [];
    public OpenTandem? Battle { get; set; }

    /// <summary>Of the last battle that has a result.</summary>
    public long LastPartner { get; set; }

    /// <summary>When a resident last asked this player to come along.</summary>
    public long AskedAt { get; set; }
}

/// <param name="Run">When the giant's current run began; in a later one it has full health again.</param>
public sealed record GiantBlow(long Run, long Time, long HealthLeft);

/// <summary>A battle of two that was opened and has no result yet.</summary>
public sealed record OpenTandem(string Key, int Dop, long Partner, long Start, bool IsHost);
