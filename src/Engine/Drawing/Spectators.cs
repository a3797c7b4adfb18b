namespace Vortan.Engine.Drawing;

/// <summary>People around a ring: they jump and throw up their arms at what they see, and calm down by themselves.</summary>
public sealed class Spectators(Material people) : Component
{
    private const float Calming = .55f,
        Recovering = 2.6f;

    private float excitement,
        fright;

    /// <param name="share">0 for nothing special, 1 for something that they will tell at home.</param>
    public void Cheer(float share) => excitement = Math.Clamp(Math.Max(excitement, share), 0, 1);

    /// <summary>They duck, then cheer once they see that nothing hit them.</summary>
    public void Flinch()
    {
        fright = 1;
        Cheer(1);
    }

    protected internal override void OnUpdate()
    {
        if (excitement <= 0)
            return;
        (fright, excitement) = (
            Math.Max(0, fright - Recovering * World.Clock.Delta),
            Math.Max(0, excitement - Calming * World.Clock.Delta)
        );
        people.Set("_Flinch", fright).Set("_Cheer", excitement * (1 - fright));
    }
}
