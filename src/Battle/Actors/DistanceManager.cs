using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Engine;

namespace Vortan.Battle.Actors;

/// <summary>
/// Keeps the fighters at the distance that the rules have given them. Whoever acts makes the way, and whoever is struck is
/// thrown; the player's own walk is his alone, so while nobody does anything else his opponent gives way.
/// </summary>
public sealed class DistanceManager : IEventListener
{
    private const float CharaDistanceAdjustRate = 0.08f,
        CharaMinDistance = 1;

    /// <summary>
    /// So far the fight may wander from the ring's middle; then it is led back, too slowly to be seen. Whoever is thrown has all eyes, and
    /// would land where no camera has room behind him: meanwhile it goes quickly.
    /// </summary>
    private const float FreeWay = 0.6f,
        ReturnRate = 0.02f,
        ReturnRateOfThrown = 0.1f;

    /// <summary>
    /// Metres beyond their usual distance. A Finisher strikes again and again, and each blow throws somebody back: he would be far away when the
    /// last one comes, and out of the ring.
    /// </summary>
    private const float MostThrownInRush = 1.2f;

    private readonly BattleManager battle;
    private bool enableAdjustDistance;
    private int pauseAdjustDistance;

    public DistanceManager(BattleManager battle)
    {
        this.battle = battle;
        battle.RegisterEventListener(this, EventTypeFlag.Flow, EventPriority.Middle);
    }

    public void PauseAdjustDistance(bool valid) => pauseAdjustDistance += valid ? 1 : -1;

    public void ResetPauseAdjustDistance() => pauseAdjustDistance = 0;

    public void OnReceiveEvent(in EventParam param)
    {
        if (param.flow != FlowRole.Init)
            enableAdjustDistance = param.flow == FlowRole.Round;
    }

    /// <summary>All at their places, around the middle of the ring.</summary>
    public void PlaceCharacters()
    {
        var (player, enemy) = ((CharacterBase)battle.worldOrgTeam.activeChara, (CharacterBase)battle.enemyTeam.activeChara);
        var distance = battle.param.GetDistance(battle.worldOrgTeam.distanceState);
        var way = enemy.position - player.position with { Y = enemy.position.Y };
        way = way.LengthSquared() > 1e-6f ? Vector3.Normalize(way) : Vector3.UnitZ;
        (player.position, enemy.position) = (way * (-distance / 2), way * (distance / 2));
        (player.rotation, enemy.rotation) = (Turn.Towards(way), Turn.Towards(-way));
        player.targetDistance = enemy.targetDistance = distance;
        if (battle.worldOrgTeam.SubTeam != null)
            PartnerPlace.Update(battle, share: 1);
    }

    internal void Step()
    {
        if (battle.comboModeManager.keepsPlaces && battle.worldOrgTeam.SubTeam == null)
            KeepNear();
        if (
            !enableAdjustDistance
            || pauseAdjustDistance > 0
            || battle.comboModeManager.keepsPlaces
            || battle.sequenceManager.IsHandOverPending
        )
            return;
        var (player, enemy) = ((CharacterBase)battle.worldOrgTeam.activeChara, (CharacterBase)battle.enemyTeam.activeChara);
        var f = battle.logicDeltaTime / BattleManager.TickTime;
        var own = player.position with { Y = 0 };
        var other = enemy.position with { Y = 0 };
        if (own == other)
            other.Z += Math.Max(f, 0.01f);
        var distance = Vector3.Distance(own, other);
        var way = (other - own) / distance;
        if (!player.IsDead() && !player.IsFakeDead() && !enemy.IsDead() && !enemy.IsFakeDead())
        {
            var correction = way * (CharaDistanceAdjustRate * f * (battle.param.GetDistance(battle.worldOrgTeam.distanceState) - distance));
            var share = ShareOf(enemy, player);
            other += correction * share;
            own -= correction * (1 - share);
            distance = Vector3.Distance(own, other);
            if (distance < CharaMinDistance)
                (other, distance) = (own + way * CharaMinDistance, CharaMinDistance);
        }
        var middle = (own + other) / 2;
        var rate = IsStruck(player) || IsStruck(enemy) ? ReturnRateOfThrown : ReturnRate;
        var back = middle.Length() > FreeWay ? middle * (-rate * f * (1 - FreeWay / middle.Length())) : default;
        player.position = own + back + new Vector3(0, player.position.Y, 0);
        enemy.position = other + back + new Vector3(0, enemy.position.Y, 0);
        player.targetDistance = enemy.targetDistance = distance;
        if (battle.worldOrgTeam.SubTeam != null)
            PartnerPlace.Update(battle, PartnerPlace.Rate * f);
    }

    private void KeepNear()
    {
        var (player, enemy) = ((CharacterBase)battle.worldOrgTeam.activeChara, (CharacterBase)battle.enemyTeam.activeChara);
        var (striker, struck) = battle.comboModeManager.isPlayerOffenseGroup ? (player, enemy) : (enemy, player);
        var way = (struck.position - striker.position) with { Y = 0 };
        var beyond = way.Length() - battle.param.GetDistance(Distance.State.Middle) - MostThrownInRush;
        if (beyond > 0)
            struck.position -= way * (beyond / way.Length());
    }

    private static bool IsStruck(CharacterBase chara) => chara.teamStatus.currentConditionFlag.Has(Condition.Damage);

    private static float ShareOf(CharacterBase enemy, CharacterBase player)
    {
        static int Reason(CharacterBase chara) =>
            IsStruck(chara) ? 2
            : chara.isActionInProgress ? 1
            : 0;
        var (own, other) = (Reason(player), Reason(enemy));
        return own == other
            ? own == 0
                ? 1
                : .5f
            : own > other
                ? 0
                : 1;
    }
}
