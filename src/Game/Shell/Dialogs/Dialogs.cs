namespace Vortan.Game.Shell;

/// <summary>Opening dialogs and waiting for them.</summary>
public static class Dialogs
{
    /// <summary>Opens a dialog, lets the caller configure it, and ends when it has closed: <c>yield return root.Ask&lt;CommonDialog&gt;("CommonDialog", d => d.SetupNotice("…"));</c></summary>
    public static IEnumerator Ask<T>(this SceneRoot root, string sceneTag, Action<T> setup, Action<T>? onClose = null) where T : SceneBase
    {
        T? dialog = null;
        yield return root.OpenScene(sceneTag, onLoad: () => setup(dialog = (T)root.piledScene!), unloadReady: () => { if (dialog != null) onClose?.Invoke(dialog); });
    }

    public static IEnumerator Notice(this SceneRoot root, string message, string title = "") =>
        root.Ask<CommonDialog>("CommonDialog", dialog => dialog.SetupNotice(title, message, null));
}
