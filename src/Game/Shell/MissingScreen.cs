using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Ui;
using Vortan.Look;

namespace Vortan.Game.Shell;

/// <summary>Stands in for a screen that nobody has built yet.</summary>
public sealed class MissingScreen : SceneBase
{
    public static SceneObject View(UiKit ui, string tag)
    {
        var back = ui.Button("Back", icon: "back");
        var box = ui.Surface(Surfaces.Paper(), 860, 460, ui.Column(40, ui.Label(tag, Style.Screen, Tint.Ink, 700, Align.Center), ui.Paragraph("This place is not open yet.", 700, align: Align.Center), back));
        var root = ui.Screen(animation => new MissingScreen { sceneType = SceneType.Standalone, animationContller = animation }, box);
        var screen = root.Get<MissingScreen>()!;
        back.onClick += screen.GoBack;
        return root;
    }

    private void GoBack()
    {
        if (piledSceneIndex >= 0) SceneCloseAction();
        else Root.ChangeScene(Root.beforeSceneTag == sceneTag ? "Home" : Root.beforeSceneTag);
    }
}
