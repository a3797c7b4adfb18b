using Vortan.Game.Scenario;
using Vortan.Game.Stories;

namespace Vortan.Game.Tutorial;

/// <summary>Stands between the story and one of its taught battles until the servers have opened it.</summary>
public sealed class SetupTutorialBattleScene : SceneBase
{
    private int storyId = -1;
    private bool isRetry;

    [Screen("SetupTutorialBattleScene")]
    private static SceneObject View(UiKit ui) =>
        ui.Screen(
            _ => new SetupTutorialBattleScene
            {
                sceneType = SceneType.Loading,
                isCheckReturnTitle = false,
                bgmState = (int)MenuSounds.BgmState.Skip,
            },
            ui.Night()
        );

    public override bool isNight => true;

    /// <param name="isRetry">The tutorial's stage of this battle has been stored already.</param>
    public void Setting(int storyId, bool isRetry) => (this.storyId, this.isRetry) = (storyId, isRetry);

    public override void DoneStart()
    {
        base.DoneStart();
        if (Master.story_master.GetData(storyId) is { } stage)
            Root.Run(Steps(stage));

        IEnumerator Steps(story_master.Data stage)
        {
            var battle = new LessonBattle(Root, stage, isRetry);
            yield return battle.Start();
            // Quick servers answer before this screen has quite begun, and the way into the ring waits for that.
            yield return battle.Entry;
            // Refused, and the player has been told why. They can try again from the title.
            if (Root is { isChange: false } && Root.activeScene == this)
                Root.ForceTitleBack();
        }
    }
}
