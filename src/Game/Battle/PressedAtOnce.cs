namespace Vortan.Game.Battle;

/// <summary>A fight does not wait for the finger to leave, nor until a button that slides in has been seen for a while.</summary>
public sealed class PressedAtOnce(Action press) : Component, IPressHandler
{
    public void OnPointerDown(PointerEvent pointer) => press();
}
