using Vortan.Engine.Input;

namespace Vortan.Game.Draws.Production;

/// <summary>The player's hand in a production: it holds, pulls downwards and lets go. A key pulls all the way at once.</summary>
public sealed class ProductionHand(World world)
{
    /// <summary>Share of the picture's height that a full pull takes.</summary>
    private const float pullTarget = .14f;

    private static readonly Key[] keys = [Key.Down, Key.Enter, Key.Space];

    /// <summary>How far the line is pulled, 0 to 1.</summary>
    public float pullRate { get; private set; }
    public bool isTouch { get; private set; }

    /// <summary>The line has been pulled all the way, also when the hand has let go since.</summary>
    public bool isPulled { get; private set; }

    public void Begin() => (pullRate, isPulled) = (0, false);

    public void Update()
    {
        var input = InputQueue.Of(world);
        isTouch = keys.Any(key => input.IsHeld(key) || input.WasPressed(key));
        if (isTouch)
            pullRate = 1;
        foreach (var touch in input.Touches)
        {
            isTouch |= touch.Phase is not (TouchPhase.Ended or TouchPhase.Canceled);
            pullRate -= touch.Delta.Y / (pullTarget * input.ScreenSize.Y);
        }
        isPulled |= pullRate >= 1;
        pullRate = isTouch ? Math.Clamp(pullRate, 0, 1) : 0;
    }
}
