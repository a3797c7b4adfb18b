using Vortan.Battle.Actions;

namespace Vortan.Battle.Setting;

/// <summary>An entrance that any boss can use in place of their own.</summary>
public sealed record BattleBossIntroData
{
    /// <summary>For the boss.</summary>
    public DocumentHolder? bossAction { get; init; }

    /// <summary>For the player's fighter, who plays "BossIntroCamera" during the entrance.</summary>
    public DocumentHolder? cameraAction { get; init; }
}

/// <summary>By the names that parties of opponents use.</summary>
public sealed class BossIntros
{
    /// <summary>Of opponents of two fighters, whose party names no other.</summary>
    public const string OfTandem = "DopDefault";

    public Dictionary<string, BattleBossIntroData> intros { get; init; } = [];
}
