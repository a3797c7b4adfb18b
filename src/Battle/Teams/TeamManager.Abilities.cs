/*
 * Turns the ability ids found on sheets, equipment and cards into holders that the ability manager
 * can run. Build comes here for each form, card and backup while it fills one common list. Apart
 * from the co-op effect made by hand, these abilities end up in Generate, which reads the master
 * row and makes one holder for each usable effect. A result of null means that nothing usable was
 * found, and callers treat that as normal. The order of the list decides who acts first, so a new
 * source of abilities needs a deliberate place in it.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Actors;
using Vortan.Battle.Conditions;
using Vortan.Battle.Facts;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Battle.Teams;

// What the fighters can do besides fighting, from the master tables. Whatever is missing there is left out.
public sealed partial class TeamManager
{
    /// <summary>
    /// The last number given out. Reading uid raises it, so the first number is 1 and two reads
    /// never agree; whoever needs a number twice keeps it in a variable.
    /// </summary>
    private int _uid;

    private AbilityAssets Assets => battle.abilityAssets;

    /// <summary>A new number for an icon or a card's ability.</summary>
    internal int uid => ++_uid;

    /// <summary>In this order, because it decides which ability acts first.</summary>
    private void AddAbilities(IBattleCharacter owner, List<AbilityHolder?> abilities)
    {
        var sheet = owner.charaMaster;
        // A null is added like a holder, since the list allows it. The rank is checked in
        // Generate.
        void Add(int abilityId) => abilities.Add(GenerateAbility(abilityId, owner, sheet.rank));

        Add(sheet.main_ability_id);
        Add(sheet.support_ability_id);
        foreach (var arts in (SArtsParams[])[sheet.strikeArts, sheet.shotArts, sheet.specialArts, sheet.extraArts, sheet.ultimateArts])
            abilities.Add(GenerateArtsAbility(arts.abilityId, owner, sheet.rank));
        // A negative group holds in all battles, any other only in the story event with the same
        // id. With group 7, the ability is left out unless the battle's storyEventGroupId is 7.
        foreach (var (abilityId, eventGroupId) in sheet.unique_ability_list)
            if (eventGroupId < 0 || eventGroupId == battle.battleSetting.spec.storyEventGroupId)
                Add(abilityId);
        Add(sheet.z_ability_id);
        Add(sheet.p_ability_id);
        // Equipment belongs to the slot, not to one body. Adding it for later forms too would make
        // it count once per form.
        if (sheet.isInitialForm)
            foreach (var worn in sheet.equipments)
            foreach (var ability in worn.Abilities)
                abilities.Add(GenerateEquipmentAbility(ability, owner, sheet.rank));
        foreach (var abilityId in sheet.boost_ability_list)
            Add(abilityId);
        if (sheet.isInitialForm)
            foreach (var ability in sheet.bonusBuffAbilities)
                abilities.Add(GenerateBonusBuffAbility(ability, owner, sheet.rank));
    }

    private void AddBackupAbilities(FighterSheet backup, List<AbilityHolder?> abilities)
    {
        // Backups have no body in the battle, so the owner is null. AddAbilityEffect then drops
        // effects that are aimed at the owner character and keeps those for others.
        abilities.Add(GenerateAbility(backup.z_ability_id, null, backup.rank));
        abilities.Add(GenerateAbility(backup.p_ability_id, null, backup.rank));
    }

    /// <summary>Common to all fighters: the opponent leaves a covered partner alone for a while.</summary>
    private AbilityHolder HoldsOpponent()
    {
        // Built by hand because no master row stands behind it, hence the ids of -1. It needs
        // charaList[0] as owner, so the bodies have to exist before this is called.
        var effect = new AbilityEffect_LockEnemyTarget { timeCount = battle.param.dopCoverHateGainTime };
        return new AbilityHolder(
            -1,
            [
                new AbilityEffectHolder(
                    -1,
                    new(AbilityTrigger.DopCover, SenderCondition.Team),
                    effect,
                    charaList[0],
                    this,
                    param: 0,
                    invokableCount: -1
                ),
            ]
        );
    }

    /// <summary>A card's ability acts for that card alone.</summary>
    private SArtsCard AddArtsCard(OwnCard card, IBattleCharacter owner, List<AbilityHolder?> abilities)
    {
        // With an owner rank of 0, an ability that asks for a higher rank is refused. The card
        // itself is made all the same, only without a number.
        if (GenerateAbility(card.ability_id, owner, ownerRank: 0) is not { } ability)
            return new SArtsCard(card.type, subcategory: card.subcategory);
        // Read once, because each read gives a new number. The card and the effects of its ability
        // have to carry the same one to be matched later.
        var cardUid = uid;
        foreach (var aeh in ability.effectHolders)
            aeh.cardAbilityUid = cardUid;
        abilities.Add(ability);
        return new SArtsCard(card.type, cardUid, card.subcategory);
    }

    internal AbilityHolder? GenerateAbility(int abilityId, IBattleCharacter? owner, int ownerRank) =>
        Generate(abilityId, owner, ownerRank, null);

    /// <summary>What an arts ability changes for good concerns the one form that has these arts.</summary>
    internal AbilityHolder? GenerateArtsAbility(int abilityId, IBattleCharacter owner, int ownerRank)
    {
        // Changing the effects here is harmless to other holders, because AddAbilityEffect has
        // made a copy for each. Effects with another trigger keep the target from their row.
        var ability = GenerateAbility(abilityId, owner, ownerRank);
        foreach (var aeh in ability?.effectHolders ?? [])
            if (aeh is { trigger.trigger: AbilityTrigger.Init, effect: CharacterTargetableAbilityEffect effect })
                effect.targetCharacter = CharacterTargetableAbilityEffect.TargetCharacter.System_OnlyOwnerForm;
        return ability;
    }

    /// <summary>The better the piece, the more of the most that its effects can reach.</summary>
    internal AbilityHolder? GenerateEquipmentAbility(SEquipmentAbilityInfo worn, IBattleCharacter? owner, int ownerRank) =>
        Generate(worn.abilityId, owner, ownerRank, worn.Levels, isEquipment: true);

    /// <summary>
    /// Takes its levels as plain parameters. Without isEquipment they are neither scaled as a
    /// percentage nor led on to a base effect.
    /// </summary>
    internal AbilityHolder? GenerateBonusBuffAbility(SEquipmentAbilityInfo bonus, IBattleCharacter? owner, int ownerRank) =>
        Generate(bonus.abilityId, owner, ownerRank, bonus.Levels);

    /// <param name="values">Take the place of the ability's own parameters.</param>
    private AbilityHolder? Generate(int abilityId, IBattleCharacter? owner, int ownerRank, int[]? values, bool isEquipment = false)
    {
        // A negative id stands for no ability. The rank must reach the row's condition: with a
        // condition of 3, rank 2 gives null and rank 3 passes.
        if (abilityId < 0 || battle.master?.ability_master.GetData(abilityId) is not { } row || ownerRank < row.chara_rank_cond)
            return null;
        // These columns run in parallel: entry k of each belongs to effect k, so none may be
        // shorter than the list of ids.
        var (ids, own, names) = (row.ability_effects_id, row.effects_param, row.effects_trigger_asset_name);
        var (times, counts) = (row.effects_time_count, row.effects_invokable_count);
        var holders = new List<AbilityEffectHolder>();
        for (var k = 0; k < ids.Length; k++)
        {
            // The row's own parameter is used only when there are no values at all. Given values
            // must therefore cover each effect, as a short array is not filled up from the row.
            var (effect, param) = (battle.master.ability_effect_master.GetData(ids[k]), values?[k] ?? own[k]);
            if (isEquipment && effect != null)
            {
                // The value is a percentage of the row's maximum, rounded up: 50 with a maximum of
                // 15 gives 7.5 and so 8. This must come before the next line, which replaces the
                // row that holds the maximum by the base effect.
                param = (int)MathF.Ceiling(param / 100f * effect.effect_equipment_param_max);
                effect = battle.master.ability_effect_master.GetData(effect.base_ability_effect_id);
            }
            if (effect != null && AddAbilityEffect(effect, names[k], owner, times[k], param, counts[k]) is { } holder)
                holders.Add(holder);
        }
        // Callers can rely on a holder having at least one effect.
        return holders.Count == 0 ? null : new AbilityHolder(abilityId, [.. holders]);
    }

    private AbilityEffectHolder? AddAbilityEffect(
        ability_effect_master.Data row,
        string triggerName,
        IBattleCharacter? owner,
        float timeCount,
        int param,
        int invokableCount
    )
    {
        // A row without a trigger name acts at the start. A name that is not found gives null and
        // leads to the error below.
        var trigger = triggerName == "" ? AbilityTriggerBase.Init : Assets.Trigger(triggerName);
        if (trigger == null || Assets.Effect(row.function_asset_name)?.CloneShallow() is not { } effect)
        {
            // Without its trigger it would act for ever.
            Log.Error(
                $"Ability effect {row.ability_effect_id} is left out: there is no {(trigger == null ? triggerName : row.function_asset_name)}."
            );
            return null;
        }
        // The first form's effect already reacts to every form.
        if (
            trigger.checkSenderCondition == SenderCondition.OwnerOnly_AnyForm
            && owner?.charaMaster is { isNpcChara: true, isInitialForm: false }
        )
            return null;
        // Three columns make one list; negative entries are unused places, and TargetEvaluator
        // ignores the list if it holds nothing else.
        int[] tags = [.. row.target_cond_element_id_a, .. row.target_cond_element_id_b, .. row.target_cond_element_id_c];
        effect.SetTargetValueFromMasterDataValue(row.target, TargetEvaluator(row.target_eval_asset_name, tags));
        effect.evaluator = Evaluator(row.function_eval_asset_name, row.function_cond_element_id_a);
        if (
            owner == null
            && effect
                is CharacterTargetableAbilityEffect { targetCharacter: CharacterTargetableAbilityEffect.TargetCharacter.OwnerCharacter }
        )
            return null;
        (effect.timeCount, effect.groupFlag) = (timeCount, AbilityEffectGroups.Type2Flag(row.group));
        return new AbilityEffectHolder(row.name_id, trigger, effect, owner, this, param, invokableCount);
    }

    /// <summary>The tags in the row come on top of what the name stands for.</summary>
    private FighterKind? TargetEvaluator(string? name, int[] tags)
    {
        var kind = name is { Length: > 0 } ? Assets.Target(name) : null;
        // This is also true for an empty list. The result is then the named kind alone, or null if
        // there is no name.
        if (tags.All(static id => id < 0))
            return kind;
        // Tags without a name start from anybody. The with expression makes a new value, so the
        // kind from the assets keeps its own tags.
        return (kind ?? FighterKind.Anybody) with { tags = new Tags([.. kind?.tags.Groups ?? [], .. tags]) };
    }

    /// <summary>The tags are those of the opponent in the ring.</summary>
    private Fact? Evaluator(string? name, int[] opponentTags)
    {
        var fact = name is { Length: > 0 } ? Assets.Condition(name) : null;
        // Without a usable tag the named condition stands alone, and null means that there is no
        // condition. With both, both have to hold.
        if (opponentTags.All(static id => id < 0))
            return fact;
        var opponent = new ActiveHas(new Tags(opponentTags), TargetSide.Another);
        return fact == null ? opponent : fact & opponent;
    }
}
