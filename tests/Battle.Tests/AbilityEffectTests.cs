/*
 * Drives ability triggers and effects through a battle and checks what they leave behind. The
 * small tests pass their effects to Start, which turns them into master rows and assets through
 * AddEffect and AddAbility and steps a session into battle; Emit then fires a trigger by hand and
 * the test reads pools, energy or the hand. Effects name one another by their place in the
 * ability, counted from 1, so the order of the tuples given to Start matters. The two large tests
 * instead deal abilities to whole teams from a seeded Random and let Twins play each battle on two
 * machines and compare them.
 */
using System.Reflection;
using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Rules.Master;
using static Vortan.Battle.Abilities.AbilityTrigger;

namespace Vortan.Battle.Tests;

/// <summary>Each effect and each trigger by itself, and all of them together on two machines.</summary>
public class AbilityEffectTests
{
    /// <summary>
    /// Target numbers as they go into the effect's master row. The random test builds such numbers
    /// from a tens digit and a units digit, each from 0 to 4, so Other is 1 and 0, and OwnAll is 0
    /// and 3.
    /// </summary>
    private const int Own = 0,
        OwnAll = 3,
        Other = 10;

    /// <summary>When, with which number, and whether it counts.</summary>
    public static TheoryData<AbilityTriggerBase, float, bool> Moments =>
        new()
        {
            { AbilityTriggerBase.Of(ElapsedTimeCount) with { timeCount = 30 }, 100030, true },
            { AbilityTriggerBase.Of(ElapsedTimeCount) with { timeCount = 30, ignoreIfOwnerIsDead = true }, 100030, false },
            { AbilityTriggerBase.Of(ElapsedTimeCount), 12, true },
            { AbilityTriggerBase.Of(OwnerBecameActive), 0, false },
            { AbilityTriggerBase.Of(OwnerBecameActive) with { enableOnBattleStart = true }, 0, true },
            { AbilityTriggerBase.Of(OpponentUseArtsCard) with { artsType = TargetArtsType.Ultimate }, (int)ArtsType._Arousal, true },
            {
                AbilityTriggerBase.Of(UseArtsCard) with
                {
                    artsType = TargetArtsType.Ultimate | TargetArtsType.Shot,
                },
                (int)ArtsType.Strike,
                false
            },
            { AbilityTriggerBase.Of(FormReturnTimeCount) with { timeCount = 3 }, 2.5f, true },
            { AbilityTriggerBase.Of(FormElapsedTimeCount) with { timeCount = 3 }, 2.5f, false },
            {
                AbilityTriggerBase.Of(AilmentExpired) with
                {
                    type = AbilityTriggerBase.NumberOf(TeamAilment.SealedSlot),
                },
                (int)CharacterAilment._Num + (int)CharacterExtraAilment._Num + (int)TeamAilment.SealedSlot,
                true
            },
            { AbilityTriggerBase.Of(AbilityEffectExpired) with { type = 2 }, 1, true },
            { AbilityTriggerBase.Of(ComboReset) with { onlyDamaged = true }, -1, false },
        };

    /// <summary>
    /// The rows come in telling pairs. With a timeCount of 3, the number 2.5 counts for
    /// FormReturnTimeCount but not yet for FormElapsedTimeCount. The number 100030 counts for a
    /// timeCount of 30, but no longer once ignoreIfOwnerIsDead is set. A team ailment's number lies
    /// behind both lists of character ailments, and NumberOf must yield that same sum. Discovery
    /// enumeration is off, so the rows are made only when the test runs.
    /// </summary>
    [Theory, MemberData(nameof(Moments), DisableDiscoveryEnumeration = true)]
    public void TriggersTestTheNumberThatComesAlong(AbilityTriggerBase trigger, float param, bool counts) =>
        Assert.Equal(counts, trigger.OnCheckTriggerParam(param));

