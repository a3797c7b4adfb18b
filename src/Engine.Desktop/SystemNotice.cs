using System.ComponentModel;
using System.Diagnostics;

namespace Vortan.Engine.Desktop;

/// <summary>Notices of the system. Linux desktops have a command for them.</summary>
internal static class SystemNotice
{
    public static void Show(string program, string title, string message)
    {
        try
        {
            Process.Start("notify-send", ["--app-name", program, "--", title, message]).Dispose();
        }
        catch (Win32Exception)
        {
            Log.Info("This desktop shows no notices.");
        }
    }
}
