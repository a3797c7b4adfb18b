namespace Vortan.Game.Shell;

/// <summary>The full screen and what lies over it, the top one last.</summary>
internal sealed class ScreenStack
{
    private readonly List<SceneBase> piled = [];

    public SceneBase? Full { get; set; }
    public IReadOnlyList<SceneBase> Piled => piled;
    public SceneBase? Top => piled.Count > 0 ? piled[^1] : null;
    public SceneBase? Current => Top ?? Full;

    public void Push(SceneBase screen)
    {
        // Lower screens may have closed, and the others keep their places.
        screen.SetPiledSceneIndex((Top?.piledSceneIndex ?? -1) + 1);
        piled.Add(screen);
    }

    public void Remove(SceneBase screen) => piled.Remove(screen);

    public SceneBase? Below(SceneBase screen)
    {
        if (piled.IndexOf(screen) is > 0 and var place)
            return piled[place - 1];
        return Full != screen ? Full : null;
    }

    /// <summary>The screen itself, or the page under a dialog.</summary>
    public SceneBase? PageOf(SceneBase screen) =>
        !screen.isDialog || screen == Full
            ? screen
            : piled.TakeWhile(other => other != screen).LastOrDefault(static other => !other.isDialog) ?? Full;

    /// <summary>What a page hides that lies over it.</summary>
    public IEnumerable<SceneBase> HiddenBy(SceneBase page)
    {
        var below = piled.TakeWhile(other => other != page);
        return Full == null ? below : below.Prepend(Full);
    }

    /// <summary>Screens of one tag may lie over each other, and each has a key of its own.</summary>
    public bool Uses(string key) => Full?.key == key || piled.Exists(screen => screen.key == key);
}
