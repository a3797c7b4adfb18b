using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

/// <summary>The duel of cards after a rising rush has hit. Its luck and its messages are tried by the battles of two machines.</summary>
public class ComboModeTests
{
    /// <summary>Whatever card the player ends with: if the opponent names it, he gets away and strikes back.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3)]
    public void TheFinishFailsExactlyWhenItsCardIsNamed(int choice)
    {
        var outcomes = new HashSet<bool>();
        for (var seed = 1; seed <= 16; seed++)
        {
            var (session, rush) = Launch(seed, isPlayer: true);
            (bool IsSuccess, ArtsType Own, ArtsType Other)? shown = null;
            var own = rush.CardAt(choice);
            rush.onBonusResult += (result, mine, theirs) => shown = (result == ComboModeManager.BonusResult.Success, mine, theirs);
            rush.SelectCard(choice);
            rush.SelectCard((choice + 1) % 4);
            PlayOut(session, rush, rush.RequestViewBonusResult);
            Assert.Equal((true, own, own != shown!.Value.Other), (shown.HasValue, shown.Value.Own, shown.Value.IsSuccess));
            var (player, enemy) = (session.Manager.playerTeam, session.Manager.enemyTeam);
            Assert.Equal(
                (shown.Value.IsSuccess, !shown.Value.IsSuccess),
                (player.statsMgr.GetCount(Counter.RisingRushFinish) == 1, enemy.statsMgr.GetCount(Counter.RisingRushFinishDefense) == 1)
            );
            Assert.Equal(!shown.Value.IsSuccess, player.status.activeCharaVarStatusRef.healthRate < 1);
            outcomes.Add(shown.Value.IsSuccess);
        }
        Assert.Equal(2, outcomes.Count);
    }

    /// <summary>Whoever still learns loses no fresh fighter to one wrong guess, however strong the other one is.</summary>
    [Theory, InlineData(1f, 0), InlineData(.66f, .34f)]
    public void AFinisherTakesWhatItsPlanAllows(float greatest, float leaves)
    {
        var (session, rush) = Launch(
            1,
            isPlayer: false,
            enemy =>
            {
                enemy.status.BaseOf(enemy.activeCharaIndex).status.strikeAtk *= 50;
                enemy.aiController = new AIController(enemy, PlainPlans.Walker with { greatestFinisher = greatest });
            }
        );
        (rush.isResultControl, rush.successPercentage) = (true, [100, 100, 100, 100]);
        rush.SelectCard(1);
        PlayOut(session, rush);
        Assert.Equal(leaves, session.Manager.playerTeam.status.activeCharaVarStatusRef.healthRate, .02f);
    }

    /// <summary>Whoever names another card than the favourite sees the favourite as often as it was promised, and neither always nor never.</summary>
    [Fact]
    public void AFavouriteIsAHintAndNoPromise()
    {
        const int rounds = 120,
            named = 1;
        var seen = new int[4];
        for (var seed = 1; seed <= rounds; seed++)
        {
            var (session, rush) = Launch(seed, isPlayer: false);
            // Of a hundred of his Finishers 55 end with the first card, and 15 with each of the others.
            (rush.isResultControl, rush.successPercentage) = (true, [45, 85, 85, 85]);
            rush.onSelectCard += () => seen[(int)rush.CardOf(session.Manager.enemyTeam)]++;
            rush.SelectCard(named);
            PlayOut(session, rush);
        }
        Assert.Equal(rounds, seen.Sum());
        Assert.InRange(seen[0], rounds * .42, rounds * .68);
        Assert.All(seen[1..], static times => Assert.InRange(times, rounds * .05, rounds * .27));
    }

    /// <summary>Luck chooses for him, so that he does no better than somebody who guesses blindly.</summary>
    [Fact]
    public void NobodyWaitsForAPlayerWhoDoesNotChoose()
    {
        const int rounds = 80;
        foreach (var isPlayer in new[] { true, false })
        {
            var chosen = new int[4];
            for (var seed = 1; seed <= rounds; seed++)
            {
                var (session, rush) = Launch(seed, isPlayer);
                PlayOut(session, rush);
                chosen[rush.selectCardNumber]++;
                // The fight goes on at its usual pace.
                Assert.Equal((1f, 1f), (session.Manager.logicDeltaTimeMultiplier, session.Manager.playerTeam.deltaTimeMultiplier));
            }
            Assert.All(chosen, static times => Assert.InRange(times, rounds * .12, rounds * .4));
        }
    }

    [Fact]
    public void ABattleThatEndsMeanwhileEndsTheRush()
    {
        var (session, rush) = Launch(3, isPlayer: true);
        session.Manager.RequestSurrender();
        session.Step(1);
        Assert.Equal((false, 1f, Result.Surrendered), (rush.isActive, session.Manager.logicDeltaTimeMultiplier, session.Result));
    }

    /// <summary>Up to the moment in which cards are chosen.</summary>
    private static (BattleSession Session, ComboModeManager Rush) Launch(int seed, bool isPlayer, Action<TeamManager>? prepare = null)
    {
        var session = BattleSession.Create(
            PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)),
            PlainFighters.Content,
            new PlainField()
        );
        var (battle, rush) = (session.Manager, session.Manager.comboModeManager);
        var team = isPlayer ? battle.playerTeam : battle.enemyTeam;
        prepare?.Invoke(team);
        for (var ticks = 0; !rush.isInput; ticks++)
        {
            Assert.InRange(ticks, 0, 2000);
            team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
            team.OnStartRisingRush();
            session.Step(BattleManager.TickTime);
        }
        return (session, rush);
    }

    private static void PlayOut(BattleSession session, ComboModeManager rush, Action? always = null)
    {
        for (var ticks = 0; rush.isActive; ticks++)
        {
            Assert.InRange(ticks, 0, 1800);
            session.Step(BattleManager.TickTime);
            always?.Invoke();
        }
        // Counts are taken over when the phase is closed.
        session.Step(.5f);
    }
}
