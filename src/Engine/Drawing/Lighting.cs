namespace Vortan.Engine.Drawing;

/// <summary>Sun, rim light and distance of a world's 3D scene.</summary>
public sealed class Lighting
{
    /// <summary>Towards the sun.</summary>
    public Vector3 Direction { get; set; } = Vector3.Normalize(new(-.45f, .72f, .66f));
    public Vector3 RimDirection { get; set; } = Vector3.Normalize(new(.75f, .35f, -.60f));
    public Color RimColor { get; set; } = new(1, .92f, .80f);
    public Color HazeColor { get; set; } = Color.Hex(0xE4DDF6);

    /// <summary>Share of the haze colour that a metre of air adds; 0 for none.</summary>
    public float Haze { get; set; } = .006f;

    /// <summary>Multiplies the stage, not the fighters: it steps back while energy shines. Violet rather than black, which would turn clouds grey.</summary>
    public Color StageColor { get; set; } = Color.White;

    /// <summary>Shadows follow the figures; those that stand further apart than this share what sharpness there is.</summary>
    public float ShadowRadius { get; set; } = 8;

    public static Lighting Of(World world)
    {
        if (world.FindService<Lighting>() is { } lighting)
            return lighting;
        world.AddService(lighting = new Lighting());
        return lighting;
    }
}
