using Vortan.Battle.Actors;
using Vortan.Battle.Conditions;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

/// <summary>What came of an effect. Only some results are shown.</summary>
public enum EffectResult { Success_NoPopup, Success_Popup, Blocked, Miss, NoEffect }

/// <param name="statusIcon">The mark that stays with the fighter.</param>
public readonly record struct SEffectResultContext(EffectResult result, SStatusIcon? statusIcon = null);

/// <summary>What an ability does. Each holder has a copy of its own, since the master tables set its target and duration.</summary>
public abstract class AbilityEffectBase
{
    public enum Priority { Low = -1, Middle, High }

    public AbilityEffectGroup groupFlag { get; internal set; }
    /// <summary>Seconds of battle time for what lasts; -1 for ever.</summary>
    public float timeCount { get; internal set; } = -1;
    /// <summary>Buffs of the effect count only while such an opponent is in the ring.</summary>
    public AbilityTargetEvaluator? opponentEvaluator { get; internal set; }
    public virtual Priority priority => Priority.Middle;

    public AbilityEffectBase CloneShallow() => (AbilityEffectBase)MemberwiseClone();

    /// <summary>Acts in a running battle.</summary>
    public abstract void Invoke(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId);
    /// <summary>The condition for a buff that stays with somebody.</summary>
    protected Func<TeamManager, int, bool>? EvaluatorFor(TeamManager ownerTeam) =>
        opponentEvaluator is { } opponents ? (_, _) => opponents.Evaluate(ownerTeam.OpponentTeam.activeChara.charaMaster) : null;

    /// <summary>Changes for good what fighters are worth, before the battle begins.</summary>
    public virtual void Apply(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara) { }

    /// <summary>The tables write side and character in one number of two digits.</summary>
    internal virtual void SetTargetValueFromMasterDataValue(int targetInMasterData, AbilityTargetEvaluator? evaluator) { }
}

/// <summary>An effect on teams as a whole.</summary>
public abstract class SideTargetableAbilityEffect : AbilityEffectBase
{
    public TargetSide targetSide { get; private set; }

    internal sealed override void SetTargetValueFromMasterDataValue(int targetInMasterData, AbilityTargetEvaluator? evaluator) => targetSide = (TargetSide)(targetInMasterData / 10);

    public sealed override void Invoke(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId)
    {
        if (targetSide is TargetSide.Own or TargetSide.Both or TargetSide.OwnerAndBuddy) Act(ownerTeam);
        if (targetSide is TargetSide.Another or TargetSide.Both) Act(ownerTeam.OpponentTeam);
        if (targetSide == TargetSide.Both) Act(ownerTeam.OpponentTeam.SubTeam);
        if (targetSide is TargetSide.Buddy or TargetSide.OwnerAndBuddy) Act(ownerTeam.SubTeam);

        void Act(TeamManager? team) => team?.abilityManager.ShowResult(OnInvoke(param, team.status, ownerTeam), ownerTeam, abilityId, team.activeCharaIndex);
    }

    protected abstract SEffectResultContext OnInvoke(int param, TeamStatus target, TeamManager ownerTeam);
}

/// <summary>An effect on fighters, one after the other.</summary>
public abstract class CharacterTargetableAbilityEffect : AbilityEffectBase
{
    public enum TargetCharacter { OwnerCharacter, ExceptingOwnerCharacter, ActiveCharacter, All, ExceptingActiveCharacter, System_OnlyOwnerForm = 9 }

    public TargetSide targetSide { get; private set; }
    public TargetCharacter targetCharacter { get; internal set; }
    public AbilityTargetEvaluator? targetEvaluator { get; private set; }

    internal sealed override void SetTargetValueFromMasterDataValue(int targetInMasterData, AbilityTargetEvaluator? evaluator) =>
        (targetSide, targetCharacter, targetEvaluator) = ((TargetSide)(targetInMasterData / 10), (TargetCharacter)(targetInMasterData % 10), evaluator);

    public sealed override void Invoke(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId)
    {
        var team = targetSide switch { TargetSide.Another => ownerTeam.OpponentTeam, TargetSide.Buddy => ownerTeam.SubTeam, _ => ownerTeam };
        for (var i = 0; i < team?.charaCount; i++)
        {
            var target = team.GetCharacter(i)!;
            if (!IsChosen(target, ownerChara) || targetEvaluator?.Evaluate(target.charaMaster) == false) continue;
            team.abilityManager.ShowResult(OnInvoke(param, team, i, ownerTeam, ownerChara, abilityId), ownerTeam, abilityId, i);
        }
    }

    /// <summary>Always on the own team, and on every form that a chosen fighter can take.</summary>
    public sealed override void Apply(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara)
    {
        for (var form = 0; form < ownerTeam.formCount; form++)
        {
            var target = ownerTeam.charaList[form];
            var isOwnFormOnly = targetCharacter == TargetCharacter.System_OnlyOwnerForm && target != ownerChara;
            if (!isOwnFormOnly && IsChosen(target, ownerChara) && targetEvaluator?.Evaluate(target.charaMaster) != false) OnApply(param, ownerTeam, form);
        }
    }

    protected abstract SEffectResultContext OnInvoke(int param, TeamManager targetTeam, int targetCharaIndex, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId);
    protected virtual void OnApply(int param, TeamManager ownerTeam, int formIndex) { }

    private bool IsChosen(IBattleCharacter target, IBattleCharacter? owner) => targetCharacter switch
    {
        TargetCharacter.OwnerCharacter or TargetCharacter.System_OnlyOwnerForm => target.charaIndex == owner?.charaIndex,
        TargetCharacter.ExceptingOwnerCharacter => owner != null && target.charaIndex != owner.charaIndex,
        TargetCharacter.ActiveCharacter => target.charaIndex == target.teamManager.activeCharaIndex,
        TargetCharacter.ExceptingActiveCharacter => target.charaIndex != target.teamManager.activeCharaIndex,
        TargetCharacter.All => true,
        _ => false,
    };
}

/// <summary>Only fighters with certain tags: of each group of three that names any, one must be there.</summary>
public sealed record AbilityTargetEvaluator(int[] elementIds)
{
    public bool Evaluate(Setting.FighterSheet fighter)
    {
        for (var group = 0; group < elementIds.Length; group += 3)
        {
            var wanted = elementIds.AsSpan(group, 3);
            var (isNamed, isThere) = (false, false);
            foreach (var id in wanted)
            {
                isNamed |= id >= 0;
                isThere |= id >= 0 && fighter.elementIds.Contains(id);
            }
            if (isNamed && !isThere) return false;
        }
        return true;
    }
}
