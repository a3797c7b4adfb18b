/*
 * Takes a battle of two player teams against one giant through its moments, as named stops that a
 * visitor runs. BeginTandem or EnterTandem starts a fresh fight; a stop that calls neither,
 * directly or through Fell, goes on with the battle that the stop before it left, so the order of
 * the list matters. The helpers reserve attacks and then step the battle with Until to the wanted
 * state. The teams are read from the running battle through Ring, so one must be loaded first.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Data.Master;
using Vortan.Game.Battle;
using Vortan.Game.Shell;

namespace Vortan.Tour;

// What two players and their opponent do to each other.
public static partial class BattleStops
{
    private static TeamManager Partner => Ring.Battle.playerSubTeam!;
    private static TeamManager Giant => Ring.Battle.enemyTeam;

    private static TeamManager Own => Ring.Battle.playerTeam;

    public static IEnumerable<Stop> Tandem =>
        [
            new(
                "watched-double-rush",
                v =>
                {
                    BeginTandem(v);
                    // SkipIntro has taken the input source only from the giant, so the partner's
                    // has to go here, or the computer would act between the steps.
                    Partner.inputSource = null;
                    RushTogether(v);
                }
            ),
            new("tandem-entrance", v => EnterTandem(v, stage: 12, own: 4, partner: 8)),
            new(
                "tandem-begin",
                v =>
                {
                    BeginTandem(v);
                    Partner.inputSource = null;
                    v.Frames(50);
                }
            ),
            new(
                "tandem-taunt",
                v =>
                {
                    Draw(v, Own);
                    v.Frames(24);
                }
            ),
            new(
                "tandem-called",
                v =>
                {
                    Draw(v, Partner);
                    // Draw returns once the giant has turned, while the taunt itself may still be
                    // running, so the strike waits for everybody to stand still.
                    Rest(v);
                    Strike(Giant);
                    // The giant faces the partner since Draw, so the blow shows itself in the
                    // partner's condition, not in the own team's.
                    Until(v, _ => Partner.status.currentConditionFlag.Has(Condition.Damage));
                    v.Frames(3);
                }
            ),
            new(
                "tandem-covered",
                v =>
                {
                    Own.ReserveDop(DopAction.Cover);
                    Until(v, _ => Own.status.HasDopCoolTime(DopAction.Cover));
                    v.Frames(14);
                }
            ),
            new(
                "tandem-broken",
                v =>
                {
                    Rest(v);
                    Giant.status.SubDopEnemyHeat(float.MaxValue);
                    Heat(v, DopEnemyHeatState.Cooleddown, 16);
                }
            ),
            new(
                "tandem-linked",
                v =>
                {
                    Play(v, ArtsType.Special);
                    Ring.Battle.chainPoints.AddDopChainPoint(65);
                    Ring.Battle.chainPoints.ResetDopChainablePhaseTimer();
                    v.Frames(20);
                }
            ),
            new(
                "tandem-burst",
                v =>
                {
                    Rest(v);
                    // Taking away a negative amount adds it: minus 1e9 raises the heat by 1e9.
                    Giant.status.SubDopEnemyHeat(-1e9f);
                    Giant.status.SetDopEnemyHeatState(DopEnemyHeatState.Inflamed);
                    Heat(v, DopEnemyHeatState.Heated, 12);
                }
            ),
            new(
                "tandem-partner-holds",
                v =>
                {
                    Hold(v, Partner);
                    Strike(Own);
                    v.Frames(8);
                }
            ),
            new(
                "tandem-held",
                v =>
                {
                    // The partner's clash must be over first, since Hold ends by waiting for an
                    // asked clash, and the old one would satisfy it too.
                    Until(v, b => b.sequenceManager.currentDopDokabakiInfo == null);
                    Hold(v, Own);
                }
            ),
            new(
                "tandem-decided",
                v =>
                {
                    Strike(Partner);
                    Until(v, b => b.sequenceManager.currentDopDokabakiInfo == null);
                    v.Frames(20);
                }
            ),
            new(
                "tandem-double",
                v =>
                {
                    Rest(v);
                    RushTogether(v);
                    Until(v, b => b.comboModeManager.isInput);
                    v.Frames(30);
                }
            ),
            new(
                "tandem-together",
                v =>
                {
                    Ring.Battle.comboModeManager.SelectCard(0);
                    // A closed input alone could belong to a step before the attack, so the wait
                    // also needs an acting fighter, and one from the partner's team.
                    Until(v, b => b.comboModeManager is { isInput: false, actionChara: { } acting } && acting.teamManager == Partner);
                    v.Frames(16);
                }
            ),
            new(
                "tandem-down",
                v =>
                {
                    Draw(v, Own);
                    Rest(v);
                    Own.status.activeCharaVarStatusRef.health = 1;
                    Strike(Giant);
                    // The flow may still be in Round before the blow lands, so the fall is awaited
                    // first; the second wait then means the round that goes on without him.
                    Until(v, _ => Own.IsActiveCharaOut);
                    Until(v, b => b.currentFlowRole == FlowRole.Round);
                    v.Frames(60);
                }
            ),
            new(
                "tandem-won",
                v =>
                {
                    Giant.status.activeCharaVarStatusRef.health = 1;
                    Giant.status.SubDopEnemyHeat(float.MaxValue);
                    // The partner has stood without input since tandem-begin and the own fighter
                    // is down, so the partner's computer has to deal the last blow.
                    Partner.inputSource = Partner.aiController;
                    Until(v, b => b.currentFlowRole == FlowRole.Result, 6000);
                    v.Frames(90);
                }
            ),
            // For films of the giant's last moments: after a strike, and after a great art.
            new("tandem-falls", v => Fell(v, stage: 0, ArtsType.Strike)),
            new("tandem-parade-falls", v => Fell(v, DataBaseRoot.Original.coop_level.data.Count - 1, ArtsType.Special)),
            new(
                "tandem-grand",
                v =>
                {
                    BeginTandem(v);
                    Partner.inputSource = null;
                    Giant.status.activeCharaVarStatusRef.health = 1;
                    Giant.status.SubDopEnemyHeat(float.MaxValue);
                    Heat(v, DopEnemyHeatState.Heating, 0);
                    Own.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType._Ultimate;
                    Play(v, ArtsType._Ultimate);
                    Until(v, b => b.currentFlowRole == FlowRole.RoundFinish);
                    v.Frames(20);
                }
            ),
            new(
                "tandem-grand-won",
                v =>
                {
                    Until(v, b => b.currentFlowRole == FlowRole.Result, 6000);
                    v.Frames(90);
                }
            ),
        ];

    /// <summary>
    /// Begins a battle of its own and returns two frames after the art is reserved, so a film still
    /// catches the fall. The other Fell, which takes a bool, works on the battle that is already
    /// running.
    /// </summary>
    private static void Fell(Visitor v, int stage, ArtsType art)
    {
        BeginTandem(v, stage);
        Giant.status.SubDopEnemyHeat(float.MaxValue);
        Heat(v, DopEnemyHeatState.Heating, 0);
        // Lowered only after the wait, during which the partner can still act; a giant with 1
        // health could fall to the partner's blow before the art is played.
        Giant.status.activeCharaVarStatusRef.health = 1;
        Partner.inputSource = null;
        Play(v, art);
    }

    /// <summary>
    /// Reserves a strike without waiting for it; callers step the battle themselves, which lets
    /// Hold give two teams their strike in the same frame.
    /// </summary>
    private static void Strike(TeamManager team)
    {
        team.status.gauges.AddEnergy(100);
        team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType.Strike;
        team.arts.ReserveArtsType(ArtsType.Strike);
    }

    /// <summary>The player begins while his partner is about to strike.</summary>
    private static void RushTogether(Visitor v)
    {
        foreach (var team in new[] { Partner, Own })
            team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        Partner.OnStartRisingRush();
        Until(v, _ => Partner.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack));
        Own.OnStartRisingRush();
    }

    /// <summary>He and their opponent begin the same attack.</summary>
    private static void Hold(Visitor v, TeamManager team)
    {
        Draw(v, team);
        Rest(v);
        Strike(Giant);
        // No frame passes between the two reservations, so both attacks start together and can
        // meet in a clash.
        Strike(team);
        Until(v, b => b.sequenceManager.currentDopDokabakiInfo is { isAsked: true });
        v.Frames(12);
    }

    private static void Heat(Visitor v, DopEnemyHeatState state, int frames)
    {
        Until(v, _ => Giant.status.IsDopEnemyHeatState(state));
        v.Frames(frames);
    }

    /// <summary>Makes their opponent turn to one of them.</summary>
    private static void Draw(Visitor v, TeamManager to)
    {
        Rest(v);
        // A taunt from an earlier stop may still be cooling down, and the new one would have to
        // wait for it.
        to.status.SetDopCoolTime(DopAction.Provocation, 0);
        to.ReserveDop(DopAction.Provocation);
        // Both parts are needed: the giant may have faced this team already, before the reserved
        // taunt was taken up.
        Until(v, b => !to.IsDopReserved(DopAction.Provocation) && b.enemyTeam.OpponentTeam == to);
    }

    /// <summary>
    /// Quiet means a running round, no combo mode, and no action by the active fighter of the three
    /// teams.
    /// </summary>
    private static void Rest(Visitor v) =>
        Until(
            v,
            b =>
                b is { currentFlowRole: FlowRole.Round, comboModeManager.isActive: false }
                && Array.TrueForAll([Own, Partner, Giant], static team => !team.activeChara.isActionInProgress)
        );

    /// <summary>Two players against a giant; the computer plays the partner.</summary>
    private static void BeginTandem(Visitor v, int stage = 0, int own = 9000, int partner = 3)
    {
        EnterTandem(v, stage, own, partner);
        ReachRound(v);
    }

    private static void EnterTandem(Visitor v, int stage, int own, int partner)
    {
        BattleOrder order;
        using (v.Host.World.Enter())
        {
            // Between builds two opposing sides, and its enemy side is used as the partner's team:
            // own 4 and partner 8 give playerTeam with 4 and enemyTeam with 8, who then fight
            // together.
            var teams = BattleStart.Between([own], [partner], seed: 4).Setting;
            // The stage is a position in the coop table, from 0 to Count - 1, and not an id.
            order = TandemBattle.Order(DataBaseRoot.Original.coop_level.data[stage].id, teams.playerTeam, teams.enemyTeam, seed: 4);
        }
        Enter(v, order with { ReturnTag = "ComponentSheet" });
    }
}
