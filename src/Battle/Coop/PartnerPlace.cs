using Vortan.Battle.Actors;
using Vortan.Engine;

namespace Vortan.Battle.Coop;

/// <summary>Where the second of two players stands: at his own distance from their opponent, and at his own angle around him.</summary>
internal static class PartnerPlace
{
    /// <summary>Share of the way that he makes in a tick.</summary>
    public const float Rate = 0.05333333f;
    private const float AngleOffset = 3, Apart = 1;
    /// <summary>Nobody is led out of the ring.</summary>
    private const float FurthestFromMiddle = 5.6f;

    public static void Update(BattleManager battle, float share)
    {
        var (team, partnerTeam) = (battle.worldOrgTeam, battle.worldOrgTeam.SubTeam!);
        var (player, enemy, partner) = ((CharacterBase)team.activeChara, (CharacterBase)battle.enemyTeam.activeChara, (CharacterBase)partnerTeam.activeChara);
        if (!partner.IsDead() && !partner.IsFakeDead())
        {
            var own = player.position with { Y = 0 };
            var way = enemy.position with { Y = 0 } - own;
            way = way.LengthSquared() > 1e-6f ? Vector3.Normalize(way) : Vector3.UnitZ;
            var middle = own + way * battle.param.GetDistance(team.distanceState);
            var around = Vector3.Transform(-way, Turn.Degrees(0, DirectionAngle.CalcDeltaDegree(team.directionAngle, partnerTeam.directionAngle) + AngleOffset, 0));
            // Side by side at the same distance they would hide each other.
            var apart = team.distanceState == partnerTeam.distanceState && team.distanceState != Distance.State.Close ? Apart : 0;
            var goal = middle + around * (apart + battle.param.GetDistance(partnerTeam.distanceState));
            goal *= Math.Min(1, FurthestFromMiddle / MathF.Max(goal.Length(), .1f));
            partner.position += (goal - partner.position with { Y = 0 }) * share;
        }
        partner.targetDistance = Vector3.Distance(partner.position with { Y = 0 }, enemy.position with { Y = 0 });
        if (battle.enemyTeam.OpponentTeam == partnerTeam) enemy.targetDistance = partner.targetDistance;
    }
}
