using Vortan.Engine.Input;

namespace Vortan.Game.Draws.Production;

/// <summary>The player's hand in a production: it holds, pulls downwards and lets go. Keys do the same, and who only watches is not kept
/// waiting.</summary>
public sealed class ProductionHand(World world)
{
    /// <summary>Share of the picture's height that a full pull takes.</summary>
    private const float pullTarget = .16f,
        LowestPlace = .04f,
        Slackening = 3,
        KeyPull = 1.1f;

    /// <summary>Seconds in which somebody reads what to do, looks at the picture and finds the place; and for whom who let them pass before.</summary>
    private const float Patience = 12,
        LeastPatience = 2;

    /// <summary>Whoever lets go after so much has meant it, and the line runs on: a swing of the hand is over before a slow machine sees all of it.</summary>
    private const float Meant = .2f;

    /// <summary>Whoever only taps pulls too, each time a little, and that does not run back.</summary>
    private const float Tug = .34f;

    private float waited,
        patience = Patience,
        tugged;

    /// <summary>How far the line is pulled, 0 to 1.</summary>
    public float pullRate { get; private set; }
    public bool isTouch { get; private set; }

    /// <summary>Nobody has touched anything for a while: the production goes on by itself.</summary>
    public bool IsAbsent => waited > patience;

    public void Begin() => (patience, waited, pullRate, tugged) = (IsAbsent ? LeastPatience : patience, 0, 0, 0);

    public void Update(float seconds)
    {
        var input = InputQueue.Of(world);
        var (isHeld, isKey, drag) = (false, input.IsHeld(Key.Space) || input.IsHeld(Key.Enter) || input.IsHeld(Key.Down), 0f);
        foreach (var touch in input.Touches)
        {
            isHeld |= touch.Phase is not (TouchPhase.Ended or TouchPhase.Canceled);
            drag -= touch.Delta.Y;
            // Whoever began low has no room for a full pull.
            if (isHeld && touch.Position.Y < LowestPlace * input.ScreenSize.Y)
                drag += pullTarget * input.ScreenSize.Y;
        }
        var isLetGo = isTouch && !isHeld && !isKey;
        isTouch = isHeld || isKey;
        if (isTouch)
            (patience, waited) = (Patience, 0);
        else
            waited += seconds;
        pullRate += drag / Math.Max(1, pullTarget * input.ScreenSize.Y);
        if (isLetGo && pullRate > tugged + Meant)
            pullRate = 1;
        else if (isLetGo)
            pullRate = tugged += Tug;
        else if (isKey || IsAbsent)
            pullRate += KeyPull * seconds;
        else if (!isTouch)
            pullRate -= Slackening * seconds;
        pullRate = Math.Clamp(pullRate, Math.Min(tugged, 1), 1);
    }
}
