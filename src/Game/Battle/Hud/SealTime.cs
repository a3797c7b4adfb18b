namespace Vortan.Game.Battle;

/// <summary>The time of a seal on a card. It is counted in whole seconds, but its gauge runs down evenly.</summary>
internal struct SealTime
{
    private float shown;
    private Interpolator passed;

    /// <param name="most">Not above 0 for a seal that doesn't end by itself.</param>
    /// <returns>The share that is left; 0 without a seal.</returns>
    public float Left(bool isSealed, float elapsed, int most, float delta)
    {
        if (!isSealed || most <= 0)
        {
            this = default;
            return isSealed ? 1 : 0;
        }
        var now = elapsed + 1;
        if (now != shown)
            (passed, shown) = (new(now > shown ? passed.Value : 0, Math.Min(1, now / most), 1), now);
        return 1 - passed.Update(delta);
    }
}
