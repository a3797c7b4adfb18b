using Vortan.Engine;

namespace Vortan.Core;

/// <summary>
/// Base of components of which a world has one at a time. The first one stays; an object that brings a second one is destroyed.
/// </summary>
public abstract class SingletonBehaviour<T> : Component
    where T : SingletonBehaviour<T>
{
    private sealed class Slot
    {
        public T? Instance;
    }

    private static Slot SlotOf(World world)
    {
        if (world.FindService<Slot>() is { } slot)
            return slot;
        world.AddService(slot = new Slot());
        return slot;
    }

    /// <summary>The registered component, or an active one that the loaded scenes hold. Ask <see cref="IsExist"/> where it may be missing.</summary>
    public static T Instance
    {
        get
        {
            var slot = SlotOf(World.Current);
            if (!slot.Instance.Exists())
                slot.Instance = World.Current.Scenes.FindFirst<T>();
            if (slot.Instance == null)
                Log.Info($"{typeof(T).FullName} is nothing");
            return slot.Instance!;
        }
    }

    public static bool IsExist => SlotOf(World.Current).Instance.Exists();

    protected override void OnCreate()
    {
        var slot = SlotOf(World);
        if (slot.Instance.Exists() && slot.Instance != this)
            Owner.Destroy();
        else
            slot.Instance = (T)this;
    }

    protected override void OnDestroy()
    {
        var slot = SlotOf(World);
        if (slot.Instance == this)
            slot.Instance = null;
    }
}
