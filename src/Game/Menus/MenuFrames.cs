using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Menus;

/// <summary>A page that lies over another screen. It closes to where the player came from.</summary>
public abstract class PiledPage : SceneBase
{
    public required ButtonExpansion backButton { get; init; }

    protected PiledPage() => sceneType = SceneType.Info;

    public void OnClose()
    {
        if (piledSceneIndex >= 0) SceneCloseAction(); else Root.ChangeScene("Home");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        backButton.onClick += OnClose;
    }
}

public static class MenuFrames
{
    /// <summary>Title, way back and a place for the rest, which begins 200 below the top.</summary>
    public static SceneObject Page(this UiKit ui, int titleId, Func<AnimationContller, ButtonExpansion, PiledPage> create, params ReadOnlySpan<Element> children)
    {
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var title = ui.Label(Kind.COM, titleId, Style.Screen, width: 800);
        var page = ui.Node("page", 1080, 1920, children);
        foreach (var part in new[] { UiKit.TopLeft(back, 28, 52), UiKit.TopLeft(title, 156, 64) }) part.SetParent(page, keepWorld: false);
        return ui.Screen(animation => create(animation, back), ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    /// <summary>A line that leads somewhere.</summary>
    public static ButtonExpansion Entry(this UiKit ui, string icon, Kind kind, int wordsId)
    {
        var (sign, words, next) = (ui.Icon(icon, 64, 0x5B4394, 0x86B80C), ui.Label(kind, wordsId, new TextStyle(42, 800), Tint.Text, 720), ui.Icon("next", 40, 0x7A4FD0));
        return ui.Pressable(ui.Surface(Surfaces.ListCell(Surfaces.Cell.Normal), 1024, 140, UiKit.At(sign, 0, .5f, 84), UiKit.At(words, 0, .5f, 510), UiKit.At(next, 1, .5f, -60)));
    }
}
