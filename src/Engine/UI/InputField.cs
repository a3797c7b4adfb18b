using Vortan.Engine.Input;

namespace Vortan.Engine.UI;

/// <summary>A line that the player types into, through the system's input method.</summary>
public class InputField : Component, IPressHandler, IDragHandler, IKeyHandler
{
    private string text = "",
        shownComposition = "";
    private int caret,
        anchor;
    private double blinkFrom;

    /// <summary>A gamepad is choosing the letter before the caret. Otherwise it begins one there.</summary>
    private bool isTurning;
    private InputQueue input = null!;

    /// <summary>Left-aligned; its rectangle lies inside the field's.</summary>
    public required Text.Text Label { get; init; }
    public Text.Text? Placeholder { get; init; }

    /// <summary>Stands in the label's rectangle, and behind the letters for the selection.</summary>
    public Image? Caret { get; init; }
    public Image? Selection { get; init; }

    /// <summary>Stands where a gamepad's up and down choose a letter.</summary>
    public Image? Arrows { get; init; }

    /// <summary>What a gamepad can write, in its order.</summary>
    public Func<string> Letters { get; init; } = static () => "";
    public int MostCharacters { get; set; } = 100;

    /// <summary>Shows dots instead of letters.</summary>
    public bool IsSecret { get; init; }

    /// <summary>Refuses single characters, for example all but digits. Full-width ones, as Japanese input writes, become plain first.</summary>
    public Func<char, bool>? Accepts { get; set; }

    /// <summary>Whether a text may stand here. A gamepad passes over letters that would spoil it.</summary>
    public Func<string, bool> Fits { get; set; } = static _ => true;
    public bool IsEditing { get; private set; }

    public event Action<string>? Changed;

    /// <summary>Something that was typed has found no room.</summary>
    public event Action? Overflowed;

    /// <summary>The player has pressed Enter.</summary>
    public event Action<string>? Submitted;

    /// <summary>The player has finished, by a key or by a touch elsewhere.</summary>
    public event Action<string>? Left;

    public string Text
    {
        get => text;
        set
        {
            text = Cut(value ?? "");
            caret = anchor = text.Length;
            Show();
            Changed?.Invoke(text);
        }
    }

    public string SelectedText => text[Math.Min(caret, anchor)..Math.Max(caret, anchor)];

    private IPlatform? Platform => World.FindService<IPlatform>();

    public void Select(int from, int to)
    {
        (anchor, caret) = (Math.Clamp(from, 0, text.Length), Math.Clamp(to, 0, text.Length));
        Show();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (IsEditing && pointer.Canvas != null)
        {
            caret = anchor = IndexAt(pointer);
            Show();
        }
    }

    public void OnPointerClick(PointerEvent pointer) => Edit(true);

    public bool TakesDrag(Vector2 way) => IsEditing;

    public void OnDrag(PointerEvent pointer)
    {
        if (IsEditing)
        {
            caret = IndexAt(pointer);
            Show();
        }
    }

    public void Edit(bool isOn)
    {
        if (IsEditing == isOn)
            return;
        // What is still composed was shown, so it counts.
        if (!isOn && input.Composition != "")
            Insert(input.Composition);
        SetEditing(isOn);
        if (!isOn)
            Left?.Invoke(text);
    }

    private void SetEditing(bool isOn)
    {
        IsEditing = isOn;
        if (isOn && World.FindService<PointerInput>() is { } pointer)
            pointer.Focus = Owner;
        caret = anchor = text.Length;
        Show();
        if (isOn)
            return;
        // The next field must not show what was composed in this one.
        input.Compose("");
        Platform?.SetTextInput(false);
    }

    protected internal override void OnCreate() => input = InputQueue.Of(World);

    protected internal override void OnStart() => Show();

    // A screen that closes has submitted nothing.
    protected internal override void OnDisable()
    {
        if (IsEditing)
            SetEditing(false);
    }

