namespace Vortan.Game.Shell;

/// <summary>
/// Knows when something may be offered to the player unasked. Screens close this gate while they show something of
/// their own, and a tutorial holds it closed as long as it runs. It opens on the first arrival at home, and closes at the title.
/// </summary>
public sealed class GeneralPromotingPurchases : Component
{
    private HashSet<string> disableScenes = [];

    public bool isPurchasesEnable { get; private set; }
    public bool isTutorial => GeneralRoot.Instance.uiTutorial.isShow;

    /// <summary>No screen is open during which the tables allow no offer.</summary>
    public bool isPurchasesActiveScene =>
        SceneRoot.Instance is { activeScene: not (null or EmptyScene) } root && !root.IsAnyOpen(disableScenes);

    public void Initialize()
    {
        isPurchasesEnable = true;
        disableScenes = [.. DataBaseRoot.Original.promo_ng_scene.data.Select(static row => row.scene_name), SceneRoot.CommonErrorDialog];
    }

    public void Dispose() => isPurchasesEnable = false;
}
