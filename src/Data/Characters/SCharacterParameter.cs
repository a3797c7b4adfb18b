namespace Vortan.Data.Characters;

/// <summary>What a fighter brings into a battle. A copy shares its lists with the original.</summary>
public struct SCharacterParameter
{
    public int health,
        strike_atk,
        shot_atk,
        strike_def,
        shot_def,
        cri;
    public int strike_arts_level,
        shot_arts_level,
        extra_arts_level,
        special_art_level,
        ultimate_arts_level;
    public int guard_strike_prob,
        guard_shot_prob,
        energy_gauge_recovery;

    /// <summary>The highest level that the boards allow, 0 when they say nothing.</summary>
    public int level_max;
    public int equipment_count;

    /// <summary>-1: that of the fighter's own row.</summary>
    public int attribute;
    public int support_ability;

    /// <summary>Abilities that lists show, and those that act unseen.</summary>
    public List<int> unique_ability_list,
        unique_ability_hide_list;

    /// <summary>A fighter without any growth: one slot for equipment, and arts of level 1.</summary>
    public SCharacterParameter()
    {
        strike_arts_level = shot_arts_level = extra_arts_level = special_art_level = ultimate_arts_level = 1;
        equipment_count = 1;
        attribute = support_ability = -1;
        (unique_ability_list, unique_ability_hide_list) = ([], []);
    }

    /// <summary>A sum of additions that is still empty.</summary>
    public static SCharacterParameter Additions(int supportAbility) =>
        new()
        {
            strike_arts_level = 0,
            shot_arts_level = 0,
            extra_arts_level = 0,
            special_art_level = 0,
            ultimate_arts_level = 0,
            equipment_count = 0,
            support_ability = supportAbility,
        };

    public readonly List<int> GetUniqueAbilityListAll() => [.. unique_ability_list, .. unique_ability_hide_list];

    /// <summary>Adds what boards give.</summary>
    public void ApplySoulBoost(in SCharacterParameter boost)
    {
        level_max = Math.Max(level_max, boost.level_max);
        equipment_count += boost.equipment_count;
        if (boost.attribute != -1)
            attribute = boost.attribute;
        support_ability = boost.support_ability;
        Add(boost, 1);
        strike_arts_level += boost.strike_arts_level;
        shot_arts_level += boost.shot_arts_level;
        extra_arts_level += boost.extra_arts_level;
        special_art_level += boost.special_art_level;
        ultimate_arts_level += boost.ultimate_arts_level;
        guard_strike_prob += boost.guard_strike_prob;
        guard_shot_prob += boost.guard_shot_prob;
        unique_ability_list.AddRange(boost.unique_ability_list);
        unique_ability_hide_list.AddRange(boost.unique_ability_hide_list);
    }

    /// <summary>Adds, or with -1 takes away, the seven stats that forms and awakening scale.</summary>
    internal void Add(in SCharacterParameter other, int sign)
    {
        health += sign * other.health;
        strike_atk += sign * other.strike_atk;
        shot_atk += sign * other.shot_atk;
        strike_def += sign * other.strike_def;
        shot_def += sign * other.shot_def;
        cri += sign * other.cri;
        energy_gauge_recovery += sign * other.energy_gauge_recovery;
    }
}
