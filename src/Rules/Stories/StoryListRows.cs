using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

/// <summary>How often something was played and may be. A limit below 1 is none.</summary>
public readonly record struct UsageLimit(int limitTodayMax, int limitTodayNow, int limitTotalMax, int limitTotalNow)
{
    public static readonly UsageLimit None = new(-1, 0, -1, 0);

    /// <summary>Plays that are left, <see cref="int.MaxValue"/> without a limit.</summary>
    public int LeftToday => LeftOf(limitTodayMax, limitTodayNow);
    public int LeftInTotal => LeftOf(limitTotalMax, limitTotalNow);
    public int Left => Math.Min(LeftToday, LeftInTotal);
    public bool IsLimitedToday => LeftToday == 0;
    public bool IsLimitedTotal => LeftInTotal == 0;
    public bool IsOver => Left == 0;

    /// <summary>Of two limits that both hold, whichever ends first.</summary>
    public UsageLimit And(UsageLimit other)
    {
        var (day, all) = (LeftToday <= other.LeftToday ? this : other, LeftInTotal <= other.LeftInTotal ? this : other);
        return new(day.limitTodayMax, day.limitTodayNow, all.limitTotalMax, all.limitTotalNow);
    }

    /// <summary>Each limit that this one has shows at most what is left of the other one.</summary>
    public UsageLimit Within(UsageLimit other)
    {
        var day = limitTodayMax >= 1 && other.LeftToday < LeftToday ? other : this;
        var all = limitTotalMax >= 1 && other.LeftInTotal < LeftInTotal ? other : this;
        return new UsageLimit(day.limitTodayMax, day.limitTodayNow, all.limitTotalMax, all.limitTotalNow).TodayWithinTotal();
    }

    /// <summary>Shows at most as many plays today as there are left in total.</summary>
    public UsageLimit TodayWithinTotal() =>
        limitTodayMax >= 1 && LeftInTotal < LeftToday ? this with { limitTodayMax = limitTotalMax, limitTodayNow = limitTotalNow } : this;

    private static int LeftOf(int limit, int used) => limit < 1 ? int.MaxValue : Math.Max(0, limit - used);
}

/// <summary>The giant that all players fight together.</summary>
public readonly record struct RaidBoss(int storyMasterId, long health, long healthMax)
{
    public static readonly RaidBoss None = new(-1, 0, 0);
    public bool IsAlive => storyMasterId >= 0 && health > 0;
}

/// <summary>Everything that a list shows of one stage.</summary>
public sealed record StoryListEpisode
{
    /// <summary>Nothing for the row that announces what comes next.</summary>
    public StoryFunction.Number? number { get; init; }
    public int storyMasterId { get; init; } = -1;
    public string numberName { get; init; } = "";
    public string titleName { get; init; } = "";
    public bool isClear { get; init; }

    /// <summary>A scene without a battle.</summary>
    public bool isDemoStory { get; init; }
    public int challengeClearCount { get; init; }
    public int challengeMax { get; init; }
    public bool isNew { get; init; }

    /// <summary>What the stage waits for, in words; empty for one that can be played.</summary>
    public string playableCondition { get; init; } = "";
    public int playableNowValue { get; init; }
    public int playableMaxValue { get; init; }
    public bool isLock => playableNowValue < playableMaxValue;

    public int costStamina { get; init; }
    public bool isLimitOver { get; init; }
    public UsageLimit usageLimit { get; init; } = UsageLimit.None;
    public bool isHighDifficulty { get; init; }

    /// <summary>The strength that a party should have.</summary>
    public int recommendTotalPower { get; init; }

    /// <summary>The boss on the episode's row; -1 for none.</summary>
    public int opponentId { get; init; } = -1;

    /// <summary>The name of a picture that stands in the boss's place.</summary>
    public string picture { get; init; } = "";

    /// <summary>What drops for a while only.</summary>
    public IReadOnlyList<RewardIconParam> limitedItemList { get; init; } = [];
}

/// <summary>What plays over the picture of an event.</summary>
public enum StoryPartGlint
{
    None,
    Shine,
    Sparkle,
    Thunder,
}

/// <summary>Everything that a list shows of a part of the main story, or of an event.</summary>
public sealed record StoryListPart
{
    public required StoryFunction.Number number { get; init; }
    public required string titleName { get; init; }
    public bool isAllClear { get; init; }
    public int challengeClearCount { get; init; }
    public int challengeMax { get; init; }

    /// <summary>Its banner, -1 for none.</summary>
    public int creativeId { get; init; } = -1;
    public bool isNew { get; init; }

    /// <summary>When the event ends, in Unix milliseconds; nothing for parts that stay.</summary>
    public long? limitTime { get; init; }
    public UsageLimit usageLimit { get; init; } = UsageLimit.None;
    public bool isLock { get; init; }

    /// <summary>What a closed event waits for, in words.</summary>
    public string playableCondition { get; init; } = "";

    /// <summary>What else there is to say, in words.</summary>
    public string note { get; init; } = "";

    public StoryPartGlint effect { get; init; }

    /// <summary>Episodes were added since the event began, and the player has not opened them.</summary>
    public bool existsNewStory { get; init; }

    /// <summary>There is something new to try in the Tower.</summary>
    public bool showAttention { get; init; }

    /// <summary>On a map only one way counts, so its tasks have no sum.</summary>
    public bool isViewChallengeCount { get; init; }
    public RaidBoss raidData { get; init; } = RaidBoss.None;

    /// <summary>Rarer than the others, and edged with gold.</summary>
    public bool isSpecialItem { get; init; }
    public IReadOnlyList<RewardIconParam> limitedItemList { get; init; } = [];
}

/// <summary>What the player has chosen on the list.</summary>
public readonly record struct stStoryListInfo(StoryType storyType, DifficultyType difficulty, int partId, EventCategory eventCategory);
