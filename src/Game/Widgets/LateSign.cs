namespace Vortan.Game.Widgets;

/// <summary>Comes to light when a wait has become long enough to wonder. Short ones need no sign.</summary>
public sealed class LateSign : Component
{
    /// <summary>Seconds before the sign appears.</summary>
    public const float Patience = 1;
    private const float Speed = 5;

    /// <summary>When the wait began. The player's time goes on while frames are slow.</summary>
    private double? since;

    public float After { get; init; } = Patience;
    public required Func<bool> IsWaiting { get; init; }
    public required CanvasGroup group { get; init; }

    protected override void OnDisable() => (since, group.Alpha) = (null, 0);

    protected override void OnUpdate()
    {
        var now = World.Clock.HandTime;
        since = IsWaiting() && !(GeneralRoot.IsExist && GeneralRoot.Instance.UILoading.IsSeen) ? since ?? now : null;
        group.Alpha = Math.Clamp((float)(now - (since ?? now) - After) * Speed, 0, 1);
    }
}
