namespace Vortan.Game.Widgets;

/// <summary>Lets a scroll view move only while its content is larger than the window.</summary>
public sealed class ScrollRectChecker : Component
{
    private bool isDefaultHorizon,
        isDefaultVertical;

    public bool isUpdateCheck { get; init; }
    public bool isScroll => Get<ScrollView>() is { Enabled: true } view && (view.Horizontal || view.Vertical);

    protected override void OnCreate()
    {
        if (Get<ScrollView>() is { } view)
            (isDefaultHorizon, isDefaultVertical) = (view.Horizontal, view.Vertical);
    }

    public void Initialize()
    {
        if (Get<ScrollView>() is not { } view)
            return;
        // The view itself brings a content back that has become shorter, and hides its bar.
        (view.Horizontal, view.Vertical) = (isDefaultHorizon && view.Room.X > 0, isDefaultVertical && view.Room.Y > 0);
    }

    public void FourceDisable()
    {
        if (Get<ScrollView>() is not { } view)
            return;
        view.NormalizedPosition = default;
        (view.Horizontal, view.Vertical) = (false, false);
    }

    protected override void OnUpdate()
    {
        if (isUpdateCheck)
            Initialize();
    }
}