    /// <summary>
    /// Follows a chain in which effect 1 repeats effect 2, and effect 3 then picks effect 4 by the
    /// pooled value and replaces its parameter.
    /// </summary>
    [Fact]
    public void OneEffectLeadsToAnother()
    {
        // Effects 2 and 4 have the trigger Invalid, so the test reaches them only through effects
        // 1 and 3. A Range reads as from, to, effect number, parameter: a pool of 6 belongs to the
        // second range and calls effect 4 with 40, while a smaller pool would call effect 5 with
        // 1.
        var battle = Start(
            (
                new AbilityEffect_ConditionalRepetition_HandCount
                {
                    effects = [2],
                    targetArtsType = ArtsType.Special,
                    repetitionCountMax = 2,
                },
                AbilityTrigger.MainAbilityButton,
                Own,
                0,
                -1
            ),
            (new AbilityEffect_PoolValue_Param(), Invalid, Own, 3, -1),
            (
                new AbilityEffect_Proxy_PooledValue { range = [new(0, 6, 5, 1), new(6, 7, 4, 40)], isResetAfterwards = true },
                DodgeSucceeded,
                Own,
                0,
                -1
            ),
            (new AbilityEffect_ReduceEnergyTo(), Invalid, Other, 90, -1),
            (new AbilityEffect_EnergyRecovery(), AbilityEffectExpired, Own, 10, -1)
        );
        // The player's side is kept as the team, since Emit needs it, but the enemy's as its
        // status, where the energy is read.
        var (own, other) = (battle.playerTeam, battle.enemyTeam.status);
        // Three Special cards are one more than repetitionCountMax, so that the limit shows in the
        // result.
        for (var slot = 0; slot < 4; slot++)
            own.status.hand.DisguiseArtsCardHand(slot, slot < 3 ? ArtsType.Special : ArtsType.Strike);
        // Energy must stand above 40 beforehand, or a reduction to 40 would not show.
        other.gauges.AddEnergy(1000);

        // Three matching cards are capped at two repetitions, and each adds effect 2's parameter
        // of 3: 2 * 3 = 6. Without the cap the pool would hold 9.
        Emit(own, AbilityTrigger.MainAbilityButton);
        Assert.Equal(6, own.status.varCharaStatus[0].valuePool);
        Emit(own, DodgeSucceeded);
        // The 40 comes from the range and not from effect 4's own parameter of 90. The pool is
        // back at 0 because of isResetAfterwards.
        Assert.Equal((40f, 0f), (other.varTeamStatus.energy, own.status.varCharaStatus[0].valuePool));
    }

    /// <summary>
    /// Ends the same buff in two ways: removed by another effect it must not fire
    /// AbilityEffectExpired, run out by time it must. The energy tells them apart, since only the
    /// expiry effect lowers it, to 7.
    /// </summary>
    [Fact]
    public void WhenABuffEndsItsAbilityHearsOfIt()
    {
        // The buff's last number, 2, is its time count. Effect 3 names the buff as 1, its place in
        // this list.
        var battle = Start(
            (
                new AbilityEffect_StatusVariation { statusCoef = [new("strikeAtkRise", 100)], combinableCount = 1 },
                AbilityTrigger.MainAbilityButton,
                Own,
                10,
                2
            ),
            (new AbilityEffect_ReduceEnergyTo(), AbilityEffectExpired, Own, 7, -1),
            (
                new AbilityEffect_ForceTerminateStatusVariation { effects = [1], forceExpireCause = Conditions.ForceExpireCause.User },
                DodgeSucceeded,
                Own,
                0,
                -1
            )
        );
        var status = battle.playerTeam.status;
        status.gauges.AddEnergy(1000);
        // Read after the energy was added, so the comparison below holds whatever upper limit the
        // gauge has.
        var full = status.varTeamStatus.energy;

        Emit(battle.playerTeam, AbilityTrigger.MainAbilityButton);
        Emit(battle.playerTeam, DodgeSucceeded);
        // The update gives an expiry trigger the chance to fire, so unchanged energy afterwards
        // really shows that none came.
        status.UpdateVariation(1);
        // Another effect has removed it.
        Assert.Equal(
            (full, false),
            (status.varTeamStatus.energy, status.variationMgr.HasAnyElement(0, Conditions.AbilityEffectGroup.GoodEffect))
        );
        Emit(battle.playerTeam, AbilityTrigger.MainAbilityButton);
        // Three steps of one second outlast the buff's time count of 2.
        for (var second = 0; second < 3; second++)
            status.UpdateVariation(1);
        Assert.Equal(7, status.varTeamStatus.energy);
    }

