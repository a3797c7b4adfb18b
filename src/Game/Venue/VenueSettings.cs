using System.Globalization;

namespace Vortan.Game.Venue;

/// <summary>Only where the game runs as a kiosk at an event, at which visitors take turns.</summary>
/// <param name="StaffPassword">Without one, staff pages stay closed.</param>
public sealed record VenueSettings(string StaffPassword)
{
    public static bool IsOn(World world) => world.FindService<VenueSettings>() != null;

    public static bool CheckPassWord(World world, string password) =>
        world.FindService<VenueSettings>() is { StaffPassword: not "" } settings && password == settings.StaffPassword;
}

/// <summary>The code on a visitor's card: the visitor's number, the language of the texts and that of the voices, with commas between.</summary>
public readonly record struct VenueCode(string PlayerId, LanguageKind View, LanguageKind Voice)
{
    private const int NumberLength = 10;

    public static VenueCode? Parse(string text) =>
        text.Split(',') is [var id, var view, var voice]
        && IsId(id)
        && LanguageOf(view) is { } viewKind
        && LanguageOf(voice) is { } voiceKind
        && voiceKind <= LanguageKind.English
            ? new VenueCode(id, viewKind, voiceKind)
            : null;

    /// <summary>Written like a visitor's code, but the number has another length.</summary>
    public static bool IsOfOtherKind(string text) => text.Split(',') is [var id, _, _] && !IsId(id) && IsNumber(id);

    private static bool IsId(string id) => id.Length == NumberLength && IsNumber(id);

    private static bool IsNumber(string id) => long.TryParse(id, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _);

    private static LanguageKind? LanguageOf(string name) =>
        Enum.TryParse<LanguageKind>(name, ignoreCase: true, out var kind) && kind != LanguageKind.None && Enum.IsDefined(kind)
            ? kind
            : null;
}
