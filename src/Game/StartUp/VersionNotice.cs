using Vortan.Data;

namespace Vortan.Game.StartUp;

/// <summary>An older program does not get past this notice. Its button opens the page with the newer one.</summary>
internal static class VersionNotice
{
    public static IEnumerator Show(SceneRoot root)
    {
        var required = Player.Version;
        while (AppVersion.IsOlderThan(required.RomRequireMajorVersion, required.RomRequireMinorVersion))
        {
            yield return root.Ask<CommonErrorDialog>(dialog =>
                dialog.SetupNotice(Texts.Tit.UpdateFirst, () => Links.OpenOutside(root.World, Server.Config.StoreURL))
            );
            // While another error is shown, this one is refused at once.
            yield return null;
        }
    }
}
