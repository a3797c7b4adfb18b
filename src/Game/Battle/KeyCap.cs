/*
 * Draws a small plate bearing a key's sign and shows or hides it by whether the input queue knows
 * a pointer position. Build makes plate and component together, and OnUpdate then sets the plate's
 * alpha each time it runs.
 */
using Vortan.Engine.Input;

namespace Vortan.Game.Battle;

/// <summary>Shows the key for a button, on devices with a keyboard.</summary>
public sealed class KeyCap : Component
{
    public const int Size = 44;

    private readonly CanvasGroup group;

    private KeyCap(CanvasGroup group) => this.group = group;

    /// <summary>
    /// Only the last character of the key's name is shown, so D3 reads 3.
    /// </summary>
    public static SceneObject Build(UiKit ui, Key key)
    {
        // Digits are called D1 to D9.
        var sign = $"{key}"[^1..];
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
            UiKit.At(ui.Label(sign, new TextStyle(29, 900), Tint.Ink, Size, Align.Center), .5f, .5f, 0, 1)
        );
        // Transparent until the first update has asked for a pointer, and touches pass through to
        // what lies beneath.
        var group = cap.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        cap.Owner.Add(new KeyCap(group));
        return cap.Owner;
    }

    /// <summary>
    /// A pointer position stands in for the keyboard: null counts as having none.
    /// </summary>
    public static bool HasKeys(World world) => InputQueue.Of(world).PointerPosition != null;

    protected override void OnUpdate() => group.Alpha = HasKeys(World) ? 1 : 0;
}
