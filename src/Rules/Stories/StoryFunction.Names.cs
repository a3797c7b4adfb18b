/*
 * Turns numbers and table rows into the texts that a player reads. The methods choose a kind of
 * text and an id, mostly by story type or by the kind of event, and pass them to Word, which looks
 * them up in Dictionary and fills in the values. Longer titles are put together from the shorter
 * names, and an empty name makes the caller drop it or fall back to another. Without a Dictionary
 * the lookups give empty texts, so callers must not take an empty name as proof that a stage is
 * missing.
 */
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Rules.Stories;

// What stages, parts and events are called.
public sealed partial class StoryFunction
{
    private const int FirstDifficulty = 501;

    /// <summary>How an event's episodes are numbered.</summary>
    public enum EpisodeType
    {
        /// <summary>
        /// Has the value 0, and PlainToo 1. GetEpisodeNumberName counts plain episodes by these
        /// bare numbers, so neither may move.
        /// </summary>
        Plain,
        PlainToo,
        Extra = 9,
        ByLevel = 10,
        Special = 11,
    }

    /// <summary>The player's language. Without it names are empty, which is all that the back end needs.</summary>
    public LanguageMasterData? Dictionary { get; init; }

    /// <summary>Writes a date of the tables as the player reads it.</summary>
    public Func<string, string> DateText { get; init; } = static date => date;

    /// <summary>
    /// Texts of difficulties follow one another from 501, so a difficulty of value 2 reads text
    /// 503. Values outside the range, such as _MAX_, fall back to 501.
    /// </summary>
    public string GetDifficultyName(DifficultyType difficulty) =>
        Word(Kind.STR, FirstDifficulty + (difficulty is > DifficultyType.NORMAL and < DifficultyType._MAX_ ? (int)difficulty : 0));

    public string GetPartNumberName(Number number) => Word(Texts.Str.PartN, number.partId);

    /// <summary>
    /// Main and side stories share one kind of text and are kept apart by offsets: part 3 is text
    /// 103 in the main story and 2003 in a side story. Events name their text in their own row.
    /// </summary>
    public string GetPartTitleName(Number number) =>
        Word(
            Kind.STORY_GROUP_NAME,
            number.storyType switch
            {
                StoryType.Main => number.partId + 100,
                StoryType.Sub => number.partId + 2000,
                StoryType.Event => GetEventStoryData(number.partId)?.story_event_group_name_id ?? None,
                _ => None,
            }
        );

    /// <summary>Empty for episodes that are known by their title alone.</summary>
    public string GetEpisodeNumberName(Number number)
    {
        if (number.storyType == StoryType.Main)
            return Word(Texts.Str.ChapterShort, number.chapterId) + Word(Texts.Str.EpisodeShort, number.episodeId);
        if (number.storyType != StoryType.Event || tables.Find(number)?.Group is not { } row)
            return "";
        // Extra episodes go on counting after the plain ones of the same event, so those are
        // subtracted: with 5 plain episodes, episode 7 is shown as extra 2.
        return (EpisodeType)row.story_event_type switch
        {
            EpisodeType.Plain or EpisodeType.PlainToo => Word(Texts.Str.EpisodeShort, number.episodeId),
            EpisodeType.Extra => Word(
                Texts.Str.ExtraNumber,
                number.episodeId - tables.OfGroup(number.partId).Count(static episode => episode.Group!.story_event_type is 0 or 1)
            ),
            EpisodeType.ByLevel => Word(Texts.Str.EpisodeAtLevel, number.episodeId, HighestLevel(number)),
            EpisodeType.Special => Word(Texts.Str.SpecialNumber, number.episodeId),
            _ => "",
        };
    }

    public string GetEpisodeTitleName(Number number)
    {
        // The mode is looked up for events only, since partId is an event's group id just there.
        var mode = number.storyType == StoryType.Event ? ModeOf(number.partId) : default;
        // These episodes take their title from their level, not from the episode's TitleId. A
        // missing level gives an empty title without trying the TitleId.
        if (mode == EventStoryModeType.Dop)
            return new DopFunction(this).LevelOf(number.partId, number.episodeId) is { } level
                ? Word(Kind.DOP_EPISODE_NAME, level.coop_stage_name_id)
                : "";
        // Rising events, side stories and episodes with a negative TitleId stay untitled;
        // GetHeading then shows the title of the part or event.
        return mode != EventStoryModeType.Rising && number.storyType != StoryType.Sub && tables.Find(number) is { TitleId: >= 0 } episode
            ? Word(Kind.STORY_EPISODE_NAME, episode.TitleId)
            : "";
    }

    /// <summary>The title of an episode's pages. Some episodes only have that of their event.</summary>
    public string GetHeading(Number number) => GetEpisodeTitleName(number) is { Length: > 0 } title ? title : GetPartTitleName(number);

