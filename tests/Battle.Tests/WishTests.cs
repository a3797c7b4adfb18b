/*
 * Plays short fights between two plain teams to see how PlayerWishes keeps what a player has asked
 * for and brings it up again when the fight has dropped it or could not take it yet. xUnit builds
 * the class anew for each test, so each has its own session, wishes and clock. A test states a
 * wish, disturbs it by hand or through blows, calls Update and looks at what the player's team has
 * reserved. Loops that wait for a wish pass Update to Until, which moves the fight and the clock
 * on together, tick by tick.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

/// <summary>What a player has asked for outlives the blows that make his fighter forget it.</summary>
public class WishTests
{
    private readonly BattleSession session = BattleSession.Create(
        PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2)),
        PlainFighters.Content,
        new PlainField()
    );
    private readonly PlayerWishes wishes;
    /// <summary>
    /// The wishes read this clock anew whenever they ask for the time, through the lambda in the
    /// constructor. Pushing it ahead lets a wish grow old without playing the fight.
    /// </summary>
    private double time;

    public WishTests()
    {
        wishes = new PlayerWishes(Player, () => time);
        // The clock stands still in this loop, so every test begins at time 0 although the fight
        // has already run for a while.
        while (session.PhaseCounter < 2)
            session.Step(BattleManager.TickTime);
        Player.status.AddEnergy(100);
    }

    private TeamManager Player => session.Manager.playerTeam;
    private TeamManager Enemy => session.Manager.enemyTeam;

    [Fact]
    public void ACardThatABlowHasTakenBackIsChosenAgain()
    {
        // The opponent's shot is reserved anew at each tick until the player's fighter is being
        // hurt. Only then is the card touched.
        Assert.True(Until(() => Player.status.currentConditionFlag.Has(Condition.Damage), Strike));
        wishes.PlayCard(0);
        // The index in the deck tells which card it is, not merely which place of the hand it came
        // from.
        var card = Player.status.GetArtsCardHand(0).indexInDeck;
        // Taken away by hand, so that only Update can bring the card back.
        Player.arts.CancelReservation();
        wishes.Update();
        Assert.Equal(card, Assert.Single(Player.arts.reservedInfo).cardIndexInDeck);
        // Much later he may want something else.
        Player.arts.CancelReservation();
        // Twenty seconds on, the wish is too old, and Update must leave the cancelled card alone.
        time += 20;
        wishes.Update();
        Assert.Empty(Player.arts.reservedInfo);
    }

    /// <summary>Somebody's shield has taken it, and the next card is of another colour.</summary>
    [Fact]
    public void ACardThatABlowHasTakenBackWaitsForItsEnergy()
    {
        Assert.True(Until(() => Player.status.currentConditionFlag.Has(Condition.Damage), Strike));
        wishes.PlayCard(0);
        Player.arts.CancelReservation();
        // The card cannot be paid for now, so it must stay awaited with nothing reserved until
        // there is energy again.
        Player.status.varTeamStatus.energy = 0;
        wishes.Update();
        Assert.Equal((true, 0), (wishes.IsAwaited(0), Player.arts.reservedInfo.Count));
        Player.status.AddEnergy(100);
        wishes.Update();
        Assert.Equal(0, Assert.Single(Player.arts.reservedInfo).slotIndex);
    }

    /// <summary>Those that wait behind it have taken its energy meanwhile.</summary>
    [Fact]
    public void ACardThatABlowHasTakenBackComesBeforeThoseThatWait()
    {
        Assert.True(Until(() => Player.status.currentConditionFlag.Has(Condition.Damage), Strike));
        wishes.PlayCard(0);
        wishes.PlayCard(1);
        var card = Player.status.GetArtsCardHand(0).indexInDeck;
        Player.arts.CancelReservationBySlotIndex(0);
        // With slot 0 cancelled, the first entry left is the card of slot 1. The team gets exactly
        // the energy reserved for that one, and the lost card must still come back in front of it.
        Player.status.varTeamStatus.energy = Player.arts.reservedInfo[0].reservedEnergy;
        wishes.Update();
        Assert.Equal(card, Player.arts.reservedInfo[0].cardIndexInDeck);
    }

    /// <summary>It is the best that a fight has to show: whoever has touched it, before the fall or while he sees it, gets it.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void AnUltimateCardOfSomebodyWhoFallsIsPlayedByTheNext(bool isEarly)
    {
        var fallen = Player.activeCharaIndex;
        Player.status.DisguiseArtsCardHand(0, ArtsType._Ultimate);
        // With a single point of health left, the next blow fells him.
        Player.status.activeCharaVarStatusRef.health = 1;
        Assert.True(Until(() => Player.status.currentConditionFlag.Has(Condition.Damage), Strike));
        // The late case touches the card only between the rounds, the early one while the blow
        // still hurts him.
        if (!isEarly)
            Assert.True(Until(() => wishes.IsBetweenRounds, wishes.Update));
        wishes.PlayCard(0);
        // Both must hold in the same tick: somebody else is fighting, and an ultimate card is
        // reserved.
        Assert.True(Until(() => Player.activeCharaIndex != fallen && Player.arts.reservedInfo.Exists(IsUltimate), wishes.Update));
    }

    private bool IsUltimate(ReservedInfo chosen) => Player.status.IsUltimateCard(chosen.cardIndexInDeck);

    /// <summary>Its place is still empty, or it costs a little too much: the player means it, as long as he wants nothing else.</summary>
    [Theory, InlineData(true, 1, true), InlineData(false, 1, true), InlineData(false, 9, false)]
    public void ACardThatWasTouchedTooEarlyGoesAsSoonAsItCan(bool isEmpty, int seconds, bool goes)
    {
        const int Place = 2;
        var (hand, status) = (Player.status.varTeamStatus.artsCardHandIndexes, Player.status);
        var card = hand[Place];
        // An index of -1 marks an empty place in the hand. The other case keeps the card there but
        // takes the energy for it.
        if (isEmpty)
            hand[Place] = -1;
        else
            status.varTeamStatus.energy = 0;
        wishes.PlayCard(Place);
        Assert.Equal((true, 0), (wishes.IsAwaited(Place), Player.arts.reservedInfo.Count));
        // After 1 second the card goes, after 9 the wish has lapsed. It is no longer awaited in
        // either case, being reserved or dropped.
        time += seconds;
        (hand[Place], status.varTeamStatus.energy) = (card, 100);
        wishes.Update();
        Assert.Equal(goes, Player.arts.HasReservedArts());
        Assert.False(wishes.IsAwaited(Place));
    }

    [Fact]
    public void ACardThatWasChosenBeforeAFinisherComesAfterIt()
    {
        var rush = session.Manager.comboModeManager;
        wishes.PlayCard(0);
        // While this mode is active, Update must not reserve the card. The same call after
        // Deactivate must.
        rush.Activate(Enemy);
        Player.arts.CancelReservation();
        wishes.Update();
        Assert.Empty(Player.arts.reservedInfo);
        rush.Deactivate();
        wishes.Update();
        Assert.Equal(0, Assert.Single(Player.arts.reservedInfo).slotIndex);
    }

    /// <summary>The display is away meanwhile: nobody takes back there what he cannot see.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void WhoIsCalledDuringAFinisherComesAfterIt(bool wasCalledBefore)
    {
        var rush = session.Manager.comboModeManager;
        if (wasCalledBefore)
            wishes.Change(1);
        // The second call comes a full second after the first, too late to pass for a slip of the
        // finger, and still must not take the change back.
        time += 1;
        rush.Activate(Enemy);
        wishes.Change(1);
        wishes.Update();
        rush.Deactivate();
        Assert.True(Until(() => Player.activeCharaIndex == 1, wishes.Update));
    }

    /// <summary>His ability would leave with him.</summary>
    [Fact]
    public void AnAbilityGoesOffBeforeItsFighterLeaves()
    {
        // Fills the gauge whatever its size, so that the ability can be used at once.
        Player.status.ProgressMainAbilityGauge(0, float.MaxValue);
        wishes.UseAbility();
        wishes.Change(1);
        Assert.True(Until(() => Player.activeCharaIndex == 1, wishes.Update));
        Assert.True(Player.status.FormOf(0).mainAbilityButtonStatus.isUsed);
    }

    /// <summary>A Finisher takes all that he holds, but not the card that he has waited for longest.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void AnUltimateCardOutlivesTheOwnFinisher(bool isChosen)
    {
        var rush = session.Manager.comboModeManager;
        // Without known finishes the wish would be held back for its moment, as in
        // ANewcomersFinisherWaitsForItsMoment.
        KnowFinishers();
        Player.status.DisguiseArtsCardHand(0, ArtsType._Ultimate);
        Player.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        wishes.Finish();
        Assert.True(Until(() => !Player.CanUseRisingRush(), wishes.Update));
        if (isChosen)
            wishes.PlayCard(0);
        Assert.True(Until(() => rush.isInput, wishes.Update));
        // The card is gone from the hand while the Finisher runs, and has to be back once it is
        // over.
        Assert.False(Player.status.HasUltimate);
        Assert.True(Until(() => !rush.isActive, wishes.Update));
        Assert.True(Player.status.HasUltimate);
        // If the card was not touched, this waits through all ticks of Until to show that nobody
        // plays it unasked.
        Assert.Equal(isChosen, Until(() => Player.arts.reservedInfo.Exists(IsUltimate), wishes.Update));
    }

    /// <summary>Whoever has landed a few Finishers knows when to begin one. Nobody loses seven pennants before that.</summary>
    [Fact]
    public void ANewcomersFinisherWaitsForItsMoment()
    {
        Player.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        wishes.Finish();
        wishes.Update();
        Assert.Equal((true, false), (wishes.WantsFinisher, Player.status.varTeamStatus.isRisingRushReserved));
        // Nothing else changes between the two updates, so what he knows is the only reason for
        // the reservation.
        KnowFinishers();
        wishes.Update();
        Assert.True(Player.status.varTeamStatus.isRisingRushReserved);
    }

    private void KnowFinishers() =>
        session.Manager.comboModeManager.knownFinishes.AddRange([ArtsType.Strike, ArtsType.Shot, ArtsType.Strike]);

    [Fact]
    public void ASecondTouchTakesBackWhatTheFirstHasAskedForUnlessItIsASlip()
    {
        KnowFinishers();
        Player.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        wishes.Finish();
        time += .2;
        wishes.Finish();
        // Once the reservation is gone, only a wish that has survived the second touch, .2 seconds
        // after the first, can bring it back.
        Player.CancelRisingRushReservation();
        wishes.Update();
        Assert.True(Player.status.varTeamStatus.isRisingRushReserved);
        // The third touch comes 1 second after the second. That is no slip any more, so it
        // withdraws the wish and the reservation.
        time += 1;
        wishes.Finish();
        wishes.Update();
        Assert.Equal((false, false), (wishes.WantsFinisher, Player.status.varTeamStatus.isRisingRushReserved));
    }

    /// <summary>He is still busy when he sees the blow coming. Chosen cards wait for the step.</summary>
    [Fact]
    public void AStepComesAsSoonAsTheFeetAreFree()
    {
        var asked = 0;
        Player.RequestActionTrigger(Trigger.Type.Attack);
        Assert.True(Until(() => Threat.IsAnnounced(Player) && session.Manager.sequenceManager.HasReservedAction(Player), Strike));
        wishes.Step(Trigger.Type.LeftStep);
        // Attached after Step, so it counts only what is requested later, when Update finds him
        // free.
        Player.onReceiveTriggerRequest += way => asked += way == Trigger.Type.LeftStep ? 1 : 0;
        Assert.True(Until(() => asked > 0, wishes.Update));
        Assert.Equal(1, asked);
        // Runs through all ticks of Until: one wish must not lead to a second step.
        Assert.False(Until(() => asked > 1, wishes.Update));
    }

    /// <summary>The second touch comes while the first blow still falls; it is the next one of the row.</summary>
    [Theory, InlineData(1, false), InlineData(2, true)]
    public void QuickTapsAreARow(int taps, bool isRow)
    {
        time = 10;
        // Two taps fall at 10 and 10.1, and Update at 10.2 asks for a blow. After a single tap,
        // Update at 10.1 asks for none.
        for (var i = 0; i < taps; i++)
        {
            wishes.Tap();
            time += .1;
        }
        var asked = 0;
        Player.onReceiveTriggerRequest += _ => asked++;
        wishes.Update();
        Assert.Equal(isRow, asked > 0);
        // He has stopped.
        time += 1;
        asked = 0;
        wishes.Update();
        Assert.Equal(0, asked);
    }

    private void Strike() => Enemy.arts.ReserveArtsType(ArtsType.Shot);

    /// <summary>
    /// Checks the condition before each tick, so one that already holds costs no time. Otherwise it
    /// acts, steps the fight and moves the clock by the same amount. It gives up with false after
    /// 900 ticks, which tests also use to show that something does not happen.
    /// </summary>
    private bool Until(Func<bool> isSo, Action always)
    {
        const int most = 900;
        for (var tick = 0; tick < most; tick++)
        {
            if (isSo())
                return true;
            always();
            session.Step(BattleManager.TickTime);
            time += BattleManager.TickTime;
        }
        return false;
    }
}
