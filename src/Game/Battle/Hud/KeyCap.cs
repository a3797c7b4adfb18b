/*
 * Draws a small plate that tells which input triggers a battle action. Build makes both signs in
 * advance, the keyboard's character and the gamepad's button, and lays them over each other in the
 * middle of the plate. From then on OnUpdate asks the input queue which devices there are and
 * enables one of the two, so the sign follows a player who picks up or puts down a gamepad.
 */
using Vortan.Engine.Input;

namespace Vortan.Game.Battle;

/// <summary>Shows the key for a button, on devices with a keyboard, or the button of a gamepad that is in use.</summary>
public sealed class KeyCap : Component
{
    public const int Size = 44;

    private readonly CanvasGroup group;
    private readonly Graphic letter,
        button;

    private KeyCap(CanvasGroup group, Graphic letter, Graphic button) => (this.group, this.letter, this.button) = (group, letter, button);

    /// <summary>
    /// The key must be one that BattleHands.PadKeyOf maps to a button listed in ButtonOf. Any other
    /// throws here, while the display is being built, even if no gamepad is in use. The keyboard's
    /// sign is the last character of the key's name, so D3 gives "3" and a letter gives itself.
    /// </summary>
    public static SceneObject Build(UiKit ui, Key key)
    {
        // Digits are called D1 to D9.
        var (letter, button) = (Sign(ui, $"{key}"[^1..], 29), ButtonOf(ui, key));
        var cap = ui.Surface(
            Surfaces.Paint(
                "key cap",
                Size,
                Size,
                default,
                4,
                static (p, r) =>
                {
                    using var plate = Shapes.Slat(r, 9, 0);
                    p.Shadow(plate, 2, 3, .5f);
                    p.Fill(plate, (Tint.White, Tint.Mist));
                    p.Edge(plate, 3, Tint.Ink);
                }
            ),
            Size,
            Size,
            UiKit.At(letter, .5f, .5f, 0, 1),
            UiKit.At(button, .5f, .5f, 0, 1)
        );
        // It starts invisible, because what the devices call for is first known in OnUpdate.
        var group = cap.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        cap.Owner.Add(new KeyCap(group, letter, button));
        return cap.Owner;
    }

    private static Text Sign(UiKit ui, string sign, int size) => ui.Label(sign, new TextStyle(size, 900), Tint.Ink, Size, Align.Center);

    /// <summary>What presses the key on a gamepad. Letters on its buttons differ, so two are shown by their place.</summary>
    private static Graphic ButtonOf(UiKit ui, Key key) =>
        BattleHands.PadKeyOf(key) switch
        {
            PadKey.West => ui.Icon("west", 35, Tint.Ink),
            PadKey.North => ui.Icon("north", 35, Tint.Ink),
            PadKey.Select => ui.Icon("copy", 32, Tint.Ink, Tint.Ink),
            PadKey.LeftShoulder => Sign(ui, "L1", 25),
            PadKey.RightShoulder => Sign(ui, "R1", 25),
            PadKey.LeftTrigger => Sign(ui, "L2", 25),
            PadKey.RightTrigger => Sign(ui, "R2", 25),
            PadKey.LeftStick => Sign(ui, "L3", 25),
            PadKey.RightStick => Sign(ui, "R3", 25),
            PadKey.RightStickUp => Sign(ui, "R↑", 25),
            PadKey.RightStickDown => Sign(ui, "R↓", 25),
            _ => throw new ArgumentOutOfRangeException(nameof(key), key, "No button of a gamepad presses this key."),
        };

    protected override void OnUpdate()
    {
        var input = InputQueue.Of(World);
        group.Alpha = input.HasKeys ? 1 : 0;
        (letter.Enabled, button.Enabled) = (!input.IsGamepadInUse, input.IsGamepadInUse);
    }
}
