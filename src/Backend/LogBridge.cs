using System.Net.Sockets;
using LogLevel = Microsoft.Extensions.Logging.LogLevel;

namespace Vortan.Backend;

/// <summary>Brings the server library's warnings to the game's own log.</summary>
internal sealed class LogBridge : ILoggerProvider, ILogger
{
    public ILogger CreateLogger(string category) => this;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel level) => level >= LogLevel.Warning;

    public void Dispose() { }

    public void Log<TState>(LogLevel level, EventId id, TState state, Exception? error, Func<TState, Exception?, string> format)
    {
        // A client's line broke off, in the middle of a download for example.
        if (error is IOException { InnerException: SocketException })
            return;
        if (level >= LogLevel.Error)
            Engine.Log.Error(format(state, error), error);
        else if (IsEnabled(level))
            Engine.Log.Warning(format(state, error));
    }
}
