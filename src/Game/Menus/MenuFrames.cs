namespace Vortan.Game.Menus;

/// <summary>A page that lies over another screen. It closes to where the player came from.</summary>
public abstract class PiledPage : SceneBase, IPiled
{
    public required ButtonExpansion backButton { get; init; }

    protected PiledPage() => sceneType = SceneType.Info;

    /// <summary>Over another screen the page slides in. As a full screen it stands still behind the slats of the change.</summary>
    public override void SetUpScene()
    {
        base.SetUpScene();
        if (piledSceneIndex >= 0)
            (sceneAnimationInCommand, sceneAnimationOutCommand) = ("slide_in", "slide_out");
    }

    public void OnClose()
    {
        if (piledSceneIndex >= 0)
            SceneCloseAction();
        else
            Root.GoHome();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        backButton.onClick += OnClose;
    }
}

public static class MenuFrames
{
    /// <summary>A line of a menu and what it does.</summary>
    /// <param name="IsShut">The line looks locked.</param>
    public sealed record Line(string Icon, int WordsId, Action Action, Kind Kind = Kind.COM, Func<bool>? IsShut = null);

    /// <summary>A page that is one long menu. Lines of null are left out.</summary>
    public static SceneObject MenuPage(
        this UiKit ui,
        int titleId,
        Func<AnimationContller, ButtonExpansion, PiledPage> create,
        params ReadOnlySpan<Line?> lines
    )
    {
        var entries = new List<Element>();
        foreach (var line in lines)
        {
            if (line == null)
                continue;
            var entry = ui.Entry(line.Icon, line.Kind, line.WordsId);
            entry.onClick += line.Action;
            if (line.IsShut is { } isShut)
                ui.ShutWhile(entry, isShut);
            entries.Add(entry);
        }
        return ui.Page(
            titleId,
            create,
            UiKit.TopLeft(ui.Scroll(1080, 1920 - 184, 18, [ui.Node("margin", 1024, 4), .. entries, ui.Node("margin", 1024, 40)]), 0, 184)
        );
    }

    /// <summary>Title, way back and a place for the rest, which begins 200 below the top.</summary>
    public static SceneObject Page(
        this UiKit ui,
        int titleId,
        Func<AnimationContller, ButtonExpansion, PiledPage> create,
        params ReadOnlySpan<Element> children
    )
    {
        var back = ui.WayBack();
        var title = ui.Label(Kind.COM, titleId, Style.Screen, width: 800);
        var page = ui.Node("page", 1080, 1920, children);
        foreach (var part in new[] { back.Owner, UiKit.TopLeft(title, 150, 56) })
            part.SetParent(page, keepWorld: false);
        return ui.Screen(animation => create(animation, back), [.. PageGround.Make(ui), page]);
    }

    /// <summary>A line that leads somewhere.</summary>
    public static ButtonExpansion Entry(this UiKit ui, string icon, Kind kind, int wordsId, float width = 1024, float height = 140)
    {
        var plate = (int)(height * .7f);
        var (sign, words, next) = (
            ui.Surface(FrameIcon.Ground(plate, (Tint.Night500, Tint.Night700), null), plate, plate, ui.Icon(icon, (int)(plate * .66f))),
            ui.Label(kind, wordsId, new TextStyle(height * .3f, 800), Tint.Text, width - height - 140),
            ui.Icon("next", 40, 0x7A4FD0)
        );
        words.Overflow = Overflow.Fit;
        return ui.Pressable(
            ui.Surface(
                Surfaces.ListCell(Surfaces.Cell.Normal),
                width,
                height,
                UiKit.At(sign, 0, .5f, height * .52f),
                UiKit.At(words, 0, .5f, height * 1.1f + words.Owner.Rect.Width / 2),
                UiKit.At(next, 1, .5f, -60)
            )
        );
    }
}
