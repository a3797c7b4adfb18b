// Fighters of the computer lie in three tables with the same columns but for a few names.
namespace Vortan.Rules.Master;

/// <summary>One form of such a fighter. A value of -1 leaves that of the character on which it is based.</summary>
public interface INpcRow
{
    /// <summary>
    /// The names of these four differ between the three tables, so each row class maps them
    /// explicitly below. An explicit mapping is reachable only through this interface, not through
    /// a variable of the row's own type.
    /// </summary>
    int chara_id { get; }
    int name_id { get; }
    int level { get; }
    short rank { get; }

    /// <summary>A further tag, -1 for none.</summary>
    int element_id => -1;

    /// <summary>
    /// From here on there is no mapping below: the columns of all three tables must match these
    /// members in name and type. A column that is renamed, or changed from short to int, in one
    /// table no longer fulfils the interface until it gets a mapping of its own.
    /// </summary>
    int form_id { get; }
    int next_form_id { get; }
    int form_change_condition { get; }
    int form_change_condition_param { get; }
    int form_return_condition { get; }
    int form_return_condition_param { get; }
    int health_gauge_num { get; }
    int base_character_id { get; }
    int base_form_id { get; }
    short miasma_type { get; }
    short rarity { get; }
    short attribute_id { get; }
    short battlestyle { get; }
    int health { get; }
    int strike_atk { get; }
    int shot_atk { get; }
    int strike_def { get; }
    int shot_def { get; }
    int luck { get; }
    int guard_break_gauge { get; }
    short guard_strike_prob { get; }
    short guard_shot_prob { get; }
    int strike_arts_spec_id { get; }
    short strike_arts_level { get; }
    int shot_arts_spec_id { get; }
    short shot_arts_level { get; }
    int special_arts_spec_id { get; }
    short special_arts_level { get; }
    int extra_arts_spec_id { get; }
    short extra_arts_level { get; }
    int ultimate_arts_spec_id { get; }
    short ultimate_arts_level { get; }
    int ultimate_artscard_id { get; }
    int main_ability_id { get; }
    int support_ability_id { get; }
    int[] unique_abilities_id { get; }
    int slash_resist { get; }
    int stab_resist { get; }
    int shock_resist { get; }
    int explosion_resist { get; }
}

public sealed partial class story_character_master
{
    public sealed partial class Data : INpcRow
    {
        /// <summary>
        /// Code that takes an INpcRow gets the story columns under the shared names, without
        /// knowing from which table the row comes.
        /// </summary>
        int INpcRow.chara_id => story_character_id;
        int INpcRow.name_id => story_character_name_id;
        int INpcRow.level => story_character_level;
        short INpcRow.rank => story_character_star;
        /// <summary>
        /// Only this table overrides the default of the interface; a story fighter reports its
        /// first element column here.
        /// </summary>
        int INpcRow.element_id => story_character_element_id_1;
    }
}

public sealed partial class total_battle_character
{
    public sealed partial class Data : INpcRow
    {
        /// <summary>
        /// There is no mapping for element_id, so a row of this table answers -1 through the
        /// interface.
        /// </summary>
        int INpcRow.chara_id => total_battle_character_id;
        int INpcRow.name_id => total_battle_character_name_id;
        int INpcRow.level => total_battle_character_level;
        short INpcRow.rank => total_battle_character_star;
    }
}

public sealed partial class coop_character
{
    public sealed partial class Data : INpcRow
    {
        /// <summary>
        /// As with total battles, element_id keeps the default of -1.
        /// </summary>
        int INpcRow.chara_id => coop_character_id;
        int INpcRow.name_id => coop_character_name_id;
        int INpcRow.level => coop_character_level;
        short INpcRow.rank => coop_character_star;
    }
}
