/*
 * Runs behaviour trees: the controller ticks the root, and the composite nodes pass the tick on to
 * their children and derive their own answer from those of the children. A run begins with
 * OnStart, goes through OnTick once per tick and closes with OnEnd, either on an answer other than
 * Running or when End cuts it short. Run state lives in the nodes themselves, so each controller
 * must Copy a shared tree before ticking it. A new node type also has to join the JsonDerivedType
 * list, since System.Text.Json refuses unlisted types under Node.
 */
using System.Text.Json.Serialization;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>How a part of a tree stands after a tick.</summary>
public enum Progress
{
    Running,
    Success,
    Failure,
}

/// <summary>
/// A part of a behaviour tree. What stands in the constructor is data and shared by all battles; each controller runs a copy, whose other
/// fields hold the run, so that a tick allocates nothing. Content writes trees with <see cref="PlanWords"/>.
/// </summary>
[JsonDerivedType(typeof(InTurn), nameof(InTurn)), JsonDerivedType(typeof(FirstOf), nameof(FirstOf))]
[JsonDerivedType(typeof(Foremost), nameof(Foremost)), JsonDerivedType(typeof(Inverter), nameof(Inverter))]
[JsonDerivedType(typeof(WeightedRandomBranch), nameof(WeightedRandomBranch)), JsonDerivedType(typeof(Success), nameof(Success))]
[JsonDerivedType(typeof(CanUseArts), nameof(CanUseArts)), JsonDerivedType(typeof(CanUseRisingRush), nameof(CanUseRisingRush))]
[JsonDerivedType(typeof(CanUseVanish), nameof(CanUseVanish)), JsonDerivedType(typeof(CheckAbilityScoreMain), nameof(CheckAbilityScoreMain))]
[JsonDerivedType(typeof(CheckAbilityScoreExtra), nameof(CheckAbilityScoreExtra))]
[JsonDerivedType(typeof(CheckCustomFlag), nameof(CheckCustomFlag)), JsonDerivedType(typeof(CheckDistance), nameof(CheckDistance))]
[JsonDerivedType(typeof(CheckElapsedBattleTime), nameof(CheckElapsedBattleTime))]
[JsonDerivedType(typeof(CheckOwnActiveCharaEffectiveness), nameof(CheckOwnActiveCharaEffectiveness))]
[JsonDerivedType(typeof(CheckOwnActiveCharaElement), nameof(CheckOwnActiveCharaElement))]
[JsonDerivedType(typeof(CheckOwnActiveCharaHealthRate), nameof(CheckOwnActiveCharaHealthRate))]
[JsonDerivedType(typeof(CheckOwnActiveCharaIndex), nameof(CheckOwnActiveCharaIndex))]
[JsonDerivedType(typeof(CheckOwnAliveCharaCount), nameof(CheckOwnAliveCharaCount))]
[
    JsonDerivedType(typeof(CheckOwnArtsGroup), nameof(CheckOwnArtsGroup)),
    JsonDerivedType(typeof(CheckOwnCondition), nameof(CheckOwnCondition))
]
[JsonDerivedType(typeof(CheckOwnDopEnemyShieldState), nameof(CheckOwnDopEnemyShieldState))]
[JsonDerivedType(typeof(CheckOwnLifeStockLeft), nameof(CheckOwnLifeStockLeft))]
[JsonDerivedType(typeof(CheckOwnVanishSuccess), nameof(CheckOwnVanishSuccess))]
[JsonDerivedType(typeof(CheckPlayerAction), nameof(CheckPlayerAction))]
[JsonDerivedType(typeof(CheckPlayerActiveCharaElement), nameof(CheckPlayerActiveCharaElement))]
[JsonDerivedType(typeof(CheckPlayerAliveCharaCount), nameof(CheckPlayerAliveCharaCount))]
[JsonDerivedType(typeof(CheckPlayerCondition), nameof(CheckPlayerCondition))]
[JsonDerivedType(typeof(CheckPlayerVanish), nameof(CheckPlayerVanish))]
[JsonDerivedType(typeof(CheckPlayerVanishSuccess), nameof(CheckPlayerVanishSuccess))]
[JsonDerivedType(typeof(Dop_CheckOwnBuddyCharaHealthRate), nameof(Dop_CheckOwnBuddyCharaHealthRate))]
[JsonDerivedType(typeof(Dop_CheckOwnBuddyCondition), nameof(Dop_CheckOwnBuddyCondition))]
[JsonDerivedType(typeof(Dop_CompareOwnBuddyCharaHealthRateTo), nameof(Dop_CompareOwnBuddyCharaHealthRateTo))]
[JsonDerivedType(typeof(Dop_IsDopMode), nameof(Dop_IsDopMode))]
[JsonDerivedType(typeof(Dop_IsOppnentTargetBuddy), nameof(Dop_IsOppnentTargetBuddy))]
[JsonDerivedType(typeof(Dop_IsOpponentSieldEnable), nameof(Dop_IsOpponentSieldEnable))]
[JsonDerivedType(typeof(Dop_IsOwnBuddyDopDokabaki), nameof(Dop_IsOwnBuddyDopDokabaki))]
[JsonDerivedType(typeof(HasAnyArtsCardHand), nameof(HasAnyArtsCardHand)), JsonDerivedType(typeof(HasArtsCardHand), nameof(HasArtsCardHand))]
[JsonDerivedType(typeof(HasEnergy), nameof(HasEnergy)), JsonDerivedType(typeof(DecisionState), nameof(DecisionState))]
[JsonDerivedType(typeof(AddCustomFlag), nameof(AddCustomFlag)), JsonDerivedType(typeof(RemoveCustomFlag), nameof(RemoveCustomFlag))]
[JsonDerivedType(typeof(WaitForPhase), nameof(WaitForPhase)), JsonDerivedType(typeof(MoveToDistance), nameof(MoveToDistance))]
[JsonDerivedType(typeof(StepToDistance), nameof(StepToDistance)), JsonDerivedType(typeof(MoveToSide), nameof(MoveToSide))]
[JsonDerivedType(typeof(SetSideMovement), nameof(SetSideMovement)), JsonDerivedType(typeof(UseCharge), nameof(UseCharge))]
[JsonDerivedType(typeof(UseChaseStep), nameof(UseChaseStep)), JsonDerivedType(typeof(UseSideStep), nameof(UseSideStep))]
[JsonDerivedType(typeof(UseSideStepForAfterDamage), nameof(UseSideStepForAfterDamage))]
[JsonDerivedType(typeof(UseNormalAttack), nameof(UseNormalAttack)), JsonDerivedType(typeof(UseArtsAttack), nameof(UseArtsAttack))]
[JsonDerivedType(typeof(UseRisingRush), nameof(UseRisingRush)), JsonDerivedType(typeof(UseMainAbility), nameof(UseMainAbility))]
[JsonDerivedType(typeof(UseCharacterChange), nameof(UseCharacterChange))]
[JsonDerivedType(typeof(UseFilteredCharacterChange), nameof(UseFilteredCharacterChange))]
[JsonDerivedType(typeof(Dop_UseAssistAction), nameof(Dop_UseAssistAction))]
[JsonDerivedType(typeof(Dop_UseProvocation), nameof(Dop_UseProvocation))]
public abstract record Node
{
    // True from just before OnStart until just before OnEnd. Copying with "with" carries this
    // field along, so copy a tree that is not running; otherwise the copy of a running leaf would
    // skip OnStart.
    [NonSerialized]
    private bool isRunning;