    [Fact]
    public void ALotChoosesByWeight()
    {
        // Each place in probPer belongs to the effect at the same place in the ability. The first
        // is the lot itself and has weight 0, so it cannot draw itself; effect 2 has 75 and effect
        // 3 has 25. With minCount and maxCount at 1, each press draws exactly one.
        var battle = Start(
            (
                new AbilityEffect_RandomProxy
                {
                    probPer = [0, 75, 25, 0, 0],
                    minCount = 1,
                    maxCount = 1,
                },
                AbilityTrigger.MainAbilityButton,
                Own,
                0,
                -1
            ),
            (new AbilityEffect_PoolValue_Param(), Invalid, Own, 1, -1),
            (new AbilityEffect_PoolValue_Param(), Invalid, Own, 1000, -1)
        );
        for (var i = 0; i < 400; i++)
            Emit(battle.playerTeam, AbilityTrigger.MainAbilityButton);
        // One sum carries both counts: effect 2 adds 1 and effect 3 adds 1000. As 400 presses
        // cannot bring the ones up to 1000, the two never mix. With 300 and 100 draws the pool is
        // 100300, which splits into 100 and 300.
        var pool = (int)battle.playerTeam.status.varCharaStatus[0].valuePool;
        Assert.Equal(400, pool / 1000 + pool % 1000);
        // A quarter of 400 is 100 on average, with a standard deviation of about 8.7, so the
        // bounds lie some three and a half deviations away.
        Assert.InRange(pool / 1000, 70, 130);
    }

    /// <summary>Three gifts and nothing, a quarter of all cases each.</summary>
    [Fact]
    public void LuckMayRefuseAllGifts()
    {
        // What the gift does plays no part here: the lot only gets the numbers 2 to 5, and effects
        // that do nothing stand at those places.
        var gift = Vortan.Content.Battle.Effects.Charge.By(1);
        var lot = Vortan.Content.Battle.Moments.Pressed.DoOneOrNone(gift, gift, gift).Proxy!([2, 3, 4, 5]);
        // Repeat hands out one and the same effect object four times, but Start registers it under
        // four ids, so each place has a holder with its own count. The cast gives the tuple the
        // element type that Start expects.
        var battle = Start([
            (lot, AbilityTrigger.MainAbilityButton, Own, 0, -1),
            .. Enumerable.Repeat(((AbilityEffectBase)new AbilityEffect_None(), Invalid, Own, 0, -1), 4),
        ]);
        for (var i = 0; i < 1000; i++)
            Emit(battle.playerTeam, AbilityTrigger.MainAbilityButton);
        // The first holder is the lot itself and is left out below. The other four must add up to
        // 1000, one for each press, which also proves that the refusal is drawn as an effect of
        // its own. Around the expected 250, a margin of 50 is more than three and a half standard
        // deviations.
        var counts = battle.playerTeam.abilityManager.abilities[0].effectHolders.Select(static effect => effect.invocationCount).ToArray();
        Assert.Equal(1000, counts[1..].Sum());
        Assert.All(counts[1..], static count => Assert.InRange(count, 200, 300));
    }

