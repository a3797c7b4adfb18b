namespace Vortan.Game.Shell;

/// <summary>
/// Base of every dialog. Open one with <see cref="SceneRoot.OpenScene"/> and configure it there, or wait for its answer with
/// <see cref="Dialogs.Ask{T}"/>.
/// </summary>
public abstract class DialogBase : SceneBase
{
    public Text? dialogTitle { get; init; }
    public Text? dialogText { get; init; }

    /// <summary>Each of them closes the dialog.</summary>
    public ButtonExpansion[] buttons { get; init; } = [];

    /// <summary>
    /// Without a button that closes the dialog, the back key doesn't close it either. Such a button may do something before, and then stands
    /// outside <see cref="buttons"/>.
    /// </summary>
    public bool HasWayOut =>
        buttons.Length > 0
        || Owner
            .AllInChildren<ButtonExpansion>()
            .Exists(static button => button.seType is ButtonExpansion.SeType.Cancel or ButtonExpansion.SeType.Close);

    /// <summary>A dialog without a way out usually closes by itself; one that is read page by page also turns by the back key.</summary>
    public virtual bool isTurnedByBackKey => false;
    public bool isFadePanelEnable { get; set; } = true;

    /// <summary>Runs once when the dialog has gone.</summary>
    protected Action? onButtonFinish { get; set; }

    protected DialogBase() => sceneType = SceneType.Dialog;

    public void Setting(string title, string text)
    {
        if (dialogTitle != null)
            dialogTitle.Content = title;
        if (text != "" && dialogText != null)
            dialogText.Content = text;
    }

    public void Setting(TextId title, TextId message) => Setting(Words.Of(World, title), Words.Of(World, message));

    public void Setting(TextId message, params object[] values) => Setting("", Words.Of(World, message, values));

    public void Setting(Kind messageKind, int messageId, params object[] values) =>
        Setting("", Words.Of(World, messageKind, messageId, values));

    public void Setting(Kind titleKind, int titleId, Kind messageKind, int messageId) =>
        Setting(Words.Of(World, titleKind, titleId), Words.Of(World, messageKind, messageId));

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var button in buttons)
            button.onClick += () => Root.CloseScene(closeTargetScene: this);
    }

    /// <summary>A dialog that was opened as a full screen has nothing below it.</summary>
    protected override void StepBack() => Root.GoHome();

    public override void FadeinStart()
    {
        if (isFadePanelEnable && defalutCanvas is { } canvas)
            General.finalCamera.PlayMenuFadein(canvas);
        base.FadeinStart();
    }

    public override void FadeoutStart()
    {
        if (isFadePanelEnable && defalutCanvas is { } canvas)
            General.finalCamera.PlayMenuFadeOut(canvas);
        base.FadeoutStart();
    }

    /// <summary>One that is thrown away while it is seen leaves nothing blurred or blocked behind.</summary>
    public override void Dispose()
    {
        if (isFadePanelEnable && defalutCanvas is { } canvas)
            General.finalCamera.PlayMenuFadeOut(canvas);
        base.Dispose();
    }

    public override void DoneEnd()
    {
        var action = onButtonFinish;
        onButtonFinish = null;
        action?.Invoke();
        base.DoneEnd();
    }
}
