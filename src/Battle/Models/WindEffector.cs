using Vortan.Engine.Animation;

namespace Vortan.Battle.Models;

/// <param name="direction">The way in which a linear wind blows.</param>
/// <param name="position">The place from which a circular one blows: the stronger, the farther something is from it.</param>
public readonly record struct SWindSetting(SWindSetting.WindType type, float power, Vector3 direction = default, Vector3 position = default)
{
    public enum WindType
    {
        Linear,
        Circular,
    }
}

/// <summary>Hands a wind to all hair and cloth of one fighter, on top of the weather.</summary>
public sealed class WindEffector
{
    private readonly List<ClothMotion> listeners = [];

    public void AddListener(ClothMotion? listener)
    {
        if (listener != null && !listeners.Contains(listener))
            listeners.Add(listener);
    }

    public void Set(in SWindSetting setting)
    {
        var power = Math.Max(0, setting.power);
        foreach (var listener in listeners)
            if (listener.IsAlive)
                listener.Wind =
                    (setting.type == SWindSetting.WindType.Circular ? listener.Transform.Position - setting.position : setting.direction)
                    * power;
    }

    public void Reset() => Set(default);
}