    /// <summary>However many fighters such an effect is aimed at, it acts once. It needs at least one of them.</summary>
    [Theory, InlineData(true, 3, 1), InlineData(false, 0, 4)]
    public void CardsAreThrownAwayAndCountedOnce(bool hasTarget, int counted, int left)
    {
        // OwnAll aims at the whole team, so an effect acting once per fighter would have several
        // chances to count the cards.
        var battle = Start(
            (
                new AbilityEffect_PoolValue_DisposingHandCount { artsType = ArtsType.Special, isOverwriting = true },
                AbilityTrigger.MainAbilityButton,
                OwnAll,
                0,
                -1
            )
        );
        var team = battle.playerTeam;
        for (var slot = 0; slot < 4; slot++)
            team.status.hand.DisguiseArtsCardHand(slot, slot < 3 ? ArtsType.Special : ArtsType.Strike);
        // The evaluator is replaced on the effect the running battle holds, and before the trigger
        // is sent. No fighter is expected to have int.MaxValue as its group, so in the second case
        // nobody matches and all four cards stay.
        var effect = (CharacterTargetableAbilityEffect)team.abilityManager.abilities[0].effectHolders[0].effect;
        effect.targetEvaluator = hasTarget ? FighterKind.Anybody : FighterKind.Anybody with { charaGroupId = int.MaxValue };
        Emit(team, AbilityTrigger.MainAbilityButton);
        Assert.Equal((counted, left), ((int)team.status.varCharaStatus[0].valuePool, team.status.hand.GetArtsCardHandCount()));
    }

    /// <summary>Any effect may meet any trigger. Whatever comes of it, both machines must agree, and the battle must end.</summary>
    [Fact]
    public void AllAbilitiesTogetherActAlikeOnTwoMachines()
    {
        // The seed also shapes the battle and stands in the failure message, so one failing battle
        // can be repeated alone.
        for (var seed = 1; seed <= 12; seed++)
        {
            // Effects, triggers, abilities and teams all draw from this one sequence. An added,
            // removed or moved draw changes everything after it, and with it the battles that the
            // thresholds below were met by.
            var random = new Random(seed);
            var (assets, master) = (new AbilityAssets(), new OriginalMasterData());
            // Found by reflection, so a new concrete effect class joins the test without being
            // listed.
            var kinds = typeof(AbilityEffectBase)
                .Assembly.GetTypes()
                .Where(static type => type.IsSubclassOf(typeof(AbilityEffectBase)) && !type.IsAbstract)
                .ToArray();
            // Guards against a search that finds too little, which would let the test pass with
            // hardly any effects in it.
            Assert.True(kinds.Length > 60);
            // Ids start at 1, as the abilities below draw from 1 to kinds.Length. The target gets
            // a tens and a units digit from 0 to 4, and the group becomes 0, 1, 10 or 11.
            foreach (var (index, kind) in kinds.Index())
                AddEffect(
                    master,
                    assets,
                    index + 1,
                    Any(kind, random),
                    random.Next(0, 5) * 10 + random.Next(0, 5),
                    random.Next(0, 2) + random.Next(0, 2) * 10
                );
            // The asset's name is the trigger's enum name, the same text that the abilities below
            // write into their rows; the two must stay alike for the lookup to work.
            foreach (var trigger in Enum.GetValues<AbilityTrigger>())
                assets.Add(
                    $"{trigger}",
                    new AbilityTriggerBase(trigger, (SenderCondition)random.Next(0, 5)) { poolInvokeAnnounce = random.Next(0, 4) == 0 }
                );
            // All five places are filled, so the numbers 1 to 5 that Any puts into effect lists
            // point at real effects of the same ability.
            for (var id = 1; id <= 60; id++)
                AddAbility(
                    master,
                    id,
                    [
                        .. Enumerable
                            .Range(0, 5)
                            .Select(_ =>
                                (
                                    random.Next(1, kinds.Length + 1),
                                    $"{(AbilityTrigger)random.Next(-1, 47)}",
                                    random.Next(0, 5),
                                    random.Next(-1, 8)
                                )
                            ),
                    ]
                );

            // Gives each fighter random abilities from the sixty above. The upper bound of Next is
            // exclusive, so 61 is needed to reach id 60.
            TeamInfo Team(int team)
            {
                var info = PlainFighters.Team(team);
                for (var i = 0; i < info.battleCharacters.Count; i++)
                    info.battleCharacters[i] = info.battleCharacters[i] with
                    {
                        main_ability_id = random.Next(1, 61),
                        support_ability_id = random.Next(1, 61),
                        z_ability_id = random.Next(1, 61),
                        artsCards = [new(ArtsType.Strike, random.Next(1, 61))],
                    };
                return info;
            }
            // Arguments are evaluated from left to right, so the first team takes its draws before
            // the second.
            var twins = new Twins(
                Team(seed),
                Team(seed + 100),
                seed,
                [1 / 60f, 0],
                content: PlainFighters.Content with
                {
                    master = master,
                    abilities = assets,
                }
            );
            twins.Run();
            // Agreement comes first, because the text of the difference tells more than a battle
            // that failed to end.
            Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
            Assert.All(
                twins.Machines,
                machine => Assert.True(machine is { HasEnded: true, Manager.isAborted: false }, $"battle {seed} does not end")
            );
            // Only the player's team on the first machine is counted, which is enough once both
            // machines are known to agree.
            var invoked = twins
                .Machines[0]
                .Manager.playerTeam.abilityManager.abilities.Sum(static ability =>
                    ability.effectHolders.Sum(static holder => holder.invocationCount)
                );
            // Two machines on which nothing happens would agree as well. These lower bounds make
            // sure that enough was compared and enough effects acted.
            Assert.True(twins.ComparedPhases > 30 && invoked > 50, $"battle {seed}: {twins.ComparedPhases} phases, {invoked} effects");
        }
    }

