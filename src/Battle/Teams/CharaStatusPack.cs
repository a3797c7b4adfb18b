/*
 * Holds what a fighter's form is worth in battle: its SStatus, the statuses of its arts and two
 * ability icons, plus the small record that tells which form a slot shows. Base values, buffs and
 * debuffs share the SStatus layout, so they are added field by field with the operators. A
 * record's rises can first be turned into amounts by ConvertStatusRiseStatus, and Clamp then
 * finishes the sum: it applies the rises that are left, derives the figures per kind of attack and
 * enforces the bounds. Lookups by ArtsType answer from the pack's own fields.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Formulas;
using Vortan.Core;

namespace Vortan.Battle.Teams;

/// <summary>The complete battle status of one form of one character.</summary>
public sealed class CharaStatusPack
{
    public const int AttackAttributeToleranceStandard = 100;

    /// <summary>
    /// A field and not a property, because SStatus is a struct: Clamp and the like must change the
    /// pack's own record, where a property would hand them a copy.
    /// </summary>
    public SStatus status;
    /// <summary>
    /// Indexed by ArtsType, Strike = 0 to Extra = 3. The ultimate arts stand apart because their
    /// enum values, 100 and 101, cannot serve as an index here.
    /// </summary>
    public readonly SArtsStatus[] normalArtsStatus = new SArtsStatus[Constants.ArtsTypeCount];
    public SArtsStatus ultimateArtsStatus;
    public ArtsAbilityIconType specialArtsAbilityIconType,
        extraArtsAbilityIconType;

    public CharaStatusPack() { }

    public CharaStatusPack(CharaStatusPack rhs) => Reset(rhs);

    /// <summary>
    /// Overwrites this pack in place. The array's elements are copied into the array that this pack
    /// already has, so a later AddToArts on one pack does not replace an entry of the other. A new
    /// field of the pack must be added here too, or copies will lack it.
    /// </summary>
    public void Reset(CharaStatusPack rhs)
    {
        status = rhs.status;
        rhs.normalArtsStatus.CopyTo(normalArtsStatus, 0);
        ultimateArtsStatus = rhs.ultimateArtsStatus;
        specialArtsAbilityIconType = rhs.specialArtsAbilityIconType;
        extraArtsAbilityIconType = rhs.extraArtsAbilityIconType;
    }

    /// <summary>
    /// _Ultimate and _Arousal share one status. _Invalid and _Num fall through to an empty status
    /// without parameter type or attribute, so a caller may ask about a slot that holds no card.
    /// </summary>
    public SArtsStatus GetArtsStatus(ArtsType type) =>
        type switch
        {
            ArtsType._Ultimate or ArtsType._Arousal => ultimateArtsStatus,
            >= ArtsType.Strike and <= ArtsType.Extra => normalArtsStatus[(int)type],
            _ => SArtsStatus.Create(0, 0, AttackParameterType.None, AttackAttribute.None, -1),
        };

    /// <summary>
    /// Unlike GetArtsStatus this has no fallback: _Invalid would index the array with -1 and throw,
    /// so the caller must pass a real type.
    /// </summary>
    internal void AddToArts(ArtsType type, in SArtsStatus addend)
    {
        if (type is ArtsType._Ultimate or ArtsType._Arousal)
            ultimateArtsStatus += addend;
        else
            normalArtsStatus[(int)type] += addend;
    }

    /// <summary>
    /// Reads the costs in the status record, so cost buffs that were added to it count, and after
    /// Clamp its bounds hold as well. A type without a cost gives 0.
    /// </summary>
    public int GetArtsCost(ArtsType type) =>
        type switch
        {
            ArtsType._Ultimate or ArtsType._Arousal => status.ultimateArtsCost,
            >= ArtsType.Strike and <= ArtsType.Extra => status.artsCost[(int)type],
            _ => 0,
        };

    /// <summary>
    /// Values, and what raises them. Rates are ten-thousandths, tolerances percent with 100 as neutral.
    /// Base statuses, buffs and debuffs are all records of this kind and are simply added up.
    /// </summary>
    public struct SStatus
    {
        public float healthMax;
        /// <summary>
        /// Each rise stays apart from its value while records are summed, because it is a share of
        /// the base value and not of the buffed one.
        /// </summary>
        public SPermyriad healthMaxRise;
        public int changeCoolTimeMax;
        public SPermyriad changeCoolTimeMaxRise;
        public float strikeAtk,
            strikeDef,
            shotAtk,
            shotDef,
            atk,
            def;
        public SPermyriad strikeAtkRise,
            strikeDefRise,
            shotAtkRise,
            shotDefRise,
            atkRise,
            defRise;
        public float cri;
        public SPermyriad criRise,
            strikeGuardProb,
            shotGuardProb;
        public float energyRecovery;
        public SPermyriad energyRecoveryRise;
        public float chargingEnergyRecovery;
        public SPermyriad chargingEnergyRecoveryRise;
        public float vanishRecovery;
        public SPermyriad vanishRecoveryRise;
        public SPermyriad sendingStrikeBaseDamageRise,
            receivingStrikeBaseDamageFall,
            sendingShotBaseDamageRise,
            receivingShotBaseDamageFall;
        public SPermyriad sendingBaseDamageRise,
            receivingBaseDamageFall;
        public SPermyriad criProbRise,
            criProbAddend,
            criFinalProbFall,
            criDamageMultiplierAddend,
            criFinalDamageMultiplierFall;
        public int artsDrawIntervalLevel;
        public SCharacterAilmentValue receivingAilmentProbAddendPermyriad,
            ailmentTolerance;
        public SCharacterAilmentValue attachingAilmentTimeCountRisePermyriad,
            ailmentTimeCountProgressRisePermyriad;
        public SAttackAttributeValue attackAttributeTolerance;
        public SPermyriad sendingSuicideExplosionDamageRise,
            receivingSuicideExplosionDamageRise,
            sendingFinalDamageRise,
            receivingFinalDamageFall;
        public SPermyriad receiverCoverDamageFallEffectRate,
            senderAntiCoverDamageFallEffectRate,
            senderAntiAllDamageFallEffectRate;
        public SPermyriad receivingDamageAdjustmentCoef;
        public SArtsTypeValue artsCost;
        public int ultimateArtsCost;
        public SPermyriad effectiveDamageMultiplierAddend,
            buffTimeCountRise,
            debuffTimeCountRise,
            healthRecoveryRise;
        public float mainAbilityGaugeMax;
        public SPermyriad mainAbilityGaugeGainRise;
        public int counter0,
            counter1;

        /// <summary>Derived by <see cref="Clamp"/>.</summary>
        public SAttackParameterTypeValue typedDef,
            typedReceivingBaseDamageFallRate;

        /// <summary>Held back during a phase and applied at its end.</summary>
        public float changeCoolTimeRecoveryInPhase,
            timedMainAbilityGaugeProgressInPhase,
            formElapsedTimeInPhase;
        public int uniqueRecoveryInPhase;

        /// <summary>
        /// The position of typedDef is the limit handed to Add and Scale, so the order of
        /// declaration matters: a field that is to be summed belongs above typedDef, a derived or
        /// held-back one from there on.
        /// </summary>
        private static readonly int summed = Numbers<SStatus>.IndexOf(nameof(typedDef));

        /// <summary>
        /// The left operand arrives as a copy, which is changed and returned, so the caller's
        /// record stays as it was.
        /// </summary>
        public static SStatus operator +(SStatus lhs, in SStatus rhs)
        {
            Numbers<SStatus>.Add(ref lhs, rhs, summed);
            return lhs;
        }

        public static SStatus operator *(SStatus lhs, float multiplier)
        {
            Numbers<SStatus>.Scale(ref lhs, multiplier, summed);
            return lhs;
        }

        /// <summary>
        /// None is -1 and has no entry in the table, so it is answered with the neutral 100 before
        /// any indexing.
        /// </summary>
        public readonly int GetAttackAttributeTolerance(AttackAttribute attribute) =>
            attribute == AttackAttribute.None ? AttackAttributeToleranceStandard : attackAttributeTolerance[(int)attribute];

        /// <summary>Turns this record's rises into amounts of the base record, so that they can be added to it.</summary>
        public void ConvertStatusRiseStatus(in SStatus baseStatus)
        {
            // Convert clears each rise after use, so that Clamp does not count it a second time
            // once this record has been added to the base. Rises without a value of their own
            // beside them are left as they are.
            Convert(ref healthMax, ref healthMaxRise, baseStatus.healthMax);
            // The cast drops the fraction toward zero: a base of 15 with a rise of -1000 gives
            // -1.5, so -1 is added.
            changeCoolTimeMax += (int)(changeCoolTimeMaxRise.rate * baseStatus.changeCoolTimeMax);
            changeCoolTimeMaxRise = default;
            Convert(ref strikeAtk, ref strikeAtkRise, baseStatus.strikeAtk);
            Convert(ref strikeDef, ref strikeDefRise, baseStatus.strikeDef);
            Convert(ref shotAtk, ref shotAtkRise, baseStatus.shotAtk);
            Convert(ref shotDef, ref shotDefRise, baseStatus.shotDef);
            Convert(ref atk, ref atkRise, baseStatus.atk);
            Convert(ref def, ref defRise, baseStatus.def);
            Convert(ref cri, ref criRise, baseStatus.cri);
            Convert(ref energyRecovery, ref energyRecoveryRise, baseStatus.energyRecovery);
            Convert(ref chargingEnergyRecovery, ref chargingEnergyRecoveryRise, baseStatus.chargingEnergyRecovery);
            Convert(ref vanishRecovery, ref vanishRecoveryRise, baseStatus.vanishRecovery);
        }

        /// <summary>Applies the collected rises, derives what depends on the kind of attack, and keeps all values in their bounds.</summary>
        public void Clamp(in SStatus baseStatus, AttackParameterType mine, float strikeDefFixCoef, float shotDefFixCoef)
        {
            // Both falls are held to a rate between 0 and 0.9, so neither can become negative or
            // cancel its figure entirely.
            criFinalProbFall = new SPermyriad(Math.Clamp(criFinalProbFall.permyriad, 0, 9000));
            criFinalDamageMultiplierFall = new SPermyriad(Math.Clamp(criFinalDamageMultiplierFall.permyriad, 0, 9000));

            // The rise counts against the base: with base 1000, a sum of 1300 and a rise of 2000
            // the result is 1500, not 1560. The rises are not cleared here, so Clamp must run once
            // on a freshly summed record; a second run would add them again.
            healthMax += baseStatus.healthMax * healthMaxRise.rate;
            // Attack is settled for the fighter's own kind alone, and the result replaces the
            // common value.
            atk = DamageExpressions.CalcAtk(
                atk,
                strikeAtk,
                baseStatus.strikeAtk,
                strikeAtkRise.rate,
                shotAtk,
                baseStatus.shotAtk,
                shotAtkRise.rate,
                atkRise.rate,
                mine
            );
            // Defence has to answer whichever kind of attack comes in, so it yields one value each
            // for Strike, Shot and Complex, at indexes 0 to 2.
            typedDef = DamageExpressions.CalcDef(
                def,
                strikeDef,
                baseStatus.strikeDef,
                strikeDefRise.rate,
                shotDef,
                baseStatus.shotDef,
                shotDefRise.rate,
                defRise.rate,
                strikeDefFixCoef,
                shotDefFixCoef
            );
            cri += baseStatus.cri * criRise.rate;

            // The attack formula is reused for figures in ten-thousandths. They are rises
            // themselves, so the rates for further rises are passed as 0.
            sendingBaseDamageRise = new SPermyriad(
                (int)
                    DamageExpressions.CalcAtk(
                        sendingBaseDamageRise.permyriad,
                        sendingStrikeBaseDamageRise.permyriad,
                        baseStatus.sendingStrikeBaseDamageRise.permyriad,
                        0,
                        sendingShotBaseDamageRise.permyriad,
                        baseStatus.sendingShotBaseDamageRise.permyriad,
                        0,
                        0,
                        mine
                    )
            );
            typedReceivingBaseDamageFallRate = DamageExpressions.CalcDef(
                receivingBaseDamageFall.permyriad,
                receivingStrikeBaseDamageFall.permyriad,
                baseStatus.receivingStrikeBaseDamageFall.permyriad,
                0,
                receivingShotBaseDamageFall.permyriad,
                baseStatus.receivingShotBaseDamageFall.permyriad,
                0,
                0,
                1,
                1
            );
            // Turns ten-thousandths into rates; the cast first drops any fraction, so 1250.7
            // becomes 1250 and then 0.125.
            for (var i = 0; i < 3; i++)
                typedReceivingBaseDamageFallRate[i] = (int)typedReceivingBaseDamageFallRate[i] / 10000f;

            energyRecovery += baseStatus.energyRecovery * energyRecoveryRise.rate;
            chargingEnergyRecovery += baseStatus.chargingEnergyRecovery * chargingEnergyRecoveryRise.rate;
            vanishRecovery += baseStatus.vanishRecovery * vanishRecoveryRise.rate;
            // Bounded first and cut to a whole number afterwards: base and sum 15 with a rise of
            // -1000 give 13.5, hence 13. The lower bound of 1 keeps the time from reaching zero.
            changeCoolTimeMax = (int)Math.Clamp(changeCoolTimeMaxRise.rate * baseStatus.changeCoolTimeMax + changeCoolTimeMax, 1, 60);

            // The lower bounds come after the rises, since a strong debuff can push a value below
            // zero: 1000 with a rise of -12000 on the same base gives -200, which becomes 0.
            healthMax = Math.Max(healthMax, 0);
            atk = Math.Max(atk, 0);
            for (var i = 0; i < 3; i++)
                typedDef[i] = Math.Max(typedDef[i], 0);
            cri = Math.Max(cri, 1);
            energyRecovery = Math.Clamp(energyRecovery, 0, 2147483648f);
            chargingEnergyRecovery = Math.Clamp(chargingEnergyRecovery, 0, 2147483648f);
            vanishRecovery = Math.Max(vanishRecovery, 0);
            // The table of intervals ends at 4; a level beyond it would draw a card in every phase.
            artsDrawIntervalLevel = Math.Clamp(artsDrawIntervalLevel, 0, 4);
            ((Span<int>)artsCost).ClampAll(0, 99);
            // The ultimate cost has a lower bound only, whereas the costs of the common arts also
            // stop at 99.
            ultimateArtsCost = Math.Max(ultimateArtsCost, 0);
            ((Span<int>)ailmentTolerance).ClampAll(0, 200);
            ((Span<int>)attackAttributeTolerance).ClampAll(0, 200);
        }

        /// <summary>
        /// Base 500 with a rise of 1000 adds 50 and leaves the rise at 0, so a repeated call adds
        /// nothing. With a base of 0 the rise has no effect.
        /// </summary>
        private static void Convert(ref float value, ref SPermyriad rise, float baseValue)
        {
            value += baseValue * rise.rate;
            rise = default;
        }
    }
}

/// <summary>The forms of one slot: all of them, the present one and the one it began with, as positions in the list.</summary>
public struct CharacterFormInfo
{
    /// <summary>
    /// Must be set before any query: a default record has position 0 and no array, and At would
    /// throw on it.
    /// </summary>
    public int[] charaFormIndexes;
    public int currentForm,
        initialForm;

    public readonly int GetCurrentIndex() => At(currentForm);

    /// <summary>
    /// Takes a form index, not a position: with forms 4 and 7 and initialForm 0, it is true for 4.
    /// </summary>
    public readonly bool IsInitForm(int index) => index == At(initialForm);

    /// <summary>
    /// Translates a position into a form index, or -1 when the position lies outside the list: with
    /// forms 4 and 7, position 1 gives 7 and position 2 gives -1.
    /// </summary>
    private readonly int At(int position) => position >= 0 && position < charaFormIndexes.Length ? charaFormIndexes[position] : -1;
}