    /// <summary>Part and episode in one line.</summary>
    public string GetStoryTitle(Number number) =>
        number.storyType switch
        {
            StoryType.Event when GetIsSelectionStory(number) => GetEpisodeTitleName(number),
            StoryType.Event => $"{GetPartTitleName(number)} {GetEpisodeNumberName(number)}".Trim(),
            StoryType.Main => $"{GetPartNumberName(number)} · {GetEpisodeNumberName(number)}",
            _ => "",
        };

    /// <summary>Episode and difficulty of an event's stage in one line.</summary>
    public string GetStoryEventSubName(Number number)
    {
        // The difficulty is added unchecked, unlike in GetDifficultyName, so the number must hold
        // a real one.
        var difficulty = Word(Kind.STR, FirstDifficulty + (int)number.difficulty);
        return GetEpisodeNumberName(number) is { Length: > 0 } episode
            ? Word(Texts.Cha.EpisodeWithDifficulty, episode, difficulty)
            : difficulty;
    }

    /// <summary>What an event's kind is called; empty for an unknown one.</summary>
    public string GetEventModeText(int groupId)
    {
        // Let through by its number, whether or not the enum defines it.
        const int Unnamed = 27;
        return
            GetEventStoryData(groupId) is { story_event_mode_id: var mode } && (mode == Unnamed || Enum.IsDefined((EventStoryModeType)mode))
            ? Word(Kind.EVTC, mode)
            : "";
    }

    /// <summary>The special condition of a stage in one sentence.</summary>
    public string GetPlayableConditionName(int storyMasterId)
    {
        if (StageRow(storyMasterId) is not { } stage)
            return "";
        var (first, second) = (stage.story_playable1_param1, stage.story_playable1_param2);
        // The meaning of the parameters hangs on the condition: first is a stage for most, but a
        // character group for GroupLevel, with second as the level. The guarded case for main
        // stages must stand before the plain StageCleared, which would otherwise take them as
        // well. Named picks by the stage's story type: TasksDone reads text 1320 for an event's
        // stage and 1319 for a main one.
        return (PlayCondition)stage.story_playable1_id switch
        {
            PlayCondition.StageCleared when GetNumber(first) is { storyType: StoryType.Main } number => Word(
                Texts.Str.ClearEpisode,
                number.partId,
                number.chapterId,
                number.episodeId,
                GetEpisodeTitleName(number)
            ),
            PlayCondition.StageCleared => Named(1302),
            PlayCondition.GroupLevel => Word(Texts.Str.GroupAtLevel, Word(Kind.CHARACTER_GROUPNAME, first), second),
            PlayCondition.TasksDone => Named(1320),
            PlayCondition.NeitherCleared => Named(1323),
            _ => "",
        };

        // The text for a main stage stands before that for an event's.
        string Named(int text) =>
            GetNumber(first) switch
            {
                { storyType: StoryType.Event } number => Word(Kind.STR, text, GetEpisodeTitleName(number)),
                { storyType: StoryType.Main } number => Word(
                    Kind.STR,
                    text - 1,
                    Word(Texts.Str.TasksWord),
                    number.partId,
                    number.chapterId,
                    number.episodeId,
                    GetEpisodeTitleName(number)
                ),
                _ => "",
            };
    }

    /// <summary>The banner of a part or event, -1 for none.</summary>
    public int GetCreativeId(Number number) =>
        number.storyType switch
        {
            StoryType.Event => GetEventStoryData(number.partId)?.creative_image_id ?? None,
            StoryType.Main => tables.FirstOfMain(number.partId)?.creative_image_id ?? None,
            _ => None,
        };

    internal string Word(TextId text, params ReadOnlySpan<object> values) => Word(text.Kind, text.Id, values);

    /// <summary>
    /// The null test comes before the lookup, so the naming methods can also be called where no
    /// language is loaded.
    /// </summary>
    internal string Word(Kind kind, int id, params ReadOnlySpan<object> values) =>
        Dictionary == null ? "" : LanguageMasterData.Fill(Dictionary.Text(kind, id), values);

    /// <summary>
    /// An event without a row counts as mode 0.
    /// </summary>
    private EventStoryModeType ModeOf(int groupId) => (EventStoryModeType)(GetEventStoryData(groupId)?.story_event_mode_id ?? 0);

    private int HighestLevel(Number number)
    {
        if (NumberToMasterData(number) is not { } stage || Master.story_party.GetData(stage.enemy_story_party_id) is not { } party)
            return 0;
        // Negative ids are empty places. Max over int? skips characters without a row and gives
        // null, not an exception, when none is left, which becomes 0. Levels 40 and 55 beside an
        // empty place give 55.
        return party
                .story_party_story_characters_id.Where(static id => id >= 0)
                .Max(id => (int?)Master.story_character_master.GetData(id)?.story_character_level)
            ?? 0;
    }
}
