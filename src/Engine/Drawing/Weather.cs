namespace Vortan.Engine.Drawing;

/// <summary>The wind of a world's 3D scene: flags, sails, kites, hair and clothes follow it.</summary>
public sealed class Weather
{
    /// <summary>1 where flags fly, 0 where nothing stirs but who moves.</summary>
    public float Wind { get; set; } = 1;

    public static Weather Of(World world)
    {
        if (world.FindService<Weather>() is { } weather)
            return weather;
        world.AddService(weather = new Weather());
        return weather;
    }
}

/// <summary>Gives a world the light and the wind of a place for as long as that is there. Menus have their own.</summary>
internal sealed class Air(StageModel place, Material sky) : Component
{
    private float turn;

    protected internal override void OnEnable()
    {
        Lighting.Of(World).Enter(place);
        Weather.Of(World).Wind = place.Wind;
    }

    /// <summary>The sky turns with the place: its sun sets behind the same gate.</summary>
    protected internal override void OnLateUpdate()
    {
        var ahead = Transform.Forward;
        var now = MathF.Atan2(ahead.X, ahead.Z) / MathF.Tau;
        if (now != turn)
            sky.Set("_Turns", turn = now);
    }

    protected internal override void OnDisable()
    {
        // A scene that took over the place of another one already has its air.
        if (Lighting.Of(World).Leave(place))
            Weather.Of(World).Wind = 1;
    }
}

/// <summary>Lets the things of a place hang and fly.</summary>
internal sealed class Breeze(Material around) : Component
{
    private float wind = 1;

    protected internal override void OnLateUpdate()
    {
        var now = Weather.Of(World).Wind;
        if (now != wind)
            around.Set("_Wind", wind = now);
    }
}
