namespace Vortan.Battle.Tuning;

/// <summary>The battle's tuning values.</summary>
public sealed class BattleSystemParam
{
    /// <summary>Seconds of a battle that names no time of its own.</summary>
    public int defaultBattleTime { get; set; } = 120;
}
