/*
 * Pins the numbers of the battle formulas, the accuracy of DetMath and the rules by which
 * condition flags imply one another. Most formulas are called with plain numbers, through one
 * shared DamageExpressions built on default parameters and two correlations. The last test uses
 * the fighters' own tuning instead, to check the percentages of their effects. The expected values
 * are written out by hand, so a change of a default parameter can show up here as a failure.
 */
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Formulas;
using Vortan.Battle.Teams;
using Vortan.Battle.Tuning;
using Vortan.Content.Battle;
using Vortan.Core;

namespace Vortan.Battle.Tests;

public class FormulaTests
{
    private static readonly BattleSystemParam param = new();
    /// <summary>
    /// GetEffectivenessRisePer names the pair the other way round: (2, 1) finds the entry (1, 2,
    /// 150) and gives 150 - 100 = 50, while (1, 2) finds (2, 1, 80) and gives -20.
    /// </summary>
    private static readonly DamageExpressions formulas = new(param, [new(1, 2, 150), new(2, 1, 80)]);

    /// <summary>
    /// Some expected values in steps. Attack by strength adds the rates 0.1 and 0.2 before applying
    /// them to 200. The final damage of 540 is 1000 * 1.5 * 1.2 * 0.5 * 0.6, where a tolerance of
    /// 100 changes nothing and one of 200 leaves nothing. The addend of 1000 lifts an advantage
    /// from 1.5 to 1.6 but leaves a disadvantage at 0.8. Energy of 100 * 1.15 = 115 is cut to 110.
    /// </summary>
    [Fact]
    public void FormulasGiveTheseNumbers()
    {
        var pool = 0.3f;
        // The reference value for equal fighters, 0.99 * 0.2 * 18000 = 3564, with no reduction for
        // the pool to cancel.
        var full = BaseDamage(ref pool, coverFall: 0, baseFall: 0);
        // The pool is passed by reference and used up by the call, so it is filled again to make
        // the next result independent of the last.
        pool = 0.3f;
        // The pool of 0.3 first cancels the whole cover of 0.2. The remaining 0.1 lowers the base
        // reduction from 0.25 to 0.15, which gives 3564 * 0.85 = 3029.4 and leaves the pool at 0.
        var reduced = BaseDamage(ref pool, coverFall: 0.2f, baseFall: 0.25f);
        // An empty pool of its own for the case with a negative reduction, where -0.2 raises 3564
        // to 4276.8.
        var none = 0f;
        var status = new CharaStatusPack.SStatus
        {
            changeCoolTimeMax = 7,
            healthMaxRise = new SPermyriad(15),
            atk = 3,
            typedDef = SAttackParameterTypeValue.Of(1, 2, 3),
        };
        // Whole numbers and rates are cut off, so 7 becomes 3 and 15 becomes 7, while atk keeps
        // its fraction at 1.5. typedDef is passed on unscaled.
        var half = status * 0.5f;

        (string Name, double Expected, double Actual)[] cases =
        [
            ("standard health of level 1", 18000, formulas.CalcStandardHealth(1)),
            (
                "attack by strength",
                100 + 50 + 0.3 * 200,
                DamageExpressions.CalcAtk(100, 50, 200, 0.1f, 9, 9, 9, 0.2f, AttackParameterType.Strike)
            ),
            (
                "attack of both kinds drops the half",
                110,
                DamageExpressions.CalcAtk(100, 10, 0, 0, 11, 0, 0, 0, AttackParameterType.Complex)
            ),
            ("attack of no kind", 0, DamageExpressions.CalcAtk(100, 10, 0, 0, 11, 0, 0, 0, AttackParameterType.None)),
            ("equal fighters", 0.99 * 0.2 * 18000, full),
            ("one pool cancels cover first, then part of the rest", 0.99 * 0.2 * 18000 * 0.85, reduced),
            ("the pool is used up", 0, pool),
            ("a negative reduction is a rise", 0.99 * 0.2 * 18000 * 1.2, BaseDamage(ref none, coverFall: 0, baseFall: -0.2f)),
            (
                "guard, tolerance, combo and coefficients",
                540,
                DamageExpressions.CalcFinalDamage(1000, 1.5f, 0.2f, 0, 0, 0, 0, 100, 0.5f, 0.6f, 1, 1, 0)
            ),
            ("full tolerance", 0, DamageExpressions.CalcFinalDamage(1000, 1, 0, 0, 0, 0, 0, 200, 1, 1, 1, 1, 0)),
            ("a reduction leaves a tenth", 100, DamageExpressions.CalcFinalDamage(1000, 1, 0, 5, 0, 0, 0, 100, 1, 1, 1, 1, 0)),
            ("poison", 90, formulas.CalcSlipReceivingDamage(CharacterAilment.Poison, 0, 1)),
            ("no slip damage is still 1", 1, formulas.CalcSlipReceivingDamage(CharacterAilment.Faint, 2, 100)),
            ("advantage", 50, formulas.GetEffectivenessRisePer(2, 1, false, false)),
            ("ignored advantage", 0, formulas.GetEffectivenessRisePer(2, 1, false, true)),
            ("disadvantage", -20, formulas.GetEffectivenessRisePer(1, 2, false, true)),
            ("an addend strengthens an advantage", 1.6f, DamageExpressions.GetEffectivenessMultiplier(50, 1000)),
            ("and no disadvantage", 0.8f, DamageExpressions.GetEffectivenessMultiplier(-20, 1000)),
            ("chance of an ailment", 6000, DamageExpressions.CalcReceivingAilmentProbPermyriad(20000, 0, 0, 0.5f, 1000)),
            ("lasting of an ailment", 7, DamageExpressions.CalcReceivingAilmentTimeCount(10, 125)),
            ("balls of a team that is behind", 85, param.GetRisingRushBallDrawProbPer(0, 1, 5)),
            ("balls after the second rush", 40, param.GetRisingRushBallDrawProbPer(2, 1, 5)),
            ("long combos", 70, param.GetComboDamageMultiplierPer(7)),
            ("self-destruct in full health", 0.3f, param.GetSuicideExplosionPowerMultiplier(100, false)),
            ("self-destruct at 55 percent", 0.5f, param.GetSuicideExplosionPowerMultiplier(55, false)),
            ("self-destruct with the last breath", 1, param.GetSuicideExplosionPowerMultiplier(0, false)),
            ("breaking away from shots far off", 2, param.GetSeparatePhase(ConditionFlag.Bit(Condition.ArtsShot), Distance.State.Far)),
            ("halved whole number", 3, half.changeCoolTimeMax),
            ("halved rate", 7, half.healthMaxRise.permyriad),
            ("halved number", 1.5, half.atk),
            ("derived values are not scaled", 2, half.typedDef[1]),
            ("sum", 21, (status + status + status).changeCoolTimeMax),
            ("energy in whole blocks", 110, (new TeamStatusPack { energyMax = 100 } * 1.15f).energyMax),
        ];
        // The tolerance is a millionth of the expected value, but at least 0.000001: about 0.018
        // for 18000, and still usable for 0. Assert.All goes through the whole table, so one run
        // reports all wrong numbers.
        Assert.All(
            cases,
            c =>
                Assert.True(
                    Math.Abs(c.Expected - c.Actual) <= 1e-6 * Math.Max(1, Math.Abs(c.Expected)),
                    $"{c.Name}: {c.Actual} instead of {c.Expected}"
                )
        );
    }

