namespace Vortan.Game.Shell;

/// <summary>
/// Knows when something may be offered to the player that he did not ask for. Screens close this gate while they show something of
/// their own, and a tutorial holds it closed as long as it runs. It opens on the first arrival at home, and closes at the title.
/// </summary>
public sealed class GeneralPromotingPurchases : Component
{
    public bool isPurchasesEnable { get; private set; }
    public bool isTutorial => GeneralRoot.Instance.uiTutorial.isShow;

    /// <summary>A menu is open and nothing lies over it.</summary>
    public bool isPurchasesActiveScene =>
        SceneRoot.Instance
            is { piledScene: null, isOpenSceneNow: false, activeScene.sceneType: SceneType.Menu or SceneType.Home or SceneType.MenuOnly };

    public void Initialize() => isPurchasesEnable = true;

    public void Dispose() => isPurchasesEnable = false;
}
