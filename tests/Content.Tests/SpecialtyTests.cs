/*
 * Runs small fights between named fighters and checks what their abilities and cards do. Begin
 * builds a session with fixed random seeds and steps it to the first Round. A test then fills
 * gauges, presses the ability button, reserves a change or hands a team a Player, which plays one
 * kind of card until the input source is replaced or set to null. Time passes only through
 * session.Step, mostly in loops of single ticks that also watch for flags too brief to be seen at
 * the end. Results are read from health, ailments, flags and the invocation counts of ability
 * effects.
 */
using Vortan.Battle;
using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>What only single fighters can do.</summary>
public sealed class SpecialtyTests
{
    /// <summary>
    /// Static, because xUnit makes a new instance of the class for each case, which would otherwise
    /// build the pack again.
    /// </summary>
    private static readonly ContentPack content = new();

    /// <summary>She wears the chosen form; her button makes her rise in it, and she changes back after a while.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2)]
    public void HeroRidesTheWindForAWhile(int chosen)
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Wren", "Rook", chosen);
        // Zero means no chosen form, and form stays null; 1 and 2 are the entries 0 and 1 of
        // Forms. The fallbacks below, no bonus and 9 seconds, belong to the null case.
        var (team, form) = (session.Manager.playerTeam, chosen > 0 ? Windborne.Forms[chosen - 1] : null);
        Assert.Equal(chosen, team.teamInfo.battleCharacters[0].body_form_id);
        // The strength before the button is the measure for both the rise and the return. seconds
        // is the clock that the calls of FormAfter share.
        var (attack, seconds) = (team.status.activeCharaStatusRef.status.strikeAtk, 0f);
        team.status.gauges.ProgressMainAbilityGauge(0, float.MaxValue);
        team.OnClickMainAbilityButton();

