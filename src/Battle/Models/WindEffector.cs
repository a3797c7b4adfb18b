using Vortan.Engine;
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

/// <summary>Hands a wind to all that blows on one fighter, on top of the weather.</summary>
public sealed class WindEffector
{
    private readonly List<ClothMotion> listeners = [];
    private readonly List<AnimatorUpdator> animated = [];

    public void AddListener(ClothMotion listener) => listeners.Add(listener);

    public void AddListener(AnimatorUpdator listener) => animated.Add(listener);

    /// <param name="isFelt">False for one that only keeps hair and cloth out of the way: it turns no wheels.</param>
    public void Set(in SWindSetting setting, bool isFelt = true)
    {
        foreach (var listener in listeners)
            if (listener.IsAlive)
                listener.Wind = At(setting, listener.Transform);
        foreach (var listener in animated)
            if (listener.IsAlive)
                listener.ReceiveWindEffect(isFelt ? At(setting, listener.Transform) : default);
    }

    public void Reset() => Set(default);

    private static Vector3 At(in SWindSetting setting, Transform place) =>
        (setting.type == SWindSetting.WindType.Circular ? place.Position - setting.position : setting.direction)
        * Math.Max(0, setting.power);
}
