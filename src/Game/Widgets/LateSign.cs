namespace Vortan.Game.Widgets;

/// <summary>Comes to light when a wait has become long enough to wonder. Short ones need no sign.</summary>
public sealed class LateSign : Component
{
    private const float Patience = .45f,
        Speed = 5;

    private float waited;

    public required Func<bool> IsWaiting { get; init; }
    public required CanvasGroup group { get; init; }

    protected override void OnDisable() => waited = group.Alpha = 0;

    protected override void OnUpdate()
    {
        waited = IsWaiting() ? waited + World.Clock.UnscaledDelta : 0;
        group.Alpha = Math.Clamp((waited - Patience) * Speed, 0, 1);
    }
}
