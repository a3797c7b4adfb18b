namespace Vortan.Game.Shell;

/// <summary>
/// Base of every dialog. Open one with <see cref="SceneRoot.OpenScene"/> and configure it there, or wait for its answer with
/// <see cref="Dialogs.Ask{T}"/>.
/// </summary>
public abstract class DialogBase : SceneBase
{
    /// <summary>A touch that is longer ago, in seconds, has not asked for the dialog.</summary>
    private const double Answer = 1;

    private double seenSince;

    public Text? dialogTitle { get; init; }
    public Text? dialogText { get; init; }

    /// <summary>Each of them closes the dialog. Without any, the back key does not close it either.</summary>
    public ButtonExpansion[] buttons { get; init; } = [];

    /// <summary>A dialog without buttons usually closes by itself; one that is read page by page also turns by the back key.</summary>
    public virtual bool isTurnedByBackKey => false;
    public bool isFadePanelEnable { get; set; } = true;

    /// <summary>
    /// What a touch beside the dialog presses: the way out of one that only informs. Null where something is decided, or would be lost.
    /// </summary>
    protected virtual ButtonExpansion? wayOut => buttons is [{ seType: ButtonExpansion.SeType.Close } close] && !HasTyping ? close : null;

    /// <summary>What somebody has written would be lost.</summary>
    protected bool HasTyping => Owner.AllInChildren<InputField>().Any();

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

    internal void TouchBeside()
    {
        // What has come under a busy finger has not been read yet.
        const double Notice = .7;
        if (isSceneEnable && World.Clock.HandTime > seenSince + Notice && wayOut is { Owner.ActiveInHierarchy: true } button)
            button.OnPointerClick(new PointerEvent(0));
    }

    public override void SetUpScene()
    {
        base.SetUpScene();
        comesByItself = World.FindService<PointerInput>()?.TouchedAt < World.Clock.HandTime - Answer;
    }

    public override void FadeinStart()
    {
        seenSince = World.Clock.HandTime;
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
