using Vortan.Battle.Btl;

namespace Vortan.Battle.Facts;

/// <summary>A measure of a fighter or a team; comparing it makes a fact.</summary>
public readonly record struct Measured(Measure measure, TargetSide side = TargetSide.Own, Subject subject = Subject.Active)
{
    public Measured Of(TargetSide whose) => this with { side = whose };

    /// <summary>Of the fighter who carries the effect, in the ring or not.</summary>
    public Measured OfHolder => this with { subject = Subject.Holder };

    public Fact Is(Sign sign, float value) => new Comparison(measure, sign, value, side, subject);

    public static Fact operator <=(Measured m, float value) => m.Is(Sign.LessEqual, value);

    public static Fact operator >=(Measured m, float value) => m.Is(Sign.GreaterEqual, value);

    public static Fact operator <(Measured m, float value) => m.Is(Sign.Less, value);

    public static Fact operator >(Measured m, float value) => m.Is(Sign.Greater, value);
}

/// <summary>The vocabulary as content writes it, after <c>using static</c>.</summary>
public static class FactWords
{
    public const TargetSide Own = TargetSide.Own,
        Another = TargetSide.Another,
        Both = TargetSide.Both,
        Buddy = TargetSide.Buddy;

    public static Measured HealthRate => new(Measure.HealthRate);
    public static Measured HealthLead => new(Measure.HealthLead);
    public static Measured PooledValue => new(Measure.PooledValue);
    public static Measured Energy => new(Measure.Energy);
    public static Measured AliveCharaCount => new(Measure.AliveCharaCount);
    public static Measured RisingRushBallCount => new(Measure.RisingRushBallCount);
    public static Measured HandCount => new(Measure.HandCount);

    public static Fact Does(Condition condition, TargetSide side = TargetSide.Own) => new Doing(ConditionFlag.Bit(condition), side: side);

    public static Fact Suffers(CharacterAilment ailment, TargetSide side = TargetSide.Own) => new Ailing(ailment, side);

    /// <summary>The fighter in the ring has one of up to three tags.</summary>
    public static Fact Has(TargetSide side, params int[] tags) => new ActiveHas(Tags.OneOf(tags), side);

    /// <summary>Enough living teammates have the tag.</summary>
    public static Fact TeammatesWith(int tag, int atLeast = 1) =>
        new Crowd(Among.Teammates, new FighterKind(Tags.All(tag)), Sign.GreaterEqual, atLeast);
}
