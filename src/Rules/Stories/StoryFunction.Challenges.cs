/*
 * Joins the task table of a stage with the player's record to show which tasks are done and what
 * they give, and words tasks and winning conditions. GetChallengeProgress picks the table row
 * through ChallengesOf and hands it, with the string of signs, to ChallengeProgress, which works
 * everything out in its constructor. GetChallengeCounts gets by without that list. The names are
 * built separately from a task's number and its two parameters, as Info carries them.
 */
using System.Globalization;
using Vortan.Core;
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Rules.Stories;

// A stage's tasks and their rewards.
public sealed partial class StoryFunction
{
    /// <summary>
    /// The first number fixes both how many places are read from a row and where a place lies in
    /// the string of signs. The second marks an absent id or limit throughout the class.
    /// </summary>
    private const int ChallengeSlots = 7,
        None = -1;

    /// <summary>The challenges of a stage: seven places, some of them empty, then the prize for all of them.</summary>
    public sealed class ChallengeProgress
    {
        /// <summary>
        /// An id below zero is either an empty place or, at the end of the list, the prize for all
        /// tasks.
        /// </summary>
        public sealed record Info(int id, int param1, int param2, ItemParamData rewardItem, bool isClear);

        public ChallengeProgress(story_challenge_master.Data row, string statusString)
        {
            id = row.challenge_master_id;
            var (ids, parameters) = (row.challenges_id, row.challenges_params);
            var (categories, items, counts) = (row.challenges_item_category_id, row.challenges_item_id, row.challenges_item_num);
            for (var i = 0; i < ChallengeSlots; i++)
            {
                // The sign is found at index 6 minus the place: in "0000101" places 0 and 2 are
                // done. A string too short to reach that index leaves the place undone.
                var isClear = IsDone(statusString, i);
                // Empty places are added as well, so that the index in the list stays the number
                // of the place.
                infoList.Add(new Info(ids[i], parameters[i][0], parameters[i][1], Reward(categories[i], items[i], counts[i]), isClear));
                // An empty place raises neither count, even if its sign is set. Otherwise the two
                // counts could not be compared below.
                if (ids[i] < 0)
                    continue;
                maxCount++;
                if (isClear)
                    clearCount++;
            }
            var prize = Reward(row.challenge_complete_item_category_id, row.challenge_complete_item_id, row.challenge_complete_item_num);
            // Has to follow the loop, as it compares the final counts. The prize lands at index 7,
            // and a row without any tasks makes it count as earned.
            infoList.Add(new Info(None, None, None, prize, clearCount >= maxCount));
        }

        public int id { get; }
        public List<Info> infoList { get; } = [];
        public int maxCount { get; }
        public int clearCount { get; }
        public bool isAllClear => clearCount >= maxCount;

        private static ItemParamData Reward(int category, int item, int count) => new((ItemCategory.Type)category, item, count);

        /// <summary>The first challenge is the last sign.</summary>
        private static bool IsDone(string status, int slot) =>
            status.Length > ChallengeSlots - 1 - slot && status[ChallengeSlots - 1 - slot] == '1';
    }

    /// <summary>Nothing for a stage without challenges.</summary>
    public ChallengeProgress? GetChallengeProgress(int storyMasterId) =>
        StageRow(storyMasterId) is { } stage && Master.story_challenge_master.GetData(ChallengesOf(stage)) is { } row
            ? new(row, GetStatusData(storyMasterId)?.Challenges ?? "")
            : null;

    /// <summary>A giant's tasks are those of its co-op level.</summary>
    private int ChallengesOf(story_master.Data stage) =>
        GetSpecialBattleType(stage) == SpecialBattleType.DopRaid
            ? Master.coop_level.GetData(stage.coop_level_id)?.challenge_master_id ?? None
            : stage.story_challenge_master_id;

    /// <summary>The counts alone, for lists of many stages.</summary>
    public void GetChallengeCounts(int storyMasterId, out int clearCount, out int maxCount)
    {
        // An unknown stage, or one whose own task id is negative, has 0 tasks.
        maxCount = StageRow(storyMasterId) is { story_challenge_master_id: >= 0 } stage
            ? tables.ChallengesOf(stage.story_challenge_master_id)
            : 0;
        // Only the number of signs matters here, not their places. A stage without a record, or a
        // record without signs, gives 0.
        clearCount = GetStatusData(storyMasterId)?.Challenges?.Count(static sign => sign == '1') ?? 0;
    }

