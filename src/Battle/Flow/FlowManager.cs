using System.Collections;
using Vortan.Battle.Btl;
using Vortan.Engine;

namespace Vortan.Battle.Flow;

/// <summary>The states of a battle. The numbers are those of the flow tables.</summary>
public enum BattleFlow
{
    Invalid = -1,
    Preload,
    Init,
    Start,
    Restore,
    Fadein,
    IntroAction,
    IntroDemo,
    Ready,
    Fight,
    Round,
    RoundFinish,
    RoundReset,
    Finish,
    OutroDemo,
    Result,
    Terminate,
    Reset,

    /// <summary>What a staged battle does before its fight.</summary>
    DemoStep1 = 100,
    DemoStep2,
    DemoStep3,
}

/// <summary>One state of a battle. Its routine runs over ticks; when it ends, the next state follows.</summary>
public abstract class FlowBase(BattleFlow nextFlow)
{
    public BattleFlow nextFlow { get; protected set; } = nextFlow;

    /// <summary>What the rest of the battle sees of the state.</summary>
    public virtual FlowRole flowRole => FlowRole.None;
    public virtual bool canTransitionOneself => false;

    public virtual void OnInit(BattleManager battle) { }

    public virtual void OnStart(BattleManager battle) { }

    /// <summary>Yields null for the next tick, a float for seconds, or another routine.</summary>
    public virtual IEnumerator OnUpdate(BattleManager battle)
    {
        yield break;
    }

    public virtual void OnTick(BattleManager battle) { }

    public virtual void OnEnd(BattleManager battle) { }

    /// <summary>Waits while something goes on, but not for ever: an action that never ends must not end the game.</summary>
    protected static IEnumerator While(Func<bool> goesOn, string what, float mostSeconds = 20)
    {
        for (var left = mostSeconds; goesOn(); left -= BattleManager.TickTime)
        {
            if (left <= 0)
            {
                Log.Warning($"The battle no longer waits for {what}.");
                yield break;
            }
            yield return null;
        }
    }
}

/// <summary>Leads a battle through its table. A state that is not in the table ends the battle.</summary>
public sealed class FlowManager(BattleManager battle, IReadOnlyDictionary<BattleFlow, FlowBase> flowObjs)
{
    private FlowBase? currentBattleFlowObj;
    private TickRoutine? routine;

    public BattleFlow currentFlow { get; private set; } = BattleFlow.Invalid;
    public FlowRole currentFlowRole => currentBattleFlowObj?.flowRole ?? FlowRole.None;
    public bool HasEnded { get; private set; }

    /// <summary>The scenes that this battle tells.</summary>
    public IEnumerable<int> StoryDemoIds =>
        flowObjs.Values.OfType<Flow_StoryDemo>().Select(static flow => flow.StoryDemoId).Where(static id => id >= 0);

    public bool Has(BattleFlow flow) => flowObjs.ContainsKey(flow);

    public void TransitionByRole(FlowRole role)
    {
        foreach (var (id, flow) in flowObjs)
        {
            if (flow.flowRole != role)
                continue;
            Transition(id);
            return;
        }
        throw new InvalidOperationException($"A battle of mode {battle.battleSetting.mode} has no state {role}.");
    }

    public void Transition(BattleFlow next)
    {
        if (next == currentFlow && currentBattleFlowObj is not { canTransitionOneself: true })
            return;
        routine = null;
        if (!flowObjs.TryGetValue(next, out var flow))
        {
            currentBattleFlowObj = null;
            HasEnded = true;
            return;
        }
        currentBattleFlowObj?.OnEnd(battle);
        currentFlow = next;
        currentBattleFlowObj = flow;
        flow.OnInit(battle);
        battle.BroadcastEvent(new EventParam(EventType.Flow) { flow = flow.flowRole });
        battle.presentation.OnFlow(next);
        if (currentBattleFlowObj != flow)
            return;
        flow.OnStart(battle);
        if (currentBattleFlowObj != flow || routine != null)
            return;

        // The state's first two steps belong to the tick in which it is entered.
        var steps = new TickRoutine(flow.OnUpdate(battle));
        if (steps.Step(0))
        {
            Transition(flow.nextFlow);
            return;
        }
        if (currentBattleFlowObj == flow && routine == null)
            Run(steps);
    }

    internal void Step()
    {
        currentBattleFlowObj?.OnTick(battle);
        if (routine != null)
            Run(routine);
    }

    private void Run(TickRoutine stepped)
    {
        routine = stepped;
        var ended = stepped.Step(BattleManager.TickTime);
        // A step may have led to another state, whose routine is the current one now.
        if (ended && routine == stepped)
            Transition(currentBattleFlowObj!.nextFlow);
    }
}

/// <summary>
/// A routine in the battle's own time. The engine's routines follow the frames that a machine draws, and two machines
/// would come to different ends.
/// </summary>
internal sealed class TickRoutine(IEnumerator steps)
{
    private readonly Stack<IEnumerator> nested = new([steps]);
    private float wait;

    /// <summary>True when it has ended.</summary>
    public bool Step(float deltaTime)
    {
        if (wait > 0 && (wait -= deltaTime) > 0)
            return false;
        while (nested.TryPeek(out var top))
        {
            if (!top.MoveNext())
            {
                nested.Pop();
                continue;
            }
            if (top.Current is IEnumerator inner)
            {
                nested.Push(inner);
                continue;
            }
            if (top.Current is float seconds)
                wait = seconds;
            return false;
        }
        return true;
    }
}
