/*
 * Collects all triggers, effects, conditions and targets that the rows of the ability book refer
 * to, and checks that whatever the battle code offers occurs among them. The assets are looked up
 * by the names in the rows, conditions are taken apart into their nested facts, and AllOccur
 * compares each set with the classes, names or enum values that exist. A new effect, fact or
 * trigger therefore fails here until some row uses it.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Facts;
using Vortan.Content.Battle;
using TargetCharacter = Vortan.Battle.Abilities.CharacterTargetableAbilityEffect.TargetCharacter;

namespace Vortan.Tests;

public sealed class AbilityBookTests
{
    /// <summary>An effect without an ability would never be played, and could break unnoticed.</summary>
    [Fact]
    public void AbilitiesUseEverythingThatTheyCan()
    {
        var book = new AbilityBook();
        // Init is added by hand, so it counts as used whether or not a row names it. Its
        // evaluators also go into the facts below.
        AbilityTriggerBase[] triggers =
        [
            AbilityTriggerBase.Init,
            .. book
                .AbilityRows.SelectMany(static row =>
                    new[]
                    {
                        row.effect1_trigger_asset_name,
                        row.effect2_trigger_asset_name,
                        row.effect3_trigger_asset_name,
                        row.effect4_trigger_asset_name,
                        row.effect5_trigger_asset_name,
                    }
                )
                .Where(static name => name != "")
                .Distinct()
                .Select(name => book.Assets.Trigger(name)!),
        ];
        // OfType drops null, so rows whose lookup yields no effect do not count.
        var effects = book
            .EffectRows.Select(row => book.Assets.Effect(row.function_asset_name ?? ""))
            .OfType<AbilityEffectBase>()
            .ToArray();
        Fact[] facts =
        [
            .. book
                .EffectRows.Select(row => book.Assets.Condition(row.function_eval_asset_name ?? ""))
                .OfType<Fact>()
                .Concat(triggers.SelectMany(static trigger => trigger.evaluators))
                .SelectMany(Parts),
        ];
        var crowds = facts.OfType<Crowd>().ToArray();
        var kinds = book.EffectRows.Select(row => book.Assets.Target(row.target_eval_asset_name ?? "")).OfType<FighterKind>().ToArray();

        AllOccur(Effects.All.Select(static effect => effect.Name), book.EffectRows.Select(static row => row.function_asset_name));
        AllOccur(Kinds<AbilityEffectBase>(), effects.Select(static effect => effect.GetType()));
        AllOccur(Enum.GetValues<AbilityTrigger>(), triggers.Select(static trigger => trigger.trigger));
        AllOccur(Kinds<Fact>(), facts.Select(static fact => fact.GetType()));
        // Listed by hand, unlike the enums below: a new measure is demanded only once it stands
        // here.
        AllOccur(
            [
                Measure.HealthRate,
                Measure.HealthLead,
                Measure.PooledValue,
                Measure.Counter0,
                Measure.IsActive,
                Measure.IsAlive,
                Measure.Attribute,
                Measure.CharaGroup,
                Measure.ArtsGroup,
                Measure.Energy,
                Measure.AliveCharaCount,
                Measure.RisingRushBallCount,
            ],
            facts.OfType<Comparison>().Select(static fact => fact.measure)
        );
        AllOccur(Enum.GetValues<Among>(), crowds.Select(static crowd => crowd.among));
        // The tens of target give the side and the last digit the character: 12 means side 1 and
        // character 2.
        AllOccur(Enum.GetValues<TargetSide>(), book.EffectRows.Select(static row => (TargetSide)(row.target / 10)));
        AllOccur(Enum.GetValues<TargetCharacter>(), book.EffectRows.Select(static row => (TargetCharacter)(row.target % 10)));
        Assert.Contains(kinds, static kind => kind.arts != null);

        static IEnumerable<Type> Kinds<T>() =>
            typeof(T).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(T)) && !type.IsAbstract);
        // Yields a fact and, recursively, all within it: AllOf with a Not around a Comparison
        // gives all three. A new kind of fact that holds others needs its own case, or its parts
        // go unseen.
        static IEnumerable<Fact> Parts(Fact fact) =>
            (
                fact switch
                {
                    AllOf all => all.facts,
                    AnyOf any => any.facts,
                    Not not => [not.fact],
                    _ => [],
                }
            )
                .SelectMany(Parts)
                .Prepend(fact);
        // One way only: a failure lists what is wanted but unused, while extra or repeated entries
        // in used do no harm.
        static void AllOccur<T>(IEnumerable<T> wanted, IEnumerable<T> used) => Assert.Empty(wanted.Except(used));
    }
}
