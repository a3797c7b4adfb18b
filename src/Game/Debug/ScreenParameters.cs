using System.Globalization;
using System.Reflection;

namespace Vortan.Game.Debug;

/// <summary>
/// Sets a screen up from typed words: <c>TitlePlateDetail 3</c> calls <c>Setup(3)</c>. Takes numbers, words, switches and named values.
/// Screens that need more open without a set-up.
/// </summary>
internal static class ScreenParameters
{
    public static void Give(SceneBase screen, string[] words)
    {
        if (words.Length == 0)
            return;
        foreach (var setup in screen.GetType().GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
        {
            var wanted = setup.GetParameters();
            if (!setup.Name.StartsWith("Set") || setup.IsSpecialName || wanted.Length < words.Length)
                continue;
            var values = wanted
                .Select((one, place) => place < words.Length ? Read(words[place], one.ParameterType) : one.DefaultValue)
                .ToArray();
            if (values.Take(words.Length).Contains(null) || values.Contains(DBNull.Value))
                continue;
            setup.Invoke(screen, values);
            return;
        }
        Log.Warning($"{screen.sceneTag} cannot be set up with {string.Join(' ', words)}.");
    }

    /// <summary>Null if the word doesn't fit the type.</summary>
    private static object? Read(string word, Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum)
            return Enum.TryParse(type, word, ignoreCase: true, out var named) ? named : null;
        if (!typeof(IConvertible).IsAssignableFrom(type))
            return null;
        try
        {
            return Convert.ChangeType(word, type, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            return null;
        }
    }
}
