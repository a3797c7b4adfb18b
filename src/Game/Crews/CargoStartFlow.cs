namespace Vortan.Game.Crews;

/// <summary>Asks where the player stands and tells him what has changed, before he sees any screen of a crew.</summary>
public sealed class CargoStartFlow : SceneBase
{
    [Screen("CargoStartFlow")]
    private static SceneObject View(UiKit ui) =>
        ScreenFrames.Attach(ui, ui.Node("canvas").Add(new Engine.UI.Canvas()), new CargoStartFlow { sceneType = SceneType.Flow });

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            yield return CargoFunction.Refresh(Root);
            if (CargoFunction.NewsOf(World) is { } news)
                yield return Root.Notice(news);
            Root.CloseScene(closeTargetScene: this);
        }
    }
}
