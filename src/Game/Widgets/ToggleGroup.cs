namespace Vortan.Game.Widgets;

/// <summary>On or off, as two tabs of which the right one is on.</summary>
public sealed class ToggleGroup : Component
{
    private const int Off = 0,
        On = 1;

    public required TabButtonGroup TabButtonGroup { get; init; }
    public event Action<bool>? buttonEvent;

    public bool isOn => TabButtonGroup.currentIndex == On;

    /// <summary>Sets the state and tells it, also when it is the same.</summary>
    public void Setup(bool isOn)
    {
        SetupChange(isOn);
        buttonEvent?.Invoke(isOn);
    }

    /// <summary>Sets the state without calling listeners.</summary>
    public void SetupChange(bool isOn) => TabButtonGroup.Setup(isOn ? On : Off);

    protected override void OnCreate() => TabButtonGroup.SetOnTabChangeEvent(index => buttonEvent?.Invoke(index == On));
}
