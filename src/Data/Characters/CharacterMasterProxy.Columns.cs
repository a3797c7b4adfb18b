/*
 * Answers what a fighter is and can do from the rows and parameters that Initialize leaves in the
 * fields. Properties work out their value on reading, so stats follow a change of level or boards
 * once Initialize has run again. Ids mostly go through First, which takes the first usable source
 * in order; values of a computer's fighter mostly go through Own, which falls back on the
 * character; resistances go through Scaled, which multiplies instead of replacing. Growing stats
 * are the sum of a part without boards and a part from boards and titles.
 */
using Vortan.Rules.Master;
using ParamType = Vortan.Data.Rules.BoostFunction.ParamType;

namespace Vortan.Data.Characters;

/// <param name="activateEventGroupId">The event in which the ability acts, negative for always.</param>
public readonly record struct SUniqueAbilityInfo(int abilityId, int activateEventGroupId);

// What the fighter is. The awakening speaks first, then the form, the row of a computer's fighter, and the character itself.
public sealed partial class CharacterMasterProxy
{
    /// <summary>
    /// Initialize finds p and c by this id, so it must not depend on them; the same holds for
    /// form_id, which selects the awakening row.
    /// </summary>
    public int character_id => npc?.base_character_id ?? _id;
    public int form_id => npc?.base_form_id ?? fs?.form_id ?? 0;
    public int level => _level;
    public int rank => _rank;
    public int plentyRank => _plentyRank;
    public int miasma_type => miasmaType;
    public bool isNpcChara => npc != null;
    /// <summary>
    /// A computer's fighter is judged by the form it was asked for, not by the base_form_id of its
    /// row.
    /// </summary>
    public bool isInitialForm => isNpcChara ? storyFormId == 0 : fs == null;
    public int npcCharacterId => storyCharacterId;
    public int npcFormId => storyFormId;
    public NpcTable npcBattleMode => npcTable;
    /// <summary>
    /// Initialize computes no unitParameter for a computer's fighter, hence the fixed 0.
    /// </summary>
    public int level_max => isNpcChara ? 0 : unitParameter.level_max;

    /// <summary>The rows themselves, for columns that nothing else changes.</summary>
    public character_property_master.Data Property => p;
    public character_spec_master.Data Spec => c;

    public string character_asset_name => p.character_asset_name;
    public int character_group_id => p.character_group_id;
    /// <summary>
    /// Own falls back on the character when there is no row or the row holds -1. Any other number
    /// stands, 0 included.
    /// </summary>
    public int character_standard_name_id => Own(npc?.name_id, p.character_standard_name_id);
    public int character_rarity => Own(npc?.rarity, p.character_rarity);
    public int character_battlestyle => Own(npc?.battlestyle, p.character_battlestyle);
    /// <summary>
    /// An attribute in the computed parameters replaces the character's own, and the computer's row
    /// goes before both. Elements turns the result into the tag of a computer's fighter, so
    /// abilities that choose by attribute follow it.
    /// </summary>
    public int character_attribute_id =>
        Own(npc?.attribute_id, unitParameter.attribute >= 0 ? unitParameter.attribute : p.character_attribute_id);

    /// <summary>
    /// For a player's fighter this is the computed value without boards. A computer's fighter takes
    /// its row's number or, where that is -1, the character's value at its level between min and
    /// max.
    /// </summary>
    public int health_nonboost => Base(npc?.health, noneboostParameter.health, c.health_min, c.health_max);
    public int strike_atk_nonboost => Base(npc?.strike_atk, noneboostParameter.strike_atk, c.strike_atk_min, c.strike_atk_max);
    public int shot_atk_nonboost => Base(npc?.shot_atk, noneboostParameter.shot_atk, c.shot_atk_min, c.shot_atk_max);
    public int strike_def_nonboost => Base(npc?.strike_def, noneboostParameter.strike_def, c.strike_def_min, c.strike_def_max);
    public int shot_def_nonboost => Base(npc?.shot_def, noneboostParameter.shot_def, c.shot_def_min, c.shot_def_max);
    public int cri_nonboost => Base(npc?.luck, noneboostParameter.cri, c.luck_min, c.luck_max);
    public int energy_gauge_recovery_nonboost => isNpcChara ? c.energy_gauge_recovery : noneboostParameter.energy_gauge_recovery;

