using Glyphset.Runtime;
using Glyphset.Runtime.IO;
using Vortan.Backend.Players;
using Vortan.Backend.Web;
using Vortan.Rules;

namespace Vortan.Backend;

public sealed class ServerOptions
{
    public required WorldContent Content { get; init; }

    /// <summary>Where accounts and certificates are kept.</summary>
    public required string Folder { get; init; }

    /// <summary>With what a new player begins.</summary>
    public StartProfile Start { get; init; }

    /// <summary>The same for the device on which a player begins, where it has a choice of its own.</summary>
    public Func<string, StartProfile?> StartOn { get; init; } = static _ => null;

    /// <summary>Whether players who start with a collection also lead a crew.</summary>
    public bool StartsInCrews { get; init; }

    public const string UsualMasterKey = "ninewindsonesky!";

    /// <summary>The 16 characters with which the master files are enciphered; the client needs the same.</summary>
    public string MasterKey { get; init; } = UsualMasterKey;

    /// <summary>How the game is registered at the sign-in services, which these servers play too.</summary>
    public SignInSettings SignIn { get; init; } = new();

    /// <summary>The name or address by which other machines reach these servers. Null: they serve this machine only.</summary>
    public string? Host { get; init; }

    /// <summary>0 takes any free port.</summary>
    public int LoginPort { get; init; }
    public int GamePort { get; init; }
    public int DataPort { get; init; }

    /// <summary>The first of the relay's ports.</summary>
    public int RelayPort { get; init; }

    /// <summary>Whether pages, tables and bundles are encrypted, too.</summary>
    public bool EncryptsPages { get; init; }

    /// <summary>How long a search waits for an opponent while other players are online. Alone, a player doesn't wait this long.</summary>
    public TimeSpan SearchTime { get; init; } = TimeSpan.FromSeconds(8);

    /// <summary>Clients stay out while it is on.</summary>
    public Maintenance Maintenance { get; init; } = new();

    /// <summary>The clock by which the world lives.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Decides what draws and rewards bring.</summary>
    public Random Random { get; init; } = Random.Shared;

    /// <summary>Hears of each command before it is carried out. What it throws refuses that command, and while it waits, all do.</summary>
    public Action<Request>? OnCommand { get; init; }
}

/// <summary>Where clients find the servers.</summary>
/// <param name="Mark">By which they know them: see <see cref="CertStore.Mark"/>.</param>
public sealed record ServerAddresses(string Host, int LoginPort, int GamePort, Uri Web, string Mark)
{
    /// <summary>Servers in a program of their own have their ports side by side, so that a router needs one rule.</summary>
    public const int UsualPort = 34210,
        Ports = 90,
        LastPort = ushort.MaxValue - Ports + 1;

    /// <summary>What friends write behind --connect: the host, the first port unless it is the usual one, and the mark.</summary>
    public string Line => LineTo(Web.Host);

    /// <summary>The same for players on the servers' machine. Few routers lead their home's own address back inside.</summary>
    public string LineHere => LineTo(Servers.Host);

    private string LineTo(string host) => $"{host}{(LoginPort == UsualPort ? "" : $":{LoginPort}")}#{Mark}";

    public static ServerAddresses Parse(string line)
    {
        if (
            Uri.TryCreate($"tcp://{line}", UriKind.Absolute, out var place)
            && place is { Host: not "", UserInfo: "", PathAndQuery: "" or "/", Port: -1 or (> 0 and <= LastPort) }
            && place.Fragment is ['#', .. { Length: CertStore.MarkDigits } mark]
            && mark.All(char.IsAsciiHexDigit)
        )
        {
            var port = place.IsDefaultPort ? UsualPort : place.Port;
            return new(place.IdnHost, port, port + 1, new UriBuilder("https", place.IdnHost, port + 2).Uri, mark.ToUpperInvariant());
        }
        throw new FormatException(
            $"--connect takes the line that the servers print, for example play.example.org#{new string('A', CertStore.MarkDigits)}."
        );
    }

    /// <summary>Base of the index, the master files and the bundles; ends with a slash.</summary>
    public string DataServer => $"{Web}data/";
    public string Maintenance => $"{Web}maintenance.json";
    public string Information => $"{Web}information";

    /// <summary>Base of the sign-in services; ends with a slash.</summary>
    public string SignIn => $"{Web}account/";

    /// <summary>{0} is the hashed account, {1} the language.</summary>
    public string Verification => $"{Web}login.php?u={{0}}&lang={{1}}";
}
