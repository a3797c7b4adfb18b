namespace Vortan.Game.Shell;

/// <summary>Opening dialogs and waiting for them.</summary>
public static class Dialogs
{
    /// <summary>
    /// Opens a dialog, lets the caller set it up, hears what the player did in it, and ends when it has closed:
    /// <c>yield return root.Ask&lt;StoryBattlePauseDialog&gt;(dialog => …, dialog => wantsToLeave = dialog.isRetire);</c>
    /// </summary>
    public static IEnumerator Ask<T>(this SceneRoot root, Action<T>? setup = null, Action<T>? onClose = null)
        where T : SceneBase
    {
        yield return root.Over(setup, onClose);
    }

    public static IEnumerator Notice(this SceneRoot root, string message, string title = "") =>
        root.Ask<CommonDialog>(dialog => dialog.SetupNotice(title, message, null));

    public static IEnumerator Notice(this SceneRoot root, TextId message, params object[] values) =>
        root.Notice(Words.Of(root.World, message, values));

    /// <summary>The same as a warning.</summary>
    public static IEnumerator Alert(this SceneRoot root, string message) =>
        root.Ask<CommonDialog>(dialog =>
        {
            dialog.SetupNotice(message);
            dialog.SetWarining();
        });
}