    // Set at the start of each run and kept to its end; null before the first, so team, status and
    // battle work only from OnStart on.
    [field: NonSerialized]
    protected AIControllerBase ai { get; private set; } = null!;
    protected TeamManager team => ai.ownTeam;
    protected TeamStatus status => ai.ownTeam.status;
    protected BattleManager battle => ai.ownTeam.battle;

    /// <summary>One tick. After any answer but <see cref="Progress.Running"/>, the next tick starts from the beginning.</summary>
    public Progress Tick(AIControllerBase controller)
    {
        if (!isRunning)
        {
            (isRunning, ai) = (true, controller);
            // Comes after ai is set, since OnStart may use it, as the draw in WeightedRandomBranch
            // does. OnTick follows in the same call, so a node can start and finish in one tick.
            OnStart();
        }
        var progress = OnTick();
        if (progress != Progress.Running)
            End();
        return progress;
    }

    /// <summary>Also cuts a run short.</summary>
    public void End()
    {
        // Lets a parent end its current child without asking whether that child has already
        // finished by itself; the OnEnd methods below rely on it.
        if (!isRunning)
            return;
        isRunning = false;
        OnEnd();
    }

    /// <summary>For a controller of its own.</summary>
    public virtual Node Copy() => this with { };

    // Composites need this because "with" copies only the reference to the array: the children
    // would stay shared, and controllers would overwrite each other's run state.
    protected static Node[] Copy(Node[] nodes) => Array.ConvertAll(nodes, static node => node.Copy());

    protected virtual void OnStart() { }

    protected abstract Progress OnTick();

    // Called once for each run that ends, whether finished or cut short, so clean-up belongs here.
    // The ai is still set.
    protected virtual void OnEnd() { }
}

/// <summary>Tests one fact of the battle: known at once.</summary>
public abstract record Check : Node
{
    protected abstract bool Holds();

    /// <summary>
    /// Never Running, so each tick is a complete run and the fact is tested afresh.
    /// </summary>
    protected sealed override Progress OnTick() => Holds() ? Progress.Success : Progress.Failure;
}

/// <summary>One after the other, until one fails.</summary>
public sealed record InTurn(Node[] nodes) : Node
{
    /// <summary>
    /// The child to go on with. Those before it have succeeded and are not asked again in this run.
    /// </summary>
    [NonSerialized]
    private int at;

