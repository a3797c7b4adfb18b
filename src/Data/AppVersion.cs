namespace Vortan.Data;

public static class AppVersion
{
    private static readonly Version version = typeof(AppVersion).Assembly.GetName().Version!;

    /// <summary>The version of this build, for example "1.0.0".</summary>
    public static string Text { get; } = version.ToString(3);

    /// <summary>The version as servers write it: ten bits for the major part, and ten above them for the minor one.</summary>
    public static int Number { get; } = version.Major | version.Minor << 10;

    public static (int Major, int Minor) Read(int number) => (number & 0x3FF, number >> 10 & 0x3FF);

    public static bool IsOlderThan(int major, int minor) => version < new Version(major, minor);
}
