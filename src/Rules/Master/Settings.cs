using System.Globalization;

namespace Vortan.Rules.Master;

/// <summary>A row of a table of named settings.</summary>
public interface ISetting
{
    string value { get; }
}

public sealed partial class common_setting
{
    public sealed partial class Data : ISetting;
}

public sealed partial class guild_common_setting
{
    public sealed partial class Data : ISetting;
}

public sealed partial class matching_setting
{
    public sealed partial class Data : ISetting;
}

public static class Settings
{
    public static string Text<TRow>(this MasterTable<string, TRow> settings, string keyname, string missing = "")
        where TRow : MasterRow<string>, ISetting, new() => settings.GetData(keyname)?.value ?? missing;

    /// <summary>A whole number. The given one stands in for a setting that is missing or unreadable.</summary>
    public static int Number<TRow>(this MasterTable<string, TRow> settings, string keyname, int missing = 0)
        where TRow : MasterRow<string>, ISetting, new() =>
        int.TryParse(settings.GetData(keyname)?.value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : missing;
}
