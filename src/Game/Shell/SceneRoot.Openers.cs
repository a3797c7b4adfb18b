namespace Vortan.Game.Shell;

/// <summary>Ways into the screens and dialogs that many others lead to.</summary>
public sealed partial class SceneRoot
{
    /// <summary>
    /// Leads to a screen that a button, a banner or a notice names, without a cover. Where there is none yet, the player is told so and stays.
    /// </summary>
    public IEnumerator Visit(string sceneTag, Action? onLoad = null)
    {
        if (Screens.Contains(sceneTag))
            yield return Go(sceneTag, onLoad, SceneChangeProductionType.None);
        else
            yield return this.Notice(Texts.Com.NotOpenYet);
    }
}