        // Takes a time since the button, not a duration, because seconds is kept between calls.
        // FormAfter(3) followed by FormAfter(8) steps only 5 more seconds, so the times must rise
        // from call to call.
        int FormAfter(float time)
        {
            for (; seconds < time; seconds += BattleManager.TickTime)
                session.Step(BattleManager.TickTime);
            return team.activeChara.charaMaster.form_id;
        }
        Assert.Equal(chosen, FormAfter(3));
        // The hand is full, so the card waits.
        var card = form is { IsAwakened: true } ? ArtsType._Arousal : ArtsType._Ultimate;
        Assert.Equal(card, team.status.varTeamStatus.nextArtsCardFakeType);
        // Harder is in percent: 20 would ask for 1.2 times the attack. One percent of the old
        // attack is allowed as rounding.
        Assert.Equal(attack * (1 + (form?.Harder ?? 0) / 100f), team.status.activeCharaStatusRef.status.strikeAtk, attack * .01f);
        Assert.Equal(chosen, FormAfter((form?.Seconds ?? 9) - 1));
        // Opponents can end the form early. That takes the card away, and doesn't bring another one.
        ref var left = ref team.status.varCharaStatus[0].formReturnTime;
        // left is a reference into the team's status, so this ends the running form itself. Min
        // leaves a timer alone that is already at or below zero.
        left = Math.Min(left, 0);
        Assert.Equal(0, FormAfter((form?.Seconds ?? 9) + 5));
        // Without a chosen form the waiting card stays, though the ride is over; with one, it must
        // be gone.
        Assert.Equal(form == null ? card : ArtsType._Invalid, team.status.varTeamStatus.nextArtsCardFakeType);
        Assert.Equal(attack, team.status.activeCharaStatusRef.status.strikeAtk, attack * .01f);
        Assert.True(team.activeChara is { active: true, visible: true } && team.CanCharaChange(1));
    }

    /// <summary>Their buttons take something away from the opponent, for as long as their pages say.</summary>
    [Theory]
    [InlineData("Neri", TeamAilment.SealedArts_Special)]
    [InlineData("Neri", TeamAilment.SealedSlot)]
    [InlineData("Lull", TeamAilment.SealedArts_Strike)]
    [InlineData("Rook", TeamAilment.ForbiddenChange)]
    [InlineData("Tansy", TeamAilment.ClosedCard)]
    public void SomeLockWhatOthersNeed(string name, TeamAilment ailment)
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin(name, "Dax");
        // other is the opponent's ailments, not the team. The caster's own are read only at the
        // end, to show that the lock didn't fall on both.
        var (team, other) = (session.Manager.playerTeam, session.Manager.enemyTeam.status.condVariationMgr);
        team.status.gauges.ProgressMainAbilityGauge(0, float.MaxValue);
        team.OnClickMainAbilityButton();
        var locked = 0f;
        for (var time = 0f; time < 20; time += BattleManager.TickTime)
        {
            session.Step(BattleManager.TickTime);
            // Adds up the ticks under the ailment, so the sum is its length in seconds, even if it
            // comes in several pieces.
            locked += other.HasAilment(ailment) ? BattleManager.TickTime : 0;
        }
        // The loop runs for 20 seconds, twice the upper bound, so a lock that doesn't end is
        // caught as well.
        Assert.InRange(locked, 7, 10);
        Assert.False(team.status.condVariationMgr.HasAilment(ailment));
    }

    /// <summary>Her button ends strengths, but not a ride on the wind, which her special card then still shortens.</summary>
    [Fact]
    public void NeriShortensARide()
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Neri", "Wren", form: 1);
        var (neri, hero) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        // The ride has to be under way before Neri acts. Both gauges are filled by hand, so the
        // order of the two buttons is set by the test and not by how fast they charge.
        hero.status.gauges.ProgressMainAbilityGauge(0, float.MaxValue);
        hero.OnClickMainAbilityButton();
        Run(3);
        Assert.False(hero.IsInitForm(0));
        neri.status.gauges.ProgressMainAbilityGauge(0, float.MaxValue);
        neri.OnClickMainAbilityButton();
        Run(3);
        // Her special cards start 3 seconds after the button, so the button's effect has had its
        // time first. If it had ended the ride, there would be no timer left to shorten.
        neri.inputSource = new Player(ArtsType.Special);
        Run(7);
        // Looks through all abilities of the team for the effect by its type. Single also fails
        // when there is none or a second one, so the count below belongs to one known effect.
        var shortens = neri
            .abilityManager.abilities.SelectMany(static ability => ability.effectHolders)
            .Single(static effect => effect.effect is AbilityEffect_ReduceFormTimer);
        Assert.True(shortens.invocationCount > 0);

        void Run(float seconds)
        {
            for (var time = 0f; time < seconds; time += BattleManager.TickTime)
                session.Step(BattleManager.TickTime);
        }
    }

    /// <summary>
    /// With a full hand and full energy, Wren's button says that it draws no cards. Her talent, which follows with energy, says nothing.
    /// Brill gets energy for each flag when she leaves, and doesn't say so for each: only Pim's at the start is told.
    /// </summary>
    [Theory, InlineData("Wren", 1, 1), InlineData("Brill", 0, 1)]
    public void AbilitiesTellOnlyNews(string name, float energy, int told)
    {
        using var world = new PlayerWorld(master: content.Master);
        // Handed to Begin, so pop-ups from the opening, before the first Round, are counted too.
        var news = new News();
        var session = Begin(name, "Rook", presentation: news);
        var team = session.Manager.playerTeam;
        team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        // energy is a share of the maximum: 1 fills the gauge for Wren, 0 empties it for Brill,
        // who is to gain some by leaving.
        team.status.varTeamStatus.energy = energy * team.status.revisedTeamStatus.energyMax;
        team.status.gauges.ProgressMainAbilityGauge(0, float.MaxValue);
        if (name == "Wren")
            team.OnClickMainAbilityButton();
        else
            team.ReserveCharaChange(1, force: true);
        for (var tick = 0; tick < 60 * 3; tick++)
            session.Step(BattleManager.TickTime);
        // Silence proves nothing if the talent never ran, so at least one energy effect must have
        // been invoked before the number of pop-ups is compared.
        Assert.Contains(
            team.abilityManager.abilities.SelectMany(static ability => ability.effectHolders),
            static effect => effect is { effect: AbilityEffect_EnergyRecovery, invocationCount: > 0 }
        );
        Assert.Equal(told, news.Count);
    }

    /// <summary>A hand of strike cards alone can still be played.</summary>
    [Fact]
    public void LullNeverLocksAWholeHand()
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Lull", "Dax");
        var (lull, dax) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        // Without input Dax plays nothing, so the hand that is filled with strikes below isn't
        // used up by his own cards.
        dax.inputSource = null;
        for (var slot = 0; slot < Constants.ArtsCardHandCount; slot++)
            dax.status.hand.DisguiseArtsCardHand(slot, ArtsType.Strike);
        lull.status.gauges.ProgressMainAbilityGauge(0, float.MaxValue);
        lull.OnClickMainAbilityButton();
        var locked = 0f;
        for (var time = 0f; time < 3; time += BattleManager.TickTime)
        {
            session.Step(BattleManager.TickTime);
            // Asks the hand whether strikes are sealed, not the ailments as in
            // SomeLockWhatOthersNeed, since this is about what can be played.
            locked += dax.status.hand.IsSealedArtsCardType(ArtsType.Strike) ? BattleManager.TickTime : 0;
        }
        // The lower bound shows that the lock did come, the upper one that it was gone long before
        // the 3 seconds were over. With other cards in the hand the same button locks for 7
        // seconds or more.
        Assert.InRange(locked, .01f, .6f);
    }

    /// <summary>The special card after the button stuns, and the ones after it don't.</summary>
    [Fact]
    public void TollStunsOnce()
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Toll", "Cob");
        var (toll, cob) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        // Cob has no input, so his own cards don't get in the way of Toll's.
        cob.inputSource = null;
        toll.status.gauges.ProgressMainAbilityGauge(0, float.MaxValue);
        toll.OnClickMainAbilityButton();
        var (stuns, isStunned) = (0, false);
        Run(3);
        // Set only after the button has had 3 seconds, because the first special card after it is
        // the one that stuns.
        toll.inputSource = new Player(ArtsType.Special);
        Run(25);
        // The invocations of this effect show that the specials took hold. There must be more than
        // one of them, or a single stun would say nothing about the later cards.
        var specials = toll
            .abilityManager.abilities.SelectMany(static ability => ability.effectHolders)
            .Single(static effect => effect.effect is AbilityEffect_ForceTerminateStatusVariation);
        Assert.True(specials.invocationCount > 1);
        Assert.Equal(1, stuns);

        void Run(float seconds)
        {
            for (var time = 0f; time < seconds; time += BattleManager.TickTime)
            {
                session.Step(BattleManager.TickTime);
                var wasStunned = isStunned;
                // Only the change from free to stunned counts: free, stunned, stunned, free is one
                // stun, however many ticks it lasts. Both variables live outside Run, so a stun
                // that spans two calls isn't counted twice.
                isStunned = cob.status.condVariationMgr.HasAilment(CharacterAilment.BlowFaint, 0);
                stuns += isStunned && !wasStunned ? 1 : 0;
            }
        }
    }

    /// <summary>Starch guards with a card or by stepping in. If both happen in one phase, only one card changes.</summary>
    [Fact]
    public void StarchTurnsOneCardForEachGuard()
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Starch", "Dax");
        var team = session.Manager.playerTeam;
        // With shots in all slots the hand holds no strike at first, so each strike found at the
        // end was turned by the ability.
        for (var slot = 0; slot < Constants.ArtsCardHandCount; slot++)
            team.status.hand.DisguiseArtsCardHand(slot, ArtsType.Shot);
        // The triggers are emitted by hand here, so the mediator is first told to accept them.
        session.Manager.abilityMediator.SetTriggerable(true);
        // No step lies between the two, so they fall into the same phase, as a guard and a cover
        // would in a fight.
        foreach (var moment in new[] { AbilityTrigger.GuardSucceeded, AbilityTrigger.NormalCoverChangeIn })
            session.Manager.abilityMediator.EmitActivateTrigger(moment, -1, team, team.activeChara);
        Assert.Equal(1, team.status.hand.GetArtsCardHandCount(ArtsType.Strike));
    }

    /// <summary>Below half of the health, the chapters' last bosses hit harder for 8 seconds, and pay with about half a percent each second.</summary>
    [Theory, InlineData(10_010_108, false), InlineData(20_010_108, true), InlineData(10_010_208, true), InlineData(10_010_308, true)]
    public void LastBossesPayForTheirStrength(int stage, bool pays)
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var setting = Ring.Story(Ring.Stages.Single(row => row.story_master_id == stage), 1);
        // Leaves only the last fighter: of three, the first two go. The boss is then at index 0,
        // where the health and the icons are read below.
        setting.enemyTeam.battleCharacters.RemoveRange(0, setting.enemyTeam.battleCharacters.Count - 1);
        var session = BattleSession.Create(setting, Ring.Rules, Ring.Field());
        var (player, boss) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        // The usual input sources stay until the first Round and are taken away after it, so that
        // nobody's blows change the health that is measured.
        while (session.Manager.currentFlowRole != FlowRole.Round)
            session.Step(BattleManager.TickTime);
        (player.inputSource, boss.inputSource) = (null, null);
        ref var health = ref boss.status.varCharaStatus[0].health;
        var most = boss.status.activeCharaStatusRef.status.healthMax;
        // Setting the health raises no event, so the trigger that a real blow would send is
        // emitted in the next line. health is a reference into the status and shows the current
        // value later on.
        health = most * .4f;
        session.Manager.abilityMediator.EmitActivateTrigger(AbilityTrigger.ReceiveDamage, -1, boss, boss.activeChara);
        Run(3);
        Assert.Equal(pays, HitsHarder());
        Run(8);
        // By now 11 seconds have passed, more than the 8 that the strength lasts.
        Assert.False(HitsHarder());
        // Eight seconds at half a percent make .04 of the full health, so .4 falls to about .36.
        // The tolerance keeps the two cases apart: a boss who pays loses at least .024, one who
        // doesn't at most .016.
        Assert.Equal(pays ? .04f : 0, .4f - health / most, .016f);

        bool HitsHarder() => boss.status.varCharaStatus[0].statusIcons.Exists(static icon => icon.type == (int)StatusIconType.SendingDmgUp);
        void Run(float seconds)
        {
            for (var time = 0f; time < seconds; time += BattleManager.TickTime)
                session.Step(BattleManager.TickTime);
        }
    }

    /// <summary>Equipment raises the damage of the same cards against the same opponent.</summary>
    [Fact]
    public void EquipmentTellsInTheRing()
    {
        using var world = new PlayerWorld(master: content.Master);
        var (none, table) = (SEquipmentAbilityInfo.None, content.Master.equipment_ability_table.GetData((int)EquipmentLine.Blade)!);
        // Only the first of the three ability places is filled, so the difference in damage comes
        // from a single ability.
        var blade = new SEquipmentInfo(
            content.Master.item_equipment.data[0].item_id,
            SEquipmentAbilityInfo.Of(table.table[0].equipment_ability_id, [5000]),
            none,
            none,
            1
        );

        // Each call fights a new session with the same seeds, so the equipment is the only
        // difference between two results. Called without arguments, worn is an empty array.
        float Hurt(params SEquipmentInfo[] worn)
        {
            var session = Begin("Wren", "Rook", worn: worn);
            session.Manager.playerTeam.inputSource = new Player(ArtsType.Strike);
            var before = session.Manager.enemyTeam.status.activeCharaVarStatusRef.health;
            for (var tick = 0; tick < 60 * 4; tick++)
                session.Step(BattleManager.TickTime);
            return before - session.Manager.enemyTeam.status.activeCharaVarStatusRef.health;
        }
        var bare = Hurt();
        // If the bare fighter deals 1000 in the 4 seconds, the one with the blade must deal
        // between 1200 and 2000.
        Assert.InRange(Hurt(blade), bare * 1.2, bare * 2);
    }

    /// <summary>Shots give her energy, strikes hurt her.</summary>
    [Theory, InlineData(ArtsType.Shot, true), InlineData(ArtsType.Strike, false)]
    public void IoneLivesOnShots(ArtsType attack, bool isTakenIn)
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Ione", "Dax");
        var (ione, dax) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        (ione.inputSource, dax.inputSource) = (new Player(ArtsType.Extra), new Player(attack));
        var wasTakenIn = false;
        for (var tick = 0; tick < 60 * 6; tick++)
        {
            session.Step(BattleManager.TickTime);
            // The flag comes and goes with the phases, so it is collected on each tick rather than
            // read at the end.
            wasTakenIn |= ione.status.currentConditionFlag.Has(Condition.Drain);
        }
        Assert.Equal(isTakenIn, wasTakenIn);
        var heals = ione
            .abilityManager.abilities.SelectMany(static ability => ability.effectHolders)
            .Where(static effect => effect.trigger.trigger == AbilityTrigger.DrainSucceeded);
        // Summed over all effects with this trigger, since it doesn't matter which of them pays
        // out. For strikes the sum must be zero: no drain, no gain.
        Assert.Equal(isTakenIn, heals.Sum(static effect => effect.invocationCount) > 0);
        Assert.False(session.Manager.isAborted);
    }

    /// <summary>Tansy's lamp and Brill's wave reach every distance, and a step aside doesn't help.</summary>
    [Theory, InlineData("Tansy"), InlineData("Brill")]
    public void ALampAndAWaveReachEverybody(string name)
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin(name, "Dax");
        var (own, dax) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        own.distanceState = Distance.State.Far;
        (own.inputSource, dax.inputSource) = (new Player(ArtsType.Extra), null);
        while (!own.status.currentConditionFlag.Has(Condition.Attack))
        {
            // Asked again before each tick, so Dax is stepping aside whenever the blow falls,
            // without the test having to know the moment.
            dax.RequestActionTrigger(Trigger.Type.LeftStep);
            session.Step(BattleManager.TickTime);
        }
        // The loop ends on the tick that first shows Attack, so the hit has to be flagged in that
        // same tick.
        Assert.True(own.status.currentConditionFlag.Has(Condition.AttackHit));
    }

    /// <summary>Rook beats a shot aside, Gloam lets even a great blow through, and Sabeth strikes back out of a dodge.</summary>
    [Theory]
    [InlineData("Rook", ArtsType.Shot, false)]
    [InlineData("Gloam", ArtsType.Special, false)]
    [InlineData("Sabeth", ArtsType.Strike, true)]
    public void SomeAnswerInTheirOwnWay(string name, ArtsType attack, bool hurts)
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin(name, "Dax");
        var (own, dax) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        dax.inputSource = new Player(attack);
        // The answer must come when the blow is already on its way; given earlier, it could be
        // over before the blow arrives.
        while (!dax.status.currentConditionFlag.Has(Condition.JustBeforeAttack))
            session.Step(BattleManager.TickTime);
        // Dax gets just this one attack. A second one in the 2 seconds below could hurt a fighter
        // who no longer answers.
        dax.inputSource = null;
        if (name == "Sabeth")
            own.RequestActionTrigger(Trigger.Type.LeftStep);
        else
        {
            own.status.gauges.AddEnergy(100);
            // The same way in which Player forces a card, but for one card only, so the input
            // source isn't needed.
            own.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType.Extra;
            own.arts.ReserveArtsType(ArtsType.Extra);
        }
        for (var tick = 0; tick < 60 * 2; tick++)
            session.Step(BattleManager.TickTime);
        // Exactly full health: even a grazing hit fails all three cases. Only Sabeth's answer may
        // cost Dax something.
        Assert.Equal(1f, own.status.activeCharaVarStatusRef.healthRate);
        Assert.Equal(hurts, dax.status.activeCharaVarStatusRef.healthRate < 1);
    }

    /// <summary>Three strikes that hit are counted; then the special card strikes twice, once.</summary>
    [Fact]
    public void SelaGetsIntoTheBeat()
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Sela", "Dax");
        var own = session.Manager.playerTeam;
        // The cards of all four rounds have to land on the same opponent, who mustn't fall before
        // the last one.
        session.Manager.enemyTeam.status.health.isImmortal = true;
        // Select is lazy: the fights run in order while the assertion reads the results, and all
        // in one session. A second pass over counts would play on from there instead of repeating
        // the values.
        var counts = new[] { 2, 0, 1, 0 }.Select(strikes =>
        {
            for (var i = 0; i < strikes; i++)
                StrikesAgain(ArtsType.Strike);
            return StrikesAgain(ArtsType.Special);
        });
        // Two strikes aren't enough, and the special in between doesn't clear them. One more makes
        // three, so the third special strikes twice; the fourth finds the count used up.
        Assert.Equal([false, false, true, false], counts);

        // Plays one card: the input is taken away at the first hit. The 360 ticks after it let the
        // action end and its flag go out, so that the next call waits for a hit of its own.
        bool StrikesAgain(ArtsType card)
        {
            own.inputSource = new Player(card);
            while (!own.status.currentConditionFlag.Has(Condition.AttackHit))
                session.Step(BattleManager.TickTime);
            own.inputSource = null;
            var isAgain = false;
            for (var tick = 0; tick < 60 * 6; tick++)
            {
                session.Step(BattleManager.TickTime);
                isAgain |= own.activeChara.GetActionName() == "SpecialAgain";
            }
            return isAgain;
        }
    }

    /// <summary>Others throw the opponent away with their strike cards.</summary>
    [Theory]
    [InlineData("Alder", Distance.State.Close)]
    [InlineData("Cob", Distance.State.Far)]
    public void AlderPullsTheOpponentClose(string name, Distance.State ends)
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin(name, "Dax");
        var own = session.Manager.playerTeam;
        // Middle is neither of the expected ends, so both fighters have to move the opponent to
        // pass.
        own.distanceState = Distance.State.Middle;
        own.inputSource = new Player(ArtsType.Strike);
        while (!own.status.currentConditionFlag.Has(Condition.AttackHit))
            session.Step(BattleManager.TickTime);
        // Stops after one hit, because a second strike could move the opponent again.
        own.inputSource = null;
        for (var tick = 0; tick < 60 * 2; tick++)
            session.Step(BattleManager.TickTime);
        Assert.Equal(ends, own.distanceState);
    }

    /// <summary>The explosion knocks Straw Sam out whether it hits or not. A step aside avoids it.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void StrawSamGoesOff(bool isEvaded)
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Dax", "StrawSam");
        var (dax, sam) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        sam.inputSource = new Player(ArtsType.Extra);
        while (!sam.status.currentConditionFlag.Has(Condition.JustBeforeAttack))
            session.Step(BattleManager.TickTime);
        sam.inputSource = null;
        if (isEvaded)
            dax.RequestActionTrigger(Trigger.Type.LeftStep);
        // One long step is enough here, since only the outcome counts and nothing has to be
        // watched on the way.
        session.Step(20);
        Assert.Equal(isEvaded, dax.status.activeCharaVarStatusRef.healthRate == 1);
        // Sam has no mate, so his own knockout ends the fight, and the player wins in both cases.
        Assert.Equal((true, Result.Win), (session.HasEnded, session.Result));
        Assert.False(session.Manager.isAborted);
    }

    /// <summary>Nobody taps here, so each plain shot follows a card.</summary>
    [Fact]
    public void VaneShootsOnceMoreAfterACriticalHit()
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Vane", "Dax");
        var own = session.Manager.playerTeam;
        own.inputSource = new Player(ArtsType.Shot);
        session.Manager.enemyTeam.status.health.isImmortal = true;
        var wasCritical = false;
        // Overwritten at the end of each phase, so it tells about the last one closed. When the
        // plain shot begins, that is the phase of the card before it.
        session.Manager.sequenceManager.onClosedPhase += _ => wasCritical = own.status.revisedTeamStatus.isCriticalMode;
        // Critical hits are a matter of chance, so the fight runs until a plain shot shows up, for
        // at most 3600 ticks. The immortal opponent keeps it from ending early.
        for (var tick = 0; own.activeChara.GetActionName() != "AttackShot"; tick++)
        {
            Assert.True(tick < 60 * 60, "It never came to that.");
            session.Step(BattleManager.TickTime);
        }
        Assert.True(wasCritical);
    }

    /// <summary>A borrowed art hits as often as its owner's, with the same kind of blow.</summary>
    [Theory, InlineData("Bram"), InlineData("Ione"), InlineData("Kesh"), InlineData("Dax"), InlineData("Tovi")]
    public void HeroBorrowsArts(string lender)
    {
        using var world = new PlayerWorld(master: content.Master);
        // Plays the session on for 300 ticks, so it is called once for each, after the arts have
        // been compared.
        int Hits(BattleSession session)
        {
            var (team, hits) = (session.Manager.playerTeam, 0);
            team.inputSource = new Player(ArtsType.Special);
            session.Manager.enemyTeam.activeChara.onReceivedDamage += _ => hits++;
            for (var tick = 0; tick < 60 * 5; tick++)
                session.Step(BattleManager.TickTime);
            return hits;
        }
        var borrowed = Begin("Wren", "Cob", lender: Cast.Get(lender).Id);
        var own = Begin(lender, "Cob");
        Assert.Equal(Arts(own), Arts(borrowed));
        var hits = Hits(own);
        // With a single hit the equal counts would say little: a borrowed art that lost its later
        // blows would still pass.
        Assert.True(hits > 1);
        Assert.Equal(hits, Hits(borrowed));

        // With the way in which a Finisher ends.
        static (SArtsParams, bool, bool) Arts(BattleSession session)
        {
            var fighter = session.Manager.playerTeam.activeChara;
            return (fighter.charaMaster.specialArts, fighter.comboModeFinishAlone, fighter.comboModeFinishSkip);
        }
    }

    /// <summary>The next phase may begin at another moment on the other player's machine, so the shade leaves before, and the cards with it.</summary>
    [Fact]
    public void GloamsShadeLeavesInThePhaseOfItsHit()
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Gloam", "Cob");
        var team = session.Manager.playerTeam;
        team.inputSource = new Player(ArtsType._Ultimate);
        // Zero and -1 mean that there has been no hit and no closed phase after it. If neither
        // comes within the 1200 ticks, after is still -1 and the last assertion fails.
        var (atHit, after) = (0, -1);
        session.Manager.enemyTeam.activeChara.onReceivedDamage += _ => atHit = team.status.hand.GetArtsCardHandCount();
        // Takes the first phase that closes after a hit with cards in the hand, and keeps that
        // number; later phases don't touch it.
        session.Manager.sequenceManager.onClosedPhase += _ =>
        {
            if (atHit > 0 && after < 0)
                after = team.status.hand.GetArtsCardHandCount();
        };
        var gloam = (CharacterBase)team.activeChara;
        var place = gloam.position;
        for (var tick = 0; tick < 60 * 20 && after < 0; tick++)
        {
            session.Step(BattleManager.TickTime);
            // The art's film would follow.
            if (gloam.kelvoEngine.IsAction("UltimateArts"))
                Assert.Equal(place, gloam.position);
        }
        Assert.Equal(0, after);
    }

    /// <summary>The phase waits for the last look at an ultimate art's fighter only if the art has hit.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void AnArtThatMissesHoldsNothingUp(bool isMissed)
    {
        using var world = new PlayerWorld(master: content.Master);
        // The mate gives Rook somebody to change with, at index 1.
        var session = Begin("Wren", "Rook", mate: "Cob");
        var (team, enemy) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        var wren = (CharacterBase)team.activeChara;
        (team.inputSource, enemy.inputSource) = (new Player(ArtsType._Ultimate), null);
        // Runs to the first tick of the art; then the input goes, so that no second art can hold
        // up a phase.
        Run(static wren => !wren.kelvoEngine.IsAction("UltimateArts"));
        team.inputSource = null;
        // A fighter who comes in just before the blow isn't hit.
        var ticks = 0;
        // Exactly 33 more ticks: the counter is compared before it rises, so 0 to 32 let a step
        // through. That puts the change just before the blow.
        Run(_ => ticks++ < 33);
        if (isMissed)
            enemy.ReserveCharaChange(1, force: true);
        var isHeld = false;
        // Looks before each step while the art's action lasts, and remembers whether it blocked
        // the phase at any time.
        Run(wren =>
        {
            isHeld |= wren.isBlockTransitionPhase;
            return wren.kelvoEngine.IsAction("UltimateArts");
        });
        Assert.Equal(!isMissed, isHeld);

        // The condition is asked before each step and may keep notes of its own, as the counter
        // and isHeld do.
        void Run(Func<CharacterBase, bool> goesOn)
        {
            while (goesOn(wren))
                session.Step(BattleManager.TickTime);
        }
    }

    /// <summary>Heavy fighters lift the opponent before the last blow, but nobody whose guard holds, and no giant.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void SomeStayOnTheGround(bool isGuarding, bool isTandem)
    {
        using var world = new PlayerWorld(master: content.Master);
        var session = Begin("Gorse", "Bram", isTandem: isTandem, guarding: isGuarding ? 10_000 : 0);
        var (team, enemy) = (session.Manager.playerTeam, session.Manager.enemyTeam);
        var (struck, wasLifted) = ((CharacterBase)enemy.activeChara, false);
        team.inputSource = new Player(ArtsType.Strike);
        enemy.inputSource = null;
        var blows = 0;
        // Counts blows on this fighter alone, and also those that the guard takes, because
        // PlayUntil needs them to know how far the card has come.
        struck.onReceivedDamage += _ => blows++;
        PlayUntil(3);
        Assert.Equal(isGuarding, enemy.status.revisedTeamStatus.isGuardMode);
        Assert.Equal(!isGuarding && !isTandem, wasLifted);
        // The next card plays the same action, which must not remember the guard.
        foreach (var pack in enemy.status.baseCharaStatus)
            pack.status.strikeGuardProb = default;
        PlayUntil(6);
        Assert.False(enemy.status.revisedTeamStatus.isGuardMode);
        // Only the guarded case learns something new here: the second card must lift although the
        // first one didn't. Without a guard the lift is remembered from before, and the giant must
        // have stayed down through both cards.
        Assert.Equal(!isTandem, wasLifted);

        // blow is the total since the start, so PlayUntil(6) after PlayUntil(3) waits for three
        // more.
        void PlayUntil(int blow)
        {
            while (blows < blow)
            {
                session.Step(BattleManager.TickTime);
                wasLifted |= struck.kelvoEngine.IsAction("Held");
            }
        }
    }

    /// <summary>
    /// The player's team is the named fighter with Pim at index 1; the opponent stands alone unless
    /// a mate is given, so his knockout ends the fight. form and lender go to all fighters on both
    /// sides, guarding only to the first opponent. isTandem adds a second Pim as partner and
    /// changes the mode. The seeds are fixed, so equal arguments give equal fights.
    /// </summary>
    private static BattleSession Begin(
        string own,
        string other,
        int form = 0,
        int lender = 0,
        SEquipmentInfo[]? worn = null,
        bool isTandem = false,
        int guarding = 0,
        string? mate = null,
        IBattlePresentation? presentation = null
    )
    {
        // Equipment goes by name: only a fighter called like own wears it.
        FighterSheet Sheet(string name) =>
            new CharacterMasterProxy(Cast.Get(name).Id, 100, 0, 0, equipments: name == own ? worn : null).ToSheet(form, lender);
        // The field knows fighters by id and the roster by name, so the name is looked up first.
        // An id that isn't in the cast throws.
        BattleCharacterData Data(int id) => Roster.Get(Cast.All.First(member => member.Id == id).Name).ToBattle();
        var session = BattleSession.Create(
            new BattleSetting
            {
                playerTeam = new() { randomSeed = 1, battleCharacters = [Sheet(own), Sheet("Pim")] },
                playerSubTeam = isTandem ? new() { randomSeed = 3, battleCharacters = [Sheet("Pim")] } : new(),
                enemyTeam = new()
                {
                    randomSeed = 2,
                    battleCharacters = [Sheet(other) with { guard_strike_prob = guarding }, .. mate == null ? [] : new[] { Sheet(mate) }],
                },
                mode = isTandem ? Mode.Dop : Mode.Ranker,
                playerInitiative = true,
                winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
            },
            MasterContent.Create(content.Master, FighterSequences.Tuning, AbilityBook.AllAssets),
            new BattleField(sheet =>
                sheet.artsLender > 0 ? Data(sheet.character_id).WithArtsOf(Data(sheet.artsLender)) : Data(sheet.character_id)
            ),
            presentation: presentation
        );
        // Tests rely on getting the session at the first Round, with the opening behind it.
        while (session.Manager.currentFlowRole != FlowRole.Round)
            session.Step(BattleManager.TickTime);
        return session;
    }

    /// <summary>Counts what abilities say about the player's fighters.</summary>
    private sealed class News : IBattlePresentation
    {
        /// <summary>
        /// Both kinds of pop-up add to this number. It goes by side and not by fighter, so Pim's
        /// count as well as the named fighter's.
        /// </summary>
        public int Count { get; private set; }

        public void PlayAbilityPopUp(TeamManager team, int charaIndex, Localization.Id text, bool? isGood, SStatusIcon? icon) =>
            Count += team.side == TeamSide.Player ? 1 : 0;

        public void PlayEffectPopUp(TeamManager team, int charaIndex, int name, SStatusIcon? icon, bool? isGood) =>
            Count += team.side == TeamSide.Player ? 1 : 0;
    }

    /// <summary>Plays one kind of card whenever possible.</summary>
    private sealed class Player(ArtsType kind) : IPhaseInputSource
    {
        /// <summary>
        /// Says yes whenever it is asked, so cards follow each other until a test takes the source
        /// away.
        /// </summary>
        public bool TryGet(TeamManager team, int phase, out PhaseInput input)
        {
            input = PhaseInput.CreateEmpty();
            // Energy is refilled before each card, so a card is never held back by its cost, and
            // tests with this source can't tell anything about running out of energy.
            team.status.gauges.AddEnergy(float.MaxValue);
            team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = kind;
            // The cost is looked up for the same kind that was just forced into the deck, so the
            // reserve and the card agree.
            input.reserves.SetList([new ReservedInfo(0, -1, -1, team.status.GetArtsCost(kind))]);
            return true;
        }
    }
}
