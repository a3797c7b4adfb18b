using Vortan.Battle.Actors;
using Vortan.Engine;

namespace Vortan.Battle.Coop;

/// <summary>Where the second of two players stands: at his own distance from their opponent, and at his own angle around him.</summary>
internal static class PartnerPlace
{
    /// <summary>Share of the way that he makes in a tick.</summary>
    public const float Rate = 0.05333333f;

    /// <summary>Metres to the side of the player's way to his opponent: there the partner looks past him.</summary>
    private const float MostAside = 1.9f,
        ShareAside = .85f;

    /// <summary>Nobody is led out of the ring.</summary>
    private const float FurthestFromMiddle = 5.6f;

    public static void Update(BattleManager battle, float share)
    {
        var (team, partnerTeam) = (battle.worldOrgTeam, battle.worldOrgTeam.SubTeam!);
        var (player, enemy, partner) = (
            (CharacterBase)team.activeChara,
            (CharacterBase)battle.enemyTeam.activeChara,
            (CharacterBase)partnerTeam.activeChara
        );
        if (!partner.IsDead() && !partner.IsFakeDead())
        {
            var own = player.position with { Y = 0 };
            var way = enemy.position with { Y = 0 } - own;
            way = way.LengthSquared() > 1e-6f ? Vector3.Normalize(way) : Vector3.UnitZ;
            var middle = own + way * battle.param.GetDistance(team.distanceState);
            // One on each side of him: nobody stands before the other one's eyes, and each sees whom he faces.
            var distance = battle.param.GetDistance(partnerTeam.distanceState);
            var side = Math.Min(MostAside, distance * ShareAside);
            var right = Vector3.Cross(way, Vector3.UnitY);
            // On the side from which the player looks his own fighter hides nobody. Who is busy stays where he is.
            var isLeft = partner.isActionInProgress
                ? Vector3.Dot(partner.position - middle, right) < 0
                : player.driver.IsCameraOnLeft
                    ?? DirectionAngle.CalcDeltaDegree(team.directionAngle, partnerTeam.directionAngle) is > 0 and <= 180;
            var goal = middle + way * MathF.Sqrt(distance * distance - side * side) + right * (isLeft ? -side : side);
            goal *= Math.Min(1, FurthestFromMiddle / MathF.Max(goal.Length(), .1f));
            partner.position += (goal - partner.position with { Y = 0 }) * share;
        }
        partner.targetDistance = Vector3.Distance(partner.position with { Y = 0 }, enemy.position with { Y = 0 });
        if (battle.enemyTeam.OpponentTeam == partnerTeam)
            enemy.targetDistance = partner.targetDistance;
    }
}
