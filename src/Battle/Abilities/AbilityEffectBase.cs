using Vortan.Battle.Actors;
using Vortan.Battle.Conditions;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

/// <summary>What came of an effect. Only some results are shown.</summary>
public enum EffectResult
{
    Success_NoPopup,
    Success_Popup,
    Blocked,
    Miss,
    NoEffect,
}

/// <param name="statusIcon">The mark that stays with the fighter.</param>
/// <param name="isGood">Without a mark: whether fighters who wait are shown to gain or to lose by it; null for neither.</param>
public readonly record struct SEffectResultContext(EffectResult result, SStatusIcon? statusIcon = null, bool? isGood = null)
{
    public static implicit operator SEffectResultContext(EffectResult result) => new(result);
}

/// <summary>One act of an ability: how strong it is, and whose.</summary>
/// <param name="ownerChara">Null for abilities of the team's helpers.</param>
public readonly record struct AbilityCall(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara, SAbilityUnionId abilityId)
{
    /// <summary>The parameter as a share; abilities write shares in ten-thousandths.</summary>
    public float rate => param / 10000f;
    internal VarCharaStatus? ownerStatus => ownerChara == null ? null : ownerTeam.status.varCharaStatus[ownerChara.charaIndex];
}

/// <summary>
/// What an ability does. Content stores effects by the names of their classes with the values of their fields; each ability
/// in a battle has a copy of its own, since the master tables set its target and duration.
/// </summary>
public abstract class AbilityEffectBase
{
    public enum Priority
    {
        Low = -1,
        Middle,
        High,
    }

    /// <summary>The score for computer opponents when an effect has no estimate of its own.</summary>
    protected const float Useful = 0.5f;

    [NonSerialized]
    public AbilityEffectGroup groupFlag;

    /// <summary>Seconds of battle time for what lasts; -1 for ever.</summary>
    [NonSerialized]
    public float timeCount = -1;

    /// <summary>What the effect leaves behind counts only while this holds.</summary>
    [NonSerialized]
    public Fact? evaluator;

    public virtual Priority priority => Priority.Middle;
    public virtual TargetSide _targetSide => TargetSide.Own;

    public AbilityEffectBase CloneShallow() => (AbilityEffectBase)MemberwiseClone();

    /// <summary>Acts in a running battle.</summary>
    public virtual void Invoke(in AbilityCall call) => InvokeOn(call.ownerTeam, call);

    /// <summary>Changes for good what fighters are worth, before the battle begins.</summary>
    public virtual void Apply(in AbilityCall call)
    {
        if (call.ownerChara != null)
            OnApply(call, call.ownerTeam.GetCharacterFormIndex(call.ownerChara.charaIndex));
    }

    /// <summary>How much of it would not be wasted now, from 0 to 1.</summary>
    public virtual float ScoreEffect(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara) =>
        OnScoreEffect(param, ownerTeam, ownerTeam.activeCharaIndex);

    /// <summary>Another effect of the same ability asks for something in between.</summary>
    public virtual bool CallEvent(in AbilityCall call) => false;

    protected virtual SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex) =>
        EffectResult.Success_NoPopup;

    protected virtual void OnApply(in AbilityCall call, int formIndex) { }

    protected virtual float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) => Useful;

    /// <summary>The tables write side and character in one number of two digits.</summary>
    internal virtual void SetTargetValueFromMasterDataValue(int targetInMasterData, FighterKind? evaluator) { }

    /// <summary>The effect may change who is in the ring: its words appear at the fighter who is there afterwards.</summary>
    private protected void InvokeOn(TeamManager team, in AbilityCall call) =>
        team.abilityManager.PlayEffectPopup(
            OnInvoke(call, team, team.activeCharaIndex),
            call.ownerTeam,
            call.abilityId,
            team.activeCharaIndex
        );
}

/// <summary>An effect on teams as a whole.</summary>
public abstract class SideTargetableAbilityEffect : AbilityEffectBase
{
    [NonSerialized]
    public TargetSide targetSide;

    public sealed override TargetSide _targetSide => targetSide;

    internal sealed override void SetTargetValueFromMasterDataValue(int targetInMasterData, FighterKind? evaluator) =>
        targetSide = (TargetSide)(targetInMasterData / 10);

    public sealed override void Invoke(in AbilityCall call)
    {
        var (own, other) = (call.ownerTeam, call.ownerTeam.OpponentTeam);
        if (targetSide is not (TargetSide.Another or TargetSide.Buddy))
            InvokeOn(own, call);
        if (targetSide is TargetSide.Another or TargetSide.Both)
            InvokeOn(other, call);
        if (targetSide == TargetSide.Both && other.SubTeam is { } otherPartner)
            InvokeOn(otherPartner, call);
        if (targetSide is TargetSide.Buddy or TargetSide.OwnerAndBuddy && own.SubTeam is { } partner)
            InvokeOn(partner, call);
    }

