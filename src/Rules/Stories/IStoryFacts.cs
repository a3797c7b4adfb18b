using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

/// <summary>How far a player is in one stage.</summary>
/// <param name="Challenges">One sign for each challenge, the first one last; "1" is done.</param>
public readonly record struct StageStatus(bool IsClear, int ClearCountToday, int ClearCountTotal, string Challenges = "");

/// <summary>A fighter as conditions of stages judge it.</summary>
/// <param name="Awakening">0 before the first awakening.</param>
public readonly record struct StoryFighter(int CharacterId, int Level, int Awakening = 0);

/// <summary>What the rules of stories have to know of a player. The client and the back end each answer from their own records.</summary>
public interface IStoryFacts
{
    /// <summary>Nothing for a stage that the player never fought.</summary>
    StageStatus? StatusOf(int stage);

    /// <summary>The episodes that exist for the player now.</summary>
    IReadOnlyList<StoryInfo> StoryInfosOf(StoryType type);

    bool IsModeOpen(int gameMode);

    /// <summary>When a key to an event works; nothing without the key.</summary>
    Period? KeyOf(int item);

    IEnumerable<StoryFighter> Fighters { get; }

    /// <summary>Whether the player has opened a stage before. Others are marked as new.</summary>
    bool HasSeen(int stage) => true;
}
