using Microsoft.AspNetCore.Connections;

namespace Vortan.Backend.Wire;

/// <summary>The lines of one port on which no player has entered. Only the newest stay: silent ones would take all places for ever.</summary>
sealed class Strangers
{
    public const int Most = 300;

    readonly List<ConnectionContext> lines = [];

    public async Task Watch(ConnectionContext line, ConnectionDelegate next)
    {
        Add(line);
        try
        {
            await next(line);
        }
        finally
        {
            Remove(line);
        }
    }

    public void Remove(ConnectionContext line)
    {
        lock (lines)
            lines.Remove(line);
    }

    void Add(ConnectionContext line)
    {
        ConnectionContext oldest;
        lock (lines)
        {
            lines.Add(line);
            if (lines.Count <= Most)
                return;
            oldest = lines[0];
            lines.RemoveAt(0);
        }
        oldest.Abort();
    }
}
