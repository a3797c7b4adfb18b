namespace Vortan.Game.Widgets;

/// <summary>A button that is on or off: check boxes, switches, filters. Its animator has the states "on" and "off".</summary>
public sealed class CheckBoxExpansion : ButtonExpansion
{
    private bool isChecked;

    /// <summary>Shows the state; apart from the press, which the button's own animator shows.</summary>
    public required AnimationContller mark { get; init; }
    public event Action<bool>? CheckBoxChanged;

    public bool Checked
    {
        get => isChecked;
        set => ChangeChecked(value, isSkipAnimation: false, isInvokeEvent: true);
    }

    /// <summary>Sets the state without calling listeners.</summary>
    public void SetupCheckBox(bool isOn) => ChangeChecked(isOn, isSkipAnimation: true, isInvokeEvent: false);

    protected override void OnCreate()
    {
        base.OnCreate();
        seType = SeType.Check;
        onClick += () => Checked = !Checked;
    }

    private void ChangeChecked(bool isOn, bool isSkipAnimation, bool isInvokeEvent)
    {
        isChecked = isOn;
        if (isSkipAnimation)
            mark.PlayEndFrame(isOn ? "on" : "off");
        else
            mark.Play(isOn ? "on" : "off");
        if (isInvokeEvent)
            CheckBoxChanged?.Invoke(isOn);
    }
}
