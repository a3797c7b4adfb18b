using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Widgets;

/// <summary>Turns all the time. In a fight it stands still with it.</summary>
public sealed class Rotate : Component
{
    /// <summary>Degrees in a second around each axis.</summary>
    public required Vector3 rotate { get; init; }

    /// <summary>The game's time when null.</summary>
    public DeltaTime? Clock { get; init; }

    protected override void OnUpdate()
    {
        var turn = rotate * (Clock?.Invoke() ?? World.Clock.Delta);
        Transform.LocalRotation *= Turn.Degrees(turn.X, turn.Y, turn.Z);
    }
}
