using Vortan.Engine.Input;

namespace Vortan.Engine.UI;

/// <summary>A line that the player types into, through the system's input method.</summary>
public class InputField : Component, IPressHandler
{
    private string text = "";
    private int caret;
    private double blinkFrom;

    public required Text.Text Label { get; init; }
    public Text.Text? Placeholder { get; init; }
    public Image? Caret { get; init; }
    public int MostCharacters { get; set; } = 100;
    /// <summary>Shows dots instead of letters.</summary>
    public bool IsSecret { get; init; }
    public bool IsEditing { get; private set; }

    public event Action<string>? Changed;
    public event Action<string>? Submitted;

    public string Text
    {
        get => text;
        set { text = Cut(value); caret = text.Length; Show(); Changed?.Invoke(text); }
    }

    public void OnPointerClick(PointerEvent pointer) => Edit(true);

    public void Edit(bool isOn)
    {
        if (IsEditing == isOn) return;
        (IsEditing, blinkFrom) = (isOn, World.Clock.UnscaledTime);
        var place = Owner.Rect.Position;
        World.FindService<IPlatform>()?.SetTextInput(isOn, new Box(place.X, place.Y, Owner.Rect.Width, Owner.Rect.Height));
        Show();
        if (!isOn) Submitted?.Invoke(text);
    }

    protected internal override void OnStart() => Show();
    protected internal override void OnDisable() { if (IsEditing) Edit(false); }

    protected internal override void OnUpdate()
    {
        if (!IsEditing) return;
        var input = InputQueue.Of(World);
        if (input.Text.Length > 0) Insert(input.Text);
        if (input.IsHeld(Key.Control) && input.WasPressed(Key.V) && World.FindService<IPlatform>() is { } platform) Insert(platform.Clipboard);
        if (input.IsHeld(Key.Control) && input.WasPressed(Key.C) && !IsSecret && World.FindService<IPlatform>() is { } target) target.Clipboard = text;
        if (input.WasPressed(Key.Backspace) && caret > 0) Remove(Before(caret), caret);
        if (input.WasPressed(Key.Delete) && caret < text.Length) Remove(caret, After(caret));
        if (input.WasPressed(Key.Left)) MoveTo(Before(caret));
        if (input.WasPressed(Key.Right)) MoveTo(After(caret));
        if (input.WasPressed(Key.Home)) MoveTo(0);
        if (input.WasPressed(Key.End)) MoveTo(text.Length);
        if (input.WasPressed(Key.Enter) || input.WasPressed(Key.Back) || input.Touches.Any(t => t.Phase == TouchPhase.Began && !IsInside(t.Position, input.ScreenSize))) Edit(false);
        if (Caret != null) Caret.Enabled = IsEditing && (World.Clock.UnscaledTime - blinkFrom) % 1 < .55;
    }

    private bool IsInside(Vector2 screen, Vector2 size)
    {
        var canvas = Owner.GetInParents<Canvas>();
        if (canvas == null) return false;
        var place = Owner.Rect.InversePoint(new(canvas.FromScreen(screen, size), 0));
        return Owner.Rect.Box.Contains(new(place.X, place.Y));
    }

    private void Insert(string typed)
    {
        typed = new string([.. typed.Where(c => !char.IsControl(c))]);
        var kept = Cut(text.Insert(caret, typed));
        caret = Math.Min(kept.Length, caret + typed.Length);
        SetText(kept);
    }

    private void Remove(int from, int to) { caret = from; SetText(text.Remove(from, to - from)); }
    private void SetText(string next) { text = next; Show(); Changed?.Invoke(text); }
    private void MoveTo(int place) { caret = place; Show(); }

    // A character outside the basic plane is two units that belong together.
    private int Before(int at) => Math.Max(0, at - (at > 1 && char.IsLowSurrogate(text[at - 1]) ? 2 : 1));
    private int After(int at) => Math.Min(text.Length, at + (at < text.Length && char.IsHighSurrogate(text[at]) ? 2 : 1));
    private string Cut(string value) => value.Length <= MostCharacters ? value : value[..(char.IsHighSurrogate(value[MostCharacters - 1]) ? MostCharacters - 1 : MostCharacters)];

    private void Show()
    {
        Label.Content = IsSecret ? new string('•', text.Length) : text;
        if (Placeholder != null) Placeholder.Enabled = text.Length == 0 && !IsEditing;
        if (Caret == null) return;
        Caret.Enabled = IsEditing;
        blinkFrom = World.Clock.UnscaledTime;
        var width = new Text.Text { Style = Label.Style, IsRich = false, Content = Label.Content[..caret] }.PreferredSize.X;
        Caret.Owner.Rect.AnchoredPosition = new(Math.Min(width, Owner.Rect.Width - 40) + 2, 0);
    }
}
