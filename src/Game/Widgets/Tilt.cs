using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>How the player holds the game: the mouse stands for the tilt of a device. It follows softly.</summary>
public struct Tilt
{
    private const float Speed = 5;

    /// <summary>From -1 to 1 in both directions.</summary>
    public Vector2 Now { get; private set; }

    public Vector2 Update(World world)
    {
        var input = InputQueue.Of(world);
        var wanted = input.PointerPosition is { } place
            ? Vector2.Clamp(2 * place / input.ScreenSize - Vector2.One, -Vector2.One, Vector2.One)
            : default;
        return Now = Vector2.Lerp(Now, wanted, Math.Min(1, Speed * world.Clock.Delta));
    }
}
