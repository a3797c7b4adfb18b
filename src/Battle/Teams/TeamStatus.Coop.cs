/*
 * Keeps a team's state for the cooperative mode: the cool times of its actions, its hate, and the
 * heat gauge and heat state of the common opponent. InitializeDopTeamBaseStatus creates
 * varDopTeamStatus; while that is null, the methods here change nothing and the queries give 0 or
 * false. The Reserve methods write a phase's recoveries into the revised status, and
 * ApplyDopRecoveries then spends them. ReceiveDamage calls TakeByHeat, which drains the gauge, and
 * ApplyDopEnemyHeatState turns the gauge's level into the next state.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Core;
using Changed = Vortan.Battle.Teams.SChangeStatusEvent.Type;

namespace Vortan.Battle.Teams;

// What a team has in Tandem: cool times and hate. The common opponent has a heat gauge.
public sealed partial class TeamStatus
{
    /// <summary>
    /// The whole in permyriad, a factor of 1, to which TakeByHeat adds the chain bonus.
    /// </summary>
    private const int AllOfHealth = 10000;

    public DopTeamStatusPack baseDopTeamStatus,
        revisedDopTeamStatus;

    /// <summary>Null in all other battles.</summary>
    public VarDopTeamStatus? varDopTeamStatus { get; private set; }

    /// <summary>The common opponent of two players.</summary>
    public bool IsDopEnemy() => varDopTeamStatus != null && teamManager.side == TeamSide.Enemy;

    /// <summary>A knocked-out opponent is in none of the states.</summary>
    public bool IsDopEnemyHeatState(DopEnemyHeatState state) =>
        IsDopEnemy() && varDopTeamStatus!.heatState == state && !activeCharaVarStatusRef.isDead;

    /// <summary>The opponent can get no ailments and isn't thrown by blows.</summary>
    public bool IsShieldedByHeat => IsDopEnemyHeatState(DopEnemyHeatState.Heated) || IsDopEnemyHeatState(DopEnemyHeatState.Inflamed);

    /// <summary>
    /// A negative difference adds heat. The clamp lands exactly on 0 or heatMax, which
    /// ApplyDopEnemyHeatState needs for its equality tests. Gives the new heat, or 0 for teams
    /// without a gauge.
    /// </summary>
    public float SubDopEnemyHeat(float diff) =>
        IsDopEnemy() ? varDopTeamStatus!.heat = Math.Clamp(varDopTeamStatus.heat - diff, 0, revisedDopTeamStatus.heatMax) : 0;

    public void ResetDopEnemyHeat()
    {
        if (IsDopEnemy())
            (varDopTeamStatus!.heat, varDopTeamStatus.heatState) = (revisedDopTeamStatus.heatMax, DopEnemyHeatState.Heated);
    }

    public void SetDopEnemyHeatState(DopEnemyHeatState state)
    {
        if (IsDopEnemy())
            varDopTeamStatus!.heatState = state;
    }

    /// <summary>Once per phase. When the gauge is full again, the heat burst changes the state, not this method.</summary>
    public void ApplyDopEnemyHeatState()
    {
        if (!IsDopEnemy() || activeCharaVarStatusRef.deadFormChangeType == DeadFormChangeType.BlowAwayAction)
            return;
        var dop = varDopTeamStatus!;
        // One step per call: an empty gauge turns Heated into Cooleddown, and only the next call
        // leads on to Heating. A full gauge turns Heating into Inflamed here; no case leads out of
        // Inflamed.
        dop.heatState = dop.heatState switch
        {
            DopEnemyHeatState.Heated when dop.heat == 0 => DopEnemyHeatState.Cooleddown,
            DopEnemyHeatState.Cooleddown when dop.heat == 0 => DopEnemyHeatState.Heating,
            DopEnemyHeatState.Heating when dop.heat == revisedDopTeamStatus.heatMax => DopEnemyHeatState.Inflamed,
            var state => state,
        };
    }

    public int GetDopPlayerHate() => teamManager.side == TeamSide.Enemy ? 0 : varDopTeamStatus?.hate ?? 0;

    /// <summary>Raises this player's hate. Called for the opponent, it also raises that of the player in front of it.</summary>
    public void AddDopPlayerHate(int addend)
    {
        if (varDopTeamStatus is not { } dop)
            return;
        // The opponent's own hate changes as well, but GetDopPlayerHate reports 0 for its side.
        if (teamManager.side == TeamSide.Enemy)
            Opponent.AddDopPlayerHate(addend);
        // Hate stops at 0: 5 with an addend of -8 gives 0.
        dop.hate = Math.Max(dop.hate + addend, 0);
    }

    /// <summary>
    /// Without the cooperative state the comparison is with null, which gives false.
    /// </summary>
    public bool HasDopCoolTime(DopAction action) => varDopTeamStatus?.coolTimes[(int)action].Time > 0;

    public void ResetDopCoolTime(DopAction action)
    {
        if (varDopTeamStatus is not { } dop)
            return;
        // The maximum has to be set first, since SetDopCoolTime clamps to it and SpendDopCoolTime
        // may have left it at 0.
        dop.coolTimes[(int)action].MaxCache = revisedDopTeamStatus.CoolTimeMaxOf(action);
        SetDopCoolTime(action, dop.coolTimes[(int)action].MaxCache);
    }

    public void SpendDopCoolTime(DopAction action, float time)
    {
        if (varDopTeamStatus is not { } dop)
            return;
        // The call that brings the time to 0 keeps the maximum; only the next one clears it. With
        // 3 left, spending 5 gives 0, and the maximum goes one call later.
        if (dop.coolTimes[(int)action].Time > 0)
            SetDopCoolTime(action, dop.coolTimes[(int)action].Time - time);
        else
            dop.coolTimes[(int)action].MaxCache = 0;
    }

    public void SetDopCoolTime(DopAction action, float time)
    {
        if (varDopTeamStatus is not { } dop)
            return;
        ref var coolTime = ref dop.coolTimes[(int)action];
        var before = coolTime.Time;
        coolTime.Time = Math.Clamp(Math.Clamp(time, 0, TeamGauges.LongestCoolTime), 0, coolTime.MaxCache);
        // The event type is found by adding the action's number, so the cool time events must
        // stand in the same order as DopAction.
        BroadcastChangeStatusEvent(Changed.DopCoverCoolTime + (int)action, teamManager.activeCharaIndex, before, coolTime.Time);
    }

    internal void InitializeDopTeamBaseStatus(float heatMax, float heatRecoveryRate, SPermyriad heatedDamageFall)
    {
        baseDopTeamStatus = revisedDopTeamStatus = new DopTeamStatusPack(heatMax, heatRecoveryRate, heatedDamageFall, Param);
        varDopTeamStatus = new VarDopTeamStatus(teamManager.teamInfo.linkBonusRisePermyriad);
    }

    /// <summary>Knocked-out players can still cheer.</summary>
    private void ReserveDopCheering()
    {
        if (varDopTeamStatus != null)
            revisedDopTeamStatus.dopCheeringCoolTimeRecoveryInPhase = Constants.TimeSecondsPerPhase;
    }

    private void ReserveDopRecoveries()
    {
        if (varDopTeamStatus is not { } dop)
            return;
        // Unlike cheering, covering and provoking recover only while the active fighter stands.
        if (!activeCharaVarStatusRef.isDead)
            revisedDopTeamStatus.dopCoverCoolTimeRecoveryInPhase = revisedDopTeamStatus.dopProvoCoolTimeRecoveryInPhase =
                Constants.TimeSecondsPerPhase;
        // Heat comes back only while Heating: a heatMax of 2000 and a rate of 0.1 reserve 200.
        if (IsDopEnemy() && dop.heatState == DopEnemyHeatState.Heating)
            revisedDopTeamStatus.heatRecoveryInPhase = revisedDopTeamStatus.heatMax * revisedDopTeamStatus.heatRecoveryRate;
    }

    private void ApplyDopRecoveries()
    {
        if (varDopTeamStatus == null)
            return;
        for (var action = DopAction.Cover; action < DopAction._Num; action++)
            SpendDopCoolTime(action, revisedDopTeamStatus.CoolTimeRecoveryOf(action));
        // The minus sign turns the subtraction into a gain; for player teams the call does
        // nothing.
        SubDopEnemyHeat(-revisedDopTeamStatus.heatRecoveryInPhase);
    }

    /// <summary>Players who often fight together get a bonus.</summary>
    private void AddLinkBonus(int form)
    {
        if (varDopTeamStatus is not { linkBonusRisePermyriad: var link })
            return;
        // Shares are taken from the form's own values, not from addends already there: a healthMax
        // of 8000 with 500 permyriad adds 400. A second call would add the bonus again.
        ref var own = ref charaParamStatus[form].status;
        ref var addend = ref boostStatusAddend[form];
        addend.healthMax += Share(link.health, own.healthMax);
        addend.strikeAtk += Share(link.strikeAtk, own.strikeAtk);
        addend.shotAtk += Share(link.shotAtk, own.shotAtk);
        addend.strikeDef += Share(link.strikeDef, own.strikeDef);
        addend.shotDef += Share(link.shotDef, own.shotDef);
        addend.cri += Share(link.cri, own.cri);
        addend.energyRecovery += Share(link.energyRecovery, own.energyRecovery);
        addend.vanishRecovery += Share(link.vanishRecovery, own.vanishRecovery);

        static float Share(int permyriad, float value) => value * Math.Max(SPermyriad.PermyriadToRate(permyriad), 0);
    }

    /// <summary>While the opponent is heated, most of the damage goes into the heat gauge. The rest can't knock it out.</summary>
    internal int TakeByHeat(int damage, int charaIndex)
    {
        // Heat loses the full damage plus the chain bonus, not what health is spared: 1000 damage
        // with a bonus of 2000 permyriad takes 1200 heat.
        var heatDamage = (int)(SPermyriad.PermyriadToRate(AllOfHealth + Battle.chainPoints.dopChainBonusHeatDamageRisePermyriad) * damage);
        if (varCharaStatus[charaIndex].health <= 1)
            heatDamage = (int)(Param.damageUpPercentForDyingShield / 100f * heatDamage);
        SubDopEnemyHeat(heatDamage);
        // What health still loses: with a fall of 0.75, 1000 damage leaves 250. ReceiveDamage
        // treats it as immortal damage.
        return (int)((1 - revisedDopTeamStatus.heatedDamageFall.rate) * damage);
    }
}
