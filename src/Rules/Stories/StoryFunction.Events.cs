using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

// Tabs of events, each a game mode of its own, and stages that are no ordinary battles.
public sealed partial class StoryFunction
{
    public enum SpecialBattleType
    {
        Normal,
        DopRaid,
        DopAI,
    }

    /// <summary>The game modes behind the tabs, in their order.</summary>
    private static readonly int[] tabModes =
    [
        GameModes.Challenges,
        GameModes.OriginalEvents,
        GameModes.BonusEvents,
        GameModes.SpecialEvents,
    ];

    /// <summary>The game mode that opens a tab of the event list.</summary>
    public static int GetEventTabMode(int eventCategory) =>
        eventCategory >= 0 && eventCategory < tabModes.Length ? tabModes[eventCategory] : GameModes.BonusEvents;

    /// <summary>The event mode that opens first. Events as a whole are closed before it.</summary>
    public static int GetEventFastestMode(OriginalMasterData master)
    {
        const int shownAsPopup = 1;
        return master
                .game_mode_introduction.data.Where(static row => row.unlock_type == shownAsPopup && tabModes.Contains(row.game_mode_id))
                .MinBy(static row => row.mode_unlock_param)
                ?.game_mode_id
            ?? GameModes.BonusEvents;
    }

    /// <summary>The tab to show in place of a closed one, -1 to stay.</summary>
    public int GetEventTabFixedCategory(int eventCategory)
    {
        var fastest = GetEventFastestMode(Master);
        return facts.IsModeOpen(fastest) && !facts.IsModeOpen(GetEventTabMode(eventCategory))
            ? Array.IndexOf(tabModes, fastest)
            : SELECT_NONE_ID;
    }

    /// <summary>The mode that keeps a tab closed; nothing for an open tab.</summary>
    public int? GetClosedEventMode(int eventCategory)
    {
        var fastest = GetEventFastestMode(Master);
        if (!facts.IsModeOpen(fastest))
            return fastest;
        var mode = GetEventTabMode(eventCategory);
        return facts.IsModeOpen(mode) ? null : mode;
    }

    public static SpecialBattleType GetSpecialBattleType(story_master.Data stage) => (SpecialBattleType)stage.special_battle_type;

    /// <summary>The winds that hit the opponents of a stage harder than others.</summary>
    public IReadOnlyList<int> GetFavoriteAttributes(int storyMasterId) =>
        StageRow(storyMasterId) is { } stage && Master.story_party.GetData(stage.enemy_story_party_id) is { } party
            ? WindsAgainst(
                party
                    .story_party_story_characters_id.Where(static id => id >= 0)
                    .Select(id => (int)(Master.story_character_master.GetData(id)?.attribute_id ?? None))
            )
            : [];

    /// <summary>Groups of winds, without those of Dusk and of no wind.</summary>
    public IReadOnlyList<int> WindsAgainst(IEnumerable<int> opponents)
    {
        const int usual = 100,
            dusk = 72,
            windless = 99;
        return
        [
            .. opponents
                .SelectMany(wind =>
                    Master.character_attribute_correlation_master.data.Where(row =>
                        row.def_attribute_id == wind && row.damage_param > usual
                    )
                )
                .Select(row => Master.character_attribute_master.GetData(row.atk_attribute_id))
                .Where(static wind => wind is { attribute_type: 0, attribute_group_id: not (dusk or windless) })
                .Select(static wind => wind!.attribute_group_id)
                .Distinct(),
        ];
    }

    public bool isContainsRaidBossStory(int raidBossStoryMasterId, IEnumerable<Number> numbers) =>
        numbers.Any(number => GetStoryMasterId(number) == raidBossStoryMasterId);
}
