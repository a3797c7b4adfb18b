/*
 * Keeps the co-op requests of one team and sets up the heat gauge of the enemy. A request is
 * accepted only if the state allows it at that moment, then copied into the input of each phase
 * until it is used or cancelled. Build calls the gauge setup once the status exists.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Sequence;
using Vortan.Core;

namespace Vortan.Battle.Teams;

// Co-op actions: cover the partner, provoke the opponent, or cheer while knocked out.
public sealed partial class TeamManager
{
    private const int DefaultHeatGauge = 10000;
    /// <summary>
    /// 9000 of 10000, so a factor of 0.9; only the enemy's side is given it.
    /// </summary>
    private static readonly SPermyriad heatedDamageFall = new(9000);

    private readonly bool[] dopReservations = new bool[(int)DopAction._Num],
        isDopDisabled = new bool[(int)DopAction._Num];

    /// <summary>Lessons open the buttons one after the other.</summary>
    internal void SetDopEnabled(DopAction action, bool isEnabled) => isDopDisabled[(int)action] = !isEnabled;

    public bool IsDopReserved(DopAction action) => dopReservations[(int)action];

    /// <summary>
    /// Covering needs a fighter on the field on both sides of the partnership, so it fails without
    /// a partner. The last case is cheering, which is open only to the knocked-out.
    /// </summary>
    public bool CanReserveDop(DopAction action) =>
        !isDopDisabled[(int)action]
        && !status.HasDopCoolTime(action)
        && action switch
        {
            DopAction.Cover => !IsActiveCharaOut && SubTeam is { IsActiveCharaOut: false },
            DopAction.Provocation => !IsActiveCharaOut,
            _ => status.activeCharaVarStatusRef.isDead,
        };

    /// <summary>
    /// A refused request leaves an earlier reservation standing, as it is combined with or.
    /// </summary>
    public void ReserveDop(DopAction action) => dopReservations[(int)action] |= battle.IsDopMode && CanReserveDop(action);

    public void CancelDopReservation(DopAction action) => dopReservations[(int)action] = false;

    internal void UseReservedDop(DopAction action)
    {
        CancelDopReservation(action);
        status.ResetDopCoolTime(action);
    }

    internal void CancelDopActionReservation() => Array.Clear(dopReservations);

    /// <summary>
    /// Copies without clearing. A hit drops cover and provocation, but not cheering.
    /// </summary>
    private void AddDopInput(ref PhaseInput input) =>
        (input.dopCover, input.dopProvocation, input.dopCheering) = (
            IsDopReserved(DopAction.Cover),
            IsDopReserved(DopAction.Provocation),
            IsDopReserved(DopAction.Cheering)
        );

    private void InitializeDopStatus()
    {
        // Players' teams have no heat gauge, so theirs is set to zero.
        if (side != TeamSide.Enemy)
            status.InitializeDopTeamBaseStatus(0, 0, default);
        else
        {
            var (heatGauge, recovery) = GetEnemyHeatGaugeSetting();
            status.InitializeDopTeamBaseStatus(heatGauge, SPermyriad.PermyriadToRate(recovery), heatedDamageFall);
        }
    }

    private (int HeatGauge, int RecoveryPermyriad) GetEnemyHeatGaugeSetting()
    {
        var (spec, master) = (battle.battleSetting.spec, battle.master);
        if (spec.mode == Mode.DopStory)
        {
            // A missing row at any step leads to id -1 or null, and the default below is used. The
            // story's party is never looked for among the coop parties.
            if (master?.story_party.GetData(master.story_master.GetData(spec.storyId)?.enemy_story_party_id ?? -1) is { } party)
                return (party.heat_gauge_max, party.heat_gauge_recovery_rate);
        }
        else if (master?.coop_party.GetData(master.coop_level.GetData(spec.storyId)?.enemy_coop_party_id ?? -1) is { } party)
            return (party.heat_gauge_max, party.heat_gauge_recovery_rate);
        return (DefaultHeatGauge, battle.param.heatGaugeRecoveryPermyriadInPhase);
    }
}
