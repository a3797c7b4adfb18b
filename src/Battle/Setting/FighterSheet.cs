using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Data.Player;

namespace Vortan.Battle.Setting;

/// <param name="ability_id">An ability that only this card sets off.</param>
/// <param name="subcategory">The picture on it; -1 for none.</param>
public readonly record struct OwnCard(ArtsType type, int ability_id = -1, int subcategory = -1);

/// <summary>
/// One form of a character, as far as a battle needs it: what master tables, growth and equipment add up to.
/// The player-state side fills it; names are those of its character master view.
/// </summary>
public sealed record FighterSheet
{
    public required int character_id { get; init; }
    public int form_id { get; init; }
    public int rank { get; init; }
    public int level { get; init; } = 1;
    public int character_attribute_id { get; init; }

    /// <summary>The person; several cards may show the same one.</summary>
    public int character_group_id { get; init; } = -1;

    /// <summary>From small to large, as the master tables number them.</summary>
    public int character_size { get; init; }
    public int character_gender { get; init; }

    /// <summary>Tags by which actions and abilities choose fighters.</summary>
    public int[] elementIds { get; init; } = [];
    public bool isNpcChara { get; init; }
    public bool isInitialForm { get; init; } = true;

    /// <summary>In ten-thousandths of one health gauge; with several gauges more than 10000.</summary>
    public int initialHealthRate { get; init; } = 10000;

    /// <summary>Above 0: no living person but a shade, and of which kind.</summary>
    public int miasma_type { get; init; }

    public int next_form_id { get; init; } = -1;
    public FormChangeCondition form_change_condition { get; init; } = FormChangeCondition.None;
    public int form_change_effect_param { get; init; }
    public FormReturnCondition form_return_condition { get; init; }
    public int form_return_condition_param { get; init; }
    public int form_health_gauge_num { get; init; } = 1;

    public int health_nonboost { get; init; }
    public int health_boostonly { get; init; }
    public int strike_atk_nonboost { get; init; }
    public int strike_atk_boostonly { get; init; }
    public int strike_def_nonboost { get; init; }
    public int strike_def_boostonly { get; init; }
    public int shot_atk_nonboost { get; init; }
    public int shot_atk_boostonly { get; init; }
    public int shot_def_nonboost { get; init; }
    public int shot_def_boostonly { get; init; }
    public int cri_nonboost { get; init; }
    public int cri_boostonly { get; init; }
    public int energy_gauge_recovery_nonboost { get; init; }
    public int energy_gauge_recovery_boostonly { get; init; }
    public int vanish_gauge_recovery { get; init; }
    public int change_cool_time { get; init; }

    /// <summary>Extra strength in fights between players, in ten-thousandths.</summary>
    public int externalPvpBonusStatusAddend { get; init; }

    /// <summary>Chances to guard by oneself, in ten-thousandths.</summary>
    public int guard_strike_prob { get; init; }
    public int guard_shot_prob { get; init; }

    /// <summary>Percent, 100 is neutral.</summary>
    public int slash_resist { get; init; } = 100;
    public int stab_resist { get; init; } = 100;
    public int shock_resist { get; init; } = 100;
    public int explosion_resist { get; init; } = 100;

    public int main_ability_id { get; init; } = -1;
    public int main_ability_gauge_max { get; init; }
    public int support_ability_id { get; init; } = -1;

    /// <summary>Some act in one event only.</summary>
    public SUniqueAbilityInfo[] unique_ability_list { get; init; } = [];
    public int z_ability_id { get; init; } = -1;
    public int p_ability_id { get; init; } = -1;

    /// <summary>Abilities that the boards give.</summary>
    public int[] boost_ability_list { get; init; } = [];
    public SEquipmentInfo[] equipments { get; init; } = [];
    public SEquipmentAbilityInfo[] bonusBuffAbilities { get; init; } = [];

    public SArtsParams strikeArts { get; init; } = new();
    public SArtsParams shotArts { get; init; } = new();
    public SArtsParams specialArts { get; init; } = new();
    public SArtsParams extraArts { get; init; } = new();
    public SArtsParams ultimateArts { get; init; } = new();

    /// <summary>The kind of card that plays the ultimate arts.</summary>
    public ArtsType ultimateCard { get; init; } = ArtsType._Ultimate;

    /// <summary>The fighter whose special arts replace this fighter's; 0 for none.</summary>
    public int artsLender { get; init; }

    /// <summary>The form whose body is shown: the fighter's own, or the one that the player has chosen for the avatar.</summary>
    public int body_form_id { get; init; }

    /// <summary>What the avatar's player has dressed it in.</summary>
    public Clothes clothes { get; init; }

    /// <summary>The arts cards that the character brings into the team's deck.</summary>
    public OwnCard[] artsCards { get; init; } = [];

    /// <summary>The other forms of this character, in the order in which it takes them.</summary>
    public FighterSheet[] furtherForms { get; init; } = [];
}
