/*
 * Shows HomeDirectionFlow for the first id of a list and hands it a callback that opens this scene
 * again with the rest, so the list shrinks by one per round until an empty one leads on through
 * ChangeNewDayScene.
 */
using Vortan.Game.LoginBonus;
using Vortan.Game.Scenario;

namespace Vortan.Game.Home;

/// <summary>Introduces one new fighter after the other on the way home, each once.</summary>
public sealed class HomeDirectionNotice : SceneBase
{
    private List<int> battlePreviewOrderIds = [];

    [Screen("HomeDirectionNotice")]
    private static SceneObject View(UiKit ui) =>
        ui.Screen(_ => new HomeDirectionNotice { sceneType = SceneType.Loading, bgmState = (int)MenuSounds.BgmState.Skip }, ui.Night());

    public override bool isNight => true;

    public void Setting(List<int> ids) => battlePreviewOrderIds = ids;

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            while (!isSceneBaseDoneStart)
                yield return null;
            // [7, 9] gives id 7 and others [9], then id 9 and others []. Without a call of Setting
            // the list is empty too.
            if (battlePreviewOrderIds is not [var id, .. var others])
            {
                Root.ChangeNewDayScene(isCheckLoginBonus: false);
                yield break;
            }
            var root = Root;
            root.Open<HomeDirectionFlow>(page => page.Setting(id, ShowOthers));

            void ShowOthers() => root.Open<HomeDirectionNotice>(page => page.Setting(others));
        }
    }
}
