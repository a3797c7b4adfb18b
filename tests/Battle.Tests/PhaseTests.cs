/*
 * Tests how two actions of one phase are judged against each other, and what that costs the teams.
 * The tables Meetings and Contests feed the theories: the first goes through a whole
 * SequenceManager, the second asks PhaseReferee alone. InRound steps a battle until its phases are
 * running, and Play then puts two actions in place and has the result made at once, without
 * stepping further. The card test instead lets the session run until a condition shows the
 * outcome.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using static Vortan.Battle.Actors.HitResult.Type;
using Attack = Vortan.Battle.Sequence.AttackInfo;

namespace Vortan.Battle.Tests;

public class PhaseTests
{
    /// <summary>
    /// The same instances serve many rows and, where equals meet, both sides at once.
    /// </summary>
    private static readonly PhaseAction idle = new(),
        strike = Attacks(Attack.Type.Strike),
        shot = Attacks(Attack.Type.Projectile),
        area = Attacks(Attack.Type.Area),
        tap = Attacks(Attack.Type.TapStrike, Attack.Category.TapAction);

    /// <summary>Own action, opponent's action, what comes of both attacks. Each row is also played the other way round.</summary>
    public static TheoryData<string, PhaseAction, PhaseAction, HitResult.Type, HitResult.Type> Meetings =>
        new()
        {
            { "an open target is hit", strike, idle, Hit, None },
            { "a strike goes before a shot", strike, shot, Hit, Clash },
            { "equal strikes clash", strike, strike, Clash, Clash },
            { "equal taps crash", tap, tap, Clash, Clash },
            { "equal shots cancel each other", shot, shot, Clash, Clash },
            { "equal areas hit both", area, area, Hit, Hit },
            { "special arts go before normal ones", Attacks(Attack.Type.Projectile, Attack.Category.SpecialArts), shot, Hit, Clash },
            { "a guard holds", strike, Defends(DefenseInfo.Type.Guard), Guard, None },
            {
                "a guard against shots does not hold a strike",
                strike,
                Defends(DefenseInfo.Type.Guard, Attack.TypeFlag.Projectile),
                Hit,
                None
            },
            { "a dodge lets it pass", strike, Defends(DefenseInfo.Type.Dodge), Miss, None },
            {
                "some attacks find the one who dodges",
                Attacks(Attack.Type.Strike, breaksDodge: true),
                Defends(DefenseInfo.Type.Dodge),
                Hit,
                None
            },
            { "out of reach", Attacks(Attack.Type.Strike, reach: Distance.StateFlag.Far), idle, Miss, None },
            { "beside the target", Attacks(Attack.Type.Strike, width: Side.StateFlag.Left), idle, Miss, None },
            { "armour takes the blow and strikes back", strike, Attacks(Attack.Type.Projectile, armor: true), Hit, Hit },
            { "a shot is swallowed", shot, Defends(DefenseInfo.Type.Drain), Drain, None },
        };

    [Theory]
    [MemberData(nameof(Meetings))]
    public void ActionsMeet(string meeting, PhaseAction own, PhaseAction other, HitResult.Type ownResult, HitResult.Type otherResult)
    {
        // The flag is set for both sides, so either action may be an attack whichever way round
        // the row is played.
        var sequencer = InRound().Manager.sequenceManager;
        foreach (var info in new[] { sequencer.playerInfo, sequencer.enemyInfo })
            info.isAttackSequence = true;
        Play(sequencer, own, other);
        // The name of the row is part of both tuples only so that a failure tells which meeting
        // went wrong.
        Assert.Equal(
            (meeting, ownResult, otherResult),
            (meeting, sequencer.phaseResult.playerActions[0].hitResult, sequencer.phaseResult.enemyAction.hitResult)
        );
        // The actions change sides and so do the expected results: a strike against a shot gives
        // Hit and Clash first, then Clash and Hit. The same sequencer is used again, so the second
        // result must not depend on the first.
        Play(sequencer, other, own);
        Assert.Equal(
            (meeting, otherResult, ownResult),
            (meeting, sequencer.phaseResult.playerActions[0].hitResult, sequencer.phaseResult.enemyAction.hitResult)
        );
    }

    /// <summary>Own attack, the other one, and whether each hits: for the side with the initiative, and for the other.</summary>
    public static TheoryData<string, Attack, Attack, bool, bool> Contests
    {
        get
        {
            // Rows state only what matters to them; with intensity 1 and NormalArts on both sides,
            // the type alone is left to decide.
            Attack Of(Attack.Type type, float intensity = 1, Attack.Category category = Attack.Category.NormalArts) =>
                new()
                {
                    type = type,
                    intensity = intensity,
                    category = category,
                };
            // The two results are independent: equal areas give true and true, equal shots false
            // and false. Equal extra areas are the row where the initiative decides, giving true
            // to the side that has it and false to the other.
            return new()
            {
                { "a strike beats an area", Of(Attack.Type.Strike), Of(Attack.Type.Area), true, false },
                {
                    "the kind goes before the category",
                    Of(Attack.Type.TapStrike, category: Attack.Category.TapAction),
                    Of(Attack.Type.Projectile, category: Attack.Category.UltimateArts),
                    true,
                    false
                },
                { "among equals the stronger one", Of(Attack.Type.Projectile, 2), Of(Attack.Type.Projectile), true, false },
                { "equal areas both come through", Of(Attack.Type.Area), Of(Attack.Type.Area), true, true },
                { "of equal extra areas the first", Of(Attack.Type.AreaExtra), Of(Attack.Type.AreaExtra), true, false },
                { "equal shots both fail", Of(Attack.Type.Projectile), Of(Attack.Type.Projectile), false, false },
            };
        }
    }

    /// <summary>
    /// The referee is asked once from each side, with the attacks exchanged and the initiative
    /// reversed, because one answer does not imply the other.
    /// </summary>
    [Theory]
    [MemberData(nameof(Contests))]
    public void AttacksMeet(string contest, Attack own, Attack other, bool ownWins, bool otherWins) =>
        Assert.Equal(
            (contest, ownWins, otherWins),
            (contest, PhaseReferee.Wins(own, other, hasInitiative: true), PhaseReferee.Wins(other, own, hasInitiative: false))
        );

    [Fact]
    public void EvadingCostsVanishAndWorksOnlyWithIt()
    {
        var battle = InRound().Manager;
        // Only the player attacks in this test; the dodge is the enemy's.
        battle.sequenceManager.playerInfo.isAttackSequence = true;
        Play(battle.sequenceManager, strike, Defends(DefenseInfo.Type.Dodge));
        // With enough gauge the enemy's dodge becomes the vanish action and is marked as consuming
        // the gauge.
        var evaded = battle.sequenceManager.phaseResult.enemyAction;
        Assert.Equal((battle.param.rightVanishActionName, true), (evaded.actionName, evaded.isConsumeVanishGauge));
        // The gauge is emptied by hand, since making a result directly does not run the phase that
        // follows. The same dodge then fails and the strike hits.
        battle.enemyTeam.status.gauges.SpendVanish();
        Play(battle.sequenceManager, strike, Defends(DefenseInfo.Type.Dodge));
        Assert.Equal(Hit, battle.sequenceManager.phaseResult.playerActions[0].hitResult);
    }

    /// <summary>A blow that comes first ends what the other one was about to do: card and energy are gone.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void ACardIsPaidWhetherItStrikesOrNot(bool isStruck)
    {
        const int slot = 0;
        var session = InRound();
        var team = session.Manager.playerTeam;
        // Turns the card in the slot into a special art, so the test does not depend on what was
        // dealt.
        team.status.hand.DisguiseArtsCardHand(slot, ArtsType.Special);
        // Both are noted before the reservation, so a payment at any later moment counts. The card
        // is remembered by its index in the deck, because the slot may hold another card
        // afterwards.
        var (card, energy) = (team.status.hand.GetArtsCardHand(slot).indexInDeck, team.status.varTeamStatus.energy);
        Assert.True(team.arts.ReserveArtsSlot(slot));
        // The opponent's attack is requested after the card has been reserved, so both are under
        // way in the same battle.
        if (isStruck)
            team.OpponentTeam.RequestActionTrigger(Trigger.Type.Attack);
        // The player's own condition ends the wait: Damage when the blow came first, AttackHit
        // when the card struck.
        while (!team.status.currentConditionFlag.Has(isStruck ? Condition.Damage : Condition.AttackHit))
            session.Step(BattleManager.TickTime);
        Assert.True(team.status.varTeamStatus.energy < energy);
        // -1 means that no card with this deck index is in the hand.
        Assert.Equal(-1, team.status.hand.FindArtsCardInHand(card));
    }

    /// <summary>
    /// Overwrites whatever actions the two sides had; the caller reads the outcome from
    /// phaseResult.
    /// </summary>
    private static void Play(SequenceManager sequencer, PhaseAction own, PhaseAction other)
    {
        (sequencer.playerInfo.action, sequencer.enemyInfo.action) = (own, other);
        sequencer.MakeResult();
    }

    /// <summary>
    /// A battle of plain fighters, stepped until PhaseCounter reaches 2, so that the tests start
    /// from running phases and not from the opening.
    /// </summary>
    private static BattleSession InRound()
    {
        var session = BattleSession.Create(
            PlainFighters.Versus(PlainFighters.Team(1, 1), PlainFighters.Team(2, 1)),
            PlainFighters.Content,
            new PlainField()
        );
        while (session.PhaseCounter < 2)
            session.Step(BattleManager.TickTime);
        return session;
    }

    /// <summary>
    /// By default the attack reaches every distance and side, so a row must narrow reach or width
    /// to make it miss. Armour, when asked for, answers all types, attributes and categories;
    /// without it armorInfo is null.
    /// </summary>
    internal static PhaseAction Attacks(
        Attack.Type type,
        Attack.Category category = Attack.Category.NormalArts,
        bool breaksDodge = false,
        bool armor = false,
        Distance.StateFlag reach = Distance.StateFlag.All,
        Side.StateFlag width = Side.StateFlag.All
    ) =>
        new()
        {
            actionType = PhaseAction.ActionType.Attack,
            armor = armor,
            armorInfo = armor
                ? new ArmorInfo
                {
                    targetType = Attack.TypeFlag.All,
                    targetAttribute = Attack.AttributeFlag.All,
                    targetCategory = Attack.CategoryFlag.All,
                }
                : null,
            attackInfo = new Attack
            {
                type = type,
                category = category,
                intensity = 1,
                hitDistanceFlag = reach,
                width = width,
                isBreakDodge = breaksDodge,
            },
        };

    /// <summary>
    /// Attribute and category always match, so only the type given in against can let an attack
    /// through: a guard against Projectile does not hold a Strike.
    /// </summary>
    internal static PhaseAction Defends(DefenseInfo.Type type, Attack.TypeFlag against = Attack.TypeFlag.All) =>
        new()
        {
            actionType = PhaseAction.ActionType.Defense,
            defenseInfo = new DefenseInfo
            {
                type = type,
                targetType = against,
                targetAttribute = Attack.AttributeFlag.All,
                targetCategory = Attack.CategoryFlag.All,
            },
        };
}