    [Fact]
    public void PowersAndAnglesAgreeWithTheSystemsOwn()
    {
        // The fixed seed gives the same numbers in each run, so a failure can be repeated.
        var random = new Random(1);
        for (var i = 0; i < 20000; i++)
        {
            // The exponent is spread evenly from -10 to 10, so small and large bases are equally
            // common, from about 0.000045 to 22026. Even 22026 to the power of 4, about 2.4e17,
            // still fits a float.
            float x = (float)Math.Exp(random.NextDouble() * 20 - 10),
                y = random.NextSingle() * 8 - 4,
                z = random.NextSingle() * 8 - 4;
            Close(Math.Pow(x, y), DetMath.Pow(x, y), $"{x}^{y}");
            Close(Math.Atan2(y, z), DetMath.Atan2(y, z), $"atan2({y}, {z})");
            // The logarithm is compared as a double and far more strictly than the other two,
            // which are rounded to float.
            Assert.Equal(Math.Log(x), DetMath.Log(x), 1e-13);
        }
        // Infinity and a base of 0 never come up among the random numbers, so they are checked by
        // hand.
        Assert.Equal(MathF.PI / 2, DetMath.Atan2(float.PositiveInfinity, 1));
        Assert.Equal(0, DetMath.Pow(0, 2));

        // The system's result is rounded to float first, then the other may be off by roughly one
        // float step. Near 1 that step is about 1.19e-7, just inside the allowance.
        static void Close(double expected, float actual, string what) =>
            Assert.True(
                Math.Abs((float)expected - actual)
                    <= Math.BitIncrement(Math.Abs((float)expected)) - Math.Abs((float)expected) + Math.Abs((float)expected) * 1.2e-7,
                $"{what}: {actual} instead of {expected}"
            );
    }

