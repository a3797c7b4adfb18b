namespace Vortan.Game.Battle;

/// <summary>A value that follows another one as a hand moves a camera: it starts and stops gently, and never swings past.</summary>
public struct Glide
{
    private float speed;

    public float Value { get; private set; }

    /// <param name="haste">The higher, the sooner it arrives: after 5 / haste seconds little is left of the way.</param>
    public void Follow(float goal, float haste, float seconds)
    {
        // The exact way of a body on a damped spring, so that no frame is too long.
        var (way, fading) = (Value - goal, MathF.Exp(-haste * seconds));
        var pull = (speed + haste * way) * seconds;
        Value = goal + (way + pull) * fading;
        speed = (speed - haste * pull) * fading;
    }

    public void Jump(float goal) => (Value, speed) = (goal, 0);
}
