using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

/// <summary>Whose action an effect reacts to, seen from the owner.</summary>
public enum SenderCondition
{
    OwnerOnly,
    TeammateOnly,
    Team,
    OwnerOnly_AnyForm,
    TeammateAndOwnerForm,
}

[Flags]
public enum TargetArtsType
{
    Any = 0,
    Strike = 1,
    Shot = 2,
    Special = 4,
    Extra = 8,
    Ultimate = 16,
}

/// <summary>
/// When an effect acts. Triggers have no state: all effects that name one share it. Most events bring a number along; which of
/// the fields below test it depends on the event.
/// </summary>
public sealed record AbilityTriggerBase(AbilityTrigger trigger, SenderCondition checkSenderCondition)
{
    public const int OwnerIsDeadParam = 100_000;
    private const int Always = -1;

    private static readonly AbilityTrigger[] concernsTheTeam =
    [
        AbilityTrigger.Init,
        AbilityTrigger.UseArtsCard,
        AbilityTrigger.AttackHit,
        AbilityTrigger.DownOwnerTeamMember,
        AbilityTrigger.ComboAttackEnd,
        AbilityTrigger.ComboReset,
        AbilityTrigger.WinImpactGaugeBattle,
        AbilityTrigger.Late_UseArtsCard,
    ];

    /// <summary>Acts once, while the battle is set up.</summary>
    public static readonly AbilityTriggerBase Init = Of(AbilityTrigger.Init);

    /// <summary>Some events concern the whole team unless an ability says otherwise, others their own fighter.</summary>
    public static AbilityTriggerBase Of(AbilityTrigger trigger) =>
        new(trigger, concernsTheTeam.Contains(trigger) ? SenderCondition.Team : SenderCondition.OwnerOnly);

    /// <summary>One that holds is enough; none asks nothing.</summary>
    public Fact[] evaluators { get; init; } = [];

    /// <summary>Of the effects of an ability that say so, only those with the same trigger act in one phase.</summary>
    public bool ignoreOtherTriggerOfSameAbilityInSamePhase { get; init; }

    /// <summary>False also leaves out the mark of an effect that lasts: it comes with the announcement.</summary>
    public bool useInvokeAnnounce { get; init; } = true;

    /// <summary>The announcement waits for a moment that the action chooses.</summary>
    public bool poolInvokeAnnounce { get; init; }

    /// <summary>An effect that changes nothing isn't announced. False where an older server's assets lack it.</summary>
    public bool hidesNoEffect { get; init; }

    /// <summary>Cards: the kinds that count.</summary>
    public TargetArtsType artsType { get; init; }

    /// <summary>Seconds since the beginning or in the present form; until a form returns, so many or fewer.</summary>
    public int timeCount { get; init; } = Always;
    public bool ignoreIfOwnerIsDead { get; init; }

    /// <summary>The first fighter of a battle also counts as entering the ring.</summary>
    public bool enableOnBattleStart { get; init; }

    /// <summary>Only combos that hurt.</summary>
    public bool onlyDamaged { get; init; }

    /// <summary>The ailment or enhancement, or the number of the effect that has ended, counted from 1.</summary>
    public int type { get; init; } = Always;

    /// <summary>All ailments in one row: those of characters, their extra ones, those of teams.</summary>
    public static int NumberOf(CharacterAilment ailment) => (int)ailment;

    public static int NumberOf(CharacterExtraAilment ailment) => (int)CharacterAilment._Num + (int)ailment;

    public static int NumberOf(TeamAilment ailment) => (int)CharacterAilment._Num + (int)CharacterExtraAilment._Num + (int)ailment;

    public bool Evaluate(AbilityTrigger emitted, float param, TeamManager ownerTeam, int ownerCharaIndex) =>
        emitted == trigger && OnCheckTriggerParam(param) && IsTimely(new Viewpoint(ownerTeam, ownerCharaIndex));

    public bool IsMeant(IBattleCharacter? sender, IBattleCharacter? owner) =>
        checkSenderCondition switch
        {
            SenderCondition.OwnerOnly => sender == owner,
            SenderCondition.Team => true,
            _ when sender == null || owner == null => false,
            SenderCondition.TeammateOnly => sender.charaIndex != owner.charaIndex,
            SenderCondition.OwnerOnly_AnyForm => sender.charaIndex == owner.charaIndex,
            SenderCondition.TeammateAndOwnerForm => sender.charaIndex != owner.charaIndex || sender == owner,
            _ => false,
        };

    public bool OnCheckTriggerParam(float param) =>
        trigger switch
        {
            AbilityTrigger.ElapsedTimeCount => !(param >= OwnerIsDeadParam && ignoreIfOwnerIsDead)
                && (timeCount < 0 || timeCount == (int)param % OwnerIsDeadParam),
            AbilityTrigger.FormElapsedTimeCount => timeCount < 0 || timeCount == (int)param,
            AbilityTrigger.FormReturnTimeCount => timeCount < 0 || param <= timeCount,
            AbilityTrigger.OwnerBecameActive => enableOnBattleStart || param == -1,
            AbilityTrigger.DrawArtsCard or AbilityTrigger.UseArtsCard or AbilityTrigger.OpponentUseArtsCard => artsType
                == TargetArtsType.Any
                || (artsType & FlagOf((int)param)) != 0,
            AbilityTrigger.ComboReset => param == 0 || !onlyDamaged,
            AbilityTrigger.AilmentActivate or AbilityTrigger.AilmentExpired or AbilityTrigger.EnhancementExpired => type < 0
                || type == (int)param,
            AbilityTrigger.AbilityEffectExpired => type < 0 || type == (int)param + 1,
            _ => true,
        };

    private bool IsTimely(in Viewpoint from)
    {
        foreach (var evaluator in evaluators)
            if (evaluator.Holds(from))
                return true;
        return evaluators.Length == 0;
    }

    private static TargetArtsType FlagOf(int type) =>
        (ArtsType)type switch
        {
            ArtsType.Strike => TargetArtsType.Strike,
            ArtsType.Shot => TargetArtsType.Shot,
            ArtsType.Special => TargetArtsType.Special,
            ArtsType.Extra => TargetArtsType.Extra,
            ArtsType._Ultimate or ArtsType._Arousal => TargetArtsType.Ultimate,
            _ => TargetArtsType.Any,
        };
}
