namespace Vortan.Game.Shell;

/// <summary>
/// Owns the screens: which are loaded, which one is shown, what is piled over it. Screens are built when first needed;
/// pooled ones are only hidden when they are left.
/// </summary>
public sealed partial class SceneRoot : SingletonBehaviour<SceneRoot>
{
    public enum SceneChangeProductionType
    {
        None,

        /// <summary>Black covers the change.</summary>
        Fade,

        /// <summary>The last picture stays until the next screen is ready, and dissolves into it.</summary>
        Dissolve,
    }

    /// <summary>What a banner or a notice does when it is pressed.</summary>
    public enum ActionType
    {
        None,
        ChangeScene,
        ChangeWeb,
        OpenInfomationDetail,
    }

    private const string EmptyScene = "EmptyScene";
    public const string CommonErrorDialog = "CommonErrorDialog";

    private readonly Dictionary<string, SceneBase> loadSceneList = [];
    private readonly ScreenStack stack = new();
    private readonly List<(string Tag, Scene Scene)> unloadScenes = [];
    private readonly HashSet<string> initialPoolSceneTags = [];
    private bool isUnloadAsset;
    private readonly Dictionary<Type, object> states = [];

    public required Screens Screens { get; init; }
    public required UiKit Ui { get; init; }
    public ScreenHost Host { get; init; } = new();

    public SceneBase? activeScene => stack.Full;
    public SceneBase? piledScene => stack.Top;
    public SceneBase? currentScene => stack.Current;

    public string CurrentSceneTag => currentScene?.sceneTag ?? "";
    public string nextSceneTag { get; private set; } = "";
    public string beforeSceneTag { get; private set; } = "";

    public IReadOnlyList<SceneBase> Piled => stack.Piled;
    public bool isUseWebView => Piled.Any(static screen => screen.isUseWebView);

    /// <summary>What a feature remembers until the player returns to the title. Made when first asked for.</summary>
    public T State<T>()
        where T : class, new()
    {
        if (!states.TryGetValue(typeof(T), out var state))
            states.Add(typeof(T), state = new T());
        return (T)state;
    }

    public bool IsLoaded(string sceneTag) => loadSceneList.ContainsKey(sceneTag);

    internal GeneralRoot General => GeneralRoot.Instance;

    /// <summary>The screen under this one: the next in the pile, else the full screen.</summary>
    public SceneBase? GetBackScene(SceneBase scene) => stack.Below(scene);

    /// <summary>Builds a screen and keeps it hidden. A tag without a builder gets a plain page that says so and can be left.</summary>
    /// <param name="key">Tells apart several screens of one tag.</param>
    public IEnumerator LoadScene(string sceneTag, bool isPool, Action? onFinish, string? key = null)
    {
        key ??= sceneTag;
        if (!loadSceneList.ContainsKey(key))
        {
            SceneObject? root = null;
            var scene = World.Scenes.Load(sceneTag, () => root = Screens.Build(sceneTag, Ui));
            var screen = root!.Get<SceneBase>() ?? throw new InvalidOperationException($"The builder of {sceneTag} made no screen.");
            isPool |= Screens.Marks(sceneTag) is { Pool: true };
            screen.Initialize(sceneTag, scene, isPool, key);
            loadSceneList.Add(key, screen);
            screen.SceneActive(false, false);
            if (isPool)
                screen.display = false;
            yield return null;
        }
        onFinish?.Invoke();
    }

    /// <summary>Builds screens ahead of their first use.</summary>
    public IEnumerator AddPoolScene(IEnumerable<string> sceneTags, Action? onFinish = null, Action? onDone = null)
    {
        using (General.UIRay.ActiveScope())
            foreach (var tag in sceneTags)
            {
                initialPoolSceneTags.Add(tag);
                yield return LoadScene(tag, isPool: true, onDone);
            }
        onFinish?.Invoke();
    }

    /// <summary>The menus that stay loaded anyway, so that already the first visit is quick.</summary>
    public IEnumerator AddMenuPool() => AddPoolScene(Screens.Where(static marks => marks.Pool).Where(tag => !IsLoaded(tag)));

    public void UnloadReservation() => isUnloadAsset = true;

    public void Dispose(SceneBase? scene, bool isForce, bool isSceneDispose)
    {
        if (scene == null)
            return;
        if (isSceneDispose)
            Leave(scene);
        if (scene.isPool && !isForce)
            scene.display = false;
        else if (loadSceneList.Remove(scene.key))
            unloadScenes.Add((scene.sceneTag, scene.scene!));
    }

    private static void Leave(SceneBase scene)
    {
        scene.Dispose();
        scene.display = false;
    }

    private void DisposeWhere(Func<string, bool> condition)
    {
        foreach (var scene in loadSceneList.Values.Where(s => s != activeScene && condition(s.sceneTag)).ToArray())
            Dispose(scene, isForce: true, isSceneDispose: false);
    }

    private IEnumerator UnloadSceneProc()
    {
        foreach (var (_, scene) in unloadScenes)
            World.Scenes.Unload(scene);
        unloadScenes.Clear();
        if (!isUnloadAsset)
            yield break;
        isUnloadAsset = false;
        yield return Host.UnloadAssets();
        // The screen is covered, so nobody sees the pause.
        yield return FreeMemory.GiveBack();
    }
}
