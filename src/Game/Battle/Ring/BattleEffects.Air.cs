using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Battle;

// What is in the air of a place during a fight. Few and small: it is there all the time.
public sealed partial class BattleEffects
{
    /// <summary>Metres before the camera at which it comes into the air.</summary>
    public static Vector3 AirPlace { get; } = new(0, 1.6f, 6);

    private static ParticleSystem? AirOf(string name) =>
        name switch
        {
            "Air_Frost" => Drifting(.085f, Color.Hex(0xF4FBFF, .9f), new(.12f, -.35f, .05f), light: .6f),
            "Air_Clouds" => Drifting(.8f, Color.Hex(0xFFF0EC, .22f), new(1.1f, .05f, .3f)),
            "Air_Seeds" => Drifting(.1f, Color.Hex(0xFFFFF4, .85f), new(.3f, .1f, .1f)),
            "Air_Flour" => Drifting(.075f, Color.Hex(0xFFFBEA, .6f), new(.05f, -.06f, .03f), light: .3f),
            "Air_Petals" => Drifting(.07f, Color.Hex(0xFFC2D8, .95f), new(.45f, -.5f, .1f), Edge.Hard),
            "Air_Sparks" => Drifting(.075f, Color.Hex(0xFFB04A), new(.1f, .45f, .05f), light: 1),
            "Air_Spray" => Drifting(.075f, Color.Hex(0xF0FCFF, .8f), new(.35f, -.25f, .1f), light: .4f),
            "Air_Gold" => Drifting(.075f, Color.Hex(0xFFDC8A), new(.12f, -.1f, .05f), light: .8f),
            _ => null,
        };

    /// <param name="way">Metres in a second, when it has spread.</param>
    private static ParticleSystem Drifting(float size, Color tint, Vector3 way, Edge edge = Edge.Disc, float light = 0)
    {
        const float Drag = 2;
        return new()
        {
            Clear = BeforeFace,
            Rate = 8,
            MostParticles = 40,
            Duration = 5,
            Loops = true,
            Life = new(4, 6),
            // It spreads before it is seen.
            StartSpeed = new(1, 5.5f),
            Drag = Drag,
            Gravity = way * Drag,
            StartSize = new(size * .5f, size),
            StartRotation = new(0, 3),
            Spin = edge == Edge.Hard ? new(-3, 3) : new(0, 0),
            Light = light,
            Edge = edge,
            StartColor = tint,
            SizeOverLife = new(new(.15f, 0), new(.35f, 1), new(.8f, 1), new(1, 0)),
        };
    }
}
