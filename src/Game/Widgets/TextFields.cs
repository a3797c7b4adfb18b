using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>Takes back what does not belong into a field: the player's last good text stays.</summary>
public sealed class InputSupport : Component
{
    private string mTmpText = "";

    /// <summary>Whether a text may stand there.</summary>
    public required Func<string, bool> check { get; init; }

    /// <summary>Something was taken back.</summary>
    public event Action? Refused;

    private InputField TextInputField => Get<InputField>()!;

    protected override void OnCreate()
    {
        TextInputField.Changed += OnValueChanged;
        TextInputField.Fits = check;
    }

    // An old text that would not be allowed any more must not come back for ever.
    protected override void OnEnable() => mTmpText = check(TextInputField.Text) ? TextInputField.Text : "";

    private void OnValueChanged(string text)
    {
        if (check(text) || text == mTmpText)
            mTmpText = text;
        else
        {
            TextInputField.Text = mTmpText;
            Refused?.Invoke();
        }
    }
}

/// <summary>Finds something by words: as soon as the player stops typing, or at once with Enter and the button.</summary>
public sealed class TextSearchComponent : Component
{
    private const float TypingPause = .5f;

    private string sought = "";

    public required InputField textInputField { get; init; }
    public required ButtonExpansion searchButton { get; init; }

    /// <summary>Told an empty text when everything is wanted again.</summary>
    public event Action<string>? onSearch;

    public void Clear()
    {
        sought = "";
        textInputField.Text = "";
    }

    protected override void OnCreate()
    {
        textInputField.Changed += InputTextFileld;
        textInputField.Submitted += _ => OnClickSearch();
        searchButton.onClick += OnClickSearch;
    }

    protected override void OnStart() => ShowButton(isForce: true);

    private void InputTextFileld(string text)
    {
        ShowButton(isForce: false);
        StopAll();
        if (IsActiveAndEnabled)
            Run(InputAfterWait());
    }

    private IEnumerator InputAfterWait()
    {
        yield return Wait.Seconds(TypingPause);
        OnClickSearch();
    }

    private void OnClickSearch()
    {
        StopAll();
        var text = textInputField.Text.Trim();
        if (text == sought)
            return;
        sought = text;
        onSearch?.Invoke(text);
    }

    private void ShowButton(bool isForce)
    {
        if (textInputField.Text.Length > 0)
            searchButton.Active(isForce);
        else
            searchButton.Disable(isForce);
    }
}

/// <summary>A text that a press brings to the clipboard. The button tells for a moment that it is there.</summary>
public sealed class TextCopyComponent : Component
{
    private const float DoneTime = 1.5f;

    public required Text textExpansion { get; init; }
    public required ButtonExpansion button { get; init; }
    public required Image sign { get; init; }
    public required Sprite copySign { get; init; }
    public required Sprite doneSign { get; init; }

    public void Setting(string text) => textExpansion.Content = text;

    public void OnCopy()
    {
        if (World.FindService<IPlatform>() is not { } platform)
            return;
        platform.Clipboard = textExpansion.Content;
        StopAll();
        Run(Tell());
    }

    protected override void OnCreate() => button.onClick += OnCopy;

    protected override void OnDisable() => sign.Sprite = copySign;

    private IEnumerator Tell()
    {
        sign.Sprite = doneSign;
        yield return Wait.Seconds(DoneTime);
        sign.Sprite = copySign;
    }
}