    /// <summary>
    /// Titles are counted here, with the boards, so the nonboost values stay free of both.
    /// </summary>
    public int health_boostonly => boostParameter.health + titleStatus.health;
    public int strike_atk_boostonly => boostParameter.strike_atk + titleStatus.strike_atk;
    public int shot_atk_boostonly => boostParameter.shot_atk + titleStatus.shot_atk;
    public int strike_def_boostonly => boostParameter.strike_def + titleStatus.strike_def;
    public int shot_def_boostonly => boostParameter.shot_def + titleStatus.shot_def;
    public int cri_boostonly => boostParameter.cri + titleStatus.cri;
    public int energy_gauge_recovery_boostonly => boostParameter.energy_gauge_recovery + titleStatus.energy_gauge_recovery;

    public int health => health_nonboost + health_boostonly;
    public int strike_atk => strike_atk_nonboost + strike_atk_boostonly;
    public int shot_atk => shot_atk_nonboost + shot_atk_boostonly;
    public int strike_def => strike_def_nonboost + strike_def_boostonly;
    public int shot_def => shot_def_nonboost + shot_def_boostonly;
    public int cri => cri_nonboost + cri_boostonly;
    public int energy_gauge_recovery => energy_gauge_recovery_nonboost + energy_gauge_recovery_boostonly;
    /// <summary>
    /// ApplyLimitedBattle cuts the equipment of a player's fighter down to this count in a Dop
    /// battle, after Initialize has computed it anew.
    /// </summary>
    public int equipment_count => isNpcChara ? 0 : unitParameter.equipment_count;

