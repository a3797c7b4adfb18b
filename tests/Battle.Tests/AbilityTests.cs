/*
 * Puts battle abilities to the test from their table rows up to what they change in a running
 * battle. Each test first writes rows with Effect and Ability into tables that belong to the test
 * instance, then calls Start, which alters the first fighter of the player's team and steps the
 * battle to its second phase. The rows have to exist before Start, because the fighters' abilities
 * are built from them there. After that a test emits triggers at the battle's ability mediator, or
 * presses the ability button, and reads the result from the status of the team concerned.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Content.Battle;
using Vortan.Data.Characters;
using Vortan.Rules.Master;

namespace Vortan.Battle.Tests;

public class AbilityTests
{
    /// <summary>
    /// The first three are values for an effect's target column; targets from 10 upwards concern
    /// the enemy team. Harbour is an element id that no plain fighter here carries, so a condition
    /// on it fails unless a test adds it.
    /// </summary>
    private const int OwnOwner = 0,
        OwnAll = 3,
        OtherActive = 12,
        Harbour = 1,
        Debuff = 1;

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so rows added by one case are
    /// not seen by the next and ids such as 1 and 10 can be used again.
    /// </summary>
    private readonly OriginalMasterData master = new();
    private readonly AbilityAssets assets = new AbilityBook().Assets;

    [Fact]
    public void ArtsAbilitiesConcernTheirOwnFighter()
    {
        // With no trigger the ability is in force as soon as the battle stands; nothing is emitted
        // here. The parameter 40 is read back as 40 * 100 = 4000 permyriad, and slot 1 stays at 0
        // because the target is the owner alone.
        Effect(1, "Sickens", OwnOwner);
        Ability(10, null, effect: 1, param: 40);
        var team = Start(sheet => sheet with { specialArts = sheet.specialArts with { abilityId = 10 } }).playerTeam;
        int Chance(int slot) =>
            team.status.BaseOf(slot).GetArtsStatus(ArtsType.Special).GetAttachingAilmentProbPermyriad(CharacterAilment.Poison, 0);
        Assert.Equal((4000, 0), (Chance(0), Chance(1)));
    }

    [Fact]
    public void AHitWeakensUnlessSomethingProtects()
    {
        Effect(1, "WeakenStrikes", OtherActive, group: Debuff);
        Ability(10, Moments.HitsWithSpecial.Trigger, effect: 1, param: 15, counts: 2);
        var battle = Start(sheet => sheet with { main_ability_id = 10 });
        var (own, target) = (battle.playerTeam, battle.enemyTeam.status);
        // The trigger looks at the condition flags as well as at the emitted event, so the flags
        // have to be set before the emission. A hit by ArtsStrike emits the same AttackHit but
        // does not satisfy HitsWithSpecial.
        void Hit(Condition arts)
        {
            own.status.SetConditionFlag(ConditionFlag.Bit(arts) | ConditionFlag.Bit(Condition.AttackHit));
            battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.AttackHit, -1, own, own.activeChara);
        }

        battle.abilityMediator.SetTriggerable(true);
        Hit(Condition.ArtsStrike);
        Assert.Empty(target.varCharaStatus[0].statusIcons);
        // The protection is good for one debuff: the first special hit uses it up and leaves no
        // icon, the second one gets through.
        target.condVariationMgr.AddEnhancement(CharacterEnhancement.Count_AntiDebuff, new ConditionElement(0, 1), 0);
        Hit(Condition.ArtsSpecial);
        Assert.Empty(target.varCharaStatus[0].statusIcons);
        Hit(Condition.ArtsSpecial);
        var icon = Assert.Single(target.varCharaStatus[0].statusIcons);
        Assert.False(icon.isGood);

        // Two seconds count, and the next look takes it away together with its icon.
        for (var second = 0; second < 3; second++)
        {
            // Marking comes before applying, and the changed value is read only after both. The
            // parameter 15 arrives as -15 * 100 = -1500 permyriad. It still holds in the third
            // pass, after two updates of one second, and is gone after the third update.
            target.CheckAndMarkVariation();
            target.ApplyMarkedVariation();
            Assert.Equal(-1500, target.activeCharaStatusRef.status.sendingStrikeBaseDamageRise.permyriad);
            target.UpdateVariation(1);
        }
        Assert.Empty(target.varCharaStatus[0].statusIcons);
    }

    [Fact]
    public void AbilitiesAreBuiltOnlyForThoseWhoMayHaveThem()
    {
        Effect(1, "AllStats", OwnAll, tag: Harbour);
        // This effect has no function of its own and names effect 1 as its base. Its value comes
        // from the equipment maximum of 7, since ability 12 is given a parameter of 0.
        Effect(2, "", OwnAll, mostOfEquipment: 7, carriedOutBy: 1);
        Ability(10, null, effect: 1, param: 10, rank: 5);
        Ability(11, null, effect: 99, param: 10);
        Ability(12, null, effect: 2, param: 0);
        var team = Start(sheet => sheet with { rank = 4 }).playerTeam;
        // The rank condition includes its limit: 4 is refused and 5 is enough. Ability 11 is
        // refused at the same rank because there is no row for its effect 99.
        Assert.Null(team.GenerateAbility(10, team.activeChara, 4));
        Assert.NotNull(team.GenerateAbility(10, team.activeChara, 5));
        Assert.Null(team.GenerateAbility(11, team.activeChara, 5));
        // The expected 4 fits 50 percent of the maximum 7, which is 3.5, rounded to a whole
        // number.
        Assert.Equal(
            4,
            team.GenerateEquipmentAbility(new SEquipmentAbilityInfo(12, 50, 0, 0, 0, 0), team.activeChara, 0)!.effectHolders[0].param
        );

        // The target condition is met by one matching element among several: [7, 1] contains
        // Harbour, while the unchanged fighter lacks it.
        var effect = (CharacterTargetableAbilityEffect)team.GenerateAbility(10, null, 5)!.effectHolders[0].effect;
        Assert.Equal(
            (true, false),
            (
                effect.targetEvaluator!.Fits(team.activeChara.charaMaster with { elementIds = [7, Harbour] }),
                effect.targetEvaluator.Fits(team.activeChara.charaMaster)
            )
        );
    }

    [Theory, InlineData(-1, false), InlineData(Harbour, true)]
    public void ABuffAgainstCertainPeopleRestsWhileOthersFight(int against, bool isInactive)
    {
        // With -1 there is no condition on the opponent and the buff works. With Harbour the plain
        // opponent does not match, so the buff rests. Its icon must be there in both cases, which
        // is what Assert.Single demands.
        Effect(1, "Guard", OwnOwner, against: against);
        Ability(10, Moments.HasUsedExtra.Trigger, effect: 1, param: 20);
        var battle = Start(sheet => sheet with { main_ability_id = 10 });
        battle.abilityMediator.SetTriggerable(true);
        battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.ArtsEnd_Extra, -1, battle.playerTeam, battle.playerTeam.activeChara);
        battle.playerTeam.status.CheckAndMarkVariation();
        Assert.Equal(isInactive, Assert.Single(battle.playerTeam.status.varCharaStatus[0].statusIcons).isInactive);
    }

    [Fact]
    public void CardsAndEnergyComeUnlessThereIsNoRoom()
    {
        Effect(1, "Draw", OwnOwner);
        Effect(2, "Charge", OwnOwner);
        Ability(10, Moments.HasUsedExtra.Trigger, effect: 1, param: 1);
        Ability(11, Moments.HasUsedExtra.Trigger, effect: 2, param: 15);
        var battle = Start(sheet => sheet with { extraArts = sheet.extraArts with { abilityId = 10 }, main_ability_id = 11 });
        var team = battle.playerTeam.status;
        // Taking away more than there is ends at 0, not below. One card leaves the hand of four,
        // so that both effects have room to show a change.
        team.gauges.AddEnergy(-1000);
        team.hand.ConsumeArtsCardHand(2);
        battle.abilityMediator.SetTriggerable(false);
        battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.ArtsEnd_Extra, -1, battle.playerTeam, battle.playerTeam.activeChara);
        // Between two phases abilities wait for the next one.
        Assert.Equal((3, 0f), (team.hand.GetArtsCardHandCount(), team.varTeamStatus.energy));
        // Allowing triggers again is enough to carry out both waiting abilities; the event is not
        // emitted a second time. One card makes 3 into 4, and the energy rises from 0 to 15.
        battle.abilityMediator.SetTriggerable(true);
        Assert.Equal((4, 15f), (team.hand.GetArtsCardHandCount(), team.varTeamStatus.energy));
    }

    /// <summary>Each line: the effect, its target, its parameter, and what one press changes. Both teams start alike.</summary>
    [Theory]
    [InlineData("DrainEnergy", OtherActive, 30, "energy 100>70")]
    [InlineData("RefillDodge", OwnOwner, 5000, "dodge 20>70")]
    [InlineData("Heal", OwnAll, 1000, "health")]
    [InlineData("Pennant", OwnOwner, 2, "balls 0>2")]
    [InlineData("DropCard", OtherActive, 1, "cards 4>3")]
    [InlineData("NewHand", OwnOwner, 4, "")]
    [InlineData("SwitchLater", 13, 5, "wait 0>5")]
    [InlineData("Endure", OwnOwner, 1, "endures")]
    public void APressOfTheButtonDoesWhatTheAbilitySays(string function, int target, int param, string change)
    {
        Effect(1, function, target);
        Ability(10, Moments.Pressed.Trigger, effect: 1, param, counts: 1);
        var battle = Start(sheet => sheet with { main_ability_id = 10, main_ability_gauge_max = 1 });
        var (own, concerned) = (battle.playerTeam, target >= 10 ? battle.enemyTeam.status : battle.playerTeam.status);
        // Both directions need room for a change: energy is filled up to its limit of 100, dodge
        // falls from 100 to 20, and health is halved. A drain, a refill and a healing can then all
        // be told from the state before.
        concerned.gauges.AddEnergy(1000);
        concerned.gauges.SpendVanish(80);
        concerned.health.SubHealth(concerned.varCharaStatus[0].health / 2, 0);
        var before = State();
        // A press only reserves the ability. InvokeMainAbility uses it, and its effects are
        // certain to have been carried out once triggers are allowed, so the second state is taken
        // after that.
        own.OnClickMainAbilityButton();
        Assert.True(own.status.gauges.isActiveCharaMainAbilityReserved);
        own.InvokeMainAbility(playCutin: false, null);
        battle.abilityMediator.SetTriggerable(true);
        var after = State();
        // Only values that differ are listed, so an unexpected side effect on any of the others
        // fails the case too. Health and endures appear without numbers. NewHand expects an empty
        // text because the number of cards stays the same.
        Assert.Equal(
            change,
            string.Join(
                ", ",
                before
                    .Zip(after)
                    .Where(static pair => pair.First != pair.Second)
                    .Select(static pair =>
                        pair.First.Name is "health" or "endures"
                            ? pair.First.Name
                            : $"{pair.First.Name} {pair.First.Value}>{pair.Second.Value}"
                    )
            )
        );
        // The use has emptied the gauge, so another press reserves nothing.
        own.OnClickMainAbilityButton();
        Assert.False(own.status.gauges.isActiveCharaMainAbilityReserved);

        (string Name, float Value)[] State() =>
            [
                ("energy", concerned.varTeamStatus.energy),
                ("dodge", concerned.varTeamStatus.vanish),
                ("health", concerned.varCharaStatus[0].health),
                ("balls", concerned.hand.CountRisingRushBall()),
                ("cards", concerned.hand.GetArtsCardHandCount()),
                ("wait", concerned.varCharaStatus[1].changeCoolTime),
                ("endures", concerned.condVariationMgr.HasEnhancement(CharacterEnhancement.Count_Immortal, 0) ? 1 : 0),
            ];
    }

    /// <summary>A battle in its first round; the first fighter of the player's team is special.</summary>
    private BattleManager Start(Func<FighterSheet, FighterSheet> change)
    {
        // The sheet is changed before the session is created, since the fighters are built from
        // it. The tables of this test take the place of the plain ones, and the loop ends only
        // when the battle itself moves on to phase 2.
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        setting.playerTeam.battleCharacters[0] = change(setting.playerTeam.battleCharacters[0]);
        var session = BattleSession.Create(setting, PlainFighters.Content with { master = master, abilities = assets }, new PlainField());
        while (session.PhaseCounter < 2)
            session.Step(BattleManager.TickTime);
        return session.Manager;
    }

    /// <summary>
    /// In the condition columns -1 means no condition. They are all written out because a column
    /// left alone would be 0, which is not the same as -1.
    /// </summary>
    private void Effect(
        int id,
        string function,
        int target,
        short group = 0,
        int tag = -1,
        int mostOfEquipment = 0,
        int carriedOutBy = -1,
        int against = -1
    ) =>
        master.ability_effect_master.data.Add(
            new()
            {
                ability_effect_id = id,
                function_asset_name = function,
                target = (short)target,
                group = group,
                effect_equipment_param_max = mostOfEquipment,
                base_ability_effect_id = carriedOutBy,
                target_cond_element_id_a1 = tag,
                target_cond_element_id_a2 = -1,
                target_cond_element_id_a3 = -1,
                target_cond_element_id_b1 = -1,
                target_cond_element_id_b2 = -1,
                target_cond_element_id_b3 = -1,
                target_cond_element_id_c1 = -1,
                target_cond_element_id_c2 = -1,
                target_cond_element_id_c3 = -1,
                function_cond_element_id_a1 = against,
                function_cond_element_id_a2 = -1,
                function_cond_element_id_a3 = -1,
            }
        );

    /// <summary>
    /// A trigger is stored under a name made from the ability's id, and the row refers to it by
    /// that name, so ids must differ within a test. Without a trigger the name stays empty. Just
    /// the first of the five effect places is used; -1 marks the others as vacant.
    /// </summary>
    private void Ability(int id, AbilityTriggerBase? trigger, int effect, int param, short counts = -1, short rank = 0)
    {
        if (trigger != null)
            assets.Add($"Trigger of {id}", trigger);
        master.ability_master.data.Add(
            new()
            {
                ability_id = id,
                chara_rank_cond = rank,
                ability_effect1_id = effect,
                effect1_trigger_asset_name = trigger == null ? "" : $"Trigger of {id}",
                effect1_param = param,
                effect1_time_count = counts,
                effect1_invokable_count = -1,
                ability_effect2_id = -1,
                ability_effect3_id = -1,
                ability_effect4_id = -1,
                ability_effect5_id = -1,
            }
        );
    }
}
