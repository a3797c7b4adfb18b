namespace Vortan.Game.Shell;

/// <summary>
/// What the screen manager asks of the rest of the game while screens change: saving, checks, menu bars, music.
/// This one does nothing, which is enough for tests and single screens.
/// </summary>
public class ScreenHost
{
    /// <summary>The running change was started by a back button, so screens come from the other side.</summary>
    public virtual bool IsBack => false;

    /// <summary>Writes what the player changed, while the screen is covered.</summary>
    public virtual IEnumerator Save()
    {
        yield break;
    }

    /// <summary>Releases pictures and data that no screen needs any more.</summary>
    public virtual IEnumerator UnloadAssets()
    {
        yield break;
    }

    /// <summary>A new day, new data, badges: what must be settled before the player sees the screen.</summary>
    public virtual IEnumerator BeforeReveal(SceneBase scene)
    {
        yield break;
    }

    /// <summary>After the screen's animation and before the player may use it.</summary>
    public virtual IEnumerator BeforeDoneStart(SceneBase scene)
    {
        yield break;
    }

    public virtual IEnumerator AfterEnd(SceneBase scene)
    {
        yield break;
    }

    public virtual void FadeinStart(SceneBase scene) { }

    public virtual void DoneStart(SceneBase scene) { }

    public virtual void FadeoutStart(SceneBase scene) { }

    /// <summary>The screen became the one whose kind decides about header, title, footer and back button.</summary>
    public virtual void SetMenuParts(SceneBase scene, MenuParts parts, bool isAdditube) { }

    public virtual void ChangeBgmState(SceneBase scene) { }

    /// <summary>Everything registered under the screen's tag is to be dropped.</summary>
    public virtual void Release(string sceneTag) { }

    public virtual void ClearBack() { }

    /// <summary>A forced return: notices, pop-ups and loads that were under way end now.</summary>
    public virtual void Cancel() { }

    /// <summary>Forgets the player's state and loaded data, because the start-up runs again.</summary>
    public virtual IEnumerator ResetForTitle(string nextSceneTag, bool isCacheClear)
    {
        yield break;
    }
}

/// <summary>What surrounds a kind of screen. A footer of null stays as it is.</summary>
public readonly record struct MenuParts(
    bool Header,
    bool Title,
    bool? FooterActive,
    bool Background,
    bool BackButton,
    bool TapEffect,
    bool Footer
)
{
    public static MenuParts Of(SceneType type) =>
        type switch
        {
            //                               header title  active background back tap  footer
            SceneType.Menu => new(true, true, true, true, true, true, true),
            SceneType.Info => new(false, false, false, false, true, true, false),
            SceneType.Battle => new(false, false, false, false, false, false, false),
            SceneType.Standalone => new(false, false, false, true, false, true, false),
            SceneType.Etc or SceneType.Loading => new(false, false, false, false, false, true, false),
            SceneType.BackButtonOnly => new(false, true, false, true, true, true, false),
            SceneType.Home => new(true, true, null, true, false, true, true),
            SceneType.Header => new(true, true, false, true, true, true, false),
            SceneType.MenuOnly => new(false, true, true, true, true, true, true),
            _ => throw new ArgumentOutOfRangeException(nameof(type), type, "Dialogs and flows have no menu parts of their own."),
        };
}
