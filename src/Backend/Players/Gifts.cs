using Vortan.Api;

namespace Vortan.Backend.Players;

/// <summary>Presents that wait, and those that were taken.</summary>
public sealed class Gifts
{
    public List<PresentBox> Waiting { get; set; } = [];
    public List<PresentBox> Taken { get; set; } = [];

    /// <summary>What came of the last ones that were taken, in case the answer gets lost.</summary>
    public List<PbRewardResult> Given { get; set; } = [];
    public long LastId { get; set; }
}

/// <summary>Days on which the player came, and what they wished for tomorrow.</summary>
public sealed class Logins
{
    public int LastDay { get; set; }
    public int Total { get; set; }
    public int InARow { get; set; }

    /// <summary>How many days of each beginner's bonus are done.</summary>
    public Dictionary<int, int> Beginner { get; set; } = [];

    /// <summary>The last calendar in which the player has lit a lantern, and how many burn there.</summary>
    public int Calendar { get; set; }
    public int Lanterns { get; set; }

    public int ComebackId { get; set; }
    public int ComebackDays { get; set; }
    public List<LoginBonusItem> Offered { get; set; } = [];
    public List<Item> Chosen { get; set; } = [];
}
