/*
 * Plays the gauge contest of DokabakiManager inside whole battle sessions and checks who is hurt,
 * who is credited and when the gauge stands still. Each test takes a session from InRound, which
 * steps a new battle of two plain teams until its phase counter reaches 4, and then activates the
 * clash by hand. PlayOut steps on until the clash is over, running the test's own action before
 * each tick.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Stats;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

/// <summary>The gauge of a clash. Two players who stop it are tried by the battles of two machines.</summary>
public class ClashTests
{
    /// <summary>The computer stops about in the middle: above it the player hits, below it they are hit.</summary>
    [Theory, InlineData(.92f, true, true), InlineData(.7f, true, false), InlineData(.2f, false, false)]
    public void TheHigherGaugeStrikes(float stopsAt, bool wins, bool isPerfect)
    {
        // Each type gets its own session, so the win counter can be expected to be exactly 1.
        foreach (var type in new[] { DokabakiType.Strike, DokabakiType.Shot })
        {
            var session = InRound();
            var (battle, clash) = (session.Manager, session.Manager.dokabakiManager);
            var declared = new List<(int Score, bool IsPerfect)>();
            clash.onDeclareScore += (score, _, isPlayer, perfect) =>
            {
                if (isPlayer)
                    declared.Add((score, perfect));
            };
            clash.Activate(type);
            PlayOut(
                session,
                () =>
                {
                    // The gauge moves in ticks and may pass stopsAt before it is stopped, so the
                    // score is only checked from below: .7 gives at least 6999, .2 at least 1999.
                    if (clash.isChallenge && clash.currentGauge >= stopsAt)
                        clash.StopGauge();
                }
            );
            Assert.Equal((isPerfect, true), (Assert.Single(declared).IsPerfect, declared[0].Score >= (int)(stopsAt * 9999)));
            Assert.Equal(
                (wins, !wins),
                (
                    battle.enemyTeam.status.activeCharaVarStatusRef.healthRate < 1,
                    battle.playerTeam.status.activeCharaVarStatusRef.healthRate < 1
                )
            );
            Assert.Equal(1, (wins ? battle.playerTeam : battle.enemyTeam).statsMgr.GetCount(Counter.DokabakiWin));
        }
    }

    /// <summary>At the end of its time the gauge stops where it is. A forced result bends what the opponent reaches.</summary>
    [Theory, InlineData(DokabakiManager.ForceResult.WIN, true), InlineData(DokabakiManager.ForceResult.LOSE, false)]
    public void TheGaugeStopsByItself(DokabakiManager.ForceResult result, bool wins)
    {
        var session = InRound();
        var clash = session.Manager.dokabakiManager;
        var time = 0f;
        // A declaration of the enemy leaves the noted time as it is.
        clash.onDeclareScore += (_, seconds, isPlayer, _) => time = isPlayer ? seconds : time;
        clash.forceResult = result;
        clash.Activate(DokabakiType.Strike);
        // Nobody stops the gauge here, so the declared time must be the whole challenge time.
        PlayOut(session, () => { });
        Assert.Equal(clash.timeSettings.challengeTime, time);
        Assert.Equal(wins ? 1 : 0, session.Manager.playerTeam.statsMgr.GetCount(Counter.DokabakiWin));
    }

    /// <summary>Turning a page of the guide, or opening the menu, doesn't stop the gauge.</summary>
    [Fact]
    public void TheGaugeRestsWithTheFight()
    {
        foreach (var owner in Enum.GetValues<PauseOwner>().Where(static owner => owner != PauseOwner._Num))
        {
            var session = InRound();
            var (battle, clash) = (session.Manager, session.Manager.dokabakiManager);
            clash.Activate(DokabakiType.Strike);
            while (clash.currentGauge < .3f)
                session.Step(BattleManager.TickTime);
            battle.SetPause(true, PauseFlag.All, owner);
            // One tick passes under the pause before the gauge is read, so the value is one the
            // pause already holds.
            session.Step(BattleManager.TickTime);
            var rests = clash.currentGauge;
            // Stopping during the pause must do nothing: five seconds later the challenge is still
            // on, at the same gauge.
            clash.StopGauge();
            session.Step(5);
            Assert.Equal((true, rests), (clash.isChallenge, clash.currentGauge));
            battle.SetPause(false, PauseFlag.All, owner);
            // Once the pause is lifted the same call has to work, or PlayOut runs into its limit.
            PlayOut(session, clash.StopGauge);
        }
    }

    private static BattleSession InRound()
    {
        var session = BattleSession.Create(
            PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2)),
            PlainFighters.Content,
            new PlainField()
        );
        while (session.PhaseCounter < 4)
            session.Step(BattleManager.TickTime);
        return session;
    }

    private static void PlayOut(BattleSession session, Action each)
    {
        for (var ticks = 0; session.Manager.dokabakiManager.isActive; ticks++)
        {
            // Turns a clash that never ends into a failure instead of an endless loop.
            Assert.InRange(ticks, 0, 1500);
            each();
            session.Step(BattleManager.TickTime);
        }
        session.Step(1);
    }
}
