using Vortan.Data.Device;
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>
/// Shows reminders and good news at the very top of the screen, one after the other. They wait for the end of a fight or a story, and
/// for a player who is away.
/// </summary>
public sealed class UIReminder : UIPanel
{
    private const float Seconds = 2.6f,
        Legible = 1.2f,
        Arrival = .3f,
        Width = 560,
        Height = 66;
    private const int SignSize = 36;

    /// <param name="Due">The system's reminder that this line shows; only at home, so that it doesn't cover the headings of other pages.</param>
    private sealed record Line(string About, string Words, WindowNotifications.Reminder? Due = null);

    private readonly Queue<Line> said = [];
    private WindowNotifications notifications = null!;
    private Routine? showing;
    private bool isAway;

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

    /// <summary>What has gone well needs no window with an OK.</summary>
    public void Say(string words) => Say(Words.Of(World, Texts.Com.WentWell), words);

    public void Say(string about, string words) => said.Enqueue(new(about, words));

    protected override void OnCreate()
    {
        base.OnCreate();
        if (World.FindService<INotifications>() is not WindowNotifications known)
            World.AddService<INotifications>(known = new(TimeProvider.System));
        notifications = known;
        if (World.FindService<IPlatform>() is { } platform)
            platform.FocusChanged += isHere => isAway = !isHere;
    }

    protected override void OnUpdate()
    {
        if (showing is { IsDone: false })
            return;
        if (said.TryPeek(out var line) && IsWelcome(line))
            showing = Run(Show(said.Dequeue()));
        else if (IsCalm && IsHome && notifications.TakeDue() is { } reminder)
            showing = Run(Show(new(reminder.Title, reminder.Message, Due: reminder)));
    }

    /// <summary>Reminders of the system only appear at home.</summary>
    private static bool IsWelcome(Line line) => IsCalm && (IsHome || line.Due == null);

    private static bool IsHome => SceneRoot.Instance.activeScene is { sceneType: SceneType.Home };

    private static bool IsCalm =>
        SceneRoot.Instance is { isChange: false, piledScene: null, activeScene.sceneType: SceneType.Menu or SceneType.Home }
        && !GeneralRoot.Instance.UIFade.display;

    private IEnumerator Show(Line line)
    {
        const float right = 352,
            top = 29;
        if (isAway)
            World.FindService<IPlatform>()?.CallAttention(line.About, line.Words);
        while (isAway)
            yield return null;
        (title.Content, message.Content) = (line.About, line.Words);
        Owner.Rect.Pin(new(1, 1), new(-right, -top), new(Width, Height));
        display = true;
        PlayFadeIn();
        var time = 0f;
        for (; time < Seconds && IsWelcome(line); time += World.Clock.UnscaledDelta)
            yield return null;
        // Interrupted by a story or a draw: show it again afterwards.
        if (line.Due == null && time < Legible)
            said.Enqueue(line);
        // A reminder that wasn't shown yet goes back to the others, where it can still be cancelled.
        else if (line.Due is { } due && time < Arrival)
            notifications.Set(due.Id, TimeSpan.Zero, due.Title, due.Message, due.Channel);
        PlayFadeOut();
        while (display)
            yield return null;
    }
}
