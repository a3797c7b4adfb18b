using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

/// <summary>Whose deed an effect reacts to, seen from the fighter who owns it.</summary>
public enum SenderCondition { OwnerOnly, TeammateOnly, Team, OwnerOnly_AnyForm, TeammateAndOwnerForm }

/// <summary>When an effect acts. Triggers have no state: all effects that name one share it.</summary>
/// <param name="ownerCondition">What the owner's team must be doing; 0 for anything.</param>
public sealed record AbilityTriggerBase(AbilityTrigger trigger, SenderCondition checkSenderCondition = SenderCondition.OwnerOnly, ulong ownerCondition = 0)
{
    /// <summary>Acts once, while the battle is set up.</summary>
    public static readonly AbilityTriggerBase Init = new(AbilityTrigger.Init, SenderCondition.Team);

    private static readonly Dictionary<string, AbilityTriggerBase> known = new()
    {
        ["AbilityTrigger_MainAbilityButton"] = new(AbilityTrigger.MainAbilityButton),
        ["AbilityTrigger_ArtsEnd_Extra"] = new(AbilityTrigger.ArtsEnd_Extra),
        ["AbilityTrigger_AttackHit_Special"] = new(AbilityTrigger.AttackHit, ownerCondition: ConditionFlag.Bit(Condition.ArtsSpecial)),
    };

    /// <summary>The trigger that an ability names. Without a known name it belongs to the set-up.</summary>
    public static AbilityTriggerBase Find(string assetName) => known.GetValueOrDefault(assetName, Init);

    public bool Evaluate(AbilityTrigger emitted, IBattleCharacter? sender, IBattleCharacter? owner, TeamManager ownerTeam) =>
        emitted == trigger && IsMeant(sender, owner) && ((ulong)ownerTeam.status.currentConditionFlag & ownerCondition) == ownerCondition;

    private bool IsMeant(IBattleCharacter? sender, IBattleCharacter? owner) => checkSenderCondition switch
    {
        SenderCondition.OwnerOnly => sender == owner,
        SenderCondition.Team => true,
        _ when sender == null || owner == null => false,
        SenderCondition.TeammateOnly => sender.charaIndex != owner.charaIndex,
        SenderCondition.OwnerOnly_AnyForm => sender.charaIndex == owner.charaIndex,
        _ => sender.charaIndex != owner.charaIndex || sender == owner,
    };
}
