using Vortan.Data.Files;

namespace Vortan.Game.Ui;

/// <summary>Addresses that lead out of the game.</summary>
public static class Links
{
    /// <summary>A page that the settings name.</summary>
    public static string PageOf(string setting) => Whole(Master.common_setting.Text(setting));

    /// <summary>Pages of our own servers are named without their host.</summary>
    public static string Whole(string address) =>
        Uri.TryCreate(new Uri(Server.Config.DataServer), address, out var whole) ? whole.AbsoluteUri : "";

    /// <summary>Shows a page of the settings in the player's own browser.</summary>
    public static void OpenPage(SceneRoot root, string setting) => Visit(root, PageOf(setting));

    /// <summary>Shows a page in the player's own browser, or copies its address if there is no browser.</summary>
    public static void Visit(SceneRoot root, string address)
    {
        if (OpenOutside(root.World, address))
            return;
        root.World.FindService<IPlatform>()?.Clipboard = address;
        root.Run(root.Notice(Texts.Com.NoBrowser));
    }

    /// <summary>Shows a page in the player's own browser. Tables and pages may name anything: only the web is opened.</summary>
    public static bool OpenOutside(World world, string address)
    {
        if (
            Uri.TryCreate(address, UriKind.Absolute, out var target)
            && target.Scheme is "http" or "https"
            && world.FindService<IPlatform>()?.OpenExternal(world.FindService<PageDoor>()?.AddressOf(target) ?? target) == true
        )
            return true;
        Log.Warning($"'{address}' could not be opened in the browser.");
        return false;
    }
}
