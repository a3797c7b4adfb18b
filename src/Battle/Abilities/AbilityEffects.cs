/*
 * Turns the function names that abilities carry into effect objects for a battle. Create looks a
 * name up in a fixed table and hands out a shallow copy, which can then take its own flags,
 * duration and target. The variation and enhancement classes leave an element behind in the
 * managers of the target's team, while TeamEffect and FighterEffect wrap a function that acts at
 * once. OnInvoke serves the running battle and returns a result that says what is shown; where a
 * class overrides OnApply, it adds its coefficients for good before the battle begins.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Formulas;
using Vortan.Battle.Teams;
using Vortan.Core;
using SStatus = Vortan.Battle.Teams.CharaStatusPack.SStatus;

namespace Vortan.Battle.Abilities;

/// <summary>
/// The effects that abilities name. Values are those of a parameter of 1, mostly one percent; the ability says how many.
/// </summary>
public static class AbilityEffects
{
    /// <summary>
    /// Counted in ten-thousandths, so 100 is one percent, and a parameter of 15 makes 1500, or 15
    /// percent. The second value carries the minus sign itself: effects that lower something take a
    /// positive parameter too.
    /// </summary>
    private static readonly SPermyriad percent = new(100), less = new(-100);

    /// <summary>
    /// Has to stay below the two percentages: static fields are set in the order of the text, and
    /// the entries copy those values while the table is built. The objects in it are templates;
    /// only copies leave through Create, so flags and durations set for one ability do not reach
    /// another.
    /// </summary>
    private static readonly Dictionary<string, AbilityEffectBase> known = new()
    {
        ["AbilityEffect_StatusVariation_DamageCut"] = Variation(StatusIconType.ReceivingDmgDown, new() { receivingBaseDamageFall = percent }),
        ["AbilityEffect_StatusVariation_StrikeDamage"] = Variation(StatusIconType.StrikeAtkUp, new() { sendingStrikeBaseDamageRise = percent }),
        ["AbilityEffect_StatusVariation_ShotDamage"] = Variation(StatusIconType.ShotAtkUp, new() { sendingShotBaseDamageRise = percent }),
        ["AbilityEffect_StatusVariation_VanishRecovery"] = Variation(StatusIconType.VanishRecoveryUp, new() { vanishRecoveryRise = percent }),
        ["AbilityEffect_StatusVariation_StrikeDamage_Down"] = Variation(StatusIconType.StrikeAtkDown, new() { sendingStrikeBaseDamageRise = less }),
        ["AbilityEffect_StatusVariation_ShotDamage_Down"] = Variation(StatusIconType.ShotAtkDown, new() { sendingShotBaseDamageRise = less }),
        ["AbilityEffect_StatusVariation_VanishRecovery_Down"] = Variation(StatusIconType.VanishRecoveryDown, new() { vanishRecoveryRise = less }),
        ["AbilityEffect_StatusVariation_Defence_Down"] = Variation(StatusIconType.DefDown, new() { defRise = less, strikeDefRise = less, shotDefRise = less }),
        ["AbilityEffect_StatusVariation_AllStats"] = Variation(StatusIconType.None, new()
        {
            healthMaxRise = percent, strikeAtkRise = percent, shotAtkRise = percent, strikeDefRise = percent, shotDefRise = percent, criRise = percent,
        }),
        ["AbilityEffect_StatusVariation_Blade"] = Variation(StatusIconType.StrikeAtkUp, new() { strikeAtkRise = percent }),
        ["AbilityEffect_StatusVariation_Ring"] = Variation(StatusIconType.ShotAtkUp, new() { shotAtkRise = percent, criRise = percent }),
        ["AbilityEffect_StatusVariation_Cape"] = Variation(StatusIconType.DefUp, new() { strikeDefRise = percent, shotDefRise = percent }),
        ["AbilityEffect_StatusVariation_Pendant"] = Variation(StatusIconType.None, new() { healthMaxRise = percent }),
        ["AbilityEffect_ArtsStatusVariation_Paralyze"] = Ailing(CharacterAilment.Paralyze),
        ["AbilityEffect_ArtsStatusVariation_Faint"] = Ailing(CharacterAilment.Faint),
        ["AbilityEffect_ArtsStatusVariation_Poison"] = Ailing(CharacterAilment.Poison),
        ["AbilityEffect_ArtsStatusVariation_Bleeding"] = Ailing(CharacterAilment.Bleeding),
        ["AbilityEffect_AttachEnhancement_Regeneration"] = new AbilityEffect_AttachEnhancement(CharacterEnhancement.Regeneration),
        ["AbilityEffect_AttachEnhancement_Immortal"] = new AbilityEffect_AttachEnhancement(CharacterEnhancement.Count_Immortal),
        ["AbilityEffect_DrawHand"] = new TeamEffect(static (count, target, _) =>
        {
            // Only a full hand counts as no effect. With a single free place the whole count is
            // still passed on to the draw.
            if (target.GetArtsCardHandCount() >= Constants.ArtsCardHandCount) return EffectResult.NoEffect;
            target.DrawArtsCardCount(count, ArtsCardDrawSituationFlag.OnNormalDrawByAbility);
            return EffectResult.Success_NoPopup;
        }),
        ["AbilityEffect_DisposeHand"] = new TeamEffect(static (count, target, owner) =>
        {
            // It never fails, but the draw belongs to the rules: both machines make it.
            owner.battleRandomObj.Next(0, 10000);
            target.DisposeArtsCardHandAtRandom(count);
            return EffectResult.Success_Popup;
        }),
        ["AbilityEffect_ReloadHand"] = new TeamEffect(static (count, target, _) =>
        {
            // Disposal comes first: it frees places for the new cards, and the random choice
            // cannot hit a card that was only just drawn.
            target.DisposeArtsCardHandAtRandom(count);
            target.DrawArtsCardCount(count, ArtsCardDrawSituationFlag.SilentSound);
            return EffectResult.Success_Popup;
        }),
        // The next card is an ultimate one, and it comes at once if the hand has room.
        ["AbilityEffect_DisguiseNextArtsCard"] = new TeamEffect(static (_, target, _) =>
        {
            // The mark must be set before the draw, or the card drawn here would come without it.
            // The ability's parameter plays no part: it is one card in any case.
            target.varTeamStatus.nextArtsCardFakeType = ArtsType._Ultimate;
            target.DrawArtsCardCount(1, ArtsCardDrawSituationFlag.OnNormalDrawByAbility);
            return EffectResult.Success_NoPopup;
        }),
        ["AbilityEffect_EnergyRecovery"] = new TeamEffect(static (energy, target, _) =>
        {
            // Asks beforehand what would be gained. If that is 0, the energy stays untouched and
            // the ability reports no effect.
            if (target.SimulateAddEnergy(energy) == 0) return EffectResult.NoEffect;
            target.AddEnergy(energy);
            return EffectResult.Success_Popup;
        }),
        ["AbilityEffect_ReduceEnergy"] = new TeamEffect(static (energy, target, _) =>
        {
            // The parameter is a loss written as a positive number: 20 becomes an addition of -20.
            // Unlike the recovery, this reports success without asking how much there was to take.
            target.AddEnergy(-energy);
            return EffectResult.Success_Popup;
        }),
        ["AbilityEffect_VanishRateRecovery"] = new TeamEffect(static (permyriad, target, _) =>
        {
            var most = target.revisedTeamStatus.vanishMax;
            // Has to be read before the gauge changes, because a recovery that fills it would
            // otherwise look unwanted.
            var isWanted = permyriad > 0 && target.varTeamStatus.vanish < most;
            // Spending a negative amount gives it back: a parameter of 2500 with a maximum of 200
            // spends -50. A negative parameter takes away instead, and is reported as no effect.
            target.SpendVanish(-permyriad / 10000f * most);
            return isWanted ? EffectResult.Success_Popup : EffectResult.NoEffect;
        }),
        ["AbilityEffect_AddRisingRushBallAtRandom"] = new TeamEffect(static (count, target, _) =>
            target.GainRisingRushBallAtRandom(count) ? EffectResult.Success_Popup : EffectResult.NoEffect),
        ["AbilityEffect_HealthRateRecovery"] = new FighterEffect(static (permyriad, team, chara) =>
        {
            // The parameter is a share in ten-thousandths, so 5000 asks for one half. The result
            // is the same whatever the restoration comes to.
            team.status.ReceiveRateRestoration(permyriad / 10000f, int.MaxValue, chara);
            return EffectResult.Success_NoPopup;
        }),
        ["AbilityEffect_SpendCoolTime"] = new FighterEffect(static (counts, team, chara) =>
        {
            team.status.SpendCoolTime(chara, counts);
            return EffectResult.Success_Popup;
        }),
        ["AbilityEffect_AddChangeCoolTime"] = new FighterEffect(static (counts, team, chara) =>
        {
            // A dead fighter's cool time stays as it is, and the result asks for no popup.
            if (team.status.varCharaStatus[chara].isDead) return EffectResult.Success_NoPopup;
            team.status.AddCoolTime(chara, counts);
            // A longer wait voids a change already reserved for this same fighter. A negative
            // count shortens the wait and leaves the reservation, as does an effect on anyone
            // else.
            if (counts > 0 && team.reservedCharaIndexToChange == chara) team.CancelCharaChangeReservation();
            return EffectResult.Success_Popup;
        }),
    };

    /// <summary>An object of its own for whoever asks; null when nothing carries this name out.</summary>
    public static AbilityEffectBase? Create(string functionAssetName) => known.GetValueOrDefault(functionAssetName)?.CloneShallow();

    private static AbilityEffect_StatusVariation Variation(StatusIconType icon, SStatus coef) => new(icon, coef);

    /// <summary>The special arts bring an ailment along.</summary>
    private static AbilityEffect_ArtsStatusVariation Ailing(CharacterAilment ailment)
    {
        var status = new SArtsStatus();
        // One percent for each point of the parameter, in the place of this ailment alone: 30
        // points make 3000 ten-thousandths.
        status.ailmentAttachingProbPermyriad[(int)ailment] = percent.permyriad;
        return new AbilityEffect_ArtsStatusVariation(ArtsType.Special, status);
    }
}

/// <summary>A buff or debuff.</summary>
/// <param name="statusCoef">The change for a parameter of 1.</param>
public sealed class AbilityEffect_StatusVariation(StatusIconType icon, SStatus statusCoef, int combinableCount = 1) : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(int param, TeamManager targetTeam, int targetCharaIndex, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId)
    {
        // Made before the check for protections, because a blocked effect shows its mark as well.
        // Its uid also goes into the element and ties the two together.
        var shown = new SStatusIcon(StatusIconKind.Variation, (int)icon, uid: targetTeam.uid);
        // Asking can use up a counted protection, so this must run just once for each target. Only
        // effects flagged both as bad and as blockable can be stopped here.
        if (IsBlocked(targetTeam.status.condVariationMgr, targetCharaIndex)) return new(EffectResult.Blocked, shown);
        var element = new VariationElement
        {
            status = statusCoef * param, groupFlag = groupFlag, timeCount = TimeCount(ownerTeam, ownerChara), abilityId = abilityId, abilityOwnerTeam = ownerTeam, abilityOwnerChara = ownerChara,
            iconUid = shown.uid, evaluator = EvaluatorFor(ownerTeam),
        };
        // The manager may refuse the element. The mark is then returned all the same, but with no
        // effect as the result.
        return new(targetTeam.status.variationMgr.AddElement(element, targetCharaIndex, combinableCount) ? EffectResult.Success_Popup : EffectResult.NoEffect, shown);
    }

    /// <summary>
    /// Goes straight into the boosts of this form, with no element: duration, evaluator and
    /// protections have no say here.
    /// </summary>
    protected override void OnApply(int param, TeamManager ownerTeam, int formIndex) => ownerTeam.status.AddBoost(formIndex, statusCoef * param);

    /// <summary>Lasting protections first, so that counted ones are not wasted.</summary>
    private bool IsBlocked(ConditionVariationManager conditions, int charaIndex) =>
        groupFlag.HasFlag(AbilityEffectGroup.BadEffect | AbilityEffectGroup.Blockable)
        && (conditions.HasEnhancement(CharacterEnhancement.AntiDebuff, charaIndex) || conditions.HasEnhancement(CharacterEnhancement.AntiDebuffAndAilment, charaIndex)
            || conditions.UseCountEnhancement(CharacterEnhancement.Count_AntiDebuff, charaIndex) || conditions.UseCountEnhancement(CharacterEnhancement.Count_AntiDebuffAndAilment, charaIndex));

    /// <summary>
    /// Seconds that the variation lasts, lengthened by what the ability's owner, not the target,
    /// has as a rise for buffs or debuffs.
    /// </summary>
    private int TimeCount(TeamManager ownerTeam, IBattleCharacter? ownerChara)
    {
        // A negative time means for ever and must skip the scaling: with a rise of one half, -1
        // would become -2.
        if (timeCount < 0) return (int)timeCount;
        // Helpers' abilities have no owner whose rise could count. Halves round to the even
        // number: 2.5 gives 2, and 3.5 gives 4.
        if (ownerChara == null) return (int)MathF.Round(timeCount);
        ref var owner = ref ownerTeam.status.RevisedOf(ownerChara.charaIndex).status;
        // The bad flag is asked first and wins if both are set. With neither, the rise is zero and
        // the time is only rounded; with a rise of 20 percent, 15 seconds become 18.
        var rise = (groupFlag & AbilityEffectGroup.BadEffect) != 0 ? owner.debuffTimeCountRise : (groupFlag & AbilityEffectGroup.GoodEffect) != 0 ? owner.buffTimeCountRise : default;
        return (int)MathF.Round((1 + rise.rate) * timeCount);
    }
}

/// <summary>Makes one kind of arts better for the whole battle, or lets it bring ailments along.</summary>
public sealed class AbilityEffect_ArtsStatusVariation(ArtsType targetArtsType, SArtsStatus statusCoef) : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(int param, TeamManager targetTeam, int targetCharaIndex, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId)
    {
        // Simpler than a buff or debuff: no protection is asked, the owner's rise does not
        // lengthen it, and the time is cut to whole seconds, so 7.9 becomes 7 while -1 stays -1.
        var element = new VariationElement
        {
            artsStatus = (targetArtsType, statusCoef * param), groupFlag = groupFlag, timeCount = (int)timeCount, abilityId = abilityId, abilityOwnerTeam = ownerTeam, abilityOwnerChara = ownerChara,
            evaluator = EvaluatorFor(ownerTeam),
        };
        return new(targetTeam.status.variationMgr.AddElement(element, targetCharaIndex, combinableCount: 1) ? EffectResult.Success_Popup : EffectResult.NoEffect);
    }

    /// <summary>
    /// Before the battle the change is added for good to this one kind of arts of the form, without
    /// an element that could run out.
    /// </summary>
    protected override void OnApply(int param, TeamManager ownerTeam, int formIndex) => ownerTeam.status.AddToArts(formIndex, targetArtsType, statusCoef * param);
}

/// <summary>Gives a fighter a lasting gift. The parameter is its rank.</summary>
public sealed class AbilityEffect_AttachEnhancement(CharacterEnhancement type) : CharacterTargetableAbilityEffect
{
    public override Priority priority => Priority.High;

    protected override SEffectResultContext OnInvoke(int param, TeamManager targetTeam, int targetCharaIndex, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId)
    {
        // The rank is handed over as it is, with no coefficient. Whether the gift can be taken
        // away again depends on the ability's Removable flag.
        var element = new ConditionElement(param, (int)timeCount, (groupFlag & AbilityEffectGroup.Removable) != 0);
        var added = targetTeam.status.condVariationMgr.AddEnhancement(type, element, targetCharaIndex);
        // For counted kinds timeCount is a number of uses, which the mark shows: 2 gives a count
        // of 2. For the others it is a time, and the count stays 0.
        return new(added ? EffectResult.Success_Popup : EffectResult.NoEffect, new SStatusIcon(StatusIconKind.Enhancement, (int)type, param) { count = type.IsCountEnhancement() ? (int)timeCount : 0 });
    }
}

/// <summary>Acts at once on a team. It gets the ability's parameter, whom it concerns, and whose ability it is.</summary>
public sealed class TeamEffect(Func<int, TeamStatus, TeamManager, EffectResult> act) : SideTargetableAbilityEffect
{
    /// <summary>
    /// Shallow copies share the same function, so it must keep nothing between calls. Its result
    /// carries no mark.
    /// </summary>
    protected override SEffectResultContext OnInvoke(int param, TeamStatus target, TeamManager ownerTeam) => new(act(param, target, ownerTeam));
}

/// <summary>Acts at once on a fighter. It gets the ability's parameter, his team and his place in it.</summary>
public sealed class FighterEffect(Func<int, TeamManager, int, EffectResult> act) : CharacterTargetableAbilityEffect
{
    /// <summary>
    /// The ability's owner and id are not passed on, so the function cannot depend on who caused
    /// the effect.
    /// </summary>
    protected override SEffectResultContext OnInvoke(int param, TeamManager targetTeam, int targetCharaIndex, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId) =>
        new(act(param, targetTeam, targetCharaIndex));
}
