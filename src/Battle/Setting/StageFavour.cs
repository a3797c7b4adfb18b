using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Rules.Master;

namespace Vortan.Battle.Setting;

/// <summary>An ability that a stage lends for its battle: to one fighter, or to all with a tag.</summary>
public readonly record struct StageFavour(int Fighter, int Tag, SEquipmentAbilityInfo Ability)
{
    private const int Nobody = -1;

    /// <summary>See <see cref="PartyFighters.FavourTags"/>.</summary>
    public bool IsForOneForm { get; init; }

    private static OriginalMasterData Master => DataBaseRoot.Original;

    /// <summary>The fighters that an event promotes.</summary>
    public static IReadOnlyList<StageFavour> OfStory(int stage) =>
        Master.rising_boost_character.GetData(Master.story_master.GetData(stage)?.risingbattle_boost_table_id ?? Nobody) is not { } favours
            ? []
            :
            [
                .. favours.table.Select(static row => new StageFavour(
                    row.character_id,
                    Nobody,
                    Lent(row.boost_ability_id, row.ability_params)
                )),
            ];

    public static IReadOnlyList<StageFavour> OfTower(int landing) =>
        [
            .. ByTag(Master.total_battle_layer.GetData(landing)?.element_boost_table_id)
                .Select(static favour => favour with { IsForOneForm = true }),
        ];

    public static IReadOnlyList<StageFavour> OfTandem(int stage) => ByTag(Master.coop_level.GetData(stage)?.element_boost_table_id);

    /// <summary>How much the ability does in all. What it takes counts against what it gives.</summary>
    public int Worth
    {
        get
        {
            const int Loss = 1;
            return Master
                    .ability_master.GetData(Ability.abilityId)
                    ?.ability_effects_id.Zip(
                        Ability.Levels,
                        static (effect, level) =>
                            Math.Max(0, level) * (Master.ability_effect_master.GetData(effect)?.group % 10 == Loss ? -1 : 1)
                    )
                    .Sum()
                ?? 0;
        }
    }

    /// <summary>Whether lists mark one of the player's fighters.</summary>
    public bool Suits(int fighter) => Suits(fighter, PartyFighters.FavourTags(fighter, IsForOneForm));

    public bool Suits(int fighter, IEnumerable<int> tags) => Fighter == Nobody ? tags.Contains(Tag) : Fighter == fighter;

    private static IReadOnlyList<StageFavour> ByTag(int? table) =>
        Master.element_boost.GetData(table ?? Nobody) is not { } favours
            ? []
            :
            [
                .. favours.table.Select(static row => new StageFavour(
                    Nobody,
                    row.element_id,
                    Lent(row.boost_ability_id, row.ability_params)
                )),
            ];

    private static SEquipmentAbilityInfo Lent(int ability, params int[] values) => SEquipmentAbilityInfo.Of(ability, values);
}

public static class StageFavours
{
    /// <summary>Whether the stage lends an ability to any fighter.</summary>
    public static bool Help(this IEnumerable<StageFavour> favours, int fighter) => favours.Any(favour => favour.Suits(fighter));
}
