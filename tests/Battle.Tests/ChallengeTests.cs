/*
 * Checks how challenge tasks are judged from the statistics of both sides. Phase writes one
 * finished phase of counters and situations into a Manager, and several calls build up a small
 * battle by hand. The first test passes these managers and a team straight to ChallengeCheck, the
 * second asks Result during a live battle. Many tasks appear in pairs around their limit, so that
 * both the last value that passes and the first that fails are fixed.
 */
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Tests.Plain;
using Vortan.Rules.Master;

namespace Vortan.Battle.Tests;

public sealed class ChallengeTests
{
    private const int Leaf = 3,
        LeafPlus = 13,
        Friend = 50;

    /// <summary>
    /// Counts are summed over phases and the limit itself still passes: 60 counted is in time for
    /// 60 but not for 59. A kind that is not known, such as 999, is not reached.
    /// </summary>
    [Theory]
    [InlineData(TaskKind.BeatEveryOpponent, 0, 0, true)]
    [InlineData(TaskKind.LoseNobody, 0, 0, true)]
    [InlineData(TaskKind.TakeNoDamage, 0, 0, false)]
    [InlineData(TaskKind.HitFirst, 0, 0, true)]
    [InlineData(TaskKind.HitWithStrikes, 2, 0, true)]
    [InlineData(TaskKind.HitWithStrikes, 3, 0, false)]
    // A shot that was stopped counts, too.
    [InlineData(TaskKind.HitWithShots, 2, 0, true)]
    [InlineData(TaskKind.HitWithShots, 3, 0, false)]
    // Special arts in a Finisher are part of it.
    [InlineData(TaskKind.HitWithSpecials, 1, 0, false)]
    [InlineData(TaskKind.LandFinishers, 1, 0, true)]
    [InlineData(TaskKind.UseNoFinisher, 0, 0, true)]
    // Both kinds of Leaf count as Leaf; waiting is no strike.
    [InlineData(TaskKind.BringLeaf, 2, 0, true)]
    [InlineData(TaskKind.BringLeaf, 3, 0, false)]
    [InlineData(TaskKind.HitWithLeaf, 4, 0, true)]
    [InlineData(TaskKind.HitWithLeaf, 5, 0, false)]
    [InlineData(TaskKind.BringAtMost, 2, 0, false)]
    [InlineData(TaskKind.BringAtLeast, 3, 0, true)]
    [InlineData(TaskKind.WinInTime, 60, 0, true)]
    [InlineData(TaskKind.WinInTime, 59, 0, false)]
    [InlineData(TaskKind.BringTagged, 1, Friend, true)]
    [InlineData(TaskKind.BringOnlyTagged, 3, Friend, false)]
    [InlineData(TaskKind.HitWithTagged, 4, Friend, true)]
    [InlineData(TaskKind.UseExtras, 2, 0, true)]
    [InlineData(TaskKind.UseExtras, 3, 0, false)]
    // Stepping in before a friend is no switch.
    [InlineData(TaskKind.Switch, 1, 0, true)]
    [InlineData(TaskKind.Switch, 2, 0, false)]
    [InlineData(TaskKind.Cover, 1, 0, true)]
    [InlineData(TaskKind.Cover, 2, 0, false)]
    [InlineData((TaskKind)999, 0, 0, false)]
    public void GoalsAreJudgedByWhatWasDone(TaskKind task, int target, int param, bool isReached)
    {
        // The first fighter is Leaf and carries the Friend tag, the second is LeafPlus, the third
        // is neither. So two count as Leaf and one as tagged.
        var team = new TeamInfo
        {
            battleCharacters =
            [
                PlainFighters.Sheet(1, Leaf) with
                {
                    elementIds = [Friend],
                },
                PlainFighters.Sheet(2, LeafPlus),
                PlainFighters.Sheet(3),
            ],
        };
        var (own, other) = (new Manager(), new Manager());
        // Two strikes and two extras under OwnTeamCharaForm0 make the four hits that HitWithLeaf
        // and HitWithTagged expect. The shots below belong to the third fighter and add nothing to
        // them.
        Phase(
            own,
            [(Counter.StrikeArtsAttack, 2), (Counter.ExtraArtsAttack, 2), (Counter.ProgressedTimeCount, 60), (Counter.ReceivedDamage, 10)],
            Situation.InNormalMode,
            Situation.FirstAttack,
            Situation.AttackSucceeded,
            Situation.OwnTeamCharaForm0
        );
        Phase(own, [(Counter.ShotArtsAttack, 1)], Situation.InNormalMode, Situation.AttackSucceeded, Situation.OwnTeamCharaForm0 + 2);
        Phase(own, [(Counter.ShotArtsAttack, 1)], Situation.InNormalMode, Situation.OwnTeamCharaForm0 + 2);
        Phase(
            own,
            [(Counter.SpecialArtsAttack, 1), (Counter.RisingRushFinish, 1), (Counter.CharaChange, 1), (Counter.CoverChange, 1)],
            Situation.InRisingRush,
            Situation.OwnTeamCharaForm0 + 2
        );
        // Three downs match the three fighters of the team, so every opponent is beaten. No down
        // is logged for the own side, hence LoseNobody holds.
        Phase(other, [(Counter.Down, 3)], Situation.InNormalMode);
        Assert.Equal(isReached, BattleChallengeManager.ChallengeCheck((int)task, target, param, own, other, team, team));
    }

    /// <summary>
    /// Without a battle nothing is reached. During one, a switch counts as soon as its phase is
    /// logged, because it cannot be undone.
    /// </summary>
    [Fact]
    public void OnlySomeTasksAreJudgedDuringABattle()
    {
        Assert.False(BattleChallengeManager.Result(null, (int)TaskKind.BeatEveryOpponent, 0, 0));
        var battle = TeamTests.InRound().Manager;
        bool Result(TaskKind task, int target = 0) => BattleChallengeManager.Result(battle, (int)task, target, 0);
        Assert.False(Result(TaskKind.Switch, 1));
        Phase(battle.playerTeam.statsMgr, [(Counter.CharaChange, 1)]);
        Assert.True(Result(TaskKind.Switch, 1));
        // It would hold now, and can still be missed.
        Assert.True(BattleChallengeManager.ChallengeCheck(battle, (int)TaskKind.TakeNoDamage, 0, 0));
        Assert.False(Result(TaskKind.TakeNoDamage));
    }

    /// <summary>
    /// Clears what is still open, then sets flags and counters, and confirms last. Confirmed phases
    /// stay and add up: two calls with one shot each satisfy a target of two.
    /// </summary>
    private static void Phase(Manager manager, (Counter Counter, int Count)[] done, params Situation[] situations)
    {
        manager.ClearPhaseLog();
        foreach (var situation in situations)
            manager.AddPhaseSituationFlag(situation);
        foreach (var (counter, count) in done)
            manager.AddPhaseLog(counter, count);
        manager.ConfirmPhaseLog();
    }
}
