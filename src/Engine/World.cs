namespace Vortan.Engine;

/// <summary>
/// One running game: its objects, clock, routines and services. Nothing in the game is static state, so that
/// two clients, or both sides of a battle, live in one process.
/// </summary>
public sealed class World : IDisposable
{
    [ThreadStatic]
    private static World? current;

    private readonly Dictionary<Type, object> services = [];
    private readonly List<Component> starting = [];
    private readonly ComponentList updates = new(),
        lateUpdates = new();
    private readonly List<SceneObject> destroyed = [];

    public World() => current ??= this;

    /// <summary>The world that this thread is stepping or building in.</summary>
    public static World Current =>
        current ?? throw new InvalidOperationException("No world runs on this thread: use World.Enter() around the call.");

    public Clock Clock { get; } = new();
    public MainThread MainThread { get; } = new();
    public SceneList Scenes { get; } = new();
    public RoutineList Routines { get; } = new();

    /// <summary>Pictures only. Rules draw from a random source of their own.</summary>
    public Random Random { get; set; } = new();

    /// <summary>The window isn't visible, or the machine slept before this step. What the player would miss should pause.</summary>
    public bool IsInBackground { get; set; }
    public bool HasQuit { get; private set; }

    /// <summary>Makes this world the current one until the result is disposed.</summary>
    public Scope Enter()
    {
        var scope = new Scope(current);
        current = this;
        return scope;
    }

    public void AddService<T>(T service)
        where T : class => services[typeof(T)] = service;

    public T Service<T>()
        where T : class => FindService<T>() ?? throw new InvalidOperationException($"The program did not provide {typeof(T).Name}.");

    public T? FindService<T>()
        where T : class => services.GetValueOrDefault(typeof(T)) as T;

    /// <summary>
    /// One frame: posted results, starts, routines, updates, animators, late updates.
    /// Animators and particles are components of their stages, see <see cref="Stage"/>.
    /// </summary>
    /// <param name="othersSeconds">
    /// How long others had meanwhile to answer, see <see cref="Wait.ForOthers"/>. Frames without a window pass faster than servers answer.
    /// </param>
    /// <param name="handSeconds">How long the last picture was seen, see <see cref="Clock.HandTime"/>.</param>
    public void Step(float seconds, float? othersSeconds = null, float? handSeconds = null)
    {
        using var _ = Enter();
        MainThread.Drain();
        Clock.Advance(seconds, othersSeconds ?? seconds, handSeconds ?? seconds);
        StartNewComponents();
        Routines.Step(Clock);
        updates.Run(static c => c.OnUpdate());
        StartNewComponents();
        lateUpdates.Run(static c => c.OnLateUpdate());
        FreeDestroyed();
    }

    /// <summary>Steps until the condition holds. False when it did not within the frames given.</summary>
    public bool StepUntil(Func<bool> condition, int mostFrames = 600, float seconds = 1 / 60f)
    {
        for (var i = 0; i < mostFrames; i++)
        {
            if (condition())
                return true;
            Step(seconds);
        }
        return condition();
    }

    public void Quit() => HasQuit = true;

    public void Dispose()
    {
        using (Enter())
        {
            foreach (var scene in Scenes.All.ToArray())
                Scenes.Unload(scene);
            FreeDestroyed();
            foreach (var service in services.Values)
                (service as IDisposable)?.Dispose();
            services.Clear();
        }
        if (current == this)
            current = null;
    }

    internal void Register(Component component)
    {
        starting.Add(component);
        var hooks = Hooks.Of(component.GetType());
        if (hooks.Update)
            updates.Add(component);
        if (hooks.LateUpdate)
            lateUpdates.Add(component);
    }

    internal void FreeAtFrameEnd(SceneObject sceneObject) => destroyed.Add(sceneObject);

    private void StartNewComponents()
    {
        // A start may add further components; those that are still disabled keep waiting.
        for (var i = 0; i < starting.Count; i++)
            if (starting[i].IsAlive && starting[i].IsActiveAndEnabled)
                starting[i].StartOnce();
        starting.RemoveAll(static c => c.HasStarted || !c.IsAlive);
    }

    private void FreeDestroyed()
    {
        if (destroyed.Count == 0)
            return;
        foreach (var sceneObject in destroyed)
            sceneObject.Free();
        destroyed.Clear();
        updates.RemoveDead();
        lateUpdates.RemoveDead();
    }

    public readonly struct Scope(World? before) : IDisposable
    {
        public void Dispose() => current = before;
    }

    /// <summary>Components in the order of their stage, then of their creation.</summary>
    private sealed class ComponentList
    {
        private readonly List<Component> items = [];

        public void Add(Component component)
        {
            var at = items.Count;
            while (at > 0 && items[at - 1].Stage > component.Stage)
                at--;
            items.Insert(at, component);
        }

        public void Run(Action<Component> hook)
        {
            for (var i = 0; i < items.Count; i++)
            {
                var component = items[i];
                if (!component.HasStarted || !component.IsActiveAndEnabled)
                    continue;
                try
                {
                    hook(component);
                }
                catch (Exception error)
                {
                    Log.Error($"{component} failed in its update", error);
                }
            }
        }

        public void RemoveDead() => items.RemoveAll(static c => !c.IsAlive);
    }
}

/// <summary>The order inside one frame of components that have an update hook.</summary>
public static class Stage
{
    public const int Default = 0,
        Animators = 1000,
        Particles = 2000,
        Cameras = 3000;
}
