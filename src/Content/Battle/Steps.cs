using System.Runtime.CompilerServices;
using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Teams;

namespace Vortan.Content.Battle;

/// <summary>Effects that only prepare others of the same ability. They have no words: the sentence of the ability covers them.</summary>
public static class Steps
{
    public static readonly Deed CountOne = Step(new AbilityEffect_PoolValue_Param()).By(1),
        ForgetCount = Step(new AbilityEffect_UsePooledValue_None()).By(0),
        CountHand = Step(new AbilityEffect_PoolValue_HandCount()).By(0),
        ThrowShots = Step(new AbilityEffect_PoolValue_DisposingHandCount { artsType = ArtsType.Shot, isOverwriting = true }).By(0),
        CountBeat = Step(
                new AbilityEffect_StatusVariation { statusCoef = [new(nameof(CharaStatusPack.SStatus.counter1), 1)], combinableCount = 3 }
            )
            .By(1),
        GatherDamage = Step(new AbilityEffect_PoolValue_ReceivedDamage()).By(0),
        AsShareOfHealth = Step(new AbilityEffect_ConvertPooledValue_HealthRate()).By(0);

    /// <summary>What another effect has gathered until now, by its number, counted from 1.</summary>
    public static Deed Ask(int effect) => Step(new AbilityEffect_CallEvent { abilityEffectNumber = effect }, $"Ask_{effect}").By(0);

    /// <summary>Ends what another effect has left behind.</summary>
    public static Deed End(int effect) =>
        Step(new AbilityEffect_ForceTerminateStatusVariation { effects = [effect] }, $"End_{effect}").By(0);

    /// <summary>Lets one other effect act, as strong as what was gathered says.</summary>
    public static Deed ByCount(string name, params AbilityEffect_Proxy_PooledValue.Range[] ranges) =>
        Step(new AbilityEffect_Proxy_PooledValue { range = ranges, isResetAfterwards = true }, name).By(0);

    private static EffectKind Step(AbilityEffectBase effect, [CallerMemberName] string name = "") => new(name, effect, default, default);
}
