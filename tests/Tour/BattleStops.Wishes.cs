using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Tour;

// What the player touches while his fighter cannot do it yet.
public static partial class BattleStops
{
    public static IEnumerable<Stop> Wishes =>
        [
            new(
                "wish-finisher",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Ring.Battle.playerTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    BeStruck(v);
                    Scene.Hud.Hands.Finish();
                    v.Frames(16);
                }
            ),
            new(
                "wish-friend",
                v =>
                {
                    Until(v, b => !b.IsContestActive && b.playerTeam.status.varTeamStatus.risingRushBallFlag == 0);
                    BeStruck(v);
                    Scene.Hud.Hands.Change(2);
                    v.Frames(16);
                }
            ),
        ];

    private static void BeStruck(Visitor v)
    {
        Ring.Battle.enemyTeam.inputSource = Ring.Battle.enemyTeam.aiController;
        Until(v, b => !b.playerTeam.status.currentConditionFlag.Has(Condition.Damage));
        Until(v, b => b.playerTeam.status.currentConditionFlag.Has(Condition.Damage));
    }
}
