/*
 * Checks the rules a team keeps in battle: damage and death, ailments and buffs, the hand of
 * cards, changes of fighter, and some calculations that need no battle. Most tests take the
 * session that InRound has stepped to phase 2 and then call the parts of a team directly, so they
 * must themselves make the calls that set conditions, apply variations or clear what has expired.
 * Several tests are one long sequence in which a later assertion rests on what the earlier calls
 * left behind, so their lines can't be reordered.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Rules.Master;

namespace Vortan.Battle.Tests;

public class TeamTests
{
    /// <summary>
    /// xUnit builds a new instance for every test case, so each case gets its own battle and may
    /// damage or kill fighters without disturbing the others.
    /// </summary>
    private readonly BattleSession session = InRound();

    private TeamManager Player => session.Manager.playerTeam;
    private TeamManager Enemy => session.Manager.enemyTeam;

    /// <summary>Only opponents wear other colours.</summary>
    [Fact]
    public void TheSameFighterOnBothSidesHasOtherColours()
    {
        // Just the id is filled in, since it alone decides here whether two fighters are the same.
        static TeamInfo Team(params int[] fighters) =>
            new() { battleCharacters = [.. fighters.Select(static id => new FighterSheet { character_id = id })] };
        var setting = new BattleSetting { playerTeam = Team(1, 5, 7), enemyTeam = Team(5, 7, 3) };
        // Loading the bodies asks first, and the battle itself again.
        setting.TellApart();
        // The second call must leave the marks as they are; if it toggled them, the enemy's would
        // be gone again.
        setting.TellApart();
        Assert.Equal([false, false, false], setting.playerTeam.battleCharacters.Select(static one => one.clothes.IsOpposite));
        // Fighters 5 and 7 stand in other slots than on the player's side and are still found, so
        // the comparison goes by id and not by position. Fighter 3 has no double and keeps its
        // colours.
        Assert.Equal([true, true, false], setting.enemyTeam.battleCharacters.Select(static one => one.clothes.IsOpposite));
    }

    [Fact]
    public void HitsShareTheDamageOfAPhase()
    {
        var (sender, target) = (Player.status, Enemy.status);
        // The flags have to be in place before the variations are applied, and both before
        // OnReserveDamage, which settles the sum that the hits below divide among themselves.
        sender.SetConditionFlag(
            ConditionFlag.Bit(Condition.ArtsStrike) | ConditionFlag.Bit(Condition.AttackHit) | ConditionFlag.Bit(Condition.UnableAutoGuard)
        );
        sender.ApplyMarkedVariation();
        sender.OnAfterApplyVariation();
        sender.blows.OnReserveDamage();
        var reserved = sender.revisedTeamStatus.reservedSendingDamageInPhase;
        // With a reserve of 0, the health comparisons below would hold without any damage being
        // done.
        Assert.True(reserved > 1000);

        var before = target.activeCharaVarStatusRef.health;
        // The second hit would reach the whole, so it brings nothing; the last one brings the rest.
        Assert.Equal(
            DamageReactionType.Damaged,
            sender.blows.SendNormalDamage(0.6f, target, 0, isImmortalDamage: true, isLastHitInAction: false, 1)
        );
        // Shares are cut to whole numbers, not rounded: a reserve of 1001 gives 600 for a share of
        // 0.6.
        Assert.Equal((int)(reserved * 0.6f), before - target.activeCharaVarStatusRef.health);
        sender.blows.SendNormalDamage(0.5f, target, 0, isImmortalDamage: true, isLastHitInAction: false, 1);
        Assert.Equal((int)(reserved * 0.6f), before - target.activeCharaVarStatusRef.health);
        // The ratio of 0.1 doesn't count here, because the last hit brings whatever is still open.
        // With a reserve of 1001 and 600 already sent, that is 401, so nothing is lost to the
        // cutting of fractions.
        sender.blows.SendNormalDamage(0.1f, target, 0, isImmortalDamage: false, isLastHitInAction: true, 1);
        Assert.Equal(reserved, before - target.activeCharaVarStatusRef.health);
        // The hit that brought nothing still counts for the combo, hence three hits, while the
        // combo's damage is the plain reserve.
        Assert.Equal((3, reserved), (target.blows.comboCount, target.blows.comboDamage));
    }

    [Fact]
    public void OnlyDamageThatMayKillKills()
    {
        var status = Enemy.status;
        // Immortal damage stops at 1 health, however large it is.
        Assert.Equal(DamageReactionType.Damaged, status.health.ReceiveDamage(int.MaxValue, 0, isImmortalDamage: true, Player));
        Assert.Equal(1, status.varCharaStatus[0].health);
        // One use of the protection: the next 500 would kill a fighter with 1 health but are
        // survived, and the same blow after that is deadly.
        status.condVariationMgr.AddEnhancement(CharacterEnhancement.Count_Immortal, new ConditionElement(0, 1), 0);
        Assert.Equal(DamageReactionType.Damaged, status.health.ReceiveDamage(500, 0, isImmortalDamage: false, Player));
        Assert.Equal(DamageReactionType.Dead, status.health.ReceiveDamage(500, 0, isImmortalDamage: false, Player));
        Assert.Equal(DeathCause.NormalDamage, status.varCharaStatus[0].deathCause);
        // The other two fighters fall in turn. The death of the last one is answered with
        // DeadFinish instead of Dead, which tells the caller that the whole team is down.
        status.health.ReceiveDamage(int.MaxValue, 1, isImmortalDamage: false, Player);
        Assert.Equal(DamageReactionType.DeadFinish, status.health.ReceiveDamage(int.MaxValue, 2, isImmortalDamage: false, Player));
    }

    [Fact]
    public void AnAilmentGivesWayToOneAtLeastAsStrong()
    {
        (int Rank, int Time, bool Accepted)[] cases =
        [
            (1, 8, true),
            (1, 5, false),
            (0, 99, false),
            (1, 8, true),
            (1, -1, false),
            (2, 1, true),
        ];
        // The cases build on each other, as each meets the ailment left by the last accepted one.
        // Against (1, 8), the same rank with 5 is too short and rank 0 too weak even with 99,
        // while an equal (1, 8) is taken. Rank 2 wins although its time is just 1.
        foreach (var (rank, time, accepted) in cases)
            Assert.Equal(
                accepted,
                Player.status.condVariationMgr.AddAilment(CharacterAilment.Paralyze, new ConditionElement(rank, time), 0)
            );
        // The stronger ailment replaces the weaker one, so a single icon remains, with the new
        // rank.
        var icon = Assert.Single(Player.status.varCharaStatus[0].statusIcons);
        Assert.Equal(2, icon.rank);

        // Running out and being removed are two steps. The ailment had a time of 1 and has now
        // used it up, yet it is still reported until ClearExpired takes it and its icon away.
        Player.status.UpdateVariation(1);
        Assert.True(Player.status.condVariationMgr.HasAilment(CharacterAilment.Paralyze, 0));
        Player.status.condVariationMgr.ClearExpired();
        Assert.False(Player.status.condVariationMgr.HasAilment(CharacterAilment.Paralyze, 0));
        Assert.Empty(Player.status.varCharaStatus[0].statusIcons);
    }

    [Fact]
    public void EachAilmentHasWordsAndProtectionsOfItsOwnKind()
    {
        // Goes through the numbers below _Num, so a newly added ailment is checked without a
        // change here. One without a kind would give null and throw in the checks that follow.
        var kinds = Enumerable
            .Range(0, (int)CharacterAilment._Num)
            .Select(static number => AilmentKind.Of((CharacterAilment)number)!)
            .ToList();
        // Each rank has its own number. They must not run on into those of the next ailment.
        Assert.Distinct(kinds.SelectMany(static kind => Enumerable.Range((int)kind.Words, kind.Ranks)));
        // A Protection of _Num means that there is none, so those kinds are left out.
        // CountedProtection has no such exception.
        foreach (var kind in kinds.Where(static kind => kind.Protection != CharacterEnhancement._Num))
            Assert.False(kind.Protection.IsCountEnhancement(), $"{kind.Protection} would be used up. It belongs before IgnoreImmortal.");
        foreach (var kind in kinds)
            Assert.True(
                kind.CountedProtection.IsCountEnhancement(),
                $"{kind.CountedProtection} would last. It belongs after IgnoreImmortal."
            );
    }

    /// <summary>The same fight again, with and without it.</summary>
    [Fact]
    public void EachAilmentChangesAFight()
    {
        var usual = Fight(null);
        for (var ailment = CharacterAilment.Paralyze; ailment < CharacterAilment._Num; ailment++)
            Assert.False(usual.SequenceEqual(Fight(ailment)), $"{ailment} changes nothing.");

        // Plays one fight with fixed bots and returns the health of both teams, the sender's
        // first. As nothing else differs between two calls, a different list can come only from
        // the ailment.
        static List<float> Fight(CharacterAilment? ailment)
        {
            const int Certain = 1_000_000,
                Long = 100;
            var session = InRound(new PlainBot(1), new PlainBot(2));
            var (sender, target) = (session.Manager.playerTeam, session.Manager.enemyTeam);
            // Both branches must use up the same number of draws. Without the spare draw in the
            // usual fight, all later random numbers would be shifted, and even an ailment without
            // effect would seem to change the fight.
            if (ailment is { } kind)
                sender.status.SendHitAilment(0, target.status, target.activeCharaIndex, kind, Certain, rank: 2);
            else
                // Whether an ailment lands is drawn, too.
                target.battleRandomObj.Next(0, Certain);
            while (session.PhaseCounter < Long && !session.HasEnded)
                session.Step(BattleManager.TickTime);
            return [.. sender.status.varCharaStatus.Concat(target.status.varCharaStatus).Select(static fighter => fighter.health)];
        }
    }

    [Fact]
    public void ABuffCountsWhileItsConditionHoldsAndEndsWithIt()
    {
        var status = Player.status;
        var attack = status.activeCharaStatusRef.status.atk;
        var buff = new VariationElement
        {
            status = new CharaStatusPack.SStatus { strikeAtk = 1000, shotAtk = 1000 },
            abilityId = 5,
            expireConditionFlag = ConditionFlagContext.Or(ConditionFlag.Bit(Condition.ArtsStrike)),
        };
        Assert.True(status.variationMgr.AddElement(buff, 0, combinableCount: 1));
        // A combinableCount of 1 allows one element of ability 5, so the second is refused and
        // can't blur the sums below.
        Assert.False(status.variationMgr.AddElement(new VariationElement { status = new(), abilityId = 5 }, 0, combinableCount: 1));

        // The buff is already in the list but its condition isn't met, so the attack is still the
        // bare one.
        Assert.Equal(attack, AttackAfter(0));
        var withArts = AttackAfter(ConditionFlag.Bit(Condition.ArtsStrike));
        // Reserving the damage under the condition uses the buff up, and the update drops it.
        // Setting the same flag again then no longer brings it back.
        status.blows.OnReserveDamage();
        status.UpdateVariation(0);
        // Both values are read under the same flag, so anything else the flag does to the attack
        // cancels out and the buff's 1000 remain. The tolerance is for float rounding.
        Assert.Equal(1000, withArts - AttackAfter(ConditionFlag.Bit(Condition.ArtsStrike)), 0.5f);

        // The attack is recalculated only in this order: set the flag, mark what it affects, apply
        // the marks, finish. Read any earlier, the value would still belong to the previous
        // condition.
        float AttackAfter(ulong condition)
        {
            status.SetConditionFlag(condition);
            status.CheckAndMarkVariation();
            status.ApplyMarkedVariation();
            status.OnAfterApplyVariation();
            return status.activeCharaStatusRef.status.atk;
        }
    }

    [Fact]
    public void CardsGoRoundAndTheHighestEmptySlotIsFilledFirst()
    {
        var status = Player.status;
        // Taken once and read again after each draw, so the hand has to be changed in place.
        var hand = status.varTeamStatus.artsCardHandIndexes;
        Assert.DoesNotContain(-1, hand);
        for (var i = 0; i < 100; i++)
        {
            status.hand.ConsumeArtsCardHand(1);
            status.hand.ConsumeArtsCardHand(3);
            status.hand.DrawArtsCard(ArtsCardDrawSituationFlag.OnInitialDraw);
            // One draw for two gaps: slot 3 is filled and slot 1 stays at -1 until the next draw.
            Assert.True(hand is [_, -1, _, >= 0]);
            status.hand.DrawArtsCard(ArtsCardDrawSituationFlag.OnInitialDraw);
            // The four slots and the queue must together still name five different cards. A card
            // lost on its way round would leave four.
            Assert.Equal(5, hand.Concat(status.varTeamStatus.nextArtsCardIndexQueue).Distinct().Count());
        }
    }

    /// <summary>Hiding the picture, too, has been tried: then all cards look the same, and a choice is a mere guess.</summary>
    [Fact]
    public void ACardFaceDownKeepsThePictureOfItsAbility()
    {
        var (status, hand) = (Player.status, Player.status.hand);
        // The loop variable is a reference into the deck, so the assignment reaches the cards
        // themselves.
        foreach (ref var card in status.varTeamStatus.artsCardDeck.AsSpan())
            card.subcategory = (int)ArtsAbilityIconType.Support;
        status.condVariationMgr.AddAilment(TeamAilment.ClosedCard, new ConditionElement(0, 9));
        Assert.Equal((false, (int)ArtsAbilityIconType.Support), (hand.GetArtsCardHand(0).isOpened, hand.GetArtsCardHand(0).subcategory));
        // A disguised card no longer stands for an ability, so its picture is gone and -1 is
        // returned.
        hand.DisguiseArtsCardHand(0, ArtsType.Shot);
        Assert.Equal(-1, hand.GetArtsCardHand(0).subcategory);
    }

    [Fact]
    public void AChangeThrowsAnUltimateCardAway()
    {
        Player.status.hand.DisguiseArtsCardHand(0, ArtsType._Ultimate);
        Player.StartCharaChange(1, ChangeType.Normal, playsActions: false);
        // The emptied slot holds -1 and isn't refilled by the change itself, so three of four
        // cards are left.
        Assert.Equal((-1, 3), (Player.status.varTeamStatus.artsCardHandIndexes[0], Player.status.hand.GetArtsCardHandCount()));
    }

    [Fact]
    public void ChangesKeepTheOrderOfTheTeam()
    {
        Player.StartCharaChange(2, ChangeType.Normal, playsActions: false);
        Assert.Equal([2, 1, 0], Player.teamFormIndexQueue);
        Player.StartCharaChange(1, ChangeType.Normal, playsActions: false);
        // The newcomer takes the front and the one who leaves takes the newcomer's place: [2, 1,
        // 0] becomes [1, 2, 0], and fighter 0 stays where it is.
        Assert.Equal([1, 2, 0], Player.teamFormIndexQueue);
        Assert.True(Player.status.gauges.HasCoolTime(2));
        Player.status.health.ReceiveDamage(int.MaxValue, 0, isImmortalDamage: false, Enemy);
        Player.status.health.ReceiveDamage(int.MaxValue, 1, isImmortalDamage: false, Enemy);
        // With 0 and 1 dead, 2 is the only one left and has to come in, although it was still
        // cooling down a moment ago.
        Player.DeadCharaChange(entryAction: false);
        Assert.Equal([2, 1, 0], Player.teamFormIndexQueue);
        Assert.Equal(2, Player.activeCharaIndex);
    }

    [Fact]
    public void ATeamsHashIsMadeOfFourteenBytes()
    {
        Span<byte> record = stackalloc byte[14];
        TeamManager.WriteStatusRecord(record, [3, -1, 0, 12], 57.9f, 100, 2, 5);
        // The four card indexes take a byte each, with -1 as FF. Then 57.9 is cut to 57 (3900),
        // and 100 (6400) and 2 (0200) follow in two bytes each and 5 in four, lowest byte first.
        // Both machines must write the very same bytes for their hashes to agree.
        Assert.Equal("03FF000C39006400020005000000", Convert.ToHexString(record));
    }

    [Fact]
    public void ArtsComeFromTheMasterTablesAtTheirLevel()
    {
        var master = new OriginalMasterData();
        // Both arts point to level table 3. Arts 8 leaves out its ability and has an attack type
        // of 3, which is read as None below.
        master.character_arts_spec_master.Setting(
            """{"data_":[{"arts_id_":7,"arts_name_id_":9,"arts_level_table_id_":3,"arts_ability_id_":70,"attack_type_":1,"attack_attribute_":2},{"arts_id_":8,"arts_level_table_id_":3,"attack_type_":3}]}"""
        );
        master.character_arts_level_table.Setting(
            """{"data_":[{"character_arts_level_table_id_":3,"table_":[{"arts_level_":1,"power_":100},{"arts_level_":2,"power_":130,"critical_":5,"cost_":30}]}]}"""
        );
        Assert.Equal(
            new SArtsParams
            {
                nameId = 9,
                abilityId = 70,
                attackParamType = AttackParameterType.Shot,
                attackAttribute = AttackAttribute.Shock,
                power = 130,
                critical = 5,
                cost = 30,
                artsGroupIdForAbility = 0,
            },
            MasterContent.GetArtsParamFromMaster(master, 7, 2)
        );
        // Level 9 has no row: the power falls back to 0, but what belongs to the arts itself, such
        // as ability 70, is still filled in.
        Assert.Equal(
            (0, 70),
            (MasterContent.GetArtsParamFromMaster(master, 7, 9).power, MasterContent.GetArtsParamFromMaster(master, 7, 9).abilityId)
        );
        Assert.Equal(AttackParameterType.None, MasterContent.GetArtsParamFromMaster(master, 8, 1).attackParamType);
        Assert.Equal(new SArtsParams(), MasterContent.GetArtsParamFromMaster(master, -1, 1));
    }

    /// <summary>
    /// The numbers are the cosine and sine of 25 degrees, the furthest a direction may lean from
    /// its nearest axis. (-40, 50) leans about 39 degrees from the vertical and is pulled back to
    /// 25. An exact diagonal goes to the horizontal, and a drag of 20 is too short to count.
    /// </summary>
    [Theory]
    [InlineData(20, 0, 0, 0)]
    [InlineData(0, 60, 0, 1)]
    [InlineData(40, 40, 0.906308f, 0.422618f)]
    [InlineData(-40, 50, -0.422618f, 0.906308f)]
    [InlineData(-40, -40, -0.906308f, -0.422618f)]
    public void DragsKeepAwayFromTheDiagonals(float x, float y, float moveX, float moveY)
    {
        var move = LocalPlayerController.MoveOf(new(x, y));
        Assert.Equal((moveX, moveY), (MathF.Round(move.X, 6), MathF.Round(move.Y, 6)));
    }

    /// <summary>
    /// Steps a battle between teams 1 and 2 until its phase counter reaches 2. The teams are the
    /// same in every call, which lets two fights be compared.
    /// </summary>
    internal static BattleSession InRound(IPhaseInputSource? player = null, IPhaseInputSource? enemy = null)
    {
        var session = BattleSession.Create(
            PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2)),
            PlainFighters.Content,
            new PlainField(),
            player,
            enemy
        );
        while (session.PhaseCounter < 2)
            session.Step(BattleManager.TickTime);
        return session;
    }
}
