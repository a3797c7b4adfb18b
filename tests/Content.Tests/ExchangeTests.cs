/*
 * Plays out short fights and checks how blows, guards, steps and changes of fighter affect both
 * teams. Most tests open a world on the ring's master data, let Begin start a fight without input
 * sources, set the distance, and then request cards or triggers themselves. Requests take effect
 * as the session is stepped, which Until and Wait do, so the order of requests and steps decides
 * what meets what. One test instead runs many complete fights in parallel and counts those with a
 * broken row.
 */
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Content.Battle;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>What blows do to each other, between two teams that only do what a test asks for.</summary>
public sealed class ExchangeTests
{
    /// <summary>Luck protects against common cards, and costs the attacker nothing. Great attacks always come through.</summary>
    [Theory]
    [InlineData(ArtsType.Strike, true)]
    [InlineData(ArtsType.Shot, true)]
    [InlineData(ArtsType.Special, false)]
    public void ALuckyGuardKeepsThePlace(ArtsType card, bool isGuarded)
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin("Wren", "Sela");
        var (own, other) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        // The ref makes the next assignment write into the opponent's own base status; a plain
        // local could change only a copy. Both guards are raised for each card, so the special
        // case shows that it comes through in spite of them.
        ref var luck = ref other.status.BaseOf(0).status;
        (luck.strikeGuardProb, luck.shotGuardProb) = (new(10_000), new(10_000));
        own.distanceState = Distance.State.Close;
        Play(own, card);
        // Until returns on the very tick the hit shows, so the guard flag is read before further
        // steps can clear it.
        Until(session, () => own.status.currentConditionFlag.Has(Condition.AttackHit));
        Assert.Equal(isGuarded, other.status.currentConditionFlag.Has(Condition.AutoGuard));
        Until(session, () => own.control.phaseAction.Count == 0);
        // Once the attacker has finished, a guarded blow has left the distance at Close and the
        // opponent with nothing queued. An unguarded one has moved the fighters apart and still
        // holds the opponent.
        Assert.Equal(isGuarded, own.distanceState == Distance.State.Close);
        Assert.Equal(isGuarded, other.control.phaseAction.Count == 0);
    }

    /// <summary>Light blows stop who winds up for a strike. Few go on with it, unless a tackle breaks through.</summary>
    [Theory]
    [InlineData("Sela", Distance.State.Close, false)]
    [InlineData("Bram", Distance.State.Close, true)]
    [InlineData("Bram", Distance.State.Middle, false)]
    public void SomeHoldAgainstTaps(string name, Distance.State from, bool holds)
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin("Wren", name);
        var (own, other) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        own.distanceState = from;
        // The opponent's strike is requested first and the own attack follows without a step
        // between them, so the light blow meets the strike while it is still winding up.
        Play(other, ArtsType.Strike);
        own.RequestActionTrigger(Trigger.Type.Attack);
        Until(session, () => own.status.currentConditionFlag.Has(Condition.AttackHit));
        // The second gives the strike time to land if it was not stopped. The opponent is hurt in
        // each case; the own fighter loses health only where the strike held.
        Wait(session, 1);
        Assert.True(other.status.activeCharaVarStatusRef.healthRate < 1);
        Assert.Equal(holds, own.status.activeCharaVarStatusRef.healthRate < 1);
    }

    /// <summary>After a card has hit, a step back makes the fighter free while the opponent is still held. Until then, everything comes back slower.</summary>
    [Theory]
    [InlineData(ArtsType.Strike)]
    [InlineData(ArtsType.Shot)]
    public void AStepBackBreaksOff(ArtsType card)
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin("Wren", "Sela");
        var (own, other) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        own.distanceState = Distance.State.Close;
        Play(own, card);
        Until(session, () => own.status.currentConditionFlag.Has(Condition.AttackHit));
        // The step is requested only after the hit has registered, because the test is about
        // leaving an attack that has already connected.
        own.RequestActionTrigger(Trigger.Type.BackStep);
        Until(session, () => own.status.currentConditionFlag.Has(Condition.General));
        // This has to be read on the tick the attacker is free again: actions still queued for the
        // opponent show who recovers first. The cancel is counted once, in the blows of the side
        // that was struck.
        Assert.NotEmpty(other.control.phaseAction);
        Assert.Equal(1, other.status.blows.comboRevise.negativeCancelCount);
    }

    /// <summary>The teammate whose face is pressed comes in and goes on with the row, even if another one is next.</summary>
    [Fact]
    public void ATeammateGoesOnWithTheRow()
    {
        // Indexes follow the order of the names from zero, so 2 is Tovi, while Dax at 1 would be
        // next in line.
        const int Pressed = 2;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin("Wren Dax Tovi", "Sela");
        var (own, other) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        own.distanceState = Distance.State.Close;
        Play(own, ArtsType.Strike);
        own.OnClickCharaButton(Pressed);
        Until(session, () => own.activeCharaIndex == Pressed);
        // Health is taken after the change, so the loss measured below comes from the teammate's
        // blows and not from the opening strike.
        var struck = other.status.activeCharaVarStatusRef.health;
        own.RequestActionTrigger(Trigger.Type.Attack);
        // Reaching the third strike after a single attack request shows that the newcomer
        // continues the row instead of opening a new one. The opponent must have lost health but
        // still stand, and the first fighter can't be called back yet.
        Until(session, () => own.status.currentConditionFlag.Has(Condition.NormalAttackStrike3));
        Assert.InRange(other.status.activeCharaVarStatusRef.health, 1, struck - 1);
        Assert.Equal(1, own.statsMgr.GetCount(Counter.ChangeSpecial));
        Assert.False(own.CanCharaChange(0));
    }

    /// <summary>Who misses stumbles, but only as long as the attack holds them: nobody walks or steps meanwhile.</summary>
    [Theory]
    [InlineData("Wren", ArtsType._Invalid, Distance.State.Close)]
    [InlineData("Rook", ArtsType._Invalid, Distance.State.Middle)]
    [InlineData("Rook", ArtsType.Strike, Distance.State.Close)]
    [InlineData("Neri", ArtsType.Shot, Distance.State.Far)]
    public void AMissCostsBalanceButNoTime(string name, ArtsType card, Distance.State from)
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin(name, "Sela");
        var (own, other) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        own.distanceState = from;
        // _Invalid marks the cases that use the ordinary attack instead of a card.
        if (card == ArtsType._Invalid)
            own.RequestActionTrigger(Trigger.Type.Attack);
        else
            Play(own, card);
        // The sidestep is requested before the session moves on, so the attack is already under
        // way towards someone who leaves its path.
        other.RequestActionTrigger(Trigger.Type.LeftStep);
        var engine = ((CharacterBase)own.activeChara).kelvoEngine;
        Until(session, () => engine.IsAction("OffBalance"));
        // The stumble must end with the attack's own queue. One more tick lets the state settle,
        // and after it no action may be left in progress.
        Until(session, () => own.control.phaseAction.Count == 0);
        Wait(session, BattleManager.TickTime);
        Assert.False(own.activeChara.isActionInProgress);
    }

    /// <summary>
    /// A step back or a change that the computer has planned for a quiet moment doesn't break into its rows. In one of 500 fights its moment
    /// passes while it steps.
    /// </summary>
    [Fact]
    public void TheComputerGoesOnWithItsRows()
    {
        const int Fights = 90;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var stages = Ring.Stages.ToArray();
        // Settings are built one after another and stored before the fights run in parallel.
        // Multiplying the seed by 7 spreads the fights over the stages, and every third seed gives
        // the enemy a rival's plan at 0, 1/3 or 2/3, since seed % 9 is then 0, 3 or 6.
        var broken = Enumerable
            .Range(0, Fights)
            .Select(seed =>
            {
                var setting = Ring.Story(stages[seed * 7 % stages.Length], seed);
                if (seed % 3 == 0)
                    setting.enemyTeam.aiDataAssetName = Plans.OfRival(seed % 9 / 9f);
                return setting;
            })
            .ToArray()
            .AsParallel()
            .Count(static setting =>
            {
                // The counter belongs to one fight, so parallel fights share nothing through it. A
                // cancel that lasts may be counted repeatedly, which does no harm because only a
                // total above zero matters.
                var steps = 0;
                var battle = BalanceTests
                    .Fight(
                        setting,
                        Skill.Auto,
                        battle =>
                            steps += new[] { battle.playerTeam, battle.enemyTeam }.Count(static team =>
                                team.status.currentConditionFlag.Has(Condition.NegativeCancel)
                            )
                    )
                    .Manager;
                return steps
                        + battle.playerTeam.statsMgr.GetCount(Counter.ChangeSpecial)
                        + battle.enemyTeam.statsMgr.GetCount(Counter.ChangeSpecial)
                    > 0;
            });
        // One broken fight is tolerated: at one in 500, 90 fights would bring about 0.18.
        Assert.InRange(broken, 0, 1);
    }

    /// <summary>Once in a fight, Wherry carries a teammate out of the second card of a row. Both sides then begin again.</summary>
    [Fact]
    public void WherryCarriesATeammateOff()
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin("Wren Wherry", "Sela");
        var (own, other) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        own.distanceState = Distance.State.Close;
        Play(other, ArtsType.Strike);
        // The first card has to hit before the second is reserved, and the button is pressed
        // before another step, so the rescue falls into the second card.
        Until(session, () => other.status.currentConditionFlag.Has(Condition.AttackHit));
        Play(other, ArtsType.Strike);
        own.OnClickCharaButton(1);
        Until(session, () => own.activeCharaIndex == 1);
        Assert.Equal(FlowRole.RoundFinish, session.Manager.currentFlowRole);
        // ToArray fixes the values now. A lazy query would read the later health and compare it
        // with itself.
        var health = own.status.varCharaStatus.Select(static fighter => fighter.health).ToArray();
        Until(session, () => session.Manager.currentFlowRole == FlowRole.Round);
        Wait(session, 1);
        // The fight started at Close, so Middle shows that the sides were placed anew. By then
        // nobody may have lost health since the rescue, and the rescuer's extra cover is used up.
        Assert.True(own.activeChara is { active: true, visible: true } && own.distanceState == Distance.State.Middle);
        Assert.All(own.status.varCharaStatus.Zip(health), static fighter => Assert.True(fighter.First.health >= fighter.Second));
        Assert.False(own.status.varCharaStatus[1].canExtraCover);
    }

    /// <summary>Friends triumph together, if both still stand. Nobody else joins in.</summary>
    [Theory]
    [InlineData("Kesh Dax Maro", true)]
    [InlineData("Maro Kesh", true)]
    [InlineData("Kesh Maro", false)]
    public void FriendsShareTheirTriumph(string names, bool stands)
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin(names, "Sela");
        var (own, other) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        // The first fighter is the one who wins, so only the others are watched.
        var mates = own.charaList.Cast<CharacterBase>().Skip(1).ToArray();
        if (!stands)
            own.status.varCharaStatus[1].deathCause = DeathCause.NormalDamage;
        // With 1 health left, the next strike that lands ends the fight and leads to the winning
        // pose.
        other.status.activeCharaVarStatusRef.health = 1;
        Play(own, ArtsType.Strike);
        Until(session, () => ((CharacterBase)own.activeChara).kelvoEngine.IsAction("DemoWin"));
        Wait(session, 1);
        // Exactly one mate may show up while both friends stand. In the team of three that leaves
        // no room for a second one beside Maro, who is last in the list and must be active.
        Assert.Equal(stands ? 1 : 0, mates.Count(static mate => mate is { active: true, visible: true }));
        Assert.Equal(stands, mates[^1].active);
    }

    /// <summary>
    /// Gives the team energy, puts the wanted type into the first deck slot and only then reserves
    /// it, so a test doesn't depend on the cards dealt. Nothing is played until the session is
    /// stepped.
    /// </summary>
    private static void Play(TeamManager team, ArtsType card)
    {
        team.status.gauges.AddEnergy(100);
        team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = card;
        team.arts.ReserveArtsType(card);
    }

    /// <summary>
    /// Starts a fight between teams given as names separated by spaces, whose order sets the
    /// fighters' indexes. The input sources are removed before the first step, so that neither side
    /// acts by itself, and the session is returned once the round runs.
    /// </summary>
    private static BattleSession Begin(string own, string other)
    {
        static TeamInfo Team(string names) =>
            new()
            {
                battleCharacters =
                [
                    .. names.Split(' ').Select(static name => new CharacterMasterProxy(Cast.Get(name).Id, 100, 0, 0).ToSheet()),
                ],
            };
        var session = BattleSession.Create(new() { playerTeam = Team(own), enemyTeam = Team(other) }, Ring.Rules, Ring.Field());
        foreach (var team in session.Manager.Sides())
            team.inputSource = null;
        Until(session, () => session.Manager.currentFlowRole == FlowRole.Round);
        return session;
    }

    /// <summary>
    /// Steps until the condition holds and stops on that tick. A condition that is already true
    /// costs no step; one that stays false fails the test after 1200 steps instead of hanging.
    /// </summary>
    private static void Until(BattleSession session, Func<bool> condition)
    {
        for (var ticks = 0; !condition(); ticks++)
        {
            Assert.True(ticks < 60 * 20, "It never came to that.");
            session.Step(BattleManager.TickTime);
        }
    }

    /// <summary>
    /// Steps until the added tick times reach the given seconds, so a part of a tick counts as a
    /// whole one. TickTime itself gives exactly one step, zero gives none.
    /// </summary>
    private static void Wait(BattleSession session, float seconds)
    {
        for (var time = 0f; time < seconds; time += BattleManager.TickTime)
            session.Step(BattleManager.TickTime);
    }
}