    /// <summary>One of the values that grow.</summary>
    public int ValueOf(ParamType kind) =>
        kind switch
        {
            ParamType.Health => health,
            ParamType.StrikeAtk => strike_atk,
            ParamType.ShotAtk => shot_atk,
            ParamType.StrikeDef => strike_def,
            ParamType.ShotDef => shot_def,
            ParamType.Critical => cri,
            ParamType.EnergyGaugeRecovery => energy_gauge_recovery,
            ParamType.StrikeArts => strike_arts_level,
            ParamType.ShotArts => shot_arts_level,
            ParamType.ExtraArts => extra_arts_level,
            ParamType.SpecialArts => special_arts_level,
            ParamType.UltimateArts => ultimate_arts_level,
            ParamType.GuardStrikeProb => guard_strike_prob,
            ParamType.GuardShotProb => guard_shot_prob,
            _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, "It has no number."),
        };

    /// <summary>
    /// Uses the full totals, so boards and titles raise the power, as does a form or awakening that
    /// scales the vanish gauge.
    /// </summary>
    public int combat_power =>
        CharacterParameterGenerator.GetTotalPower(
            level,
            health,
            strike_atk,
            shot_atk,
            strike_def,
            shot_def,
            cri,
            energy_gauge_recovery,
            vanish_gauge_recovery
        );

    /// <summary>
    /// The ratio of the form applies first, then that of the awakening, each to the result of the
    /// one before.
    /// </summary>
    public int vanish_gauge_recovery => Scaled(c.vanish_gauge_recovery, fs?.vanish_gauge_recovery, plys?.vanish_gauge_recovery);
    public int slash_resist => Scaled(Own(npc?.slash_resist, c.slash_resist), fs?.slash_resist, plys?.slash_resist);
    public int stab_resist => Scaled(Own(npc?.stab_resist, c.stab_resist), fs?.stab_resist, plys?.stab_resist);
    public int shock_resist => Scaled(Own(npc?.shock_resist, c.shock_resist), fs?.shock_resist, plys?.shock_resist);
    public int explosion_resist => Scaled(Own(npc?.explosion_resist, c.explosion_resist), fs?.explosion_resist, plys?.explosion_resist);

    public int guard_break_gauge => Own(npc?.guard_break_gauge, c.guard_break_gauge);
    public int guard_strike_prob => Own(npc?.guard_strike_prob, unitParameter.guard_strike_prob);
    public int guard_shot_prob => Own(npc?.guard_shot_prob, unitParameter.guard_shot_prob);
    /// <summary>
    /// Here the awakening's row decides as soon as it exists, even with a negative number; First
    /// would pass on to the next source.
    /// </summary>
    public int change_cool_time => plys?.change_cool_time ?? fs?.change_cool_time ?? c.change_cool_time;

    public int strike_arts_spec_id =>
        First(plys?.strike_arts_spec_id, fs?.strike_arts_spec_id, npc?.strike_arts_spec_id, c.strike_arts_spec_id);
    public int shot_arts_spec_id => First(plys?.shot_arts_spec_id, fs?.shot_arts_spec_id, npc?.shot_arts_spec_id, c.shot_arts_spec_id);
    /// <summary>
    /// The borrowed art comes before even the awakening, unlike the avatar's own main ability
    /// below, which replaces only the character's.
    /// </summary>
    public int special_arts_spec_id =>
        First(
            overrideSpecialArtsId,
            plys?.special_arts_spec_id,
            fs?.special_arts_spec_id,
            npc?.special_arts_spec_id,
            c.special_arts_spec_id
        );
    public int extra_arts_spec_id => First(plys?.extra_arts_spec_id, fs?.extra_arts_spec_id, npc?.extra_arts_spec_id, c.extra_arts_spec_id);
    public int ultimate_arts_spec_id =>
        First(plys?.ultimate_arts_spec_id, fs?.ultimate_arts_spec_id, npc?.ultimate_arts_spec_id, c.ultimate_arts_spec_id);
    public int ultimate_artscard_id =>
        First(plys?.ultimate_artscard_id, fs?.ultimate_artscard_id, npc?.ultimate_artscard_id, c.ultimate_artscard_id);
    /// <summary>
    /// Arts levels of a computer's row are taken as they stand: -1 is not replaced by a computed
    /// level.
    /// </summary>
    public int strike_arts_level => npc?.strike_arts_level ?? unitParameter.strike_arts_level;
    public int shot_arts_level => npc?.shot_arts_level ?? unitParameter.shot_arts_level;
    public int special_arts_level => npc?.special_arts_level ?? unitParameter.special_art_level;
    public int extra_arts_level => npc?.extra_arts_level ?? unitParameter.extra_arts_level;
    public int ultimate_arts_level => npc?.ultimate_arts_level ?? unitParameter.ultimate_arts_level;

    /// <summary>The cards that the fighter brings into its team's deck. Only players' fighters in their first form bring any.</summary>
    public IReadOnlyList<int> artscard_ids => isNpcChara || fs != null ? [-1, -1, -1, -1, -1] : c.artscard_ids;

    public int main_ability_id =>
        First(plys?.main_ability_id, fs?.main_ability_id, npc?.main_ability_id, First(overrideMainAbilityId, c.main_ability_id));
    public int main_ability_gauge_max => First(plys?.main_ability_btn_type, fs?.main_ability_btn_type, c.main_ability_btn_type);
    public int support_ability_id => isNpcChara ? Own(npc?.support_ability_id, c.support_ability_id) : unitParameter.support_ability;

    /// <summary>All grades of it. The avatar's form has grades of its own.</summary>
    public int[] z_ability_ids => [.. overrideZAbilityIds.Zip(c.z_ability_ids, static (own, usual) => First(own, usual))];
    /// <summary>
    /// From rank 0 on there is at least the first grade, since ZAbility starts at index 0; a
    /// negative rank or a changed form gives -1.
    /// </summary>
    public int z_ability_id => !isInitialForm || rank < 0 ? -1 : OriginalMasterCharacter.ZAbility(rank, z_ability_ids);

    public int p_ability_id => isInitialForm ? OriginalMasterCharacter.GetPAbilityId(character_id, plentyRank) : -1;

    /// <summary>Abilities that the boards give.</summary>
    public List<int> boost_ability_list => isNpcChara ? [] : unitParameter.GetUniqueAbilityListAll();
    /// <summary>
    /// A new list, so a caller may change it without touching the parameters.
    /// </summary>
    public List<int> boost_ability_list_show_only => isNpcChara ? [] : [.. unitParameter.unique_ability_list];

    /// <summary>What only this fighter of the computer has.</summary>
    public IEnumerable<int> opponent_ability_list => npc?.unique_abilities_id.Where(static id => id >= 0) ?? [];

    public List<SUniqueAbilityInfo> unique_ability_list
    {
        get
        {
            // The table knows only awakened or not: ranks 1 and above all read rows with plenty_id
            // 1, rank 0 those with 0. Rows with -1 count for both.
            var stage = plentyRank > 0 ? 1 : 0;
            List<SUniqueAbilityInfo> list =
            [
                .. Here
                    .Master.character_ability_correlation_master.Rows(static row => row.character_id, character_id)
                    .Where(row => row.form_id == form_id && (row.plenty_id == stage || row.plenty_id == -1))
                    .Select(static row => new SUniqueAbilityInfo(row.ability_id, row.event_group_id)),
            ];
            // Abilities of the computer's row have no event, so -1 makes them act always.
            list.AddRange(opponent_ability_list.Select(static id => new SUniqueAbilityInfo(id, -1)));
            return list;
        }
    }

    public int next_form_id => npc?.next_form_id ?? fs?.next_form_id ?? c.next_form_id;
    public int form_change_condition => npc?.form_change_condition ?? fs?.change_condition ?? -1;
    public int form_change_effect_param => npc?.form_change_condition_param ?? fs?.change_effect_param ?? 0;
    public int form_return_condition => npc?.form_return_condition ?? fs?.return_condition ?? -1;
    public int form_return_condition_param => npc?.form_return_condition_param ?? fs?.return_condition_param ?? 0;
    /// <summary>
    /// A form change on condition 1 needs a gauge to empty before it, so such a fighter has at
    /// least two: 0 or 1 in the row gives 2, while 3 stays 3.
    /// </summary>
    public int form_health_gauge_num => npc == null ? 1 : Math.Max(npc.health_gauge_num, npc.form_change_condition == 1 ? 2 : 1);

    /// <summary>A computer's fighter may leave a value to the character.</summary>
    private static int Own(int? value, int character) => value is { } own and not -1 ? own : character;

    /// <summary>
    /// The arguments of Own are evaluated first, so StatAt runs even when the row has its own
    /// number.
    /// </summary>
    private int Base(int? value, int grown, int min, int max) =>
        isNpcChara ? Own(value, CharacterParameterGenerator.StatAt(level, min, max)) : grown;

    /// <summary>The first source that has an id; the last one counts in any case.</summary>
    private static int First(params ReadOnlySpan<int?> ids)
    {
        // A missing source compares as false, so null is skipped like a negative id, while 0 is a
        // valid id: null, -1, 340, 12 gives 340.
        foreach (var id in ids)
            if (id >= 0)
                return id.Value;
        // Reached when no id is usable: the last one is returned even if negative, and null
        // becomes -1. At least one source must be passed, or the index fails.
        return ids[^1] ?? -1;
    }

    private static int Scaled(int value, params ReadOnlySpan<int?> ratios)
    {
        // Missing ratios change nothing. Each step drops the fraction, so order can matter: 101
        // with 15000 gives 151, and then with 5000 gives 75.
        foreach (var ratio in ratios)
            if (ratio is { } permyriad)
                value = (int)(permyriad / 10000f * value);
        return value;
    }
}
