namespace Vortan.Game.Shell;

/// <summary>A question that the player is asked. No answer means no.</summary>
public sealed class Question : IWait
{
    public bool IsDone { get; internal set; }
    public bool IsYes { get; internal set; }
}

/// <summary>A choice among several things: what was marked when the dialog closed, if anything.</summary>
public sealed class Pick : IWait
{
    public bool IsDone { get; internal set; }
    public int? Index { get; internal set; }
}

public static class Questions
{
    /// <summary>
    /// Asks yes or no in one line: <c>var sale = Root.Confirm("Sell it?"); yield return sale; if (!sale.IsYes) yield break;</c>
    /// </summary>
    public static Question Confirm(this SceneRoot root, string message, string title = "") =>
        root.Asked((dialog, yes) => dialog.SetupYesNo(title, message, yes, null));

    public static Question Confirm(this SceneRoot root, TextId message, params object[] values) =>
        root.Confirm(Words.Of(root.World, message, values));

    /// <summary>The same where a yes begins something: impatient Enters don't agree to it.</summary>
    public static Question ConfirmStart(this SceneRoot root, string message, string title = "") =>
        root.Asked(
            (dialog, yes) =>
            {
                dialog.SetupYesNo(title, message, yes, null);
                dialog.Right.Button.SetStarting();
            }
        );

    public static Question ConfirmStart(this SceneRoot root, TextId message) => root.ConfirmStart(Words.Of(root.World, message));

    /// <summary>The same where a yes loses something: the bright button keeps it.</summary>
    public static Question ConfirmLoss(this SceneRoot root, string message, string title = "") =>
        root.Asked((dialog, yes) => dialog.SetupLoss(title, message, yes));

    /// <summary>The same where a yes uses something up: a second quick touch does not agree to it.</summary>
    public static Question ConfirmUse(this SceneRoot root, string message) =>
        root.Asked(
            (dialog, yes) =>
            {
                dialog.SetupYesNo(message, yes);
                dialog.Right.Button.SetPaying();
            }
        );

    /// <summary>The same with other words on the buttons.</summary>
    public static Question ConfirmUse(this SceneRoot root, string message, TextId no, TextId yes) =>
        root.Asked(
            (dialog, agree) =>
            {
                dialog.Setting("", message);
                dialog.Left.Setup(Words.Of(root.World, no), null);
                dialog.Right.Setup(Words.Of(root.World, yes), agree);
                dialog.Right.Button.SetPaying();
            }
        );

    /// <summary>The same as a warning.</summary>
    public static Question Warn(this SceneRoot root, TextId message) => root.Warn(Words.Of(root.World, message));

    public static Question Warn(this SceneRoot root, string message, string title = "") =>
        root.Asked(
            (dialog, yes) =>
            {
                dialog.SetupYesNo(title, message, yes, null);
                dialog.SetWarining();
            }
        );

    /// <summary>The same where a yes drops changes that were not saved. Players often mean to, so a quick touch counts.</summary>
    public static Question WarnLoss(this SceneRoot root, TextId message) =>
        root.Asked(
            (dialog, yes) =>
            {
                dialog.SetupLoss("", Words.Of(root.World, message), yes);
                dialog.SetWarining();
                dialog.Loss.Button.restsFirst = false;
            }
        );

    /// <summary>The same where a yes spends prisms or leads to where they are sold.</summary>
    public static Question Warn(this SceneRoot root, TextId message, TextId no, TextId yes) =>
        root.Asked(
            (dialog, agree) =>
            {
                dialog.Setting("", Words.Of(root.World, message));
                dialog.Left.Setup(Words.Of(root.World, no), null);
                dialog.Right.Setup(Words.Of(root.World, yes), agree);
                dialog.Right.Button.SetPaying();
                dialog.SetWarining();
            }
        );

    private static Question Asked(this SceneRoot root, Action<CommonDialog, Action> setup)
    {
        var question = new Question();
        root.Over<CommonDialog>(dialog => setup(dialog, () => question.IsYes = true), onFinish: () => question.IsDone = true);
        return question;
    }

    /// <summary>Lets the player choose one of several words.</summary>
    public static Pick Choose(this SceneRoot root, string title, string[] words, int current = -1)
    {
        var pick = new Pick();
        root.Over<CommonSelectionDialog>(
            dialog => dialog.Setting(title, words, index => pick.Index = index < 0 ? null : index, current),
            onFinish: () => pick.IsDone = true
        );
        return pick;
    }
}
