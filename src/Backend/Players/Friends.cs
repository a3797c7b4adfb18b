namespace Vortan.Backend.Players;

public sealed class Friends
{
    public List<long> All { get; set; } = [];

    /// <summary>Players who want to become friends.</summary>
    public List<long> Asking { get; set; } = [];

    /// <summary>Residents with a request from the player, and its time. They accept a little later.</summary>
    public Dictionary<long, long> AskedResidents { get; set; } = [];

    /// <summary>Residents who have fought against the player or as a partner, and when: they were online then.</summary>
    public Dictionary<long, long> Met { get; set; } = [];

    /// <summary>The last day on which a resident came to make friends.</summary>
    public long VisitedDay { get; set; }
}
