/*
 * Plays a sheet of orders on a running battle, one after the other, as a coroutine. Play first
 * takes both teams off their input source and makes them immortal, then waits for the round to
 * begin. Each order goes through Do, which turns its number into a call on one team, and the next
 * one waits until enough battle phases have passed. A battle that terminates ends the run at any
 * point.
 */
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Action = Vortan.Battle.Setting.BattlePreviewOrderData.Action;

namespace Vortan.Game.Battle;

/// <summary>Lets two fighters do what a sheet says. Nobody can fall meanwhile, and nobody lacks what an order needs.</summary>
public sealed class OrderedPreview(BattleManager battle, BattlePreviewOrderData sheet)
{
    private const int Side = 100,
        Steps = 10,
        Ability = 20;

    /// <summary>Called right after an order was given, with its place on the sheet.</summary>
    public Action<int>? onInvokeOrder { get; set; }

    public IEnumerator Play()
    {
        foreach (var team in new[] { battle.playerTeam, battle.enemyTeam })
        {
            team.inputSource = null;
            team.status.isImmortal = team.status.NeverGuards = true;
        }
        yield return Wait.Until(() => battle.currentFlowRole is FlowRole.Round or FlowRole.Terminate);
        foreach (var (index, order) in sheet.orderSheet.Index())
        {
            if (battle.currentFlowRole == FlowRole.Terminate)
                yield break;
            Do(order.action);
            onInvokeOrder?.Invoke(index);
            // Read after the order is given, so the wait counts from there. Termination also ends
            // it, or a counter that stands still would hold the coroutine for good.
            var from = battle.sequenceManager.phaseCounter;
            yield return Wait.Until(() =>
                battle.sequenceManager.phaseCounter - from >= order.waitForPhaseCount || battle.currentFlowRole == FlowRole.Terminate
            );
        }
    }

    private void Do(Action action)
    {
        if (action == Action.End)
        {
            battle.Terminate(Result.Undecided);
            return;
        }
        if (action == Action.None)
            return;
        // Hundreds give the side, the remainder the deed: 112 splits into 1 and 12, so the
        // player's team gets trigger type 12 - 10 + 1 = 3.
        var (side, what) = Math.DivRem((int)action, Side);
        var team = side == 1 ? battle.playerTeam : battle.enemyTeam;
        if (what < Steps)
            team.LaunchArts(
                action is Action.PlayerArts_Ultimate or Action.OpponentArts_Ultimate
                    ? ArtsType._Ultimate
                    : what switch
                    {
                        0 => ArtsType.Strike,
                        1 => ArtsType.Shot,
                        4 => ArtsType.Extra,
                        _ => ArtsType.Special,
                    }
            );
        else if (what < Ability)
            team.RequestActionTrigger((Vortan.Battle.Teams.Trigger.Type)(what - Steps + 1));
        else
        {
            // The gauge is pushed up first, so the reservation does not depend on what the fight
            // has charged.
            team.status.ProgressMainAbilityGauge(team.activeCharaIndex, float.MaxValue);
            team.status.ReserveActiveCharaMainAbility();
        }
    }
}
