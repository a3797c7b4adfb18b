using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;

namespace Vortan.Battle;

/// <summary>
/// The one way into a battle, for the window, tests and measurements alike. They differ in what they pass in.
/// </summary>
public sealed class BattleSession
{
    private const float HalfTick = BattleManager.TickTime / 2;
    private float rest = HalfTick;

    private BattleSession(BattleManager manager)
    {
        Manager = manager;
        manager.sequenceManager.onClosedPhase += phase => PhaseCounter = phase;
    }

    /// <param name="field">The bodies.</param>
    /// <param name="playerInput">Decides for the player's team when there is no manual input.</param>
    /// <param name="enemyInput">Decides for the opponent instead of the plan that its team names; not used with a peer.</param>
    /// <param name="partnerInput">The same for the partner, where two players fight side by side.</param>
    public static BattleSession Create(
        BattleSetting setting,
        BattleContent content,
        IBattleField field,
        IPhaseInputSource? playerInput = null,
        IPhaseInputSource? enemyInput = null,
        IBattlePresentation? presentation = null,
        IAbilityMediator? abilities = null,
        IBattleLink? link = null,
        BattleRecorder? recorder = null,
        IPhaseInputSource? partnerInput = null
    )
    {
        var manager = new BattleManager(
            setting,
            content,
            field,
            presentation ?? new NoPresentation(),
            abilities ?? new AbilityMediator(),
            link,
            recorder
        );
        manager.playerTeam.inputSource = playerInput;
        manager.enemyTeam.inputSource = enemyInput ?? manager.enemyTeam.aiController;
        if (manager.playerSubTeam is { } partner)
            partner.inputSource = partnerInput ?? partner.aiController;
        manager.flowMgr.TransitionByRole(FlowRole.Preload);
        return new BattleSession(manager);
    }

    public BattleManager Manager { get; }

    /// <summary>The last phase that both teams have closed.</summary>
    public int PhaseCounter { get; private set; }
    public int Ticks { get; private set; }
    public Result Result => Manager.battleResult;
    public bool HasEnded => Manager.flowMgr.HasEnded;

    /// <summary>Runs as many ticks as fit into the time. A machine that draws slowly plays the same battle.</summary>
    public void Step(float seconds)
    {
        // Pictures never come exactly every 1/60 s. The rest is kept near half a tick, or some would show no tick and others two.
        const float Pull = .02f;
        for (rest += seconds; rest >= BattleManager.TickTime && !HasEnded; rest -= BattleManager.TickTime)
        {
            Manager.Tick();
            Ticks++;
        }
        rest += (HalfTick - rest) * Pull;
    }
}
