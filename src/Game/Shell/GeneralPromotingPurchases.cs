namespace Vortan.Game.Shell;

/// <summary>
/// Knows when something may be offered to the player that he did not ask for. Screens close this gate while they show something of
/// their own, and a tutorial holds it closed as long as it runs. It opens on the first arrival at home, and closes at the title.
/// </summary>
public sealed class GeneralPromotingPurchases : Component
{
    private int tutorialCount;

    public bool isPurchasesEnable { get; private set; }
    public bool isTutorial => tutorialCount > 0 || GeneralRoot.Instance.uiTutorial.isShow;

    /// <summary>A menu is open and nothing lies over it.</summary>
    public bool isPurchasesActiveScene =>
        SceneRoot.Instance
            is { piledScene: null, isOpenSceneNow: false, activeScene.sceneType: SceneType.Menu or SceneType.Home or SceneType.MenuOnly };

    public void Initialize() => (isPurchasesEnable, tutorialCount) = (true, 0);

    public void Dispose() => (isPurchasesEnable, tutorialCount) = (false, 0);

    public void SetTutorial(bool isBegin) => tutorialCount = Math.Max(0, tutorialCount + (isBegin ? 1 : -1));
}