    /// <summary>The fighters' own abilities, with all that belongs to them.</summary>
    [Fact]
    public void RealAbilitiesActAlikeOnTwoMachines()
    {
        // Loaded once and shared by all sixty battles, which only read from it to build their
        // teams.
        var master = new Vortan.Content.ContentPack().Master;
        var content = PlainFighters.Content with { master = master, abilities = Vortan.Content.Battle.AbilityBook.AllAssets };
        var people = master.character_spec_master.data;
        for (var seed = 1; seed <= 60; seed++)
        {
            var random = new Random(seed);
            // The fighters keep the plain sheets' other values and get only abilities from the
            // real data. The reserve comes from the next team number; AddRange runs the lazy
            // Select at once, so its draws follow those of the main fighters.
            TeamInfo Team(int team)
            {
                var info = PlainFighters.Team(team);
                for (var i = 0; i < info.battleCharacters.Count; i++)
                    info.battleCharacters[i] = As(info.battleCharacters[i]);
                info.backupCharacters.AddRange(PlainFighters.Team(team + 1).battleCharacters.Select(As));
                return info;
            }
            // One character supplies all the abilities of a sheet, so abilities made for each
            // other stay together. Draws are independent, so a team may hold the same character's
            // abilities twice.
            FighterSheet As(FighterSheet sheet)
            {
                var spec = people[random.Next(0, people.Count)];
                // The spec names only the arts, and the ability stands in the arts' own row. A
                // missing row ends the test with an exception here.
                int ArtsAbility(int arts) => master.character_arts_spec_master.GetData(arts)!.arts_ability_id;
                return sheet with
                {
                    main_ability_id = spec.main_ability_id,
                    support_ability_id = spec.support_ability_id,
                    z_ability_id = spec.z_ability_id3,
                    specialArts = sheet.specialArts with { abilityId = ArtsAbility(spec.special_arts_spec_id) },
                    extraArts = sheet.extraArts with { abilityId = ArtsAbility(spec.extra_arts_spec_id) },
                };
            }
            // Unlike the test with random abilities, this one also delays and loses messages
            // between the machines, and they must agree all the same.
            var twins = new Twins(Team(seed), Team(seed + 100), seed, [1 / 60f, 0], longestDelay: 20, lossPercent: 15, content: content);
            twins.Run();
            // All conditions share one message. If nothing follows the battle's number, the
            // machines agreed, and the battle did not end, was aborted or had too few phases to
            // compare.
            Assert.True(
                twins is { Difference: null, ComparedPhases: > 50 }
                    && twins.Machines.All(static machine => machine is { HasEnded: true, Manager.isAborted: false }),
                $"battle {seed}: {twins.Difference}"
            );
        }
    }

