using Vortan.Data.Device;
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

/// <summary>
/// Shows reminders below the player's purse, where no screen has anything else, one after the other. They wait for the end of a fight or a
/// story, and for a player who is away. Good news that nobody has to answer comes here, too.
/// </summary>
public sealed class UIReminder : UIPanel
{
    private const float Seconds = 2.6f;

    private readonly Queue<string> said = [];
    private WindowNotifications notifications = null!;
    private Routine? showing;
    private bool isAway;

    public required Text title { get; init; }
    public required Text message { get; init; }

    public static UIReminder Build(UiKit ui)
    {
        const float width = 560,
            height = 66,
            right = 20,
            top = 101,
            left = 62;
        var title = ui.Label("", new TextStyle(20, 900), Tint.Lime, width - left - 30);
        var message = ui.Label("", new TextStyle(25, 800), width: width - left - 30);
        message.Overflow = Overflow.Fit;
        var strip = ui.Surface(
            Surfaces.Slat("reminder", (int)height, (Tint.Night700, Tint.Night900), 1, edge: .28f, shadow: .3f),
            width,
            height,
            UiKit.At(ui.Icon("check", 36, Tint.Lime), 0, .5f, 36),
            UiKit.TopLeft(title, left, 5),
            UiKit.TopLeft(message, left, 27)
        ).Owner;
        var states = ui.States(
            strip,
            ("in", Move.Slide(new(width + 40, 0), default, .3f, Eases.OutCubic)),
            ("out", Move.Slide(default, new(width + 40, 0), .2f, Eases.InCubic))
        );
        var root = ui.Node("reminder", width, height, strip);
        root.Rect.Pin(new(1, 1), new(-right, -top), new(width, height));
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
    public void Say(string words) => said.Enqueue(words);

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
        if (showing is { IsDone: false } || SceneRoot.Instance.activeScene is not { sceneType: SceneType.Menu or SceneType.Home })
            return;
        if (said.TryDequeue(out var words))
            showing = Run(Show(Words.Of(World, Texts.Com.WentWell), words));
        else if (notifications.TakeDue() is { } reminder)
            showing = Run(Show(reminder.Title, reminder.Message));
    }

    private IEnumerator Show(string about, string words)
    {
        if (isAway)
            World.FindService<IPlatform>()?.CallAttention(about, words);
        while (isAway)
            yield return null;
        (title.Content, message.Content) = (about, words);
        display = true;
        PlayFadeIn();
        yield return Wait.RealSeconds(Seconds);
        PlayFadeOut();
        while (display)
            yield return null;
    }
}
