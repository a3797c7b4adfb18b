namespace Vortan.Game.Tutorial;

/// <summary>Stores how far the first tutorial has come. Nothing can be touched meanwhile, and it closes by itself.</summary>
public sealed class UpdateTutorialFlow : FlowScene
{
    private int groupId;

    [Screen("UpdateTutorialFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new UpdateTutorialFlow());

    public void Setting(int groupId) => this.groupId = groupId;

    protected override IEnumerator Steps() => Root.UpdateTutorialGroupProc(groupId);
}
