namespace Vortan.Game.Widgets;

/// <summary>Comes to light when a wait has become long enough to wonder. Short ones need no sign.</summary>
public sealed class LateSign : Component
{
    /// <summary>Seconds before the sign appears.</summary>
    public const float Patience = 1;
    private const float Speed = 5;

    private float waited;

    public float After { get; init; } = Patience;
    public required Func<bool> IsWaiting { get; init; }
    public required CanvasGroup group { get; init; }

    protected override void OnDisable() => waited = group.Alpha = 0;

    protected override void OnUpdate()
    {
        waited = IsWaiting() && !(GeneralRoot.IsExist && GeneralRoot.Instance.UILoading.IsSeen) ? waited + World.Clock.UnscaledDelta : 0;
        group.Alpha = Math.Clamp((waited - After) * Speed, 0, 1);
    }
}
