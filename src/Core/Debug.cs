using Vortan.Engine;

namespace Vortan.Core;

/// <summary>
/// Notes for developers, such as failed look-ups. They are dropped unless a listener is set; what a player's log must show is written
/// with <see cref="Log"/>.
/// </summary>
public static class Debug
{
    public static event Action<LogLevel, string>? Written;

    public static void Log(object? text) => Written?.Invoke(LogLevel.Info, $"{text}");

    public static void LogWarning(object? text) => Written?.Invoke(LogLevel.Warning, $"{text}");

    public static void LogError(object? text) => Written?.Invoke(LogLevel.Error, $"{text}");

    public static void Assert(bool condition, object? text)
    {
        if (!condition)
            LogError(text);
    }
}
