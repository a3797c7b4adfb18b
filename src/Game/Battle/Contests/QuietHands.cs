using Vortan.Engine.Input;

namespace Vortan.Game.Battle.Contests;

/// <summary>
/// Whoever is still playing his cards has not answered a question that he has not seen: it counts from when his hands have rested once.
/// </summary>
internal sealed class QuietHands(float seconds)
{
    private float quiet;

    public bool HaveRested { get; private set; }

    public void Forget() => (quiet, HaveRested) = (0, false);

    /// <param name="isSeen">The question can be read.</param>
    public void Watch(World world, bool isSeen)
    {
        var input = InputQueue.Of(world);
        quiet = !isSeen || input.Touches.Count > 0 || input.Strokes.Count > 0 ? 0 : quiet + world.Clock.UnscaledDelta;
        HaveRested |= quiet >= seconds;
    }
}
