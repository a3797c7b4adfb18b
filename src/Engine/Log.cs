namespace Vortan.Engine;

public enum LogLevel
{
    Trace,
    Info,
    Warning,
    Error,
}

/// <summary>The engine's own log: few lines, each worth reading. Warnings and errors also go to the terminal.</summary>
public static class Log
{
    public static event Action<LogLevel, string>? Written;

    /// <summary>What only developers read who look for it. The text is made only while something listens.</summary>
    public static void Trace(Func<string> text) => Written?.Invoke(LogLevel.Trace, text());

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text, Exception? error = null) => Write(LogLevel.Error, error == null ? text : $"{text}: {error}");

    private static void Write(LogLevel level, string text)
    {
        if (level != LogLevel.Info)
            Print(text);
        Written?.Invoke(level, text);
    }

    private static void Print(string text)
    {
        try
        {
            Console.Error.WriteLine(text);
        }
        catch (IOException)
        {
            // The terminal may have been closed. The game goes on without it.
        }
    }
}
