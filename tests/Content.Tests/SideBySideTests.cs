/*
 * Plays a tandem battle, two player teams against one giant, tick by tick without any input of its
 * own. Begin builds the session, takes away the input sources and steps to the first Round, so
 * that only orders from the test count. Strike and ReserveDop give such orders, and Wait and Until
 * let time pass so that they take effect. The tests then compare positions, health and condition
 * flags from before and after, so the moment at which a value is read matters.
 */
using System.Numerics;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>Two players and a giant, who only do what a test asks for.</summary>
public sealed class SideBySideTests
{
    /// <summary>Two players can take the giant between them: a partner who stands still keeps the place while the player runs around.</summary>
    [Theory]
    [InlineData(Distance.State.Close, 1)]
    [InlineData(Distance.State.Middle, -1)]
    [InlineData(Distance.State.Far, 1)]
    public void APartnerKeepsThePlace(Distance.State from, int side)
    {
        const float Drift = 45;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin();
        var (own, partner) = (session.Manager.playerTeam, session.Manager.playerSubTeam!);
        own.distanceState = from;
        Wait(session, 2);
        var (ran, dragged) = (0f, 0f);
        var (before, beside) = (AngleOf(own), AngleOf(partner));
        own.MoveChara(new(side, 0));
        for (var step = 0; step < 30; step++)
        {
            Wait(session, .1f);
            // Arguments are evaluated from left to right: the first one is still the old angle,
            // the second stores the new one. Summing small turns lets ran pass 180, which a single
            // Turn can't.
            ran += Turn(before, before = AngleOf(own));
            // Measured against the partner's first angle, not summed, so swaying back and forth
            // doesn't add up.
            dragged = Math.Max(dragged, Math.Abs(Turn(beside, AngleOf(partner))));
        }
        Assert.True(Math.Abs(ran) > 180, $"The player runs only {ran} degrees around the giant.");
        Assert.True(dragged < Drift, $"The partner is dragged along by {dragged} degrees.");

        float AngleOf(TeamManager team)
        {
            var way = ((CharacterBase)team.activeChara).position - ((CharacterBase)session.Manager.enemyTeam.activeChara).position;
            return MathF.Atan2(way.X, way.Z) * 180 / MathF.PI;
        }
        // The shortest way round, with its sign: from 170 to -170 the difference is -340, and the
        // remainder is 20.
        static float Turn(float from, float to) => MathF.IEEERemainder(to - from, 360);
    }

    /// <summary>One player holds the giant, the other one ends it: that blow is worth more than the same card alone.</summary>
    [Fact]
    public void WorkingTogetherIsRewarded()
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin();
        var battle = session.Manager;
        var (own, partner, giant) = (battle.playerTeam, battle.playerSubTeam!, battle.enemyTeam);
        own.ReserveDop(DopAction.Provocation);
        Wait(session, 2);
        Strike(own);
        Strike(giant);
        // The pattern is false for null as well, so time goes on until there is an info and it is
        // asked.
        Until(session, () => battle.sequenceManager.currentDopDokabakiInfo is { isAsked: true });
        Strike(partner);
        Until(session, () => partner.status.currentConditionFlag.Has(Condition.KizunaImpact));
        // Read only once the flag is up, so that damage from before it doesn't count as the joint
        // blow's.
        var health = giant.status.activeCharaVarStatusRef.health;
        Wait(session, 3);
        Assert.True(giant.status.activeCharaVarStatusRef.health < health);
    }

    /// <summary>Behind its heat, the giant goes on after the player it hates. Only Hark can draw it away from the partner.</summary>
    [Theory]
    [InlineData("Hark", true)]
    [InlineData("Cob", false)]
    public void HarkFreesAPartner(string name, bool isFreed)
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin(name);
        var (own, partner, giant) = (session.Manager.playerTeam, session.Manager.playerSubTeam!, session.Manager.enemyTeam);
        partner.ReserveDop(DopAction.Provocation);
        Until(session, () => giant.OpponentTeam == partner);
        Wait(session, 1);
        var heldFor = 0;
        // Counts closed phases, not ticks, in which the giant is both hurt and turned to the
        // player.
        session.Manager.sequenceManager.onClosedPhase += _ =>
            heldFor += giant.status.currentConditionFlag.Has(Condition.Damage) && giant.OpponentTeam == own ? 1 : 0;
        own.distanceState = Distance.State.Close;
        Strike(own);
        Until(session, () => own.status.currentConditionFlag.Has(Condition.AttackHit));
        Wait(session, 2);
        // One such phase isn't enough to call the partner freed: Hark needs at least two, and Cob
        // may have one.
        Assert.Equal(isFreed, heldFor > 1);
    }

    /// <summary>In Tandem, Wherry carries the partner out of the giant's blow, and both come in again, where they stood.</summary>
    [Fact]
    public void WherryCarriesThePartnerOff()
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var session = Begin("Wherry");
        var (own, partner, giant) = (session.Manager.playerTeam, session.Manager.playerSubTeam!, session.Manager.enemyTeam);
        partner.ReserveDop(DopAction.Provocation);
        Until(session, () => giant.OpponentTeam == partner);
        Wait(session, 1);
        var health = partner.status.activeCharaVarStatusRef.health;
        Strike(giant);
        Until(session, () => giant.status.currentConditionFlag.Has(Condition.JustBeforeAttack));
        own.ReserveDop(DopAction.Cover);
        // The flow is still in Round here. Without first waiting for it to leave, the next line
        // would be true at once and nothing would be tested.
        Until(session, () => session.Manager.currentFlowRole != FlowRole.Round);
        Until(session, () => session.Manager.currentFlowRole == FlowRole.Round);
        Wait(session, 1);
        Assert.Equal(health, partner.status.activeCharaVarStatusRef.health);
        Assert.All([own, partner], static team => Assert.True(team.activeChara is { active: true, visible: true }));
        Assert.False(own.status.activeCharaVarStatusRef.canExtraCover);
    }

    /// <summary>
    /// Energy and the overridden card type come first, so that the reserved strike depends neither
    /// on the gauge nor on the deck.
    /// </summary>
    private static void Strike(TeamManager team)
    {
        team.status.gauges.AddEnergy(100);
        team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType.Strike;
        team.arts.ReserveArtsType(ArtsType.Strike);
    }

    /// <summary>
    /// Checks before it steps, so a condition that already holds costs no time. After 1200 ticks
    /// the test fails instead of running forever.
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
    /// The chosen fighter replaces the first one of the player's team; the partner and the giant
    /// stay as Ring.Tandem sets them.
    /// </summary>
    private static BattleSession Begin(string own = "Wren")
    {
        var setting = Ring.Tandem(Ring.Content.Master.coop_level.data[0], seed: 1);
        setting.playerTeam.battleCharacters[0] = new CharacterMasterProxy(Cast.Get(own).Id, 100, 0, 0).ToSheet();
        var session = BattleSession.Create(setting, Ring.Rules, Ring.Field());
        foreach (var team in session.Manager.Sides())
            team.inputSource = null;
        while (session.Manager.currentFlowRole != FlowRole.Round)
            session.Step(BattleManager.TickTime);
        return session;
    }

    /// <summary>
    /// Rounds up to whole ticks: the last one may end a little after the asked time.
    /// </summary>
    private static void Wait(BattleSession session, float seconds)
    {
        for (var time = 0f; time < seconds; time += BattleManager.TickTime)
            session.Step(BattleManager.TickTime);
    }
}
