namespace Vortan.Backend.Players;

/// <summary>What a player has done in the event of the seven stamps.</summary>
public sealed class Wishes
{
    /// <summary>Everything below belongs to this event; another one resets it.</summary>
    public int Event { get; set; }
    public bool IsGranted { get; set; }

    /// <summary>By friend: the last day on which the two swapped.</summary>
    public Dictionary<long, int> Swaps { get; set; } = [];

    /// <summary>How often each thing of the chest was found.</summary>
    public Dictionary<int, int> Found { get; set; } = [];
}

public sealed class Invitations
{
    /// <summary>The player who invited this one; 0 for none.</summary>
    public long InvitedBy { get; set; }
    public List<long> Guests { get; set; } = [];

    /// <summary>The last day on which a resident came with the player's code.</summary>
    public int VisitedDay { get; set; }
}
