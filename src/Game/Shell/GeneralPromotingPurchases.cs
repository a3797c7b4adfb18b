namespace Vortan.Game.Shell;

/// <summary>
/// Knows when something may be offered to the player unasked. Screens close this gate while they show something of
/// their own, and a tutorial holds it closed. It opens with each arrival at home, and closes at the title.
/// </summary>
public sealed class GeneralPromotingPurchases : Component
{
    private HashSet<string> disableScenes = [];
    private int tutorialCount;

    public bool isPurchasesEnable { get; private set; }
    public bool isTutorial => tutorialCount > 0 || GeneralRoot.Instance.uiTutorial.isShow;

    /// <summary>No screen is open during which the tables allow no offer.</summary>
    public bool isPurchasesActiveScene =>
        SceneRoot.Instance is { activeScene: not (null or EmptyScene) } root && !root.IsAnyOpen(disableScenes);

    public void Initialize()
    {
        (isPurchasesEnable, tutorialCount) = (true, 0);
        disableScenes = [.. Master.promo_ng_scene.data.Select(static row => row.scene_name), SceneRoot.CommonErrorDialog];
    }

    public void SetPurchasesEnable(bool flag) => isPurchasesEnable = flag;

    /// <summary>Counts tutorials that lead through several screens. Home forgets those that never told their end.</summary>
    public void SetTutorial(bool flag) => tutorialCount = Math.Max(0, tutorialCount + (flag ? 1 : -1));

    public void Dispose() => (isPurchasesEnable, tutorialCount) = (false, 0);
}
