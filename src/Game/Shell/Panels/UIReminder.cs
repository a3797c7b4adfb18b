using Vortan.Data.Device;
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>
/// Shows reminders at the very top, beside what the player holds, where nobody's head and no button is, one after the other. They wait for
/// the end of a fight or a story, and for a player who is away. Good news that nobody has to answer comes here, too, and shut doors say here
/// when they open.
/// </summary>
public sealed class UIReminder : UIPanel
{
    private const float Seconds = 2.6f,
        Legible = 1.2f,
        Arrival = .3f,
        Width = 560,
        Height = 66;
    private const int SignSize = 36;

    /// <param name="Due">The reminder that it tells. Away from home it would lie over headings and tabs that somebody has just opened.</param>
    private sealed record Line(
        string About,
        string Words,
        string Sign = "check",
        bool IsBelow = false,
        WindowNotifications.Reminder? Due = null
    );

    private readonly Queue<Line> said = [];
    private Line? shown;
    private WindowNotifications notifications = null!;
    private Routine? showing;
    private bool isAway;

    public required Image sign { get; init; }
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
                sign = sign,
                title = title,
                message = message,
            }
        );
    }

    /// <summary>What has gone well needs no window with an OK.</summary>
    public void Say(string words) => Say(Words.Of(World, Texts.Com.WentWell), words);

    public void Say(string about, string words) => said.Enqueue(new(about, words));

    /// <summary>However often somebody knocks at a door, it answers once, beside the keys that lead there.</summary>
    public void SayShut(string place, string untilWhen)
    {
        var line = new Line(place, untilWhen, "lock", IsBelow: true);
        if (shown != line && !said.Contains(line))
            said.Enqueue(line);
    }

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

    // Who has touched something wants his answer now.
    private static bool IsWelcome(Line line) => line.IsBelow || IsCalm && (IsHome || line.Due == null);

    private static bool IsHome => SceneRoot.Instance.activeScene is { sceneType: SceneType.Home };

    private static bool IsCalm =>
        SceneRoot.Instance is { isChange: false, piledScene: null, activeScene.sceneType: SceneType.Menu or SceneType.Home }
        && !GeneralRoot.Instance.UIFade.display;

    private IEnumerator Show(Line line)
    {
        const float right = 352,
            top = 29,
            foot = 212,
            // Above the keys there is more room.
            large = 1.35f;
        shown = line;
        if (isAway)
            World.FindService<IPlatform>()?.CallAttention(line.About, line.Words);
        while (isAway)
            yield return null;
        (title.Content, message.Content, sign.Sprite) = (line.About, line.Words, Surfaces.Icon(line.Sign, SignSize, Tint.Lime));
        Owner.Rect.Pin(new(1, line.IsBelow ? 0 : 1), line.IsBelow ? new(-20, foot) : new(-right, -top), new(Width, Height));
        Transform.LocalScale = new(line.IsBelow ? large : 1);
        display = true;
        PlayFadeIn();
        var time = 0f;
        for (; time < Seconds && IsWelcome(line); time += World.Clock.UnscaledDelta)
            yield return null;
        // Whoever has left for a story or a draw is not to be talked into it, but hears it afterwards.
        if (line.Due == null && time < Legible)
            said.Enqueue(line);
        // A reminder that has been there is old news. Until then it waits among the others, where it ends with what it is about.
        else if (line.Due is { } due && time < Arrival)
            notifications.Set(due.Id, TimeSpan.Zero, due.Title, due.Message, due.Channel);
        PlayFadeOut();
        while (display)
            yield return null;
        shown = null;
    }
}
