using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>Something about the battle, seen from his team.</summary>
public sealed record CheckFact(Fact fact) : Check
{
    protected override bool Holds(AIControllerBase ai) => fact.Holds(Viewpoint.Of(ai.ownTeam));
}

public sealed record CheckChance(int percent) : Check
{
    protected override bool Holds(AIControllerBase ai) => ai.Random.Next(100) < percent;
}

/// <summary>What can be done about an attack that is on its way.</summary>
public enum Remedy
{
    StepAside,
    Parry,
    StrikeFirst,
}

/// <summary>He sees an attack coming against which this helps.</summary>
/// <param name="percent">Of a hundred attacks he sees so many.</param>
public sealed record CheckThreat(int percent, Remedy remedy = Remedy.StepAside) : Check
{
    protected override bool Holds(AIControllerBase ai) =>
        (Threat.IsAnnounced(ai.ownTeam) || Threat.IsDue(ai.ownTeam)) && !ai.givesWay && Helps(ai.ownTeam) && ai.Notices(percent);

    private bool Helps(TeamManager team) =>
        remedy switch
        {
            Remedy.Parry => Threat.CanParry(team),
            Remedy.StrikeFirst => Threat.CanStrikeFirst(team),
            _ => Threat.CanStepAside(team),
        };
}

/// <summary>The other one has missed and cannot defend himself in time.</summary>
/// <param name="isForFinisher">Some let a Finisher come at any time.</param>
public sealed record CheckOpening(bool isForFinisher = false) : Check
{
    protected override bool Holds(AIControllerBase ai) =>
        Threat.IsFree(ai.ownTeam) && (isForFinisher ? Threat.CanBeFinished(ai.opponent) : Threat.IsOpen(ai.opponent));
}

/// <summary>The other one strikes without a card.</summary>
public sealed record CheckPlainBlow : Check
{
    protected override bool Holds(AIControllerBase ai) => ai.opponent.status.currentConditionFlag.Has(Condition.NormalAttack);
}

/// <summary>He is the first of his team.</summary>
public sealed record CheckLeader : Check
{
    protected override bool Holds(AIControllerBase ai) => ai.ownTeam.activeCharaIndex == 0;
}

public sealed record CheckCustomFlag(string flagName) : Check
{
    protected override bool Holds(AIControllerBase ai) => ai.IsExistCustomFlag(flagName);
}

/// <summary>What the player has just chosen to do. Only his opponents look at that.</summary>
public sealed record CheckPlayerAction(CandidateType[] checkFor) : Check
{
    protected override bool Holds(AIControllerBase ai) => ai is AIController enemy && Array.IndexOf(checkFor, enemy.playerAction) >= 0;
}

/// <summary>The card is there and paid for.</summary>
public sealed record CanUseArts(ArtsType type) : Check
{
    protected override bool Holds(AIControllerBase ai) =>
        ai.status.varTeamStatus.energy >= ai.status.GetArtsCost(type) && ai.status.FindArtsCardInHand(type, onlyAvailable: true) >= 0;
}

public sealed record HasArtsCardHand(ArtsType type) : Check
{
    protected override bool Holds(AIControllerBase ai) => ai.status.FindArtsCardInHand(type, onlyAvailable: false) >= 0;
}

public enum Company
{
    IsWeak,
    IsThere,
    IsAttacked,
    IsInDamage,
    OpponentIsShielded,
}

/// <summary>Where two fight side by side: how it stands with the partner. Never true for who fights alone.</summary>
public sealed record CheckCompany(Company company) : Check
{
    protected override bool Holds(AIControllerBase ai)
    {
        if (!ai.ownTeam.battle.IsDopMode || ai.ownTeam.SubTeam is not { } partner)
            return false;
        return company switch
        {
            Company.IsWeak => partner.status.activeCharaVarStatusRef is { isDead: false, healthRate: < .3f },
            Company.IsAttacked => ai.opponent.OpponentTeam == partner,
            Company.IsInDamage => partner.status.currentConditionFlag.Has(Condition.Damage),
            Company.OpponentIsShielded => ai.opponent.status.IsShieldedByHeat,
            _ => true,
        };
    }
}
