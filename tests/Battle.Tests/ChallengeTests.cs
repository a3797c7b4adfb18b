using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

public sealed class ChallengeTests
{
    private const int Leaf = 3,
        LeafPlus = 13,
        Friend = 50;

    [Theory]
    [InlineData(0, 0, 0, true), InlineData(1, 0, 0, true), InlineData(12, 0, 0, false)]
    [InlineData(2, 0, 0, true), InlineData(3, 2, 0, true), InlineData(3, 3, 0, false)]
    // A shot that was stopped counts, too.
    [InlineData(4, 2, 0, true), InlineData(4, 3, 0, false)]
    // Special arts in a Finisher are part of it.
    [InlineData(5, 1, 0, false), InlineData(9, 1, 0, true), InlineData(42, 0, 0, true)]
    // Both kinds of Leaf count as Leaf; waiting is no strike.
    [InlineData(17, 2, 0, true), InlineData(17, 3, 0, false), InlineData(24, 4, 0, true), InlineData(24, 5, 0, false)]
    [InlineData(29, 2, 0, false), InlineData(30, 3, 0, true), InlineData(32, 60, 0, true), InlineData(32, 59, 0, false)]
    [InlineData(38, 1, Friend, true), InlineData(40, 3, Friend, false), InlineData(39, 4, Friend, true)]
    [InlineData(6, 2, 0, true), InlineData(6, 3, 0, false)]
    // Stepping in before a friend is no switch.
    [InlineData(10, 1, 0, true), InlineData(10, 2, 0, false), InlineData(41, 1, 0, true), InlineData(41, 2, 0, false)]
    [InlineData(999, 0, 0, false)]
    public void GoalsAreJudgedByWhatWasDone(int id, int target, int param, bool isReached)
    {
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
        Phase(other, [(Counter.Down, 3)], Situation.InNormalMode);
        Assert.Equal(isReached, BattleChallengeManager.ChallengeCheck(id, target, param, own, other, team, team));
    }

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
