/*
 * Turns a character proxy into the FighterSheet that a battle works with, and hangs the sheets of
 * the later forms on it. ToSheet first lets the proxy take up the avatar's choices, then works out
 * whose special arts and which body to show, and follows the chain of next forms with Form until
 * it ends. Sheet copies each proxy on the way into a sheet of its own. The master tables are read
 * through DataBaseRoot.Original, so they have to be loaded before the first call. What other code
 * adds to a proxy, such as the abilities a stage lends, must be there before ToSheet runs.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Rules.Master;

namespace Vortan.Battle.Setting;

/// <summary>Makes the sheets of a battle from characters as the player's data knows them.</summary>
public static class Fighters
{
    /// <summary>A fighter with all forms that it can take, one after the other.</summary>
    /// <param name="avatarFormId">The form that the player chose for the avatar. It brings abilities and a next form of its own.</param>
    /// <param name="avatarInheritedArtsId">The special arts that the avatar has borrowed, 0 for none.</param>
    /// <param name="avatarClothes">What the player has dressed the avatar in.</param>
    public static FighterSheet ToSheet(
        this CharacterMasterProxy fighter,
        int avatarFormId = 0,
        int avatarInheritedArtsId = 0,
        Clothes avatarClothes = default
    )
    {
        // This has to come first: the next form, the body and the sheets below are all read from
        // the proxy, and would otherwise miss what the avatar's choices bring.
        fighter.Dress(avatarFormId, avatarInheritedArtsId);
        var next = fighter.next_form_id;
        // These values stay for everyone but the avatar: no lender, and the fighter's own form as
        // its body.
        var (lender, body) = (0, fighter.form_id);
        // A team builder hands the same clothes to every member of the ring, so they are dropped
        // here for all but the avatar.
        var clothes = fighter.character_id == CharacterID.Ondri_01_9000 ? avatarClothes : default;
        // The borrowed arts must exist in inherit_arts_master before a lender is sought. The first
        // row of character_spec_master with that id wins, and character_plenty_spec is asked only
        // if there is none. If neither table knows the id, the lender stays 0 and no arts are
        // replaced.
        if (
            fighter.character_id == CharacterID.Ondri_01_9000
            && avatarInheritedArtsId > 0
            && DataBaseRoot.Original.inherit_arts_master.GetData(avatarInheritedArtsId) != null
        )
            lender =
                DataBaseRoot.Original.character_spec_master.data.Find(row => row.inherit_arts_id == avatarInheritedArtsId)?.character_id
                ?? DataBaseRoot.Original.character_plenty_spec.data.Find(row => row.inherit_arts_id == avatarInheritedArtsId)?.character_id
                ?? 0;
        // The chosen row's next form becomes both the body to show and the first step of the walk
        // below, in place of the proxy's own next form. A choice without a row changes neither.
        if (
            fighter.character_id == CharacterID.Ondri_01_9000
            && avatarFormId > 0
            && DataBaseRoot.Original.avatar_form_change.GetData(avatarFormId) is { } chosen
        )
            body = next = chosen.next_form_id;

        var forms = new List<FighterSheet>();
        // Form 0 counts as visited from the start, so a next form of 0 ends the walk just as a
        // negative one does. The set also stops circles: with a chain of 1, 2 and back to 1, forms
        // 1 and 2 are added once each, and the second attempt to add 1 returns false.
        var visited = new HashSet<int> { 0 };
        // The conditions run from left to right, so the tables are asked only for a form that is
        // neither negative nor seen before. A form that can't be found ends the chain there, and
        // the ones already collected are kept.
        while (next >= 0 && visited.Add(next) && Form(fighter, next) is { } form)
        {
            // Lender and clothes go with the fighter through all its forms, whereas body_form_id
            // stays at each further form's own id as Sheet sets it.
            forms.Add(Sheet(form) with { artsLender = lender, clothes = clothes });
            next = form.next_form_id;
        }
        // The list is flat: only this first sheet has furtherForms, and those of the further ones
        // stay empty. TeamInfo counts on that, since it goes just one level deep when it lists the
        // forms of a slot.
        return Sheet(fighter) with { furtherForms = [.. forms], artsLender = lender, body_form_id = body, clothes = clothes };
    }

    /// <summary>
    /// Builds the proxy of another form of the same fighter, or gives null if there is none, which
    /// ends the walk in ToSheet.
    /// </summary>
    private static CharacterMasterProxy? Form(CharacterMasterProxy fighter, int formId)
    {
        if (!fighter.isNpcChara)
            return OriginalMasterCharacter.Get_form_spec_master(fighter.character_id, formId) is { } row
                ? new CharacterMasterProxy(fighter, row)
                : null;
        // The health rate is handed on so that a later form starts from the same setting as the
        // first.
        var form = new CharacterMasterProxy(fighter.npcBattleMode, fighter.npcCharacterId, formId, fighter.initialHealthRate);
        // A constructor can't return null, so isNpcChara tells whether the form was found; if it
        // is false, the proxy is discarded.
        return form.isNpcChara ? form : null;
    }

    /// <summary>
    /// Copies one form. Lists become arrays of the sheet's own, so entries added to the proxy's
    /// lists later don't reach it. Lender, clothes and further forms keep their defaults here,
    /// because they depend on the whole fighter and ToSheet sets them afterwards.
    /// </summary>
    private static FighterSheet Sheet(CharacterMasterProxy fighter)
    {
        var master = DataBaseRoot.Original;
        SArtsParams Arts(int id, int level) => MasterContent.GetArtsParamFromMaster(master, id, level);
        // Missing card rows are handled in two ways. Without a row for the ultimate card, its kind
        // falls back to _Ultimate. Among the arts cards, OfType drops the nulls, so three ids of
        // which one has no row give two cards, in the order of the ids.
        return new FighterSheet
        {
            character_id = fighter.character_id,
            form_id = fighter.form_id,
            body_form_id = fighter.form_id,
            rank = fighter.rank,
            level = fighter.level,
            character_attribute_id = fighter.character_attribute_id,
            character_group_id = fighter.character_group_id,
            character_size = fighter.Property.character_size,
            character_gender = fighter.Property.character_gender,
            elementIds = [.. fighter.elementIds],
            isNpcChara = fighter.isNpcChara,
            isInitialForm = fighter.isInitialForm,
            initialHealthRate = fighter.initialHealthRate,

            miasma_type = fighter.miasma_type,
            next_form_id = fighter.next_form_id,
            form_change_condition = (FormChangeCondition)fighter.form_change_condition,
            form_change_effect_param = fighter.form_change_effect_param,
            form_return_condition = (FormReturnCondition)fighter.form_return_condition,
            form_return_condition_param = fighter.form_return_condition_param,
            form_health_gauge_num = fighter.form_health_gauge_num,

            health_nonboost = fighter.health_nonboost,
            health_boostonly = fighter.health_boostonly,
            strike_atk_nonboost = fighter.strike_atk_nonboost,
            strike_atk_boostonly = fighter.strike_atk_boostonly,
            strike_def_nonboost = fighter.strike_def_nonboost,
            strike_def_boostonly = fighter.strike_def_boostonly,
            shot_atk_nonboost = fighter.shot_atk_nonboost,
            shot_atk_boostonly = fighter.shot_atk_boostonly,
            shot_def_nonboost = fighter.shot_def_nonboost,
            shot_def_boostonly = fighter.shot_def_boostonly,
            cri_nonboost = fighter.cri_nonboost,
            cri_boostonly = fighter.cri_boostonly,
            energy_gauge_recovery_nonboost = fighter.energy_gauge_recovery_nonboost,
            energy_gauge_recovery_boostonly = fighter.energy_gauge_recovery_boostonly,
            vanish_gauge_recovery = fighter.vanish_gauge_recovery,
            change_cool_time = fighter.change_cool_time,
            externalPvpBonusStatusAddend = fighter.externalPvpBonusStatusAddend.permyriad,

            guard_strike_prob = fighter.guard_strike_prob,
            guard_shot_prob = fighter.guard_shot_prob,
            slash_resist = fighter.slash_resist,
            stab_resist = fighter.stab_resist,
            shock_resist = fighter.shock_resist,
            explosion_resist = fighter.explosion_resist,
            main_ability_id = fighter.main_ability_id,
            main_ability_gauge_max = fighter.main_ability_gauge_max,
            support_ability_id = fighter.support_ability_id,
            unique_ability_list = [.. fighter.unique_ability_list],
            z_ability_id = fighter.z_ability_id,
            p_ability_id = fighter.p_ability_id,
            boost_ability_list = [.. fighter.boost_ability_list],
            equipments = [.. fighter.equipments],
            bonusBuffAbilities = [.. fighter.bonusBuffAbilities],

            strikeArts = Arts(fighter.strike_arts_spec_id, fighter.strike_arts_level),
            shotArts = Arts(fighter.shot_arts_spec_id, fighter.shot_arts_level),
            specialArts = Arts(fighter.special_arts_spec_id, fighter.special_arts_level),
            extraArts = Arts(fighter.extra_arts_spec_id, fighter.extra_arts_level),
            ultimateArts = Arts(fighter.ultimate_arts_spec_id, fighter.ultimate_arts_level),
            ultimateCard = (ArtsType)(
                master.artscard_master.GetData(fighter.ultimate_artscard_id)?.artscard_category ?? (int)ArtsType._Ultimate
            ),
            artsCards =
            [
                .. fighter
                    .artscard_ids.Select(id => master.artscard_master.GetData(id))
                    .OfType<artscard_master.Data>()
                    .Select(card => new OwnCard((ArtsType)card.artscard_category, card.ability_id, card.artscard_subcategory)),
            ],
        };
    }
}
