namespace Vortan.Game.Tutorial;

/// <summary>Stores how far the first tutorial has come. Nothing can be touched meanwhile, and it closes by itself.</summary>
public sealed class UpdateTutorialFlow : SceneBase
{
    private int groupId;

    [Screen("UpdateTutorialFlow")]
    private static SceneObject View(UiKit ui) =>
        ScreenFrames.Attach(ui, ui.Node("canvas").Add(new Engine.UI.Canvas()), new UpdateTutorialFlow { sceneType = SceneType.Flow });

    public void Setting(int groupId) => this.groupId = groupId;

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Root.UpdateTutorialGroupProc(groupId);
            Root.CloseScene(closeTargetScene: this);
        }
    }
}
