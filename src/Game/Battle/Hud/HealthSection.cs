namespace Vortan.Game.Battle;

/// <summary>A long gauge is read in equal sections, from the top one down to the last.</summary>
/// <param name="Below">How many whole ones are left under the one in which the health stands.</param>
/// <param name="Share">Of that one.</param>
public readonly record struct HealthSection(int Below, float Share)
{
    /// <summary>A health exactly between two of them belongs to the lower one.</summary>
    public static HealthSection Of(float healthRate, int count)
    {
        var left = Math.Clamp(healthRate, 0, 1) * Math.Max(count, 1);
        var below = Math.Max(0, (int)MathF.Ceiling(left) - 1);
        return new(below, left - below);
    }

    /// <summary>The share of this section that another health, such as the one before a blow, would fill.</summary>
    public float ShareOf(float healthRate, int count) => Math.Clamp(healthRate * Math.Max(count, 1) - Below, 0, 1);
}
