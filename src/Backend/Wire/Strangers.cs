using Microsoft.AspNetCore.Connections;

namespace Vortan.Backend.Wire;

/// <summary>
/// The lines of one port on which no player has entered. Only the newest stay: silent ones would take all places for ever. Lines that have
/// asked for something have places of their own, so that silent ones cut no download.
/// </summary>
internal sealed class Strangers
{
    public const int Most = 300,
        MostHeard = 600,
        MostOfHome = 100;

    private readonly List<ConnectionContext> lines = [],
        heard = [];

    /// <summary>All lines of each home, also those on which players have entered.</summary>
    private readonly Dictionary<HomeNetwork, int> homes = [];

    public async Task Watch(ConnectionContext line, ConnectionDelegate next)
    {
        ConnectionContext? oldest;
        var home = HomeNetwork.Of(line);
        lock (lines)
        {
            var others = homes.GetValueOrDefault(home);
            if (others >= MostOfHome && !home.IsHere)
            {
                line.Abort();
                return;
            }
            homes[home] = others + 1;
            oldest = Place(lines, line, Most);
        }
        oldest?.Abort();
        try
        {
            await next(line);
        }
        finally
        {
            Remove(line);
            lock (lines)
                if (--homes[home] == 0)
                    homes.Remove(home);
        }
    }

    public void Remove(ConnectionContext line)
    {
        lock (lines)
            _ = lines.Remove(line) || heard.Remove(line);
    }

    /// <param name="id">Of a line on which a request has come.</param>
    public void Hear(string id)
    {
        ConnectionContext? oldest = null;
        lock (lines)
            if (lines.Find(line => line.ConnectionId == id) is { } line)
            {
                lines.Remove(line);
                oldest = Place(heard, line, MostHeard);
            }
        oldest?.Abort();
    }

    /// <returns>The line that has to make room.</returns>
    private static ConnectionContext? Place(List<ConnectionContext> places, ConnectionContext line, int most)
    {
        places.Add(line);
        if (places.Count <= most)
            return null;
        var oldest = places[0];
        places.RemoveAt(0);
        return oldest;
    }
}
