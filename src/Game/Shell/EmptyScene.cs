namespace Vortan.Game.Shell;

/// <summary>Stands between two screens while everything else is put away.</summary>
public sealed class EmptyScene : SceneBase
{
    [Screen("EmptyScene")]
    private static SceneObject View(UiKit ui) =>
        ScreenFrames.Attach(ui, ui.Node("canvas").Add(new Engine.UI.Canvas()), new EmptyScene { sceneType = SceneType.Etc });
}
