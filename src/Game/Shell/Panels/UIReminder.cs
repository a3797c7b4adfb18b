/*
 * Polls for due reminders and slides them in one at a time. OnCreate fetches or registers the
 * store they come from. OnUpdate then hands a due one to the platform when the player is away, or
 * else takes one out and runs Show for it. The routine kept in showing holds back the next
 * reminder until the strip has gone.
 */
using Vortan.Data.Device;
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>
/// Shows reminders at the top of the screen, one after the other. They only appear at home, so that they don't cover the headings of other
/// pages, and wait for a player who is away: the system calls them, on any page.
/// </summary>
public sealed class UIReminder : UIPanel
{
    /// <summary>
    /// Arrival is both the length of the slide-in and the time from which a reminder counts as
    /// shown.
    /// </summary>
    private const float Seconds = 4.6f,
        Arrival = .3f,
        Width = 560,
        Height = 66;
    private const int SignSize = 36;

    private WindowNotifications notifications = null!;
    private Routine? showing;

    public required Text title { get; init; }
    public required Text message { get; init; }

    public static UIReminder Build(UiKit ui)
    {
        const float left = 62;
        var sign = ui.Icon("check", SignSize, Tint.Lime);
        var title = ui.Label("", new TextStyle(20, 900), Tint.Lime, Width - left - 30);
        var message = ui.Label("", new TextStyle(25, 800), width: Width - left - 30);
        message.Overflow = Overflow.Fit;
        var strip = ui.Surface(
            Surfaces.Slat("reminder", (int)Height, (Tint.Night700, Tint.Night900), 1, edge: .28f, shadow: .3f),
            Width,
            Height,
            UiKit.At(sign, 0, .5f, 36),
            UiKit.TopLeft(title, left, 5),
            UiKit.TopLeft(message, left, 27)
        ).Owner;
        var states = ui.States(
            strip,
            ("in", Move.Slide(new(Width + 160, 0), default, Arrival, Eases.OutCubic)),
            ("out", Move.Slide(default, new(Width + 160, 0), .2f, Eases.InCubic))
        );
        var root = ui.Node("reminder", Width, Height, strip);
        // Only the strip starts switched off; the component sits on the root, whose updates have
        // to go on to find the next reminder.
        strip.Active = false;
        return root.Add(
            new UIReminder
            {
                panelObject = strip,
                animationContller = states,
                title = title,
                message = message,
            }
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // A store of this type that is already registered is used as it is, so reminders set there
        // earlier are kept.
        if (World.FindService<INotifications>() is not WindowNotifications known)
            World.AddService<INotifications>(known = new(TimeProvider.System));
        notifications = known;
    }

    protected override void OnUpdate()
    {
        // Without a platform service the player counts as present. TakeDue comes last in the
        // condition below, so that a reminder is only taken out when it can be shown at once.
        if (World.FindService<IPlatform>() is { IsAway: true } platform)
        {
            if (notifications.CallDue() is { } news)
                platform.CallAttention(news.Title, news.Message);
        }
        else if (showing is not { IsDone: false } && IsWelcome && notifications.TakeDue() is { } reminder)
            showing = Run(Show(reminder));
    }

    /// <summary>
    /// Show asks this again each frame and ends early once it turns false.
    /// </summary>
    private static bool IsWelcome =>
        SceneRoot.Instance is { isChange: false, piledScene: null, activeScene.sceneType: SceneType.Home }
        && !GeneralRoot.Instance.UIFade.display;

    private IEnumerator Show(WindowNotifications.Reminder due)
    {
        const float right = 352,
            top = 172;
        (title.Content, message.Content) = (due.Title, due.Message);
        Owner.Rect.Pin(new(1, 1), new(-right, -top), new(Width, Height));
        display = true;
        PlayFadeIn();
        // Declared outside the loop because the time reached decides below: leaving home after .1
        // s is under .3 and puts the reminder back without delay, leaving after 2 s does not.
        var time = 0f;
        for (; time < Seconds && IsWelcome; time += World.Clock.Delta)
            yield return null;
        // A reminder that wasn't shown yet goes back to the others, where it can still be cancelled.
        if (time < Arrival)
            notifications.Set(due.Id, TimeSpan.Zero, due.Title, due.Message, due.Channel);
        // The routine lasts until the panel is off; otherwise OnUpdate could start the next
        // reminder during the fade-out.
        PlayFadeOut();
        while (display)
            yield return null;
    }
}
