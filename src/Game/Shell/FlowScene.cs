namespace Vortan.Game.Shell;

/// <summary>
/// Shows nothing itself. It lies over the present screen, leads the player from one question or piece of news to the next, and
/// closes when nothing is left.
/// </summary>
public abstract class FlowScene : SceneBase
{
    protected FlowScene() => sceneType = SceneType.Flow;

    protected static SceneObject Build(UiKit ui, FlowScene flow) => ScreenFrames.Attach(ui, ui.Node("canvas").Add(new Canvas()), flow);

    protected abstract IEnumerator Steps();

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Way());

        IEnumerator Way()
        {
            // By themselves, so that it closes also when they fail.
            yield return Run(Steps());
            Root.CloseScene(closeTargetScene: this);
        }
    }
}
