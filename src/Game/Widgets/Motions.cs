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

/// <summary>Grows and shrinks by curves over time. An axis without a curve stays flat. Its shader can use the length, too.</summary>
public sealed class ObjectExpander : Component
{
    private float elapsedTime;
    private Renderer? r;

    /// <summary>The game's time when null.</summary>
    public DeltaTime? Clock { get; init; }

    public Curve? xScaleCurve { get; init; }
    public Curve? yScaleCurve { get; init; }
    public Curve? zScaleCurve { get; init; }

    protected override void OnStart() => r = Owner.Get<Renderer>();

    /// <summary>Effects are used again.</summary>
    protected override void OnEnable() => elapsedTime = 0;

    protected override void OnLateUpdate()
    {
        float At(Curve? curve) => curve?.Evaluate(elapsedTime) ?? 0;
        var scale = Transform.LocalScale = new(At(xScaleCurve), At(yScaleCurve), At(zScaleCurve));
        if (r?.Materials is [var material, ..])
            material.Set("_Length", scale.Z);
        elapsedTime += Clock?.Invoke() ?? World.Clock.Delta;
    }
}

/// <summary>Keeps its direction in the world, however its parents turn.</summary>
public sealed class IgnoreParentRotate : Component
{
    private Quaternion baseRotation;

    /// <summary>Otherwise it turns with the outermost object.</summary>
    public bool ignoreRootRotation { get; init; }

    protected override void OnStart() => baseRotation = Transform.LocalRotation;

    protected override void OnUpdate()
    {
        if (Owner.Parent is not { } parent)
            return;
        var root = parent;
        while (root.Parent is { } above)
            root = above;
        Transform.LocalRotation =
            Quaternion.Inverse(parent.Transform.Rotation)
            * baseRotation
            * (ignoreRootRotation ? Quaternion.Identity : root.Transform.Rotation);
    }
}

/// <summary>Another background for devices whose clock is years ahead of a date, or behind it with negative years.</summary>
public sealed class DateBGChanger : Component
{
    private const int DaysOfYear = 365;

    public required SceneObject BG_A { get; init; }
    public required SceneObject BG_B { get; init; }
    public required DateTime BaseDate { get; init; }
    public int years { get; init; } = 20;

    protected override void OnCreate()
    {
        var passed = (DateTime.Now - BaseDate).Days / DaysOfYear;
        Log.Info($"端末の時刻はBaseTimeより{passed}年早い");
        var isSpecial = years >= 0 ? passed >= years : passed <= years;
        if (isSpecial)
            Log.Info("特殊背景に変更");
        (BG_A.Active, BG_B.Active) = (!isSpecial, isSpecial);
    }
}
