using Vortan.Api;

namespace Vortan.Backend.Players;

/// <summary>What other players see, and values without another place.</summary>
public sealed class Profile
{
    /// <summary>0 as long as the client has only logged in.</summary>
    public long CreatedAt { get; set; }
    public string Name { get; set; } = "";
    public long NamedAt { get; set; }
    public byte Language { get; set; }
    public int Title { get; set; }
    public HashSet<long> ReadLetters { get; set; } = [];

    /// <summary>The day on which a daily letter was last read.</summary>
    public Dictionary<long, int> DailyLetters { get; set; } = [];

    /// <summary>The day on which any letter was last read.</summary>
    public int LetterDay { get; set; }
    public long SkyPoints { get; set; }
    public AvatarStatus Avatar { get; set; } = new();

    /// <summary>By fighter; the tables' style counts for all others.</summary>
    public Dictionary<int, int> BattleStyles { get; set; } = [];

    /// <summary>When stamina will be full again.</summary>
    public long StaminaFullAt { get; set; }
    public int Recoveries { get; set; }
    public int RecoveryDay { get; set; }
}

/// <summary>Small flags that the client keeps here under names of its own.</summary>
public sealed class KeyValues
{
    public Dictionary<string, string> All { get; set; } = [];
}
