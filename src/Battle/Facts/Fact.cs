using System.Text.Json.Serialization;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Facts;

/// <summary>
/// Something about a battle that is true or not. Abilities, plans of opponents and actions share these; content
/// writes them with the words of <see cref="FactWords"/>: <c>AliveCharaCount &lt;= 1 &amp; !(HealthRate.Of(Another) &lt; .3f)</c>.
/// </summary>
[JsonDerivedType(typeof(AllOf), "all"), JsonDerivedType(typeof(AnyOf), "any"), JsonDerivedType(typeof(Not), "not")]
[JsonDerivedType(typeof(Comparison), "compare"), JsonDerivedType(typeof(Crowd), "crowd"), JsonDerivedType(typeof(ActiveHas), "tags")]
[JsonDerivedType(typeof(Doing), "doing"), JsonDerivedType(typeof(Ailing), "ailing"), JsonDerivedType(typeof(TeamAiling), "teamAiling")]
[JsonDerivedType(typeof(BattleIs), "battle")]
public abstract record Fact
{
    public abstract bool Holds(in Viewpoint from);

    public static Fact operator &(Fact a, Fact b) => new AllOf([a, b]);

    public static Fact operator |(Fact a, Fact b) => new AnyOf([a, b]);

    public static Fact operator !(Fact a) => new Not(a);
}

public sealed record AllOf(Fact[] facts) : Fact
{
    public override bool Holds(in Viewpoint from)
    {
        foreach (var fact in facts)
            if (!fact.Holds(from))
                return false;
        return true;
    }
}

public sealed record AnyOf(Fact[] facts) : Fact
{
    public override bool Holds(in Viewpoint from)
    {
        foreach (var fact in facts)
            if (fact.Holds(from))
                return true;
        return false;
    }
}

public sealed record Not(Fact fact) : Fact
{
    public override bool Holds(in Viewpoint from) => !fact.Holds(from);
}

/// <summary>A number against another one. The side means the fighter in the ring; a holder has a separate team.</summary>
public sealed record Comparison(Measure measure, Sign sign, float value, TargetSide side = TargetSide.Own, Subject subject = Subject.Active)
    : Fact
{
    public override bool Holds(in Viewpoint from)
    {
        var team = subject == Subject.Holder ? from.holderTeam : from.Team(side);
        var charaIndex = subject == Subject.Holder ? from.holderCharaIndex : team?.activeCharaIndex ?? -1;
        return sign.Compare(measure.Read(team, charaIndex), value, Reading.ToleranceOf(measure));
    }
}

/// <summary>The fighter in the ring has tags.</summary>
public sealed record ActiveHas(Tags tags, TargetSide side = TargetSide.Own) : Fact
{
    public override bool Holds(in Viewpoint from) => from.Team(side) is { } team && tags.Match(team.activeChara.charaMaster.elementIds);
}

/// <summary>What a side does in this phase: all of one set of <see cref="Condition"/> bits, and none of another.</summary>
public sealed record Doing(ulong include, ulong exclude = 0, TargetSide side = TargetSide.Own) : Fact
{
    public override bool Holds(in Viewpoint from) => from.Team(side) is { } team && Fits(team.status.currentConditionFlag);

    /// <summary>For facts about earlier phases.</summary>
    public bool Fits(ulong conditions) => (conditions & include) == include && (conditions & exclude) == 0;
}

public sealed record Ailing(CharacterAilment ailment, TargetSide side = TargetSide.Own) : Fact
{
    public override bool Holds(in Viewpoint from) =>
        from.Team(side) is { } team && team.status.condVariationMgr.HasAilment(ailment, team.activeCharaIndex);
}

/// <summary>Of several teams one is enough.</summary>
public sealed record TeamAiling(TeamAilment ailment, TargetSide side = TargetSide.Own) : Fact
{
    public override bool Holds(in Viewpoint from)
    {
        var own = from.ownerTeam;
        return (Viewpoint.IncludesOwn(side) && own.status.condVariationMgr.HasAilment(ailment))
            || (Viewpoint.IncludesOther(side) && own.OpponentTeam.status.condVariationMgr.HasAilment(ailment))
            || (Viewpoint.IncludesBuddy(side) && own.SubTeam?.status.condVariationMgr.HasAilment(ailment) == true);
    }
}

[Flags]
public enum BattleCategory
{
    Story = 1,
    EventStory = 2,
    Pvp = 4,
    SideBySide = 8,
}

/// <summary>One of several kinds of battle.</summary>
public sealed record BattleIs(BattleCategory category) : Fact
{
    public override bool Holds(in Viewpoint from)
    {
        var battle = from.ownerTeam.battle;
        var spec = battle.battleSetting.spec;
        return (category.HasFlag(BattleCategory.Story) && spec.isStory)
            || (category.HasFlag(BattleCategory.EventStory) && spec.isEventStory)
            || (category.HasFlag(BattleCategory.Pvp) && spec.isNetwork)
            || (category.HasFlag(BattleCategory.SideBySide) && battle.IsDopMode);
    }
}