    public bool OnKey(Key key)
    {
        if (!IsEditing)
            return false;
        // While the input method composes, its own window uses these keys.
        if (input.Composition.Length > 0)
            return true;
        switch (key)
        {
            case Key.Up or Key.Down when input.IsGamepadInUse:
                Turn(isBack: key == Key.Down);
                break;
            // In a secret this would show letters that were written before.
            case Key.Left or Key.Right when input.IsGamepadInUse && !IsSecret:
                GoOn(isBack: key == Key.Left);
                break;
            case Key.Left:
                MoveTo(caret != anchor && !input.IsHeld(Key.Shift) ? Math.Min(caret, anchor) : Before(caret));
                break;
            case Key.Right:
                MoveTo(caret != anchor && !input.IsHeld(Key.Shift) ? Math.Max(caret, anchor) : After(caret));
                break;
            case Key.Enter or Key.Back:
                // A slow picture brings the last letters together with this key.
                WriteStrokes();
                Edit(false);
                if (key == Key.Enter)
                    Submitted?.Invoke(text);
                break;
        }
        return true;
    }

    protected internal override void OnUpdate()
    {
        if (!IsEditing)
            return;
        WriteStrokes();
        if (input.IsHeld(Key.Control))
            Shortcuts();
        if (shownComposition != input.Composition)
            Show();
        if (Caret != null)
            Caret.Enabled = !isTurning && (World.Clock.Time - blinkFrom) % 1 < .55;
        for (var i = 0; i < input.Touches.Count; i++)
            if (input.Touches[i].Phase == TouchPhase.Began && !PlaceInWindow().Contains(input.Touches[i].Position))
            {
                Edit(false);
                return;
            }
    }

    /// <summary>A quick hand writes and corrects several letters within one picture.</summary>
    private void WriteStrokes()
    {
        foreach (var stroke in input.Strokes)
            Write(stroke);
    }

    private void Write(Stroke stroke)
    {
        switch (stroke.Key)
        {
            case Key.None:
                Insert(stroke.Text);
                break;
            case Key.Backspace or PadKey.West when input.Composition.Length == 0 && (stroke.Key == Key.Backspace || input.IsGamepadInUse):
                Remove(caret == anchor ? Before(caret) : anchor);
                break;
            case Key.Delete:
                Remove(caret == anchor ? After(caret) : anchor);
                break;
            case Key.Home:
                MoveTo(0);
                break;
            case Key.End:
                MoveTo(text.Length);
                break;
        }
    }

    /// <summary>Chooses another letter, or begins one.</summary>
    private void Turn(bool isBack)
    {
        var (from, end) = (isTurning ? Before(caret) : Math.Min(caret, anchor), Math.Max(caret, anchor));
        var letters = Letters().Where(Accepts ?? (static _ => true)).ToList();
        if (isTurning && isBack)
            letters.Reverse();
        // A new one begins near the last: among the same kana, and after a capital among the small letters. In a secret that would show it.
        var at =
            isTurning ? letters.IndexOf(text[from]) + 1
            : from > 0 && !IsSecret ? letters.IndexOf(char.ToLowerInvariant(text[from - 1]))
            : 0;
        foreach (var letter in letters.Skip(at).Concat(letters))
            if (Fits(text[..from] + letter + text[end..]))
            {
                (anchor, caret) = (from, end);
                Insert($"{letter}");
                Show(isTurning: caret > from);
                return;
            }
    }

    /// <summary>From letter to letter, and behind the last one to a new one.</summary>
    private void GoOn(bool isBack)
    {
        var isNew = !isBack && caret == text.Length;
        if (!isBack || isTurning)
            MoveTo(isBack ? Before(caret) : After(caret));
        Show(isTurning: !isNew && caret > 0);
    }

    private void Shortcuts()
    {
        if (input.WasPressed(Key.A))
            Select(0, text.Length);
        if (Platform is not { } platform)
            return;
        var isCut = input.WasPressed(Key.X);
        if ((isCut || input.WasPressed(Key.C)) && !IsSecret && caret != anchor)
        {
            platform.Clipboard = SelectedText;
            if (isCut)
                Remove(anchor);
        }
        if (input.WasPressed(Key.V))
            Insert(platform.Clipboard);
    }

    private Box PlaceInWindow() => PlaceInWindow(Owner.Rect, Owner.Rect.Box);

    private Box PlaceInWindow(RectTransform rect, Box box)
    {
        if (Owner.GetInParents<Canvas>() is not { } canvas)
            return default;
        var (min, max) = (rect.TransformPoint(new(box.Min, 0)), rect.TransformPoint(new(box.Max, 0)));
        return Box.Between(canvas.ToScreen(new(min.X, min.Y), input.ScreenSize), canvas.ToScreen(new(max.X, max.Y), input.ScreenSize));
    }