    /// <summary>
    /// Makes an effect of the given class with a plausible value in each public field, chosen by
    /// the field's type and in a few cases by its name.
    /// </summary>
    private static AbilityEffectBase Any(Type kind, Random random)
    {
        // Needs a public constructor without parameters on each concrete effect class.
        var effect = (AbilityEffectBase)Activator.CreateInstance(kind)!;
        // Fields marked NonSerialized are skipped. An int whose name contains "prob" gets 60,
        // others 1 to 3. Enum members with a leading underscore, such as _Num, are left out,
        // except _Ultimate. An int list holds effect places 1 to 5, or weights if it is probPer.
        // Arts effects need other coefficient names than fighter effects. A field type without a
        // case throws, so that a new kind of field is noticed and gets a value here.
        foreach (
            var field in kind.GetFields(BindingFlags.Public | BindingFlags.Instance)
                .Where(static field => !field.IsDefined(typeof(NonSerializedAttribute)))
        )
            field.SetValue(
                effect,
                field.FieldType switch
                {
                    var type when type == typeof(int) => field.Name.Contains("prob", StringComparison.OrdinalIgnoreCase)
                        ? 60
                        : random.Next(1, 4),
                    var type when type == typeof(float) => 10f,
                    var type when type == typeof(bool) => random.Next(0, 2) == 0,
                    var type when type.IsEnum => random.GetItems(
                        Enum.GetValues(type)
                            .Cast<object>()
                            .Where(static value => !$"{value}".StartsWith('_') || $"{value}" == "_Ultimate")
                            .ToArray(),
                        1
                    )[0],
                    var type when type == typeof(int[]) => field.Name == "probPer" ? new[] { 30, 30, 0, 30, 30 } : [1, 2, 3, 4, 5],
                    var type when type == typeof(bool[]) => new[] { true, false, true, false, true },
                    var type when type == typeof(ArtsType[]) => new[] { ArtsType.Strike, ArtsType.Extra },
                    var type when type == typeof(StatusCoef[]) => effect is AbilityEffect_ArtsStatusVariation
                        ? [new("power", 5), new("ailmentAttachingProbPermyriad.1", 500)]
                        : new StatusCoef[] { new("strikeAtkRise", 100), new("healthMaxRise", -100), new("energyRecovery", 50) },
                    var type when type == typeof(FighterKind[]) => new[] { FighterKind.Anybody },
                    var type when type == typeof(AbilityEffect_Proxy_PooledValue.Range[]) => new[]
                    {
                        new AbilityEffect_Proxy_PooledValue.Range(0, 5, 1, 3),
                        new AbilityEffect_Proxy_PooledValue.Range(5, 1e6f, 2, 4),
                    },
                    var type => throw new NotSupportedException($"{kind.Name}.{field.Name} is a {type.Name}."),
                }
            );
        return effect;
    }

    /// <summary>One ability with these effects for the first fighter of the player's team, in a battle that has begun.</summary>
    private static BattleManager Start(
        params (AbilityEffectBase Effect, AbilityTrigger Trigger, int Target, int Param, int Counts)[] effects
    )
    {
        var (assets, master) = (new AbilityAssets(), new OriginalMasterData());
        // Several effects may share a trigger, so each name is added once. OwnerOnly ties the
        // triggers to the ability's owner, which is why Emit's choice of sender matters.
        foreach (var trigger in effects.Select(static e => e.Trigger).Distinct())
            assets.Add($"{trigger}", new AbilityTriggerBase(trigger, SenderCondition.OwnerOnly));
        // The id is the place in the list plus one. Ability 1 below uses the same numbers, so an
        // effect's id and its place in the ability are equal.
        foreach (var (index, effect) in effects.Index())
            AddEffect(master, assets, index + 1, effect.Effect, effect.Target, 0);
        AddAbility(master, 1, [.. effects.Select(static (e, index) => (index + 1, $"{e.Trigger}", e.Param, e.Counts))]);
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        // Ability 1 is the only one in this master data. The other fighters are set to -1, so they
        // cannot act on it as well; the first keeps the id from PlainFighters, which has to be 1.
        for (var i = 1; i < 3; i++)
            setting.playerTeam.battleCharacters[i] = setting.playerTeam.battleCharacters[i] with { main_ability_id = -1 };
        for (var i = 0; i < 3; i++)
            setting.enemyTeam.battleCharacters[i] = setting.enemyTeam.battleCharacters[i] with { main_ability_id = -1 };
        var session = BattleSession.Create(setting, PlainFighters.Content with { master = master, abilities = assets }, new PlainField());
        // The session is stepped only until its phase counter reaches 2. Afterwards nobody steps
        // it, so time passes only where a test calls an update itself.
        while (session.PhaseCounter < 2)
            session.Step(BattleManager.TickTime);
        // Lets the mediator take triggers, as the tests send theirs from outside the normal course
        // of a phase.
        session.Manager.abilityMediator.SetTriggerable(true);
        return session.Manager;
    }

