/*
 * Plays the choice of cards that ComboModeManager holds after a rising rush, and checks its
 * outcome, its counters and what remains when it is over. Launch steps a battle of two plain teams
 * until the input of cards is open, with either side as the attacker. A test then selects a card,
 * sets the odds, surrenders or does nothing, and PlayOut steps on until the rush has ended.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

/// <summary>The duel of cards after a rising rush has hit. Its luck and its messages are tried by the battles of two machines.</summary>
public class ComboModeTests
{
    /// <summary>Whatever the last card is: if the opponent guesses it, they escape and strike back.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3)]
    public void TheFinishFailsExactlyWhenItsCardIsNamed(int choice)
    {
        // Collects both outcomes over the 16 seeds. Without the count at the end, the test could
        // pass with the opponent never guessing the card.
        var outcomes = new HashSet<bool>();
        for (var seed = 1; seed <= 16; seed++)
        {
            var (session, rush) = Launch(seed, isPlayer: true);
            (bool IsSuccess, ArtsType Own, ArtsType Other)? shown = null;
            var own = rush.CardAt(choice);
            rush.onBonusResult += (result, mine, theirs) => shown = (result == ComboModeManager.BonusResult.Success, mine, theirs);
            rush.SelectCard(choice);
            // A second choice must not replace the first: the result still has to show the card
            // read above. For choice 3 the other one is card 0.
            rush.SelectCard((choice + 1) % 4);
            PlayOut(session, rush, rush.RequestViewBonusResult);
            Assert.Equal((true, own, own != shown!.Value.Other), (shown.HasValue, shown.Value.Own, shown.Value.IsSuccess));
            var (player, enemy) = (session.Manager.playerTeam, session.Manager.enemyTeam);
            // A success is counted for the attacker as a finish, a failure for the opponent as a
            // defence, and never both.
            Assert.Equal(
                (shown.Value.IsSuccess, !shown.Value.IsSuccess),
                (player.statsMgr.GetCount(Counter.RisingRushFinish) == 1, enemy.statsMgr.GetCount(Counter.RisingRushFinishDefense) == 1)
            );
            // The attacker is only hurt when the finish fails, by the blow that comes back.
            Assert.Equal(!shown.Value.IsSuccess, player.status.activeCharaVarStatusRef.healthRate < 1);
            outcomes.Add(shown.Value.IsSuccess);
        }
        Assert.Equal(2, outcomes.Count);
    }

    /// <summary>An opponent's plan may say how often the attack gets through, by the player's card.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void APlanDecidesHowOftenAnAttackSucceeds(bool isPlayer)
    {
        for (var seed = 1; seed <= 8; seed++)
        {
            // Odds of 100 and 0 leave nothing to luck. The two entries of 100 are those of Strike
            // and Special, as the check below expects.
            var (session, rush) = Launch(seed, isPlayer);
            (rush.isResultControl, rush.successPercentage) = (true, [100, 0, 100, 0]);
            rush.SelectCard(seed % 4);
            // This is the player's card in both rows. When the opponent attacks it is a guess and
            // not an attack, but the odds still go by it.
            var players = rush.CardAt(seed % 4);
            PlayOut(session, rush);
            Assert.Equal(players is ArtsType.Strike or ArtsType.Special, rush.bonusResult == ComboModeManager.BonusResult.Success);
        }
    }

    /// <summary>
    /// Nobody selects a card here, whether the player attacks or defends.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void TheFirstCardIsChosenWhenTimeIsUp(bool isPlayer)
    {
        var (session, rush) = Launch(1, isPlayer);
        PlayOut(session, rush);
        Assert.Equal(0, rush.selectCardNumber);
        // The fight goes on at its usual pace.
        Assert.Equal((1f, 1f), (session.Manager.logicDeltaTimeMultiplier, session.Manager.playerTeam.deltaTimeMultiplier));
    }

    /// <summary>
    /// The surrender comes while cards are being chosen. The rush must not stay active, nor leave
    /// the battle at a changed pace.
    /// </summary>
    [Fact]
    public void ABattleThatEndsMeanwhileEndsTheRush()
    {
        var (session, rush) = Launch(3, isPlayer: true);
        session.Manager.RequestSurrender();
        session.Step(1);
        Assert.Equal((false, 1f, Result.Surrendered), (rush.isActive, session.Manager.logicDeltaTimeMultiplier, session.Result));
    }

    /// <summary>Up to the moment in which cards are chosen.</summary>
    private static (BattleSession Session, ComboModeManager Rush) Launch(int seed, bool isPlayer)
    {
        var session = BattleSession.Create(
            PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)),
            PlainFighters.Content,
            new PlainField()
        );
        var (battle, rush) = (session.Manager, session.Manager.comboModeManager);
        var team = isPlayer ? battle.playerTeam : battle.enemyTeam;
        // The balls are filled and the rush requested anew at each tick, so the test doesn't need
        // to know the moment at which the request is taken and the attack hits.
        for (var ticks = 0; !rush.isInput; ticks++)
        {
            Assert.InRange(ticks, 0, 2000);
            team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
            team.OnStartRisingRush();
            session.Step(BattleManager.TickTime);
        }
        return (session, rush);
    }

    /// <summary>
    /// Runs the optional action after each tick, and fails after 1800 ticks if the rush doesn't
    /// end.
    /// </summary>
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
