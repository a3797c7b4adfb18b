namespace Vortan.Game.Widgets;

/// <summary>Room between what is known and what can be done: its parts stay in the middle of what the page has left.</summary>
public sealed class OpenSky : Component, IFillsRoom
{
    public void SetHeight(float height) => Owner.Rect.Height = height;
}
