using Vortan.Core;
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Rules.Stories;

// What a start costs, shortcuts, and stages that level all fighters.
public sealed partial class StoryFunction
{
    /// <summary>Why a stage cannot be settled with shortcuts.</summary>
    public enum SkipType
    {
        Possible,
        NotOffered,
        NotMastered,
        TooMany,
    }

    private const int MainStoryBuffs = 0,
        ByStory = 1;

    /// <summary>The last part whose first clears cost nothing now.</summary>
    public int FreeParts =>
        freeParts ??=
            Master
                .event_buff_master.data.Where(row =>
                    row.event_buff_gamemode_id == MainStoryBuffs && Period.Of(row.begin_date, row.end_date).Contains(now)
                )
                .Select(row => Master.event_buff_effect.GetData(row.event_buff_effect_id))
                .Max(static effect =>
                    effect?.event_buff_effect_type_id == (int)EventBuffs.EffectType.ENERGY
                        ? effect.event_buff_effect_type_param
                        : None as int?
                )
            ?? None;

    private int? freeParts;

    public int GetCostStamina(Number number, story_master.Data? stage = null) =>
        (stage ?? NumberToMasterData(number)) is { } row
            ? GetCostStamina(number.storyType, number.partId, number.difficulty, row.story_master_id, row.consumption_stamina)
            : 0;

    public int GetCostStamina(StoryType storyType, int partId, DifficultyType difficulty, int storyMasterId, int costStamina) =>
        storyType == StoryType.Main && difficulty == DifficultyType.NORMAL && partId <= FreeParts && !IsCleared(storyMasterId)
            ? 0
            : costStamina;

    /// <summary>Whether a number of shortcuts settles a stage. Only who has done everything there may take them.</summary>
    public SkipType GetSkipType(Number number, int tickets = 1)
    {
        if (NumberToMasterData(number) is not { skip_ticket_use_enable: 1 } stage)
            return SkipType.NotOffered;
        if (!IsCleared(stage.story_master_id) || GetChallengeProgress(stage.story_master_id) is { isAllClear: false })
            return SkipType.NotMastered;
        return tickets > MostSkips(number) ? SkipType.TooMany : SkipType.Possible;
    }

    /// <summary>As many shortcuts as the stage may still be cleared, and no more stamina at once than the tables let go.</summary>
    public int MostSkips(Number number)
    {
        var (left, cost) = (UsageOf(number).Left, GetCostStamina(number));
        return cost < 1 ? left : Math.Min(left, Math.Max(1, Master.common_setting.Number("skip_count", int.MaxValue) / cost));
    }

    /// <summary>Whether a stage has a level limit.</summary>
    public bool IsLevelLimit(story_master.Data? stage) => stage is { sync_level: > 0 } or { sync_class: > 0 } && IsCleared(STORY_ID_1_1_4);

    public string GetLevelLimitText(story_master.Data? stage) =>
        stage switch
        {
            { sync_level: >= 1, sync_class: >= 1 } => Word(
                Texts.Str.LevelAndClassLimit,
                Numbers.Grouped(stage.sync_level),
                GetClassName(stage.sync_class)
            ),
            { sync_level: >= 1 } => Word(Texts.Str.LevelLimit, Numbers.Grouped(stage.sync_level)),
            { sync_class: >= 1 } => Word(Texts.Str.ClassLimit, GetClassName(stage.sync_class)),
            _ => "",
        };

    public string GetClassName(int classId) => Word(Kind.COM, FirstClass + classId);

    /// <summary>Before the archive opens, only the newest main episode can be seen in it. Its stage opens it, not the word about it.</summary>
    public bool IsLatestStoryInArchiveLocked(Number number)
    {
        if (
            facts.IsModeOpen(GameModes.Archive)
            || Master.game_mode_introduction.GetData(GameModes.Archive) is { } mode && IsCleared(mode.mode_unlock_param)
        )
            return false;
        return LatestMainStory is not { } latest
            || number.partId != latest.StoryPartId
            || number.chapterId != latest.StoryChapterId
            || number.episodeId != latest.StoryEpisodeId;
    }

    /// <summary>Whether the hero can use a form: some are open to all, others come with a story.</summary>
    public bool IsOpen(avatar_form_change.Data form) =>
        form.unlock_condition switch
        {
            0 => true,
            ByStory => IsCleared(form.unlock_condition_param),
            _ => false,
        };

    /// <summary>
    /// The hero's first change, and every battle that brings a new form, belong to the story: which form it is, and how it is staged.
    /// Nothing for all others.
    /// </summary>
    public (int Form, int Staging)? GetFormBattle(int storyMasterId, IEnumerable<int> ownedForms)
    {
        const int First = 1,
            ComesInAndChanges = 0;
        if (facts.IsModeOpen(GameModes.Forms))
            return GetNewForm(storyMasterId, ownedForms) is { } form ? (form.form_change_id, form.mode_param) : null;
        return Master.game_mode_introduction.GetData(GameModes.Forms)?.mode_unlock_param == storyMasterId && !IsCleared(storyMasterId)
            ? (First, ComesInAndChanges)
            : null;
    }

    /// <summary>The form that a first victory there brings the player's own fighter.</summary>
    public avatar_form_change.Data? GetNewForm(int storyMasterId, IEnumerable<int> ownedForms)
    {
        return facts.IsModeOpen(GameModes.Forms)
            ? Master.avatar_form_change.data.Find(row =>
                row is { unlock_condition: ByStory, change_text_id: not None }
                && row.unlock_condition_param == storyMasterId
                && !ownedForms.Contains(row.form_change_id)
            )
            : null;
    }
}