    public sealed override float ScoreEffect(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara)
    {
        var (sum, count) = (0f, 0);
        if (targetSide is not (TargetSide.Another or TargetSide.Buddy))
            Weigh(ownerTeam);
        if (targetSide is TargetSide.Another or TargetSide.Both)
        {
            Weigh(ownerTeam.OpponentTeam);
            Weigh(ownerTeam.OpponentTeam.SubTeam);
        }
        if (targetSide is TargetSide.Buddy or TargetSide.OwnerAndBuddy)
            Weigh(ownerTeam.SubTeam);
        return count == 0 ? 0 : Math.Clamp(sum / count, 0, 1);

        void Weigh(TeamManager? team)
        {
            if (team == null)
                return;
            sum += OnScoreEffect(param, team, team.activeCharaIndex);
            count++;
        }
    }
}

/// <summary>An effect on fighters, one after the other.</summary>
public abstract class CharacterTargetableAbilityEffect : AbilityEffectBase
{
    public enum TargetCharacter
    {
        OwnerCharacter,
        ExceptingOwnerCharacter,
        ActiveCharacter,
        All,
        ExceptingActiveCharacter,
        System_OnlyOwnerForm = 9,
    }

    [NonSerialized]
    public TargetSide targetSide;

    [NonSerialized]
    public TargetCharacter targetCharacter;

    [NonSerialized]
    public FighterKind? targetEvaluator;

    public sealed override TargetSide _targetSide => targetSide;

    /// <summary>False for an effect that acts once, as soon as there is a target.</summary>
    protected virtual bool isForAllTargets => true;

    internal sealed override void SetTargetValueFromMasterDataValue(int targetInMasterData, FighterKind? evaluator)
    {
        targetSide = (TargetSide)(targetInMasterData / 10);
        targetCharacter = (TargetCharacter)(targetInMasterData % 10);
        targetEvaluator = evaluator;
    }

    public sealed override void Invoke(in AbilityCall call)
    {
        if (GetTargetTeam(call.ownerTeam) is not { } team)
            return;
        for (var i = 0; i < team.charaCount; i++)
        {
            var target = team.GetCharacter(i)!;
            if (!IsChosen(target, call.ownerChara) || targetEvaluator?.Fits(target.charaMaster) == false)
                continue;
            team.abilityManager.PlayEffectPopup(OnInvoke(call, team, i), call.ownerTeam, call.abilityId, i);
            if (!isForAllTargets)
                return;
        }
    }

    public override float ScoreEffect(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara)
    {
        if (GetTargetTeam(ownerTeam) is not { } team)
            return 0;
        var (sum, count) = (0f, 0);
        for (var i = 0; i < team.charaCount; i++)
        {
            var target = team.GetCharacter(i)!;
            if (!IsChosen(target, ownerChara))
                continue;
            count++;
            if (targetEvaluator?.Fits(target.charaMaster) != false)
                sum += OnScoreEffect(param, team, i);
        }
        return count == 0 ? 0 : Math.Clamp(sum / count, 0, 1);
    }

    /// <summary>Always on the own team, and on every form that a chosen fighter can take.</summary>
    public sealed override void Apply(in AbilityCall call)
    {
        for (var form = 0; form < call.ownerTeam.formCount; form++)
        {
            var target = call.ownerTeam.charaList[form];
            var isOwnFormOnly = targetCharacter == TargetCharacter.System_OnlyOwnerForm && target != call.ownerChara;
            if (!isOwnFormOnly && IsChosen(target, call.ownerChara) && targetEvaluator?.Fits(target.charaMaster) != false)
                OnApply(call, form);
        }
    }

    private TeamManager? GetTargetTeam(TeamManager ownerTeam) =>
        targetSide switch
        {
            TargetSide.Another => ownerTeam.OpponentTeam,
            TargetSide.Buddy => ownerTeam.SubTeam,
            _ => ownerTeam,
        };

    private bool IsChosen(IBattleCharacter target, IBattleCharacter? owner) =>
        targetCharacter switch
        {
            TargetCharacter.OwnerCharacter or TargetCharacter.System_OnlyOwnerForm => target.charaIndex == owner?.charaIndex,
            TargetCharacter.ExceptingOwnerCharacter => owner != null && target.charaIndex != owner.charaIndex,
            TargetCharacter.ActiveCharacter => target.charaIndex == target.teamManager.activeCharaIndex,
            TargetCharacter.ExceptingActiveCharacter => target.charaIndex != target.teamManager.activeCharaIndex,
            TargetCharacter.All => true,
            _ => false,
        };
}
