namespace Glyphset.Runtime;

public enum LogLevel
{
    Debug,
    Info,
    Warning,
    Error,
}

public sealed record LogEvent(LogLevel Level, string Message)
{
    public DateTime Time { get; } = DateTime.Now;
}

public interface LogAppender
{
    /// <summary>At most one appender of each signature is registered.</summary>
    string Signature { get; }
    void DispatchEvent(LogEvent ev);
}

public sealed class ConsoleLogAppender : LogAppender
{
    public string Signature => "Console";

    public void DispatchEvent(LogEvent ev) => Console.Error.WriteLine($"[{ev.Level}] {ev.Time} {ev.Message}");
}

/// <summary>The network's own log. It tells what happened to connections, never what was said on them.</summary>
public static class Logger
{
    private static volatile LogAppender[] s_appenders = [new ConsoleLogAppender()];

    public static void Info(string msg) => Dispatch(LogLevel.Info, msg);

    public static void Warn(string msg) => Dispatch(LogLevel.Warning, msg);

    public static void Error(string msg) => Dispatch(LogLevel.Error, msg);

    public static void AddAppender(LogAppender appender)
    {
        lock (typeof(Logger))
            s_appenders = [.. s_appenders.Where(other => other.Signature != appender.Signature), appender];
    }

    private static void Dispatch(LogLevel level, string msg)
    {
        foreach (var appender in s_appenders)
            try
            {
                appender.DispatchEvent(new LogEvent(level, msg));
            }
            catch (Exception)
            { /* A log that cannot be written must not end the connection that it tells of. */
            }
    }
}