    [Fact]
    public void ConditionsImplyOthers()
    {
        // The lowest bit is expected wherever no other mode is written. With RisingRushMode it
        // stays away.
        const ulong normal = 1;
        (ulong Written, ulong Read)[] cases =
        [
            (Bits(Condition.ArtsShot), Bits(Condition.ArtsShot, Condition.Arts) | normal),
            (Bits(Condition.Arts), normal),
            (
                Bits(Condition.RisingRushMode, Condition.NormalAttackStrike2),
                Bits(Condition.RisingRushMode, Condition.NormalAttackStrike2, Condition.NormalAttack)
            ),
            (Bits(Condition.AttackHit), Bits(Condition.AttackHit, Condition.Attack) | normal),
            (Bits(Condition.Attack), normal),
            (new ConditionStruct { critical = true }.ToFlag(), 288230376151711744 | normal),
            (new ConditionStruct { uniqueFlag1 = true, normalMode = true }.ToFlag(), Bits(Condition.UniqueFlag1) | normal),
        ];
        // The constructor works out the implied bits. ArtsShot brings Arts with it, but Arts
        // written alone is dropped, as a general condition counts only when it follows from a
        // specific one. The same goes for Attack and AttackHit.
        Assert.All(cases, c => Assert.Equal(c.Read, (ulong)new ConditionFlag(c.Written)));
        // A context of None rejects even a flag with all bits set. And rejects a flag that lacks
        // its bit, whereas for Or one of two is enough.
        Assert.False(ConditionFlagContext.None.Evaluate(ulong.MaxValue));
        Assert.False(ConditionFlagContext.And(Bits(Condition.Arts)).Evaluate(normal));
        Assert.True(ConditionFlagContext.Or(Bits(Condition.Guard, Condition.Dodge)).Evaluate(Bits(Condition.Dodge)));

        static ulong Bits(params ReadOnlySpan<Condition> conditions)
        {
            ulong bits = 0;
            foreach (var condition in conditions)
                bits |= ConditionFlag.Bit(condition);
            return bits;
        }
    }

    /// <summary>A page that promises a fifth more or less is believed.</summary>
    [Fact]
    public void PercentsOfPagesAreThoseOfTheRing()
    {
        // Uses the tuning that the fighters play with. No correlations are needed, as no types
        // meet here.
        var real = new DamageExpressions(FighterSequences.Tuning, []);
        // 6000 is a fifth more than 5000, and 800 a fifth less than 1000, so both recoveries must
        // grow in proportion to their argument.
        Assert.Equal(1.2f * real.CalcEnergyRecovery(5000), real.CalcEnergyRecovery(6000), .001f);
        Assert.Equal(.8f * real.CalcVanishRecovery(1000), real.CalcVanishRecovery(800), .001f);

        var own = new CharaStatusPack.SStatus { strikeDef = 1000, shotDef = 500 };
        // The cast also checks the kind of effect, since any other would throw here.
        var weakening = (AbilityEffect_StatusVariation)Effects.DefenceDown.Effect;
        // The coefficient is summed up for a strength of 20 and added to the status, which takes a
        // fifth off: 1000 becomes 800 and 500 becomes 400.
        var weakened = own + StatusCoef.Sum<CharaStatusPack.SStatus>(weakening.statusCoef, 20);
        // Changes weakened in place, with the untouched status to measure against, and has to come
        // before typedDef is read. That field was never set by hand.
        weakened.Clamp(own, AttackParameterType.Strike, 1, 1);
        Assert.Equal((800, 400), (weakened.typedDef[0], weakened.typedDef[1]));
    }

    /// <summary>Attack and defence that balance, at equal levels.</summary>
    private static float BaseDamage(ref float pool, float coverFall, float baseFall) =>
        formulas.CalcBaseDamage(1, 1200, 100, 1, 1000, false, 0, 0, 0, baseFall, 0, coverFall, ref pool);
}
