using System.Security.Cryptography.X509Certificates;
using Glyphset.Runtime;
using Vortan.Backend.Players;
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

    /// <summary>How long a search waits for an opponent while other players are online. Alone, a player doesn't wait this long.</summary>
    public TimeSpan SearchTime { get; init; } = TimeSpan.FromSeconds(8);

    /// <summary>The clock by which the world lives.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Decides what draws and rewards bring.</summary>
    public Random Random { get; init; } = Random.Shared;

    /// <summary>Hears of each command before it is carried out. What it throws refuses that command, and while it waits, all do.</summary>
    public Action<Request>? OnCommand { get; init; }
}

/// <summary>Where clients find the servers, and which certificate to trust.</summary>
public sealed record ServerAddresses(string Host, int LoginPort, int GamePort, Uri Web, X509Certificate2 Authority)
{
    /// <summary>Base of the index, the master files and the bundles; ends with a slash.</summary>
    public string DataServer => $"{Web}data/";
    public string Maintenance => $"{Web}maintenance.json";
    public string Information => $"{Web}information";

    /// <summary>Base of the sign-in services; ends with a slash.</summary>
    public string SignIn => $"{Web}account/";

    /// <summary>{0} is the hashed account, {1} the language.</summary>
    public string Verification => $"{Web}login.php?u={{0}}&lang={{1}}";
}
