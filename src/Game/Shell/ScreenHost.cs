namespace Vortan.Game.Shell;

/// <summary>
/// What the screen manager asks of the rest of the game while screens change: saving, checks, menu bars, music.
/// This one does nothing, which is enough for tests and single screens.
/// </summary>
public class ScreenHost
{
    /// <summary>The running change was started by a back button, so screens come from the other side.</summary>
    public virtual bool IsBack => false;

    /// <summary>The screen has loaded and is still covered.</summary>
    public virtual IEnumerator BeforeShow(SceneBase scene)
    {
        yield break;
    }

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

    /// <summary>The screen has gone, and what was chosen on it is to be kept.</summary>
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

    /// <summary>Everything that is under way ends, because the player is led elsewhere.</summary>
    public virtual void Cancel() { }

    /// <summary>Forgets the player's state and loaded data, because the start-up runs again.</summary>
    public virtual IEnumerator ResetForTitle(string nextSceneTag, bool isCacheClear)
    {
        yield break;
    }
}

/// <summary>What surrounds a kind of screen. A footer of null stays as it is.</summary>
public readonly record struct MenuParts(bool Header, bool? FooterActive, bool TapEffect, bool Footer)
{
    public static MenuParts Of(SceneType type) =>
        type switch
        {
            SceneType.Menu => new(Header: true, FooterActive: true, TapEffect: true, Footer: true),
            SceneType.MenuOnly => new(Header: false, FooterActive: true, TapEffect: true, Footer: true),
            SceneType.Home => new(Header: true, FooterActive: null, TapEffect: true, Footer: true),
            SceneType.Header => new(Header: true, FooterActive: false, TapEffect: true, Footer: false),
            SceneType.Battle => new(Header: false, FooterActive: false, TapEffect: false, Footer: false),
            SceneType.Info or SceneType.Standalone or SceneType.Etc or SceneType.Loading or SceneType.BackButtonOnly => new(
                Header: false,
                FooterActive: false,
                TapEffect: true,
                Footer: false
            ),
            _ => throw new ArgumentOutOfRangeException(nameof(type), type, "Dialogs and flows have no menu parts of their own."),
        };
}
