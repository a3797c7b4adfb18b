using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Vortan.Engine;

/// <summary>
/// A behaviour of a scene object. The world calls the hooks; only those that a class overrides cost anything.
/// </summary>
public abstract class Component
{
    private SceneObject? owner;
    private bool enabled = true;
    private bool isOn;

    public SceneObject Owner => owner ?? throw new InvalidOperationException($"{GetType().Name} is not attached to an object.");
    public Transform Transform => Owner.Transform;
    public World World => Owner.World;

    /// <summary>False from the moment when the component or its object is destroyed.</summary>
    public bool IsAlive { get; private set; } = true;
    public bool IsAttached => owner != null;
    public bool HasStarted { get; private set; }
    public bool IsActiveAndEnabled => isOn;

    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            Refresh();
        }
    }

    /// <summary>Place in the frame's order among components with the same hook, see <see cref="Engine.Stage"/>.</summary>
    public virtual int Stage => Engine.Stage.Default;

    /// <summary>Runs inside <see cref="SceneObject.Add{T}"/>.</summary>
    protected internal virtual void OnCreate() { }

    protected internal virtual void OnEnable() { }

    /// <summary>Runs before the first frame in which the component is active and enabled.</summary>
    protected internal virtual void OnStart() { }

    protected internal virtual void OnUpdate() { }

    protected internal virtual void OnLateUpdate() { }

    protected internal virtual void OnDisable() { }

    protected internal virtual void OnDestroy() { }

    /// <summary>Runs in a copy before it gets its object: the place to drop what only the model may keep.</summary>
    protected internal virtual void OnCloned() { }

    /// <summary>Runs the first step at once. The routine ends with this component's object, also when that is switched off.</summary>
    public Routine Run(IEnumerator steps) => World.Routines.Run(this, steps);

    public void Stop(Routine? routine) => routine?.Stop();

    /// <summary>Ends every routine of this component, nested ones included.</summary>
    public void StopAll() => World.Routines.StopAll(this);

    public T? Get<T>()
        where T : class => Owner.Get<T>();

    public T GetOrAdd<T>()
        where T : Component, new() => Owner.GetOrAdd<T>();

    public void Destroy()
    {
        if (!IsAlive)
            return;
        End();
        Owner.Forget(this);
    }

    public override string ToString() => owner == null ? GetType().Name : $"{GetType().Name} of {owner.Path}";

    internal void Attach(SceneObject to)
    {
        if (owner != null)
            throw new InvalidOperationException($"{this} already has an object.");
        owner = to;
        OnCreate();
        to.World.Register(this);
        Refresh();
    }

    internal void Refresh()
    {
        var on = IsAlive && enabled && owner is { ActiveInHierarchy: true };
        if (on == isOn || owner == null)
            return;
        isOn = on;
        if (on)
            OnEnable();
        else
            OnDisable();
    }

    internal void StartOnce()
    {
        if (HasStarted)
            return;
        HasStarted = true;
        try
        {
            OnStart();
        }
        catch (Exception error)
        {
            Log.Error($"{this} failed to start", error);
        }
    }

    internal void End()
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        World.Routines.StopAll(this);
        try
        {
            if (isOn)
            {
                isOn = false;
                OnDisable();
            }
            OnDestroy();
        }
        catch (Exception error)
        {
            Log.Error($"{this} failed to end", error);
        }
    }

    /// <summary>A clone takes all fields of its model; this makes it a new, unattached component again.</summary>
    internal void Detach()
    {
        owner = null;
        isOn = false;
        HasStarted = false;
        IsAlive = true;
        OnCloned();
    }
}

public static class Life
{
    /// <summary>True when the reference is set and what it names still exists.</summary>
    public static bool Exists([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this Component? component) =>
        component is { IsAlive: true };

    public static bool Exists([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this SceneObject? sceneObject) =>
        sceneObject is { IsAlive: true };
}

/// <summary>Which per-frame hooks a component class overrides.</summary>
internal sealed record Hooks(bool Update, bool LateUpdate)
{
    private static readonly ConcurrentDictionary<Type, Hooks> known = new();

    public static Hooks Of(Type type) =>
        known.GetOrAdd(type, static t => new Hooks(Overrides(t, nameof(Component.OnUpdate)), Overrides(t, nameof(Component.OnLateUpdate))));

    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
