namespace Vortan.Game.Widgets;

/// <summary>The action that a whole screen leads to. It glows as soon as everything for it is chosen.</summary>
public sealed class DecideButton : Component
{
    public required ButtonExpansion button { get; init; }

    /// <summary>Seen only while the button can be pressed.</summary>
    public required SceneObject[] effect { get; init; }

    public void Active() => Show(isOn: true);

    public void Disable() => Show(isOn: false);

    private void Show(bool isOn)
    {
        if (isOn)
            button.Active(isForce: true);
        else
            button.Disable();
        foreach (var part in effect)
            part.Active = isOn;
    }
}

/// <summary>One of several wishes that exclude each other, such as the levels of a match.</summary>
public sealed class LevelSyncButton : Component
{
    public required ButtonExpansion button { get; init; }
    public required Image surface { get; init; }
    public required AnimationContller checkMark { get; init; }

    /// <summary>The chosen one cannot be pressed again.</summary>
    public void UpdateItem(bool isSelect, bool isAnimation)
    {
        button.raycastField?.IsTouchTarget = !isSelect;
        surface.Sprite = Surfaces.ListCell(isSelect ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (isSelect && isAnimation)
            checkMark.Play("on");
        else
            checkMark.PlayEndFrame(isSelect ? "on" : "off");
    }
}