    public override Node Copy() => new InTurn(Copy(nodes));

    protected override void OnStart() => at = 0;

    protected override Progress OnTick()
    {
        // If the first child succeeds and the second is Running, at stays 1; the next tick resumes
        // there, and on success goes straight on to the third.
        for (; at < nodes.Length; at++)
            if (nodes[at].Tick(ai) is not Progress.Success and var progress)
                return progress;
        return Progress.Success;
    }

    /// <summary>
    /// After full success at equals the length, hence the limit; the last child has then ended
    /// already. Cut short, this ends the child still running. An empty array would give index -1,
    /// so there must be at least one child.
    /// </summary>
    protected override void OnEnd() => nodes[Math.Min(at, nodes.Length - 1)].End();
}

/// <summary>The first that does not fail.</summary>
public sealed record FirstOf(Node[] nodes) : Node
{
    [NonSerialized]
    private int at;

    public override Node Copy() => new FirstOf(Copy(nodes));

    protected override void OnStart() => at = 0;

    protected override Progress OnTick()
    {
        // A child that has failed is passed over for the rest of the run, even if it would succeed
        // by now; Foremost is for the other case.
        for (; at < nodes.Length; at++)
            if (nodes[at].Tick(ai) is not Progress.Failure and var progress)
                return progress;
        return Progress.Failure;
    }

    protected override void OnEnd() => nodes[Math.Min(at, nodes.Length - 1)].End();
}

/// <summary>The same, but the earlier ones are asked again in every tick, and cut a later one short.</summary>
public sealed record Foremost(Node[] nodes) : Node
{
    /// <summary>
    /// The child that last gave an answer other than Failure, and so the only one that may still be
    /// running between ticks.
    /// </summary>
    [NonSerialized]
    private int at;

    public override Node Copy() => new Foremost(Copy(nodes));

    /// <summary>
    /// No child has run yet, so any valid index would do: ending a child that is not running has no
    /// effect. Needs at least one child.
    /// </summary>
    protected override void OnStart() => at = nodes.Length - 1;

    protected override Progress OnTick()
    {
        for (var i = 0; i < nodes.Length; i++)
        {
            if (nodes[i].Tick(ai) is not Progress.Failure and var progress)
            {
                // In Foremost(a, b) with b running, a success of a ends b. The tick of a comes
                // first, so its OnStart runs before the OnEnd of b. If i is greater than at, the
                // former child has just failed and thereby ended itself.
                if (i < at)
                    nodes[at].End();
                at = i;
                return progress;
            }
        }
        return Progress.Failure;
    }

    protected override void OnEnd() => nodes[at].End();
}

public sealed record Inverter(Node node) : Node
{
    public override Node Copy() => new Inverter(node.Copy());

    protected override Progress OnTick() =>
        node.Tick(ai) switch
        {
            Progress.Success => Progress.Failure,
            Progress.Failure => Progress.Success,
            _ => Progress.Running,
        };

    /// <summary>
    /// Matters when the run is cut short; otherwise the child has already ended.
    /// </summary>
    protected override void OnEnd() => node.End();
}

/// <summary>Exactly one of its children, by lot.</summary>
/// <param name="weightOfChildren">
/// One for each. The lot goes up to the sum inclusive, so the first child is a little likelier than its weight says.
/// </param>
public sealed record WeightedRandomBranch(int[] weightOfChildren, Node[] children) : Node
{
    /// <summary>
    /// Drawn once per run, so a Running child is kept until it finishes.
    /// </summary>
    [NonSerialized]
    private int currentChildIndex;

    /// <summary>
    /// The weights can be shared between copies, as they are only read.
    /// </summary>
    public override Node Copy() => new WeightedRandomBranch(weightOfChildren, Copy(children));

    protected override void OnStart()
    {
        var weightTotal = 0;
        foreach (var weight in weightOfChildren)
            weightTotal += weight;
        // Weights 1 and 3 give a lot from 0 to 4: 0 and 1 fall to the first child, 2 to 4 to the
        // second. A later child of weight 0 is never drawn, but a first one still gets lot 0.
        var lot = ai.Random.Next(weightTotal + 1);
        // With more weights than children the lot may fall to none; the index then stays at 0, the
        // value OnEnd leaves behind.
        for (var i = 0; i < Math.Min(weightOfChildren.Length, children.Length); i++)
        {
            lot -= weightOfChildren[i];
            if (lot >= 1)
                continue;
            currentChildIndex = i;
            return;
        }
    }

    /// <summary>
    /// A failure of the drawn child is the answer; no other child is tried in its place.
    /// </summary>
    protected override Progress OnTick() => children[currentChildIndex].Tick(ai);

    protected override void OnEnd()
    {
        // Must come before the reset, or the first child would be ended instead of the drawn one.
        children[currentChildIndex].End();
        currentChildIndex = 0;
    }
}
