using Vortan.Api;
using Vortan.Rules.Master;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Rules.Stories;

/// <summary>
/// What the story list shows. <see cref="CreatePartDataList"/> and <see cref="CreateEpisodeDataList(stStoryListInfo)"/> are all that a
/// screen needs; the steps in between serve screens that keep their numbers.
/// </summary>
public sealed class StoryListDataHelper(StoryFunction stories)
{
    private readonly QRCodeStoryFunction codes = new(stories);
    private readonly StoryListPartDataHelper parts = new(stories);
    private readonly StoryListEpisodeDataHelper episodes = new(stories);

    /// <summary>The parts of the main story, or the events of a tab.</summary>
    public List<StoryListPart> CreatePartDataList(
        StoryType storyType,
        DifficultyType difficulty,
        EventCategory category = default,
        RaidBoss? raidBoss = null
    )
    {
        var infos = stories.Facts.StoryInfosOf(storyType);
        var enabled = CreateEnableStoryNumbers(storyType, infos);
        var unlocked = CreateUnlockStoryNumbers(storyType, infos);
        return storyType == StoryType.Event
            ? parts.CreateEventPartDataList(category, raidBoss, enabled, unlocked)
            : parts.CreateMainPartDataList(difficulty, enabled, unlocked);
    }

    /// <summary>The episodes of a part, newest first, with those that are announced.</summary>
    public List<StoryListEpisode> CreateEpisodeDataList(stStoryListInfo info)
    {
        var infos = stories.Facts.StoryInfosOf(info.storyType);
        var chapters = CreateUnlockChapters(info, CreateUnlockStoryNumbers(info.storyType, infos));
        var suggestions = new List<Number>();
        DivideSuggestList(info, chapters, suggestions);
        var lastPart = infos.Count == 0 ? info.partId : infos.Max(static episode => episode.StoryPartId);
        return episodes.CreateEpisodeDataList(info.storyType, info.difficulty, info.partId, lastPart, chapters, suggestions);
    }

    /// <summary>The numbers that the list may show at all.</summary>
    public List<Number> CreateEnableStoryNumbers(StoryType storyType, IReadOnlyList<StoryInfo> infos) =>
        CreateNumbers(storyType, infos, isUnlock: false);

    public List<Number> CreateUnlockStoryNumbers(StoryType storyType, IReadOnlyList<StoryInfo> infos) =>
        CreateNumbers(storyType, infos, isUnlock: true);

    public static List<Number> GetUnlockChapters(stStoryListInfo info, IEnumerable<Number> unlocked) =>
        [.. unlocked.Where(number => number.difficulty == info.difficulty && number.partId == info.partId)];

    public List<Number> CreateUnlockChapters(stStoryListInfo info, IEnumerable<Number> unlocked)
    {
        var chapters = GetUnlockChapters(info, unlocked);
        if (info.storyType == StoryType.Event)
            RemoveInvisibleChapters(info, chapters);
        return chapters;
    }

    /// <summary>Leaves out events of other tabs, and what is told once.</summary>
    public void RemoveInvisibleChapters(stStoryListInfo info, List<Number> chapters) =>
        chapters.RemoveAll(number =>
            stories.GetEventStoryData(number.partId) is { } tale
            && (tale.story_event_tab_group_id != (int)info.eventCategory || codes.IsClearRisingBattle(number))
        );

    /// <summary>Adds the announced episodes, and remembers which they are.</summary>
    public void DivideSuggestList(stStoryListInfo info, List<Number> chapters, List<Number> suggestions)
    {
        if (info.storyType != StoryType.Event)
            return;
        foreach (var soon in stories.GetSuggestEpisodeList(info.partId, info.difficulty))
        {
            if (!chapters.Exists(number => Number.Equal(number, soon)))
                chapters.Add(soon);
            suggestions.Add(soon);
        }
    }

    private List<Number> CreateNumbers(StoryType storyType, IReadOnlyList<StoryInfo> infos, bool isUnlock)
    {
        var numbers = stories.GetNumbers(storyType, infos, isUnlock, isClear: false);
        if (storyType != StoryType.Event)
            return numbers;
        if (!isUnlock)
            numbers.AddRange(stories.GetDopNumbers(infos));
        return codes.RemoveNumbers(numbers);
    }
}
