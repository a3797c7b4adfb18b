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

/// <summary>Grows and shrinks by curves over the seconds since it appeared. A missing curve counts as 0.</summary>
public sealed class ObjectExpander : Component
{
    private float elapsedTime;

    public Curve xScaleCurve { get; init; } = new();
    public Curve yScaleCurve { get; init; } = new();
    public Curve zScaleCurve { get; init; } = new();

    protected override void OnEnable() => Show(elapsedTime = 0);

    protected override void OnLateUpdate() => Show(elapsedTime += World.Clock.Delta);

    private void Show(float time)
    {
        var scale = new Vector3(xScaleCurve.Evaluate(time), yScaleCurve.Evaluate(time), zScaleCurve.Evaluate(time));
        Transform.LocalScale = scale;
        // Patterns that run along a beam must not be drawn out with it.
        if (Get<Renderer>() is { } renderer)
            foreach (var material in renderer.Materials)
                material.Set("_Length", scale.Z);
    }
}

/// <summary>Stays upright while what carries it turns: the gondola of a wheel.</summary>
public sealed class IgnoreParentRotate : Component
{
    private Quaternion baseRotation;

    /// <summary>Otherwise it still turns with the outermost object.</summary>
    public bool ignoreRootRotation { get; init; }

    protected override void OnStart() => baseRotation = Transform.LocalRotation;

    protected override void OnUpdate()
    {
        if (Transform.Parent is not { } parent)
            return;
        var root = parent;
        while (root.Parent is { } above)
            root = above;
        Transform.LocalRotation =
            Quaternion.Inverse(parent.Rotation) * baseRotation * (ignoreRootRotation ? Quaternion.Identity : root.Rotation);
    }
}

/// <summary>Tells each time that its object appears: <c>page.Add(new EnableEvent { OnEnabled = Play });</c></summary>
public sealed class EnableEvent : Component
{
    public Action? OnEnabled { get; set; }

    protected override void OnEnable() => OnEnabled?.Invoke();
}
