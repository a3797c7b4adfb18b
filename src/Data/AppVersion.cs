namespace Vortan.Data;

public static class AppVersion
{
    private static readonly Version version = typeof(AppVersion).Assembly.GetName().Version!;

    /// <summary>The version of this build, for example "1.0.0".</summary>
    public static string Text { get; } = version.ToString(3);

    public static bool IsOlderThan(int major, int minor) => version < new Version(major, minor);
}
