using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>Names what he is about; the tree of that name acts from now on.</summary>
/// <param name="phases">For how long it stays so; 0 until the tree has ended. With 1 he thinks anew in every phase.</param>
public sealed record DecisionState(string stateName, int phases = 0) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        ai.currentState = stateName;
        for (var left = phases; left != 1; left--)
            yield return Progress.Running;
        yield return Progress.Success;
    }
}

/// <param name="durationTimeCount">Seconds of battle time; 0 for ever.</param>
public sealed record AddCustomFlag(string flagName, int durationTimeCount) : Check
{
    protected override bool Holds(AIControllerBase ai)
    {
        ai.AddCustomFlag(flagName, durationTimeCount);
        return true;
    }
}

public sealed record RemoveCustomFlag(string flagName) : Check
{
    protected override bool Holds(AIControllerBase ai)
    {
        ai.RemoveCustomFlag(flagName);
        return true;
    }
}

/// <summary>Takes a breath of so many phases, in which he can be struck.</summary>
public sealed record WaitForPhase(int randomPhaseMin, int randomPhaseMax) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        for (var left = ai.Random.Next(randomPhaseMin, randomPhaseMax + 1); left > 0; left--)
            yield return Progress.Running;
        yield return Progress.Success;
    }
}

// Movement. Whoever is struck or held up gives up after a while.

public sealed record MoveToDistance(Distance.State distance, int phases = 8) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        for (var left = phases; left > 0 && ai.ownTeam.distanceState != distance; left--)
        {
            ai.GenerateCurrentInput(move: ai.ownTeam.distanceState < distance ? SwipeDir.Type.Down : SwipeDir.Type.Up);
            yield return Progress.Running;
        }
        yield return ai.ownTeam.distanceState == distance ? Progress.Success : Progress.Failure;
    }
}

public sealed record StepToDistance(Distance.State distance, int phases = 8) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        for (var left = phases; left > 0 && ai.ownTeam.distanceState != distance; left--)
        {
            ai.GenerateCurrentInput(trigger: ai.ownTeam.distanceState < distance ? Trigger.Type.BackStep : Trigger.Type.FrontStep);
            yield return Progress.Running;
        }
        yield return ai.ownTeam.distanceState == distance ? Progress.Success : Progress.Failure;
    }
}

/// <summary>Circles around the other one.</summary>
public sealed record MoveToSide(int randomPhaseMin, int randomPhaseMax) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        var way = ai.Random.Next(2) == 0 ? SwipeDir.Type.Left : SwipeDir.Type.Right;
        for (var left = ai.Random.Next(randomPhaseMin, randomPhaseMax + 1); left > 0; left--)
        {
            ai.GenerateCurrentInput(move: way);
            yield return Progress.Running;
        }
        yield return Progress.Success;
    }
}

public sealed record UseCharge(int phases) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        for (var left = phases; left > 0; left--)
        {
            ai.GenerateCurrentInput(trigger: Trigger.Type.StyleAction);
            yield return Progress.Running;
        }
        yield return Progress.Success;
    }
}

public sealed record UseSideStep : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        ai.GenerateCurrentInput(trigger: ai.Random.Next(2) == 0 ? Trigger.Type.LeftStep : Trigger.Type.RightStep);
        yield return Progress.Running;
        while (ai.ownTeam.control.phaseAction.Count > 0)
            yield return Progress.Running;
        yield return Progress.Success;
    }
}

/// <summary>Stays close to somebody whom a blow has thrown back.</summary>
public sealed record UseChaseStep : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        while (ai.opponent.status.currentConditionFlag.Has(Condition.Damage) && ai.ownTeam.distanceState != Distance.State.Close)
        {
            ai.GenerateCurrentInput(trigger: Trigger.Type.FrontStep);
            yield return Progress.Running;
        }
        yield return ai.ownTeam.distanceState == Distance.State.Close ? Progress.Success : Progress.Failure;
    }
}

// Buttons

