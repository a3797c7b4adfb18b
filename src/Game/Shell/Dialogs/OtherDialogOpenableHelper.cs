namespace Vortan.Game.Shell;

/// <summary>A dialog that makes room for others. It is opened with <see cref="OtherDialogOpenableHelper.OpenDialogSelf{T}"/>.</summary>
public interface IOtherDialogOpenable
{
    OtherDialogOpenableHelper dialogOpenableHelper { get; }
}

/// <summary>
/// One dialog at a time: the owner closes, another one opens in its place, and its answer decides whether the owner comes back:
/// <code>dialogOpenableHelper.OpenCommonYesNoDialog(Kind.PTY, 9002, isYes => dialogOpenableHelper.NeedsReopenSelf = !isYes);</code>
/// </summary>
public sealed class OtherDialogOpenableHelper(DialogBase ownerDialog)
{
    private Func<IEnumerator>? opener;

    /// <summary>The owner opens again when the other dialog has closed.</summary>
    public bool NeedsReopenSelf { get; set; }

    public void OpenOtherDialog(Func<IEnumerator> opener)
    {
        this.opener = opener;
        NeedsReopenSelf = false;
        SceneRoot.Instance.CloseScene(closeTargetScene: ownerDialog);
    }

    public void OpenOtherDialog<T>(Action<T> onLoaded, Action<T>? onUnloadReadied = null)
        where T : DialogBase => OpenOtherDialog(() => SceneRoot.Instance.Ask(onLoaded, onUnloadReadied));

    /// <param name="onUnloadReadied">Hears whether the player said yes.</param>
    public void OpenCommonYesNoDialog(TextId message, Action<bool> onUnloadReadied, bool isWarning = false)
    {
        OpenOtherDialog(Question);

        IEnumerator Question()
        {
            var isYes = false;
            yield return SceneRoot.Instance.Ask<CommonDialog>(dialog =>
            {
                dialog.SetupYesNo(message, () => isYes = true);
                if (isWarning)
                    dialog.SetWarining();
            });
            onUnloadReadied(isYes);
        }
    }

    /// <summary>Opens a dialog with everything that follows from it. Ends when nothing is left to come back to.</summary>
    /// <param name="onLoaded">Configures the dialog, each time that it opens.</param>
    public static IEnumerator OpenDialogSelf<T>(Action<T>? onLoaded = null, Action<T>? onFinished = null)
        where T : DialogBase, IOtherDialogOpenable
    {
        var root = SceneRoot.Instance;
        var isLoaded = false;
        // The same dialog comes back each time, with all that the player did in it.
        root.AddTemporaryPoolScene(root.Screens.TagOf<T>(), () => isLoaded = true);
        while (!isLoaded)
            yield return null;
        for (T? dialog = null; ; )
        {
            yield return root.Ask<T>(opened =>
            {
                dialog = opened;
                opened.dialogOpenableHelper.opener = null;
                opened.dialogOpenableHelper.NeedsReopenSelf = false;
                onLoaded?.Invoke(opened);
            });
            // A refused dialog has nothing to tell.
            if (dialog == null)
                yield break;
            var helper = dialog.dialogOpenableHelper;
            if (helper.opener is { } other)
                yield return other();
            if (helper is { opener: not null, NeedsReopenSelf: true })
                continue;
            onFinished?.Invoke(dialog);
            yield break;
        }
    }
}