    private int IndexAt(PointerEvent pointer)
    {
        var place = Label.Owner.Rect.InversePoint(new(pointer.Position, 0));
        return Math.Min(text.Length, Label.IndexAt(new(place.X, place.Y)));
    }

    private void Insert(string typed)
    {
        if (Accepts != null)
            typed = new string([.. typed.Select(static c => c is >= '！' and <= '～' ? (char)(c - 0xFEE0) : c).Where(Accepts)]);
        typed = new string([.. typed.Where(static c => !char.IsControl(c))]);
        var from = Math.Min(caret, anchor);
        var rest = text.Remove(from, SelectedText.Length);
        // What does not fit is cut from the new part, never from what stood there before.
        var fitting = Cut(typed, MostCharacters - rest.Length);
        caret = anchor = from + fitting.Length;
        SetText(rest.Insert(from, fitting));
        if (fitting.Length < typed.Length)
            Overflowed?.Invoke();
    }

    private void Remove(int to)
    {
        var (from, end) = (Math.Min(caret, to), Math.Max(caret, to));
        if (from == end)
            return;
        caret = anchor = from;
        SetText(text.Remove(from, end - from));
    }

    private void SetText(string next)
    {
        if (text == next)
            return;
        text = next;
        Show();
        Changed?.Invoke(text);
    }

    private void MoveTo(int place)
    {
        caret = place;
        if (!input.IsHeld(Key.Shift))
            anchor = place;
        Show();
    }

    // A character outside the basic plane is two units that belong together.
    private int Before(int at) => Math.Max(0, at - (at > 1 && char.IsLowSurrogate(text[at - 1]) ? 2 : 1));

    private int After(int at) => Math.Min(text.Length, at + (at < text.Length && char.IsHighSurrogate(text[at]) ? 2 : 1));

    private string Cut(string value) => Cut(value, MostCharacters);

    private static string Cut(string value, int most) =>
        value.Length <= most ? value
        : most <= 0 ? ""
        : value[..(char.IsHighSurrogate(value[most - 1]) ? most - 1 : most)];

    /// <param name="isTurning">Whatever else changes the text or the caret ends the choice of a letter.</param>
    private void Show(bool isTurning = false)
    {
        this.isTurning = isTurning;
        if (!IsAttached)
            return;
        shownComposition = IsEditing ? input.Composition : "";
        Label.IsRich = false;
        Label.Content = IsSecret
            ? string.Concat(text.Select((letter, at) => isTurning && at == caret - 1 ? letter : '•'))
            : text.Insert(Math.Min(caret, text.Length), shownComposition);
        if (Placeholder != null)
            Placeholder.Enabled = text.Length == 0 && !IsEditing;
        blinkFrom = World.Clock.Time;
        var (from, to) = (Label.PlaceOf(Math.Min(caret, anchor)), Label.PlaceOf(Math.Max(caret, anchor) + shownComposition.Length));
        if (Selection != null)
        {
            Selection.Enabled = IsEditing && caret != anchor;
            Selection.Owner.Rect.Width = Math.Max(1, to.X - from.X);
            MoveInLabel(Selection, (from.X + to.X) / 2);
        }
        // The input method's list of words follows the caret.
        if (IsEditing)
            Platform?.SetTextInput(
                true,
                PlaceInWindow(Label.Owner.Rect, new Box(to.X, Label.Owner.Rect.Box.Y, 1, Label.Owner.Rect.Height))
            );
        if (Arrows != null)
        {
            Arrows.Enabled = IsEditing && input.IsGamepadInUse;
            MoveInLabel(Arrows, isTurning ? (Label.PlaceOf(Before(caret)).X + to.X) / 2 : to.X);
        }
        if (Caret == null)
            return;
        Caret.Enabled = IsEditing && !isTurning;
        MoveInLabel(Caret, caret < anchor ? from.X : to.X);
    }

    private void MoveInLabel(Image mark, float x) => mark.Owner.Rect.AnchoredPosition = new(x - Label.Owner.Rect.Box.Center.X, 0);
}
