using Vortan.Data.Device;
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>
/// Shows reminders at the upper edge, one after the other. They wait for the end of a fight or a
/// story, and for a player who is away.
/// </summary>
public sealed class UIReminder : UIPanel
{
    private const float Seconds = 5;

    private WindowNotifications notifications = null!;
    private Routine? showing;
    private bool isAway;

    public required Text title { get; init; }
    public required Text message { get; init; }

    public static UIReminder Build(UiKit ui)
    {
        const float width = 1000, height = 148;
        var title = ui.Label("", Style.Caption, Tint.Lime, width - 220);
        var message = ui.Label("", Style.Cell, width: width - 220);
        message.Overflow = Overflow.Fit;
        var strip = ui.Surface(Surfaces.Slat("reminder", (int)height, (Tint.Night700, Tint.Night900), 1, edge: .28f, shadow: .3f), width,
            height,
            UiKit.At(ui.Icon("clock", 68), 0, .5f, 96), UiKit.At(title, 0, 1, 150 + (width - 220) / 2, -46), UiKit.At(message, 0, 0, 150 + (width - 220) / 2, 54)).Owner;
        var states = ui.States(strip, ("in", Move.Slide(new(0, 240), default, .3f, Eases.OutCubic)),
            ("out", Move.Slide(default, new(0, 240), .2f, Eases.InCubic)));
        var root = ui.Node("reminder", width, height, strip);
        root.Rect.Pin(new(.5f, 1), new(0, -24), new(width, height));
        strip.Active = false;
        return root.Add(new UIReminder { panelObject = strip, animationContller = states, title = title, message = message });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (World.FindService<INotifications>() is not WindowNotifications known) World.AddService<INotifications>(known = new(TimeProvider.System));
        notifications = known;
        if (World.FindService<IPlatform>() is { } platform) platform.FocusChanged += isHere => isAway = !isHere;
    }

    protected override void OnUpdate()
    {
        if (showing is { IsDone: false } || SceneRoot.Instance.activeScene is not { sceneType: SceneType.Menu or SceneType.Home }) return;
        if (notifications.TakeDue() is { } reminder) showing = Run(Show(reminder));
    }

    private IEnumerator Show(WindowNotifications.Reminder reminder)
    {
        if (isAway) World.FindService<IPlatform>()?.CallAttention(reminder.Title, reminder.Message);
        while (isAway) yield return null;
        (title.Content, message.Content) = (reminder.Title, reminder.Message);
        display = true;
        PlayFadeIn();
        yield return Wait.RealSeconds(Seconds);
        PlayFadeOut();
        while (display) yield return null;
    }
}
