using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Widgets;

/// <summary>A button of a locked place looks shut, but still answers to say what opens it.</summary>
public sealed class LockSign : Component
{
    public required ButtonExpansion button { get; init; }
    public required Image sign { get; init; }
    public required Unlock mode { get; init; }

    protected override void OnEnable()
    {
        var isShut = UserDataRoot.IsExist && !Player.Tutorial.isGameModeUnlockClear(mode);
        sign.Enabled = isShut;
        if (isShut)
            button.Disable(isForce: true, isRayActive: true, isLock: true);
        else if (button.isLock)
            button.Active(isForce: true);
    }
}

public static class LockSigns
{
    public static void ShutUntil(this UiKit ui, ButtonExpansion button, Unlock mode)
    {
        var sign = UiKit.At(ui.Icon("lock", 40, Tint.White, Tint.Night800), 1, 1, -22, -6);
        sign.Owner.SetParent(button.Owner, keepWorld: false);
        button.Owner.Add(
            new LockSign
            {
                button = button,
                sign = sign,
                mode = mode,
            }
        );
    }
}
