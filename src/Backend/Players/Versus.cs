using System.Text.Json.Serialization;
using Vortan.Api;

namespace Vortan.Backend.Players;

/// <summary>A player's battles against others: points and rank of the season, the cup, what was fought and what was said.</summary>
public sealed class Versus
{
    public int Season { get; set; }
    public int Points { get; set; }

    /// <summary>The points are only the season's head start: nothing has been fought in it.</summary>
    public bool IsIdle { get; set; }
    public short Rank { get; set; } = 1;

    /// <summary>The rank that the client knows: it decides about the limits that the client puts on the team.</summary>
    public short ToldRank { get; set; } = 1;
    public int BestPoints { get; set; }
    public short BestRank { get; set; } = 1;

    /// <summary>Ranks up to this one have been rewarded.</summary>
    public short RewardedRank { get; set; } = 1;
    public short Streak { get; set; }
    public int Wins { get; set; }

    /// <summary>The day of the last win; the first one of a day brings more.</summary>
    public int LastWinDay { get; set; }

    /// <summary>The day's wins by opponent, because only a few count in full. Key 0: over players who never began the battle.</summary>
    public Dictionary<long, int> ScarceWins { get; set; } = [];
    public int ScarceDay { get; set; }
    public List<PastSeason> Past { get; set; } = [];

    /// <summary>What the change of season brought. A lost answer must be given again.</summary>
    public SeasonNews? News { get; set; }

    /// <summary>The last player who came into this one's open room. They may still be there when the servers have restarted.</summary>
    public long? Guest { get; set; }

    public OpenVersus? Open { get; set; }
    public long LastBattle { get; set; }

    /// <summary>The newest first.</summary>
    public List<FoughtVersus> Battles { get; set; } = [];
    public CupRecord Cup { get; set; } = new();

    public List<BattleMessage> Messages { get; set; } = [];
    public long MessagesShownAt { get; set; }

    /// <summary>Praise by category.</summary>
    public Dictionary<int, int> Praise { get; set; } = [];

    /// <summary>What counts in the season's ranking.</summary>
    [JsonIgnore]
    public int RankingPoints => IsIdle ? 0 : Points;

    [JsonIgnore]
    public List<GoodFightPoint> PraisePoints => [.. Praise.Select(category => new GoodFightPoint(category.Key, category.Value))];
}

public sealed class PastSeason
{
    public int Season { get; set; }
    public int Points { get; set; }
    public short Rank { get; set; }
    public int Ranking { get; set; }
}

public sealed class SeasonNews
{
    public int Season { get; set; }
    public long ShownAt { get; set; }
    public List<RewardResult> RankRewards { get; set; } = [];
    public List<RewardResult> RankingRewards { get; set; } = [];

    /// <summary>Ranks that the player has from the start of the new season.</summary>
    public short HeadStart { get; set; }
    public List<RewardResult> HeadStartRewards { get; set; } = [];
}

/// <summary>A battle without a result so far. Without a shared id it has no opponent yet.</summary>
public sealed class OpenVersus
{
    public string Key { get; set; } = "";
    public short Type { get; set; }
    public long Start { get; set; }

    /// <summary>When the two players met; 0 for residents.</summary>
    public long MetAt { get; set; }
    public long Enemy { get; set; }
    public string EnemyName { get; set; } = "";
    public short EnemyRank { get; set; }
    public long Seed { get; set; }
    public string SharedId { get; set; } = "";
    public List<CharacterInfoMinimum> Own { get; set; } = [];
    public List<CharacterInfoMinimum> Others { get; set; } = [];
}

public sealed class FoughtVersus
{
    public long Id { get; set; }
    public short Result { get; set; }
    public int Points { get; set; }
    public bool IsReported { get; set; }
    public bool IsMessageSent { get; set; }

    /// <summary>The computer played on for the opponent.</summary>
    public bool IsShifted { get; set; }
    public int Message { get; set; } = -1;
    public int Praise { get; set; } = -1;

    /// <summary>What this player has said to the opponent, whose own entry may come later.</summary>
    public int SentMessage { get; set; } = -1;
    public int SentPraise { get; set; } = -1;
    public OpenVersus Battle { get; set; } = new();
}

public sealed class CupRecord
{
    public int Set { get; set; }
    public int Battles { get; set; }
    public int Wins { get; set; }

    /// <summary>Up to here their prizes have been given.</summary>
    public int PaidWins { get; set; }
    public int Streak { get; set; }
    public int BestStreak { get; set; }
    public int Points { get; set; }
    public int TicketDay { get; set; }
}
