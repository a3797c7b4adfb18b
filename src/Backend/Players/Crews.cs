namespace Vortan.Backend.Players;

/// <summary>
/// The crews that a player has founded. They stay here even under another captain, so that every change to one is stored with the
/// command that makes it.
/// </summary>
public sealed class Crews
{
    public List<Crew> All { get; set; } = [];
}

public sealed class Crew
{
    public string Name { get; set; } = "";
    public string Code { get; set; } = "";
    public byte EmblemKind { get; set; }
    public int Emblem { get; set; }
    public int Policy { get; set; }
    public byte Entry { get; set; }
    public string Text { get; set; } = "";
    public long FoundedAt { get; set; }
    public long Captain { get; set; }
    public bool HasEnded { get; set; }

    /// <summary>0 for a crew that ended before this was kept.</summary>
    public long EndedAt { get; set; }

    /// <summary>When the crew became open to all.</summary>
    public long OpenSince { get; set; }

    /// <summary>When a member, and the captain, were last here. Crews without visits end.</summary>
    public long SeenAt { get; set; }
    public long CaptainSeenAt { get; set; }

    /// <summary>When a member first came back after the crew was due to end.</summary>
    public long ForgottenAt { get; set; }

    /// <summary>When the crew went down to today's number of made-up visitors. 0 for an older crew that no member has visited since.</summary>
    public long FewVisitorsSince { get; set; }

    /// <summary>Players have taken the places of the made-up members, so no new made-up members come.</summary>
    public bool IsForPlayers { get; set; }

    /// <summary>Made-up players that the captain accepted or declined.</summary>
    public List<CrewStay> Stays { get; set; } = [];
    public List<long> Refused { get; set; } = [];

    /// <summary>The crew's rivals by season.</summary>
    public Dictionary<int, long> Rivals { get; set; } = [];
}

/// <summary>A player's time in the crew; it continues while <see cref="Until"/> is 0.</summary>
public sealed record CrewStay(long Who, long From, long Until = 0);

/// <summary>A player's own life in crews: who is in a crew is asked of its members.</summary>
public sealed class CrewLife
{
    /// <summary>0 for none.</summary>
    public long Crew { get; set; }
    public long JoinedAt { get; set; }
    public long Asked { get; set; }
    public long AskedAt { get; set; }
    public long FreeFrom { get; set; }

    /// <summary>A change that the player has not heard of yet.</summary>
    public byte News { get; set; }

    public int CheerDay { get; set; }
    public List<long> Cheered { get; set; } = [];
    public int CheersReceived { get; set; }

    /// <summary>Cheers of made-up mates are counted from here on.</summary>
    public long CheersHeardAt { get; set; }

    public int ReplyDay { get; set; }
    public int RepliesToday { get; set; }
    public List<CrewEntry> Log { get; set; } = [];
    public List<CrewReply> Replies { get; set; } = [];

    /// <summary>The season whose beginning the player has been told, and the crew whose rival they met in it.</summary>
    public int SeasonHeard { get; set; }
    public long RivalHeard { get; set; }

    /// <summary>By season, with the crew in which the player was last.</summary>
    public Dictionary<int, CrewSeason> Seasons { get; set; } = [];

    /// <summary>Work in a season for crews the player left before its end. It stays theirs.</summary>
    public Dictionary<int, List<CrewSeason>> Earlier { get; set; } = [];
}

public sealed record CrewEntry(long Id, long Time, int Kind, int Fighter, long Crew, int Series = 0);

public sealed record CrewReply(long Id, long Log, long Time, int Words);

/// <summary>A player's work for their crew in one season.</summary>
public sealed class CrewSeason
{
    public long Crew { get; set; }
    public int Battles { get; set; }
    public int Activity { get; set; }
    public int Finds { get; set; }

    /// <summary>Victories on the stages that a mission names.</summary>
    public int Stages { get; set; }

    /// <summary>Things that a mission names, from battles.</summary>
    public int Things { get; set; }

    /// <summary>For missions that were completed together.</summary>
    public int Bonus { get; set; }
    public List<int> Missions { get; set; } = [];
    public bool HasResult { get; set; }
}