/// <summary>It can be used only once, so it waits until it is of use, or until he may never use it.</summary>
public sealed record UseMainAbility : Node
{
    private const float LeastUse = .5f,
        LastChance = .2f;

    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        if (!ai.ownTeam.hasMainAbility || !ai.status.CanUseMainAbility() || !IsTime(ai))
        {
            yield return Progress.Failure;
            yield break;
        }
        ai.GenerateCurrentInput(ability: true);
        yield return Progress.Running;
        while (ai.ownTeam.control.phaseAction.Count > 0)
            yield return Progress.Running;
        yield return Progress.Success;
    }

    private static bool IsTime(AIControllerBase ai) => ai.status.activeCharaVarStatusRef.healthRate < LastChance || UseOf(ai) >= LeastUse;

    /// <summary>What an ability is there for is its first effect; the others come along.</summary>
    private static float UseOf(AIControllerBase ai)
    {
        var (team, owner) = (ai.ownTeam, ai.ownTeam.activeChara);
        foreach (var ability in team.abilityManager.abilities)
            if (ability.abilityId == owner.charaMaster.main_ability_id && ability.effectHolders[0] is var chief && chief.owner == owner)
                return chief.effect.ScoreEffect(chief.param, team, owner);
        return 1;
    }
}

/// <param name="targetCharacterIndex">A slot of the team; -1 for anybody who can come in.</param>
public sealed record UseCharacterChange(int targetCharacterIndex = -1) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai) =>
        Change.To(ai, slot => targetCharacterIndex < 0 || slot == targetCharacterIndex);
}

/// <summary>Brings in somebody who is better off.</summary>
/// <param name="healthRate">He has at least this share of his health.</param>
/// <param name="effectiveness">He does at least this much harm to the present opponent. Percent.</param>
public sealed record UseFilteredCharacterChange(float healthRate = 0, float effectiveness = 0, bool isHealthier = false) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai) =>
        Change.To(
            ai,
            slot =>
                HealthRateOf(ai, slot) >= healthRate
                && ai.status.varCharaStatus[slot].effectivenessRisePer + 100 >= effectiveness
                && (!isHealthier || HealthRateOf(ai, slot) >= HealthRateOf(ai, ai.ownTeam.activeCharaIndex))
        );

    private static float HealthRateOf(AIControllerBase ai, int slot) =>
        ai.status.varCharaStatus[slot].health / ai.status.RevisedOf(slot).status.healthMax;
}

internal static class Change
{
    /// <summary>One of those who may come in and fit.</summary>
    public static IEnumerator<Progress> To(AIControllerBase ai, Func<int, bool> fits)
    {
        var team = ai.ownTeam;
        var candidates = Enumerable
            .Range(0, team.charaCount)
            .Where(slot =>
                slot != team.activeCharaIndex && !ai.status.varCharaStatus[slot].isDead && team.CanCharaChange(slot) && fits(slot)
            )
            .ToArray();
        if (candidates.Length == 0)
        {
            yield return Progress.Failure;
            yield break;
        }
        ai.GenerateCurrentInput(changeIndex: candidates[ai.Random.Next(candidates.Length)]);
        yield return Progress.Running;
        yield return Progress.Success;
    }
}

/// <summary>Where two fight side by side: steps in for the partner, or draws the opponent to himself.</summary>
public sealed record UseHelp(bool isProvocation) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        var counter = isProvocation ? Counter.DopProvocation : Counter.DopCover;
        var action = isProvocation ? Coop.DopAction.Provocation : Coop.DopAction.Cover;
        var before = ai.ownTeam.statsMgr.GetCount(counter);
        while (ai.ownTeam.statsMgr.GetCount(counter) == before)
        {
            if (!ai.ownTeam.battle.IsDopMode || !ai.ownTeam.CanReserveDop(action))
            {
                yield return Progress.Failure;
                yield break;
            }
            ai.GenerateCurrentInput(dopCover: !isProvocation, dopProvo: isProvocation);
            yield return Progress.Running;
        }
        yield return Progress.Success;
    }
}
