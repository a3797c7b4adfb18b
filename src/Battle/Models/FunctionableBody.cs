using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Engine;

namespace Vortan.Battle.Models;

/// <summary>What breaks a body, and how that is seen and heard.</summary>
public sealed record BodyFunction
{
    public string effectTemplate_1P { get; init; } = "";

    /// <summary>For a fighter in the second colours, when both sides have the same one. Empty: use the first one.</summary>
    public string effectTemplate_2P { get; init; } = "";
    public CharacterNode.Id effectEmmitNode { get; init; } = CharacterNode.Id.b_C_Chest;
    public int uniqueSoundID { get; init; } = -1;
    public AttackInfo.CategoryFlag targetCategory { get; init; }

    private static readonly ulong[] convertCategoryLsit =
    [
        ConditionFlag.Bit(Condition.NormalAttack),
        ConditionFlag.Bit(Condition.NormalAttack),
        ConditionFlag.Bit(Condition.ArtsStrike) | ConditionFlag.Bit(Condition.ArtsShot),
        ConditionFlag.Bit(Condition.ArtsSpecial),
        ConditionFlag.Bit(Condition.ArtsUltimate),
    ];

    /// <param name="attack">What the attacker's side does in this phase.</param>
    public bool isHitBreakCategory(ConditionFlag attack)
    {
        for (var category = 0; category < convertCategoryLsit.Length; category++)
            if (
                ((int)targetCategory & (1 << category)) != 0
                && attack.Has(Condition.NormalMode)
                && (attack & convertCategoryLsit[category]) != 0
            )
                return true;
        return attack.Has(Condition.RisingRushMode)
            && (targetCategory & AttackInfo.CategoryFlag.RisingRush) != 0
            && attack.Has(Condition.RisingRushFinishBonusAttack);
    }
}

/// <summary>Replaces a fighter's body by the broken one after a hard hit, for the rest of the battle.</summary>
public sealed class FunctionableBody(BodyFunction function) : Component
{
    public const int BrokenModel = 1;

    /// <summary>The bodies of all forms break together.</summary>
    public event Action? onPlay;

    public void OnReceiveDamage(ConditionFlag attack)
    {
        if (function.isHitBreakCategory(attack))
            Play();
    }

    public void Play()
    {
        if (Get<CharacterModelManager>() is not { } model || !model.IsDefaultModel(CharacterModelManager.Group.Body))
            return;
        var effect = model.is1pColor || function.effectTemplate_2P == "" ? function.effectTemplate_1P : function.effectTemplate_2P;
        if (effect != "" && model.GetNodeTransform(function.effectEmmitNode) is { } node)
            model.PlayEffect?.Invoke(effect, node, null);
        model.SwitchBodyModel(BrokenModel);
        onPlay?.Invoke();
    }
}