    /// <summary>
    /// Sends the trigger with -1 as its number and the active fighter as its sender. Under
    /// OwnerOnly that fighter must be the ability's owner, the first of the team.
    /// </summary>
    private static void Emit(TeamManager team, AbilityTrigger trigger) =>
        team.battle.abilityMediator.EmitActivateTrigger(trigger, -1, team, team.activeChara);

    /// <summary>
    /// Adds an effect in two halves, the asset with the behaviour and the master row with target
    /// and group, joined by the name "Effect" and the id. The condition columns are all -1, so the
    /// row names no condition element.
    /// </summary>
    private static void AddEffect(OriginalMasterData master, AbilityAssets assets, int id, AbilityEffectBase effect, int target, int group)
    {
        assets.Add($"Effect {id}", effect);
        master.ability_effect_master.data.Add(
            new()
            {
                ability_effect_id = id,
                function_asset_name = $"Effect {id}",
                target = (short)target,
                group = (short)group,
                base_ability_effect_id = -1,
                target_cond_element_id_a1 = -1,
                target_cond_element_id_a2 = -1,
                target_cond_element_id_a3 = -1,
                target_cond_element_id_b1 = -1,
                target_cond_element_id_b2 = -1,
                target_cond_element_id_b3 = -1,
                target_cond_element_id_c1 = -1,
                target_cond_element_id_c2 = -1,
                target_cond_element_id_c3 = -1,
                function_cond_element_id_a1 = -1,
                function_cond_element_id_a2 = -1,
                function_cond_element_id_a3 = -1,
            }
        );
    }

    /// <summary>
    /// Writes the effects into the five fixed groups of columns. At fills unused places with effect
    /// -1 and an empty trigger name: with three effects, At(3) and At(4) do so. A sixth effect
    /// would be dropped silently.
    /// </summary>
    private static void AddAbility(OriginalMasterData master, int id, (int Effect, string Trigger, int Param, int Counts)[] effects)
    {
        (int Effect, string Trigger, int Param, int Counts) At(int index) => index < effects.Length ? effects[index] : (-1, "", 0, 0);
        // An invokable count of -1 sets no limit; the lots above are drawn 400 and 1000 times in
        // one battle and rely on it.
        master.ability_master.data.Add(
            new()
            {
                ability_id = id,
                ability_effect1_id = At(0).Effect,
                effect1_trigger_asset_name = At(0).Trigger,
                effect1_param = At(0).Param,
                effect1_time_count = (short)At(0).Counts,
                effect1_invokable_count = -1,
                ability_effect2_id = At(1).Effect,
                effect2_trigger_asset_name = At(1).Trigger,
                effect2_param = At(1).Param,
                effect2_time_count = (short)At(1).Counts,
                effect2_invokable_count = -1,
                ability_effect3_id = At(2).Effect,
                effect3_trigger_asset_name = At(2).Trigger,
                effect3_param = At(2).Param,
                effect3_time_count = (short)At(2).Counts,
                effect3_invokable_count = -1,
                ability_effect4_id = At(3).Effect,
                effect4_trigger_asset_name = At(3).Trigger,
                effect4_param = At(3).Param,
                effect4_time_count = (short)At(3).Counts,
                effect4_invokable_count = -1,
                ability_effect5_id = At(4).Effect,
                effect5_trigger_asset_name = At(4).Trigger,
                effect5_param = At(4).Param,
                effect5_time_count = (short)At(4).Counts,
                effect5_invokable_count = -1,
            }
        );
    }
}
