using Vortan.Game.Items;

namespace Vortan.Game.Shell;

/// <summary>Telling the player what he got, from everywhere.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Tells the player everything that was recorded under a tag. The screen below waits meanwhile.</summary>
    public IEnumerator ItemGetProc(string tag, string customDialogMessage = "", DialogItemAcquisitionDialog.OverrideEnTankViewParameter? overrideEnTankViewParameter = null)
    {
        using (General.SubCast.ActiveScope())
            yield return new ItemGetFlow(this, tag) { customDialogMessage = customDialogMessage, overrideEnTankViewParameter = overrideEnTankViewParameter }.Run();
        General.UIHeader.Refresh();
    }
}
