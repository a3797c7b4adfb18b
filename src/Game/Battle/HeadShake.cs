/*
 * Swings its owner sideways for .3 seconds of unscaled time, narrower towards the end, where the
 * offset is exactly zero.
 */
namespace Vortan.Game.Battle;

/// <summary>What was touched in vain shakes its head.</summary>
public sealed class HeadShake : Component
{
    private const float Lasts = .3f,
        Widest = 12,
        Speed = 62;

    private Vector2 home;
    private float left;

    public void Play()
    {
        // Only from rest: a second touch during a shake would otherwise take the shifted position
        // for home.
        if (left <= 0)
            home = Owner.Rect.AnchoredPosition;
        left = Lasts;
    }

    protected override void OnUpdate()
    {
        if (left <= 0)
            return;
        left = Math.Max(0, left - World.Clock.UnscaledDelta);
        Owner.Rect.AnchoredPosition = home + new Vector2(Widest * left / Lasts * MathF.Sin(left * Speed), 0);
    }
}
