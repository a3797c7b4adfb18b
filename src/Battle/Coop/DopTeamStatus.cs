using Vortan.Battle.Setting;
using Vortan.Battle.Tuning;
using Vortan.Core;

namespace Vortan.Battle.Coop;

/// <summary>
/// The common opponent's heat gauge works as a shield while it is heated. When it is empty, the opponent is open until the gauge has filled
/// again; then comes a burst, and the shield is back.
/// </summary>
public enum DopEnemyHeatState
{
    Heated,
    Cooleddown,
    Heating,
    Inflamed,
}

/// <summary>What partners can do for each other. Each has a cool time of its own.</summary>
public enum DopAction
{
    Cover,
    Provocation,
    Cheering,
    _Num,
}

/// <summary>What a team is worth beside a partner, or against two.</summary>
public struct DopTeamStatusPack(float heatMax, float heatRecoveryRate, SPermyriad heatedDamageFall, BattleSystemParam param)
{
    public float heatMax = heatMax;
    public SPermyriad heatedDamageFall = heatedDamageFall;
    public float heatRecoveryRate = heatRecoveryRate,
        heatRecoveryInPhase;
    public int dopCoverCoolTimeMax = param.dopCoverCooltimeMax,
        dopProvoCoolTimeMax = param.dopProvocationCooltimeMax,
        dopCheeringCoolTimeMax = param.dopCheeringCooltimeMax;
    public float dopCoverCoolTimeRecoveryInPhase,
        dopProvoCoolTimeRecoveryInPhase,
        dopCheeringCoolTimeRecoveryInPhase;

    public readonly int CoolTimeMaxOf(DopAction action) =>
        action switch
        {
            DopAction.Cover => dopCoverCoolTimeMax,
            DopAction.Provocation => dopProvoCoolTimeMax,
            _ => dopCheeringCoolTimeMax,
        };

    public readonly float CoolTimeRecoveryOf(DopAction action) =>
        action switch
        {
            DopAction.Cover => dopCoverCoolTimeRecoveryInPhase,
            DopAction.Provocation => dopProvoCoolTimeRecoveryInPhase,
            _ => dopCheeringCoolTimeRecoveryInPhase,
        };

    /// <summary>What a phase gives back stays the left one's.</summary>
    public static DopTeamStatusPack operator +(DopTeamStatusPack lhs, in DopTeamStatusPack rhs)
    {
        lhs.heatMax += rhs.heatMax;
        lhs.heatedDamageFall += rhs.heatedDamageFall;
        lhs.dopCoverCoolTimeMax += rhs.dopCoverCoolTimeMax;
        lhs.dopProvoCoolTimeMax += rhs.dopProvoCoolTimeMax;
        lhs.dopCheeringCoolTimeMax += rhs.dopCheeringCoolTimeMax;
        return lhs;
    }

    public static DopTeamStatusPack operator *(DopTeamStatusPack lhs, float multiplier)
    {
        lhs.heatMax *= multiplier;
        lhs.heatedDamageFall *= multiplier;
        lhs.dopCoverCoolTimeMax = (int)(lhs.dopCoverCoolTimeMax * multiplier);
        lhs.dopProvoCoolTimeMax = (int)(lhs.dopProvoCoolTimeMax * multiplier);
        lhs.dopCheeringCoolTimeMax = (int)(lhs.dopCheeringCoolTimeMax * multiplier);
        return lhs;
    }
}

/// <summary>What changes of it. Only battles of two against one have it.</summary>
public sealed class VarDopTeamStatus(SLinkBonusRisePermyriad linkBonus)
{
    public float heat;
    public DopEnemyHeatState heatState;

    /// <summary>How much the common opponent wants to get at this team.</summary>
    public int hate;

    /// <summary>The opponent must attack this team.</summary>
    public bool targetLock;
    public readonly SLinkBonusRisePermyriad linkBonusRisePermyriad = linkBonus;

    /// <summary>By <see cref="DopAction"/>; the maximum is the one under which the time began.</summary>
    public readonly (float Time, float MaxCache)[] coolTimes = new (float, float)[(int)DopAction._Num];

    public void Clamp(in DopTeamStatusPack revised)
    {
        heat = Math.Clamp(heat, 0, revised.heatMax);
        foreach (ref var coolTime in coolTimes.AsSpan())
            coolTime.Time = Math.Clamp(coolTime.Time, 0, coolTime.MaxCache);
    }
}
