/*
 * Puts into words what a stage still waits for, based on the condition in its story_master row.
 * GetPlayableConditionName picks the text by condition, NameStage fills in part, episode and
 * difficulty, and the dialog method sets a headline above it that suits the asking page. A stage
 * without a row or a condition without a text gives an empty string, which stands for nothing to
 * say.
 */
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Rules.Stories;

/// <summary>Tells the player what a stage with a special condition waits for.</summary>
public sealed class StoryPlayableConditionFunction(StoryFunction stories)
{
    /// <summary>The page that asks.</summary>
    public enum eDialogMode
    {
        PartList,
        ChapterList,
        /// <summary>
        /// Its headline is a general text that names neither part nor episode.
        /// </summary>
        SelectionStory,
    }

    /// <summary>The texts that name a main stage and an event's. Where a part has one difficulty only, the next text leaves it out.</summary>
    private readonly record struct StageText(int Main, int Event);

    private static readonly StageText cleared = new(1341, 1343),
        challengesDone = new(1345, 1347),
        notCleared = new(1349, 1351),
        notClearedDialog = new(1334, 1336);

    public string GetPlayableConditionNameForDialog(eDialogMode mode, int storyMasterId)
    {
        if (RowOf(storyMasterId) is not { } row)
            return "";
        // This text stands alone, without headline or OpensWhen line, and has its own wording,
        // apart from the one GetPlayableConditionName uses.
        if ((PlayCondition)row.story_playable1_id == PlayCondition.NeitherCleared)
            return NameStage(notClearedDialog, row.story_playable1_param1);
        var condition = GetPlayableConditionName(row);
        // Without a condition text the headline is dropped too, so no heading appears without a
        // reason below it.
        return condition == "" ? "" : $"{CreateDialogTopText(mode, row)}\n\n{stories.Word(Texts.Str.OpensWhen)}\n{condition}";
    }

    public string GetPlayableConditionName(int storyMasterId) => RowOf(storyMasterId) is { } row ? GetPlayableConditionName(row) : "";

    /// <summary>Which stage a locked one waits for; nothing when it waits for something else.</summary>
    public string GetUnlockConditionName(int storyMasterId) =>
        stories.StageBefore(storyMasterId) is { } before ? NameStage(cleared, before) : "";

    /// <summary>
    /// The parameters change meaning with the condition: GroupLevel reads a group and a level,
    /// OneCleared two stages, and the other listed cases one stage from the first parameter.
    /// </summary>
    public string GetPlayableConditionName(story_master.Data row) =>
        (PlayCondition)row.story_playable1_id switch
        {
            PlayCondition.StageCleared => NameStage(cleared, row.story_playable1_param1),
            PlayCondition.GroupLevel => stories.Word(
                Texts.Str.GroupAtLevel,
                stories.Word(Kind.CHARACTER_GROUPNAME, row.story_playable1_param1),
                row.story_playable1_param2
            ),
            PlayCondition.TasksDone => NameStage(challengesDone, row.story_playable1_param1),
            PlayCondition.NeitherCleared => NameStage(notCleared, row.story_playable1_param1),
            PlayCondition.OneCleared =>
                $"{Line(row.story_playable1_param1)}\n{stories.Word(Texts.Str.OrElse)}\n{Line(row.story_playable1_param2)}",
            _ => "",
        };

    private string CreateDialogTopText(eDialogMode mode, story_master.Data row)
    {
        if (mode == eDialogMode.SelectionStory)
            return stories.Word(Texts.Str.OpensLater);
        if (stories.GetNumber(row.ID) is not { } number)
            return "";
        return stories.Word(
            Texts.Str.ItemAlone,
            mode == eDialogMode.PartList ? stories.GetPartTitleName(number) : stories.GetEpisodeTitleName(number)
        );
    }

    /// <summary>
    /// The line break comes with the name, so a stage that can't be named adds no empty line. In
    /// OneCleared it also leaves a blank line above the linking words.
    /// </summary>
    private string Line(int stage) => NameStage(cleared, stage) is { Length: > 0 } name ? $"{name}\n" : "";

    private string NameStage(StageText text, int stage)
    {
        if (stories.GetNumber(stage) is not { } number)
            return "";
        var hasDifficulties = IsDifficultySelectableGroup(number);
        var difficulty = stories.GetDifficultyName(number.difficulty);
        // An event stage with a single difficulty takes text 1347 + 1 = 1348 for challengesDone,
        // so the texts must stay in pairs.
        var shorter = hasDifficulties ? 0 : 1;
        // The difficulty is passed along even when the shorter text is chosen. Story types other
        // than Main and Event get an empty string.
        return number.storyType switch
        {
            StoryType.Main => stories.Word(
                Kind.STR,
                text.Main + shorter,
                number.partId,
                number.chapterId,
                number.episodeId,
                stories.GetEpisodeTitleName(number),
                difficulty
            ),
            StoryType.Event => stories.Word(
                Kind.STR,
                text.Event + shorter,
                stories.GetPartTitleName(number),
                EpisodeName(number),
                difficulty
            ),
            _ => "",
        };
    }

    /// <summary>
    /// The title steps in when the number name is null or empty.
    /// </summary>
    private string EpisodeName(Number number) =>
        stories.GetEpisodeNumberName(number) is { Length: > 0 } name ? name : stories.GetEpisodeTitleName(number);

    /// <summary>Whether the stages of a part come in several difficulties.</summary>
    public bool IsDifficultySelectableGroup(Number number) => stories.Tables.HasDifficulties(number.storyType, number.partId);

    /// <summary>
    /// A negative id means no stage and is answered without asking the table.
    /// </summary>
    private story_master.Data? RowOf(int stage) => stage < 0 ? null : stories.Tables.Master.story_master.GetData(stage);
}
