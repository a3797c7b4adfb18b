namespace Vortan.Game.Widgets;

/// <summary>A button of a locked place looks shut, but still answers to say what opens it.</summary>
public sealed class LockSign : Component
{
    public required ButtonExpansion button { get; init; }
    public required Image sign { get; init; }
    public required Func<bool> isShut { get; init; }

    protected override void OnEnable()
    {
        sign.Enabled = UserDataRoot.IsExist && isShut();
        if (sign.Enabled)
            button.Disable(isForce: true, isRayActive: true, isLock: true);
        else if (button.isLock)
            button.Active(isForce: true);
    }
}

public static class LockSigns
{
    /// <returns>The lock at the button's corner.</returns>
    public static Image ShutWhile(this UiKit ui, ButtonExpansion button, Func<bool> isShut)
    {
        var sign = UiKit.At(ui.Icon("lock", 40, Tint.White, Tint.Night800), 1, 1, -22, -6);
        sign.Owner.SetParent(button.Owner);
        button.Owner.Add(
            new LockSign
            {
                button = button,
                sign = sign,
                isShut = isShut,
            }
        );
        return sign;
    }
}
