namespace Vortan.Engine.Drawing;

/// <summary>Sun, rim light and distance of a world's 3D scene.</summary>
public sealed class Lighting
{
    private const float AirOfMenus = .006f;

    private static readonly Color rimOfMenus = new(1, .92f, .80f),
        hazeOfMenus = Color.Hex(0xE4DDF6);

    private StageModel? place;

    /// <summary>Towards the sun.</summary>
    public Vector3 Direction { get; set; } = Vector3.Normalize(new(-.45f, .72f, .66f));
    public Vector3 RimDirection { get; set; } = Vector3.Normalize(new(.75f, .35f, -.60f));
    public Color RimColor { get; set; } = rimOfMenus;
    public Color HazeColor { get; set; } = hazeOfMenus;

    /// <summary>Share of the haze colour that a metre of air adds; 0 for none.</summary>
    public float Haze { get; set; } = AirOfMenus;

    /// <summary>What the sun's light, and what is left of it in the shade, make of colours.</summary>
    public Color SunColor { get; set; } = Color.White;
    public Color ShadeColor { get; set; } = StageModel.Daylight;

    /// <summary>Multiplies the stage, not the fighters: it steps back while energy shines. Violet rather than black, which would turn clouds grey.</summary>
    public Color StageColor { get; set; } = Color.White;

    /// <summary>Seconds by which flags sway and spectators move; null for the world's clock.</summary>
    public double? PlaceTime { get; set; }

    /// <summary>Shadows follow the figures; those that stand further apart than this share what sharpness there is.</summary>
    public float ShadowRadius { get; set; } = 8;

    /// <summary>The panorama around the place, which polished things mirror.</summary>
    public Texture? Environment => place?.Sky;

    internal void Enter(StageModel place)
    {
        (this.place, HazeColor, RimColor, SunColor, ShadeColor) = (place, place.Haze, place.Rim, place.Sun, place.Shade);
        Haze = AirOfMenus;
    }

    /// <summary>The light of menus comes back, unless another place has its own here by now.</summary>
    internal bool Leave(StageModel place)
    {
        if (this.place != place)
            return false;
        (this.place, HazeColor, RimColor, SunColor, ShadeColor) = (null, hazeOfMenus, rimOfMenus, Color.White, StageModel.Daylight);
        Haze = AirOfMenus;
        return true;
    }

    public static Lighting Of(World world)
    {
        if (world.FindService<Lighting>() is { } lighting)
            return lighting;
        world.AddService(lighting = new Lighting());
        return lighting;
    }
}

/// <summary>The surface beside it mirrors the sky of the place where it first comes.</summary>
public sealed class EnvelopMap : Component
{
    protected internal override void OnStart()
    {
        if (Lighting.Of(World).Environment is { } sky && Get<Renderer>() is { } renderer)
            foreach (var material in renderer.Materials)
                material.Set("_EnvelopTex", sky);
    }
}
