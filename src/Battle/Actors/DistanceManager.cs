using Vortan.Battle.Btl;
using Vortan.Engine;

namespace Vortan.Battle.Actors;

/// <summary>
/// Keeps the fighters at the distance that the rules have given them. The player's fighter stands where the player has led it: the opponent
/// is pulled along the line between them, and a partner has a place around the opponent.
/// </summary>
public sealed class DistanceManager : IEventListener
{
    private const float CharaDistanceAdjustRate = .08f,
        PartnerAdjustRate = .05333333f,
        CharaMinDistance = 1;

    /// <summary>Keeps a partner out of the player's line: degrees around the opponent, and metres where both stand equally far away.</summary>
    private const int PartnerAngle = 3;
    private const float PartnerDistance = 1;

    private readonly BattleManager battle;
    private bool enableAdjustDistance;
    private int pauseAdjustDistance;

    public DistanceManager(BattleManager battle)
    {
        this.battle = battle;
        battle.RegisterEventListener(this, EventTypeFlag.Flow, EventPriority.Middle);
        battle.comboModeManager.onActivateComboMode += _ => enableAdjustDistance &= battle.isRestoring;
        battle.comboModeManager.onDeactivateComboMode += (_, _) => enableAdjustDistance |= !battle.isRestoring;
    }

    private CharacterBase Player => (CharacterBase)battle.worldOrgTeam.activeChara;
    private CharacterBase Enemy => (CharacterBase)battle.enemyTeam.activeChara;
    private float Wanted => battle.param.GetDistance(battle.worldOrgTeam.distanceState);

    public void PauseAdjustDistance(bool valid) => pauseAdjustDistance += valid ? 1 : -1;

    public void ResetPauseAdjustDistance() => pauseAdjustDistance = 0;

    public void OnReceiveEvent(in EventParam param)
    {
        if (param.flow != FlowRole.Init)
        {
            enableAdjustDistance = param.flow == FlowRole.Round;
            return;
        }
        (Enemy.position, Enemy.rotation) = (new(0, 0, Wanted), Turn.Degrees(0, 180, 0));
        UpdatePosition(subPositionUpdateImmediately: true);
    }

    /// <summary>The opponent stands before the player's fighter again, as far away as the rules say.</summary>
    public void ResetEnemyPosition()
    {
        var own = Player.position with { Y = 0 };
        Enemy.position = own + WayFrom(own, Enemy.position with { Y = 0 }) * Wanted;
    }

    internal void Step()
    {
        if (enableAdjustDistance && pauseAdjustDistance < 1 && battle.sequenceManager.HandOver.Waiting == null)
            UpdatePosition();
    }

    /// <param name="subPositionUpdateImmediately">The partner is there at once.</param>
    /// <param name="isForcePosition">The opponent, too.</param>
    public void UpdatePosition(bool subPositionUpdateImmediately = false, bool isForcePosition = false)
    {
        var (player, enemy, frames) = (Player, Enemy, battle.logicDeltaTime / BattleManager.TickTime);
        Vector3 own = player.position with { Y = 0 },
            other = enemy.position with { Y = 0 };
        if (own == other)
            other.Z += frames;
        var way = WayFrom(own, other);
        var distance = Vector3.Distance(own, other);
        if (!player.IsOut && !enemy.IsOut)
        {
            distance += (isForcePosition ? 1 : CharaDistanceAdjustRate * frames) * (Wanted - distance);
            distance = Math.Max(distance, CharaMinDistance);
            other = own + way * distance;
        }
        enemy.position = other with { Y = enemy.position.Y };
        player.targetDistance = distance;
        if (battle.enemyTeam.OpponentTeam == battle.worldOrgTeam)
            enemy.targetDistance = distance;
        if (battle.worldOrgTeam.SubTeam is { activeChara: CharacterBase partner })
            PlacePartner(
                partner,
                own + way * Wanted,
                -way,
                subPositionUpdateImmediately || isForcePosition ? 1 : PartnerAdjustRate * frames
            );
    }

    /// <param name="middle">Where the opponent should stand.</param>
    /// <param name="back">From there to the player.</param>
    private void PlacePartner(CharacterBase partner, Vector3 middle, Vector3 back, float share)
    {
        var (team, partners) = (battle.worldOrgTeam, partner.teamManager);
        if (!partner.IsOut)
        {
            var angle = DirectionAngle.CalcDeltaDegree(team.directionAngle, partners.directionAngle) + PartnerAngle;
            var isBeside = team.distanceState == partners.distanceState && team.distanceState != Distance.State.Close;
            // Clockwise, seen from above.
            var goal =
                middle
                + Vector3.Transform(back, Turn.Degrees(0, -angle, 0))
                    * (battle.param.GetDistance(partners.distanceState) + (isBeside ? PartnerDistance : 0));
            partner.position += (goal - partner.position with { Y = 0 }) * share;
        }
        partner.targetDistance = Vector3.Distance(partner.position with { Y = 0 }, Enemy.position with { Y = 0 });
        if (battle.enemyTeam.OpponentTeam == partners)
            Enemy.targetDistance = partner.targetDistance;
    }

    private static Vector3 WayFrom(Vector3 own, Vector3 other) => own == other ? Vector3.UnitZ : Vector3.Normalize(other - own);
}
