/*
 * Turns title rows into stat additions that can be summed and compared. Held titles and the
 * equipped one take separate paths, split by title_status_config_flag, so a title that counts only
 * while equipped is left out of the held sum. Both paths end in Of, which makes a value with one
 * stat from each id and amount, then adds them up.
 */
using Vortan.Rules.Master;

namespace Vortan.Data.Characters;

/// <summary>What titles add to a fighter's stats.</summary>
public record struct STitleStatus(
    int health,
    int strike_atk,
    int shot_atk,
    int strike_def,
    int shot_def,
    int cri,
    int energy_gauge_recovery
)
{
    /// <summary>
    /// Held titles are tested against this after the best grade of the group is picked, so a group
    /// whose best grade has this flag adds nothing to the held sum.
    /// </summary>
    private const int WhileEquipped = 1;

    /// <summary>
    /// The default value is all zeros and changes nothing when added, which lets sums start from
    /// it.
    /// </summary>
    public static STitleStatus operator +(STitleStatus a, STitleStatus b) =>
        new(
            a.health + b.health,
            a.strike_atk + b.strike_atk,
            a.shot_atk + b.shot_atk,
            a.strike_def + b.strike_def,
            a.shot_def + b.shot_def,
            a.cri + b.cri,
            a.energy_gauge_recovery + b.energy_gauge_recovery
        );

    /// <summary>No player can have more than all titles give: more than that is a lie.</summary>
    public readonly bool IsAnyParamLargerThan(STitleStatus rhs) =>
        health > rhs.health
        || strike_atk > rhs.strike_atk
        || shot_atk > rhs.shot_atk
        || strike_def > rhs.strike_def
        || shot_def > rhs.shot_def
        || cri > rhs.cri
        || energy_gauge_recovery > rhs.energy_gauge_recovery;

    /// <summary>All titles that a player has. Of each group only the best grade counts.</summary>
    public static STitleStatus GenerateHoldTitleStatus(IEnumerable<int>? titleIds) =>
        (titleIds ?? [])
            .Select(static id => Here.Master.item_title_param.GetData(id))
            .OfType<item_title_param.Data>()
            .GroupBy(static title => title.title_group_id)
            .Select(static group => group.MaxBy(static title => title.title_status_rank)!)
            .Where(static title => title.title_status_config_flag != WhileEquipped)
            .Aggregate(default(STitleStatus), static (sum, title) => sum + Of(title));

    /// <summary>The title that the player shows, if it counts only then.</summary>
    public static STitleStatus GetEquipTitleStatus(int equipTitleId) =>
        Here.Master.item_title_param.GetData(equipTitleId) is { title_status_config_flag: WhileEquipped } title ? Of(title) : default;

    /// <summary>
    /// Pairs ids and amounts by position: ids 0 and 5 with amounts 100 and 20 give health 100 and
    /// cri 20. A title has to name at least one stat, because Aggregate has no seed here.
    /// </summary>
    private static STitleStatus Of(item_title_param.Data title) =>
        title.title_statuses_id.Zip(title.title_statuses_param, Slot).Aggregate(static (sum, slot) => sum + slot);

    private static STitleStatus Slot(int stat, int value) =>
        stat switch
        {
            0 => new() { health = value },
            1 => new() { strike_atk = value },
            2 => new() { shot_atk = value },
            3 => new() { strike_def = value },
            4 => new() { shot_def = value },
            5 => new() { cri = value },
            _ => default,
        };
}
