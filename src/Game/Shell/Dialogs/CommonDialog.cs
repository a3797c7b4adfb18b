namespace Vortan.Game.Shell;

/// <summary>A message with one to three buttons: no on the left, yes on the right, a plain OK in the middle.</summary>
public partial class CommonDialog : DialogBase
{
    private const float SSizeHight = 300;

    /// <summary>One of the three places, with what it is set up for now.</summary>
    public sealed class Choice(ButtonExpansion button, Text label)
    {
        public ButtonExpansion Button => button;
        public Text Label => label;
        public Action? Callback { get; private set; }
        public bool IsSetUp { get; private set; }

        public void Setup(string words, Action? callback) => (label.Content, Callback, IsSetUp) = (words, callback, true);

        public void Clear() => (Callback, IsSetUp) = (null, false);
    }

    public Choice Left { get; }
    public Choice Center { get; }
    public Choice Right { get; }

    /// <summary>A yes after which something is gone. The bright button beside it is the safe one.</summary>
    public Choice Loss { get; }
    public SceneObject wariningObj { get; }

    private bool isWarning,
        isEither;

    private protected CommonDialog(Parts parts)
    {
        (animationContller, dialogTitle, dialogText) = (parts.Animation, parts.Title, parts.Message);
        (wariningObj, Left, Center, Right, Loss, buttons) = (
            parts.Warning,
            parts.Left,
            parts.Center,
            parts.Right,
            parts.Loss,
            parts.Buttons
        );
    }

    private IEnumerable<Choice> Choices => [Left, Center, Right, Loss];

    public void SetupNotice(string message, Action? callback = null) => SetupNotice("", message, callback);

    public void SetupNotice(string title, string message, Action? callback)
    {
        Setting(title, message);
        Center.Setup(Words.Of(World, Texts.Com.Ok), callback);
    }

    public void SetupNotice(TextId message, Action? callback = null) => SetupNotice("", Words.Of(World, message), callback);

    public void SetupYesNo(string message, Action? yesCallback, Action? noCallback = null) =>
        SetupYesNo("", message, yesCallback, noCallback);

    public void SetupYesNo(string title, string message, Action? yesCallback, Action? noCallback)
    {
        Setting(title, message);
        Left.Setup(Words.Of(World, Texts.Com.No), noCallback);
        Right.Setup(Words.Of(World, Texts.Com.Yes), yesCallback);
    }

    public void SetupYesNo(TextId message, Action? yesCallback, Action? noCallback = null) =>
        SetupYesNo("", Words.Of(World, message), yesCallback, noCallback);

    public void SetupLoss(string title, string message, Action yesCallback)
    {
        Setting(title, message);
        Center.Setup(Words.Of(World, Texts.Com.No), null);
        Loss.Setup(Words.Of(World, Texts.Com.Yes), yesCallback);
    }

    /// <summary>The left answer isn't a plain "No" here, so the back key only closes the dialog.</summary>
    public void SetupEither(string title, string message, (string Words, Action? Callback) left, (string Words, Action? Callback) right)
    {
        Setting(title, message);
        Left.Setup(left.Words, left.Callback);
        Right.Setup(right.Words, right.Callback);
        isEither = true;
    }

    public void SetWarining() => isWarning = true;

    public override void BeforeLoad(Action loadEvent)
    {
        Initialize();
        base.BeforeLoad(loadEvent);
    }

    protected virtual void Initialize()
    {
        ShowChoices();
        wariningObj.Active = isWarning;
        // A question that says everything needs no heading.
        var hasTitle = dialogTitle!.Content != "";
        dialogTitle.Owner.Parent!.Active = hasTitle;
        dialogText!.Owner.Rect.Stretch(60, 60, hasTitle || isWarning ? 160 : 40, 200);
        var size =
            dialogText.PreferredHeight(dialogText.Owner.Rect.Width) > SSizeHight ? "sizeL"
            : hasTitle ? "sizeS"
            : "plain";
        animationContller?.Play(
            !isWarning ? size
            : size == "sizeL" ? "sizeL_Warning"
            : "sizeS_Warning"
        );
    }

    protected void ShowChoices()
    {
        foreach (var choice in Choices)
            choice.Button.Owner.Active = choice.IsSetUp;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var choice in Choices)
            choice.Button.onClick += () => onButtonFinish = choice.Callback ?? onButtonFinish;
    }

    /// <summary>The back key means no; where there is nothing to refuse it means OK. It never agrees to anything.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) =>
        base.SceneCloseAction(
            type,
            () =>
            {
                onButtonFinish = BackKeyAction;
                Root.CloseScene(closeTargetScene: this);
            }
        );

    protected virtual Action? BackKeyAction => isEither ? null : Left.Callback ?? Center.Callback;

    public override void Dispose()
    {
        foreach (var choice in Choices)
            choice.Clear();
        isWarning = isEither = false;
        base.Dispose();
    }
}

/// <summary>Tells of a failure. Only one is open at a time, also during a change of screens.</summary>
public sealed partial class CommonErrorDialog : CommonDialog
{
    protected override Action? BackKeyAction => Right.Callback ?? Center.Callback;
}
