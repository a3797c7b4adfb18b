namespace Vortan.Game.Widgets;

/// <summary>A cell of a recycled list: it shows whichever item the list gives it.</summary>
public class IconBase : UIPanel
{
    private const float EntranceTime = .2f,
        EntranceWay = 40;

    private Vector2 home;
    private float away;

    public CanvasGroup? group => Get<CanvasGroup>();

    public virtual void UpdateItem(int count) { }

    /// <summary>Puts the cell at its place at once; an entrance under way ends.</summary>
    internal void PlaceAt(Vector2 place)
    {
        home = place;
        if (away > 0)
            StopAll();
        ShowEntrance(0);
    }

    /// <summary>Slides in with the wind.</summary>
    internal virtual void Enter(float delay)
    {
        if (group == null)
            Owner.Add(new CanvasGroup());
        ShowEntrance(1);
        Run(Steps());

        IEnumerator Steps()
        {
            for (var time = -delay; time < EntranceTime; time += World.Clock.Delta)
            {
                var rest = 1 - Math.Max(0, time) / EntranceTime;
                ShowEntrance(rest * rest * rest);
                yield return null;
            }
            ShowEntrance(0);
        }
    }

    // A list that closes in the middle of the entrance must not keep half of it.
    protected override void OnDisable()
    {
        if (away > 0)
            ShowEntrance(0);
    }

    private void ShowEntrance(float rest)
    {
        Owner.Rect.AnchoredPosition = home - new Vector2(rest * EntranceWay, 0);
        if (rest != away && group is { } shown)
            shown.Alpha = 1 - rest;
        away = rest;
    }
}

/// <summary>A cell that can be pressed and held, and that looks normal, selected or locked.</summary>
public class IconSelectableBase : IconBase
{
    private Action<int>? m_button_press_event,
        longPressEvent;

    public ButtonExpansion? button { get; private set; }
    public Image? surface { get; private set; }
    protected int m_count { get; private set; } = -1;

    /// <summary>The state in which the player sees the cell. A locked one still answers, to say why.</summary>
    public Surfaces.Cell look
    {
        get;
        set
        {
            field = value;
            if (surface != null)
                surface.Sprite = Surfaces.ListCell(value);
            OnLookChanged(value);
        }
    }

    /// <summary>Called once by the builder that makes the cell's parts. Without a surface the cell shows its look itself.</summary>
    public void Bind(ButtonExpansion button, Image? surface = null)
    {
        (this.button, this.surface) = (button, surface);
        button.onClick += OnButtonPressed;
        button.IsIdle = () => !Leads;
    }

    public void SetOnButtonPressEvent(Action<int>? pressed) => m_button_press_event = pressed;

    /// <summary>Without one, holding a cell is an ordinary press.</summary>
    public void SetOnLongPressEvent(Action<int> held)
    {
        if (longPressEvent == null && button != null)
            button.onLongPress += () => longPressEvent!(m_count);
        longPressEvent = held;
    }

    /// <summary>What a press does where the screen has nothing else in mind: usually it says what is shown.</summary>
    public Action? Explain { get; set; }

    /// <summary>What holding does where the screen has nothing else in mind. Without it, holding is an ordinary press.</summary>
    public Action? Hold
    {
        get;
        set
        {
            field = value;
            if (value != null && longPressEvent == null)
                SetOnLongPressEvent(_ => (Hold ?? OnButtonPressed)());
        }
    }

    /// <summary>Whether a press does anything.</summary>
    public virtual bool Leads => m_button_press_event != null || Explain != null;

    public void OnButtonPressed()
    {
        if (m_button_press_event != null)
            m_button_press_event(m_count);
        else
            Explain?.Invoke();
    }

    public override void UpdateItem(int count) => m_count = count;

    protected virtual void OnLookChanged(Surfaces.Cell look) { }
}