    /// <exception cref="ArgumentOutOfRangeException">No such challenge exists.</exception>
    public string GetChallengeName(int challengeId, int param1, int param2)
    {
        var kind = (TaskKind)challengeId;
        // Keeps numbers without a name out of the switch below, which has no case for them.
        // Negative ids pass, because empty places carry them and get an empty name.
        if (challengeId >= 0 && !Enum.IsDefined(kind))
            throw new ArgumentOutOfRangeException(nameof(challengeId), "想定外のチャレンジID");
        var plain = param1.ToString(CultureInfo.InvariantCulture);
#pragma warning disable CS8524 // Without a default, the build asks for each new task.
        // Tasks with two values take the name first and the number second. The two ranges cover
        // each task numbered between their ends, so a new one placed there gets the wording with a
        // single grouped number and no reminder from the build.
        return kind switch
        {
            < 0 => "",
            TaskKind.BeatEveryOpponent
            or TaskKind.LoseNobody
            or TaskKind.HitFirst
            or TaskKind.TakeNoDamage
            or TaskKind.BeatWithFinisher
            or TaskKind.SufferNoAilment
            or TaskKind.UseNoFinisher => Named(),
            TaskKind.BringPerson or TaskKind.BeatPerson or TaskKind.UseAbilityOf => Named(Word(Kind.CHARACTER_GROUPNAME, param2)),
            TaskKind.HitWithSpecialsOf or TaskKind.UseExtrasOf => Named(Word(Kind.CHARACTER_GROUPNAME, param2), plain),
            TaskKind.BringTagged or TaskKind.HitWithTagged or TaskKind.BringOnlyTagged => Named(ElementName(param2), plain),
            (>= TaskKind.HitWithStrikes and <= TaskKind.Dodge)
            or (>= TaskKind.BringEmber and <= TaskKind.HitWithDusk)
            or TaskKind.BringAtMost
            or TaskKind.BringAtLeast
            or TaskKind.WinInTime
            or TaskKind.LimitDamage
            or TaskKind.Cover
            or TaskKind.LandStrongFinisher
            or TaskKind.WinClashesTogether => Named(Numbers.Grouped(param1)),
        };
#pragma warning restore CS8524

        string Named(params ReadOnlySpan<object> values) => Word(Kind.CHALLENGE_NAME, challengeId, values);
    }

    /// <summary>What wins a stage.</summary>
    public string GetClearConditionName(int storyMasterId)
    {
        if (StageRow(storyMasterId) is not { } stage)
            return "";
        // A goal that isn't listed reads as beating every opponent. The second parameter of Weaken
        // is in hundredths, so 2500 is shown as 25, with a point for decimals in any culture.
        return (StageGoal)stage.story_clear1_id switch
        {
            StageGoal.HoldOut or StageGoal.OnlyHoldOut => Word(Texts.Str.HoldOut),
            StageGoal.Weaken => Word(
                Texts.Str.BringDownTo,
                OpponentName(stage.story_clear1_param1),
                (stage.story_clear1_param2 * 0.01f).ToString(CultureInfo.InvariantCulture)
            ),
            StageGoal.FightToTheEnd => Word(Texts.Str.FightToEnd),
            _ => Word(Texts.Str.BeatEveryOpponent),
        };
    }

    /// <summary>
    /// An unknown opponent doesn't throw; its name is then looked up under -1.
    /// </summary>
    private string OpponentName(int id) =>
        Word(Kind.STORY_CHARACTER_NAME, Master.story_character_master.GetData(id)?.story_character_name_id ?? None);

    /// <summary>
    /// An unknown element throws, so GetChallengeName can fail for a valid task whose second
    /// parameter names no element.
    /// </summary>
    private string ElementName(int element) =>
        Master.character_element_master.GetData(element) is { } row
            ? Word(Kind.ELEMENT_NAME, row.element_name_id)
            : throw new ArgumentOutOfRangeException(nameof(element), $"想定外のElement:{element}");
}
